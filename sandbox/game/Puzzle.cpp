/*
 * Gives a player a record for every active puzzle stage and notes which of its two unlock
 * conditions he has met. UnlockStages finds or adds the map and then the stage in it, asks
 * StageConditions about both conditions and makes room for the progress of the extra goals. It can
 * run again and again: records aren't doubled, and a condition once met stays met.
 */
#include "sandbox/game/Puzzle.h"

#include "sandbox/game/Characters.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Stamina.h"
#include "schema/master/PuzzleStages.h"

namespace k7n::sandbox {

namespace {

// Value1 says which kind of story is meant, and the other values are the parts of its key. For a
// main story, 2, 3 and 4 in Value2 to Value4 mean thread 2, chapter 3 and section 4. Card and
// event stories have no chapter in their key, so Value3 isn't read for them. A story without a
// record counts as unread, and so does an unknown kind.
bool HasRead(const GameInfoOutParam& state, const MstPuzzleStageUnlockCondition& c)
{
    const auto hasRead = [](const auto& section) { return section && section->HasRead; };
    switch (static_cast<StoryTypeCode>(c.Value1)) {
    case StoryTypeCode::Main:
        return hasRead(
            FindRecord(state.MainStoryInfos,
                       Key{&MainStoryInfo::MainStoryThreadNo, static_cast<MainStoryThreadNo>(c.Value2)},
                       Key{&MainStoryInfo::MainStoryChapterNo, static_cast<MainStoryChapterNo>(c.Value3)},
                       Key{&MainStoryInfo::MainStorySectionNo, static_cast<MainStorySectionNo>(c.Value4)}));
    case StoryTypeCode::Character:
        return hasRead(FindRecord(
            state.CharacterStoryInfos,
            Key{&CharacterStoryInfo::CharacterId, static_cast<CharacterId>(c.Value2)},
            Key{&CharacterStoryInfo::CharacterStoryChapterNo, static_cast<CharacterStoryChapterNo>(c.Value3)},
            Key{&CharacterStoryInfo::CharacterStorySectionNo,
                static_cast<CharacterStorySectionNo>(c.Value4)}));
    case StoryTypeCode::Card:
        return hasRead(
            FindRecord(state.CharacterCardStoryInfos,
                       Key{&CharacterCardStoryInfo::CharacterCardId, static_cast<CharacterCardId>(c.Value2)},
                       Key{&CharacterCardStoryInfo::CharacterCardStorySectionNo,
                           static_cast<CharacterCardStorySectionNo>(c.Value4)}));
    case StoryTypeCode::Event:
        return hasRead(FindRecord(
            state.EventStoryInfos, Key{&EventStoryInfo::EventId, static_cast<EventId>(c.Value2)},
            Key{&EventStoryInfo::EventStorySectionNo, static_cast<EventStorySectionNo>(c.Value4)}));
    }
    return false;
}

// Answers whether the player meets a condition of a stage. It holds references and no copies, so
// the call and the state have to outlive it, and it sees the records that UnlockStages adds in the
// meantime.
class StageConditions
{
public:
    StageConditions(const Call& call, const GameInfoOutParam& state) : call(call), state(state) {}

    bool IsMet(PuzzleStageUnlockConditionId id, const MstPuzzleStage& stage) const
    {
        const MstPuzzleStageUnlockCondition* c =
            call.master.MstPuzzleStageUnlockConditionTable().TryFindByPuzzleStageUnlockConditionId(id);
        // An id without a row in the table sets no condition, so that half of the lock is open. A
        // row with a code that isn't handled below keeps it shut.
        if (!c)
            return true;
        switch (c->PuzzleStageUnlockConditionCode) {
        case PuzzleStageUnlockConditionCode::Rank:
            return RankOf(*state.ParamInfo, call.master) >= c->Value1;
        case PuzzleStageUnlockConditionCode::NiceCount:
            return NiceCount(state, static_cast<CharacterId>(c->Value1)) >= c->Value2;
        case PuzzleStageUnlockConditionCode::StoryRead:
            return HasRead(state, *c);
        case PuzzleStageUnlockConditionCode::Music:
            return !!FindRecord(state.MusicInfos, Key{&MusicInfo::MusicId, static_cast<MusicId>(c->Value1)});
        case PuzzleStageUnlockConditionCode::ScoreRank:
            // This condition names map, stage, type and rank itself. The two below take the map
            // and the number from the stage that is to be unlocked, so their Value1 is the type
            // and their Value2 the rank.
            return HasRank(static_cast<PuzzleMapId>(c->Value1), c->Value2, c->Value3, c->Value4);
        case PuzzleStageUnlockConditionCode::AnotherSideScoreRank:
            return HasRank(stage.PuzzleMapId, Number(stage), c->Value1, c->Value2);
        // For stage 5 with the values 1 and 3, this asks whether stage 4 of the same map has at
        // least rank 3 in type 1.
        case PuzzleStageUnlockConditionCode::BeforeStageScoreRank:
            return HasRank(stage.PuzzleMapId, Number(stage) - 1, c->Value1, c->Value2);
        default:
            return false;
        }
    }

private:
    static std::uint32_t Number(const MstPuzzleStage& stage)
    {
        return static_cast<std::uint32_t>(stage.PuzzleStageNo);
    }

