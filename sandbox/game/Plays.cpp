/*
 * Answers the calls that start, win, give up and skip a puzzle, and those of the puzzles within
 * stories. A start checks stage and stamina, takes the price and stores the request in the player;
 * the clear takes its stage and support card from that stored request, so a start must come first.
 * `player.playing` marks what is open: Open sets it, and Close refuses if it is missing. A skip
 * pays and harvests in one call without opening anything. Refusals are thrown, and the day change
 * refills the skip tickets.
 */
#include "sandbox/game/Plays.h"

#include "rules/CardRules.h"
#include "sandbox/game/Costs.h"
#include "sandbox/game/Events.h"
#include "sandbox/game/Friends.h"
#include "sandbox/game/Harvest.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Puzzle.h"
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
    // A copy, since the campaign's numbers hold for this call alone and the master table must stay
    // as it is.
    MstPuzzleStage stage = *found;
    for (const MstPuzzleStageCampaign& row :
         call.master.MstPuzzleStageCampaignTable().FindByPuzzleMapId(map)) {
        const MstCampaign* campaign = call.master.MstCampaignTable().TryFindByCampaignId(row.CampaignId);
        // The lookup is by map alone, so number and side are compared here. A row whose campaign
        // is absent or not running is passed over; if several match, the last one wins.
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

// Looks up the map first and the stage within it. A missing map, a missing stage and an unmet
// unlock condition give the same refusal. PuzzleClear writes the new bests through the pointer
// returned here.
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

// Its price.

/// Refuses before anything is taken.
void PayStamina(const Call& call, Player& player, const MstPuzzleStage& stage, std::uint32_t times,
                std::vector<Cost> items, RewardCategoryInfo& changed)
{
    const MstPuzzleMap& map = call.master.MstPuzzleMapTable().FindByPuzzleMapId(stage.PuzzleMapId);
    ParamInfo& param = *player.state.ParamInfo;
    // Stamina has to be brought up to the present before it is compared with the cost.
    RecoverStamina(param, call.master, call.now);
    // A stage on an event's map that costs no event stamina is paid with ordinary stamina, and
    // then the event's end isn't checked.
    const bool isOfEvent = map.EventId != EventId{} && stage.ConsumeEventStamina > 0;
    const auto event = FindRecord(player.state.EventInfos, Key{&EventInfo::EventId, map.EventId});
    if (isOfEvent && !IsPlayable(call.master.MstEventTable().FindByEventId(map.EventId), call.now))
        throw Refusal(ErrorStatusCode::EventExpired, "the event's stages are closed");
    // `times` is the boost or the number of tickets: a stage of 10 played with 3 costs 30, and a
    // player with 29 is refused. Without a record of the event he has 0.
    const std::uint32_t cost = (isOfEvent ? stage.ConsumeEventStamina : stage.ConsumeStamina) * times;
    const std::uint32_t has = isOfEvent ? (event ? event->EventStaminaPossessionCount : 0) : param.NowStamina;
    if (has < cost)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the player has too little stamina");
    Pay(player, items, changed);
    // Event stamina is an item, so it goes through Pay and shows in `changed`. `event` isn't null
    // here: callers pass at least 1 for `times`, so the cost is above 0, and without a record the
    // check above has refused.
    if (isOfEvent) {
        Pay(player, {{call.master.MstEventATable().FindByEventId(map.EventId).EventStaminaItemId, cost}},
            changed);
        CountItems(call, player, *event);
        return;
    }
    // Doesn't wrap below zero, since `has` was read from this field and covers the cost. Ordinary
    // stamina alone counts towards the mission; the event's branch has returned.
    param.NowStamina -= cost;
    RecoverStamina(param, call.master, call.now);
    AddToMissions(call, player, MissionType::StaminaTotalConsumedCount, cost);
}

// A play that is open already isn't entered twice, so after a repeated start a single Close still
// ends it.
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
    // A coefficient of 0 counts as 1, so that leaving it out doesn't make the play free. With 3
    // the stamina is taken three times, while each boost item below is taken once whatever the
    // boost.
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
    // Kept once the price is paid. PuzzleClear finds the stage, the support card and the time of
    // the start here, not in what the client sends at the end.
    player.puzzlePlay = request;
    player.puzzlePlayTime = call.now;
    Open(player, SkipInGameCheckCode::Puzzle);
    puzzle.LastPlayedPuzzleMapId = request.PuzzleMapId;
    puzzle.LastPlayedPuzzleStageNo = request.PuzzleStageNo;
    puzzle.LastPlayedPuzzleType = request.PuzzleType;
    return {.ParamInfo = player.state.ParamInfo, .ItemInfos = changed.ItemInfos};
}

