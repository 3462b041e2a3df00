/*
 * Looks up an extra's entry by picture name and takes height and scale from its small or default
 * variant; x stays as the caller set it.
 */
#include "game/stories/MobAdjuster.h"

#include <algorithm>
#include <cmath>

namespace k7n::Story {

REGISTER_COMPONENT(MobAdjuster)

const MobAdjuster::MobAdjustData& MobAdjuster::Find(std::string_view mobName) const
{
    static const MobAdjustData plain;
    if (posDataList.empty())
        return plain;
    const auto found = std::ranges::find(posDataList, mobName, &MobAdjustData::MobFileName);
    return found == posDataList.end() ? posDataList.front() : *found;
}

void MobAdjuster::AdjustMob(engine::Node& rect, std::string_view mobName, std::string_view size) const
{
    const MobAdjustData& data = Find(mobName);
    const PosData& place = size == "s" || size == "S" ? data.Small : data.Default;
    // Multiplies the scale already there, so a second call on the same node would scale it twice.
    rect.SetScale(rect.Scale() * place.Scale);
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, place.Position.y});
}

engine::Vec2 MobAdjuster::AdjustPosition(std::string_view mobName, float scale, engine::Vec2 position) const
{
    constexpr float tolerance = 0.01F;
    const MobAdjustData& data = Find(mobName);
    // The size letter isn't known here, so the scale tells it; if both variants scale alike, Small
    // wins.
    const bool isSmall = std::abs(data.Small.Scale - scale) < tolerance;
    return {position.x, (isSmall ? data.Small : data.Default).Position.y};
}

} // namespace k7n::Story