    // PuzzleInfo is dereferenced without a check, so it must exist before any condition is asked
    // for. A map or stage without a record counts as not met.
    bool HasRank(PuzzleMapId mapId, std::uint32_t stage, std::uint32_t side, std::uint32_t rank) const
    {
        const auto map =
            FindRecord(state.PuzzleInfo->PuzzleMapInfos, Key{&PuzzleMapInfo::PuzzleMapId, mapId});
        const auto info =
            map ? FindRecord(map->PuzzleStageInfos,
                             Key{&PuzzleStageInfo::PuzzleStageNo, static_cast<PuzzleStageNo>(stage)},
                             Key{&PuzzleStageInfo::PuzzleType, static_cast<PuzzleType>(side)})
                : nullptr;
        // The ranks are compared as numbers, so this relies on a better rank having a greater
        // value.
        return info && static_cast<std::uint32_t>(info->PuzzleScoreRank) >= rank;
    }

    const Call& call;
    const GameInfoOutParam& state;
};

/// As many counts as the extra goal has parts.
void FillProgress(const MemoryDatabase& master, PuzzleAchievementGroupId group,
                  engine::List<std::uint32_t>& counts)
{
    const int parts = master.MstPuzzleAchievementTable().FindByPuzzleAchievementGroupId(group).Count();
    // The list has to be there even if the goal has no parts, in which case the resize alone would
    // add nothing.
    if (counts.IsNull())
        counts.clear();
    // The list only grows. With 2 counts and 3 parts it gets a third; with 2 counts and 1 part it
    // keeps both, so no progress is cut off when the master data shrinks.
    counts.resize(std::max(counts.size(), static_cast<std::size_t>(parts)));
}

} // namespace

void UnlockStages(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    // This has to come before the loop, which adds to PuzzleInfo and whose conditions read it.
    if (!state.PuzzleInfo)
        state.PuzzleInfo = PuzzleInfo{};
    const StageConditions conditions(call, state);
    PuzzleInfo& puzzle = *state.PuzzleInfo;
    ForEachActive(call.master.MstPuzzleStageTable(), [&](const MstPuzzleStage& stage) {
        const auto map =
            FindOrAdd(puzzle.PuzzleMapInfos, Key{&PuzzleMapInfo::PuzzleMapId, stage.PuzzleMapId});
        const auto info =
            FindOrAdd(map->PuzzleStageInfos, Key{&PuzzleStageInfo::PuzzleStageNo, stage.PuzzleStageNo},
                      Key{&PuzzleStageInfo::PuzzleType, stage.PuzzleType});
        // The old value is kept by the or, so a stage stays open even if its condition is made
        // harder later.
        info->IsClearedUnlockConditionA |= conditions.IsMet(stage.PuzzleStageUnlockConditionIdA, stage);
        info->IsClearedUnlockConditionB |= conditions.IsMet(stage.PuzzleStageUnlockConditionIdB, stage);
        FillProgress(call.master, stage.PuzzleExtraNo1, info->PuzzleExtraNo1Progresses);
        FillProgress(call.master, stage.PuzzleExtraNo2, info->PuzzleExtraNo2Progresses);
        FillProgress(call.master, stage.PuzzleExtraNo3, info->PuzzleExtraNo3Progresses);
        FillProgress(call.master, stage.PuzzleExtraNo4, info->PuzzleExtraNo4Progresses);
        // A player who hasn't played yet is pointed to the first active stage in the table's
        // order. After that the map id is set, so later stages and later runs leave it alone.
        if (puzzle.LastPlayedPuzzleMapId == PuzzleMapId{}) {
            puzzle.LastPlayedPuzzleMapId = stage.PuzzleMapId;
            puzzle.LastPlayedPuzzleStageNo = stage.PuzzleStageNo;
            puzzle.LastPlayedPuzzleType = stage.PuzzleType;
        }
    });
}

const Feature PuzzleFeature{.catchUp = UnlockStages};

} // namespace k7n::sandbox
