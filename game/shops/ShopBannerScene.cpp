#include "game/shops/ShopBannerScene.h"

#include "client/ui/MainButton.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/draw/Material.h"
#include "engine/scene/Templates.h"

namespace k7n::ExchangeShop {

using engine::Tweens;

REGISTER_COMPONENT(ShopBannerContent, Component, color, img)
REGISTER_COMPONENT(ShopBunnerController, Component, movingObj, LineRect, whiteOut, contents, gradients,
                   bunners, contents2, gradients2)
REGISTER_COMPONENT(ShopBunnerManager, Component, bannerTypes, whiteOut, parent)
REGISTER_COMPONENT(ShopBannerView, View, shopBunnerManager, closeButton)
REGISTER_COMPONENT(ShopBannerSceneLifeTimeScope, MVPLifetimeScope)

void ShopBannerContent::ChangeShaderKeyWord(const std::string& name)
{
    auto material = engine::Material::Make("K7N/ShopBanner");
    material->SetColor("_BaseColor", color);
    material->SetKeyword(name, true);
    img->SetMaterial(std::move(material));
}

// One run of the banner

void ShopBunnerController::Start()
{
    if (!isPlaying)
        Play(whiteOut).Forget();
}

Task<> ShopBunnerController::Play(Ref<engine::Node> filter)
{
    isPlaying = true;
    whiteOut = filter;
    InitializeProcess().Forget();
    co_await StartLoopAnimation();
}

Task<> ShopBunnerController::Wait(int milliseconds)
{
    return engine::Delay(milliseconds, DestroyToken());
}

Task<> ShopBunnerController::Wipe(float width, float seconds)
{
    return Tweens::Resize(whiteOut, {width, 900}, seconds).Wait(DestroyToken());
}

void ShopBunnerController::Change(const Contents& page, const std::string& look)
{
    for (const auto& content : page)
        content->ChangeShaderKeyWord("_TransitionOpen_" + look);
}

void ShopBunnerController::Switch(const Nodes& nodes, std::initializer_list<int> hidden,
                                  std::initializer_list<int> shown)
{
    for (const int i : hidden)
        nodes.at(i)->SetActive(false);
    for (const int i : shown)
        nodes.at(i)->SetActive(true);
}

Task<> ShopBunnerController::InitializeProcess()
{
    Change(contents, "WHITEOUT");
    co_await Wait(1000);
    constexpr std::array<engine::Vec2, 4> places{{{65, -45}, {103, -200}, {-4, 52}, {-116, 82}}};
    for (std::size_t i = 0; i < places.size(); ++i)
        Tweens::LocalMove(LineRect.at(i), places[i], 0.5F);
    co_await Wipe(0, 0.2F);
}

Task<> ShopBunnerController::MovingObject()
{
    Tweens::LocalMove(LineRect.at(4), {-242, 570}, 40);
    Tweens::LocalMove(LineRect.at(5), {60, -403}, 40);
    Tweens::LocalMoveY(movingObj.at(0), 160, 1).SetLoops(-1, engine::LoopType::Yoyo);
    Switch(gradients, {0}, {1});
    co_await Wait(5000);

    Change(contents, "CLEAR");
    Change(contents2, "CLEAR");
    Switch(gradients, {1, 3}, {2, 4});
    co_await Wipe(1060, 0.3F);
    Switch(gradients, {7}, {8});
    Switch(gradients2, {0, 7}, {2, 8});
    Switch(bunners, {0}, {1});
    Change(contents2, "RESET");
    co_await Wait(1000);
    co_await Wipe(0, 0.3F);
    Change(contents2, "START");
    co_await engine::NextFrame(DestroyToken());
    Switch(gradients2, {2}, {6});
    co_await Wipe(1060, 1);
    co_await Wait(2000);
    Change(contents2, "WHITEOUT");
    Switch(gradients2, {6, 8}, {0, 7});
    co_await Wipe(0, 1);
    co_await Wait(2000);

    Change(contents2, "CLEAR");
    Switch(gradients2, {0, 7, 1, 3}, {2, 4});
    co_await Wipe(1060, 0.3F);
    Switch(bunners, {1}, {0});
    Switch(gradients, {0, 7}, {2, 8});
    Change(contents, "RESET");
    co_await Wait(1000);
    co_await Wipe(0, 0.3F);
    Change(contents, "START");
    co_await engine::NextFrame(DestroyToken());
    Switch(gradients, {2}, {6});
    co_await Wipe(1060, 1);
}

Task<> ShopBunnerManager::LoopBanner()
{
    while (!cancellationTokenSource.IsCancellationRequested()) {
        const Ref<ShopBunnerController> copy = engine::Instantiate(bannerTypes.at(0), parent);
        co_await copy->Play(whiteOut);
        copy->GetNode().Destroy();
    }
}

// The screen

void ShopBannerModel::ReturnToBack()
{
    LeaveScreen().Forget();
}

void ShopBannerView::Initialize()
{
    closeButton->OnClick.Set(Bind(this, &ShopBannerView::Close));
}

void ShopBannerView::Close()
{
    OnClose();
    shopBunnerManager->GetTokenSource().Cancel();
}

} // namespace k7n::ExchangeShop
