/*
 * Keeps a tree of nodes in which parents own their children and the pointers back are plain, and
 * drives the life of the components on them. Links change through AddChild and TakeChild; activity
 * then flows down through UpdateActivity, which starts or stops components as a node's state
 * flips. Places work the other way: a change only marks the nodes below, and LocalToWorld computes
 * them on demand, parents first. Component hooks may change the lists they are called from, so
 * loops here run over a copy or by index.
 */
#include "engine/scene/Node.h"

#include "engine/scene/Guard.h"
#include "engine/scene/Scene.h"

#include <algorithm>

namespace engine {

Node::Node(std::string name) : name(std::move(name)) {}

Node::~Node()
{
    // What was added after its end loses it now.
    for (const auto& child : children)
        child->parent = nullptr;
    // Components and children can have other owners and outlive the node, so the pointers back
    // must not stay behind.
    for (const auto& component : components)
        component->node = nullptr;
}

// The tree.

Node* Node::AddChild(Own<Node> child)
{
    // The pointer is read first, since `child` is empty once it is moved into the list.
    Node* added = child.Get();
    children.push_back(std::move(child));
    // The parent comes before the steps below, which read it; the scene comes before the activity,
    // because that may run Awake and OnEnable, and these may ask for it.
    added->parent = this;
    ++orderVersion;
    added->MarkPlaceChanged();
    added->EnterScene(scene);
    added->UpdateActivity();
    NotifyChildrenChanged();
    return added;
}

// The child must be in the list, as the search result is used unchecked. Its scene and activity
// stay as they were, so a move between two active parents neither stops nor restarts components.
Own<Node> Node::TakeChild(Node* child)
{
    const auto at = std::ranges::find(children, child, [](const auto& own) { return own.Get(); });
    Own<Node> taken = std::move(*at);
    children.erase(at);
    taken->parent = nullptr;
    NotifyChildrenChanged();
    return taken;
}

void Node::SetParent(Node* newParent, bool keepWorldPlace)
{
    if (newParent == parent || IsDestroyed())
        return;
    // A copy, not a reference: LocalToWorld returns the cache, which the move overwrites.
    const Affine before = LocalToWorld();
    const Vec2 sizeBefore = Size();
    Own<Node> self;
    if (parent) {
        self = parent->TakeChild(this);
    } else if (scene) {
        auto& roots = scene->roots;
        const auto at = std::ranges::find(roots, this, [](const auto& own) { return own.Get(); });
        self = std::move(*at);
        roots.erase(at);
    } else {
        self = Own<Node>(this);
    }
    if (newParent)
        newParent->AddChild(std::move(self));
    else if (scene)
        scene->AddRoot(std::move(self));
    // Position and scale are restored, angles are not. If the x axis was 2 long in the world and
    // is 4 under the new parent, the x scale is multiplied by 2 / 4 = 0.5; an axis of length 0
    // keeps its scale.
    if (keepWorldPlace) {
        SetWorldPosition({before.tx, before.ty});
        const Affine now = LocalToWorld();
        const auto ratio = [](float a, float b) { return b == 0 ? 1 : a / b; };
        SetScale(scale * Vec2{ratio(std::hypot(before.xx, before.xy), std::hypot(now.xx, now.xy)),
                              ratio(std::hypot(before.yx, before.yy), std::hypot(now.yx, now.yy))});
    }
    // A stretched node takes its size from the parent, and AddChild does not tell components about
    // that.
    SizeMayHaveChanged(sizeBefore);
}

// Needs a parent or a scene, whose list it searches.
int Node::SiblingIndex() const
{
    const auto& siblings = parent ? parent->children : scene->roots;
    const auto at = std::ranges::find(siblings, this, [](const auto& own) { return own.Get(); });
    return static_cast<int>(at - siblings.begin());
}

void Node::SetSiblingIndex(int index)
{
    if (!parent && !scene)
        return;
    auto& siblings = parent ? parent->children : scene->roots;
    const int last = static_cast<int>(siblings.size()) - 1;
    const int from = SiblingIndex();
    const int to = std::clamp(index, 0, last);
    if (from == to)
        return;
    // Rotating shifts the nodes in between by one and keeps their order. In A B C D, moving A from
    // 0 to 2 gives B C A D; moving D from 3 to 1 gives A D B C.
    ++orderVersion;
    const auto begin = siblings.begin();
    if (from < to)
        std::rotate(begin + from, begin + from + 1, begin + to + 1);
    else
        std::rotate(begin + to, begin + from, begin + from + 1);
    if (parent)
        parent->NotifyChildrenChanged();
}

void Node::SetAsLastSibling()
{
    // The list is read before SetSiblingIndex can make its own check, so the same condition is
    // needed here.
    if (parent || scene)
        SetSiblingIndex(static_cast<int>((parent ? parent->children : scene->roots).size()) - 1);
}

void Node::DestroyChildren()
{
    // Looks at the back afresh at each turn, since the end of one child may add or remove others.
    // The loop advances because OnDestroy takes the child out of this list.
    while (!children.empty()) {
        Node* last = children.back().Get();
        // One whose own end has led here goes on with it alone.
        if (last->IsDestroyed())
            TakeChild(last);
        else
            last->Destroy();
    }
}

Node* Node::Find(std::string_view path) const
{
    const auto slash = path.find('/');
    const auto first = path.substr(0, slash);
    // The first child of that name decides: with two called "Panel", "Panel/OkButton" is looked
    // for in the first alone.
    for (const auto& child : children) {
        if (child->name == first)
            return slash == std::string_view::npos ? child.Get() : child->Find(path.substr(slash + 1));
    }
    return nullptr;
}

Node* Node::FindDeep(std::string_view wanted) const
{
    // Goes through one level completely before the next; the starting node itself is not compared.
    std::vector<const Node*> level{this};
    while (!level.empty()) {
        std::vector<const Node*> next;
        for (const Node* node : level) {
            for (const auto& child : node->children) {
                if (child->name == wanted)
                    return child.Get();
                next.push_back(child.Get());
            }
        }
        level = std::move(next);
    }
    return nullptr;
}

void Node::OnDestroy()
{
    // Leaving the parent or the scene may drop the last other owner while this method still runs.
    const Own<Node> self(this);
    // Switching off first lets OnDisable run while the children and components are still attached.
    activeSelf = false;
    UpdateActivity();
    DestroyChildren();
    while (!components.empty()) {
        const Own<Component> component = components.front();
        component->Destroy();
        // Component::Destroy returns at once for one already destroyed; without this call such a
        // component would stay in front and the loop would not end.
        component->LeaveNode();
    }
    if (parent) {
        parent->TakeChild(this);
    } else if (scene) {
        // Finds nothing if DestroyChildren has already taken the node from its parent, which is
        // harmless.
        std::erase_if(scene->roots, [this](const auto& root) { return root.Get() == this; });
    }
    scene = nullptr;
}

Container* Node::ScopeForNew() const
{
    return scene && scene->GetContainer() ? scene->GetContainer() : Container::Current();
}

void Node::EnterScene(Scene* newScene)
{
    if (scene == newScene)
        return;
    // Set before the descent; the test above relies on a subtree sharing one scene.
    scene = newScene;
    for (const auto& child : children)
        child->EnterScene(newScene);
}

// Activity.

void Node::SetActive(bool value)
{
    if (activeSelf == value || IsDestroyed())
        return;
    activeSelf = value;
    UpdateActivity();
    if (parent)
        parent->NotifyChildrenChanged();
}

void Node::UpdateActivity()
{
    // A root has no parent to ask and depends on its scene being loaded. If the result is
    // unchanged, nothing below can change either, so the descent ends.
    const bool isAbove = parent ? parent->activeInTree : scene && scene->isLoaded;
    const bool active = activeSelf && isAbove;
    if (active == activeInTree)
        return;
    activeInTree = active;
    if (active)
        RunComponents();
    else
        StopComponents();
    // Hooks may add and remove children.
    const auto all = children;
    // A child that a hook has moved meanwhile is judged by its present parent, so the old copy
    // does no harm.
    for (const auto& child : all)
        child->UpdateActivity();
}

// May be called again at any time: `awake` and `running` keep finished steps from repeating. The
// conditions are tested anew for each component, since a hook may switch off the node or destroy a
// neighbour.
void Node::RunComponents()
{
    const auto all = components;
    for (const auto& component : all) {
        if (!activeInTree || component->IsDestroyed())
            continue;
        // Half made, it would only fail again at every turn.
        if (!std::exchange(component->awake, true) && !Guard(*component, [&] { component->Awake(); }))
            component->enabled = false;
        if (component->enabled && !component->running && activeInTree && !component->IsDestroyed()) {
            // Set before OnEnable, so that a hook which disables its own component finds something
            // to stop.
            component->running = true;
            SceneManager::Get().AddRunning(component.Get());
            Guard(*component, [&] { component->OnEnable(); });
        }
    }
}

void Node::StopComponents()
{
    const auto all = components;
    for (const auto& component : all)
        component->Stop();
}

// In an active node Awake and OnEnable run before this returns; otherwise they wait until the node
// becomes active.
Component* Node::AddComponent(Own<Component> component)
{
    Component* added = component.Get();
    added->node = this;
    components.push_back(std::move(component));
    if (activeInTree)
        RunComponents();
    return added;
}

// Component

Scene* Component::GetScene() const
{
    return GetNode().GetScene();
}

void Component::SetEnabled(bool value)
{
    if (enabled == value)
        return;
    // In an inactive node only the wish is kept, and RunComponents reads it later.
    enabled = value;
    if (!node || !node->activeInTree || IsDestroyed())
        return;
    if (value)
        node->RunComponents();
    else
        Stop();
}

void Component::Stop()
{
    // Clearing the flag first makes OnDisable run once per start, even if the hook disables or
    // destroys the component again.
    if (!std::exchange(running, false))
        return;
    SceneManager::Get().RemoveRunning(this);
    Guard(*this, [this] { OnDisable(); });
}

void Component::Destroy()
{
    if (IsDestroyed())
        return;
    // LeaveNode removes the node's hold on this object, which may be the last. Stop comes first so
    // that OnDisable still has its node.
    const KeepAlive keep(this);
    Stop();
    Object::Destroy();
    LeaveNode();
}

void Component::LeaveNode()
{
    // A second call finds no node and does nothing; both Component::Destroy and Node::OnDestroy
    // make it.
    if (Node* from = std::exchange(node, nullptr))
        std::erase_if(from->components, [this](const auto& own) { return own.Get() == this; });
}

// Messages

void Node::NotifyChildrenChanged()
{
    // By index with the size read each time, because a hook that adds a component may move the
    // vector's storage.
    for (std::size_t i = 0; i < components.size(); ++i)
        components[i]->OnChildrenChanged();
}

void Node::NotifyGroupChanged()
{
    for (std::size_t i = 0; i < components.size(); ++i)
        components[i]->OnGroupChanged();
    for (std::size_t i = 0; i < children.size(); ++i)
        children[i]->NotifyGroupChanged();
}

void Node::NotifyContentChanged()
{
    for (Node* node : {this, parent}) {
        for (std::size_t i = 0; node && i < node->components.size(); ++i)
            node->components[i]->OnContentChanged();
    }
}

void Node::SetLayerMask(std::uint32_t mask, bool withChildren)
{
    layerMask = mask;
    ++placeVersion;
    ++orderVersion;
    if (!withChildren)
        return;
    for (const auto& child : children)
        child->SetLayerMask(mask);
}

// The place.

Vec2 Node::Size() const
{
    // With a parent 800 wide, anchors 0.25 to 0.75 and a `sizeDelta` of -20, the width is 800 *
    // 0.5 - 20 = 380. Anchors on one point need no look at the parent.
    const Vec2 span = anchorMax - anchorMin;
    if (!parent || (span.x == 0 && span.y == 0))
        return sizeDelta;
    return parent->Size() * span + sizeDelta;
}

Rect Node::LocalRect() const
{
    const Vec2 size = Size();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Vec2 Node::AnchorPoint() const
{
    if (!parent)
        return {};
    const Rect area = parent->LocalRect();
    // The pivot picks the point between the anchors: for 0 to 1 and a pivot of 0.25 in a parent
    // 800 wide with a centred pivot, x is -400 + 200 = -200.
    const Vec2 part{Lerp(anchorMin.x, anchorMax.x, pivot.x), Lerp(anchorMin.y, anchorMax.y, pivot.y)};
    return area.Min() + area.Size() * part;
}

Vec2 Node::LocalPosition() const
{
    return AnchorPoint() + anchoredPosition;
}

void Node::SetLocalPosition(Vec2 value)
{
    SetAnchoredPosition(value - AnchorPoint());
}

Vec2 Node::WorldPosition() const
{
    const Affine& place = LocalToWorld();
    return {place.tx, place.ty};
}

void Node::SetWorldPosition(Vec2 value)
{
    SetLocalPosition(parent ? parent->ToLocal(value) : value);
}

const Affine& Node::LocalToWorld() const
{
    if (placeChanged) {
        const Affine local = Affine::Make(LocalPosition(), angleX, angleY, angleZ, scale);
        localToWorld = parent ? parent->LocalToWorld() * local : local;
        placeChanged = false;
    }
    return localToWorld;
}

// Keeps the rule that below a marked node all are marked. AddChild marks its newcomer for that
// reason, and LocalToWorld clears the parents along with the child.
void Node::MarkPlaceChanged()
{
    ++placeVersion;
    // Below a node that waits for its update already, all do: it is computed with its parents' places.
    if (std::exchange(placeChanged, true))
        return;
    for (const auto& child : children)
        child->MarkPlaceChanged();
}

void Node::SizeMayHaveChanged(Vec2 before)
{
    const Vec2 now = Size();
    if (now == before)
        return;
    for (std::size_t i = 0; i < components.size(); ++i)
        components[i]->OnRectChanged();
    for (std::size_t i = 0; i < children.size(); ++i) {
        Node& child = *children[i];
        const Vec2 span = child.anchorMax - child.anchorMin;
        // The child's old size is worked out from the parent's old one. With 800 growing to 1000,
        // a span of 0.5 and -20, it was 380 and is now 480, so the child is told.
        if (span.x != 0 || span.y != 0)
            child.SizeMayHaveChanged(before * span + child.sizeDelta);
    }
}

template <class F>
void Node::ChangeSize(F change)
{
    // Must be measured before the change; the marking then precedes the hooks, so that they read
    // new places.
    const Vec2 before = Size();
    change();
    MarkPlaceChanged();
    SizeMayHaveChanged(before);
}

void Node::SetAnchors(Vec2 min, Vec2 max)
{
    if (min == anchorMin && max == anchorMax)
        return;
    ChangeSize([&] {
        anchorMin = min;
        anchorMax = max;
    });
}

void Node::SetPivot(Vec2 value)
{
    if (value == pivot)
        return;
    pivot = value;
    MarkPlaceChanged();
    // The size stays the same, so SizeMayHaveChanged would tell nobody, yet LocalRect has shifted.
    for (std::size_t i = 0; i < components.size(); ++i)
        components[i]->OnRectChanged();
}

void Node::SetAnchoredPosition(Vec2 value)
{
    if (value == anchoredPosition)
        return;
    anchoredPosition = value;
    MarkPlaceChanged();
}

void Node::SetSizeDelta(Vec2 value)
{
    if (value == sizeDelta)
        return;
    ChangeSize([&] { sizeDelta = value; });
}

void Node::SetSize(Vec2 value)
{
    // From 380 with a `sizeDelta` of -20 to 500: -20 + 500 - 380 = 100, added to the parent's
    // share of 400.
    SetSizeDelta(sizeDelta + value - Size());
}

void Node::SetScale(Vec2 value)
{
    if (value == scale)
        return;
    scale = value;
    MarkPlaceChanged();
}

void Node::SetAngles(float x, float y, float z)
{
    if (x == angleX && y == angleY && z == angleZ)
        return;
    angleX = x;
    angleY = y;
    angleZ = z;
    MarkPlaceChanged();
}

} // namespace engine
