/*
 * Starts the download once the model is bound, puts the story character selection over it and
 * animates the dots.
 */
#include "client/downloads/DownloadScene.h"

#include "client/frame/packs/Stories.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/DotTextAnimation.h"

namespace k7n::Download {

REGISTER_COMPONENT(DownloadSceneView)
REGISTER_COMPONENT(DownloadSceneLifeTimeScope)

void DownloadSceneModel::AfterBind()
{
    DownloadFlowModel::AfterBind();
    Begin(StartDownload(dataPack.fileAssetList, dataPack.nextScene));
    // Without a loader manager the download just runs on with the bar alone, as neither waits for
    // the other.
    if (auto* scenes = SceneLoaderManager::Instance)
        scenes
            ->OpenStoryCharacterSelectScene(Story::CharacterSelectOpenType::LongLoading,
                                            CharacterGroupCode::NotSetGroup)
            .Forget();
}

void DownloadSceneView::AfterBind()
{
    DotTextAnimation::PlayDotAnimation(cts.Token(), nowLoading_Dot).Forget();
}

} // namespace k7n::Download
