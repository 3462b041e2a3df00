#pragma once

#include "client/frame/AppParts.h"
#include "engine/anim/Animator.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"

namespace k7n {

class IGameManager;
class ISceneLoader;
class MainButton;

/// The first scene: the maker's logo, a warning, and somebody who says the maker's name. A tap leads to the
/// warning, or on to the title.
class SplashSceneController : public engine::Component
{
    COMPONENT(SplashSceneController)

protected:
    void Start() override;

private:
    static constexpr std::string_view VoiceCueSheetName = "local_voice";

    Task<> Run();
    Task<> PlayLogo();
    Task<> PlayVoice();
    void Skip();
    Task<> OpenTitleAtEnd();
    void OpenTitleScene();

    Inject<IFrameAudio> audio;
    Inject<IGameManager> gameManager;
    Inject<ISceneLoader> sceneLoader;
    Ref<engine::Graphic> logoImage;
    Ref<engine::CanvasGroup> waringMessageCanvasGroup;
    Ref<engine::Animator> animator;
    Ref<MainButton> skipButton;
    float delayPlayVoice = 1;                          ///< Seconds.
    float skipWarningMessageAnimationStartTime = 4.3F; ///< Where the warning has come up.
    engine::CancellationSource warningMessageCts;
    bool isOpenedTitleScene = false;
};

} // namespace k7n
