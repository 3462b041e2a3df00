/*
 * Shows the present box: presents still to be received, notices among them, and the history of
 * those received. The model turns the user's entries into PresentInfo objects with the help of the
 * master tables, sorts and trims them, and hands the list to the view, whose scroll view fills the
 * rows. A tap on a row or on the button for everything comes back to the model, which asks the
 * server and, once that has worked, moves the entries from the open lists to the history. ShowRest
 * then reduces the list on screen, either directly or when the window with the received items
 * closes.
 */
#include "game/home/PresentBoxScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/RewardIcons.h"
#include "client/user/UserData.h"
#include "engine/anim/TweenAnimation.h"
#include "engine/core/Log.h"
#include "engine/text/Label.h"
#include "engine/text/Utf.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Home.h"
#include "schema/master/Items.h"
#include "schema/master/Missions.h"
#include "schema/master/Music.h"
#include "schema/messages/Items.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>
#include <tuple>
#include <utility>

namespace k7n::Home {

REGISTER_COMPONENT(PresentBoxItem, LoopContent, rewardContentIcon, noticeIcon, titleText, descText, limitText,
                   remainTimeText, dateTimeText, infoButton, recieveBtn, confirmBtn)
REGISTER_COMPONENT(PresentBoxItemsScrollView, FadeInContentLoopVertical<Own<PresentInfo>>)
REGISTER_COMPONENT(PresentBoxSceneView, View, labelReturnButton, homeInfoBar, receiveAllBtn,
                   presentHistoryBtn, presentListBtn, presentBoxItemsScrollView, head, noPresentText,
                   defaultCanvasFadeController, joy, lookout, smallOne)
REGISTER_COMPONENT(PresentBoxSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// Also the limit for the history shown. Notices are counted apart, so the open list can reach 205
// rows.
constexpr std::size_t maxPresentCount = 200;
constexpr std::size_t maxInformationCount = 5;
constexpr std::size_t maxOneTimeReceivePresentCount = 100;
// Counted in code points, not bytes.
constexpr std::size_t LongestDescription = 36;

constexpr int ListText = 10300002;
constexpr int NoPresentText = 10300006;
constexpr int HistoryText = 10300008;
constexpr int NoHistoryText = 10300009;
constexpr int PassText = 10300021;

void NewestFirst(Presents& presents)
{
    // Stable, so entries of the same time keep their order from CheckPresentCount: higher numbers
    // first, and presents before notices.
    std::ranges::stable_sort(presents, std::greater(),
                             [](const auto& info) { return info->presentBoxRewardInfo->DistributionTime; });
}

} // namespace

// Keeps the newest of both kinds: 230 presents and 7 notices become 200 and 5. Presents come first
// in the result, so NewestFirst has to mix them by time again before they are shown.
void CheckPresentCount(Presents& presents)
{
    // The number decides between equal times, so that the same entries are cut on each run.
    std::ranges::sort(presents, std::greater(), [](const auto& info) {
        const auto& entry = *info->presentBoxRewardInfo;
        return std::tuple(entry.DistributionTime, entry.PresentBoxRewardNo);
    });
    // What comes back is the range of the second group, the notices; everything before it is a
    // present.
    const auto notices =
        std::ranges::stable_partition(presents, [](const auto& info) { return !info->IsNotice(); });
    Presents kept(presents.begin(), notices.begin());
    // The minimum means that this can shorten the list but not pad it with empty entries.
    kept.resize(std::min(kept.size(), maxPresentCount));
    const auto count = std::min<std::size_t>(notices.size(), maxInformationCount);
    kept.insert(kept.end(), notices.begin(), notices.begin() + static_cast<std::ptrdiff_t>(count));
    presents = std::move(kept);
}

// Gives the text id and the number to put into it, rounded down. The limits themselves belong to
// the smaller unit: 25 hours are 1 day, but exactly 24 are shown as 24 hours; 90 minutes are 1
// hour, but 60 stay 60 minutes.
std::pair<int, int> PresentTimeText(engine::TimeSpan left)
{
    if (left.TotalHours() > 24)
        return {10300022, static_cast<int>(left.TotalDays())};
    if (left.TotalMinutes() > 60)
        return {10300023, static_cast<int>(left.TotalHours())};
    return {10300024, static_cast<int>(left.TotalMinutes())};
}

// A row

void PresentBoxItem::Init(const Callbacks& funcList)
{
    // The callback is copied, as funcList belongs to the caller. The present is read from info at
    // the moment of the tap, so a row that has been given another present since then reports the
    // current one.
    const auto bind = [&](MainButton* button, std::size_t action) {
        button->OnClick.Set({this, [this, tell = funcList[action]] { tell(info); }});
    };
    // The numbers follow the order in which PresentBoxSceneView::Initialize passes the callbacks:
    // 0 receives, 1 shows the description. A notice's confirm button therefore does the same as
    // the info button.
    bind(recieveBtn, 0);
    bind(confirmBtn, 1);
    bind(infoButton, 1);
}

// The target id has no meaning without the type code, which decides the table it is looked up in.
// A missing row or an unknown type gives an empty title, so that the rest of the entry can still
// be shown.
std::string PresentBoxItem::Title() const
{
    const RewardTargetId id = info->reward.rewardTargetId;
    // Puts the name, picked from the row by a member pointer, into the sentence for its kind.
    const auto named = [&](int text, const auto* row, auto name) {
        return row ? Util::ReplaceAll(textUtil->GetText(text), "<val>", row->*name) : std::string();
    };
    switch (info->reward.rewardTypeCode) {
    case RewardTypeCode::CharacterCard:
        return cardUtil->GetCardTitleName(static_cast<CharacterCardId>(id));
    case RewardTypeCode::Item: {
        const MstItem* item = table->MstItemTable->TryFindByItemId(static_cast<ItemId>(id));
        return item ? std::string(item->ItemName) : std::string();
    }
    case RewardTypeCode::HomeBackground:
        return named(10300010,
                     table->MstHomeBackgroundTable->TryFindByBackgroundId(static_cast<BackgroundId>(id)),
                     &MstHomeBackground::DisplayName);
    case RewardTypeCode::CostumeModel:
        return named(10300011,
                     table->MstCostumeModelTable->TryFindByCostumeModelId(static_cast<CostumeModelId>(id)),
                     &MstCostumeModel::CostumeModelName);
    case RewardTypeCode::CostumeMini:
        return named(10300012,
                     table->MstCostumeMiniTable->TryFindByCostumeMiniId(static_cast<CostumeMiniId>(id)),
                     &MstCostumeMini::CostumeMiniName);
    case RewardTypeCode::Music:
        return named(10300013, table->MstMusicTable->TryFindByMusicId(static_cast<MusicId>(id)),
                     &MstMusic::DisplayName);
    case RewardTypeCode::Information:
        return textUtil->GetText(10300014);
    case RewardTypeCode::Honor:
        return textUtil->GetText(10300032);
    case RewardTypeCode::Pin:
        return textUtil->GetText(10300033);
    default:
        return {};
    }
}

void PresentBoxItem::ShowData(bool isHistory)
{
    const bool isNotice = info->IsNotice();
    titleText->SetText(Title());
    // Cut as UTF-32, because a cut through the bytes could split a character. A text of 40 becomes
    // 36 and the ellipsis, one of 36 stays whole.
    std::u32string text = engine::ToUtf32(info->presentDescription);
    if (text.size() > LongestDescription)
        text = text.substr(0, LongestDescription) + U"…";
    descText->SetText(engine::ToUtf8(text));

    // At most one of these two is active: receive for a present that is still open, confirm for a
    // notice. A row of the history that isn't a notice has neither.
    recieveBtn->GetNode().SetActive(!isNotice && !isHistory);
    confirmBtn->GetNode().SetActive(isNotice);
    // Offered when there is a longer text to read than the row itself shows.
    infoButton->GetNode().SetActive(!isNotice && !info->PresentDescriptionInfoButton.empty());
    noticeIcon->SetActive(isNotice);
    rewardContentIcon->GetNode().SetActive(!isNotice);
    // The icon of a notice is hidden above, so none is set for it. Otherwise the row doesn't wait
    // for the icon.
    if (!isNotice)
        rewardContentIcon
            ->SetIcon(RewardContent{info->reward.rewardTypeCode, info->reward.rewardTargetId,
                                    info->reward.rewardCount},
                      true)
            .Forget();
    ShowTime(isHistory);
}

void PresentBoxItem::ShowTime(bool isHistory)
{
    const auto& entry = *info->presentBoxRewardInfo;
    const bool isNotice = info->IsNotice();
    const engine::TimeSpan left = TimeManager::GetTimeDifference(entry.ReceivingEndTime);
    const auto [textId, number] = PresentTimeText(left);
    limitText->GetNode().SetActive(!isNotice);
    textUtil->SetLabelText(limitText, isHistory ? 10300028 : 10300027);
    remainTimeText->GetNode().SetActive(!isNotice && !isHistory);
    const StringReplaceParam value{"<val>", std::to_string(number)};
    textUtil->SetLabelText(remainTimeText, textId, {&value, 1});
    // The same limit as in PresentTimeText: the colour changes just when the text goes from days
    // to hours.
    remainTimeText->SetColor(left.TotalHours() > 24 ? engine::Color{} : engine::Color::FromRgb(0xFF8EA9));
    dateTimeText->GetNode().SetActive(!isNotice);
    // The end is the first moment at which it is too late, so a second is taken off: an end at
    // midnight reads 23:59 of the day before.
    const engine::DateTime date =
        isHistory ? entry.ReceivedTime : entry.ReceivingEndTime - engine::TimeSpan::FromSeconds(1);
    dateTimeText->SetText(date.Format("yyyy.M.d  H:mm"));
}

// The model

void PresentBoxSceneModel::AfterBind()
{
    // The history isn't trimmed here; ShowPresentHistory does that with the copy it shows.
    presentList = MakeList(userData->PresentBoxRewardInfos);
    presentHistoryList = MakeList(userData->PresentBoxRewardHistoryInfo);
    CheckPresentCount(presentList);
    // Comes back to the tab that was shown last, which both functions store in the scene's data.
    sceneDataPack->Kept<PresentTab>().isHistory ? ShowPresentHistory() : ShowPresent();
    Model::AfterBind();
}

/// What can't be told is left out: the others can still be received.
Presents
PresentBoxSceneModel::MakeList(const engine::List<engine::Shared<k7n::PresentBoxRewardInfo>>& infos) const
{
    Presents presents;
    for (const auto& info : infos) {
        try {
            // Null stands for an unknown kind of present and is passed over without a log entry;
            // an exception is logged. In both cases the loop goes on with the next one.
            if (auto present = MakeInfo(info))
                presents.push_back(std::move(present));
        } catch (const std::exception& e) {
            engine::LogWarning(std::string("a present can't be shown: ") + e.what());
        }
    }
    return presents;
}

// Finds out what an entry contains and how to describe it. The kind of present decides what
// PresentTargetId refers to, so each case casts it to its own id type.
Own<PresentInfo> PresentBoxSceneModel::MakeInfo(const engine::Shared<k7n::PresentBoxRewardInfo>& info) const
{
    auto present = engine::New<PresentInfo>();
    // Shared with the user data, not copied: Receive relies on this when it sets the time and
    // removes the entry there.
    present->presentBoxRewardInfo = info;
    // Generic, since the master rows and the management detail name these three fields alike.
    const auto take = [&](const auto& row) {
        present->reward = {row.RewardTypeCode, row.RewardTargetId, row.RewardCount};
    };
    // Missions and passes lead to a group of rewards; the entry's RewardSequenceNo picks the one
    // row in it.
    const auto takeGroup = [&](DirectRewardGroupId group) {
        take(table->MstDirectRewardTable->FindByDirectRewardGroupIdAndDirectRewardSequenceNo(
            group, static_cast<DirectRewardSequenceNo>(info->RewardSequenceNo)));
    };
    switch (info->PresentTypeCode) {
    case PresentTypeCode::Present: {
        const MstPresent& row = table->MstPresentTable->FindByPresentIdAndPresentSequenceNo(
            static_cast<PresentId>(info->PresentTargetId),
            static_cast<PresentSequenceNo>(info->RewardSequenceNo));
        take(row);
        present->presentDescription = row.PresentDescription;
        present->PresentDescriptionInfoButton = row.PresentDescriptionInfoButton;
        return present;
    }
    case PresentTypeCode::Mission: {
        const auto mission = static_cast<MissionId>(info->PresentTargetId);
        takeGroup(table->MstMissionSequenceTable
                      ->FindByMissionIdAndMissionSequenceNo(
                          mission, static_cast<MissionSequenceNo>(info->MissionSequenceNo))
                      .DirectRewardGroupId);
        // A default ReceivedTime means that it hasn't been received yet.
        present->presentDescription = MissionText(table->MstMissionTable->FindByMissionId(mission),
                                                  info->ReceivedTime != engine::DateTime());
        return present;
    }
    case PresentTypeCode::ZembriPassMission: {
        const auto& step =
            table->MstZembriPassMissionSequenceTable->FindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
                static_cast<ZembriPassMissionId>(info->PresentTargetId),
                static_cast<ZembriPassMissionSequenceNo>(info->MissionSequenceNo));
        // Whatever isn't marked as premium takes the normal group.
        takeGroup(info->ZembriPassMissionRewardType == ZembriPassMissionRewardType::Premium
                      ? step.PremiumDirectRewardGroupId
                      : step.NormalDirectRewardGroupId);
        present->presentDescription = textUtil->GetText(PassText);
        return present;
    }
    case PresentTypeCode::ManagementPresent: {
        // This kind brings its reward and texts along, so no master table is asked.
        const auto& detail = *info->PresentManagementDetail;
        take(detail);
        present->presentDescription = detail.PresentDescription;
        present->PresentDescriptionInfoButton = detail.PresentDescriptionInfoButton;
        return present;
    }
    default:
        return nullptr;
    }
}

