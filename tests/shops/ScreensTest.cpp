/*
 * Drives the shop's notice and banner scenes through the scene loader and checks what the player
 * sees there. Each test calls Enter first, since that logs in and records the tutorials as done,
 * and then loads a scene on top of the others with its data pack. One notice is read and closed,
 * one of an unknown type is reported, and the banner is watched while its pages change.
 */
#include "game/shops/ShopBannerScene.h"
#include "game/shops/ShopPopUpScene.h"
#include "tests/shops/ShopsFixture.h"

using namespace k7n;

namespace {

struct ShopScreensTest : ShopsTest
{
    template <class Pack>
    void OpenScreen(const std::string& name, Pack pack)
    {
        Service<ISceneLoader>().LoadSceneAsync(name, LoadSceneMode::Additive, std::move(pack)).Forget();
        WaitForScene(name);
        Wait(1);
    }
};

TEST_F(ShopScreensTest, ANoticeIsReadAndLeft)
{
    Enter();
    OpenScreen("ShopPopUpScene", Shop::ShopPopUpSceneDataPack{Shop::ViewType::Warning});
    Screenshot("Notice");
    EXPECT_TRUE(IsVisible("WarningText"));
    EXPECT_FALSE(IsVisible("SCTLawText"));
    Tap("OkButton");
    WaitUntilGone("OkButton");
}

TEST_F(ShopScreensTest, ANoticeThatDoesNotExistIsReported)
{
    Enter();
    ExpectError("指定されたタイプ [ 4 ]は,存在しません");
    Service<ISceneLoader>()
        .LoadSceneAsync("ShopPopUpScene", LoadSceneMode::Additive,
                        Shop::ShopPopUpSceneDataPack{Shop::ViewType(4)})
        .Forget();
    WaitFor(WithText("エラーコード：60000"));
    EXPECT_FALSE(IsVisible("OkButton"));
    // The scene has to leave the history by itself, as there is no OkButton to tap.
    WaitUntil("the way back", [] { return HistoryManager::GetLastLoadedSceneName() != "ShopPopUpScene"; });
    Wait(1);
    EXPECT_TRUE(IsVisible(WithText("エラーコード：60000"))) << "the player can still read it";
}

TEST_F(ShopScreensTest, TheBannerTurnsItsPagesUntilItIsClosed)
{
    Enter();
    OpenScreen("ShopBannerScene", ExchangeShop::ShopBannerSceneDataPack{});
    EXPECT_TRUE(IsVisible("Copies/PageA"));
    Screenshot("FirstPage");
    // Counted from the scene's arrival, page A is checked after about 1 second, page B after 11
    // and page A again after 18.
    Wait(10);
    EXPECT_TRUE(IsVisible("Copies/PageB"));
    EXPECT_FALSE(IsVisible("Copies/PageA"));
    Screenshot("SecondPage");
    Wait(7); // The next run has begun.
    EXPECT_TRUE(IsVisible("Copies/PageA"));
    EXPECT_FALSE(IsVisible("Copies/PageB"));
    Tap("CloseButton");
    WaitUntilGone("CloseButton");
    Wait(16); // Nothing goes on behind it.
}

} // namespace
