#pragma once

#include "client/frame/Mvp.h"

namespace k7n {

/// Fetches the resources of two heavy screens ahead, so that they open quickly. A new load of a kind replaces
/// the one that is under way.
class IResourceUtil : public engine::Object
{
public:
    virtual Task<> LoadGachaResource(bool isShowLoading) = 0;
    virtual Task<> LoadPuzzleMapResource(bool isShowLoading) = 0;
};

void RegisterResourceUtil(Container& container);

} // namespace k7n
