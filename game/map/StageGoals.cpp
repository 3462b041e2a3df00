/*
 * Turns table rows into what a stage asks for: the sentence for an unlock condition, and the goals
 * with their rewards. GetPuzzleStageUnlockCondition chooses a data type by the row's code, and
 * ConditionReader::Make creates it and has the matching Read fill it. GetPuzzleAchievementData
 * measures a player's record against the borders for score, combo and extra goals. Its results and
 * reward groups lie in separate lists where the same index belongs together, so both must always
 * grow as a pair.
 */
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/MusicUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "engine/core/Log.h"
#include "game/map/PuzzleMapUtil.h"
#include "schema/ITable.h"
#include "schema/files/Stage.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Stories.h"

#include <algorithm>

// What a stage asks for: before it opens, and for its rewards.

namespace k7n {

namespace {

// The cast lets enum ids through as well, which std::to_string doesn't take when they are scoped.
// Values are cut to 32 unsigned bits.
std::string Number(auto value)
{
    return std::to_string(static_cast<std::uint32_t>(value));
}

/// Reads what a condition's values mean, and says it in words.
struct ConditionReader
{
    // The reader holds references only, so it must not outlive the row, the table and the
    // services. GetPuzzleStageUnlockCondition keeps it just for its own call.
    const MstPuzzleStageUnlockCondition& row;
    const ITable& table;
    ITextUtil& textUtil;
    IMusicUtil& musicUtil;
    ICardUtil& cardUtil;
    // The stage that has the condition.
    PuzzleMapId mapId;
    PuzzleStageNo stageNo;

    // T picks the Read overload at compile time. A new kind of condition therefore needs its own
    // Read here and its own case in GetPuzzleStageUnlockCondition.
    template <class T>
    Own<PuzzleStageUnlockConditionData> Make() const
    {
        auto data = engine::New<T>();
        data->PuzzleStageUnlockConditionId = row.PuzzleStageUnlockConditionId;
        Read(*data);
        return data;
    }

private:
    // Puts the values in place of {0}, {1} and so on, in the order given: "{0} of {1}" with A and
    // B becomes "A of B". A value without a place in the text has no effect, and a place without a
    // value stays as it stands.
    std::string Fill(int textId, std::initializer_list<std::string> values) const
    {
        std::string text = textUtil.GetText(textId);
        int index = 0;
        for (const std::string& value : values)
            text = Util::ReplaceAll(text, "{" + std::to_string(index++) + "}", value);
        return text;
    }
    // Null comes from StageBefore when there is no lower stage. Music id 1 then supplies the name,
    // so that the sentence has no hole.
    std::string MusicNameOf(const MstPuzzleStage* stage) const
    {
        return musicUtil.GetMusicDisplayName(stage ? stage->MusicPuzzleStageId : MusicPuzzleStageId{1}).first;
    }

