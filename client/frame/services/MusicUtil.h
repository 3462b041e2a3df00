#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Home.h"
#include "schema/enums/Puzzle.h"

#include <functional>
#include <string>
#include <string_view>
#include <utility>

namespace k7n {

/// The game's music: which piece plays where, and which ones the player has.
class IMusicUtil : public engine::Object
{
public:
    virtual Task<> PlayMusicAudio(std::string /*fileName*/, std::string /*cueSheetName*/,
                                  std::function<void()> /*beforePlayAction*/ = {}, CancellationToken = {})
    {
        return {};
    }
    Task<> PlayHomeMusic() { return PlayMusicAudio("home_bgm", "local_bgm"); }
    virtual Task<> LoadMusicCueSheet(std::string /*filename*/, bool /*forceCheckLocal*/,
                                     bool /*forceRemoveOldestSheets*/, CancellationToken)
    {
        return {};
    }
    /// Whether the screen that is uncovered by going back has to start its music again.
    virtual bool ShoudPlayBgmAtReturnSingleScene(std::string_view /*sceneName*/) { return true; }
    /// A piece's name and its artist.
    virtual std::pair<std::string, std::string> GetMusicDisplayName(MusicPuzzleStageId) { return {}; }
    virtual std::pair<std::string, std::string> GetMusicDisplayName(MusicId) { return {}; }
    /// Remembers which pieces the player has, so that new ones can be told afterwards.
    virtual void CacheHaveMusic() {}
    virtual void ClearCache() {}
};

} // namespace k7n
