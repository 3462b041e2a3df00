/*
 * Lets the player pick up a story at a stored bookmark. The model loads the bookmarks when it is
 * bound, drops those whose section is no longer found in the tables and hands the remaining titles
 * and marks to the view. A click on a row stores its story type and asks for confirmation; the
 * confirmation starts ReadOn, which leaves the screen, opens the lists that belong to the section
 * and then plays it. The stored type is the only link between the two clicks.
 */
#include "game/storylists/StoryBookmarkScene.h"

#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "engine/text/Label.h"
#include "game/storylists/SectionData.h"
#include "game/storylists/StoryWindows.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"

namespace k7n::Story {

REGISTER_COMPONENT(StoryBookmarkSceneView, PopUpBase, PopUpContainer, closeBtn, rows)
REGISTER_COMPONENT(StoryBookmarkSceneLifeTimeScope, MVPLifetimeScope)

namespace {

StoryIdentifier SectionOf(StoryTypeCode type, const BookmarkData& bookmark)
{
    return {type, bookmark.storyTargetBaseId, bookmark.storyTargetChapterId, bookmark.storyTargetSectionNo};
}

/// The lists that lead to a section: there the player will be after the story.
Task<> OpenLists(SceneLoaderManager& screens, const ITable& table, StoryIdentifier section)
{
    // The key sits in a different field for each type: Main needs Thread and Chapter, Character
    // finds its character id in Thread, Card its card id in Chapter, and Event its event id in
    // Chapter. A type without a case opens no list.
    switch (section.Type) {
    case StoryTypeCode::Main:
        co_await screens.OpenMainStoryChpaterSelectScene();
        co_await screens.OpenMainStorySectionSelectScene(
            {.mainStoryThreadNo = As<MainStoryThreadNo>(section.Thread),
             .mainStoryChapterNo = As<MainStoryChapterNo>(section.Chapter)});
        break;
    case StoryTypeCode::Character:
        // A character that is not in the table opens no list, but the caller goes on to play the
        // story all the same.
        if (const auto* character =
                table.MstCharacterTable->TryFindByCharacterId(As<CharacterId>(section.Thread))) {
            const CharacterId id = character->CharacterId;
            co_await screens.OpenStoryCharacterSelectScene(CharacterSelectOpenType::Character,
                                                           character->CharacterGroupCode);
            co_await screens.OpenCharacterStoryScene(id);
        }
        break;
    case StoryTypeCode::Card:
        // The bookmark knows only the card, so the card's row gives the character, and the
        // character's row gives the group for the first list.
        if (const auto* card =
                table.MstCharacterCardTable->TryFindByCharacterCardId(As<CharacterCardId>(section.Chapter))) {
            const CharacterId id = card->CharacterId;
            co_await screens.OpenStoryCharacterSelectScene(
                CharacterSelectOpenType::CharacterCard,
                table.MstCharacterTable->FindByCharacterId(id).CharacterGroupCode);
            co_await screens.OpenCharacterCardStorySelectScene(id);
        }
        break;
    case StoryTypeCode::Event:
        co_await screens.OpenEventStorySelectScene();
        co_await screens.OpenEventStorySectionSelectScene(As<EventId>(section.Chapter));
        break;
    }
}

} // namespace

void StoryBookmarkSceneModel::AfterBind()
{
    // dic keeps every loaded bookmark, including those skipped below. Only the map sent to the
    // view is filtered.
    dic = Util::LoadDict<StoryTypeCode, BookmarkData>(BookmarksKey);
    const SectionReader reader(*table, *userData, *textUtil);
    BookmarkInfos infos;
    for (const auto& [type, bookmark] : dic) {
        // A section may have left the master data since.
        const StoryIdentifier id = SectionOf(type, bookmark);
        // This check has to come before Read, because the result of Read is dereferenced without a
        // test.
        if (!FindSectionRow(*table, id))
            continue;
        const auto section = reader.Read(id);
        infos[type] = {GetStoryInfoText(type), section->isPuzzleStory, section->isCardReward};
    }
    // With no usable bookmark the map is empty, and the rows stay as the view's Initialize left
    // them.
    OnInit(infos);
    Model::AfterBind();
}

// Looks the bookmark up in dic, so it gives useful text only after AfterBind has loaded it. A type
// without a bookmark gives an empty string.
std::string StoryBookmarkSceneModel::GetStoryInfoText(StoryTypeCode type) const
{
    const BookmarkData* bookmark = dic.Find(type);
    return bookmark
               ? storyUtil->GetStoryTitleName(type, bookmark->storyTargetBaseId,
                                              bookmark->storyTargetChapterId, bookmark->storyTargetSectionNo)
               : std::string();
}

void StoryBookmarkSceneModel::OpenStoryConfirm(StoryTypeCode type)
{
    // The confirmation comes back through OnPlay, which carries no argument, so ReadOn takes the
    // type from here.
    openTypeCode = type;
    OnSetConfirmWindow(GetStoryInfoText(type));
}

Task<> StoryBookmarkSceneModel::ReadOn()
{
    const BookmarkData* found = dic.Find(openTypeCode);
    if (!found)
        co_return;
    // A copy, since found points into dic, which is a member of this model. The copy and the
    // references below live in the coroutine itself, so nothing after LeaveScreen has to go
    // through the model.
    const BookmarkData bookmark = *found;
    const StoryIdentifier section = SectionOf(openTypeCode, bookmark);
    // This screen goes, and its services with it.
    ISceneLoader& loader = *sceneLoader;
    SceneLoaderManager& screens = *sceneLoaderManager;
    IStoryUtil& stories = *storyUtil;
    const ITable& master = *table;
    // If leaving fails, no list is opened and no story starts.
    if (!co_await LeaveScreen())
        co_return;
    // Nobody is to see or touch them on the way.
    co_await loader.LoadMultiSceneAsync({[&] { return OpenLists(screens, master, section); }});
    // The story starts only after the lists have been awaited, so it comes to lie on top of them.
    // Voice, skip and read state come from the bookmark, while the puzzle flag is worked out anew
    // from the tables.
    stories.PlayStory(section,
                      {.isVoice = bookmark.isVoice,
                       .isSkipPuzzle = bookmark.isSkip,
                       .isPuzzleStory = HasPuzzle(master, section),
                       .hasRead = bookmark.hasRead},
                      {});
}

void StoryBookmarkSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<StoryBookmarkSceneView>();
    closeBtn->OnClick.Set(Bind(this, &StoryBookmarkSceneView::CurtainCallBack));
    // Each row starts out hidden and without its button; Init later turns on the ones that have a
    // bookmark. The type is copied into the callback, so the callback does not depend on the
    // loop's row.
    for (const Row& row : rows) {
        row.story->SetActive(false);
        row.button->OnClick.Set({this, [this, type = row.type] { OnOpenStoryConfirm(type); }});
        row.button->HideButton();
    }
}

void StoryBookmarkSceneView::Init(const BookmarkInfos& infos)
{
    for (const Row& row : rows) {
        // Rows are matched by type and not by position. If infos holds only Main, the Main row is
        // filled and the others are passed over.
        const auto info = infos.find(row.type);
        if (info == infos.end())
            continue;
        row.story->SetActive(true);
        row.noStoryText->GetNode().SetActive(false);
        row.name->SetText(info->second.title);
        row.puzzleMark->SetActive(info->second.isPuzzle);
        row.cardRewardMark->SetActive(info->second.isCardReward);
        row.button->ShowButton();
    }
}

void StoryBookmarkSceneView::SetConfirmWindow(const std::string& text)
{
    PlaySE(CommonSE::Open);
    PopUpContainer->CreatePopup<StoryBookmarkConfirmWindow>()->Init(OnPlay, text);
}

} // namespace k7n::Story
