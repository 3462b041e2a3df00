/*
 * Gives players their cards and lets them mark favourites. A player whose card list is still null
 * gets one starting card for each member of the cast, by way of AddCard. AddCard is also open to
 * other features and either makes a new record or counts one more copy, so a card has one record
 * however often it is given.
 */
#include "sandbox/game/Cards.h"

#include "sandbox/game/Characters.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "schema/master/Cards.h"
#include "schema/messages/CardGrowth.h"
#include "schema/messages/Cards.h"

namespace k7n::sandbox {

namespace {

void CatchUp(const Call& call, Player& player)
{
    // Null means that no card was ever given; any list that is there, even an empty one, is left
    // alone.
    if (!player.state.CharacterCardInfos.IsNull())
        return;
    for (std::uint32_t character = 1; character <= CastSize; ++character)
        AddCard(call, player, FirstRCard(character));
}

CardFavoriteOutParam CardFavorite(Call&, Player& player, const CardFavoriteInParam& request)
{
    CardFavoriteOutParam answer;
    // All cards are found before the first is changed, so a missing one refuses the request
    // without half of it done.
    for (const CharacterCardId id : request.CharacterCardIds) {
        const auto card =
            FindRecord(player.state.CharacterCardInfos, Key{&CharacterCardInfo::CharacterCardId, id});
        if (!card)
            throw Refusal(ErrorStatusCode::NotRecordFound, "the player doesn't have this card");
        answer.CharacterCardInfos.push_back(card);
    }
    // Flips the mark instead of setting it, so a card named twice ends as it began.
    for (const auto& card : answer.CharacterCardInfos)
        card->IsFavorite = !card->IsFavorite;
    return answer;
}

constexpr Endpoint Rows[] = {
    AnsweredBy<CardFavorite>("api/CardFavorite"),
};

} // namespace

CharacterCardId FirstRCard(std::uint32_t character)
{
    // The ids follow one another and characters count from 1, so character 1 gets FirstRCard01
    // itself.
    return static_cast<CharacterCardId>(static_cast<std::uint32_t>(CharacterCardId::FirstRCard01) +
                                        character - 1);
}

engine::Shared<CharacterCardInfo> AddCard(const Call& call, Player& player, CharacterCardId card)
{
    const CharacterId character = call.master.MstCharacterCardTable().FindByCharacterCardId(card).CharacterId;
    // Stands before the search for an owned card, so that further copies count for the mission
    // too.
    AddToMissions(call, player, MissionType::CardTotalGetCountByCharacter, 1,
                  {static_cast<std::uint32_t>(character)});
    auto& cards = player.state.CharacterCardInfos;
    if (auto owned = FindRecord(cards, Key{&CharacterCardInfo::CharacterCardId, card})) {
        ++owned->DuplicatedCardCount;
        return owned;
    }
    const auto added = FindOrAdd(cards, Key{&CharacterCardInfo::CharacterCardId, card});
    added->FirstGotTime = call.now;
    added->SpSkillLevel = SpSkillLevel::One;
    added->AutoSkillLevel = AutoSkillLevel::One;
    added->CombinationLevel = CombinationLevel::One;
    return added;
}

const Feature CardFeature{.endpoints = Rows, .catchUp = CatchUp};

} // namespace k7n::sandbox
