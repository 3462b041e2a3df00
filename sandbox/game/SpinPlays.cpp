/*
 * Runs a play of the spin from start to end. SpinStart takes stamina, draws the turns in advance
 * and keeps them with the player; SpinClear compares what the client reports with that draw and
 * pays out through Gains; SpinGiveUp just ends the play. Reels makes the draw from weighted master
 * rows, where a weight of 0 rules a row out. The fever gauge and leftover fever turns are kept in
 * TeamSpinInfo and reach into the next play.
 */
#include "rules/CardRules.h"
#include "sandbox/game/Campaigns.h"
#include "sandbox/game/Luck.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "sandbox/game/Spin.h"
#include "sandbox/game/Stamina.h"
#include "sandbox/game/Stories.h"
#include "schema/Constants.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Spin.h"
#include "schema/master/SpinScenes.h"
#include "schema/master/System.h"
#include "schema/messages/Spin.h"

#include <map>
#include <set>

namespace k7n::sandbox {

namespace {

using Turns = engine::List<engine::Shared<SpinOneTurnLotteryResult>>;
using Hits = engine::List<engine::Shared<SpinSelectResult>>;

/// The team's cards that the player has.
std::vector<engine::Shared<CharacterCardInfo>> TeamOf(const Player& player)
{
    const TeamSpinInfo& team = *player.state.TeamSpinInfo;
    std::vector<engine::Shared<CharacterCardInfo>> cards;
    // Keeps the order of the team's places. A place whose card isn't found is skipped, so the
    // result may have fewer than five cards.
    for (const auto id :
         {team.TeamMember1, team.TeamMember2, team.TeamMember3, team.TeamMember4, team.TeamMember5}) {
        if (const auto card =
                FindRecord(player.state.CharacterCardInfos, Key{&CharacterCardInfo::CharacterCardId, id}))
            cards.push_back(card);
    }
    return cards;
}

// Several cards can belong to one character, so teams and films are compared by character and not
// by card.
CharacterId WhoIs(const Call& call, const CharacterCardInfo& card)
{
    return call.master.MstCharacterCardTable().FindByCharacterCardId(card.CharacterCardId).CharacterId;
}

// The draw.

/// Draws turns of a play: the films that can be hit, and the reel on which they run.
class Reels
{
public:
    Reels(const Call& call, Player& player)
        : master(call.master), constants(ConstantsOf(call.master)), luck(call, player)
    {
        // A set, because two cards of one character count once when films are matched with the
        // team.
        for (const auto& card : TeamOf(player))
            team.insert(WhoIs(call, *card));
        ForEachActive(master.MstCampaignSpinTable(), [&](const MstCampaignSpin& campaign) {
            // Among running campaigns the highest group number wins, and the default stays when
            // none is higher. Groups aren't mixed.
            if (IsRunning(campaign, call.now))
                patterns = std::max(patterns, campaign.FilmPatternLotteryGroupId);
        });
    }

    Turns Draw(std::uint32_t count, bool isFever)
    {
        Turns turns;
        // Makes a draw of 0 turns an empty list instead of an unset one.
        turns.clear();
        for (std::uint32_t i = 0; i < count; ++i)
            turns.push_back(DrawTurn(isFever));
        return turns;
    }

