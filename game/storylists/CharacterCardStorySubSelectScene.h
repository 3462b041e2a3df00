/*
 * Declares the window for one card's story as a model, a view, the presenter between them and the
 * scope that groups the three. The card id comes from the scene's data pack; the model turns it
 * into a title and sections, and the presenter carries these to the view's Init. In the other
 * direction the view only fires delegates, which the presenter ties to the model's methods. The
 * delegates have to be bound before the model's AfterBind runs, because that is where Init is
 * called.
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "client/ui/LatePicture.h"
#include "game/storylists/NewCardStories.h"
#include "game/storylists/SectionScene.h"

namespace k7n {
class SceneLoaderManager;
} // namespace k7n

/// The story of one card, in a window over the list of cards.
namespace k7n::Story {

class CharacterCardStorySubSelectSceneModel : public SectionSceneModel
{
public:
    engine::Delegate<void(CharacterCardId, std::string title, Sections)> Init;

    // The request for new card stories belongs to loading, so AfterBind can read the sections
    // without waiting for anything.
    Task<> LoadSceneResource() override { return AskForNewCardStories(*apiManager, *table, *userData); }
    void AfterBind() override;
    void TransToSpin();
    void TransToCardEnhence();

private:
    // Read from the data pack at each call, so the model keeps no copy of the id that could go
    // stale.
    CharacterCardId Card()
    {
        return sceneDataPack->GetData<CharacterCardStorySubSelectSceneDataPack>().characterCardId;
    }
    Task<> GoToSpin();

    Inject<SceneLoaderManager> sceneLoaderManager;
};

class CharacterCardStorySubSelectSceneView : public PopUpBase
{
    COMPONENT(CharacterCardStorySubSelectSceneView)

public:
    using Section = engine::Own<SectionData>;
    engine::Delegate<void()> OnClose;
    engine::Delegate<void(Section)> OnFavToggleCkick;
    engine::Delegate<void()> OnTransToSpin;
    engine::Delegate<void()> OnTransToCardEnhence;

    void Initialize() override;
    void Init(CharacterCardId characterCardId, const std::string& title, Sections sections);
    // The close button is bound to this method too, so both ways of closing end in OnClose.
    void CurtainCallBack() override { OnClose(); }
    SectionChooser& Chooser() const { return *sectionChooser; }

private:
    // Set as the chooser's OnLocked handler, so it runs for sections that cannot be opened yet.
    void ExplainLock(const Section& section);

    Ref<PopUpContainer> popUpContainer;
    Ref<SectionChooser> sectionChooser;
    Ref<SectionContentLoop> sectionList;
    Ref<MainButton> closeBtn;
    Ref<engine::Image> cardThumbnail;
    Ref<engine::Label> cardStoryTitle;
    Ref<engine::Label> sectionCount;
    Ref<engine::Node> noStoryText;
    LatePicture picture;
};

class CharacterCardStorySubSelectScenePresenter
    : public SectionScenePresenter<CharacterCardStorySubSelectSceneView,
                                   CharacterCardStorySubSelectSceneModel>
{
public:
    explicit CharacterCardStorySubSelectScenePresenter(Container& scope) : SectionScenePresenter(scope) {}

protected:
    void BindToModel() override { model->Init = Bind(view, &CharacterCardStorySubSelectSceneView::Init); }
    void BindToView() override
    {
        // The base class makes the links common to section screens; the two below add what only
        // this window offers.
        SectionScenePresenter::BindToView();
        view->OnTransToSpin = Bind(model, &CharacterCardStorySubSelectSceneModel::TransToSpin);
        view->OnTransToCardEnhence = Bind(model, &CharacterCardStorySubSelectSceneModel::TransToCardEnhence);
    }
};

class CharacterCardStorySubSelectSceneLifeTimeScope
    : public MVPLifetimeScope<CharacterCardStorySubSelectScenePresenter,
                              CharacterCardStorySubSelectSceneModel, CharacterCardStorySubSelectSceneView>
{
    COMPONENT(CharacterCardStorySubSelectSceneLifeTimeScope)
};

} // namespace k7n::Story
