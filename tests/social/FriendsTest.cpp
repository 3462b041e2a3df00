/*
 * Checks the sorting and filtering of friends as plain functions, and the friend screens by
 * playing through them against the sandbox. The screen tests come in through other scenes, tap and
 * type as a player would, and compare what is shown with the FriendStatus kept in the user data.
 * Faults set on the sandbox make a request fail first, to show that the same step works
 * afterwards. Players are looked up by name, so the tests rely on the names in the fixture's data.
 */
#include "client/frame/packs/Social.h"
#include "game/friends/FriendScene.h"
#include "game/friends/FriendWindows.h"
#include "tests/social/SocialFixture.h"

using namespace k7n;
using Friend::FriendOpenType;
using Friend::FriendPopUpType;
using Friend::FriendState;
using Friend::SortType;

namespace {

// loginDay is a day of February 2026 and firstDay a day of January 2026, so the two dates of one
// friend can't be mixed up.
Friend::Info Somebody(const char* no, std::uint32_t rank, int loginDay, int firstDay,
                      FriendStatus status = FriendStatus::Guest)
{
    return FriendInfo{.FriendNo = no,
                      .Rank = rank,
                      .InaugurationDate = engine::DateTime::FromDate(2026, 1, firstDay),
                      .LastLoginTime = engine::DateTime::FromDate(2026, 2, loginDay),
                      .FriendStatus = status};
}
// Joins the numbers in list order, so one short string shows order, gaps and repeats at once. With
// one-digit numbers each character is one friend.
std::string Numbers(const std::vector<Friend::Info>& friends)
{
    std::string numbers;
    for (const auto& info : friends)
        numbers += info->FriendNo;
    return numbers;
}

class FriendsTest : public SocialTest
{
protected:
    void Enter(Friend::FriendSceneDataPack pack = {})
    {
        // The item list is opened first, so that the friend scene has a screen beneath it to go
        // back to.
        Openings().OpenItemMenuScene();
        WaitForScene("ItemListScene");
        Openings().OpenFriendListScene(std::move(pack));
        WaitForScene("FriendScene", 20);
        Wait(1);
    }
    engine::Shared<FriendInfo> Find(std::string_view name)
    {
        // Searched anew on every call, so a caller sees the entry as the user data holds it now,
        // after a follow or a removal.
        for (const auto& info : Service<IUserData>().FriendInfos) {
            if (info->UserName == engine::Text(name))
                return info;
        }
        return nullptr;
    }
    // The name must belong to a known player: Find returns null for others, and the result is
    // dereferenced here.
    FriendStatus StatusOf(std::string_view name) { return Find(name)->FriendStatus; }
};

} // namespace

TEST(Friends, AreListedInThreeOrders)
{
    std::vector<Friend::Info> friends{Somebody("1", 5, 3, 9), Somebody("2", 9, 3, 2), Somebody("3", 5, 8, 2)};
    // Friends that compare equal keep their input order in both directions. By Login, 1 and 2
    // share day 3, so they stay "12" whether 3 with its day 8 comes before or after them. Register
    // runs the other way round from the rest: with false the earliest day leads, so 2 and 3 of day
    // 2 come before 1 of day 9.
    const std::tuple<SortType, bool, const char*> orders[] = {
        {SortType::Login, false, "312"},    {SortType::Login, true, "123"},
        {SortType::Rank, false, "213"},     {SortType::Rank, true, "132"},
        {SortType::Register, false, "231"}, {SortType::Register, true, "123"}};
    for (const auto& [type, isAscending, wanted] : orders) {
        auto sorted = friends;
        Friend::SortFriends(sorted, type, isAscending);
        EXPECT_EQ(Numbers(sorted), wanted) << static_cast<int>(type) << isAscending;
    }
}

TEST(Friends, AreOfferedOnceAfterAPuzzle)
{
    // The second "1" goes as a duplicate and "2" because the player follows it already. "3" stays,
    // since a Follower is somebody the player doesn't follow yet.
    EXPECT_EQ(Numbers(Friend::WithoutFollowed(
                  {Somebody("1", 1, 1, 1), Somebody("2", 1, 1, 1, FriendStatus::Follow),
                   Somebody("1", 1, 1, 1), Somebody("3", 1, 1, 1, FriendStatus::Follower)})),
              "13");
}