    // Draws in two steps: a weighted row first, then a chance with that row's rate. The result is
    // either a full set of fever turns or 0.
    std::uint32_t DrawContinuation()
    {
        const auto* row = luck.Pick(master.MstSpinFeverContinuationLotteryTable().All(),
                                    [](const auto& r) { return r.IsActive ? r.LotteryRate : 0; });
        return row && luck.Hits(row->FeverContinuationRate) ? constants.SpinFeverTurns : 0;
    }

private:
    // Goes from a pattern to a reel with that pattern, then to a film for each rarity that the
    // pattern names, and last to the faces on the frames.
    SpinOneTurnLotteryResult DrawTurn(bool isFever)
    {
        // Rows of other groups weigh 0. A fever has weights of its own, so the same rows can come
        // up at other rates.
        const auto* lottery = luck.Pick(master.MstSpinFilmPatternLotteryTable().All(), [&](const auto& row) {
            const bool counts = row.IsActive && row.FilmPatternLotteryGroupId == patterns;
            return !counts ? 0 : isFever ? row.FeverLotteryRate : row.UsualLotteryRate;
        });
        // Without a pattern all reels weigh 0, so the check below covers both a missing pattern
        // and a missing reel.
        const auto* reel = luck.Pick(master.MstSpinReelArrayTable().All(), [=](const MstSpinReelArray& row) {
            return row.IsActive && lottery && row.FilmPatternId == lottery->FilmPatternId ? row.LotteryRate
                                                                                          : 0;
        });
        if (!reel)
            throw Refusal(ErrorStatusCode::MasterDataNotFound, "there is no reel to spin");
        const auto& pattern = master.MstSpinFilmPatternTable().FindByFilmPatternId(reel->FilmPatternId);

        SpinOneTurnLotteryResult turn{.ReelArrayId = reel->ReelArrayId};
        std::vector<const MstSpinFilm*> films;
        for (const FilmRarityCode rarity : pattern.FilmRarityCodes) {
            // The films drawn so far are passed along, so that a turn doesn't show one twice.
            const MstSpinFilm* film = DrawFilm(rarity, isFever, films);
            films.push_back(film);
            turn.SpinLotteryResults.push_back(Develop(*film));
        }
        // The order matters: the index worked out below picks N, R or SR from this array.
        engine::List<CharacterId>* frames[] = {&turn.ShuffleNFrameCharacterIds,
                                               &turn.ShuffleRFrameCharacterIds,
                                               &turn.ShuffleSRFrameCharacterIds};
        for (auto* characters : frames)
            *characters = Shuffle();
        // A film that can be hit shows somebody who is in it.
        for (std::size_t i = 0; i < films.size(); ++i) {
            // The tens of this number choose the frame list and the ones a place counted from 1.
            // So 3 is the third N frame and 12 the second R frame; tens above 2 are held at SR.
            const auto frame = static_cast<std::uint32_t>(
                reel->SpinFrameRarities.at(SpinConstants::WinningFramePosition.at(i)));
            (*frames[std::min(frame / 10, 2U)])[frame % 10 - 1] = films[i]->CharacterIds.front();
        }
        return turn;
    }

    // Looks first among films with somebody from the team, and turns to the others if that gives
    // none. The isFever flag just changes the weights, not which films are open.
    const MstSpinFilm* DrawFilm(FilmRarityCode rarity, bool isFever,
                                const std::vector<const MstSpinFilm*>& others)
    {
        const auto draw = [&](bool onlyOfTeam) {
            return luck.Pick(master.MstSpinFilmTable().All(), [&](const MstSpinFilm& film) {
                const bool hasTeam = std::ranges::any_of(
                    film.CharacterIds, [this](CharacterId id) { return team.contains(id); });
                // A film must be active, have the wanted rarity and not be in this turn yet. The
                // team matters in the first round alone.
                const bool counts = film.IsActive && film.FilmRarityCode == rarity &&
                                    (hasTeam || !onlyOfTeam) && std::ranges::count(others, &film) == 0;
                return !counts ? 0 : isFever ? film.FeverLotteryRate : film.UsualLotteryRate;
            });
        };
        const MstSpinFilm* film = draw(true);
        if (!film)
            film = draw(false);
        if (!film)
            throw Refusal(ErrorStatusCode::MasterDataNotFound, "there are too few films");
        return film;
    }

    // Settles what a hit on this film would bring, before anybody knows whether it will be hit.
    SpinLotteryResult Develop(const MstSpinFilm& film)
    {
        SpinLotteryResult result{.FilmId = film.FilmId};
        result.DropCharacterIds.clear();
        for (const CharacterId character : film.CharacterIds) {
            // Each character has a chance of their own at the film's rate, so a film of three can
            // drop nothing, or for all three.
            if (luck.Hits(film.DropRate))
                result.DropCharacterIds.push_back(character);
        }
        const auto* snapshot =
            luck.Pick(master.MstSpinSnapshotTable().All(), [&](const MstSpinSnapshot& row) {
                // Only snapshots from the film's sets take part. The zero is unsigned because the
                // returns of a lambda must have the same type.
                if (!row.IsActive || std::ranges::count(film.SpinSetIds, row.SpinSetId) == 0)
                    return 0U;
                return row.SnapshotRarityCode == SnapshotRarityCode::SR  ? constants.SpinSnapshotLotteryRateSR
                       : row.SnapshotRarityCode == SnapshotRarityCode::R ? constants.SpinSnapshotLotteryRateR
                                                                         : constants.SpinSnapshotLotteryRateN;
            });
        // None stands for a film without a fitting snapshot.
        result.SnapshotId = snapshot ? snapshot->SnapshotId : SnapshotId::None;
        return result;
    }

