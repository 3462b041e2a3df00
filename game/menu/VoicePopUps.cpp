/*
 * Loads the given story voices one after another behind a progress window. The window leaves when
 * the list is through, when a load returns false or when the player cancels.
 */
#include "game/menu/VoicePopUps.h"

#include "client/frame/services/Stories.h"
#include "client/ui/MainButton.h"

namespace k7n::GlobalMenu {

REGISTER_COMPONENT(VoiceDownloadPopUp, TitleDataDownloadPopup)
REGISTER_COMPONENT(VoiceLoadingPopUp, ProgressPopUp, cancelBtn)
REGISTER_COMPONENT(VoiceClearCachePopUp, TitleClearCachePopUp)

Task<> VoiceLoadingPopUp::Open(std::vector<FileAssetList::Info> files)
{
    cancelBtn->OnClick.Set(Bind(this, [this] { loading.Cancel(); }));
    ShowProgress(0);
    co_await OpenWindow();
    const CancellationToken token = loading.Renew();
    const auto all = static_cast<float>(files.size());
    float done = 0;
    try {
        for (const auto& file : files) {
            // With four files, two done and the third half loaded, the progress is (2 + 0.5) / 4 =
            // 0.625. An empty list never gets here, so nothing is divided by zero.
            const bool isThere = co_await storyVoiceDownloadUtil->LoadStoryVoice(
                {file->filename}, token, Bind(this, [&](float part) { ShowProgress((done + part) / all); }));
            if (!isThere)
                break;
            ++done;
        }
    } catch (const engine::OperationCanceled&) {
    }
    co_await Leave();
}

} // namespace k7n::GlobalMenu
