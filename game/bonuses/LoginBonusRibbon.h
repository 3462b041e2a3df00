#pragma once

#include "client/ui/PopUp.h"
#include "schema/messages/Player.h"

#include <string>

namespace engine {
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n {
class RewardContentIcon;
class ITextUtil;
} // namespace k7n

namespace k7n::Home {

/// What there was today: a band across the screen, which a tap closes.
class LoginBonusRibbon : public PopUpBase
{
    COMPONENT(LoginBonusRibbon)

public:
    /// "{0}" in the text becomes the name.
    void Init(const RewardContent& reward, int textId, std::string_view name = {});
    /// Open at once, for who skips.
    void StopAnimation();
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Task<> Open();
    Task<> BeforeLeaving() override;

    Inject<ITextUtil> textUtil;
    Ref<RewardContentIcon> rewardIcon;
    Ref<engine::Label> text;
    Ref<engine::CanvasGroup> contentCanvasGroup;
    Ref<engine::Node> windowTransform;
};

} // namespace k7n::Home
