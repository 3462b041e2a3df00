#include "client/app/PlaceholderScene.h"

#include "client/frame/HistoryManager.h"
#include "client/ui/MainButton.h"
#include "engine/io/Files.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"

namespace k7n {

REGISTER_COMPONENT(PlaceholderSceneView, View, titleText, closeButton, content)
REGISTER_COMPONENT(PlaceholderSceneLifeTimeScope, MVPLifetimeScope)

void PlaceholderSceneView::Initialize()
{
    titleText->SetPlainText(GetScene()->Name());
    closeButton->OnClick.Set([this] { Close(); });
}

void PlaceholderSceneView::SetShow(bool value)
{
    content->SetActive(value);
}

Task<> PlaceholderScenePresenter::Close()
{
    const auto* parent = container.TryResolve<ParentPresenter>();
    const Ref<IPresenter> below = parent ? parent->Presenter() : nullptr;
    co_await HistoryManager::ReturnScene();
    if (below)
        below->Refresh();
}

void BuildSceneOrPlaceholder(engine::Scene& scene)
{
    if (engine::HasContent("scenes/" + scene.Name() + ".xml"))
        engine::BuildScene(scene);
    else
        engine::Instantiate("placeholderScene", scene.AddRoot(scene.Name()));
}

} // namespace k7n
