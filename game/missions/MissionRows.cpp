/*
 * Fills the rows of the mission lists and the entries of the campaign list with what the player's
 * records and the master tables say. A mission row keeps only its item; each showing looks up the
 * player's record, the mission and its step anew, and the texts, buttons and shadow follow from
 * those three. Taps and holds go out through callbacks handed over at Init, with the row's current
 * info as argument. Init wires the controls once, while ShowData can run again whenever the row
 * gets other data.
 */
#include "game/missions/MissionRows.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Missions.h"
#include "client/master/ConstantTable.h"
#include "client/ui/MainButton.h"
#include "client/ui/NotificationBadge.h"
#include "client/user/UserData.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "game/missions/RewardDetail.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Events.h"
#include "schema/master/Home.h"
#include "schema/master/Missions.h"

#include <algorithm>

namespace k7n::Home {

COMPONENT_FIELDS(MissionContentBase, LoopContentBase<MissionRow>, titleText, progressText, receiveButton,
                 startMissionButton, alreadyReceivedButton, missionRewardContent, notificationBadge,
                 shadowObj)
REGISTER_COMPONENT(MissionContent, MissionContentBase, secretTag, progressBar, fullBar, readyFrame)
REGISTER_COMPONENT(MissionContentLoop, FadeInContentLoopVertical<MissionRow>)
REGISTER_COMPONENT(SpecialMissionContent, LoopContentBase<SpecialMissionData>, contentButton, campaignImage,
                   defaultBannerImage, titleText, remainTimeLabel, remainTimeText, progressSlider,
                   missionCountText, shadow, clearMissionCount)
REGISTER_COMPONENT(SpecialMissionContentLoop, FadeInContentLoopVertical<SpecialMissionData>)

// A step

void MissionContentBase::Init(const Callbacks& funcList)
{
    // The callback is copied into the handler, since funcList is only borrowed during Init. The
    // info is read at the moment of the tap, so a row that has since been given another item
    // reports the new one.
    const auto raise = [&](Action action) {
        return Bind(this, [this, call = funcList.at(action)] { call(info); });
    };
    receiveButton->OnClick.Set(raise(Receive));
    startMissionButton->OnClick.Set(raise(Start));
    missionRewardContent->Init(Bind(this,
                                    [this, call = funcList.at(HoldReward)] {
                                        // Item points into the same object that info holds, so the
                                        // reward group, position and node written here reach the
                                        // callback through info. They have to be filled in before
                                        // the call.
                                        MissionItemData* item = Item();
                                        if (!item || !mstMissionSequence)
                                            return;
                                        MainButton& button = missionRewardContent->Button();
                                        item->DirectRewardGroupId = mstMissionSequence->DirectRewardGroupId;
                                        item->RewardItemPos = button.StartPos;
                                        item->RewardObj = &missionRewardContent->GetNode();
                                        call(info);
                                    }),
                               raise(ReleaseReward));
}

bool MissionContentBase::Find(const MissionItemData& item)
{
    // The player's record may belong to an earlier step: if the row is for step 3 and the player
    // has records up to step 2, the one of step 2 is taken. All three members are assigned before
    // the check, so none is left over from the item shown before.
    userMission = userData->UserMissionTable->FindByMissionIdAndClosestLessThanEqualMissionSequenceNo(
        item.MissionId, item.SequenceNo);
    mstMission = table->MstMissionTable->TryFindByMissionId(item.MissionId);
    mstMissionSequence = table->MstMissionSequenceTable->TryFindByMissionIdAndMissionSequenceNo(
        item.MissionId, item.SequenceNo);
    return userMission && mstMission && mstMissionSequence;
}

void MissionContentBase::ShowData()
{
    const MissionItemData* item = Item();
    if (!item || !Find(*item))
        return;
    titleText->SetText(Util::ReplaceAll(std::string(mstMission->Description), "#",
                                        Util::GroupDigits(mstMissionSequence->Border)));
    missionRewardContent->ShowReward(mstMissionSequence->DirectRewardGroupId,
                                     mstMissionSequence->DisplayRewardFileName, LookOfHonor(*item));
    // Uses the adjusted status, not the record's own, so a completed step of an event that is over
    // gets no badge.
    notificationBadge->SetActive(GetMissionStatus() == MissionStatus::Complete);
    SetButton(GetMissionStatus());
    shadowObj->SetActive(IsEventOver() || userMission->MissionStatus == MissionStatus::Received);
}

/// Achievements are won for their honors: what they look like is seen with them.
HonorLook MissionContentBase::LookOfHonor(const MissionItemData& item) const
{
    if (mstMission->MissionDisplayTab != MissionDisplayTab::Achievement)
        return HonorLook::Sign;
    // Asks for exactly this step, unlike Find. With the closest record, a received step 2 would
    // already reveal the honor of step 3, for which the player has no record yet.
    const auto step =
        userData->UserMissionTable->FindByMissionIdAndMissionSequenceNo(item.MissionId, item.SequenceNo);
    return step && step->MissionStatus == MissionStatus::Received ? HonorLook::Plate : HonorLook::Riddle;
}

bool MissionContentBase::IsEventOver() const
{
    return mstMission->SpecialTabTypeCode == SpecialTabTypeCode::Event &&
           missionUtil->IsEventEndByMission(static_cast<EventId>(mstMission->SpecialTabTargetId));
}

/// Rewards of an event go with it.
MissionStatus MissionContentBase::GetMissionStatus() const
{
    // A completed step whose event is over passes for received, so SetButton offers no claim for
    // it. A step in progress keeps its status even then.
    return userMission->MissionStatus == MissionStatus::Complete && IsEventOver()
               ? MissionStatus::Received
               : userMission->MissionStatus;
}

void MissionContentBase::SetButton(MissionStatus status)
{
    // The status decides which of the three button nodes is active, at most one at a time.
    receiveButton->GetNode().SetActive(status == MissionStatus::Complete);
    startMissionButton->GetNode().SetActive(status == MissionStatus::InProgress);
    alreadyReceivedButton->GetNode().SetActive(status == MissionStatus::Received);
    alreadyReceivedButton->HideButton();
    const MissionKey key{mstMission->MissionType, mstMission->Value1, mstMission->Value2, mstMission->Value3};
    // A step in progress still has no start button if its mission leads to no scene or its event
    // no longer allows a start. Item is dereferenced unchecked: ShowData calls this only after it
    // has found the item and its records.
    const bool leadsSomewhere = missionUtil->GetMissionPurposeScene(key) != MissionPurposeSceneType::None &&
                                missionUtil->CheckEnableEventMissionStartButton(*Item());
    leadsSomewhere ? startMissionButton->ShowButton() : startMissionButton->HideButton();
}

void MissionContentBase::SetProgressText(bool isSetColor)
{
    const std::string progress = std::to_string(userMission->MissionProgress);
    const std::string border = std::to_string(mstMissionSequence->Border);
    if (!isSetColor)
        return progressText->SetText(progress + " / " + border);
    const bool isReached = userMission->MissionProgress == mstMissionSequence->Border;
    // Only the first number is coloured: 10 of 10 becomes "<color=#33FFCC>10</color> / 10", while
    // 3 of 10 gets #FFFFFF.
    progressText->SetText(std::string("<color=") + (isReached ? "#33FFCC" : "#FFFFFF") + ">" + progress +
                          "</color> / " + border);
}

void MissionContent::ShowData()
{
    MissionContentBase::ShowData();
    // The base method may have returned early, so its conditions are tested again. Without an item
    // Find did not run and the record members can still be those of an earlier item; that is why
    // Item comes first.
    if (!Item() || !userMission || !mstMission || !mstMissionSequence)
        return;
    secretTag->SetActive(mstMissionSequence->IsHidden);
    progressBar->GetNode().SetActive(!mstMissionSequence->IsHidden);
    progressBar->SetValue(MissionProgressRate(mstMission->MissionType, userMission->MissionProgress,
                                              mstMissionSequence->Border));
    // A hidden step shows the tag instead of any bar, so being full must not bring this one back.
    fullBar->SetActive(!mstMissionSequence->IsHidden &&
                       userMission->MissionProgress >= mstMissionSequence->Border);
    readyFrame->SetActive(GetMissionStatus() == MissionStatus::Complete);
    SetProgressText(true);
}

// The list

void MissionContentLoop::SetContentPosY(float y)
{
    // With 1200 of content and a view of 500, y is held between 0 and 700. Content shorter than
    // the view would make the upper limit negative, which std::clamp does not allow below its
    // lower limit; the inner max keeps it at 0.
    SetOffset(std::clamp(y, 0.0F, std::max(ContentLength() - ViewLength(), 0.0F)));
    AdjustContent();
}

bool MissionContentLoop::IsSame(const MissionRow& a, const MissionRow& b)
{
    // Only mission and step decide; progress or status may differ. Rows that are no mission items
    // never count as the same, not even with themselves.
    const auto* first = dynamic_cast<const MissionItemData*>(a.Get());
    const auto* second = dynamic_cast<const MissionItemData*>(b.Get());
    return first && second && first->MissionId == second->MissionId &&
           first->SequenceNo == second->SequenceNo;
}

// A campaign

void SpecialMissionContent::Init(const Callbacks& funcList)
{
    contentButton->OnClick.Set(Bind(this, [this, choose = funcList.front()] { choose(info); }));
}

void SpecialMissionContent::ShowData()
{
    remainTimeLabel->SetActive(!missionUtil->CheckEternalSpecialMission(info));
    // The end itself is no longer part of the period, so the last full minute is shown: an end at
    // 0:00 reads 23:59 of the day before.
    const std::string end = (info.endTime - engine::TimeSpan::FromMinutes(1)).Format("yyyy.M.d H:mm");
    remainTimeText->SetText(Util::ReplaceAll(textUtil->GetText(100043), "{0}", end));
    const auto* campaign = table->MstCampaignTable->TryFindByCampaignId(static_cast<CampaignId>(info.Id));
    titleText->SetText(campaign ? std::string(campaign->CampaignTitle) : std::string());
    // Without missions the slider stays at 0 instead of dividing by zero; 3 received of 4 give
    // 0.75.
    progressSlider->SetValue(info.TotalMissionCount ? static_cast<float>(info.ReceivedRewardMissionCount) /
                                                          static_cast<float>(info.TotalMissionCount)
                                                    : 0);
    missionCountText->SetText(std::to_string(info.ReceivedRewardMissionCount) + " / " +
                              std::to_string(info.TotalMissionCount));
    clearMissionCount->Show(static_cast<int>(info.CanGetRewqardCount));
    shadow->SetActive(info.TotalMissionCount == info.ReceivedRewardMissionCount);
    const auto* banner = table->MstHomeBannerTable->TryFindByHomeBannerId(info.homeBannerId);
    // The home banner comes first, then the campaign's logo; with neither, the name is empty and
    // the default image is passed along as before.
    picture.Show(campaignImage,
                 banner     ? std::string(banner->HomeBannerFileName)
                 : campaign ? std::string(campaign->LogoFileName)
                            : std::string(),
                 defaultBannerImage);
}

} // namespace k7n::Home
