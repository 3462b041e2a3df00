/*
 * Runs the home screen: it reads the stored setting into the pack, fills in who is shown, counts
 * what waits behind the buttons and leads the player through the news after a login. That chain
 * starts in AfterBind and goes through login bonuses and gacha arrivals to the view's tutorial
 * check, then on to support points, expiring tickets and the end of an event. Each step either
 * opens a window, whose closing calls the next step through the presenter, or calls the next step
 * itself, so no branch may end without doing one of the two. Small records in local storage keep
 * steps from being lost or told twice.
 */
#include "client/assets/ResourceManager.h"
#include "client/assets/ResourceUtil.h"
#include "client/frame/AssetNames.h"
#include "client/frame/GameInfo.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Bonuses.h"
#include "client/frame/packs/Gacha.h"
#include "client/frame/packs/Missions.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Bonuses.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/Gacha.h"
#include "client/frame/services/Home.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/News.h"
#include "client/media/AudioManager.h"
#include "client/net/Endpoints.h"
#include "client/net/LoginRecord.h"
#include "client/ui/lists/HomeEventBanners.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Texture.h"
#include "game/home/HomeBanners.h"
#include "game/home/HomeScene.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Gacha.h"
#include "schema/master/Home.h"
#include "schema/master/Items.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Home.h"
#include "schema/messages/Items.h"

#include <algorithm>

