#pragma once

#include "engine/core/Container.h"
#include "engine/math/Math.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Scene;
struct NodeSource;

/// An object in a scene: a rectangle in its parent's space, children, and components that make it something.
///
/// Its place follows from four values: the anchors name a rectangle within the parent (as fractions of its
/// size), `sizeDelta` is what the node is larger than that, and `anchoredPosition` is where its pivot lies
/// from the same point of the anchors. The y axis points up. Things of the game world, such as the pieces of
/// a board, use the same with all anchors in the centre.
class Node final : public Object
{
public:
    explicit Node(std::string name = "Node");
    ~Node() override;

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }

    // The tree.
    Node* Parent() const { return parent; }
    Scene* GetScene() const { return scene; }
    const std::vector<Own<Node>>& Children() const { return children; }
    Node* AddChild(Own<Node> child);
    Node* AddChild(std::string childName) { return AddChild(New<Node>(std::move(childName))); }
    /// Puts this node under another one. It keeps its local values, or else its place in the world.
    void SetParent(Node* newParent, bool keepWorldPlace = false);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    /// The last sibling is drawn in front.
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    /// Rises whenever a node somewhere gets another parent, place among its siblings or layer.
    static std::uint32_t OrderVersion() { return orderVersion; }
    void DestroyChildren();
    /// Finds a child by path ("Panel/OkButton"); inactive ones too.
    Node* Find(std::string_view path) const;
    /// Finds the nearest descendant of that name, level by level.
    Node* FindDeep(std::string_view wanted) const;

    // Activity.
    bool IsActiveSelf() const { return activeSelf; }
    /// Active with all parents, in a loaded scene.
    bool IsActive() const { return activeInTree; }
    void SetActive(bool value);

    // Components.
    const std::vector<Own<Component>>& Components() const { return components; }
    template <class T>
    T* AddComponent()
    {
        const Container::Use use(ScopeForNew());
        Own<T> component(new T());
        T* result = component.Get();
        AddComponent(Own<Component>(std::move(component)));
        return result;
    }
    Component* AddComponent(Own<Component> component);
    template <class T>
    T* Get() const
    {
        for (const auto& component : components) {
            if (auto* match = dynamic_cast<T*>(component.Get()); match && !component->IsDestroyed())
                return match;
        }
        return nullptr;
    }
    template <class T>
    T* GetOrAdd()
    {
        T* found = Get<T>();
        return found ? found : AddComponent<T>();
    }
    template <class T>
    T* GetInChildren(bool includeInactive = false) const
    {
        T* found = nullptr;
        Visit(includeInactive, [&found](Node& node) { return !(found = node.Get<T>()); });
        return found;
    }
    template <class T>
    std::vector<T*> AllInChildren(bool includeInactive = false) const
    {
        std::vector<T*> all;
        Visit(includeInactive, [&all](Node& node) {
            for (const auto& component : node.components) {
                if (auto* match = dynamic_cast<T*>(component.Get()); match && !component->IsDestroyed())
                    all.push_back(match);
            }
            return true;
        });
        return all;
    }
    /// Also looks at this node itself.
    template <class T>
    T* GetInParent() const
    {
        for (const Node* at = this; at; at = at->parent) {
            if (T* found = at->Get<T>())
                return found;
        }
        return nullptr;
    }

    // The place.
    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    Vec2 Pivot() const { return pivot; }
    Vec2 AnchoredPosition() const { return anchoredPosition; }
    Vec2 SizeDelta() const { return sizeDelta; }
    Vec2 Scale() const { return scale; }
    /// Degrees about the x, y and z axes.
    float AngleX() const { return angleX; }
    float AngleY() const { return angleY; }
    float AngleZ() const { return angleZ; }

    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 value);
    void SetAnchoredPosition(Vec2 value);
    void SetSizeDelta(Vec2 value);
    void SetScale(Vec2 value);
    void SetScale(float value) { SetScale(Vec2{value, value}); }
    void SetAngles(float x, float y, float z);
    void SetAngle(float z) { SetAngles(angleX, angleY, z); }

    Vec2 Size() const;
    /// Changes `sizeDelta` so that the node gets this size.
    void SetSize(Vec2 value);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }
    /// The rectangle in this node's own space, whose origin is the pivot.
    Rect LocalRect() const;
    /// The pivot in the parent's space.
    Vec2 LocalPosition() const;
    void SetLocalPosition(Vec2 value);
    Vec2 WorldPosition() const;
    void SetWorldPosition(Vec2 value);
    const Affine& LocalToWorld() const;
    Vec2 ToWorld(Vec2 local) const { return LocalToWorld().Apply(local); }
    Vec2 ToLocal(Vec2 world) const { return LocalToWorld().Inverse().Apply(world); }
    /// Rises whenever the place in the world may have changed: who draws compares it.
    std::uint32_t PlaceVersion() const { return placeVersion; }

    /// Which cameras see this node and what is below it, by bits; 1 is the default.
    std::uint32_t LayerMask() const { return layerMask; }
    void SetLayerMask(std::uint32_t mask, bool withChildren = true);

    /// What the scene file says of this node, so that it can serve as a template; or none.
    const std::shared_ptr<const NodeSource>& Source() const { return source; }
    void SetSource(std::shared_ptr<const NodeSource> value) { source = std::move(value); }

    /// Calls `visit` for this node and all below, parents first, until it returns false.
    template <class F>
    bool Visit(bool includeInactive, F&& visit) const
    {
        if (!includeInactive && !activeInTree)
            return true;
        if (!visit(const_cast<Node&>(*this)))
            return false;
        for (std::size_t i = 0; i < children.size(); ++i) {
            if (!children[i]->Visit(includeInactive, visit))
                return false;
        }
        return true;
    }

    /// Tells the components of this node and of all below that a canvas group above them has changed.
    void NotifyGroupChanged();
    /// Tells the components of this node and of its parent that what it shows wants another size.
    void NotifyContentChanged();

