/*
 * Runs the ranking screen of an event. Two pairs of toggles write their choice into the scene's
 * RankingDataPack, and RankingViewChange reads it back to pick the ranking, build the rows and
 * refill the list. Initialize connects the buttons and sets the toggles, and AfterBind fills the
 * list for the first time. Taps leave the view through delegates, which the model answers by
 * opening a profile, opening card details or leaving the screen.
 */
#include "game/events/EventRankingScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/models/SkeletalManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "game/events/EventRewardPopup.h"

#include <utility>

namespace k7n::Event {

REGISTER_COMPONENT(EventRankingSceneView, View, defaultCanvasFadeController, popUpContainer, homeInfoBar,
                   labelReturnButton, bg, rewardBtn, myRankToggle, allRanksToggle, rankingTabs, eventToggle,
                   highScoreToggle, contentLoop, rankingNotDataText, mascot)
REGISTER_COMPONENT(EventRankingSceneLifeTimeScope, MVPLifetimeScope)

void EventRankingSceneModel::ShowProfile(engine::Shared<FriendInfo> info)
{
    sceneLoaderManager->OpenFriendProfileScene(std::move(info));
}

void EventRankingSceneModel::ShowCardDetail(Own<CardData> card)
{
    sceneLoaderManager->OpenCardDetailsScene(std::move(card));
}

void EventRankingSceneModel::Close()
{
    LeaveScreen(HistoryManager::RefreshFrontScreen).Forget();
}

void EventRankingSceneView::Initialize()
{
    homeInfoBar->InitializeForEvent();
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    rewardBtn->OnClick.Set(Bind(this, &EventRankingSceneView::ShowRankingRewardWindow));
    contentLoop->Init({}, {Bind(this, [this](const EventRankingInfo& row) {
                          // A row without a player behind it has no profile to open, and a tap on
                          // one's own row does nothing either.
                          if (!row.ranking || row.isMyRanking)
                              return;
                          OnShowProfile(row.ranking->FriendInfo);
                      })});
    // Copied into a member because ShowRows uses it up with the first list it fills. Later changes
    // of the tabs then behave as on a fresh visit.
    isReturning = sceneDataPack->hasComeBack;
    SetUpTabs();
}

void EventRankingSceneView::SetUpTabs()
{
    const bool hasPoints = Data().eventType_A == EventAType::ExchangeAndRanking;
    RankingDataPack& choice = Choice();
    // Without a points ranking the high score is the only choice, so the flag is forced on. With
    // one, `|= false` leaves the remembered choice untouched.
    choice.isHighScoreRanking |= !hasPoints;
    rankingTabs->SetActive(hasPoints);
    // With a list 800 high and tabs of 100, the list grows to 900. The size is added to the
    // current one, so running this twice would add it twice.
    if (!hasPoints) // Their place belongs to the list.
        contentLoop->GetNode().SetHeight(contentLoop->GetNode().Size().y + rankingTabs->Size().y);
    // The two toggles of a pair write opposite values to the same flag. The call for switching off
    // is ignored: on a change from one's own place to all ranks, myRankToggle would otherwise
    // write false again over the new true.
    const auto bind = [this](const Ref<SimpleToggle>& toggle, bool RankingDataPack::*state, bool value) {
        toggle->Onclick = Bind(this, [this, state, value](bool isOn) {
            if (!isOn)
                return;
            Choice().*state = value;
            RankingViewChange();
        });
    };
    bind(myRankToggle, &RankingDataPack::isAllRanking, false);
    bind(allRanksToggle, &RankingDataPack::isAllRanking, true);
    bind(eventToggle, &RankingDataPack::isHighScoreRanking, false);
    bind(highScoreToggle, &RankingDataPack::isHighScoreRanking, true);
    (choice.isAllRanking ? allRanksToggle : myRankToggle)->SetIsOn(true);
    (choice.isHighScoreRanking ? highScoreToggle : eventToggle)->SetIsOn(true);
}

void EventRankingSceneView::AfterBind()
{
    bgPicture.Show(bg, Data().bgFileName);
    defaultCanvasFadeController->Show().Forget();
    RankingViewChange();
    SkeletalManager::GenerateSkeletal("hikari_mini_1", mascot, {}, 0.07F, "Default", 0, "Result_Loop", true,
                                      DestroyToken())
        .Forget();
}

void EventRankingSceneView::RankingViewChange()
{
    const RankingDataPack& choice = Choice();
    textUtil->SetLabelText(labelReturnButton->LabelText(), choice.isHighScoreRanking ? 70100030 : 70100029);
    // A missing ranking isn't an error here. The rows stay empty, a warning is logged and the text
    // for missing data appears above an empty list.
    const auto ranking = userData->UserEventTable->TryFindRankingByEventIdAndRankingType(
        Data().EventId, choice.isHighScoreRanking ? RankingType::HighScore : RankingType::Event);
    std::vector<EventRankingInfo> rows;
    if (ranking)
        rows = choice.isAllRanking ? AllRanks(*ranking, *userData)
                                   : RanksNearby(*ranking, *userData, paramUtil->GetRank());
    if (rows.empty())
        engine::LogWarning("ランキングが存在しません");
    rankingNotDataText->GetNode().SetActive(rows.empty());
    ShowRows(std::move(rows)).Forget();
}

/// Next to one's own place, the list begins with the row above it, unless it returns to where it was.
Task<> EventRankingSceneView::ShowRows(std::vector<EventRankingInfo> rows)
{
    const auto own = std::ranges::find_if(rows, &EventRankingInfo::isMyRanking);
    // The exchange stands first so that it runs on every call. Behind another condition it could
    // be skipped, and the flag would survive to affect a later list.
    if (std::exchange(isReturning, false) || Choice().isAllRanking || own == rows.end()) {
        contentLoop->RefreshInfoList(std::move(rows), 0, false);
        co_return;
    }
    // Copied before the rows are moved into the list, as the iterator can't be used once their
    // vector has been given away.
    const EventRankingInfo ownRow = *own;
    contentLoop->RefreshInfoList(std::move(rows), 0, true);
    co_await contentLoop->ChangePage(ownRow, -1, true);
    co_await contentLoop->FadeIn();
}

void EventRankingSceneView::ShowRankingRewardWindow()
{
    // The reward window reports a card by reference, while OnShowCardDetail wants an Own, so the
    // callback wraps it on the way.
    popUpContainer->CreatePopup<EventRewardPopup>()->InitializePopUp(
        Data().EventId, Bind(this, [this](CardData& card) { OnShowCardDetail(Own<CardData>(&card)); }));
}

} // namespace k7n::Event
