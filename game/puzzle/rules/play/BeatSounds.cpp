/*
 * Chooses a cue for each sound by its place in the cell and remembers which places are taken.
 * `StartChapter` builds the names and `StartCell` frees the places; in between, the combo and clap
 * methods take places and return the shift at which the piece is to be deleted. `PlayComboSe`
 * either sounds at once or leaves that to `EndCurrentDeleteFlow`, which goes through the taken
 * places. Combos and claps share these places, so each affects what the other finds free.
 */
#include "game/puzzle/rules/play/BeatSounds.h"

#include "game/puzzle/rules/play/Play.h"

namespace k7n::Puzzle {

namespace {

constexpr int SixteenBeats = 16;
constexpr std::array Prefixes{"combo_se_action_", "combo_se_clap_action_"};

} // namespace

BeatSounds::BeatSounds(Puzzle::Play* play) : Part(play), music(engine::New<IMusicActions>()) {}

void BeatSounds::StartChapter(float bpc, bool newCanShiftBack)
{
    canShiftBack = newCanShiftBack;
    // With 2 beats per cell this is 8: the combo names run from combo_se_action_8_0 to
    // combo_se_action_8_75, and the half names begin with combo_se_action_16. Fractions are cut
    // off, so 3 beats give 5. `bpc` must not be 0.
    const int cells = static_cast<int>(SixteenBeats / bpc);
    for (std::size_t row = 0; row < Prefixes.size(); ++row) {
        for (std::size_t i = 0; i < 4; ++i) {
            const std::string end = "_" + std::to_string(i * 25);
            names[row][i] = Prefixes[row] + std::to_string(cells) + end;
            halfNames[row][i] = Prefixes[row] + std::to_string(cells * 2) + end;
        }
    }
}

void BeatSounds::StartCell()
{
    // Both go together: a reservation left from the last cell would silence the combos of this
    // one.
    taken = {};
    latterSeisReserved = false;
}

/// The next moment of the cell, in quarters, at which this sound belongs.
const std::string& BeatSounds::ActionName(Row row, BeatShift shift) const
{
    // Of every four quarters the last two have this bit: 5 lies in the first half, 6 in the
    // latter.
    const bool isLatterHalf = (quarter & 2) != 0;
    const auto index = static_cast<std::size_t>(row);
    switch (shift) {
    case BeatShift::Zero:
        return names[index][canShiftBack && !isLatterHalf ? 2 : 0];
    case BeatShift::HalfMinus:
        if (!canShiftBack)
            return names[index][2];
        return names[index][row == Clap && isLatterHalf ? 3 : 1];
    case BeatShift::HalfPlus:
        return names[index][isLatterHalf ? 0 : 3];
    case BeatShift::QuarterMinus:
        return (canShiftBack ? halfNames : names)[index][3];
    case BeatShift::ThreeQuarterMinus:
        return (canShiftBack ? halfNames : names)[index][1];
    default:
        return names[index][0];
    }
}

void BeatSounds::Play(Row row, BeatShift shift)
{
    music->PlayAction(ActionName(row, shift));
}

void BeatSounds::PlayIfFree(Row row, BeatShift shift)
{
    // Takes the place and learns in one step whether it was taken, so a second sound there stays
    // silent.
    if (std::exchange(Taken(shift), true))
        return;
    Play(row, shift);
}

void BeatSounds::PlayIfTaken(Row row, BeatShift shift)
{
    if (Taken(shift))
        Play(row, shift);
}

// Combos.

BeatShift BeatSounds::PlayComboSe(bool isArgA)
{
    using enum BeatShift;
    if (isArgA) {
        // Nothing sounds here. In a fresh cell the calls get Zero, HalfMinus and then HalfPlus,
        // the last only if shifting back is allowed; later ones share Zero.
        for (const BeatShift shift : {Zero, HalfMinus, HalfPlus}) {
            if ((shift != HalfPlus || canShiftBack) && !std::exchange(Taken(shift), true))
                return shift;
        }
        return Zero;
    }
    if (!canShiftBack) {
        Play(Combo, Zero);
        return Zero;
    }
    if (!Taken(Zero))
        return PlayNow(Zero, Zero);
    if (!Taken(HalfPlus))
        return PlayNow(HalfPlus, HalfPlus);
    if (!Taken(One))
        return PlayNow(One, One);
    // All three places are taken: the block joins one of them without a sound of its own.
    return (quarter & 2) != 0 ? One : Zero;
}

/// A bar lies on the new block already. In the latter half of the cell its time has passed: it waits for the
/// next.
BeatShift BeatSounds::PlayNow(BeatShift shift, BeatShift result)
{
    // Taken even if the sound is left out, so that the next block moves on to the next place.
    Taken(shift) = true;
    const bool isLatterHalf = (quarter & 2) != 0;
    if (!latterSeisReserved)
        Play(Combo, shift);
    // Set after playing, so the first block in the latter half is still heard and those after it
    // are not.
    latterSeisReserved = latterSeisReserved || isLatterHalf;
    return isLatterHalf ? BeatShift::One : result;
}

void BeatSounds::EndCurrentDeleteFlow()
{
    // Reads the places without freeing them, so those taken by claps get a combo sound too.
    PlayIfTaken(Combo, BeatShift::ThreeQuarterMinus);
    PlayIfTaken(Combo, BeatShift::HalfMinus);
    PlayIfTaken(Combo, BeatShift::QuarterMinus);
    PlayIfTaken(Combo, BeatShift::Zero);
    if (canShiftBack)
        PlayIfTaken(Combo, BeatShift::HalfPlus);
}

// Claps.

BeatShift BeatSounds::PlayClapPieceSe(PieceId id)
{
    using enum BeatShift;
    // Read before the calls below take the place, since the result depends on it as well.
    const bool isZeroFree = !Taken(Zero);
    if (id == PieceId::Clap_SSR) {
        // Three claps in a fresh cell: QuarterMinus, Zero and HalfMinus. A second such piece finds
        // Zero taken, adds ThreeQuarterMinus, repeats HalfMinus and is deleted at QuarterMinus.
        Taken(HalfMinus) = true;
        PlayIfFree(Clap, QuarterMinus);
        if (isZeroFree)
            PlayIfFree(Clap, Zero);
        else
            PlayIfFree(Clap, ThreeQuarterMinus);
        Play(Clap, HalfMinus);
        return isZeroFree ? Zero : QuarterMinus;
    }
    if (id == PieceId::Clap_SR) {
        if (isZeroFree) {
            PlayIfFree(Clap, QuarterMinus);
            PlayIfFree(Clap, Zero);
            return Zero;
        }
        const bool isQuarterTaken = Taken(QuarterMinus);
        const bool isHalfTaken = Taken(HalfMinus);
        // The draw matters only if both places are free or both are taken. If just one is taken,
        // either formula picks the other: with the quarter taken and the half free, both give
        // false.
        const bool takesQuarter = play->random.Range(0, 2) == 0 ? !(isQuarterTaken && !isHalfTaken)
                                                                : isHalfTaken && !isQuarterTaken;
        PlayIfFree(Clap, takesQuarter ? QuarterMinus : ThreeQuarterMinus);
        Taken(HalfMinus) = true;
        Play(Clap, HalfMinus);
        return takesQuarter ? QuarterMinus : HalfMinus;
    }
    if (id != PieceId::Clap_R)
        return None;
    for (const BeatShift shift : {Zero, HalfMinus, HalfPlus}) {
        if (Taken(shift) || (shift == HalfPlus && !canShiftBack))
            continue;
        PlayIfFree(Clap, shift);
        return shift;
    }
    // No place is left: the piece shares Zero silently.
    return Zero;
}

// Others.

void BeatSounds::PlayMatchSe()
{
    music->PlayAction("match_se_action");
}

void BeatSounds::SwitchTone(std::string_view selectorLabelName)
{
    beatSequenceSeNameHeader = selectorLabelName.empty() ? "neon" : selectorLabelName;
    music->SetBGMSelector("combo_se_tone", beatSequenceSeNameHeader);
    ResetComboSeSequence();
}

void BeatSounds::ResetComboSeSequence()
{
    // The music sets the key in which it is played.
    const std::string tonality = music->GetSelectorLabelName("combo_se_tonality");
    // The header "neon" with the key "Fmin_Abmaj" gives the same cue as the fallback. `SwitchTone`
    // must therefore set the header before it calls this.
    music->ResetCueTypeState(tonality.empty() ? "neon_Fmin_Abmaj"
                                              : beatSequenceSeNameHeader + "_" + tonality);
}

} // namespace k7n::Puzzle
