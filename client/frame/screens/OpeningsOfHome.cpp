/*
 * Turns requests for scenes around home into loads by scene name, each with a data pack built from
 * the arguments. Simple windows go straight through OnTop or Single. Where there are terms, an
 * Opening row lists them: a function to be open (If), game infos to have first (After) and a guard
 * against opening twice (Unless). Open takes such a row with a pack, while Begin takes it with a
 * callable that holds the work. The void methods let their tasks go with Forget, so a caller
 * neither waits for the scene nor hears of a failure.
 */
#include "client/frame/AppParts.h"
#include "client/frame/packs/Bonuses.h"
#include "client/frame/packs/Cards.h"
#include "client/frame/packs/Events.h"
#include "client/frame/packs/Gacha.h"
#include "client/frame/packs/Home.h"
#include "client/frame/packs/Items.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/packs/Missions.h"
#include "client/frame/packs/News.h"
#include "client/frame/packs/Social.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/Home.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/MusicUtil.h"
#include "engine/core/Log.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Missions.h"

// Openings around the home screen: cards, gacha, menus, missions, bonuses, items, news, profiles, events.

namespace k7n {

using Code = GameInfoCode;
using Function = ApiFunctionCode;
// Given to Opening and Step where a scene is to load in Single mode; calls that leave it out take
// their default mode.
constexpr auto SingleMode = LoadSceneMode::Single;

// Cards and characters

void SceneLoaderManager::OpenCardDetailsScene(Own<CardData> cardData)
{
    // The card data comes in by value and moves on into the pack, so the caller has given it up
    // once this is called.
    OnTop("CardDetailsScene", Card::CardDetailsSceneDataPack{std::move(cardData)});
}
void SceneLoaderManager::OpenCardDetailsCostumeScene(CharacterCardId id)
{
    OnTop("CardDetailsCostumeScene", Card::CardDetailsCostumeSceneDataPack{id});
}
void SceneLoaderManager::OpenCardFullScreenScene(Own<CardData> cardData)
{
    OnTop("CardFullScreenScene", Card::CardFullScreenSceneDataPack{std::move(cardData)});
}
void SceneLoaderManager::OpenCardEnhanceScene(CharacterCardId id, Card::OpenTabType tab, bool uIIsFading)
{
    Single("CardEnhanceScene", Card::CardEnhanceSceneDataPack{id, tab, uIIsFading});
}

// Gacha

void SceneLoaderManager::OpenGachaPtConfirmScene(std::uint32_t pinkFeatherCount,
                                                 List<Shared<ItemCount>> items)
{
    OnTop("GachaPtConfirmScene", Gacha::GachaPtConfirmSceneDataPack{pinkFeatherCount, std::move(items)});
}
void SceneLoaderManager::OpenGachaCostumeScene(List<CharacterCardId> list)
{
    OnTop("GachaCostumeScene", Gacha::GachaCostumeSceneDataPack{std::move(list)});
}
void SceneLoaderManager::OpenGachaConfirmScene(GachaButtonId id)
{
    OnTop("GachaConfirmScene", Gacha::GachaConfirmSceneDataPack{id});
}
void SceneLoaderManager::OpenGachaStepUpInfoScene(GachaId id)
{
    OnTop("GachaStepUpInfoScene", Gacha::GachaStepUpInfoSceneDataPack{id});
}
void SceneLoaderManager::OpenGachaHistoryScene()
{
    // The history travels as game info and not in a pack, so the row has to name it.
    Open(Opening("GachaHistoryScene").After({Code::GachaHistoryInfo})).Forget();
}
void SceneLoaderManager::OpenSpecialTicketGachaAttentionScene(List<Gacha::TicketGachaAttentionInfo> infos)
{
    OnTop("SpecialTicketGachaAttentionScene",
          Gacha::SpecialTicketGachaAttentionSceneDataPack{std::move(infos)});
}
void SceneLoaderManager::OpenGachaArrivalScene(List<MstGachaArrival> list)
{
    // The pack of this gacha scene is declared among the home packs, not the gacha ones.
    OnTop("GachaArrivalScene", Home::GachaArrivalSceneDataPack{std::move(list)});
}
void SceneLoaderManager::OpenGachaAnimationScene(List<Shared<CharacterCardGetResult>> list,
                                                 Gacha::GachaAnimationOpenType type, GachaButtonId id)
{
    // Uses Single, where the gacha windows above lie on top of the scene that opened them.
    Single("GachaAnimationScene", Gacha::GachaAnimationSceneDataPack{std::move(list), type, id});
}

// Global menu, options, account and help

void SceneLoaderManager::OpenOptionMenuScene(VolumeType type, Action onSave, Action onClose)
{
    // Both actions are only stored in the pack here; calling them is left to the scene.
    OnTop("OptionScene", OptionSceneDataPack{type, std::move(onSave), std::move(onClose)});
}
void SceneLoaderManager::OpenSupportPopUpScene(GlobalMenu::SupportPopUpOpentype type)
{
    OnTop("SupportPopUpScene", GlobalMenu::SupportPopUpSceneDataPack{type});
}
void SceneLoaderManager::OpenInfoScene(ViewType type, HelpViewScene page)
{
    OnTop("InfoScene", Help_Info::InfoSceneDataPack{type, page});
}

// Windows of the home screen

void SceneLoaderManager::OpenHomeSettingScene(HomeSettingTypeCode type)
{
    OnTop("HomeSettingScene", Home::HomeSettingSceneDataPack{.homeSettingTypeCode = type});
}
void SceneLoaderManager::OpenPresentBoxScene()
{
    // Two infos are named because what can still be received and what was received before come
    // separately.
    Open(Opening("PresentBoxScene")
             .If(Function::PresentBox)
             .After({Code::ReceivablePresentBoxRewardInfo, Code::PresentBoxRewardHistoryInfo}))
        .Forget();
}
void SceneLoaderManager::OpenPresentPopUpScene(std::string title, std::string text)
{
    OnTop("PresentPopUpScene", Home::PresentPopUpSceneDataPack{std::move(title), std::move(text)});
}
// The two overloads open the same scene. CostumeType tells it which of the two ids counts; the
// other keeps the default of the pack.
void SceneLoaderManager::OpenCostumePreviewScene(CostumeModelId id, Action close)
{
    OnTop("CostumePreviewScene", Home::CostumePreviewSceneDataPack{.CostumeType = Home::CostumeType::Model,
                                                                   .CostumeModelId = id,
                                                                   .OnCloseAction = std::move(close)});
}
void SceneLoaderManager::OpenCostumePreviewScene(CostumeMiniId id, Action close)
{
    OnTop("CostumePreviewScene", Home::CostumePreviewSceneDataPack{.CostumeType = Home::CostumeType::Mini,
                                                                   .CostumeMiniId = id,
                                                                   .OnCloseAction = std::move(close)});
}
void SceneLoaderManager::OpenReceiveSupportPtScene(std::uint32_t newSupportPt, std::uint32_t rentalCount)
{
    // The pack takes the rental count first, the reverse of the parameters. Both are plain 32-bit
    // numbers, so the compiler would not notice a swap.
    OnTop("SupportPtScene", Home::SupportPtDatapack{rentalCount, newSupportPt});
}
void SceneLoaderManager::OpenRankUpScene(bool autoProcess)
{
    OnTop("RankUpScene", Rank::RankUpSceneDataPack{autoProcess});
}

// Missions

void SceneLoaderManager::OpenBeginnerMissionScene()
{
    // Unless keeps a second tap from laying another copy over a mission window that is in front
    // already.
    Open(Opening("BeginnerMissionScene")
             .Unless(Guard::InFront)
             .After({Code::MissionInfo, Code::BeginnerMissionInfo}))
        .Forget();
}

// Login bonuses

void SceneLoaderManager::OpenDailyLoginBonusScene(LoginBonusDailyId id, std::uint8_t sequence, float fadeTime)
{
    OnTop("DailyLoginBonusScene", Home::DailyLoginBonusSceneDataPack{id, sequence, fadeTime});
}
void SceneLoaderManager::OpenTotalLoginBonusScene(LoginBonusTotalId id, float fadeTime)
{
    OnTop("TotalLoginBonusScene", Home::TotalLoginBonusSceneDataPack{id, fadeTime});
}
void SceneLoaderManager::OpenSpecialSpecialLoginBonusScene(LoginBonusSpecialId id,
                                                           List<std::uint32_t> sequences, float)
{
    OnTop("SpecialSpecialLoginBonusScene",
          Home::SpecialSpecialLoginBonusSceneDataPack{id, std::move(sequences)});
}
void SceneLoaderManager::OpenCharacterBirthDayLoginBonusScene(CharacterId id, int year,
                                                              List<std::uint32_t> sequences, float fadeTime)
{
    // The pack wants the sequences ahead of the id, unlike the parameter list.
    OnTop("CharacterBirthdayLoginBonusScene",
          Home::CharacterBirthdayLoginBonusSceneDataPack{std::move(sequences), id, year, fadeTime});
}
void SceneLoaderManager::OpenUserBirthdayLoginBonusScene(int year, float fadeTime)
{
    OnTop("UserBirthdayLoginBonusScene", Home::UserBirthdayLoginBonusSceneDataPack{year, fadeTime});
}

// Items

void SceneLoaderManager::OpenItemGetRouteScene(ItemId id, CharacterCardId card)
{
    OnTop("ItemGetRouteScene", Item::ItemGetRouteSceneDataPack{.ItemId = id, .SelectCharacterCardId = card});
}

// News

void SceneLoaderManager::OpenNewsTop(NoticeType type)
{
    OnTop("NewsTopScene", News::NewsDataPack{type});
}
void SceneLoaderManager::OpenNewsPreview(NoticeId id, std::string wun, std::string title, Action refresh)
{
    OnTop("NewsOverviewScene",
          News::NewsOverviewSceneDataPack{id, std::move(wun), std::move(title), std::move(refresh)});
}

// Profile and friends

void SceneLoaderManager::OpenFriendProfileScene(Shared<FriendInfo> info)
{
    // A friend's profile and the player's own share one scene name. The open type in the pack is
    // what tells them apart, and OpenUserProfileScene reads it back from the history for that
    // purpose.
    Single("ProfileScene",
           Profile::ProfileSceneDataPack{Profile::ProfileSceneOpenType::Friend, std::move(info)});
}
void SceneLoaderManager::OpenFriendPopupScene(Friend::FriendPopUpType type, List<Shared<FriendInfo>> info,
                                              Action close, Friend::FriendOpenType openType)
{
    // Here openType goes before type, the reverse of the parameters.
    OnTop("FriendPopupScene",
          Friend::FriendPopupSceneDataPack{openType, type, std::move(info), std::move(close)});
}

// Events and campaigns

void SceneLoaderManager::OpenEventRankingScene(Own<Event::EventData> data)
{
    Open(Opening("EventRankingScene").Unless(Guard::InFront), Event::RankingDataPack{std::move(data)})
        .Forget();
}
void SceneLoaderManager::OpenCampaignBirthDayScene(CharacterId id, CampaignId campaign, bool isOverride)
{
    Single("Campaign_BirthDayScene", Campaign::Campaign_BirthDaySceneDataPack{id, campaign, isOverride});
}

// Those that do more

void SceneLoaderManager::OpenCardListScene()
{
    // The row asks for the card function before the list opens. OpenOnHome gets nothing but the
    // scene name, so its other settings keep their defaults.
    Begin(Opening("CardListScene").If(Function::Card), [this] {
        return OpenOnHome({.scene = "CardListScene"});
    }).Forget();
}

// The same row as OpenCardListScene, but a single step under WithHomeMusic in place of OpenOnHome,
// so home is not brought back underneath.
void SceneLoaderManager::OpenCardListSceneAtNotReturnHome()
{
    Begin(Opening("CardListScene").If(Function::Card), [this] {
        return WithHomeMusic(Step("CardListScene"));
    }).Forget();
}

// The waiting room needs home beneath it. If home is there, the room goes on top with the default
// pack; if not, home is loaded first and the room after it.
void SceneLoaderManager::OpenWaittingRoomScene()
{
    if (IsThere("HomeScene", Guard::Below)) {
        OnTop("WaittingRoomScene", Card::WaittingRoomSceneDataPack{});
        return;
    }
    // Over a freshly loaded home the room is told to force its return through the history and that
    // the UI is fading, neither of which is set when home was there before.
    const Card::WaittingRoomSceneDataPack overFreshHome{.ForceHistoryReturn = true, .UIisFading = true};
    OpenAll({HomeStep(true), Step("WaittingRoomScene", overFreshHome)}).Forget();
}

void SceneLoaderManager::OpenCardSelectorScene(CharacterCardId characterCardId,
                                               Card::CardSelectorLayout cardSelectorLayout,
                                               Card::SortFilterWinType sortFilterWinType,
                                               List<CharacterCardId> settingList,
                                               CharacterId headerCharacterId, CharacterId filterCharacterId,
                                               EventId eventId, bool isLeader,
                                               Card::CardSelectorSceneHeaderTextType textType)
{
    // The order of the pack differs from that of the parameters: the list comes second, the filter
    // window type goes before the layout, and isLeader moves to the end.
    OnTop("CardSelectorScene",
          Card::CardSelectorSceneDataPack{characterCardId, std::move(settingList), sortFilterWinType,
                                          cardSelectorLayout, headerCharacterId, filterCharacterId, eventId,
                                          textType, isLeader});
}

void SceneLoaderManager::OpenGachaMenuScene(GachaId gachaId, ItemId gachaTicket)
{
    // A local copy of both ids, captured by value, since the callables below may run after this
    // method has returned.
    const Gacha::GachaHomeSceneDataPack pack{gachaId, gachaTicket};
    Begin(Opening("GachaHomeScene").If(Function::Gacha).After({Code::GachaInfo}), [this, pack] {
        // A scene that is renewed gets only the ticket's item id through ReceiveData; the gacha id
        // travels in the pack alone.
        return OpenOnHome({.scene = "GachaHomeScene", .pack = pack, .renew = [pack](IPresenter& open) {
                               open.ReceiveData(pack.itemId);
                           }});
    }).Forget();
}

void SceneLoaderManager::OpenGachaMenuSceneAtNotReturnHome(GachaId)
{
    // The same terms as in OpenGachaMenuScene, but the step carries no pack and home is not
    // brought back underneath.
    Begin(Opening("GachaHomeScene").If(Function::Gacha).After({Code::GachaInfo}), [this] {
        return WithHomeMusic(Step("GachaHomeScene"));
    }).Forget();
}

void SceneLoaderManager::OpenGachaResultScene(Gacha::GachaResultOpenType openType,
                                              List<Shared<CharacterCardGetResult>> gachaResult,
                                              List<Own<Item::ReceiveData>> rewardList,
                                              GachaButtonId gachaButtonId, bool isOpenAnimation)
{
    OnTop("GachaResultScene", Gacha::GachaResultSceneDataPack{openType, std::move(gachaResult), gachaButtonId,
                                                              isOpenAnimation, std::move(rewardList)});
}

// With home below, the returned task lasts until the windows over it are closed. Otherwise home is
// loaded by Single and the task returned is empty, so awaiting it tells nothing about the end of
// that load.
Task<> SceneLoaderManager::OpenHomeSceneFromGlobalMenu()
{
    if (IsThere("HomeScene", Guard::Below))
        return CloseAllOnHome();
    Single("HomeScene");
    return {};
}

Task<> SceneLoaderManager::CloseAllOnHome()
{
    // The windows go first and the music follows, so a removal that throws leaves the music as it
    // was. The music's own task is let go: callers wait for the windows only.
    co_await HistoryManager::RemoveAllAdditiveScene();
    musicUtil->PlayHomeMusic().Forget();
}

void SceneLoaderManager::OpenJukeboxMenuScene(bool isPlayLyricsDisplayTutorial)
{
    // Two places are checked: the jukebox on top here, at the moment of the call, and the jukebox
    // below through the guard of the row.
    if (!IsThere("JukeboxTopScene", Guard::OnTop))
        Open(Opening("JukeboxTopScene", SingleMode).Unless(Guard::Below),
             JukeboxTop::JukeboxTopSceneDataPack{isPlayLyricsDisplayTutorial})
            .Forget();
}

void SceneLoaderManager::OpenBackgroundPreviewScene(BackgroundId backgroundId, Action CloseAction)
{
    // The file name is looked up and the step is built right away; the step then waits inside
    // LoadPicture until the picture has been tried.
    LoadPicture(backgroundUtil->GetHomeBackgroundFileName(backgroundId),
                Step("BackgroundPreviewScene",
                     Home::BackgroundPreviewSceneDataPack{backgroundId, std::move(CloseAction)}))
        .Forget();
}

// Both parameters are taken by value because the coroutine may go on after the caller's
// temporaries are gone; references would dangle at the first wait.
Task<> SceneLoaderManager::LoadPicture(std::string fileName, LoadStep load)
{
    // A missing picture must not keep the scene from opening, so a standard exception ends in a
    // warning and the load below still runs. The indicator lives inside this block and is gone
    // before the scene loads.
    try {
        const LoadingIndicator indicator(*gameManager);
        co_await resources->LoadPicture(std::move(fileName));
    } catch (const std::exception&) {
        engine::LogWarning("背景のロードに失敗しました");
    }
    // Stands outside the try, so a failure of the scene itself reaches whoever awaits this task
    // instead of being logged as a picture error.
    co_await load();
}

void SceneLoaderManager::OpenMissionListScene(Home::MissionSceneTab initialOpenTab,
                                              const Home::SpecialTabData* specialTabData)
{
    Home::MissionListSceneDataPack pack{.LastOpenedTab = initialOpenTab};
    // The tab data may be null, and then the special mission data keeps its default. The pointer
    // is read here and not kept, so it need not outlive the call.
    if (specialTabData)
        pack.LastOpenedSpecialMissionData = missionUtil->SpecialTabDataToSpecialMissionData(*specialTabData);
    OpenMissionList(std::move(pack));
}

void SceneLoaderManager::OpenMissionListSceneAtEvent(EventId eventId)
{
    // Names the event and the scene type only; the tab keeps the default of the pack.
    OpenMissionList({.EventId = eventId, .MissionSceneType = Home::MissionSceneType::Event});
}

// The common way for both mission lists above, so the guard, the infos and the reset of the list
// position hold for the normal list and the event list alike.
void SceneLoaderManager::OpenMissionList(Home::MissionListSceneDataPack pack)
{
    const Opening row = Opening("MissionListScene")
                            .Unless(Guard::InFront)
                            .After({Code::MissionInfo, Code::ZembriPassMissionInfo});
    Begin(row, [this, pack = std::move(pack)] {
        // The reset is part of the callable, right ahead of the load. Placed before Begin, it
        // would also happen when the callable never gets to run.
        player->ResetMissionListPosition();
        // Step only builds the load; the second pair of brackets runs it.
        return Step("MissionListScene", pack)();
    }).Forget();
}

void SceneLoaderManager::OpenItemReceiveScene(Item::ItemReceiveSceneDataPack dataPack)
{
    // Overwrites whatever the caller put into this field, so the choice of method decides about
    // the button, not the pack.
    dataPack.IsUseOtherButton = false;
    OnTop("ItemReceiveScene", std::move(dataPack));
}

void SceneLoaderManager::OpenItemReceiveSceneWithOtherButton(Item::ItemReceiveSceneDataPack dataPack)
{
    // The counterpart of OpenItemReceiveScene: same scene and pack, with the other button turned
    // on.
    dataPack.IsUseOtherButton = true;
    OnTop("ItemReceiveScene", std::move(dataPack));
}

void SceneLoaderManager::OpenNewsDetailPreView(Container& container, DetailType type, std::uint32_t targetId,
                                               GachaId gachaId)
{
    // The tables come from the container passed in, not from the member that OpenCampaignScene
    // uses.
    const ITable& tables = container.Resolve<ITable>();
    if (type == DetailType::GachaDetail) {
        // Here targetId is the id of a gacha detail. An id without a row in the table opens
        // nothing.
        if (const auto* detail = tables.MstGachaDetailTable->TryFindByGachaDetailId(GachaDetailId{targetId}))
            OnTop("NewsDetailScene", News::NewsDetailSceneDataPack{detail->FileDesc, type, gachaId});
        return;
    }
    // Each type other than GachaDetail comes here, and targetId plays no part: the text belongs to
    // the pass of the mission active now. Without an active mission, or without a pass for it,
    // pass is null and no window opens.
    const auto* mission = missionUtil->GetActiveZembriPassMissionData();
    const auto* pass =
        mission ? tables.MstZembriPassTable->TryFindByZembriPassMissionId(mission->ZembriPassMissionId)
                : nullptr;
    if (pass)
        OnTop("NewsDetailScene", News::NewsDetailSceneDataPack{pass->FileDesc, type});
}

void SceneLoaderManager::OpenUserProfileScene()
{
    const Opening row =
        Opening("ProfileScene").After({Code::ProfileInfo, Code::PinInfo, Code::HonorInfo, Code::MusicInfo});
    Begin(row, [this] {
        const auto& below = HistoryManager::Entries();
        // Searches from the newest entry back to the nearest one loaded in Single mode, the screen
        // that the additive windows lie on. With home, the own profile and two windows in the
        // history, it skips the windows and finds the profile; removing the windows is then
        // enough. An entry may have no pack, hence the test before its type is read.
        const auto own = std::ranges::find_if(below.rbegin(), below.rend(), [](const auto& entry) {
            return entry.mode == LoadSceneMode::Single;
        });
        // The player's own profile may lie below already; a friend's is another screen.
        if (own != below.rend() && own->sceneName == "ProfileScene" && own->pack &&
            own->pack->GetData<Profile::ProfileSceneDataPack>().ProfileSceneOpenType ==
                Profile::ProfileSceneOpenType::User)
            return HistoryManager::RemoveAllAdditiveScene();
        return Step("ProfileScene", Profile::ProfileSceneDataPack{}, SingleMode)();
    }).Forget();
}

// The event data is looked up when the step is built, not when it runs, and counts from the notice
// to the end of the event.
SceneLoaderManager::LoadStep SceneLoaderManager::EventHomeStep(EventId eventId)
{
    return Step("EventHomeScene",
                Event::EventHomeSceneDataPack{
                    eventId, eventUtil->GetValidEventData(eventId, EventStartTimeType::EventNotice,
                                                          EventEndTimeType::EventEnd, true)},
                SingleMode);
}

void SceneLoaderManager::OpenEventHomeScene(EventId eventId)
{
    // Three cases: in front, nothing happens; lying below, the event is loaded again over home;
    // not there at all, its step runs alone.
    if (IsInFront("EventHomeScene"))
        return;
    if (IsThere("EventHomeScene", Guard::Below))
        OpenEventHomeSceneDirect(eventId);
    else
        Begin(Opening("EventHomeScene").After({Code::RankingInfo, Code::EventInfo}), EventHomeStep(eventId))
            .Forget();
}

void SceneLoaderManager::OpenEventHomeSceneDirect(EventId eventId)
{
    // Built before Begin, so the event data is that of the moment of the call.
    const LoadStep load = EventHomeStep(eventId);
    Begin(Opening("EventHomeScene").After({Code::RankingInfo, Code::EventInfo}), [this, load] {
        // Home is loaded first, so that it lies ahead of the event scene in the chain.
        return OpenAll({HomeStep(false), load});
    }).Forget();
}

void SceneLoaderManager::OpenCampaignScene(CampaignId id)
{
    // Find gives a reference where TryFind would give a pointer to test, so the id has to be that
    // of a campaign in the table.
    const MstCampaign& campaign = table->MstCampaignTable->FindByCampaignId(id);
    Single("CampaignScene", Campaign::CampaignDataPack{id, campaign.FileDesc});
}

} // namespace k7n
