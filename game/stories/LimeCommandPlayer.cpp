/*
 * Shows a phone conversation inside a story, message by message. The first Show command creates
 * the window, blurs the stage and slides the background in. Each Show composes a LimeMessage, lets
 * the controller scroll and bring it in, then plays the voice, writes the log and sets
 * needWaitTouch. The controller's totalHeight ties this together: it decides where the next
 * message goes and how far the content reaches. Off fades the window out and destroys it.
 */
#include "game/stories/LimeCommandPlayer.h"

#include "client/frame/CharacterResourceData.h"
#include "client/frame/GradientUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/Stories.h"
#include "engine/anim/Tween.h"
#include "engine/core/Strings.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "game/stories/ChatCommandPlayer.h"
#include "game/stories/ImageCommandPlayer.h"
#include "game/stories/StoryController.h"
#include "game/stories/StoryLog.h"

#include <algorithm>

namespace k7n::Story {

using engine::Color;
using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(LimeTypingBalloon)
REGISTER_COMPONENT(LimeObject, engine::Component, nameText, dialogueText, balloonRect, balloonParts,
                   typingBalloon, stampImage, iconBaseImage, iconImage, canvasGroup)
REGISTER_COMPONENT(LimeController, engine::Component, leftLimePrefab, rightLimePrefab, parentTf, scroll, bgTf,
                   canvasGroup)
REGISTER_COMPONENT(LimeCommandPlayer, CommandPlayer, limeControllerPrefab, stampSprites)

// The dots

/// A wave runs through them.
Task<> LimeTypingBalloon::Show(CancellationToken token)
{
    struct Dot
    {
        float scale;
        float alpha;
    };
    constexpr Dot wave[] = {{0.583F, 0.4F}, {0.75F, 0.65F}, {1, 1}, {0.75F, 0.65F}};
    constexpr std::size_t steps = 5;
    constexpr float seconds = 1.0F / steps;
    GetNode().SetActive(true);
    // Dot i starts at entry i and goes through the next five, wrapping after the fourth, so
    // neighbours stay one step apart. Dot 0 starts at 0.583 and goes to 0.75, 1, 0.75, 0.583 and
    // 0.75.
    for (std::size_t i = 0; i < circleImages.size(); ++i) {
        engine::Image& dot = *circleImages[i];
        dot.GetNode().SetScale(wave[i].scale);
        dot.SetAlpha(wave[i].alpha);
        engine::Sequence way;
        for (std::size_t next = i + 1; next <= i + steps; ++next) {
            const auto& [scale, alpha] = wave[next % std::size(wave)];
            way.Append(Tweens::Scale(&dot.GetNode(), scale, seconds).SetEase(engine::Ease::Linear));
            way.Join(Tweens::Fade(&dot, alpha, seconds).SetEase(engine::Ease::Linear));
        }
    }
    // Five steps of 0.2 seconds fill this second; if one changes, the other must follow.
    co_await engine::Delay(1000, token);
    GetNode().SetActive(false);
}

namespace {

/// Where messages fade out when they leave.
constexpr float SoftEdge = 18;

// Compose asks only after named characters and the heroine are ruled out, so 22 and 23 get these
// colours only while EnumName has no name for them.
Color ColorOfExtra(std::string_view id)
{
    return Color::FromRgb(id == "mob2" ? 0x373C68 : id == "22" ? 0xC0A58D : id == "23" ? 0x83705F : 0x757CB9);
}

} // namespace

// A message

float LimeObject::SetContent(const LimeMessage& message)
{
    constexpr float stampHeight = 300;
    constexpr float least = 154;
    constexpr float around = 90; ///< The name, and the balloon's edge.
    nameText->SetText(message.name);
    dialogueText->SetText(message.text);
    iconBaseImage->fill = message.iconColor;
    // The heroine's icon runs from LeftColor, which Compose put into iconColor, to RightColor; the
    // others have the same colour at both ends.
    iconBaseImage->fillEnd = message.isHeroine
                                 ? GradientUtil::GetTwoColorsGradient(GradientType::LinesSelf)->RightColor
                                 : message.iconColor;
    iconBaseImage->SetDirty();
    iconImage->SetSprite(message.icon);
    iconImage->GetNode().SetActive(static_cast<bool>(message.icon));
    // Of the figures only the face is seen.
    iconImage->GetNode().SetSize(message.isHeroine ? Vec2{98, 126} : Vec2{211, 211});
    iconImage->GetNode().SetAnchoredPosition({0, message.isHeroine ? -24.0F : -42.0F});
    stampImage->SetSprite(message.stamp);
    stampImage->GetNode().SetActive(static_cast<bool>(message.stamp));
    balloonRect->SetActive(!message.stamp);
    if (message.stamp)
        return stampHeight;
    const Vec2 text = dialogueText->PreferredSize();
    dialogueText->GetNode().SetSize(text);
    balloonRect->SetSize(text + Vec2{60, 34});
    // Text 100 high takes 190; up to 64 the message keeps the least height of 154.
    return std::max(text.y + around, least);
}

// Fade and rise start together and run on behind the dots. The dots need a typing balloon and a
// duration above zero, so skipping passes over their whole second.
Task<> LimeObject::Appear(Vec2 place, bool isTyped, float seconds, CancellationToken token)
{
    constexpr float rise = 20;
    engine::Node& node = GetNode();
    node.SetActive(true);
    node.SetAnchoredPosition(place - Vec2{0, rise});
    canvasGroup->SetAlpha(0);
    Tweens::Fade(canvasGroup, 1, seconds);
    const engine::Tween rising = Tweens::MoveY(&node, place.y, seconds);
    if (isTyped && typingBalloon && seconds > 0) {
        balloonParts->SetActive(false);
        co_await typingBalloon->Show(token);
        balloonParts->SetActive(true);
    }
    co_await rising.Wait(token);
}

// The conversation

Task<> LimeController::ShowBackground(float seconds, CancellationToken token)
{
    constexpr float away = 1000;
    constexpr int beforeFirstMessage = 500;
    const float x = bgTf->AnchoredPosition().x;
    bgTf->SetAnchoredPosition({x - away, bgTf->AnchoredPosition().y});
    co_await Tweens::MoveX(bgTf, x, seconds).Wait(token, true);
    if (seconds > 0)
        co_await engine::Delay(beforeFirstMessage, token);
}

// Places a message under those before it: the first goes to y -18, and after one of 154 the next
// goes to -172. Room kept for the chat window is first taken out of totalHeight, and the place is
// reckoned before new room is added, so that the room ends up below the message.
Task<> LimeController::Show(const LimeMessage& message, bool isChatShown, float seconds,
                            CancellationToken token)
{
    // Must equal the space in MakeSpaceForChat, or taking it back would shift the messages that
    // follow.
    constexpr float space = 185;
    if (std::exchange(hasSpace, false))
        totalHeight -= space;
    auto* made = engine::Instantiate(message.isLeft ? leftLimePrefab : rightLimePrefab, parentTf);
    const float height = made->SetContent(message);
    const Vec2 place{0, -SoftEdge - totalHeight};
    // Dots precede left messages from the second one on; a right one leaves leftIsShown alone,
    // since && stops before the exchange.
    const bool isTyped = message.isLeft && std::exchange(leftIsShown, leftIsShown || message.isLeft);
    made->GetNode().SetAnchoredPosition(place);
    if (isChatShown)
        co_await MakeSpaceForChat(true, 0, token);
    co_await Scroll(height, seconds, token);
    co_await made->Appear(place, isTyped, seconds, token);
}

Task<> LimeController::Scroll(float height, float seconds, CancellationToken token)
{
    constexpr float below = 45;
    totalHeight += height;
    parentTf->SetHeight(std::max(SoftEdge + totalHeight + below, scroll->ViewRect().Size().y));
    // Read after the content has grown, because the normalized position depends on its height; the
    // tween brings it down to 0, the bottom.
    const float from = scroll->NormalizedPosition().y;
    const Ref<engine::ScrollView> view = scroll;
    co_await Tweens::Progress(
        [view, from](float part) {
            if (view)
                view->SetNormalizedPosition({0, from * (1 - part)});
        },
        seconds)
        .SetTarget(view)
        .Wait(token, true);
}

// Does nothing while the messages fit into the room or when space was already made. The exchange
// runs only once they no longer fit, so hasSpace stands for exactly the 185 that Show takes back.
// With the chat open, 462 grows to 647.
Task<> LimeController::MakeSpaceForChat(bool isChatShown, float seconds, CancellationToken token)
{
    constexpr float space = 185;
    const float room = isChatShown ? 365 : 550;
    if (totalHeight <= room || std::exchange(hasSpace, true))
        return {};
    return Scroll(space, seconds, token);
}

Task<> LimeController::Hide(float seconds, CancellationToken token)
{
    return Tweens::Fade(canvasGroup, 0, seconds).Wait(token, true);
}

// The commands

void LimeCommandPlayer::Init()
{
    // The window goes at once, without a fade; with the field emptied, the next Show builds a new
    // one.
    if (const auto open = std::exchange(limeController, nullptr))
        open->GetNode().Destroy();
}

Task<> LimeCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &LimeCommandPlayer::Show, &LimeCommandPlayer::Off);
}

