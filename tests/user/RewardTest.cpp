/*
 * Checks how groups of rewards from the master tables become typed entries for the screens, and
 * how a single reward gets its name. The fixture fills one table of rewards and a few tables with
 * the things they point to, some of them left out on purpose. The tests then ask IRewardUtil,
 * which also looks into the user's tables to tell whether an honor is owned.
 */
#include "client/user/RewardUtil.h"
#include "game/cards/CardUtil.h"
#include "game/cards/CostumeUtil.h"
#include "schema/master/Items.h"
#include "schema/master/Music.h"
#include "schema/master/Profile.h"
#include "schema/messages/Player.h"
#include "tests/user/UserTest.h"

using namespace k7n;

namespace {

class RewardTest : public UserTest
{
protected:
    RewardTest()
    {
        root.Register<CardUtil, ICardUtil>(engine::Lifetime::Single);
        root.Register<CostumeUtil, ICostumeUtil>(engine::Lifetime::Single);
        root.Register<NoBackgrounds, IBackgroundUtil>(engine::Lifetime::Single);
        root.Register<NoMusic, IMusicUtil>(engine::Lifetime::Single);
        const auto reward = [](unsigned group, unsigned no, RewardTypeCode kind, unsigned id,
                               unsigned count) {
            return MstDirectReward{.DirectRewardGroupId = DirectRewardGroupId{group},
                                   .DirectRewardSequenceNo = DirectRewardSequenceNo{no},
                                   .RewardTypeCode = kind,
                                   .RewardTargetId = RewardTargetId{id},
                                   .RewardCount = count};
        };
        // Group 1 mixes three kinds, group 2 holds one honor, and group 3 a kind that can't become
        // an entry.
        Fill<MstDirectReward>(
            Master().MstDirectRewardTable,
            {reward(1, 1, RewardTypeCode::CharacterCard, 70, 1), reward(1, 2, RewardTypeCode::Item, 3, 300),
             reward(1, 3, RewardTypeCode::Pin, 8, 2), reward(2, 1, RewardTypeCode::Honor, 5, 1),
             reward(3, 1, RewardTypeCode::Information, 0, 0)});
        Fill<MstItem>(Master().MstItemTable, {{.ItemId = ItemId{3}, .ItemName = "コイン"}});
        Fill<MstHonor>(Master().MstHonorTable, {{.HonorId = HonorId{5}, .HonorName = "星の友"}});
        // Left empty, so that pin 8 is a reward without a master row.
        Fill<MstPin>(Master().MstPinTable, {});
        Fill<MstMusic>(Master().MstMusicTable, {{.MusicId = MusicId{6}, .DisplayName = "星の声"}});
    }
    // Gives the exception's text where there is no name, so that both outcomes can be compared as
    // strings.
    std::string NameOf(RewardTypeCode kind, unsigned id)
    {
        try {
            return rewards.GetRewardName(kind, RewardTargetId{id});
        } catch (const std::exception& e) {
            return e.what();
        }
    }

    // Resolved before the constructor's body runs, that is, before the helpers are registered and
    // the tables filled.
    IRewardUtil& rewards = root.Resolve<IRewardUtil>();
};

} // namespace

TEST_F(RewardTest, GroupsBecomeEntriesInTheirOrder)
{
    // Group 9 has no rows and adds nothing. Three entries from group 1 and one from group 2 make
    // 4, in the order of the request.
    const DirectRewardGroupId groups[] = {DirectRewardGroupId{9}, DirectRewardGroupId{1},
                                          DirectRewardGroupId{2}};
    const auto entries = rewards.DirectRewardGroupIdToReceiveData(
        groups, {.shouldShowDetailTypes = {RewardTypeCode::Item}, .showOwnedHonorOnly = true});
    ASSERT_EQ(entries.size(), 4u);
    // A cast to a reference throws if the entry is of another type, so each cast also checks the
    // kind.
    EXPECT_EQ(dynamic_cast<Item::ReceiveCardData&>(*entries[0]).CardId, CharacterCardId{70});
    // Details are shown for the listed kinds only, here Item.
    EXPECT_FALSE(entries[0]->ShouldShowDetail);
    EXPECT_EQ(dynamic_cast<Item::ReceiveItemData&>(*entries[1]).ItemCount, 300);
    EXPECT_TRUE(entries[1]->ShouldShowDetail);
    EXPECT_EQ(dynamic_cast<Item::ReceivePinData&>(*entries[2]).PinCount, 2);
    EXPECT_FALSE(dynamic_cast<Item::ReceivePinData&>(*entries[2]).IsLock);

    // The honor isn't owned yet, so its entry is locked. Ownership is looked up at each
    // conversion: once the honor is in the table, the same request gives an open entry.
    EXPECT_TRUE(dynamic_cast<Item::ReceiveHonorData&>(*entries[3]).IsLock);
    User().UserHonorTable->UpdateInfos(HonorInfo{.HonorId = HonorId{5}});
    const auto owned =
        rewards.DirectRewardGroupIdToReceiveData(DirectRewardGroupId{2}, {.showOwnedHonorOnly = true});
    EXPECT_FALSE(dynamic_cast<Item::ReceiveHonorData&>(*owned[0]).IsLock);

    EXPECT_TRUE(rewards.PresentInfoToReceiveData(nullptr).empty());
    EXPECT_THROW(rewards.DirectRewardGroupIdToReceiveData(DirectRewardGroupId{3}), std::invalid_argument);
    // Group 3 makes the plain conversion throw, while ReceivedRewards passes over it and keeps the
    // honor of group 2.
    const DirectRewardGroupId received[] = {DirectRewardGroupId{3}, DirectRewardGroupId{2}};
    EXPECT_EQ(rewards.ReceivedRewards(received).size(), 1U);
}

TEST_F(RewardTest, EachKindHasItsName)
{
    EXPECT_EQ(NameOf(RewardTypeCode::Item, 3), "コイン");
    // A missing row is an error that names the table and the id.
    EXPECT_EQ(NameOf(RewardTypeCode::Item, 4), "MstItemTableにItemId:4が存在しません");
    // Honors and music put the name from their table into a numbered text; an item's name is used
    // as it stands.
    EXPECT_EQ(NameOf(RewardTypeCode::Honor, 5), "text 100052: <val1> <val2> <val> {0} [星の友]");
    EXPECT_EQ(NameOf(RewardTypeCode::Pin, 8), "MstPinTableにPinId:8が存在しません");
    EXPECT_EQ(NameOf(RewardTypeCode::Music, 6), "text 100056: <val1> <val2> <val> 星の声");
    // This kind is refused as such, whatever the id.
    EXPECT_EQ(NameOf(RewardTypeCode::EventItem, 1), "RewardTypeCode:EventItemは未対応です");
    EXPECT_EQ(rewards.GetTitleAndDescription(RewardTypeCode::Item, RewardTargetId{3}).first, "");
    // Pin 8 has a description even though asking for its name throws.
    EXPECT_TRUE(rewards.GetTitleAndDescription(RewardTypeCode::Pin, RewardTargetId{8})
                    .second.starts_with("text 90000017"));
}
