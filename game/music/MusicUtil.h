#pragma once

#include "client/frame/services/MusicUtil.h"
#include "client/media/AudioManager.h"

#include <optional>

namespace k7n {

class ITable;
class IUserData;

/// Finds what master data say of music, and has it played. What is asked for last is what is heard: music
/// whose bank comes late, when something else plays already or all was stopped, stays silent.
class MusicUtil final : public IMusicUtil
{
public:
    Task<Player> PlayMusicAudio(MusicPuzzleMapId id, bool isEvent, CancellationToken token) override;
    Task<Player> PlayMusicAudio(MusicPuzzleStageId id, BeforePlay beforePlayAction,
                                CancellationToken token) override;
    Task<Player> PlayMusicAudio(MusicId id, MusicOutType type, BeforePlay beforePlayAction,
                                CancellationToken token, bool shouldRestart) override;
    Task<Player> PlayMusicAudio(MusicCueId id, BeforePlay beforePlayAction, CancellationToken token,
                                bool shouldRestart) override;
    Task<Player> PlayMusicAudio(MusicCueId id, std::string SelectorName, std::string SelectorLabel,
                                CancellationToken token) override;
    Task<Player> PlayMusicAudio(std::string fileName, std::string cueSheetName, BeforePlay beforePlayAction,
                                CancellationToken token) override;
    Delegate<void()> HomeMusicOnReturn() override;
    Task<> LoadMusicCueSheet(std::string filename, bool forceCheckLocal, bool forceRemoveOldestSheets,
                             CancellationToken token) override;
    bool ShoudPlayBgmAtReturnSingleScene(std::string_view sceneName) override;

    std::pair<std::string, std::string> GetMusicDisplayName(MusicPuzzleStageId id) override;
    std::pair<std::string, std::string> GetMusicDisplayName(MusicId id) override;
    std::pair<std::string, std::string> GetMusicDisplayNameInformal(MusicId id) override;
    MusicType GetMusicType(MusicId id) override;
    bool IsDownloadComplete(MusicId id) override;

    void OpenPersonalSongUnlockPopUp(PopUpContainer* popUpContainer, std::vector<MusicId> musicIds,
                                     Delegate<void()> onClose, PersonalSongUnlockPopUpLayout layout) override;

    void CacheHaveMusic() override;
    std::vector<MusicId> GetReceivedMusicIds() override;
    void ClearCache() override;

private:
    using Music = AudioManager::Music;
    /// Finds the music, which throws when master data lack it, and plays it.
    Task<Player> Play(Delegate<Music()> find, CancellationToken token);
    Music OfCue(MusicCueId id) const;
    Task<> PlayHomeMusicAfter(int lastWish);

    Inject<AudioManager> audio;
    Inject<ITable> table;
    Inject<IUserData> userData;
    std::optional<std::vector<MusicId>> cacheHaveMusicIds;
};

} // namespace k7n
