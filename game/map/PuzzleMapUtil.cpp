/*
 * Answers which maps and stages exist and how far the player is with them, by joining the master
 * data with the player's records. Nearly every lookup allows for a missing row and falls back to a
 * plain answer such as false, null or Normal. The record queries go through Unlocked, which lets
 * only open stages pass. The two queries for what is new also write: they compare with what was
 * saved as already told and save the result, so asking changes the next answer.
 */
#include "game/map/PuzzleMapUtil.h"

#include "client/assets/FetchAhead.h"
#include "client/assets/LoadFiles.h"
#include "client/frame/AssetNames.h"
#include "client/frame/ColorUtil.h"
#include "client/frame/Feature.h"
#include "client/frame/TimeManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/MusicUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "engine/core/Log.h"
#include "engine/draw/Texture.h"
#include "engine/models/Puppet.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Music.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>
#include <array>

namespace k7n {

// Runs when the program starts, before any container asks for IPuzzleMapUtil; nothing refers to it
// by name.
static const Feature Maps([](engine::Container& container) {
    container.Register<PuzzleMapUtil, IPuzzleMapUtil>(engine::Lifetime::Single);
});

namespace {

/// The cast, in the order of their ids, by the names of their families.
constexpr std::array<std::string_view, 21> TerminalPuppets{
    "hiura",    "aoba",      "mitsui",   "otowa",   "amagi",  "akishima",  "hinata",
    "shiomi",   "hoshino",   "kitamura", "asagiri", "kagami", "tachibana", "morino",
    "hanamura", "tachikawa", "fumizuki", "sonoda",  "rinne",  "tomari",    "shirakawa"};

std::string Name(PuzzleMapId id, PuzzleStageNo no)
{
    return std::to_string(static_cast<std::uint32_t>(id)) + "-" +
           std::to_string(static_cast<std::uint32_t>(no));
}

bool IsBefore(const PuzzleStageInfo& a, const PuzzleStageInfo& b)
{
    // Goes by number first, then by side: both sides of stage 3 come before either side of stage
    // 4. Two records mean the same stage when neither is before the other.
    return std::pair(a.PuzzleStageNo, a.PuzzleType) < std::pair(b.PuzzleStageNo, b.PuzzleType);
}

} // namespace

// Fetching ahead

Task<> PuzzleMapUtil::LoadAllPuzzleMapPuppet(bool isShowLoading, CancellationToken token)
{
    std::vector<std::string> names;
    for (const MstCharacter& character : table->MstCharacterTable->All())
        names.push_back(GetTerminalPuppetName(character.CharacterId));
    return FetchAhead<engine::PuppetAsset>(std::move(names), isShowLoading, std::move(token));
}

Task<> PuzzleMapUtil::LoadAllPuzzleMapIcon(bool isShowLoading, CancellationToken token)
{
    std::vector<std::string> names;
    // Only open maps are listed, so icons of closed events are not loaded. The ids come from the
    // same table, which is why the lookup below needs no check for null.
    for (const auto& data : GetPuzzleMapDataList()) {
        const MstPuzzleMap& map = table->MstPuzzleMapTable->FindByPuzzleMapId(data->PuzzleMapId);
        // The default CharacterId marks the map of an event, whose icon has another name.
        names.push_back(map.CharacterId != CharacterId{}
                            ? Util::GetCharacterHighScoreIconFileName(map.CharacterId)
                            : Util::GetPuzzleMapEventIconFileName(map.EventId));
    }
    return LoadFiles<engine::Sprite>(
        std::move(names), isShowLoading ? LoadingSign::Overlay : LoadingSign::None, std::move(token));
}

// Maps

std::vector<Own<PuzzleMapData>> PuzzleMapUtil::GetPuzzleMapDataList()
{
    std::vector<Own<PuzzleMapData>> list;
    for (const MstPuzzleMap& map : table->MstPuzzleMapTable->All()) {
        // A character's map is always open. An event's needs a row in the event table, which is
        // checked first, so the status is only asked for known events.
        const bool isOpen =
            map.EventId == EventId{} || (table->MstEventTable->TryFindByEventId(map.EventId) &&
                                         eventUtil->GetEventStatus(map.EventId) == Event::EventStatus::Open);
        if (isOpen)
            list.push_back(GetPuzzleMapData(map.PuzzleMapId));
    }
    return list;
}

Own<PuzzleMapData> PuzzleMapUtil::GetPuzzleMapData(PuzzleMapId id)
{
    // Both sides of a stage share its number; the set merges them and sorts. Rows for 2, 1 and 1
    // give the list 1, 2.
    std::set<PuzzleStageNo> numbers;
    for (const MstPuzzleStage& stage : table->MstPuzzleStageTable->FindByPuzzleMapId(id))
        numbers.insert(stage.PuzzleStageNo);
    auto data = engine::New<PuzzleMapData>();
    data->PuzzleMapId = id;
    data->PuzzleStageNoList.assign(numbers.begin(), numbers.end());
    return data;
}

bool PuzzleMapUtil::HasAnyCharacterCardByCharacterId(CharacterId id)
{
    return std::ranges::any_of(cardUtil->GetOnlyReleaseDateCharacterCardInfos(), [&](const auto& info) {
        const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(info->CharacterCardId);
        // A card without a row in the master data is passed over and doesn't count as owned.
        return card && card->CharacterId == id;
    });
}

// Stages

const MstPuzzleStage* PuzzleMapUtil::FindStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType side) const
{
    return table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(id, no, side);
}

