/*
 * Shows the sections of one main story chapter in front of pictures that change. LoadSceneResource
 * has to gather the pictures before AfterBind sends them, the sections and the titles to the view,
 * which keeps the pictures turning in a coroutine of its own. Before a story starts and when the
 * player leaves, the model also reaches for the chapter list, if it is there, to hold back its
 * entrance or to set it off.
 */
#include "game/storylists/MainStorySubSelectScene.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/storylists/MainStorySelectScene.h"
#include "game/storylists/StoryWindows.h"
#include "schema/ITable.h"
#include "schema/master/Stories.h"

namespace k7n::Story {

REGISTER_COMPONENT(MainStorySubSelectSceneView, SectionSceneView, threadNo, chapterTitle, chapterName,
                   lastSectionLabel, bgImage, nextBgImage)
REGISTER_COMPONENT(MainStorySubSelectSceneLifeTimeScope, MVPLifetimeScope)

std::array<std::string, 2> MainStoryBg::GetBgFileName(MainStoryThreadNo threadNo,
                                                      MainStoryChapterNo chapterNo)
{
    struct Row
    {
        std::uint32_t thread;
        std::uint32_t chapter;
        std::array<std::string_view, 2> names;
    };
    static constexpr Row Rows[] = {
        {1, 1, {"shibuyaekimae1_n1", "cafne_floor1_n1"}},
        {1, 2, {"bg_projection_n", "bg_rooftop_e"}},
        {1, 3, {"bg_foyer_n", "bg_hall_e"}},
        {2, 1, {"aporia_cafe1_d1", "club1_d1"}},
        {2, 2, {"kanribu_living1_d1", "kanribu_gaikan_d1"}},
        {2, 3, {"michi_jutakugai2_n1", "gym1_d1"}},
        {2, 4, {"boutique1_d1", "kanransha1_e1"}},
        {2, 5, {"park2_d1", "hotel1_living1_e1"}},
        {2, 6, {"honbu_office1_d1", "akane_living1_n1"}},
    };
    for (const Row& row : Rows) {
        if (MainStoryThreadNo{row.thread} == threadNo && MainStoryChapterNo{row.chapter} == chapterNo)
            return {std::string(row.names[0]), std::string(row.names[1])};
    }
    // Two empty names, which LoadSceneResource skips; the view then gets no pictures and leaves
    // the background as it is.
    return {};
}

Task<> MainStorySubSelectSceneModel::LoadSceneResource()
{
    for (const std::string& name :
         MainStoryBg::GetBgFileName(Pack().mainStoryThreadNo, Pack().mainStoryChapterNo)) {
        if (!name.empty())
            mainStoryBgs.push_back(co_await ResourceManager::LoadAsync<engine::Sprite>(name));
    }
}

void MainStorySubSelectSceneModel::AfterBind()
{
    OnSetBg(mainStoryBgs);
    const auto& pack = Pack();
    const Sections sections = Reader().OfMainStory(pack.mainStoryThreadNo, pack.mainStoryChapterNo);
    // The view gets the list only up to the first locked section, but IsLastStory needs all of it,
    // or locked sections further on could go unnoticed.
    OnRefreshScrollView(SectionReader::UpToFirstLocked(sections), IsLastStory(sections));
    OnSetThreadName(
        std::string(table->MstMainStoryTable->FindByMainStoryThreadNo(pack.mainStoryThreadNo).TitleName),
        std::string(table->MstMainStoryChapterTable
                        ->FindByMainStoryThreadNoAndMainStoryChapterNo(pack.mainStoryThreadNo,
                                                                       pack.mainStoryChapterNo)
                        .TitleName));
    Model::AfterBind();
}

bool MainStorySubSelectSceneModel::HasBegun(std::uint32_t threadNo, std::uint32_t chapterNo) const
{
    const auto* first =
        table->MstMainStorySectionTable->TryFindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
            MainStoryThreadNo{threadNo}, MainStoryChapterNo{chapterNo}, MainStorySectionNo{1});
    // A first section that isn't in the table gives null and counts as not begun.
    return first && TimeManager::ValidTimeCheckWithoutEndTime(first->ReleaseDateTime);
}