PuzzleGiveUpOutParam PuzzleGiveUp(Call& call, Player& player, const PuzzleGiveUpInParam&)
{
    // Comes first, so that a call without an open play is refused before anything changes. The
    // stamina and items of the start aren't given back.
    Close(player, SkipInGameCheckCode::Puzzle);
    player.puzzlePlay = nullptr;
    RecoverStamina(*player.state.ParamInfo, call.master, call.now);
    return {.ParamInfo = player.state.ParamInfo};
}

// The end of a play.

std::uint32_t CoinsOfPieces(const Call& call, const PuzzleClearInParam& request)
{
    std::uint32_t coins = 0;
    for (const auto& piece : request.PuzzlePlayPieceInfos) {
        // Pieces unknown to the master data bring nothing. A negative CoinCount is raised to 0
        // before the cast, which would turn -1 into 4294967295. A piece worth 2, erased 30 times,
        // gives 60.
        if (const auto* row = call.master.MstPieceInfoTable().TryFindByPieceInfoId(piece->PieceInfoId))
            coins += static_cast<std::uint32_t>(std::max(row->CoinCount, 0)) * piece->EraseCount;
    }
    return coins;
}

// `before` is the best rank up to this play, so this has to run before PuzzleClear raises the
// record. Otherwise a first SS would look like a repeated one and not be counted.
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
    // An equal score changes nothing. A stage without a song can't set the high score, but its SS
    // has been counted by now.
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
    // Either lookup can come back empty. Then the two missions for songs are left out, while the
    // one above may have been counted.
    const MstMusic* music = song ? call.master.MstMusicTable().TryFindByMusicId(song->MusicId) : nullptr;
    if (!music)
        return;
    AddToMissions(call, player, MissionType::PuzzleClearScoreRankByMusic, 1, {Number(music->MusicId)});
    AddToMissions(call, player, MissionType::PuzzleClearByMusicType, 1, {Number(music->MusicType)});
}

/// A partner, who may be the support card, joins in a leader's skill at its highest level.
bool IsLedByTwo(const CardRules& rules, const Harvest& harvest, CharacterCardId support)
{
    // The emptiness test has to come first, as front() of an empty team is undefined. The first
    // card is the leader.
    if (harvest.team.empty() || harvest.team.front()->SpSkillLevel < SpSkillLevel::Five)
        return false;
    const CharacterId partner = rules.Card(harvest.team.front()->CharacterCardId).CombiCharacterId;
    const auto isPartner = [&](CharacterCardId card) {
        // A default id stands for none. Without these tests a leader with no partner could match a
        // card of no character, and an empty support slot would be looked up as a card.
        return partner != CharacterId{} && card != CharacterCardId{} &&
               rules.Card(card).CharacterId == partner;
    };
    return isPartner(support) || std::ranges::any_of(harvest.team, [&](const auto& card) {
               return isPartner(card->CharacterCardId);
           });
}

