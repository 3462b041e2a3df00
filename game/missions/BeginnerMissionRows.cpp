/*
 * Fills the rows of the beginner list, where a row holds either a mission or the reward for a
 * whole day. ShowData tells them apart by a cast, swaps the parts that belong to one kind and goes
 * on to ShowMission or ShowDayComplete. Both set the look by status first and let SetLocked
 * override it at the end when the day isn't unlocked yet.
 */
#include "client/frame/AssetNames.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "engine/draw/Image.h"
#include "game/missions/BeginnerMissionScene.h"
#include "schema/ITable.h"
#include "schema/master/Missions.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(BeginnerMissionContent, MissionContentBase, infoButton, checkIcon, lockIcon, readyFrame,
                   dayCompleteMissionBase, dayCompleteMissionRewardImage)
REGISTER_COMPONENT(BeginnerMissionContentLoop, FadeInContentLoopHorizontal<MissionRow>)

void BeginnerMissionContent::Init(const Callbacks& funcList)
{
    MissionContentBase::Init(funcList);
    // Explain and Confirm stand behind the base's callbacks in the same list. The handlers read
    // info at the click, so they go by the row's present content.
    infoButton->OnClick.Set(Bind(this, [this, explain = funcList.at(Explain)] { explain(info); }));
    alreadyReceivedButton->OnClick.Set(Bind(this, [this, confirm = funcList.at(Confirm)] { confirm(info); }));
}

void BeginnerMissionContent::ShowData()
{
    // Undoes what SetLocked did to these two if the row last showed something locked.
    lockIcon->SetActive(false);
    progressText->GetNode().SetActive(true);
    const auto* day = dynamic_cast<const DayCompleteMissionData*>(info.Get());
    dayCompleteMissionBase->SetActive(day != nullptr);
    missionRewardContent->GetNode().SetActive(!day);
    infoButton->GetNode().SetActive(!day);
    day ? ShowDayComplete(day->BeginnerMissionDay) : ShowMission();
    alreadyReceivedButton->ShowButton();
}

void BeginnerMissionContent::ShowMission()
{
    MissionContentBase::ShowData();
    // Without its record or master data a mission keeps what the base has shown.
    if (!Item() || !userMission || !mstMission || !mstMissionSequence)
        return;
    textUtil->SetMainButtonText(receiveButton.Get(), 10500023);
    textUtil->SetMainButtonText(startMissionButton.Get(), 10500024);
    SetProgressText(false);
    checkIcon->SetActive(userMission->MissionStatus == MissionStatus::Received);
    readyFrame->SetActive(userMission->MissionStatus == MissionStatus::Complete);
    // Has to come last, as it overrides the frame and the buttons. With day 2 unlocked, a mission
    // of day 3 is locked and one of day 2 isn't.
    if (mstMission->BeginnerMissionDay > missionUtil->GetUnlockedBeginnerMissionDay())
        SetLocked(false);
}

/// The score is too large a number for its place.
void BeginnerMissionContent::SetProgressText(bool isSetColor)
{
    // The whole score counts as one step: 0 / 1 while in progress, 1 / 1 in any other status.
    if (mstMission->MissionType == MissionType::PuzzleTotalScore)
        progressText->SetText(userMission->MissionStatus == MissionStatus::InProgress ? "0 / 1" : "1 / 1");
    else
        MissionContentBase::SetProgressText(isSetColor);
}

void BeginnerMissionContent::ShowDayComplete(std::uint8_t day)
{
    int done = 0, all = 0;
    // Goes by the player's records, so a mission without one isn't in the total either.
    for (const auto& record : userData->UserMissionTable->GetAllData()) {
        const auto* mission = table->MstMissionTable->TryFindByMissionId(record->MissionId);
        if (!mission || mission->MissionDisplayTab != MissionDisplayTab::Beginner ||
            mission->BeginnerMissionDay != day)
            continue;
        ++all;
        // Complete counts as done though its reward still waits. Of five missions with two
        // received and one complete, the text says 3 / 5.
        done += record->MissionStatus == MissionStatus::Complete ||
                record->MissionStatus == MissionStatus::Received;
    }
    progressText->SetText(std::to_string(done) + " / " + std::to_string(all));
    titleText->SetText(Util::ReplaceAll(textUtil->GetText(10500038), "{0}", std::to_string(day)));
    textUtil->SetMainButtonText(receiveButton.Get(), 10500039);
    textUtil->SetMainButtonText(startMissionButton.Get(), 10500040);
    picture.Show(dayCompleteMissionRewardImage, Util::GetDayCompleteMissionRewardFileName(day));

    // From here the day's own status decides, not the count above. Complete brings the button to
    // receive, InProgress the one to start, Received the one to look back.
    const MissionStatus status = missionUtil->GetDayCompleteMissionStatus(day);
    checkIcon->SetActive(status == MissionStatus::Received);
    shadowObj->SetActive(status == MissionStatus::Received);
    notificationBadge->SetActive(status == MissionStatus::Complete);
    readyFrame->SetActive(status == MissionStatus::Complete);
    receiveButton->GetNode().SetActive(status == MissionStatus::Complete);
    startMissionButton->GetNode().SetActive(status == MissionStatus::InProgress);
    alreadyReceivedButton->GetNode().SetActive(status == MissionStatus::Received);
    startMissionButton->ShowButton();
    if (day > missionUtil->GetUnlockedBeginnerMissionDay())
        SetLocked(true);
}

/// What a day brings can be looked at before it begins.
void BeginnerMissionContent::SetLocked(bool isDay)
{
    lockIcon->SetActive(true);
    // The shadow is for locked missions; a locked day goes without it and keeps its start button.
    shadowObj->SetActive(!isDay);
    readyFrame->SetActive(false);
    notificationBadge->SetActive(false);
    progressText->GetNode().SetActive(false);
    receiveButton->GetNode().SetActive(false);
    alreadyReceivedButton->GetNode().SetActive(false);
    startMissionButton->GetNode().SetActive(true);
    isDay ? startMissionButton->ShowButton() : startMissionButton->HideButton();
}

bool BeginnerMissionContentLoop::CheckEqualContent(const MissionRow& source, const MissionRow& target) const
{
    const auto* a = dynamic_cast<const DayCompleteMissionData*>(source.Get());
    const auto* b = dynamic_cast<const DayCompleteMissionData*>(target.Get());
    // Two day rewards are the same when their days are. A mixed pair goes to IsSame, as two
    // missions do.
    return a && b ? a->BeginnerMissionDay == b->BeginnerMissionDay
                  : MissionContentLoop::IsSame(source, target);
}

} // namespace k7n::Home
