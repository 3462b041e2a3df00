/*
 * Shows the season pass: a page with the player's points and a horizontal list of steps, each with
 * a normal and a premium reward. PassProgress gathers the player's records of one season in order,
 * and page and rows derive from it the current step and the rewards to claim. The page passes its
 * list five callbacks, which each step hands on to its two rewards; taps and holds come back that
 * way and leave the page through its actions. After a change in the records
 * UpdateZembriPassMission brings rows, points and counts up to date.
 */
#include "game/missions/PassMissions.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Slider.h"
#include "game/missions/RewardDetail.h"
#include "schema/ITable.h"
#include "schema/master/Missions.h"
#include "schema/messages/Shops.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(ZembriPassMissionContent, engine::Component, reward, shadow, lockIcon, checkIcon,
                   readyFrame)
REGISTER_COMPONENT(ZembriPassMissionListContent, LoopContentBase<ZembriPassMissionListData>,
                   normalMissionContent, premiumMissionContent, borderText, aceptableFrame, defaultCircle,
                   nextCircle, reachedCircle, lineBefore, lineAfter)
REGISTER_COMPONENT(ZembriPassMissionListContentLoop, ContentLoopHorizontal<ZembriPassMissionListData>)
REGISTER_COMPONENT(ZembriPassMissionController, engine::Component, titleText, timeLimitText, progressText,
                   borderText, progressSlider, remainZembriText, passValidIcon,
                   openPurchaseZembriPassSceneButton, openPurchaseZembriPassSceneImage, premiumLockIcon,
                   zembriPassMissionListContentLoop, zembriPassConditionIconButton,
                   zembriPassConditionIconCanvasGroup)

using engine::Tweens;
using RewardType = ZembriPassMissionRewardType;

static bool HasPass(const IUserData& userData)
{
    // Until the purchase data has arrived the player counts as having no pass.
    return userData.PurchaseTable->PurchaseInfo && userData.PurchaseTable->PurchaseInfo->IsZembriPassUser;
}

// The player's way

PassProgress::PassProgress(const IUserData& userData, ZembriPassMissionId season)
{
    for (const auto& record : userData.UserZembriPassMissionTable->GetAllData()) {
        if (record->ZembriPassMissionId == season)
            steps.push_back(record);
    }
    // Current and Receivable depend on this order: the first match has to be the earliest step,
    // however the table orders its records.
    std::ranges::sort(steps, {}, [](const auto& record) { return record->ZembriPassMissionSequenceNo; });
}

const ZembriPassMissionInfo* PassProgress::Current() const
{
    // The normal track alone decides where the player stands: with steps 1 received, 2 complete
    // and 3 in progress, step 3 is current. When all are done the last step stands in, so the page
    // still has points to show; without records the result is null. Callers keep the PassProgress
    // while they use the pointer.
    const auto open = std::ranges::find(steps, MissionStatus::InProgress,
                                        [](const auto& record) { return record->NormalMissionStatus; });
    return open != steps.end() ? open->Get() : steps.empty() ? nullptr : steps.back().Get();
}

std::vector<ZembriPassMissionData> PassProgress::Receivable() const
{
    std::vector<ZembriPassMissionData> rewards;
    for (const auto& record : steps) {
        // A step adds up to two entries, the normal one before the premium one, so a step with
        // both complete counts twice. The list stays in step order.
        const auto add = [&](MissionStatus status, RewardType type) {
            if (status == MissionStatus::Complete)
                rewards.push_back({record->ZembriPassMissionId, {record->ZembriPassMissionSequenceNo, type}});
        };
        add(record->NormalMissionStatus, RewardType::Normal);
        add(record->PremiumMissionStatus, RewardType::Premium);
    }
    return rewards;
}

// A reward

void ZembriPassMissionContent::InitClick(Action onClick, Action onLongClick, Action onReleaseLongClick)
{
    reward->Init(Bind(this,
                      [this, hold = std::move(onLongClick)] {
                          // Position and node are taken when the hold begins, and go into a fresh
                          // copy rather than into the stored info.
                          ZembriPassMissionListData step = Step();
                          step.LongClickPos = reward->Button().StartPos;
                          step.ItemObj = &reward->GetNode();
                          hold(step);
                      }),
                 Bind(this, [this, release = std::move(onReleaseLongClick)] { release(Step()); }),
                 Bind(this, [this, click = std::move(onClick)] {
                     // The status is looked up at the tap, not when the reward was drawn, so one
                     // that has been received in the meantime is not claimed again from here.
                     if (Status() == MissionStatus::Complete)
                         click(Step());
                 }));
}

