/*
 * Writes a small bank to its two files, reads it back, and checks that broken files and
 * contradictory cues end in a std::runtime_error. MakeBank gives the valid bank from which each
 * test starts before it cuts it short, changes its bytes or spoils a field. Read has to refuse the
 * broken files, Write the impossible cues.
 */
#include "engine/sound/Bank.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <random>

using namespace engine;

namespace {

Bank MakeBank(const std::vector<std::uint8_t>& samples)
{
    Bank bank;
    // The same eight bytes fit both waves, as 1 × 4 and as 2 × 2 samples of two bytes.
    bank.waves.push_back({BankWave::Format::Pcm16, 48000, 1, 4, false, samples});
    bank.waves.push_back({BankWave::Format::Pcm16, 48000, 2, 2, true, samples});
    BankCue& cue = bank.cues.emplace_back();
    cue.id = 7;
    cue.name = "first";
    cue.userData = "title:{朝}";
    cue.length = 4;
    cue.bpm = 100;
    cue.tracks.emplace_back().wave = 1;
    // Position 4 is the very end of the cue and still allowed; 5 is refused in a later test.
    cue.markers = {{4, "end", ""}};
    cue.tracks[0].conditions = {{"selector", "label"}};
    // The reference to the first cue isn't used after this, since adding another may move it.
    bank.cues.emplace_back().name = "second";
    bank.cues[1].choices = {{"first", {}}};
    bank.selectors = {{"selector", "label"}};
    return bank;
}

const std::vector<std::uint8_t> samples{1, 2, 3, 4, 5, 6, 7, 8};

} // namespace

TEST(Bank, ReadsWhatItWrote)
{
    const auto files = MakeBank(samples).Write();
    const auto bank = Bank::Read(files.bank, files.stream);
    ASSERT_EQ(bank->waves.size(), 2U);
    for (const BankWave& wave : bank->waves)
        EXPECT_TRUE(std::ranges::equal(wave.data, samples));
    const BankCue* cue = bank->Find("first");
    ASSERT_TRUE(cue);
    EXPECT_EQ(cue->userData, "title:{朝}");
    EXPECT_EQ(cue->bpm, 100);
    EXPECT_EQ(cue->markers.at(0).name, "end");
    EXPECT_EQ(cue->tracks.at(0).conditions.at(0).label, "label");
    EXPECT_EQ(bank->selectors.at(0).name, "selector");
}

TEST(Bank, RefusesBrokenFilesWithAReason)
{
    const auto files = MakeBank(samples).Write();
    EXPECT_THROW(Bank::Read({}), std::runtime_error);
    EXPECT_THROW(Bank::Read(files.bank), std::runtime_error); // The second file is missing.
    EXPECT_THROW(Bank::Read(files.stream), std::runtime_error);
    // Tries each shorter length, from 0 to one byte less than the whole.
    for (std::size_t size = 0; size < files.bank.size(); ++size)
        EXPECT_THROW(Bank::Read({files.bank.begin(), files.bank.begin() + static_cast<std::ptrdiff_t>(size)},
                                files.stream),
                     std::runtime_error);
    // Damage that still reads is as good as another bank: it must only not lead outside the data.
    std::mt19937 random(1);
    for (int round = 0; round < 20'000; ++round) {
        auto damaged = files.bank;
        for (int i = 0; i < 3; ++i)
            damaged[random() % damaged.size()] = static_cast<std::uint8_t>(random());
        try {
            const auto bank = Bank::Read(damaged, files.stream);
            // Adding up the bytes makes the test read all the data that a wave refers to. A
            // readable bank and a std::runtime_error are both accepted; another exception would
            // fail the test.
            int sum = 0;
            for (const BankWave& wave : bank->waves) {
                for (const std::uint8_t byte : wave.data)
                    sum += byte;
            }
            EXPECT_GE(sum, 0);
        } catch (const std::runtime_error&) {
        }
    }
}

TEST(Bank, RefusesCuesThatCannotBe)
{
    // Each entry spoils the first cue in one way: wave 2 where only 0 and 1 exist, a loop end or
    // marker at 5 in a cue of length 4, or a loop from 2 to 2 with nothing in it.
    const std::vector<std::pair<const char*, std::function<void(BankCue&)>>> faults{
        {"wave", [](BankCue& cue) { cue.tracks[0].wave = 2; }},
        {"rate", [](BankCue& cue) { cue.samplingRate = 44100; }},
        {"loop", [](BankCue& cue) { cue.loopEnd = 5; }},
        {"empty loop", [](BankCue& cue) { cue.loopStart = cue.loopEnd = 2; }},
        {"marker", [](BankCue& cue) { cue.markers[0].at = 5; }},
        {"beats", [](BankCue& cue) { cue.bpm = std::nan(""); }},
        {"volume", [](BankCue& cue) { cue.volume = -1; }},
        {"circle",
         [](BankCue& cue) {
             // The second cue already chooses the first, so this closes the circle.
             cue.choices = {{"second", {}}};
         }},
    };
    for (const auto& [name, spoil] : faults) {
        Bank bank = MakeBank(samples);
        spoil(bank.cues[0]);
        EXPECT_THROW(bank.Write(), std::runtime_error) << name;
    }
}