    /// Five different ones of the cast.
    engine::List<CharacterId> Shuffle()
    {
        std::vector<CharacterId> cast;
        // The cast are the ids 1 to 21.
        for (std::uint32_t id = 1; id <= 21; ++id)
            cast.push_back(static_cast<CharacterId>(id));
        engine::List<CharacterId> chosen;
        for (int i = 0; i < 5; ++i) {
            const auto at = cast.begin() + luck.Below(static_cast<std::uint32_t>(cast.size()));
            chosen.push_back(*at);
            // Taking out the chosen one keeps the five different; the next draw runs over one
            // fewer.
            cast.erase(at);
        }
        return chosen;
    }

    const MemoryDatabase& master;
    const MstConstant& constants;
    // Used by all draws of this object.
    Luck luck;
    // The characters of the player's team, which DrawFilm prefers.
    std::set<CharacterId> team;
    /// Campaigns may bring rare films more often.
    FilmPatternLotteryGroupId patterns = FilmPatternLotteryGroupId::DefaultFilmPatternLotteryGroupId;
};

// Nothing of the play is stored until the draw has succeeded. The client gets all turns at once,
// and the same play is kept to check its report against.
SpinStartOutParam SpinStart(Call& call, Player& player, const SpinStartInParam&)
{
    const MstConstant& constants = ConstantsOf(call.master);
    ParamInfo& param = *player.state.ParamInfo;
    // Brings the stamina up to the present time first, so that what has come back since the last
    // look counts for the check.
    RecoverStamina(param, call.master, call.now);
    if (param.NowStamina < constants.ConsumeStaminaBySpin)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the player has too little stamina");
    Reels reels(call, player);
    SpinStartOutParam play;
    TeamSpinInfo& team = *player.state.TeamSpinInfo;
    // A fever that the last play has begun goes on.
    play.RemainingFeverTurn =
        team.RemainingFeverTurn > 0 ? team.RemainingFeverTurn : constants.SpinFeverTurns;
    // Comes on top of the remaining turns; both together are what CountFever later calls granted.
    play.ContinuationFeverTurn = reels.DrawContinuation();
    play.SpinUsualLotteryResult = reels.Draw(constants.SpinTurns, false);
    // Fever turns are drawn even if the play may never reach them, because the client decides
    // nothing about the draw.
    play.SpinFeverLotteryResult = reels.Draw(play.RemainingFeverTurn + play.ContinuationFeverTurn, true);

    // Taken after the draw, which can refuse for lack of master data; the player then loses no
    // stamina.
    param.NowStamina -= constants.ConsumeStaminaBySpin;
    RecoverStamina(param, call.master, call.now);
    AddToMissions(call, player, MissionType::StaminaTotalConsumedCount, constants.ConsumeStaminaBySpin);
    play.ParamInfo = player.state.ParamInfo;
    // SpinClear reads it back. A new start replaces an unfinished play.
    player.spinPlay = play;
    // The code is listed once, even when a play is started again without having been ended.
    if (std::ranges::count(player.playing, SkipInGameCheckCode::Spin) == 0)
        player.playing.push_back(SkipInGameCheckCode::Spin);
    return play;
}

// Shared by giving up and clearing. Without a running play it refuses, so one play can't be closed
// twice.
void Close(Player& player)
{
    // std::erase removes the mark and tells by its count whether there was one.
    if (std::erase(player.playing, SkipInGameCheckCode::Spin) == 0 || !player.spinPlay)
        throw Refusal(ErrorStatusCode::UnMatchInGamePlayStatus, "no spin is being played");
    player.spinPlay = nullptr;
}

// Gives no stamina back and leaves the team's fever values alone.
SpinGiveUpOutParam SpinGiveUp(Call&, Player& player, const SpinGiveUpInParam&)
{
    Close(player);
    return {};
}

// The end of a play.

struct Hit
{
    // Points into the drawn turns, so these must outlive the hit.
    const SpinLotteryResult* drawn;
    const MstSpinFilm* film;
    bool isKept;
    bool isFever;
};

/// Refuses what the reels couldn't have shown.
void FindHits(const Call& call, const Turns& turns, const Hits& told, bool isFever, std::vector<Hit>& hits)
{
    // The report may be shorter than the draw, but not longer.
    if (told.size() > turns.size())
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "more turns were played than drawn");
    // Turns are matched by place: the third report is looked up among the films of the third drawn
    // turn and no other.
    for (std::size_t i = 0; i < told.size(); ++i) {
        const auto& films = turns[i]->SpinLotteryResults;
        const auto film =
            std::ranges::find_if(films, [&](const auto& drawn) { return drawn->FilmId == told[i]->FilmId; });
        if (film == films.end())
            throw Refusal(ErrorStatusCode::InvalidPostParameter, "a film was hit that wasn't there");
        // Data of the hit comes from the draw and the master rows; the client's word counts just
        // for which film was hit and whether its snapshot is kept.
        hits.push_back({&**film, &call.master.MstSpinFilmTable().FindByFilmId((*film)->FilmId),
                        told[i]->IsKept, isFever});
    }
}

/// Where the fever stands after the play: it begins when the gauge is full, takes all turns that were granted
/// for it, and leaves the gauge empty.
void CountFever(const MstConstant& constants, const SpinStartOutParam& play, const std::vector<Hit>& hits,
                TeamSpinInfo& team)
{
    constexpr std::uint32_t full = SpinConstants::FeverGaugeMaximum;
    // The turns of the running fever plus a continuation, as SpinStart promised them.
    const std::uint32_t granted = play.RemainingFeverTurn + play.ContinuationFeverTurn;
    const auto played = static_cast<std::uint32_t>(std::ranges::count(hits, true, &Hit::isFever));
    std::uint32_t gauge = team.FeverGauge;
    // True when the fever was played to its end in this play. It goes false once the gauge has
    // been emptied for it, so that happens at most once.
    bool hasWholeFever = played > 0 && played >= granted;
    const auto spend = [&] {
        if (hasWholeFever && gauge >= full) {
            gauge = 0;
            hasWholeFever = false;
        }
    };
    // For a gauge that was already full before the first turn. Otherwise the loop empties it at
    // the hit that fills it.
    spend();
    for (const Hit& hit : hits) {
        if (hit.isFever)
            continue;
        // Only usual turns fill the gauge, by a fixed step for each character in the film: a film
        // of three adds three steps. What comes after the emptying counts towards the next fever.
        gauge += constants.IncreaseFeverGauge * static_cast<std::uint32_t>(hit.film->CharacterIds.size());
        spend();
    }
    // Held at the maximum before the cast to eight bits, as the sum may have run past it.
    team.FeverGauge = static_cast<std::uint8_t>(std::min(gauge, full));
    // With 10 turns granted and 4 played, 6 go on into the next play. A fever played to the end
    // leaves 0.
    team.RemainingFeverTurn = played > 0 && played < granted ? granted - played : 0;
}

// Pays out the hits of one play and gathers what the answer has to tell. Take is called once per
// hit; the three public lists grow with each call and are read at the end. It holds references to
// the call and the player, so both must outlive it.
class Gains
{
public:
    Gains(const Call& call, Player& player)
        : call(call), player(player), luck(call, player), team(TeamOf(player))
    {
    }

