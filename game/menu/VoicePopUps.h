#pragma once

#include "client/assets/FileAssetList.h"
#include "client/downloads/ClearCachePopUps.h"
#include "client/windows/TitleDataDownloadPopup.h"

namespace k7n {
class IStoryVoiceDownloadUtil;
class MainButton;
} // namespace k7n

/// The windows about the voices of all stories.
namespace k7n::GlobalMenu {

class VoiceDownloadPopUp : public Title::TitleDataDownloadPopup
{
    COMPONENT(VoiceDownloadPopUp)

protected:
    int MstTextTitle() const override { return 201004; }
    int MstTextDescription() const override { return 201005; }
};

/// Fetches them, until it is done or the player has had enough.
class VoiceLoadingPopUp : public Title::ProgressPopUp
{
    COMPONENT(VoiceLoadingPopUp)

public:
    /// Ends when the pop-up has gone.
    Task<> Open(std::vector<FileAssetList::Info> files);

private:
    Inject<IStoryVoiceDownloadUtil> storyVoiceDownloadUtil;
    Ref<MainButton> cancelBtn;
    engine::CancellationSource loading;
};

class VoiceClearCachePopUp : public Title::TitleClearCachePopUp
{
    COMPONENT(VoiceClearCachePopUp)
};

} // namespace k7n::GlobalMenu
