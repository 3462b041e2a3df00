#pragma once

#include "client/frame/packs/Home.h"
#include "engine/core/Values.h"
#include "schema/Forward.h"

#include <functional>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

/// The rules behind the home screen and its windows.
namespace k7n {

class IHomeVoiceUtil : public engine::Object
{
};

class IBackgroundUtil : public engine::Object
{
public:
    /// The picture for this time of the day; empty when there is none.
    virtual std::string GetHomeBackgroundFileName(BackgroundId) { return {}; }
    virtual std::string GetHomeBackgroundName(BackgroundId, bool /*isSetFormat*/) { return {}; }
    virtual Task<> LiveClipResourceLoad(std::vector<CharacterCardId>) { return {}; }
};

class IMissionUtil : public engine::Object
{
public:
    /// A kind of mission with the three values that it is about.
    using MissionKind = std::tuple<MissionType, std::uint32_t, std::uint32_t, std::uint32_t>;

    /// None for anything but a campaign.
    virtual std::optional<Home::SpecialMissionData>
    SpecialTabDataToSpecialMissionData(const Home::SpecialTabData&)
    {
        return {};
    }
    /// The pass that runs now, or none.
    virtual const MstZembriPassMission* GetActiveZembriPassMissionData() { return nullptr; }
    /// Tells the server what the player has done, if a mission waits for it; then calls `afterApi`.
    virtual void MissionCompleteAPI(std::vector<MissionKind> /*missionTypes*/, std::function<void()> afterApi)
    {
        if (afterApi)
            afterApi();
    }
    virtual int GetReceivableMissionCount(Home::MissionSceneType, EventId) { return 0; }
    virtual bool CanOpenBeginnerMissionScene() { return false; }
    /// How many days of the beginners' missions are open.
    virtual std::uint32_t GetUnlockedBeginnerMissionDay() { return 0; }
};

class IItemUtil : public engine::Object
{
public:
    /// The item's period, for those that have one.
    virtual const MstItemLimitedTime* CheckIsLimitedTimeItem(ItemId) { return nullptr; }
    virtual bool CheckIsHaveAnyLastThreeDaysRemainLimitedTimeItem() { return false; }
};

/// Keeps the login bonuses that must outlive a restart.
class ILoginUtil : public engine::Object
{
public:
    /// Keeps the birthday results of the login that was just recorded.
    virtual void SaveLoginBonusProgress() {}
    /// Whether a login bonus waits to be shown.
    virtual bool IsExistLoginBonus() { return false; }
};

class IGlobalMenuUtil : public engine::Object
{
};

} // namespace k7n
