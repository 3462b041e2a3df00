/*
 * Answers which cards count for an event and with what bonus, which cards have more copies than
 * limit breaks can use, and which live clips were played. The event part works from the master
 * tables alone. The other two compare the user's cards or a given id with lists kept in the Util
 * store, and a change there takes SaveList followed by Save.
 */
#include "client/frame/UtilStore.h"
#include "client/frame/services/EventUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "game/cards/CardUtil.h"
#include "rules/EventBonus.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"

#include <algorithm>

namespace k7n {

// Events

bool CardUtil::IsValidEventCard(CharacterCardId id, EventId eventId)
{
    // The event must stand in both tables; if either row is missing, the pointer is null and no
    // card is valid for it.
    const MstEventA* event = table->MstEventTable->TryFindByEventId(eventId)
                                 ? table->MstEventATable->TryFindByEventId(eventId)
                                 : nullptr;
    const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    return event && card && EventMatch(*event, *card);
}

bool CardUtil::IsAnyValidEventCard(CharacterCardId id)
{
    const auto events = eventUtil->GetRunningEvents();
    return std::ranges::any_of(events,
                               [&](const auto& event) { return IsValidEventCard(id, event->EventId); });
}

std::uint32_t CardUtil::CalcEventBonus(EventId eventId, CharacterCardId id)
{
    // A card that doesn't match adds nothing. The check also makes sure that the rows fetched
    // below exist.
    if (!IsValidEventCard(id, eventId))
        return 0;
    return EventBonus(table->MstEventATable->FindByEventId(eventId),
                      table->MstCharacterCardTable->FindByCharacterCardId(id));
}

std::uint32_t CardUtil::CalcEventBonus(EventId eventId, CardIds ids)
{
    std::uint32_t bonus = 0;
    // An id given twice counts twice, and an empty list gives 0.
    for (const CharacterCardId id : ids)
        bonus += CalcEventBonus(eventId, id);
    return bonus;
}

// Surplus copies

namespace {

constexpr std::string_view SeenCopies = "waitting_room_duplicate_card_id_list";
constexpr std::string_view PlayedClips = "card_liveclip_played_list";

using Copies = std::pair<CharacterCardId, std::uint32_t>;

/// Those that no limit break needs; below 0 when some are missing yet.
std::int32_t SurplusOf(const CharacterCardInfo& card)
{
    // If the limit were 4, a card with 3 limit breaks and 2 copies would need one more copy: 2 -
    // (4 - 3) = 1 to spare. The casts come before the subtraction, as unsigned numbers would wrap
    // around instead of going below 0.
    return static_cast<std::int32_t>(card.DuplicatedCardCount) -
           (static_cast<std::int32_t>(CharacterCardConstants::MaxLimitBreakCount) -
            static_cast<std::int32_t>(card.LimitBreakCount));
}

engine::List<Copies> CurrentCopies(const IUserData& userData)
{
    engine::List<Copies> copies;
    for (const auto& card : userData.UserCharacterCardTable->GetAllData()) {
        // What is noted is the full number of copies, not the surplus; the surplus just decides
        // whether the card is in the list.
        if (SurplusOf(*card) > 0)
            copies.push_back({card->CharacterCardId, card->DuplicatedCardCount});
    }
    return copies;
}

} // namespace

bool CardUtil::IsActiveWaitingRoomMark()
{
    const auto seen = Util::LoadList<Copies>(SeenCopies);
    // The mark lights up for a card that wasn't in the saved list or has more copies than then: 2
    // saved and 3 now light it, 3 saved and 2 now don't.
    return std::ranges::any_of(CurrentCopies(*userData), [&](const Copies& card) {
        const auto before = std::ranges::find(seen, card.first, &Copies::first);
        return before == seen.end() || card.second > before->second;
    });
}

void CardUtil::SaveCurrentDuplicateCardInfoList()
{
    // Replaces the whole list, so a card without surplus drops out and counts as new when it has
    // one again.
    Util::SaveList(SeenCopies, CurrentCopies(*userData));
    Util::Save();
}

std::int32_t CardUtil::CalPinkFeatherByCardIdList(CardIds ids, bool limitProtect)
{
    std::int32_t feathers = 0;
    for (const CharacterCardId id : ids) {
        const CharacterCardInfo& card = Owned(id);
        const CardRarityCode rarity = table->MstCharacterCardTable->FindByCharacterCardId(id).CardRarityCode;
        // The count is multiplied by what one copy of this rarity yields: 3 copies at 10 feathers
        // give 30.
        const std::int32_t count =
            limitProtect ? SurplusOf(card) : static_cast<std::int32_t>(card.DuplicatedCardCount);
        feathers +=
            count *
            static_cast<std::int32_t>(
                table->MstCharacterCardRarityTable->FindByCardRarityCode(rarity).AcquiredPinkFeatherCount);
    }
    return feathers;
}

// Moving pictures

void CardUtil::AddPlayedLiveClipList(CharacterCardId id)
{
    // Keeps an id from entering the list twice and saves a needless write.
    if (GetLiveClipIsPlayed(id))
        return;
    auto played = Util::LoadList<CharacterCardId>(PlayedClips);
    played.push_back(id);
    Util::SaveList(PlayedClips, played);
    Util::Save();
}

void CardUtil::RemovePlayedLiveClipList(CharacterCardId id)
{
    auto played = Util::LoadList<CharacterCardId>(PlayedClips);
    // Nothing is written when the id wasn't in the list.
    if (std::erase(played, id) == 0)
        return;
    Util::SaveList(PlayedClips, played);
    Util::Save();
}

bool CardUtil::GetLiveClipIsPlayed(CharacterCardId id)
{
    const auto played = Util::LoadList<CharacterCardId>(PlayedClips);
    return std::ranges::find(played, id) != played.end();
}

} // namespace k7n