    // Characters whose NiceCount went up.
    RecordList<CharacterInfo> characters;
    // The sums of what was given, for the result screen, while changed holds the records
    // themselves.
    RecordList<RewardContent> contents;
    RewardCategoryInfo changed;

    // Keep has to come after the loop over the characters, which makes sure that their records
    // exist.
    void Take(const Hit& hit)
    {
        // The film's value after the increases of campaigns; each character in the film gets this
        // same amount.
        const std::uint32_t nice = Raised(call, hit.film->GetNiceCount, call.master.MstCampaignSpinTable(),
                                          &MstCampaignSpin::NiceRewardIncreaseRates);
        for (const CharacterId character : hit.drawn->DropCharacterIds)
            Drop(character);
        Give({RewardTypeCode::Item, static_cast<RewardTargetId>(ItemId::Coin), hit.film->GetCoin});
        for (std::size_t i = 0; i < hit.film->CharacterIds.size(); ++i) {
            const CharacterId character = hit.film->CharacterIds[i];
            const auto info =
                FindOrAdd(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, character});
            info->NiceCount += nice;
            Note(characters, info);
            // Story points are matched to the characters by place. The list may be shorter, and
            // those beyond its end get none.
            if (i < hit.film->GetCardStoryLevelExps.size())
                GiveStoryExp(character, hit.film->GetCardStoryLevelExps[i], hit.isFever);
        }
        if (hit.isKept)
            Keep(hit);
        CountScene(*hit.film);
    }

private:
    void Give(const RewardAmount& reward)
    {
        // Keeps rewards of nothing out of the list that the player sees.
        if (reward.count == 0)
            return;
        Grant(call, player, reward, changed);
        // Entries are kept by type and target together, so 100 coins from one film and 50 from
        // another show as one entry of 150.
        FindOrAdd(contents, Key{&RewardContent::RewardTypeCode, reward.type},
                  Key{&RewardContent::RewardTargetId, reward.target})
            ->RewardCount += reward.count;
    }

