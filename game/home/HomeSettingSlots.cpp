/*
 * Rows of icons that the player reorders by dragging, along with the two kinds of icon that stand
 * in them. Init gives a slot its place, and a drag moves the slot and reports each place it passes
 * through OnSwipe. The owner of the row passes that on to AdjustIcon of the other slots, so that
 * one of them fills the gap, and EndSwipe tells it that the order is final.
 */
#include "game/home/HomeSettingSlots.h"

#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

#include <algorithm>

namespace k7n::Home {

using engine::Tweens;

COMPONENT_FIELDS(HomeSettingSwipeBase, Component)
REGISTER_COMPONENT(CharacterCardPreSettingContent, HomeSettingSwipeBase, cardContent, notSetCardobject,
                   button)
REGISTER_COMPONENT(CharacterPreSettingContent, HomeSettingSwipeBase, charaIconContent, notSetObject, button)

void HomeSettingSwipeBase::Init(int index, int count)
{
    // Places are measured from the middle of the parent, whose width must be known by now. With a
    // width of 400 and four slots, length is 100 and restX runs from -150 to 150.
    tempIndex = index;
    const float width = GetNode().Parent()->Size().x;
    length = width / static_cast<float>(count);
    limit = (width - GetNode().Size().x) / 2;
    restX = (static_cast<float>(index) - static_cast<float>(count - 1) / 2) * length;
    GetNode().SetAnchoredPosition({restX, 0});
}

float HomeSettingSwipeBase::XOf(engine::Vec2 screen) const
{
    return engine::ScreenToLocal(*GetNode().Parent(), screen).x;
}

void HomeSettingSwipeBase::OnBeginDrag(engine::PointerEvent& event)
{
    isOnDrag = true;
    // A slot still gliding to its place would otherwise pull against the finger.
    move.Kill();
    // A drag begins some pixels after the press. On small screens that is a good part of the way.
    grabX = XOf(event.pressPosition) - GetNode().AnchoredPosition().x;
    GetNode().SetAsLastSibling();
}

void HomeSettingSwipeBase::OnDrag(engine::PointerEvent& event)
{
    if (!isOnDrag)
        return;
    const float x = std::clamp(XOf(event.position) - grabX, -limit, limit);
    GetNode().SetAnchoredPosition({x, GetNode().AnchoredPosition().y});
    // A whole place, less what the finger can't reach at the ends.
    const int step = static_cast<int>((x - restX) / (length * 0.9F));
    if (step == 0)
        return;
    tempIndex += step;
    restX += length * static_cast<float>(step);
    OnSwipe(tempIndex, step);
}

void HomeSettingSwipeBase::AdjustIcon(int index, int diff)
{
    // Only the slot whose place was taken gives way. When a slot goes from 0 to 1, it reports
    // index 1 and step 1, and the one at 1 moves to 0.
    if (isOnDrag || tempIndex != index)
        return;
    tempIndex -= diff;
    restX -= length * static_cast<float>(diff);
    move.Kill();
    move = Tweens::MoveX(&GetNode(), restX, 0.2F).SetEase(engine::Ease::InOutQuart);
}

void HomeSettingSwipeBase::OnEndDrag(engine::PointerEvent&)
{
    isOnDrag = false;
    move = Tweens::MoveX(&GetNode(), restX, 0.1F).SetEase(engine::Ease::InOutQuart);
    // The glide is still running here, but tempIndex and restX are already final.
    EndSwipe();
}

void CharacterCardPreSettingContent::SetCard(CharacterCardId id)
{
    characterCardId = id;
    notSetCardobject->SetActive(id == CharacterCardId{});
    cardContent->GetNode().SetActive(id != CharacterCardId{});
    // An empty place has no information to load; its content is just hidden.
    if (id != CharacterCardId{})
        cardContent->SetInfo(id);
    cardContent->NotTap();
}

void CharacterCardPreSettingContent::InitClick(Delegate<void()> action)
{
    button->OnClick.Set(std::move(action));
}

void CharacterPreSettingContent::SetCharacter(CharacterId id)
{
    characterId = id;
    notSetObject->SetActive(id == CharacterId{});
    charaIconContent->GetNode().SetActive(id != CharacterId{});
    if (id != CharacterId{})
        charaIconContent->SetInfo(id, CharaIconType::ModelChara);
}

void CharacterPreSettingContent::InitClick(Delegate<void()> action)
{
    button->OnClick.Set(std::move(action));
}

} // namespace k7n::Home