namespace k7n::Home {

namespace {

// The view has a constant with the same text and saves the index under it; the two must stay
// equal.
constexpr std::string_view CardIndexKey = "home_card_list_index";
// Written on the day's first login and deleted when the chain reaches it. The view looks for the
// same key to see whether the chain is still owed.
constexpr std::string_view FirstLoginKey = "first_login_home_popup_data";
constexpr std::string_view ArrivedKey = "gacha_arrival_infos";
constexpr std::string_view ViewedBannersKey = "home_viewed_homebanner";
/// How long the screen waits for the picture of the place before it comes up without it.
constexpr double PatienceForPicture = 0.6;
// Tickets whose gacha ends in less than this are worth a warning.
constexpr engine::TimeSpan AttentionTime = engine::TimeSpan::FromDays(4);

/// The points that the player's card has earned, and how often it was rented.
using SupportResult = std::pair<std::uint32_t, std::uint32_t>;

} // namespace

// Starting

void HomeSceneModel::Initialize()
{
    ReadHomeSetting();
}

// Copies the player's setting into the pack. The mode starts as Model, which is what remains if
// the player has no setting yet.
void HomeSceneModel::ReadHomeSetting()
{
    const auto& setting = userData->HomeSettingInfo;
    HomeSceneDataPack& pack = Pack();
    pack.homeSettingTypeCode = HomeSettingTypeCode::Model;
    // Runs before the check for a setting, because the costumes are needed by SetCharaModel even
    // when none was stored.
    for (const auto& info : userData->UserCharacterTable->GetAllData()) {
        if (const auto* costume = info->CostumeModelSettings.Find(CostumeModelSettingLocationCode::Home))
            homeCharacterModelDictionary[info->CharacterId] = *costume;
    }
    if (!setting)
        return;
    pack.homeSettingTypeCode = setting->HomeSettingTypeCode;
    pack.characterCardIdList = {setting->CharacterCardId1, setting->CharacterCardId2,
                                setting->CharacterCardId3, setting->CharacterCardId4};
    pack.currentCardBgIndex = Util::LoadInt(CardIndexKey);
    // Clears file names and costumes as well; SetCharaModel works them out again from the
    // character ids set below.
    pack.puppetCons = {};
    pack.puppetCons[0].characterId = setting->LeftCharacterId;
    pack.puppetCons[1].characterId = setting->RightCharacterId;
    pack.backgroundId = setting->BackgroundId;
    // Without any card there is nothing to page through.
    if (std::ranges::count(pack.characterCardIdList, CharacterCardId{}) == 4)
        pack.homeSettingTypeCode = HomeSettingTypeCode::Model;
}

// The picture is picked by the background id in the pack, so the setting has to be read before
// this.
Task<> HomeSceneModel::LoadSceneResource()
{
    Task<> picture = engine::WithoutResult(ResourceManager::LoadAsync<engine::Sprite>(
        backgroundUtil->GetHomeBackgroundFileName(Pack().backgroundId)));
    return engine::WaitAtMost(PatienceForPicture, {std::move(picture)});
}

// The order matters here. The bonuses and arrivals are looked up first, because they decide
// whether canvas and place are visible when the screen appears. With bonuses both stay hidden,
// with arrivals alone only the canvas does, and with neither everything is shown at once.
void HomeSceneModel::AfterBind()
{
    InitHomeAfterAPI();
    FindGachaArrivals();
    LoginBonusSceneDataPack bonuses;
    const bool hasBonuses = TakeLoginBonuses(bonuses);
    if (hasBonuses || !gachaArrivalList.empty())
        OnShowCanvas(false);
    OnShowPlace(!hasBonuses);
    Model::AfterBind();
    paramUtil->RecoveryStamina().Forget();
    // Puts cards or puppets in place even while the night lies over them, so they are there when
    // it lifts.
    ShowHomeSetting();
    if (hasBonuses) {
        // Without bonuses the music is left to the view's tutorial check, which starts it itself.
        OnPlayBgm();
        OpenLoginBonuses(std::move(bonuses)).Forget();
    } else {
        // A record without bonuses has nothing left to tell. With bonuses it is deleted later, in
        // OpenLoginBonuses.
        Util::Delete(LoginRecordKey);
        ShowGachaArrival();
    }
    // What the next screens want is fetched while the player looks around.
    backgroundUtil->BackgroundResourceLoad().Forget();
    eventUtil->LoadHomeEventBannerResource().Forget();
    resourceUtil->LoadGachaResource(false).Forget();
    resourceUtil->LoadPuzzleMapResource(false).Forget();
}

/// A screen that another one is about to replace tells of nothing: the next home screen will.
Task<> HomeSceneModel::WaitUntilSettled()
{
    // Wants three frames in a row with no scene loading; a single frame of loading sets the count
    // back to zero. If loading shows up in the third frame, as in yes, yes, no, yes, yes, yes, the
    // wait takes six frames.
    for (int frames = 0; frames < 3; frames = HistoryManager::IsSceneLoadEnd() ? frames + 1 : 0)
        co_await engine::NextFrame(DestroyToken());
}

Task<> HomeSceneModel::OpenLoginBonuses(LoginBonusSceneDataPack pack)
{
    co_await WaitUntilSettled();
    // Deleted only after the wait. If the screen is replaced before that, the record survives and
    // the next home screen finds the bonuses again.
    Util::Delete(LoginRecordKey);
    // The night is lifted once the bonus screen reports that it covers this one, so the change
    // behind it isn't seen.
    pack.OnCovered = Bind(this, [this] { OnShowPlace(true); });
    sceneLoaderManager->OpenLoginBonusScene(std::move(pack));
}

void HomeSceneModel::AfterLoginBonus()
{
    OnShowPlace(true); // None may have come.
    ShowGachaArrival();
}

// Gathers the bonuses of the stored login with the birthdays, and gives true if at least one of
// them is there. A birthday alone is enough, even when both bonus ids are zero and the special
// list is empty.
bool HomeSceneModel::TakeLoginBonuses(LoginBonusSceneDataPack& pack) const
{
    const auto login = Util::GetObject<LoginData>(LoginRecordKey);
    // Points first, rentals second: OpenReceiveSupportPtScene unpacks the pair in this order. It
    // is stored apart from the login record, which is gone by the time the chain gets that far.
    if (login.IsFirstLoginToday)
        Util::SetObject(FirstLoginKey, SupportResult(login.ReceivedSupportPt, login.SupportRentalCount));
    pack.LoginBonusDailyId = login.LoginBonusDailyId;
    pack.LoginBonusDailySequence = login.LoginBonusDailySequence;
    pack.LoginBonusTotalId = login.LoginBonusTotalId;
    pack.LoginBonusSpecialResultList = login.LoginBonusSpecialResultList;
    // Birthdays wait until they were seen, also over a restart.
    pack.LoginBonusUserBirthdayResult = loginUtil->UserBirthday();
    pack.LoginBonusCharacterBirthdayResult = loginUtil->CharacterBirthday();
    return pack.LoginBonusDailyId != LoginBonusDailyId{} || pack.LoginBonusTotalId != LoginBonusTotalId{} ||
           !pack.LoginBonusSpecialResultList.empty() || pack.LoginBonusUserBirthdayResult ||
           pack.LoginBonusCharacterBirthdayResult;
}

// Who is at home

void HomeSceneModel::ShowHomeSetting()
{
    // The empty arguments tell both methods to show what the pack already holds.
    if (Pack().homeSettingTypeCode == HomeSettingTypeCode::CharacterCard)
        SetCharacterCardList({});
    else
        SetCharaModel({}, {});
}

// Switches to cards and has the view show one. The list may hold zero ids for empty places.
void HomeSceneModel::SetCharacterCardList(std::vector<CharacterCardId> list)
{
    HomeSceneDataPack& pack = Pack();
    pack.homeSettingTypeCode = HomeSettingTypeCode::CharacterCard;
    if (!list.empty())
        pack.characterCardIdList = std::move(list);
    // The index may point past the new list or at an empty place; the view puts that right before
    // it shows the card, and saves the result.
    pack.currentCardBgIndex = Util::LoadInt(CardIndexKey);
    OnUpdateCharacterCard();
}

// Switches to puppets and works out costume, file and card for both places. The settings screen's
// choices come in here, but they reach the server only through HomeSettingAPI.
void HomeSceneModel::SetCharaModel(const IHomeScenePresenter::Models& models, BackgroundId backgroundId)
{
    HomeSceneDataPack& pack = Pack();
    pack.homeSettingTypeCode = HomeSettingTypeCode::Model;
    if (backgroundId != BackgroundId{})
        pack.backgroundId = backgroundId;
    // Stops at the shorter of the two lists. With no models at all the loop does nothing and the
    // characters in the pack stay.
    for (std::size_t i = 0; i < models.size() && i < pack.puppetCons.size(); ++i) {
        pack.puppetCons[i].characterId = models[i].first;
        // A zero costume means no new choice, so the one remembered for this character is kept.
        if (models[i].second != CostumeModelId{})
            homeCharacterModelDictionary[models[i].first] = models[i].second;
    }
    // Done for both places each time, since either the character or his costume may have changed.
    for (PuppetCon& con : pack.puppetCons) {
        const auto* costume = homeCharacterModelDictionary.Find(con.characterId);
        // Stays null both when the character has no home costume and when the costume isn't in the
        // master table; either way the card falls back to the character's number.
        const MstCostumeModel* record =
            costume ? table->MstCostumeModelTable->TryFindByCostumeModelId(*costume) : nullptr;
        con.costumeModelId = costume ? *costume : CostumeModelId{};
        con.filename = characterUtil->GetPuppetFilename(con.costumeModelId);
        // A character's first card has his own number.
        con.characterCardId = record && record->CharacterCardId != CharacterCardId{}
                                  ? record->CharacterCardId
                                  : static_cast<CharacterCardId>(con.characterId);
    }
    // A lone character belongs in the first place, because the view ties its middle and left
    // buttons to place 0. Characters {0, 7} become {7, 0}; if both are empty the swap changes
    // nothing.
    if (pack.puppetCons[0].characterId == CharacterId{})
        std::swap(pack.puppetCons[0], pack.puppetCons[1]);
    OnUpdateModel();
}

void HomeSceneModel::ReverseCharaModel()
{
    auto& cons = Pack().puppetCons;
    // With one character alone, turning would leave the first place empty.
    if (cons[1].characterId == CharacterId{})
        return;
    std::swap(cons[0], cons[1]);
    OnUpdateModel();
}

// Sends the setting, then the costumes, then reads the player's data anew. A failure stops the
// rest, so a false result may still mean that the setting itself has been accepted.
Task<bool> HomeSceneModel::HomeSettingAPI()
{
    const HomeSceneDataPack& pack = Pack();
    // The message has four fixed card fields; places beyond the end of the list are sent as zero.
    const auto card = [&](std::size_t i) {
        return i < pack.characterCardIdList.size() ? pack.characterCardIdList[i] : CharacterCardId{};
    };
    const auto setting = engine::New<HomeSettingSetAPI>(
        HomeSettingSetInParam{.HomeSettingTypeCode = pack.homeSettingTypeCode,
                              .BackgroundId = pack.backgroundId,
                              .LeftCharacterId = pack.puppetCons[0].characterId,
                              .RightCharacterId = pack.puppetCons[1].characterId,
                              .CharacterCardId1 = card(0),
                              .CharacterCardId2 = card(1),
                              .CharacterCardId3 = card(2),
                              .CharacterCardId4 = card(3)});
    if (!co_await apiManager->Send(setting, {}))
        co_return false;
    CostumeModelSetInParam costumes{.CostumeModelSettingLocationCode = CostumeModelSettingLocationCode::Home};
    // Sends the costumes of all characters in the dictionary, also of those who aren't at home
    // now.
    for (const auto& [character, costume] : homeCharacterModelDictionary)
        costumes.CostumeModelIds.push_back(costume);
    const auto costumeCall = engine::New<CostumeModelSetAPI>(std::move(costumes));
    if (!co_await apiManager->Send(costumeCall, {}))
        co_return false;
    co_return co_await gameInfo->Refresh(
        {GameInfoCode::HomeBackgroundInfo, GameInfoCode::HomeSettingInfo, GameInfoCode::CharacterInfo});
}

// Place 0 is the middle or left puppet and 1 the right one. The index isn't checked, so callers
// have to keep to these two.
void HomeSceneModel::OnClickModel(int place)
{
    taps->OnClickModel(Pack().puppetCons[static_cast<std::size_t>(place)].characterId);
}

// The ways from here

void HomeSceneModel::Open(HomeEntry entry)
{
    // The entries with Forget start a task that may have to load something first; the others open
    // their screen directly.
    SceneLoaderManager& screens = *sceneLoaderManager;
    switch (entry) {
    case HomeEntry::PresentBox:
        return screens.OpenPresentBoxScene();
    case HomeEntry::MissionList:
        return screens.OpenMissionListScene(MissionSceneTab{-1});
    case HomeEntry::News:
        return screens.OpenNewsTop();
    case HomeEntry::HomeSetting:
        return OpenHomeSettingScene().Forget();
    case HomeEntry::BeginnerMission:
        return screens.OpenBeginnerMissionScene();
    case HomeEntry::HomeBanner:
        return screens.OpenHomeBannerScene();
    case HomeEntry::GlobalMenu:
        return screens.OpenGlobalMenuScene();
    case HomeEntry::CardList:
        return screens.OpenCardListScene();
    case HomeEntry::GachaHome:
        return screens.OpenGachaMenuScene({}, {});
    case HomeEntry::SpinSelect:
        return screens.OpenSpinTopScene();
    case HomeEntry::StorySelect:
        return screens.OpenStorySelectScene().Forget();
    case HomeEntry::PuzzleTerminal:
        return screens.OpenPuzzleMapTerminalsScene().Forget();
    }
}

// The settings screen works on the player's characters, backgrounds and costumes, so these are
// refreshed first. If that fails, the screen stays closed and the player remains at home.
Task<> HomeSceneModel::OpenHomeSettingScene()
{
    if (!co_await gameInfo->Refresh({GameInfoCode::CharacterInfo, GameInfoCode::HomeBackgroundInfo,
                                     GameInfoCode::CostumeModelInfo, GameInfoCode::HomeSettingInfo}))
        co_return;
    sceneLoaderManager->OpenHomeSettingScene(userData->HomeSettingInfo->HomeSettingTypeCode);
}

void HomeSceneModel::EventBtnClick(const HomeEventBannerData& data)
{
    using Event::EventStatus;
    // An event in Start is announced in a window before anything else. One that hasn't begun or
    // has ended does nothing on a tap, and any other state leads to the event's own screen.
    if (data.eventStatus == EventStatus::Start)
        OnOpenEventAnnouncePopup(data.eventId);
    else if (data.eventStatus != EventStatus::BeforeStart && data.eventStatus != EventStatus::End)
        sceneLoaderManager->OpenEventHomeScene(data.eventId);
}

// What waits behind the buttons

void HomeSceneModel::RefreshHome()
{
    const std::vector<const MstHomeBanner*> banners = GetValidHomeBannerList(*table, *characterUtil);
    const auto viewed = Util::LoadList<HomeBannerId>(ViewedBannersKey);
    // Has to come before the unread count is taken below, or the count would rest on older data.
    newsUtil->RefreshReadData();
    // The banner mark is set as soon as one valid banner is absent from the viewed list: with
    // banners 3 and 5 and only 3 viewed it is on. With no banners it is off.
    OnSetNotification({
        .newPresentCount = CountPresents(),
        .completeMissionCount = missionUtil->GetReceivableMissionCount(
            MissionSceneType::Default, {},
            {MissionDisplayTab::Daily, MissionDisplayTab::Main, MissionDisplayTab::Achievement,
             MissionDisplayTab::Special}),
        .unReadNewsCount = newsUtil->GetUnReadCount(),
        .completeBeginnerMissionCount = CountBeginnerMissions(),
        .bannerCount = static_cast<int>(banners.size()),
        .isNewBanner = std::ranges::any_of(
            banners,
            [&](const auto* banner) { return std::ranges::count(viewed, banner->HomeBannerId) == 0; }),
        .canOpenBeginnerMission = missionUtil->CanOpenBeginnerMissionScene(),
    });
    OnSetHomeEventBanner(GetEventBanners(*table));
}

// Counts the entries of the present box except those whose master record is mere Information. An
// entry of another type, or one whose record isn't found, is counted. Five entries with one
// Information among them give 4.
int HomeSceneModel::CountPresents() const
{
    return static_cast<int>(std::ranges::count_if(userData->PresentBoxRewardInfos, [&](const auto& info) {
        const MstPresent* present = info->PresentTypeCode == PresentTypeCode::Present
                                        ? table->MstPresentTable->TryFindByPresentIdAndPresentSequenceNo(
                                              static_cast<PresentId>(info->PresentTargetId),
                                              static_cast<PresentSequenceNo>(info->RewardSequenceNo))
                                        : nullptr;
        return !present || present->RewardTypeCode != RewardTypeCode::Information;
    }));
}

// Counts the beginner missions ready to be received on the unlocked days, plus one if any of those
// days has its own reward waiting. With three days unlocked the list is {1, 2, 3}; two missions
// and two complete days give 3, not 4, which is enough for a mark that only asks for more than
// zero.
int HomeSceneModel::CountBeginnerMissions() const
{
    std::vector<std::uint8_t> days;
    bool isDayComplete = false;
    for (std::uint32_t day = 1; day <= missionUtil->GetUnlockedBeginnerMissionDay(); ++day) {
        days.push_back(static_cast<std::uint8_t>(day));
        // Once one complete day is found, the later days are no longer asked about.
        isDayComplete =
            isDayComplete || missionUtil->GetDayCompleteMissionStatus(days.back()) == MissionStatus::Complete;
    }
    return missionUtil->GetReceivableMissionCount(MissionSceneType::Default, {},
                                                  {MissionDisplayTab::Beginner}, days) +
           isDayComplete;
}

// What is new

void HomeSceneModel::FindGachaArrivals()
{
    // The groups that need no more telling; they are skipped below without looking at their
    // gachas.
    auto handled = Util::LoadList<GachaGroupId>(ArrivedKey);
    const auto now = TimeManager::GetActualServerTime();
    for (const MstGachaArrival& arrival : table->MstGachaArrivalTable->All()) {
        if (std::ranges::count(handled, arrival.GachaGroupId) > 0)
            continue;
        // A group may hold several gachas, so all of them are looked at before it is judged. One
        // open gacha is enough to present the arrival, whatever the others do.
        bool isOpen = false;
        bool isComing = false;
        for (const MstGacha& gacha : table->MstGachaTable->All()) {
            if (gacha.GachaGroupId != arrival.GachaGroupId)
                continue;
            isOpen = isOpen || TimeManager::ValidTimeCheck(gacha.StartTime, gacha.EndTime);
            isComing = isComing || now < gacha.StartTime;
        }
        if (isOpen)
            gachaArrivalList.push_back(arrival);
        else if (!isComing)
            handled.push_back(arrival.GachaGroupId);
    }
    Util::SaveList(ArrivedKey, handled);
}

// Loads what the arrival screen needs and opens it. With nothing to present it goes straight to
// the tutorial check, where the presenter also leads when the arrival screen is done.
Task<> HomeSceneModel::PresentGachaArrival()
{
    if (gachaArrivalList.empty())
        co_return OnCheckTutorial();
    // Taken out of the member before the first wait, so that a second call meanwhile finds the
    // list empty.
    const std::vector<MstGachaArrival> arrivals = std::exchange(gachaArrivalList, {});
    // Missing pictures or voices are only logged: the arrival screen opens all the same, since the
    // chain goes on from there.
    try {
        std::vector<CharacterCardId> cards;
        std::vector<std::string> images;
        for (const MstGachaArrival& arrival : arrivals) {
            cards.insert(cards.end(), arrival.CharacterCardIds.begin(), arrival.CharacterCardIds.end());
            images.emplace_back(arrival.ImageFileName);
        }
        co_await gachaUtil->GachaArrivalAnimationResourceLoad(cards, images);
        for (const CharacterCardId card : cards) {
            // Several arrivals may name the same card, so each sheet is listed once. The names are
            // noted before any sheet is added, and so every added sheet is also removed later.
            const std::string sheet = Util::GetCardVoiceCueSheetName(card);
            if (std::ranges::count(gachaArrivalCueSheetList, sheet) == 0)
                gachaArrivalCueSheetList.push_back(sheet);
        }
        for (const std::string& sheet : gachaArrivalCueSheetList)
            co_await audio->AddCueSheet({sheet, sheet + ".acb", ""}, true, true);
    } catch (const engine::OperationCanceled&) {
        // A cancelled load has to leave the method here; treated like a missing file, it would go
        // on to open a screen.
        throw;
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("something of the new gachas is missing: ") + e.what());
    }
    co_await WaitUntilSettled();
    sceneLoaderManager->OpenGachaArrivalScene(arrivals);
}

