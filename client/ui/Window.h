#pragma once

#include "client/frame/AppParts.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"

#include <functional>
#include <string_view>

namespace engine {
class Label;
}

namespace k7n {

class MainButton;

/// The part of a pop-up that is seen. It comes and goes with an animation; closed, its object is inactive.
class WindowBase : public engine::Component
{
    COMPONENT_BASE(WindowBase)

public:
    using Action = Delegate<void()>;

    /// Without waiting for it.
    virtual void Open() = 0;
    /// Ends with the animation; `finishAction` runs just before.
    virtual Task<> Open(Action finishAction, CommonSE seType) = 0;
    virtual void Close() = 0;
    virtual Task<> Close(Action finishAction, CommonSE seType) = 0;

    engine::CanvasGroup* CanvasGroup();
    /// Takes the animation that runs to its end at once, with its finish action.
    void Finish() { running.Complete(); }

protected:
    /// It plays on while the game stands still.
    Task<> Play(engine::Tween tween);
    /// Whether it is closed, or will be without a further animation. The action is told all the same.
    bool IsLeaving(const Action& finishAction);
    Task<> Closing() const { return running.Wait(); }
    /// Shows the window; it can be used once it has faded in.
    Task<> FadeIn(Action finishAction);
    engine::Tween Fade(float alpha, float seconds);
    Task<> FadeOut(const std::function<engine::Tween()>& animation, Action finishAction);
    engine::Node& WindowObject();

    engine::Optional<engine::Node> windowObject; ///< What is scaled; the window itself if none is named.

private:
    Ref<engine::CanvasGroup> canvas;
    engine::Tween running;
    bool isClosing = false;
};

/// Fades in; on its way out it swells a little, then shrinks away.
class MainWindow : public WindowBase
{
    COMPONENT(MainWindow)

public:
    void Open() override;
    Task<> Open(Action finishAction, CommonSE seType) override;
    void Close() override;
    Task<> Close(Action finishAction, CommonSE seType) override;
    engine::Node* GetTransForm() { return &WindowObject(); }

private:
    engine::Vec2 originalScale{1, 1};
    engine::Vec2 scaleStart{0.3F, 0.3F};
};

/// Only fades, and makes no sound.
class FadeWindow : public WindowBase
{
    COMPONENT(FadeWindow)

public:
    void Open() override;
    Task<> Open(Action finishAction, CommonSE seType) override;
    void Close() override;
    Task<> Close(Action finishAction, CommonSE seType) override;
};

/// A question with two answers, for one use.
class ConfirmWin : public engine::Component
{
    COMPONENT(ConfirmWin)

public:
    void Open(std::string_view text, Delegate<void()> okCallback);

private:
    void Close();

    Ref<MainWindow> win;
    Ref<engine::Label> detailsText;
    Ref<MainButton> okBtn;
    Ref<MainButton> cancelBtn;
};

} // namespace k7n
