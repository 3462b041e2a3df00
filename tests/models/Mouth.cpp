/*
 * Tests how a model's mouth follows a voice or a text. Singer stands in for an audio player and
 * holds one vowel, which the analyzer attached in MouthTest listens to; its loudness, voice and
 * status can be changed in the middle of a test. Other tests use recorded cues of the cast, a text
 * without sound, or the vowel tables alone. The opening and the shape of the mouth are separate
 * parameters and are checked separately.
 */
#include "client/media/AudioManager.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundSource.h"
#include "tests/models/ModelTest.h"
#include "tests/sound/Voice.h"
#include "tools/cast/Look.h"

namespace k7n {
namespace {

using engine::PlayerStatus;

/// A player with a voice that holds one vowel.
class Singer : public engine::AudioPlayer
{
public:
    float loudness = 1;
    std::vector<float> voice = engine::Speak(120, {800, 1250, 2700});
    PlayerStatus status = PlayerStatus::Playing;

    PlayerStatus Status() const override { return status; }
    // Each call copies from the start of the voice, so the sound stays the same however much time
    // passes. The span must not be longer than the voice.
    int ReadSamples(std::span<float> out) const override
    {
        for (std::size_t i = 0; i < out.size(); ++i)
            out[i] = voice[i] * loudness;
        return static_cast<int>(out.size());
    }

    void SetCue(std::string_view, std::string_view) override {}
    void SetSource(std::unique_ptr<engine::SoundSource>) override {}
    void SetStartTime(std::int64_t) override {}
    void SetVolume(float) override {}
    void SetPitch(float) override {}
    void SetLoop(bool) override {}
    void SetSelectorLabel(std::string_view, std::string_view) override {}
    void SetCategory(int) override {}
    void SetControl(std::string_view, float) override {}
    void Start() override {}
    void Stop(bool) override { status = PlayerStatus::Stopped; }
    void Pause(bool) override {}
    bool IsPaused() const override { return false; }
    std::int64_t TimeMs() const override { return 0; }
    void AttachFader() override {}
    void DetachFader() override {}
    void SetFadeIn(int) override {}
    void SetFadeOut(int) override {}
    bool IsFading() const override { return false; }
    void StartOnBeat(std::string_view, std::string_view) override {}
};

class MouthTest : public ModelTest
{
protected:
    // Both members are initialised before this body runs, so the analyzer can be attached to the
    // singer here.
    MouthTest() { audio->GetLipSyncAnalyzerManager().GetNextAnalyzer()->AttachToPlayer(singer.Get()); }

