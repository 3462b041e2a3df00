/*
 * Declares the home screen's model, which decides what is shown and where a tap leads, and its
 * presenter, which ties the model to the view. The model knows nothing of the view: it calls
 * delegates that the presenter binds, and the view's own delegates are bound back to the model.
 * Both sides share one HomeSceneDataPack, reached through Pack(), for the cards, puppets and
 * background on display. Other screens talk to home through IHomeScenePresenter, whose After...
 * methods carry the chain of windows after a login one step further.
 */
#pragma once

#include "client/frame/packs/Home.h"
#include "engine/core/Dictionary.h"
#include "game/home/HomeTaps.h"
#include "schema/Forward.h"
#include "schema/master/Gacha.h"

namespace k7n {
class AudioManager;
class IApiManager;
class IBackgroundUtil;
class ICharacterUtil;
class IEventUtil;
class IGachaUtil;
class IGameInfo;
class ILoginUtil;
class IMissionUtil;
class INewsUtil;
class IParamUtil;
class IResourceUtil;
class SceneLoaderManager;
} // namespace k7n

/// Where the player arrives each day, and from which everything is one tap away.
namespace k7n::Home {

class HomeSceneView;
struct LoginBonusSceneDataPack;

/// The ways that lead from here.
enum class HomeEntry
{
    // A new value needs a case in HomeSceneModel::Open, whose switch has no default, and a button
    // or menu entry in the view that sends it.
    PresentBox,
    MissionList,
    News,
    HomeSetting,
    BeginnerMission,
    HomeBanner,
    GlobalMenu,
    CardList,
    GachaHome,
    SpinSelect,
    StorySelect,
    PuzzleTerminal
};

/// How much waits behind the buttons.
struct HomeMarks
{
    int newPresentCount = 0;
    int completeMissionCount = 0;
    int unReadNewsCount = 0;
    int completeBeginnerMissionCount = 0;
    // Zero hides the banner button altogether, while isNewBanner only lights the mark on it.
    int bannerCount = 0;
    bool isNewBanner = false;
    bool canOpenBeginnerMission = false;
};

/// What is new after a login is told in this order: bonuses, gachas that have arrived, tutorials, what the
/// player's card has earned, gachas that end soon, events that end soon. Each window says when it is closed.
class HomeSceneModel : public Model
{
public:
    // Called first of all in AfterBind, so every delegate here has to be bound before that.
    Delegate<void()> InitHomeAfterAPI;
    Delegate<void(bool)> OnShowCanvas;
    // False lays the night over the place; the buttons on the canvas are switched separately by
    // OnShowCanvas.
    Delegate<void(bool)> OnShowPlace;
    Delegate<void()> OnPlayBgm;
    Delegate<void()> OnUpdateCharacterCard;
    Delegate<void()> OnUpdateModel;
    Delegate<void(const HomeMarks&)> OnSetNotification;
    Delegate<void(std::vector<Own<HomeEventBannerData>>)> OnSetHomeEventBanner;
    Delegate<void()> OnSpeak;
    Delegate<void()> OnCheckTutorial;
    Delegate<void(EventId)> OnOpenEventAnnouncePopup;
    // The second argument is called back to go on with the chain once the announcement is done.
    Delegate<void(EventId, Delegate<void()>)> OnOpenEndEventAnnouncePopup;

    void Initialize() override;
    Task<> LoadSceneResource() override;
    void AfterBind() override;

    void Open(HomeEntry entry);
    void EventBtnClick(const HomeEventBannerData& data);
    void OnClickModel(int place);
    void RefreshHome();

    void SetCharacterCardList(std::vector<CharacterCardId> list);
    // An empty list or a zero background keeps what the pack already holds, so the same method
    // also serves to show the stored setting.
    void SetCharaModel(const IHomeScenePresenter::Models& models, BackgroundId backgroundId);
    void ReverseCharaModel();
    // Gives true only if both settings were sent and the refresh of the player's data succeeded.
    Task<bool> HomeSettingAPI();

