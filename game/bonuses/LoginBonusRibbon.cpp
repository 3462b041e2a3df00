/*
 * Shows one reward with its text in a band that unfolds vertically, and fades its content in
 * shortly after the band starts to open.
 */
#include "game/bonuses/LoginBonusRibbon.h"

#include "client/frame/TextUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/RewardIcons.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"

namespace k7n::Home {

using engine::Tweens;

REGISTER_COMPONENT(LoginBonusRibbon, PopUpBase, rewardIcon, text, contentCanvasGroup, windowTransform)

void LoginBonusRibbon::Init(const RewardContent& reward, int textId, std::string_view name)
{
    const StringReplaceParam place{"{0}", std::string(name)};
    textUtil->SetLabelText(text, textId, {&place, 1});
    rewardIcon->SetIcon(reward, false).Forget();
    // Open starts from here: no height and invisible content. Both must be set before it runs, or
    // the band would flash up at full size.
    windowTransform->SetScale({1, 0});
    contentCanvasGroup->SetAlpha(0);
    Open().Forget();
}

Task<> LoginBonusRibbon::Open()
{
    OpenWindow().Forget();
    PlaySE(CommonSE::Achieve);
    Tweens::Scale(windowTransform, 1, 13.0F / 60).SetEase(engine::Ease::OutCubic);
    // The wait is shorter than the unfolding of about 217 ms, so the two overlap.
    co_await engine::Delay(83, DestroyToken());
    Tweens::Fade(contentCanvasGroup, 1, 1.0F / 6);
}

void LoginBonusRibbon::StopAnimation()
{
    // The tween goes first, as it would otherwise write its own scale over the 1.
    Tweens::Kill(windowTransform);
    windowTransform->SetScale(1);
}

Task<> LoginBonusRibbon::BeforeLeaving()
{
    return Tweens::Fade(contentCanvasGroup, 0, 8.0F / 60).Wait();
}

} // namespace k7n::Home
