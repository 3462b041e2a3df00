#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/Cancellation.h"
#include "engine/math/Math.h"

namespace engine {
class Image;
} // namespace engine
namespace k7n {
class MainButton;
}

/// The shop's animated banner: two pages that take turns.
namespace k7n::ExchangeShop {

/// A picture of the banner, in one of the looks that its shader knows.
class ShopBannerContent : public engine::Component
{
    COMPONENT(ShopBannerContent)

public:
    void ChangeShaderKeyWord(const std::string& name);

private:
    engine::Color color;
    Ref<engine::Image> img;
};

/// Runs once: by itself, unless a manager plays it.
class ShopBunnerController : public engine::Component
{
    COMPONENT(ShopBunnerController)

public:
    Task<> Play(Ref<engine::Node> filter);

protected:
    void Start() override;

private:
    using Nodes = std::vector<Ref<engine::Node>>;
    using Contents = std::vector<Ref<ShopBannerContent>>;

    Task<> InitializeProcess();
    Task<> StartLoopAnimation() { return MovingObject(); }
    Task<> MovingObject();
    Task<> Wipe(float width, float seconds);
    Task<> Wait(int milliseconds);
    static void Change(const Contents& page, const std::string& look);
    static void Switch(const Nodes& nodes, std::initializer_list<int> hidden,
                       std::initializer_list<int> shown);

    Nodes movingObj;
    Nodes LineRect;
    Ref<engine::Node> whiteOut;
    Contents contents;
    Nodes gradients;
    Nodes bunners; ///< The two pages.
    Contents contents2;
    Nodes gradients2;
    bool isPlaying = false;
};

/// Plays one copy of the banner after the other.
class ShopBunnerManager : public engine::Component
{
    COMPONENT(ShopBunnerManager)

public:
    Task<> Play() { return LoopBanner(); }
    engine::CancellationSource& GetTokenSource() { return cancellationTokenSource; }

private:
    Task<> LoopBanner();

    std::vector<Ref<ShopBunnerController>> bannerTypes; ///< The first is shown.
    Ref<engine::Node> whiteOut;
    Ref<engine::Node> parent;
    engine::CancellationSource cancellationTokenSource;
};

struct ShopBannerSceneDataPack
{
};

class ShopBannerModel : public Model
{
public:
    void Initialize() override {}
    void ReturnToBack();
};

class ShopBannerView : public View
{
    COMPONENT(ShopBannerView)

public:
    Delegate<void()> OnClose;

    void Initialize() override;
    void AfterBind() override { shopBunnerManager->Play().Forget(); }

private:
    void Close();

    Ref<ShopBunnerManager> shopBunnerManager;
    Ref<MainButton> closeButton;
};

class ShopBannerPresenter : public Presenter<ShopBannerView, ShopBannerModel>
{
public:
    explicit ShopBannerPresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override { view->OnClose = Bind(model, &ShopBannerModel::ReturnToBack); }
};

class ShopBannerSceneLifeTimeScope
    : public MVPLifetimeScope<ShopBannerPresenter, ShopBannerModel, ShopBannerView>
{
    COMPONENT(ShopBannerSceneLifeTimeScope)
};

} // namespace k7n::ExchangeShop
