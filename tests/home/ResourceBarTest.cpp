/*
 * Checks the bar that shows the player's means, and the badge with a number, on a bare gallery
 * scene. A test hands the bar a list of entries through Initialize, then changes the user data or
 * the observable parameters, and reads the labels and buttons that result. The bar isn't told
 * about such changes by the test, so it has to follow them by itself; RefreshData is the one
 * direct call.
 */
#include "client/ui/HomeInfoBar.h"
#include "client/ui/NotificationBadge.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "schema/messages/Items.h"
#include "schema/messages/Player.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using Home::HomeInfoBar;
using Home::HomeInfoBarParam;
using Kind = Home::HomeInfoBarContentType;

namespace {

// The bar is placed under UiGallery, so Start has to come before Find. The node tree holds the
// bar, and the pointer is just a way to it.
class ResourceBarTest : public GameTest
{
protected:
    ResourceBarTest()
    {
        Start("UiGallery");
        LogIn();
        bar = engine::Instantiate("infoBar", Find("UiGallery"))->Get<HomeInfoBar>();
    }
    // Sets the count and doesn't add to it: a later call for the same id replaces the number.
    void Have(ItemId id, std::uint32_t count)
    {
        auto info = engine::Shared<ItemInfo>::Make();
        info->ItemId = id;
        info->ItemCount = count;
        Service<IUserData>().UserItemTable->UpdateInfos(info);
    }
    // Gives the kinds in the order of the child nodes, which is what the tests on order compare.
    std::vector<Kind> Shown() const
    {
        std::vector<Kind> types;
        for (auto* entry : bar->GetNode().AllInChildren<Home::HomeInfoBarContent>())
            types.push_back(entry->ContentType());
        return types;
    }
    HomeInfoBar* bar;
};

} // namespace

TEST_F(ResourceBarTest, MeansStandInTheirOrderAndOthersWhereTheyWere)
{
    // Money is given before Stamina but stands behind it, while ScrollText keeps its place in
    // front. Money asks for a button too and gets none.
    bar->Initialize({{.type = Kind::ScrollText, .scrollText = "広場のショップ"},
                     {.type = Kind::Money, .isActionButton = true},
                     {.type = Kind::Stamina, .isActionButton = true}});
    Wait(0.1);
    EXPECT_EQ(Shown(), (std::vector{Kind::ScrollText, Kind::Stamina, Kind::Money}));
    EXPECT_FALSE(IsVisible("Money/MoreButton")) << "coins can't be bought";
    EXPECT_TRUE(IsVisible("Stamina/MoreButton"));

    // With these two flags the order stays as given, and Money does get its button.
    bar->Initialize({{.type = Kind::Money, .isActionButton = true}, {.type = Kind::Stamina}}, false, true);
    Wait(0.1);
    EXPECT_EQ(Shown(), (std::vector{Kind::Money, Kind::Stamina}));
    EXPECT_TRUE(IsVisible("Money/MoreButton"));
}

TEST_F(ResourceBarTest, NumbersFollowThePlayerAndStayWithinTheirRoom)
{
    bar->Initialize({{.type = Kind::Money},
                     {.type = Kind::Crystal},
                     {.type = Kind::SplitCrystal},
                     {.type = Kind::StoryKey}});
    // Set after Initialize, so the labels have to follow. 1,234,567,890 coins are cut to nine
    // digits, 12,000,000 keys to seven, and Crystal adds up 300 + 2,000 = 2,300.
    Have(ItemId::Coin, 1'234'567'890);
    Have(ItemId::PaidCrystal, 300);
    Have(ItemId::FreeCrystal, 2'000);
    Have(ItemId::StoryKey, 12'000'000);
    Wait(0.1);
    EXPECT_EQ(TextOf("Money/Value"), "999,999,999");
    EXPECT_EQ(TextOf("Crystal/Value"), "2,300");
    EXPECT_EQ(TextOf("SplitCrystal/Paid"), "300");
    EXPECT_EQ(TextOf("SplitCrystal/Free"), "2,000");
    EXPECT_EQ(TextOf("StoryKey/Value"), "9,999,999");
    // 300 + 1,500,000 = 1,500,300 is more than six digits can hold, so 999,999 is shown.
    Have(ItemId::FreeCrystal, 1'500'000);
    EXPECT_EQ(TextOf("Crystal/Value"), "999,999");
    Wait(0.1);
    Screenshot("Bar");
}

TEST_F(ResourceBarTest, StaminaTellsWhenItIsFull)
{
    auto& player = Service<IParamUtil>();
    const auto param = Service<IUserData>().ParamInfoUserTable->ParamInfo;
    bar->Initialize({{.type = Kind::Stamina, .isActionButton = true}});
    // Keeps the stored parameter and the observable one at the same number, as the bar might read
    // either.
    const auto have = [&](std::uint32_t stamina, double minutes) {
        param->NowStamina = stamina;
        player.Stamina.Set(stamina);
        player.Time.Set(engine::TimeSpan::FromMinutes(minutes));
    };
    // 9 + 5/60 minutes are 9 minutes and 5 seconds; the seconds are padded to "05".
    have(119, 9.0 + 5.0 / 60);
    EXPECT_EQ(TextOf("Stamina/Value"), "119 / 120");
    EXPECT_EQ(TextOf("Stamina/Recovery"), "9:05");
    EXPECT_FALSE(IsVisible("Stamina/Full"));
    have(120, 0);
    EXPECT_FALSE(IsVisible("Stamina/Recovery"));
    EXPECT_TRUE(IsVisible("Stamina/Full"));
    have(122, 0);
    EXPECT_EQ(TextOf("Stamina/Value"), "122 / 120");
    EXPECT_FALSE(IsVisible("Stamina/Full")) << "there is more than that";
}

TEST_F(ResourceBarTest, ARefreshAlsoReachesTheCaption)
{
    bar->Initialize({{.type = Kind::ScrollText, .scrollText = "ショップ"}, {.type = Kind::Money}}, false,
                    true);
    // This bar has no Stamina entry, so the caption stays. Money is there, and a refresh of it
    // changes the caption of ScrollText as well.
    bar->RefreshData(Kind::Stamina, "なにもない");
    EXPECT_EQ(TextOf("ScrollText/Caption"), "ショップ");
    bar->RefreshData(Kind::Money, "交換所");
    EXPECT_EQ(TextOf("ScrollText/Caption"), "交換所");
}

TEST_F(ResourceBarTest, ABadgeGrowsWithItsNumber)
{
    auto* badge = engine::Instantiate("badge", Find("UiGallery"))->Get<NotificationBadge>();
    // Above 99 the text becomes "99+" and the badge widens from 36 to 50. The 0 comes last, to
    // show that it shrinks again.
    for (const auto& [count, text, width] :
         {std::tuple{99, "99", 36.0F}, {100, "99+", 50.0F}, {0, "0", 36.0F}}) {
        badge->SetCount(count);
        EXPECT_EQ(badge->GetNode().Size().x, width);
        EXPECT_EQ(badge->GetInChildren<engine::Label>()->Text(), text);
    }
}
