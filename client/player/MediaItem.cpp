#include "client/player/MediaItem.h"

#include "engine/core/Log.h"
#include "engine/io/Json.h"

#include <algorithm>

namespace k7n::BackgroundAudio {

// The type is read through this->items because the parameter of that name has been moved from by
// then. It relies on items being declared before uriType, as members are initialized in that
// order.
Playlist::Playlist(std::vector<MediaItem> items, std::string title, std::string artist)
    : Title(std::move(title)), Artist(std::move(artist)), items(std::move(items)),
      uriType(this->items.empty() ? BackgroundAudio::UriType::PackagedAssets : this->items.front().UriType)
{
    SyncMetadata();
}

int Playlist::GetIndex(const MediaItem& item) const
{
    const auto found = std::ranges::find(items, item);
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

bool Playlist::AddMediaItem(int index, MediaItem item)
{
    // An empty list takes on the type of its next item, so one that has been emptied can change
    // its kind.
    if (items.empty())
        uriType = item.UriType;
    if (item.UriType != uriType) {
        engine::LogError("MediaItem's UriType must be equal to the Playlist's UriType");
        return false;
    }
    // In a list of three, index -1 inserts at the front and 9 at the end.
    items.insert(items.begin() + std::clamp(index, 0, Count()), std::move(item));
    SyncMetadata();
    return true;
}

void Playlist::RemoveMediaItem(int index)
{
    // An index outside the list is ignored.
    if (index < 0 || index >= Count())
        return;
    items.erase(items.begin() + index);
    SyncMetadata();
}

void Playlist::SyncMetadata()
{
    for (int i = 0; i < Count(); ++i) {
        MediaItem& item = items[static_cast<std::size_t>(i)];
        item.Id = i;
        // Custom items keep their own metadata and only get a new Id.
        if (item.MetadataType != MetadataType::Retrieve)
            continue;
        const std::string number = " #" + std::to_string(i + 1);
        // Replaces everything, artwork included. Numbers start at 1, so the item with Id 0 is
        // called "Title #1", and names change when items move.
        item.MediaMetadata = {.Album = "Album Title" + number,
                              .AlbumArtist = "Album Artist" + number,
                              .Title = "Title" + number,
                              .ArtworkBase64 = {},
                              .Artist = "Artist" + number,
                              .Genre = "Genre" + number,
                              .ReleaseDate = "Release Date" + number};
    }
}

std::string GetPlaylistJson(const Playlist& playlist)
{
    // An empty text becomes a default Json value instead of an empty string.
    const auto text = [](const std::string& value) {
        return value.empty() ? engine::Json() : engine::Json(value);
    };
    auto tracks = engine::Json::array();
    for (const MediaItem& item : playlist.MediaItems()) {
        const MediaMetadata& data = item.MediaMetadata;
        // Each track is dumped to a string of its own, so mediaMetadataJson is an array of strings
        // that the reader has to parse once more.
        tracks.push_back(engine::Json{{"metadataType", static_cast<int>(item.MetadataType)},
                                      {"uri", text(item.MediaUri)},
                                      {"albumTitle", text(data.Album)},
                                      {"albumArtist", text(data.AlbumArtist)},
                                      {"title", text(data.Title)},
                                      {"artist", text(data.Artist)},
                                      {"genre", text(data.Genre)},
                                      {"date", text(data.ReleaseDate)},
                                      {"artworkDataBase64", text(data.ArtworkBase64)}}
                             .dump());
    }
    return engine::Json{{"trackSize", playlist.Count()},
                        {"uriPathType", static_cast<int>(playlist.UriType())},
                        {"mediaMetadataJson", std::move(tracks)}}
        .dump();
}

} // namespace k7n::BackgroundAudio
