/*
 * Looks after the snapshots that wait for an album, and gives a player without spin records a
 * first set of empty albums. KeepSnapshot refuses when no number is free, so a caller that wants
 * to push out old snapshots calls MakeRoomForSnapshot before it.
 */
#include "sandbox/game/Spin.h"

#include "sandbox/game/Records.h"
#include "schema/Constants.h"
#include "schema/messages/SpinAlbum.h"

namespace k7n::sandbox {

namespace {

constexpr std::uint32_t AlbumCount = 5;

engine::Shared<SpinInfo> EmptyAlbums()
{
    SpinInfo info;
    // Clearing turns unset lists into empty ones, here and for the albums below.
    info.SpinKeepInfos.clear();
    for (std::uint32_t number = 1; number <= AlbumCount; ++number) {
        SpinAlbumInfo album{.AlbumNo = static_cast<AlbumNo>(number),
                            .AlbumName = "アルバム" + std::to_string(number)};
        album.SpinSnapshotDetails.clear();
        info.SpinAlbumInfos.push_back(std::move(album));
    }
    return info;
}

void CatchUp(const Call&, Player& player)
{
    if (!player.state.SpinInfo)
        player.state.SpinInfo = EmptyAlbums();
}

} // namespace

void KeepSnapshot(const Call& call, Player& player, SnapshotId snapshot,
                  const engine::List<CostumeMiniId>& costumes)
{
    auto& keeps = player.state.SpinInfo->SpinKeepInfos;
    // Takes the lowest free number: with 1, 2 and 4 in use it is 3. A number past the maximum
    // means that all are taken.
    KeepNo number{1};
    while (FindRecord(keeps, Key{&SpinKeepInfo::KeepNo, number}))
        number = static_cast<KeepNo>(static_cast<std::uint32_t>(number) + 1);
    if (number > SpinConstants::KeepCountMaximum)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "no place is left for a snapshot");
    keeps.push_back(SpinKeepInfo{.KeepNo = number,
                                 .SpinSnapshotDetail = SpinSnapshotDetail{.SnapshotId = snapshot,
                                                                          .GotDateTime = call.now,
                                                                          .SetCostumeMiniIds = costumes}});
}

void MakeRoomForSnapshot(Player& player)
{
    auto& keeps = player.state.SpinInfo->SpinKeepInfos;
    const auto isOlder = [](const auto& a, const auto& b) {
        return a->SpinSnapshotDetail->GotDateTime < b->SpinSnapshotDetail->GotDateTime;
    };
    // Stops one below the maximum, so exactly the place for the next snapshot is free.
    while (keeps.size() >= static_cast<std::size_t>(SpinConstants::KeepCountMaximum))
        keeps.erase(std::ranges::min_element(keeps, isOlder));
}

const Feature SpinFeature{.catchUp = CatchUp};

} // namespace k7n::sandbox
