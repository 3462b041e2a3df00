/*
 * Turns raw reports of fingers, scrolling, keys and text into calls on the components of the
 * scene. Finger and scroll reports wait in a queue that is replayed once a frame: the node below
 * each is looked up, and its handlers hear of presses, drags, clicks and hovering. A lasting
 * record for each finger ties its press, moves and release together, and the touches that others
 * can poll are rebuilt from these records at the end. Keys and text skip the queue and go straight
 * to the one component that is the text target.
 */
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"
#include "engine/ui/Pointer.h"

#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <string>

namespace engine {

namespace {

// Set by the constructor and cleared by the destructor; it owns nothing.
Input* current = nullptr;

template <class I>
bool Handles(const Node& node)
{
    // A disabled handler doesn't count, so an event passes on to the nearest ancestor with an
    // enabled one instead of ending here.
    return std::ranges::any_of(node.Components(), [](const Own<Component>& component) {
        return component->IsActiveAndEnabled() && dynamic_cast<I*>(component.Get());
    });
}

/// The node itself or the nearest one above it that has a handler at work.
template <class I>
Node* FindHandler(Node* node)
{
    while (node && !Handles<I>(*node))
        node = node->Parent();
    return node;
}

/// Calls what a component does about a touch or a key, in which it may end.
template <class F>
void Call(Component& component, F&& action)
{
    // The action may end the component, yet the log line below still asks for its type name.
    const KeepAlive keep(&component);
    try {
        action();
    } catch (const OperationCanceled&) {
        // It used something that is gone, and so is its screen.
    } catch (const std::exception& e) {
        // Logged and not passed on, so that the node's other handlers and the rest of the frame's
        // reports still get their turn.
        LogError(std::string(component.TypeName()) + ": " + e.what());
    }
}

/// Calls all handlers of a node. Each of them may remove the others, or the node.
template <class I, class... A>
void Send(Node* node, void (I::*call)(PointerEvent&), PointerEvent& event)
{
    // Callers pass on what a search or a `Ref` gave them, which may be nothing.
    if (!node)
        return;
    // A list of its own, since a handler may change the node's components during the loop.
    const auto components = node->Components();
    for (const auto& component : components) {
        // Looked at right before each call: a component that an earlier handler has disabled hears
        // nothing.
        auto* handler = dynamic_cast<I*>(component.Get());
        if (handler && component->IsActiveAndEnabled())
            Call(*component, [&] { (handler->*call)(event); });
    }
}

/// One finger from its press to its release.
struct Pointer
{
    PointerEvent event;
    Touch touch;
    bool isDown = false;
    // True from each press until a drag begins or the press turns out to have no taker; it doesn't
    // come back before the next press.
    bool canClick = false;
    Ref<Node> clickable; ///< What would get the click.
    // Innermost first. `Hover` compares it with the next list to find what was left and what was
    // entered.
    std::vector<Ref<Node>> entered;
};

class InputSystem final : public Input
{
public:
    InputSystem();
    ~InputSystem() override;

    const std::vector<Touch>& Touches() const override { return touches; }
    Node* NodeAt(Vec2 screen) const override { return Hit(screen); }
    void SetMultiTouchEnabled(bool value) override { isMultiTouch = value; }
    void SetDragThreshold(int pixels) override { dragThreshold = pixels; }
    bool IsKeyPressedNow(std::string_view key) const override { return keys.contains(key); }
    void SetTextTarget(Component* target) override;
    Component* TextTarget() const override { return textTarget.Get(); }

    void PointerDown(int finger, Vec2 screen) override { Queue({Kind::Down, finger, screen, {}}); }
    void PointerMove(int finger, Vec2 screen) override { Queue({Kind::Move, finger, screen, {}}); }
    void PointerUp(int finger, Vec2 screen) override { Queue({Kind::Up, finger, screen, {}}); }
    void CancelPointers() override;
    void PointerScroll(Vec2 screen, Vec2 amount) override { Queue({Kind::Scroll, -1, screen, amount}); }
    void SetPinching(bool value) override;
    void KeyDown(std::string_view key) override;
    void TextInput(std::string_view text) override;
    void TextComposition(std::string_view text, int cursor) override;

private:
    enum class Kind
    {
        Down,
        Move,
        Up,
        Scroll
    };
    struct Report
    {
        Kind kind;
        int finger;
        Vec2 screen;
        Vec2 amount;
    };

    void Queue(const Report& report);
    void Update();
    void Handle(const Report& report);
    void Press(Pointer& pointer, Vec2 screen);
    void Move(Pointer& pointer, Vec2 screen);
    void Drag(Pointer& pointer);
    void Release(Pointer& pointer, Vec2 screen, bool isCanceled = false);
    void Hover(Pointer& pointer, Node* target);
    void LeaveTextTarget(const Node* pressed);
    template <class... P, class... A>
    void Type(void (ITextTarget::*call)(P...), A... arguments);
    static Node* Hit(Vec2 screen);

