#include "client/assets/FetchAhead.h"

namespace k7n {

Task<> FetchAhead(Ref<ResourceLoader> loader, std::vector<std::string> names, bool isShowLoading,
                  CancellationToken token)
{
    const auto isThere = [folder = loader->Folder()](const std::string& name) {
        return name.empty() || std::filesystem::exists(folder / name);
    };
    std::erase_if(names, isThere);
    if (isShowLoading && !names.empty())
        co_return co_await loader->DownloadNotCachedResources(std::move(names), false, token);
    for (const std::string& name : names) {
        if (!isThere(name)) // A screen may have wanted it meanwhile.
            co_await loader->Download(name, true, true, token);
    }
}

} // namespace k7n
