#include "game/title/GuidedTutorialControls.h"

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
    hole->SetParent(value);
    hole->SetAsFirstSibling();
}

Rect GuidedTutorialRaycastCurtain::TargetRect() const
{
    const Vec2 center = GetNode().ToLocal(target->WorldPosition());
    const Vec2 size = target->SizeDelta();
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

bool GuidedTutorialRaycastCurtain::IsRaycastLocationValid(Vec2 screen)
{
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
    const auto* newest = buttons.back()->GetScene();
    std::erase_if(buttons, [&](const MainButton* b) { return b->GetScene() != newest; });
    // A shorter list gives its last entry.
    Node& node = buttons[std::min(static_cast<std::size_t>(index), buttons.size() - 1)]->GetNode();
    if (!node.Get<GuidedTutorialTapButton>())
        node.AddComponent<GuidedTutorialTapButton>()->isSetListener = false;
    return &node;
}

/// What is only shown needn't be a button.
Node* GuidedTutorialTarget::FindPart() const
{
    Node* const part = GetNode().GetScene()->Find(control);
    return part && part->IsActive() && !part->Get<MainButton>() && IsSeen(*part) ? part : nullptr;
}

void GuidedTutorialTarget::LateUpdate()
{
    if (!found) { // The screen may have made its controls anew.
        if (wasFound)
            Find();
        return;
    }
    const Node& there = *found;
    const Node& parent = *GetNode().Parent();
    const auto toParent = [&](Vec2 p) {
        return engine::ScreenToLocal(parent, engine::LocalToScreen(there, p));
    };
    const Rect rect = there.LocalRect();
    const Vec2 low = toParent(rect.Min());
    const Vec2 high = toParent({rect.Right(), rect.Top()});
    GetNode().SetAnchors({0.5F, 0.5F}, {0.5F, 0.5F});
    GetNode().SetSizeDelta(high - low + Vec2{2 * margin, 2 * margin});
    GetNode().SetLocalPosition((low + high) * 0.5F);
}

// Its mark

/// Each press anew: by then the screen has given the button its actions.
void GuidedTutorialTapButton::OnPointerDown(engine::PointerEvent&)
{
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