    void Drop(CharacterId character)
    {
        // Picks one of the character's rows by weight; if none can be picked, the drop gives
        // nothing.
        const auto* row =
            luck.Pick(call.master.MstSpinDropRewardTable().FindByCharacterId(character),
                      [](const MstSpinDropReward& r) { return r.IsActive ? r.LotteryRate : 0; });
        if (row)
            Give({row->RewardTypeCode, row->RewardTargetId, row->RewardCount});
    }

    void GiveStoryExp(CharacterId character, std::uint32_t exp, bool isFever)
    {
        const CardRules rules(call.master);
        // Any card of this character in the team gets the points, so two cards of the same one
        // both gain in full.
        for (const auto& card : team) {
            if (WhoIs(call, *card) != character)
                continue;
            // What the card still lacks to its highest story level, seen from the points it has
            // now.
            const std::uint32_t most =
                rules.ExpToMaxStoryLevel(card->CharacterCardId, card->CardStoryLevelTotalExp);
            const std::uint32_t factor =
                isFever ? ConstantsOf(call.master).CardStoryLevelExpIncreaseRateBySpin : 1;
            // Reads the card anew at each call, so it gives the level before and after the points
            // are added.
            const auto level = [&] {
                return rules.StoryLevel(card->CharacterCardId, card->CardStoryLevelTotalExp);
            };
            const auto before = level();
            // The factor is applied before the cap: 30 points at a factor of 2 are 60, but a card
            // that lacks 50 gets 50.
            card->CardStoryLevelTotalExp += std::min(exp * factor, most);
            // Counts levels and not points, so a gain within one level adds 0.
            AddToMissions(call, player, MissionType::CardTotalStoryLevelUpBySpin,
                          static_cast<std::uint32_t>(level() - before));
            Note(changed.CharacterCardInfos, card);
        }
    }

    /// Some missions wait for rare scenes, for two of the cast, or for everybody of a department.
    void CountScene(const MstSpinFilm& film)
    {
        using enum MissionType;
        AddToMissions(call, player, SpinSeeParticularRareDirection, 1,
                      {static_cast<std::uint32_t>(film.FilmRarityCode)});
        // The set is sorted and free of repeats, so pairs come with the lower id first. The
        // characters 2, 5 and 9 give the pairs 2-5, 2-9 and 5-9.
        const std::set<CharacterId> seen(film.CharacterIds.begin(), film.CharacterIds.end());
        for (auto first = seen.begin(); first != seen.end(); ++first) {
            for (auto second = std::next(first); second != seen.end(); ++second)
                AddToMissions(call, player, SpinSeePairCharacterParticularDirection, 1,
                              {static_cast<std::uint32_t>(*first), static_cast<std::uint32_t>(*second)});
        }
        std::map<CharacterGroupCode, bool> groups;
        ForEachActive(call.master.MstCharacterTable(), [&](const MstCharacter& character) {
            // A group starts as whole when its first member is met; later members find the entry
            // that is there.
            auto& isWhole = groups.try_emplace(character.CharacterGroupCode, true).first->second;
            // One active member who isn't in the film makes the group incomplete for good. Others
            // in the film do no harm.
            isWhole = isWhole && seen.contains(character.CharacterId);
        });
        for (const auto& [group, isWhole] : groups) {
            if (isWhole)
                AddToMissions(call, player, SpinSeeCharacterGroupParticularDirection, 1,
                              {static_cast<std::uint32_t>(group)});
        }
    }

