/*
 * Adds, moves, deletes and reorders the pictures in a player's albums, and edits an album's name
 * and cover. Handlers load an album into AlbumPages, check the request against it, and write the
 * changed sequence back with Save, which numbers the pictures anew. Checks come before the first
 * write, so a refused request leaves the albums as they were. New pictures come from the kept
 * snapshots and leave that list when they are added.
 */
#include "schema/messages/SpinAlbum.h"

#include "sandbox/game/Features.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "schema/Constants.h"

#include <algorithm>
#include <ranges>

namespace k7n::sandbox {

namespace {

using Snapshot = engine::Shared<SpinSnapshotDetail>;
// Counted in characters, not bytes.
constexpr std::size_t LongestAlbumName = 10;

/// An album while its pictures change: they lie from 1 on without a gap, and the cover stays with its
/// picture.
class AlbumPages
{
public:
    AlbumPages(const Player& player, AlbumNo number)
        : album(FindRecord(player.state.SpinInfo->SpinAlbumInfos, Key{&SpinAlbumInfo::AlbumNo, number}))
    {
        if (!album)
            throw Refusal(ErrorStatusCode::NotRecordFound, "there is no such album");
        // Reads positions 1, 2, 3 up to the size and relies on there being no gap; Save keeps it
        // so.
        for (std::uint32_t position = 1; position <= album->SpinSnapshotDetails.size(); ++position)
            pages.push_back(*album->SpinSnapshotDetails.Find(position));
        // Remembers the cover as a snapshot and not as a number, because numbers shift when
        // pictures come and go.
        if (album->CoverSnapshotPositionNo != SpinConstants::NotSetCoverValue)
            cover = At(album->CoverSnapshotPositionNo);
    }

    // Positions count from 1, the vector from 0. Callers also use it just for the refusal and drop
    // the result.
    const Snapshot& At(std::uint32_t position) const
    {
        if (position == 0 || position > pages.size())
            throw Refusal(ErrorStatusCode::InvalidPostParameter, "the album has no picture there");
        return pages[position - 1];
    }
    void CheckForRoom() const
    {
        if (pages.size() >= SpinConstants::AddToAlbumCountMaximum)
            throw Refusal(ErrorStatusCode::InvalidPostParameter, "the album is full");
    }
    // Rebuilds the album from the given order. With the cover at 3, removing picture 1 makes it 2;
    // removing the cover's own picture leaves the album without a cover.
    engine::Shared<SpinAlbumInfo> Save(std::vector<Snapshot> changed)
    {
        album->SpinSnapshotDetails.clear();
        // The cover is unset first and set again when its snapshot turns up in the new order.
        album->CoverSnapshotPositionNo = SpinConstants::NotSetCoverValue;
        for (std::uint32_t position = 1; position <= changed.size(); ++position) {
            album->SpinSnapshotDetails.Add(position, changed[position - 1]);
            if (cover && changed[position - 1] == cover)
                album->CoverSnapshotPositionNo = position;
        }
        return album;
    }
    engine::Shared<SpinAlbumInfo> Add(const Snapshot& snapshot)
    {
        // Works on a copy, so pages still shows the album as it was loaded. Remove does the same.
        auto more = pages;
        more.push_back(snapshot);
        return Save(std::move(more));
    }
    // Doesn't check the position, so callers must pass it through At first; 0 would point before
    // the first picture.
    engine::Shared<SpinAlbumInfo> Remove(std::uint32_t position)
    {
        auto fewer = pages;
        fewer.erase(fewer.begin() + (position - 1));
        return Save(std::move(fewer));
    }