/// Those of events are told apart until they are received.
std::string PresentBoxSceneModel::MissionText(const MstMission& mission, bool isReceived) const
{
    const int tab = static_cast<int>(mission.MissionDisplayTab);
    // Indexed by the tab. An open event mission on tab 2 gets 10300036, another one 10300015 + 2 =
    // 10300017. Tabs 3 and 4 come to the same text either way; a tab outside 0 to 5 gets none.
    constexpr std::array<int, 6> ofEvents{10300034, 10300035, 10300036, 10300018, 10300019, 10300037};
    constexpr int ofOthers = 10300015;
    if (tab < 0 || tab >= static_cast<int>(ofEvents.size()))
        return {};
    return textUtil->GetText(mission.SpecialTabTypeCode == SpecialTabTypeCode::Event && !isReceived
                                 ? ofEvents[static_cast<std::size_t>(tab)]
                                 : ofOthers + tab);
}

void PresentBoxSceneModel::ShowPresent()
{
    sceneDataPack->Kept<PresentTab>().isHistory = false;
    NewestFirst(presentList);
    OnSetPresentList(presentList, false);
}

void PresentBoxSceneModel::ShowPresentHistory()
{
    sceneDataPack->Kept<PresentTab>().isHistory = true;
    // Ordered by the time of receipt, not of distribution as the open list is.
    std::ranges::stable_sort(presentHistoryList, std::greater(),
                             [](const auto& info) { return info->presentBoxRewardInfo->ReceivedTime; });
    // The copy is trimmed, so presentHistoryList keeps the older ones as well.
    Presents shown = presentHistoryList;
    shown.resize(std::min(shown.size(), maxPresentCount));
    OnSetPresentList(shown, true);
}

