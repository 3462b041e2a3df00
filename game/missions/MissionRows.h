#pragma once

#include "client/frame/packs/Missions.h"
#include "client/ui/LatePicture.h"
#include "client/ui/lists/FadeInList.h"

namespace engine {
class Label;
class Slider;
} // namespace engine

namespace k7n {
class IMissionUtil;
class ITable;
class ITextUtil;
class IUserData;
class MainButton;
class NotificationBadge;
struct MissionInfo;
struct MstMission;
struct MstMissionSequence;
} // namespace k7n

namespace k7n::Home {

class MissionRewardContent;
enum class HonorLook;
using MissionRow = Own<MissionItemDataBase>;

/// A step of a mission on a row: what there is to do, how far it has come, what it brings.
class MissionContentBase : public LoopContentBase<MissionRow>
{
    COMPONENT_BASE(MissionContentBase)

public:
    /// Actions of a row, by their places in the list that it gets.
    enum Action
    {
        Receive,
        Start,
        HoldReward,
        ReleaseReward,
        ActionCount
    };
    void Init(const Callbacks& funcList) override;
    virtual void ShowData();

protected:
    /// Which number of how many.
    virtual void SetProgressText(bool isSetColor);
    /// None for anything but a step of a mission.
    MissionItemData* Item() const { return dynamic_cast<MissionItemData*>(info.Get()); }
    /// Finds the records of the step; false when one is missing.
    bool Find(const MissionItemData& item);
    MissionStatus GetMissionStatus() const;
    void SetButton(MissionStatus status);
    bool IsEventOver() const;
    HonorLook LookOfHonor(const MissionItemData& item) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IMissionUtil> missionUtil;
    Inject<ITextUtil> textUtil;

    Ref<engine::Label> titleText;
    Ref<engine::Label> progressText;
    Ref<MainButton> receiveButton;
    Ref<MainButton> startMissionButton;
    Ref<MainButton> alreadyReceivedButton;
    Ref<MissionRewardContent> missionRewardContent;
    Ref<engine::Node> notificationBadge;
    Ref<engine::Node> shadowObj;

    engine::Shared<MissionInfo> userMission;
    const MstMission* mstMission = nullptr;
    const MstMissionSequence* mstMissionSequence = nullptr;
};

class MissionContent : public MissionContentBase
{
    COMPONENT(MissionContent)

public:
    void ShowData() override;

private:
    Ref<engine::Node> secretTag; ///< In place of the bar, for missions that nobody knew.
    Ref<engine::Slider> progressBar;
    Ref<engine::Node> fullBar;
    Ref<engine::Node> readyFrame;
};

class MissionContentLoop : public ShowingList<FadeInContentLoopVertical<MissionRow>, MissionContentBase>
{
    COMPONENT(MissionContentLoop)

public:
    float GetContentPosY() const { return Offset(); }
    void SetContentPosY(float y);
    static bool IsSame(const MissionRow& a, const MissionRow& b);

protected:
    bool CheckEqualContent(const MissionRow& source, const MissionRow& target) const override
    {
        return IsSame(source, target);
    }
};

/// A campaign with missions of its own.
class SpecialMissionContent : public LoopContentBase<SpecialMissionData>
{
    COMPONENT(SpecialMissionContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IMissionUtil> missionUtil;

    Ref<MainButton> contentButton;
    Ref<engine::Image> campaignImage;
    Own<engine::Sprite> defaultBannerImage;
    Ref<engine::Label> titleText;
    Ref<engine::Node> remainTimeLabel;
    Ref<engine::Label> remainTimeText;
    Ref<engine::Slider> progressSlider;
    Ref<engine::Label> missionCountText;
    Ref<engine::Node> shadow;
    Ref<NotificationBadge> clearMissionCount;
    LatePicture picture;
};

class SpecialMissionContentLoop
    : public ShowingList<FadeInContentLoopVertical<SpecialMissionData>, SpecialMissionContent>
{
    COMPONENT(SpecialMissionContentLoop)

protected:
    bool CheckEqualContent(const SpecialMissionData& source, const SpecialMissionData& target) const override
    {
        return source.Id == target.Id && source.specialTabTypeCode == target.specialTabTypeCode;
    }
};

} // namespace k7n::Home
