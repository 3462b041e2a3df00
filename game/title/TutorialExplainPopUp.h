#pragma once

#include "client/ui/PopUp.h"

namespace engine {
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n {
class ITextUtil;
}

namespace k7n::Tutorial {

/// Explains something between two steps of a guided tutorial. A tap anywhere closes it.
class TutorialExplainPopUp : public PopUpBase
{
    COMPONENT(TutorialExplainPopUp)

public:
    /// Ends when it is closed, or with the token.
    Task<> OpenAndWaitClose(int textId, CancellationToken token);
    void SetText(int textId);
    Task<> OpenAnimation();
    Task<> CloseAnimation();
    void CurtainCallBack() override;

private:
    static constexpr float WindowAnimationTime = 0.21666667F;
    static constexpr int WaitTimeBeforeFadeContent = 83; ///< Milliseconds.
    static constexpr float ContentFadeInTime = 0.16666667F;
    static constexpr float ContentFadeOutTime = 0.13333334F;
    Task<> BeforeLeaving() override;

    Inject<ITextUtil> textUtil;
    Ref<engine::Label> text;
    Ref<engine::CanvasGroup> contentCanvasGroup;
    Ref<engine::Node> windowTransform;
    engine::CompletionSource<> utc;
};

} // namespace k7n::Tutorial
