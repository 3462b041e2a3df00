/*
 * Declares the favorites screen on top of the common section screens. Unlike those that are filled
 * by the model, its view pulls each page through GetStoryList, which returns the sections instead
 * of sending them. The data pack carries the page and the animation flag from one visit to the
 * next.
 */
#pragma once

#include "game/storylists/SectionScene.h"

#include <map>

namespace k7n {
class SimpleToggle;
}

/// All sections that the player likes, a page for each kind of story.
namespace k7n::Story {

struct StoryFavoriteSelectSceneDataPack
{
    StoryTypeCode storyTypeCode = StoryTypeCode::Main;
    // Set by BeforeStory and cleared by the view's next AfterBind.
    bool needShowUIAnimation = false;
};

class StoryFavoriteSelectSceneModel : public SectionSceneModel
{
public:
    void AfterBind() override;
    /// The last ones first. A heart that was taken away is missing the next time.
    Sections GetStoryList(StoryTypeCode type) const;

protected:
    void BeforeStory() override
    {
        sceneDataPack->GetData<StoryFavoriteSelectSceneDataPack>().needShowUIAnimation = true;
    }
    bool ReportsFavorites() const override { return false; }

private:
    // Holds the sections as loaded, including those whose heart is taken away later; GetStoryList
    // does the filtering.
    std::map<StoryTypeCode, Sections> lists;
};

class StoryFavoriteSelectSceneView : public SectionSceneView
{
    COMPONENT(StoryFavoriteSelectSceneView)

public:
    // Must be bound before the view's AfterBind, which already asks for the first page.
    engine::Delegate<Sections(StoryTypeCode)> GetStoryList;

    void Initialize() override;
    void AfterBind() override;

private:
    void SetScrollViewType(StoryTypeCode type);

    Ref<SimpleToggle> mainStoryToggle;
    Ref<SimpleToggle> cardStoryToggle;
    Ref<SimpleToggle> eventStoryToggle;
    Ref<SimpleToggle> characterStoryToggle;
    Ref<engine::Label> label; ///< For a page without anything.
};

class StoryFavoriteSelectScenePresenter
    : public SectionScenePresenter<StoryFavoriteSelectSceneView, StoryFavoriteSelectSceneModel>
{
public:
    explicit StoryFavoriteSelectScenePresenter(Container& scope) : SectionScenePresenter(scope) {}

protected:
    // Nothing to bind, as the view fetches its pages itself.
    void BindToModel() override {}
    void BindToView() override
    {
        // The base binds what the section screens share; without this call only the list would be
        // connected.
        SectionScenePresenter::BindToView();
        view->GetStoryList = Bind(model, &StoryFavoriteSelectSceneModel::GetStoryList);
    }
};

class StoryFavoriteSelectSceneLifeTimeScope
    : public MVPLifetimeScope<StoryFavoriteSelectScenePresenter, StoryFavoriteSelectSceneModel,
                              StoryFavoriteSelectSceneView>
{
    COMPONENT(StoryFavoriteSelectSceneLifeTimeScope)
};

} // namespace k7n::Story
