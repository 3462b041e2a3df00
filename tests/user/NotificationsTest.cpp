/*
 * Runs the notification banners in a real scene and checks when they come, stack, wait, hide and
 * leave. Tests put notifications into the player's table, through TestNotifications or UpdateInfo,
 * and the table passes them on when SendNotification is called or display is switched on. While
 * display is off they are held back. InAppNotification then shows up to "most" banners as children
 * of its node, where Pops finds them. The expectations depend on elapsed time, so a changed Wait
 * can shift what a later step sees.
 */
#include "client/frame/UtilStore.h"
#include "client/models/FreePlace.h"
#include "client/user/InAppNotification.h"
#include "client/user/MissionViews.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "schema/files/SaveData.h"
#include "schema/master/Events.h"
#include "schema/master/Missions.h"
#include "schema/master/Shops.h"
#include "schema/master/System.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Player.h"
#include "tests/harness/AppTest.h"
#include "tests/user/UserTest.h"

using namespace k7n;
using engine::DateTime;
using engine::TimeSpan;

namespace {

/// An open mission list that counts how often it is built anew.
class StubMissionList final : public MVPLifetimeScopeBase, public IMissionListSceneView
{
    COMPONENT(StubMissionList)

public:
    int refreshed = 0;
    void RefreshMissionList() override { ++refreshed; }

protected:
    void Configure(Container& builder) override
    {
        // Registers this very component, so that refreshed counts the calls that arrive through
        // the interface.
        builder.RegisterInstance<StubMissionList, IMissionListSceneView>(this);
    }
};
REGISTER_COMPONENT(StubMissionList, MVPLifetimeScopeBase)

/// The banners on the screen, with a container of the player's data behind them.
class NotificationsTest : public AppTest
{
protected:
    NotificationsTest()
    {
        // The builder has to be set before Open, which creates the scene from it.
        app.Scenes().SetBuilder([](engine::Scene& scene) {
            engine::Node* canvas = scene.AddRoot("Canvas");
            canvas->AddComponent<engine::Canvas>();
            auto* background = canvas->AddChild("Background")->AddComponent<engine::Image>();
            background->GetNode().SetSize({1600, 900});
            background->SetSprite("backgrounds/night-city");
            engine::Instantiate("inAppNotifications", scene.AddRoot("Frame"));
            canvas->AddComponent<StubMissionList>();
        });
        Open("AnyScreen");
        // Instance() is used only after Open, because the component is created along with the
        // scene. A test that needs less room lowers this value itself.
        InAppNotification::Instance()->most = 3;
        RegisterUserWithStubs(root);
        // Empty tables, so that news appear only in a test that fills them.
        Fill<MstMaintenance>(Master().MstMaintenanceTable, {});
        Fill<MstEvent>(Master().MstEventTable, {});
        Fill<MstExchange>(Master().MstExchangeTable, {});
    }
    // Runs before the base class is torn down, so the player's data goes first.
    ~NotificationsTest() override { root.Destroy(); }

    ITable& Master() { return root.Resolve<ITable>(); }
    IUserData& User() { return root.Resolve<IUserData>(); }
    InAppNotificationTable& Banners() { return *User().InAppNotificationTable; }

    std::vector<engine::Node*> Pops()
    {
        std::vector<engine::Node*> pops;
        // Children that are inactive or already marked as destroyed may still be in the list and
        // don't count. The result follows the order of the children, not their height on the
        // screen.
        for (const auto& child : InAppNotification::Instance()->GetNode().Children())
            if (child->IsActive() && !child->IsDestroyed())
                pops.push_back(child.Get());
        return pops;
    }
    std::string TextOfPop(std::size_t index)
    {
        const auto pops = Pops();
        // An index past the end gives a text that fails the comparison instead of reading beyond
        // the list.
        return index < pops.size() ? pops[index]->FindDeep("Text")->Get<engine::Label>()->Text() : "none";
    }
    static DateTime In(double seconds)
    {
        return TimeManager::GetActualServerTime() + TimeSpan::FromSeconds(seconds);
    }

    engine::Container root;
};

} // namespace

