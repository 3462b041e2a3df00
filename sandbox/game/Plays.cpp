#include "sandbox/game/Plays.h"

#include "rules/CardRules.h"
#include "rules/EventBonus.h"
#include "sandbox/game/Costs.h"
#include "sandbox/game/Events.h"
#include "sandbox/game/Luck.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Puzzle.h"
#include "sandbox/game/Rewards.h"
#include "sandbox/game/Stamina.h"
#include "sandbox/game/Stories.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/master/Music.h"
#include "schema/master/Pieces.h"
#include "schema/master/PuzzleRewards.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Stories.h"
#include "schema/master/System.h"

#include <array>
#include <set>

namespace k7n::sandbox {

namespace {

template <class T>
std::uint32_t Number(T value)
{
    return static_cast<std::uint32_t>(value);
}

// The stage.

/// Its costs and rewards as they are now: a campaign may put others in their place.
MstPuzzleStage StageNow(const Call& call, PuzzleMapId map, PuzzleStageNo number, PuzzleType side)
{
    const MstPuzzleStage* found =
        call.master.MstPuzzleStageTable().TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(map, number,
                                                                                            side);
    if (!found || !found->IsActive)
        throw Refusal(ErrorStatusCode::MasterDataNotFound, "there is no such stage");
    MstPuzzleStage stage = *found;
    for (const MstPuzzleStageCampaign& row :
         call.master.MstPuzzleStageCampaignTable().FindByPuzzleMapId(map)) {
        const MstCampaign* campaign = call.master.MstCampaignTable().TryFindByCampaignId(row.CampaignId);
        if (row.PuzzleStageNo != number || row.PuzzleType != side || !campaign ||
            !IsRunning(*campaign, call.now))
            continue;
        stage.ConsumeStamina = row.ConsumeStamina;
        stage.ConsumeEventStamina = row.ConsumeEventStamina;
        stage.ClearRewardRankExp = row.ClearRewardRankExp;
        stage.ClearRewardZembri = row.ClearRewardZembri;
        stage.ClearRewardCoin = row.ClearRewardCoin;
        stage.ClearRewardCardLevelExp = row.ClearRewardCardLevelExp;
        stage.ClearRewardNice = row.ClearRewardNice;
        stage.LotteryCountSS = row.LotteryCountSS;
        stage.LotteryCountS = row.LotteryCountS;
        stage.LotteryCountA = row.LotteryCountA;
        stage.LotteryCountB = row.LotteryCountB;
        stage.LotteryCountC = row.LotteryCountC;
        stage.LotteryCountD = row.LotteryCountD;
        stage.LotteryCountE = row.LotteryCountE;
    }
    return stage;
}

engine::Shared<PuzzleStageInfo> RecordOf(const Player& player, const MstPuzzleStage& stage)
{
    const auto map = FindRecord(player.state.PuzzleInfo->PuzzleMapInfos,
                                Key{&PuzzleMapInfo::PuzzleMapId, stage.PuzzleMapId});
    const auto record =
        map ? FindRecord(map->PuzzleStageInfos, Key{&PuzzleStageInfo::PuzzleStageNo, stage.PuzzleStageNo},
                         Key{&PuzzleStageInfo::PuzzleType, stage.PuzzleType})
            : nullptr;
    if (!record || !record->IsClearedUnlockConditionA || !record->IsClearedUnlockConditionB)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "that stage isn't open");
    return record;
}

template <class T>
T OfRank(PuzzleScoreRank rank, std::array<T, 7> fromEToSS)
{
    return fromEToSS[std::clamp(Number(rank), 1U, 7U) - 1];
}

std::uint32_t RateOf(const Call& call, PuzzleRewardRateId id, PuzzleScoreRank rank)
{
    const MstPuzzleRewardRate* row = call.master.MstPuzzleRewardRateTable().TryFindByPuzzleRewardRateId(id);
    return row ? OfRank<std::uint32_t>(rank, {row->RankE, row->RankD, row->RankC, row->RankB, row->RankA,
                                              row->RankS, row->RankSS})
               : 100;
}

// Its price.

/// Refuses before anything is taken.
void PayStamina(const Call& call, Player& player, const MstPuzzleStage& stage, std::uint32_t times,
                std::vector<Cost> items, RewardCategoryInfo& changed)
{
    const MstPuzzleMap& map = call.master.MstPuzzleMapTable().FindByPuzzleMapId(stage.PuzzleMapId);
    ParamInfo& param = *player.state.ParamInfo;
    RecoverStamina(param, call.master, call.now);
    const bool isOfEvent = map.EventId != EventId{} && stage.ConsumeEventStamina > 0;
    const auto event = FindRecord(player.state.EventInfos, Key{&EventInfo::EventId, map.EventId});
    const std::uint32_t cost = (isOfEvent ? stage.ConsumeEventStamina : stage.ConsumeStamina) * times;
    const std::uint32_t has = isOfEvent ? (event ? event->EventStaminaPossessionCount : 0) : param.NowStamina;
    if (has < cost)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the player has too little stamina");
    Pay(player, items, changed);
    if (isOfEvent) {
        Pay(player, {{call.master.MstEventATable().FindByEventId(map.EventId).EventStaminaItemId, cost}},
            changed);
        CountItems(call, player, *event);
        return;
    }
    param.NowStamina -= cost;
    RecoverStamina(param, call.master, call.now);
    AddToMissions(call, player, MissionType::StaminaTotalConsumedCount, cost);
}

void Open(Player& player, SkipInGameCheckCode play)
{
    if (std::ranges::find(player.playing, play) == player.playing.end())
        player.playing.push_back(play);
}

/// Refuses when there is no such play.
void Close(Player& player, SkipInGameCheckCode play)
{
    if (std::erase(player.playing, play) == 0)
        throw Refusal(ErrorStatusCode::UnMatchInGamePlayStatus, "no such play is open");
}

PuzzleStartOutParam PuzzleStart(Call& call, Player& player, const PuzzleStartInParam& request)
{
    const MstPuzzleStage stage =
        StageNow(call, request.PuzzleMapId, request.PuzzleStageNo, request.PuzzleType);
    RecordOf(player, stage);
    PuzzleInfo& puzzle = *player.state.PuzzleInfo;
    if (stage.IsCoinStage && puzzle.NextCoinStagePlayableTime > call.now)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the coin stages rest");
    const std::uint32_t boost = std::max(Number(request.StaminaBoostCoefficient), 1U);
    std::vector<Cost> items;
    if (request.UseBoostItem1)
        items.push_back({stage.BoostItemId1, 1});
    if (request.UseBoostItem2)
        items.push_back({stage.BoostItemId2, 1});
    if (request.UseBoostItem3)
        items.push_back({stage.BoostItemId3, 1});
    RewardCategoryInfo changed;
    PayStamina(call, player, stage, boost, items, changed);
    if (boost > 1)
        AddToMissions(call, player, MissionType::PuzzleStaminaBoost);
    player.puzzlePlay = request;
    Open(player, SkipInGameCheckCode::Puzzle);
    puzzle.LastPlayedPuzzleMapId = request.PuzzleMapId;
    puzzle.LastPlayedPuzzleStageNo = request.PuzzleStageNo;
    puzzle.LastPlayedPuzzleType = request.PuzzleType;
    return {.ParamInfo = player.state.ParamInfo, .ItemInfos = changed.ItemInfos};
}

PuzzleGiveUpOutParam PuzzleGiveUp(Call& call, Player& player, const PuzzleGiveUpInParam&)
{
    Close(player, SkipInGameCheckCode::Puzzle);
    player.puzzlePlay = nullptr;
    RecoverStamina(*player.state.ParamInfo, call.master, call.now);
    return {.ParamInfo = player.state.ParamInfo};
}

// What a won play brings.

/// Everything that several plays in a row, or a single one, give.
class Harvest
{
public:
    Harvest(const Call& call, Player& player, const MstPuzzleStage& stage, PuzzleScoreRank rank,
            const PuzzleStartInParam& play)
        : call(call), player(player), stage(stage), rank(rank), play(play), luck(call, player),
          boost(std::max(Number(play.StaminaBoostCoefficient), 1U)), constants(ConstantsOf(call.master))
    {
        FindTeam();
    }

