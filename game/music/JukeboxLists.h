#pragma once

#include "client/ui/lists/PageList.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Graphic.h"
#include "schema/files/Lyrics.h"

namespace engine {
class Label;
}

namespace k7n {
class MainButton;
class SlideAnimation;
class TextScrollList;
} // namespace k7n

/// The jukebox: the player's songs, played by the system's music player.
namespace k7n::JukeboxTop {

/// A song of the player. The list, the playlist and the player's panel share it.
class MusicInfo : public engine::Object
{
public:
    k7n::MusicId MusicId{};
    bool IsPlaying = false;    ///< It is the current one, playing or paused.
    bool IsSounding = false;   ///< And isn't paused.
    bool IsDownloaded = false; ///< Its file is on the device.
    bool HasLyric = false;
    bool IsPersonalSong = false;
    std::string MusicTitle;
    std::string MusicArtist;
    std::string BackgroundFileName;
    std::string AudioFileName;
};
using Song = Own<MusicInfo>;

/// A few bars that dance, whatever is heard. While they rest, a note stands in their place.
class DummyEqualizer : public engine::Component, public engine::IUpdate
{
    COMPONENT(DummyEqualizer)

public:
    void Play(bool value) { isPlaying = value; }
    void Update() override;

private:
    std::vector<Ref<engine::Graphic>> bars;
    Ref<engine::Graphic> note;
    float highest = 36;
    float lowest = 5;
    engine::Color playingColor;
    engine::Color idleColor;
    bool isPlaying = false;
    bool isResting = false; ///< They are gone already.
    float strength = 0;     ///< 1: dances fully.
};

class JukeboxTopMusicContent : public LoopContentBase<Song>
{
    COMPONENT(JukeboxTopMusicContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();
    /// The light of the chosen song comes in from the side, or fades in.
    void SetInAnimation(bool isSlide);

private:
    Ref<MainButton> rootButton;
    Ref<SlideAnimation> selectedObj;
    Ref<TextScrollList> musicTitleAndArtistTextScroll;
    Ref<engine::CanvasGroup> texts;
    Ref<DummyEqualizer> dummyEqualizer;
    Ref<engine::Node> isNotCompleteDownloadObj;
    Ref<engine::Node> hasLyricObj;
    Ref<engine::Node> isPersonalSongObj;
};

class JukeboxTopMusicContentLoop : public ShowingList<ContentLoopVertical<Song>, JukeboxTopMusicContent>
{
    COMPONENT(JukeboxTopMusicContentLoop)

public:
    /// Brings the song that plays now into view, and lights it up.
    Task<> ShowCurrent(Song song, bool isFirstSelectAnimation);
};

/// A line of a song.
class JukeboxTopLyricContent : public LoopContentBase<LyricParam>
{
    COMPONENT(JukeboxTopLyricContent)

public:
    void ShowData(bool isEmphasized);

private:
    Ref<engine::Label> lyricText;
};

/// The words of a song. They follow it until the player leafs through them, and again as soon as he has come
/// back to the line that is sung.
class JukeboxTopLyricContentLoop : public StaggeredPageContentLoopVertical<LyricParam>
{
    COMPONENT(JukeboxTopLyricContentLoop)

public:
    void SetLyrics(std::vector<LyricParam> lines);
    Task<> ChangeLine(int line);
    /// Goes to the line that is sung, wherever the player has leafed to.
    void ForceMove() { forceMove = true; }

protected:
    void ContentSetInfo(Content& item, const LyricParam& line) override;

private:
    bool CanChangePage(int line) const;
    void Emphasize(int line);
    void BeginDrag();

    bool isBuilt = false;
    bool isBeginDrag = false;
    bool forceMove = false;
    int emphasized = -1;
};

/// The line that is sung at a time: the last one that has begun, or the first one to come. -1 without lines.
int FindLine(const std::vector<LyricParam>& lines, float seconds);

} // namespace k7n::JukeboxTop