/// Nothing is left to read, here or in a chapter after this.
bool MainStorySubSelectSceneModel::IsLastStory(const Sections& sections)
{
    const auto thread = static_cast<std::uint32_t>(Pack().mainStoryThreadNo);
    const auto chapter = static_cast<std::uint32_t>(Pack().mainStoryChapterNo);
    // In thread 2, chapter 3, this asks for thread 3, chapter 1 and for thread 2, chapter 4.
    return !HasBegun(thread + 1, 1) && !HasBegun(thread, chapter + 1) &&
           std::ranges::all_of(sections, [](const auto& s) { return s->isUnlock && !s->isUnread; });
}

void MainStorySubSelectSceneModel::BeforeStory()
{
    // UpdateChapter sets the flag back to true each time it reads it, so it has to be cleared
    // again before every story. Without a chapter list there is nothing to hold back.
    if (auto* chapters =
            FindStoryScreen<MainStorySelectSceneLifeTimeScope, MainStorySelectScenePresenter>(*sceneLoader))
        chapters->SetShowChapterAnimation(false);
    Pack().needShowUIAnimation = true;
}

void MainStorySubSelectSceneModel::Leave()
{
    // Sets off the entrance that OpenSection held back, before this screen begins to leave.
    if (auto* chapters =
            FindStoryScreen<MainStorySelectSceneLifeTimeScope, MainStorySelectScenePresenter>(*sceneLoader))
        chapters->ShowNewChapter();
    SectionSceneModel::Leave();
}

// The view

void MainStorySubSelectSceneView::Initialize()
{
    SectionSceneView::Initialize();
    Chooser().OnLocked = Bind(this, [this](const Section& section) {
        popUpContainer->CreatePopup<StoryLockedWindow>()->Init(section->section);
    });
}

void MainStorySubSelectSceneView::AfterBind()
{
    auto& pack = sceneDataPack->GetData<MainStorySubSelectSceneDataPack>();
    // The exchange stands on the left of the "or", so the flag is cleared each time. On the right
    // it would be skipped whenever no story menu is open, and stay set.
    const bool isWhole = std::exchange(pack.needShowUIAnimation, false) || !IsStoryMenuOpen(*sceneLoader);
    defaultCanvasFadeController->Show(isWhole ? Direction::All : Sides).Forget();
}

void MainStorySubSelectSceneView::ShowSections(Sections sections, bool isLastStory)
{
    RefreshScrollView(std::move(sections));
    lastSectionLabel->SetActive(isLastStory);
}

void MainStorySubSelectSceneView::SetThreadName(const std::string& threadTitle, const std::string& title)
{
    threadNo->SetText(FilledText(*textUtil, 50100015, {{"<val>", threadTitle}}));
    // The number of the chapter stands above its name.
    const auto blank = title.find(' ');
    chapterTitle->SetText(blank == std::string::npos ? "" : title.substr(0, blank));
    chapterName->SetText(blank == std::string::npos ? title : title.substr(blank + 1));
}

/// The pictures take turns: one lies behind the other, which fades away.
Task<> MainStorySubSelectSceneView::SetBgAnimation(std::vector<Own<engine::Sprite>> sprites)
{
    // Null pictures are dropped first, so that the remainder below counts real ones; if a single
    // one is left, it simply stays.
    std::erase(sprites, nullptr);
    if (sprites.empty())
        co_return;
    bgImage->SetSprite(sprites.front());
    // With two or more pictures the condition stays true, so the loop has no end of its own and
    // the delay takes the view's DestroyToken. With two, i = 1 fades to sprites[1] and i = 2 back
    // to sprites[0].
    for (std::size_t i = 1; sprites.size() > 1; ++i) {
        co_await engine::Delay(HoldingTime, DestroyToken());
        nextBgImage->SetSprite(sprites[i % sprites.size()]);
        co_await engine::Tweens::Fade(bgImage.Get(), 0, FadeTime).Wait();
        // The new picture goes in while the front is still transparent; raising the alpha first
        // would flash the old one.
        bgImage->SetSprite(sprites[i % sprites.size()]);
        bgImage->SetAlpha(1);
    }
}

} // namespace k7n::Story
