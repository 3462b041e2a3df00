#pragma once

#include "client/frame/Mvp.h"
#include "schema/messages/Gacha.h"

#include <vector>

namespace k7n {
class ITable;
class IUserData;
struct MstDirectReward;
struct MstGachaButton;
} // namespace k7n

namespace k7n::Gacha {

/// A way to draw that a gacha offers. One that is used up for now is shown, but can't be chosen.
struct DrawOption
{
    const MstGachaButton* button = nullptr;
    bool isActive = true;
};

struct DrawOptions
{
    std::vector<DrawOption> buttons;
    /// Of a step-up gacha: the step that comes next, with what it gives besides the cards.
    const MstGachaButton* step = nullptr;
    std::vector<const MstDirectReward*> stepRewards;
};

/// What can be drawn now: the limits of buttons and campaigns, free draws that take the place of paid ones,
/// and the steps of step-up gachas. The server counts the draws.
class GachaOptions
{
public:
    DrawOptions OptionsOf(GachaId gacha) const;
    /// Within all limits of the button and of its campaign.
    bool CanDraw(const MstGachaButton& button) const;
    /// What comes after a draw with this button: itself, or the next step. None when the gacha has closed.
    const MstGachaButton* NextAfter(GachaButtonId drawn) const;
    std::vector<const MstDirectReward*> RewardsOf(const MstGachaButton& button) const;

private:
    std::vector<const MstGachaButton*> StepsOf(GachaId gacha) const;
    const MstGachaButton* CurrentStep(const std::vector<const MstGachaButton*>& steps,
                                      const MstGachaButton*& rewarding) const;
    GachaButtonInfo CountsOf(const MstGachaButton& button) const;
    bool IsUsedUp(const MstGachaButton& button) const;
    bool IsOpen(GachaId gacha) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
};

} // namespace k7n::Gacha
