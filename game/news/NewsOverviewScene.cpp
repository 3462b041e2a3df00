/*
 * Shows one notice as a full page and marks it as read. The model registers the reading when it is
 * bound, while the view builds the page, restores the reader's place and then shows it. Closing
 * goes from the header through the view's delegate to the model.
 */
#include "game/news/NewsOverviewScene.h"

#include "client/frame/screens/GameManager.h"
#include "client/ui/Sound.h"
#include "engine/text/Label.h"

namespace k7n::News {

REGISTER_COMPONENT(NewsOverviewSceneView, View, header, uiLayout)
REGISTER_COMPONENT(NewsOverviewSceneLifeTimeScope, MVPLifetimeScope)

void NewsOverviewSceneModel::AfterBind()
{
    newsUtil->SetRead(sceneDataPack->GetData<NewsOverviewSceneDataPack>().noticeId);
    Model::AfterBind();
}

void NewsOverviewSceneModel::Close()
{
    // The caller's refresh goes along with leaving.
    LeaveScreen(sceneDataPack->GetData<NewsOverviewSceneDataPack>().RefreshCallBack).Forget();
}

void NewsOverviewSceneView::Initialize()
{
    header->SetCallBack(Bind(this, [this] { OnClose(); }));
}

Task<> NewsOverviewSceneView::ShowPage()
{
    const auto& pack = sceneDataPack->GetData<NewsOverviewSceneDataPack>();
    header->TitleText()->SetText(pack.title);
    {
        const LoadingIndicator indicator(*gameManager);
        co_await uiLayout->Build(Pages::UILayout::LoadWUNFile(pack.wun));
    }
    // Needs the built page. The handler stores each new position in the kept data, from which the
    // next build starts.
    uiLayout->KeepPlace(sceneDataPack->Kept<Place>().fromEnd,
                        Bind(this, [this](float now) { sceneDataPack->Kept<Place>().fromEnd = now; }));
    PlaySE(CommonSE::Open);
    uiLayout->Show();
}

} // namespace k7n::News
