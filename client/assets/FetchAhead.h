#pragma once

#include "client/assets/ResourceManager.h"

namespace k7n {

/// Brings files that a player may want soon from the server to the cache. What they hold takes its memory
/// when somebody loads it: all pictures of a collection together may be more than a phone has.
Task<> FetchAhead(Ref<ResourceLoader> loader, std::vector<std::string> names, bool isShowLoading,
                  CancellationToken token);

template <class T>
Task<> FetchAhead(std::vector<std::string> names, bool isShowLoading, CancellationToken token)
{
    return FetchAhead(ResourceManager::GetLoader<T>(), std::move(names), isShowLoading, std::move(token));
}

} // namespace k7n
