#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// Music that plays on while the game is in the background, through the system's own player.
namespace k7n::BackgroundAudio {

/// Where a piece lies.
enum class UriType : std::int16_t
{
    PackagedAssets = 0,
    RemoteURL = 1,
    DownloadAndPlay = 2,
    LocalAsset = 3,
    Unknown = 99
};

/// Who knows a piece's title and artist.
enum class MetadataType : std::int16_t
{
    Retrieve, ///< Only its file. Until that is asked, it has a number for a name.
    Custom
};

struct MediaMetadata
{
    std::string Album;
    std::string AlbumArtist;
    std::string Title;
    std::string ArtworkBase64; ///< A picture's file.
    std::string Artist;
    std::string Genre;
    std::string ReleaseDate;
};

struct MediaItem
{
    int Id = -1; ///< Its place in its playlist.
    BackgroundAudio::MediaMetadata MediaMetadata{};
    BackgroundAudio::MetadataType MetadataType = BackgroundAudio::MetadataType::Retrieve;
    std::string MediaUri{}; ///< A file's path or a web address.
    BackgroundAudio::UriType UriType = BackgroundAudio::UriType::PackagedAssets;

    /// The same piece, whatever is told of it.
    bool operator==(const MediaItem& other) const
    {
        return UriType == other.UriType && MediaUri == other.MediaUri;
    }
};

/// Pieces in the order in which they play. All lie in the same kind of place, that of the first.
class Playlist
{
public:
    explicit Playlist(std::vector<MediaItem> items = {}, std::string title = {}, std::string artist = {});

    std::string Title;
    std::string Artist;

    const std::vector<MediaItem>& MediaItems() const { return items; }
    int Count() const { return static_cast<int>(items.size()); }
    BackgroundAudio::UriType UriType() const { return uriType; }
    /// -1 when it isn't in the list.
    int GetIndex(const MediaItem& item) const;
    bool Contains(const MediaItem& item) const { return GetIndex(item) >= 0; }

    /// False for an item that lies elsewhere than the others.
    bool AddMediaItem(int index, MediaItem item);
    void RemoveMediaItem(int index);

private:
    void SyncMetadata();

    std::vector<MediaItem> items;
    BackgroundAudio::UriType uriType;
};

/// What a player outside of the game is told of a playlist, as JSON.
std::string GetPlaylistJson(const Playlist& playlist);

} // namespace k7n::BackgroundAudio
