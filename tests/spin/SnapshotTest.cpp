#include "client/frame/services/Spin.h"
#include "client/spinsets/SpinSnapPhotographManager.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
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
    constexpr int columns = 10;
    constexpr float side = 158;
    for (std::size_t i = 0; i < all.size(); ++i) {
        auto texture = spinUtil.GetSpinSnapTexture(*all[i]);
        ASSERT_TRUE(texture) << static_cast<int>(all[i]->SnapshotId);
        engine::Node* node = sheet->AddChild("Picture");
        node->SetSizeDelta({side - 4, side - 4});
        node->SetAnchoredPosition(
            {(static_cast<float>(i % columns) - 4.5F) * side, (2 - static_cast<float>(i / columns)) * side});
        node->AddComponent<engine::RawImage>()->SetTexture(std::move(texture));
    }
    Wait(0.1);
    Screenshot("AllSnapshots");
}

} // namespace
