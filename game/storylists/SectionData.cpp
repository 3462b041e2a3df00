/*
 * Builds what the lists show of a section, and carries changed favourite marks to the game server.
 * The SectionReader walks the master rows of a chapter, character, card or event, joins each with
 * the player's record and the bookmark in Read, and then links neighbours in WithPredecessors.
 * FavoriteMarks keeps the sections whose heart was touched; Send groups them, makes one call for
 * each group and drops whatever agrees with the records afterwards. The two meet in Read, where an
 * unsent mark outweighs the record.
 */
#include "game/storylists/SectionData.h"

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/net/Endpoints.h"
#include "client/stories/StoryRecords.h"
#include "client/user/UserData.h"
#include "game/storylists/UnlockConditions.h"
#include "schema/ITable.h"
#include "schema/files/SaveData.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/master/Stories.h"
#include "schema/messages/Stories.h"

#include <algorithm>

namespace k7n::Story {

using engine::Own;

namespace {

StoryIdentifier IdentifierOf(const MainStoryInfo& r)
{
    return Identifier(StoryTypeCode::Main, r.MainStoryThreadNo, r.MainStoryChapterNo, r.MainStorySectionNo);
}
StoryIdentifier IdentifierOf(const CharacterStoryInfo& r)
{
    return Identifier(StoryTypeCode::Character, r.CharacterId, r.CharacterStoryChapterNo,
                      r.CharacterStorySectionNo);
}
// Card and event stories have no thread: it stays 0, and the id of the card or event takes the
// place of the chapter. TellerOf and CallFor read it back from there, so all of them must agree.
StoryIdentifier IdentifierOf(const CharacterCardStoryInfo& r)
{
    return Identifier(StoryTypeCode::Card, 0, r.CharacterCardId, r.CharacterCardStorySectionNo);
}
StoryIdentifier IdentifierOf(const EventStoryInfo& r)
{
    return Identifier(StoryTypeCode::Event, 0, r.EventId, r.EventStorySectionNo);
}

// Picks the marked records and puts them in story order, comparing the thread first, then the
// chapter, then the section: (1, 2, 3) comes before (2, 1, 1).
template <class Records>
std::vector<StoryIdentifier> FavoritesAmong(const Records& records)
{
    std::vector<StoryIdentifier> found;
    for (const auto& record : records) {
        if (record->IsFavorite)
            found.push_back(IdentifierOf(*record));
    }
    std::ranges::sort(
        found, {}, [](const StoryIdentifier& id) { return std::tuple(id.Thread, id.Chapter, id.Section); });
    return found;
}

// Looks only at the first reward of the group, so a card further down doesn't count. An empty
// group id means no reward and isn't looked up.
bool BringsCard(const ITable& table, DirectRewardGroupId group)
{
    if (group == DirectRewardGroupId{})
        return false;
    const auto rewards = table.MstDirectRewardTable->FindByDirectRewardGroupId(group);
    return rewards.Count() > 0 && rewards.begin()->RewardTypeCode == RewardTypeCode::CharacterCard;
}

} // namespace

// The bookmarks are loaded once, here, so a reader doesn't notice one that is set later. The
// tables, the user data and the unsent marks are only referred to and must outlive the reader.
SectionReader::SectionReader(const ITable& table, const IUserData& userData, ITextUtil& textUtil,
                             const FavoriteMarks* unsent)
    : table(table), userData(userData), textUtil(textUtil),
      bookmarks(Util::LoadDict<StoryTypeCode, BookmarkData>(BookmarksKey)), unsent(unsent)
{
}

Own<SectionData> SectionReader::Read(StoryIdentifier section, std::string title, std::uint32_t key) const
{
    auto data = engine::New<SectionData>();
    data->section = section;
    data->title = std::move(title);
    data->teller = TellerOf(section);
    data->chapter = ChapterOf(section);
    data->key = key;
    const auto record = FindSectionRecord(userData, section);
    const auto row = FindSectionRow(table, section);
    // A character's next section is announced as new before it is open.
    const bool isNewBefore = section.Type == StoryTypeCode::Character || section.Type == StoryTypeCode::Card;
    // A record is what makes a section open; its contents don't matter for this.
    data->isUnlock = record.has_value();
    // Without a record, a character or card section counts as unread, while a main or event
    // section doesn't.
    data->isUnread = record ? !record->HasRead : isNewBefore;
    // A mark taken away but not sent yet gives false here even if the record still says true.
    // Without an unsent mark the record decides, and without a record the answer is false.
    data->isFavorite = (unsent ? unsent->Find(section) : std::nullopt).value_or(record && record->IsFavorite);
    const BookmarkData* bookmark = bookmarks.Find(section.Type);
    data->isBookMark = bookmark && IsOf(*bookmark, section);
    data->isPuzzleStory = HasPuzzle(table, section);
    // The master row may be missing; then the section has neither a card reward nor voices.
    data->isCardReward = row && BringsCard(table, row->ReadDirectRewardGroupId);
    data->isVoiceStory = row && row->HasVoiceFile;
    return data;
}

// The main story has no teller, and a character's story names him in its thread. An event is
// traced through its pick-up card to that card's character, a card directly. If no card is found,
// the teller stays empty, and the list then draws the section as it does the main story.
CharacterId SectionReader::TellerOf(const StoryIdentifier& section) const
{
    if (section.Type == StoryTypeCode::Main)
        return {};
    if (section.Type == StoryTypeCode::Character)
        return As<CharacterId>(section.Thread);
    auto cardId = As<CharacterCardId>(section.Chapter);
    if (section.Type == StoryTypeCode::Event) {
        const auto* event = table.MstEventATable->TryFindByEventId(As<EventId>(section.Chapter));
        cardId = event ? event->PickUpCharacterCardId : CharacterCardId{};
    }
    const auto* card = table.MstCharacterCardTable->TryFindByCharacterCardId(cardId);
    return card ? card->CharacterId : CharacterId{};
}

// Counts the chapters that come before this one across all threads, so the order of the table
// doesn't matter. With chapters (1, 1), (1, 2) and (2, 1), the last has place 2 and the first has
// place 0.
int SectionReader::ChapterOf(const StoryIdentifier& section) const
{
    if (section.Type != StoryTypeCode::Main)
        return 0;
    const std::tuple own(As<MainStoryThreadNo>(section.Thread), As<MainStoryChapterNo>(section.Chapter));
    return static_cast<int>(
        std::ranges::count_if(table.MstMainStoryChapterTable->All(), [&](const auto& row) {
            return std::tuple(row.MainStoryThreadNo, row.MainStoryChapterNo) < own;
        }));
}

std::string SectionReader::Numbered(StoryIdentifier section) const
{
    return FilledText(textUtil, 50100028,
                      {{"<val>", std::to_string(static_cast<std::uint32_t>(section.Section))}});
}

// Sorts by section number and lets each section know whether the one before it has been read. That
// is its neighbour in the list, not the number below: of sections 1, 2 and 4, the last looks at 2.
// A neighbour without a record counts as unread, and the first section keeps its default of true.
Sections SectionReader::WithPredecessors(Sections sections) const
{
    std::ranges::sort(sections, {}, [](const auto& section) { return section->No(); });
    for (std::size_t i = 1; i < sections.size(); ++i) {
        const auto before = FindSectionRecord(userData, sections[i - 1]->section);
        sections[i]->isPreSectionRead = before && before->HasRead;
    }
    return sections;
}

Sections SectionReader::OfMainStory(MainStoryThreadNo threadNo, MainStoryChapterNo chapterNo) const
{
    Sections sections;
    for (const auto& row :
         table.MstMainStorySectionTable->FindByMainStoryThreadNoAndMainStoryChapterNo(threadNo, chapterNo)) {
        // Rows that are left out here are no predecessors either, as the linking happens
        // afterwards.
        if (TimeManager::ValidTimeCheckWithoutEndTime(row.ReleaseDateTime))
            sections.push_back(
                Read(Identifier(StoryTypeCode::Main, threadNo, chapterNo, row.MainStorySectionNo),
                     std::string(row.TitleName), row.KeyRank));
    }
    return WithPredecessors(std::move(sections));
}

Sections SectionReader::OfCharacter(CharacterId characterId) const
{
    // A character's sections are read from this one chapter, which also goes into their
    // identifiers.
    constexpr CharacterStoryChapterNo OnlyChapter{1};
    Sections sections;
    for (const auto& row : table.MstCharacterStorySectionTable->FindByCharacterIdAndCharacterStoryChapterNo(
             characterId, OnlyChapter)) {
        const auto id =
            Identifier(StoryTypeCode::Character, characterId, OnlyChapter, row.CharacterStorySectionNo);
        if (TimeManager::ValidTimeCheckWithoutEndTime(row.ReleaseDateTime))
            sections.push_back(Read(id, Numbered(id), row.KeyNiceCount));
    }
    return WithPredecessors(std::move(sections));
}

Sections SectionReader::OfCard(CharacterCardId characterCardId) const
{
    Sections sections;
    for (const auto& row : table.MstCharacterCardStorySectionTable->FindByCharacterCardId(characterCardId)) {
        const auto id = Identifier(StoryTypeCode::Card, 0, characterCardId, row.CharacterCardStorySectionNo);
        sections.push_back(Read(id, Numbered(id), row.KeyCardStoryLevel));
    }
    return WithPredecessors(std::move(sections));
}

Sections SectionReader::OfEvent(EventId eventId) const
{
    Sections sections;
    for (const auto& row : table.MstEventStorySectionTable->FindByEventId(eventId)) {
        const auto id = Identifier(StoryTypeCode::Event, 0, eventId, row.EventStorySectionNo);
        sections.push_back(Read(id, Numbered(id), row.KeyEventItemCount));
    }
    return WithPredecessors(std::move(sections));
}

// The records choose the sections, while Read lays the unsent marks over them. So a section whose
// heart has just been removed stays in the list with isFavorite false until the record changes
// too. Titles stay empty and keys 0, since only the identifier is passed on.
Sections SectionReader::Favorites(StoryTypeCode type) const
{
    const auto& records = *userData.UserStoryTable;
    Sections sections;
    for (const StoryIdentifier& id :
         type == StoryTypeCode::Main        ? FavoritesAmong(records.GetAllMainStoryData())
         : type == StoryTypeCode::Character ? FavoritesAmong(records.GetAllCharacterStoryData())
         : type == StoryTypeCode::Card      ? FavoritesAmong(records.GetAllCharacterCardStoryData())
                                            : FavoritesAmong(records.GetAllEventStoryData()))
        sections.push_back(Read(id));
    return sections;
}

// Needs the sections in ascending order, as WithPredecessors leaves them. If 1 and 2 are open and
// 3 and 4 locked, the result is 3, 2, 1. If none is locked, all of them are shown.
Sections SectionReader::UpToFirstLocked(const Sections& sections)
{
    const auto locked =
        std::ranges::find_if(sections, [](const auto& section) { return !section->isUnlock; });
    Sections shown(sections.begin(), locked == sections.end() ? locked : std::next(locked));
    std::ranges::reverse(shown);
    return shown;
}

// Favourites

namespace {

/// What goes into one call.
struct Flips
{
    StoryIdentifier first;
    std::vector<StoryTargetSectionNo> sectionNos;

