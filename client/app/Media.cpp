/*
 * Ties the sound and movie services to the rest of the app. FrameAudio passes the frame's calls on
 * to the AudioManager, while three free functions lend the MovieManager a way to download, to make
 * buttons and to ask for the volume. RegisterMedia puts them all into the container, with one
 * object of each.
 */
#include "client/media/Media.h"

#include "client/assets/LoadFiles.h"
#include "client/assets/ResourceManager.h"
#include "client/assets/Resources.h"
#include "client/frame/AppParts.h"
#include "client/frame/UtilStore.h"
#include "client/media/AudioManager.h"
#include "client/media/MovieManager.h"
#include "client/ui/MainButton.h"

namespace k7n {

namespace {

/// The audio service as the frame sees it.
class FrameAudio : public IFrameAudio
{
public:
    void Initialize(int maxCount, std::span<const VolumeKeys> keys) override
    {
        // The keys become strings of their own, so the map doesn't lean on the caller's span. Of
        // two entries with the same type the later one wins.
        std::map<VolumeType, AudioManager::VolumeKeys> byType;
        for (const VolumeKeys& k : keys)
            byType[k.type] = {std::string(k.masterPPKey), std::string(k.bgmPPKey), std::string(k.sePPKey),
                              std::string(k.voicePPKey)};
        const auto load = [](std::vector<std::string> fileNames, CancellationToken token) {
            return LoadFiles<SoundResource>(std::move(fileNames), LoadingSign::Progress, token);
        };
        // Joining an empty part makes the path end in a separator, so that a file name can follow
        // directly.
        const std::string folder = (ResourceManager::GetLocalPath<SoundResource>() / "").string();
        audio->Initialize(maxCount, load, folder, byType);
    }
    void StopAllVoices(float fadeTime) override { audio->StopAllVoices(fadeTime); }
    void PlaySE(CommonSE se) override { audio->PlaySE(se); }
    Task<> PlayLocalVoice(std::string sheetName, std::string cueName) override
    {
        // The sheet has to be in before one of its cues can play, and goes out only when the voice
        // has ended.
        co_await audio->AddCueSheet({sheetName, sheetName + ".acb", ""});
        co_await AudioManager::WaitUntilEnd(audio->PlayVoice(sheetName, cueName), {});
        audio->RemoveCueSheet(sheetName);
    }

private:
    Inject<AudioManager> audio;
};

Task<> DownloadMovie(std::vector<std::string> fileNames, CancellationToken token)
{
    return LoadFiles<MovieResource>(std::move(fileNames), LoadingSign::Overlay, token);
}

void CreateButton(engine::Node& node, const MovieButton& movieButton, engine::Delegate<void()> onClick)
{
    auto* button = node.AddComponent<MainButton>();
    button->SetButtonType(static_cast<MainButton::BUTTON_TYPE>(movieButton.ButtonType));
    button->clickSE = movieButton.SE;
    button->OnClick.Add(std::move(onClick));
}

float GetVolume()
{
    return Util::LoadFloat("bgm_volume_system", 0.4F);
}

} // namespace

void RegisterMedia(Container& container)
{
    using engine::Lifetime;
    container.Register<AudioManager, AudioManager>(Lifetime::Single);
    container.Register<FrameAudio, IFrameAudio>(Lifetime::Single);
    // A factory, because the constructor takes the three functions above.
    container.RegisterFactory<MovieManager, IMovieManager>(Lifetime::Single, [](Container&) {
        return engine::New<MovieManager>(DownloadMovie, CreateButton, GetVolume);
    });
}

} // namespace k7n
