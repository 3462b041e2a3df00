/*
 * Checks how honor and pin icons mark what the player lacks, when an honor icon takes a tap, and
 * how a swipe turns pages. The fixture lists honors 1 and 2 and pin 1 in the master tables, but
 * gives the player only honor 1 and pin 1, so id 2 is what he lacks. Pictures come from the base
 * fixture's loader, so a plate keeps its first picture until a test lets another arrive.
 */
#include "client/ui/SwipeView.h"
#include "client/ui/icons/GoodsContent.h"
#include "client/ui/icons/HonorContent.h"
#include "schema/master/Profile.h"
#include "tests/icons/IconsFixture.h"

using namespace k7n;
using engine::New;

namespace {

struct HonorIconTest : IconsTest
{
    HonorIconTest()
    {
        auto& master = services->Resolve<ITable>();
        Fill<MstHonor>(master.MstHonorTable, {{.HonorId = HonorId{1}, .HonorFileName = "honor_1"},
                                              {.HonorId = HonorId{2}, .HonorFileName = "honor_2"}});
        Fill<MstPin>(master.MstPinTable, {{.PinId = PinId{1}, .PinFileName = "pin_1"}});
        auto& user = services->Resolve<IUserData>();
        user.UserHonorTable->UpdateInfos(HonorInfo{.HonorId = HonorId{1}});
        user.UserPinTable->UpdateInfos(PinInfo{.PinId = PinId{1}, .GotCount = 1});
    }
    static std::string PictureOf(const engine::Component& icon, const char* name)
    {
        // The part must exist and carry an image with a sprite, as nothing here checks for null.
        const auto* image = icon.GetNode().FindDeep(name)->Get<engine::Image>();
        // The prefix puts material and sprite name into one string, so an honor drawn as a shape
        // reads "the shape of honor_1".
        return (image->GetMaterial() ? "the shape of " : "") + image->GetSprite()->name;
    }
};

} // namespace

TEST_F(HonorIconTest, WhatThePlayerLacksIsARiddle)
{
    auto* honor = MakeIcon<HonorContent>("honorContent");
    honor->ShowData(HonorId{1});
    EXPECT_EQ(PictureOf(*honor, "Plate"), "ui/honor") << "until its own has come";
    // No frame runs between the arrival and the check, so the plate has to change as soon as the
    // load completes.
    pictures->Arrive("honor_1");
    EXPECT_EQ(PictureOf(*honor, "Plate"), "honor_1");

    const auto hidden = New<HiddenDesignationHonorData>(HonorId{1});
    hidden->IsHide = true;
    const auto locked = New<HonorListData>(HonorId{1});
    locked->IsLock = true;
    // Each case names the marks that must be seen, with an empty string for none. Owning alone
    // doesn't decide: honor 2 is a question as a reward but plain as ShowHonorData, and honor 1,
    // which the player has, is a question as HideHonorData.
    const std::pair<Own<HonorData>, const char*> cases[] = {{New<RewardHonorData>(HonorId{1}), ""},
                                                            {New<RewardHonorData>(HonorId{2}), "Question"},
                                                            {New<HideHonorData>(HonorId{1}), "Question"},
                                                            {New<ShowHonorData>(HonorId{2}), ""},
                                                            {hidden, "Question"},
                                                            {New<HiddenDesignationHonorData>(HonorId{2}), ""},
                                                            {locked, "Lock"},
                                                            {New<HonorListData>(HonorId{2}), ""}};
    for (const auto& [data, marks] : cases) {
        honor->ShowData(data);
        EXPECT_EQ(Seen(*honor, {"Question", "Lock", "New", "Select"}), marks);
        // The plate is a shape exactly when some mark is expected, since only an empty string
        // starts with the end mark.
        EXPECT_EQ(PictureOf(*honor, "Plate").starts_with("the shape of"), marks[0] != '\0');
    }
    honor->ShowData(HonorId{0});
    EXPECT_EQ(PictureOf(*honor, "Plate"), "ui/honor");

    auto* pin = MakeIcon<PinContent>("pinContent");
    pin->ShowData(New<RewardPinData>(PinId{1}));
    EXPECT_EQ(Seen(*pin, {"Picture", "NotSet", "Question"}), "Picture");
    // Pin 2 is neither owned nor in the master table, so the question joins the picture. Id 0
    // below shows NotSet alone.
    pin->ShowData(New<RewardPinData>(PinId{2}));
    EXPECT_EQ(Seen(*pin, {"Picture", "NotSet", "Question"}), "Picture Question");
    pin->ShowData(New<HidePinData>(PinId{0}));
    EXPECT_EQ(Seen(*pin, {"Picture", "NotSet", "Question"}), "NotSet");
}

TEST_F(HonorIconTest, LetsTouchesThroughUntilItHasAnAction)
{
    // The row goes onto the screen before the icon, so the icon lies over it and both are under
    // the finger.
    auto* behind = screen->AddChild("Row")->AddComponent<engine::Button>();
    behind->GetNode().SetSizeDelta({800, 200});
    behind->GetNode().AddComponent<engine::BoxGraphic>();
    std::string told;
    behind->onClick.Set(engine::Lasting([&] { told += "row "; }));
    auto* honor = MakeIcon<HonorContent>("honorContent");
    honor->ShowData(HonorId{1});
    const auto tap = [&] {
        Press(CenterOf(honor));
        Release();
    };
    tap();
    // The first tap came before this action was set and fell through to the row. The second must
    // reach the honor alone, as another "row " in the text would show.
    honor->Init({engine::Lasting([&](const Own<HonorData>& data) {
        told += "honor " + std::to_string(static_cast<int>(data->HonorId));
    })});
    tap();
    EXPECT_EQ(told, "row honor 1");
}

TEST_F(HonorIconTest, PagesTurnWithAQuickSwipeToTheSide)
{
    auto* area = screen->AddChild("Area");
    area->SetSizeDelta({1000, 600});
    area->AddComponent<engine::BoxGraphic>();
    auto* pages = area->AddComponent<SwipeView>();
    std::string told;
    pages->onSwipeRight.Set(engine::Lasting([&] { told += 'R'; }));
    pages->onSwipeLeft.Set(engine::Lasting([&] { told += 'L'; }));
    pages->Initialize(0, 3);
    app.StepFrames(1);
    const auto swipe = [&](engine::Vec2 by, double seconds) {
        Drag("Area", by, seconds);
        return pages->GetCurrentPage();
    };
    // A swipe to the left goes from page 0 to 1, one to the right goes back to 0, and the next
    // wraps round to 2. The three refused drags after that leave both the page and the text "LRR"
    // as they are.
    EXPECT_EQ(swipe({-300, 20}, 0.1), 1);
    EXPECT_EQ(swipe({300, 0}, 0.1), 0);
    EXPECT_EQ(swipe({300, 0}, 0.1), 2) << "the last comes before the first";
    EXPECT_EQ(swipe({300, 0}, 0.45), 2) << "too slow";
    // This is about 1286 a second against 667 in the drag before, so speed alone doesn't turn a
    // page.
    EXPECT_EQ(swipe({900, 0}, 0.7), 2) << "too long";
    EXPECT_EQ(swipe({10, 280}, 0.1), 2) << "that's scrolling";
    EXPECT_EQ(told, "LRR");
}
