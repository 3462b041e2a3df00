/*
 * Answers what a cue name means at this moment: which cue really plays and which of its tracks
 * sound. Select first follows the cue's choices by the labels, then leaves the tracks to
 * SelectTracks, which takes all, the next in turn or a random one. Only the turns change after
 * construction. Cues are passed on as pointers into the bank, so whoever keeps a Selection must
 * keep the bank too.
 */
#include "engine/sound/Sheet.h"

#include "engine/math/Random.h"

#include <algorithm>

namespace engine {

Sheet::Sheet(std::string name, std::shared_ptr<const Bank> bank)
    : name(std::move(name)), bank(std::move(bank))
{
    for (const BankCue& cue : this->bank->cues) {
        const std::int64_t end = cue.loopEnd > 0 ? cue.loopEnd : cue.length;
        // Whole milliseconds, rounded down: 96000 frames at 48000 per second make 2000.
        infos.push_back({cue.id, cue.name, cue.userData, end * 1000 / cue.samplingRate, cue.samplingRate,
                         cue.loopEnd > 0});
    }
}

const CueInfo* Sheet::Find(std::string_view cue) const
{
    const auto found = std::ranges::find(infos, cue, &CueInfo::name);
    return found == infos.end() ? nullptr : &*found;
}

void Sheet::ResetTurn(std::string_view cue)
{
    // Turns are counted under the cue that plays, not under one that merely chooses it. A cue
    // without a count begins at 0 again.
    turns.erase(bank->Find(cue));
}

bool Sheet::Holds(const std::vector<BankCondition>& conditions, const Labels& labels)
{
    // No conditions at all hold under any labels.
    return std::ranges::all_of(
        conditions, [&](const auto& condition) { return labels(condition.selector) == condition.label; });
}

std::optional<Sheet::Selection> Sheet::Select(std::string_view cueName, const Labels& labels)
{
    const BankCue* asked = bank->Find(cueName);
    if (!asked)
        return std::nullopt;
    const BankCue* cue = asked;
    if (!cue->choices.empty()) {
        const auto choice = std::ranges::find_if(
            cue->choices, [&](const auto& candidate) { return Holds(candidate.conditions, labels); });
        // Where no label fits, the first choice is the default: better a sound than none.
        cue = bank->Find(choice == cue->choices.end() ? cue->choices.front().cue : choice->cue);
    }
    return Selection{asked, cue, SelectTracks(*cue, labels)};
}

std::vector<int> Sheet::SelectTracks(const BankCue& cue, const Labels& labels)
{
    std::vector<int> tracks;
    for (std::size_t i = 0; i < cue.tracks.size(); ++i) {
        // Together, all run along: a label may bring them in later.
        if (cue.order == BankCue::Order::Together || Holds(cue.tracks[i].conditions, labels))
            tracks.push_back(static_cast<int>(i));
    }
    // An empty list must leave here, as the remainder below would divide by its size.
    if (cue.order == BankCue::Order::Together || tracks.empty())
        return tracks;
    // The turn counts starts and runs over the fitting tracks only: with three of them, a count of
    // 4 gives the second. It stays in range when a label changes how many fit.
    return {cue.order == BankCue::Order::InTurn ? tracks[turns[&cue]++ % tracks.size()]
                                                : Random::Common().OneOf(tracks)};
}

} // namespace engine
