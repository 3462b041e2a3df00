#pragma once

#include "engine/sound/AudioDriver.h"
#include "engine/sound/Sheet.h"

#include <map>
#include <memory>
#include <vector>

namespace engine {

class Player;

/// The main thread's side of the sound: sheets, labels, and the delivery of what happened in the mix.
class System final : public AudioSystem
{
public:
    using DriverFactory = std::unique_ptr<AudioDriver> (*)(Mixer&);
    explicit System(DriverFactory makeDriver);
    ~System() override;

    Own<CueSheet> AddCueSheet(std::string_view name, std::vector<std::uint8_t> bank,
                              std::vector<std::uint8_t> stream) override;
    Own<CueSheet> AddCueSheet(std::string_view name, std::shared_ptr<const Bank> bank) override;
    void RemoveCueSheet(std::string_view name) override;
    CueSheet* FindCueSheet(std::string_view name) const override { return FindSheet(name); }
    Own<AudioPlayer> MakePlayer() override;

    void SetCategoryVolume(int category, float volume) override;
    float CategoryVolume(int category) const override
    {
        return volumes.at(static_cast<std::size_t>(category));
    }
    void SetCategoryMute(int category, bool muted) override { mixer.SetCategoryMute(category, muted); }
    void SetMasterVolume(float volume) override { mixer.SetMasterVolume(volume); }
    void SetSuspended(bool suspended) override { driver->SetSuspended(suspended); }
    void SetGlobalSelectorLabel(std::string_view selector, std::string_view label) override;
    std::string GlobalSelectorLabel(std::string_view selector) const override;
    std::vector<float> TakeMix() override { return driver->TakeMix(); }
    int SampleRate() const override { return Mixer::SamplingRate; }

    // For the players.
    Mixer& GetMixer() { return mixer; }
    Sheet* FindSheet(std::string_view name) const;
    /// An empty name searches all sheets for the cue.
    Sheet* FindSheet(std::string_view name, std::string_view cue) const;
    /// The output frame that is heard in this frame of the app.
    std::int64_t Heard() const { return heard; }
    void Forget(int channel) { players.erase(channel); }

protected:
    void OnDestroy() override;

private:
    void Update();

    Mixer mixer;
    std::unique_ptr<AudioDriver> driver;
    std::int64_t heard = 0;
    std::vector<Own<Sheet>> sheets;
    std::map<int, Player*> players; ///< By channel.
    std::map<std::string, std::string, std::less<>> labels;
    std::array<float, Mixer::Categories> volumes{1, 1, 1};
    std::vector<MixEvent> events;
    int handler = 0;
};

} // namespace engine
