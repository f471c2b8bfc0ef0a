/*
 * Tests the tree of nodes that the engine's windows are built from: the order of children, the
 * search by id, and how long a released node lives. Unlink takes a node out of its parent's list,
 * Release ends its life for Weak references and bound callbacks, and the memory goes with
 * EmptyBin.
 */
#include "engine/Core.h"

#include <gtest/gtest.h>

namespace {
class Node : public Core {
public:
    Node(std::string name, std::string* calls = nullptr) : calls(calls) { id = std::move(name); }
    void ProcessFrame(bool bProcessList = true) override {
        // The id is noted before the hook runs, so the string also shows nodes that release
        // themselves in this frame.
        if (calls) *calls += id;
        if (onFrame) onFrame();
        Core::ProcessFrame(bProcessList);
    }
    void Click() { ++clicks; }

    std::string* calls;
    std::function<void()> onFrame;
    int clicks = 0;
};

std::string Order(const Core& node) {
    std::string order;
    for (const auto& child : node.List) order += child->id;
    return order;
}
}  // namespace

TEST(Core, KeepsTheOrderOfItsChildren) {
    Core root;
    const auto a = std::make_shared<Node>("a"), b = std::make_shared<Node>("b"),
               c = std::make_shared<Node>("c");
    const auto e = std::make_shared<Node>("e"), f = std::make_shared<Node>("f");
    e->bEndOfList = f->bEndOfList = true;
    // Linking a second time changes nothing, and c goes in front of e, which keeps the end.
    for (const auto& node : {a, b, e, c, a}) root.Link(node);
    EXPECT_EQ(Order(root), "abce");
    root.Link(f);
    // Only the last place is held: f goes before e although both want the end, and b then passes f
    // but not e.
    EXPECT_EQ(Order(root), "abcfe");
    b->Top();
    EXPECT_EQ(Order(root), "acfbe");
    root.Unlink(c.get());
    // Unlinking a node that is no longer a child does nothing, and so does Top on a node without a
    // parent.
    root.Unlink(c.get());
    EXPECT_EQ(Order(root), "afbe");
    EXPECT_EQ(c->CoreParent, nullptr);
    c->Top();

    a->Link(std::make_shared<Node>("b"));
    EXPECT_EQ(root.GetByID("b"), a->List[0].get());  // the first in drawing order, whatever its depth
    EXPECT_EQ(root.GetByID("x"), nullptr);
    Core::EmptyBin();
}

// Windows close themselves inside their own frame step, and their callers go on using them.
TEST(Core, ANodeMayReleaseItselfWhileItRuns) {
    std::string calls;
    Core root;
    std::weak_ptr<Node> memory;
    Weak<Node> reference;
    std::function<void()> click;
    {
        const auto a = std::make_shared<Node>("a", &calls), b = std::make_shared<Node>("b", &calls);
        memory = a;
        reference = a;
        click = Bind(a.get(), &Node::Click);
        root.Link(a);
        root.Link(b);
        // The hook keeps a plain pointer. A shared one would make the node own itself, and it
        // would never be freed.
        a->onFrame = [&, self = a.get()] {
            root.Unlink(self);
            self->Release();
        };
    }
    click();
    EXPECT_EQ(reference->clicks, 1);
    root.ProcessFrame();
    EXPECT_EQ(calls, "a");  // the list moved up, so the next sibling waits for the next frame
    // The engine's reference is empty from the release on, while the standard one still finds the
    // memory.
    EXPECT_FALSE(reference);
    ASSERT_FALSE(memory.expired());
    click();
    // The callback was bound before the release and is now without effect, so the count stays at
    // 1.
    EXPECT_EQ(memory.lock()->clicks, 1);

    Core::EmptyBin();
    EXPECT_TRUE(memory.expired());
    root.ProcessFrame();
    EXPECT_EQ(calls, "ab");
}
