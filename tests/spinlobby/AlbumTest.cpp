/*
 * Takes the album screens through filing, sorting, naming, deleting and sharing. Collect puts
 * snapshots on the account and files some of them by calls to the server, OpenAlbums and OpenAlbum
 * walk to the screens, and the tests then tap and drag like a player. What came of it is mostly
 * read from the player's tables, with Pages and Album, rather than from the screen. Buttons count
 * from 0, while positions in an album count from 1.
 */
#include "client/user/UserTables.h"
#include "engine/draw/Canvas.h"
#include "engine/io/Files.h"
#include "engine/ui/Pointer.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"
#include "tests/spinlobby/SpinScreensTest.h"

#include <algorithm>

using namespace k7n;

namespace {

constexpr AlbumNo First{1};
constexpr AlbumNo Second{2};

struct SpinAlbums : SpinScreensTest
{
    /// Snapshots from all stages, of which the first `filed` lie in the first album.
    void Collect(std::size_t count, std::size_t filed)
    {
        Begin();
        std::vector<SnapshotId> all;
        for (const auto& row : Service<ITable>().MstSpinSnapshotTable->All())
            all.push_back(row.SnapshotId);
        std::vector<SnapshotId> some;
        // Steps of 7 spread the picks over the table: four picks take rows 0, 7, 14 and 21. They
        // are all different as long as the table has at least `count` rows and their number is not
        // divisible by 7; with 42 rows the seventh pick would be row 0 again.
        for (std::size_t i = 0; i < count; ++i)
            some.push_back(all[i * 7 % all.size()]);
        Send(engine::New<AddSpinSnapshotKeepAPI>(AddSpinSnapshotKeepInParam{.SnapshotIds = some}));
        // `filed` must not exceed `count`, or the keeps can run out and front() has nothing to
        // give. The list is read anew each time, as a filed picture leaves it.
        for (std::size_t i = 0; i < filed; ++i) {
            const auto keeps = Player().UserSpinSnapTable->GetAllSpinKeepInfoData();
            Send(engine::New<SpinAlbumAddAPI>(
                SpinAlbumAddInParam{.KeepNo = keeps.front()->KeepNo, .AlbumNo = First}));
        }
    }
    void OpenAlbums()
    {
        Service<SceneLoaderManager>().OpenSpinTopSceneAtNotReturnHome().Forget();
        WaitForScene("SpinTopScene", 30);
        Wait(1.5);
        Tap("SpinAlbumButton");
        WaitForScene("SpinAlbumTerminalScene");
        Wait(1);
    }
    void OpenAlbum(std::size_t count, std::size_t filed)
    {
        Collect(count, filed);
        OpenAlbums();
        Tap("ContentBasePrefab[0]");
        WaitForScene("SpinAlbumScene");
        Wait(1);
    }
    engine::Shared<SpinAlbumInfo> Album(AlbumNo number)
    {
        return Player().UserSpinSnapTable->FindByAlbumNo(number);
    }
    /// The snapshots of an album in their order.
    std::vector<SnapshotId> Pages(AlbumNo number)
    {
        // Reads positions 1, 2, 3 and so on up to the first that is missing. This needs places
        // without gaps: with 1, 2 and 4 only two pages would come back.
        std::vector<SnapshotId> pages;
        const auto album = Album(number);
        for (std::uint32_t position = 1; const auto* page = album->SpinSnapshotDetails.Find(position);
             ++position)
            pages.push_back((*page)->SnapshotId);
        return pages;
    }
    engine::Vec2 PlaceOf(const Target& target)
    {
        const engine::Node* node = Find(target);
        return engine::LocalToScreen(*node, node->LocalRect().Center());
    }
    /// As a mouse does it.
    void Carry(const Target& target, engine::Vec2 to)
    {
        // The pointer rests for a moment before it moves and then takes 20 steps, one a frame, so
        // the screen sees a drag and not a jump. It is still down at the end: the caller must let
        // go with PointerUp.
        engine::Input& input = engine::Input::Get();
        const engine::Vec2 from = PlaceOf(target);
        input.PointerDown(0, from);
        Wait(0.3);
        for (int i = 1; i <= 20; ++i) {
            input.PointerMove(0, engine::Lerp(from, to, static_cast<float>(i) / 20));
            app.StepFrames(1);
        }
        Wait(0.5);
    }
};

} // namespace

