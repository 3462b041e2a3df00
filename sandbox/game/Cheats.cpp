// What the makers' screens and tests ask for: any state of a player, at once and for nothing.

#include "schema/messages/Cheats.h"

#include "sandbox/game/Cards.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "sandbox/game/Spin.h"
#include "sandbox/game/Stamina.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Home.h"
#include "schema/master/Items.h"
#include "schema/master/Missions.h"
#include "schema/master/Music.h"
#include "schema/master/Profile.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/SpinScenes.h"
#include "schema/master/Stories.h"

namespace k7n::sandbox {

namespace {

/// What nothing else would know what to make of never gets into a player's records.
void Require(bool isKnown, const char* what)
{
    // The word in what ends the message, so "level" gives "there is no such level".
    if (!isKnown)
        throw Refusal(ErrorStatusCode::NotRecordFound, std::string("there is no such ") + what);
}

// Scans the table by a single field and returns at the end whether a row matched. It does not ask
// whether that row is active, so a request may name an inactive id that the "all" branch of Chosen
// would pass over.
template <class Table, class Row, class T>
bool Has(const Table& table, T Row::*field, T value)
{
    return std::ranges::count(table.All(), value, field) > 0;
}

// Possessions.

/// The ids that a request names, or those of all active rows.
template <class Row, class Id, class Table>
engine::List<Id> Chosen(const engine::List<Id>& ids, bool isAll, const Table& table, Id Row::*key)
{
    // Every named id is checked before the list is returned, so one unknown id refuses the whole
    // request before the caller has given anything. Duplicates stay in the list: an id named twice
    // is granted twice.
    if (!isAll) {
        for (const Id id : ids)
            Require(Has(table, key, id), "id");
        return ids;
    }
    // With isAll set, the ids of the request are neither read nor checked.
    engine::List<Id> all;
    ForEachActive(table, [&](const Row& row) { all.push_back(row.*key); });
    return all;
}

// Ids of cards, pins, songs and the rest all become a RewardTargetId here; only the type passed
// beside them tells Grant which table the number belongs to. A wrong pairing of type and ids would
// still compile.
template <class Id>
void GiveEach(const Call& call, Player& player, RewardTypeCode type, const engine::List<Id>& ids,
              std::uint32_t count = 1)
{
    // Grant needs somewhere to note its changes, but these notes are dropped: the callers answer
    // with the player's whole list instead.
    RewardCategoryInfo changed;
    for (const Id id : ids)
        Grant(call, player, {type, static_cast<RewardTargetId>(id), count}, changed);
}

CheatCharacterCardOutParam GiveCards(Call& call, Player& player, const CheatCharacterCardInParam& request)
{
    // A CardGiveCount of 0 becomes 1, so naming a card is enough to get it. Three ids with a count
    // of 2 make three grants of 2 each.
    GiveEach(call, player, RewardTypeCode::CharacterCard,
             Chosen(request.CharacterCardIds, request.IsAllCardComplete, call.master.MstCharacterCardTable(),
                    &MstCharacterCard::CharacterCardId),
             std::max(request.CardGiveCount, 1U));
    return {.CharacterCardInfos = player.state.CharacterCardInfos};
}

CheatCostumeModelOutParam GiveCostumeModels(Call& call, Player& player,
                                            const CheatCostumeModelInParam& request)
{
    // No count is passed, so GiveEach grants one of each model.
    GiveEach(call, player, RewardTypeCode::CostumeModel,
             Chosen(request.CostumeModelIds, request.IsAllCostumeModelComplete,
                    call.master.MstCostumeModelTable(), &MstCostumeModel::CostumeModelId));
    return {.CostumeModelInfos = player.state.CostumeModelInfos};
}

CheatCostumeMiniOutParam GiveCostumeMinis(Call& call, Player& player, const CheatCostumeMiniInParam& request)
{
    GiveEach(call, player, RewardTypeCode::CostumeMini,
             Chosen(request.CostumeMiniIds, request.IsAllCostumeMiniComplete,
                    call.master.MstCostumeMiniTable(), &MstCostumeMini::CostumeMiniId));
    return {.CostumeMiniInfos = player.state.CostumeMiniInfos};
}

CheatHomeBackgroundOutParam GiveBackgrounds(Call& call, Player& player,
                                            const CheatHomeBackgroundInParam& request)
{
    GiveEach(call, player, RewardTypeCode::HomeBackground,
             Chosen(request.BackgroundIds, request.IsAllHomeBackgroundComplete,
                    call.master.MstHomeBackgroundTable(), &MstHomeBackground::BackgroundId));
    return {.HomeBackgroundInfos = player.state.HomeBackgroundInfos};
}

CheatHonorOutParam GiveHonors(Call& call, Player& player, const CheatHonorInParam& request)
{
    GiveEach(call, player, RewardTypeCode::Honor,
             Chosen(request.HonorIds, request.IsAllHonorComplete, call.master.MstHonorTable(),
                    &MstHonor::HonorId));
    return {.HonorInfos = player.state.HonorInfos};
}

CheatPinOutParam GivePins(Call& call, Player& player, const CheatPinInParam& request)
{
    // As with cards, a Count of 0 still gives one of each pin.
    GiveEach(call, player, RewardTypeCode::Pin,
             Chosen(request.PinIds, request.IsAllPinComplete, call.master.MstPinTable(), &MstPin::PinId),
             std::max(request.Count, 1U));
    return {.PinInfos = player.state.PinInfos};
}

CheatMusicOutParam GiveMusic(Call& call, Player& player, const CheatMusicInParam& request)
{
    GiveEach(call, player, RewardTypeCode::Music,
             Chosen(request.MusicIds, request.IsAllHonorComplete, call.master.MstMusicTable(),
                    &MstMusic::MusicId));
    return {.MusicInfos = player.state.MusicInfos};
}

// Sets the count instead of adding to it: a player with 50 of an item and a request for 20 ends
// with 20. A count of 0 is allowed and leaves the record in place, and an item named twice simply
// gets the same value again.
CheatItemCountOutParam SetItemCounts(Call& call, Player& player, const CheatItemCountInParam& request)
{
    CheatItemCountOutParam answer;
    // The request has no flag for all items, hence the fixed false. Chosen runs once, before the
    // loop body, so an unknown id refuses the request while all counts are still untouched.
    for (const ItemId id : Chosen(request.ItemIds, false, call.master.MstItemTable(), &MstItem::ItemId)) {
        // Adds a record for an item that the player has never had, so there is something to set.
        const auto item = FindOrAdd(player.state.ItemInfos, Key{&ItemInfo::ItemId, id});
        item->ItemCount = request.ItemCount;
        Note(answer.ItemInfos, item);
    }
    return answer;
}

PresentAddOutParam AddPresents(Call& call, Player& player, const PresentAddInParam& request)
{
    // Stands before the loop, so an unknown present is refused even when AddPresentCount is 0.
    Require(Has(call.master.MstPresentTable(), &MstPresent::PresentId, request.PresentId), "present");
    for (std::uint32_t i = 0; i < request.AddPresentCount; ++i)
        SendPresent(call, player, request.PresentId);
    return {.ReceivablePresentBoxRewardInfo = player.state.ReceivablePresentBoxRewardInfo};
}

AddSpinSnapshotKeepOutParam AddSnapshots(Call& call, Player& player,
                                         const AddSpinSnapshotKeepInParam& request)
{
    // The snapshots show what the characters wear in the Spin location at this moment. One list is
    // gathered up front and used for each snapshot of the request.
    engine::List<CostumeMiniId> costumes;
    for (const auto& character : player.state.CharacterInfos) {
        // A character without a costume set for this location adds nothing, so the list may be
        // shorter than the cast, or empty.
        if (const auto* worn = character->CostumeMiniSettings.Find(CostumeMiniSettingLocationCode::Spin))
            costumes.push_back(*worn);
    }
    for (const SnapshotId id :
         Chosen(request.SnapshotIds, false, call.master.MstSpinSnapshotTable(), &MstSpinSnapshot::SnapshotId))
        KeepSnapshot(call, player, id, costumes);
    return {.SpinKeepInfos = player.state.SpinInfo->SpinKeepInfos};
}

// Growth.

/// A list holds the value to set, or nothing to leave it.
template <class T>
void SetIfGiven(T& value, const engine::List<T>& given)
{
    // An empty list has no element 0 to read, so this return must come first. Of a longer list,
    // only the first value counts.
    if (given.empty())
        return;
    // A number from the client that matches no enumerator has an empty name; this keeps it out of
    // the record.
    Require(!EnumName(given[0]).empty(), "value");
    value = given[0];
}

// A card's record keeps total experience and not a level, so a level is set by writing the
// experience at which it starts. Progress within the former level is lost, and a lower level than
// before is possible.
void SetLevels(const Call& call, CharacterCardInfo& card, const CheatCharacterCardStatusInParam& request)
{
    // Needed only for the rarity, which picks the table of story levels. Without a row, the story
    // level is left alone while the card level can still be set.
    const MstCharacterCard* row =
        call.master.MstCharacterCardTable().TryFindByCharacterCardId(card.CharacterCardId);
    if (!request.CardLevel.empty()) {
        if (const auto* level =
                call.master.MstCharacterCardLevelTable().TryFindByCardLevel(request.CardLevel[0]))
            card.CardLevelTotalExp = level->StartExp;
    }
    // SetCardStatus has only made sure that some rarity has this story level. A card whose own
    // rarity lacks it keeps its experience, so one request can serve cards of mixed rarities.
    if (!request.CardStoryLevel.empty() && row) {
        if (const auto* level =
                call.master.MstCharacterCardStoryLevelTable().TryFindByCardRarityCodeAndCardStoryLevel(
                    row->CardRarityCode, request.CardStoryLevel[0]))
            card.CardStoryLevelTotalExp = level->StartExp;
    }
}

CheatCharacterCardStatusOutParam SetCardStatus(Call& call, Player& player,
                                               const CheatCharacterCardStatusInParam& request)
{
    const MemoryDatabase& master = call.master;
    // An empty list means that the level is not to change, so it passes. Testing for that first
    // also keeps element 0 from being read when there is none.
    Require(request.CardLevel.empty() || Has(master.MstCharacterCardLevelTable(),
                                             &MstCharacterCardLevel::CardLevel, request.CardLevel[0]),
            "level");
    Require(request.CardStoryLevel.empty() ||
                Has(master.MstCharacterCardStoryLevelTable(), &MstCharacterCardStoryLevel::CardStoryLevel,
                    request.CardStoryLevel[0]),
            "story level");
    CheatCharacterCardStatusOutParam answer;
    for (const auto& card : player.state.CharacterCardInfos) {
        // Walks the cards that the player owns, so an id of a card he lacks is passed over without
        // a refusal and no card is added. The flag for all cards makes the list of ids irrelevant.
        if (!request.IsAllCardStatusComplete &&
            std::ranges::count(request.CharacterCardIds, card->CharacterCardId) == 0)
            continue;
        SetLevels(call, *card, request);
        SetIfGiven(card->RevisionRank, request.RevisionRank);
        SetIfGiven(card->SpSkillLevel, request.SpSkillLevel);
        SetIfGiven(card->AutoSkillLevel, request.AutoSkillLevel);
        SetIfGiven(card->CombinationLevel, request.CombinationLevel);
        SetIfGiven(card->LimitBreakCount, request.LimitBreakCount);
        // Added after the setters, and only for cards that were meant, so the answer tells of
        // these and not of the whole collection.
        answer.CharacterCardInfos.push_back(card);
    }
    return answer;
}

// Sets the same count for each named character. It looks records up and never adds one: an id
// without a record is skipped and missing from the answer.
CheatNiceCountOutParam SetNiceCounts(Call&, Player& player, const CheatNiceCountInParam& request)
{
    CheatNiceCountOutParam answer;
    for (const CharacterId id : request.CharacterIds) {
        if (const auto info = FindRecord(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, id})) {
            info->NiceCount = request.NiceCount;
            answer.CharacterInfos.push_back(info);
        }
    }
    return answer;
}

AddRankExpOutParam GiveRankExp(Call& call, Player& player, const AddRankExpInParam& request)
{
    RewardCategoryInfo changed;
    // Adds to the experience by way of AddRankExp, whereas SetRank overwrites the total directly.
    AddRankExp(call, player, request.RankExp, changed);
    return {.ParamInfo = player.state.ParamInfo};
}

CheatRankOutParam SetRank(Call& call, Player& player, const CheatRankInParam& request)
{
    // The lookup gives a null pointer for an unknown rank, which Require takes as false. The
    // dereference below relies on that check.
    const MstRank* rank = call.master.MstRankTable().TryFindByRank(request.Rank);
    Require(rank, "rank");
    // Puts the player at the very start of the rank, which may also be below the one he had.
    player.state.ParamInfo->RankTotalExp = rank->RankStartExp;
    // The experience was written directly, so the missions that count ranks are told here. This
    // and BringUpToDate must come before the answer is built, because it carries stories and
    // missions that may follow from the new rank.
    SetMissions(call, player, MissionType::UserRankUp, request.Rank);
    BringUpToDate(call, player);
    return {.ParamInfo = player.state.ParamInfo,
            .MainStoryInfos = player.state.MainStoryInfos,
            .MissionInfos = player.state.MissionInfos};
}

CheatStaminaOutParam SetStamina(Call& call, Player& player, const CheatStaminaInParam& request)
{
    // Written before RecoverStamina, which then works from the new count and the time of this
    // call.
    player.state.ParamInfo->NowStamina = request.StaminaCount;
    RecoverStamina(*player.state.ParamInfo, call.master, call.now);
    return {.ParamInfo = player.state.ParamInfo};
}

// Missions.

ZembriAddOutParam GivePassPoints(Call& call, Player& player, const ZembriAddInParam& request)
{
    AddPassPoints(call, player, request.ZembriCount);
    return {.ZembriPassMissionInfos = player.state.ZembriPassMissionInfos};
}

CheatMissionOutParam SetMissionProgress(Call& call, Player& player, const CheatMissionInParam& request)
{
    // The request has two modes. With the flag, each step of each active sequence is completed and
    // the type, progress and values are ignored; without it, only the missions that SetMissions
    // picks by type and values are moved.
    if (request.IsAllMissionCompleted) {
        ForEachActive(call.master.MstMissionSequenceTable(), [&](const MstMissionSequence& step) {
            CompleteMission(call, player, step.MissionId, step.MissionSequenceNo);
        });
    } else {
        SetMissions(call, player, request.MissionType, request.Progress,
                    {request.Value1, request.Value2, request.Value3});
    }
    return {.MissionInfos = player.state.MissionInfos};
}

CheatLoginTotalDaysOutParam SetLoginDays(Call&, Player& player, const CheatLoginTotalDaysInParam& request)
{
    // Only the total is written; no mission progress is set along with it, unlike in SetRank.
    player.state.LoginInfo->LoginTotalDays = request.LoginTotalDays;
    return {.LoginInfo = player.state.LoginInfo};
}

// Stages and stories.

engine::Shared<PuzzleStageInfo> StageOf(const Player& player, PuzzleMapId mapId, PuzzleStageNo stage,
                                        PuzzleType side)
{
    // Stages lie within their map's record, so the map has to be found first.
    const auto map =
        FindRecord(player.state.PuzzleInfo->PuzzleMapInfos, Key{&PuzzleMapInfo::PuzzleMapId, mapId});
    // The stage number alone is not enough: the side is part of the key. A map that was not found
    // leads to the same null result as a missing stage, so both end in one refusal.
    const auto info = map ? FindRecord(map->PuzzleStageInfos, Key{&PuzzleStageInfo::PuzzleStageNo, stage},
                                       Key{&PuzzleStageInfo::PuzzleType, side})
                          : nullptr;
    // Callers dereference the result without a check of their own, so null must never get past
    // this line.
    Require(info != nullptr, "stage");
    return info;
}

CheatPuzzleClearStatusOutParam SetClearStatus(Call&, Player& player,
                                              const CheatPuzzleClearStatusInParam& request)
{
    // The stage and the score rank are both checked before the first write, so a refused request
    // leaves the stage as it was. The values are then stored as sent, even when they are lower
    // than the old ones.
    const auto stage = StageOf(player, request.PuzzleMapId, request.PuzzleStageNo, request.PuzzleType);
    Require(!EnumName(request.PuzzleScoreRank).empty(), "score rank");
    stage->HighScore = request.HighScore;
    stage->MaxCombo = request.MaxCombo;
    stage->PuzzleScoreRank = request.PuzzleScoreRank;
    return {.PuzzleStageInfo = stage};
}

void OpenStage(PuzzleStageInfo& stage)
{
    // There are two conditions on a stage, and both are marked as met, whichever of them was still
    // unmet.
    stage.IsClearedUnlockConditionA = stage.IsClearedUnlockConditionB = true;
}

CheatPuzzleStageUnlockOutParam OpenStages(Call&, Player& player, const CheatPuzzleStageUnlockInParam& request)
{
    // Runs even when all stages are asked for, so an unknown stage in the list refuses the request
    // in that case too.
    for (const auto& id : request.PuzzleStageIdentifiers)
        OpenStage(*StageOf(player, id->PuzzleMapId, id->PuzzleStageNo, id->PuzzleType));
    if (request.IsAllStageUnlock) {
        // Covers the stages already in the player's records and adds none from master data.
        for (const auto& map : player.state.PuzzleInfo->PuzzleMapInfos) {
            for (const auto& stage : map->PuzzleStageInfos)
                OpenStage(*stage);
        }
    }
    return {.PuzzleInfo = player.state.PuzzleInfo};
}

ResetCoinStageCoolTimeOutParam WakeCoinStages(Call&, Player& player, const ResetCoinStageCoolTimeInParam&)
{
    // Clears the stored time instead of setting it to now, so the result does not depend on the
    // clock.
    player.state.PuzzleInfo->NextCoinStagePlayableTime = {};
    return {.PuzzleInfo = player.state.PuzzleInfo};
}

/// One of the numbers that name a section, as master data and the player's records call it.
template <class Row, class Info, class K>
struct SectionKey
{
    // The same number in two places: a field of the master row and a field of the player's record.
    // Both share the type K, so a pair whose types differ does not compile.
    K Row::*ofRow;
    K Info::*ofInfo;
    std::uint32_t number;