// Takes the first 100 presents in list order and skips notices, which can't be received. With 150
// open, one tap asks for 100 and leaves 50 for the next. If there are just notices, nothing is
// sent.
void PresentBoxSceneModel::ReceiveAllPresent()
{
    Presents wanted;
    for (const auto& info : presentList) {
        if (!info->IsNotice() && wanted.size() < maxOneTimeReceivePresentCount)
            wanted.push_back(info);
    }
    if (!wanted.empty())
        ReceivePresents(std::move(wanted));
}

Task<> PresentBoxSceneModel::Receive(Presents presents)
{
    PresentReceiveInParam param;
    for (const auto& info : presents)
        param.PresentBoxRewardNos.push_back(info->presentBoxRewardInfo->PresentBoxRewardNo);
    // Nothing has been changed up to here, so after a failure the lists and the screen stay as
    // they were.
    if (!co_await apiManager->Send(engine::New<PresentReceiveAPI>(std::move(param)), {}))
        co_return;
    PlaySE(CommonSE::Achieve);
    Item::ItemReceiveSceneDataPack pack{.ItemReceiveWindowTextType =
                                            Item::ItemReceiveWindowTextType::PresentBox};
    // Moves each present in the model's lists and in the user data alike; otherwise a box opened
    // again would offer it once more. The reference points into presents, the coroutine's own
    // list, so erasing from the others doesn't invalidate it.
    for (const auto& info : presents) {
        AddReceived(pack.ReceiveDataList, info->reward);
        // Set before the history is next shown, since that is sorted by it.
        info->presentBoxRewardInfo->ReceivedTime = TimeManager::GetActualServerTime();
        std::erase(presentList, info);
        std::erase(userData->PresentBoxRewardInfos, info->presentBoxRewardInfo);
        presentHistoryList.push_back(info);
        userData->PresentBoxRewardHistoryInfo.push_back(info->presentBoxRewardInfo);
    }
    // With nothing to put into the window, nobody would close it, so the list is reduced at once.
    if (pack.ReceiveDataList.empty())
        co_return ShowRest();
    pack.OnCloseAction = Bind(this, &PresentBoxSceneModel::ShowRest);
    sceneLoaderManager->OpenItemReceiveScene(std::move(pack));
}

