#pragma once

#include "client/frame/services/TutorialUtil.h"

#include <string>

namespace k7n {

/// What this device knows of a new player, until the account is complete: the steps done, and what the player
/// has chosen on the way.
struct TutorialProgressData
{
    TutorialProgress tutorialProgress = TutorialProgress::None;
    std::string userName;
    std::string heroinName;
    CharacterId selectCharacterId{}; ///< Whose card was the first; 0 before that.
};

/// A device without a record gets a new one.
TutorialProgressData LoadTutorialProgressData();
void SaveTutorialProgressData(const TutorialProgressData& data);

} // namespace k7n
