#pragma once

#include "client/user/RecordMap.h"
#include "engine/core/Container.h"

#include <map>
#include <optional>

namespace k7n {

class ISceneLoader;

/// The steps of all missions, by mission and step. It also keeps what the mission list needs between visits.
class UserMissionTable final : public engine::Object,
                               public RecordMap<std::tuple<MissionId, MissionSequenceNo>, MissionInfo>
{
public:
    UserMissionTable();
    ~UserMissionTable() override;

    /// All steps of a mission.
    Records FindByMissionId(MissionId id) const;
    Record FindByMissionIdAndMissionSequenceNo(MissionId id, MissionSequenceNo no) const;
    /// The step that counts for this one: the last at or before it.
    Record FindByMissionIdAndClosestLessThanEqualMissionSequenceNo(MissionId id, MissionSequenceNo no) const;

    /// Whether a mission has come on since this was last asked. Only the counts tell, not what was collected.
    bool IsCheckUpdateUserMission();
    /// Builds the open mission screens anew when missions have come on.
    void RefreshMissionList();

    /// False while the mission list waits for a reward: it must not change below the player's finger.
    void SetRefreshable(bool value) { isRefreshable = value; }
    bool GetRefreshable() const { return isRefreshable; }
    /// Where the mission list was scrolled to.
    void SetContentPosY(float value) { contentPosY = value; }
    float GetContentPosY() const { return contentPosY; }
    void Forget();

private:
    using Progress = std::map<std::tuple<MissionId, MissionSequenceNo>, std::uint32_t>;

    bool isRefreshable = true;
    std::optional<Progress> beforeMissionInfos; ///< As it was when this was last asked.
    float contentPosY = 0;
    engine::Inject<ISceneLoader> sceneLoader;
};

/// The missions of the season pass, with a free and a premium reward each.
class UserZembriPassMissionTable final
    : public engine::Object,
      public RecordMap<std::tuple<ZembriPassMissionId, ZembriPassMissionSequenceNo>, ZembriPassMissionInfo>
{
public:
    Record FindByZembriPassMissionIdAndZembriPassMissionSequenceNo(ZembriPassMissionId id,
                                                                   ZembriPassMissionSequenceNo no) const;
};

/// How many rewards of each beginner's day the player has taken.
class UserBeginnerMissionTable final : public engine::Object,
                                       public RecordMap<std::uint8_t, BeginnerMissionInfo>
{
public:
    void UpdateInfo(const Record& info) { UpdateInfos(info); }
    Record FindByBeginnerMissionDay(std::uint8_t day) const;
};

} // namespace k7n
