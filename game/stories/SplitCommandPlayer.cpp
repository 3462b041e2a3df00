/*
 * Slides a second place with its own background and character in from the left and out again. On
 * prepares the picture and the character, has the puppet player make room and then slides the
 * stage in; Off reverses this. Between the two, splitMode tells that a split is up and
 * twoWaySplitCharacter who is in it, which Off needs for clearing up.
 */
#include "game/stories/SplitCommandPlayer.h"

#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"
#include "game/stories/CharaCommandPlayer.h"
#include "game/stories/StoryController.h"

namespace k7n::Story {

REGISTER_COMPONENT(SplitCommandPlayer, CommandPlayer, splitStage, newBgImage, characterParent)

void SplitCommandPlayer::Init()
{
    splitMode = SplitMode::None;
    // A slide still under way would go on moving the stage after the reset.
    engine::Tweens::Kill(splitStage);
    splitStage->SetActive(false);
    newBgImage->SetSprite(Own<engine::Sprite>());
}

Task<> SplitCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &SplitCommandPlayer::On, &SplitCommandPlayer::Off);
}

Task<> SplitCommandPlayer::On(const Split::On& on, CancellationToken token)
{
    // A split that is still up is closed first, while twoWaySplitCharacter names its own character
    // and the others can return to their places.
    if (splitMode != SplitMode::None)
        co_await Off({}, token);
    splitMode = SplitMode::TwoWay;
    twoWaySplitCharacter = on.characters;
    newBgImage->SetSprite(StoryController::GetSprite(on.backgrounds));
    newBgImage->SetNativeSize();

    // The character has to be there before the stage is shown and the others make room.
    co_await ShowCharacter(token);
    const float seconds = Story().GetStoryTime(twoWaySplitFadeTime);
    Story().puppetCommandPlayer->ChangeSplitMode(SplitMode::TwoWay, twoWaySplitCharacter, seconds);
    splitStage->SetActive(true);
    co_await SlideTwoWaySplit(true, seconds, token);
}

/// As a model, or as a picture with its feet on the lower edge.
Task<> SplitCommandPlayer::ShowCharacter(CancellationToken token)
{
    constexpr int beforeItsPlace = -9;
    constexpr float x = 0.17F;
    std::string pictureName = twoWaySplitCharacter;
    // RemoveHeader changes its argument, so it works on a copy; the commands need the full name,
    // and GetKyara the short one.
    const bool isPicture = CharaCommandPlayer::RemoveHeader(pictureName);
    StoryEngine::K7NCharaCommandType::Show show;
    show.filename = show.systemName = twoWaySplitCharacter;
    // Models get 0.5 added to their height in PuppetCommandPlayer::GetAdjustPos, so 0 means for
    // them what 0.5 means for a picture.
    show.pos = {x, isPicture ? 0.5F : 0};
    co_await Story().charaCommandPlayer->PlayCommand(show, token);
    if (isPicture) {
        Story().charaCommandPlayer->GetKyara(pictureName)->GetNode().SetParent(characterParent);
    } else if (PuppetController* model = Story().puppetCommandPlayer->Find(twoWaySplitCharacter)) {
        model->GetNode().SetParent(characterParent);
        model->SetSortingLayer("UI");
        model->SetLayer(beforeItsPlace);
    }
}

Task<> SplitCommandPlayer::Off(const Split::Off&, CancellationToken token)
{
    // Without a split there is nothing to undo, and a second Off ends here.
    if (std::exchange(splitMode, SplitMode::None) == SplitMode::None)
        co_return;
    const float seconds = Story().GetStoryTime(twoWaySplitFadeTime);
    // Not awaited: the others return while the stage slides out.
    Story().puppetCommandPlayer->ChangeSplitMode(SplitMode::None, twoWaySplitCharacter, seconds);
    co_await SlideTwoWaySplit(false, seconds, token);
    // Only a picture is left to close, since ChangeSplitMode has already sent a model away.
    if (std::string pictureName = twoWaySplitCharacter; CharaCommandPlayer::RemoveHeader(pictureName)) {
        StoryEngine::K7NCharaCommandType::Close close;
        close.systemName = twoWaySplitCharacter;
        co_await Story().charaCommandPlayer->PlayCommand(close, token);
    }
    splitStage->SetActive(false);
    newBgImage->SetSprite(Own<engine::Sprite>());
}

Task<> SplitCommandPlayer::SlideTwoWaySplit(bool isOn, float seconds, CancellationToken token)
{
    constexpr float away = -900;
    // The start is set outright, at -900 on the way in and 0 on the way out, wherever an earlier
    // slide left the stage.
    splitStage->SetAnchoredPosition({isOn ? away : 0, 0});
    return engine::Tweens::MoveX(splitStage, isOn ? 0 : away, seconds)
        .SetEase(engine::Ease::OutQuad)
        .Wait(token, true);
}

} // namespace k7n::Story
