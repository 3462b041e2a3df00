/*
 * Plays through the entry of a date of birth in front of the crystal shop, from the wheels to the
 * request, and checks the rule that limits the date. The first test works on the running screens
 * and counts what reaches the sandbox server. The second calls the rule directly with a fixed
 * today.
 */
#include "client/ui/MainButton.h"
#include "client/ui/lists/VirtualDrumRoll.h"
#include "game/shops/AgeVerificationScene.h"
#include "tests/shops/ShopsFixture.h"

using namespace k7n;
using namespace k7n::Shop::Purchase;

namespace {

using AgeTest = ShopsTest;

TEST_F(AgeTest, TheDateOfBirthIsChosenConfirmedAndSentOnce)
{
    Enter();
    Screens().OpenCrystalShop(ShopState::Normal);
    WaitForScene("AgeVerificationScene");
    Wait(0.5);
    Tap("DateField");
    WaitFor("Confirm");
    Wait(0.5);
    Touch({5, 5}); // Beside the wheels.
    WaitUntilGone("Confirm");
    Wait(0.5);
    // Closing the wheels by a touch outside must not count as a choice, so the window cannot be
    // confirmed yet.
    EXPECT_FALSE(Get<MainButton>("OkBtn").IsInteractable()) << "there is no date yet";
    Tap("DateField");
    WaitFor("Confirm");
    Wait(0.5);
    EXPECT_EQ(TextOf("InputText"), "2000年1月1日");
    Screenshot("Wheels");

    // A row is 86 high, and dragging by a positive distance moves to later values, so 2000 becomes
    // 2002.
    Drag("Year", {0, 86 * 2}, 0.5); // Two rows on.
    // Gives the wheel time to come to rest before the next one is dragged.
    Wait(1.5);
    Drag("Month", {0, 86}, 0.5);
    Wait(1.5);
    EXPECT_EQ(TextOf("InputText"), "2002年2月1日");
    Drag("Day", {0, -86 * 3}, 0.3); // There is nothing before the first.
    Wait(1.5);
    EXPECT_EQ(TextOf("InputText"), "2002年2月1日");
    Tap("Confirm");
    WaitUntilGone("Confirm");
    Wait(0.5);
    Screenshot("Chosen");
    EXPECT_EQ(TextOf("ResultText"), "2002年2月1日");

    Tap("OkBtn");
    WaitFor(WithText("登録する"));
    Wait(0.5);
    Screenshot("Question");
    Tap("CancelBtn"); // Back to the window, with the same date.
    WaitFor("DateField");
    Wait(0.5);
    EXPECT_EQ(TextOf("ResultText"), "2002年2月1日");
    // Until the question has been answered with yes, nothing may have been sent.
    EXPECT_EQ(sandbox.CountRequests("api/PurchaseBirthdaySet"), 0);

    Tap("OkBtn");
    WaitFor(WithText("登録する"));
    Wait(0.5);
    Tap(WithText("登録する"));
    WaitForScene("CrystalShopHome");
    // The answer must also have reached the player's own data, not just the server.
    EXPECT_TRUE(Purchases().IsSetPurchaseBirthday);
    EXPECT_EQ(Purchases().PurchaseAgeCategory, PurchaseAgeCategory::Unlimited);
    EXPECT_EQ(sandbox.CountRequests("api/PurchaseBirthdaySet"), 1);
}

TEST(DateWheels, OfferOnlyDaysThatHaveBeen)
{
    using Picker = VirtualDrumRoll;
    const auto today = engine::DateTime::FromDate(2026, 12, 18, 15);
    // Covers both limits: a date after today goes back to today, and a day that the month lacks
    // becomes its last. February has 29 days in 2000 but 28 in 2001 and 1900. For 2030 only the
    // year has to give way.
    const struct
    {
        Picker::Date asked, expected;
    } rows[] = {
        {{2026, 12, 25}, {2026, 12, 18}}, {{2026, 12, 18}, {2026, 12, 18}}, {{2026, 11, 31}, {2026, 11, 30}},
        {{2001, 2, 29}, {2001, 2, 28}},   {{2000, 2, 31}, {2000, 2, 29}},   {{1900, 2, 29}, {1900, 2, 28}},
        {{2030, 5, 5}, {2026, 5, 5}},
    };
    for (const auto& row : rows)
        EXPECT_EQ(Picker::CheckDate(row.asked, today), row.expected) << row.asked.year << row.asked.month;
}

} // namespace