// Zero also drops the dots and the pause before the first message, as both ask for seconds above
// 0.
float LimeCommandPlayer::TimeFor(float seconds) const
{
    return Story().IsSkipping() ? 0 : seconds;
}

Task<> LimeCommandPlayer::MakeSpaceForChat(CancellationToken token)
{
    return limeController ? limeController->MakeSpaceForChat(Story().chatCommandPlayer->IsShowingChat(),
                                                             TimeFor(Move), token)
                          : Task<>();
}

Task<> LimeCommandPlayer::Show(const Lime::Show& show, CancellationToken token)
{
    if (!limeController) {
        limeController = engine::Instantiate(limeControllerPrefab, &GetNode());
        Story().imageCommandPlayer->StartBlur();
        co_await limeController->ShowBackground(TimeFor(Move), token);
    }
    const LimeMessage message = Compose(show);
    co_await limeController->Show(message, Story().chatCommandPlayer->IsShowingChat(), TimeFor(0.2F), token);
    if (Story().IsVoice() && !show.voiceName.empty() && !Story().IsHurrying())
        storyVoiceUtil->PlayVoice(Story().Sounds().voices, show.voiceName, token, {});
    Story().storyLogWindow->AddLog({message.name, message.text, StoryLog::Voices(show.voiceName), this, true,
                                    message.stamp, message.isHeroine});
    Story().needWaitTouch = true;
}

