/*
 * Lets a player do 200 random things against the sandbox server and checks that the client's
 * merged state equals a fresh download. The fixture signs up, logs in and loads everything once.
 * After that each deed picks its target from the client's own tables and goes through Send, which
 * posts the call and merges the answer. Refused calls are part of the game and change nothing on
 * the client. In the end a second client asks the same server for everything, and the two are
 * compared.
 */
#include "client/net/Endpoints.h"
#include "schema/enums/System.h"
#include "schema/master/Missions.h"
#include "schema/messages/Account.h"
#include "schema/messages/CardGrowth.h"
#include "schema/messages/Cards.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Items.h"
#include "schema/messages/Login.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/PuzzleRecords.h"
#include "schema/messages/Shops.h"
#include "schema/messages/Spin.h"
#include "tests/sandbox/Caller.h"
#include "tests/user/SameState.h"
#include "tests/user/UserTest.h"

#include <map>
#include <random>

using namespace k7n;

namespace {

/// A player who does whatever is open to him, in any order.
class SandboxTest : public UserTest
{
protected:
    SandboxTest()
    {
        // The order matters: the id from SignUp goes to the caller before the next calls are made,
        // and Login comes once the player has a name and a first character.
        caller.userId = caller.Call<SignUpOutParam>("SignUp", SignUpInParam{}).UserId;
        caller.Call<InitialDataSetOutParam>(
            "InitialDataSet", InitialDataSetInParam{.UserName = "みらい",
                                                    .HeroineName = "ひかり",
                                                    .SelectSrCharacterId = CharacterId::Character03});
        caller.lastLogin = caller.Call<LoginOutParam>("Login", LoginInParam{}).LastLoginTime;
        // Completed missions are told by their texts.
        Fill(Master().MstMissionTable, std::vector<MstMission>());
        Fill(Master().MstMissionSequenceTable, std::vector<MstMissionSequence>());
        AskForAll(User());
    }

    /// What the client does with a call: merges its answer. False when the server refused.
    bool Send(ApiCall& api, IUserData& user)
    {
        // The steps build on each other: the body fills the API object, the object is merged into
        // the tables, and notifications go out when the tables are up to date.
        const engine::HttpResponse response = caller.Post(std::string(api.Name()), api.SetPostData());
        if (response.outcome != engine::HttpOutcome::Success)
            return false;
        api.ReadResponse(response.body);
        api.ApplyUserDataFromResponse(user);
        api.SendNotifications(user);
        // Counts granted calls only, so the test can tell whether anything happened at all.
        ++granted[std::string(api.Name())];
        return true;
    }
    template <class TApi, class TIn>
    bool Send(TIn request)
    {
        TApi api(std::move(request));
        return Send(api, User());
    }
    void AskForAll(IUserData& user)
    {
        GameInfoAPI api;
        // Walks the enum itself, so a section added there is asked for without a change here.
        for (const EnumMember& section : MembersOf(GameInfoCode{}))
            api.inParam.GameInfoCodes.push_back(static_cast<GameInfoCode>(section.value));
        EXPECT_TRUE(Send(api, user));
    }

    template <class T>
    const T& AnyOf(const std::vector<T>& choices)
    {
        // The list must not be empty, since the index is taken modulo its size. The result refers
        // into the list, so what is picked from a temporary one has to be copied or used in the
        // same statement.
        return choices[random() % choices.size()];
    }

