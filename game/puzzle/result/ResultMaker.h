#pragma once

#include "client/frame/EventData.h"
#include "client/frame/packs/Plays.h"
#include "game/puzzle/result/PuzzleResultAnimationInfo.h"
#include "game/puzzle/rules/play/Play.h"
#include "schema/messages/Events.h"

namespace k7n {
class ICardUtil;
class ICharacterUtil;
class IEventUtil;
class ITable;
class IUserData;
} // namespace k7n

namespace k7n::Puzzle {

/// Gathers what a won play has brought: the player before and after it, the event that ran, and what the game
/// server has answered.
class ResultMaker final : public engine::Object
{
public:
    /// Before the server is told. `stage` is none for a play of no puzzle map.
    void Begin(Play& play, const MstPuzzleStage* stage, bool isTutorialDone);
    void TakeAnswer(const PuzzleClearOutParam& answer);
    /// The pictures of all that was won.
    Task<> LoadRewardSprites(CancellationToken token);
    /// All but the calls by which the player goes on.
    Task<Own<PuzzleResultAnimationInfo>> MakeResult(const PuzzleSceneDataPack& pack, int oldHighScore);

    int MaxCombo() const { return maxCombo; }

    // None when the server wasn't told.
    engine::Shared<PuzzleStageInfo> ResultPuzzleStageInfo;
    engine::Shared<k7n::PuzzleRewardAchievementInfo> PuzzleRewardAchievementInfo;
    engine::Shared<k7n::PuzzleRewardDropInfo> PuzzleRewardDropInfo;

private:
    /// What a play changes, at one moment.
    struct PlayerState
    {
        PuzzleResultAnimationInfo::Cards cards;
        std::uint32_t rankExp = 0;
        std::uint32_t coins = 0;
        std::vector<std::uint32_t> niceCounts;
        EventInfo event;
    };
    PlayerState StateOfPlayer(bool isTutorialDone) const;
    std::uint32_t GetObtainedCoinCountFromPuzzleRewardAchievementInfo() const;
    void TellStage(PuzzleResultAnimationInfo& info) const;
    Task<> TellEvent(PuzzleResultAnimationInfo& info, const EventInfo& now) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICardUtil> cardUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<IEventUtil> eventUtil;

    Ref<Play> play;
    const MstPuzzleStage* stage = nullptr;
    Own<Event::EventData> event; ///< That runs when the play ends; it may be over before its result is seen.
    PlayerState before;
    int maxCombo = 0;
};

} // namespace k7n::Puzzle
