/*
 * Starts stories and answers what the story screens ask about them: script names, titles,
 * resources, favorites and text speed. PlayStory gathers the options in a StorySceneDataPack, lets
 * a matching bookmark override some of them, picks the script, saves what is being played and
 * hands the pack to Open. Open silences the notices and waits for the scene loader. The meaning of
 * Thread and Chapter depends on the story type, and script names and titles have to read them the
 * same way.
 */
#include "game/stories/StoryUtil.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/StoryScene.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/stories/StoryRecords.h"
#include "client/user/UserData.h"
#include "engine/draw/Texture.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Stories.h"
#include "schema/messages/Settings.h"
#include "schema/story/Script.h"

namespace k7n::Story {

namespace {

constexpr std::string_view Extension = ".k7nscript";

template <class Id>
std::string Number(Id id)
{
    return std::to_string(static_cast<std::uint32_t>(id));
}

// Looks for the ending anywhere in the name and without its dot, so "a" becomes "a.k7nscript" and
// "a.k7nscript" stays as it is.
std::string WithExtension(std::string fileName)
{
    return fileName.find("k7nscript") == std::string::npos ? fileName + std::string(Extension) : fileName;
}

// Bookmarks are looked up by story type, so one of another section can turn up. IsOf rejects it,
// and the story then starts without a bookmark.
std::optional<BookmarkData> FindBookmark(StoryIdentifier section)
{
    const auto bookmarks = Util::LoadDict<StoryTypeCode, BookmarkData>(BookmarksKey);
    const BookmarkData* found = bookmarks.Find(section.Type);
    return found && IsOf(*found, section) ? std::optional(*found) : std::nullopt;
}

// A missing row gives an empty title, so the rest of the text can still be filled in.
template <class Row>
std::string TitleOf(const Row* row)
{
    return row ? std::string(row->TitleName) : std::string();
}

} // namespace

// Playing

void StoryUtil::PlayStory(StoryIdentifier identifier, StoryPlay play, Delegate<void()> callback)
{
    StorySceneDataPack pack;
    pack.Identifier = identifier;
    pack.StoryEndCallback = std::move(callback);
    pack.IsPlayVoice = play.isVoice;
    pack.IsSkipPuzzle = play.isSkipPuzzle;
    pack.IsPuzzleStory = play.isPuzzleStory;
    pack.IsCallReadAPIAtEnd = play.isCallReadAPIAtEnd;
    pack.HasRead = play.hasRead;
    // A story read before and played without its puzzle uses the combined script. With
    // isSkipPuzzle and hasRead both true, a status of BeforePuzzle passed by the caller is
    // replaced by Combined; if either is false, the caller's status stands.
    pack.PuzzleStoryStatus =
        play.isSkipPuzzle && play.hasRead ? PuzzleStoryStatus::Combined : play.puzzleStoryStatus;

    // The bookmark comes after the caller's options because it wins over them: the voice and
    // puzzle settings are those in force when it was made.
    if (const auto bookmark = FindBookmark(identifier)) {
        pack.BookmarkCommandId = bookmark->storyCommandId;
        pack.Choices = bookmark->choices;
        pack.IsPlayVoice = bookmark->isVoice;
        pack.IsSkipPuzzle = bookmark->isSkip;
        // The command is one of that part's script.
        pack.PuzzleStoryStatus = bookmark->puzzleStoryStatus;
    }
    // The name depends on the puzzle part, so it can only be chosen once the bookmark has had its
    // chance to change that part. Otherwise the saved command id could be sought in another
    // script.
    pack.FileName = GetStoryScriptFileName(identifier, pack.PuzzleStoryStatus);
    // Takes the values from the pack and not from play, so that it records what really runs after
    // the bookmark. It is saved before the scene opens, and Open deletes it if the opening is
    // canceled.
    Util::SetObject(LastStoryKey, LastStoryData{.storyTypeCode = identifier.Type,
                                                .storyTargetBaseId = identifier.Thread,
                                                .storyTargetChapterId = identifier.Chapter,
                                                .storyTargetSectionNo = identifier.Section,
                                                .isVoice = pack.IsPlayVoice,
                                                .isSkip = pack.IsSkipPuzzle,
                                                .isPuzzleStory = pack.IsPuzzleStory,
                                                .puzzleStoryStatus = pack.PuzzleStoryStatus,
                                                .hasRead = pack.HasRead});
    Util::Save();
    // Nobody waits for the scene. The caller goes on at once and hears of the end through the
    // callback in the pack.
    Open(std::move(pack)).Forget();
}

// Plays a script by name alone. Without an identifier there is no bookmark to look for and no last
// story to save.
void StoryUtil::PlayStory(std::string fileName, bool isVoice, Delegate<void()> callback,
                          TutorialStoryType type)
{
    StorySceneDataPack pack;
    pack.FileName = WithExtension(std::move(fileName));
    pack.IsPlayVoice = isVoice;
    pack.StoryEndCallback = std::move(callback);
    pack.TutorialStoryType = type;
    Open(std::move(pack)).Forget();
}

// Goes straight to the scene loader and not through Open, so notices stay as they are and no last
// story is written. The read call at the end is off, and the puzzle is skipped.
void StoryUtil::DebugPlayStory(StoryIdentifier identifier)
{
    sceneLoaderManager
        ->OpenStoryScene(StorySceneDataPack{
            .Identifier = identifier,
            .FileName = GetStoryScriptFileName(identifier, PuzzleStoryStatus::BeforePuzzle),
            .IsCallReadAPIAtEnd = false,
            .IsSkipPuzzle = true})
        .Forget();
}

void StoryUtil::DebugPlayStory(std::string fileName)
{
    sceneLoaderManager->OpenStoryScene(StorySceneDataPack{.FileName = WithExtension(std::move(fileName))})
        .Forget();
}

/// Notices wait until the player is back. A story that may not begin, as during maintenance, was never read.
Task<> StoryUtil::Open(StorySceneDataPack pack)
{
    userData->InAppNotificationTable->SetShouldDisplayNotification(false);
    try {
        co_await sceneLoaderManager->OpenStoryScene(std::move(pack));
    } catch (const engine::OperationCanceled&) {
        // Undoes what was done for a story that did not begin. After a normal return the notices
        // are still off, and turning them on again is left to others.
        userData->InAppNotificationTable->SetShouldDisplayNotification(true);
        Util::Delete(LastStoryKey);
        // Passed on so that whoever awaits the task also learns that the story was canceled.
        throw;
    }
}

// Sections with a puzzle stage take the scripts after the puzzle and for rereading from the stage
// row. The part before the puzzle has no name there, so it falls through to the pattern of its
// type, as do sections without a stage. Types without a pattern give an empty name.
std::string StoryUtil::GetStoryScriptFileName(StoryIdentifier section, PuzzleStoryStatus part)
{
    const MstPuzzleStoryStage* stage = FindStage(*table, section);
    if (stage && part == PuzzleStoryStatus::AfterPuzzle)
        return stage->PuzzleClearStoryFileName + std::string(Extension);
    if (stage && part == PuzzleStoryStatus::Combined)
        return stage->RereadStoryFileName + std::string(Extension);
    const auto name = [](std::string_view pattern, auto... ids) {
        return Util::ConvertFileName(pattern, ids...) + std::string(Extension);
    };
    switch (section.Type) {
    case StoryTypeCode::Main:
        return name("main_{0}_{1}_{2}", section.Thread, section.Chapter, section.Section);
    case StoryTypeCode::Character:
        // The chapter comes before the thread here, unlike in the main story. The order must match
        // the names of the script files.
        return name("personal_{0}_{1}_{2}", section.Chapter, section.Thread, section.Section);
    case StoryTypeCode::Card:
        // For cards the chapter holds the card id, and the character id in the middle is looked up
        // from the card's row instead of being taken from the thread.
        return name(
            "card_{0}_{1}_{2}", section.Chapter,
            table->MstCharacterCardTable->FindByCharacterCardId(static_cast<CharacterCardId>(section.Chapter))
                .CharacterId,
            section.Section);
    case StoryTypeCode::Event:
        return name("event_{0}_{1}", section.Chapter, section.Section);
    default:
        return {};
    }
}

// What stories show

StoryResources StoryUtil::GetResourceList(std::span<const std::uint8_t> script)
{
    // A script that cannot be loaded gives four empty lists instead of an error.
    const auto info = StoryEngine::LoadStory(script);
    if (!info)
        return {};
    // Copies the names into strings of their own, because info ends with this call and the result
    // does not.
    const auto files = [&info](ParamResourceType kind) {
        const auto list = StoryEngine::GetResourceList(*info, kind);
        return std::vector<std::string>(list.begin(), list.end());
    };
    // Filled by position, so the order here must be that of the fields in StoryResources.
    return {files(ParamResourceType::Puppet), files(ParamResourceType::Image), files(ParamResourceType::BGM),
            files(ParamResourceType::Effect)};
}

// Loads the picture of the card that the event picks up. If the event or the card is unknown, the
// task ends without loading.
Task<> StoryUtil::EventStoryResourceLoad(EventId eventId)
{
    const auto* event = table->MstEventATable->TryFindByEventId(eventId);
    const auto* card =
        event ? table->MstCharacterCardTable->TryFindByCharacterCardId(event->PickUpCharacterCardId)
              : nullptr;
    if (card)
        co_await ResourceManager::LoadAsync<engine::Sprite>(card->CharacterCardFileName);
}

std::string StoryUtil::GetStoryTitleName(StoryTypeCode type, StoryTargetBaseId baseId,
                                         StoryTargetChapterId chapterId, StoryTargetSectionNo sectionNo)
{
    // Puts the values into the text in turn, counting from 1: "<val1>: <val2>" with "A" and "B"
    // becomes "A: B". The order of the list therefore has to fit the text with that id.
    const auto fill = [this](int textId, std::initializer_list<std::string> values) {
        std::string text = textUtil->GetText(textId);
        int number = 0;
        for (const std::string& value : values)
            text = Util::ReplaceAll(std::move(text), "<val" + std::to_string(++number) + ">", value);
        return text;
    };
    switch (type) {
    case StoryTypeCode::Main: {
        const auto thread = static_cast<MainStoryThreadNo>(baseId);
        const auto chapter = static_cast<MainStoryChapterNo>(chapterId);
        // Thread, chapter and section are looked up separately, so one missing row empties only
        // its own part of the title.
        return fill(50100063,
                    {TitleOf(table->MstMainStoryTable->TryFindByMainStoryThreadNo(thread)),
                     TitleOf(table->MstMainStoryChapterTable->TryFindByMainStoryThreadNoAndMainStoryChapterNo(
                         thread, chapter)),
                     TitleOf(table->MstMainStorySectionTable
                                 ->TryFindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
                                     thread, chapter, static_cast<MainStorySectionNo>(sectionNo)))});
    }
    case StoryTypeCode::Character:
        return fill(
            50100066,
            {table->MstCharacterTable->FindByCharacterId(static_cast<CharacterId>(baseId)).CharacterNameEng,
             Number(chapterId), Number(sectionNo)});
    case StoryTypeCode::Card: {
        // As in the script name, the chapter is the card id. The base id is not used, since the
        // character comes from the card.
        const auto& card =
            table->MstCharacterCardTable->FindByCharacterCardId(static_cast<CharacterCardId>(chapterId));
        return fill(50100064,
                    {std::string(EnumName(card.CardRarityCode)), card.CharacterCardName, Number(sectionNo),
                     table->MstCharacterTable->FindByCharacterId(card.CharacterId).CharacterNameJpn});
    }
    case StoryTypeCode::Event:
        // Here the chapter is the event id, and the base id plays no part.
        return fill(50100065,
                    {table->MstEventTable->FindByEventId(static_cast<EventId>(chapterId)).EventTitle,
                     Number(sectionNo)});
    default:
        return {};
    }
}

bool StoryUtil::IsStoryFavorite(StoryIdentifier identifier)
{
    // A section without a record is no favorite.
    const auto record = FindSectionRecord(*userData, identifier);
    return record && record->IsFavorite;
}

LetterSpeed StoryUtil::GetStoryTextSpeedType()
{
    // Both the settings and their story part may be absent, and Normal stands in for either.
    const auto& settings = userData->SettingInfo;
    return settings && settings->SettingStoryInfo ? settings->SettingStoryInfo->LetterSpeed
                                                  : LetterSpeed::Normal;
}

} // namespace k7n::Story
