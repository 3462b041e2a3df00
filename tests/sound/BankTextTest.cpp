/*
 * Builds banks from XML text and checks them by playing: beats, markers, labels and the sound
 * itself have to come when the text asks for them. BuildBank makes the files, AddCueSheet takes
 * them in, and a player runs while Step or Listen moves the time on. Handlers gather what the
 * player tells, so they are added before the first step. Faulty texts have to fail with a message
 * that names the cause.
 */
#include "tools/soundbank/BankText.h"

#include "tests/sound/SoundFixture.h"

using namespace engine;
using k7n::soundbank::BuildBank;

namespace {

std::string ErrorOf(const char* xml)
{
    try {
        BuildBank(xml);
    } catch (const std::exception& e) {
        return e.what();
    }
    // Contains none of the expected words, so a faulty text that is accepted fails the test as
    // well.
    return "none";
}

} // namespace

using BankText = SoundFixture;

TEST_F(BankText, MakesMusicWhoseBeatsAreTheToldOnes)
{
    const auto files = BuildBank(R"(
        <bank stream="true">
            <selector name="combo_se_tonality" label="Cmaj"/>
            <cue name="stage" category="music">
                <song style="dance" bpm="150" bars="4" seed="5"/>
                <beats perBeat="4"/>
                <marker at="3 bars" name="limit_voice"/>
                <label at="2 bars" selector="combo_se_tonality" label="Fmin"/>
            </cue>
        </bank>)");
    EXPECT_FALSE(files.stream.empty());
    audio->AddCueSheet("music", files.bank, files.stream);
    EXPECT_EQ(audio->GlobalSelectorLabel("combo_se_tonality"), "Cmaj");
    auto player = audio->MakePlayer();
    player->SetCue("music", "stage");
    player->Start();
    int beats = 0;
    double limitAt = 0;
    player->beat.Add(engine::Lasting([&](const BeatInfo&) { ++beats; }));
    player->marker.Add(engine::Lasting([&](std::string_view) { limitAt = loop.UnscaledTime(); }));
    // Four bars of four beats at 150 bpm, 0.4 s each, make 6.4 s. With perBeat at 4, each of the
    // 16 beats is told as four, hence 64. The marker at three bars falls at 4.8 s, give or take a
    // frame.
    Step(4 * 4 * 0.4);
    EXPECT_EQ(beats, 4 * 16);
    EXPECT_NEAR(limitAt, 3 * 4 * 0.4, 1.0 / 60);
    EXPECT_EQ(audio->GlobalSelectorLabel("combo_se_tonality"), "Fmin");
}

TEST_F(BankText, PlaysAWrittenSongAndTellsItsSectionsAndScale)
{
    const auto files = BuildBank(R"(
        <bank stream="true">
            <selector name="combo_se_tonality" label="none"/>
            <cue name="stage" category="music">
                <beats perBeat="4"/>
                <song>
                    tempo 120
                    key   F
                    bass  bass fingers
                    section verse
                      chords I | V
                      bass   1 1 1 1
                    form verse verse+1
                </song>
            </cue>
        </bank>)");
    audio->AddCueSheet("music", files.bank, files.stream);
    auto player = audio->MakePlayer();
    player->SetCue("music", "stage");
    std::vector<std::string> told;
    int beats = 0;
    player->marker.Add(engine::Lasting([&](std::string_view name) { told.emplace_back(name); }));
    player->beat.Add(engine::Lasting([&](const BeatInfo&) { ++beats; }));
    player->Start();
    // Two chords of a bar each at 120 bpm make a verse of 4 s. After 3 s the first verse still
    // sounds in F; after 8.1 s the song is over, and the second verse has set the label half a
    // tone higher.
    Step(3);
    EXPECT_EQ(audio->GlobalSelectorLabel("combo_se_tonality"), "Dmin_Fmaj");
    Step(5.1);
    EXPECT_EQ(audio->GlobalSelectorLabel("combo_se_tonality"), "Ebmin_Gbmaj");
    EXPECT_EQ(told, (std::vector<std::string>{"verse", "verse", "end"}));
    EXPECT_GE(beats, 64);
}

TEST_F(BankText, PlaysNotesOnTheBeatsThatItTells)
{
    const auto files = BuildBank(R"(
        <bank>
            <cue name="drum">
                <notes play="kick" gap="0.4" length="0.05">C2 C2 C2 C2 C2 C2</notes>
                <beats bpm="150"/>
            </cue>
        </bank>)");
    audio->AddCueSheet("drums", files.bank);
    auto player = audio->MakePlayer();
    player->SetCue("drums", "drum");
    player->Start();
    std::vector<double> told;
    // A frame tells a beat a little late, and progress is the part of the beat gone by since.
    // Taking it off the clock gives the beat's own time: a progress of 0.2 means 0.08 s ago.
    player->beat.Add(engine::Lasting(
        [&](const BeatInfo& info) { told.push_back(loop.UnscaledTime() - info.progress * 0.4); }));
    const std::vector<float> mix = Listen(2.4);
    ASSERT_EQ(told.size(), 6U);
    for (const double beat : told) {
        const auto at = static_cast<std::size_t>(std::lround(beat * rate));
        const auto loudest = [&](std::size_t from, std::size_t to) {
            return *std::max_element(mix.begin() + static_cast<std::ptrdiff_t>(from),
                                     mix.begin() + static_cast<std::ptrdiff_t>(to));
        };
        EXPECT_GT(loudest(at, at + 480), 0.2F);
        // The first beat lies at the start of the mix, with nothing before it to look at.
        if (at > 480)
            EXPECT_LT(loudest(at - 480, at - 1), 0.02F);
    }
}

TEST_F(BankText, NamesWhatIsWrong)
{
    const std::pair<const char*, const char*> cases[] = {
        {"<bank>\n<cue\n</bank>", "line 3"},
        {"<bank><cue name='a'><notes play='tuba'>C4</notes></cue></bank>", "tuba"},
        {"<bank><cue name='a'><speech by='nobody'>あ</speech></cue></bank>", "nobody"},
        {"<bank><cue name='a'><notes play='bell'>H4</notes></cue></bank>", "H4"},
        {"<bank><cue name='a'><song style='polka'/></cue></bank>", "polka"},
        {"<bank><cue name='a'/><cue name='a'/></bank>", "\"a\""},
        {"<bank><cue name='a'><marker at='5 bars' name='end'/></cue></bank>", "marker"},
        {"<bank><cue name='a'><choose cue='b'/></cue></bank>", "choice"},
        {"<bank><cue name='a' category='noise'/></bank>", "noise"},
        {"<sounds/>", "<bank>"},
    };
    for (const auto& [xml, expected] : cases)
        EXPECT_NE(ErrorOf(xml).find(expected), std::string::npos) << xml << ": " << ErrorOf(xml);
}