bool PuzzleMapUtil::IsHidden(PuzzleMapId id, PuzzleStageNo no, PuzzleType side)
{
    const MstPuzzleStage* stage = FindStage(id, no, side);
    // A stage that isn't in the master data counts as not hidden; IsCoinStage answers false for it
    // in the same way.
    return stage && stage->IsHidden;
}

bool PuzzleMapUtil::IsCoinStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType side)
{
    const MstPuzzleStage* stage = FindStage(id, no, side);
    return stage && stage->IsCoinStage;
}

bool PuzzleMapUtil::IsUnlockStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType side)
{
    // Without a record this passes null, which the overload below takes as locked.
    return IsUnlockStage(userData->UserPuzzleMapTable->GetPuzzleStageInfo(id, no, side).Get());
}

bool PuzzleMapUtil::IsUnlockStage(const PuzzleStageInfo* record)
{
    // Both conditions have to be met; one alone leaves the stage locked.
    return record && record->IsClearedUnlockConditionA && record->IsClearedUnlockConditionB;
}

bool PuzzleMapUtil::IsPlayableCoinStage()
{
    const auto& info = userData->UserPuzzleMapTable->PuzzleInfo;
    // False without any info, and still false at the very moment of the given time, as it must
    // have passed. The server's time counts, not the clock of the device.
    return info && info->NextCoinStagePlayableTime < TimeManager::GetActualServerTime();
}

const MstMusic* PuzzleMapUtil::MusicOf(PuzzleMapId id, PuzzleStageNo no) const
{
    // The way to the music leads over three tables, from stage to part to music. A gap at any step
    // ends in null and a warning, so callers have to check.
    const MstPuzzleStage* stage = FindStage(id, no, PuzzleType::A);
    const MstMusicPuzzleStage* part =
        stage ? table->MstMusicPuzzleStageTable->TryFindByMusicPuzzleStageId(stage->MusicPuzzleStageId)
              : nullptr;
    const MstMusic* music = part ? table->MstMusicTable->TryFindByMusicId(part->MusicId) : nullptr;
    if (!music)
        engine::LogWarning("side A of the stage " + Name(id, no) + " has no music");
    return music;
}

MusicType PuzzleMapUtil::GetStageMusicType(PuzzleMapId id, PuzzleStageNo no)
{
    const MstMusic* music = MusicOf(id, no);
    // A stage without music is treated like one with an ordinary song.
    return music ? music->MusicType : MusicType::Normal;
}

template <class F>
IPuzzleMapUtil::StageRecords PuzzleMapUtil::Unlocked(PuzzleMapId id, F isWanted)
{
    StageRecords found;
    if (const auto map = userData->UserPuzzleMapTable->GetPuzzleMapInfo(id)) {
        std::ranges::copy_if(map->PuzzleStageInfos, std::back_inserter(found), [&](const StageRecord& stage) {
            // The order matters: isWanted only sees records that exist and are open, so it may use
            // them without a check.
            return IsUnlockStage(stage.Get()) && isWanted(*stage);
        });
    }
    return found;
}

