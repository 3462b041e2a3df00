#pragma once

#include "client/ui/PopUp.h"

#include <filesystem>
#include <vector>

namespace engine {
class Label;
class Slider;
} // namespace engine

namespace k7n {

/// What of the downloaded files is to be deleted.
enum class CacheType : std::int32_t
{
    All = 0,
    Voice = 1, ///< Of the stories.
    Jukebox = 2
};

} // namespace k7n

namespace k7n::Title {

/// Deletes downloaded files, and shows how far it is. Nothing but its end closes it.
class TitleClearingCachePopUp : public PopUpBase
{
    COMPONENT(TitleClearingCachePopUp)

public:
    /// Ends when the pop-up has gone.
    Task<> Open(CacheType cacheType);

private:
    static std::vector<std::filesystem::path> Files(CacheType cacheType);
    void ShowProgress(std::size_t done, std::size_t all);
    static void Forget(CacheType cacheType);

    Ref<engine::Slider> progesseSlider;
    Ref<engine::Label> percentText;
};

} // namespace k7n::Title
