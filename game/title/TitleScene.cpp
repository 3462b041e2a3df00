/*
 * Runs the title screen: it loads the master data, plays the intro and sends the player on with a
 * tap, to login, registration or an unfinished tutorial. The view decides on the road from the
 * saved tutorial progress, while the model logs in and opens other scenes. The flag isLoading
 * guards the start, menu and movie buttons: whichever comes first sets it, and ClearIsLoadingFlag
 * gives the screen back. A road that can end on this screen therefore has to carry Free() or reach
 * that method in another way, or these buttons stay dead.
 */
#include "game/title/TitleScene.h"

#include "client/assets/DownLoadUtil.h"
#include "client/assets/ResourceInitializer.h"
#include "client/assets/TableDataManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilApp.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/MaintenanceUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/master/SystemTables.h"
#include "client/media/AudioManager.h"
#include "client/net/AccountUtil.h"
#include "client/net/RestartUtil.h"
#include "client/ui/Curtains.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/math/Random.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/title/AccountLoginScene.h"
#include "game/title/QuestionPopUps.h"
#include "game/title/RegistrationPopUps.h"
#include "game/title/TitleMenuPopup.h"
#include "schema/ITable.h"
#include "schema/messages/Settings.h"

#include <algorithm>

namespace k7n::Title {

using enum TutorialProgress;
using engine::Random;
using engine::Sprite;
using engine::Tweens;

REGISTER_COMPONENT(TitleIdContent, engine::Component, tabBtn, idText, tabTextOnj)
REGISTER_COMPONENT(TitleSceneView, View, defaultCanvasFadeController, particles, PopUpContainer,
                   titleAnimationController, tapToStartCanvasGroup, tapToStartButton, menuButton, movieButton,
                   backgroundImage, backgroundSprites, verText, titleIdContent, developerEntries)
REGISTER_COMPONENT(TitleSceneLifeTimeScope, MVPLifetimeScope)

// The player's id

void TitleIdContent::Start()
{
    tabBtn->OnClick.Set({this, [this] { Show(!isShowId); }});
    Show(false);
    UpdateChange();
}

// Reads the id from local storage each time, so it has to be called again whenever an account has
// come or gone. Without an id the whole tab is hidden; whether the id is unfolded stays as it was.
void TitleIdContent::UpdateChange()
{
    const std::string id = Util::LoadString("user_id");
    idText->SetPlainText(id);
    GetNode().SetActive(!id.empty());
}

void TitleIdContent::Show(bool value)
{
    isShowId = value;
    idText->GetNode().SetActive(value);
    tabTextOnj->SetActive(!value);
}

// The model

void TitleSceneModel::Initialize()
{
    userData->InAppNotificationTable->DestroyAllNotificationPop();
}

Task<> TitleSceneModel::LoadSceneResource()
{
    // Nothing works without the master data. The answer to the error leads to a new title screen, which tries
    // again.
    while (!co_await tableDataManager->LoadMasterData(false, DestroyToken())) {
        // The next attempt waits for the player's answer and then one more second, so a lasting
        // failure doesn't turn into a rush of requests. The token ends the delay when the screen
        // goes.
        co_await errorManager->WaitForAnswers();
        co_await engine::Delay(1000, DestroyToken());
    }
}

void TitleSceneModel::AfterBind()
{
    ResourceInitializer::ClearAllCache();
    Util::Delete("inappnotification_viewed");
    Util::Delete("home_voice_is_greeting");
    Model::AfterBind();
}

/// A play that the app left open is settled before the home screen opens.
Task<> TitleSceneModel::Login()
{
    userData->InAppNotificationTable->SetShouldDisplayNotification(false);
    const IAccountUtil::Session session = co_await accountUtil->Login(false);
    // The presenter has bound this to ClearIsLoadingFlag, so after a failed login the player can
    // tap again.
    if (!session.result)
        co_return APIErrorAction();
    if (const auto& settings = userData->SettingInfo)
        Util::SetFrameRate(settings->SettingSystemInfo->IsSavingMode);
    // Three ways on are handed over: the question about restarting an open play, the home screen,
    // and the failure that frees the title again.
    restartUtil->CheckInGame(
        session.PlayingInGames,
        Bind(this, [this](Home::InGameType type) { restartUtil->OpenRestartConfirmScene(type); }),
        Bind(this, &TitleSceneModel::OpenHomeScene), Bind(this, [this] { APIErrorAction(); }));
}

void TitleSceneModel::OpenHomeScene()
{
    sceneLoaderManager->OpenScene("HomeScene", LoadSceneMode::Single);
}

void TitleSceneModel::OpenTitleMovie()
{
    sceneLoaderManager->OpenTitleMovieScene("TitleScene", false);
}

void TitleSceneModel::OpenDeveloperScene(const std::string& scene)
{
    // These two replace the title; other developer scenes are laid on top of it.
    const bool isSingle = scene == "TestScene" || scene == "PuzzleStageSelect";
    sceneLoaderManager->OpenScene(scene, isSingle ? LoadSceneMode::Single : LoadSceneMode::Additive);
}

// The view: what is seen and heard

void TitleSceneView::Initialize()
{
    verText->SetText("ver." + engine::Phone::Get().system->AppVersion());
    // The buttons get their handlers now, but menu and movie ignore taps until Open clears this
    // after the intro.
    isLoading = true;
    menuButton->OnClick.Set(Bind(this, &TitleSceneView::OpenTitleMenu));
    movieButton->OnClick.Set(Bind(this, &TitleSceneView::MovieButton_OnClick));
    movieButton->GetNode().SetActive(tutorialUtil->HasOpeningMovie());
    for (const DeveloperEntry& entry : developerEntries)
        entry.button->OnClick.Set({this, [this, scene = entry.scene] { OpenDeveloperScene(scene); }});
    // With no sprites in the list, the image keeps what it has. This is a first picture;
    // ShowTitleArt may replace it later.
    if (!backgroundSprites.empty())
        backgroundImage->SetSprite(Random::Common().OneOf(backgroundSprites));
    titleAnimationController->InitAlpha();
    SetUIActive(false);
}

void TitleSceneView::SetUIActive(bool value)
{
    value ? defaultCanvasFadeController->AllShow() : defaultCanvasFadeController->AllHide();
    particles->SetActive(value);
}

Task<> TitleSceneView::Open()
{
    try {
        co_await PlayIntro();
    } catch (const std::exception& e) {
        if (IsDestroyed()) // The player has been led elsewhere.
            co_return;
        // The title can be used without its animation, too.
        engine::LogWarning(std::string("the title's intro has ended early: ") + e.what());
    }
    // Added after the intro, whether that ended well or early, so a tap during the animation can't
    // start a road.
    tapToStartButton->OnClick.Add({this, [this] { OnClickStartButton().Forget(); }});
    ClearIsLoadingFlag();
}

Task<> TitleSceneView::PlayIntro()
{
    // Not awaited: slow or missing pictures must not hold up the animation.
    ShowTitleArt().Forget();
    Tweens::Fade(tapToStartCanvasGroup, 0.5F, 1.5F).SetLoops(-1, engine::LoopType::Yoyo);
    engine::WithoutResult(audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = "title_bgm"})).Forget();
    SetUIActive(true);
    // The voice is handed over as a delegate, so the animation decides on the moment it is heard.
    co_await titleAnimationController->PlayTitleAnimation(Bind(this, [this] { return PlayTitleVoice(); }));
}

