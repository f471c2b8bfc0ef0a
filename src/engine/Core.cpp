#include "engine/Core.h"

#include <algorithm>

namespace {
// Objects that are out of every tree but may still be running a handler of their own.
std::vector<std::shared_ptr<Core>>& Bin() {
    static std::vector<std::shared_ptr<Core>> bin;
    return bin;
}

// A child may unlink or release anything while it runs, itself included: so each one is held meanwhile, and
// the list is read anew at every step.
template <class Visit>
void ForEach(const std::vector<std::shared_ptr<Core>>& list, Visit visit) {
    for (size_t i = 0; i < list.size(); ++i) {
        const std::shared_ptr<Core> child = list[i];
        if (!child->IsReleased()) visit(*child);
    }
}
}  // namespace

Core::~Core() {
    for (const auto& child : List)
        if (child->CoreParent == this) child->CoreParent = nullptr;
}

void Core::Link(std::shared_ptr<Core> child) {
    if (!child || std::find(List.begin(), List.end(), child) != List.end()) return;
    if (IsReleased()) return child->Release();  // nobody would do it later
    child->CoreParent = this;
    const bool lastStays = !List.empty() && List.back()->bEndOfList;
    List.insert(List.end() - lastStays, std::move(child));
}

void Core::Unlink(Core* child) {
    const auto place =
        std::find_if(List.begin(), List.end(), [&](const auto& c) { return c.get() == child; });
    if (place == List.end()) return;
    child->CoreParent = nullptr;
    KeepUntilFrameEnd(std::move(*place));
    List.erase(place);
}

void Core::Top() {
    if (!CoreParent) return;
    Core* parent = CoreParent;
    const auto self = std::find_if(parent->List.begin(), parent->List.end(),
                                   [&](const auto& child) { return child.get() == this; });
    if (self == parent->List.end()) return;
    const std::shared_ptr<Core> keep = *self;
    parent->Unlink(this);
    parent->Link(keep);
}

void Core::SwapChilds(int first, int second) {
    std::swap(List.at(first), List.at(second));
}

Core* Core::GetByID(std::string_view sid) {
    if (id == sid) return this;
    for (const auto& child : List)
        if (Core* found = child->GetByID(sid)) return found;
    return nullptr;
}

void Core::Release() {
    if (IsReleased()) return;
    life.reset();
    ForEach(List, [](Core& child) { child.Release(); });
}

void Core::ProcessFrame(bool bProcessList) {
    if (bProcessList) ForEach(List, [](Core& child) { child.ProcessFrame(); });
}

void Core::Render(bool bProcessList) {
    if (bProcessList) ForEach(List, [](Core& child) { child.Render(); });
}

void Core::OnInit3D() {
    ForEach(List, [](Core& child) { child.OnInit3D(); });
}

double Core::Ray(GRayResult& res, const CVector& vfrom, const CVector& vdir, bool bProcessList) {
    if (bProcessList) ForEach(List, [&](Core& child) { child.Ray(res, vfrom, vdir); });
    return res.fDist;
}

void Core::MakeBspMesh(std::vector<CVector>& vertexes, std::vector<int>& indexes, bool bProcessList) {
    if (bProcessList) ForEach(List, [&](Core& child) { child.MakeBspMesh(vertexes, indexes); });
}

void Core::KeepUntilFrameEnd(std::shared_ptr<Core> node) {
    if (node) Bin().push_back(std::move(node));
}

void Core::EmptyBin() {
    // A destructor may drop further objects into the bin.
    while (!Bin().empty()) std::vector<std::shared_ptr<Core>>().swap(Bin());
}
