/*
 * Drives the album calls through a signed-up Caller and compares what the server then reports as
 * short strings. Collect files snapshots, Rearrange reorders the first album, and Show renders an
 * album as snapshot numbers with a star after the cover, so "1 2* " means two pictures with the
 * second as cover. Show asks the server anew each time, so the strings reflect stored state, not a
 * call's own reply.
 */
#include "schema/messages/Cheats.h"
#include "schema/messages/SpinAlbum.h"
#include "tests/sandbox/SandboxGame.h"

using namespace k7n;

namespace {

constexpr AlbumNo First{1};
constexpr AlbumNo Second{2};
constexpr auto Refused = ErrorStatusCode::InvalidPostParameter;

class SandboxAlbum : public SandboxGame
{
protected:
    /// Files new snapshots, each in the first album's next place.
    void Collect(std::uint32_t count)
    {
        AddSpinSnapshotKeepInParam more;
        for (std::uint32_t id = 1; id <= count; ++id)
            more.SnapshotIds.push_back(static_cast<SnapshotId>(id));
        // The server hands out the KeepNo of a new snapshot, so the adding below has to work from
        // this reply. If the call is refused the list is empty, nothing is added and the status
        // stays that of the refusal.
        const auto keeps =
            player.Call<AddSpinSnapshotKeepOutParam>("debug/AddSpinSnapshotKeep", more).SpinKeepInfos;
        for (const auto& keep : keeps)
            player.Call<SpinAlbumAddOutParam>("SpinAlbumAdd",
                                              SpinAlbumAddInParam{.KeepNo = keep->KeepNo, .AlbumNo = First});
    }
    /// Its snapshots in their order, and its cover.
    std::string Show(AlbumNo number)
    {
        const auto spin = Info(player, {GameInfoCode::SpinInfo}).SpinInfo;
        std::string text;
        for (const auto& album : spin->SpinAlbumInfos) {
            if (album->AlbumNo != number)
                continue;
            // Places count from 1 and the first missing one ends the loop, so a gap in the
            // numbering would cut the text short and fail the comparison.
            for (std::uint32_t place = 1; const auto* page = album->SpinSnapshotDetails.Find(place); ++place)
                text += std::to_string(static_cast<std::uint32_t>((*page)->SnapshotId)) +
                        (place == album->CoverSnapshotPositionNo ? "* " : " ");
        }
        return text;
    }
    void Rearrange(std::vector<std::uint32_t> order)
    {
        player.Call<SpinSnapshotRearrangeOutParam>(
            "SpinSnapshotRearrange",
            SpinSnapshotRearrangeInParam{.AlbumNo = First, .OrderSnapshotPositionNos = order});
    }
    Caller player = SignUp("phone");
};

TEST_F(SandboxAlbum, KeepsItsCoverWhateverItsPicturesDo)
{
    Collect(5);
    player.Call<SpinAlbumEditOutParam>(
        "SpinAlbumEdit",
        SpinAlbumEditInParam{.AlbumNo = First, .AlbumName = "夏", .CoverSnapshotPositionNo = 4});
    EXPECT_EQ(Show(First), "1 2 3 4* 5 ");
    // The list names old places in their new order: the picture at place 4 comes first, and the
    // cover moves with it from 4 to 1.
    Rearrange({4, 5, 3, 1, 2});
    EXPECT_EQ(Show(First), "4* 5 3 1 2 ");
    player.Call<SpinSnapshotDeleteOutParam>(
        "SpinSnapshotDelete", SpinSnapshotDeleteInParam{.AlbumNo = First, .DeleteSnapshotPositionNo = 2});
    EXPECT_EQ(Show(First), "4* 3 1 2 ");
    player.Call<SpinAlbumMoveOutParam>("SpinAlbumMove", SpinAlbumMoveInParam{.SourceAlbumNo = First,
                                                                             .MoveSnapshotPositionNo = 1,
                                                                             .DestinationAlbumNo = Second});
    EXPECT_EQ(Show(First), "3 1 2 ") << "without it, there is none";
    EXPECT_EQ(Show(Second), "4 ");
}

TEST_F(SandboxAlbum, RefusesWhatCannotBe)
{
    Collect(20);
    const std::string before = Show(First);
    // For 20 pictures these are a list too short, an empty one, a place below the first and a
    // place past the last.
    for (const std::vector<std::uint32_t>& order : {std::vector<std::uint32_t>{1, 2}, {}, {0}, {21}}) {
        Rearrange(order);
        EXPECT_EQ(player.status, Refused);
    }
    // Length and range are right here, which leaves the repetition as the ground for refusal.
    Rearrange(std::vector<std::uint32_t>(20, 1));
    EXPECT_EQ(player.status, Refused) << "twenty times the same";
    for (const char* name : {"", "じゅういちもじのなまえだ"}) {
        player.Call<SpinAlbumEditOutParam>("SpinAlbumEdit",
                                           SpinAlbumEditInParam{.AlbumNo = First, .AlbumName = name});
        EXPECT_EQ(player.status, Refused) << name;
    }
    Collect(1);
    EXPECT_EQ(player.status, Refused) << "it is full";
    EXPECT_EQ(Show(First), before);
}

} // namespace
