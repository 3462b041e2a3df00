#pragma once

#include "client/frame/Mvp.h"
#include "engine/draw/Texture.h"
#include "engine/math/Math.h"
#include "schema/master/PuzzleStages.h"
#include "schema/messages/Player.h"
#include "schema/messages/Puzzle.h"

#include <string>
#include <vector>

namespace engine {
class Node;
}

namespace k7n::Puzzle {

enum class LoopFinishType : std::int32_t;

/// All that the result screen shows of a won play. It is filled once, when the game server has answered; the
/// calls lead on from there and stay good for as long as the puzzle's screen.
struct PuzzleResultAnimationInfo : engine::Object
{
    using Action = Delegate<void()>;
    using Cards = std::vector<engine::Shared<CharacterCardInfo>>;

    // The team in its order, the leader first, before and after.
    Cards OldCharacterCardInfos;
    Cards NewCharacterCardInfos;

    std::int32_t Score = 0;
    std::int32_t OldHighScore = 0;
    std::int32_t HighScore = 0;
    std::int32_t Combo = 0;
    PuzzleScoreRank Rank = PuzzleScoreRank::E;
    std::uint32_t OldRankExp = 0;
    std::uint32_t NewRankExp = 0;
    std::int32_t TotalCoin = 0; ///< Without those of achievements, which come later.
    std::int32_t EarnedCoin = 0;
    std::vector<std::uint32_t> OldNiceCounts; ///< Of the team's characters, the support card's last.
    std::vector<std::uint32_t> NewNiceCounts;

    Action PlayAgainAction;
    Action CheckPlayAgainAction; ///< Asks first.
    Action OkButtonAction;
    Delegate<void(engine::Node* parent, Action callback)> PuppetAnimationAction;
    Action PuppetAnimationSkipAction;
    Delegate<void(engine::Node* parent)> PuppetParentChangeAction;
    Delegate<void(Action closeCallback)> OpenAchievementSceneAnimationAction;
    Action OpenAchievementSceneAction;
    Delegate<bool()> CheckStaminaIsEnoughFunc;
    Delegate<bool()> CheckDateIsChangedFunc;
    Delegate<bool()> IsLoop; ///< The next play begins by itself.
    Delegate<void(LoopFinishType)> FinishLoopAction;

    engine::Color CharacterColor;
    engine::Shared<PuzzleRewardDropInfo> RewardDropInfo; ///< None when nothing was reported.
    engine::Shared<PuzzleRewardAchievementInfo> RewardAchievementInfo;
    std::string MusicTitle;
    std::string MusicSide;

    // The event that runs, if any.
    std::uint32_t OldEventItemCount = 0;
    std::uint32_t OldEventStaminaCount = 0;
    std::uint32_t NewEventItemCount = 0;
    std::uint32_t NewEventStaminaCount = 0;
    std::uint32_t EventItemTotalCount = 0;
    std::int32_t ItemCountForNextEventStory = 0;
    std::uint32_t EventBonus = 0; ///< In percent.
    Own<engine::Sprite> EventItemSprite;
    Own<engine::Sprite> EventStaminaSprite;

    // What was brought to the play.
    std::int32_t BoostStaminaCount = 1;
    bool LevelIsBoosted = false;
    bool ItemIsBoosted = false;
    bool CoinIsBoosted = false;
    const k7n::MstPuzzleStage* MstPuzzleStage = nullptr;
    bool IsCoinStage = false;
    bool IsEventPuzzle = false; ///< Played while an event runs.
    bool IsDebug = false;       ///< The game server knows nothing of it.
};

} // namespace k7n::Puzzle