    std::vector<engine::Shared<CharacterCardInfo>> team;
    RecordList<CharacterInfo> characters;
    RecordList<EventInfo> events;
    RewardCategoryInfo changed;
    PuzzleRewardDropInfo drops;
    PuzzleRewardOtherInfo coins;

    void Gather(std::uint32_t coinsOfPieces)
    {
        GiveDrops();
        GiveRankReward();
        GiveCoins(coinsOfPieces);
        GiveCardExp();
        GiveNice();
        GiveEventItems();
        AddRankExp(call, player, stage.ClearRewardRankExp * boost, changed);
        AddPassPoints(call, player, stage.ClearRewardZembri * boost);
    }

    void GiveFirstReward(PuzzleStageInfo& record)
    {
        if (rank >= stage.FirstFixedDropPuzzleScoreRank &&
            !std::exchange(record.HasReceivedFirstFixedDropReward, true))
            GiveGroup(stage.FirstFixedDropReward, drops.FirstRewardContents);
    }

    /// Tells of what it gives in one of the answer's lists.
    void GiveGroup(DirectRewardGroupId group, RecordList<RewardContent>& list)
    {
        for (const MstDirectReward& row : call.master.MstDirectRewardTable().FindByDirectRewardGroupId(group))
            Give({row.RewardTypeCode, row.RewardTargetId, row.RewardCount}, list);
    }

private:
    void Give(const RewardAmount& reward, RecordList<RewardContent>& list)
    {
        Grant(call, player, reward, changed);
        FindOrAdd(list, Key{&RewardContent::RewardTypeCode, reward.type},
                  Key{&RewardContent::RewardTargetId, reward.target})
            ->RewardCount += reward.count;
    }

