/*
 * Joins the features into one server: finds who answers a call, and passes the catching up and the
 * start of a day on to them. Both go through the table from front to back, so its order is the
 * order in which players' records are filled.
 */
#include "sandbox/game/Features.h"

#include <algorithm>

namespace k7n::sandbox {

namespace {

/// Those that look at what others gave come after them.
constexpr const Feature* Features[] = {
    &AccountFeature, &SessionFeature, &ItemFeature,       &CardFeature,     &CharacterFeature,
    &TeamFeature,    &HomeFeature,    &ProfileFeature,    &FriendFeature,   &MusicFeature,
    &PresentFeature, &MissionFeature, &GachaFeature,      &ExchangeFeature, &PurchaseFeature,
    &EventFeature,   &SpinFeature,    &StoryFeature,      &PuzzleFeature,   &CampaignFeature,
    &CheatFeature,   &PlayFeature,    &CardGrowthFeature, &SpinPlayFeature, &SpinAlbumFeature,
};

} // namespace

const Endpoint* FindEndpoint(std::string_view name)
{
    // The first match wins, so two features must not use the same name. The result points into the
    // feature's own rows.
    for (const Feature* feature : Features) {
        const auto found = std::ranges::find(feature->endpoints, name,
                                             [](const Endpoint& row) { return std::string_view(row.name); });
        if (found != feature->endpoints.end())
            return &*found;
    }
    return nullptr;
}

void BringUpToDate(const Call& call, Player& player)
{
    for (const Feature* feature : Features) {
        if (feature->catchUp)
            feature->catchUp(call, player);
    }
}

void StartNewDay(const Call& call, Player& player)
{
    // Stores the new time while handing over the old one, so a second call on the same day finds
    // no change and resets nothing again.
    const auto change = FindDayChange(std::exchange(player.lastCallTime, call.now), call.now);
    if (!change)
        return;
    for (const Feature* feature : Features) {
        if (feature->startDay)
            feature->startDay(call, player, *change);
    }
}

} // namespace k7n::sandbox