    std::map<int, std::unique_ptr<Pointer>> pointers; ///< They stay: handlers may keep hold of their events.
    std::vector<Report> reports;
    std::vector<Touch> touches;
    // `std::less<>` lets `contains` take a `string_view` without building a string.
    std::set<std::string, std::less<>> keys;
    // Gathered between two updates. The next one moves them to `keys`, so each key can be polled
    // for one frame, whenever in the frame before it came.
    std::set<std::string, std::less<>> newKeys;
    Ref<Component> textTarget;
    int dragThreshold = 10;
    bool isMultiTouch = true;
    bool isPinching = false;
    int handler;
};

/// Before the scenes' own updates, so that these see the touches of their frame.
constexpr int UpdateOrder = -100;
// While pinching, whatever is reported for finger 0 is repeated for finger 1, which then runs
// through the same code as any other finger.
constexpr int MouseFinger = 0;
constexpr int TwinFinger = 1;

InputSystem::InputSystem() : handler(Loop::Get().AddHandler(Phase::Update, UpdateOrder, [this] { Update(); }))
{
    current = this;
}

InputSystem::~InputSystem()
{
    // The handler holds `this`, so it must not outlive the object.
    Loop::Get().RemoveHandler(handler);
    // Another instance may have become the current one in the meantime; that one stays.
    if (current == this)
        current = nullptr;
}

// Merges a move only with the very last report and only for the same finger, so nothing changes
// its order: Move, Up, Move stays three reports.
void InputSystem::Queue(const Report& report)
{
    // Only the last place of a frame counts.
    if (report.kind == Kind::Move && !reports.empty() && reports.back().kind == Kind::Move &&
        reports.back().finger == report.finger)
        reports.back() = report;
    else
        reports.push_back(report);
    // Scrolling comes as finger -1 and so is never mirrored.
    if (!isPinching || report.finger != MouseFinger)
        return;
    // Mirrored through the middle of the screen: on 800 x 600, a finger at (100, 50) has its twin
    // at (700, 550).
    const Vec2 size = Renderer::Get().ScreenSize();
    reports.push_back({report.kind, TwinFinger, size - report.screen, {}});
}

void InputSystem::SetPinching(bool value)
{
    // Once pinching is off, the release of finger 0 is no longer mirrored. A twin that is down is
    // therefore lifted here, where it last was.
    const auto twin = pointers.find(TwinFinger);
    if (isPinching && !value && twin != pointers.end() && twin->second->isDown)
        reports.push_back({Kind::Up, TwinFinger, twin->second->event.position, {}});
    isPinching = value;
}

void InputSystem::Update()
{
    // Phase and delta describe one frame, so they are reset before its reports are handled.
    for (const auto& [finger, pointer] : pointers) {
        pointer->touch.phase = TouchPhase::Stationary;
        pointer->touch.delta = {};
    }
    keys = std::exchange(newKeys, {});

    // Each finger begins or ends once a frame: what looks at touches once a frame must meet both.
    std::set<int> changed;
    // Fingers with a report put off. Everything later from them must wait too, or it would
    // overtake that one. With Down, Move, Up in one frame, Down and Move are handled now and Up in
    // the next frame.
    std::set<int> waiting;
    std::vector<Report> later;
    for (const auto& report : std::exchange(reports, {})) {
        const bool isChange = report.kind == Kind::Down || report.kind == Kind::Up;
        if (waiting.contains(report.finger) || (isChange && !changed.insert(report.finger).second)) {
            waiting.insert(report.finger);
            later.push_back(report);
        } else {
            Handle(report);
        }
    }
    // What handlers have queued meanwhile is newer than what was put off, so it goes behind.
    later.insert(later.end(), reports.begin(), reports.end());
    reports = std::move(later);

    touches.clear(); // Until now, handlers could see those of the frame before.
    // A finger that was lifted in this update is listed once more with its last phase, then drops
    // out.
    for (const auto& [finger, pointer] : pointers) {
        const TouchPhase phase = pointer->touch.phase;
        if (pointer->isDown || phase == TouchPhase::Ended || phase == TouchPhase::Canceled)
            touches.push_back(pointer->touch);
    }
}

void InputSystem::Handle(const Report& report)
{
    // Scrolling has no press to belong to, so its event lasts for this one call and no record is
    // made.
    if (report.kind == Kind::Scroll) {
        PointerEvent event;
        event.position = report.screen;
        event.scroll = report.amount;
        Send(FindHandler<IScroll>(Hit(report.screen)), &IScroll::OnScroll, event);
        return;
    }
    auto& pointer = pointers[report.finger];
    if (!pointer)
        pointer = std::make_unique<Pointer>();
    if (report.kind == Kind::Down) {
        if (pointer->isDown) // Its release got lost.
            Release(*pointer, pointer->event.position, true);
        // Counted after a lost release is made up for, so that the finger doesn't stand in its own
        // way. Without multi-touch, a further finger is refused here, and with `isDown` still
        // false its moves and release are ignored as well.
        const bool isAlone = std::ranges::none_of(pointers, [](const auto& p) { return p.second->isDown; });
        if (isMultiTouch || isAlone) {
            pointer->event.pointerId = pointer->touch.fingerId = report.finger;
            Press(*pointer, report.screen);
        }
    } else if (pointer->isDown) {
        if (report.kind == Kind::Move)
            Move(*pointer, report.screen);
        else
            Release(*pointer, report.screen);
    }
}

Node* InputSystem::Hit(Vec2 screen)
{
    // The first graphic that passes wins. One filter that objects, on its node or on any node
    // above it, rules a graphic out, and the search goes on with the next.
    for (Graphic* graphic : Renderer::Get().Raycast(screen)) {
        bool isValid = true;
        for (Node* node = &graphic->GetNode(); node && isValid; node = node->Parent()) {
            for (const auto& component : node->Components()) {
                auto* filter = dynamic_cast<IRaycastFilter*>(component.Get());
                if (filter && component->IsActiveAndEnabled() && !filter->IsRaycastLocationValid(screen))
                    isValid = false;
            }
        }
        if (isValid)
            return &graphic->GetNode();
    }
    return nullptr;
}

// The order matters: the old text target goes first, then the target is looked up, then hovering,
// potential drag and press are told, each with the event filled in as far as it is known.
void InputSystem::Press(Pointer& pointer, Vec2 screen)
{
    pointer.isDown = true;
    pointer.canClick = true;
    pointer.touch.phase = TouchPhase::Began;
    pointer.touch.position = screen;

    PointerEvent& event = pointer.event;
    // The event is emptied in place, as handlers may hold on to it; only the finger's id survives.
    const int id = event.pointerId;
    event = {};
    event.pointerId = id;
    event.position = event.pressPosition = screen;
    event.pressTime = Loop::Get().UnscaledTime();

    LeaveTextTarget(Hit(screen));
    // Who has heard of that, or hears of the finger now, may change what lies below it.
    const Ref<Node> target = Hit(screen);
    Hover(pointer, target);
    pointer.clickable = FindHandler<IPointerClick>(target);
    const Ref<Node> pressed = FindHandler<IPointerDown>(target);
    event.pressed = pressed ? pressed : pointer.clickable;
    event.dragged = FindHandler<IDrag>(target);
    // A list that the finger has only stopped keeps the press from its rows.
    Send(event.dragged.Get(), &IDrag::OnPotentialDrag, event);
    // Asked again because `OnPotentialDrag` may have emptied it. The node that takes the click
    // stands in where nothing handles the press itself, so it can still get `OnPointerUp`.
    if (event.pressed)
        Send(pressed.Get(), &IPointerDown::OnPointerDown, event);
    else
        pointer.canClick = false;
}

void InputSystem::Move(Pointer& pointer, Vec2 screen)
{
    PointerEvent& event = pointer.event;
    event.delta = screen - event.position;
    if (event.delta == Vec2{})
        return;
    event.position = screen;
    pointer.touch.position = screen;
    // Adds up, since several moves of one finger may be handled in a frame, while `event.delta`
    // holds just the last step.
    pointer.touch.delta += event.delta;
    // A finger that came down in this frame stays `Began` even if it has moved since.
    if (pointer.touch.phase == TouchPhase::Stationary)
        pointer.touch.phase = TouchPhase::Moved;
    Hover(pointer, Hit(screen));
    Drag(pointer);
}

void InputSystem::Drag(Pointer& pointer)
{
    PointerEvent& event = pointer.event;
    // With nothing to drag, `canClick` stays as it is: the finger may wander and still click if it
    // is released over the same node.
    if (!event.dragged)
        return;
    if (!event.isDragging) {
        // Measured straight from the press, not along the path. With a threshold of 10, going from
        // (100, 100) to (106, 108) is exactly 10 and starts the drag.
        if ((event.position - event.pressPosition).Length() < static_cast<float>(dragThreshold))
            return;
        event.isDragging = true;
        pointer.canClick = false;
        Send(event.dragged.Get(), &IDrag::OnBeginDrag, event);
        // The finger now belongs to what it drags: a button on a list that scrolls lets go.
        if (event.pressed && event.pressed.Get() != event.dragged.Get()) {
            Send(event.pressed.Get(), &IPointerUp::OnPointerUp, event);
            event.pressed = nullptr;
        }
    }
    Send(event.dragged.Get(), &IDrag::OnDrag, event);
}

void InputSystem::Release(Pointer& pointer, Vec2 screen, bool isCanceled)
{
    // The last stretch counts as a move first, so a drag ends where the finger did. The phase is
    // set after it, or the move could overwrite it.
    if (!isCanceled)
        Move(pointer, screen);
    PointerEvent& event = pointer.event;
    pointer.isDown = false;
    pointer.touch.phase = isCanceled ? TouchPhase::Canceled : TouchPhase::Ended;

    Send(event.pressed.Get(), &IPointerUp::OnPointerUp, event);
    // A click needs the finger to be released over the node that was pressed, looked up anew
    // because `OnPointerUp` may have changed the screen. A canceled press gets its up and end of
    // drag, but no click.
    if (pointer.canClick && !isCanceled && pointer.clickable &&
        FindHandler<IPointerClick>(Hit(screen)) == pointer.clickable.Get())
        Send(pointer.clickable.Get(), &IPointerClick::OnPointerClick, event);
    if (event.isDragging)
        Send(event.dragged.Get(), &IDrag::OnEndDrag, event);
    event.isDragging = false;
    event.dragged = nullptr;
    event.pressed = nullptr;
    // A finger that is up is over nothing, so whatever it had entered now hears of its exit.
    Hover(pointer, nullptr);
}

/// Tells what the finger has left and what it has come to: the target with all that it lies in.
void InputSystem::Hover(Pointer& pointer, Node* target)
{
    std::vector<Ref<Node>> now;
    for (Node* node = target; node; node = node->Parent()) {
        if (Handles<IPointerEnterExit>(*node))
            now.emplace_back(node);
    }
    // Stored before anyone is told, so a handler that leads back here compares with the new list.
    // Going from one button to another on the same panel, the first gets an exit and the second an
    // enter, while the panel hears nothing.
    const auto before = std::exchange(pointer.entered, now);
    const auto holds = [](const std::vector<Ref<Node>>& nodes, const Ref<Node>& wanted) {
        return std::ranges::any_of(nodes, [&](const auto& node) { return node.Get() == wanted.Get(); });
    };
    for (const auto& node : before) {
        if (!holds(now, node))
            Send(node.Get(), &IPointerEnterExit::OnPointerExit, pointer.event);
    }
    for (const auto& node : now) {
        if (!holds(before, node))
            Send(node.Get(), &IPointerEnterExit::OnPointerEnter, pointer.event);
    }
}

void InputSystem::CancelPointers()
{
    // Reports still waiting belong to presses that end here, so they go first.
    reports.clear();
    for (const auto& [finger, pointer] : pointers) {
        if (pointer->isDown)
            Release(*pointer, pointer->event.position, true);
    }
}

// Keys and text

void InputSystem::KeyDown(std::string_view key)
{
    // The text target hears of the key at once; those who poll see it after the next update.
    newKeys.emplace(key);
    Type(&ITextTarget::OnKey, key);
}

// `P` comes from the method and `A` from the arguments, so the two needn't match exactly. Without
// a target, the cast gives null and the input is dropped.
template <class... P, class... A>
void InputSystem::Type(void (ITextTarget::*call)(P...), A... arguments)
{
    Component* component = textTarget.Get();
    if (auto* target = dynamic_cast<ITextTarget*>(component))
        Call(*component, [&] { (target->*call)(arguments...); });
}

void InputSystem::SetTextTarget(Component* target)
{
    if (textTarget.Get() == target)
        return;
    // The new target is in place before the old one hears of its loss, so setting the same target
    // again from there returns early instead of looping.
    const Ref<Component> before = std::exchange(textTarget, target);
    if (auto* left = dynamic_cast<ITextTarget*>(before.Get()))
        Call(*before, [left] { left->OnTextTargetLost(); });
}

void InputSystem::LeaveTextTarget(const Node* pressed)
{
    if (!textTarget)
        return;
    // A press on the target or on anything inside it keeps it; a press on nothing loses it.
    for (const Node* node = pressed; node; node = node->Parent()) {
        if (node == &textTarget->GetNode())
            return;
    }
    SetTextTarget(nullptr);
}

void InputSystem::TextInput(std::string_view text)
{
    Type(&ITextTarget::OnText, text);
}

void InputSystem::TextComposition(std::string_view text, int cursor)
{
    Type(&ITextTarget::OnComposition, text, cursor);
}

} // namespace

Own<Input> Input::Make()
{
    // The constructor makes the new object the current one, so `Get()` works from here on.
    return New<InputSystem>();
}

bool Input::Exists()
{
    return current != nullptr;
}

Input& Input::Get()
{
    if (!current)
        throw std::logic_error("there is no input yet");
    return *current;
}

} // namespace engine
