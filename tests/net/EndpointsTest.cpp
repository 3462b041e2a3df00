/*
 * Checks how the endpoint classes turn their parameters into bytes and how they merge an answer
 * into the player's data, without sending a request. An answer is encoded as the server would send
 * it, read back by the endpoint and applied to the same user data that the client's services hold,
 * so the effects can be looked up in tables and the resource bar. One test runs a whole list of
 * endpoints through an empty answer. The others look at single rules, such as which part of an
 * answer wins when two parts speak of the same thing.
 */
#include "client/frame/UtilStore.h"
#include "client/net/LoginRecord.h"
#include "client/user/ParamUtil.h"
#include "schema/messages/Account.h"
#include "schema/messages/CardGrowth.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Home.h"
#include "schema/messages/Items.h"
#include "schema/messages/Login.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Profile.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Settings.h"
#include "schema/messages/Shops.h"
#include "schema/messages/Spin.h"
#include "schema/messages/SpinAlbum.h"
#include "schema/messages/Stories.h"
#include "schema/messages/Teams.h"
#include "schema/runtime/Document.h"
#include "tests/net/NetTest.h"

#include <set>

namespace k7n {

namespace {

using engine::List;
using engine::Shared;

struct Endpoints : NetTest
{
    IUserData& user = client.Get<IUserData>();

