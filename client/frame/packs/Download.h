#pragma once

#include "client/assets/FileAssetList.h"
#include "schema/enums/Characters.h"

namespace k7n::Download {

struct DownLoadStaffDetailSceneDataPack
{
    CharacterId id{};
    std::string nextScene; ///< Opens once all is downloaded and the player logged in again.
    Own<FileAssetList> fileAssetList;
};

} // namespace k7n::Download