    void ReceivePresent()
    {
        auto& presents = User().PresentBoxRewardInfos;
        // A present leaves the list only when the server has granted it, and the list is shortened
        // here by hand. A refused one stays last and is tried again by the next call.
        if (!presents.empty() && Send<PresentReceiveAPI>(PresentReceiveInParam{
                                     .PresentBoxRewardNos = {presents.back()->PresentBoxRewardNo}}))
            presents.pop_back();
    }
    void LevelUpCard()
    {
        // Card and item are drawn independently, and nothing here checks that they suit each
        // other; that is left to the server.
        const auto items = User().UserItemTable->GetPossessItemInfoList();
        Send<CardLevelExpGiveWithItemAPI>(CardLevelExpGiveWithItemInParam{
            .CharacterCardId = AnyOf(User().UserCharacterCardTable->GetAllData())->CharacterCardId,
            .ConsumeItems = {ItemCount{.ItemId = AnyOf(items)->ItemId, .Count = 1}}});
    }
    void LikeCard()
    {
        const auto card = AnyOf(User().UserCharacterCardTable->GetAllData());
        Send<CardFavoriteAPI>(CardFavoriteInParam{.CharacterCardIds = {card->CharacterCardId}});
    }
    void DrawCards()
    {
        const auto gachas = User().UserGachaTable->GetAllGachaInfos();
        if (gachas.empty() || AnyOf(gachas)->GachaButtonInfos.empty())
            return;
        const auto button = AnyOf(gachas)->GachaButtonInfos.front()->GachaButtonId;
        Send<GachaAPI>(GachaRunInParam{.GachaButtonId = button});
    }
    void ReceiveMissionReward()
    {
        // One reward per deed: the search ends with the first completed mission, whether or not
        // the server grants it.
        for (const auto& mission : User().UserMissionTable->GetAllData()) {
            if (mission->MissionStatus != MissionStatus::Complete)
                continue;
            Send<MissionGetRewardAPI>(MissionGetRewardInParam{
                .MissionIdentifiers = {MissionIdentifier{.MissionId = mission->MissionId,
                                                         .MissionSequenceNo = mission->MissionSequenceNo}}});
            return;
        }
    }
    void ReadStory()
    {
        const auto section = AnyOf(User().UserStoryTable->GetAllMainStoryData());
        Send<MainStoryReadAPI>(MainStoryReadInParam{.MainStoryThreadNo = section->MainStoryThreadNo,
                                                    .MainStoryChapterNo = section->MainStoryChapterNo,
                                                    .MainStorySectionNo = section->MainStorySectionNo});
    }
    void PlaySpin()
    {
        // Gives up only a spin that was really started, so that none stays open for the next deed.
        if (Send<SpinStartAPI>(SpinStartInParam{}))
            Send<SpinGiveUpAPI>(SpinGiveUpInParam{});
    }
    void RecoverStamina() { Send<StaminaRecoverAPI>(StaminaRecoverInParam{.ItemId = ItemId::FreeCrystal}); }
    void Edit()
    {
        // 1 to 28, days that every month has.
        const auto day = static_cast<std::uint8_t>(1 + random() % 28);
        Send<ProfileBirthdaySetAPI>(ProfileBirthdaySetInParam{.BirthMonth = 5, .BirthDay = day});
    }
    void LookAround()
    {
        // Asks for two sections only, so the merge must leave all the others alone.
        Send<GameInfoAPI>(
            GameInfoInParam{.GameInfoCodes = {GameInfoCode::ItemInfo, GameInfoCode::MissionInfo}});
    }

    void DoAnything()
    {
        using Deed = void (SandboxTest::*)();
        // A new deed takes part once it is listed here. All of them are without parameters and
        // results, so that one pointer type fits.
        static const std::vector<Deed> deeds = {
            &SandboxTest::ReceivePresent, &SandboxTest::LevelUpCard,          &SandboxTest::LikeCard,
            &SandboxTest::DrawCards,      &SandboxTest::ReceiveMissionReward, &SandboxTest::ReadStory,
            &SandboxTest::PlaySpin,       &SandboxTest::RecoverStamina,       &SandboxTest::Edit,
            &SandboxTest::LookAround};
        (this->*AnyOf(deeds))();
    }

    // The server's clock is set by hand, so that what is open to the player doesn't depend on the
    // day of the run.
    Sandbox sandbox{{.clock = engine::DateTime::FromDate(2026, 4, 1, 12)}};
    // Has to follow the sandbox it is built from, as members are initialised in the order of their
    // declaration.
    Caller caller{sandbox, "phone"};
    std::map<std::string, int> granted;
    // Without a seed this generator starts from the standard's fixed default, so every run draws
    // the same numbers.
    std::mt19937 random;
};

} // namespace

TEST_F(SandboxTest, WhateverThePlayerDoesTheClientKnowsWhatTheServerKnows)
{
    for (int i = 0; i < 200; ++i)
        DoAnything();
    // If everything were refused, the two clients would agree without having shown anything.
    EXPECT_GT(granted["api/PresentReceive"], 0);
    // No answer tells of the stories of new cards: their lists ask.
    Send<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = {GameInfoCode::CharacterCardStoryInfo}});

    // The second client uses the same caller and thus the same player, but has tables of its own.
    engine::Container other;
    RegisterUserWithStubs(other);
    AskForAll(other.Resolve<IUserData>());
    ExpectSame(User(), other.Resolve<IUserData>());
    other.Destroy();
    // The part up to the slash is cut off: "api/PresentReceive" is recorded as PresentReceive. A
    // name without a slash stays whole, because npos + 1 is 0.
    for (const auto& [name, count] : granted)
        RecordProperty(name.substr(name.find('/') + 1), count);
}
