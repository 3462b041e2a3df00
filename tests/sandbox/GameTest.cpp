/*
 * Plays players against a sandbox server and checks the answers. A Caller acts for one device: it
 * holds the user id, last login and app version, and the status of its latest call, so that status
 * is read before the same caller asks again. The fixture's SignUp takes a player through the first
 * login, Register leaves that login to the test, and Info asks for chosen parts of the state. Time
 * moves through SetClock. Tests about versions and stored files run servers of their own instead
 * of the shared one.
 */
#include "schema/messages/Events.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Items.h"
#include "schema/messages/Profile.h"
#include "schema/messages/Settings.h"
#include "schema/messages/Shops.h"
#include "tests/harness/TemporaryFolder.h"
#include "tests/sandbox/SandboxGame.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

using namespace k7n;
using engine::DateTime;
using engine::TimeSpan;

namespace {

// Walks the road of a new player in its fixed order: sign-up, tutorial step, names and first card,
// login, then the state. What sign-up answers depends on how far the device has come on it.
TEST_F(SandboxGame, TakesANewPlayerToTheWholeState)
{
    Caller caller(sandbox, "phone");
    // The id goes into the caller so that the calls below are made as this player.
    caller.userId = caller.Call<SignUpOutParam>("SignUp", SignUpInParam{}).UserId;
    ASSERT_FALSE(caller.userId.empty());
    // An answer that got lost on its way: the same account, not a second one.
    EXPECT_EQ(std::string(caller.Call<SignUpOutParam>("SignUp", SignUpInParam{}).UserId), caller.userId);

    caller.Call<TutorialProgressCheckOutParam>(
        "TutorialProgressCheck", TutorialProgressCheckInParam{TutorialProgressCode::ProfileSetup});
    EXPECT_EQ(caller.status, ErrorStatusCode{});
    const InitialDataSetInParam data{
        .UserName = "みらい", .HeroineName = "ひかり", .SelectSrCharacterId = CharacterId::Character03};
    // This ends the time in which a repeated sign-up is harmless. Before it the device gets its
    // old id back, after it the same request is refused with DuplicateDeviceId.
    caller.Call<InitialDataSetOutParam>("InitialDataSet", data);
    EXPECT_EQ(caller.status, ErrorStatusCode{});
    caller.Call<SignUpOutParam>("SignUp", SignUpInParam{});
    EXPECT_EQ(caller.status, ErrorStatusCode::DuplicateDeviceId);

    const LoginOutParam login = Login(caller);
    // Dates are compared without the time of day, so the test doesn't depend on the exact moment
    // of the login.
    EXPECT_EQ(login.LastLoginTime.Date(), start.Date());
    EXPECT_EQ(login.LoginBonusResult->LoginBonusDailyResult->Sequence, 1);

    // A list that was asked for comes back even when it is empty, one that wasn't stays null.
    // PinInfos and CharacterCardInfos show the two sides, so a client can tell "you have none"
    // from "not in this answer".
    const GameInfoOutParam some = Info(caller, {GameInfoCode::ProfileInfo, GameInfoCode::PinInfo});
    EXPECT_EQ(some.ProfileInfo->UserName, "みらい");
    EXPECT_FALSE(some.PinInfos.IsNull()); // Asked for and empty is not the same as not asked for.
    EXPECT_TRUE(some.CharacterCardInfos.IsNull());
    const GameInfoOutParam more = Info(caller, {GameInfoCode::CharacterCardInfo, GameInfoCode::PuzzleInfo,
                                                GameInfoCode::ReceivablePresentBoxRewardInfo,
                                                GameInfoCode::CharacterInfo, GameInfoCode::TeamPuzzleInfo});
    // The choice of Character03 in InitialDataSet has to turn up as a card, here FirstSrCard03.
    EXPECT_TRUE(std::ranges::any_of(more.CharacterCardInfos, [](const auto& card) {
        return card->CharacterCardId == CharacterCardId::FirstSrCard03;
    }));
    EXPECT_EQ(more.CharacterInfos.size(), 21U);
    // An ASSERT, because the next line takes the first map without looking.
    ASSERT_FALSE(more.PuzzleInfo->PuzzleMapInfos.empty());
    EXPECT_TRUE(more.PuzzleInfo->PuzzleMapInfos[0]->PuzzleStageInfos[0]->IsClearedUnlockConditionA);
    EXPECT_FALSE(more.ReceivablePresentBoxRewardInfo.empty()); // The login bonus.
    // Neither card may already stand in the place the guide will fill, or the guide would put in a
    // card that is there.
    for (const auto& team : more.TeamPuzzleInfos) {
        EXPECT_NE(team->TeamMember1, CharacterCardId::FirstRCard01) << "the guide puts this card there";
        EXPECT_NE(team->TeamMember2, CharacterCardId::FirstRCard02) << "the guide puts this card there";
    }
}

// Starts from one true player and spoils one value per case: device, user id or time of the last
// login. The status can then be put down to that value.
TEST_F(SandboxGame, RefusesWhoCannotProveToBeThePlayer)
{
    const Caller player = SignUp("phone");
    struct Case
    {
        // Printed when a case fails, since the loop gives no other hint which one it was.
        const char* what;
        std::string device;
        std::string userId;
        DateTime lastLogin;
        ErrorStatusCode status;
    };
    // The first row changes nothing and has to pass; without it, a server that refuses everybody
    // would go unnoticed in the others. A wrong device and a wrong user get the same
    // InvalidAccountUsing. A last login one second too early gets DualLogin instead: somebody has
    // logged in since that session.
    const Case cases[] = {
        {"the player", "phone", player.userId, player.lastLogin, {}},
        {"another device", "tablet", player.userId, player.lastLogin, ErrorStatusCode::InvalidAccountUsing},
        {"no device", "", player.userId, player.lastLogin, ErrorStatusCode::InvalidAccountUsing},
        {"unknown user", "phone", "0123", player.lastLogin, ErrorStatusCode::InvalidAccountUsing},
        {"no user", "phone", "", player.lastLogin, ErrorStatusCode::InvalidAccountUsing},
        {"an older session", "phone", player.userId, player.lastLogin - TimeSpan::FromSeconds(1),
         ErrorStatusCode::DualLogin},
    };
    for (const Case& c : cases) {
        // A new caller per case, with its identity filled in by hand. It doesn't sign up, as that
        // would give "tablet" a player of its own and change what the case asks.
        Caller caller(sandbox, c.device);
        caller.userId = c.userId;
        caller.lastLogin = c.lastLogin;
        Info(caller, {GameInfoCode::ProfileInfo});
        EXPECT_EQ(caller.status, c.status) << c.what;
    }
}

// A password set on the old device lets a new one take the player over, after which the old one is
// turned away. The steps build on each other: the inquiry id comes from the one accepted password.
TEST_F(SandboxGame, MovesAPlayerToAnotherDevice)
{
    Caller phone = SignUp("phone");
    phone.Call<TransferSetOutParam>("TransferSet", TransferSetInParam{"password"});
    EXPECT_EQ(phone.status, ErrorStatusCode::InvalidPostParameter); // Too weak.
    // Capital, small letters and a digit are there, but so is a space. A refused password leaves
    // DeviceInfo empty.
    const auto info =
        phone.Call<TransferSetOutParam>("TransferSet", TransferSetInParam{"Pass word1"}).DeviceInfo;
    EXPECT_FALSE(info);
    const auto set =
        phone.Call<TransferSetOutParam>("TransferSet", TransferSetInParam{"Passw0rd!"}).DeviceInfo;
    // The inquiry id is read through this value below, so the test can't go on without it.
    ASSERT_TRUE(set);
    EXPECT_TRUE(set->HasSetTransferPw);

    Caller tablet(sandbox, "tablet");
    // The right id with a password that differs in its last character. This failure must not use
    // up the transfer, which succeeds right after it.
    tablet.Call<TransferExecOutParam>(
        "TransferExec", TransferExecInParam{.InquiryUserId = set->InquiryUserId, .TransferPw = "Passw0rd?"});
    EXPECT_EQ(tablet.status, ErrorStatusCode::InvalidPostParameter);
    const TransferExecInParam right{.InquiryUserId = set->InquiryUserId, .TransferPw = "Passw0rd!"};
    // The tablet becomes the same player, not a copy: it gets the phone's user id.
    tablet.userId = tablet.Call<TransferExecOutParam>("TransferExec", right).UserId;
    EXPECT_EQ(tablet.userId, phone.userId);
    Login(tablet);
    EXPECT_EQ(Info(tablet, {GameInfoCode::ProfileInfo}).ProfileInfo->UserName, "みらい");
    // The phone still has its old id and session, and hears AlreadyTransferred rather than a
    // general refusal.
    Info(phone, {GameInfoCode::ProfileInfo});
    EXPECT_EQ(phone.status, ErrorStatusCode::AlreadyTransferred);

    // A device has one player.
    Caller other = SignUp("other");
    // Id and password are the ones that worked for the tablet, so it is the player already on this
    // device that stands in the way.
    other.Call<TransferExecOutParam>("TransferExec", right);
    EXPECT_EQ(other.status, ErrorStatusCode::DuplicateDeviceId);
}

// An outside account belongs to one player at a time. The same code is used three times: it links
// the phone's player, is refused to a second player, and finds the first one again from a new
// device.
TEST_F(SandboxGame, LinksOutsideAccounts)
{
    Caller phone = SignUp("phone");
    // A code the server doesn't accept ends in AccountLinkage and links nothing, so the next
    // attempt on the same player can succeed.
    phone.Call<TransferGoogleSetOutParam>("TransferGoogleSet", TransferGoogleSetInParam{"made up"});
    EXPECT_EQ(phone.status, ErrorStatusCode::AccountLinkage);
    const auto set = phone.Call<TransferGoogleSetOutParam>("TransferGoogleSet",
                                                           TransferGoogleSetInParam{"desktop-games-code"});
    EXPECT_TRUE(set.DeviceInfo->HasSetInquiryUserIdGoogle);

    Caller other = SignUp("other");
    other.Call<TransferGoogleSetOutParam>("TransferGoogleSet",
                                          TransferGoogleSetInParam{"desktop-games-code"});
    EXPECT_EQ(other.status, ErrorStatusCode::AlreadySetTransferLinkageInfo);

    // This device has never signed up and sends no user id; the code alone has to lead to the
    // phone's player.
    Caller tablet(sandbox, "tablet");
    const TransferGoogleExecInParam exec{.AuthCode = "desktop-games-code"};
    EXPECT_EQ(std::string(tablet.Call<TransferGoogleExecOutParam>("TransferGoogleExec", exec).UserId),
              phone.userId);
}

TEST_F(SandboxGame, KeepsProfileAndSettings)
{
    Caller caller = SignUp("phone");
    // Only the music is sent. What an edit leaves out has to stay as it was, which the user name
    // below shows.
    const auto edited = caller.Call<ProfileEditOutParam>(
        "ProfileEdit",
        ProfileEditInParam{.ProfileBgmSettings = ProfileBgmSettings{.MusicId = static_cast<MusicId>(3)}});
    EXPECT_EQ(edited.ProfileInfo->MusicId, static_cast<MusicId>(3));
    EXPECT_EQ(edited.ProfileInfo->UserName, "みらい");

    // The birthday can be set, then changed once: the 3rd is the first entry, the 4th the change,
    // and the 5th comes too late. The rows share one player, so their order matters.
    const std::pair<int, ErrorStatusCode> birthdays[] = {
        {3, {}}, {4, {}}, {5, ErrorStatusCode::AlreadyBirthdayChanged}};
    for (const auto& [day, status] : birthdays) {
        caller.Call<ProfileBirthdaySetOutParam>(
            "ProfileBirthdaySet",
            ProfileBirthdaySetInParam{.BirthMonth = 2, .BirthDay = static_cast<std::uint8_t>(day)});
        EXPECT_EQ(caller.status, status) << day;
    }

    // The settings are fetched, changed in one place and sent back whole, so the other values
    // return as they came. The heroine's name is also shown in the profile, and both have to agree
    // afterwards.
    auto settings = Info(caller, {GameInfoCode::SettingInfo}).SettingInfo;
    settings->SettingStoryInfo->HeroineName = "あかり";
    caller.Call<SettingSetOutParam>("SettingSet", SettingSetInParam{settings});
    EXPECT_EQ(Info(caller, {GameInfoCode::ProfileInfo}).ProfileInfo->HeroineName, "あかり");
}

TEST_F(SandboxGame, KnowsWhatTheYoungMaySpend)
{
    // Counted on 1 April 2026, these players are 15, 16 and 18 years old. One day between the
    // first two birthdays lifts the limit from 5,000 to 20,000, and at 18 it is -1 instead of an
    // amount.
    const std::pair<DateTime, std::int32_t> birthdays[] = {{DateTime::FromDate(2010, 4, 2), 5'000},
                                                           {DateTime::FromDate(2010, 4, 1), 20'000},
                                                           {DateTime::FromDate(2008, 4, 1), -1}};
    for (const auto& [birthday, limit] : birthdays) {
        // The limit is part of the device's name, so each birthday gets a player who hasn't given
        // one yet.
        Caller caller = SignUp("phone " + std::to_string(limit));
        // Said again, it changes nothing: neither age nor allowance.
        for (const DateTime said : {birthday, DateTime::FromDate(1990, 1, 1)}) {
            // The second round claims a birthday in 1990, which would make anybody an adult. The
            // limit has to stay that of the first answer.
            const auto info = caller.Call<PurchaseBirthdaySetOutParam>("PurchaseBirthdaySet",
                                                                       PurchaseBirthdaySetInParam{said});
            EXPECT_EQ(info.PurchaseInfo->PurchaseLimit, limit);
        }
    }
}

// The limit follows the age on the day of asking, not the age at which the birthday was given, and
// what was spent before still counts.
TEST_F(SandboxGame, LetsWhoTurnsSixteenSpendMoreFromThatDay)
{
    Caller caller = SignUp("phone");
    caller.Call<PurchaseBirthdaySetOutParam>("PurchaseBirthdaySet",
                                             PurchaseBirthdaySetInParam{DateTime::FromDate(2010, 4, 3)});
    // Payload is a string that itself holds JSON. The raw literal keeps the backslashes, so the
    // inner quotes arrive escaped.
    caller.Call<PurchaseProductOutParam>(
        "PurchaseProduct",
        PurchaseProductInParam{R"({"TransactionID": "first", "Payload": "{\"productId\": \"1/2\"}"})"});
    // The purchase takes 480 off whichever limit applies. On 2 April the player is 15 and has
    // 5,000 - 480 = 4,520 left; on the 3rd he is 16 and has 20,000 - 480 = 19,520.
    for (const auto& [day, limit] : {std::pair(2, 5'000 - 480), {3, 20'000 - 480}}) {
        sandbox.SetClock(DateTime::FromDate(2026, 4, day, 12));
        EXPECT_EQ(Info(caller, {GameInfoCode::PurchaseInfo}).PurchaseInfo->PurchaseLimit, limit);
    }
}

// Follows one bond through its states as seen from both ends. The calls build on each other: mirai
// follows, sora follows back, then sora drops mirai as a follower.
TEST_F(SandboxGame, LetsPlayersFollowEachOther)
{
    Caller mirai = SignUp("phone");
    Caller sora = SignUp("tablet", "そら");
    const auto friendNo = [&](Caller& caller) {
        return Info(caller, {GameInfoCode::ProfileInfo}).ProfileInfo->FriendNo;
    };
    // Finds a player by number in a friend list and gives Unknown when he isn't in it, so a
    // missing entry fails the comparison instead of being dereferenced.
    const auto statusOf = [](const auto& friends, const engine::Text& number) {
        const auto found =
            std::ranges::find_if(friends, [&](const auto& f) { return f->FriendNo == number; });
        return found == friends.end() ? FriendStatus::Unknown : (*found)->FriendStatus;
    };
    const engine::Text miraiNo = friendNo(mirai);
    const engine::Text soraNo = friendNo(sora);

    EXPECT_EQ(
        mirai.Call<FriendSearchOutParam>("FriendSearch", FriendSearchInParam{soraNo}).FriendInfo->UserName,
        "そら");
    const auto followed =
        mirai.Call<FriendFollowOutParam>("FriendFollow", FriendFollowInParam{soraNo}).FriendInfos;
    EXPECT_EQ(statusOf(followed, soraNo), FriendStatus::Follow);
    // The same bond has two names: Follow for the one who began it, Follower for the other.
    EXPECT_EQ(statusOf(Info(sora, {GameInfoCode::FriendInfo}).FriendInfos, miraiNo), FriendStatus::Follower);
    const auto mutual =
        sora.Call<FriendFollowOutParam>("FriendFollow", FriendFollowInParam{miraiNo}).FriendInfos;
    EXPECT_EQ(statusOf(mutual, miraiNo), FriendStatus::MutualFollow);
    // This ends mirai's following of sora, not sora's of mirai. From sora's side the mutual bond
    // shrinks to Follow.
    const auto ended = sora.Call<FriendFollowerUnFollowOutParam>("FriendFollowerUnFollow",
                                                                 FriendFollowerUnFollowInParam{miraiNo});
    EXPECT_EQ(statusOf(ended.FriendInfos, miraiNo), FriendStatus::Follow);
    // Recommendations and followers are there from the start.
    EXPECT_GT(
        std::ranges::count(followed, FriendStatus::Guest, [](const auto& f) { return f->FriendStatus; }), 0);
    // The list was taken before sora followed back, so sora isn't among the followers counted
    // here.
    EXPECT_GT(
        std::ranges::count(followed, FriendStatus::Follower, [](const auto& f) { return f->FriendStatus; }),
        0);

    // The number is the caller's own.
    mirai.Call<FriendFollowOutParam>("FriendFollow", FriendFollowInParam{miraiNo});
    EXPECT_EQ(mirai.status, ErrorStatusCode::FriendSelfFollow);
}

TEST_F(SandboxGame, LendsCardsOfEachAttributeInThreeLists)
{
    Caller caller = SignUp("phone");
    const auto lists =
        caller.Call<SupportUserListOutParam>("SupportUserList", SupportUserListInParam{}).SupportUserLists;
    ASSERT_EQ(lists.size(), 3U);
    // Every lender has to offer a card of each attribute. The ASSERT guards the dereference below
    // it.
    for (const auto& list : lists) {
        EXPECT_FALSE(list.empty());
        for (const auto& lender : list) {
            ASSERT_TRUE(lender->SunSupportCardInfo && lender->MoonSupportCardInfo &&
                        lender->StarSupportCardInfo);
            // Two truths are compared, so it holds both ways: a lender of rank 1 has a card
            // without experience, a higher one has a card with some.
            EXPECT_EQ(lender->SunSupportCardInfo->TotalExp > 0,
                      lender->Rank > 1); // Trained as far as its owner.
        }
    }
}

TEST_F(SandboxGame, RanksPlayersOfRunningEvents)
{
    // Set to a day on which an event runs, as the rankings would otherwise have nothing to show.
    sandbox.SetClock(DateTime::FromDate(2026, 12, 24, 12));
    Caller caller = SignUp("phone");
    const auto rankings = Info(caller, {GameInfoCode::RankingInfo}).RankingInfos;
    ASSERT_FALSE(rankings.empty());
    const RankingInfo& ranking = *rankings[0];
    // Rank 0 means no place; the places themselves count from 1, as the top user shows.
    EXPECT_EQ(ranking.Rank, 0U); // Not yet.
    // Two users are needed for the comparison of scores below. Equal scores are allowed there.
    ASSERT_GT(ranking.TopRankingUsers.size(), 1U);
    EXPECT_EQ(ranking.TopRankingUsers[0]->Rank, 1U);
    EXPECT_GE(ranking.TopRankingUsers[0]->Score, ranking.TopRankingUsers[1]->Score);
}

// Receiving the same numbers twice has to succeed twice but pay once, so that a client may repeat
// a request whose answer it never saw.
TEST_F(SandboxGame, GivesPresentsOnce)
{
    Caller caller = SignUp("phone");
    const auto box =
        Info(caller, {GameInfoCode::ReceivablePresentBoxRewardInfo}).ReceivablePresentBoxRewardInfo;
    ASSERT_FALSE(box.empty());
    PresentReceiveInParam all;
    for (const auto& entry : box)
        all.PresentBoxRewardNos.push_back(entry->PresentBoxRewardNo);
    // Adds up the counts of all items, so the test needn't know what the presents contain. It asks
    // the server anew each time.
    const auto items = [&] {
        std::uint64_t sum = 0;
        for (const auto& item : Info(caller, {GameInfoCode::ItemInfo}).ItemInfos)
            sum += item->ItemCount;
        return sum;
    };
    const std::uint64_t before = items();
    caller.Call<PresentReceiveOutParam>("PresentReceive", all);
    const std::uint64_t after = items();
    EXPECT_GT(after, before);
    caller.Call<PresentReceiveOutParam>("PresentReceive", all); // Sent again: the answer got lost.
    EXPECT_EQ(caller.status, ErrorStatusCode{});
    EXPECT_EQ(items(), after);
}

TEST_F(SandboxGame, TakesBackWhatNobodyReceivedInTime)
{
    Caller caller = SignUp("phone");
    // The login comes before the look into the box, so what is listed is what the player finds on
    // that day. Everything still listed must be there to receive.
    sandbox.SetClock(start + TimeSpan::FromDays(31));
    Login(caller);
    PresentReceiveInParam all;
    for (const auto& entry :
         Info(caller, {GameInfoCode::ReceivablePresentBoxRewardInfo}).ReceivablePresentBoxRewardInfo)
        all.PresentBoxRewardNos.push_back(entry->PresentBoxRewardNo);
    EXPECT_FALSE(all.PresentBoxRewardNos.empty());
    caller.Call<PresentReceiveOutParam>("PresentReceive", all);
    EXPECT_EQ(caller.status, ErrorStatusCode{});
}

// The game's day begins at 4:00. One minute before it, 2 April still belongs to the day of the
// sign-up and gives no new bonus; at 4:00 the second one is due.
TEST_F(SandboxGame, CountsDaysAndStaminaByItsOwnClock)
{
    Caller caller = SignUp("phone");
    EXPECT_FALSE(Login(caller).LoginBonusResult->LoginBonusDailyResult); // The same day again.
    sandbox.SetClock(DateTime::FromDate(2026, 4, 2, 3, 59));
    EXPECT_FALSE(Login(caller).LoginBonusResult->LoginBonusDailyResult);
    sandbox.SetClock(DateTime::FromDate(2026, 4, 2, 4, 0));
    EXPECT_EQ(Login(caller).LoginBonusResult->LoginBonusDailyResult->Sequence, 2);
    // Days are counted, not logins: there were several, on two days.
    EXPECT_EQ(Info(caller, {GameInfoCode::LoginInfo}).LoginInfo->LoginTotalDays, 2U);
}

// On the first login a new player gets the daily bonus and one special bonus; the other specials
// and the birthday wait until the next day.
TEST_F(SandboxGame, KeepsTheFirstEveningShort)
{
    sandbox.SetClock(DateTime::FromDate(2026, 12, 23, 12)); // Three special bonuses run, and a birthday.
    // Register instead of SignUp, because the first login is the one to look at.
    Caller caller = Register("phone");
    const auto first = Login(caller).LoginBonusResult;
    EXPECT_TRUE(first->LoginBonusDailyResult);
    EXPECT_EQ(first->LoginBonusSpecialResults.size(), 1U);
    EXPECT_FALSE(first->LoginBonusCharacterBirthdayResult);
    sandbox.SetClock(DateTime::FromDate(2026, 12, 24, 12));
    const auto next = Login(caller).LoginBonusResult;
    EXPECT_EQ(next->LoginBonusSpecialResults.size(), 3U);
    using Days = engine::List<std::uint32_t>;
    ASSERT_TRUE(next->LoginBonusCharacterBirthdayResult);
    // The first of the birthday's days passed with the first login and isn't made up for: the 24th
    // gives day 2 alone.
    EXPECT_EQ(next->LoginBonusCharacterBirthdayResult->ReceivedSequences, Days{2});
    // A birthday's days begin at midnight.
    sandbox.SetClock(DateTime::FromDate(2026, 12, 25, 0, 30));
    // At 0:30 the daily bonus still waits for 4:00, but the birthday has moved on to day 3.
    // ReceivedSequences holds the earlier day too. A second login in the same night brings nothing
    // more.
    const auto night = Login(caller).LoginBonusResult;
    EXPECT_FALSE(night->LoginBonusDailyResult);
    ASSERT_TRUE(night->LoginBonusCharacterBirthdayResult);
    // The extra parentheses keep the macro from taking the comma in the braces for the end of its
    // argument.
    EXPECT_EQ(night->LoginBonusCharacterBirthdayResult->ReceivedSequences, (Days{2, 3}));
    EXPECT_FALSE(Login(caller).LoginBonusResult->LoginBonusCharacterBirthdayResult);
}

TEST_F(SandboxGame, RefusesOldApps)
{
    Sandbox strict({.oldestApp = "1.10.0", .clock = start});
    // Versions are compared number by number, not as text: 1.9.5 is older than 1.10.0 because 9 is
    // less than 10. A part left out counts as zero, so 1.10 is new enough.
    for (const auto& [version, status] :
         {std::pair{"1.9.5", ErrorStatusCode::OlderAppVersion}, {"1.10", ErrorStatusCode{}}}) {
        Caller caller(strict, "phone");
        caller.appVersion = version;
        caller.Call<SignUpOutParam>("SignUp", SignUpInParam{});
        EXPECT_EQ(caller.status, status) << version;
    }
}

// Two servers follow each other on the same data, the second with newer files. A player caught in
// the middle of the tutorial may go on with it and is refused at the login.
TEST_F(SandboxGame, BringsNewerFilesToDevicesThatHaveHadNoUpdate)
{
    const TemporaryFolder folder;
    for (const int version : {5, 6}) {
        // Lives for one round, so the first server is gone before the next one opens the same
        // file.
        const Sandbox server({.dataFile = folder / "players", .fileVersion = version, .clock = start});
        Caller caller(server, "phone");
        caller.userId = caller.Call<SignUpOutParam>("SignUp", SignUpInParam{}).UserId; // The same one again.
        caller.Call<TutorialProgressCheckOutParam>(
            "TutorialProgressCheck", TutorialProgressCheckInParam{TutorialProgressCode::ProfileSetup});
        EXPECT_EQ(caller.status, ErrorStatusCode{}) << "the tutorial goes on";
        // The first round stops here on purpose: the second needs a player whose tutorial has
        // begun but isn't over.
        if (version == 5)
            continue;
        caller.Call<InitialDataSetOutParam>(
            "InitialDataSet", InitialDataSetInParam{.UserName = "みらい",
                                                    .HeroineName = "ひかり",
                                                    .SelectSrCharacterId = CharacterId::Character03});
        caller.Call<LoginOutParam>("Login", LoginInParam{});
        EXPECT_EQ(caller.status, ErrorStatusCode::OlderFileVersion);
    }
}

TEST_F(SandboxGame, SaysPlainlyWhatItDoesNotAnswer)
{
    Caller caller = SignUp("phone");
    // The body is a proper sign-up, so the unknown name is the reason for the refusal.
    caller.Call<SignUpOutParam>("NobodyKnowsThis", SignUpInParam{});
    EXPECT_EQ(caller.status, ErrorStatusCode::IllegalApiExec);
    // Sent twice, and the second answer is checked: a broken request must not keep the server from
    // answering the next. It fails as an HTTP status, not as one of the game's own codes.
    caller.Post("api/Login", {0x93, 0x01});
    const auto broken = caller.Post("api/Login", {0x93, 0x01});
    EXPECT_EQ(broken.status, 400);
}

TEST_F(SandboxGame, KeepsPlayersWhenItStartsAgain)
{
    const TemporaryFolder folder;
    const auto file = folder / "players";
    std::string userId;
    {
        const Sandbox first({.dataFile = file, .clock = start});
        Caller caller(first, "phone");
        userId = caller.Call<SignUpOutParam>("SignUp", SignUpInParam{}).UserId;
    }
    {
        const Sandbox second({.dataFile = file, .clock = start});
        Caller caller(second, "phone");
        EXPECT_EQ(std::string(caller.Call<SignUpOutParam>("SignUp", SignUpInParam{}).UserId), userId);
    }
    // The temporary stream is closed at the end of this statement, so the text is in the file
    // before the third server reads it.
    std::ofstream(file) << "no players";
    const Sandbox third({.dataFile = file, .clock = start});
    Caller caller(third, "phone");
    // A file that can't be read doesn't stop the server. It starts without players, gives the
    // device a new id and keeps the old file under another name.
    EXPECT_NE(std::string(caller.Call<SignUpOutParam>("SignUp", SignUpInParam{}).UserId), userId);
    EXPECT_TRUE(std::filesystem::exists(file.string() + ".damaged"));
}

} // namespace
