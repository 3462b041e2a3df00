/*
 * Checks the text form of a party of five cards and the sums drawn from it. Write and Read must
 * undo each other, and text that doesn't hold a whole party reads as the default one. GetParamSum
 * gives a pair: the first number includes the bonuses, the second is the plain sum.
 */
#include "game/debug/PuzzlePrototype.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace k7n;
using DebugMode::PrototypeParty;

namespace {

constexpr auto Unknown = CardAttributeCode{};

TEST(PrototypePartyTest, SurvivesARestart)
{
    const std::string fresh = PrototypeParty::Write(PrototypeParty::Read(""));
    // A '#' ends each card, and 27 '_' part its 28 fields.
    EXPECT_EQ(std::ranges::count(fresh, '#'), 5);
    EXPECT_EQ(std::ranges::count(fresh, '_'), 5 * 27);
    EXPECT_TRUE(fresh.starts_with("1_1_120_0_0_0_0_0_1_5_40_0_0_0_0_30_2_1_9_0_0_0_0_0_5000_5000_5000_1#"));
    auto cards = PrototypeParty::Read(fresh);
    cards[4].CombiCharaId = CharacterId::Character03;
    cards[1].Charisma = 0;
    const std::string text = PrototypeParty::Write(cards);
    EXPECT_EQ(PrototypeParty::Write(PrototypeParty::Read(text)), text);
    // What follows the fifth card is ignored.
    EXPECT_EQ(PrototypeParty::Read(text + "6_7#")[4].CombiCharaId, CharacterId::Character03);
    // Half a party is none.
    const std::string cut = text.substr(0, text.find("_5000_5000_0_"));
    EXPECT_EQ(PrototypeParty::Write(PrototypeParty::Read(cut)), fresh);
}

TEST(PrototypePartyTest, AddsUpWithItsSkills)
{
    PrototypeParty::Cards cards{};
    for (auto& card : cards)
        card = {.AttributeCode = CardAttributeCode::Sun, .Aura = 100, .Visual = 100, .Charisma = 100};
    // Five cards of 300 make 1500. A matching attribute adds a fifth to the first number, 1800;
    // Unknown matches none of them.
    EXPECT_EQ(PrototypeParty::GetParamSum(cards, Unknown), std::pair(1500, 1500));
    EXPECT_EQ(PrototypeParty::GetParamSum(cards, CardAttributeCode::Sun), std::pair(1800, 1500));
    EXPECT_EQ(PrototypeParty::GetParamSum(cards, CardAttributeCode::Moon), std::pair(1500, 1500));
    // Everything by a fifth, and the aura by another tenth.
    cards[0].LeaderSkillEffectId = LeaderSkillEffectId{4};
    cards[0].LeaderSkillValues = {20};
    cards[4].LeaderSkillEffectId = LeaderSkillEffectId{1};
    cards[4].LeaderSkillValues = {10};
    // 1500 * 1.2 = 1800, and a tenth of the 500 aura adds 50: both skills count from the plain
    // values, not from each other's result.
    EXPECT_EQ(PrototypeParty::GetParamSum(cards, Unknown), std::pair(1850, 1500));
    // A combination needs somebody who names the card's character.
    cards[0].LeaderSkillValues = cards[4].LeaderSkillValues = {};
    cards[2].Id = CharacterId::Character04;
    cards[2].CombinationEffectId = CombinationEffectId{2};
    cards[2].CombinationValues = {50};
    EXPECT_EQ(PrototypeParty::GetParamSum(cards, Unknown).first, 1500);
    cards[3].CombiCharaId = CharacterId::Character04;
    EXPECT_EQ(PrototypeParty::GetParamSum(cards, Unknown).first, 1550);
}

TEST(PrototypeScoreTest, WeighsATeam)
{
    EXPECT_NEAR(DebugMode::PrototypeScore().Omega(15000), 430.07, 0.05);
}

} // namespace
