#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Items.h"

namespace engine {
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n {
class AudioManager;
class GeneralRewardContentIcon;
class ITable;
class MainButton;
} // namespace k7n

namespace k7n::PuzzleMap {

/// One thing that a stage rewards: reached or not. A tap tells more.
class PuzzleAchievementTile : public engine::Component
{
    COMPONENT(PuzzleAchievementTile)

public:
    void Show(std::string_view text, bool isCleared, DirectRewardGroupId reward, Delegate<void()> onClick);
    /// It has been reached just now: the stamp falls, and the reward jumps.
    void PlayClear();
    void Lock();

private:
    Inject<ITable> table;
    Inject<AudioManager> audio;
    Ref<MainButton> button;
    Ref<engine::Label> text;
    Ref<GeneralRewardContentIcon> reward;
    Ref<engine::Node> checkedObject;
    Ref<engine::CanvasGroup> checkedGroup;
    engine::Vec2 startScale{1.5F, 1.5F};
};

} // namespace k7n::PuzzleMap
