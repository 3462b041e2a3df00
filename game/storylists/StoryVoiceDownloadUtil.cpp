/*
 * Finds out whether the voice file of a main story section still has to be downloaded, and how
 * large it is, then loads such files and registers them with the audio manager.
 * GetVoiceToDownload() gives the names and the size text to show; LoadStoryVoice() takes a list of
 * names and works through it one by one, reporting progress for each file from 0 to 1.
 */
#include "game/storylists/StoryVoiceDownloadUtil.h"

#include "client/assets/DownLoadUtil.h"
#include "client/assets/Loaders.h"
#include "client/frame/AssetNames.h"
#include "client/media/AudioManager.h"
#include "client/net/WebRequest.h"
#include "engine/core/Loop.h"

#include <algorithm>

namespace k7n::Story {

namespace {

/// Tells of a download until it is over.
Task<> Report(std::string file, Delegate<void(float)> onProgress, CancellationToken token)
{
    // Has no end of its own: it reports once a frame until the token is cancelled, which
    // LoadStoryVoice() does after each file.
    for (;;) {
        onProgress(WebRequest::DownloadProgress(file));
        co_await engine::NextFrame(token);
    }
}

} // namespace

std::string StoryVoiceDownloadUtil::VoiceFileName(StoryIdentifier section)
{
    return Util::GetMainStoryCueSheetAndVoiceFileName(section.Thread, section.Chapter, section.Section) +
           ".acb";
}

Task<StoryVoiceToDownload> StoryVoiceDownloadUtil::GetVoiceToDownload(StoryIdentifier section)
{
    const auto catalogue = co_await FileAssetListManager::GetFileAssetList(false);
    const std::string name = VoiceFileName(section);
    const auto cached = SoundLoader::GetVoiceStoryCache();
    // Without a catalogue, or with the file already in the cache, the result is empty: no names
    // and no size.
    if (!catalogue || std::ranges::find(cached, name) != cached.end())
        co_return StoryVoiceToDownload{};
    std::vector<FileAssetList::Info> missing;
    // The name may stand anywhere in the catalogue's file name, so one with a folder in front is
    // found too.
    std::ranges::copy_if(catalogue->Files(), std::back_inserter(missing), [&name](const auto& info) {
        return info->filename.find(name) != std::string::npos;
    });
    const float size = DownloadSize(missing);
    constexpr float least = 0.01F; // A small file isn't none.
    // A size of 0.004 is shown as 0.01, while 0 gives an empty text. The name is passed on in
    // either case.
    co_return StoryVoiceToDownload{
        {name}, size > 0 ? downLoadUtil->GetDownloadSizeDisplayText(std::max(size, least)) : std::string()};
}

Task<bool> StoryVoiceDownloadUtil::LoadStoryVoice(std::vector<std::string> downloadList,
                                                  CancellationToken token, Delegate<void(float)> onProgress)
{
    for (const std::string& file : downloadList) {
        // A source of its own for each file, so that ending the reports doesn't cancel the
        // caller's token.
        auto reporting = engine::CancellationSource::Linked({token});
        const Task<> report = Report(file, onProgress, reporting.Token());
        co_await engine::WithoutResult(ResourceManager::LoadAsync<SoundResource>(file, token));
        // Comes before the final 1, or a late report could set the progress back.
        reporting.Cancel();
        // The load gives no result here, so the cache tells whether it worked. The first failure
        // ends the whole list; files before it stay registered.
        if (!ResourceManager::CheckHasCache<SoundResource>(file))
            co_return false;
        onProgress(1);
        // The cue sheet is named like the file without its ending: "abc.acb" gives "abc".
        const std::string sheet = file.substr(0, file.find(".acb"));
        co_await audio->AddCueSheet({sheet, file, ""}, true, true, token);
    }
    co_return true;
}

} // namespace k7n::Story
