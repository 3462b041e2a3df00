/*
 * Works out from the master tables and the player's draw counts what a gacha offers now. OptionsOf
 * parts the buttons into plain ones, which CanDraw checks against their limits, and steps, which
 * StepsOf sorts and CurrentStep picks from. NextAfter tells what may follow a draw. No results are
 * kept: each question reads the tables again, so the answers follow the counts.
 */
#include "game/gacha/GachaOptions.h"

#include "client/frame/TimeManager.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Gacha.h"
#include "schema/master/Items.h"

#include <algorithm>
#include <tuple>

namespace k7n::Gacha {

namespace {

/// A limit of 0 is none.
bool IsReached(std::uint32_t limit, std::uint32_t count)
{
    // With a limit of 3, a count of 2 is still below it and 3 has reached it.
    return limit > 0 && count >= limit;
}

bool IsStep(const MstGachaButton& button)
{
    return button.GachaStepNo != GachaStepNo{};
}

} // namespace

bool GachaOptions::IsOpen(GachaId gacha) const
{
    return std::ranges::any_of(userData->UserGachaTable->GetAllGachaInfos(),
                               [gacha](const auto& info) { return info->OpenGachaId == gacha; });
}

/// A button without a record has never been drawn.
GachaButtonInfo GachaOptions::CountsOf(const MstGachaButton& button) const
{
    for (const auto& gacha : userData->UserGachaTable->GetAllGachaInfos()) {
        if (gacha->OpenGachaId != button.GachaId)
            continue;
        for (const auto& counts : gacha->GachaButtonInfos) {
            if (counts->GachaButtonId == button.GachaButtonId)
                return *counts;
        }
    }
    // The counts left out here start empty, so a button without a record hasn't used up any limit.
    return {.GachaButtonId = button.GachaButtonId};
}

bool GachaOptions::IsUsedUp(const MstGachaButton& button) const
{
    const GachaButtonInfo counts = CountsOf(button);
    // One reached limit is enough, be it the daily or the total one.
    return IsReached(button.MaxTodayGachaRunCount, counts.NowTodayGachaRunCount) ||
           IsReached(button.MaxGachaRunCount, counts.GachaRunCount);
}

bool GachaOptions::CanDraw(const MstGachaButton& button) const
{
    if (IsUsedUp(button))
        return false;
    if (button.CampaignId == CampaignId{})
        return true;
    std::uint32_t today = 0;
    std::uint32_t total = 0;
    // The buttons of a campaign, this one among them, share its fate: a single used-up one closes
    // them all.
    for (const MstGachaButton& other : table->MstGachaButtonTable->FindByCampaignId(button.CampaignId)) {
        if (IsUsedUp(other))
            return false;
        const GachaButtonInfo counts = CountsOf(other);
        // The campaign's limits hold for the sum: 1 draw today with one button and 2 with another
        // reach a daily limit of 3.
        today += counts.NowTodayGachaRunCount;
        total += counts.GachaRunCount;
    }
    const auto* campaign = table->MstCampaignGachaTable->TryFindByCampaignId(button.CampaignId);
    // A campaign without a row sets no limits of its own; those of the buttons were checked above.
    return !campaign || (TimeManager::ValidTimeCheck(campaign->StartTime, campaign->EndTime) &&
                         !IsReached(campaign->MaxTodayGachaRunCount, today) &&
                         !IsReached(campaign->MaxGachaRunCount, total));
}

std::vector<const MstDirectReward*> GachaOptions::RewardsOf(const MstGachaButton& button) const
{
    std::vector<const MstDirectReward*> rewards;
    if (button.DirectRewardGroupId == DirectRewardGroupId{})
        return rewards;
    for (const MstDirectReward& reward :
         table->MstDirectRewardTable->FindByDirectRewardGroupId(button.DirectRewardGroupId))
        rewards.push_back(&reward);
    return rewards;
}

DrawOptions GachaOptions::OptionsOf(GachaId gacha) const
{
    std::vector<const MstGachaButton*> plain;
    for (const MstGachaButton& button : table->MstGachaButtonTable->FindByGachaId(gacha)) {
        if (!IsStep(button))
            plain.push_back(&button);
    }

    // Of a free draw and a paid one for as many cards, only one is shown.
    std::vector<const MstGachaButton*> hidden;
    for (const MstGachaButton* paid : plain) {
        if (paid->CostItemId != ItemId::FreeCrystal)
            continue;
        // A partner costs nothing and gives the same number of cards. Only draws for FreeCrystal
        // are paired in this way, so tickets and paid crystals stay beside a free draw.
        const auto free = std::ranges::find_if(plain, [paid](const MstGachaButton* button) {
            return button->CostItemId == ItemId{} && button->ReturnCardCount == paid->ReturnCardCount;
        });
        // While the free draw is available it hides the paid one; once it is used up, it is hidden
        // itself. A free draw without a partner stays, though inactive.
        if (free != plain.end())
            hidden.push_back(CanDraw(**free) ? paid : *free);
    }
    DrawOptions options;
    for (const MstGachaButton* button : plain) {
        if (std::ranges::count(hidden, button) == 0)
            options.buttons.push_back({button, CanDraw(*button)});
    }
    const MstGachaButton* rewarding = nullptr;
    // CurrentStep sets rewarding whenever it returns a step, which is why it can be dereferenced
    // below.
    options.step = CurrentStep(StepsOf(gacha), rewarding);
    if (options.step)
        options.stepRewards = RewardsOf(*rewarding);
    return options;
}

// Steps

std::vector<const MstGachaButton*> GachaOptions::StepsOf(GachaId gacha) const
{
    std::vector<const MstGachaButton*> steps;
    for (const MstGachaButton& button : table->MstGachaButtonTable->FindByGachaId(gacha)) {
        if (IsStep(button))
            steps.push_back(&button);
    }
    // By lap, then by step: (1,1), (1,2), (2,1), (2,2). CurrentStep compares neighbours and
    // depends on this order.
    std::ranges::stable_sort(steps, {}, [](const MstGachaButton* step) {
        return std::tuple(step->GachaStepLap, step->GachaStepNo);
    });
    return steps;
}

/// Each step is drawn once a round: the first one with fewer draws than the one before it comes next.
const MstGachaButton* GachaOptions::CurrentStep(const std::vector<const MstGachaButton*>& steps,
                                                const MstGachaButton*& rewarding) const
{
    if (steps.empty())
        return nullptr;
    std::vector<std::uint32_t> counts;
    for (const MstGachaButton* step : steps)
        counts.push_back(CountsOf(*step).GachaRunCount);
    // Searched from the end for the last change in the counts: 2, 2, 1, 1 gives the third step.
    // Testing for a difference, not just for fewer draws, lets a repeated lap go on: 1, 1, 2, 2
    // gives the third step again.
    for (std::size_t i = steps.size() - 1; i > 0; --i) {
        if (counts[i] != counts[i - 1])
            return rewarding = steps[i];
    }
    // All counts are equal, so the round is complete and begins anew with the first step, as long
    // as its limit allows.
    rewarding = steps.front();
    if (!IsReached(steps.front()->MaxGachaRunCount, counts.front()))
        return steps.front();
    const auto* stepUp = table->MstGachaStepUpTable->TryFindByGachaId(steps.front()->GachaId);
    // The first step is used up, so the round restarts at a later lap. With laps 1, 1, 2, 2 and
    // LoopReStartLap 2 that is the third step, if it has draws left. Without a step-up row nothing
    // follows.
    for (std::size_t i = 0; stepUp && i < steps.size(); ++i) {
        const bool isFirstOfLap = i == 0 || steps[i]->GachaStepLap != steps[i - 1]->GachaStepLap;
        if (isFirstOfLap && steps[i]->GachaStepLap >= stepUp->LoopReStartLap &&
            !IsReached(steps[i]->MaxGachaRunCount, counts[i]))
            return steps[i];
    }
    return nullptr;
}

const MstGachaButton* GachaOptions::NextAfter(GachaButtonId drawn) const
{
    const MstGachaButton* button = table->MstGachaButtonTable->TryFindByGachaButtonId(drawn);
    if (!button || !IsOpen(button->GachaId))
        return nullptr;
    // A plain button follows itself for as long as its limits allow.
    if (!IsStep(*button))
        return CanDraw(*button) ? button : nullptr;
    const std::vector<const MstGachaButton*> steps = StepsOf(button->GachaId);
    // Found by address, so both lookups have to point to the same rows of the table.
    const auto found = std::ranges::find(steps, button);
    // After the last step of the last lap the player goes back to the gacha's home.
    return found == steps.end() || found + 1 == steps.end() ? nullptr : *(found + 1);
}

} // namespace k7n::Gacha