    engine::Shared<SpinAlbumInfo> album;
    std::vector<Snapshot> pages;

private:
    Snapshot cover;
};

// The snapshot goes into the album first and then leaves the kept ones, which makes its KeepNo
// free again.
SpinAlbumAddOutParam SpinAlbumAdd(Call& call, Player& player, const SpinAlbumAddInParam& request)
{
    auto& keeps = player.state.SpinInfo->SpinKeepInfos;
    const auto keep = FindRecord(keeps, Key{&SpinKeepInfo::KeepNo, request.KeepNo});
    if (!keep)
        throw Refusal(ErrorStatusCode::NotRecordFound, "there is no such snapshot");
    AlbumPages pages(player, request.AlbumNo);
    pages.CheckForRoom();
    const auto album = pages.Add(keep->SpinSnapshotDetail);
    std::erase(keeps, keep);
    AddToMissions(call, player, MissionType::SpinAlbumAddCount);
    return {.SpinKeepInfos = keeps, .SpinAlbumInfo = album};
}

SpinAlbumEditOutParam SpinAlbumEdit(Call&, Player& player, const SpinAlbumEditInParam& request)
{
    const AlbumPages pages(player, request.AlbumNo);
    // Counts UTF-8 characters by skipping continuation bytes, which have the form 10xxxxxx. The
    // name アルバム1 has 13 bytes but counts as 5.
    const auto letters = std::ranges::count_if(
        request.AlbumName, [](char c) { return (static_cast<unsigned char>(c) & 0xC0) != 0x80; });
    if (letters == 0 || letters > static_cast<std::ptrdiff_t>(LongestAlbumName))
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "an album can't have this name");
    // A cover must be an existing picture, unless the request takes the cover away.
    if (request.CoverSnapshotPositionNo != SpinConstants::NotSetCoverValue)
        pages.At(request.CoverSnapshotPositionNo);
    // Written straight to the shared album, as no picture moves and nothing has to be numbered
    // anew.
    pages.album->AlbumName = request.AlbumName;
    pages.album->CoverSnapshotPositionNo = request.CoverSnapshotPositionNo;
    return {.SpinAlbumInfo = pages.album};
}

SpinAlbumMoveOutParam SpinAlbumMove(Call&, Player& player, const SpinAlbumMoveInParam& request)
{
    // Two AlbumPages of the same album would each save from their own old copy, and the later
    // would overwrite the earlier.
    if (request.SourceAlbumNo == request.DestinationAlbumNo)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the picture is there already");
    AlbumPages from(player, request.SourceAlbumNo);
    AlbumPages to(player, request.DestinationAlbumNo);
    // Refers into the pages of the source album, which stay untouched until the end because Remove
    // copies them.
    const Snapshot& moved = from.At(request.MoveSnapshotPositionNo);
    // The last check; from here on both albums are saved. The picture lands at the end of its new
    // album.
    to.CheckForRoom();
    const auto longer = to.Add(moved);
    return {.SpinAlbumInfos = {from.Remove(request.MoveSnapshotPositionNo), longer}};
}

SpinSnapshotDeleteOutParam SpinSnapshotDelete(Call&, Player& player, const SpinSnapshotDeleteInParam& request)
{
    AlbumPages pages(player, request.AlbumNo);
    // Refuses a wrong position before Remove uses it. The deleted snapshot doesn't go back to the
    // kept ones.
    pages.At(request.DeleteSnapshotPositionNo);
    return {.SpinAlbumInfo = pages.Remove(request.DeleteSnapshotPositionNo)};
}

// The request lists old positions in their new order: 3, 1, 2 puts the third picture first. The
// cover follows its picture through Save.
SpinSnapshotRearrangeOutParam SpinSnapshotRearrange(Call&, Player& player,
                                                    const SpinSnapshotRearrangeInParam& request)
{
    AlbumPages pages(player, request.AlbumNo);
    std::vector<std::uint32_t> places(request.OrderSnapshotPositionNos.begin(),
                                      request.OrderSnapshotPositionNos.end());
    std::vector<Snapshot> order;
    for (const std::uint32_t place : places)
        order.push_back(pages.At(place));
    // Sorted after the new order has been built, just to bring equal numbers side by side.
    std::ranges::sort(places);
    // At has already refused positions out of range. With the right count and no repeats, each
    // picture is then named exactly once; 1, 1, 3 fails here.
    if (places.size() != pages.pages.size() || std::ranges::adjacent_find(places) != places.end())
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "every picture needs one place");
    return {.SpinAlbumInfo = pages.Save(std::move(order))};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<SpinAlbumAdd>("api/SpinAlbumAdd"),
    AnsweredBy<SpinAlbumEdit>("api/SpinAlbumEdit"),
    AnsweredBy<SpinAlbumMove>("api/SpinAlbumMove"),
    AnsweredBy<SpinSnapshotDelete>("api/SpinSnapshotDelete"),
    AnsweredBy<SpinSnapshotRearrange>("api/SpinSnapshotRearrange"),
};

} // namespace

const Feature SpinAlbumFeature{.endpoints = Rows};

} // namespace k7n::sandbox
