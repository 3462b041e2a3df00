/*
 * Keeps the app usable where a scene has no content file, by showing its name and one button. A
 * press goes from the view through the presenter to the model, which runs the end callback that
 * came with the scene's arguments, if any. Without one, the presenter returns to the scene below
 * and refreshes it.
 */
#include "client/app/PlaceholderScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoaderManager.h"
#include "client/frame/packs/Home.h"
#include "client/frame/packs/Plays.h"
#include "client/frame/packs/StoryScene.h"
#include "client/net/RestartUtil.h"
#include "client/ui/MainButton.h"
#include "engine/io/Files.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"

namespace k7n {

REGISTER_COMPONENT(PlaceholderSceneView, View, titleText, closeButton, content)
REGISTER_COMPONENT(PlaceholderSceneLifeTimeScope, MVPLifetimeScope)

namespace {

/// What the real screen would do at its end; nothing when it leads back.
Delegate<void()> EndOf(const SceneDataPack& arguments)
{
    // Given a pointer, any_cast answers null for another type instead of throwing, so the kinds
    // can be tried in turn.
    if (const auto* story = std::any_cast<Story::StorySceneDataPack>(&arguments.data))
        return story->StoryEndCallback;
    if (const auto* puzzle = std::any_cast<Puzzle::PuzzleSceneDataPack>(&arguments.data))
        return puzzle->leavePuzzleSceneActionWithoutClearAnimation;
    return {};
}

} // namespace

void PlaceholderSceneView::Initialize()
{
    titleText->SetPlainText(GetScene()->Name());
    if (EndOf(*sceneDataPack))
        closeButton->SetText("つづける");
    closeButton->OnClick.Set(Bind(this, [this] { Close(); }));
}

void PlaceholderSceneView::SetShow(bool value)
{
    content->SetActive(value);
}

Task<> PlaceholderScenePresenter::Close()
{
    if (model->GoOn())
        co_return;
    // The return may take down this scene with its container and model, so what is needed
    // afterwards is fetched now, and keep holds on to the model.
    const auto* parent = container.TryResolve<ParentPresenter>();
    const Ref<IPresenter> below = parent ? parent->Presenter() : nullptr;
    const Own<PlaceholderSceneModel> keep(model.Get());
    co_await HistoryManager::ReturnScene();
    if (below)
        below->Refresh();
    keep->AfterReturn();
}

bool PlaceholderSceneModel::GoOn()
{
    // A local copy, which can still be tested if the call has closed this scene.
    const auto end = EndOf(*sceneDataPack);
    if (end)
        end();
    return static_cast<bool>(end);
}

void PlaceholderSceneModel::AfterReturn()
{
    // The question whether to go on with a play: nobody can.
    if (std::any_cast<Home::RestartConfirmSceneDataPack>(&sceneDataPack->data))
        restartUtil->OnRestartCancel();
}

void BuildSceneOrPlaceholder(engine::Scene& scene)
{
    // A scene named "Shop" is looked for as "scenes/Shop.xml".
    if (engine::HasContent("scenes/" + scene.Name() + ".xml"))
        engine::BuildScene(scene);
    else
        engine::Instantiate("placeholderScene", scene.AddRoot(scene.Name()));
}

} // namespace k7n