TEST_F(FriendsTest, AreFollowedFromTheList)
{
    Enter({.state = FriendState::Follower});
    Screenshot("Followers");
    EXPECT_EQ(TextOf("FriendCountText"), "2");
    EXPECT_FALSE(IsVisible("ReFriendButton"));
    EXPECT_TRUE(IsVisible("Company")) << "two rows leave room";
    Tap("FollowTab");
    Wait(1);
    Screenshot("Nobody");
    Tap("RecommendedTab");
    Wait(1);
    Screenshot("Recommended");
    EXPECT_FALSE(IsVisible("Company")) << "nobody stands behind rows";
    EXPECT_EQ(TextOf("FriendCountText"), "0") << "how many the player follows";

    // The fault hits the first follow only, so the second tap on the same button goes through.
    sandbox.Fail("api/FriendFollow", {.status = ErrorStatusCode::FriendFollowLimitExceeded});
    Tap("FriendScene/FollowBtn");
    CloseMessage();
    Wait(1);
    Tap("FriendScene/FollowBtn"); // Nothing is locked.
    WaitFor("BtnSS");
    Wait(0.5);
    Tap("BtnSS");
    Wait(0.5);
    EXPECT_EQ(StatusOf("映写機A"), FriendStatus::Follow);
    EXPECT_EQ(TextOf("FriendCountText"), "1");
    EXPECT_TRUE(IsVisible("FriendScene/FollowedObj")) << "the row stays where it is";

    sandbox.Fail("api/GameInfo", {.status = ErrorStatusCode::LoopMax});
    Tap("ReFriendButton");
    CloseMessage();
    Wait(1);
    Tap("ReFriendButton");
    Wait(1);
    // The button rests after a refresh: it is still disabled one second after the tap and usable
    // again five seconds later.
    EXPECT_FALSE(Get<MainButton>("ReFriendButton").IsEnabled());
    Wait(5);
    EXPECT_TRUE(Get<MainButton>("ReFriendButton").IsEnabled());

    Tap("SortFilterBtn");
    WaitForScene("FriendSortScene", 20);
    Wait(0.5);
    Screenshot("Sort");
    Tap("FriendSortScene/Rank");
    Tap("OkButton");
    WaitForScene("FriendScene", 20);
    Wait(0.5);
    EXPECT_EQ(TextOf("FriendScene/UserName"), "銀河ステーション");
    // The refreshes above have asked for api/GameInfo too. Without clearing the record here, the
    // count of 0 after the profile would fail.
    sandbox.ForgetRequests();
    Tap("FriendScene/ProfileBtn");
    WaitForScene("ProfileScene", 20);
    Wait(1);
    Screenshot("Profile");
    Tap("FollowButton");
    WaitFor("BtnSS");
    Wait(0.5);
    Tap("BtnSS");
    Wait(0.5);
    EXPECT_TRUE(IsVisible("UnfollowButton"));
    Tap("PreviewBackButton");
    WaitForScene("FriendScene", 20);
    EXPECT_EQ(sandbox.CountRequests("api/GameInfo"), 0) << "the list is as it was";
    EXPECT_EQ(TextOf("SortText"), "ランク順");
    Wait(1);
    Tap("FriendScene/BackButton");
    WaitUntilGone("FriendScene");
}