    // The steps after a login.
    void AfterLoginBonus();
    void ShowGachaArrival() { PresentGachaArrival().Forget(); }
    void OpenReceiveSupportPtScene();
    void OpenSpecialGachaTicketAttentionScene();
    void ShowEventEnd();
    void AfterFirstLoginPopUp();

    HomeSceneDataPack& Pack() { return sceneDataPack->GetData<HomeSceneDataPack>(); }

private:
    void ReadHomeSetting();
    void ShowHomeSetting();
    // Fills the pack from the stored login record and tells whether there is anything in it to
    // show. The record itself is left for the caller to delete.
    bool TakeLoginBonuses(LoginBonusSceneDataPack& pack) const;
    Task<> WaitUntilSettled();
    Task<> OpenLoginBonuses(LoginBonusSceneDataPack pack);
    void FindGachaArrivals();
    Task<> PresentGachaArrival();
    int CountPresents() const;
    int CountBeginnerMissions() const;
    Task<> OpenHomeSettingScene();

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<AudioManager> audio;
    Inject<ICharacterUtil> characterUtil;
    Inject<IApiManager> apiManager;
    Inject<IGameInfo> gameInfo;
    Inject<IParamUtil> paramUtil;
    Inject<IBackgroundUtil> backgroundUtil;
    Inject<ILoginUtil> loginUtil;
    Inject<INewsUtil> newsUtil;
    Inject<IMissionUtil> missionUtil;
    Inject<IGachaUtil> gachaUtil;
    Inject<IEventUtil> eventUtil;
    Inject<IResourceUtil> resourceUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;

    // Filled by FindGachaArrivals and emptied by PresentGachaArrival, so that each find is
    // presented once.
    std::vector<MstGachaArrival> gachaArrivalList;
    // Voice sheets added for the arrival screen, remembered here until OpenReceiveSupportPtScene
    // removes them.
    std::vector<std::string> gachaArrivalCueSheetList;
    // Holds the costumes of all characters that have one for home, not just of the two on display.
    engine::Dictionary<CharacterId, CostumeModelId> homeCharacterModelDictionary;
    const Own<HomeTaps> taps = engine::New<HomeTaps>();
};

class HomeScenePresenter : public Presenter<HomeSceneView, HomeSceneModel>, public IHomeScenePresenter
{
public:
    explicit HomeScenePresenter(Container& scope);

    void SetShowDefaultCanvasAnimation() override;
    void ShowAnimation(bool value) override;
    void SetInitialPlayHomeBgm(bool isPlay) override { model->Pack().IsInitialPlayBgm = isPlay; }

    void SetCharacterCard(std::vector<CharacterCardId> list) override
    {
        model->SetCharacterCardList(std::move(list));
    }
    void SetModel(Models models, BackgroundId backgroundId) override
    {
        model->SetCharaModel(models, backgroundId);
    }
    void SetLiveClip(bool value) override;
    void NextCard() override;
    void BackCard() override;
    CharacterCardId GetCurrentCharacterCardId() override;
    void ReverseCharaModel() override { model->ReverseCharaModel(); }
    Task<bool> HomeSettingAPI() override { return model->HomeSettingAPI(); }
    void ShowEventBanner() override;

    /// While somebody changes.
    void SpeakOfCostume(CharacterId character);
    void StandBack(bool value);

    void AfterLoginBonus() override { model->AfterLoginBonus(); }
    void AfterGachaArrival() override;
    void OpenSpecialGachaTicketAttentionScene() override { model->OpenSpecialGachaTicketAttentionScene(); }
    void AfterGachaAttention() override { model->ShowEventEnd(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class HomeSceneLifeTimeScope : public MVPLifetimeScope<HomeScenePresenter, HomeSceneModel, HomeSceneView>
{
    COMPONENT(HomeSceneLifeTimeScope)
};

} // namespace k7n::Home
