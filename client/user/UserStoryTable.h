/*
 * Declares one table that fronts four record maps, one for each kind of story. Each kind has its
 * own way to set, update, search and list its records, and the maps themselves stay private. Main
 * story changes go through code of their own, because they also settle which chapter counts as
 * shown; the other three pass straight to their maps. Forget empties all four together.
 */
#pragma once

#include "client/user/RecordMap.h"
#include "engine/core/Object.h"

namespace k7n {

/// Which sections of the stories are open, read and liked.
class UserStoryTable final : public engine::Object
{
public:
    using MainStories =
        RecordMap<std::tuple<MainStoryThreadNo, MainStoryChapterNo, MainStorySectionNo>, MainStoryInfo>;
    using EventStories = RecordMap<std::tuple<EventId, EventStorySectionNo>, EventStoryInfo>;
    using CharacterStories =
        RecordMap<std::tuple<CharacterId, CharacterStoryChapterNo, CharacterStorySectionNo>,
                  CharacterStoryInfo>;
    using CharacterCardStories =
        RecordMap<std::tuple<CharacterCardId, CharacterCardStorySectionNo>, CharacterCardStoryInfo>;

    /// The chapters that a new player starts with don't count as newly open.
    void SetMainStoryInfos(const MainStories::Records& mainStoryInfos);
    // Can write the shown marker too, if none is stored yet and the list isn't empty.
    void UpdateMainStoryInfos(const MainStories::Records& mainStoryInfos);
    MainStories::Record FindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
        MainStoryThreadNo threadNo, MainStoryChapterNo chapterNo, MainStorySectionNo sectionNo) const;
    MainStories::Records GetAllMainStoryData() const;

    // Passed on as it comes: event stories have no shown marker to settle, so nothing needs to
    // happen around the map.
    void SetEventStoryInfos(const EventStories::Records& infos) { eventStoryInfos.SetInfos(infos); }
    void UpdateEventStoryInfos(const EventStories::Records& infos) { eventStoryInfos.UpdateInfos(infos); }
    EventStories::Record FindByEventIdAndEventStorySectionNo(EventId eventId,
                                                             EventStorySectionNo sectionNo) const;
    EventStories::Records GetAllEventStoryData() const;

    void SetCharacterStoryInfos(const CharacterStories::Records& infos)
    {
        characterStoryInfos.SetInfos(infos);
    }
    void UpdateCharacterStoryInfos(const CharacterStories::Records& infos)
    {
        characterStoryInfos.UpdateInfos(infos);
    }
    // The chapter is part of the key, so section 2 of chapter 1 and section 2 of chapter 2 are
    // different records of a character.
    CharacterStories::Record FindByCharacterIdAndCharacterStoryChapterNoAndCharacterStorySectionNo(
        CharacterId characterId, CharacterStoryChapterNo chapterNo, CharacterStorySectionNo sectionNo) const;
    CharacterStories::Records GetAllCharacterStoryData() const;

    void SetCharacterCardStoryInfos(const CharacterCardStories::Records& infos)
    {
        characterCardStoryInfos.SetInfos(infos);
    }
    void UpdateCharacterCardStoryInfos(const CharacterCardStories::Records& infos)
    {
        characterCardStoryInfos.UpdateInfos(infos);
    }
    // A card's story has no chapters: card and section are enough to name a record.
    CharacterCardStories::Record
    FindByCharacterCardIdAndCharacterCardStorySectionNo(CharacterCardId characterCardId,
                                                        CharacterCardStorySectionNo sectionNo) const;
    CharacterCardStories::Records GetAllCharacterCardStoryData() const;

    void Forget();

private:
    // Kept apart because the keys differ in their types and in length, three parts for main and
    // character stories, two for the others.
    MainStories mainStoryInfos;
    EventStories eventStoryInfos;
    CharacterStories characterStoryInfos;
    CharacterCardStories characterCardStoryInfos;
};

} // namespace k7n
