#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/DateTime.h"
#include "engine/math/Math.h"
#include "schema/enums/Events.h"
#include "schema/enums/Home.h"
#include "schema/enums/Items.h"
#include "schema/enums/Missions.h"

#include <optional>

/// What the mission lists are opened with, and what their rows show.
namespace k7n::Home {

enum class MissionSceneTab : std::int32_t
{
    None = -1,
    Daily = 0,
    Main = 1,
    Achievement = 2,
    Special = 3,
    Zembri = 4,
    Extra = 5
};
enum class MissionSceneType : std::int32_t
{
    Default = 0,
    Event = 1
};

/// The mission list's presenter, for the screens to which it leads.
class IMissionListScenePresenter
{
public:
    virtual ~IMissionListScenePresenter() = default;
    /// Whether the home screen below is shown afresh when the list closes.
    virtual void SetToRefreshHomeOnDestroy(bool value) = 0;
    /// For screens through which one looks at the home screen.
    virtual void ShowCanvas(bool isShowCanvas) = 0;
};

/// A row of a mission list.
struct MissionItemDataBase : engine::Object
{
protected:
    MissionItemDataBase() = default;
};
/// A step of a mission.
struct MissionItemData : MissionItemDataBase
{
    MissionItemData() = default;
    MissionItemData(k7n::MissionId id, MissionSequenceNo step) : MissionId(id), SequenceNo(step) {}
    k7n::MissionId MissionId{};
    MissionSequenceNo SequenceNo{};
    // The reward whose icon was held last, and where.
    k7n::DirectRewardGroupId DirectRewardGroupId{};
    engine::Vec2 RewardItemPos;
    Ref<engine::Node> RewardObj;
};
/// The reward for all missions of a beginner's day.
struct DayCompleteMissionData : MissionItemDataBase
{
    std::uint8_t BeginnerMissionDay = 0;
};

/// Names one campaign or event among the special missions.
struct SpecialTabData
{
    SpecialTabTargetId Id{};
    SpecialTabTypeCode specialTabTypeCode{};
};
struct SpecialMissionData
{
    SpecialTabTargetId Id{};
    SpecialTabTypeCode specialTabTypeCode{};
    engine::DateTime endTime;
    HomeBannerId homeBannerId{};
    std::uint32_t TotalMissionCount = 0;
    std::uint32_t ReceivedRewardMissionCount = 0;
    std::uint32_t CanGetRewqardCount = 0;
};

/// The list writes into it where the player left, so that going back leads there.
struct MissionListSceneDataPack
{
    bool IsFirstOpen = true;
    MissionSceneTab LastOpenedTab = MissionSceneTab::None;
    std::optional<SpecialMissionData> LastOpenedSpecialMissionData;
    Own<MissionItemData> LastOpenedMissionItemData;
    k7n::EventId EventId{};
    k7n::Home::MissionSceneType MissionSceneType{};
};

} // namespace k7n::Home
