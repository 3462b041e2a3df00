/*
 * Turns ids of master data into cue sheets and cues, plays them as background music, and tells
 * which songs the player got since a snapshot. The PlayMusicAudio overloads differ in how the
 * Music is found; Play then takes a wish number, runs that search, loads the sheet and starts the
 * music if no newer wish has come meanwhile. The return to the home music relies on the same wish
 * numbers. CacheHaveMusic has to run before songs are granted, since GetReceivedMusicIds leaves
 * out what the snapshot holds.
 */
#include "game/music/MusicUtil.h"

#include "client/assets/Loaders.h"
#include "client/frame/Feature.h"
#include "client/frame/HistoryManager.h"
#include "client/master/MusicTables.h"
#include "client/player/MediaPlayer.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/music/MusicPopUps.h"
#include "schema/ITable.h"
#include "schema/master/Music.h"
#include "schema/messages/Player.h"

#include <algorithm>

namespace k7n {

// A single instance serves those who ask for IMusicUtil, so they also share the snapshot in
// cacheHaveMusicIds.
static const Feature Music([](engine::Container& container) {
    container.Register<MusicUtil, IMusicUtil>(engine::Lifetime::Single);
    container.Register<BackgroundAudio::MediaPlayer, BackgroundAudio::MediaPlayer>(engine::Lifetime::Single);
});

// Playing

Task<IMusicUtil::Player> MusicUtil::Play(Delegate<Music()> find, CancellationToken token)
{
    // Taken before the search and the load, so the order of calls decides and not the order in
    // which sheets arrive. Say A gets 1 and B gets 2: if A's sheet comes last, IsLastWish(1) is
    // false and A ends with null. A call whose search fails has still made its wish, and so
    // outdates earlier ones.
    const int wish = audio->WishForMusic();
    try {
        // The search runs inside the try, so an id that master data lack ends in the log and not
        // in the caller.
        Music music = find();
        music.token = token;
        co_await LoadMusicCueSheet(music.cueSheetName, true, true, token);
        if (!audio->IsLastWish(wish))
            co_return nullptr;
        // Awaited within the try, so that a failure while starting reaches the handlers below too.
        co_return co_await audio->PlayBGM(std::move(music));
    } catch (const engine::OperationCanceled&) {
    } catch (const std::exception& error) {
        engine::LogWarning(std::string("this music can't be played: ") + error.what());
    }
    // Cancelled without a log line, or failed with one. Callers get null for these as for an
    // outdated wish, and can't tell them apart.
    co_return nullptr;
}

// Fills in just the two names; the selector, the action before playing and the start time are up
// to the caller.
MusicUtil::Music MusicUtil::OfCue(MusicCueId id) const
{
    MusicCueData cue = GetMusicCue(*table, id);
    return {.cueSheetName = std::move(cue.cueSheetName), .cueName = std::move(cue.cueName)};
}

Task<IMusicUtil::Player> MusicUtil::PlayMusicAudio(MusicPuzzleMapId id, bool isEvent, CancellationToken token)
{
    return Play(Bind(this,
                     [this, id, isEvent] {
                         const auto& map = table->MstMusicPuzzleMapTable->FindByMusicPuzzleMapId(id);
                         Music music = OfCue(map.MusicCueId);
                         if (!isEvent) { // All maps share a cue, which goes on from one to the next.
                             // For an event map both selector fields stay unset, and the cue alone
                             // decides what is heard.
                             music.selectorName = "Selector_puzzle_terminal";
                             music.selectorLabel = map.SelectorLabelName;
                         }
                         return music;
                     }),
                token);
}

Task<IMusicUtil::Player> MusicUtil::PlayMusicAudio(MusicPuzzleStageId id, BeforePlay beforePlayAction,
                                                   CancellationToken token)
{
    return Play(Bind(this,
                     [this, id, beforePlayAction] {
                         const auto& stage = table->MstMusicPuzzleStageTable->FindByMusicPuzzleStageId(id);
                         Music music = OfCue(stage.MusicCueId);
                         music.beforePlayAction = beforePlayAction;
                         return music;
                     }),
                token);
}

Task<IMusicUtil::Player> MusicUtil::PlayMusicAudio(MusicId id, MusicOutType type, BeforePlay beforePlayAction,
                                                   CancellationToken token, bool shouldRestart)
{
    return Play(Bind(this,
                     [this, id, type, beforePlayAction, shouldRestart] {
                         // Thrown from within the search, so Play catches it: another type than
                         // Profile gives a warning and a null player, not an exception.
                         if (type != MusicOutType::Profile)
                             throw std::invalid_argument("MusicOutInfo.JukeboxMusicCueId は削除されました");
                         const auto& song = table->MstMusicOutGameTable->FindByMusicId(id);
                         Music music = OfCue(song.ProfileMusicCueId);
                         music.beforePlayAction = beforePlayAction;
                         music.useStartTime = shouldRestart;
                         return music;
                     }),
                token);
}

Task<IMusicUtil::Player> MusicUtil::PlayMusicAudio(MusicCueId id, BeforePlay beforePlayAction,
                                                   CancellationToken token, bool shouldRestart)
{
    return Play(Bind(this,
                     [this, id, beforePlayAction, shouldRestart] {
                         Music music = OfCue(id);
                         music.beforePlayAction = beforePlayAction;
                         music.useStartTime = shouldRestart;
                         return music;
                     }),
                token);
}

Task<IMusicUtil::Player> MusicUtil::PlayMusicAudio(MusicCueId id, std::string SelectorName,
                                                   std::string SelectorLabel, CancellationToken token)
{
    return Play(Bind(this,
                     [this, id, SelectorName, SelectorLabel] {
                         Music music = OfCue(id);
                         music.selectorName = SelectorName;
                         music.selectorLabel = SelectorLabel;
                         return music;
                     }),
                token);
}

Task<IMusicUtil::Player> MusicUtil::PlayMusicAudio(std::string fileName, std::string cueSheetName,
                                                   BeforePlay beforePlayAction, CancellationToken token)
{
    Music music{.cueSheetName = std::move(cueSheetName), .cueName = std::move(fileName)};
    music.beforePlayAction = std::move(beforePlayAction);
    // This search needs nothing of the object, as the names are already known, so it isn't bound
    // to it like the others.
    return Play(Lasting([music] { return music; }), token);
}

Delegate<void()> MusicUtil::HomeMusicOnReturn()
{
    // The wish is made when the delegate is created, not when it runs. If that is wish 7 and a
    // screen asks for music as wish 8 before the check, the home music is not started.
    return Bind(this, [this, last = audio->WishForMusic()] { PlayHomeMusicAfter(last).Forget(); });
}

/// Some screens ask for their music, or for silence, only once they are seen.
Task<> MusicUtil::PlayHomeMusicAfter(int lastWish)
{
    // The check has to follow this wait, or a screen that asks in its first frames would come too
    // late to be noticed.
    co_await engine::DelayFrames(3, DestroyToken());
    if (audio->IsLastWish(lastWish))
        co_await PlayHomeMusic();
}

Task<> MusicUtil::LoadMusicCueSheet(std::string filename, bool forceCheckLocal, bool forceRemoveOldestSheets,
                                    CancellationToken /*token*/)
{
    // One name yields the sheet and both its files: "bgm" stands for bgm.acb and bgm.awb.
    return audio->AddCueSheet({filename, filename + ".acb", filename + ".awb"}, forceCheckLocal,
                              forceRemoveOldestSheets);
}

// False when a scene listed after sceneName has music of its own. With the list Home,
// SpinTopScene, Other, the answer is false for Home and true for Other, which has nothing after
// it.
bool MusicUtil::ShoudPlayBgmAtReturnSingleScene(std::string_view sceneName)
{
    constexpr std::array<std::string_view, 7> UniqueBgmPlayScenes{
        "PuzzleMapTerminalScene",  "PuzzleMapStageScene",   "SpinTopScene",
        "SpinSelectScene",         "ExchangeShopHomeScene", "ExchangeShopScene",
        "EventStorySubSelectScene"};
    const auto& scenes = HistoryManager::GetAdditiveScenesListAfterReturnSingleScene();
    const auto own = std::ranges::find(scenes, sceneName);
    // A name that isn't in the list has the whole list checked; an empty list gives true.
    return std::none_of(own == scenes.end() ? scenes.begin() : own + 1, scenes.end(), [&](const auto& above) {
        return std::ranges::find(UniqueBgmPlayScenes, above) != UniqueBgmPlayScenes.end();
    });
}

// What is known of songs

std::pair<std::string, std::string> MusicUtil::GetMusicDisplayName(MusicPuzzleStageId id)
{
    const auto* stage = table->MstMusicPuzzleStageTable->TryFindByMusicPuzzleStageId(id);
    // An unknown stage gives two empty strings instead of an exception.
    return stage ? GetMusicDisplayName(stage->MusicId) : std::pair<std::string, std::string>();
}

std::pair<std::string, std::string> MusicUtil::GetMusicDisplayName(MusicId id)
{
    // Qualified, because within the class the bare name finds the members, which hide the free
    // function.
    return k7n::GetMusicDisplayName(*table, id);
}

std::pair<std::string, std::string> MusicUtil::GetMusicDisplayNameInformal(MusicId id)
{
    return k7n::GetMusicDisplayNameInformal(*table, id);
}

MusicType MusicUtil::GetMusicType(MusicId id)
{
    return k7n::GetMusicType(*table, id);
}

bool MusicUtil::IsDownloadComplete(MusicId id)
{
    const MstMusic* music = table->MstMusicTable->TryFindByMusicId(id);
    const std::string file = music ? GetAudioFileName(*music) : std::string();
    // A song without master data or without a file name counts as not downloaded, and the cache
    // isn't asked.
    return !file.empty() && ResourceManager::CheckHasCache<JukeboxResource>(file);
}

void MusicUtil::OpenPersonalSongUnlockPopUp(PopUpContainer* popUpContainer, std::vector<MusicId> musicIds,
                                            Delegate<void()> onClose, PersonalSongUnlockPopUpLayout layout)
{
    popUpContainer->CreatePopup<Jukebox::PersonalSongUnlockPopUp>()->Init(std::move(musicIds), layout,
                                                                          std::move(onClose));
}

// What the player had

void MusicUtil::CacheHaveMusic()
{
    // Must come first, as GetReceivedMusicIds leaves out what the old snapshot holds. With 1 and 2
    // cached and 1, 2, 3 owned, the new snapshot would be just 3, and 1 and 2 would then pass for
    // new.
    cacheHaveMusicIds.reset();
    cacheHaveMusicIds = GetReceivedMusicIds();
}

// Without a snapshot this gives all songs the player has; with one, those that aren't in it.
// Reading doesn't change the snapshot, so a second call gives the same songs again.
std::vector<MusicId> MusicUtil::GetReceivedMusicIds()
{
    std::vector<MusicId> received;
    for (const auto& music : userData->UserMusicTable->GetAllData()) {
        if (!cacheHaveMusicIds ||
            std::ranges::find(*cacheHaveMusicIds, music->MusicId) == cacheHaveMusicIds->end())
            received.push_back(music->MusicId);
    }
    return received;
}

void MusicUtil::ClearCache()
{
    // An empty snapshot leaves out nothing, so the next GetReceivedMusicIds gives all songs, just
    // as without one.
    if (cacheHaveMusicIds)
        cacheHaveMusicIds->clear();
}

} // namespace k7n
