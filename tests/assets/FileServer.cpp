/*
 * Encodes the infos as one catalogue, deflates it and puts it below Tables/, in place of the one
 * before.
 */
#include "tests/assets/FileServer.h"

#include "client/assets/FileAssetList.h"
#include "schema/runtime/Document.h"

namespace k7n {

void FileServer::PutCatalogue(const std::vector<FileAssetListInfo>& infos)
{
    FileAssetListFile catalogue;
    for (const FileAssetListInfo& info : infos)
        catalogue.Files.push_back(engine::Shared(info));
    Put("Tables/" + std::string(FileAssetList::AssetListFileName), engine::Deflate(Encode(catalogue)));
}

} // namespace k7n