ZembriPassMissionListData ZembriPassMissionContent::Step() const
{
    // Leaves out the type of reward: normal and premium rewards are given different callbacks, so
    // the receiver knows it already.
    return {.ZembriPassMissionId = info.ZembriPassMissionId,
            .ZembriPassMissionSequenceNo = info.ZembriPassMissionIdentifier.ZembriPassMissionSequenceNo};
}

MissionStatus ZembriPassMissionContent::Status() const
{
    const auto& id = info.ZembriPassMissionIdentifier;
    const auto record =
        userData->UserZembriPassMissionTable->FindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
            info.ZembriPassMissionId, id.ZembriPassMissionSequenceNo);
    // A step for which the player has no record yet counts as in progress.
    if (!record)
        return MissionStatus::InProgress;
    return id.ZembriPassMissionRewardType == RewardType::Premium ? record->PremiumMissionStatus
                                                                 : record->NormalMissionStatus;
}

void ZembriPassMissionContent::ShowData(const ZembriPassMissionData& data)
{
    // Has to come first, since Status reads the ids from info.
    info = data;
    const auto& id = info.ZembriPassMissionIdentifier;
    const auto* step =
        table->MstZembriPassMissionSequenceTable->TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
            info.ZembriPassMissionId, id.ZembriPassMissionSequenceNo);
    if (!step)
        return;
    const bool isPremium = id.ZembriPassMissionRewardType == RewardType::Premium;
    const bool isReceived = Status() == MissionStatus::Received;
    // Without the pass only premium rewards are locked; normal ones are open to everyone.
    const bool isLocked = isPremium && !HasPass(*userData);
    shadow->SetActive(isReceived || isLocked);
    checkIcon->SetActive(isReceived);
    // Received wins over locked: a premium reward already taken keeps its check mark and shadow
    // without the pass, but shows no lock.
    lockIcon->SetActive(isLocked && !isReceived);
    readyFrame->SetActive(Status() == MissionStatus::Complete);
    reward->ShowReward(isPremium ? step->PremiumDirectRewardGroupId : step->NormalDirectRewardGroupId,
                       isPremium ? step->DisplayPremiumRewardFileName : step->DisplayNormalRewardFileName,
                       HonorLook::Riddle);
}

// A step

void ZembriPassMissionListContent::Init(const Callbacks& funcList)
{
    // The places in the list are fixed: 0 and 1 claim the normal and the premium reward, 2 and 3
    // show their details, and 4 ends a hold for both. The page's Init must pass them in this
    // order.
    normalMissionContent->InitClick(funcList.at(0), funcList.at(2), funcList.at(4));
    premiumMissionContent->InitClick(funcList.at(1), funcList.at(3), funcList.at(4));
}

void ZembriPassMissionListContent::ShowData()
{
    const auto id = info.ZembriPassMissionId;
    const auto no = info.ZembriPassMissionSequenceNo;
    const PassProgress progress(*userData, id);
    const auto* current = progress.Current();
    const auto record =
        userData->UserZembriPassMissionTable->FindByZembriPassMissionIdAndZembriPassMissionSequenceNo(id, no);
    const auto is = [&](MissionStatus status) {
        // Either track is enough, so the step is highlighted even if just one of its two rewards
        // waits.
        return record && (record->NormalMissionStatus == status || record->PremiumMissionStatus == status);
    };
    // Reached means the points were enough, whether or not the reward has been taken; the premium
    // track has no say in it.
    const bool isReached = record && record->NormalMissionStatus != MissionStatus::InProgress;
    const bool isReceivable = is(MissionStatus::Complete);
    // The last condition matters at the end of the season's way: once all steps are done, Current
    // falls back on the last one, which would otherwise be marked as next although it is reached.
    const bool isNext = current && current->ZembriPassMissionSequenceNo == no && !isReached;

    normalMissionContent->ShowData({id, {no, RewardType::Normal}});
    premiumMissionContent->ShowData({id, {no, RewardType::Premium}});
    const auto* step =
        table->MstZembriPassMissionSequenceTable->TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
            id, no);
    borderText->SetText(step ? Util::GroupDigits(step->Border) : std::string());
    borderText->SetColor(isReceivable ? engine::Color(0.05F, 0.16F, 0.2F) : engine::Color(1, 1, 1));
    aceptableFrame->SetActive(isReceivable);
    nextCircle->SetActive(isNext);
    reachedCircle->SetActive(isReached);
    // Next and reached exclude each other, so exactly one of the three circles is active.
    defaultCircle->SetActive(!isNext && !isReached);

    const auto exists = [&](std::uint32_t other) {
        // The numbers are reckoned as plain integers and cast back for the lookup.
        return table->MstZembriPassMissionSequenceTable
                   ->TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
                       id, static_cast<ZembriPassMissionSequenceNo>(other)) != nullptr;
    };
    // A line is drawn only towards a neighbour that the table has, so the row of steps has no
    // loose ends.
    lineBefore->SetActive(exists(static_cast<std::uint32_t>(no) - 1));
    lineAfter->SetActive(exists(static_cast<std::uint32_t>(no) + 1));
}

