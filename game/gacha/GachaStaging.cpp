/*
 * Turns the rarities of a draw, and some chance, into what is shown around it: film, board, icons,
 * vibrations and butterflies. The constructor counts the SSRs and settles one pattern, which stays
 * fixed from then on. The Choose methods go by that pattern or by the cards and may throw the dice
 * anew at each call, so asking twice can give two answers. The board has to be chosen before the
 * icons, which depend on it.
 */
#include "game/gacha/GachaStaging.h"

#include "engine/math/Random.h"

#include <algorithm>
#include <array>

namespace k7n::Gacha {

namespace {

int RollDice()
{
    return engine::Random::Common().Range(0, 100);
}

} // namespace

// An empty dice falls back to RollDice. Throws start at 0, so "<= 6" covers seven of a hundred:
// one SSR becomes Z in 7 %, two become SP in 30 %, three or more in 60 %.
GachaStaging::GachaStaging(std::vector<CardRarityCode> drawn, bool isAlwaysSpecial, Roll dice)
    : cards(std::move(drawn)), roll(dice ? std::move(dice) : RollDice)
{
    const auto best = std::ranges::count(cards, CardRarityCode::SSR);
    if (isAlwaysSpecial) {
        pattern = MoviePattern::SP;
    } else if (best == 0) {
        pattern = std::ranges::count(cards, CardRarityCode::SR) > 0 ? MoviePattern::SR : MoviePattern::R;
    } else if (best == 1) {
        pattern = roll() <= 6 ? MoviePattern::Z : MoviePattern::SSR1;
    } else if (best == 2) {
        pattern = roll() <= 29 ? MoviePattern::SP : MoviePattern::SSR2;
    } else {
        pattern = roll() <= 59 ? MoviePattern::SP : MoviePattern::SSR3;
    }
}

const std::array<Opening, 4>& AllOpenings()
{
    static const std::array<Opening, 4> openings{{{"mov_gacha_r", "gacha_bgm_pattern_0"},
                                                  {"mov_gacha_sr", "gacha_bgm_pattern_1"},
                                                  {"mov_gacha_ssr", "gacha_bgm_pattern_2"},
                                                  {"mov_gacha_special", "gacha_bgm_special", true}}};
    return openings;
}

CardRarityCode GachaStaging::Promise() const
{
    switch (pattern) {
    case MoviePattern::R:
    case MoviePattern::Z:
        return CardRarityCode::R;
    case MoviePattern::SR:
        return CardRarityCode::SR;
    default:
        return CardRarityCode::SSR;
    }
}

Opening GachaStaging::ChooseOpening(GachaAnimationOpenType openType)
{
    const auto& openings = AllOpenings();
    const Opening& special = openings[3];
    if (openType == GachaAnimationOpenType::SpecialCardGet)
        return special;
    if (openType == GachaAnimationOpenType::CardGet) {
        // The first card alone decides here, without a throw. The clamp keeps to the three
        // ordinary films; no cards at all count as 1, the plainest.
        const int rarity = cards.empty() ? 1 : static_cast<int>(cards.front());
        return openings[static_cast<std::size_t>(std::clamp(rarity, 1, 3) - 1)];
    }
    // Thrown for every pattern though only SSR1 uses it, so each call that gets here takes exactly
    // one throw.
    const int dice = roll();
    switch (pattern) {
    case MoviePattern::SP:
        return special;
    case MoviePattern::SSR1:
        return openings[dice > 19 ? 2 : 1];
    case MoviePattern::SSR2:
    case MoviePattern::SSR3:
        return openings[2];
    case MoviePattern::SR:
        return openings[1];
    default:
        return openings[0];
    }
}

Board GachaStaging::ChooseBoard()
{
    const auto best = static_cast<int>(std::ranges::count(cards, CardRarityCode::SSR));
    if (best >= 5)
        return {{}, "TOO\nMANY\nRARE", true};
    // Percent by number of SSRs: with three, throws 0 to 17 announce them. Five or more have
    // returned above, which keeps the index inside the table.
    constexpr std::array chances{0, 0, 5, 18, 50};
    if (best > 1 && roll() < chances[static_cast<std::size_t>(best)])
        return {std::to_string(best), "SSR", true};
    return {std::to_string(cards.size()), "STAFF", false};
}

StaffAnnounceIconType GachaStaging::ChooseIcon(CardRarityCode rarity, const Board& board)
{
    using Icon = StaffAnnounceIconType;
    const int dice = roll();
    if (rarity == CardRarityCode::SR)
        return pattern == MoviePattern::Z && dice >= 35 ? Icon::None : Icon::SR;
    if (rarity == CardRarityCode::SSR)
        return pattern == MoviePattern::Z || board.isSpecialText || dice < 22 ? Icon::SSR : Icon::SR;
    return Icon::None;
}

int GachaStaging::ChooseVibrations()
{
    const int dice = roll();
    switch (pattern) {
    case MoviePattern::SSR3:
        // Limits add up: 0 to 19 gives 3, 20 to 34 gives 1, the rest nothing.
        return dice < 20 ? 3 : dice < 35 ? 1 : 0;
    case MoviePattern::SSR2:
        return dice < 10 ? 3 : dice < 25 ? 1 : 0;
    case MoviePattern::SSR1:
        return dice < 10 ? 1 : 0;
    default:
        return 0;
    }
}

int GachaStaging::ChooseButterflies()
{
    const int dice = roll();
    switch (pattern) {
    case MoviePattern::SSR3:
        return dice < 17 ? 3 : dice < 39 ? 2 : dice < 65 ? 1 : 0;
    case MoviePattern::SSR2:
        return dice < 15 ? 2 : dice < 40 ? 1 : 0;
    case MoviePattern::SSR1:
        return dice < 10 ? 1 : 0;
    default:
        return 0;
    }
}

} // namespace k7n::Gacha