    void Keep(const Hit& hit)
    {
        engine::List<CostumeMiniId> costumes;
        // Leaves an empty list and not an unset one when nobody has a costume set.
        costumes.clear();
        for (const CharacterId character : hit.film->CharacterIds) {
            const auto info =
                FindRecord(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, character});
            // The costume that the player has set for the spin; characters without one add
            // nothing, so the list can be shorter than the film's cast.
            if (const auto* worn =
                    info ? info->CostumeMiniSettings.Find(CostumeMiniSettingLocationCode::Spin) : nullptr)
                costumes.push_back(*worn);
        }
        // Must come before KeepSnapshot, which would refuse a full list and so break off the
        // payout halfway.
        MakeRoomForSnapshot(player);
        KeepSnapshot(call, player, hit.drawn->SnapshotId, costumes);
        // A snapshot without a master row is still kept, but has no rarity to count for a mission.
        if (const auto* row = call.master.MstSpinSnapshotTable().TryFindBySnapshotId(hit.drawn->SnapshotId))
            AddToMissions(call, player, MissionType::SpinTakeSnapshotSpecificRarity, 1,
                          {static_cast<std::uint32_t>(row->SnapshotRarityCode)});
    }

    const Call& call;
    Player& player;
    Luck luck;
    std::vector<engine::Shared<CharacterCardInfo>> team;
};

// Checks the whole report first, then closes the play, then pays out. A report that fails a check
// leaves the play open, so it can be sent again.
SpinClearOutParam SpinClear(Call& call, Player& player, const SpinClearInParam& request)
{
    if (!player.spinPlay)
        throw Refusal(ErrorStatusCode::UnMatchInGamePlayStatus, "no spin is being played");
    // A copy, because Close drops the stored play while the hits still point into the drawn turns.
    const SpinStartOutParam play = *player.spinPlay;
    std::vector<Hit> hits;
    // Usual hits come first in the list and fever hits after them; CountFever tells them apart by
    // their flag.
    FindHits(call, play.SpinUsualLotteryResult, request.UsualSpinSelectResults, false, hits);
    FindHits(call, play.SpinFeverLotteryResult, request.FeverSpinSelectResults, true, hits);
    const MstConstant& constants = ConstantsOf(call.master);
    // Fever turns count towards the length of the play: with a length of 10, seven usual and three
    // fever hits make a whole one.
    if (hits.size() != constants.SpinTurns)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the play isn't over");
    Close(player);

    Gains gains(call, player);
    // A fixed part for the play itself, to which each hit film adds its own.
    std::uint32_t rankExp = constants.BasicRankExpBySpin;
    for (const Hit& hit : hits) {
        gains.Take(hit);
        rankExp += hit.film->GetRankExp;
    }
    // Gets the same record of changes as the hits, so what it notes there goes out with this
    // answer.
    AddRankExp(call, player, rankExp, gains.changed);
    EarnPassPoints(call, player, constants.AddZembriBySpin);
    AddToMissions(call, player, MissionType::SpinClearTotalCount);
    TeamSpinInfo& team = *player.state.TeamSpinInfo;
    // Needs the play as it was granted, hence the copy and not the player's state.
    CountFever(constants, play, hits, team);
    // Runs after cards, characters and rank have gained, and before the story lists are read for
    // the answer.
    UnlockStories(call, player);
    return {.FeverGauge = team.FeverGauge,
            .CharacterCardInfos = gains.changed.CharacterCardInfos,
            .CharacterInfos = gains.characters,
            .ParamInfo = player.state.ParamInfo,
            .ItemInfos = gains.changed.ItemInfos,
            .RewardContents = gains.contents,
            .MainStoryInfos = player.state.MainStoryInfos,
            .CharacterStoryInfos = player.state.CharacterStoryInfos,
            .CharacterCardStoryInfos = player.state.CharacterCardStoryInfos,
            .RankRewardInfo = player.state.RankRewardInfo};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<SpinStart>("api/SpinStart"),
    AnsweredBy<SpinClear>("api/SpinClear"),
    AnsweredBy<SpinGiveUp>("api/SpinGiveUp"),
};

} // namespace

const Feature SpinPlayFeature{.endpoints = Rows};

} // namespace k7n::sandbox