    void FindTeam()
    {
        const MstPuzzleMap& map = call.master.MstPuzzleMapTable().FindByPuzzleMapId(stage.PuzzleMapId);
        const auto chosen =
            FindRecord(player.state.TeamPuzzleInfos, Key{&TeamPuzzleInfo::CharacterId, map.CharacterId},
                       Key{&TeamPuzzleInfo::TeamNo, play.TeamNo});
        if (!chosen)
            throw Refusal(ErrorStatusCode::NotRecordFound, "there is no such puzzle team");
        for (const auto id :
             {chosen->TeamLeader, chosen->TeamMember1, chosen->TeamMember2, chosen->TeamMember3}) {
            if (const auto card =
                    FindRecord(player.state.CharacterCardInfos, Key{&CharacterCardInfo::CharacterCardId, id}))
                team.push_back(card);
        }
    }

    void GiveDrops()
    {
        const auto group = OfRank<PuzzleDropRewardGroupId>(
            rank,
            {stage.PuzzleDropRewardGroupIdE, stage.PuzzleDropRewardGroupIdD, stage.PuzzleDropRewardGroupIdC,
             stage.PuzzleDropRewardGroupIdB, stage.PuzzleDropRewardGroupIdA, stage.PuzzleDropRewardGroupIdS,
             stage.PuzzleDropRewardGroupIdSS});
        std::uint32_t draws = OfRank<std::uint32_t>(
            rank, {stage.LotteryCountE, stage.LotteryCountD, stage.LotteryCountC, stage.LotteryCountB,
                   stage.LotteryCountA, stage.LotteryCountS, stage.LotteryCountSS});
        if (play.UseBoostItem3)
            draws += constants.DropCountGainItemIncreaseCount;
        const auto& table = call.master.MstPuzzleDropRewardTable();
        for (std::uint32_t i = 0; i < draws * boost; ++i) {
            const auto rows = table.FindByPuzzleDropRewardGroupIdAndIsEvent(group, false);
            if (const auto* row = luck.Pick(rows, [](const auto& r) { return r.LotteryRate; }))
                Give({row->RewardTypeCode, row->RewardTargetId, row->RewardCount},
                     drops.LotteryRewardContents);
        }
        const auto basic = OfRank<PuzzleDropRewardBasicGroupId>(
            rank, {stage.PuzzleDropRewardBasicGroupIdE, stage.PuzzleDropRewardBasicGroupIdD,
                   stage.PuzzleDropRewardBasicGroupIdC, stage.PuzzleDropRewardBasicGroupIdB,
                   stage.PuzzleDropRewardBasicGroupIdA, stage.PuzzleDropRewardBasicGroupIdS,
                   stage.PuzzleDropRewardBasicGroupIdSS});
        for (const auto& row :
             call.master.MstPuzzleDropRewardBasicTable().FindByPuzzleDropRewardBasicGroupId(basic))
            Give({row.RewardTypeCode, row.RewardTargetId, row.RewardCount * boost},
                 drops.BasicRewardContents);
    }

