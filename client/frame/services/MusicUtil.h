#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Home.h"
#include "schema/enums/Puzzle.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {
class AudioPlayer;
}

namespace k7n {

class PopUpContainer;

/// Where songs were unlocked. After a mission there is a way to the jukebox.
enum class PersonalSongUnlockPopUpLayout : std::int32_t
{
    PuzzleMap,
    Mission
};

/// Where a piece is heard outside of the puzzle.
enum class MusicOutType : std::int32_t
{
    Profile = 0,
    Jukebox = 1
};

/// The game's music: which piece plays where, and which ones the player has.
class IMusicUtil : public engine::Object
{
public:
    // Plays a piece in place of the one before. The task gives its player, or none when it can't be had.
    // `beforePlayAction` is called with the player right before it starts.
    using Player = Ref<engine::AudioPlayer>;
    using BeforePlay = Delegate<void(engine::AudioPlayer*)>;
    /// On the stages' screen of a map.
    virtual Task<Player> PlayMusicAudio(MusicPuzzleMapId, bool isEvent, CancellationToken = {}) = 0;
    virtual Task<Player> PlayMusicAudio(MusicPuzzleStageId, BeforePlay beforePlayAction = {},
                                        CancellationToken = {}) = 0;
    virtual Task<Player> PlayMusicAudio(MusicId, MusicOutType, BeforePlay beforePlayAction = {},
                                        CancellationToken = {}, bool shouldRestart = false) = 0;
    virtual Task<Player> PlayMusicAudio(MusicCueId, BeforePlay beforePlayAction = {}, CancellationToken = {},
                                        bool shouldRestart = false) = 0;
    /// One of several versions.
    virtual Task<Player> PlayMusicAudio(MusicCueId, std::string SelectorName, std::string SelectorLabel,
                                        CancellationToken = {}) = 0;
    virtual Task<Player> PlayMusicAudio(std::string fileName, std::string cueSheetName,
                                        BeforePlay beforePlayAction = {}, CancellationToken = {}) = 0;
    Task<Player> PlayHomeMusic() { return PlayMusicAudio("home_bgm", "local_bgm"); }
    /// For whoever leaves a screen with a piece of its own, to be called afterwards: plays the home music,
    /// unless the screen that has come back plays something else.
    virtual Delegate<void()> HomeMusicOnReturn() = 0;

    virtual Task<> LoadMusicCueSheet(std::string filename, bool forceCheckLocal, bool forceRemoveOldestSheets,
                                     CancellationToken) = 0;
    /// Whether the screen that is uncovered by going back has to start its music again.
    virtual bool ShoudPlayBgmAtReturnSingleScene(std::string_view sceneName) = 0;

    /// A piece's name and its artist.
    virtual std::pair<std::string, std::string> GetMusicDisplayName(MusicPuzzleStageId) = 0;
    virtual std::pair<std::string, std::string> GetMusicDisplayName(MusicId) = 0;
    /// The same, with the artist's short name.
    virtual std::pair<std::string, std::string> GetMusicDisplayNameInformal(MusicId) = 0;
    virtual MusicType GetMusicType(MusicId) = 0;
    /// Whether the jukebox can play it without a download.
    virtual bool IsDownloadComplete(MusicId) = 0;

    /// Shows songs that have just been unlocked. `onClose` doesn't come when the player goes on to the
    /// jukebox.
    virtual void
    OpenPersonalSongUnlockPopUp(PopUpContainer*, std::vector<MusicId>, Delegate<void()> onClose,
                                PersonalSongUnlockPopUpLayout = PersonalSongUnlockPopUpLayout::PuzzleMap) = 0;

    /// Remembers which pieces the player has, so that new ones can be told afterwards.
    virtual void CacheHaveMusic() = 0;
    virtual std::vector<MusicId> GetReceivedMusicIds() = 0;
    virtual void ClearCache() = 0;
};

} // namespace k7n
