/*
 * Shows the season pass track: a controller hands steps to a looping horizontal list, and each
 * list entry draws its two rewards with one ZembriPassMissionContent apiece. Steps go down as
 * ZembriPassMissionListData, and taps and presses come back up through callbacks that carry the
 * same struct. What the controller doesn't settle itself, such as receiving rewards or opening the
 * shop, leaves through its public delegates, which its user has to set. The player's records
 * aren't kept in the controller but looked up through PassProgress.
 */
#pragma once

#include "client/frame/services/Missions.h"
#include "client/ui/LatePicture.h"
#include "client/ui/lists/LoopList.h"

namespace engine {
class CanvasGroup;
class Label;
class Slider;
} // namespace engine

namespace k7n {
class ITable;
class ITextUtil;
class IUserData;
class MainButton;
struct ZembriPassMissionInfo;
} // namespace k7n

/// The season pass among the missions: a track of steps with two rewards each.
namespace k7n::Home {

class MissionRewardContent;

// Tells which step is meant, but not which of its two rewards. That is why Claim and ShowDetail
// take a ZembriPassMissionRewardType besides.
struct ZembriPassMissionListData
{
    k7n::ZembriPassMissionId ZembriPassMissionId{};
    k7n::ZembriPassMissionSequenceNo ZembriPassMissionSequenceNo{};
    // The icon that is held.
    engine::Vec2 LongClickPos;
    Ref<engine::Node> ItemObj;
};
// Names a single reward. PassProgress::Receivable gathers these, and
// ZembriPassMissionGetRewardAPIAction takes them in a vector, so one reward and many can go the
// same way.
struct ZembriPassMissionData
{
    k7n::ZembriPassMissionId ZembriPassMissionId{};
    k7n::ZembriPassMissionIdentifier ZembriPassMissionIdentifier;
};

/// The player's records of a season.
class PassProgress
{
public:
    using Records = std::vector<engine::Shared<ZembriPassMissionInfo>>;
    PassProgress(const IUserData& userData, ZembriPassMissionId season);
    // The reference lives only as long as this object. Progress() returns by value, so keep its
    // result in a local variable before looping over the steps.
    const Records& Steps() const { return steps; }
    /// On which the player works now, or the last one; none for a season without records.
    const ZembriPassMissionInfo* Current() const;
    /// All rewards that wait, step by step.
    std::vector<ZembriPassMissionData> Receivable() const;

private:
    // Holds handles: a copy of PassProgress copies the list but shares the records behind it.
    Records steps;
};

/// One of a step's two rewards.
class ZembriPassMissionContent : public engine::Component
{
    COMPONENT(ZembriPassMissionContent)

public:
    using Action = Delegate<void(const ZembriPassMissionListData&)>;
    // The actions get the step as their argument, so a handler needn't know which list entry it
    // was set on.
    void InitClick(Action onClick, Action onLongClick, Action onReleaseLongClick);
    void ShowData(const ZembriPassMissionData& info);

private:
    // Works without arguments, from the fields alone, so the answer means something only once
    // ShowData has been given a reward.
    MissionStatus Status() const;
    ZembriPassMissionListData Step() const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Ref<MissionRewardContent> reward;
    Ref<engine::Node> shadow;
    Ref<engine::Node> lockIcon;
    Ref<engine::Node> checkIcon;
    Ref<engine::Node> readyFrame;
    ZembriPassMissionData info;
};

class ZembriPassMissionListContent : public LoopContentBase<ZembriPassMissionListData>
{
    COMPONENT(ZembriPassMissionListContent)

public:
    /// Tap on the normal and on the premium reward, a long press on either, and its end.
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Inject<IUserData> userData;
    Inject<ITable> table;
    Ref<ZembriPassMissionContent> normalMissionContent;
    Ref<ZembriPassMissionContent> premiumMissionContent;
    Ref<engine::Label> borderText;
    Ref<engine::Node> aceptableFrame;
    Ref<engine::Node> defaultCircle;
    Ref<engine::Node> nextCircle;
    Ref<engine::Node> reachedCircle;
    Ref<engine::Node> lineBefore;
    Ref<engine::Node> lineAfter;
};

class ZembriPassMissionListContentLoop
    : public ShowingList<ContentLoopHorizontal<ZembriPassMissionListData>, ZembriPassMissionListContent>
{
    COMPONENT(ZembriPassMissionListContentLoop)

public:
    // Takes the step's sequence number, not an index into the list.
    void ShowStep(ZembriPassMissionSequenceNo step);
};

class ZembriPassMissionController : public engine::Component
{
    COMPONENT(ZembriPassMissionController)

public:
    // The button for all rewards isn't among the fields below, so its state goes out this way and
    // its click comes in through OnClickReceiveAllButton.
    Delegate<void(bool)> SetReceiveAllButtonEnableAction;
    Delegate<void(int)> UpdateZembriPassMissionClearCountAction;
    Delegate<void(std::vector<ZembriPassMissionData>)> ZembriPassMissionGetRewardAPIAction;
    // Has the parameters of RewardDetail::Open, as the next one has those of RewardDetail::Close:
    // reward group, place of the press, pressed node.
    Delegate<void(DirectRewardGroupId, engine::Vec2, engine::Node*)> OnLongClickItemIconAction;
    Delegate<void()> OnReleaseLongClickItemIconAction;
    Delegate<void()> LoadPurchaseZembriPassShopAction;
    Delegate<void()> LoadPurchaseZembriPassSceneWithPopUpAction;

    void Init();
    void RefreshInfoList(std::vector<ZembriPassMissionListData> steps);
    /// Brings what waits into view; else what comes next.
    void ShowCurrentStep();
    /// After rewards were received.
    void UpdateZembriPassMission();
    void SetReceiveAllButtonEnable();
    void OnClickReceiveAllButton();

protected:
    void OnDestroy() override;

private:
    // Returned by value and kept in no field, so no stored copy has to be brought up to date after
    // rewards were received.
    PassProgress Progress() const;
    void ShowProgress();
    void SetClearCount();
    void StartButtonAnimation();
    Task<> LoadBannerSprite(ZembriPassMissionId season);
    void Claim(const ZembriPassMissionListData& step, ZembriPassMissionRewardType type);
    void ShowDetail(const ZembriPassMissionListData& step, ZembriPassMissionRewardType type);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IMissionUtil> missionUtil;

    Ref<engine::Label> titleText;
    Ref<engine::Label> timeLimitText;
    Ref<engine::Label> progressText;
    Ref<engine::Label> borderText;
    Ref<engine::Slider> progressSlider;
    Ref<engine::Label> remainZembriText;
    Ref<engine::Node> passValidIcon;
    Ref<MainButton> openPurchaseZembriPassSceneButton;
    Ref<engine::Image> openPurchaseZembriPassSceneImage;
    Ref<engine::Node> premiumLockIcon;
    Ref<ZembriPassMissionListContentLoop> zembriPassMissionListContentLoop;
    Ref<MainButton> zembriPassConditionIconButton;
    Ref<engine::CanvasGroup> zembriPassConditionIconCanvasGroup;
};

} // namespace k7n::Home
