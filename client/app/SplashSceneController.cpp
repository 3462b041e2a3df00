/*
 * Plays the logo animation, which runs on into a warning, together with a voice, and then opens
 * the title scene. The title is reached when the animation ends, when a tap comes after the
 * warning is up, or at the end of the part that an earlier tap jumped to. These ways can overlap,
 * so a flag in OpenTitleScene lets only the first one through.
 */
#include "client/app/SplashSceneController.h"

#include "client/frame/AssetNames.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/screens/GameManager.h"
#include "client/ui/MainButton.h"
#include "engine/core/Loop.h"
#include "engine/math/Random.h"

namespace k7n {

REGISTER_COMPONENT(SplashSceneController, engine::Component, logoImage, waringMessageCanvasGroup, animator,
                   skipButton, delayPlayVoice, skipWarningMessageAnimationStartTime)

void SplashSceneController::Start()
{
    logoImage->SetColor({1, 1, 1, 0});
    waringMessageCanvasGroup->SetAlpha(0);
    // Linked to the object's own token, so the logo's wait ends with the scene as well as with a
    // tap.
    warningMessageCts = engine::CancellationSource::Linked({DestroyToken()});
    skipButton->OnClick.Add(Bind(this, &SplashSceneController::Skip));
    Run().Forget();
}

Task<> SplashSceneController::Run()
{
    co_await engine::Delay(500, DestroyToken());
    PlayLogo().Forget();
    // Runs beside the logo and waits on the object's token, so a tap doesn't call the voice off.
    PlayVoice().Forget();
}

Task<> SplashSceneController::PlayLogo()
{
    animator->Play("SplashLogo");
    const int length = static_cast<int>(animator->Current().length * 1000);
    co_await engine::Delay(length, warningMessageCts.Token());
    OpenTitleScene();
}

Task<> SplashSceneController::PlayVoice()
{
    co_await engine::Delay(static_cast<int>(delayPlayVoice * 1000), DestroyToken());
    const auto character = static_cast<CharacterId>(engine::Random::Common().Range(1, 22));
    co_await audio->PlayLocalVoice(std::string(VoiceCueSheetName),
                                   Util::GetLocalVoiceFileName(localVoiceType::Wexo, character));
}

void SplashSceneController::Skip()
{
    if (!waringMessageCanvasGroup->GetNode().IsActive())
        return;
    // Ends the wait in PlayLogo by an exception, so that it doesn't open the title at the old
    // time.
    warningMessageCts.Cancel();
    const auto playing = animator->Current();
    // Seconds become a share of the animation: 4.3 of 8.6 seconds is 0.5. A tap at 0.2 jumps to
    // 0.5, one at 0.7 opens the title. A second tap after the jump is past 0.5 and opens it at
    // once.
    const float warning = skipWarningMessageAnimationStartTime / playing.length;
    if (playing.normalisedTime > warning) {
        OpenTitleScene();
    } else {
        animator->Play("SplashLogo", 0, warning);
        OpenTitleAtEnd().Forget();
    }
}

Task<> SplashSceneController::OpenTitleAtEnd()
{
    co_await animator->WaitForEnd(0, DestroyToken());
    OpenTitleScene();
}

void SplashSceneController::OpenTitleScene()
{
    if (std::exchange(isOpenedTitleScene, true))
        return;
    gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::None);
    sceneLoader->LoadSceneAsync("TitleScene", LoadSceneMode::Single).Forget();
}

} // namespace k7n
