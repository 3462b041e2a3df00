/*
 * Works out which chapters of the main story are open, lists them side by side and reveals a
 * change once. The model turns tables and player records into Chapters, and the view fills the
 * strip with them. ChapterShow compares the newest open chapter with the one stored last and picks
 * what to animate. The view must set the old state before the curtain comes in and play the change
 * afterwards. A flag in the scene's pack holds all this back while sections are on top.
 */
#include "game/storylists/MainStorySelectScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/MainButton.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/storylists/UnlockConditions.h"
#include "schema/ITable.h"
#include "schema/files/SaveData.h"
#include "schema/master/Stories.h"
#include "schema/messages/Stories.h"

#include <algorithm>

namespace k7n::Story {

using engine::Tweens;

REGISTER_COMPONENT(MainStoryChapterContent, LoopContent, btn, threadSprites, threadIamge, threadIconImage,
                   threadNo, chapterNo, title, NewMark, rim, plainFrame, lineBadge, newestBadge, lineArea,
                   line, mask)
REGISTER_COMPONENT(MainStoryChapterContentLoop, BasicLoopList)
REGISTER_COMPONENT(MainStorySelectSceneView, View, defaultCanvasFadeController, PopUpContainer,
                   labelReturnButton, infoBar, mainStoryChapterContentLoop)
REGISTER_COMPONENT(MainStorySelectSceneLifeTimeScope, MVPLifetimeScope)

// The rules

Chapters ReadChapters(const ITable& table, const IUserData& userData)
{
    const auto records = userData.UserStoryTable->GetAllMainStoryData();
    Chapters chapters;
    bool isReadSoFar = true; // The first chapter is open.
    for (const MstMainStoryChapter& row : table.MstMainStoryChapterTable->All()) {
        const auto sections = table.MstMainStorySectionTable->FindByMainStoryThreadNoAndMainStoryChapterNo(
            row.MainStoryThreadNo, row.MainStoryChapterNo);
        // A chapter is left out until at least one of its sections is released; one without
        // sections is too, as none_of holds for an empty range. Skipping doesn't touch
        // isReadSoFar, so the next chapter depends on the last one listed.
        if (std::none_of(sections.begin(), sections.end(), [](const auto& section) {
                return TimeManager::ValidTimeCheckWithoutEndTime(section.ReleaseDateTime);
            }))
            continue;
        int readCount = 0;
        MainStoryChapterData chapter;
        chapter.mainStoryThreadNo = row.MainStoryThreadNo;
        chapter.mainStoryChapterNo = row.MainStoryChapterNo;
        chapter.mainStoryThreadTitleName =
            table.MstMainStoryTable->FindByMainStoryThreadNo(row.MainStoryThreadNo).TitleName;
        chapter.mainStoryChapterTitleName = row.TitleName;
        // The place in this list, not in the table: skipped chapters don't count, so it can be
        // used directly as an index into the result.
        chapter.index = static_cast<int>(chapters.size());
        // A section without a record counts as neither read nor unread. With 5 sections, 3 read, 1
        // unread and 1 without a record, readCount is 3 and unreadCount 1, so the chapter isn't
        // clear.
        for (const auto& record : records) {
            if (record->MainStoryThreadNo == row.MainStoryThreadNo &&
                record->MainStoryChapterNo == row.MainStoryChapterNo)
                ++(record->HasRead ? readCount : chapter.unreadCount);
        }
        // Sections that aren't released yet keep the next chapter closed, too.
        chapter.isAllClear = readCount == static_cast<int>(sections.Count());
        chapter.isUnlock = isReadSoFar;
        isReadSoFar = chapter.isAllClear && chapter.unreadCount == 0;
        chapters.push_back(std::move(chapter));
    }
    const auto newest = std::find_if(chapters.rbegin(), chapters.rend(),
                                     [](const auto& chapter) { return chapter.isUnlock; });
    if (newest != chapters.rend())
        newest->isNewest = true;
    return chapters;
}

// Index 0 is never announced as new, since no chapter before it could be stamped. The closing
// stamp needs the stored chapter to match the newest. So if the last chapter is both new and
// already read, the first call gives NewChapter and, once that is remembered, the next gives
// LastChapterRead.
ChapterShow ChapterShow::Find(const Chapters& chapters)
{
    const auto newest = std::ranges::find_if(chapters, &MainStoryChapterData::isNewest);
    if (newest == chapters.end())
        return {};
    const auto shown = Util::GetObject<ShownMainStory>("shown_main_story");
    const bool isKnown = shown.mainStoryThreadNo == newest->mainStoryThreadNo &&
                         shown.mainStoryChapterNo == newest->mainStoryChapterNo;
    if (!isKnown && newest->index > 0)
        return {Kind::NewChapter, newest->index};
    const bool isEverythingRead = newest->isAllClear && &*newest == &chapters.back();
    if (isKnown && !shown.isShownLastChapterIcon && isEverythingRead)
        return {Kind::LastChapterRead, newest->index};
    return {};
}

void ChapterShow::Remember(const Chapters& chapters) const
{
    // Needs a kind other than None: newest is -1 there, and the cast would turn it into a huge
    // index.
    const MainStoryChapterData& chapter = chapters[static_cast<std::size_t>(newest)];
    Util::SetObject("shown_main_story",
                    ShownMainStory{.mainStoryThreadNo = chapter.mainStoryThreadNo,
                                   .mainStoryChapterNo = chapter.mainStoryChapterNo,
                                   .isShownLastChapterIcon = kind == Kind::LastChapterRead});
}

// A chapter

void MainStoryChapterContent::Init(const Callbacks& callbacks)
{
    // The chapter is read at the click, not now, so a cell that has been given another one reports
    // that. The callbacks are captured by copy because the parameter is only a reference.
    btn->OnClick.Set({this, [this, callbacks] { callbacks[0](info); }});
}

void MainStoryChapterContent::ShowData()
{
    // The sprites repeat: with 3 of them, index 4 takes number 1. The check keeps the remainder
    // from dividing by zero.
    if (!threadSprites.empty())
        threadIamge->SetSprite(threadSprites[static_cast<std::size_t>(info.index) % threadSprites.size()]);
    // Animations from an earlier showing must stop first, or they would go on changing the alpha
    // and position set below.
    Tweens::Kill(threadIconImage.Get());
    Tweens::Kill(line.Get());
    Tweens::Kill(mask.Get());
    threadIconImage->GetNode().SetActive(info.isAllClear && info.isUnlock);
    threadIconImage->SetAlpha(1);
    threadNo->SetText(FilledText(*textUtil, 50100014, {{"<val>", info.mainStoryThreadTitleName}}));
    const std::string& name = info.mainStoryChapterTitleName;
    const auto blank = name.find(' ');
    // Only the first blank splits: "A B C" gives "A" here and "B C" as the title. Without a blank
    // the whole name is the title.
    chapterNo->SetText(blank == std::string::npos ? "" : name.substr(0, blank));
    title->SetText(blank == std::string::npos ? name : name.substr(blank + 1));
    NewMark->SetActive(info.unreadCount > 0);
    rim->SetActive(info.isNewest);
    plainFrame->SetActive(!info.isNewest);
    GetNode().SetScale(info.isNewest ? 1.045F : 1.0F);
    lineBadge->SetActive(info.isUnlock && !info.isNewest);
    newestBadge->SetActive(info.isNewest);
    lineArea->SetActive(info.isUnlock && info.mainStoryThreadNo != MainStoryThreadNo{1});
    line->SetAnchoredPosition({0, 0});
    mask->SetAlpha(info.isUnlock ? 0.0F : 1.0F);
}

void MainStoryChapterContent::CloseIcon()
{
    // Only the alpha changes; the node is left as it is, so ShowChapterIcon can fade it in again.
    threadIconImage->SetAlpha(0);
}

void MainStoryChapterContent::SetLineAndMask()
{
    line->SetAnchoredPosition({-line->Size().x, 0});
    mask->SetAlpha(1);
}

/// The stamp comes down.
Task<> MainStoryChapterContent::ShowChapterIcon()
{
    threadIconImage->GetNode().SetScale(1.6F);
    // Takes half as long as the fade, 0.25 against 0.5, and so isn't waited for; the task ends
    // with the fade.
    Tweens::Scale(&threadIconImage->GetNode(), 1, IconFadeInTime / 2).SetEase(engine::Ease::InQuad);
    return Tweens::Fade(threadIconImage.Get(), 1, IconFadeInTime).Wait();
}

Task<> MainStoryChapterContent::ShowLineAndMask()
{
    co_await Tweens::MoveX(line, 0, LineMoveTime).Wait();
    co_await Tweens::Fade(mask.Get(), 0, IconFadeInTime).Wait();
}

// The strip

MainStoryChapterContent* MainStoryChapterContentLoop::Find(int index) const
{
    return static_cast<MainStoryChapterContent*>(FindContent(index));
}

float MainStoryChapterContentLoop::OffsetFor(int index) const
{
    // Half of the next cell should still fit at the far edge. If that cell starts at 900, unit is
    // 300 and the view is 800 long, the offset is 900 + 150 - 800 = 250.
    const float next = LineStart(index + 1) + unit / 2;
    // The inner max keeps the upper bound at 0 when the content is shorter than the view, as
    // std::clamp needs its bounds in order.
    return std::clamp(next - ViewLength(), 0.0F, std::max(ContentLength() - ViewLength(), 0.0F));
}

void MainStoryChapterContentLoop::SetContentParentPos(int index)
{
    SetOffset(OffsetFor(index));
    AdjustContent();
}

Task<> MainStoryChapterContentLoop::MoveContentParent(int index)
{
    const auto set = [this](const float& value) {
        SetOffset(value);
        AdjustContent();
    };
    return Tweens::To<float>([this] { return Offset(); }, set, OffsetFor(index), MoveTime)
        .SetEase(engine::Ease::OutCubic)
        .SetTarget(this)
        .Wait(DestroyToken());
}

// The screen

void MainStorySelectSceneModel::AfterBind()
{
    OnUpdateChapter(ReadChapters(*table, *userData));
    Model::AfterBind();
}

void MainStorySelectSceneModel::OpenSection(const MainStoryChapterData& chapter)
{
    if (!chapter.isUnlock)
        return OnShowBlackRibbon(GetUnlockConditionsText(chapter));
    // Has to be set before the sections open: UpdateChapter reads the flag when this screen is
    // filled again, and would otherwise start the entrance then.
    SetShowChapterAnimation(false);
    sceneLoaderManager
        ->OpenMainStorySectionSelectScene({.mainStoryThreadNo = chapter.mainStoryThreadNo,
                                           .mainStoryChapterNo = chapter.mainStoryChapterNo})
        .Forget();
}

/// The last section of the chapter before.
std::string MainStorySelectSceneModel::GetUnlockConditionsText(const MainStoryChapterData& chapter) const
{
    const StoryIdentifier first{
        StoryTypeCode::Main,
        static_cast<StoryTargetBaseId>(static_cast<std::uint32_t>(chapter.mainStoryThreadNo)),
        static_cast<StoryTargetChapterId>(static_cast<std::uint32_t>(chapter.mainStoryChapterNo)),
        StoryTargetSectionNo{1}};
    const auto last = MainSectionBefore(*table, first);
    return last ? storyUtil->GetStoryTitleName(last->Type, last->Thread, last->Chapter, last->Section) : "";
}

void MainStorySelectSceneModel::Close()
{
    if (const Ref<IPresenter> below = ScreenBelow())
        below->Refresh();
    LeaveScreen().Forget();
}

void MainStorySelectSceneView::Initialize()
{
    infoBar->Initialize(StoryMeans());
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    mainStoryChapterContentLoop->Init(
        {}, {Bind(this, [this](const MainStoryChapterData& chapter) { OnChapterSelect(chapter); })});
}

void MainStorySelectSceneView::UpdateChapter(Chapters chapters)
{
    chapterList = std::move(chapters);
    mainStoryChapterContentLoop->RefreshInfoList(chapterList);
    if (!sceneDataPack->hasComeBack) {
        const auto newest = std::ranges::find_if(chapterList, &MainStoryChapterData::isNewest);
        mainStoryChapterContentLoop->SetContentParentPos(newest == chapterList.end() ? 0 : newest->index);
    }
    auto& pack = sceneDataPack->GetData<MainStorySelectSceneDataPack>();
    // The flag holds back a single entrance, because reading it sets it to true again.
    // MainStorySubSelectSceneModel::BeforeStory therefore clears it anew.
    if (std::exchange(pack.isShowChapterAnimation, true))
        ShowUIAnimation();
}

/// As everything was before.
void MainStorySelectSceneView::PrepareShow(const ChapterShow& show)
{
    const auto& strip = mainStoryChapterContentLoop;
    if (show.kind == ChapterShow::Kind::NewChapter) {
        // This can't be negative, because ChapterShow::Find gives NewChapter only for an index
        // above 0. The strip moves first, so that the cells are looked up for the new position.
        strip->SetContentParentPos(show.newest - 1);
        if (auto* before = strip->Find(show.newest - 1))
            before->CloseIcon();
        if (auto* chapter = strip->Find(show.newest))
            chapter->SetLineAndMask();
    } else if (show.kind == ChapterShow::Kind::LastChapterRead) {
        if (auto* chapter = strip->Find(show.newest))
            chapter->CloseIcon();
    }
}

Task<> MainStorySelectSceneView::Show()
{
    const ChapterShow show = ChapterShow::Find(chapterList);
    // Done before the curtain comes in, or the finished state would be seen for a moment.
    PrepareShow(show);
    co_await defaultCanvasFadeController->Show(DefaultCanvasFadeController::Direction{4 | 8 | 16});
    co_await SetChapterAnimation(show);
}

Task<> MainStorySelectSceneView::SetChapterAnimation(ChapterShow show)
{
    if (show.kind == ChapterShow::Kind::None)
        co_return;
    const TouchBlock::Hold hold;
    // Remembered before the first wait, so a reveal that gets cut short isn't played again.
    show.Remember(chapterList);
    const auto& strip = mainStoryChapterContentLoop;
    const bool isNew = show.kind == ChapterShow::Kind::NewChapter;
    if (auto* read = strip->Find(isNew ? show.newest - 1 : show.newest))
        co_await read->ShowChapterIcon();
    if (!isNew)
        co_return;
    // Not waited for, so the strip slides while the line is drawn, both over 0.8; the mask then
    // fades for 0.5.
    strip->MoveContentParent(show.newest).Forget();
    if (auto* chapter = strip->Find(show.newest))
        co_await chapter->ShowLineAndMask();
}

void MainStorySelectSceneView::ShowBlackRibbon(const std::string& text)
{
    std::string line = text;
    std::ranges::replace(line, '\n', ' ');
    PopUpContainer->CreatePopup<BlackRibbon>()->Init(FilledText(*textUtil, 50100088, {{"<val>", line}}));
}

} // namespace k7n::Story