/// Somebody of the cast calls out the game's name.
Task<> TitleSceneView::PlayTitleVoice()
{
    constexpr int CastSize = 21;
    // The + 1 counts on an upper end that is left out: Range gets 1 and 22, for the characters 1
    // to 21.
    const auto character = static_cast<CharacterId>(Random::Common().Range(1, CastSize + 1));
    return frameAudio->PlayLocalVoice(std::string(Util::LocalVoice),
                                      Util::GetLocalVoiceFileName(localVoiceType::Title, character));
}

/// The pictures of this time of the year; what ships with the app when there are none.
Task<> TitleSceneView::ShowTitleArt()
{
    // All loads are started before the first is awaited, so they run side by side. With three
    // names, the wait is about that of the slowest and not the sum.
    std::vector<Task<Own<Sprite>>> loads;
    for (const std::string& name : GetTitleFileNames(*table, TimeManager::GetActualServerTime()))
        loads.push_back(ResourceManager::LoadAsync<Sprite>(name, DestroyToken()));
    std::vector<Own<Sprite>> pictures;
    for (const auto& load : loads) {
        // A picture that comes back null is passed over; the others can still be chosen.
        if (const Own<Sprite> picture = co_await load)
            pictures.push_back(picture);
    }
    const auto& choice = pictures.empty() ? backgroundSprites : pictures;
    if (choice.empty())
        co_return;
    // The old picture gives way softly.
    auto* before = engine::Instantiate(backgroundImage, backgroundImage->GetNode().Parent());
    // The copy gets its own hold on the old sprite, which must outlast the change on the next line
    // until the fade is over.
    before->SetSprite(Own<Sprite>(backgroundImage->GetSprite()));
    backgroundImage->SetSprite(Random::Common().OneOf(choice));
    Tweens::Fade(before, 0, 0.5F).OnComplete([before] { before->GetNode().Destroy(); });
}

