#pragma once

#include "client/assets/ResourceManager.h"

namespace k7n {

/// What the player sees while files are on their way.
enum class LoadingSign
{
    None,
    Overlay,
    Progress ///< With a bar.
};

/// Gets many files into memory, for whoever asks for them by name soon.
template <class T>
Task<> LoadFiles(std::vector<std::string> names, LoadingSign sign = LoadingSign::Overlay,
                 CancellationToken token = {})
{
    return ResourceManager::LoadAsync<T>(std::move(names), sign != LoadingSign::None,
                                         sign == LoadingSign::Progress, false, true, std::move(token));
}

} // namespace k7n
