/*
 * Feeds a client random partial answers and checks that it ends up where a single full snapshot
 * would have put it. Account changes its own truth first and then answers with copies of what
 * changed, which the API objects merge into the user data. After 40 answers a second, empty client
 * gets everything at once, and ExpectSame compares the two. The seed alone decides the course of a
 * run, and SCOPED_TRACE names it when something fails.
 */
#include "client/net/Endpoints.h"
#include "engine/codec/Values.h"
#include "schema/enums/Items.h"
#include "schema/messages/CardGrowth.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Puzzle.h"
#include "tests/user/SameState.h"
#include "tests/user/UserTest.h"

#include <random>

using namespace k7n;
using engine::List;
using engine::Shared;

namespace {

/// A game server in small: it keeps the truth, changes it at random, and answers with copies of what has
/// changed, as the wire would bring them.
class Account
{
public:
    explicit Account(unsigned seed) : random(seed)
    {
        // Ids run from 1 without gaps, so that Gain can take the list's size plus one as an id
        // that is still free.
        for (unsigned i = 1; i <= 6; ++i) {
            truth.CharacterCardInfos.push_back(CharacterCardInfo{.CharacterCardId = CharacterCardId{i}});
            truth.ItemInfos.push_back(ItemInfo{.ItemId = ItemId{i}, .ItemCount = 100});
            truth.MissionInfos.push_back(
                MissionInfo{.MissionId = MissionId{i}, .MissionSequenceNo = MissionSequenceNo{1}});
            truth.MainStoryInfos.push_back(MainStoryInfo{.MainStoryThreadNo = MainStoryThreadNo{1},
                                                         .MainStoryChapterNo = MainStoryChapterNo{i},
                                                         .MainStorySectionNo = MainStorySectionNo{1}});
        }
        // One record each is enough to start with, but there must be one: Change draws an index
        // modulo the list's size.
        truth.MusicInfos = {MusicInfo{.MusicId = MusicId{1}}};
        truth.PinInfos = {PinInfo{.PinId = PinId{1}}};
        truth.HomeBackgroundInfos = {HomeBackgroundInfo{.BackgroundId = BackgroundId{1}}};
        // PuzzleClearAPI below writes through these two pointers, so they have to exist from the
        // start.
        truth.ParamInfo = ParamInfo{};
        truth.RankRewardInfo = RankRewardInfo{};
    }

    /// All of it, or the sections of a few screens.
    void AnswerGameInfo(IUserData& user, bool isWhole)
    {
        GameInfoAPI api;
        // Without the copy the client would hold the very records of truth, and later changes
        // would reach it without any answer.
        api.outParam = Copy(truth);
        // A null section means that the answer says nothing about it. The client must keep what it
        // has there, and not take it for an empty list.
        if (!isWhole) {
            api.outParam.CharacterCardInfos = nullptr;
            api.outParam.ItemInfos = nullptr;
            api.outParam.ParamInfo = nullptr;
            api.outParam.HomeBackgroundInfos = nullptr;
        }
        api.ApplyUserDataFromResponse(user);
    }

    /// Whatever the player does next.
    void AnswerSomething(IUserData& user)
    {
        // Draws 0 to 5, and 5 falls to the default.
        switch (Number(6)) {
        case 0:
            return AnswerGameInfo(user, Number(2) == 0);
        case 1:
            return Answer<PresentReceiveAPI>(user,
                                             [&](auto& out) { out.RewardCategoryInfo = GainRewards(); });
        case 2:
            return Answer<MissionGetRewardAPI>(user, [&](auto& out) {
                out.RewardCategoryInfo = GainRewards();
                // Change hands the lambda the records of truth itself, so progress and status are
                // altered there before the copies are made.
                out.MissionInfos = Change(truth.MissionInfos, [&](MissionInfo& mission) {
                    ++mission.MissionProgress;
                    mission.MissionStatus = MissionStatus::Received;
                });
            });
        case 3:
            return Answer<CardLevelExpGiveWithItemAPI>(user, [&](auto& out) {
                // A reference into the list, not a copy: the experience has to grow in truth, or
                // the final snapshot wouldn't contain it.
                Shared<CharacterCardInfo>& card = truth.CharacterCardInfos[Number(6)];
                card->CardLevelTotalExp += 10;
                out.CharacterCardInfo = Copy(card);
                out.ItemInfos = ChangeItems();
            });
        case 4:
            return Answer<MainStoryReadAPI>(user, [&](auto& out) {
                out.MainStoryInfos =
                    Change(truth.MainStoryInfos, [](MainStoryInfo& section) { section.HasRead = true; });
                out.RewardCategoryInfo = GainRewards();
            });
        default:
            return Answer<PuzzleClearAPI>(user, [&](auto& out) {
                // Truth changes first and is copied afterwards. The other way round the client
                // would be one answer behind.
                truth.ParamInfo->RankTotalExp += 30;
                truth.ParamInfo->NowStamina = Number(100);
                ++truth.RankRewardInfo->GetCount;
                out.ParamInfo = Copy(truth.ParamInfo);
                out.RankRewardInfo = Copy(truth.RankRewardInfo);
                out.ConsumedItemInfos = ChangeItems();
            });
        }
    }

private:
    unsigned Number(unsigned below) { return static_cast<unsigned>(random() % below); }