TEST_F(NotificationsTest, BannersStackAndASwipeSendsThemAway)
{
    Banners().TestNotifications = {1, 2, 3};
    Banners().SendNotification();
    Wait(0.1);
    EXPECT_EQ(Pops().size(), 0u); // No screen has allowed them yet.
    Banners().SetShouldDisplayNotification(true);
    EXPECT_EQ(Pops().size(), 1u);
    // Banners come in one after another: the second within 0.25 seconds, the third within the next
    // 0.45.
    Wait(0.25);
    EXPECT_EQ(Pops().size(), 2u);
    Wait(0.45);
    ASSERT_EQ(Pops().size(), 3u);
    // Two steps of 140 lie between the first banner, which is the highest, and the third.
    EXPECT_EQ(Pops()[0]->AnchoredPosition().y - Pops()[2]->AnchoredPosition().y, 280);
    EXPECT_EQ(Pops()[0]->AnchoredPosition().x, -557);
    Screenshot("stacked");

    // A small slip isn't meant; a swipe is.
    Drag("NotificationPop", {-8, 0});
    EXPECT_EQ(Pops().size(), 3u);
    // One swipe on one banner sends all three away.
    Drag("NotificationPop", {-90, 0});
    Wait(0.3);
    EXPECT_EQ(Pops().size(), 0u);
    Wait(0.4);
    Banners().TestNotifications = {4, 5};
    Banners().SendNotification();
    EXPECT_EQ(Pops().size(), 1u);
    EXPECT_TRUE(TextOfPop(0).starts_with("第4の"));
    Wait(0.3);
    EXPECT_EQ(Pops().size(), 2u);

    // They leave by themselves, too.
    Wait(3.6);
    EXPECT_EQ(Pops().size(), 0u);
}

TEST_F(NotificationsTest, ManyMissionsAtOnceDontGoOnAndOn)
{
    // Seven different missions, with the first given twice. There is room for three banners, so
    // two missions get their own and the last banner sums up the other 5.
    Banners().TestNotifications = {1, 1, 2, 3, 4, 5, 6, 7};
    Banners().SetShouldDisplayNotification(true);
    Wait(0.5);
    ASSERT_EQ(Pops().size(), 3u);
    EXPECT_TRUE(TextOfPop(1).starts_with("第2の")); // The first one doesn't come twice.
    EXPECT_TRUE(TextOfPop(2).starts_with("ほか5件"));
    Wait(4.5);
    EXPECT_EQ(Pops().size(), 0u);
}

TEST_F(NotificationsTest, EachWaitsForRoom)
{
    InAppNotification::Instance()->most = 1;
    Banners().TestNotifications = {1, 2};
    Banners().SetShouldDisplayNotification(true);
    Wait(1);
    ASSERT_EQ(Pops().size(), 1u);
    EXPECT_TRUE(TextOfPop(0).starts_with("第1の"));
    // After 4 seconds in all the first has left, and the second has taken the only place.
    Wait(3);
    ASSERT_EQ(Pops().size(), 1u);
    EXPECT_TRUE(TextOfPop(0).starts_with("第2の"));
}

TEST_F(NotificationsTest, NoBannerComesOverAnotherOne)
{
    const auto tell = [this](int number) {
        Banners().TestNotifications = {number};
        Banners().SendNotification();
    };
    Banners().SetShouldDisplayNotification(true);
    tell(1);
    Wait(2.5);
    tell(2);
    // The second banner was told 1.5 seconds ago and is still there, in the lower place it was
    // given.
    Wait(1.5); // The first has left by itself.
    ASSERT_EQ(Pops().size(), 1u);
    tell(3);
    Wait(0.5);
    ASSERT_EQ(Pops().size(), 2u);
    // The third takes the free place above the second, so the newer banner is the higher one here.
    // Had places been dealt out by the number of banners, it would cover the second.
    EXPECT_EQ(Pops()[1]->AnchoredPosition().y - Pops()[0]->AnchoredPosition().y, 140);
}

TEST_F(NotificationsTest, SwitchedOffTheyWaitAndGoOnLater)
{
    Banners().SetShouldDisplayNotification(true);
    Banners().TestNotifications = {1, 2, 3};
    Banners().SendNotification();
    Wait(0.25);
    ASSERT_EQ(Pops().size(), 2u);
    // Takes away the two banners on the screen for good, while the third, which hasn't come in
    // yet, keeps waiting.
    Banners().SetShouldDisplayNotification(false);
    Wait(0.05);
    EXPECT_EQ(Pops().size(), 0u);
    Wait(2);
    Banners().SetShouldDisplayNotification(true);
    ASSERT_EQ(Pops().size(), 1u);
    EXPECT_TRUE(TextOfPop(0).starts_with("第3の"));
}

