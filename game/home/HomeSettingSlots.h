#pragma once

#include "client/ui/icons/CardContent.h"
#include "client/ui/icons/ItemContent.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Pointer.h"

namespace k7n::Home {

/// A place in a row that can be dragged to another one: the neighbours make room.
class HomeSettingSwipeBase : public engine::Component, public engine::IDrag
{
    COMPONENT_BASE(HomeSettingSwipeBase)

public:
    /// Moved by so many places, and now at that index.
    Delegate<void(int index, int diff)> OnSwipe;
    Delegate<void()> EndSwipe;

    void Init(int index, int count);
    int Index() const { return tempIndex; }
    /// Another one has taken this place.
    void AdjustIcon(int index, int diff);

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    float XOf(engine::Vec2 screen) const;

    float restX = 0;
    float length = 0; ///< From one place to the next.
    float grabX = 0;
    float limit = 0;
    int tempIndex = 0;
    bool isOnDrag = false;
    engine::Tween move;
};

class CharacterCardPreSettingContent : public HomeSettingSwipeBase
{
    COMPONENT(CharacterCardPreSettingContent)

public:
    CharacterCardId characterCardId{};
    void SetCard(CharacterCardId id);
    void InitClick(Delegate<void()> action);

private:
    Ref<CardContent> cardContent;
    Ref<engine::Node> notSetCardobject;
    Ref<MainButton> button;
};

class CharacterPreSettingContent : public HomeSettingSwipeBase
{
    COMPONENT(CharacterPreSettingContent)

public:
    CharacterId characterId{};
    void SetCharacter(CharacterId id);
    void InitClick(Delegate<void()> action);

private:
    Ref<CharaIconContent> charaIconContent;
    Ref<engine::Node> notSetObject;
    Ref<MainButton> button;
};

} // namespace k7n::Home
