/*
 * Finds the stories that opened since a remembered moment. CacheStory stores the rank, the card
 * story levels, the characters' nice counts and the last open section of each started event.
 * GetNewStory compares these with the present values and collects the sections in between, and
 * CheckNewStory reduces that to yes or no. The snapshot must be taken before the player gains
 * anything, and comparing does not move it, so the same stories are found until it is replaced.
 */
#include "client/frame/TimeManager.h"
#include "client/frame/services/Cards.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "game/stories/StoryUtil.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/master/Stories.h"
#include "schema/messages/Events.h"

/// Which sections a play has opened: those whose key lies between what was reached before it and what is now.
namespace k7n::Story {

namespace {

template <class Map, class Key>
auto Before(const Map& map, Key key)
{
    // A card, character or event missing from the snapshot counts as zero, so all it has reached
    // since with a key above zero is new.
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type{} : found->second;
}

// The lower bound is excluded and the upper included: from 3 to 5, keys 4 and 5 pass but 3 does
// not. Without progress nothing passes.
template <class Value>
bool IsReached(Value before, Value key, Value now)
{
    return before < key && key <= now;
}

} // namespace

void StoryUtil::ClearCache()
{
    // Ranks start from 1 here, so a section with KeyRank 1 is not reported after a clear, while
    // one with KeyRank 2 is once the player has rank 2.
    oldRank = 1;
    oldCardStoryLvDic.clear();
    oldNiceCountDic.clear();
    oldEventStoryDic.clear();
}

void StoryUtil::CacheStory()
{
    ClearCache();
    oldRank = paramUtil->GetRank();
    for (const auto& card : userData->UserCharacterCardTable->GetAllData())
        oldCardStoryLvDic[card->CharacterCardId] = cardUtil->GetCardStoryLv(card->CharacterCardId);
    for (const auto& character : userData->UserCharacterTable->GetAllData())
        oldNiceCountDic[character->CharacterId] = character->NiceCount;
    const engine::DateTime now = TimeManager::GetActualServerTime();
    for (const MstEvent& event : table->MstEventTable->All()) {
        if (event.StartTime <= now)
            oldEventStoryDic[event.EventId] = GetLastOpendEventStory(event);
    }
}

// Gives the highest section number whose item count is met, whatever the order of the rows. With
// sections 1, 2 and 3 at 0, 100 and 300 items, a total of 150 gives 2. Without a user record the
// total is 0, and if no section is met the result is zero.
EventStorySectionNo StoryUtil::GetLastOpendEventStory(const MstEvent& event)
{
    const auto info = userData->UserEventTable->TryFindEventByEventId(event.EventId);
    const std::uint32_t items = info ? info->EventItemTotalGetCount : 0;
    EventStorySectionNo last{};
    for (const MstEventStorySection& section :
         table->MstEventStorySectionTable->FindByEventId(event.EventId)) {
        if (section.KeyEventItemCount <= items)
            last = std::max(last, section.EventStorySectionNo);
    }
    return last;
}

bool StoryUtil::CheckNewStory()
{
    const NewStories found = GetNewStory();
    return !found.main.empty() || !found.card.empty() || !found.character.empty() || !found.event.empty();
}

NewStories StoryUtil::GetNewStory()
{
    NewStories found;
    const engine::DateTime now = TimeManager::GetActualServerTime();
    const std::uint32_t rank = paramUtil->GetRank();
    for (const MstMainStorySection& section : table->MstMainStorySectionTable->All()) {
        // The date only filters. A section released after the snapshot is not found if its rank
        // had been reached before.
        if (section.ReleaseDateTime <= now && IsReached(oldRank, section.KeyRank, rank))
            found.main.push_back(&section);
    }
    for (const auto& card : userData->UserCharacterCardTable->GetAllData()) {
        const CharacterCardId id = card->CharacterCardId;
        const MstCharacterCard* row = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
        if (!row || row->ReleaseDateTime > now)
            continue;
        const std::uint8_t level = cardUtil->GetCardStoryLv(id);
        for (const auto& section : table->MstCharacterCardStorySectionTable->FindByCharacterCardId(id)) {
            if (IsReached(Before(oldCardStoryLvDic, id), section.KeyCardStoryLevel, level))
                found.card.push_back(&section);
        }
    }
    for (const auto& character : userData->UserCharacterTable->GetAllData()) {
        const CharacterId id = character->CharacterId;
        for (const auto& section : table->MstCharacterStorySectionTable->FindByCharacterId(id)) {
            if (section.ReleaseDateTime <= now &&
                IsReached(Before(oldNiceCountDic, id), section.KeyNiceCount, character->NiceCount))
                found.character.push_back(&section);
        }
    }
    for (const MstEvent& event : table->MstEventTable->All()) {
        if (event.StartTime > now)
            continue;
        const EventStorySectionNo last = GetLastOpendEventStory(event);
        for (const auto& section : table->MstEventStorySectionTable->FindByEventId(event.EventId)) {
            // Events compare section numbers, not item counts. One that started after the snapshot
            // has no entry, so its sections from 1 up to last are new.
            if (IsReached(Before(oldEventStoryDic, event.EventId), section.EventStorySectionNo, last))
                found.event.push_back(&section);
        }
    }
    return found;
}

} // namespace k7n::Story
