#pragma once

#include "client/frame/packs/Plays.h"

#include <array>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace k7n {
class AudioManager;
}

/// A puzzle without account and map, for makers who try out cards and rules.
namespace k7n::DebugMode {

/// The five cards that such a puzzle is played with: leader, three members and the support card. Nobody needs
/// to own them.
class PrototypeParty
{
public:
    static constexpr std::string_view Key = "protoParty";
    using Cards = std::array<Puzzle::CardDebugData, 5>;

    /// 28 numbers for each card, which "_" ends; "#" ends the card. A text that gives less than five cards
    /// counts for nothing.
    static Cards Read(std::string_view text);
    static std::string Write(const Cards& cards);
    /// The sum of all parameters on a stage of this attribute, with leader skills and combinations, and
    /// without.
    static std::pair<int, int> GetParamSum(const Cards& cards, CardAttributeCode stageAttribute);
};

/// The puzzle's volumes while it is tried out. The player's own ones come back afterwards, at the next start
/// at the latest.
class PrototypeVolumes
{
public:
    static constexpr std::string_view Key = "protoVolumes";

    /// Per cent.
    struct Volumes
    {
        int bgm = 0;
        int se = 0;
        int voice = 0;
    };
    static Volumes Now(const AudioManager& audio);
    static void Borrow(AudioManager& audio, const Volumes& wanted);
    static void GiveBack(AudioManager& audio);

private:
    static void Set(AudioManager& audio, const Volumes& wanted);
};

/// The numbers of the score's formula, which stay on the device.
struct PrototypeScore
{
    Puzzle::RuleOptions rules;
    /// Kept for formulas that are tried out; the puzzle doesn't get it.
    std::vector<int> g{75, 50, 100, 150, 200, 55, 50, 150, 200, 300, 200, 300, 400};

    static PrototypeScore Load();
    void Save() const;
    /// What a team with this sum of parameters is worth.
    float Omega(int sum) const;

    /// "1#1.05#1.1", as lists are stored.
    template <class T>
    static std::string Join(const std::vector<T>& values);
    /// Empty if one of them is no number.
    template <class T>
    static std::vector<T> Split(std::string_view text);
};

} // namespace k7n::DebugMode
