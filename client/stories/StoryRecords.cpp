/*
 * Maps a StoryIdentifier to the tables and server calls of its story type. The same switch recurs
 * for master rows, the player's records, read reports and favourites, because each type has its
 * own key and its own API. Small templates reduce the differing results to one form: an optional
 * with two flags or values for lookups, a Task<bool> for calls. A type outside the four cases
 * gives an empty optional or a false without anything being sent.
 */
#include "client/stories/StoryRecords.h"

#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/Events.h"
#include "schema/master/Stories.h"
#include "schema/messages/Stories.h"

namespace k7n::Story {

namespace {

// One template serves the four section tables, since their rows carry the same two members. The
// values are copied, so the result doesn't depend on the row afterwards.
template <class Row>
std::optional<SectionRow> RowOf(const Row* row)
{
    return row ? std::optional<SectionRow>({row->ReadDirectRewardGroupId, row->HasVoiceFile}) : std::nullopt;
}

// An empty result means that the player has no record of the section, which differs from a record
// with HasRead false.
template <class Record>
std::optional<SectionRecord> RecordOf(const Record& record)
{
    return record ? std::optional<SectionRecord>({record->HasRead, record->IsFavorite}) : std::nullopt;
}

/// The story goes on, whatever becomes of the answer.
template <class Call>
Task<bool> Send(IApiManager& apiManager, typename Call::Request request)
{
    co_return static_cast<bool>(
        co_await apiManager.Send(engine::New<Call>(std::move(request)), {.findsOutWhatIsLost = true}));
}

/// True if the server has given something.
template <class Call>
Task<bool> SendRead(IApiManager& apiManager, typename Call::Request request)
{
    // Held in a local because the answer is read from the call's outParam after the wait.
    const auto call = engine::New<Call>(std::move(request));
    const ApiResult result = co_await apiManager.Send(call, {});
    // What came with an earlier answer, which was lost, is in the player's data by now.
    co_return result && (call->outParam.RewardCategoryInfo || result.isRepeat);
}

// The functions with the switch are no coroutines themselves, so their default case needs a
// finished task to return.
Task<bool> NothingToSend()
{
    co_return false;
}

} // namespace

// The parts of the identifier change their meaning with the type. Main uses all three as numbers;
// Character has the character's id in Thread; Card and Event have their id in Chapter and ignore
// Thread. A card story with Chapter 12 and Section 2 is thus section 2 of card 12. The functions
// below that switch on the type read it the same way.
std::optional<SectionRow> FindSectionRow(const ITable& table, StoryIdentifier id)
{
    switch (id.Type) {
    case StoryTypeCode::Main:
        return RowOf(table.MstMainStorySectionTable
                         ->TryFindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
                             As<MainStoryThreadNo>(id.Thread), As<MainStoryChapterNo>(id.Chapter),
                             As<MainStorySectionNo>(id.Section)));
    case StoryTypeCode::Character:
        return RowOf(table.MstCharacterStorySectionTable
                         ->TryFindByCharacterIdAndCharacterStoryChapterNoAndCharacterStorySectionNo(
                             As<CharacterId>(id.Thread), As<CharacterStoryChapterNo>(id.Chapter),
                             As<CharacterStorySectionNo>(id.Section)));
    case StoryTypeCode::Card:
        return RowOf(
            table.MstCharacterCardStorySectionTable->TryFindByCharacterCardIdAndCharacterCardStorySectionNo(
                As<CharacterCardId>(id.Chapter), As<CharacterCardStorySectionNo>(id.Section)));
    case StoryTypeCode::Event:
        return RowOf(table.MstEventStorySectionTable->TryFindByEventIdAndEventStorySectionNo(
            As<EventId>(id.Chapter), As<EventStorySectionNo>(id.Section)));
    default:
        return {};
    }
}

