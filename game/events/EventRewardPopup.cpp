/*
 * Fills the window that lists what each rank of an event earns. InitializePopUp stores the event
 * and the callback, decides whether tabs are needed and shows the first list. SetScroll rebuilds
 * the list for one ranking, turning the table's bands into rows, and each row writes its ranks and
 * creates an icon for each present. Since a band in the table states just its first rank, its last
 * one is derived from the band that follows.
 */
#include "game/events/EventRewardPopup.h"

#include "client/frame/TextUtil.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/icons/HonorContent.h"
#include "client/ui/icons/RewardIcons.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "schema/ITable.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"

#include <algorithm>

namespace k7n::Event {

REGISTER_COMPONENT(EventRewardContent, Component, rankText1, rankText2, iconParent, iconContent)
REGISTER_COMPONENT(EventRewardPopup, EventWindow, tabs, eventToggle, highScoreToggle, honorLabel,
                   honorContent, characters, scroll, contentParent, contentPrefab)

void EventRewardContent::ShowData(std::int64_t startRank, std::int64_t endRank, PresentId presentId,
                                  const Delegate<void(CardData&)>& showCardDetail)
{
    // Three cases: 1 to 1 gives "1", 4 to 10 gives "4 -" with "10" on a second line, and 101 to -1
    // gives "101 -".
    const bool isRange = endRank != -1 && endRank != startRank;
    std::string ranks = std::to_string(startRank);
    if (isRange)
        ranks += " -\n" + std::to_string(endRank);
    else if (endRank == -1)
        ranks += " -";
    const StringReplaceParam value{"<val>", std::move(ranks)};
    // Text of two lines goes to the second label. The label chosen is switched on below, and the
    // other isn't touched.
    engine::Label* const label = isRange ? rankText2 : rankText1;
    textUtil->SetLabelText(label, 70100021, {&value, 1});
    label->GetNode().SetActive(true);
    for (const MstPresent& present : table->MstPresentTable->FindByPresentId(presentId)) {
        engine::Node* const icon = engine::Instantiate(*iconContent, iconParent);
        icon->SetActive(true);
        icon->Get<RewardContentIcon>()
            ->SetIcon({present.RewardTypeCode, present.RewardTargetId, present.RewardCount}, true,
                      showCardDetail)
            .Forget();
    }
}

void EventRewardPopup::InitializePopUp(k7n::EventId id, Delegate<void(CardData&)> showCardDetail)
{
    PopUpBase::Initialize();
    BindClosing();
    // Must be set before SetScroll and ShowCharacters run, as both read it from the member.
    eventId = id;
    ShowCardDetail = std::move(showCardDetail);
    // An event has a points ranking if the table holds rewards for one. Otherwise the tabs
    // disappear and the high score list is shown.
    const bool hasPoints =
        table->MstEventRankingRewardTable->FindByEventIdAndRankingType(id, RankingType::Event).Any();
    tabs->SetActive(hasPoints);
    for (const auto& [toggle, type] :
         {std::pair(eventToggle, RankingType::Event), std::pair(highScoreToggle, RankingType::HighScore)}) {
        toggle->Onclick = Bind(this, [this, type](bool isOn) {
            if (isOn)
                SetScroll(type);
        });
    }
    (hasPoints ? eventToggle : highScoreToggle)->SetIsOn(true);
    SetScroll(hasPoints ? RankingType::Event : RankingType::HighScore);
    ShowCharacters().Forget();
    OpenWindow().Forget();
}

Task<> EventRewardPopup::ShowCharacters()
{
    const auto picture = co_await eventUtil->GetEventCharacterImage(eventId);
    if (picture && characters) {
        characters->SetSprite(picture);
        characters->GetNode().SetActive(true);
    }
}

void EventRewardPopup::SetScroll(RankingType type)
{
    ShowHonor(type);
    // Clears the rows of the ranking shown before, which would otherwise stay above the new ones.
    contentParent->DestroyChildren();
    const auto bands = table->MstEventRankingRewardTable->FindByEventIdAndRankingType(eventId, type);
    const MstEventRankingReward* before = nullptr;
    const Delegate<void(CardData&)> showCard =
        Bind(this, [this](CardData& card) { MakeRoom(Bind(this, [this, &card] { ShowCardDetail(card); })); });
    const auto add = [&](std::int64_t endRank) {
        // Nothing precedes the first band. A band without a present gets no row, yet it still ends
        // the one before it.
        if (before == nullptr || before->PresentId == PresentId{})
            return;
        engine::Node* const row = engine::Instantiate(*contentPrefab, contentParent);
        row->SetActive(true);
        row->Get<EventRewardContent>()->ShowData(before->StartRank, endRank, before->PresentId, showCard);
    };
    // Each band is added one step late, once the next start is known. Starts of 1, 2 and 11 give
    // the rows 1 to 1, then 2 to 10, and after the loop 11 and beyond. This relies on the table
    // returning the bands by ascending rank.
    for (const MstEventRankingReward& band : bands) {
        add(std::int64_t{band.StartRank} - 1);
        before = &band;
    }
    // The last band has no successor and so stays open at the end. With no bands at all, this adds
    // nothing.
    add(-1);
    scroll->SetNormalizedPosition(1, true);
}

/// An honor stands above the list, so that it is seen. Of several bands that have one, the last one's.
void EventRewardPopup::ShowHonor(RankingType type)
{
    HonorId honor{};
    for (const auto& band : table->MstEventRankingRewardTable->FindByEventIdAndRankingType(eventId, type)) {
        const auto presents = table->MstPresentTable->FindByPresentId(band.PresentId);
        // Within one present the first honor counts. Bands without an honor leave an earlier find
        // in place.
        const auto first = std::ranges::find(presents, RewardTypeCode::Honor, &MstPresent::RewardTypeCode);
        if (first != presents.end())
            honor = static_cast<HonorId>((*first).RewardTargetId);
    }
    honorLabel->SetActive(honor != HonorId{});
    if (honor != HonorId{})
        honorContent->ShowData(honor);
}

} // namespace k7n::Event