/// The server has given it, whatever the app can tell of it.
void PresentBoxSceneModel::AddReceived(IRewardUtil::ReceiveDatas& all, const Reward& reward)
{
    try {
        // One reward may give several entries. If it can't be converted, the exception ends here
        // and Receive still moves the present to the history.
        std::ranges::move(rewardUtil->PresentInfoToReceiveData(&reward), std::back_inserter(all));
    } catch (const std::invalid_argument& e) {
        engine::LogWarning(std::string("a received present can't be shown: ") + e.what());
    }
}

void PresentBoxSceneModel::ShowRest()
{
    NewestFirst(presentList);
    OnReducePresentList(presentList);
}

void PresentBoxSceneModel::ShowDescription(const PresentInfo& info)
{
    constexpr int noticeTitle = 10300025;
    // Notices get the title 10300025, presents 10300026. Without a longer text the description of
    // the row is shown, uncut.
    sceneLoaderManager->OpenPresentPopUpScene(
        textUtil->GetText(info.IsNotice() ? noticeTitle : noticeTitle + 1),
        info.PresentDescriptionInfoButton.empty() ? info.presentDescription
                                                  : info.PresentDescriptionInfoButton);
}

void PresentBoxSceneModel::ReturnScene()
{
    LeaveScreen(HistoryManager::RefreshFrontScreen).Forget();
}

