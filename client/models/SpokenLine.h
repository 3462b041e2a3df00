#pragma once

#include "client/models/PuppetController.h"

#include <algorithm>

namespace k7n {

class AudioManager;
class ITable;

/// What a model does while it speaks.
struct Gestures
{
    std::vector<PuppetMotionData> motions;
    double end = 0; ///< Of the last one, in seconds. It may outlast the voice.

    /// Takes them from rows of the master data, in their order.
    template <class Rows>
    static Gestures Of(const Rows& rows)
    {
        Gestures gestures;
        for (const auto& row : rows) {
            gestures.motions.emplace_back(row);
            gestures.end = std::max<double>(gestures.end, row.EndTime);
        }
        return gestures;
    }
};

/// What one of the cast says, and does meanwhile.
struct SpokenLine
{
    std::string sheet;
    std::string cue;
    Gestures gestures;
};

/// One of the lines with which somebody greets new clothes; one without a cue when he has nothing to say.
SpokenLine DrawCostumeLine(const ITable& table, CharacterId character);

/// Ends when the model is at rest again; `onSpoken` is told when the words are over. Without a model, they
/// are heard all the same.
Task<> Speak(AudioManager& audio, Ref<PuppetController> speaker, SpokenLine line, CancellationToken token,
             engine::Delegate<void()> onSpoken = {});

} // namespace k7n
