/*
 * Looks after the characters' records: what they wear and which bonuses for their nice count were
 * collected. CatchUp makes the records and hands out the costumes that need no card, and the
 * endpoints build on these records later. Changing clothes goes through WearerOf, which checks
 * ownership and finds the character, and Wear, which writes the choice. Collecting a bonus checks
 * the count, notes the bonus as received and grants its rewards.
 */
#include "sandbox/game/Characters.h"

#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/master/Characters.h"
#include "schema/messages/Characters.h"

#include <algorithm>

namespace k7n::sandbox {

namespace {

// May run again at any time: it adds records that are missing and fills places that are empty, but
// doesn't overwrite what the player has chosen. New rows in the master tables thus reach players
// who already have a state.
void CatchUp(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    ForEachActive(call.master.MstCharacterTable(), [&](const MstCharacter& character) {
        const auto info =
            FindOrAdd(state.CharacterInfos, Key{&CharacterInfo::CharacterId, character.CharacterId});
        // Turns a null list into an empty one, and leaves a list with entries as it is.
        if (info->ReceivedNiceBonusSequenceNos.IsNull())
            info->ReceivedNiceBonusSequenceNos.clear();
    });
    // Costumes that belong to no card are everybody's; the first one is worn.
    ForEachActive(call.master.MstCostumeModelTable(), [&](const MstCostumeModel& costume) {
        // A costume that belongs to a card isn't given away here.
        if (costume.CharacterCardId != CharacterCardId::NotSetCard)
            return;
        FindOrAdd(state.CostumeModelInfos, Key{&CostumeModelInfo::CostumeModelId, costume.CostumeModelId});
        // The reference stays good after the handle from FindOrAdd is gone, because the state's
        // list still holds the record.
        auto& worn = FindOrAdd(state.CharacterInfos, Key{&CharacterInfo::CharacterId, costume.CharacterId})
                         ->CostumeModelSettings;
        for (const auto place :
             {CostumeModelSettingLocationCode::Home, CostumeModelSettingLocationCode::Puzzle}) {
            // Only an empty place is filled. The first costume in the table's order takes it, and
            // later ones, like later runs, find it taken.
            if (!worn.Contains(place))
                worn[place] = costume.CostumeModelId;
        }
    });
    // The same for the mini costumes, which have only one place to fill here.
    ForEachActive(call.master.MstCostumeMiniTable(), [&](const MstCostumeMini& costume) {
        if (costume.CharacterCardId != CharacterCardId::NotSetCard)
            return;
        FindOrAdd(state.CostumeMiniInfos, Key{&CostumeMiniInfo::CostumeMiniId, costume.CostumeMiniId});
        auto& worn = FindOrAdd(state.CharacterInfos, Key{&CharacterInfo::CharacterId, costume.CharacterId})
                         ->CostumeMiniSettings;
        if (!worn.Contains(CostumeMiniSettingLocationCode::Spin))
            worn[CostumeMiniSettingLocationCode::Spin] = costume.CostumeMiniId;
    });
}

/// Who wears this costume; refuses one that the player doesn't have.
engine::Shared<CharacterInfo> WearerOf(const Call& call, const Player& player, CostumeModelId id)
{
    const MstCostumeModel* costume = call.master.MstCostumeModelTable().TryFindByCostumeModelId(id);
    // The id comes from the request, so it may name a costume that doesn't exist as well as one
    // that isn't owned; both are refused alike.
    if (!costume || !FindRecord(player.state.CostumeModelInfos, Key{&CostumeModelInfo::CostumeModelId, id}))
        throw Refusal(ErrorStatusCode::NotRecordFound, "the player doesn't have this costume");
    return FindRecord(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, costume->CharacterId});
}
engine::Shared<CharacterInfo> WearerOf(const Call& call, const Player& player, CostumeMiniId id)
{
    const MstCostumeMini* costume = call.master.MstCostumeMiniTable().TryFindByCostumeMiniId(id);
    if (!costume || !FindRecord(player.state.CostumeMiniInfos, Key{&CostumeMiniInfo::CostumeMiniId, id}))
        throw Refusal(ErrorStatusCode::NotRecordFound, "the player doesn't have this costume");
    return FindRecord(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, costume->CharacterId});
}

// Serves both kinds of costume: the type of the id picks the right WearerOf, and the member
// pointer tells which settings to write.
template <class Id, class Place>
void Wear(const Call& call, const Player& player, const engine::List<Id>& costumes,
          engine::Dictionary<Place, Id> CharacterInfo::*worn, Place place)
{
    std::vector<engine::Shared<CharacterInfo>> wearers;
    // Every costume is checked before the first is put on, so a refusal leaves all characters
    // dressed as they were.
    for (const Id id : costumes)
        wearers.push_back(WearerOf(call, player, id));
    // Wearers and costumes share their index. If two costumes belong to the same character, the
    // later one in the request stays on.
    for (std::size_t i = 0; i < wearers.size(); ++i)
        ((*wearers[i]).*worn)[place] = costumes[i];
}

CostumeModelSetOutParam CostumeModelSet(Call& call, Player& player, const CostumeModelSetInParam& request)
{
    Wear(call, player, request.CostumeModelIds, &CharacterInfo::CostumeModelSettings,
         request.CostumeModelSettingLocationCode);
    return {};
}

CostumeMiniSetOutParam CostumeMiniSet(Call& call, Player& player, const CostumeMiniSetInParam& request)
{
    Wear(call, player, request.CostumeMiniIds, &CharacterInfo::CostumeMiniSettings,
         request.CostumeMiniSettingLocationCode);
    return {};
}

// Gives the reward of one step of the nice count, once for each character and step.
NiceBonusGetRewardOutParam NiceBonusGetReward(Call& call, Player& player,
                                              const NiceBonusGetRewardInParam& request)
{
    const MstCharacterNiceBonus* bonus =
        call.master.MstCharacterNiceBonusTable().TryFindByCharacterIdAndNiceBonusSequenceNo(
            request.CharacterId, request.NiceBonusSequenceNo);
    const auto character =
        FindRecord(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, request.CharacterId});
    // The order matters: the bonus and the character are tested for null before their counts are
    // compared. A count equal to the key is enough, so a bonus at 10 can be had with exactly 10.
    if (!bonus || !character || character->NiceCount < bonus->KeyNiceCount)
        throw Refusal(ErrorStatusCode::NotRecordFound, "the player hasn't earned this bonus");
    // A reference into the player's record, so the entry added below is kept and stops a second
    // request for the same bonus.
    auto& received = character->ReceivedNiceBonusSequenceNos;
    if (std::ranges::count(received, bonus->NiceBonusSequenceNo) > 0)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the player has this bonus already");
    received.push_back(bonus->NiceBonusSequenceNo);
    RewardCategoryInfo changed;
    Grant(call, player, bonus->DirectRewardGroupId, changed);
    return {.RewardCategoryInfo = std::move(changed), .CharacterInfo = character};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<NiceBonusGetReward>("api/NiceBonusGetReward"),
    AnsweredBy<CostumeModelSet>("api/CostumeModelSet"),
    AnsweredBy<CostumeMiniSet>("api/CostumeMiniSet"),
};

} // namespace

// A character without a record counts as 0, so callers needn't check for one first.
std::uint32_t NiceCount(const GameInfoOutParam& state, CharacterId character)
{
    const auto info = FindRecord(state.CharacterInfos, Key{&CharacterInfo::CharacterId, character});
    return info ? info->NiceCount : 0;
}

const Feature CharacterFeature{.endpoints = Rows, .catchUp = CatchUp};

} // namespace k7n::sandbox
