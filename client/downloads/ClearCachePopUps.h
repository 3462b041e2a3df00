#pragma once

#include "client/ui/QuestionPopUp.h"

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

/// How far something is.
class ProgressPopUp : public PopUpBase
{
    COMPONENT_BASE(ProgressPopUp)

protected:
    /// From 0 to 1.
    void ShowProgress(float part);

private:
    Ref<engine::Slider> progesseSlider;
    Ref<engine::Label> percentText;
};

class TitleClearCachePopUp : public QuestionPopUp
{
    COMPONENT(TitleClearCachePopUp, QuestionPopUp)
};
class TitleClearCacheCompletePopUp : public QuestionPopUp
{
    COMPONENT(TitleClearCacheCompletePopUp, QuestionPopUp)

public:
    void Open(Action callBack = {});
};

/// Deletes downloaded files. Nothing but its end closes it.
class TitleClearingCachePopUp : public ProgressPopUp
{
    COMPONENT(TitleClearingCachePopUp)

public:
    /// Ends when the pop-up has gone.
    Task<> Open(CacheType cacheType);

private:
    static std::vector<std::filesystem::path> Files(CacheType cacheType);
    static void Forget(CacheType cacheType);
};

} // namespace k7n::Title