    /// Grows with the stamina that was spent, up to the limit of the week.
    void GiveRankReward()
    {
        std::uint32_t& received = player.state.RankRewardInfo->GetCount;
        const std::uint32_t count =
            std::min(constants.AddRankRewardByStamina * boost,
                     constants.RankRewardLimit - std::min(received, constants.RankRewardLimit));
        received += count;
        const RewardAmount reward{RewardTypeCode::Item, static_cast<RewardTargetId>(ItemId::RankReward),
                                  count};
        if (count > 0)
            Grant(call, player, reward, changed);
        drops.RankRewardContent = RewardContent{reward.type, reward.target, reward.count};
    }

    void GiveCoins(std::uint32_t ofPieces)
    {
        std::uint32_t percent = RateOf(call, stage.ClearRewardCoinRewardRateId, rank);
        if (play.UseBoostItem2)
            percent += constants.RewardCoinGainItemIncreaseRate;
        coins.ClearRewardCoinCount += stage.ClearRewardCoin * boost * percent / 100;
        coins.CoinPieceEraseCoinCount += ofPieces;
        const std::uint32_t sum = stage.ClearRewardCoin * boost * percent / 100 + ofPieces;
        Grant(call, player, {RewardTypeCode::Item, static_cast<RewardTargetId>(ItemId::Coin), sum}, changed);
    }

    void GiveCardExp()
    {
        const CardRules rules(call.master);
        const std::uint32_t rate = RateOf(call, stage.ClearRewardCardLevelExpRewardRateId, rank);
        std::uint32_t levels = 0;
        for (const auto& card : team) {
            std::uint32_t percent = rate;
            const CardAttributeCode own = rules.Card(card->CharacterCardId).CardAttributeCode;
            if (stage.CardAttributeCode == CardAttributeCode::All || stage.CardAttributeCode == own)
                percent += constants.CardLevelExpMatchAttributeIncreaseRate;
            if (play.UseBoostItem1)
                percent += constants.CardLevelExpGainItemIncreaseRate;
            const std::uint32_t most = rules.ExpToLevel(
                rules.MaxLevel(card->CharacterCardId, card->LimitBreakCount), card->CardLevelTotalExp);
            const auto level = [&] {
                return rules.Level(card->CharacterCardId, card->CardLevelTotalExp, card->LimitBreakCount);
            };
            levels -= level();
            card->CardLevelTotalExp += std::min(stage.ClearRewardCardLevelExp * boost * percent / 100, most);
            levels += level();
            Note(changed.CharacterCardInfos, card);
        }
        AddToMissions(call, player, MissionType::CardTotalLevelUpByPuzzle, levels);
    }

    void GiveNice()
    {
        const std::uint32_t count =
            stage.ClearRewardNice * boost * RateOf(call, stage.ClearRewardNiceRewardRateId, rank) / 100;
        for (const auto& card : team) {
            const auto id =
                call.master.MstCharacterCardTable().FindByCharacterCardId(card->CharacterCardId).CharacterId;
            const auto character =
                FindOrAdd(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, id});
            character->NiceCount += count;
            Note(characters, character);
        }
    }

