#include "game/shops/ShopPopUpScene.h"

#include "client/frame/TextUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextWidgets.h"

#include <stdexcept>

namespace k7n::Shop {

REGISTER_COMPONENT(ShopPopUpSceneView, View, popUpList, popUpScroll, textIds, okButton)
REGISTER_COMPONENT(ShopPopUpSceneLifeTimeScope, MVPLifetimeScope)

void ShopPopUpSceneModel::AfterBind()
{
    OpenPopUp(sceneDataPack->GetData<ShopPopUpSceneDataPack>().type);
    Model::AfterBind();
}

void ShopPopUpSceneView::Initialize()
{
    okButton->OnClick.Set(Bind(this, &ShopPopUpSceneView::ReturnScene));
}

void ShopPopUpSceneView::OpenPopUp(ViewType type)
{
    const auto index = static_cast<std::size_t>(type);
    if (index >= popUpList.size()) {
        ReturnScene(); // There is no button to leave it by.
        throw std::out_of_range("指定されたタイプ [ " + std::to_string(static_cast<int>(type)) +
                                " ]は,存在しません");
    }
    popUpList[index]->SetActive(true);
    popUpScroll.at(index)->SetLongText(textUtil.Get(), textIds.at(index)).Forget(); // From its top.
    okButton->GetNode().SetActive(true);
}

void ShopPopUpSceneView::ReturnScene()
{
    LeaveScreen().Forget();
}

} // namespace k7n::Shop
