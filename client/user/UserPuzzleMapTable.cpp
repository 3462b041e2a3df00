/*
 * Holds the player's puzzle records as one tree of maps and stages, and beside it the stage chosen
 * on each map. The lookups walk that tree: stage searches go through GetPuzzleStageInfoList, which
 * in turn asks GetPuzzleMapInfo. They dereference entries unchecked, so records must enter through
 * SetInfos or UpdateInfos, which strip null entries. The lists of announced songs and coin stages
 * live in the Util store instead, and are read and written there on each call.
 */
#include "client/user/UserPuzzleMapTable.h"

#include "client/frame/UtilStore.h"
#include "schema/messages/PuzzleRecords.h"

#include <algorithm>

namespace k7n {
namespace {

constexpr std::string_view PersonalSongsKey = "unlocked_personal_song_music_ids";
constexpr std::string_view CoinStagesKey = "unlocked_coin_stage_infos";

void WarnOfMissingStage()
{
    engine::LogWarning("該当なステージデータがありません。");
}

void RemoveGaps(PuzzleInfo& info)
{
    // Null maps must go first, because the loop dereferences the ones that remain. This changes
    // the caller's object, not a copy.
    std::erase(info.PuzzleMapInfos, nullptr);
    for (const auto& map : info.PuzzleMapInfos)
        std::erase(map->PuzzleStageInfos, nullptr);
}

} // namespace

UserPuzzleMapTable::UserPuzzleMapTable() = default;
UserPuzzleMapTable::~UserPuzzleMapTable() = default;

PuzzleMapId UserPuzzleMapTable::LastPlayedPuzzleMapId() const
{
    return PuzzleInfo ? PuzzleInfo->LastPlayedPuzzleMapId : PuzzleMapId{};
}
PuzzleStageNo UserPuzzleMapTable::LastPlayedPuzzleStageNo() const
{
    return PuzzleInfo ? PuzzleInfo->LastPlayedPuzzleStageNo : PuzzleStageNo{};
}
PuzzleType UserPuzzleMapTable::LastPlayedPuzzleType() const
{
    return PuzzleInfo ? PuzzleInfo->LastPlayedPuzzleType : PuzzleType{};
}

void UserPuzzleMapTable::SetInfos(const engine::Shared<k7n::PuzzleInfo>& info)
{
    if (!info)
        return;
    // An empty PuzzleInfo marks the first call, so this must run before UpdateInfos fills it.
    // Later calls leave the choice alone.
    if (!PuzzleInfo) {
        LastSelectPuzzleMapId = info->LastPlayedPuzzleMapId;
        UpdateLastPlayedPuzzleStage(info->LastPlayedPuzzleMapId, info->LastPlayedPuzzleStageNo,
                                    info->LastPlayedPuzzleType);
    }
    UpdateInfos(info);
}

void UserPuzzleMapTable::UpdateInfos(const engine::Shared<k7n::PuzzleInfo>& info)
{
    if (!info)
        return;
    RemoveGaps(*info);
    PuzzleInfo = info;
}

void UserPuzzleMapTable::ReplacePuzzleStageInfo(PuzzleMapId id, const Stage& info)
{
    const auto map = GetPuzzleMapInfo(id);
    if (!map || !info)
        return WarnOfMissingStage();
    auto& stages = map->PuzzleStageInfos;
    // Number and type together name a side. Comparing the number alone could overwrite another
    // side of the same stage.
    const auto old = std::find_if(stages.begin(), stages.end(), [&](const Stage& stage) {
        return stage->PuzzleStageNo == info->PuzzleStageNo && stage->PuzzleType == info->PuzzleType;
    });
    // A record without a predecessor is not added, only warned of.
    if (old == stages.end())
        return WarnOfMissingStage();
    *old = info;
}

void UserPuzzleMapTable::Forget()
{
    // Also makes the next SetInfos count as the first again, so the next player's last stage
    // becomes the chosen one. The announced lists in the store are untouched.
    PuzzleInfo = nullptr;
    LastSelectPuzzleMapId = {};
    lastSelectStageStatus = {};
}

// What the player chose

void UserPuzzleMapTable::UpdateLastPlayedPuzzleStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType type)
{
    lastSelectStageStatus[id] = {no, type};
}

