#pragma once

namespace k7n {

/// The mission list, as the player's data see it. Its scope registers its view as this too; while the screen
/// is open, it learns of every mission that comes on.
class IMissionListSceneView
{
public:
    virtual ~IMissionListSceneView() = default;
    virtual void RefreshMissionList() = 0;
};

/// The same for the beginners' missions.
class IBeginnerMissionSceneView
{
public:
    virtual ~IBeginnerMissionSceneView() = default;
    virtual void RefreshMissionList() = 0;
};

} // namespace k7n