// The view

void PresentBoxSceneView::Initialize()
{
    using Type = HomeInfoBarContentType;
    homeInfoBar->Initialize({{.type = Type::Stamina, .isActionButton = true},
                             {.type = Type::Money, .isActionButton = true},
                             {.type = Type::Crystal, .isActionButton = true}});
    labelReturnButton->SetCallBack(Bind(this, [this] { OnCloseAction(); }));
    // The order counts: PresentBoxItem::Init binds the first to the receive button and the second
    // to the two that show the text.
    presentBoxItemsScrollView->Init(
        {}, {Bind(this,
                  [this](const Own<PresentInfo>& info) {
                      // Remembered until the server has answered, so that ReducePresentList can
                      // tell the scroll view which row was tapped.
                      receivePresent = info;
                      OnReceivePresent({info});
                  }),
             Bind(this, [this](const Own<PresentInfo>& info) { OnShowDescription(*info); })});
    receiveAllBtn->OnClick.Set(Bind(this, [this] {
        receivePresent.reset(); // One that was refused before.
        OnReceiveAllPresent();
    }));
    presentHistoryBtn->OnClick.Set(Bind(this, [this] { OnPresentHistoryBtnClick(); }));
    presentListBtn->OnClick.Set(Bind(this, [this] { OnPresentListBtnClick(); }));
}