void TitleSceneView::Refresh()
{
    titleIdContent->UpdateChange();
}

// Gives the screen back after a road that ended here. The movie button is looked at again because
// the progress may have changed on the way, and the call to tap returns after OnClickStartButton
// has hidden it.
void TitleSceneView::ClearIsLoadingFlag()
{
    isLoading = false;
    movieButton->GetNode().SetActive(tutorialUtil->HasOpeningMovie());
    titleAnimationController->SetTapToStartCanvasGroupAlpha(1);
}

// The tap

Task<> TitleSceneView::OnClickStartButton()
{
    // Testing and setting in one step lets only the first of two quick taps through.
    if (std::exchange(isLoading, true))
        co_return;
    PlaySE(CommonSE::TitleTap);
    titleAnimationController->SetTapToStartCanvasGroupAlpha(0);
    try {
        co_await maintenanceUtil->CheckIsMaintenanceAtSecondHalfTutorial();
    } catch (const std::exception&) { // Its pop-up is on screen.
        co_return ClearIsLoadingFlag();
    }
    try {
        co_await TakeRoad();
    } catch (const std::exception& e) {
        // A destroyed view must not be touched, and the new title screen has a flag of its own.
        if (IsDestroyed()) // An error's pop-up has led to a new title screen.
            co_return;
        engine::LogWarning(std::string("the way from the title screen has failed: ") + e.what());
        ClearIsLoadingFlag();
    }
}

// Looks for the first thing that is still undone, with the finished tutorial asked for first.
// Someone with UserCreate but without SrCardSelect goes to the card; with both but without
// FirstHalfTutorial, that half is resumed. An empty task means that the road goes on through
// callbacks: the caller's wait ends at once while isLoading stays set.
Task<> TitleSceneView::TakeRoad()
{
    const TutorialProgress done = tutorialUtil->GetTutorialProgressData();
    if (HasAll(done, InitializeTutorialClear)) {
        LoginAPI();
        return {};
    }
    if (!HasAll(done, UserCreate)) {
        OpenTermsConfirmationPopUp();
        return {};
    }
    if (!HasAll(done, SrCardSelect))
        return GoToSelectSrCard();
    engine::LogInfo("TutorialProgress.TemporaryUserRegister");
    if (HasAll(done, FirstHalfTutorial)) {
        engine::LogInfo("TutorialProgress.FirstHalfTutorial");
        tutorialUtil->SkipTutorial(Free());
        return {};
    }
    engine::LogInfo("TutorialProgress ResumeFirstHalfTutorialProcess");
    return tutorialUtil->ResumeFirstHalfTutorialProcess(Free());
}

void TitleSceneView::MovieButton_OnClick()
{
    if (std::exchange(isLoading, true))
        return;
    // The music stops before the movie's scene is asked for, so the two aren't heard together.
    audio->StopBGM();
    PlayMovie();
}

// A new player's road

void TitleSceneView::OpenTermsConfirmationPopUp()
{
    PopUpContainer->CreatePopup<TitleTermsConfirmationPopUp>()
        ->Open(Bind(this, [this] { OpenUserRegister().Forget(); }), Free())
        .Forget();
}