TEST_F(SpinAlbums, ShowWhatIsFiledAndWhatIsNot)
{
    Collect(24, 17);
    OpenAlbums();
    Wait(2);
    Screenshot("terminal");
    Tap("TransitionKeepButton");
    WaitForScene("SpinAlbumKeepScene");
    Wait(2);
    Screenshot("keeps");
    Tap("SnapButton[0]");
    WaitForScene("SpinSnapPreviewScene");
    Wait(2);
    Screenshot("preview");
    Tap("AlbumMoveButton");
    Wait(1);
    // For a picture from the keeps the list begins with the first album, so entry 1 is the second.
    Tap("AlbumSelectButtonContentLoop/ContentBasePrefab[1]");
    Wait(0.3);
    Screenshot("move");
    Tap("OkButton");
    WaitUntilGone("SpinSnapPreviewScene");
    Wait(1);
    EXPECT_EQ(Pages(Second).size(), 1U);
    Screenshot("moved");
    Tap("SpinAlbumKeepScene/BackButton");
    WaitUntilGone("SpinAlbumKeepScene");
    Wait(1);
    EXPECT_TRUE(IsVisible(WithText("1 / 20")));
    EXPECT_TRUE(IsVisible(WithText("17 / 20")));
}

TEST_F(SpinAlbums, AreRearrangedByHand)
{
    OpenAlbum(17, 17);
    Wait(1.5);
    Screenshot("album");
    std::vector<SnapshotId> order = Pages(First);
    Tap("AlbumSortButton");
    Wait(1);
    Screenshot("sorting");
    // Taken before the drag, as the buttons may change places during it.
    const engine::Vec2 to = PlaceOf("SnapButton[7]");
    Carry("SnapButton[1]", to + engine::Vec2{30, 40});
    Screenshot("held");
    engine::Input::Get().PointerUp(0, to);
    Wait(0.5);
    Screenshot("dropped");
    // The picture at index 1 lands at index 7 and those between move up by one: 0 1 2 3 4 5 6 7 8
    // becomes 0 2 3 4 5 6 7 1 8.
    std::rotate(order.begin() + 1, order.begin() + 2, order.begin() + 8);
    Tap("AlbumSortFinishButton");
    Wait(1);
    EXPECT_EQ(Pages(First), order);
    Screenshot("done");
}

TEST_F(SpinAlbums, GetANameAndACoverWhenTheyAreLeft)
{
    OpenAlbum(4, 4);
    Tap("AlbumNameChangeButton");
    Wait(0.7);
    Tap("NewAlbumNameInputField");
    Press("Ctrl+A");
    // Typing replaces the old name, which is selected. Of these twelve characters the album keeps
    // ten.
    Type("はじめてのスピン日和です");
    Wait(0.2);
    Screenshot("name");
    Tap("OkButton");
    Wait(0.7);
    Tap("SnapButton[2]");
    WaitForScene("SpinSnapPreviewScene");
    Wait(1.5);
    Tap("FavoriteToggle");
    Wait(0.3);
    Screenshot("favorite");
    Tap("ReturnButton");
    WaitUntilGone("SpinSnapPreviewScene");
    Wait(1);
    Screenshot("named");
    // The new cover has not reached the album's data yet. That happens on leaving the album, and
    // button 2 then stands as position 3.
    EXPECT_EQ(Album(First)->CoverSnapshotPositionNo, 0U);
    Tap("BackButton");
    WaitUntilGone("SpinAlbumScene");
    Wait(2);
    EXPECT_EQ(Album(First)->AlbumName, "はじめてのスピン日和");
    EXPECT_EQ(Album(First)->CoverSnapshotPositionNo, 3U);
    Screenshot("terminal");
}

TEST_F(SpinAlbums, KeepTheirNewCoverWhenAnotherPictureIsDeleted)
{
    OpenAlbum(4, 4);
    Tap("SnapButton[2]");
    WaitForScene("SpinSnapPreviewScene");
    Wait(1);
    Tap("FavoriteToggle");
    Tap("ReturnButton");
    WaitUntilGone("SpinSnapPreviewScene");
    Wait(1);
    Tap("SnapButton[0]");
    WaitForScene("SpinSnapPreviewScene");
    Wait(1);
    // The chosen cover, position 3, is still unwritten when the first picture goes. The places
    // close up, so the same picture must be written as position 2 on leaving; an unchanged 3 would
    // name its neighbour.
    Tap("DeleteButton");
    Wait(0.7);
    Tap("OkButton");
    WaitUntilGone("SpinSnapPreviewScene");
    Wait(1);
    Tap("BackButton");
    WaitUntilGone("SpinAlbumScene");
    EXPECT_EQ(Album(First)->SpinSnapshotDetails.size(), 3U);
    EXPECT_EQ(Album(First)->CoverSnapshotPositionNo, 2U);
}

