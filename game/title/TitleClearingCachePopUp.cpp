/*
 * Deletes one kind of downloaded files, one after another, while a slider and a percentage follow.
 * Open is a single coroutine: it shows the window, lists the files, deletes them, resets what the
 * loaders remember and finally removes the pop-up.
 */
#include "game/title/TitleClearingCachePopUp.h"

#include "client/assets/FileAssetListManager.h"
#include "client/assets/FileIOExtension.h"
#include "client/assets/Loaders.h"
#include "client/assets/ResourceInitializer.h"
#include "client/frame/UtilStore.h"
#include "client/ui/MainButton.h"
#include "engine/text/Label.h"
#include "engine/ui/Slider.h"

namespace k7n::Title {

namespace fs = std::filesystem;

REGISTER_COMPONENT(TitleClearingCachePopUp, PopUpBase, progesseSlider, percentText)

Task<> TitleClearingCachePopUp::Open(CacheType cacheType)
{
    const Ref<PopUpContainer> stack = GetController();
    // There may be no curtain; if there is one, a tap on it stays silent, as it closes nothing.
    if (curtain)
        curtain->clickSE = CommonSE::None;
    // The number of files isn't known yet, and 0 of 1 gives 0% without a division by zero.
    ShowProgress(0, 1);
    co_await OpenWindow();
    const std::vector<fs::path> files = Files(cacheType);
    for (std::size_t i = 0; i < files.size(); ++i) {
        co_await FileIOExtension::Delete(files[i]);
        ShowProgress(i + 1, files.size());
    }
    if (!files.empty())
        Forget(cacheType);
    co_await stack->DeletePopup(this);
}

std::vector<fs::path> TitleClearingCachePopUp::Files(CacheType cacheType)
{
    switch (cacheType) {
    case CacheType::All:
        return FileIOExtension::FilesBelow(ResourceManager::LocalPath());
    case CacheType::Voice:
        return FileIOExtension::FilesBelow(SoundLoader::SoundPath(), SoundLoader::VoiceStoryFilePrefix);
    case CacheType::Jukebox:
        return JukeboxLoader::GetJukeboxCache();
    }
    // Reached only by a value outside the enum; nothing is deleted then.
    return {};
}

void TitleClearingCachePopUp::ShowProgress(std::size_t done, std::size_t all)
{
    progesseSlider->SetValue(static_cast<float>(done) / static_cast<float>(all));
    // Multiplied first, since the integer division would otherwise give 0 until the end: 3 of 8 is
    // 300 / 8 = 37%. The total must not be 0, which holds in Open's loop.
    percentText->SetText(std::to_string(done * 100 / all) + "%");
}

/// What was loaded from those files doesn't count as there any more.
void TitleClearingCachePopUp::Forget(CacheType cacheType)
{
    // All three kinds reset the sound loader; the jukebox needs no more.
    ResourceManager::GetLoader<SoundResource>()->Reset();
    if (cacheType == CacheType::All) {
        Util::SetFileVer(-1);
        FileAssetListManager::Clear();
    } else if (cacheType == CacheType::Voice) {
        ResourceInitializer::ClearVoiceCache();
    }
}

} // namespace k7n::Title
