/*
 * Works out what a locked section still asks for, as texts ready to show and a flag for whether
 * each is met. Of picks the branch by the type of story; the branch takes the threshold from the
 * master tables, compares it with the player's records and adds the section that has to be read
 * before. For the main story that section may lie in another chapter or thread, for characters and
 * events only in the same chapter. StoryKeyCost and FilledText are shared with the windows, so a
 * price reads the same in the lock notice and in the question that spends keys. The reader keeps
 * references and no results, so its services must outlive it.
 */
#include "game/storylists/UnlockConditions.h"

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/stories/StoryRecords.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/master/Stories.h"
#include "schema/messages/Events.h"

#include <algorithm>

namespace k7n::Story {

namespace {

// Ask IsFirst before: the number is unsigned, and 0 - 1 would wrap round to a huge section.
StoryIdentifier Previous(StoryIdentifier section)
{
    section.Section = As<StoryTargetSectionNo>(static_cast<std::uint32_t>(section.Section) - 1);
    return section;
}

bool IsFirst(const StoryIdentifier& section)
{
    // Counts 0 as first too, which keeps Previous from wrapping.
    return static_cast<std::uint32_t>(section.Section) <= 1;
}

/// The last section of a chapter, or none if the chapter has no sections.
std::optional<StoryIdentifier> LastSectionOf(const ITable& table, std::uint32_t thread, std::uint32_t chapter)
{
    std::optional<StoryIdentifier> last;
    for (const auto& row : table.MstMainStorySectionTable->FindByMainStoryThreadNoAndMainStoryChapterNo(
             MainStoryThreadNo{thread}, MainStoryChapterNo{chapter})) {
        const auto no = As<StoryTargetSectionNo>(row.MainStorySectionNo);
        // Takes the highest number, whatever the order of the rows: 1, 3, 2 gives 3.
        if (!last || no > last->Section)
            last = {StoryTypeCode::Main, StoryTargetBaseId{thread}, StoryTargetChapterId{chapter}, no};
    }
    return last;
}

} // namespace

std::string FilledText(ITextUtil& textUtil, int textId, std::initializer_list<StringReplaceParam> values)
{
    std::string text = textUtil.GetText(textId);
    // The values go in one after another, each over the text as the ones before left it. "<val>"
    // doesn't match inside "<val1>", since the bracket closes at another place.
    for (const StringReplaceParam& value : values)
        text = Util::ReplaceAll(std::move(text), value.separator, value.replaceText);
    return text;
}

// Steps back by the smallest unit that works: a section, then a chapter, then a thread. Section 4
// leads to section 3; section 1 of chapter 3 leads to the last section of chapter 2; section 1 of
// chapter 1 in thread 2 leads to the last section of the highest chapter in thread 1. A chapter
// without sections gives none and isn't skipped for an earlier one.
std::optional<StoryIdentifier> MainSectionBefore(const ITable& table, StoryIdentifier section)
{
    if (!IsFirst(section))
        return Previous(section);
    const auto thread = static_cast<std::uint32_t>(section.Thread);
    const auto chapter = static_cast<std::uint32_t>(section.Chapter);
    if (chapter > 1)
        return LastSectionOf(table, thread, chapter - 1);
    // 0 stands for no chapter found, as happens before the first thread, when the table has no
    // rows for the number below it.
    std::uint32_t last = 0;
    for (const auto& row :
         table.MstMainStoryChapterTable->FindByMainStoryThreadNo(MainStoryThreadNo{thread - 1}))
        last = std::max(last, static_cast<std::uint32_t>(row.MainStoryChapterNo));
    return last == 0 ? std::nullopt : LastSectionOf(table, thread - 1, last);
}

std::uint32_t StoryKeyCost(const ITable& table, StoryIdentifier section)
{
    const auto event = As<EventId>(section.Chapter);
    const auto& campaigns = table.MstCampaignEventStoryTable->All();
    // A campaign counts only if it lists this event and its time is valid now, so the cost can
    // change between two calls.
    const bool isCampaign = std::any_of(campaigns.begin(), campaigns.end(), [event](const auto& campaign) {
        return std::ranges::find(campaign.EventIds, event) != campaign.EventIds.end() &&
               TimeManager::ValidTimeCheck(campaign.StartTime, campaign.EndTime);
    });
    const auto& row = table.MstEventStorySectionTable->FindByEventIdAndEventStorySectionNo(
        event, As<EventStorySectionNo>(section.Section));
    // The section's row holds a key into the cost table, not the cost itself. Together with the
    // campaign flag it selects the row, so a key needs one row for each price it can be asked for.
    return table.MstEventStoryKeyUnlockCostTable
        ->FindByEventStoryKeyUnlockCostAndIsCampaign(row.KeyEventStoryKeyUnlockCost, isCampaign)
        .Cost;
}

bool UnlockConditionReader::HasRead(StoryIdentifier section) const
{
    const auto record = FindSectionRecord(userData, section);
    // A section without a record counts as unread.
    return record && record->HasRead;
}

/// Within a chapter that others don't precede.
UnlockCondition UnlockConditionReader::SectionBefore(StoryIdentifier section) const
{
    // The first section gets an empty condition, whose line the window hides.
    if (IsFirst(section))
        return {};
    const StoryIdentifier before = Previous(section);
    return {FilledText(textUtil, 50100087,
                       {{"<val>", std::to_string(static_cast<std::uint32_t>(before.Section))}}),
            HasRead(before)};
}

UnlockConditions UnlockConditionReader::Of(StoryIdentifier section, EventStoryLockedWindowType type) const
{
    switch (section.Type) {
    case StoryTypeCode::Main:
        return OfMainStory(section);
    case StoryTypeCode::Character:
        return OfCharacter(section);
    case StoryTypeCode::Event:
        return OfEvent(section, type);
    default:
        // Other types have no conditions, so both texts stay empty.
        return {};
    }
}

UnlockConditions UnlockConditionReader::OfMainStory(StoryIdentifier section) const
{
    const auto& sections = table.MstMainStorySectionTable;
    const auto& row = sections->FindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
        As<MainStoryThreadNo>(section.Thread), As<MainStoryChapterNo>(section.Chapter),
        As<MainStorySectionNo>(section.Section));
    UnlockConditions conditions;
    // Reaching the rank exactly is enough.
    conditions.requirement = {FilledText(textUtil, 50100059, {{"<val>", std::to_string(row.KeyRank)}}),
                              paramUtil.GetRank() >= row.KeyRank};
    const auto before = MainSectionBefore(table, section);
    if (!before)
        return conditions;
    // The titles come from the thread and chapter of the section before, which can differ from
    // those of the locked one: at the start of chapter 3 the player reads the title of chapter 2.
    const auto thread = As<MainStoryThreadNo>(before->Thread);
    const auto chapter = As<MainStoryChapterNo>(before->Chapter);
    const auto titleOf = [](const auto& record) { return std::string(record.TitleName); };
    conditions.sectionBefore = {
        FilledText(
            textUtil, 50100060,
            {{"<val1>", titleOf(table.MstMainStoryTable->FindByMainStoryThreadNo(thread))},
             {"<val2>", titleOf(table.MstMainStoryChapterTable->FindByMainStoryThreadNoAndMainStoryChapterNo(
                            thread, chapter))},
             {"<val3>", titleOf(sections->FindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
                            thread, chapter, As<MainStorySectionNo>(before->Section)))}}),
        HasRead(*before)};
    return conditions;
}