void CountTeamForMissions(const Call& call, Player& player, const Harvest& harvest, CharacterCardId support,
                          std::uint32_t spSkills)
{
    const CardRules rules(call.master);
    std::vector<CardState> team;
    std::set<CardAttributeCode> attributes;
    for (const auto& card : harvest.team) {
        team.emplace_back(*card);
        attributes.insert(rules.Card(card->CharacterCardId).CardAttributeCode);
    }
    // The set drops duplicates, so a size of 1 means that the cards share one attribute. An empty
    // team has size 0 and doesn't count; the support card isn't looked at.
    if (attributes.size() == 1)
        AddToMissions(call, player, MissionType::PuzzleClearWithSameCardAttributeCode);
    if (!rules.Combinations(team).empty())
        AddToMissions(call, player, MissionType::PuzzleClearWithCombi);
    if (IsLedByTwo(rules, harvest, support))
        AddToMissions(call, player, MissionType::CardActivatedSpSkillWithCombi, spSkills);
}

/// Whatever the puzzle is part of. `told` is what the client tells at its end.
template <class Told>
void CountDeedsForMissions(const Call& call, Player& player, const Told& told)
{
    // Serves the clear of a stage and that of a story's puzzle alike, whose requests are different
    // types with these two fields in common.
    AddToMissions(call, player, MissionType::PuzzleSpSkillActivation, told.SpSkillActivatedCount);
    std::uint32_t pieces = 0;
    for (const auto& piece : told.PuzzlePlayPieceInfos)
        pieces += piece->EraseCount;
    AddToMissions(call, player, MissionType::PuzzlePieceEraseTotalCount, pieces);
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
    CountDeedsForMissions(call, player, request);
}

// Wins the open play. What compares it with former ones, such as the rewards for rank and combo
// and the profile, reads the record while it still holds the old bests; these are raised
// afterwards, and the unlocking comes last so that it can see this win. In another order, an
// improvement would look like something reached before.
PuzzleClearOutParam PuzzleClear(Call& call, Player& player, const PuzzleClearInParam& request)
{
    if (!player.puzzlePlay)
        throw Refusal(ErrorStatusCode::UnMatchInGamePlayStatus, "no puzzle is being played");
    if (request.PuzzleScoreRank < PuzzleScoreRank::E || request.PuzzleScoreRank > PuzzleScoreRank::SS)
        throw Refusal(ErrorStatusCode::InvalidPuzzleScore, "there is no such rank");
    // A copy, because puzzlePlay is cleared below while `play` is still needed for the support
    // card and the boost items.
    const PuzzleStartInParam play = *player.puzzlePlay;
    // Looked up anew, so the rewards follow the campaigns that run at the end of the play, not
    // those at its start.
    const MstPuzzleStage stage = StageNow(call, play.PuzzleMapId, play.PuzzleStageNo, play.PuzzleType);
    const auto record = RecordOf(player, stage);
    Harvest harvest(call, player, stage, request.PuzzleScoreRank, play, player.puzzlePlayTime);
    Close(player, SkipInGameCheckCode::Puzzle);
    player.puzzlePlay = nullptr;

    harvest.Gather(CoinsOfPieces(call, request));
    harvest.GiveFirstReward(*record);
    PuzzleRewardAchievementInfo rewards;
    harvest.GiveRankRewards(record->PuzzleScoreRank, rewards.ScoreRewardContents);
    harvest.GiveComboRewards(record->MaxCombo, request.MaxCombo, rewards.ComboRewardContents);
    const auto goals = CountExtraGoals(call, stage, {.told = request, .team = harvest.team}, *record);
    harvest.GiveExtraRewards(goals, rewards.AchievementExtraRewardContents);
    RewardSupport(call, player, play, harvest.changed);
    CountForProfile(call, player, stage, request, record->PuzzleScoreRank);
    for (const auto& event : harvest.events)
        CountHighScore(player, event->EventId, request.PuzzleScore);
    CountForMissions(call, player, stage, request);
    CountStageForMissions(call, player, stage, request.PuzzleScoreRank);
    CountTeamForMissions(call, player, harvest, play.SupportCharacterCardId, request.SpSkillActivatedCount);
    if (play.UseBoostItem1 || play.UseBoostItem2 || play.UseBoostItem3)
        AddToMissions(call, player, MissionType::PuzzleClearWithBoostItem);

    // A worse play lowers nothing: a record of rank A stays A after a C, and the three bests may
    // come from different plays.
    record->HighScore = std::max(record->HighScore, request.PuzzleScore);
    record->MaxCombo = std::max(record->MaxCombo, request.MaxCombo);
    record->PuzzleScoreRank = std::max(record->PuzzleScoreRank, request.PuzzleScoreRank);
    PuzzleInfo& puzzle = *player.state.PuzzleInfo;
    // Counted from the clear, not the start: with 60 minutes, a stage won at 12:00 opens the coin
    // stages again at 13:00. Giving up sets no wait.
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
            .EventBonusIncreaseRates = harvest.eventBonuses,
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
    // A high score of 0 stands for a stage not yet won. From 1 to 100 tickets may be used at once,
    // which also bounds the loop below.
    if (RecordOf(player, stage)->HighScore == 0 || stage.IsCoinStage || request.SkipTicketCount == 0 ||
        request.SkipTicketCount > 100)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "that stage can't be skipped");
    const auto owned =
        FindRecord(player.state.ItemInfos, Key{&ItemInfo::ItemId, ItemId::SkipTicketAutoRecovery});
    // Takes what there is of the recovering tickets and leaves the rest to the exchanged ones: for
    // 5 tickets with 3 owned, 3 and 2. An absent item counts as 0.
    const std::uint32_t own = std::min(owned ? owned->ItemCount : 0, request.SkipTicketCount);
    const PuzzleStartInParam play{.TeamNo = request.TeamNo,
                                  .SupportCharacterCardId = request.SupportCharacterCardId};
    Harvest harvest(call, player, stage, request.PuzzleScoreRank, play, call.now);
    RewardCategoryInfo consumed;
    PayStamina(
        call, player, stage, request.SkipTicketCount,
        {{ItemId::SkipTicketAutoRecovery, own}, {ItemId::SkipTicketExchange, request.SkipTicketCount - own}},
        consumed);
    // Each ticket is one more harvest. No pieces were erased, hence the 0 coins. The first, rank,
    // combo and extra rewards aren't given here, and the bests in the record stay.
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
            .EventBonusIncreaseRates = harvest.eventBonuses,
            .PuzzleRewardDropInfo = harvest.drops,
            .PuzzleRewardOtherInfo = harvest.coins,
            .RewardCategoryInfo = harvest.changed,
            .RankRewardInfo = player.state.RankRewardInfo,
            .PuzzleMapInfos = player.state.PuzzleInfo->PuzzleMapInfos};
}

