/*
 * Finds out what a call did for the missions by comparing the player before and after it. The
 * constructor keeps a copy of the item counts, so a watch must be made before the call changes
 * anything, and TellMissions called afterwards. Missions about gained or spent items get the
 * differences added; missions about a state, such as card levels or stories read, get their total
 * worked out anew by Totals. Both ways end in the mission functions, which move the steps on.
 */
#include "sandbox/game/MissionWatch.h"

#include "rules/CardRules.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Items.h"
#include "schema/master/Missions.h"

#include <optional>
#include <ranges>

namespace k7n::sandbox {

namespace {

// Enums don't turn into numbers by themselves, and mission values are plain numbers.
template <class T>
constexpr std::uint32_t Number(T value)
{
    return static_cast<std::uint32_t>(value);
}

std::map<ItemId, std::uint32_t> ItemsOf(const Player& player)
{
    std::map<ItemId, std::uint32_t> items;
    for (const auto& info : player.state.ItemInfos)
        items[info->ItemId] = info->ItemCount;
    return items;
}

/// What missions want to know of a player, however it came about.
class Totals
{
public:
    // Keeps references to the master data and the state, so it must not outlive either, and sees
    // changes made after it was built.
    Totals(const Call& call, const Player& player)
        : master(call.master), state(player.state), rules(call.master)
    {
    }

    /// None for missions that count deeds.
    std::optional<std::uint32_t> For(const MstMission& mission) const
    {
        const std::uint32_t value = mission.Value1;
        // Makes a test for cards of one character. The inner lambda copies the id, because it is
        // used after the outer one has returned.
        const auto isOf = [&](CharacterId id) {
            return [this, id](const CharacterCardInfo& card) {
                return rules.Card(card.CharacterCardId).CharacterId == id;
            };
        };
        switch (mission.MissionType) {
        case MissionType::CardGetKindByCharacter:
            return Cards(isOf(CharacterId{value}));
        case MissionType::CardLevelReachedKindByCharacter:
            // Value1 names the character and Value2 the least level. Each card that passes counts
            // once, so two cards at level 40 and one at 10 give 2 for a Value2 of 30.
            return Cards([&](const CharacterCardInfo& card) {
                return isOf(CharacterId{value})(card) && Level(card) >= mission.Value2;
            });
        case MissionType::CharacterCardLevel:
            return Highest(value, [this](const CharacterCardInfo& card) { return Level(card); });
        case MissionType::CardTrainingComplete:
            // Here Value1 is a card, not a character. The total is 1 or 0, as a single card is
            // either trained or not.
            return Highest(value,
                           [this](const CharacterCardInfo& card) { return IsTrained(card) ? 1U : 0U; });
        case MissionType::CardSSRTrainingComplete:
            return Cards([this](const CharacterCardInfo& card) {
                return IsTrained(card) &&
                       rules.Card(card.CharacterCardId).CardRarityCode == CardRarityCode::SSR;
            });
        case MissionType::LiveClipUnlockCount:
            return Cards(
                [](const CharacterCardInfo& card) { return card.RevisionRank >= RevisionRank::Three; });
        case MissionType::CostumeModelUnlockCount:
            return Number(state.CostumeModelInfos.size());
        case MissionType::CostumeMiniUnlockCount:
            return Number(state.CostumeMiniInfos.size());
        case MissionType::HonorTotalGotCount:
            return Number(state.HonorInfos.size());
        case MissionType::PinTotalGotCount:
            return Number(state.PinInfos.size());
        case MissionType::NiceCountByCharacterGroup:
            return Nice(static_cast<CharacterGroupCode>(value));
        // Value1 is the chapter and Value2 the section, for whichever character; so the same
        // section read for three characters counts 3.
        case MissionType::CharacterStorySpecificSectionReadCount:
            return Number(std::ranges::count_if(state.CharacterStoryInfos, [&](const auto& story) {
                return story->HasRead && Number(story->CharacterStoryChapterNo) == value &&
                       Number(story->CharacterStorySectionNo) == mission.Value2;
            }));
        // The event comes from the tab the mission belongs to, not from Value1.
        case MissionType::ReadEventStory:
            return Number(std::ranges::count_if(state.EventStoryInfos, [&](const auto& story) {
                return story->HasRead && Number(story->EventId) == Number(mission.SpecialTabTargetId);
            }));
        case MissionType::EventItemGet: {
            const auto event = FindRecord(state.EventInfos, Key{&EventInfo::EventId, EventId{value}});
            return event ? event->EventItemTotalGetCount : 0;
        }
        // Not the same as 0: these missions are left alone here and move only when something is
        // added or set elsewhere.
        default:
            return std::nullopt;
        }
    }

private:
    template <class F>
    std::uint32_t Cards(F isWanted) const
    {
        return Number(std::ranges::count_if(state.CharacterCardInfos,
                                            [&](const auto& card) { return isWanted(*card); }));
    }
    template <class F>
    std::uint32_t Highest(std::uint32_t id, F value) const
    {
        // A card the player doesn't own counts as 0, which moves no mission.
        const auto card = FindRecord(state.CharacterCardInfos,
                                     Key{&CharacterCardInfo::CharacterCardId, CharacterCardId{id}});
        return card ? value(*card) : 0;
    }
    std::uint32_t Level(const CharacterCardInfo& card) const
    {
        // The level isn't stored; it follows from the experience and the limit breaks.
        return rules.Level(card.CharacterCardId, card.CardLevelTotalExp, card.LimitBreakCount);
    }
    bool IsTrained(const CharacterCardInfo& card) const
    {
        // A needed level of 0 is read as there being no further rank to train to.
        return rules.LevelForNextRank(card.CharacterCardId, card.RevisionRank) == 0;
    }
    /// Of whom the player has praised most.
    std::uint32_t Nice(CharacterGroupCode group) const
    {
        std::uint32_t most = 0;
        for (const auto& info : state.CharacterInfos) {
            const MstCharacter* character =
                master.MstCharacterTable().TryFindByCharacterId(info->CharacterId);
            if (character && character->CharacterGroupCode == group)
                most = std::max(most, info->NiceCount);
        }
        return most;
    }