void ZembriPassMissionListContentLoop::ShowStep(ZembriPassMissionSequenceNo step)
{
    const auto found =
        std::ranges::find(infoList, step, &ZembriPassMissionListData::ZembriPassMissionSequenceNo);
    // The place in the list is counted from the start of infoList; a step that is not in it leaves
    // the scroll position alone.
    if (found != infoList.end())
        ScrollTo(static_cast<int>(found - infoList.begin()));
}

// The page

void ZembriPassMissionController::Init()
{
    const MstZembriPassMission* season = missionUtil->GetActiveZembriPassMissionData();
    // Between seasons nothing on the page is filled in or wired.
    if (!season)
        return;
    titleText->SetText(season->TitleName);
    // Shows the last minute that still belongs to the season: an end at 0:00 reads 23:59 of the
    // day before.
    const std::string end = (season->EndTime - engine::TimeSpan::FromMinutes(1)).Format("yyyy.M.d H:mm");
    timeLimitText->SetText(Util::ReplaceAll(textUtil->GetText(100043), "{0}", end));
    passValidIcon->SetActive(HasPass(*userData));
    premiumLockIcon->SetActive(!HasPass(*userData));
    zembriPassConditionIconButton->GetNode().SetActive(!HasPass(*userData));
    openPurchaseZembriPassSceneButton->OnClick.Set(
        Bind(this, [this] { LoadPurchaseZembriPassShopAction(); }));
    zembriPassConditionIconButton->OnClick.Set(
        Bind(this, [this] { LoadPurchaseZembriPassSceneWithPopUpAction(); }));
    ShowProgress();
    SetClearCount();
    StartButtonAnimation();
    // Not awaited, so the page is usable before the banner has loaded.
    LoadBannerSprite(season->ZembriPassMissionId).Forget();

    using Step = const ZembriPassMissionListData&;
    // The list starts empty and gets its steps later through RefreshInfoList. The order of these
    // callbacks is the one that ZembriPassMissionListContent::Init expects.
    zembriPassMissionListContentLoop->Init(
        {}, {Bind(this, [this](Step step) { Claim(step, RewardType::Normal); }),
             Bind(this, [this](Step step) { Claim(step, RewardType::Premium); }),
             Bind(this, [this](Step step) { ShowDetail(step, RewardType::Normal); }),
             Bind(this, [this](Step step) { ShowDetail(step, RewardType::Premium); }),
             Bind(this, [this](Step) { OnReleaseLongClickItemIconAction(); })});
}

PassProgress ZembriPassMissionController::Progress() const
{
    const MstZembriPassMission* season = missionUtil->GetActiveZembriPassMissionData();
    // Built anew at each call, so it reflects the records of that moment. Without a season a
    // default id is used rather than the missing record.
    return {*userData, season ? season->ZembriPassMissionId : ZembriPassMissionId{}};
}

void ZembriPassMissionController::ShowProgress()
{
    const PassProgress progress = Progress();
    const ZembriPassMissionInfo* current = progress.Current();
    const auto* step = current ? table->MstZembriPassMissionSequenceTable
                                     ->TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
                                         current->ZembriPassMissionId, current->ZembriPassMissionSequenceNo)
                               : nullptr;
    // No record or no such step gives 0 points or a border of 0, which the lines below have to
    // bear.
    const std::uint32_t points = current ? current->MissionProgress : 0;
    const std::uint32_t border = step ? step->Border : 0;
    progressText->SetText(Util::GroupDigits(points));
    borderText->SetText(Util::GroupDigits(border));
    // 1500 of 2000 points give 0.75. Points beyond the border stop at 1, and a border of 0 is not
    // divided by.
    progressSlider->SetValue(border ? std::min(static_cast<float>(points) / static_cast<float>(border), 1.0F)
                                    : 0);
    remainZembriText->GetNode().SetActive(points < border);
    // The numbers are unsigned, so the subtraction must not go below zero: 2500 of 2000 leaves 0
    // instead of wrapping to a huge value.
    remainZembriText->SetText(Util::ReplaceAll(textUtil->GetText(10500021), "{0}",
                                               std::to_string(border - std::min(points, border))));
}