    // What Value1 to Value4 mean changes with the kind of condition, so each Read casts them in
    // its own way. Here they name another stage by map, number and type, and the rank needed on
    // it.
    void Read(ScoreRankUnlockConditionData& data) const
    {
        data.PuzzleMapId = static_cast<PuzzleMapId>(row.Value1);
        data.PuzzleStageNo = static_cast<PuzzleStageNo>(row.Value2);
        data.PuzzleType = static_cast<PuzzleType>(row.Value3);
        data.PuzzleScoreRank = static_cast<PuzzleScoreRank>(row.Value4);
        const auto& stage = table.MstPuzzleStageTable->FindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
            data.PuzzleMapId, data.PuzzleStageNo, data.PuzzleType);
        data.ConditionText =
            Fill(20400111, {MusicNameOf(&stage), EnumText(data.PuzzleType), EnumText(data.PuzzleScoreRank)});
    }
    // The ids are stored under general names, since their meaning depends on the story type.
    // StoryText reads the same values from the row again and casts them to the fitting ids.
    void Read(StoryReadUnlockConditionData& data) const
    {
        data.StoryTypeCode = static_cast<StoryTypeCode>(row.Value1);
        data.StoryTargetBaseId = static_cast<StoryTargetBaseId>(row.Value2);
        data.StoryTargetChapterId = static_cast<StoryTargetChapterId>(row.Value3);
        data.StoryTargetSectionNo = static_cast<StoryTargetSectionNo>(row.Value4);
        data.ConditionText = StoryText(data.StoryTypeCode);
    }
    void Read(MusicUnlockConditionData& data) const
    {
        data.MusicId = static_cast<MusicId>(row.Value1);
        data.ConditionText = textUtil.GetText(20400112);
    }
    void Read(RankUnlockConditionData& data) const
    {
        data.UserRank = row.Value1;
        data.ConditionText = Fill(20400113, {Number(row.Value1)});
    }
    void Read(NiceCountUnlockConditionData& data) const
    {
        data.CharacterId = static_cast<CharacterId>(row.Value1);
        data.NiceCount = row.Value2;
        const auto& character = table.MstCharacterTable->FindByCharacterId(data.CharacterId);
        data.ConditionText = Fill(20400114, {character.CharacterNameJpn, Number(row.Value2)});
    }
    void Read(AnotherSideScoreRankUnlockConditionData& data) const
    {
        data.PuzzleType = static_cast<PuzzleType>(row.Value1);
        data.PuzzleScoreRank = static_cast<PuzzleScoreRank>(row.Value2);
        data.ConditionText = Fill(20400115, {EnumText(data.PuzzleType), EnumText(data.PuzzleScoreRank)});
    }
    // The row gives only a side and a rank. The stage itself is found from mapId and stageNo, so
    // the same row can serve many stages.
    void Read(BeforeStageScoreRankUnlockConditionData& data) const
    {
        data.PuzzleType = static_cast<PuzzleType>(row.Value1);
        data.PuzzleScoreRank = static_cast<PuzzleScoreRank>(row.Value2);
        data.ConditionText = Fill(20400118, {MusicNameOf(StageBefore(data.PuzzleType)),
                                             EnumText(data.PuzzleType), EnumText(data.PuzzleScoreRank)});
    }

    /// The next lower number of the map, for numbers may have gaps.
    const MstPuzzleStage* StageBefore(PuzzleType side) const
    {
        // Keeps the highest number below stageNo on the given side, whatever the order of the
        // rows. With stages 1, 2 and 5, stage 5 gets 2, and stage 1 gets null.
        const MstPuzzleStage* before = nullptr;
        for (const MstPuzzleStage& stage : table.MstPuzzleStageTable->FindByPuzzleMapId(mapId)) {
            if (stage.PuzzleStageNo < stageNo && stage.PuzzleType == side &&
                (!before || before->PuzzleStageNo < stage.PuzzleStageNo))
                before = &stage;
        }
        return before;
    }

    std::string StoryText(StoryTypeCode type) const
    {
        const std::string section = Number(row.Value4);
        // Main stories take the thread from Value2 and the chapter from Value3, and character
        // stories take the character and the chapter likewise. Cards and events have their id in
        // Value3, and Value2 isn't used for their text. Value4 is the section for all of them.
        switch (type) {
        case StoryTypeCode::Main: {
            const auto thread = static_cast<MainStoryThreadNo>(row.Value2);
            const auto& chapter =
                table.MstMainStoryChapterTable->FindByMainStoryThreadNoAndMainStoryChapterNo(
                    thread, static_cast<MainStoryChapterNo>(row.Value3));
            return Fill(20400107, {table.MstMainStoryTable->FindByMainStoryThreadNo(thread).TitleName,
                                   chapter.TitleName, section});
        }
        case StoryTypeCode::Character: {
            const auto id = static_cast<CharacterId>(row.Value2);
            const auto& chapter = table.MstCharacterStoryTable->FindByCharacterIdAndCharacterStoryChapterNo(
                id, static_cast<CharacterStoryChapterNo>(row.Value3));
            return Fill(20400108, {chapter.TitleName,
                                   table.MstCharacterTable->FindByCharacterId(id).CharacterNameJpn, section});
        }
        case StoryTypeCode::Card:
            return Fill(20400109,
                        {cardUtil.GetCardFullName(static_cast<CharacterCardId>(row.Value3)), section});
        case StoryTypeCode::Event:
            return Fill(
                20400110,
                {table.MstEventTable->FindByEventId(static_cast<EventId>(row.Value3)).EventTitle, section});
        }
        // A type without a case ends here. Its text is empty, and the details panel leaves such a
        // condition out.
        return {};
    }
};

} // namespace

