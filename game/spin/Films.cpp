/*
 * Turns the draw of one turn and the master data of its reel into the list of frames that the reel
 * runs through. MakeFilms works in two passes: first each frame gets a look from its rarity
 * number, then the drawn results are laid over the winning positions, which makes those frames
 * hittable. Announce picks the hint that MakeFilms is given for the turn.
 */
#include "game/spin/Films.h"

#include "schema/Constants.h"
#include "schema/master/Spin.h"
#include "schema/messages/Spin.h"

#include <algorithm>

namespace k7n::Spin {

namespace {

/// Tens tell the class of a frame, units who of the class is on it.
struct Class
{
    FilmRarityCode rarity;
    // A pointer to a member, so that the constant table can name a list before there is a draw to
    // read it from.
    engine::List<CharacterId> SpinOneTurnLotteryResult::*characters;
    bool isRaising;
};
// The index is the tens digit, so the order matters. The last two rows share their characters and
// differ only in isRaising.
constexpr Class Classes[] = {
    {FilmRarityCode::N, &SpinOneTurnLotteryResult::ShuffleNFrameCharacterIds, false},
    {FilmRarityCode::R, &SpinOneTurnLotteryResult::ShuffleRFrameCharacterIds, false},
    {FilmRarityCode::SR, &SpinOneTurnLotteryResult::ShuffleSRFrameCharacterIds, false},
    {FilmRarityCode::SR, &SpinOneTurnLotteryResult::ShuffleSRFrameCharacterIds, true}};

} // namespace

std::vector<FilmData> MakeFilms(const SpinOneTurnLotteryResult& draw, const MstSpinReelArray& reel,
                                RareConfirmedDirectingType announced)
{
    std::vector<FilmData> films;
    for (const SpinFrameRarity rarity : reel.SpinFrameRarities) {
        FilmData& film = films.emplace_back();
        film.RareConfirmedDirectingType = announced;
        // For example, 32 gives row 3 and rank 2: a raising SR frame with the second character of
        // the SR list.
        const std::uint32_t row = static_cast<std::uint32_t>(rarity) / 10;
        const std::uint32_t rank = static_cast<std::uint32_t>(rarity) % 10;
        // The frame stays in the list with its default look, so the positions of those after it
        // don't shift.
        if (row >= std::size(Classes) || rank < 1 || rank > 5)
            continue;
        const Class& kind = Classes[row];
        const auto& characters = draw.*kind.characters;
        film.FilmRarityCode = kind.rarity;
        film.IsRaising = kind.isRaising;
        // A rank beyond the list takes the last character: rank 5 of 3 reads index 2. With an
        // empty list the id stays zero, and no icon is shown.
        if (!characters.empty())
            film.ImageCharaId = characters[std::min<std::size_t>(rank, characters.size()) - 1];
    }
    const std::size_t real =
        std::min(SpinConstants::WinningFramePosition.size(), draw.SpinLotteryResults.size());
    // Ends at the first position outside the reel, so the results after it are dropped too.
    for (std::size_t i = 0; i < real && SpinConstants::WinningFramePosition[i] < films.size(); ++i) {
        FilmData& film = films[SpinConstants::WinningFramePosition[i]];
        const SpinLotteryResult& result = *draw.SpinLotteryResults[i];
        film.FilmId = result.FilmId;
        film.DropCharacterIds = result.DropCharacterIds;
        film.SnapshotId = result.SnapshotId;
        film.IsDummy = false;
    }
    return films;
}

RareConfirmedDirectingType Announce(const MstSpinReelArray& reel, std::uint32_t lottery)
{
    if (lottery < reel.OverRDefiniteDirectionRate)
        return RareConfirmedDirectingType::RDirecting;
    // The limits add up: with rates of 20 and 10, a lottery of 25 fails the first test and falls
    // under 30 here.
    if (lottery < reel.OverRDefiniteDirectionRate + reel.SRDefiniteDirectionRate)
        return RareConfirmedDirectingType::SRDirecting;
    return RareConfirmedDirectingType::None;
}

} // namespace k7n::Spin
