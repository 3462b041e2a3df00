/*
 * Photographs spin scenes with a studio and looks at the pictures it leaves behind. Each test logs
 * in, sets up a studio in UiGallery, gives it a round of snapshots and waits for the round to end.
 * The pictures are not handed back by the round itself: the tests look them up in the shared
 * ISpinUtil by the snapshot's data. A round is a task that runs while the game's frames go on, so
 * a second round or studio can come in between.
 */
#include "client/frame/services/Spin.h"
#include "client/spinsets/SpinSnapPhotographManager.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/io/Files.h"
#include "engine/scene/Scene.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"
#include "schema/messages/SpinAlbum.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct SnapshotTest : GameTest
{
    SnapshotTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 23, 12)}) {}

    SpinSnapPhotographManager& MakeStudio()
    {
        Start("UiGallery");
        LogIn();
        engine::Node* node = engine::SceneManager::Get().Find("UiGallery")->AddRoot("Photographer");
        auto* manager = node->AddComponent<SpinSnapPhotographManager>();
        manager->Init();
        return *manager;
    }
    // Makes a new object each time, without costumes. A picture is still found with another object
    // of the same id, as the lookup goes by content and not by identity.
    ISpinUtil::Snapshot Snapshot(int id)
    {
        return engine::New<SnapshotCreateData>(static_cast<SnapshotId>(id), SnapshotCreateData::Costumes{});
    }
    void Capture(SpinSnapPhotographManager& manager, SpinSnapPhotographManager::Snapshots snapshots)
    {
        const Task<> done = manager.CaptureSnap(std::move(snapshots), SnapshotSizeType::Custom, 360);
        WaitUntil(
            "the pictures", [&] { return done.IsDone(); }, 120);
    }
};

TEST_F(SnapshotTest, EverySceneHasAPictureOfItsOwn)
{
    SpinSnapPhotographManager& manager = MakeStudio();
    SpinSnapPhotographManager::Snapshots all;
    for (const MstSpinSnapshot& row : Service<ITable>().MstSpinSnapshotTable->All())
        all.push_back(Snapshot(static_cast<int>(row.SnapshotId)));
    EXPECT_GE(all.size(), 40U);
    Capture(manager, all);

    auto& spinUtil = Service<ISpinUtil>();
    engine::Node* sheet = engine::SceneManager::Get().Find("UiGallery")->AddRoot("Sheet");
    sheet->AddComponent<engine::Canvas>()->SetSorting("Top", 100);
    constexpr int columns = 12;
    constexpr float side = 132;
    for (std::size_t i = 0; i < all.size(); ++i) {
        auto texture = spinUtil.GetSpinSnapTexture(*all[i]);
        ASSERT_TRUE(texture) << static_cast<int>(all[i]->SnapshotId);
        engine::Node* node = sheet->AddChild("Picture");
        node->SetSizeDelta({side - 4, side - 4});
        // Centres a grid of 12 by 6: column 0 lies at -5.5 * 132 = -726 and column 11 at 726, row
        // 0 at 330 and row 5 at -330. Further rows would go on below.
        node->SetAnchoredPosition({(static_cast<float>(i % columns) - 5.5F) * side,
                                   (2.5F - static_cast<float>(i / columns)) * side});
        node->AddComponent<engine::RawImage>()->SetTexture(std::move(texture));
    }
    Wait(0.1);
    Screenshot("AllSnapshots");
}

TEST_F(SnapshotTest, EqualDataGiveEqualPictures)
{
    SpinSnapPhotographManager& manager = MakeStudio();
    engine::Node* screen = engine::SceneManager::Get().Find("UiGallery")->AddRoot("Screen");
    screen->AddComponent<engine::Canvas>()->SetSorting("Top", 100);
    engine::Node* picture = screen->AddChild("Picture");
    picture->SetAnchors({0, 0}, {1, 1}); // Nothing else is seen.
    picture->SetSizeDelta({0, 0});
    auto* image = picture->AddComponent<engine::RawImage>();
    auto& spinUtil = Service<ISpinUtil>();
    // Of the large scenes: there random things would show most.
    for (const int id : {201, 202, 203}) {
        std::string first;
        for (int i = 0; i < 2; ++i) {
            // Without this the picture of the pass before would still be on hand, and a picture
            // could be compared with itself.
            spinUtil.ReleaseAllTexture();
            Capture(manager, {Snapshot(id)});
            image->SetTexture(spinUtil.GetSpinSnapTexture(*Snapshot(id)));
            // No wait in the first pass, 0.7 s in the second: a picture that went on changing
            // after it was taken would differ here too.
            Wait(0.7 * i);
            const auto file = engine::Folders::Get().data / "picture.png";
            app.SaveScreenshot(file);
            const std::string shown = engine::ReadTextFile(file);
            // Two blank screens would be equal as well, but a plain picture compresses to a small
            // file.
            EXPECT_GT(shown.size(), 10000U);
            // The comparison is made inside EXPECT_TRUE, so a failure does not print the bytes of
            // both files, as EXPECT_EQ would.
            if (i == 0)
                first = shown;
            else
                EXPECT_TRUE(shown == first) << id;
        }
    }
}

TEST_F(SnapshotTest, TheNewestRoundWins)
{
    SpinSnapPhotographManager& manager = MakeStudio();
    auto& spinUtil = Service<ISpinUtil>();
    int completions = 0;
    manager.OnCompleteGenerateTexture = engine::Lasting([&] { ++completions; });
    const Task<> old = manager.CaptureSnap({Snapshot(1), Snapshot(2), Snapshot(3), Snapshot(4)});
    // Lets the old round get under way, so that the new one comes in the middle of it.
    app.StepFrames(4);
    Capture(manager, {Snapshot(5), Snapshot(6)});
    WaitUntil("the end of the old round", [&] { return old.IsDone(); });
    // The old task ends as well, so whoever awaits it does not hang, but it reports no completion:
    // the one call is the new round's.
    EXPECT_EQ(completions, 1);
    EXPECT_TRUE(spinUtil.ContaintsKeySpinSnapTexture(*Snapshot(6)));
    EXPECT_FALSE(spinUtil.ContaintsKeySpinSnapTexture(*Snapshot(4)));
}

/// The player looks at one picture while the others of the album are being taken. That screen has a studio of
/// its own, with which it only shares.
TEST_F(SnapshotTest, AStudioThatOnlyOpensLeavesTheRoundAlone)
{
    SpinSnapPhotographManager& manager = MakeStudio();
    const Task<> round = manager.CaptureSnap({Snapshot(1), Snapshot(2)}, SnapshotSizeType::Custom, 360);
    app.StepFrames(2);
    // This studio gets neither Init nor a round of its own: its mere creation must not cancel the
    // other's.
    engine::SceneManager::Get()
        .Find("UiGallery")
        ->AddRoot("Other")
        ->AddComponent<SpinSnapPhotographManager>();
    WaitUntil(
        "the pictures", [&] { return round.IsDone(); }, 120);
    EXPECT_TRUE(Service<ISpinUtil>().ContaintsKeySpinSnapTexture(*Snapshot(2)));
}

} // namespace
