/*
 * Takes a story from its file to its end and on to the next screen. Run loads the script, passes
 * it to the view through the delegates and then either plays it or tells of the failure. The end,
 * a bookmark and a failure all meet in Leave, and isLeaving lets through just the first of end and
 * bookmark. Before leaving, the mark is brought in line with the server, and a story that was
 * played to its end is reported as read if it is whole. The delegates have to be bound before
 * AfterBind, as Run calls them.
 */
#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/StageData.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Puzzle.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Missions.h"
#include "client/media/AudioManager.h"
#include "client/net/Api.h"
#include "client/net/WebRequest.h"
#include "client/stories/StoryRecords.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/core/UntilCalled.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Scene.h"
#include "game/stories/StoryScene.h"
#include "game/stories/StoryUtil.h"
#include "schema/ITable.h"
#include "schema/enums/Missions.h"
#include "schema/master/Home.h"
#include "schema/master/Stories.h"

#include <algorithm>
#include <filesystem>

namespace k7n::Story {

void StorySceneModel::Initialize()
{
    // A pointer into the screen's own arguments, not a copy: OpenSupportScene changes them through
    // it.
    storySceneDataPack = &sceneDataPack->GetData<StorySceneDataPack>();
}

Task<> StorySceneModel::Run()
{
    // The base's AfterBind is held back until there is something to see: here until the background
    // is set, otherwise until the story has resumed or the failure is to be told.
    if (storySceneDataPack->IsTeamSelectUISet) {
        // The screens that choose the team lie on top. No music belongs to them.
        audio->StopBGM();
        co_await SetPuzzleStoryStageBackground();
        co_return Model::AfterBind();
    }
    const auto script = co_await ResourceManager::LoadAsync<ScriptResource>(storySceneDataPack->FileName);
    // A first part without its puzzle would lead nowhere.
    if (script && (!LeadsToPuzzle() || co_await LoadStage()))
        co_await LoadStory(script, VoicesOfStory());
    // False if the script is missing, the stage can't be had or the view fails to load, so one
    // test serves all three.
    if (IsLoaded())
        co_return co_await Play();
    Model::AfterBind();
    co_await TellAndLeave();
}

Task<> StorySceneModel::Play()
{
    TellEpisode();
    // The callback comes while the story is still playing. What follows the wait comes after its
    // end.
    co_await PlayStory({this, [this] {
                            Model::AfterBind();
                            UseUpBookmark();
                        }});
    co_await EndStory();
}

/// Not before it has led here: a story that can't be loaded takes nobody's place away.
void StorySceneModel::UseUpBookmark()
{
    // A story that wasn't opened from a bookmark leaves the one of its kind alone.
    if (storySceneDataPack->BookmarkCommandId == StoryCommandId::None)
        return;
    auto bookmarks = Util::LoadDict<StoryTypeCode, BookmarkData>(BookmarksKey);
    // The dictionary holds one bookmark for each kind of story; those of other kinds are saved
    // again as they were.
    bookmarks.Remove(storySceneDataPack->Identifier.Type);
    Util::SaveDict(BookmarksKey, bookmarks);
    Util::Save();
}

/// The next attempt gets the file anew.
Task<> StorySceneModel::TellAndLeave()
{
    ResourceManager::Discard<ScriptResource>(storySceneDataPack->FileName);
    WebRequest::ResetFailDownloadNames();
    co_await errorManager->Tell({.titleText = textUtil->GetText(100009),
                                 .wintext = textUtil->GetText(2000400053),
                                 .Button1Text = textUtil->GetText(100028)});
    // No puzzle after a failure, since the part that leads to it hasn't been seen.
    co_await Leave(false);
}

// The end

Task<> StorySceneModel::EndStory()
{
    // Tested and set in one step before the first wait, so a bookmark asked for during the calls
    // below finds the way taken.
    if (std::exchange(isLeaving, true))
        co_return;
    // While the view is still there, for IsFavorite asks its menu.
    co_await TryFavoritingStory();
    if (IsWholeStory())
        co_await CallStoryReadAPI();
    constexpr float fade = 0.7F;
    audio->StopBGM(fade);
    co_await Leave(true);
}

Task<> StorySceneModel::Leave(bool mayLeadToPuzzle)
{
    // Whoever has been sent elsewhere meanwhile, as to the title, stays there.
    {
        // The turn lives in this block alone and is gone before the waits below.
        const ScreenTurn turn;
        co_await turn.Begin();
    }
    co_await engine::SceneManager::Get().PendingLoads();
    // Going back closes what lies on top: the reader may have opened the settings meanwhile.
    co_await engine::WaitUntil([] { return HistoryManager::GetCurrentAdditiveSceneNameList().empty(); },
                               DestroyToken());
    Util::Delete(LastStoryKey);
    audio->SwitchVolumeType(VolumeType::System);
    // With the team screen open, nothing below runs: the story isn't over but goes on with its
    // puzzle.
    if (mayLeadToPuzzle && co_await OpenSupportScene())
        co_return;
    if (!storySceneDataPack->Identifier.IsDefault())
        userData->InAppNotificationTable->SetShouldDisplayNotification(true); // They have waited.
    // A callback takes the place of LeaveScreen; the two don't both run.
    if (const auto end = storySceneDataPack->StoryEndCallback)
        co_return end();
    co_await LeaveScreen();
}

/// The part before a puzzle is none.
bool StorySceneModel::IsWholeStory() const
{
    const StoryIdentifier section = storySceneDataPack->Identifier;
    // A section without a puzzle, or without a row for its stage, counts as whole.
    const MstPuzzleStoryStage* stage = HasPuzzle(*table, section) ? FindStage(*table, section) : nullptr;
    // The name may stand anywhere in the path. If the stage names "part_b", the file "dir/part_b"
    // is the closing part and counts, while "dir/part_a" doesn't.
    return !stage || storySceneDataPack->FileName.find(stage->PuzzleClearStoryFileName) != std::string::npos;
}

Task<> StorySceneModel::CallStoryReadAPI()
{
    const StoryIdentifier section = storySceneDataPack->Identifier;
    const auto record = FindSectionRecord(*userData, section);
    // Nothing to report without a section, if the arguments say no, or if it has been read before.
    // A missing record counts as unread.
    if (section.IsDefault() || !storySceneDataPack->IsCallReadAPIAtEnd || (record && record->HasRead))
        co_return;
    // Rewards are shown only if the report went through.
    if (co_await ReportRead(*apiManager, section, isSkipped))
        co_await ShowRewards();
}

Task<> StorySceneModel::ShowRewards()
{
    const auto row = FindSectionRow(*table, storySceneDataPack->Identifier);
    if (!row)
        co_return;
    Item::ItemReceiveSceneDataPack rewards;
    // The group may bring nothing, and then no window opens.
    rewards.ReceiveDataList = rewardUtil->ReceivedRewards(row->ReadDirectRewardGroupId);
    if (rewards.ReceiveDataList.empty())
        co_return;
    rewards.ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::ReadStory;
    rewards.SingleOkButtonSe = CommonSE::Close;
    rewards.openSeType = CommonSE::Achieve;
    try {
        // Waits until the window calls `close`. Capturing `rewards` by reference holds because
        // this coroutine keeps it alive meanwhile. The callback has to be stored before the pack
        // is moved away.
        co_await engine::UntilCalled([&](Delegate<void()> close) {
            rewards.OnCloseAction = std::move(close);
            sceneLoaderManager->OpenItemReceiveScene(std::move(rewards));
        });
    } catch (const engine::OperationCanceled&) {
        // The window never came. The story leads on all the same.
    }
}

Task<> StorySceneModel::TryFavoritingStory()
{
    const StoryIdentifier section = storySceneDataPack->Identifier;
    // The call below switches the mark and takes no wanted state, so it must not be made when both
    // sides agree: it would turn the mark round.
    if (section.IsDefault() || storyUtil->IsStoryFavorite(section) == IsFavorite())
        co_return;
    if (co_await SwitchFavorite(*apiManager, section))
        missionUtil->MissionCompleteAPI({{MissionType::StoryFavorite, 0, 0, 0}}, {});
}

/// Of what is on the screen now.
BookmarkData StorySceneModel::MakeBookmark() const
{
    const StoryIdentifier section = storySceneDataPack->Identifier;
    // The view knows the command and the choices, the arguments know the rest. The kind of story
    // isn't copied, as it is the key under which PutBookmark saves.
    BookmarkData bookmark = OnGetBookmark();
    bookmark.storyTargetBaseId = section.Thread;
    bookmark.storyTargetChapterId = section.Chapter;
    bookmark.storyTargetSectionNo = section.Section;
    bookmark.isPuzzleStory = storySceneDataPack->IsPuzzleStory;
    bookmark.isVoice = storySceneDataPack->IsPlayVoice;
    bookmark.isSkip = storySceneDataPack->IsSkipPuzzle;
    bookmark.hasRead = storySceneDataPack->HasRead;
    bookmark.puzzleStoryStatus = storySceneDataPack->PuzzleStoryStatus;
    return bookmark;
}

Task<> StorySceneModel::PutBookmark()
{
    // The counterpart of the test in EndStory: a story that ends while the bookmark is being put
    // doesn't leave a second time.
    if (std::exchange(isLeaving, true))
        co_return;
    // Saved before the first wait, so it holds the place at which the reader confirmed.
    Util::SaveDictValue(BookmarksKey, storySceneDataPack->Identifier.Type, MakeBookmark());
    Util::Save();
    co_await TryFavoritingStory();
    // The story was broken off, so its puzzle doesn't come yet.
    co_await Leave(false);
}

// The puzzle of a section

bool StorySceneModel::LeadsToPuzzle() const
{
    const StoryIdentifier section = storySceneDataPack->Identifier;
    // The cheap tests on the arguments come before the look into the tables. All four must hold.
    return !section.IsDefault() && !storySceneDataPack->IsSkipPuzzle &&
           storySceneDataPack->PuzzleStoryStatus == PuzzleStoryStatus::BeforePuzzle &&
           HasPuzzle(*table, section);
}

Task<IStageUtil::StageInfo> StorySceneModel::LoadStage() const
{
    const StoryIdentifier section = storySceneDataPack->Identifier;
    // Asked twice: by Run, to learn before playing whether there is a stage, and by
    // OpenSupportScene, for the stage itself.
    return stageUtil->GetStoryStageInfo(section.Type, section.Thread, section.Chapter, section.Section, {});
}

Task<bool> StorySceneModel::OpenSupportScene()
{
    const StoryIdentifier section = storySceneDataPack->Identifier;
    // The team button leads here as well as Leave, so the condition is tested here and not by the
    // callers.
    if (!LeadsToPuzzle())
        co_return false;
    auto stage = engine::New<StoryStageData>();
    stage->StageInfo = co_await LoadStage();
    // Without a stage the caller goes on as if there were no puzzle.
    if (!stage->StageInfo)
        co_return false;
    stage->StoryTypeCode = section.Type;
    stage->StoryTargetBaseId = section.Thread;
    stage->StoryTargetChapterId = section.Chapter;
    stage->StoryTargetSectionNo = section.Section;
    stage->HasRead = storySceneDataPack->HasRead;
    // Set before the arguments are copied into the stage. A story screen that gets this copy takes
    // the first branch of Run and shows the background instead of playing the story again.
    storySceneDataPack->IsTeamSelectUISet = true;
    stage->StorySceneDataPack = *storySceneDataPack;
    co_await SetPuzzleStoryStageBackground();
    SupportCard::SupportCardSelectSceneDataPack pack;
    pack.StageData = std::move(stage);
    co_await sceneLoaderManager->OpenSupportCardSelectScene(std::move(pack));
    co_return true;
}

Task<> StorySceneModel::SetPuzzleStoryStageBackground()
{
    const MstPuzzleStoryStage* stage = FindStage(*table, storySceneDataPack->Identifier);
    // Either row may be missing. The view then gets a null sprite, and the stage is shown without
    // a picture.
    const auto* place =
        stage ? table->MstBackgroundDetailTable->TryFindByBackgroundDetailId(stage->BackgroundDetailId)
              : nullptr;
    ShowStageBackground(
        place ? co_await ResourceManager::LoadAsync<engine::Sprite>(place->BackgroundDetailFileName)
              : nullptr);
}

// What a story needs

/// Tutorials have voices of their own.
std::string StorySceneModel::VoicesOfStory() const
{
    const StorySceneDataPack& pack = *storySceneDataPack;
    if (!pack.IsPlayVoice)
        return {};
    // The file's name without folder and ending: "dir/intro.txt" gives "voice_story_intro". This
    // comes before the look at the section's row, which isn't needed here.
    if (pack.TutorialStoryType == TutorialStoryType::PrologueTutorial)
        return "voice_story_" + std::filesystem::path(pack.FileName).stem().string();
    const auto row = FindSectionRow(*table, pack.Identifier);
    // An empty name stands for a story without voices, as above where they aren't wanted.
    if (!row || !row->HasVoiceFile)
        return {};
    return Util::GetMainStoryCueSheetAndVoiceFileName(pack.Identifier.Thread, pack.Identifier.Chapter,
                                                      pack.Identifier.Section);
}

/// What the banner at the beginning says.
void StorySceneModel::TellEpisode()
{
    const StoryIdentifier section = storySceneDataPack->Identifier;
    // Text numbers by the value of the story's kind: a kind of value 3 takes 50200032.
    constexpr int kinds[] = {0, 50200028, 50200030, 50200032, 50200031};
    const auto kind = static_cast<std::size_t>(section.Type);
    // A kind beyond the table has no banner. The bound follows the table's length, so a new kind
    // needs just a new entry.
    if (section.IsDefault() || kind >= std::size(kinds))
        return;
    std::string title;
    if (section.Type == StoryTypeCode::Main) {
        const auto thread = static_cast<MainStoryThreadNo>(section.Thread);
        const auto* main = table->MstMainStoryTable->TryFindByMainStoryThreadNo(thread);
        const auto* chapter =
            table->MstMainStoryChapterTable->TryFindByMainStoryThreadNoAndMainStoryChapterNo(
                thread, static_cast<MainStoryChapterNo>(section.Chapter));
        // A missing row leaves its place in the text empty. The second replacement works on the
        // result of the first.
        title = Util::ReplaceAll(textUtil->GetText(50200029), "<val1>", main ? main->TitleName : "");
        title = Util::ReplaceAll(std::move(title), "<val2>", chapter ? chapter->TitleName : "");
    }
    SetEpisode(textUtil->GetText(kinds[kind]), std::move(title));
}

} // namespace k7n::Story
