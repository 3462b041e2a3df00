/*
 * Shows the pop-ups for clearing downloaded files and does the clearing. The working pop-up opens
 * its window, collects the files of the chosen kind, deletes them one after another while the bar
 * advances, makes the loaders forget them, and closes itself.
 */
#include "client/downloads/ClearCachePopUps.h"

#include "client/assets/FileAssetListManager.h"
#include "client/assets/FileIOExtension.h"
#include "client/assets/Loaders.h"
#include "client/assets/ResourceInitializer.h"
#include "client/frame/UtilStore.h"
#include "client/ui/Sound.h"
#include "engine/text/Label.h"
#include "engine/ui/Slider.h"

namespace k7n::Title {

namespace fs = std::filesystem;

COMPONENT_FIELDS(ProgressPopUp, PopUpBase, progesseSlider, percentText)
REGISTER_COMPONENT(TitleClearCachePopUp)
REGISTER_COMPONENT(TitleClearCacheCompletePopUp)
REGISTER_COMPONENT(TitleClearingCachePopUp, ProgressPopUp)

void ProgressPopUp::ShowProgress(float part)
{
    progesseSlider->SetValue(part);
    // The cast cuts off the fraction: after 2 of 3 files the label says 66%, and 100% appears when
    // the last one is done.
    percentText->SetText(std::to_string(static_cast<int>(part * 100)) + "%");
}

void TitleClearCacheCompletePopUp::Open(Action callBack)
{
    PlaySE(CommonSE::BigDecision);
    QuestionPopUp::Open(std::move(callBack));
}

Task<> TitleClearingCachePopUp::Open(CacheType cacheType)
{
    ShowProgress(0);
    co_await OpenWindow();
    const std::vector<fs::path> files = Files(cacheType);
    for (std::size_t i = 0; i < files.size(); ++i) {
        co_await FileIOExtension::Delete(files[i]);
        // Counts the file just deleted, so the last one gives exactly 1. With no files the loop,
        // and so the division, is never reached.
        ShowProgress(static_cast<float>(i + 1) / static_cast<float>(files.size()));
    }
    if (!files.empty())
        Forget(cacheType);
    co_await Leave();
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
    // A value outside the enumeration gives no files, so nothing is deleted.
    return {};
}

/// What was loaded from those files doesn't count as there any more.
void TitleClearingCachePopUp::Forget(CacheType cacheType)
{
    // Done for each kind. The jukebox needs no more than this, while All also resets the file
    // version and the asset list.
    ResourceManager::GetLoader<SoundResource>()->Reset();
    if (cacheType == CacheType::All) {
        Util::SetFileVer(-1);
        FileAssetListManager::Clear();
    } else if (cacheType == CacheType::Voice) {
        ResourceInitializer::ClearVoiceCache();
    }
}

} // namespace k7n::Title
