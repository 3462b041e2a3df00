/*
 * Declares the screen for the sections of one chapter, built on the shared section screen. The
 * model gives out sections, titles and pictures through three delegates, which the presenter binds
 * to the view; the way back from the view is left to the base. Pictures have to be loaded before
 * AfterBind hands them on.
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "game/storylists/SectionScene.h"

#include <array>

/// The sections of a chapter of the main story, before two places where it is set.
namespace k7n::Story {

struct MainStoryBg
{
    /// Two pictures, of which a chapter without any of its own has none.
    static std::array<std::string, 2> GetBgFileName(MainStoryThreadNo threadNo, MainStoryChapterNo chapterNo);
};

class MainStorySubSelectSceneModel : public SectionSceneModel
{
public:
    // The flag is worked out from the full list, while the sections passed here end at the first
    // locked one.
    engine::Delegate<void(Sections, bool isLastStory)> OnRefreshScrollView;
    engine::Delegate<void(std::string threadTitle, std::string chapterTitle)> OnSetThreadName;
    engine::Delegate<void(std::vector<Own<engine::Sprite>>)> OnSetBg;

    Task<> LoadSceneResource() override;
    void AfterBind() override;

protected:
    void BeforeStory() override;
    void Leave() override;

private:
    MainStorySubSelectSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<MainStorySubSelectSceneDataPack>();
    }
    bool IsLastStory(const Sections& sections);
    bool HasBegun(std::uint32_t threadNo, std::uint32_t chapterNo) const;

    // LoadSceneResource fills it and AfterBind passes on a copy. It stays empty for a chapter that
    // MainStoryBg has no names for.
    std::vector<Own<engine::Sprite>> mainStoryBgs;
};

class MainStorySubSelectSceneView : public SectionSceneView
{
    COMPONENT(MainStorySubSelectSceneView)

public:
    void Initialize() override;
    void AfterBind() override;
    void ShowSections(Sections sections, bool isLastStory);
    void SetThreadName(const std::string& threadTitle, const std::string& chapterTitle);
    // Takes the sprites by value and moves them into the coroutine, which keeps them for as long
    // as it runs.
    void SetBg(std::vector<Own<engine::Sprite>> sprites) { SetBgAnimation(std::move(sprites)).Forget(); }

private:
    static constexpr int HoldingTime = 2666; ///< In milliseconds.
    // In seconds, unlike HoldingTime, so one turn takes 2.666 + 1.333, about 4 seconds.
    static constexpr float FadeTime = 1.333F;

    Task<> SetBgAnimation(std::vector<Own<engine::Sprite>> sprites);

    Ref<engine::Label> threadNo;
    Ref<engine::Label> chapterTitle;
    Ref<engine::Label> chapterName;
    Ref<engine::Node> lastSectionLabel;
    Ref<engine::Image> bgImage; ///< In front.
    Ref<engine::Image> nextBgImage;
};

class MainStorySubSelectScenePresenter
    : public SectionScenePresenter<MainStorySubSelectSceneView, MainStorySubSelectSceneModel>
{
public:
    explicit MainStorySubSelectScenePresenter(Container& scope) : SectionScenePresenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnRefreshScrollView = Bind(view, &MainStorySubSelectSceneView::ShowSections);
        model->OnSetThreadName = Bind(view, &MainStorySubSelectSceneView::SetThreadName);
        model->OnSetBg = Bind(view, &MainStorySubSelectSceneView::SetBg);
    }
};

class MainStorySubSelectSceneLifeTimeScope
    : public MVPLifetimeScope<MainStorySubSelectScenePresenter, MainStorySubSelectSceneModel,
                              MainStorySubSelectSceneView>
{
    COMPONENT(MainStorySubSelectSceneLifeTimeScope)
};

} // namespace k7n::Story