/// The cast have their own colours and faces; all others share a figure without one.
LimeMessage LimeCommandPlayer::Compose(const Lime::Show& show) const
{
    const std::string sender = engine::ToLower(show.characterId);
    LimeMessage message{.isLeft = show.position == "左",
                        .isHeroine = sender == "self",
                        .name = Story().Names().PutInto(show.displayedName),
                        .text = Story().Names().PutInto(show.chat)};
    constexpr std::string_view nobody = "characters/silhouette";
    // A sender that isn't a number falls through to the heroine or the extras, as does a number
    // without a CharacterId name.
    const int id = Util::ParseToInt(sender, 0);
    if (id > 0 && !EnumName(static_cast<CharacterId>(id)).empty()) {
        const auto& person =
            gameManager->GetDownLoadResourceData()->FindByCharacterId(static_cast<CharacterId>(id));
        message.iconColor = person.CharacterColor;
        message.icon = engine::Sprite::TryLoad(person.bustUpChara_Img);
    } else if (message.isHeroine) {
        message.iconColor = GradientUtil::GetTwoColorsGradient(GradientType::LinesSelf)->LeftColor;
        message.icon = engine::Sprite::TryLoad("stories/heroine");
    } else {
        message.iconColor = ColorOfExtra(sender);
        message.icon = engine::Sprite::TryLoad(nobody);
    }
    // Stamps count from 1: "3" takes stampSprites[2], 0 means none, and a negative number becomes
    // huge as size_t and fails the upper bound.
    const auto stamp = static_cast<std::size_t>(Util::ParseToInt(show.stampId, 0));
    if (stamp >= 1 && stamp <= stampSprites.size())
        message.stamp = stampSprites[stamp - 1];
    return message;
}

// The blur ends even when no window is open. The controller leaves the field before the fade, so a
// Show that comes meanwhile opens a new window and only the old one is destroyed.
Task<> LimeCommandPlayer::Off(const Lime::Off&, CancellationToken token)
{
    constexpr float fade = 0.5F;
    Story().imageCommandPlayer->EndBlur();
    if (!limeController)
        co_return;
    const Ref<LimeController> leaving = std::exchange(limeController, nullptr);
    co_await leaving->Hide(TimeFor(fade), token);
    leaving->GetNode().Destroy();
}

} // namespace k7n::Story
