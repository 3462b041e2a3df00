/*
 * Fills the rows of two lists, the player's songs and the words of the current one, and moves the
 * bars beside a song. Song rows read the flags of the shared MusicInfo, so a changed flag shows
 * once the list is refreshed. For the words, FindLine turns a time into an index and ChangeLine
 * takes it, while emphasized, isBeginDrag and forceMove decide whether the list follows. SetLyrics
 * has to come first, since it builds that list.
 */
#include "game/music/JukeboxLists.h"

#include "client/ui/Animations.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextScroll.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <cmath>

namespace k7n::JukeboxTop {

REGISTER_COMPONENT(DummyEqualizer, Component, bars, note, highest, lowest, playingColor, idleColor)
REGISTER_COMPONENT(JukeboxTopMusicContent, LoopContent, rootButton, selectedObj,
                   musicTitleAndArtistTextScroll, texts, dummyEqualizer, isNotCompleteDownloadObj,
                   hasLyricObj, isPersonalSongObj)
REGISTER_COMPONENT(JukeboxTopMusicContentLoop, BasicLoopList)
REGISTER_COMPONENT(JukeboxTopLyricContent, LoopContent, lyricText)
REGISTER_COMPONENT(JukeboxTopLyricContentLoop, StaggeredPageList)

// The songs

void DummyEqualizer::Update()
{
    constexpr float PerSecond = 5;
    const engine::Loop& loop = engine::Loop::Get();
    const float step = PerSecond * static_cast<float>(loop.DeltaTime());
    const bool rests = !isPlaying && strength == 0;
    // The first frame at rest still draws, which leaves the bars at their lowest and the note
    // fully shown. Later ones return here until isPlaying is set again.
    if (std::exchange(isResting, rests) && rests)
        return;
    strength = std::clamp(strength + (isPlaying ? step : -step), 0.0F, 1.0F);
    for (std::size_t i = 0; i < bars.size(); ++i) {
        // Two waves that hardly ever meet, and others for each bar.
        const auto time = static_cast<float>(loop.Time());
        const auto place = static_cast<float>(i);
        const float wave =
            std::sin(time * (7 + 1.7F * place) + place * 2) * std::sin(time * 3.1F + place * 4);
        // The product of the sines lies within -1 and 1, so the bracket lies within 0.1 and 1.
        // With 5 and 36, a bar at full strength is 8.1 to 36 high, and at strength 0 it is 5.
        const float height = engine::Lerp(lowest, highest, strength * (0.55F + 0.45F * wave));
        engine::Node& bar = bars[i]->GetNode();
        bar.SetSizeDelta({bar.SizeDelta().x, height});
        bars[i]->SetColor(engine::Lerp(idleColor, playingColor, strength));
    }
    note->SetAlpha(1 - strength);
}

void JukeboxTopMusicContent::Init(const Callbacks& funcList)
{
    rootButton->OnClick.Set(Bind(this, [this, choose = funcList.front()] { choose(info); }));
}

void JukeboxTopMusicContent::ShowData()
{
    selectedObj->GetNode().SetActive(info->IsPlaying);
    dummyEqualizer->Play(info->IsSounding);
    musicTitleAndArtistTextScroll->SetTexts({{info->MusicTitle, TextScroll::FontStyle::JukeboxMusicTitle},
                                             {info->MusicArtist, TextScroll::FontStyle::JukeboxArtist}},
                                            info->IsPlaying, true);
    isNotCompleteDownloadObj->SetActive(!info->IsDownloaded);
    hasLyricObj->SetActive(info->HasLyric);
    isPersonalSongObj->SetActive(info->IsPersonalSong);
}

void JukeboxTopMusicContent::SetInAnimation(bool isSlide)
{
    (isSlide ? selectedObj->SlideIn() : selectedObj->FadeIn()).Forget();
}

Task<> JukeboxTopMusicContentLoop::ShowCurrent(Song song, bool isFirstSelectAnimation)
{
    // A song without a row is brought into view first and gets a frame for its row to appear. The
    // row is looked up again after that and may still be missing.
    if (!FindContent(FindIndex(infoList, song))) {
        SetSpecifiedInfo(song);
        co_await engine::NextFrame(DestroyToken());
    }
    UpdateContentList();
    if (auto* row = static_cast<JukeboxTopMusicContent*>(FindContent(FindIndex(infoList, song))))
        row->SetInAnimation(isFirstSelectAnimation);
}

// The words

void JukeboxTopLyricContent::ShowData(bool isEmphasized)
{
    constexpr float Faint = 0.5F;
    lyricText->SetText(info.Lyric);
    lyricText->SetColor({1, 1, 1, isEmphasized ? 1 : Faint});
}

void JukeboxTopLyricContentLoop::SetLyrics(std::vector<LyricParam> lines)
{
    // Reset before the rows are filled, because ContentSetInfo compares their entries with it.
    emphasized = -1;
    forceMove = false;
    if (isBuilt)
        return RefreshInfoList(std::move(lines));
    isBuilt = true;
    Init(std::move(lines));
    Scroller().AddOnBeginDragAction(Bind(this, &JukeboxTopLyricContentLoop::BeginDrag));
    Scroller().AddOnEndDragAction(Bind(this, [this] { isBeginDrag = false; }));
}

void JukeboxTopLyricContentLoop::ContentSetInfo(Content& item, const LyricParam& /*line*/)
{
    static_cast<JukeboxTopLyricContent&>(item).ShowData(item.Entry() == emphasized);
}

Task<> JukeboxTopLyricContentLoop::ChangeLine(int line)
{
    if (IsMoving() || !CanChangePage(line))
        co_return;
    Emphasize(line);
    co_await ChangePage(line);
}

bool JukeboxTopLyricContentLoop::CanChangePage(int line) const
{
    // A forced move is refused only if the line is both lit and shown. The flag isn't used up by a
    // move: it holds until a drag or new words clear it.
    if (forceMove)
        return line != emphasized || line != ShownPage();
    return line != emphasized && !isBeginDrag && FindContent(line);
}

void JukeboxTopLyricContentLoop::Emphasize(int line)
{
    emphasized = line;
    for (auto* row : Shown<JukeboxTopLyricContent>())
        row->ShowData(row->Entry() == emphasized);
}

void JukeboxTopLyricContentLoop::BeginDrag()
{
    isBeginDrag = true;
    forceMove = false;
    Emphasize(-1);
}

int FindLine(const std::vector<LyricParam>& lines, float seconds)
{
    // Lines before the time sort ahead of the others, then the smaller distance wins. With starts
    // at 10, 20 and 30, a time of 25 gives (false, 15), (false, 5), (true, 5), so index 1; a time
    // of 4 gives index 0. The lines needn't be sorted.
    const auto distance = [seconds](const LyricParam& line) {
        return std::pair(line.StartTimeSeconds >= seconds, std::abs(line.StartTimeSeconds - seconds));
    };
    const auto nearest = std::ranges::min_element(lines, {}, distance);
    return nearest == lines.end() ? -1 : static_cast<int>(nearest - lines.begin());
}

} // namespace k7n::JukeboxTop