    /// In percent, with what the team adds.
    std::uint32_t EventFactor(EventId id) const
    {
        const MstEventA* event = call.master.MstEventATable().TryFindByEventId(id);
        if (!event)
            return 100;
        std::uint32_t factor = 100;
        const auto add = [&](CharacterCardId card) {
            factor += EventBonus(*event, call.master.MstCharacterCardTable().FindByCharacterCardId(card));
        };
        for (const auto& card : team)
            add(card->CharacterCardId);
        if (play.SupportCharacterCardId != CharacterCardId{})
            add(play.SupportCharacterCardId);
        return factor;
    }

    void GiveEventItems()
    {
        ForEachActive(call.master.MstEventTable(), [&](const MstEvent& event) {
            if (!IsRunning(event, call.now))
                return;
            const auto info = FindOrAdd(player.state.EventInfos, Key{&EventInfo::EventId, event.EventId});
            const std::uint32_t items = stage.ClearRewardEventItem * boost *
                                        RateOf(call, stage.ClearRewardEventItemRewardRateId, rank) / 100 *
                                        EventFactor(event.EventId) / 100;
            const std::uint32_t stamina = stage.ClearRewardEventStamina * boost *
                                          RateOf(call, stage.ClearRewardEventStaminaRewardRateId, rank) / 100;
            const auto give = [&](ItemId item, std::uint32_t count) {
                if (count > 0)
                    Grant(call, player, {RewardTypeCode::EventItem, static_cast<RewardTargetId>(item), count},
                          changed);
            };
            if (const auto* more = call.master.MstEventATable().TryFindByEventId(event.EventId)) {
                give(more->EventItemId, items);
                give(more->EventStaminaItemId, stamina);
            }
            info->EventItemTotalGetCount += items;
            CountItems(call, player, *info);
            Note(events, info);
        });
    }

    const Call& call;
    Player& player;
    const MstPuzzleStage& stage;
    PuzzleScoreRank rank;
    const PuzzleStartInParam& play;
    Luck luck;
    std::uint32_t boost;
    const MstConstant& constants;
};

// Goals of the stage that are reached for the first time.

void GiveRankRewards(Harvest& harvest, const MstPuzzleStage& stage, PuzzleScoreRank before,
                     PuzzleScoreRank now, RecordList<RewardContent>& list)
{
    const std::array rewards{stage.RewardScoreRankD, stage.RewardScoreRankC, stage.RewardScoreRankB,
                             stage.RewardScoreRankA, stage.RewardScoreRankS, stage.RewardScoreRankSS};
    for (std::uint32_t i = 0; i < rewards.size(); ++i) {
        const auto rank = static_cast<PuzzleScoreRank>(i + 2);
        if (rank > before && rank <= now)
            harvest.GiveGroup(rewards[i], list);
    }
}

void GiveComboRewards(Harvest& harvest, const MstPuzzleStage& stage, std::uint32_t before, std::uint32_t now,
                      RecordList<RewardContent>& list)
{
    const std::pair<std::uint32_t, DirectRewardGroupId> rewards[] = {
        {stage.ComboBorderValue1, stage.RewardComboBorderValue1},
        {stage.ComboBorderValue2, stage.RewardComboBorderValue2},
        {stage.ComboBorderValue3, stage.RewardComboBorderValue3}};
    for (const auto& [border, reward] : rewards) {
        if (border > before && border <= now)
            harvest.GiveGroup(reward, list);
    }
}

void GiveExtraRewards(Harvest& harvest, const MstPuzzleStage& stage, const engine::List<std::uint32_t>& goals,
                      RecordList<RewardContent>& list)
{
    const std::array rewards{stage.RewardPuzzleExtraNo1, stage.RewardPuzzleExtraNo2,
                             stage.RewardPuzzleExtraNo3, stage.RewardPuzzleExtraNo4};
    for (const std::uint32_t goal : goals)
        harvest.GiveGroup(rewards[goal - 1], list);
}

std::uint32_t CoinsOfPieces(const Call& call, const PuzzleClearInParam& request)
{
    std::uint32_t coins = 0;
    for (const auto& piece : request.PuzzlePlayPieceInfos) {
        if (const auto* row = call.master.MstPieceInfoTable().TryFindByPieceInfoId(piece->PieceInfoId))
            coins += static_cast<std::uint32_t>(std::max(row->CoinCount, 0)) * piece->EraseCount;
    }
    return coins;
}

