#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"

#include <string_view>
#include <vector>

namespace engine {

/// One finger, or the held mouse button, on its way from press to release. It is the same object all the way,
/// and stays valid afterwards.
struct PointerEvent
{
    int pointerId = 0; ///< Fingers count from 0; the mouse is 0 too.
    Vec2 position;     ///< Pixels from the screen's lower left corner.
    Vec2 delta;
    Vec2 pressPosition;
    double pressTime = 0; ///< Unscaled seconds.
    bool isDragging = false;
    Ref<Node> pressed; ///< The node that got the press.
    Ref<Node> dragged; ///< The node that gets the drag; clearing it ends the drag silently.
    Vec2 scroll;       ///< The wheel.
};

/// Components that want touches derive from the handlers they need. An event goes to the front graphic under
/// the pointer and from there up the tree to the first node with a handler for it. Order at a release: up,
/// click (if it was no drag), exit for fingers.
class IPointerDown
{
public:
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};
class IPointerUp
{
public:
    virtual ~IPointerUp() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
class IPointerClick
{
public:
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
class IPointerEnterExit
{
public:
    virtual ~IPointerEnterExit() = default;
    virtual void OnPointerEnter(PointerEvent&) {}
    virtual void OnPointerExit(PointerEvent&) {}
};
class IDrag
{
public:
    virtual ~IDrag() = default;
    /// Pressed; it may become a drag.
    virtual void OnPotentialDrag(PointerEvent&) {}
    virtual void OnBeginDrag(PointerEvent&) {}
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnEndDrag(PointerEvent&) {}
};
class IScroll
{
public:
    virtual ~IScroll() = default;
    virtual void OnScroll(PointerEvent& event) = 0;
};
/// Lets touches through to what lies behind, beyond what the graphic's shape says.
class IRaycastFilter
{
public:
    virtual ~IRaycastFilter() = default;
    virtual bool IsRaycastLocationValid(Vec2 screen) = 0;
};

/// What the keyboard types into. There is one at a time; see `Input::SetTextTarget`.
class ITextTarget
{
public:
    virtual ~ITextTarget() = default;
    virtual void OnText(std::string_view text) = 0;
    /// Text that an input method is still working on; empty when it is done. The cursor counts characters.
    virtual void OnComposition(std::string_view text, int cursor) = 0;
    virtual void OnKey(std::string_view key) = 0;
    /// Another one is typed into now, or none.
    virtual void OnTextTargetLost() = 0;
    /// Where the text stands, in pixels from the screen's lower left corner: input methods open beside it.
    virtual Rect TextArea() const = 0;
};

enum class TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled
};

struct Touch
{
    int fingerId = 0;
    Vec2 position;
    Vec2 delta;
    TouchPhase phase = TouchPhase::Began;
};

/// Where touches, the mouse and keys come in. The window feeds it; so do tests.
class Input : public Object
{
public:
    /// Needs the loop; there is one at a time. What is reported takes effect with the next frame.
    static Own<Input> Make();
    static Input& Get();
    static bool Exists();

    /// This frame's fingers; the held mouse button counts as one.
    virtual const std::vector<Touch>& Touches() const = 0;
    /// What a touch there would reach, or none.
    virtual Node* NodeAt(Vec2 screen) const = 0;
    virtual void SetMultiTouchEnabled(bool value) = 0;
    /// Pixels that a finger must move before it drags.
    virtual void SetDragThreshold(int pixels) = 0;
    /// Key names as "Escape", "Return", "A"; with the held ones before them, in this order:
    /// "Ctrl+Shift+Left".
    virtual bool IsKeyPressedNow(std::string_view key) const = 0;
    /// The component, an `ITextTarget`, that gets keys and text from now on; none puts the keyboard away. A
    /// press on anything else does that too.
    virtual void SetTextTarget(Component* target) = 0;
    virtual Component* TextTarget() const = 0;

    // What the window, or a test, reports.
    virtual void PointerDown(int fingerId, Vec2 screen) = 0;
    virtual void PointerMove(int fingerId, Vec2 screen) = 0;
    virtual void PointerUp(int fingerId, Vec2 screen) = 0;
    virtual void PointerScroll(Vec2 screen, Vec2 amount) = 0;
    /// Lets go of everything without a click, as when the app leaves the front.
    virtual void CancelPointers() = 0;
    /// While on, finger 0 has a twin on the other side of the screen's centre: two fingers for one mouse.
    virtual void SetPinching(bool value) = 0;
    virtual void KeyDown(std::string_view key) = 0;
    virtual void TextInput(std::string_view text) = 0;
    virtual void TextComposition(std::string_view text, int cursor) = 0;
};

} // namespace engine