protected:
    void OnDestroy() override;

private:
    friend class Component;
    friend class Scene;
    friend class SceneManager;

    Container* ScopeForNew() const;
    void EnterScene(Scene* newScene);
    void UpdateActivity();
    void RunComponents();
    void StopComponents();
    void NotifyChildrenChanged();
    void MarkPlaceChanged();
    /// Tells this node and the children that stretch with it, if the size differs from `before`.
    void SizeMayHaveChanged(Vec2 before);
    template <class F>
    void ChangeSize(F change);
    Own<Node> TakeChild(Node* child);
    Vec2 AnchorPoint() const;

    inline static std::uint32_t orderVersion = 0;

    std::string name;
    Node* parent = nullptr;
    Scene* scene = nullptr;
    std::vector<Own<Node>> children;
    std::vector<Own<Component>> components;

    Vec2 anchorMin{0.5F, 0.5F};
    Vec2 anchorMax{0.5F, 0.5F};
    Vec2 pivot{0.5F, 0.5F};
    Vec2 anchoredPosition;
    Vec2 sizeDelta{100, 100};
    Vec2 scale{1, 1};
    float angleX = 0;
    float angleY = 0;
    float angleZ = 0;
    mutable Affine localToWorld;
    mutable bool placeChanged = true;
    std::uint32_t placeVersion = 1;

    std::uint32_t layerMask = 1;
    bool activeSelf = true;
    bool activeInTree = false;
    std::shared_ptr<const NodeSource> source;
};

template <class T>
T* Component::Get() const
{
    return GetNode().Get<T>();
}
template <class T>
T* Component::GetInChildren(bool includeInactive) const
{
    return GetNode().GetInChildren<T>(includeInactive);
}
template <class T>
T* Component::GetInParent() const
{
    return GetNode().GetInParent<T>();
}

} // namespace engine