    Own<AudioManager> audio = engine::New<AudioManager>();
    Own<Singer> singer = engine::New<Singer>();
};

TEST_F(MouthTest, FollowsTheVoiceUntilItEnds)
{
    PuppetController* puppet = Make("sora_1");
    puppet->PlayExpression("exp_smile01", 0);
    Wait(0.5);
    // The smile has to be there first, or its drop to 0 under the voice would prove nothing.
    EXPECT_FLOAT_EQ(Value(puppet, "ParamMouthForm2"), 1);
    puppet->SetLipsSoundPlayer(singer.Get(), LipSyncMode::RealTimeVowels);
    Wait(0.5);
    // Turns the measured volume into an opening: -40 gives 0, -20 gives about 0.62, and 0 gives
    // 1.29, which is cut to 1.
    const float expected = std::clamp(std::pow(puppet->MouthVolume + 40, 1.07F) / 40, 0.0F, 1.0F);
    EXPECT_GT(expected, 0.3F);
    EXPECT_NEAR(puppet->MouthOpening, expected, 0.05F);
    EXPECT_NEAR(Value(puppet, "ParamMouthOpenY"), puppet->MouthOpening, 0.01F);
    EXPECT_FLOAT_EQ(Value(puppet, "ParamMouthForm2"), 0) << "the smile makes room";

    singer->voice = engine::Speak(120, {300, 2300, 3000}); // i
    Wait(0.4);
    // Kept in a variable because the next vowel moves the same parameter: "i" must pull it above
    // zero and "o" below.
    const float wide = Value(puppet, "ParamMouthForm");
    singer->voice = engine::Speak(120, {500, 850, 2500}); // o
    Wait(0.4);
    EXPECT_GT(wide, 0.05F);
    EXPECT_LT(Value(puppet, "ParamMouthForm"), -0.2F);

    singer->loudness = 0;
    Wait(0.5);
    EXPECT_NEAR(puppet->MouthOpening, 0, 0.01F);
    singer->loudness = 1;
    Wait(0.3);
    // The end of playback acts differently from silence: the opening drops to 0 at once, while the
    // smile still needs time to come back.
    singer->status = PlayerStatus::PlayEnd;
    Wait(0.02);
    EXPECT_FLOAT_EQ(Value(puppet, "ParamMouthOpenY"), 0) << "in that very frame";
    EXPECT_LT(Value(puppet, "ParamMouthForm2"), 0.2F);
    Wait(0.4);
    EXPECT_FLOAT_EQ(Value(puppet, "ParamMouthForm2"), 1);
}

TEST_F(MouthTest, EverybodysLipsMoveWithTheirOwnVoice)
{
    audio->SetMaxAudioSourceCount(1);
    audio->AddCueSheet({"local_voice", "local_voice.acb", ""}).Forget();
    PuppetController* puppet = Make();
    for (std::uint32_t id = 1; id <= cast::CastSize; ++id) {
        const std::string cue = "vo_profile_2_" + std::to_string(id);
        const engine::Ref<engine::AudioPlayer> voice = audio->PlayVoice("local_voice", cue);
        ASSERT_TRUE(voice) << cue;
        puppet->SetLipsSoundPlayer(voice, LipSyncMode::RealTimeVowels);
        int openings = 0;
        bool isOpen = false;
        float narrowest = 0;
        float widest = 0;
        // Samples the mouth once a frame for as long as the cue plays, whatever its length.
        for (const auto end = AudioManager::WaitUntilEnd(voice, {}); !end.IsDone();) {
            Wait(1.0 / 60);
            const float opening = Value(puppet, "ParamMouthOpenY");
            // Two thresholds keep a trembling value from counting twice: 0.6, 0.4, 0.6 is one
            // opening, while 0.6, 0.2, 0.6 is two. The count needs the old isOpen, so it must come
            // before the update.
            openings += !isOpen && opening > 0.5F;
            isOpen = isOpen ? opening > 0.3F : opening > 0.5F;
            narrowest = std::min(narrowest, Value(puppet, "ParamMouthForm"));
            widest = std::max(widest, Value(puppet, "ParamMouthForm"));
        }
        EXPECT_GE(openings, 3) << cue;
        EXPECT_GT(widest - narrowest, 0.25F) << cue;
    }
}

TEST_F(MouthTest, FlapsInTheRhythmOfAText)
{
    PuppetController* puppet = Make();
    const engine::Puppet& model = *puppet->GetPuppet();
    // Lets the time pass frame by frame and returns the widest opening seen. The 0.001 keeps
    // rounding from adding a frame, so 0.3 s are 18 frames. Where the result is ignored, the call
    // only skips a moment in which the mouth is still changing.
    const auto most = [&](double seconds) {
        float opening = 0;
        for (double t = 0; t < seconds - 0.001; t += 1.0 / 60) {
            Wait(1.0 / 60);
            opening = std::max(opening, model.mouth.opening);
        }
        return opening;
    };
    puppet->ReadText("はい。ね"); // Talks 0.3 s, pauses 0.2 s, talks 0.15 s.
    // These calls end at about 0.3, 0.4, 0.48, 0.67 and 0.72 s, which puts the third inside the
    // pause and the fourth over the second stretch of talk.
    EXPECT_GT(most(0.3), 0.6F);
    most(0.1);
    EXPECT_LT(most(0.08), 0.01F);
    EXPECT_GT(most(0.17), 0.5F);
    most(0.05);
    EXPECT_EQ(most(0.5), 0);

    puppet->ReadText(1500);
    EXPECT_GT(most(0.2), 0.6F);
    // Stopping has to shut the mouth by the very next frame, since the widest opening from here on
    // must be exactly 0.
    puppet->StopReadText();
    EXPECT_EQ(most(0.5), 0);
}

TEST(LipSync, EachCharacterShapesVowelsInItsOwnWay)
{
    struct Case
    {
        const char* model;
        float i;
        float o;
    };
    for (const Case& c : {Case{"minato_1", 0.2F, -0.3F},
                          {"akane_2", 0.3F, -0.3F},
                          {"midori_1", 0.4F, -0.7F},
                          {"somebody", 0.4F, -0.7F}}) {
        const auto offset = [&](LipSyncVowel vowel) {
            // Fixed arguments make the results comparable: only the vowel and the model name
            // differ. "somebody" expects the same values as midori_1.
            return LipSyncManager::GetParamMouthFromVowel(vowel, c.model).Offset(1, -1, 1);
        };
        EXPECT_FLOAT_EQ(offset(LipSyncVowel::I), c.i) << c.model;
        EXPECT_FLOAT_EQ(offset(LipSyncVowel::O), c.o) << c.model;
        EXPECT_FLOAT_EQ(offset(LipSyncVowel::A), 0) << c.model;
    }
}

} // namespace
} // namespace k7n
