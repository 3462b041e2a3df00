#pragma once

#include "engine/core/Object.h"
#include "engine/scene/Fields.h"

#include <cstdint>
#include <string_view>

namespace engine {

class Node;
class Scene;

/// A part of a scene object that does something. Override the hooks you need; for a call every frame also
/// derive from `IUpdate`, `ILateUpdate` or `IFixedUpdate`.
///
/// Order: `Awake` once, when the component first stands in an active object; `OnEnable`; `Start` before the
/// first frame in which it is enabled; `OnDisable`; `OnDestroy`. One whose `Awake` fails stays switched off.
class Component : public Object
{
public:
    /// What the renderer looks for in every object of a scene, told without a cast.
    enum class Role : std::uint8_t
    {
        Other,
        Graphic,
        Canvas,
        CanvasGroup,
        RectMask,
        Mask
    };
    explicit Component(Role role = Role::Other) : role(role) {}
    Role GetRole() const { return role; }

    /// Throws `ObjectDestroyed` once the node is gone: a task that outlives its screen ends there.
    Node& GetNode() const
    {
        if (!node)
            throw ObjectDestroyed();
        return *node;
    }
    Scene* GetScene() const;
    /// The name under which scene files know this class.
    virtual std::string_view TypeName() const = 0;

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool value);
    /// Enabled, in an object that is active with all its parents.
    bool IsActiveAndEnabled() const { return running; }

    /// Takes it off its node, which stays.
    void Destroy();

    template <class T>
    T* Get() const;
    template <class T>
    T* GetInChildren(bool includeInactive = false) const;
    template <class T>
    T* GetInParent() const;

    /// Names the fields that scene files fill; made by the macro `COMPONENT`.
    virtual void VisitFields(FieldVisitor&) {}

protected:
    virtual void Awake() {}
    virtual void OnEnable() {}
    virtual void Start() {}
    virtual void OnDisable() {}
    /// The app went to the background, or came back.
    virtual void OnAppPause(bool /*paused*/) {}
    /// The size or place of the node's rectangle has changed.
    virtual void OnRectChanged() {}
    /// The alpha or the interactability of a canvas group above has changed.
    virtual void OnGroupChanged() {}
    /// A child came, went or changed its place among its siblings; or its `Active` changed.
    virtual void OnChildrenChanged() {}
    /// What this node shows, or one of its children, wants another size now: a new text, a new picture.
    virtual void OnContentChanged() {}

private:
    friend class Node;
    friend class Scene;
    friend class SceneManager;

    void Stop();
    void LeaveNode();

    Node* node = nullptr;
    const Role role;
    bool enabled = true;
    bool awake = false;
    bool started = false;
    bool running = false;
};

class IUpdate
{
public:
    virtual ~IUpdate() = default;
    virtual void Update() = 0;
};
class ILateUpdate
{
public:
    virtual ~ILateUpdate() = default;
    virtual void LateUpdate() = 0;
};
class IFixedUpdate
{
public:
    virtual ~IFixedUpdate() = default;
    virtual void FixedUpdate() = 0;
};

} // namespace engine