void UserPuzzleMapTable::UpdateLastPlayedPuzzleStageNo(PuzzleMapId id, PuzzleStageNo no)
{
    // Keeps the chosen side: from stage 3 on some side, choosing number 5 gives stage 5 on the
    // same side, without a check that the records have it.
    if (StageStatus* chosen = lastSelectStageStatus.Find(id)) {
        chosen->first = no;
        return;
    }
    // With no earlier choice the type has to come from the records, and the first side listed for
    // the stage gives it.
    const Stages sides = GetPuzzleStageInfoList(id, no);
    if (sides.empty())
        return WarnOfMissingStage();
    UpdateLastPlayedPuzzleStage(id, no, sides.front()->PuzzleType);
}

void UserPuzzleMapTable::UpdateLastPlayedPuzzleStageType(PuzzleMapId id, PuzzleType type)
{
    if (StageStatus* chosen = lastSelectStageStatus.Find(id)) {
        chosen->second = type;
        return;
    }
    // The counterpart for the type: the missing number comes from the first stage listed on the
    // map.
    const auto map = GetPuzzleMapInfo(id);
    if (!map || map->PuzzleStageInfos.empty())
        return WarnOfMissingStage();
    UpdateLastPlayedPuzzleStage(id, map->PuzzleStageInfos.front()->PuzzleStageNo, type);
}

UserPuzzleMapTable::StageStatus UserPuzzleMapTable::GetLastSelectStageStatus(PuzzleMapId id) const
{
    const StageStatus* chosen = lastSelectStageStatus.Find(id);
    return chosen ? *chosen : StageStatus();
}

// The player's records

engine::Shared<PuzzleMapInfo> UserPuzzleMapTable::GetPuzzleMapInfo(PuzzleMapId id) const
{
    if (!PuzzleInfo) {
        engine::LogWarning("該当なマップデータがありません。");
        return nullptr;
    }
    const auto& maps = PuzzleInfo->PuzzleMapInfos;
    const auto found =
        std::find_if(maps.begin(), maps.end(), [id](const auto& map) { return map->PuzzleMapId == id; });
    // A missing map gives null without a warning; the one above is for having no records at all.
    return found == maps.end() ? nullptr : *found;
}

UserPuzzleMapTable::Stages UserPuzzleMapTable::GetPuzzleStageInfoList(PuzzleMapId id, PuzzleStageNo no) const
{
    const auto map = GetPuzzleMapInfo(id);
    if (!map) {
        WarnOfMissingStage();
        // A missing map gives a null list, while a known map without this stage gives an empty
        // one.
        return nullptr;
    }
    Stages sides = std::vector<Stage>();
    for (const Stage& stage : map->PuzzleStageInfos)
        if (stage->PuzzleStageNo == no)
            sides.push_back(stage);
    return sides;
}

UserPuzzleMapTable::Stage UserPuzzleMapTable::GetPuzzleStageInfo(PuzzleMapId id, PuzzleStageNo no,
                                                                 PuzzleType type) const
{
    for (const Stage& stage : GetPuzzleStageInfoList(id, no))
        if (stage->PuzzleType == type)
            return stage;
    return nullptr;
}

// What was announced

std::set<MusicId> UserPuzzleMapTable::UnlockedPersonalSongMusicIds() const
{
    const auto ids = Util::LoadList<MusicId>(PersonalSongsKey);
    // The store keeps a list; turning it into a set drops duplicates and sorts the ids.
    return {ids.begin(), ids.end()};
}

void UserPuzzleMapTable::SetUnlockedPersonalSongMusicIds(const std::set<MusicId>& value)
{
    Util::SaveList(PersonalSongsKey, engine::List<MusicId>(value.begin(), value.end()));
    Util::Save();
}

UserPuzzleMapTable::CoinStages UserPuzzleMapTable::UnlockedCoinStageInfos() const
{
    return Util::LoadDict<PuzzleMapId, Stages>(CoinStagesKey);
}

void UserPuzzleMapTable::SetUnlockedCoinStageInfos(const CoinStages& value)
{
    Util::SaveDict(CoinStagesKey, value);
    Util::Save();
}

} // namespace k7n
