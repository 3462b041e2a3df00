#pragma once

#include "client/frame/Mvp.h"

namespace k7n {
class ITextUtil;
class LongTextScrollView;
class MainButton;
} // namespace k7n

/// One of the shop's notices as a screen of its own.
namespace k7n::Shop {

enum class ViewType : std::int32_t
{
    SCTLaw = 0,
    FSALow = 1,
    Warning = 2,
    Detail = 3
};

struct ShopPopUpSceneDataPack
{
    ViewType type{};
};

class ShopPopUpSceneModel : public Model
{
public:
    Delegate<void(ViewType)> OpenPopUp;

    void Initialize() override {}
    void AfterBind() override;
};

class ShopPopUpSceneView : public View
{
    COMPONENT(ShopPopUpSceneView)

public:
    void Initialize() override;
    /// Throws when there is no such notice.
    void OpenPopUp(ViewType type);
    void ReturnScene();

private:
    Inject<ITextUtil> textUtil;
    std::vector<Ref<engine::Node>> popUpList; ///< By `ViewType`, as the next two.
    std::vector<Ref<LongTextScrollView>> popUpScroll;
    std::vector<int> textIds;
    Ref<MainButton> okButton;
};

class ShopPopUpScenePresenter : public Presenter<ShopPopUpSceneView, ShopPopUpSceneModel>
{
public:
    explicit ShopPopUpScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->OpenPopUp = Bind(view, &ShopPopUpSceneView::OpenPopUp); }
    void BindToView() override {}
};

class ShopPopUpSceneLifeTimeScope
    : public MVPLifetimeScope<ShopPopUpScenePresenter, ShopPopUpSceneModel, ShopPopUpSceneView>
{
    COMPONENT(ShopPopUpSceneLifeTimeScope)
};

} // namespace k7n::Shop
