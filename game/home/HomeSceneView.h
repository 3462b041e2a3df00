/*
 * Declares the view of the home screen: requests leave it through the public delegates, while
 * state comes in through the setters and the data pack that Pack() reads. Several public calls
 * only start a coroutine and return at once, so a caller can neither wait for the result nor learn
 * from them how it ended. The stage, the voices, the bars and the buttons are references to
 * separate parts, and the view passes work on to them.
 */
#pragma once

#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/PopUp.h"
#include "client/ui/TransitionMenu.h"
#include "client/ui/lists/HomeEventBanners.h"
#include "game/home/HomeScene.h"
#include "game/home/HomeStage.h"
#include "game/home/HomeVoices.h"
#include "game/home/UserInfoBar.h"

namespace k7n {
class IMusicUtil;
class SwipeCurtain;
} // namespace k7n

namespace k7n::Home {

class HomeSceneView : public View
{
    COMPONENT(HomeSceneView)

public:
    Delegate<void(HomeEntry)> OnOpen;
    Delegate<void(const HomeEventBannerData&)> OnEventBtnClick;
    Delegate<void(int)> OnClickModel;
    Delegate<void()> OnShowHomePopUp;
    Delegate<void()> OnRefreshHome;

    void Initialize() override;
    /// The screen's parts; who stands there stays.
    void SetShow(bool value) override;
    /// Until the bonuses of a login lie over it, nobody needs to see the place.
    void SetShowPlace(bool value);
    // Returns while RefreshAsync may still be running, so code after this call must not count on
    // the parts being up to date.
    void Refresh() override { RefreshAsync().Forget(); }

    void InitHomeAfterAPI();
    void SetShowUI(bool value);
    void SetBgm();
    void CheckTutorial();
    void SetNotification(const HomeMarks& marks);
    void SetHomeEventBanner(std::vector<Own<HomeEventBannerData>> banners);
    void ShowEventBanner();
    void OpenEventAnnouncePopup(EventId eventId);
    void OpenEndEventAnnouncePopup(EventId eventId, Delegate<void()> refreshCallBack);

    // Like Refresh, this starts the work without waiting, so two quick calls can have two
    // ShowModels tasks under way.
    void UpdateModel() { ShowModels().Forget(); }
    void SpeakOfCostume(CharacterId character);
    void StandBack(bool value);
    // Passes 0 as fromX, so this path gives the card no sideways offset to start from.
    void UpdateCharacterCard() { SetCharacterCardId(0).Forget(); }
    void SetCardLiveClipStatues(bool value) { stage->SetMoving(value); }
    // Right is a step of +1 and left one of -1; both go through TurnCard, so a change there
    // applies to both directions.
    void RightBtnOnClick() { TurnCard(1); }
    void LeftBtnOnClick() { TurnCard(-1); }
    void SetShowDefaultCanvasAnimation(bool value) { showDefaultCanvasAnimation = value; }
    void Speak() { SpeakAsync().Forget(); }

private:
    // Gives a reference into the scene's pack, not a copy, so a write through it stays in the
    // pack.
    HomeSceneDataPack& Pack() { return sceneDataPack->GetData<HomeSceneDataPack>(); }
    void BindButtons();
    void BindWay(MainButton& button, HomeEntry entry);
    void InitTransitionMenu();
    void ShowSpinBlackRibbon();
    Task<> RefreshAsync();
    Task<> SpeakAsync();
    Task<> ShowModels();
    Task<> SetCharacterCardId(float fromX);
    void TurnCard(int step);
    void ShowArrows();

    Inject<IUserData> userData;
    Inject<AudioManager> audio;
    Inject<IMusicUtil> musicUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<IEventUtil> eventUtil;

    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<PopUpContainer> popUpContainer;
    Ref<HomeStage> stage;
    Ref<engine::Node> night;
    Ref<HomeVoices> voices;
    Ref<TransitionMenu> transitionMenu;
    Ref<UserInfoBar> userInfoBar;
    Ref<HomeInfoBar> homeInfoBar;
    Ref<HomeEventBannerContentLoop> homeEventBannerContentLoop;
    Ref<SwipeCurtain> swipeCurtain;
    Ref<MainButton> leftBtn;
    Ref<MainButton> rightBtn;
    Ref<MainButton> uiBtn;
    Ref<MainButton> uiCurtain;
    Ref<MainButton> homeSettingBtn;
    Ref<MainButton> showHomeBannerBtn;
    Ref<MainButton> newsBtn;
    Ref<MainButton> missionBtn;
    Ref<MainButton> presentBoxBtn;
    Ref<MainButton> beginnerMissionButton;
    Ref<MainButton> globalMenuBtn;
    Ref<engine::Node> homeBannerNewmark;
    Ref<engine::Node> newPresentMark;
    Ref<engine::Node> completeMissionMark;
    Ref<engine::Node> completeNewsMark;
    Ref<engine::Node> completeBeginnerMissionMark;

    // True until a caller changes it, so whoever wants it off has to say so before the parts are
    // shown.
    bool showDefaultCanvasAnimation = true;
};

} // namespace k7n::Home
