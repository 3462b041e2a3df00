/*
 * Checks the screens that follow a spin play, without playing one: OpenResults fills a data pack
 * by hand and hands it to the result scene. From there the tests tap their way through, with GoOn
 * for the stretch that a single play and a row of plays have in common. The adding up of items is
 * tested on its own, without any screen.
 */
#include "client/frame/packs/Spin.h"
#include "client/user/ParamUtil.h"
#include "game/spinlobby/ResultItems.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"
#include "tests/spinlobby/SpinScreensTest.h"

using namespace k7n;

namespace {

Own<RewardItemData> Items(std::uint32_t id, int count)
{
    auto items = engine::New<RewardItemData>(static_cast<ItemId>(id));
    items->rewardCount = count;
    return items;
}

struct SpinResults : SpinScreensTest
{
    /// To what the player has got, and past the new rank.
    void GoOn()
    {
        // Expects the results of the characters on screen. The windows then come in a fixed order:
        // new rank, items received, story unlocked. Each has to be closed for the next to come.
        Tap("CharacterResultOkBtn");
        Wait(1.8);
        Screenshot("player");
        WaitForScene("RankUpScene");
        Wait(3);
        Tap("RankUpScene/Curtain");
        WaitForScene("ItemReceiveScene");
        Wait(1);
        Tap("ItemReceiveScene/SingleOk");
        // The rank window stays beneath the items and goes only after them.
        WaitUntilGone("RankUpScene");
        WaitForScene("StoryUnlockScene");
        Wait(1);
        Tap(WithText("閉じる"));
        WaitUntilGone("StoryUnlockScene");
        Wait(1);
    }
    /// A play of its own, or the last of three in a row.
    void OpenResults(bool isLoop)
    {
        OpenLobby();
        Spin::SpinResultSceneDataPack pack;
        pack.PartialDropItemDataList = {Items(21, 3), Items(22, 1), Items(31, 12)};
        pack.IsLoopContinue = isLoop;
        // One list for each of three plays: the first with seven kinds of items, the second with
        // none, the last equal to what this play alone has brought. Together they hold eight
        // kinds, 21 to 27 and 31.
        if (isLoop)
            pack.TotalDropItemDataList = {{Items(21, 1), Items(22, 1), Items(23, 1), Items(24, 1),
                                           Items(25, 1), Items(26, 1), Items(27, 1)},
                                          {},
                                          pack.PartialDropItemDataList};
        for (const auto& row : Service<ITable>().MstSpinSnapshotTable->All()) {
            // Takes every ninth id, 1, 10, 19 and so on, and stops at five. The tests need at
            // least two, as one of them taps the second snapshot.
            if (static_cast<std::uint32_t>(row.SnapshotId) % 9 == 1 && pack.SnapshotDetailList.size() < 5)
                pack.SnapshotDetailList.emplace_back(SpinSnapshotDetail{.SnapshotId = row.SnapshotId});
        }
        // One entry for each of the five cards in the team.
        pack.OldCardStoryLevelTotalExpList = {0, 0, 0, 0, 0};
        pack.OldClientCountList = {0, 0, 0, 0, 0};
        // Read from the player rather than written down, so that it follows whatever rank Begin
        // has set.
        pack.OldRank = static_cast<std::uint32_t>(Service<IParamUtil>().GetRank());
        Service<SceneLoaderManager>().OpenSpinResultScene(pack);
        WaitForScene("SpinResultScene");
    }
};

} // namespace

TEST(SpinResultItems, AddUpInTheOrderOfTheirFirstOnes)
{
    // Item 3 comes with 2 in the first play and 4 in the third, hence 6, and keeps its place
    // behind item 5. The empty play adds nothing.
    const auto total = Spin::TotalOf({{Items(5, 1), Items(3, 2)}, {}, {Items(3, 4), Items(9, 1)}});
    ASSERT_EQ(total.size(), 3U);
    EXPECT_EQ(static_cast<int>(total[0]->itemId), 5);
    EXPECT_EQ(static_cast<int>(total[1]->itemId), 3);
    EXPECT_EQ(total[1]->rewardCount, 6);
}

TEST_F(SpinResults, OfOnePlayAreSeenAtThePlayersPace)
{
    OpenResults(false);
    Wait(1.5);
    Screenshot("cards");
    Wait(1);
    GoOn();
    Tap("SpinResultSnapContentLoop/SnapButton[1]");
    WaitForScene("SpinSnapPreviewScene");
    Wait(1);
    // The preview is opened from the results here, where the way to the album isn't offered.
    EXPECT_FALSE(IsVisible("AlbumMoveButton"));
    Tap("ReturnButton");
    WaitUntilGone("SpinSnapPreviewScene");
    Wait(1);
    Tap("UserResultOkBtn");
    WaitForScene("SpinSelectScene", 30);
}

TEST_F(SpinResults, OfPlaysInARowGoOnBySelf)
{
    OpenResults(true);
    Wait(1.5);
    Screenshot("cards");
    // Has to come before the row goes on to its next play by itself.
    Tap("LoopStopButton");
    Wait(1);
    Screenshot("stop");
    Tap("OkBtn");
    WaitForScene("SpinLoopResultScene");
    Wait(1);
    Screenshot("total");
    const engine::Node* items = Find("DropItemParent[0]");
    ASSERT_TRUE(items);
    // An item's lower edge lies half its height below its position, measured from the top of the
    // row. An item of height 100 at -50 reaches down to 100 and just fits a row of 100; one more
    // unit is allowed for rounding.
    for (const auto& item : items->Children()) {
        if (item->IsActive()) // None hangs out of its row.
            EXPECT_LE(item->Size().y / 2 - item->AnchoredPosition().y, items->Size().y + 1);
    }
    Tap("OkButton");
    WaitUntilGone("SpinLoopResultScene");
    Wait(1);
    Screenshot("after");
    GoOn();
    // Fails the first tap on the album only; the button has to work again after the message is
    // closed.
    sandbox.Fail("api/GameInfo", {.status = ErrorStatusCode::StaminaRecoveryOverLimit});
    Tap("AlbumButton");
    WaitFor(WithText("閉じる"));
    Wait(0.5);
    Tap(WithText("閉じる"));
    Wait(1);
    Tap("AlbumButton");
    WaitForScene("SpinAlbumTerminalScene", 30);
    Wait(1.5);
    // The album was opened from the results, yet its way back leads to the lobby, which must be
    // usable from there.
    Tap("BackButton");
    WaitForScene("SpinTopScene");
    Wait(1);
    Tap("SpinSelectButton");
    WaitForScene("SpinSelectScene", 30);
}
