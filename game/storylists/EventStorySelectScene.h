/*
 * Declares the list of event stories: the data of one entry, the functions that gather and format
 * it, the looping list and the screen around it. The model rebuilds the whole list each time and
 * sends it by value through OnRefreshEventStoryList, and the view moves it on into the loop list.
 * Taps and closing run the other way through the view's delegates. Other screens refresh the list
 * through the presenter, so they need neither the model nor the view.
 */
#pragma once

#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/LatePicture.h"
#include "client/ui/lists/LoopList.h"
#include "engine/core/DateTime.h"
#include "game/storylists/StoryScreens.h"
#include "schema/enums/Events.h"

namespace k7n {
class ITable;
class IUserData;
class SceneLoaderManager;
} // namespace k7n

/// All events that had stories so far.
namespace k7n::Story {

// The section count comes from the master data, the other two from the player's records. A record
// adds to unreadCount only after it has added to unlockedCount, so unread never exceeds unlocked.
struct EventStoryData
{
    std::string BannerFileName;
    k7n::EventId EventId{};
    engine::DateTime EventOpenStartTime;
    engine::DateTime EventEndTime;
    int sectionCount = 0;
    int unlockedCount = 0;
    int unreadCount = 0;
};
using EventStories = std::vector<EventStoryData>;

/// Those that have opened, the newest first.
EventStories GetAllEventStoryDataList(const ITable& table, const IUserData& userData);
/// "2023.4.1 - 4.15", with the second year only where it differs.
std::string EventPeriodText(engine::DateTime start, engine::DateTime end);

// ShowData draws from the info held by the base class, so that has to be filled first.
class EventStoryContent : public LoopContentBase<EventStoryData>
{
    COMPONENT(EventStoryContent)

public:
    void Init(const Callbacks& callbacks) override;
    void ShowData();

private:
    Ref<MainButton> btn;
    Ref<engine::Image> bannerIamge;
    // Passed along with the banner's file name when the picture is shown.
    Own<engine::Sprite> defaultSprite;
    Ref<engine::Label> eventDate;
    Ref<engine::Label> unlockedCount;
    Ref<engine::Node> newMark;
    LatePicture picture;
};

class EventStoryContentLoop : public ShowingList<ContentLoopVertical<EventStoryData>, EventStoryContent>
{
    COMPONENT(EventStoryContentLoop)
};

class EventStorySelectSceneModel : public Model
{
public:
    engine::Delegate<void(EventStories)> OnRefreshEventStoryList;

    // Nothing to prepare here: the first list is built in AfterBind, as it goes out through a
    // delegate that must be bound by then.
    void Initialize() override {}
    void AfterBind() override;
    // Reads tables and records afresh, so calling it again after a story was read or unlocked
    // brings the counts up to date.
    void UpdateEventList();
    void OpenEventSectionSelect(EventId eventId);
    // Starts leaving and returns at once; the rest runs in the coroutine.
    void Close() { Leave().Forget(); }

private:
    Task<> Leave();

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class EventStorySelectSceneView : public View
{
    COMPONENT(EventStorySelectSceneView)

public:
    engine::Delegate<void()> OnClose;
    engine::Delegate<void(EventId)> OnEventSelect;

    void Initialize() override;
    void AfterBind() override;
    // Replaces the whole list; the entries are moved, not copied.
    void RefreshScrollView(EventStories events) { eventStoryContentLoop->RefreshInfoList(std::move(events)); }

private:
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<Home::HomeInfoBar> infoBar;
    Ref<EventStoryContentLoop> eventStoryContentLoop;
};

class EventStorySelectScenePresenter : public Presenter<EventStorySelectSceneView, EventStorySelectSceneModel>
{
public:
    explicit EventStorySelectScenePresenter(Container& scope) : Presenter(scope) {}
    // For a screen above this one to call when it closes, because what was unlocked or read there
    // changes the counts and marks here.
    void UpdateEventStoryInfo() { model->UpdateEventList(); }

protected:
    void BindToModel() override
    {
        model->OnRefreshEventStoryList = Bind(view, &EventStorySelectSceneView::RefreshScrollView);
    }
    void BindToView() override
    {
        view->OnClose = Bind(model, &EventStorySelectSceneModel::Close);
        view->OnEventSelect = Bind(model, &EventStorySelectSceneModel::OpenEventSectionSelect);
    }
};

class EventStorySelectSceneLifeTimeScope
    : public MVPLifetimeScope<EventStorySelectScenePresenter, EventStorySelectSceneModel,
                              EventStorySelectSceneView>
{
    COMPONENT(EventStorySelectSceneLifeTimeScope)
};

} // namespace k7n::Story
