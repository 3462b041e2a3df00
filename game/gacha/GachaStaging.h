#pragma once

#include "client/frame/packs/Gacha.h"
#include "schema/enums/Cards.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

namespace k7n::Gacha {

/// How a draw is staged: by what was drawn, and by chance. It may promise less than what comes, never more.
enum class MoviePattern : std::int32_t
{
    SSR1 = 1,
    SR = 2,
    R = 3,
    SSR2 = 4,
    SSR3 = 5,
    Z = 6, ///< One SSR that nobody expects.
    SP = 7
};

/// What the board shows for a card before it is revealed.
enum class StaffAnnounceIconType : std::int32_t
{
    None = 0,
    SR = 1,
    SSR = 2
};

struct Opening
{
    std::string movie;
    std::string music;
    bool isSpecial = false;
};
/// From the plainest to the special one.
const std::array<Opening, 4>& AllOpenings();

/// What the board says: how many cards there are, or how many of them are SSR.
struct Board
{
    std::string count; ///< Empty: only the words.
    std::string words;
    bool isSpecialText = false;
};

class GachaStaging
{
public:
    /// From 0 to 99.
    using Roll = std::function<int()>;

    GachaStaging(std::vector<CardRarityCode> cards, bool isAlwaysSpecial, Roll roll = {});

    MoviePattern Pattern() const { return pattern; }
    /// The best card that is hinted at before the curtain opens.
    CardRarityCode Promise() const;
    Opening ChooseOpening(GachaAnimationOpenType openType);
    Board ChooseBoard();
    StaffAnnounceIconType ChooseIcon(CardRarityCode rarity, const Board& board);
    /// 1 is a long one.
    int ChooseVibrations();
    int ChooseButterflies();

private:
    std::vector<CardRarityCode> cards;
    Roll roll;
    MoviePattern pattern{};
};

} // namespace k7n::Gacha