TEST_F(FriendsTest, AreFoundByTheirNumbers)
{
    Enter();
    EXPECT_TRUE(IsVisible("NoFriendText"));
    // Stops before submitting, because the player's own number leaves SubmitButton disabled and
    // the callers differ in what they expect next.
    const auto search = [this](const std::string& number) {
        Tap("IdSearchButton");
        WaitForScene("FriendIdSearchScene", 20);
        Wait(0.5);
        Tap("IdField");
        Type(number);
    };
    search(Profile().FriendNo);
    EXPECT_TRUE(IsVisible("SelfIdWarningText"));
    EXPECT_FALSE(Get<MainButton>("SubmitButton").IsEnabled());
    // The window is still open with the player's own number in it, so the text is selected for the
    // new number to replace it.
    Press("Ctrl+A");
    Type("0000000000");
    Screenshot("Search");
    Tap("SubmitButton");
    WaitFor("BtnSS");
    Wait(0.5);
    Screenshot("NotFound");
    Tap("BtnSS");
    Wait(0.5);

    // This number belongs to somebody who exists, so the message comes from the fault alone; the
    // same player is found in the search after it.
    sandbox.Fail("api/FriendSearch", {.status = ErrorStatusCode::FriendSelfSearch});
    search(Find("つきみ")->FriendNo);
    Tap("SubmitButton");
    WaitFor("BtnSS");
    Wait(0.5);
    Tap("BtnSS");
    Wait(0.5);
    // The same number in the form that Wide gives it has to lead to the same player.
    search(Wide(Find("つきみ")->FriendNo));
    Tap("SubmitButton");
    WaitForScene("FriendPopupScene", 20);
    Wait(1);
    Screenshot("Found");
    Tap("FriendPopupScene/ProfileBtn");
    WaitForScene("ProfileScene", 20);
    Wait(1);
    Tap("PreviewBackButton");
    WaitForScene("FriendPopupScene", 20);
    Wait(1);
    Tap("RightButton");
    WaitFor("BtnSS");
    Wait(0.5);
    Tap("BtnSS");
    WaitForScene("FriendScene", 20);
    Wait(1);
    EXPECT_EQ(StatusOf("つきみ"), FriendStatus::Follow);
    EXPECT_EQ(TextOf("FriendScene/UserName"), "つきみ") << "the list has learnt of it";
}

TEST_F(FriendsTest, ShowWhoElseIsThere)
{
    int closed = 0;
    // Opens the window with a callback that counts in closed, which tells whether the caller was
    // let go on. The counter is captured by reference and so has to outlive the window.
    const auto ask = [&](FriendPopUpType type, std::vector<Friend::Info> friends, FriendOpenType from) {
        Openings().OpenFriendPopupScene(type, {friends.begin(), friends.end()}, Lasting([&] { ++closed; }),
                                        from);
        WaitForScene("FriendPopupScene", 20);
        Wait(1);
    };
    Openings().OpenFriendProfileScene(Find("ことり"));
    WaitForScene("ProfileScene", 20);
    Wait(1);
    Tap("FollowerUnfollowButton");
    WaitForScene("FriendPopupScene", 20);
    Wait(1);
    Screenshot("Remove");
    EXPECT_FALSE(IsVisible("FriendPopupScene/ProfileBtn")) << "the player has come from there";
    Tap("RightButton");
    WaitFor("BtnSS");
    Wait(0.5);
    Screenshot("Removed");
    Tap("BtnSS");
    WaitForScene("ProfileScene", 20);
    Wait(0.5);
    EXPECT_EQ(StatusOf("ことり"), FriendStatus::Guest);
    EXPECT_TRUE(IsVisible("FollowerAlreadyUnfollowObject"));
    EXPECT_TRUE(IsVisible("FollowButton"));
    Screenshot("Gone");

    // One player is named twice, as may happen when players are gathered from a puzzle.
    ask(FriendPopUpType::FollowConfirmation, {Find("はるさめ"), Find("つきみ"), Find("はるさめ")},
        FriendOpenType::Puzzle);
    Screenshot("Several");
    // Index 1 is the second row, つきみ, whose new status the last part of this test depends on.
    Tap("Several/FollowBtn[1]");
    WaitFor("BtnSS");
    Wait(0.5);
    Tap("BtnSS");
    Wait(0.5);
    // Following one of several leaves the window open, so the callback must not have run yet.
    EXPECT_EQ(closed, 0);
    Tap("LeftButton");
    WaitForScene("ProfileScene", 20);
    Wait(0.5);
    EXPECT_EQ(closed, 1) << "a puzzle goes on in any case";

    // つきみ is followed by now, so both entries drop out and no choice is left to offer. The
    // callback has to run without a tap, or whoever waits behind the window would be stuck; it
    // takes closed from 1 to 2.
    const auto followed = Find("つきみ");
    Openings().OpenFriendPopupScene(FriendPopUpType::FollowConfirmation, {followed, followed},
                                    Lasting([&] { ++closed; }), FriendOpenType::Puzzle);
    WaitUntil("the way on when nobody is left", [&] { return closed == 2; });
}
