#include "client/assets/FetchAhead.h"

namespace k7n {

Task<> FetchAhead(Ref<ResourceLoader> loader, std::vector<std::string> names, bool isShowLoading,
                  CancellationToken token)
{
    std::erase_if(names, [&loader](const std::string& name) {
        return name.empty() || std::filesystem::exists(loader->Folder() / name);
    });
    if (isShowLoading && !names.empty())
        co_return co_await loader->DownloadNotCachedResources(std::move(names), false, token);
    for (const std::string& name : names)
        co_await loader->Download(name, true, true, token);
}

} // namespace k7n
