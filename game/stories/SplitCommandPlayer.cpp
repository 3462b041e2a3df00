#include "game/stories/SplitCommandPlayer.h"

#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"
#include "game/stories/CharaCommandPlayer.h"
#include "game/stories/StoryController.h"

namespace k7n::Story {

REGISTER_COMPONENT(SplitCommandPlayer, CommandPlayer, splitStage, newBgImage, characterParent)

Task<> SplitCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &SplitCommandPlayer::On, &SplitCommandPlayer::Off);
}

Task<> SplitCommandPlayer::On(const Split::On& on, CancellationToken token)
{
    constexpr int beforeItsPlace = -9;
    if (splitMode != SplitMode::None)
        co_await Off({}, token);
    splitMode = SplitMode::TwoWay;
    twoWaySplitCharacter = on.characters;
    newBgImage->SetSprite(StoryController::GetSprite(on.backgrounds));
    newBgImage->SetNativeSize();

    StoryEngine::K7NCharaCommandType::Show show;
    show.filename = show.systemName = twoWaySplitCharacter;
    show.pos = {0.17F, 0};
    co_await Story().charaCommandPlayer->PlayCommand(show, token);
    if (PuppetController* model = Story().puppetCommandPlayer->Find(twoWaySplitCharacter)) {
        model->GetNode().SetParent(characterParent);
        model->SetSortingLayer("UI");
        model->SetLayer(beforeItsPlace);
    }
    const float seconds = Story().GetStoryTime(twoWaySplitFadeTime);
    Story().puppetCommandPlayer->ChangeSplitMode(SplitMode::TwoWay, twoWaySplitCharacter, seconds);
    splitStage->SetActive(true);
    co_await SlideTwoWaySplit(true, seconds, token);
}

Task<> SplitCommandPlayer::Off(const Split::Off&, CancellationToken token)
{
    if (std::exchange(splitMode, SplitMode::None) == SplitMode::None)
        co_return;
    const float seconds = Story().GetStoryTime(twoWaySplitFadeTime);
    Story().puppetCommandPlayer->ChangeSplitMode(SplitMode::None, twoWaySplitCharacter, seconds);
    co_await SlideTwoWaySplit(false, seconds, token);
    splitStage->SetActive(false);
    newBgImage->SetSprite(Own<engine::Sprite>());
}

Task<> SplitCommandPlayer::SlideTwoWaySplit(bool isOn, float seconds, CancellationToken token)
{
    constexpr float away = -900;
    splitStage->SetAnchoredPosition({isOn ? away : 0, 0});
    return engine::Tweens::MoveX(splitStage, isOn ? 0 : away, seconds)
        .SetEase(engine::Ease::OutQuad)
        .Wait(token, true);
}

} // namespace k7n::Story