    // The request matters as well as the response: some endpoints, such as the one for the
    // birthday, take the new values from what was asked and get nothing back.
    template <class Api>
    void Merge(typename Api::Response response, typename Api::Request request = {})
    {
        Api api(std::move(request));
        // Goes through real, compressed bytes, so that a field lost in encoding or decoding shows
        // up too. Applying takes no answer as an argument and relies on this having been read
        // first.
        api.ReadResponse(Encode(response, Compression::Lz4Block));
        api.ApplyUserDataFromResponse(user);
    }
    // Dereferences the entry unchecked, so a test must have merged some coins before it asks.
    std::uint32_t Coins() { return user.UserItemTable->FindById(ItemId::Coin)->ItemCount; }
};

// Carries a list of types and nothing else, so that a function can deduce the pack from an empty
// argument.
template <class... Api>
struct Types
{
};
using AllApis = Types<
    SignUpAPI, InitialDataSetAPI, GameInfoAPI, TutorialProgressCheckAPI, TutorialSlideAPI, AccountDeleteAPI,
    TransferSetAPI, TransferExecAPI, TransferDeleteAPI, TransferGoogleSetAPI, TransferGoogleExecAPI,
    TransferLineSetAPI, TransferLineExecAPI, TransferAppleSetAPI, TransferAppleExecAPI, ProfileEditAPI,
    ProfileBirthdaySetAPI, SettingSetAPI, FriendFollowAPI, FriendUnFollowAPI, FriendFollowerUnFollowAPI,
    FriendSearchAPI, CharacterTapCountSetAPI, CharacterBirthdayTapCountSetAPI, PuzzleStartAPI, PuzzleClearAPI,
    PuzzleGiveUpAPI, PuzzleSkipAPI, PuzzleWithStoryStartAPI, PuzzleWithStoryClearAPI,
    PuzzleWithStoryGiveUpAPI, SpinStartAPI, SpinClearAPI, SpinGiveUpAPI, SpinAlbumAddAPI, SpinAlbumEditAPI,
    SpinAlbumMoveAPI, SpinSnapshotDeleteAPI, SpinSnapshotRearrangeAPI, TeamPuzzleSetAPI, TeamSpinSetAPI,
    TeamStorySetAPI, SupportCardSetAPI, SupportUserListAPI, StaminaRecoverAPI, MainStoryReadAPI,
    CharacterStoryReadAPI, CharacterCardStoryReadAPI, EventStoryReadAPI, MainStoryFavoriteAPI,
    CharacterStoryFavoriteAPI, CharacterCardStoryFavoriteAPI, EventStoryFavoriteAPI, EventStoryUnlockeAPI,
    GachaAPI, GachaPtConvertAPI, ExchangeBuyAPI, PurchaseProductAPI, MissionCompleteAPI, MissionGetRewardAPI,
    BeginnerMissionCompleteAPI, BeginnerMissionGetRewardAPI, ZembriPassMissionGetRewardAPI, PresentReceiveAPI,
    HonorGetRewardAPI, NiceBonusGetRewardAPI, CostumeMiniSetAPI, CostumeModelSetAPI, HomeSettingSetAPI,
    RecommendCardSetAPI, CardLevelExpGiveWithItemAPI, CardStoryLevelExpGiveWithItemAPI,
    CardAutoSkillLevelUpAPI, CardSpSkillLevelUpAPI, CardCombinationLevelUpAPI, CardLimitBreakWithItemAPI,
    CardLimitBreakWithCharacterCardAPI, CardRevisionAPI, CardConvertAPI, CardFavoriteAPI,
    PurchaseBirthdaySetAPI, AddRankExpAPI, AddSpinSnapshotKeepAPI, ZembriAddAPI, CheatCharacterCardAPI,
    CheatCharacterCardStatusAPI, CheatCostumeMiniAPI, CheatCostumeModelAPI, CheatHomeBackgroundAPI,
    CheatHonorAPI, CheatItemCountAPI, CheatMissionAPI, CheatMusicAPI, CheatNiceCountAPI, CheatPinAPI,
    CheatPuzzleClearStatusAPI, CheatPuzzleStageUnlockAPI, CheatRankAPI, CheatStaminaAPI, CheatResetGachaAPI,
    TimeResetAPI, CheatUnlockStoryAPI, ResetExchangeExchangedCountAPI, ResetShopPurchaseCountAPI>;

/// Puts every endpoint through an answer that holds nothing at all.
template <class... Api>
std::set<std::string> MergeNothing(Types<Api...>, IUserData& user)
{
    // A set, so two endpoints with the same name would count as one and spoil the total that the
    // test expects.
    std::set<std::string> names;
    // Takes the base class, so one function serves every type; the fold below calls it once for
    // each of them. Names are collected before the merge.
    const auto merge = [&](ApiCall& api) {
        names.emplace(api.Name());
        // MessagePack's nil in place of the whole answer, so that no field arrives, not even an
        // empty one.
        api.ReadResponse(std::vector<std::uint8_t>{0xc0});
        api.ApplyUserDataFromResponse(user);
    };
    (merge(*engine::New<Api>()), ...);
    return names;
}

TEST_F(Endpoints, BearAnswersWithoutAnything)
{
    // Fills in a card, coins, a login time and a fever turn first. Into empty data, a merge that
    // wipes something would go unnoticed.
    Merge<GameInfoAPI>({.CharacterCardInfos = List<Shared<CharacterCardInfo>>{CharacterCardInfo{}},
                        .ItemInfos = List<Shared<ItemInfo>>{ItemInfo{ItemId::Coin, 5}}});
    user.LastLoginTime = Noon;
    user.TeamSpinInfo = TeamSpinInfo{.RemainingFeverTurn = 3};
    const auto names = MergeNothing(AllApis(), user);
    EXPECT_EQ(names.size(), 104U);
    EXPECT_TRUE(names.contains("api/GachaRun") && names.contains("debug/ResetShopPurchaseCount"));
    EXPECT_EQ(Coins(), 5U);
    EXPECT_EQ(user.UserCharacterCardTable->GetAllData().size(), 1U);
    // Never set above, so it must still be missing: an absent profile may not be turned into a
    // blank one.
    EXPECT_FALSE(user.ProfileInfo);
    EXPECT_EQ(user.LastLoginTime, Noon);
    EXPECT_EQ(user.TeamSpinInfo->RemainingFeverTurn, 3U);
}

TEST_F(Endpoints, SendWhatTheServerExpects)
{
    using engine::Bytes;
    // Parameters without fields are still sent as a map, while an endpoint without parameters
    // sends nil.
    EXPECT_EQ(SignUpAPI().SetPostData(), (Bytes{0x80})) << "a map without entries";
    EXPECT_EQ(ResetShopPurchaseCountAPI().SetPostData(), (Bytes{0xc0})) << "nil";
    // A list from which everything was taken away is still a list.
    CardFavoriteInParam cards{.CharacterCardIds = {CharacterCardId(1)}};
    std::erase(cards.CharacterCardIds, CharacterCardId(1));
    // The list comes last in the bytes, so their last one tells the two cases apart: 0x90 is an
    // empty array in MessagePack, 0xc0 would be nil.
    EXPECT_EQ(CardFavoriteAPI(cards).SetPostData().back(), 0x90);
    EXPECT_EQ(SpinClearAPI().SetPostData().back(), 0x90) << "no fever";
    const auto sections = GameInfoAPI({.GameInfoCodes = GetLoginGameInfoCode()}).SetPostData();
    // Decoded again and compared with the same source, so this holds whatever sections the login
    // asks for.
    EXPECT_EQ(Decode<GameInfoInParam>(sections).GameInfoCodes, GetLoginGameInfoCode());
}

TEST_F(Endpoints, BringTheStateInAnyParts)
{
    const List<Shared<CharacterCardInfo>> cards{CharacterCardInfo{.CharacterCardId = CharacterCardId(1)},
                                                CharacterCardInfo{.CharacterCardId = CharacterCardId(2)}};
    // Brings one card of the two, which joins the table.
    Merge<CardFavoriteAPI>({.CharacterCardInfos = {cards[1]}});
    // An answer with items and no card list. The card from before must stay, so the count below is
    // still 1.
    Merge<GameInfoAPI>({.ItemInfos = List<Shared<ItemInfo>>{ItemInfo{ItemId::Coin, 7}}});
    EXPECT_EQ(user.UserCharacterCardTable->GetAllData().size(), 1U);
    Merge<GameInfoAPI>({.CharacterCardInfos = cards});
    EXPECT_EQ(user.UserCharacterCardTable->GetAllData().size(), 2U);
    EXPECT_EQ(Coins(), 7U);
    // A list that is present but has no entries. Unlike a missing one, which leaves the table
    // alone, it says that there are no cards and empties the table.
    List<Shared<CharacterCardInfo>> none;
    none.clear();
    Merge<GameInfoAPI>({.CharacterCardInfos = none});
    EXPECT_TRUE(user.UserCharacterCardTable->GetAllData().empty());
    // Pins the number of sections asked for at login, so that adding or losing one is noticed
    // here.
    EXPECT_EQ(GetLoginGameInfoCode().size(), 38U);
}

TEST_F(Endpoints, RecordALogin)
{
    // A trace of an earlier greeting, which a login has to remove.
    Util::SaveString("home_played_voice_greeting", "x");
    LoginAPI login({}, &client.Get<ILoginUtil>());
    // Set directly instead of being read from bytes, as this test is about what gets recorded.
    login.outParam = {
        .LoginBonusResult =
            LoginBonusResult{.LoginBonusDailyResult = LoginBonusDailyResult{LoginBonusDailyId(3), 4}},
        .SupportRentalCount = 2,
        .LastLoginTime = Noon};
    login.ApplyUserDataFromResponse(user);
    // Another one, before the player has come home, brings nothing new.
    login.outParam = {.LoginBonusResult = LoginBonusResult(), .LastLoginTime = Noon};
    // This answer has neither a daily bonus nor a rental count. The record must keep the first
    // login's 4 and 2 instead of being overwritten by blanks.
    login.ApplyUserDataFromResponse(user);
    const auto record = Util::GetObject<LoginData>(LoginRecordKey);
    EXPECT_EQ(record.LoginBonusDailySequence, 4);
    EXPECT_EQ(record.SupportRentalCount, 2U);
    EXPECT_TRUE(record.IsFirstLoginToday);
    EXPECT_EQ(user.LastLoginTime, Noon);
    EXPECT_FALSE(Util::CheckPP("home_played_voice_greeting"));
}

TEST_F(Endpoints, ChangeTheProfileByWhatWasAsked)
{
    // The checks below read through the profile, so there must be one.
    user.ProfileInfo = ProfileInfo{};
    // The answer is empty, so 4 and 9 can come from the request alone. From no birthday to the
    // first one sets no flag; going from month 4 to month 5 does.
    Merge<ProfileBirthdaySetAPI>({}, {.BirthMonth = 4, .BirthDay = 9});
    EXPECT_FALSE(user.ProfileInfo->HasChangedBirthday) << "the first one is no change";
    Merge<ProfileBirthdaySetAPI>({}, {.BirthMonth = 5, .BirthDay = 9});
    EXPECT_TRUE(user.ProfileInfo->HasChangedBirthday);
    EXPECT_EQ(user.ProfileInfo->BirthMonth, 5);

    // The attribute picks the field: Moon takes card 8 and the Sun field stays as it was.
    Merge<SupportCardSetAPI>({}, {CardAttributeCode::Moon, CharacterCardId(8)});
    EXPECT_EQ(user.ProfileInfo->MoonSupportCardId, CharacterCardId(8));
    EXPECT_EQ(user.ProfileInfo->SunSupportCardId, CharacterCardId());
    // All stands for no single field, so there is nowhere to put the card, and the merge throws
    // instead of choosing one.
    EXPECT_THROW(Merge<SupportCardSetAPI>({}, {CardAttributeCode::All, CharacterCardId(8)}),
                 std::invalid_argument);
}

TEST_F(Endpoints, RewardsReachTheResourceBar)
{
    // The same rewards are merged twice through two endpoints. An item's count is the amount now
    // held and not an addition, so the coins end at 30 and not at 60.
    const auto rewards = RewardCategoryInfo{
        .ItemInfos = List<Shared<ItemInfo>>{ItemInfo{ItemId::Coin, 30}},
        .HomeBackgroundInfos = List<Shared<HomeBackgroundInfo>>{HomeBackgroundInfo{BackgroundId(2)}}};
    // Background 1 is there already and 2 arrives twice. Two at the end means that the merge adds
    // what is new and skips what it knows.
    user.HomeBackgroundInfos = {HomeBackgroundInfo{BackgroundId(1)}};
    Merge<PresentReceiveAPI>({.RewardCategoryInfo = rewards});
    Merge<ExchangeBuyAPI>({.RewardCategoryInfo = rewards});
    EXPECT_EQ(client.Get<IParamUtil>().Coin.Get(), 30U);
    EXPECT_EQ(user.HomeBackgroundInfos.size(), 2U) << "none is lost, and none there twice";
}

/// The cards' own list is newer than those among the rewards, and what was won is newer than what was spent.
TEST_F(Endpoints, APlayBringsAllThatWasWon)
{
    const CharacterCardId card{1};
    // Card 1 comes twice, with 9 points of experience in the answer's own list and none given
    // among the rewards. The coins come twice as well, 10 after spending and 40 after winning.
    // Merged the other way round, the card would lose its points and the coins would end at 10.
    Merge<PuzzleClearAPI>(
        {.CharacterCardInfos = {CharacterCardInfo{.CharacterCardId = card, .CardLevelTotalExp = 9}},
         .ConsumedItemInfos = {ItemInfo{ItemId::Coin, 10}},
         .RewardCategoryInfo =
             RewardCategoryInfo{.CharacterCardInfos = {CharacterCardInfo{.CharacterCardId = card}},
                                .ItemInfos = {ItemInfo{ItemId::Coin, 40}},
                                .PinInfos = {PinInfo{.PinId = PinId(3)}}}});
    EXPECT_EQ(user.UserCharacterCardTable->FindById(card)->CardLevelTotalExp, 9U);
    EXPECT_EQ(Coins(), 40U);
    // The pin is named among the rewards alone, so it shows that they are merged beyond cards and
    // items.
    EXPECT_TRUE(user.UserPinTable->FindById(PinId(3)));
}

} // namespace

} // namespace k7n