void CountForProfile(const Call& call, Player& player, const MstPuzzleStage& stage,
                     const PuzzleClearInParam& request, PuzzleScoreRank before)
{
    auto& shown = player.state.ProfileInfo->PuzzleAchievementInfo;
    if (!shown)
        shown = PuzzleAchievementInfo{};
    if (request.PuzzleScoreRank == PuzzleScoreRank::SS && before != PuzzleScoreRank::SS)
        ++shown->SSRankClearCount;
    const MstMusicPuzzleStage* music =
        call.master.MstMusicPuzzleStageTable().TryFindByMusicPuzzleStageId(stage.MusicPuzzleStageId);
    if (request.PuzzleScore <= shown->HighScore || !music)
        return;
    shown->HighScore = request.PuzzleScore;
    shown->HighScoreMusicId = music->MusicId;
    shown->HighScorePuzzleType = stage.PuzzleType;
    const CharacterId owner =
        call.master.MstPuzzleMapTable().FindByPuzzleMapId(stage.PuzzleMapId).CharacterId;
    if (owner != CharacterId{})
        shown->CharacterId = owner;
}

/// Missions that want a song, or a stage of somebody.
void CountStageForMissions(const Call& call, Player& player, const MstPuzzleStage& stage,
                           PuzzleScoreRank rank)
{
    const MstPuzzleMap& map = call.master.MstPuzzleMapTable().FindByPuzzleMapId(stage.PuzzleMapId);
    if (rank >= PuzzleScoreRank::S)
        AddToMissions(call, player, MissionType::PuzzlePersonalStageCompleteByPuzzleScoreRank, 1,
                      {Number(map.CharacterId)});
    const MstMusicPuzzleStage* song =
        call.master.MstMusicPuzzleStageTable().TryFindByMusicPuzzleStageId(stage.MusicPuzzleStageId);
    const MstMusic* music = song ? call.master.MstMusicTable().TryFindByMusicId(song->MusicId) : nullptr;
    if (!music)
        return;
    AddToMissions(call, player, MissionType::PuzzleClearScoreRankByMusic, 1, {Number(music->MusicId)});
    AddToMissions(call, player, MissionType::PuzzleClearByMusicType, 1, {Number(music->MusicType)});
}

void CountTeamForMissions(const Call& call, Player& player, const Harvest& harvest, std::uint32_t spSkills)
{
    const CardRules rules(call.master);
    std::vector<CardState> team;
    std::set<CardAttributeCode> attributes;
    for (const auto& card : harvest.team) {
        team.emplace_back(*card);
        attributes.insert(rules.Card(card->CharacterCardId).CardAttributeCode);
    }
    if (attributes.size() == 1)
        AddToMissions(call, player, MissionType::PuzzleClearWithSameCardAttributeCode);
    if (rules.Combinations(team).empty())
        return;
    AddToMissions(call, player, MissionType::PuzzleClearWithCombi);
    AddToMissions(call, player, MissionType::CardActivatedSpSkillWithCombi, spSkills);
}

void CountForMissions(const Call& call, Player& player, const MstPuzzleStage& stage,
                      const PuzzleClearInParam& request)
{
    AddToMissions(call, player, MissionType::PuzzleStageComplete, 1,
                  {Number(stage.PuzzleMapId), Number(stage.PuzzleStageNo), Number(stage.PuzzleType)});
    AddToMissions(call, player, MissionType::PuzzleClearByPuzzleType, 1, {Number(stage.PuzzleType)});
    AddToMissions(call, player, MissionType::PuzzleClearInCardAttributeCodeStage, 1,
                  {Number(stage.CardAttributeCode)});
    AddToMissions(call, player, MissionType::PuzzleTotalScore, request.PuzzleScore);
    AddToMissions(call, player, MissionType::PuzzleSpSkillActivation, request.SpSkillActivatedCount);
    std::uint32_t pieces = 0;
    for (const auto& piece : request.PuzzlePlayPieceInfos)
        pieces += piece->EraseCount;
    AddToMissions(call, player, MissionType::PuzzlePieceEraseTotalCount, pieces);
}

