/*
 * Lists the events with stories and shows for each its banner, its period and how far the player
 * has got. GetAllEventStoryDataList joins the master tables with the player's story records; the
 * model pushes the result to the view, which hands it to a loop list. A tap travels back as an
 * event id and opens the section screen of that event. On leaving, the story menu is told to
 * update itself if it is open.
 */
#include "game/storylists/EventStorySelectScene.h"

#include "client/frame/TimeManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "engine/text/Label.h"
#include "game/storylists/StorySelectScene.h"
#include "schema/ITable.h"
#include "schema/master/Events.h"
#include "schema/messages/Stories.h"

namespace k7n::Story {

REGISTER_COMPONENT(EventStoryContent, LoopContent, btn, bannerIamge, defaultSprite, eventDate, unlockedCount,
                   newMark)
REGISTER_COMPONENT(EventStoryContentLoop, BasicLoopList)
REGISTER_COMPONENT(EventStorySelectSceneView, View, defaultCanvasFadeController, labelReturnButton, infoBar,
                   eventStoryContentLoop)
REGISTER_COMPONENT(EventStorySelectSceneLifeTimeScope, MVPLifetimeScope)

EventStories GetAllEventStoryDataList(const ITable& table, const IUserData& userData)
{
    // Fetched once for all events; the loop below picks out those of its own event.
    const auto records = userData.UserStoryTable->GetAllEventStoryData();
    EventStories events;
    for (const MstEvent& event : table.MstEventTable->All()) {
        const auto* story = table.MstEventStoryTable->TryFindByEventId(event.EventId);
        // Only the opening time is checked, so an event stays in the list after its end. Events
        // without a story are left out.
        if (!story || !TimeManager::ValidTimeCheckWithoutEndTime(event.OpenStartTime))
            continue;
        EventStoryData data{.BannerFileName = std::string(story->BannerFileName),
                            .EventId = event.EventId,
                            .EventOpenStartTime = event.OpenStartTime,
                            .EventEndTime = event.EndTime};
        data.sectionCount =
            static_cast<int>(table.MstEventStorySectionTable->FindByEventId(event.EventId).Count());
        // A record stands for an unlocked section, read or not. With 8 sections and 3 records, one
        // of them unread, the entry shows "3 / 8" and the new mark.
        for (const auto& record : records) {
            if (record->EventId != event.EventId)
                continue;
            ++data.unlockedCount;
            data.unreadCount += record->HasRead ? 0 : 1;
        }
        events.push_back(std::move(data));
    }
    // The order goes by event id, highest first, and not by the opening date.
    std::ranges::sort(events, std::greater(), &EventStoryData::EventId);
    return events;
}

std::string EventPeriodText(engine::DateTime start, engine::DateTime end)
{
    constexpr int endless = 9999;
    const auto year = [](engine::DateTime date) { return std::to_string(date.Year()) + "."; };
    const auto day = [](engine::DateTime date) {
        return std::to_string(date.Month()) + "." + std::to_string(date.Day());
    };
    // A start in year 1 counts as not set and leaves its side empty.
    const std::string from = start.Year() > 1 ? year(start) + day(start) : "";
    // The end year is dropped when it equals the start year: 28 December 2023 to 5 January 2024
    // gives "2023.12.28 - 2024.1.5". An end in year 9999 or later is left out.
    const std::string to =
        end.Year() < endless ? (start.Year() == end.Year() ? "" : year(end)) + day(end) : "";
    // The dash stays when one side is missing, as in "2023.4.1 - " for an event without an end.
    // Only when both are missing is the text empty.
    return from.empty() && to.empty() ? "" : from + " - " + to;
}

void EventStoryContent::Init(const Callbacks& callbacks)
{
    // Reads info at the tap, so a reused entry passes on the event it shows now. Index 0 is the
    // single callback given to the list's Init.
    btn->OnClick.Set({this, [this, callbacks] { callbacks[0](info); }});
}

void EventStoryContent::ShowData()
{
    picture.Show(bannerIamge, info.BannerFileName, defaultSprite);
    eventDate->SetText(EventPeriodText(info.EventOpenStartTime, info.EventEndTime));
    unlockedCount->SetText(std::to_string(info.unlockedCount) + " / " + std::to_string(info.sectionCount));
    newMark->SetActive(info.unreadCount != 0);
}

void EventStorySelectSceneModel::AfterBind()
{
    UpdateEventList();
    Model::AfterBind();
}

void EventStorySelectSceneModel::UpdateEventList()
{
    OnRefreshEventStoryList(GetAllEventStoryDataList(*table, *userData));
}

void EventStorySelectSceneModel::OpenEventSectionSelect(EventId eventId)
{
    sceneLoaderManager->OpenEventStorySectionSelectScene(eventId).Forget();
}

Task<> EventStorySelectSceneModel::Leave()
{
    // Kept in a local because the model's members should not be touched once its screen has been
    // left.
    ISceneLoader& loader = *sceneLoader;
    if (!co_await LeaveScreen())
        co_return;
    // The menu need not be open; then there is nothing to update.
    if (auto* menu = FindStoryScreen<StorySelectSceneLifeTimeScope, StorySelectScenePresenter>(loader))
        menu->UpdateStoryInfo();
}

void EventStorySelectSceneView::Initialize()
{
    infoBar->Initialize(StoryMeans(true));
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    eventStoryContentLoop->Init(
        {}, {Bind(this, [this](const EventStoryData& event) { OnEventSelect(event.EventId); })});
}

void EventStorySelectSceneView::AfterBind()
{
    defaultCanvasFadeController->Show(DefaultCanvasFadeController::Direction{4 | 8 | 16}).Forget();
}

} // namespace k7n::Story
