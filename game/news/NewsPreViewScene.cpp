/*
 * Previews a page from an XML document. Initialize hides the canvas and gives the tool its target
 * and prefabs; ShowPage then builds the page, catches failures and reveals the result. Its last
 * step tells the model that the screen is ready.
 */
#include "game/news/NewsPreViewScene.h"

#include "engine/core/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "game/news/NewsCreateToolUtil.h"

namespace k7n::News {

REGISTER_COMPONENT(NewsPreViewSceneView, View, header, noNewsDescription, newsContentParent, scrollRect,
                   canvasGroup, prefabDataList, resourcesDataList)
REGISTER_COMPONENT(NewsPreViewSceneLifeTimeScope, MVPLifetimeScope)

void NewsPreViewSceneModel::Close()
{
    // The tool is injected and may outlive this screen, so it drops its document first.
    newsCreateToolUtil->ResetParameter();
    sceneDataPack->GetData<NewsPreViewSceneDataPack>().RefreshCallBack();
    LeaveScreen().Forget();
}

void NewsPreViewSceneView::Initialize()
{
    header->SetCallBack(Bind(this, [this] { OnClose(); }));
    header->TitleText()->SetText(sceneDataPack->GetData<NewsPreViewSceneDataPack>().title);
    canvasGroup->SetAlpha(0);
    newsCreateToolUtil->SetMainViewRect(newsContentParent);
    newsCreateToolUtil->SetPrefabDataList(prefabDataList);
    newsCreateToolUtil->SetResourcesDataList(resourcesDataList);
}

/// Whatever is wrong with the document, there is a screen, and a way back.
Task<> NewsPreViewSceneView::ShowPage()
{
    try {
        co_await Build();
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("a page that can't be shown: ") + e.what());
    }
    // Runs after a failure as well: the note appears only if no part was added to the page.
    noNewsDescription->SetActive(newsContentParent->Children().empty());
    scrollRect->SetNormalizedPosition(1, true);
    canvasGroup->SetAlpha(1);
    OnBuilt();
}

Task<> NewsPreViewSceneView::Build()
{
    using namespace NewsCreateToolHelper;
    const auto& pack = sceneDataPack->GetData<NewsPreViewSceneDataPack>();
    co_await newsCreateToolUtil->StringToConvertXML(pack.xml);
    const pugi::xml_node root = newsCreateToolUtil->GetRootTree();
    // Throws without a valid size, so such a document is not registered as read.
    const engine::Vec2 size = GetWindowSetting(root);
    newsContentParent->SetSize(size);
    // Heights from 900 to just under 1000 turn vertical scrolling off: 950 does, 899 and 1000
    // don't.
    scrollRect->vertical = size.y < 900 || size.y >= 1000;
    // Registered and saved before the parts are built, so an error in Preview doesn't undo it.
    newsUtil->NewsReadRegister({.id = pack.id,
                                .type = static_cast<NoticeType>(GetNumber(root, SettingType::NOTICETYPE)),
                                .version = GetNumber(root, SettingType::VERSION)});
    newsUtil->SaveNewsReadDict();
    co_await newsCreateToolUtil->Preview();
}

} // namespace k7n::News
