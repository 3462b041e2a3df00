#pragma once

#include "client/frame/services/Stories.h"

namespace k7n {
class AudioManager;
class IDownLoadUtil;
} // namespace k7n

namespace k7n::Story {

/// The voices of stories come when they are wanted: one sheet for each section.
class StoryVoiceDownloadUtil final : public IStoryVoiceDownloadUtil
{
public:
    Task<StoryVoiceToDownload> GetVoiceToDownload(StoryIdentifier section) override;
    Task<bool> LoadStoryVoice(std::vector<std::string> downloadList, CancellationToken token,
                              Delegate<void(float)> onProgress) override;

    /// The kind of story is no part of it.
    static std::string VoiceFileName(StoryIdentifier section);

private:
    Inject<IDownLoadUtil> downLoadUtil;
    Inject<AudioManager> audio;
};

} // namespace k7n::Story