    const MemoryDatabase& master;
    const GameInfoOutParam& state;
    CardRules rules;
};

} // namespace

MissionWatch::MissionWatch(const Call& call, Player& player)
    : call(call), player(player), items(ItemsOf(player))
{
}

void MissionWatch::TellMissions() const
{
    // Only addresses are compared, so nothing is read from a player who may be gone.
    if (!call.players.Find([this](const Player& p) { return &p == &player; }))
        return; // He has left.
    CompareItems();
    const Totals totals(call, player);
    for (const MstMission& mission : call.master.MstMissionTable().All()) {
        // Totals can be told after every call: a mission whose total hasn't risen stays as it is
        // and sends no notice.
        if (const auto total = totals.For(mission))
            SetMission(call, player, mission, *total);
    }
}

void MissionWatch::CompareItems() const
{
    using enum MissionType;
    // An empty copy means that the player had no items before the call.
    if (items.empty())
        return; // What a new player starts with is no deed.
    for (const auto& [id, now] : ItemsOf(player)) {
        const auto found = items.find(id);
        // An item that is new to the player counts from 0, so all of it was gained.
        const std::uint32_t before = found != items.end() ? found->second : 0;
        const MstItem* item = call.master.MstItemTable().TryFindByItemId(id);
        // Only the net change counts. From 5 to 7 adds 2, even if the call gave 3 and took 1
        // again.
        if (now > before) {
            AddToMissions(call, player, ItemTotalGotCount, now - before, {Number(id)});
            // The kind of an item is known only from its master row; without one, just the
            // missions by id hear of it.
            if (item)
                AddToMissions(call, player, ItemTotalGotCountByItemTypeCode, now - before,
                              {Number(item->ItemTypeCode)});
        } else if (now < before) {
            AddToMissions(call, player, ItemTotalConsumedCount, before - now, {Number(id)});
            if (item && item->ItemTypeCode == ItemTypeCode::StaminaRecoverItem)
                AddToMissions(call, player, StaminaRecoveryItemTotalConsumedCount, before - now);
        }
    }
}

} // namespace k7n::sandbox
