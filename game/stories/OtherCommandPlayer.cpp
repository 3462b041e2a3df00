/*
 * Handles the commands that pause the script or empty the stage. PlayCommand offers its handlers
 * to Play; All and EndScript go on to ClearBehindCurtain, which covers the screen, clears chat,
 * characters and background through the other players of Story(), and uncovers it. CC clears chat
 * and characters in plain view. The curtain is active only while such a clearing runs.
 */
#include "game/stories/OtherCommandPlayer.h"

#include "engine/anim/Tween.h"
#include "engine/draw/Graphic.h"
#include "game/stories/CharaCommandPlayer.h"
#include "game/stories/ChatCommandPlayer.h"
#include "game/stories/ImageCommandPlayer.h"
#include "game/stories/StoryController.h"

namespace k7n::Story {

using engine::Color;

REGISTER_COMPONENT(OtherCommandPlayer, CommandPlayer, darkCurtain)

void OtherCommandPlayer::Init()
{
    darkCurtain->GetNode().SetActive(false);
}

Task<> OtherCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &OtherCommandPlayer::Wait, &OtherCommandPlayer::Touch,
                &OtherCommandPlayer::All, &OtherCommandPlayer::CC, &OtherCommandPlayer::EndScript);
}

Task<> OtherCommandPlayer::Wait(const Core::Wait& wait, CancellationToken token)
{
    // Delay takes milliseconds: a story time of 1.5 becomes 1500.
    return engine::Delay(static_cast<int>(Story().GetStoryTime(wait.time) * 1000), token);
}

void OtherCommandPlayer::Touch(const Core::Touch&)
{
    // An earlier touch is dropped first, so that it can't answer the wait that is requested here.
    Story().touched = false;
    Story().needWaitTouch = true;
}

Task<> OtherCommandPlayer::All(const K7N::All& all, CancellationToken token)
{
    if (all.type != "Off")
        co_return;
    // Any other name gives black, even "WHITE".
    const bool isWhite = all.colorName == "white" || all.colorName == "White";
    const Color color = isWhite ? Color{} : Color{0, 0, 0, 1};
    co_await ClearBehindCurtain(color, all.time, token);
}

Task<> OtherCommandPlayer::CC(const K7N::CC& cc, CancellationToken token)
{
    return cc.type == "Off" ? ClearChatAndCharacters(cc.time, token) : Task<>();
}

Task<> OtherCommandPlayer::EndScript(const K7N::EndScript& end, CancellationToken token)
{
    if (end.option == "Off") {
        constexpr float fade = 1;
        co_await ClearBehindCurtain({0, 0, 0, 1}, fade, token);
    }
    // Set whatever the option is, but with "Off" only once the stage has been cleared.
    Story().skipFlag = true;
}

Task<> OtherCommandPlayer::ClearChatAndCharacters(float seconds, CancellationToken token)
{
    co_await Story().chatCommandPlayer->UnshowChat(true);
    StoryEngine::K7NCharaCommandType::Close close;
    close.time = seconds;
    co_await Story().charaCommandPlayer->PlayCommand(close, token);
}

Task<> OtherCommandPlayer::ClearBehindCurtain(const Color& color, float seconds, CancellationToken token)
{
    darkCurtain->GetNode().SetActive(true);
    // Starts clear, so that the fade to 1 has something to cover.
    darkCurtain->SetColor(color.WithAlpha(0));
    co_await engine::Tweens::Fade(darkCurtain, 1, Story().IsSkipping() ? 0 : seconds).Wait(token);
    // Zero seconds are enough, as the curtain already hides everybody.
    co_await ClearChatAndCharacters(0, token);
    StoryEngine::K7NImageCommandType::Close background;
    background.imageType = "Background";
    co_await Story().imageCommandPlayer->PlayCommand(background, token);
    // The camera takes the colour of the curtain before it goes, so the empty stage looks the same
    // without it.
    ImageCommandPlayer::SetCameraBgColor(color);
    darkCurtain->GetNode().SetActive(false);
}

} // namespace k7n::Story
