/*
 * Looks up what the game shows and plays for a song: names, type, cue, list of owned songs and
 * file names. Songs are found by id in the master tables, and the functions that use
 * TryFindByMusicId have an answer for an unknown id instead of failing.
 */
#include "client/master/MusicTables.h"

#include "schema/ITable.h"
#include "schema/master/Music.h"
#include "schema/messages/Player.h"

#include <algorithm>
#include <tuple>

namespace k7n {

std::pair<std::string, std::string> GetMusicDisplayName(const ITable& table, MusicId id)
{
    if (const MstMusic* music = table.MstMusicTable->TryFindByMusicId(id))
        return {music->DisplayName, music->ArtistName};
    return {};
}

// Gives the informal artist name as it stands, even when it is empty; GetListedArtistName is the
// one that falls back to the full name.
std::pair<std::string, std::string> GetMusicDisplayNameInformal(const ITable& table, MusicId id)
{
    if (const MstMusic* music = table.MstMusicTable->TryFindByMusicId(id))
        return {music->DisplayName, music->ArtistNameInformal};
    return {};
}

MusicType GetMusicType(const ITable& table, MusicId id)
{
    const MstMusic* music = table.MstMusicTable->TryFindByMusicId(id);
    return music ? music->MusicType : MusicType::Normal;
}

// Takes two lookups: the cue refers to its sheet by id, and the sheet knows the file to download.
MusicCueData GetMusicCue(const ITable& table, MusicCueId id)
{
    const MstMusicCue& cue = table.MstMusicCueTable->FindByMusicCueId(id);
    return {cue.MusicCueName,
            table.MstMusicCueSheetTable->FindByMusicCueSheetId(cue.MusicCueSheetId).DownloadFileName};
}

// The pointers lead into the table's own rows, so they mustn't outlive them. Owned songs without a
// row are left out.
std::vector<const MstMusicOutGame*> GetMusicOutGameList(const ITable& table,
                                                        const engine::List<engine::Shared<MusicInfo>>& owned)
{
    std::vector<const MstMusicOutGame*> songs;
    for (const auto& info : owned)
        if (const auto* song = table.MstMusicOutGameTable->TryFindByMusicId(info->MusicId))
            songs.push_back(song);
    // The id settles equal sort orders: (order 2, id 10), (1, 30), (1, 20) become ids 20, 30, 10.
    std::ranges::sort(songs, {},
                      [](const MstMusicOutGame* song) { return std::tuple(song->SortOrder, song->MusicId); });
    return songs;
}

// Returns a reference into `music`, which has to live as long as the result is used.
const std::string& GetListedArtistName(const MstMusic& music)
{
    return music.ArtistNameInformal.empty() ? music.ArtistName : music.ArtistNameInformal;
}

namespace {

// A name of nothing but spaces and tabs gives an empty string, not a bare ".mp3", so callers can
// test for "no file". Other names aren't trimmed.
std::string FileName(const std::string& name, std::string_view extension)
{
    const bool isBlank = name.find_first_not_of(" \t") == std::string::npos;
    return isBlank ? std::string() : name + std::string(extension);
}

} // namespace

std::string GetAudioFileName(const MstMusic& music)
{
    return FileName(music.AudioFileName, ".mp3");
}

std::string GetLyricsFileName(const MstMusic& music)
{
    return FileName(music.LyricsFileName, ".k7nlyrics");
}

} // namespace k7n
