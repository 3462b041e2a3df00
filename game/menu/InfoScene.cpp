#include "game/menu/InfoScene.h"

#include "client/frame/screens/GameManager.h"
#include "client/ui/MainButton.h"

#include <optional>

namespace k7n::Help_Info {

REGISTER_COMPONENT(InfoSceneView, InfoBase, closeButton, popUpContainer)
REGISTER_COMPONENT(InfoSceneLifeTimeScope, MVPLifetimeScope)

void InfoSceneView::Initialize()
{
    PopUpBase::Initialize();
    closeButton->OnClick.Set(Bind(this, &InfoSceneView::CurtainCallBack));
    popUpContainer->CreatePopup<InfoSceneView>();
}

Task<> InfoSceneView::SetUp()
{
    const auto& pack = sceneDataPack->GetData<InfoSceneDataPack>();
    auto entries = HelpInfoData::Get().FindPage(pack.type, pack.helpViewScene);
    {
        std::optional<LoadingIndicator> loading;
        if (entries.size() > 1)
            loading.emplace(*gameManager);
        co_await CreateAccordions(std::move(entries), DestroyToken());
    }
    // A single entry has nothing to choose from.
    if (accordionList.size() == 1)
        accordionList.front()->NotTap();
    const Task<> opened = OpenWindow();
    ShowMainView();
    co_await opened;
}

} // namespace k7n::Help_Info