TEST_F(NotificationsTest, TheyAreHiddenInAQuietMomentAndReadAfterwards)
{
    InAppNotification::Instance()->most = 1;
    Banners().TestNotifications = {1, 2};
    Banners().SetShouldDisplayNotification(true);
    Wait(0.1); // The first one is just coming in.
    engine::Node* lesson = Find("Canvas")->AddChild("Lesson");
    lesson->AddComponent<QuietMoment>();
    // Longer than a banner stays by itself. That the first one is still there afterwards shows
    // that its time doesn't run out while it is hidden.
    Wait(5);
    // The parent's group hides the whole layer at once, so the banners stay active and Pops still
    // finds them.
    const auto& look = *InAppNotification::Instance()->GetNode().Parent()->Get<engine::CanvasGroup>();
    EXPECT_EQ(look.Alpha(), 0);
    EXPECT_FALSE(look.BlocksRaycasts());
    lesson->Destroy();
    Wait(1.5);
    ASSERT_EQ(Pops().size(), 1u);
    EXPECT_TRUE(TextOfPop(0).starts_with("第1の"));
    EXPECT_EQ(look.Alpha(), 1);
    // The first has had its time to be read by now, and the second follows as usual.
    Wait(2.5);
    ASSERT_EQ(Pops().size(), 1u);
    EXPECT_TRUE(TextOfPop(0).starts_with("第2の"));
}

TEST_F(NotificationsTest, TheyCrossNoWindowAndWaitWhereItLeavesNoRoom)
{
    engine::Node* window = engine::Instantiate("window", Find("Canvas"));
    const auto& look = *InAppNotification::Instance()->GetNode().Parent()->Get<engine::CanvasGroup>();
    InAppNotification::Instance()->most = 1;
    window->SetSize({1000, 690});
    Banners().TestNotifications = {1};
    Banners().SetShouldDisplayNotification(true);
    Wait(2);
    EXPECT_EQ(look.Alpha(), 1);
    const engine::Node& layer = *Find("Frame");
    // Both rectangles are brought into the coordinates of the same layer, as the window and the
    // banner have different parents. The banner's lower edge must lie above the window's upper
    // one.
    EXPECT_GT(RectIn(layer, *Pops().at(0)).y, RectIn(layer, *window).Top());

    // The larger window leaves too little room for a banner. The layer is hidden as in a quiet
    // moment, and the banner outlasts the 8 seconds.
    window->SetSize({1200, 800});
    Wait(8);
    EXPECT_EQ(look.Alpha(), 0);
    window->Destroy();
    Wait(1.2);
    ASSERT_EQ(Pops().size(), 1u);
    EXPECT_EQ(look.Alpha(), 1);
}

TEST_F(NotificationsTest, MissionsAreMergedAndToldWhenTheyAreComplete)
{
    Fill<MstMission>(Master().MstMissionTable,
                     {{.MissionId = MissionId{1}, .Description = "#回クリア（#回）"},
                      {.MissionId = MissionId{2},
                       .MissionDisplayTab = MissionDisplayTab::Beginner,
                       .BeginnerMissionDay = 3}});
    Fill<MstMissionSequence>(
        Master().MstMissionSequenceTable,
        {{.MissionId = MissionId{1}, .MissionSequenceNo = MissionSequenceNo{1}, .Border = 5},
         {.MissionId = MissionId{2}, .MissionSequenceNo = MissionSequenceNo{1}}});
    // Mission 3 is used below without a master record, and mission 2 belongs to day 3 of the
    // beginner missions.
    const auto progress = [](unsigned id, MissionStatus status) {
        return NormalMissionProgressNotification{.MissionId = MissionId{id},
                                                 .MissionSequenceNo = MissionSequenceNo{1},
                                                 .MissionProgress = 5,
                                                 .MissionStatus = status};
    };
    const InAppNotificationInfo info{
        .NormalMissionProgressNotifications = {progress(2, MissionStatus::Complete), // A day that isn't open.
                                               progress(3, MissionStatus::Complete), // Unknown.
                                               progress(1, MissionStatus::InProgress),
                                               progress(1, MissionStatus::Complete)},
        .ZembriPassMissionProgressNotifications = {ZembriPassMissionProgressNotification{
            .ZembriPassMissionId = ZembriPassMissionId{1}, .PremiumMissionStatus = MissionStatus::Complete}}};
    Banners().SetShouldDisplayNotification(true);
    auto& list = Get<StubMissionList>("Canvas");
    // Makes the stub the open screen, which is how the refresh reaches it.
    root.Resolve<StubSceneLoader>().openScreen = &list;
    Banners().UpdateInfo(&info);
    Banners().SendNotification();
    Banners().SendNotification();
    // The second sending finds nothing new and doesn't build the list again.
    EXPECT_EQ(list.refreshed, 1);
    Wait(0.5);
    ASSERT_EQ(Pops().size(), 1u);
    // Each # of the description is replaced by the border of the sequence, which is 5. Of all the
    // entries, only the completed mission 1 gets a banner.
    EXPECT_EQ(TextOfPop(0), "5回クリア（5回）");
    // Missions 1, 2 and 3 are all stored, whether or not they are announced, and the two entries
    // for mission 1 are merged into one.
    EXPECT_EQ(User().UserMissionTable->GetAllData().size(), 3u);
    EXPECT_EQ(User().UserZembriPassMissionTable->GetAllData().size(), 1u);
}