// Takes up the chain after the tutorial check. By now the arrival screen is over and its voices
// can be removed.
void HomeSceneModel::OpenReceiveSupportPtScene()
{
    for (const std::string& sheet : std::exchange(gachaArrivalCueSheetList, {}))
        audio->RemoveCueSheet(sheet);
    // Without the record this isn't the first login of the day, or its news has already been told.
    // The support, ticket and event windows are then all skipped.
    if (!Util::CheckPP(FirstLoginKey))
        return AfterFirstLoginPopUp();
    const auto [points, rentals] = Util::GetObject<SupportResult>(FirstLoginKey);
    // Deleted before any window opens, so coming home again doesn't start these steps anew.
    Util::Delete(FirstLoginKey);
    // The rentals decide, not the points. At zero the support window is left out and the chain
    // goes on to the tickets at once.
    if (rentals != 0)
        sceneLoaderManager->OpenReceiveSupportPtScene(points, rentals);
    else
        OpenSpecialGachaTicketAttentionScene();
}

// Collects the player's open gachas that are paid for with a ticket and end soon.
void HomeSceneModel::OpenSpecialGachaTicketAttentionScene()
{
    std::vector<Gacha::TicketGachaAttentionInfo> infos;
    for (const auto& info : userData->UserGachaTable->GetAllGachaInfos()) {
        const auto buttons = table->MstGachaButtonTable->FindByGachaId(info->OpenGachaId);
        const MstGacha* gacha = table->MstGachaTable->TryFindByGachaId(info->OpenGachaId);
        // Only the first button of a gacha is looked at. Cost items numbered up to PaidCrystal
        // aren't taken for tickets, and a gacha without buttons has none.
        const MstItem* ticket = buttons.Any() && buttons.First().CostItemId > ItemId::PaidCrystal
                                    ? table->MstItemTable->TryFindByItemId(buttons.First().CostItemId)
                                    : nullptr;
        if (!gacha || !ticket)
            continue;
        const engine::TimeSpan left = TimeManager::GetTimeDifference(gacha->EndTime);
        // Both ends are excluded: three days and 23 hours are listed, exactly four days are not,
        // nor is a gacha that is already over.
        if (left > engine::TimeSpan{} && left < AttentionTime)
            infos.push_back({.gachaId = info->OpenGachaId,
                             .ticketName = std::string(ticket->ItemName),
                             .remainTime = left});
    }
    if (infos.empty())
        ShowEventEnd();
    else
        sceneLoaderManager->OpenSpecialTicketGachaAttentionScene(std::move(infos));
}

void HomeSceneModel::ShowEventEnd()
{
    const auto [event, isEnding] = eventUtil->ShouldAnnounceEventEnd();
    // The announcement gets the last step as its callback; without it that step follows directly.
    if (event && isEnding)
        OnOpenEndEventAnnouncePopup(event->EventId, Bind(this, &HomeSceneModel::AfterFirstLoginPopUp));
    else
        AfterFirstLoginPopUp();
}

// The end of the chain, whichever windows were skipped. In-app notifications are let through only
// now, and then the character speaks, so neither comes in the middle of the windows.
void HomeSceneModel::AfterFirstLoginPopUp()
{
    userData->InAppNotificationTable->SetShouldDisplayNotification(true);
    OnSpeak();
}

} // namespace k7n::Home