IPuzzleMapUtil::StageRecords PuzzleMapUtil::GetPuzzleStageInfosByPuzzleMapIdAndMusicId(PuzzleMapId id,
                                                                                       MusicId music)
{
    // The match is made over the master data, which link stage and music, and then carried to the
    // records by number.
    std::set<PuzzleStageNo> numbers;
    for (const MstPuzzleStage& stage : table->MstPuzzleStageTable->FindByPuzzleMapId(id)) {
        const auto* part =
            table->MstMusicPuzzleStageTable->TryFindByMusicPuzzleStageId(stage.MusicPuzzleStageId);
        if (part && part->MusicId == music)
            numbers.insert(stage.PuzzleStageNo);
    }
    // Only the number is compared, so if just one side of stage 3 has the music, open records of
    // both sides are found.
    StageRecords found =
        Unlocked(id, [&](const PuzzleStageInfo& stage) { return numbers.contains(stage.PuzzleStageNo); });
    // Nothing found is an error here, also when the stages exist but none of them is open yet.
    if (found.empty())
        throw std::invalid_argument(
            "PuzzleStageInfoの取得に失敗しました[MapId: " + std::to_string(static_cast<std::uint32_t>(id)) +
            "][MusicId: " + std::to_string(static_cast<std::uint32_t>(music)) + "]");
    return found;
}

// What is new

std::set<MusicId> PuzzleMapUtil::GetMusicIdsOfNewlyUnlockedPersonalSongs(PuzzleMapId id)
{
    UserPuzzleMapTable& records = *userData->UserPuzzleMapTable;
    // A copy, so the saved set stays as it is until it is written back below.
    std::set<MusicId> told = records.UnlockedPersonalSongMusicIds();
    std::set<MusicId> fresh;
    // Used as a loop over the open stages: the lambda always answers false, and the empty result
    // is dropped.
    Unlocked(id, [&](const PuzzleStageInfo& stage) {
        const MstMusic* music = MusicOf(id, stage.PuzzleStageNo);
        // The insert tells whether the song is new, and also keeps both sides of a stage from
        // counting twice. With 5 saved and open stages that have 5, 8 and 8, fresh becomes 8
        // alone.
        if (music && music->MusicType == MusicType::PersonalSong && told.insert(music->MusicId).second)
            fresh.insert(music->MusicId);
        return false;
    });
    // Saved only if something was added; from then on these songs are no longer reported as new.
    if (!fresh.empty())
        records.SetUnlockedPersonalSongMusicIds(told);
    return fresh;
}

IPuzzleMapUtil::StageRecords PuzzleMapUtil::GetStageInfosOfNewlyUnlockedCoinStage(PuzzleMapId id)
{
    UserPuzzleMapTable& records = *userData->UserPuzzleMapTable;
    StageRecords open = Unlocked(id, [&](const PuzzleStageInfo& stage) {
        return IsCoinStage(id, stage.PuzzleStageNo, stage.PuzzleType);
    });
    // Sorted before the comparison, so fresh comes out in stage order too.
    std::ranges::sort(open, [](const auto& a, const auto& b) { return IsBefore(*a, *b); });
    UserPuzzleMapTable::CoinStages told = records.UnlockedCoinStageInfos();
    // Makes an empty entry for a map that was never saved, so all its open coin stages count as
    // new. A reference into told: what is assigned to it is saved with it.
    auto& known = told[id];
    StageRecords fresh;
    std::ranges::copy_if(open, std::back_inserter(fresh), [&](const StageRecord& stage) {
        // Compared by number and side, not by object, and empty entries are skipped. With 2 saved
        // and 2 and 5 open on the same side, only 5 is new.
        return std::ranges::none_of(known, [&](const StageRecord& old) {
            return old && !IsBefore(*old, *stage) && !IsBefore(*stage, *old);
        });
    });
    if (!fresh.empty()) {
        // Takes the whole open list in place of the old one, and only after fresh was worked out
        // from the old.
        known = open;
        records.SetUnlockedCoinStageInfos(told);
    }
    return fresh;
}

// How a map looks

engine::Color PuzzleMapUtil::GetPuzzleStageCharacterColor(CharacterId id)
{
    return ColorUtil::GetCharacterStageColor(id);
}

std::string PuzzleMapUtil::GetPuzzleStageLiveClipName(CharacterId id)
{
    // An event's map has no character and so gets no clip name.
    return id == CharacterId{} ? "" : Util::ConvertFileName("puzzle_stage_m_{0}", id);
}

std::string PuzzleMapUtil::GetTerminalPuppetName(CharacterId id)
{
    // Ids count from 1 and the array from 0: id 1 gives "hiura_terminal", id 21
    // "shirakawa_terminal". Id 0 wraps round to the largest number, so the one test below turns
    // away both 0 and 22.
    const auto index = static_cast<std::size_t>(id) - 1;
    return index < TerminalPuppets.size() ? std::string(TerminalPuppets[index]) + "_terminal" : "";
}

} // namespace k7n