TEST_F(SpinAlbums, LoseWhatIsDeletedOrMoved)
{
    OpenAlbum(5, 5);
    const auto before = Pages(First);
    Tap("SnapButton[1]");
    WaitForScene("SpinSnapPreviewScene");
    Wait(1);
    Tap("DeleteButton");
    Wait(0.7);
    Screenshot("delete");
    Tap("OkButton");
    WaitUntilGone("SpinSnapPreviewScene");
    Wait(1);
    EXPECT_EQ(Pages(First), (std::vector{before[0], before[2], before[3], before[4]}));
    EXPECT_FALSE(IsVisible("SnapButton[4]"));

    Tap("SnapButton[0]");
    WaitForScene("SpinSnapPreviewScene");
    Wait(1);
    Tap("AlbumMoveButton");
    Wait(0.7);
    // The list leaves out the album the picture lies in: coming from the first, entry 0 is already
    // the second album.
    Tap("AlbumSelectButtonContentLoop/ContentBasePrefab[0]");
    Screenshot("move");
    Tap("OkButton");
    WaitUntilGone("SpinSnapPreviewScene");
    Wait(1);
    EXPECT_EQ(Pages(First), (std::vector{before[2], before[3], before[4]}));
    EXPECT_EQ(Pages(Second), std::vector{before[0]});
}

/// The places have closed up by then: deleting once more would take another picture.
TEST_F(SpinAlbums, LoseOnePictureThoughTheServersAnswerIsLost)
{
    OpenAlbum(4, 4);
    const auto before = Pages(First);
    Tap("SnapButton[1]");
    WaitForScene("SpinSnapPreviewScene");
    Wait(1);
    Tap("DeleteButton");
    Wait(0.7);
    // The server deletes the picture, but its answer is lost. Were position 2 then deleted again,
    // that would take before[2], and only before[0] and before[3] would be left.
    sandbox.Fail("api/SpinSnapshotDelete", {.cut = SandboxFault::Cut::AfterWork});
    Tap("OkButton");
    WaitFor("Window/Button2");
    Wait(0.5);
    Tap("Window/Button2");
    WaitUntilGone("SpinSnapPreviewScene");
    Wait(1);
    EXPECT_EQ(Pages(First), (std::vector{before[0], before[2], before[3]}));
    EXPECT_FALSE(IsVisible("SnapButton[3]"));
}

TEST_F(SpinAlbums, ShareAPictureOfASnapshot)
{
    OpenAlbum(7, 7);
    Tap("SnapButton[6]");
    WaitForScene("SpinSnapPreviewScene");
    Wait(1.5);
    // Takes away what the phone has recorded so far, so that only what follows the tap is seen.
    phone->Take();
    Tap("ShareButton");
    std::vector<std::string> asked;
    WaitUntil("the share sheet", [&] {
        // Taking empties the record, so the result of the poll that found something has to be kept
        // for the checks below.
        asked = phone->Take();
        return !asked.empty();
    });
    EXPECT_TRUE(asked[0].starts_with("Share(")) << asked[0];
    const auto picture =
        engine::Bitmap::Decode(engine::ReadFile(engine::Folders::Get().data / "cache/ScreenShot.png"));
    EXPECT_EQ(picture.width, 1600);
    Wait(1);
    Screenshot("after");
}

TEST_F(SpinAlbums, KeepTheirNamesWhicheverWayTheyAreLeft)
{
    OpenAlbum(2, 2);
    Tap("AlbumNameChangeButton");
    Wait(0.7);
    Tap("NewAlbumNameInputField");
    Press("Ctrl+A");
    Type("夏");
    Tap("OkButton");
    Wait(0.7);
    // Loads another scene in place of the album, without its BackButton: the new name must be
    // saved on this way out too.
    Await(Service<ISceneLoader>().LoadSceneAsync("HomeScene", LoadSceneMode::Single));
    WaitForScene("HomeScene", 30);
    Wait(1);
    EXPECT_EQ(Album(First)->AlbumName, "夏");
}
