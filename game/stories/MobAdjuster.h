#pragma once

#include "engine/scene/Node.h"

#include <string>
#include <string_view>
#include <vector>

namespace k7n::Story {

/// Pictures of extras are drawn in all sizes: how high and how large each stands on the stage.
class MobAdjuster : public engine::Component
{
    COMPONENT(MobAdjuster, engine::Component, posDataList)

public:
    struct PosData
    {
        engine::Vec2 Position;
        float Scale = 1;
        FIELDS(Position, Scale)
    };

    void AdjustMob(engine::Node& rect, std::string_view mobName, std::string_view size) const;
    /// Scripts say where an extra stands; how high follows from the size at which he was shown.
    engine::Vec2 AdjustPosition(std::string_view mobName, float scale, engine::Vec2 position) const;

private:
    struct MobAdjustData
    {
        std::string MobFileName;
        PosData Small;
        PosData Default;
        FIELDS(MobFileName, Small, Default)
    };
    /// The first one's for those who aren't listed.
    const MobAdjustData& Find(std::string_view mobName) const;

    std::vector<MobAdjustData> posDataList;
};

} // namespace k7n::Story