Own<PuzzleStageUnlockConditionData>
PuzzleMapUtil::GetPuzzleStageUnlockCondition(PuzzleStageUnlockConditionId id, PuzzleMapId currentPuzzleMapId,
                                             PuzzleStageNo currentPuzzleStageNo)
{
    // An id without a row means that there is no condition and gives null silently. A row with an
    // unknown code gives null too, but with a warning, since that is an error in the tables.
    const auto* row = table->MstPuzzleStageUnlockConditionTable->TryFindByPuzzleStageUnlockConditionId(id);
    if (!row)
        return {};
    const ConditionReader reader{
        *row, *table, *textUtil, *musicUtil, *cardUtil, currentPuzzleMapId, currentPuzzleStageNo};
    using Code = PuzzleStageUnlockConditionCode;
    switch (row->PuzzleStageUnlockConditionCode) {
    case Code::ScoreRank:
        return reader.Make<ScoreRankUnlockConditionData>();
    case Code::StoryRead:
        return reader.Make<StoryReadUnlockConditionData>();
    case Code::Music:
        return reader.Make<MusicUnlockConditionData>();
    case Code::Rank:
        return reader.Make<RankUnlockConditionData>();
    case Code::NiceCount:
        return reader.Make<NiceCountUnlockConditionData>();
    case Code::AnotherSideScoreRank:
        return reader.Make<AnotherSideScoreRankUnlockConditionData>();
    case Code::BeforeStageScoreRank:
        return reader.Make<BeforeStageScoreRankUnlockConditionData>();
    default:
        engine::LogWarning("マスタエラー\n想定外のPuzzleStageUnlockConditionCodeです:" +
                           EnumText(row->PuzzleStageUnlockConditionCode));
        return {};
    }
}

// What a stage gives rewards for

Own<PuzzleAchievementData> PuzzleMapUtil::GetPuzzleAchievementData(const PuzzleStageData& stage)
{
    // The other overload accepts null, so a stage without a record needs no case of its own here.
    const auto record = userData->UserPuzzleMapTable->GetPuzzleStageInfo(
        stage.PuzzleMapId, stage.PuzzleStageNo, stage.PuzzleType);
    return GetPuzzleAchievementData(stage, record.Get());
}