void RefillSkipTickets(const Call& call, Player& player, DayChange)
{
    const MstConstant& constants = ConstantsOf(call.master);
    const std::uint32_t full = player.state.PurchaseInfo->IsZembriPassUser
                                   ? constants.MaxSkipTicketCountForZembriPassUser
                                   : constants.MaxSkipTicketCount;
    // Fills up to the limit and takes nothing from who has more: with a limit of 3, a player with
    // 1 gains 2, and one with 5 gains 0. The min keeps the unsigned subtraction from wrapping.
    const std::uint32_t has = CountOf(player, ItemId::SkipTicketAutoRecovery);
    AddItem(player, ItemId::SkipTicketAutoRecovery, full - std::min(has, full));
}

// The puzzles of stories. They cost nothing; the section counts as read when its last story has been told.

PuzzleWithStoryStartOutParam PuzzleWithStoryStart(Call& call, Player& player,
                                                  const PuzzleWithStoryStartInParam& request)
{
    // The row is looked up to see that it exists. Which section was opened isn't kept, so the
    // clear and the giving up only know that some story's puzzle is open.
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
    // Closing first keeps a clear without a start from counting for missions. The stories are sent
    // as they stand, since this call marks none as read.
    Close(player, SkipInGameCheckCode::PuzzleWithStory);
    CountDeedsForMissions(call, player, request);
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

const Feature PlayFeature{.endpoints = Rows, .startDay = RefillSkipTickets};

} // namespace k7n::sandbox
