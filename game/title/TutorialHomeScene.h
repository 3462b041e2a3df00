/*
 * Ties the screen for choosing the first card together as model, view and presenter. The presenter
 * hands the view's two events to the model, and passes a character picked on another screen to the
 * view, which asks for confirmation in a popup. The model talks to the scene loader and the
 * tutorial service; the view keeps to sound, buttons and the popup.
 */
#pragma once

#include "client/frame/packs/Home.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "schema/enums/Characters.h"

#include <functional>
#include <vector>

namespace engine {
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n {
class AudioManager;
class ITable;
class ITextUtil;
class ITutorialUtil;
class SceneLoaderManager;
} // namespace k7n

/// Where a new player chooses whose card will be the first: a department, one of its people, and yes.
namespace k7n::Tutorial {

struct TutorialHomeSceneDataPack
{
};

/// Shows the card, and lets the character say yes.
class TutorialSrCardSelectPopUp : public PopUpBase
{
    COMPONENT(TutorialSrCardSelectPopUp)

public:
    // Returns once the popup has been set up, not when the player has answered. The callback is
    // passed on only after OK; closing by cancel or curtain drops it.
    Task<> Open(CharacterId characterId, Delegate<void()> callBack);
    void Close();
    // A tap beside the window counts as cancel.
    void CurtainCallBack() override { Close(); }

private:
    Task<> OkBtn_OnClick(std::string cueSheetName, Delegate<void()> callBack);
    Task<> PlaySelectVoice(std::string cueSheetName);
    void SetTexts(CharacterId characterId);

    Inject<AudioManager> audio;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> detailsText;
    Ref<engine::Label> voicePlayingText;
    Ref<engine::Label> voicePlayingTextDot;
    Ref<MainButton> okButton;
    Ref<MainButton> cancelButton;
    Ref<engine::Image> cardThumbnail;
    Ref<engine::CanvasGroup> voicePlayingTextCanvasGroup;
    LatePicture thumbnail;
    // Set by the first OK and not reset, so a popup serves for one choice; OnSelectCharacter
    // creates a new one each time.
    bool isChosen = false;
};

class TutorialHomeSceneModel : public Model
{
public:
    void Initialize() override {}
    void OpenSelectCharacterScene(CharacterGroupCode group);
    // Gives the view a plain function to call; the work goes on in Choose without anyone waiting
    // for it.
    void OnSelectCharacterConfirm(CharacterId characterId) { Choose(characterId).Forget(); }

private:
    Task<> Choose(CharacterId characterId);

    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ITutorialUtil> tutorialUtil;
};

class TutorialHomeSceneView : public View
{
    COMPONENT(TutorialHomeSceneView)

public:
    // Both are read at the moment of a tap or an OK, so they must be bound by then, but not before
    // Initialize.
    engine::Delegate<void(CharacterGroupCode)> OnSelectAffiliation;
    engine::Delegate<void(CharacterId)> OnSelectCharacterConfirm;

    void Initialize() override;
    void OnSelectCharacter(CharacterId characterId);

protected:
    void OnDestroy() override;

private:
    Inject<AudioManager> audio;
    Ref<PopUpContainer> popUpContainer;
    std::vector<Ref<MainButton>> affiliationButtons; ///< In the order of the departments.
};

class TutorialHomeScenePresenter : public Presenter<TutorialHomeSceneView, TutorialHomeSceneModel>,
                                   public ITutorialHomeScenePresenter
{
public:
    explicit TutorialHomeScenePresenter(Container& scope) : Presenter(scope) {}
    // The way in from outside, through ITutorialHomeScenePresenter, for a character picked
    // elsewhere.
    void OnSelectCharacter(CharacterId characterId) override { view->OnSelectCharacter(characterId); }

protected:
    // Empty because the model reports nothing back to the view: its results are scene changes and
    // saved progress.
    void BindToModel() override {}
    void BindToView() override
    {
        view->OnSelectAffiliation = Bind(model, &TutorialHomeSceneModel::OpenSelectCharacterScene);
        view->OnSelectCharacterConfirm = Bind(model, &TutorialHomeSceneModel::OnSelectCharacterConfirm);
    }
};

class TutorialHomeSceneLifeTimeScope
    : public MVPLifetimeScope<TutorialHomeScenePresenter, TutorialHomeSceneModel, TutorialHomeSceneView>
{
    COMPONENT(TutorialHomeSceneLifeTimeScope)
};

} // namespace k7n::Tutorial
