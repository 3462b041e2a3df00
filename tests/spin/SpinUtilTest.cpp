/*
 * Checks the shared spin service with a logged-in player: which files it fetches for the game, and
 * how it keeps the pictures of snapshots. The first test follows a download by the progress it
 * reports; the second puts in tiny textures by hand and looks them up by their data.
 */
#include "client/assets/ResourceManager.h"
#include "client/frame/services/Spin.h"
#include "client/user/UserData.h"
#include "engine/draw/Texture.h"
#include "schema/messages/Player.h"
#include "schema/messages/SpinAlbum.h"
#include "schema/messages/Teams.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct SpinUtilTest : GameTest
{
    SpinUtilTest()
    {
        Start("UiGallery");
        LogIn();
    }
    // This is set before the constructor's body runs, so the service must exist before Start and
    // LogIn.
    ISpinUtil& spin = Service<ISpinUtil>();
};

TEST_F(SpinUtilTest, ItDownloadsWhatIsMissingOneAfterAnother)
{
    // True means that something is still to be downloaded.
    EXPECT_TRUE(spin.CheckExistDownLoadResource());
    std::vector<float> progress;
    ResourceManager::SetProgressBarMethod(
        Lasting([&](float value, bool, bool) { progress.push_back(value); }));
    const Task<> download = spin.DownLoadSpinGameResource();
    WaitUntil(
        "the files", [&] { return download.IsDone(); }, 60);
    EXPECT_FALSE(spin.CheckExistDownLoadResource());
    ASSERT_GT(progress.size(), 60U);
    EXPECT_EQ(progress.front(), 0);
    EXPECT_EQ(progress.back(), 1);
    EXPECT_TRUE(std::ranges::is_sorted(progress));

    progress.clear();
    // With nothing missing the task is done at once, without a frame passing or any report of
    // progress.
    EXPECT_TRUE(spin.DownLoadSpinGameResource().IsDone());
    EXPECT_TRUE(progress.empty());

    // Another team member brings the two pictures of the cut-ins.
    Service<IUserData>().TeamSpinInfo->TeamMember5 = static_cast<CharacterCardId>(19);
    EXPECT_TRUE(spin.CheckExistDownLoadResource());
}

TEST_F(SpinUtilTest, EqualSnapshotsShareOnePicture)
{
    const auto snapshot = [&](std::initializer_list<std::uint32_t> costumes) {
        SpinSnapshotDetail detail{.SnapshotId = static_cast<SnapshotId>(101)};
        for (const std::uint32_t id : costumes)
            detail.SetCostumeMiniIds.push_back(static_cast<CostumeMiniId>(id));
        return spin.SnapshotDetailToSnapshotCreateData(detail);
    };
    const auto picture = engine::Texture::Make({1, 1, {255, 255, 255, 255}});
    const auto later = engine::Texture::Make({1, 1, {0, 0, 0, 255}});
    spin.AddSpinSnapTexture(snapshot({1, 2}), picture, "first");
    // The order of the costumes does not matter, so this is the same snapshot again: the first
    // picture and its name stay, and the second is not taken.
    spin.AddSpinSnapTexture(snapshot({2, 1}), later, "second");
    EXPECT_EQ(spin.GetSpinSnapTexture(*snapshot({2, 1})), picture);
    EXPECT_FALSE(spin.ContaintsKeySpinSnapTexture(*snapshot({1})));
    EXPECT_EQ(spin.GetAllSnapTextureName(), std::vector<std::string>{"first"});

    // A destroyed picture leaves its entry behind: the key is still found, but the lookup gives
    // null.
    picture->Destroy();
    EXPECT_FALSE(spin.GetSpinSnapTexture(*snapshot({1, 2})));
    EXPECT_TRUE(spin.ContaintsKeySpinSnapTexture(*snapshot({1, 2})));
    // The service destroys the texture for sharing on release, even though the test still holds a
    // pointer to it.
    spin.SetSpinSnapTextureForShare(later);
    spin.ReleaseSpinSnapTextureForShare();
    EXPECT_TRUE(later->IsDestroyed());
}

} // namespace
