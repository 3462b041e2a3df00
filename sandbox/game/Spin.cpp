#include "sandbox/game/Features.h"
#include "schema/messages/SpinAlbum.h"

namespace k7n::sandbox {

namespace {

constexpr std::uint32_t AlbumCount = 5;

engine::Shared<SpinInfo> EmptyAlbums()
{
    SpinInfo info;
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

const Feature SpinFeature{.catchUp = CatchUp};

} // namespace k7n::sandbox