    // Writes the value as bytes and reads it back, as the wire would. This gives a deep copy,
    // where assigning a Shared would leave both sides with one record.
    template <class T>
    static T Copy(const T& value)
    {
        engine::codec::Writer writer;
        using engine::codec::Write;
        Write(writer, value);
        engine::codec::Reader reader(writer.View());
        T copy{};
        using engine::codec::Read;
        Read(reader, copy);
        return copy;
    }

    // The type of outParam differs with TApi, so the callers pass generic lambdas to fill it.
    template <class TApi, class F>
    void Answer(IUserData& user, F fill)
    {
        TApi api;
        fill(api.outParam);
        api.ApplyUserDataFromResponse(user);
    }

    /// Changes one or two records and gives copies of them.
    template <class T, class F>
    List<Shared<T>> Change(List<Shared<T>>& records, F change)
    {
        List<Shared<T>> changed;
        // The limit is drawn again in each round: round 0 always runs, round 1 in half the cases,
        // and round 2 never. The same record may come up twice; then the list holds an older and a
        // newer copy, and the client has to end with the newer one.
        for (unsigned i = 0; i <= Number(2); ++i) {
            Shared<T>& record = records[Number(static_cast<unsigned>(records.size()))];
            change(*record);
            changed.push_back(Copy(record));
        }
        return changed;
    }
    /// The same, or a record that the player didn't have.
    template <class T, class Id, class F>
    List<Shared<T>> Gain(List<Shared<T>>& records, Id T::*id, F change)
    {
        // In half the cases this is an ordinary change, for which the list must not be empty.
        if (Number(2) == 0)
            return Change(records, change);
        T gained{};
        // With pins 1 and 2 in the list the new one gets 3. This holds as long as nothing is
        // removed from truth.
        gained.*id = static_cast<Id>(records.size() + 1);
        records.push_back(gained);
        return {Copy(records.back())};
    }
    List<Shared<ItemInfo>> ChangeItems()
    {
        // The count may come out as 0, so items get used up as well, and can come back later.
        return Change(truth.ItemInfos, [&](ItemInfo& item) { item.ItemCount = Number(1000); });
    }
    Shared<RewardCategoryInfo> GainRewards()
    {
        RewardCategoryInfo rewards;
        rewards.ItemInfos = ChangeItems();
        rewards.CharacterCardInfos = Gain(truth.CharacterCardInfos, &CharacterCardInfo::CharacterCardId,
                                          [](auto& card) { ++card.DuplicatedCardCount; });
        rewards.PinInfos = Gain(truth.PinInfos, &PinInfo::PinId, [](auto& pin) { ++pin.GotCount; });
        rewards.MusicInfos =
            Gain(truth.MusicInfos, &MusicInfo::MusicId, [](auto& music) { ++music.MyListOrder; });
        // Two answers in three leave this list unset, which must not cost the client the
        // backgrounds it has.
        if (Number(3) == 0)
            rewards.HomeBackgroundInfos = Gain(truth.HomeBackgroundInfos, &HomeBackgroundInfo::BackgroundId,
                                               [](auto& background) { background.IsFavorite = true; });
        return rewards;
    }

    std::mt19937 random;
    // The client gets nothing of this except through Copy.
    GameInfoOutParam truth;
};

using ReplayTest = UserTest;

} // namespace

TEST_F(ReplayTest, AnyResponsesLeaveWhatASnapshotTells)
{
    for (unsigned seed = 0; seed < 50; ++seed) {
        SCOPED_TRACE(seed);
        Account account(seed);
        // Two containers, so that the clients share no tables and no bars.
        engine::Container played;
        engine::Container fresh;
        RegisterUserWithStubs(played);
        RegisterUserWithStubs(fresh);
        auto& user = played.Resolve<IUserData>();
        // The played client needs a whole answer first, because the later ones bring changes only.
        account.AnswerGameInfo(user, true);
        for (int i = 0; i < 40; ++i)
            account.AnswerSomething(user);

        // This client has merged nothing before, so its state is the measure for the other one.
        auto& restarted = fresh.Resolve<IUserData>();
        account.AnswerGameInfo(restarted, true);
        ExpectSame(user, restarted);

        const auto& bars = played.Resolve<IParamUtil>();
        // The bars are fed by the merges along the way, not by the final comparison, so they are
        // checked on their own. An item without a record would count as 0 here.
        EXPECT_EQ(bars.Coin.Get(), restarted.UserItemTable->FindById(ItemId::Coin)->ItemCount);
        EXPECT_EQ(bars.FreeCrystal.Get(), restarted.UserItemTable->FindById(ItemId::FreeCrystal)->ItemCount);
        EXPECT_EQ(bars.Stamina.Get(), restarted.ParamInfoUserTable->ParamInfo->NowStamina);
        played.Destroy();
        fresh.Destroy();
    }
}