Own<PuzzleAchievementData> PuzzleMapUtil::GetPuzzleAchievementData(const PuzzleStageData& stage,
                                                                   const PuzzleStageInfo* record)
{
    auto data = engine::New<PuzzleAchievementData>();
    const MstPuzzleStage* row = FindStage(stage.PuzzleMapId, stage.PuzzleStageNo, stage.PuzzleType);
    // A stage without a row gives data with empty lists, not null.
    if (!row)
        return data;
    // Stands in for a missing record, so that score ranks and combo borders are still listed,
    // measured against default values. It is const because all calls share it.
    static const PuzzleStageInfo never;
    const PuzzleStageInfo& result = record ? *record : never;

    // The borders of the other ranks are derived from that of SS. If the file has none, best is
    // null and each rank is listed as not reached.
    const std::int32_t* best =
        stage.StageInfo ? stage.StageInfo->scoreInfo.scoreRank.Find("ssRank") : nullptr;
    if (!best)
        engine::LogWarning("a stage's file doesn't tell the score of its best rank");
    // SS is compared in whole 64-bit numbers, so its border is exact. The lower ranks compare
    // floats: with 600000 as best, B needs 600000 * 0.5 = 300000, and 299999 isn't enough.
    const auto addRank = [&](PuzzleScoreRank rank, float part, DirectRewardGroupId reward) {
        const bool isReached =
            best && (rank == PuzzleScoreRank::SS
                         ? std::int64_t{result.HighScore} >= *best
                         : static_cast<float>(*best) * part <= static_cast<float>(result.HighScore));
        data->HighScoreClearList.emplace_back(isReached, rank);
        data->HighScoreDirectRewardGroupIdList.push_back(reward);
    };
    // The parts are sixths, rounded to three places: D is 1/6, or 0.167, and S is 5/6, or 0.833.
    // The order of the calls is the order of the list. The 1 for SS isn't used in the comparison.
    addRank(PuzzleScoreRank::D, 0.167F, row->RewardScoreRankD);
    addRank(PuzzleScoreRank::C, 0.333F, row->RewardScoreRankC);
    addRank(PuzzleScoreRank::B, 0.5F, row->RewardScoreRankB);
    addRank(PuzzleScoreRank::A, 0.667F, row->RewardScoreRankA);
    addRank(PuzzleScoreRank::S, 0.833F, row->RewardScoreRankS);
    addRank(PuzzleScoreRank::SS, 1, row->RewardScoreRankSS);

    // Meeting the border is enough: with a border of 100, a MaxCombo of 100 is clear and 99 is
    // not.
    const auto addCombo = [&](std::uint32_t border, DirectRewardGroupId reward) {
        data->ComboRankClearList.emplace_back(result.MaxCombo >= border, border);
        data->ComboRankDirectRewardGroupIdList.push_back(reward);
    };
    addCombo(row->ComboBorderValue1, row->RewardComboBorderValue1);
    addCombo(row->ComboBorderValue2, row->RewardComboBorderValue2);
    addCombo(row->ComboBorderValue3, row->RewardComboBorderValue3);

    // An extra goal without a result is skipped together with its reward, which keeps the two
    // lists in step. An index therefore doesn't tell which of the four extras it was: if the first
    // is missing, the second stands at 0. The group id in the data does tell.
    const auto addExtra = [&](PuzzleAchievementGroupId group, const engine::List<std::uint32_t>& counts,
                              DirectRewardGroupId reward) {
        if (auto extra = GetPuzzlePlayAchievement(group, counts)) {
            data->ExtraAchivementClearList.push_back(std::move(*extra));
            data->PlayAchivementDirectRewardGroupIdList.push_back(reward);
        }
    };
    addExtra(row->PuzzleExtraNo1, result.PuzzleExtraNo1Progresses, row->RewardPuzzleExtraNo1);
    addExtra(row->PuzzleExtraNo2, result.PuzzleExtraNo2Progresses, row->RewardPuzzleExtraNo2);
    addExtra(row->PuzzleExtraNo3, result.PuzzleExtraNo3Progresses, row->RewardPuzzleExtraNo3);
    addExtra(row->PuzzleExtraNo4, result.PuzzleExtraNo4Progresses, row->RewardPuzzleExtraNo4);
    return data;
}

std::optional<ExtraAchivementClearData>
PuzzleMapUtil::GetPuzzlePlayAchievement(PuzzleAchievementGroupId id, std::span<const std::uint32_t> counts)
{
    const auto* group = table->MstPuzzleAchievementGroupTable->TryFindByPuzzleAchievementGroupId(id);
    if (!group)
        return {};
    const auto goals = table->MstPuzzleAchievementTable->FindByPuzzleAchievementGroupId(id);
    // Counts and goals are matched by position alone, so their numbers must agree before the loop
    // below uses one index for both. Otherwise the whole group is left out.
    if (static_cast<std::size_t>(goals.Count()) != counts.size()) {
        engine::LogWarning("マスタエラー");
        return {};
    }
    // IsClear starts as true and one unmet goal is enough to turn it off for the group. Both texts
    // start from the same description and differ only in how the counts are marked.
    ExtraAchivementClearData data{.IsClear = true,
                                  .PlayAchivementDetails = group->Description,
                                  .PlayAchivementDetailsHighlightRequireCount = group->Description,
                                  .PuzzleAchievementGroupId = id};
    for (std::size_t i = 0; i < counts.size(); ++i) {
        const MstPuzzleAchievement& goal = goals[static_cast<int>(i)];
        // The place is named by the goal's sequence number, not by i. For sequence number 1 and a
        // required count of 50, {1} becomes 50 in the plain text, and 50 in the green material in
        // the other.
        const std::string place = "{" + Number(goal.PuzzleAchievementSequenceNo) + "}";
        const std::string count = Util::GroupDigits(goal.ClearRequireCount);
        data.IsClear = data.IsClear && counts[i] >= goal.ClearRequireCount;
        data.PlayAchivementDetails = Util::ReplaceAll(data.PlayAchivementDetails, place, count);
        data.PlayAchivementDetailsHighlightRequireCount =
            Util::ReplaceAll(data.PlayAchivementDetailsHighlightRequireCount, place,
                             "<material=Materials/NotoSansJP-Medium_Green>" + count + "</material>");
    }
    return data;
}

} // namespace k7n
