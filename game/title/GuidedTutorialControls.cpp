/*
 * Directs the player's touches to one control of the screen and keeps the guide's words clear of
 * it. A marker finds the control by name, gives a button a listener and then copies the control's
 * rectangle in LateUpdate, so the curtain and the speech work from the marker and not from the
 * control. The listener attaches itself on a press, lets go on the tap and reports it to
 * GuidedTutorialManager, which the waiting step relies on.
 */
#include "game/title/GuidedTutorialControls.h"

#include "client/models/FreePlace.h"
#include "client/ui/MainButton.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "game/title/GuidedTutorialManager.h"

namespace k7n {

using engine::Node;
using engine::Rect;
using engine::Vec2;

REGISTER_COMPONENT(GuidedTutorialRaycastCurtain, engine::Component, button, dim, hole)
REGISTER_COMPONENT(GuidedTutorialTarget, engine::Component, control, index, margin)
REGISTER_COMPONENT(GuidedTutorialSpeech, engine::Component, standingOut)
REGISTER_COMPONENT(GuidedTutorialTapButton, engine::Component, isSetListener)

// The curtain

void GuidedTutorialRaycastCurtain::Init()
{
    if (!button)
        button = Get<MainButton>();
    button->OnClick.Set({this, [this] { isCurtainTapped = true; }});
}

Task<> GuidedTutorialRaycastCurtain::WaitTapCurtain(CancellationToken token)
{
    co_await engine::WaitUntil([this] { return isCurtainTapped; }, token);
    isCurtainTapped = false;
}

void GuidedTutorialRaycastCurtain::SetTapTarget(Node* value)
{
    target = value;
    if (dim)
        dim->SetActive(!value);
    if (!hole)
        return;
    hole->SetActive(value);
    if (!value)
        return;
    // As a child of the target the hole moves along with it; as first sibling it is drawn behind
    // the target's other children.
    hole->SetParent(value);
    hole->SetAsFirstSibling();
}

Rect GuidedTutorialRaycastCurtain::TargetRect() const
{
    // A centre of (100, 50) and a size of 40 by 20 give x 80 and y 40. SizeDelta is the full size
    // only while both anchors are the same point, which GuidedTutorialTarget sees to for its node.
    const Vec2 center = GetNode().ToLocal(target->WorldPosition());
    const Vec2 size = target->SizeDelta();
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

bool GuidedTutorialRaycastCurtain::IsRaycastLocationValid(Vec2 screen)
{
    // False lets the touch through to what lies below; without a target the curtain takes touches
    // everywhere.
    return !target || !TargetRect().Contains(engine::ScreenToLocal(GetNode(), screen));
}

// The highlighted control

bool GuidedTutorialTarget::Find()
{
    Node* node = FindButton();
    if (!node)
        node = FindPart();
    if (!node)
        return false;
    // Set before LateUpdate, which searches again while found is empty. LateUpdate is called at
    // once so that FindControl reads the marker's new position in the same check.
    found = node;
    wasFound = true;
    LateUpdate();
    return true;
}

/// Lists have more buttons outside of the screen, and so have screens with several pages.
bool GuidedTutorialTarget::IsSeen(const Node& node) const
{
    const Node& screen = *GetNode().Parent();
    const Vec2 place = engine::LocalToScreen(node, node.LocalRect().Center());
    return engine::CanvasGroup::Of(node).alpha > 0.5F &&
           screen.LocalRect().Contains(engine::ScreenToLocal(screen, place));
}

Node* GuidedTutorialTarget::FindButton() const
{
    auto buttons = engine::SceneManager::Get().FindAll<MainButton>();
    std::erase_if(buttons, [&](const MainButton* b) {
        return b->GetNode().Name() != control || !IsSeen(b->GetNode());
    });
    if (buttons.empty())
        return nullptr;
    // Several scenes may have a button of this name; only those in the scene of the last one are
    // kept, and index counts among them.
    const auto* newest = buttons.back()->GetScene();
    std::erase_if(buttons, [&](const MainButton* b) { return b->GetScene() != newest; });
    // A shorter list gives its last entry.
    Node& node = buttons[std::min(static_cast<std::size_t>(index), buttons.size() - 1)]->GetNode();
    // Added once per button. With isSetListener off, the button's own actions stay in place, so a
    // tap does its work and is reported too.
    if (!node.Get<GuidedTutorialTapButton>())
        node.AddComponent<GuidedTutorialTapButton>()->isSetListener = false;
    return &node;
}

/// What is only shown needn't be a button.
Node* GuidedTutorialTarget::FindPart() const
{
    Node* const part = GetNode().GetScene()->Find(control);
    // A button is left to FindButton, which also marks it; without the mark its taps would go
    // unreported.
    return part && part->IsActive() && !part->Get<MainButton>() && IsSeen(*part) ? part : nullptr;
}

void GuidedTutorialTarget::LateUpdate()
{
    if (!found) { // The screen may have made its controls anew.
        if (wasFound)
            Find();
        return;
    }
    constexpr float Edge = 8; // Its frame is seen on all sides.
    const Node& screen = *GetNode().Parent();
    // On a screen from 0 to 1000, a control from 0 to 100 with a margin of 8 would get a frame
    // from -8 to 108, which is cut to 8 to 108.
    const Rect rect =
        Widened(RectIn(screen, *found), margin).Intersection(Widened(screen.LocalRect(), -Edge));
    GetNode().SetAnchors({0.5F, 0.5F}, {0.5F, 0.5F});
    GetNode().SetSizeDelta(rect.Size());
    GetNode().SetLocalPosition(rect.Center());
}

// What is said about it

void GuidedTutorialSpeech::LateUpdate()
{
    constexpr int MostLooks = 6; // By then the screen has brought in all its parts.
    constexpr double Interval = 0.2;
    std::vector<Rect> nowLit = Lit();
    if (nowLit != lit) {
        if (nowLit.size() != lit.size())
            lastLook = 0; // What comes into the light must not wait; what moves there may.
        lit = std::move(nowLit);
        looks = 0;
    }
    const double now = engine::Loop::Get().UnscaledTime();
    // Six looks, at least 0.2 seconds apart, and then it rests until the lit parts change or it is
    // enabled again.
    if (looks == MostLooks || now < lastLook + Interval)
        return;
    ++looks;
    lastLook = now;
    FindPlace();
}

/// The parts of the screen that are shown, and the hand that points there.
std::vector<Rect> GuidedTutorialSpeech::Lit() const
{
    const Node& step = *GetNode().Parent();
    std::vector<Rect> rects;
    for (const auto* target : step.AllInChildren<GuidedTutorialTarget>())
        rects.push_back(RectIn(step, target->GetNode()));
    for (const auto* hand : step.AllInChildren<InSight>())
        rects.push_back(RectIn(step, hand->GetNode()));
    return rects;
}

void GuidedTutorialSpeech::FindPlace()
{
    constexpr float Edge = 30;
    const Node& step = *GetNode().Parent();
    const Rect paper = RectIn(step, GetNode());
    std::vector<Rect> parts = {{0, 0, paper.width, paper.height}};
    for (const auto& node : standingOut) {
        // Kept relative to the paper's corner: with the paper at (100, 200), a node at (90, 260)
        // becomes (-10, 60).
        const Rect rect = RectIn(step, *node);
        parts.push_back({rect.x - paper.x, rect.y - paper.y, rect.width, rect.height});
    }
    const Rect room = Widened(step.LocalRect(), -Edge);
    FreePlace place(step, room, room.Min(), std::move(parts));
    place.AddScreen(*GetNode().GetScene());
    for (const Rect& rect : lit)
        place.Add(Widened(rect, 8), FreePlace::Never, FreePlace::Never);
    // Find answers for the paper's corner while the local position belongs to its pivot, so only
    // the difference is applied: from (100, 200) to (40, 300) is a move by (-60, 100).
    GetNode().SetLocalPosition(GetNode().LocalPosition() + place.Find() - paper.Min());
}

// Its mark

/// Each press anew: by then the screen has given the button its actions.
void GuidedTutorialTapButton::OnPointerDown(engine::PointerEvent&)
{
    // A press that never became a tap leaves the listener attached. Without this, the next press
    // would store that listener in ownActions, over the button's real actions.
    LetGo();
    const auto* manager = GuidedTutorialManager::Instance();
    if (!manager || !manager->GetIsPlayingTutorialMode() || manager->GetIsDebugMode())
        return;
    tutorialButton = Get<MainButton>();
    if (isSetListener)
        ownActions = std::exchange(tutorialButton->OnClick, {});
    listener = tutorialButton->OnClick.Add(Bind(this, &GuidedTutorialTapButton::OnTapped));
}

void GuidedTutorialTapButton::OnTapped()
{
    // Comes first, so that the button has its own actions back before the manager hears of the
    // tap.
    LetGo();
    GuidedTutorialManager::Instance()->SetIsMainButtonTapped(true);
}

void GuidedTutorialTapButton::LetGo()
{
    if (listener == 0)
        return;
    if (isSetListener)
        tutorialButton->OnClick = ownActions;
    else
        tutorialButton->OnClick.Remove(listener);
    listener = 0;
}

} // namespace k7n
