#include "client/ui/icons/RewardReceivePass.h"
#include "tests/shops/ShopsFixture.h"

using namespace k7n;

namespace {

struct RewardPassTest : ShopsTest
{
    bool hasClosed = false;
    void Present(const std::vector<DirectRewardGroupId>& groups)
    {
        Enter();
        Get<PopUpContainer>("UiGallery")
            .CreatePopup<ZembriPassRewardReceivePass>()
            ->OpenAchievementRewardPopup(groups, RewardReceivePopupType::Shop, true,
                                         engine::Lasting([this] { hasClosed = true; }));
        Wait(2.5);
    }
};

TEST_F(RewardPassTest, CardsComeOneAfterAnotherAndTheSameThingIsCountedTogether)
{
    Present({DirectRewardGroupId{2134}, DirectRewardGroupId{2141}, DirectRewardGroupId{2134},
             DirectRewardGroupId{2143}});
    Screenshot("Row");
    EXPECT_TRUE(IsVisible("Cards/CardTemplate[2]"));
    EXPECT_FALSE(IsVisible("Cards/CardTemplate[3]"));
    Tap("OkBtn");
    WaitUntil("the end", [this] { return hasClosed; });
}

TEST(RewardPassRow, StandsInTheMiddleAndScrollsFromSixCardsOn)
{
    using Pass = ZembriPassRewardReceivePass;
    EXPECT_EQ(Pass::GetContentSize(5, false), 1464);
    EXPECT_EQ(Pass::GetContentSize(6, true), 1776);
    EXPECT_EQ(Pass::GetItemPosition(0, 1), engine::Vec2(0, 56));
    EXPECT_EQ(Pass::GetItemPosition(0, 3), engine::Vec2(-306, 56));
    EXPECT_EQ(Pass::GetItemPosition(5, 6), engine::Vec2(765, 56));
}

} // namespace