    // The request brings plain numbers, while the fields may have types of their own; the cast
    // happens here so that comparing and adding use the same value.
    K Value() const { return static_cast<K>(number); }
};

template <class Table, class Info, class... Keys>
void OpenSection(const Table& table, RecordList<Info>& sections, Keys... keys)
{
    // A row is meant only if all keys match. With thread 1, chapter 2 and section 3, a row for
    // thread 1, chapter 2, section 4 does not count.
    const auto isMeant = [&](const auto& row) { return ((row.*keys.ofRow == keys.Value()) && ...); };
    // Must come before FindOrAdd, which would otherwise add a record for a section that master
    // data does not have.
    Require(std::ranges::any_of(table.All(), isMeant), "story");
    // The keys that picked the master row also pick the player's record, and a section that he has
    // no record of yet gets one.
    FindOrAdd(sections, Key{keys.ofInfo, keys.Value()}...)->IsUnlocked = true;
}

UnlockStoryOutParam OpenStory(Call& call, Player& player, const UnlockStoryInParam& request)
{
    // What these ids stand for depends on the kind of story, so they are reduced to plain numbers
    // here, and each case below gives them their types through SectionKey.
    const auto base = static_cast<std::uint32_t>(request.StoryTargetBaseId);
    const auto chapter = static_cast<std::uint32_t>(request.StoryTargetChapterId);
    const auto section = static_cast<std::uint32_t>(request.StoryTargetSectionNo);
    GameInfoOutParam& state = player.state;
    switch (request.StoryTypeCode) {
    case StoryTypeCode::Main: {
        using Row = MstMainStorySection;
        using Info = MainStoryInfo;
        OpenSection(call.master.MstMainStorySectionTable(), state.MainStoryInfos,
                    SectionKey{&Row::MainStoryThreadNo, &Info::MainStoryThreadNo, base},
                    SectionKey{&Row::MainStoryChapterNo, &Info::MainStoryChapterNo, chapter},
                    SectionKey{&Row::MainStorySectionNo, &Info::MainStorySectionNo, section});
        break;
    }
    // Here the base id is the character, where main stories have their thread.
    case StoryTypeCode::Character: {
        using Row = MstCharacterStorySection;
        using Info = CharacterStoryInfo;
        OpenSection(call.master.MstCharacterStorySectionTable(), state.CharacterStoryInfos,
                    SectionKey{&Row::CharacterId, &Info::CharacterId, base},
                    SectionKey{&Row::CharacterStoryChapterNo, &Info::CharacterStoryChapterNo, chapter},
                    SectionKey{&Row::CharacterStorySectionNo, &Info::CharacterStorySectionNo, section});
        break;
    }
    case StoryTypeCode::Card: { // The numbers of cards and events come as the chapter.
        using Row = MstCharacterCardStorySection;
        using Info = CharacterCardStoryInfo;
        // Two keys are enough for a card's section; the base id is not read.
        OpenSection(
            call.master.MstCharacterCardStorySectionTable(), state.CharacterCardStoryInfos,
            SectionKey{&Row::CharacterCardId, &Info::CharacterCardId, chapter},
            SectionKey{&Row::CharacterCardStorySectionNo, &Info::CharacterCardStorySectionNo, section});
        break;
    }
    case StoryTypeCode::Event: {
        using Row = MstEventStorySection;
        using Info = EventStoryInfo;
        // As with cards, the chapter field carries the id and the base is ignored.
        OpenSection(call.master.MstEventStorySectionTable(), state.EventStoryInfos,
                    SectionKey{&Row::EventId, &Info::EventId, chapter},
                    SectionKey{&Row::EventStorySectionNo, &Info::EventStorySectionNo, section});
        break;
    }
    // Require throws here, so an unknown kind never reaches the answer below.
    default:
        Require(false, "kind of stories");
    }
    // All four lists go out whatever the kind was, though only one of them can have changed.
    return {.MainStoryInfos = state.MainStoryInfos,
            .CharacterStoryInfos = state.CharacterStoryInfos,
            .CharacterCardStoryInfos = state.CharacterCardStoryInfos,
            .EventStoryInfos = state.EventStoryInfos};
}

// Counts that begin anew.

ResetExchangeExchangedCountOutParam ResetExchangedCounts(Call&, Player& player,
                                                         const ResetExchangeExchangedCountInParam&)
{
    // Clears the total along with the month's count. The product records themselves stay.
    for (const auto& exchange : player.state.ExchangeInfos) {
        for (const auto& product : exchange->ExchangeProductInfos)
            product->TotalExchangedCount = product->MonthExchangedCount = 0;
    }
    return {.ExchangeInfos = player.state.ExchangeInfos};
}

ResetShopPurchaseCountOutParam ResetPurchaseCounts(Call&, Player& player,
                                                   const ResetShopPurchaseCountInParam&)
{
    // Zeroes the counts but keeps the records; PurchaseInfo is sent back unchanged.
    for (const auto& product : player.state.PurchaseProductInfos)
        product->PurchaseCount = 0;
    return {.PurchaseProductInfos = player.state.PurchaseProductInfos,
            .PurchaseInfo = player.state.PurchaseInfo};
}

ResetGachaOutParam ResetGachas(Call&, Player& player, const ResetGachaInParam& request)
{
    // One test for both the counts and the history, so they always concern the same gachas. With
    // IsResetAll false and GachaIds holding only 7, just the buttons and draws of gacha 7 are
    // touched.
    const auto isMeant = [&](GachaId id) {
        return request.IsResetAll || std::ranges::count(request.GachaIds, id) > 0;
    };
    for (const auto& gacha : player.state.GachaInfos) {
        for (const auto& button : gacha->GachaButtonInfos) {
            // Resets the running count and today's count together, with or without the history
            // flag.
            if (isMeant(gacha->OpenGachaId))
                button->GachaRunCount = button->NowTodayGachaRunCount = 0;
        }
    }
    // Past draws are erased only on request, since the counts can begin anew without losing them.
    if (request.IsResetHistory)
        std::erase_if(player.state.GachaHistoryInfos,
                      [&](const auto& draw) { return isMeant(draw->GachaId); });
    return {};
}

/// The next call is the first of its day, week and month.
TimeResetOutParam ResetTime(Call&, Player& player, const TimeResetInParam&)
{
    // GameDay makes an empty day of an empty time, and that differs from the day of a present
    // call. This is how the change of day comes about, without touching any daily count here.
    player.lastCallTime = {};
    return {};
}

// AnsweredBy reads the message types from each function's signature and adds the decoding and
// encoding. That is why functions that do not use the Call still take one: another order or set of
// parameters would match no Answerer. All of these take a Player, so each row is marked as needing
// one. A new function answers nothing until it has a row here.
constexpr Endpoint Rows[] = {
    AnsweredBy<GiveCards>("debug/CheatCharacterCard"),
    AnsweredBy<GiveCostumeModels>("debug/CheatCostumeModel"),
    AnsweredBy<GiveCostumeMinis>("debug/CheatCostumeMini"),
    AnsweredBy<GiveBackgrounds>("debug/CheatHomeBackground"),
    AnsweredBy<GiveHonors>("debug/CheatHonor"),
    AnsweredBy<GivePins>("debug/CheatPin"),
    AnsweredBy<GiveMusic>("debug/CheatMusic"),
    AnsweredBy<SetItemCounts>("debug/CheatItemCount"),
    AnsweredBy<AddPresents>("debug/PresentAdd"),
    AnsweredBy<AddSnapshots>("debug/AddSpinSnapshotKeep"),
    AnsweredBy<SetCardStatus>("debug/CheatCharacterCardStatus"),
    AnsweredBy<SetNiceCounts>("debug/CheatNiceCount"),
    AnsweredBy<GiveRankExp>("debug/AddRankExp"),
    AnsweredBy<SetRank>("debug/CheatRank"),
    AnsweredBy<SetStamina>("debug/CheatStamina"),
    AnsweredBy<GivePassPoints>("debug/ZembriAdd"),
    AnsweredBy<SetMissionProgress>("debug/CheatMission"),
    AnsweredBy<SetLoginDays>("debug/CheatLoginTotalDays"),
    AnsweredBy<SetClearStatus>("debug/CheatPuzzleClearStatus"),
    AnsweredBy<OpenStages>("debug/CheatPuzzleStageUnlock"),
    AnsweredBy<WakeCoinStages>("debug/ResetCoinStageCoolTime"),
    AnsweredBy<OpenStory>("debug/UnlockStory"),
    AnsweredBy<ResetExchangedCounts>("debug/ResetExchangeExchangedCount"),
    AnsweredBy<ResetPurchaseCounts>("debug/ResetShopPurchaseCount"),
    AnsweredBy<ResetGachas>("debug/ResetGacha"),
    AnsweredBy<ResetTime>("debug/TimeReset"),
};

} // namespace

// Has endpoints only: nothing is caught up for a player between calls.
const Feature CheatFeature{.endpoints = Rows};

} // namespace k7n::sandbox
