/*
 * Declares the one implementation of the mission service, which the screens reach through
 * IMissionUtil. Questions about the way to a mission go to the MissionPurpose it holds; the rest
 * is answered from the injected tables, the player's data and the event and reward utilities.
 */
#pragma once

#include "client/frame/services/Missions.h"
#include "engine/core/DateTime.h"
#include "game/missions/MissionPurpose.h"

namespace k7n {

class IApiManager;
class IEventUtil;
class IRewardUtil;
struct MstMission;

/// When the game's day ends in which that time lies.
engine::DateTime EndOfGameDay(engine::DateTime time);

class MissionUtil : public IMissionUtil
{
public:
    // Gives at most one step per key, the first that is not done, in the order of the keys.
    std::vector<MissionIdentifier>
    GetNotCompleteMission(const std::vector<MissionKey>& missionTypes) override;
    // Runs afterApi also when there is nothing to report.
    void MissionCompleteAPI(std::vector<MissionKey> missionTypes, Delegate<void()> afterApi) override;

    MissionPurposeSceneType GetMissionPurposeScene(MissionKey key) override
    {
        return MissionPurpose::GetScene(key);
    }
    // Both overloads either enter the scene or hand their argument back through failedCallback; a
    // mission missing from the table counts as a failure.
    void LoadMissionPurposeScene(MissionKey key, Delegate<void(MissionKey)> failedCallback) override;
    void LoadMissionPurposeScene(MissionItem mission, Delegate<void(MissionItem)> failedCallback) override;
    bool CanTransitionMissionPurposeScene(const Home::MissionItemData& mission) override;
    std::string GetUnlockConditionText(MissionKey key) override
    {
        return purpose.GetUnlockConditionText(key);
    }
    std::string GetUnlockConditionText(const Home::MissionItemData& mission) override;
    bool CheckEnableEventMissionStartButton(const Home::MissionItemData& mission) override;
    bool IsEventEndByMission(EventId id) override;

    std::vector<Own<Item::ReceiveData>>
    ConvertDirectRewardGroupToReceiveData(DirectRewardGroupId id) override;

    std::optional<Home::SpecialMissionData>
    SpecialTabDataToSpecialMissionData(const Home::SpecialTabData& tab) override;
    bool CheckEternalSpecialMission(const Home::SpecialMissionData& mission) override;
    // Null while no season runs, so callers have to check.
    const MstZembriPassMission* GetActiveZembriPassMissionData() override;

    // Needs an eventId for the Event type; otherwise the id is not looked at. Empty lists do not
    // restrict.
    int GetReceivableMissionCount(Home::MissionSceneType type, EventId eventId,
                                  const std::vector<MissionDisplayTab>& missionDisplayTabs,
                                  const std::vector<std::uint8_t>& beginnerMissionDays) override;

    bool CanOpenBeginnerMissionScene() override;
    void SetBeginnerMissionSceneOpenTime() override;
    std::uint32_t GetUnlockedBeginnerMissionDay() override;
    MissionItems GetReceivableBeginnerMissionItemDataList() override;
    MissionStatus GetDayCompleteMissionStatus(std::uint8_t day) override;

private:
    // Null if the table has no such mission.
    const MstMission* Find(const Home::MissionItemData& mission) const;
    static MissionKey KeyOf(const MstMission& mission);

    Inject<IApiManager> apiManager;
    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IEventUtil> eventUtil;
    Inject<IRewardUtil> rewardUtil;
    MissionPurpose purpose;
    engine::DateTime beginnerMissionSceneOpenTime;
};

} // namespace k7n
