#pragma once

#include "engine/core/Values.h"
#include "schema/Forward.h"

#include <string>
#include <utility>
#include <vector>

/// What the master data tell of the songs: their names, files and lists.
namespace k7n {

class ITable;

/// Title and artist; both empty for a song that isn't there.
std::pair<std::string, std::string> GetMusicDisplayName(const ITable& table, MusicId id);
/// The same with the artist's short name, which may be empty.
std::pair<std::string, std::string> GetMusicDisplayNameInformal(const ITable& table, MusicId id);
MusicType GetMusicType(const ITable& table, MusicId id);

/// A cue and the bank that holds it; "NAME.acb" and "NAME.awb" are the bank's files.
struct MusicCueData
{
    std::string cueName;
    std::string cueSheetName;
};
/// Throws when the cue or its bank isn't there.
MusicCueData GetMusicCue(const ITable& table, MusicCueId id);

/// The player's songs as the music player and the profile list them.
std::vector<const MstMusicOutGame*> GetMusicOutGameList(const ITable& table,
                                                        const engine::List<engine::Shared<MusicInfo>>& owned);
/// The artist as the music player shows him.
const std::string& GetListedArtistName(const MstMusic& music);
/// The files of a song in the music player; empty when it has none.
std::string GetAudioFileName(const MstMusic& music);
std::string GetLyricsFileName(const MstMusic& music);

} // namespace k7n
