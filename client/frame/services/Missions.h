#pragma once

#include "client/frame/ReceiveData.h"
#include "client/frame/packs/Missions.h"
#include "schema/Forward.h"
#include "schema/messages/Missions.h"

#include <optional>
#include <string>
#include <vector>

namespace k7n {

/// What a mission counts. Its type tells what the three values mean: a character, a card, a stage, ...
struct MissionKey
{
    MissionType missionType{};
    std::uint32_t value1 = 0;
    std::uint32_t value2 = 0;
    std::uint32_t value3 = 0;
};

/// Where the player can work on a mission.
enum class MissionPurposeSceneType : std::int32_t
{
    None = 0,
    StageSelectAtCharacter = 1,
    StageSelectByMusicIdLowerThanCharacter = 2,
    StageSelectByMusicTypeLowerThanCharacter = 3,
    RecoverStamina = 4,
    Gacha = 5,
    CardList = 6,
    CardEnhanceAtCard = 7,
    PuzzleTerminal = 8,
    MainStorySelect = 9,
    CharacterStoryAtCharacter = 10,
    CharacterCardStoryAtCard = 11,
    StoryTop = 12,
    CharacterStoryTop = 13,
    CardStoryTop = 14,
    SpinTop = 15,
    AccountSetting = 16,
    CardHomeSetting = 17,
    ModelHomeSetting = 18,
    Profile = 19,
    EventStorySectionSelect = 20,
    Friend = 21,
    EventPuzzle = 22,
    PuzzleStageAtSelectMusicAndType = 23,
    PuzzleTerminalAtLeastNiceCharacterInGroup = 24,
    Exchange = 25,
    PuzzleOption = 26
};

class IMissionUtil : public engine::Object
{
public:
    using MissionItem = Own<Home::MissionItemData>;
    using MissionItems = std::vector<MissionItem>;

    // Some things only the client sees: changed settings, taps, favourites.
    /// The steps that these deeds bring forward, at most one for each.
    virtual std::vector<MissionIdentifier>
    GetNotCompleteMission(const std::vector<MissionKey>& missionTypes) = 0;
    /// Tells the game server of them, if a mission waits for it; then calls `afterApi`, also after a failure.
    virtual void MissionCompleteAPI(std::vector<MissionKey> missionTypes, Delegate<void()> afterApi = {}) = 0;

    // The way to where a mission can be done. A screen that the player can't enter yet leads to
    // `failedCallback`; the text tells what it takes.
    virtual MissionPurposeSceneType GetMissionPurposeScene(MissionKey) = 0;
    virtual void LoadMissionPurposeScene(MissionKey key, Delegate<void(MissionKey)> failedCallback) = 0;
    virtual void LoadMissionPurposeScene(MissionItem mission, Delegate<void(MissionItem)> failedCallback) = 0;
    virtual bool CanTransitionMissionPurposeScene(const Home::MissionItemData&) = 0;
    virtual std::string GetUnlockConditionText(MissionKey) = 0;
    virtual std::string GetUnlockConditionText(const Home::MissionItemData&) = 0;
    /// Missions of an event can only be begun while it is open.
    virtual bool CheckEnableEventMissionStartButton(const Home::MissionItemData&) = 0;
    virtual bool IsEventEndByMission(EventId) = 0;

    virtual std::vector<Own<Item::ReceiveData>>
        ConvertDirectRewardGroupToReceiveData(DirectRewardGroupId) = 0;
    static bool IsAchievementLayout(MissionDisplayTab tab) { return tab == MissionDisplayTab::Achievement; }

    // The special tab and the pass.
    /// None for anything but a campaign.
    virtual std::optional<Home::SpecialMissionData>
    SpecialTabDataToSpecialMissionData(const Home::SpecialTabData&) = 0;
    virtual bool CheckEternalSpecialMission(const Home::SpecialMissionData&) = 0;
    /// The pass that runs now, or none.
    virtual const MstZembriPassMission* GetActiveZembriPassMissionData() = 0;

    /// How many rewards wait. Empty lists stand for all tabs and days.
    virtual int GetReceivableMissionCount(Home::MissionSceneType, EventId = {},
                                          const std::vector<MissionDisplayTab>& missionDisplayTabs = {},
                                          const std::vector<std::uint8_t>& beginnerMissionDays = {}) = 0;

    // The beginners' missions, of which each day opens some more.
    static constexpr int FirstDayOfBeginnerMission = 1;
    static constexpr int LastDayOfBeginnerMission = 5;
    virtual bool CanOpenBeginnerMissionScene() = 0;
    /// Remembers when the screen was opened.
    virtual void SetBeginnerMissionSceneOpenTime() = 0;
    /// How many of the days are open.
    virtual std::uint32_t GetUnlockedBeginnerMissionDay() = 0;
    virtual MissionItems GetReceivableBeginnerMissionItemDataList() = 0;
    /// Of the reward for all of a day's missions.
    virtual MissionStatus GetDayCompleteMissionStatus(std::uint8_t day) = 0;
};

} // namespace k7n