Task<> TitleSceneView::OpenUserRegister()
{
    // Stays false when an exception cuts the download short, so giving up, failing and declining
    // all lead back to the title. Only a real failure is also shown to the player.
    bool isComplete = false;
    try {
        isComplete = co_await DownloadFirstFiles();
    } catch (const engine::OperationCanceled&) {
        engine::LogWarning("the player has given up the first files");
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("the first files did not come: ") + e.what());
        errorManager->ShowError(std::current_exception()).Forget();
    }
    if (isComplete)
        OpenUserRegisterPopUp();
    else
        ClearIsLoadingFlag();
}

/// What the tutorial needs. False when the player declined.
Task<bool> TitleSceneView::DownloadFirstFiles()
{
    std::vector<FileAssetList::Info> files;
    {
        // Lives in this inner block, so the indicator is gone before the question about the
        // download appears.
        const LoadingIndicator indicator(*gameManager);
        std::vector<std::string> names = co_await tutorialUtil->GetTutorialScriptResourceFileList();
        files = co_await InitializeDownLoadResourceData(*Scope()).GetFileAssetList(std::move(names));
    }
    // Nothing to fetch counts as done, and the player isn't asked.
    if (files.empty())
        co_return true;
    if (!co_await errorManager->ShowDownloadWin(DownloadSize(files), {}, {}, false))
        co_return false;
    co_await DownLoadUtil::DownloadTutorial(std::move(files), false, DestroyToken());
    co_return true;
}

void TitleSceneView::OpenUserRegisterPopUp()
{
    isLoading = true; // Also when the player comes back to it.
    PopUpContainer->CreatePopup<TitleUserRegisterPopUp>()->Open(
        Bind(this,
             [this](std::string userName, std::string heroinName) {
                 OpenUserRegisterConfirmPopUp(std::move(userName), std::move(heroinName));
             }),
        Free());
}

void TitleSceneView::OpenUserRegisterConfirmPopUp(std::string userName, std::string heroinName)
{
    // The three callbacks confirm, give the title back, or return to the entry of the names.
    PopUpContainer->CreatePopup<TitleUserRegisterConfirmPopUp>()->Open(
        std::move(userName), std::move(heroinName),
        {Bind(this, [this] { ConfirmUserRegister(); }), Free(),
         Bind(this, [this] { OpenUserRegisterPopUp(); })});
}

void TitleSceneView::ConfirmUserRegister()
{
    PlaySE(CommonSE::Open);
    // Whoever has been through the tutorial before may skip it. That choice goes directly to the
    // card and leaves the saved progress alone, while StartTutorial wipes it first.
    if (HasAll(tutorialUtil->GetTutorialProgressData(), BeginnerMissionTutorialClear))
        PopUpContainer->CreatePopup<TitleTutorialSkipPopUp>()->Open(
            Bind(this, [this] { GoToSelectSrCard().Forget(); }), Bind(this, [this] { StartTutorial(); }));
    else
        PopUpContainer->CreatePopup<TitleGuidancePopUp>()->Open(Bind(this, [this] { StartTutorial(); }));
}

void TitleSceneView::StartTutorial()
{
    tutorialUtil->RemoveTutorialProgress(AllTutorial);
    GoToSelectSrCard().Forget();
}

Task<> TitleSceneView::GoToSelectSrCard()
{
    // The task is returned, so when TakeRoad comes here, a failure reaches the catch in
    // OnClickStartButton.
    return tutorialUtil->ResumeSrCardSelect(Free());
}

// The menu, and accounts from elsewhere

void TitleSceneView::OpenTitleMenu()
{
    // The menu holds the flag until its close action, Free(), is called.
    if (std::exchange(isLoading, true))
        return;
    PopUpContainer->CreatePopup<TitleMenuPopup>()->Open(
        PopUpContainer.Get(), Bind(this, [this] { titleIdContent->UpdateChange(); }), Free());
}

void TitleSceneView::AccountLoginOnSuccess()
{
    // Reached through the presenter's OnSuccess. The id belongs to another account now, so it is
    // read again before the buttons are given back.
    const auto close = Bind(this, [this] {
        titleIdContent->UpdateChange();
        ClearIsLoadingFlag();
    });
    PopUpContainer->CreatePopup<AccountLoginSuccessPopup>()->Open(close, CommonSE::BigDecision).Forget();
}

} // namespace k7n::Title
