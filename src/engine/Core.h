// A node of the two trees that the engine walks: the 3D scene and the windows. It has an ordered list of
// children; a child later in the list is processed and drawn later, so over the earlier ones.
//
// Lifetime: a parent holds its children. Release gives everything back at once and makes the object deaf:
// the walks pass it over, callbacks bound to it and Weak references to it are gone. The memory itself lives
// on until the end of the frame (EmptyBin), because windows close themselves inside their own handlers.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/CVector.h"

class Core;

// What a ray query carries through a tree. fDist is the ray parameter of the nearest hit, -1 for none.
struct GRayResult {
    Core* obj = nullptr;
    double fDist = -1;
    CVector normal;
};

class Core {
public:
    Core() = default;
    virtual ~Core();
    Core(const Core&) = delete;
    Core& operator=(const Core&) = delete;

    virtual void Init() {}
    virtual const char* GetClass() const { return nullptr; }  // a tag for type tests, where a class has one

    // The tree
    virtual void Link(std::shared_ptr<Core> child);
    virtual void Unlink(Core* child);
    virtual void Top();  // last among its siblings, so drawn over them
    virtual void SwapChilds(int first, int second);
    Core* GetByID(std::string_view sid);  // this node or the first below it; null for none

    // Gives back every resource here and below. Overrides call the base last; a second call does nothing.
    virtual void Release();
    bool IsReleased() const { return !life; }

    // The walks. Time passes in ProcessFrame alone (and in AquaFood). With bProcessList off they stay at this
    // node.
    virtual void ProcessFrame(bool bProcessList = true);
    virtual void Render(bool bProcessList = true);
    virtual void OnInit3D();  // a new GPU context: make everything anew that lives on the GPU
    virtual double Ray(GRayResult& res, const CVector& vfrom, const CVector& vdir, bool bProcessList = true);
    virtual void MakeBspMesh(std::vector<CVector>& vertexes, std::vector<int>& indexes,
                             bool bProcessList = true);
    virtual double GetZSortVal() const { return 0; }

    virtual void OnSoftKeyboard(const std::string& /*text*/) {}  // what stands in the engine's text strip now

    // Frees what was unlinked or dropped since the last call. The frame loop calls
    // it at the end of each frame.
    static void EmptyBin();
    // Keeps an object until the end of the frame; for owners that drop the last reference in a handler.
    static void KeepUntilFrameEnd(std::shared_ptr<Core> node);

    std::string id;
    std::vector<std::shared_ptr<Core>> List;  // walked by index: it may change on the way
    Core* CoreParent = nullptr;
    bool bFreeze = false;     // for subclasses that can pause
    bool bEndOfList = false;  // stays behind siblings that are linked after it

    std::weak_ptr<const void> Life() const { return life; }  // expires at Release

private:
    std::shared_ptr<const void> life = std::make_shared<char>();
};

// A reference that doesn't keep its target: a released one counts as none.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(T* target) : target(target), life(target ? target->Life() : std::weak_ptr<const void>()) {}
    Weak(const std::shared_ptr<T>& target) : Weak(target.get()) {}

    T* Get() const { return life.expired() ? nullptr : target; }
    T* operator->() const { return Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const T* other) const { return Get() == other; }

private:
    T* target = nullptr;
    std::weak_ptr<const void> life;
};

// A callback that does nothing once its owner has been released: Bind(this, &AquaShop::OnButtonClick).
template <class Owner, class Base, class... Args>
std::function<void(Args...)> Bind(Owner* owner, void (Base::*method)(Args...)) {
    return [owner, method, life = owner->Life()](Args... args) {
        if (!life.expired()) (owner->*method)(std::forward<Args>(args)...);
    };
}