    // The section number is left out of the comparison, since a call carries a whole list of them.
    bool Takes(const StoryIdentifier& id) const
    {
        return first.Type == id.Type && first.Thread == id.Thread && first.Chapter == id.Chapter;
    }
};

template <class No>
engine::List<No> Numbers(const Flips& flips)
{
    engine::List<No> numbers;
    for (const StoryTargetSectionNo no : flips.sectionNos)
        numbers.push_back(As<No>(no));
    return numbers;
}

// Turns a group into the call of its kind. The thread goes along only for main and character
// stories; for cards and events the chapter holds the id.
Own<ApiCall> CallFor(const Flips& flips)
{
    const StoryIdentifier& id = flips.first;
    switch (id.Type) {
    case StoryTypeCode::Main:
        return engine::New<MainStoryFavoriteAPI>(
            MainStoryFavoriteInParam{As<MainStoryThreadNo>(id.Thread), As<MainStoryChapterNo>(id.Chapter),
                                     Numbers<MainStorySectionNo>(flips)});
    case StoryTypeCode::Character:
        return engine::New<CharacterStoryFavoriteAPI>(
            CharacterStoryFavoriteInParam{As<CharacterId>(id.Thread), As<CharacterStoryChapterNo>(id.Chapter),
                                          Numbers<CharacterStorySectionNo>(flips)});
    case StoryTypeCode::Card:
        return engine::New<CharacterCardStoryFavoriteAPI>(CharacterCardStoryFavoriteInParam{
            As<CharacterCardId>(id.Chapter), Numbers<CharacterCardStorySectionNo>(flips)});
    default:
        return engine::New<EventStoryFavoriteAPI>(
            EventStoryFavoriteInParam{As<EventId>(id.Chapter), Numbers<EventStorySectionNo>(flips)});
    }
}

/// The order in which the kinds are told.
int Rank(StoryTypeCode type)
{
    return type == StoryTypeCode::Main    ? 0
           : type == StoryTypeCode::Card  ? 1
           : type == StoryTypeCode::Event ? 2
                                          : 3;
}

// Sorts the changed marks into groups that each fit one call. A section without a record is passed
// over, and so is one whose heart was touched twice and is back where it was.
std::vector<Flips> Group(const Sections& changed, const IUserData& userData)
{
    std::vector<Flips> groups;
    for (const auto& data : changed) {
        const StoryIdentifier& id = data->section;
        const auto record = FindSectionRecord(userData, id);
        // Calls flip marks, so only what really differs may be told: all data may have been fetched anew.
        if (!record || record->IsFavorite == data->isFavorite)
            continue;
        auto group = std::ranges::find_if(groups, [&id](const Flips& flips) { return flips.Takes(id); });
        // A new group starts without numbers, because the line below adds the first one as well.
        // The iterator is taken anew, as the insertion may move the vector's elements.
        if (group == groups.end())
            group = groups.insert(groups.end(), {id, {}});
        group->sectionNos.push_back(id.Section);
    }
    // The sort is stable, so groups of one kind keep the order in which the player touched them.
    // Changes to a character, a main chapter and a card go out as main, card, character.
    std::ranges::stable_sort(groups, {}, [](const Flips& flips) { return Rank(flips.first.Type); });
    return groups;
}

} // namespace

// Keeps one entry for each section. A later object for the same section replaces the earlier one,
// since the list may have been read anew and only the newest object follows the heart.
void FavoriteMarks::Note(const Own<SectionData>& section)
{
    const auto known = std::ranges::find_if(
        changed, [&section](const auto& other) { return other->section == section->section; });
    if (known == changed.end())
        changed.push_back(section);
    else
        *known = section;
}

std::optional<bool> FavoriteMarks::Find(const StoryIdentifier& section) const
{
    const auto known = std::ranges::find(changed, section, [](const auto& other) { return other->section; });
    return known == changed.end() ? std::nullopt : std::optional((*known)->isFavorite);
}

// A failed call doesn't stop the others, so HasSent can be true while the result is false. With
// nothing to tell, no call is made and the result is true. The object must stay alive until the
// task ends.
Task<bool> FavoriteMarks::Send(IApiManager& apiManager, const IUserData& userData)
{
    hasSent = false;
    bool isDone = true;
    for (const Flips& flips : Group(changed, userData)) {
        const ApiResult result = co_await apiManager.Send(CallFor(flips), {.findsOutWhatIsLost = true});
        hasSent = hasSent || result;
        isDone = isDone && result;
        if (result.outcome != ApiOutcome::Refused)
            continue;
        // A refused group goes back to what the records say, in the very objects that were noted.
        // They then agree with their records and fall out of the list below.
        for (const auto& data : changed) {
            if (!flips.Takes(data->section))
                continue;
            const auto record = FindSectionRecord(userData, data->section);
            data->isFavorite = record && record->IsFavorite;
        }
    }
    // Compares with the records as they are after the calls, so marks that didn't get through stay
    // for the next try.
    std::erase_if(changed, [&userData](const auto& data) {
        const auto record = FindSectionRecord(userData, data->section);
        return !record || record->IsFavorite == data->isFavorite;
    });
    co_return isDone;
}

} // namespace k7n::Story
