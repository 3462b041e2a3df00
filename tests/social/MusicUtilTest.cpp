/*
 * Checks which of several competing music requests ends up sounding, and how newly received songs
 * are told from known ones. The fixture logs in for each test, and IsHeard waits for a request's
 * task and takes a null player to mean that it never sounded. The requests overlap, so the order
 * of the calls matters.
 */
#include "client/frame/services/MusicUtil.h"

#include "client/media/AudioManager.h"
#include "tests/social/SocialFixture.h"

using namespace k7n;

namespace {

class MusicUtilTest : public GameTest
{
protected:
    MusicUtilTest()
    {
        Start("UiGallery");
        LogIn();
    }
    IMusicUtil& Music() { return Service<IMusicUtil>(); }
    /// Whether it sounds in the end.
    bool IsHeard(const Task<IMusicUtil::Player>& music)
    {
        WaitUntil("music", [&] { return music.IsDone(); });
        return music.Result() != nullptr;
    }
};

} // namespace

TEST_F(MusicUtilTest, WhatWasAskedForLastIsHeard)
{
    // Songs have to be fetched first, what plays at home doesn't.
    const auto song = Music().PlayMusicAudio(MusicId{1}, MusicOutType::Profile);
    const auto home = Music().PlayHomeMusic();
    EXPECT_TRUE(IsHeard(home));
    EXPECT_FALSE(IsHeard(song));

    // Direct calls to AudioManager count as well: a song that is still being fetched gives way to
    // them.
    const auto left = Music().PlayMusicAudio(MusicId{1}, MusicOutType::Profile);
    Service<AudioManager>().PlayBGM({.cueSheetName = "local_bgm", .cueName = "title_bgm"}).Forget();
    EXPECT_FALSE(IsHeard(left));

    const auto stopped = Music().PlayMusicAudio(MusicId{2}, MusicOutType::Profile);
    Service<AudioManager>().StopBGM();
    EXPECT_FALSE(IsHeard(stopped));
    EXPECT_TRUE(IsHeard(Music().PlayMusicAudio(MusicId{2}, MusicOutType::Profile)));
    EXPECT_FALSE(IsHeard(Music().PlayMusicAudio(MusicId{999}, MusicOutType::Profile)));
}

TEST_F(MusicUtilTest, KnowsWhichSongsAreNew)
{
    // The cache is what later songs are compared with, so it has to be filled before they arrive.
    Music().CacheHaveMusic();
    EXPECT_TRUE(Music().GetReceivedMusicIds().empty());
    Send<CheatMusicAPI>({.IsAllHonorComplete = true});
    EXPECT_FALSE(Music().GetReceivedMusicIds().empty());
    EXPECT_EQ(Music().GetMusicDisplayName(MusicId{8}).second, "モモカ・シオン・ヒカリ");
    EXPECT_EQ(Music().GetMusicDisplayNameInformal(MusicId{8}).second, "");
}
