/*
 * Checks the text form of a score and the music made from it. Each text is put behind a common
 * head, which sets tempo, key, parts and one groove, and is then read by Score::Read. The tests
 * look at the notes, words and errors that come out, and the last one performs a score and
 * measures the sound.
 */
#include "tests/sound/SoundFixture.h"
#include "tools/soundbank/Band.h"
#include "tools/soundbank/Keys.h"
#include "tools/soundbank/Loudness.h"

#include <cmath>

using k7n::soundbank::Perform;
using k7n::soundbank::Samples;
using k7n::soundbank::SamplingRate;
using k7n::soundbank::Score;

namespace {

constexpr const char* Head = R"(
tempo 120
key   Cm
tune  melody singer
bass  bass fingers
drums drums kit
groove beat
  kick X. .. X. ..
)";

// Gives the message of the failure, or "none" when the text was read without one, so that a
// missing error fails the search for its words.
std::string ErrorOf(const std::string& text)
{
    try {
        Score::Read(Head + text);
    } catch (const std::exception& e) {
        return e.what();
    }
    return "none";
}

} // namespace

TEST(Score, DividesABarByItsBlanksAndSigns)
{
    const Score score = Score::Read(std::string(Head) + R"(
section verse
  chords VIm | IV V
  melody 6--- | 1'2' 3'- 123 .5
form verse verse+2)");
    const std::vector<Score::Note>& notes = score.parts[0].notes;
    // Start in beats from the beginning of the song, and pitch in semitones.
    const auto at = [&](std::size_t i) { return std::pair(notes[i].start, notes[i].pitch); };
    // The numbers count from E flat, whose notes are those of C minor.
    EXPECT_EQ(at(0), std::pair(0.0, 72));
    EXPECT_EQ(notes[0].length, 4);
    EXPECT_EQ(at(2), std::pair(4.5, 77));
    EXPECT_EQ(notes[3].length, 1);
    // Three signs share the third beat of the second bar, so the second of them starts a third of
    // a beat after 6.
    EXPECT_NEAR(notes[5].start, 6 + 1.0 / 3, 1e-9);
    EXPECT_EQ(at(7), std::pair(7.5, 70));
    // The second verse begins after two bars, at beat 8, and "+2" lifts its first note from 72 to
    // 74.
    EXPECT_EQ(at(8), std::pair(8.0, 74));
    EXPECT_EQ(score.Bars(), 4);
    EXPECT_EQ(k7n::soundbank::Tonality(score.sections[0].key), "Cmin_Ebmaj");
    EXPECT_EQ(k7n::soundbank::Tonality(score.sections[1].key), "Dmin_Fmaj");
}

TEST(Score, GivesEachNoteItsSyllableAndEachLineItsMoment)
{
    const Score score = Score::Read(std::string(Head) + R"(
section verse
  chords I | I
  melody .1 23 5- 3- | 1- -- 2- --
  words  幕があく = まくがあく
  words  いま = い+まあ
form verse)");
    ASSERT_EQ(score.words.size(), 2U);
    EXPECT_EQ(score.words[0].text, "幕があく");
    // The line begins with its first note, which comes after a rest of half a beat.
    EXPECT_EQ(score.words[0].at, 0.5);
    // The first line takes five notes, which leaves two for the second. Its three syllables fit
    // because the plus sign joins two of them.
    EXPECT_EQ(score.words[1].at, 4);
    EXPECT_EQ(score.parts[0].notes[2].syllable, "が");
}

TEST(Score, TellsWhereAMistakeIs)
{
    EXPECT_NE(ErrorOf("section a\n chords VIII\nform a").find("section a"), std::string::npos);
    EXPECT_NE(ErrorOf("section a\n flute 123\nform a").find("there is no part \"flute\""), std::string::npos);
    EXPECT_NE(
        ErrorOf("section a\n chords I\n melody 12\n words 幕 = まくが\nform a").find("the tune 2 notes"),
        std::string::npos);
    EXPECT_NE(ErrorOf("section a\n chords I\nform b").find("there is no \"b\""), std::string::npos);
}

TEST(Score, IsPlayedOnTheBeatAndAtItsLoudness)
{
    const Score score = Score::Read(std::string(Head) + R"(
section a
  chords I | IV | V | I
  drums  beat
form a a)");
    const Samples samples = Perform(score);
    EXPECT_NEAR(k7n::soundbank::MeasureLoudness(samples), k7n::soundbank::MusicLoudness, 0.2);
    float highest = 0;
    for (const float sample : samples)
        highest = std::max(highest, std::abs(sample));
    EXPECT_LT(highest, 0.9F);
    // The kick falls on every second beat: silence ends there to the sample.
    for (std::size_t beat = 2; beat < 32; beat += 2) {
        // At tempo 120 a beat is half a second, so beat 2 is at frame SamplingRate. Beat 0 is left
        // out, as it has no frames before it to compare.
        const std::size_t frame = beat * SamplingRate / 2;
        // The samples are stereo pairs: this is the left side's change from the frame before.
        const auto move = [&](std::size_t at) { return std::abs(samples[at * 2] - samples[at * 2 - 2]); };
        EXPECT_GT(move(frame + 1), 4 * move(frame - 1)) << beat;
    }
}