// Follows the same keys as FindSectionRow, but all four types lie in one user table, each with its
// own index.
std::optional<SectionRecord> FindSectionRecord(const IUserData& userData, StoryIdentifier id)
{
    const auto& records = userData.UserStoryTable;
    switch (id.Type) {
    case StoryTypeCode::Main:
        return RecordOf(records->FindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
            As<MainStoryThreadNo>(id.Thread), As<MainStoryChapterNo>(id.Chapter),
            As<MainStorySectionNo>(id.Section)));
    case StoryTypeCode::Character:
        return RecordOf(records->FindByCharacterIdAndCharacterStoryChapterNoAndCharacterStorySectionNo(
            As<CharacterId>(id.Thread), As<CharacterStoryChapterNo>(id.Chapter),
            As<CharacterStorySectionNo>(id.Section)));
    case StoryTypeCode::Card:
        return RecordOf(records->FindByCharacterCardIdAndCharacterCardStorySectionNo(
            As<CharacterCardId>(id.Chapter), As<CharacterCardStorySectionNo>(id.Section)));
    case StoryTypeCode::Event:
        return RecordOf(records->FindByEventIdAndEventStorySectionNo(As<EventId>(id.Chapter),
                                                                     As<EventStorySectionNo>(id.Section)));
    default:
        return {};
    }
}

// True means that the read brought a reward or that the answer was a repeat, not merely that the
// server accepted it; a first read without reward gives false. The manager is passed on by
// reference and must outlive the returned task.
Task<bool> ReportRead(IApiManager& apiManager, StoryIdentifier id, bool isSkipped)
{
    switch (id.Type) {
    case StoryTypeCode::Main:
        return SendRead<MainStoryReadAPI>(apiManager, {As<MainStoryThreadNo>(id.Thread),
                                                       As<MainStoryChapterNo>(id.Chapter),
                                                       As<MainStorySectionNo>(id.Section), isSkipped});
    case StoryTypeCode::Character:
        return SendRead<CharacterStoryReadAPI>(
            apiManager, {As<CharacterId>(id.Thread), As<CharacterStoryChapterNo>(id.Chapter),
                         As<CharacterStorySectionNo>(id.Section), isSkipped});
    case StoryTypeCode::Card:
        return SendRead<CharacterCardStoryReadAPI>(
            apiManager,
            {As<CharacterCardId>(id.Chapter), As<CharacterCardStorySectionNo>(id.Section), isSkipped});
    case StoryTypeCode::Event:
        return SendRead<EventStoryReadAPI>(
            apiManager, {As<EventId>(id.Chapter), As<EventStorySectionNo>(id.Section), isSkipped});
    default:
        return NothingToSend();
    }
}

// Here true means that the call succeeded. Only the section's key is passed, not the state wanted,
// so a caller that needs to know the new state has to look it up in the record.
Task<bool> SwitchFavorite(IApiManager& apiManager, StoryIdentifier id)
{
    switch (id.Type) {
    case StoryTypeCode::Main:
        return Send<MainStoryFavoriteAPI>(apiManager, {As<MainStoryThreadNo>(id.Thread),
                                                       As<MainStoryChapterNo>(id.Chapter),
                                                       {As<MainStorySectionNo>(id.Section)}});
    case StoryTypeCode::Character:
        return Send<CharacterStoryFavoriteAPI>(apiManager, {As<CharacterId>(id.Thread),
                                                            As<CharacterStoryChapterNo>(id.Chapter),
                                                            {As<CharacterStorySectionNo>(id.Section)}});
    case StoryTypeCode::Card:
        return Send<CharacterCardStoryFavoriteAPI>(
            apiManager, {As<CharacterCardId>(id.Chapter), {As<CharacterCardStorySectionNo>(id.Section)}});
    case StoryTypeCode::Event:
        return Send<EventStoryFavoriteAPI>(apiManager,
                                           {As<EventId>(id.Chapter), {As<EventStorySectionNo>(id.Section)}});
    default:
        return NothingToSend();
    }
}

// Null if the section has no stage. The row belongs to the table, so the pointer must not be kept
// longer than the table's data. Unlike the switches above, the raw Thread is part of the key for
// every type: for Card and Event it must match the table's base id too.
const MstPuzzleStoryStage* FindStage(const ITable& table, StoryIdentifier id)
{
    return table.MstPuzzleStoryStageTable
        ->TryFindByStoryTypeCodeAndStoryTargetBaseIdAndStoryTargetChapterIdAndStoryTargetSectionNo(
            id.Type, id.Thread, id.Chapter, id.Section);
}

// Asks another table than FindStage with the same four-part key, so neither answer implies the
// other. Several rows may match one section, hence the count.
bool HasPuzzle(const ITable& table, StoryIdentifier id)
{
    return table.MstPuzzleStoryTable
               ->FindByStoryTypeCodeAndStoryTargetBaseIdAndStoryTargetChapterIdAndStoryTargetSectionNo(
                   id.Type, id.Thread, id.Chapter, id.Section)
               .Count() > 0;
}

} // namespace k7n::Story
