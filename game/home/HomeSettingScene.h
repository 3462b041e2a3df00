#pragma once

#include "client/frame/SceneLoader.h"
#include "client/frame/packs/Home.h"
#include "client/ui/Curtains.h"
#include "client/ui/PopUp.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/SwipeCurtain.h"
#include "client/ui/icons/GoodsContent.h"
#include "engine/core/Dictionary.h"
#include "game/home/HomeSettingSlots.h"

namespace k7n {
class IMissionUtil;
class ITutorialUtil;
class SceneLoaderManager;
} // namespace k7n

/// What the home screen shows. Each change is seen there at once; the server learns of it when the player is
/// done.
namespace k7n::Home {

/// Beside what the home screen shows.
struct HomeSettingDraft
{
    using Costumes = engine::Dictionary<CharacterId, CostumeModelId>;
    Costumes costumes;
    std::size_t cardPlace = 0; ///< For which a card is being chosen.
    std::string saved;         ///< The setting and the costumes with which all this began.
};

class HomeSettingSceneModel : public Model
{
public:
    Delegate<void()> OnShow;

    void Initialize() override;
    void AfterBind() override;

    HomeSettingSceneDataPack& Pack() { return sceneDataPack->GetData<HomeSettingSceneDataPack>(); }
    HomeSettingDraft& Draft() const { return sceneDataPack->Kept<HomeSettingDraft>(); }
    /// None when the home screen has gone.
    IHomeScenePresenter* HomeScreen() const { return sceneLoader->FindScreen<IHomeScenePresenter>(); }
    bool CanMove(CharacterCardId card) const;

    void OpenHomeSettingCardScene(CharacterCardId card);
    void OpenHomeSettingModelScene(int toggleIndex);
    void SetCharaModel(const IHomeScenePresenter::Models& models, BackgroundId background);
    void SwapCharacters();
    CostumeModelId CostumeOf(CharacterId character) const;
    void Close() { Save().Forget(); }

private:
    HomeSettingDraft::Costumes SavedCostumes() const;
    void ReadSetting();
    void ShowAtHome();
    IHomeScenePresenter::Models Models();
    Task<> Save();
    Task<> Leave();
    void ShowMissions(bool value);

    Inject<IUserData> userData;
    Inject<IMissionUtil> missionUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ISceneLoader> sceneLoader;
    bool isSaving = false;
};

class HomeSettingSceneView : public View
{
    COMPONENT(HomeSettingSceneView)

public:
    Ref<HomeSettingSceneModel> model; ///< Holds what is being set.

    void Initialize() override;
    void AfterBind() override;
    /// Back from another choice.
    void Refresh() override { ShowParts(); }
    void Show();
    /// The card that was chosen for the place; 0 for none.
    void SetSelectCard(CharacterCardId card);
    void SetHomeModelData();
    /// The choice of models takes their place on the screen.
    void HideParts() { defaultCanvasFadeController->AllHide(); }

private:
    void ShowParts() { defaultCanvasFadeController->Show().Forget(); }
    void SetMode(HomeSettingTypeCode mode);
    void ShowPanel();
    void CheckLiveClip();
    void SwitchLiveClip(bool isOn);
    void Turn(bool isForward);
    void CardsHaveMoved();
    void RefreshCardList(CharacterCardId shown);
    std::vector<CharacterCardPreSettingContent*> CardsInOrder() const;

    Inject<ITutorialUtil> tutorialUtil;
    Ref<PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<MainButton> closeBtn;
    Ref<SimpleToggle> cardToggle;
    Ref<SimpleToggle> modelToggle;
    Ref<engine::Node> cardTab;
    Ref<engine::Node> modelTab;
    Ref<engine::Node> videoClipArea;
    Ref<SimpleToggle> videoClipBtn;
    Ref<MainButton> leftBtn;
    Ref<MainButton> rightBtn;
    Ref<SwipeCurtain> swipeCurtain;
    std::vector<Ref<CharacterCardPreSettingContent>> cardIconBtns;
    std::vector<Ref<CharacterPreSettingContent>> modelIconBtns;
    Ref<CharacterBackgroundSettingContent> bgContent;
};

class HomeSettingScenePresenter : public Presenter<HomeSettingSceneView, HomeSettingSceneModel>,
                                  public ICharacterCardSettingUpdater
{
public:
    explicit HomeSettingScenePresenter(Container& scope) : Presenter(scope) {}
    void OnSelectCardCharacterCardSettingScene(CharacterCardId card) override { view->SetSelectCard(card); }
    /// From the choice of models, which also shows them at home.
    void SetModel(const IHomeScenePresenter::Models& models, BackgroundId background);
    CostumeModelId CostumeOf(CharacterId character) const { return model->CostumeOf(character); }
    void SpeakOfCostume(CharacterId character);
    void StandBack(bool value);

protected:
    void BindToModel() override { model->OnShow = Bind(view, &HomeSettingSceneView::Show); }
    void BindToView() override { view->model = model; }
};
class HomeSettingSceneLifeTimeScope
    : public MVPLifetimeScope<HomeSettingScenePresenter, HomeSettingSceneModel, HomeSettingSceneView>
{
    COMPONENT(HomeSettingSceneLifeTimeScope)
};

/// The filled places first, in their order.
std::vector<CharacterCardId> FilledFirst(std::vector<CharacterCardId> cards);

} // namespace k7n::Home
