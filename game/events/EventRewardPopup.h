/*
 * Declares the window of ranking rewards and the row it creates for each band of ranks. The window
 * picks a ranking and works out the bands, while a row looks up the presents for its own band and
 * shows them.
 */
#pragma once

#include "client/frame/CardData.h"
#include "client/frame/services/EventUtil.h"
#include "game/events/EventPopUps.h"
#include "schema/enums/System.h"

namespace k7n {
class HonorContent;
} // namespace k7n

namespace k7n::Event {

/// What some ranks bring.
class EventRewardContent : public engine::Component
{
    COMPONENT(EventRewardContent)

public:
    /// `endRank` is -1 for all that follow.
    void ShowData(std::int64_t startRank, std::int64_t endRank, PresentId presentId,
                  const Delegate<void(CardData&)>& showCardDetail);

private:
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> rankText1; ///< One line, larger; or two.
    Ref<engine::Label> rankText2;
    Ref<engine::Node> iconParent;
    Ref<engine::Node> iconContent;
};

/// What each rank of an event's rankings brings.
class EventRewardPopup : public EventWindow
{
    COMPONENT(EventRewardPopup)

public:
    // Call once after creating the window: it does the basic setup, fills the list and opens it.
    void InitializePopUp(k7n::EventId eventId, Delegate<void(CardData&)> showCardDetail);

private:
    void SetScroll(RankingType type);
    void ShowHonor(RankingType type);
    Task<> ShowCharacters();

    Inject<ITable> table;
    Inject<IEventUtil> eventUtil;
    Ref<engine::Node> tabs;
    Ref<SimpleToggle> eventToggle;
    Ref<SimpleToggle> highScoreToggle;
    Ref<engine::Node> honorLabel;
    Ref<HonorContent> honorContent;
    Ref<engine::Image> characters;
    Ref<engine::ScrollView> scroll;
    // Emptied on each change of ranking, so nothing that has to last belongs under it.
    Ref<engine::Node> contentParent;
    // Copied for each row. It must carry an EventRewardContent, which is fetched from the copy and
    // used unchecked.
    Ref<engine::Node> contentPrefab;

    k7n::EventId eventId{};
    Delegate<void(CardData&)> ShowCardDetail;
};

} // namespace k7n::Event
