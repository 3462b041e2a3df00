/*
 * Fills the main screen of an event and keeps it in step with the event's phases.
 * SetUpViewForEventA has to come first: it hands over the pack that nearly everything else reads,
 * then binds the buttons and starts the pictures, the slides and the clock. RefreshInfo puts the
 * status into eventStatus and derives rankings, stories and badges from it; FollowTime calls it
 * again when the status changes. What the player has seen is remembered through Util, so that
 * slides and final ranks don't come up again by themselves. An ended event leads through
 * LeaveEndedEvent back home.
 */
#include "game/events/EventFormatView_A.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/GameInfo.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Missions.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "client/user/UserStoryTable.h"
#include "client/user/UserTables.h"
#include "engine/text/Label.h"
#include "game/events/EventPopUps.h"
#include "game/events/EventRankResult.h"
#include "schema/ITable.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Shops.h"
#include "schema/messages/Events.h"
#include "schema/messages/Items.h"
#include "schema/messages/Stories.h"

#include <algorithm>
#include <map>
#include <utility>

namespace k7n::Event {

REGISTER_COMPONENT(EventFormatView_A, View, defaultCanvasFadeController, popUpContainer, homeInfoBar,
                   returnBtn, menuBtn, eventBg, eventCharacterBg, logo, eventPtIcons, eventStaminaIcons,
                   limitTimeText, totalPt, currrentPt, exchangeBtn, exchangeBtnNewMark, rankingDetailObj,
                   aggregatingObj, eventPtRankingObj, eventPtRanking, highScoreRanking, rankingBtn,
                   storyRelease, nextStoryObj, nextStoryPt, allStoryReleaseLabel, storyBtn, newStoryBadge,
                   puzzleBtnObj, eventPuzzleBtn, eventStaminaName, eventStamina, missionBtn,
                   missionNotification, bonusBtn, bonusBtnBadge, tutorialBtn, tutorialBtnBadge)

namespace {

// Stored under these keys are one flag for all events, slide numbers by event, two lists of events
// and one time shared by all events. A changed key loses what was stored under the old one.
constexpr auto SlideBadgeKey = "tutorial_slide_event_format_a";
constexpr auto SeenSlidesKey = "tutorial_slide_event_format_a_auto";
constexpr auto ShownBonusKey = "shown_bonus_event";
constexpr auto ShownResultKey = "shown_resault_event";
constexpr auto ExchangeTimeKey = "event_exchange_shop_date_time";

bool Contains(const engine::List<k7n::EventId>& list, k7n::EventId id)
{
    return std::ranges::count(list, id) > 0;
}
void Remember(const char* key, k7n::EventId id)
{
    auto list = Util::LoadList<k7n::EventId>(key);
    if (!Contains(list, id))
        list.push_back(id);
    Util::SaveList(key, list);
}

} // namespace

// Setting up

void EventFormatView_A::SetUpViewForEventA(SceneDataPack* pack)
{
    SetUp(pack);
    UISetUp();
    ButtonSetUp();
    // An empty event id means that there is no event to show any more; UISetUp has allowed for
    // that as well. The steps below look up data by the id and must not run then.
    if (Pack().eventData->EventId == k7n::EventId{})
        return LeaveEndedEvent();
    eventAType = Pack().eventData->eventType_A;
    LoadPictures();
    RefreshInfo();
    defaultCanvasFadeController->Show().Forget();
    ShowTutorialSlide(false).Forget();
    // Needs the eventStatus that RefreshInfo has set, or the first look could take it for a
    // change.
    FollowTime().Forget();
}

std::uint32_t EventFormatView_A::CountOf(ItemId id) const
{
    return userData->UserItemTable->FindById(id)->ItemCount;
}

void EventFormatView_A::UISetUp()
{
    homeInfoBar->InitializeForEvent();
    const EventData& event = *Pack().eventData;
    // The last minute of the event is shown, not the first of the counting: if that starts at
    // 15:00, the text says 14:59.
    if (event.EventId != k7n::EventId{})
        limitTimeText->SetText(eventUtil->ConvertEventDateTimeToString_Terminal(
            event.openStartTime, event.aggregateStartTime - TimeSpan::FromMinutes(1)));
}

void EventFormatView_A::LoadPictures()
{
    const EventData& event = *Pack().eventData;
    pictures[0].Show(eventBg, event.bgFileName);
    pictures[1].Show(eventCharacterBg, event.bgCharacterFileName);
    pictures[2].Show(logo, event.BannerFileName);
    // A coroutine without captures: the task and the images are parameters by value, so they live
    // on in its frame after this method has returned. One loaded sprite goes to several images,
    // some of which may be gone by then.
    const auto show = [](Task<IEventUtil::Sprite> loading, std::vector<Ref<engine::Image>> images) -> Task<> {
        const auto picture = co_await loading;
        for (const auto& image : images) {
            if (picture && image)
                image->SetSprite(picture);
        }
    };
    show(eventUtil->GetStaminaIconSprite(Id()), eventStaminaIcons).Forget();
    show(eventUtil->GetEventItemSprite(Id()), eventPtIcons).Forget();
    if (const MstItem* const item = table->MstItemTable->TryFindByItemId(event.eventStamina))
        eventStaminaName->SetText(item->ItemName);
}

void EventFormatView_A::ButtonSetUp()
{
    const auto bind = [this](const Ref<MainButton>& button, auto action) {
        button->OnClick.Set(Bind(this, action));
    };
    bind(returnBtn, [this] { LeaveScreen().Forget(); });
    bind(menuBtn, [this] { sceneLoaderManager->OpenGlobalMenuScene(); });
    bind(exchangeBtn, &EventFormatView_A::ExchangeTransition);
    bind(storyBtn, &EventFormatView_A::StoryPopUp);
    bind(rankingBtn, [this] { ShowRanking().Forget(); });
    bind(eventPuzzleBtn, &EventFormatView_A::PuzzleTerminalTransition);
    bind(tutorialBtn, [this] { ShowTutorialSlide(true).Forget(); });
    bind(missionBtn, [this] { sceneLoaderManager->OpenMissionListSceneAtEvent(Id()); });
    bind(bonusBtn, &EventFormatView_A::BonusPopUp);
}

// What changes

void EventFormatView_A::Refresh()
{
    RefreshInfo();
}

// Brings all that changes up to date. The status comes first because the rankings, stories and
// buttons below depend on it; an ended event is left before anything is filled in.
void EventFormatView_A::RefreshInfo()
{
    using enum EventStatus;
    eventStatus = eventUtil->GetEventStatus(Id());
    if (eventStatus == End)
        return LeaveEndedEvent();
    const auto info = userData->UserEventTable->TryFindEventByEventId(Id());
    const auto points = [this](engine::Label* label, int text, std::int64_t count) {
        const StringReplaceParam value{"<val>", Util::GroupDigits(count)};
        textUtil->SetLabelText(label, text, {&value, 1});
    };
    const EventData& event = *Pack().eventData;
    // Who has not taken part has no info and sees 0. The total counts all points ever collected,
    // the current number those still held as items.
    points(totalPt, 70100036, info ? info->EventItemTotalGetCount : 0);
    points(currrentPt, 70100037, CountOf(event.eventPtItem));
    eventStamina->SetText(Util::GroupDigits(CountOf(event.eventStamina)));
    ShowRankings();
    ShowStories();
    ExchangeNotificationSetUp();
    puzzleBtnObj->SetActive(eventStatus == Open);
    tutorialBtnBadge->SetActive(Util::LoadBool(SlideBadgeKey, true));
    missionNotification->Show(missionUtil->GetReceivableMissionCount(Home::MissionSceneType::Event, Id()));
    SetUsable(*bonusBtn, eventStatus == Open);
    bonusBtnBadge->SetActive(eventStatus == Open &&
                             !Contains(Util::LoadList<k7n::EventId>(ShownBonusKey), Id()));
}

std::string EventFormatView_A::RankText(RankingType type) const
{
    const auto ranking = userData->UserEventTable->TryFindRankingByEventIdAndRankingType(Id(), type);
    // Both a missing ranking and a rank of 0 appear as a dash.
    return ranking && ranking->Rank != 0 ? Util::GroupDigits(ranking->Rank) : "-";
}

void EventFormatView_A::ShowRankings()
{
    const bool isCounting = eventStatus == EventStatus::Aggregate;
    rankingDetailObj->SetActive(!isCounting);
    aggregatingObj->SetActive(isCounting);
    SetUsable(*rankingBtn, !isCounting);
    eventPtRankingObj->SetActive(eventAType == EventAType::ExchangeAndRanking);
    eventPtRanking->SetText(RankText(RankingType::Event));
    highScoreRanking->SetText(RankText(RankingType::HighScore));
}

void EventFormatView_A::ShowStories()
{
    const int sections = table->MstEventStorySectionTable->FindByEventId(Id()).Count();
    int released = 0;
    bool isUnread = false;
    for (const auto& story : userData->UserStoryTable->GetAllEventStoryData()) {
        if (story->EventId != Id())
            continue;
        ++released;
        isUnread = isUnread || !story->HasRead;
    }
    const StringReplaceParam values[] = {{"<val1>", std::to_string(released)},
                                         {"<val2>", std::to_string(sections)}};
    textUtil->SetLabelText(storyRelease, 70100046, values);
    newStoryBadge->SetActive(isUnread);

    // Nothing more is collected once the event is counted: all stories are open then.
    const bool isOver = eventStatus == EventStatus::Aggregate || eventStatus == EventStatus::Announcement;
    // With 3 of 5 stories released, or all 5 but one of them unread, the next story is still
    // announced. Once the event is over, neither matters.
    const bool isPending = !isOver && (isUnread || released != sections);
    nextStoryObj->SetActive(isPending);
    allStoryReleaseLabel->GetNode().SetActive(!isPending);
    textUtil->SetLabelText(allStoryReleaseLabel, isOver ? 70100051 : 70100045);
    nextStoryPt->SetText(Util::GroupDigits(PointsToNextStory()) + "pt");
}

int EventFormatView_A::PointsToNextStory() const
{
    // A negative number means that the util has no answer, whereas 0 is a valid one. Otherwise the
    // first section with a price decides: prices of 0, 0 and 100 give 100. The order of the
    // table's rows matters here.
    const int points = eventUtil->GetNextStoryUnlockPoints(*Pack().eventData);
    if (points >= 0)
        return points;
    // Who hasn't taken part yet lacks all points of the first story that costs any.
    for (const auto& section : table->MstEventStorySectionTable->FindByEventId(Id())) {
        if (section.KeyEventItemCount > 0)
            return static_cast<int>(section.KeyEventItemCount);
    }
    return 0;
}

void EventFormatView_A::ExchangeNotificationSetUp()
{
    const DateTime now = TimeManager::GetActualServerTime();
    lastExchangeStartTime = {};
    for (const auto& product :
         table->MstExchangeProductTable->FindByExchangeId(Pack().eventData->exchangeId)) {
        // Goods yet to come are left out. With goods since the 1st and the 5th and more from the
        // 10th on, the 7th gives the 5th; the mark then shows unless a visit has stored that time
        // or a later one.
        if (product.StartTime < now)
            lastExchangeStartTime = std::max(lastExchangeStartTime, product.StartTime);
    }
    const auto seen = DateTime::Parse(Util::LoadString(ExchangeTimeKey));
    exchangeBtnNewMark->SetActive(lastExchangeStartTime != DateTime() &&
                                  (!seen || *seen < lastExchangeStartTime));
}

/// Each phase of an event begins at its second, whether somebody looks on or not.
Task<> EventFormatView_A::FollowTime()
{
    const CancellationToken token = DestroyToken();
    for (;;) {
        co_await engine::Delay(500, token);
        if (hasEnded)
            co_return;
        if (eventUtil->GetEventStatus(Id()) == eventStatus)
            continue;
        // Also stores the new status, without which the next round would see the same change
        // again.
        RefreshInfo();
        if (eventStatus == EventStatus::Announcement)
            TellFinalRanks().Forget();
    }
}

/// They have only been counted since the screen was opened.
Task<> EventFormatView_A::TellFinalRanks()
{
    if (!co_await gameInfo->Refresh({GameInfoCode::RankingInfo}) || IsDestroyed())
        co_return;
    RefreshInfo();
    // Under another scene the pop-up is left out. As the event isn't remembered then, the result
    // can still come when its screen is next opened.
    if (HistoryManager::GetLastLoadedSceneName() == "EventHomeScene")
        ShowEventRankResult();
}

void EventFormatView_A::LeaveEndedEvent()
{
    constexpr int title = 2000370001, text = 2000370002, ok = 100045;
    // The screen can find out about the end more than once, but only the first time opens the
    // window.
    if (std::exchange(hasEnded, true))
        return;
    // Used for the button and the curtain alike, so closing the window by either leads home.
    const Delegate<void()> leave =
        Bind(this, [this] { sceneLoaderManager->OpenHomeSceneFromGlobalMenu().Forget(); });
    errorManager->ShowWindow(PopUpType::Default, {.titleText = textUtil->GetText(title),
                                                  .wintext = textUtil->GetText(text),
                                                  .func1 = leave,
                                                  .curtainCallBack = leave,
                                                  .Button1Text = textUtil->GetText(ok)});
}

// The rules

EventFormatView_A::Slides EventFormatView_A::ReleasedSlides() const
{
    const DateTime now = TimeManager::GetActualServerTime();
    Slides slides;
    for (const auto& slide : table->MstEventRuleWindowTable->FindByEventId(Id())) {
        if (slide.ReleaseDateTime < now)
            slides.push_back(&slide);
    }
    return slides;
}

/// Those that the player hasn't been shown yet, which counts as done now.
EventFormatView_A::Slides EventFormatView_A::TakeNewSlides() const
{
    using Numbers = engine::List<std::uint32_t>;
    // If 1 and 2 have been seen and 3 is released as well, 3 is returned and 1, 2, 3 are stored.
    // This happens before the slides open, so a window cut short doesn't come back by itself.
    Numbers seen = Util::LoadDictValue<k7n::EventId, Numbers>(SeenSlidesKey, Id(), {});
    Slides slides = ReleasedSlides();
    std::erase_if(slides, [&](const auto* slide) { return std::ranges::count(seen, slide->SlideNo) > 0; });
    for (const auto* const slide : slides)
        seen.push_back(slide->SlideNo);
    if (!slides.empty())
        Util::SaveDictValue(SeenSlidesKey, Id(), seen);
    return slides;
}

/// Of stages and goods that were added, only the latest are news.
std::vector<TutorialSlideData> EventFormatView_A::PagesOf(const Slides& slides) const
{
    // Slides of the default type are all kept; of another type only the highest number stays, so
    // 3, 5 and 8 leave 8. Highest means among the slides passed in, not in the whole table.
    std::map<RuleWindowSlideType, std::uint32_t> latest;
    for (const auto* const slide : slides)
        latest[slide->RuleWindowSlideType] = std::max(latest[slide->RuleWindowSlideType], slide->SlideNo);
    std::vector<TutorialSlideData> pages;
    for (const auto* const slide : slides) {
        const RuleWindowSlideType type = slide->RuleWindowSlideType;
        if (type != RuleWindowSlideType{} && slide->SlideNo != latest[type])
            continue;
        // Counts the pages that are kept, so the numbers run from 1 without gaps, whatever SlideNo
        // says.
        const int number = static_cast<int>(pages.size()) + 1;
        pages.push_back({.titleName = textUtil->GetText(70100064),
                         .description = slide->Description,
                         .fileName = slide->DescriptionFileName,
                         .no = static_cast<TutorialSlideNo>(number),
                         .index = number});
    }
    return pages;
}

Task<> EventFormatView_A::ShowTutorialSlide(bool isBtnClick)
{
    const Slides slides = isBtnClick ? ReleasedSlides() : TakeNewSlides();
    // New slides that open by themselves turn the badge on, a click turns it off, and an automatic
    // call with nothing new leaves it as it is.
    if (isBtnClick || !slides.empty()) {
        tutorialBtnBadge->SetActive(!isBtnClick);
        Util::SaveBool(SlideBadgeKey, !isBtnClick);
    }
    if (!slides.empty()) {
        // Only the slides may hold the way to the end, so that whoever waits goes with them.
        const auto open = [&] {
            const engine::CompletionSource<> closed;
            tutorialUtil->OpenSlides(PagesOf(slides), popUpContainer,
                                     {.isForceShowCloseBtn = isBtnClick, .utc = closed});
            return closed.GetTask();
        };
        co_await open();
    }
    // Comes last so that the ranks don't lie over the slides. It runs after a click too, where the
    // remembered event keeps the result from opening twice.
    ShowEventRankResult();
}

void EventFormatView_A::ShowEventRankResult()
{
    if (eventUtil->GetEventStatus(Id()) != EventStatus::Announcement ||
        Contains(Util::LoadList<k7n::EventId>(ShownResultKey), Id()))
        return;
    const auto find = [this](RankingType type) {
        return userData->UserEventTable->TryFindRankingByEventIdAndRankingType(Id(), type);
    };
    const auto points = find(RankingType::Event), highScore = find(RankingType::HighScore);
    // One rank is enough. Without any, the event isn't remembered either, so the result can still
    // appear after the rankings are refreshed. Init has to cope with null for the other one.
    if (!(points && points->Rank != 0) && !(highScore && highScore->Rank != 0))
        return;
    popUpContainer->CreatePopup<EventRankResult>()->Init(points.Get(), highScore.Get(), *Pack().eventData);
    Remember(ShownResultKey, Id());
}

// Where it leads

void EventFormatView_A::StoryPopUp()
{
    popUpContainer->CreatePopup<EventHomeStoryPopUp>()->Open(
        Bind(this, [this] { sceneLoaderManager->OpenEventStorySectionSelectScene(Id()).Forget(); }), Id());
}

void EventFormatView_A::BonusPopUp()
{
    popUpContainer->CreatePopup<EventBonusPopUp>()
        ->Open(
            Id(),
            Bind(this, [this](const Own<CardData>& card) { sceneLoaderManager->OpenCardDetailsScene(card); }))
        .Forget();
    // Counts as seen from the click on, without waiting for Open to finish.
    bonusBtnBadge->SetActive(false);
    Remember(ShownBonusKey, Id());
}

void EventFormatView_A::ExchangeTransition()
{
    sceneLoaderManager->OpenExchange(ExchangeCategoryCode::Event, Pack().eventData->exchangeId).Forget();
    if (lastExchangeStartTime == DateTime())
        return;
    exchangeBtnNewMark->SetActive(false);
    // Stores the start of the newest goods and not the present time, in a format that
    // ExchangeNotificationSetUp has to parse again. Goods that start later bring the mark back.
    Util::SaveString(ExchangeTimeKey, lastExchangeStartTime.Format("yyyy/MM/dd HH:mm:ss"));
    Util::Save();
}

void EventFormatView_A::PuzzleTerminalTransition()
{
    const auto maps = table->MstPuzzleMapTable->All();
    const auto map = std::ranges::find_if(maps, [this](const MstPuzzleMap& m) { return m.EventId == Id(); });
    // The first map of the event is taken; without one, the button does nothing.
    if (map == maps.end())
        return;
    userData->UserPuzzleMapTable->UpdateLastPlayedPuzzleMapId(map->PuzzleMapId);
    sceneLoaderManager->OpenPuzzleMapTerminalsSceneAtNotReturnHome({}).Forget();
}

Task<> EventFormatView_A::ShowRanking()
{
    // The list opens only with rankings just fetched; a failed call or a closed view ends it here.
    if (co_await gameInfo->Refresh({GameInfoCode::RankingInfo}) && !IsDestroyed())
        sceneLoaderManager->OpenEventRankingScene(Pack().eventData);
}

} // namespace k7n::Event
