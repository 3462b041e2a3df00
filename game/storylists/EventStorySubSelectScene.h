/*
 * Declares the screen that lists the stories of one event. The model sends an EventStoryHeader and
 * the sections to the view through its two delegates, and the view sends button presses back
 * through its own. Neither knows the other: the presenter ties them together, so nothing passes
 * between them before its Bind methods have run.
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "client/ui/LatePicture.h"
#include "game/storylists/SectionScene.h"

namespace k7n {
class IMusicUtil;
class SceneLoaderManager;
} // namespace k7n

/// The stories of an event. While it runs, its points open them; afterwards story keys do.
namespace k7n::Story {

/// What surrounds the list, and what opens its sections now.
struct EventStoryHeader
{
    // The field hides the type of the same name inside this struct, which is why the type is
    // written with its namespace.
    k7n::EventId EventId{};
    std::string pictureFileName; ///< Of the card that the event is about; may be empty.
    std::string logoFileName;
    bool isValidEvent = false;  ///< It runs.
    bool isUnlockValid = false; ///< Keys count.
};

class EventStorySubSelectSceneModel : public SectionSceneModel
{
public:
    engine::Delegate<void(EventStoryHeader)> OnSetInfo;
    // Both counts are plain int, so swapping them would still compile; the view's
    // RefreshSectionList takes them in this same order.
    engine::Delegate<void(Sections, int unlockCount, int sectionCount)> OnRefreshSectionList;

    void AfterBind() override;
    // Starts the task and returns at once, since the delegate that calls it gives nothing back.
    void UnlockEventStory(Section section) { Unlock(section).Forget(); }
    void GoToEventScene();

protected:
    void BeforeStory() override { Pack().needShowUIAnimation = true; }
    void Leave() override { LeaveAndTell().Forget(); }

private:
    // Gives a reference, so that BeforeStory changes the pack itself; a copy would lose the flag.
    EventStorySubSelectSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<EventStorySubSelectSceneDataPack>();
    }
    void RefreshSectionList();
    Task<> Unlock(Section section);
    Task<> LeaveAndTell();

    Inject<SceneLoaderManager> sceneLoaderManager;
    Sections eventStorySectionList;
};

class EventStorySubSelectSceneView : public SectionSceneView
{
    COMPONENT(EventStorySubSelectSceneView)

public:
    engine::Delegate<void()> OnGoToEvent;
    engine::Delegate<void(Section)> OnUnlockEventStory;

    void Initialize() override;
    void AfterBind() override;
    void SetInfo(const EventStoryHeader& event);
    void RefreshSectionList(Sections sections, int unlockedCount, int sectionCount);

private:
    void ExplainLock(const Section& section);
    void ShowSynopsis();

    Inject<IMusicUtil> musicUtil;
    Ref<MainButton> toEventBtn;
    Ref<MainButton> arakajiBtn;
    Ref<engine::Image> logo;
    Ref<engine::Label> unlockCount;
    Ref<engine::Image> bg;
    LatePicture logoPicture;
    LatePicture bgPicture;
    EventStoryHeader header;
};

class EventStorySubSelectScenePresenter
    : public SectionScenePresenter<EventStorySubSelectSceneView, EventStorySubSelectSceneModel>
{
public:
    explicit EventStorySubSelectScenePresenter(Container& scope) : SectionScenePresenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnSetInfo = Bind(view, &EventStorySubSelectSceneView::SetInfo);
        model->OnRefreshSectionList = Bind(view, &EventStorySubSelectSceneView::RefreshSectionList);
    }
    void BindToView() override
    {
        // The base goes first with the bindings it has for section screens. Without this call the
        // override would drop them.
        SectionScenePresenter::BindToView();
        view->OnGoToEvent = Bind(model, &EventStorySubSelectSceneModel::GoToEventScene);
        view->OnUnlockEventStory = Bind(model, &EventStorySubSelectSceneModel::UnlockEventStory);
    }
};

class EventStorySubSelectSceneLifeTimeScope
    : public MVPLifetimeScope<EventStorySubSelectScenePresenter, EventStorySubSelectSceneModel,
                              EventStorySubSelectSceneView>
{
    COMPONENT(EventStorySubSelectSceneLifeTimeScope)
};

} // namespace k7n::Story
