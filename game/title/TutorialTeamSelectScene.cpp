/*
 * Opens the team selection for a story with the data handed to the scene, and puts a home
 * background behind it. The model and the view each do their part on initialization, without
 * waiting for one another.
 */
#include "game/title/TutorialTeamSelectScene.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Home.h"
#include "engine/draw/Image.h"

namespace k7n::Tutorial {

REGISTER_COMPONENT(TutorialTeamSelectSceneView, View, backgroundImage)
REGISTER_COMPONENT(TutorialTeamSelectSceneLifeTimeScope, MVPLifetimeScope)

void TutorialTeamSelectSceneModel::Initialize()
{
    const auto& pack = sceneDataPack->GetData<TutorialTeamSelectSceneDataPack>();
    sceneLoaderManager->OpenStoryTeamSelectScene(pack.supportCardData, pack.storyStageData, 0);
}

Task<> TutorialTeamSelectSceneView::ShowBackground()
{
    const std::string file = backgroundUtil->GetHomeBackgroundFileName(defaultBackgroundDetailId);
    // Without a file name, or if no picture comes back, `backgroundImage` keeps what it has.
    if (file.empty())
        co_return;
    if (const auto picture = co_await ResourceManager::LoadAsync<engine::Sprite>(file, DestroyToken()))
        backgroundImage->SetSprite(picture);
}

} // namespace k7n::Tutorial