// Of the two tab buttons, the one that leads to the other tab is shown.
void PresentBoxSceneView::SwitchTo(bool isHistory)
{
    head->SetActive(!isHistory);
    presentHistoryBtn->GetNode().SetActive(!isHistory);
    presentListBtn->GetNode().SetActive(isHistory);
    textUtil->SetLabelText(labelReturnButton->LabelText(), isHistory ? HistoryText : ListText);
}

void PresentBoxSceneView::SetPresentList(const Presents& presents, bool isHistory)
{
    SwitchTo(isHistory);
    // Set before the refresh, so that rows filled during it can already go by it.
    presentBoxItemsScrollView->isHistory = isHistory;
    presentBoxItemsScrollView->RefreshInfoList(presents);
    ShowState(presents, isHistory);
}

void PresentBoxSceneView::ShowState(const Presents& presents, bool isHistory)
{
    // Notices alone don't bring up the button, as ReceiveAllPresent would skip them.
    if (std::ranges::any_of(presents, [](const auto& info) { return !info->IsNotice(); }))
        receiveAllBtn->ShowButton();
    else
        receiveAllBtn->HideButton();
    textUtil->SetLabelText(noPresentText, isHistory ? NoHistoryText : NoPresentText);
    noPresentText->GetNode().SetActive(presents.empty());
    // These and lookout take turns: the first for a list with entries, the other for an empty one.
    for (const Ref<engine::Node>& thing : joy)
        thing->SetActive(!presents.empty());
    lookout->SetActive(presents.empty());
}

void PresentBoxSceneView::ReducePresentList(const Presents& presents)
{
    // The exchange hands over the tapped present and forgets it, so that a later reduction doesn't
    // name it again. After receiving everything it is empty.
    presentBoxItemsScrollView->ReduceContentInfo(presents, std::exchange(receivePresent, {})).Forget();
    smallOne->Restart();
    ShowState(presents, false);
}

void PresentBoxScenePresenter::BindToModel()
{
    // Bound before the model's AfterBind, which sends the first list through this delegate.
    model->OnSetPresentList = Bind(view, &PresentBoxSceneView::SetPresentList);
    model->OnReducePresentList = Bind(view, &PresentBoxSceneView::ReducePresentList);
}
void PresentBoxScenePresenter::BindToView()
{
    view->OnCloseAction = Bind(model, &PresentBoxSceneModel::ReturnScene);
    view->OnReceivePresent = Bind(model, &PresentBoxSceneModel::ReceivePresents);
    view->OnReceiveAllPresent = Bind(model, &PresentBoxSceneModel::ReceiveAllPresent);
    view->OnShowDescription = Bind(model, &PresentBoxSceneModel::ShowDescription);
    view->OnPresentHistoryBtnClick = Bind(model, &PresentBoxSceneModel::ShowPresentHistory);
    view->OnPresentListBtnClick = Bind(model, &PresentBoxSceneModel::ShowPresent);
}

} // namespace k7n::Home
