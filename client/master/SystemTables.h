#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Values.h"
#include "schema/Forward.h"

#include <cstdint>
#include <string>
#include <vector>

/// What the title screen, the home screen and the tutorials take from the master data.
namespace k7n {

class ITable;

/// The backgrounds from which the title screen picks one; none outside of all periods.
std::vector<std::string> GetTitleFileNames(const ITable& table, engine::DateTime now);

// The time of the day, on this device's clock.

/// For home backgrounds; 0 when none fits.
TimeDivisionId GetBackgroundTimeDivision(const ITable& table, engine::DateTime localTime);
/// For home voices: by whole hours. Whatever is left over is the night.
TimeDivisionId GetVoiceTimeDivision(const ITable& table, engine::DateTime localTime);

// The pages that explain a screen on the first visits

struct TutorialSlideData
{
    std::string titleName;
    std::string description;
    std::string fileName; ///< Icon and picture.
    TutorialSlideNo no{};
    int index = 0; ///< From 1, among all that the player hasn't read.
};
using TutorialSlideNos = engine::List<TutorialSlideNo>;

/// Whether there is a page to read: the numbers of pages read and released differ.
bool ShouldReadTutorialSlides(const ITable& table, TutorialSlideCode code, const TutorialSlideNos& read,
                              engine::DateTime now);
/// The released pages that the player hasn't read, in their order.
std::vector<TutorialSlideData> GetTutorialSlideData(const ITable& table, TutorialSlideCode code,
                                                    const TutorialSlideNos& read, engine::DateTime now);
/// The pictures of the guided first puzzle, which are downloaded ahead.
std::vector<std::string> GetFirstPuzzleSlideFileNames(const ITable& table);

} // namespace k7n