void ZembriPassMissionController::SetClearCount()
{
    UpdateZembriPassMissionClearCountAction(static_cast<int>(Progress().Receivable().size()));
}

void ZembriPassMissionController::StartButtonAnimation()
{
    constexpr float faint = 0.55F;
    // Ends a pulse from an earlier start, so that two never work on the same icon.
    Tweens::Kill(this);
    const Ref<engine::CanvasGroup> group = zembriPassConditionIconCanvasGroup;
    group->SetAlpha(faint);
    engine::Sequence sequence;
    sequence.Append(Tweens::Fade(group.Get(), 1, 1).SetEase(engine::Ease::Linear));
    sequence.AppendInterval(2);
    sequence.Append(Tweens::Fade(group.Get(), faint, 1).SetEase(engine::Ease::Linear));
    // One round takes four seconds: one to brighten, two of rest, one to fade. It repeats without
    // end, and the target is what lets Kill find it.
    sequence.SetLoops(-1).SetTarget(this);
}

void ZembriPassMissionController::OnDestroy()
{
    // The pulse would never finish by itself and must not outlive the icon that it fades.
    Tweens::Kill(this);
}

Task<> ZembriPassMissionController::LoadBannerSprite(ZembriPassMissionId season)
{
    const std::string number = std::to_string(static_cast<std::uint32_t>(season));
    // Season 3 tries zembrimass3_jump_banner first and the common banner after it. The first that
    // loads is set; if neither does, the image stays as it was. The explicit std::string gives
    // both names the same type, which the list in braces needs.
    for (const std::string& name :
         {"zembrimass" + number + "_jump_banner", std::string("prepass1_jump_banner")}) {
        if (const auto banner = co_await ResourceManager::LoadAsync<engine::Sprite>(name, DestroyToken()))
            co_return openPurchaseZembriPassSceneImage->SetSprite(banner);
    }
}

void ZembriPassMissionController::RefreshInfoList(std::vector<ZembriPassMissionListData> steps)
{
    zembriPassMissionListContentLoop->RefreshInfoList(std::move(steps));
}

void ZembriPassMissionController::ShowCurrentStep()
{
    const PassProgress progress = Progress();
    const auto waiting = progress.Receivable();
    // Rewards waiting to be claimed come before the current step, and the earliest of them is
    // shown. Without records the list stays where it is.
    if (!waiting.empty())
        zembriPassMissionListContentLoop->ShowStep(
            waiting.front().ZembriPassMissionIdentifier.ZembriPassMissionSequenceNo);
    else if (const auto* current = progress.Current())
        zembriPassMissionListContentLoop->ShowStep(current->ZembriPassMissionSequenceNo);
}

void ZembriPassMissionController::UpdateZembriPassMission()
{
    // The rows look up their records again; the steps and their order stay the same.
    zembriPassMissionListContentLoop->UpdateContentList();
    ShowProgress();
    SetClearCount();
    SetReceiveAllButtonEnable();
}

void ZembriPassMissionController::SetReceiveAllButtonEnable()
{
    SetReceiveAllButtonEnableAction(!Progress().Receivable().empty());
}

void ZembriPassMissionController::OnClickReceiveAllButton()
{
    // Gathered again at the tap, so rewards claimed since the button was enabled are not asked for
    // twice. An empty list sends nothing.
    if (auto rewards = Progress().Receivable(); !rewards.empty())
        ZembriPassMissionGetRewardAPIAction(std::move(rewards));
}

void ZembriPassMissionController::Claim(const ZembriPassMissionListData& step, RewardType type)
{
    // A single reward goes the same way as all of them, as a list of one.
    ZembriPassMissionGetRewardAPIAction(
        {{step.ZembriPassMissionId, {step.ZembriPassMissionSequenceNo, type}}});
}

void ZembriPassMissionController::ShowDetail(const ZembriPassMissionListData& data, RewardType type)
{
    const auto* step =
        table->MstZembriPassMissionSequenceTable->TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
            data.ZembriPassMissionId, data.ZembriPassMissionSequenceNo);
    // The group is chosen by the type that the callback fixed in Init, as the step data does not
    // carry it. Position and node were filled in when the hold began.
    if (step)
        OnLongClickItemIconAction(type == RewardType::Premium ? step->PremiumDirectRewardGroupId
                                                              : step->NormalDirectRewardGroupId,
                                  data.LongClickPos, data.ItemObj.Get());
}

} // namespace k7n::Home