UnlockConditions UnlockConditionReader::OfCharacter(StoryIdentifier section) const
{
    // For character stories the thread field carries the character's id.
    const auto character = As<CharacterId>(section.Thread);
    const auto& row = table.MstCharacterStorySectionTable
                          ->FindByCharacterIdAndCharacterStoryChapterNoAndCharacterStorySectionNo(
                              character, As<CharacterStoryChapterNo>(section.Chapter),
                              As<CharacterStorySectionNo>(section.Section));
    const auto record = userData.UserCharacterTable->FindById(character);
    UnlockConditions conditions;
    conditions.requirement = {
        FilledText(
            textUtil, 50100058,
            {{"<val1>", std::string(table.MstCharacterTable->FindByCharacterId(character).CharacterNameJpn)},
             {"<val2>", std::to_string(row.KeyNiceCount)}}),
        (record ? record->NiceCount : 0) >= row.KeyNiceCount};
    // Without a record the count above is 0, which still meets a threshold of 0.
    conditions.sectionBefore = SectionBefore(section);
    return conditions;
}

// Key compares the story keys in hand with the present cost, Pt the points gained in total with
// what the section asks for. With 5 wanted and 3 owned the requirement is unmet; 5 meet it.
// Default leaves both at 0, which counts as met.
UnlockConditions UnlockConditionReader::OfEvent(StoryIdentifier section,
                                                EventStoryLockedWindowType type) const
{
    const auto event = As<EventId>(section.Chapter);
    std::string item;
    std::uint32_t wanted = 0;
    std::uint32_t owned = 0;
    if (type == EventStoryLockedWindowType::Key) {
        item = table.MstItemTable->FindByItemId(ItemId::StoryKey).ItemName;
        wanted = StoryKeyCost(table, section);
        owned = userData.UserItemTable->FindById(ItemId::StoryKey)->ItemCount;
    } else if (type == EventStoryLockedWindowType::Pt) {
        // Without this row just the item's name stays empty; the figures are found without it.
        if (const auto* row = table.MstEventATable->TryFindByEventId(event))
            item = table.MstItemTable->FindByItemId(row->EventItemId).ItemName;
        wanted = table.MstEventStorySectionTable
                     ->FindByEventIdAndEventStorySectionNo(event, As<EventStorySectionNo>(section.Section))
                     .KeyEventItemCount;
        const auto record = userData.UserEventTable->TryFindEventByEventId(event);
        owned = record ? record->EventItemTotalGetCount : 0;
    }
    UnlockConditions conditions;
    conditions.requirement = {
        FilledText(textUtil, 50100099, {{"<val1>", item}, {"<val2>", std::to_string(wanted)}}),
        owned >= wanted};
    conditions.sectionBefore = SectionBefore(section);
    return conditions;
}

} // namespace k7n::Story