PuzzleClearOutParam PuzzleClear(Call& call, Player& player, const PuzzleClearInParam& request)
{
    if (!player.puzzlePlay)
        throw Refusal(ErrorStatusCode::UnMatchInGamePlayStatus, "no puzzle is being played");
    if (request.PuzzleScoreRank < PuzzleScoreRank::E || request.PuzzleScoreRank > PuzzleScoreRank::SS)
        throw Refusal(ErrorStatusCode::InvalidPuzzleScore, "there is no such rank");
    const PuzzleStartInParam play = *player.puzzlePlay;
    const MstPuzzleStage stage = StageNow(call, play.PuzzleMapId, play.PuzzleStageNo, play.PuzzleType);
    const auto record = RecordOf(player, stage);
    Harvest harvest(call, player, stage, request.PuzzleScoreRank, play);
    Close(player, SkipInGameCheckCode::Puzzle);
    player.puzzlePlay = nullptr;

    harvest.Gather(CoinsOfPieces(call, request));
    harvest.GiveFirstReward(*record);
    PuzzleRewardAchievementInfo rewards;
    GiveRankRewards(harvest, stage, record->PuzzleScoreRank, request.PuzzleScoreRank,
                    rewards.ScoreRewardContents);
    GiveComboRewards(harvest, stage, record->MaxCombo, request.MaxCombo, rewards.ComboRewardContents);
    const auto goals = CountExtraGoals(call, stage, {.told = request, .team = harvest.team}, *record);
    GiveExtraRewards(harvest, stage, goals, rewards.AchievementExtraRewardContents);
    CountForProfile(call, player, stage, request, record->PuzzleScoreRank);
    CountForMissions(call, player, stage, request);
    CountStageForMissions(call, player, stage, request.PuzzleScoreRank);
    CountTeamForMissions(call, player, harvest, request.SpSkillActivatedCount);
    if (play.UseBoostItem1 || play.UseBoostItem2 || play.UseBoostItem3)
        AddToMissions(call, player, MissionType::PuzzleClearWithBoostItem);

    record->HighScore = std::max(record->HighScore, request.PuzzleScore);
    record->MaxCombo = std::max(record->MaxCombo, request.MaxCombo);
    record->PuzzleScoreRank = std::max(record->PuzzleScoreRank, request.PuzzleScoreRank);
    PuzzleInfo& puzzle = *player.state.PuzzleInfo;
    if (stage.IsCoinStage)
        puzzle.NextCoinStagePlayableTime =
            call.now + engine::TimeSpan::FromMinutes(ConstantsOf(call.master).CoinStageCoolTimeMinutes);
    UnlockStages(call, player);
    UnlockStories(call, player);
    return {.CharacterInfos = harvest.characters,
            .CharacterCardInfos = harvest.changed.CharacterCardInfos,
            .ParamInfo = player.state.ParamInfo,
            .PuzzleStageInfo = record,
            .MainStoryInfos = player.state.MainStoryInfos,
            .CharacterStoryInfos = player.state.CharacterStoryInfos,
            .EventInfos = harvest.events,
            .AchievedPuzzleExtraNos = goals,
            .PuzzleRewardAchievementInfo = rewards,
            .PuzzleRewardDropInfo = harvest.drops,
            .PuzzleRewardOtherInfo = harvest.coins,
            .RewardCategoryInfo = harvest.changed,
            .RankRewardInfo = player.state.RankRewardInfo,
            .PuzzleMapInfos = puzzle.PuzzleMapInfos,
            .NextCoinStagePlayableTime = puzzle.NextCoinStagePlayableTime};
}

