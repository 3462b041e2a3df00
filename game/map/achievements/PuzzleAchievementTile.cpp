#include "game/map/achievements/PuzzleAchievementTile.h"

#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleAchievementTile, engine::Component, button, text, checkedObject, checkedGroup,
                   startScale)

void PuzzleAchievementTile::Show(std::string_view value, bool isCleared, Delegate<void()> onClick)
{
    GetNode().SetActive(true);
    text->SetText(value);
    checkedObject->SetActive(isCleared);
    button->OnClick.Set(std::move(onClick));
}

Task<> PuzzleAchievementTile::PlayClear()
{
    constexpr float Seconds = 0.2F;
    checkedObject->SetActive(true);
    checkedGroup->SetAlpha(0);
    checkedObject->SetScale(startScale);
    engine::Tweens::Fade(checkedGroup, 1, Seconds).SetEase(engine::Ease::Linear);
    AudioManager::Instance->PlaySE("local_se", "puzzle_result_achieve");
    co_await engine::Tweens::Scale(checkedObject, 1, Seconds)
        .SetEase(engine::Ease::Linear)
        .Wait(DestroyToken());
}

void PuzzleAchievementTile::Lock()
{
    button->OnClick.Clear();
}

} // namespace k7n::PuzzleMap