TEST_F(NotificationsTest, NewsComeOnceAnHourAhead)
{
    const auto maintenance = [](const char* function, double in) {
        return MstMaintenance{.MaintenanceFunction = function, .StartTime = In(in), .EndTime = In(in + 60)};
    };
    // The first starts in just under 30 minutes and is told with 29, as the minutes are rounded
    // down. The second has begun already, so it is no news.
    Fill<MstMaintenance>(Master().MstMaintenanceTable,
                         {maintenance("All", 1799.9), maintenance("Gacha", -10), maintenance("Work", 100)});
    // Still 10 seconds too far off for the hour, so it isn't told with the first news.
    Fill<MstEvent>(Master().MstEventTable,
                   {{.EventId = EventId{1}, .EventTitle = "星めぐり", .AggregateStartTime = In(3610)}});
    Fill<MstExchange>(Master().MstExchangeTable, {{.ExchangeId = ExchangeId{1},
                                                   .ExchangeCategoryCode = ExchangeCategoryCode::Event,
                                                   .EndTime = DateTime::FromDate(9999, 12, 31)}});
    Banners().SetShouldDisplayNotification(true);
    const auto respond = [this] {
        Banners().UpdateInfo(nullptr);
        Banners().SendNotification();
    };
    respond();
    // The same news arriving with a second response doesn't bring a second banner.
    respond();
    Wait(0.5);
    ASSERT_EQ(Pops().size(), 1u);
    EXPECT_EQ(TextOfPop(0), "text 100094: <val1> <val2> 29 {0}");
    Wait(8);
    EXPECT_EQ(Pops().size(), 0u);
    // About 11 seconds have passed, so the event has come within the hour. It is told with 60
    // minutes although no further response has arrived.
    Wait(2.5);
    ASSERT_EQ(Pops().size(), 1u);
    EXPECT_EQ(TextOfPop(0), "text 100109: 星めぐり 60 <val> {0}");
    Screenshot("news");

    // The same feature on another day is news again, and what has passed is forgotten.
    Wait(5);
    // A single frame of an hour, after which both the first maintenance and the event have
    // started.
    engine::Loop::Get().Frame(3600);
    Fill<MstMaintenance>(Master().MstMaintenanceTable, {maintenance("All", 600)});
    respond();
    Wait(0.5);
    EXPECT_EQ(Pops().size(), 1u);
    // Only the maintenance just told is left in the saved list; the entries whose time has passed
    // are gone.
    EXPECT_EQ(Util::LoadList<NewsNotification>("inappnotification_viewed").size(), 1u);

    // What had to wait tells the time that is left by then, and what is over stays untold.
    Banners().SetShouldDisplayNotification(false);
    // Display stays off for the next 600 seconds. By then the first has started and is dropped,
    // while the second has about 630 seconds left and is told with 10 minutes instead of 20.
    Fill<MstMaintenance>(Master().MstMaintenanceTable, {maintenance("Gacha", 300), maintenance("All", 1230)});
    respond();
    engine::Loop::Get().Frame(600);
    Banners().SetShouldDisplayNotification(true);
    Wait(0.5);
    ASSERT_EQ(Pops().size(), 1u);
    EXPECT_EQ(TextOfPop(0), "text 100094: <val1> <val2> 10 {0}");
}