/// Only for who has won the stage before. Tickets that come back by themselves go first.
PuzzleSkipOutParam PuzzleSkip(Call& call, Player& player, const PuzzleSkipInParam& request)
{
    const MstPuzzleStage stage =
        StageNow(call, request.PuzzleMapId, request.PuzzleStageNo, request.PuzzleType);
    if (RecordOf(player, stage)->HighScore == 0 || stage.IsCoinStage || request.SkipTicketCount == 0 ||
        request.SkipTicketCount > 100)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "that stage can't be skipped");
    const auto owned =
        FindRecord(player.state.ItemInfos, Key{&ItemInfo::ItemId, ItemId::SkipTicketAutoRecovery});
    const std::uint32_t own = std::min(owned ? owned->ItemCount : 0, request.SkipTicketCount);
    const PuzzleStartInParam play{.TeamNo = request.TeamNo};
    Harvest harvest(call, player, stage, request.PuzzleScoreRank, play);
    RewardCategoryInfo consumed;
    PayStamina(
        call, player, stage, request.SkipTicketCount,
        {{ItemId::SkipTicketAutoRecovery, own}, {ItemId::SkipTicketExchange, request.SkipTicketCount - own}},
        consumed);
    for (std::uint32_t i = 0; i < request.SkipTicketCount; ++i)
        harvest.Gather(0);
    UnlockStages(call, player);
    UnlockStories(call, player);
    return {.CharacterInfos = harvest.characters,
            .CharacterCardInfos = harvest.changed.CharacterCardInfos,
            .ParamInfo = player.state.ParamInfo,
            .MainStoryInfos = player.state.MainStoryInfos,
            .CharacterStoryInfos = player.state.CharacterStoryInfos,
            .ConsumedItemInfos = consumed.ItemInfos,
            .EventInfos = harvest.events,
            .PuzzleRewardDropInfo = harvest.drops,
            .PuzzleRewardOtherInfo = harvest.coins,
            .RewardCategoryInfo = harvest.changed,
            .RankRewardInfo = player.state.RankRewardInfo,
            .PuzzleMapInfos = player.state.PuzzleInfo->PuzzleMapInfos};
}

// The puzzles of stories. They cost nothing; the section counts as read when its last story has been told.

PuzzleWithStoryStartOutParam PuzzleWithStoryStart(Call& call, Player& player,
                                                  const PuzzleWithStoryStartInParam& request)
{
    const auto& stages = call.master.MstPuzzleStoryStageTable();
    if (!stages.TryFindByStoryTypeCodeAndStoryTargetBaseIdAndStoryTargetChapterIdAndStoryTargetSectionNo(
            request.StoryTypeCode, request.StoryTargetBaseId, request.StoryTargetChapterId,
            request.StoryTargetSectionNo))
        throw Refusal(ErrorStatusCode::MasterDataNotFound, "that section has no puzzle");
    Open(player, SkipInGameCheckCode::PuzzleWithStory);
    return {};
}

PuzzleWithStoryClearOutParam PuzzleWithStoryClear(Call& call, Player& player,
                                                  const PuzzleWithStoryClearInParam& request)
{
    Close(player, SkipInGameCheckCode::PuzzleWithStory);
    AddToMissions(call, player, MissionType::PuzzleSpSkillActivation, request.SpSkillActivatedCount);
    return {.MainStoryInfos = player.state.MainStoryInfos,
            .CharacterStoryInfos = player.state.CharacterStoryInfos,
            .CharacterCardStoryInfos = player.state.CharacterCardStoryInfos,
            .EventStoryInfos = player.state.EventStoryInfos};
}

PuzzleWithStoryGiveUpOutParam PuzzleWithStoryGiveUp(Call&, Player& player,
                                                    const PuzzleWithStoryGiveUpInParam&)
{
    Close(player, SkipInGameCheckCode::PuzzleWithStory);
    return {};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<PuzzleStart>("api/PuzzleStart"),
    AnsweredBy<PuzzleClear>("api/PuzzleClear"),
    AnsweredBy<PuzzleGiveUp>("api/PuzzleGiveUp"),
    AnsweredBy<PuzzleSkip>("api/PuzzleSkip"),
    AnsweredBy<PuzzleWithStoryStart>("api/PuzzleWithStoryStart"),
    AnsweredBy<PuzzleWithStoryClear>("api/PuzzleWithStoryClear"),
    AnsweredBy<PuzzleWithStoryGiveUp>("api/PuzzleWithStoryGiveUp"),
};

} // namespace

const Feature PlayFeature{.endpoints = Rows};

} // namespace k7n::sandbox
