/*
 * Fills and runs the window that shows received rewards. InitWindow stores the pack and the
 * callbacks, then chooses between the layout for one reward and a list whose rows are drawn by
 * ReceiveItemContent. Both draw on the same helpers: RewardTexts for names and end times,
 * RewardPicture for the icon or its hidden form. Kinds of reward are told apart by dynamic casts,
 * so a new kind needs a branch in several of these chains. Closing goes through CloseProcess or
 * CloseByOtherButton, which both cancel the timer of AutoClose, and the callbacks in actions
 * decide what follows.
 */
#include "game/items/ItemReceivePopUp.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Items.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/ui/icons/CardTitle.h"
#include "client/ui/icons/GoodsContent.h"
#include "client/ui/icons/ItemContent.h"
#include "client/ui/icons/Silhouette.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Home.h"
#include "schema/master/Items.h"
#include "schema/master/Music.h"

namespace k7n::Item {

REGISTER_COMPONENT(ReceiveItemContent, LoopContentBase<Own<ReceiveData>>, icon, riddle, itemName,
                   itemLimitAlertText, itemCountText, detailBtn)
REGISTER_COMPONENT(ReceiveItemContentLoop, ContentLoopVertical<Own<ReceiveData>>)
REGISTER_COMPONENT(ItemReceivePopUp, PopUpBase, single, multi, emblems, singleContent, singleRiddle,
                   singleItemName, singleItemLimitAlertText, singleBoard, singleRays, singleGivers,
                   singleBearers, singleAdmirers, singleCount, singleCountText, receiveItemContentLoop,
                   heldContent, heldRiddle)

namespace {

// Two groups of shop screens that can call crystals by different names; None leaves the names to
// the item table.
enum class Shop
{
    None,
    Crystals,
    Exchange
};

/// The shop in which the player is.
Shop OpenShop()
{
    // The order matters: the lookup below takes the first six names for the crystal shop and the
    // rest for the exchange. "ShopPopUpScene" has index 5 and gives Crystals,
    // "ExchangeShopHomeScene" has index 6 and gives Exchange. Whoever adds a name to the first
    // group must raise the 6 as well.
    constexpr std::array<std::string_view, 9> names{
        "CrystalShopHome",       "CrystalShopScene",     "SubscShopScene",
        "ShopPurchaseScene",     "AgeVerificationScene", "ShopPopUpScene",
        "ExchangeShopHomeScene", "ExchangeShopScene",    "ExchangeShopPurchaseScene"};
    // The single scene is appended last and the walk goes backwards, so it is tested first and the
    // additive scenes follow from the last to the first. The first known name decides.
    std::vector<std::string> open = HistoryManager::GetCurrentAdditiveSceneNameList();
    open.push_back(HistoryManager::GetActualSingleSceneName());
    for (auto name = open.rbegin(); name != open.rend(); ++name) {
        const auto found = std::ranges::find(names, *name);
        if (found != names.end())
            return found - names.begin() < 6 ? Shop::Crystals : Shop::Exchange;
    }
    return Shop::None;
}

// Null when the reward is of another kind, so one call serves as test and as access.
template <class T>
const T* As(const ReceiveData& reward)
{
    return dynamic_cast<const T*>(&reward);
}

/// Stands beside the picture, large, in place of the small number on it.
void ShowCount(RewardContentIcon& icon, engine::Label& label, int count)
{
    constexpr float Seconds = 0.6F;
    if (auto* item = icon.GetInChildren<ItemContent>(true))
        item->SetShowPossession(false);
    // Counts up to the full number: for a count of 250, a part of 0.5 writes "×125" and a part of
    // 1 writes "×250".
    const auto show = [text = Ref<engine::Label>(&label), count](float part) {
        text->SetText("×" + Util::GroupDigits(std::lround(static_cast<float>(count) * part)));
    };
    // The label may still be counting for an earlier reward. Without this, two tweens would write
    // to it in turn. It has to come before the new tween, which gets the same target.
    engine::Tweens::Kill(&label);
    engine::Tweens::Progress(show, Seconds).SetTarget(&label);
}

// The icon must contain a node with the name given in picture and one called "Question", since
// both are used without a test for null.
void Gild(engine::Node& icon, std::string_view picture)
{
    SetGoldenSilhouette(*icon.FindDeep(picture)->Get<engine::Image>());
    icon.FindDeep("Question")->Get<engine::Label>()->SetColor({1, 1, 1, 1});
}

// The id loses its type here, so kind must be the one to which the id belongs. Negative counts
// become 0, because the field is unsigned and -1 would turn into 4294967295.
template <class Id>
RewardContent Content(RewardTypeCode kind, Id id, int count = 1)
{
    return {kind, static_cast<RewardTargetId>(id), static_cast<std::uint32_t>(std::max(count, 0))};
}

} // namespace

// Passes a count for items alone. A card or a pin gives 1 however many copies it has, since
// ItemReceiveSceneModel::Prepare repeats its entry for the copies. A kind that is not listed gives
// an empty content.
RewardContent ContentOf(const ReceiveData& reward)
{
    if (const auto* item = As<ReceiveItemData>(reward))
        return Content(RewardTypeCode::Item, item->ItemId, item->ItemCount);
    if (const auto* card = As<ReceiveCardData>(reward))
        return Content(RewardTypeCode::CharacterCard, card->CardId);
    if (const auto* honor = As<ReceiveHonorData>(reward))
        return Content(RewardTypeCode::Honor, honor->HonorId);
    if (const auto* pin = As<ReceivePinData>(reward))
        return Content(RewardTypeCode::Pin, pin->PinId);
    if (const auto* background = As<ReceiveBackgroundData>(reward))
        return Content(RewardTypeCode::HomeBackground, background->BackgroundId);
    if (const auto* costume = As<ReceiveCostumeModelData>(reward))
        return Content(RewardTypeCode::CostumeModel, costume->CostumeModelId);
    if (const auto* costume = As<ReceiveCostumeMiniData>(reward))
        return Content(RewardTypeCode::CostumeMini, costume->CostumeMiniId);
    if (const auto* music = As<ReceiveMusicData>(reward))
        return Content(RewardTypeCode::Music, music->MusicId);
    return {};
}

// Cards and pins give 0 even with several copies, which keeps their count labels hidden.
int CountOf(const ReceiveData& reward)
{
    const auto* item = As<ReceiveItemData>(reward);
    return item ? item->ItemCount : 0;
}

// Texts

std::string RewardTexts::With(int textId, std::string_view value) const
{
    return Util::ReplaceAll(textUtil->GetText(textId), "{0}", value);
}

// Crystals take their names from fixed texts while a shop is open. A free crystal in a row reads
// text 90000011 in the crystal shop and 10200011 in the exchange, where paid and free share one
// name. In the single window both shops use 90000012 for it.
std::string RewardTexts::ItemName(ItemId id, bool isSingle) const
{
    const Shop shop = OpenShop();
    const bool isPaid = id == ItemId::PaidCrystal;
    if (shop != Shop::None && (isPaid || id == ItemId::FreeCrystal)) {
        if (isSingle)
            return textUtil->GetText(isPaid ? 90000010 : 90000012);
        if (shop == Shop::Exchange)
            return textUtil->GetText(10200011);
        return textUtil->GetText(isPaid ? 90000009 : 90000011);
    }
    // An id without a row gives an empty name instead of failing.
    const MstItem* item = table->MstItemTable->TryFindByItemId(id);
    return item ? std::string(isSingle ? item->ItemNameMultiLine : item->ItemName) : std::string();
}

// Needs two rows, first the card and through it the character; if either is missing, the name is
// empty. CardTitle receives the character's name with the card's name in square brackets behind
// it.
std::string RewardTexts::CardName(CharacterCardId id) const
{
    const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    const auto* character =
        card ? table->MstCharacterTable->TryFindByCharacterId(card->CharacterId) : nullptr;
    if (!character)
        return {};
    return CardTitle(card->CardRarityCode, character->CharacterNameJpn + "[" + card->CharacterCardName + "]");
}

// Honors and pins get a fixed text that does not name the one received, while backgrounds and
// music put their name into a template. For cards and costumes isSingle makes no difference. An
// unknown kind gives an empty string.
std::string RewardTexts::NameOf(const ReceiveData& reward, bool isSingle) const
{
    if (const auto* item = As<ReceiveItemData>(reward))
        return ItemName(item->ItemId, isSingle);
    if (const auto* card = As<ReceiveCardData>(reward))
        return CardName(card->CardId);
    if (As<ReceiveHonorData>(reward))
        return textUtil->GetText(isSingle ? 100053 : 100052);
    if (As<ReceivePinData>(reward))
        return textUtil->GetText(isSingle ? 100055 : 100054);
    if (const auto* background = As<ReceiveBackgroundData>(reward)) {
        const auto* row = table->MstBackgroundTable->TryFindByBackgroundId(background->BackgroundId);
        return With(isSingle ? 100060 : 100059, row ? std::string(row->BackgroundName) : std::string());
    }
    if (const auto* costume = As<ReceiveCostumeModelData>(reward))
        return costumeUtil->GetCostumeName(costume->CostumeModelId, true);
    if (const auto* costume = As<ReceiveCostumeMiniData>(reward))
        return costumeUtil->GetCostumeMiniName(costume->CostumeMiniId, true);
    if (const auto* music = As<ReceiveMusicData>(reward)) {
        const auto* row = table->MstMusicTable->TryFindByMusicId(music->MusicId);
        return With(isSingle ? 100057 : 100056, row ? std::string(row->DisplayName) : std::string());
    }
    return {};
}

/// The moment at which it goes. Where it is kept, the last minute before that is told.
std::string RewardTexts::EndOf(const ReceiveData& reward, bool isSingle) const
{
    // Empty for whatever is not an item and for items without a row in the table; callers hide
    // their line on an empty result. In the format, month, day and hour have no leading zero but
    // minutes do, as in 9:07.
    const auto* item = As<ReceiveItemData>(reward);
    const auto* period = item ? table->MstItemLimitedTimeTable->TryFindByItemId(item->ItemId) : nullptr;
    return period ? With(isSingle ? 100051 : 100050, period->EndTime.Format("yyyy.M.d H:mm")) : std::string();
}

// Pictures

/// What the player already has is no secret, nor what he is about to buy.
bool RewardPicture::IsRiddle(const ReceiveData& reward, ItemReceiveWindowTextType type) const
{
    using enum ItemReceiveWindowTextType;
    const auto* honor = As<ReceiveHonorData>(reward);
    const auto* pin = As<ReceivePinData>(reward);
    if (!honor && !pin)
        return false;
    // Stands before the look at the user's tables, so here even an honor or a pin that the player
    // owns is hidden.
    if (type == MissionRewardConfirm)
        return true;
    // Shown openly, whether owned or not.
    if (type == Exchange || type == Detail)
        return false;
    return honor ? !userData->UserHonorTable->FindById(honor->HonorId)
                 : !userData->UserPinTable->FindById(pin->PinId);
}

// Afterwards either icon or riddle is active, not both. The riddle node serves hidden honors; a
// hidden pin is drawn inside the icon.
void RewardPicture::Show(const ReceiveData& reward, ItemReceiveWindowTextType type, bool isSingle,
                         RewardContentIcon& icon, HonorContent& riddle) const
{
    const bool isRiddle = IsRiddle(reward, type);
    const auto* honor = isRiddle ? As<ReceiveHonorData>(reward) : nullptr;
    // Both nodes are set on each call, so that a row which held a hidden honor shows its icon
    // again for the next reward.
    icon.GetNode().SetActive(!honor);
    riddle.GetNode().SetActive(honor);
    if (honor) {
        const auto hidden = engine::New<HideHonorData>(honor->HonorId);
        hidden->isNormal = !isSingle; // A row has no room for a plate.
        riddle.ShowData(hidden);
        if (isSingle)
            Gild(riddle.GetNode(), "Plate");
        return;
    }
    icon.SetIcon(ContentOf(reward), false, {}, !isSingle).Forget();
    if (!isRiddle)
        return;
    // Only a hidden pin gets here: hidden honors have returned above, and IsRiddle is false for
    // all other kinds. That is why the cast below needs no test. SetIcon was given the real pin,
    // so the hidden one has to be set after it.
    auto* pin = icon.GetInChildren<PinContent>(true);
    pin->ShowData(engine::New<HidePinData>(As<ReceivePinData>(reward)->PinId));
    if (isSingle)
        Gild(pin->GetNode(), "Picture");
}

// Rows

void ReceiveItemContent::Init(const Callbacks& funcList)
{
    // Takes the first callback, so funcList must not be empty; ShowList passes OpenDetailPopUp
    // there. The lambda reads info at the click, so the button opens what the row holds at that
    // moment.
    detailBtn->OnClick.Set(Bind(this, [this, open = funcList.front()] { open(info); }));
}

void ReceiveItemContent::ShowData(ItemReceiveWindowTextType type)
{
    picture.Show(*info, type, false, *icon, *riddle);
    itemName->SetText(texts.NameOf(*info, false));
    const std::string end = texts.EndOf(*info, false);
    itemLimitAlertText->GetNode().SetActive(!end.empty());
    itemLimitAlertText->SetText(end);
    const int count = CountOf(*info);
    // A count of 1 is shown in a row, whereas the single window shows its count from 2 upwards.
    itemCountText->GetNode().SetActive(count > 0);
    if (count > 0)
        ShowCount(*icon, *itemCountText, count);
    const auto* item = As<ReceiveItemData>(*info);
    // Every id up to and including Coin counts as currency, so this depends on the numeric order
    // of ItemId.
    const bool isCurrency = item && item->ItemId <= ItemId::Coin;
    // Cards, music and currency have no button even if ShouldShowDetail is set. For the first two,
    // DetailScreenOf would have nothing to open.
    const bool hasDetail = !As<ReceiveCardData>(*info) && !As<ReceiveMusicData>(*info) && !isCurrency;
    detailBtn->GetNode().SetActive(hasDetail && info->ShouldShowDetail);
}

// The window

std::string ItemReceivePopUp::Title()
{
    // The index is the numeric value of ItemReceiveWindowTextType, so the order must follow that
    // enum. There are 18 entries: 17 is the last value with a title, and a larger one gives an
    // empty string.
    constexpr std::array titles{100009,   80100007, 80100001, 100024,   100024,   10500002,
                                100025,   10800062, 50000001, 70000049, 80100001, 60200002,
                                60200051, 10500001, 100072,   80100023, 100024,   10500054};
    const auto type = static_cast<std::size_t>(scenePack.ItemReceiveWindowTextType);
    // Asked before the table, as this type brings its own text in the pack. Line breaks are taken
    // out.
    if (scenePack.ItemReceiveWindowTextType == ItemReceiveWindowTextType::AnyString)
        return Util::ReplaceAll(scenePack.titleText, "\n", "");
    return type < titles.size() ? textUtil->GetText(titles[type]) : std::string();
}

// The pack and the callbacks are stored first, because everything after that reads them from the
// members.
void ItemReceivePopUp::InitWindow(ItemReceiveSceneDataPack pack, Actions callbacks)
{
    scenePack = std::move(pack);
    actions = std::move(callbacks);
    // An empty list gets the list layout, and so does a single reward if the pack asks for Multi.
    const bool isSingle =
        scenePack.ReceiveDataList.size() == 1 && scenePack.WindowType != ItemReceiveWindowType::Multi;
    single.window->SetActive(isSingle);
    multi.window->SetActive(!isSingle);
    isSingle ? ShowSingle() : ShowList();
    PlaySE(scenePack.openSeType);
    // Not awaited, so the time of AutoClose does not wait for the window to finish opening.
    OpenWindow().Forget();
    if (scenePack.AutoProcess)
        AutoClose(autoProcess.Renew()).Forget();
}

void ItemReceivePopUp::SetUpButtons(const Layout& layout, CommonSE okSound)
{
    layout.title->SetText(Title());
    const auto type = scenePack.ItemReceiveWindowTextType;
    // Index into emblems. With two sprites, a rank reward would ask for index 2, and the test
    // below then leaves the image as it is.
    const std::size_t emblem = type == ItemReceiveWindowTextType::Mission      ? 1
                               : type == ItemReceiveWindowTextType::RankReward ? 2
                                                                               : 0;
    if (emblem < emblems.size())
        layout.emblem->SetSprite(emblems[emblem]);
    layout.okButton->clickSE = okSound;
    layout.okButton->OnClick.Set(Bind(this, [this] { CloseProcess().Forget(); }));
    layout.closeButton->OnClick.Set(Bind(this, [this] { CloseProcess().Forget(); }));
    layout.otherButton->OnClick.Set(Bind(this, [this] { CloseByOtherButton(); }));
    // Either the ok button stands alone, or the close button and the other button stand together.
    layout.okButton->GetNode().SetActive(!scenePack.IsUseOtherButton);
    layout.closeButton->GetNode().SetActive(scenePack.IsUseOtherButton);
    layout.otherButton->GetNode().SetActive(scenePack.IsUseOtherButton);
}

// Reads the first reward without a test; InitWindow comes here only with exactly one.
void ItemReceivePopUp::ShowSingle()
{
    SetUpButtons(single, scenePack.SingleOkButtonSe);
    const ReceiveData& reward = *scenePack.ReceiveDataList.front();
    picture.Show(reward, scenePack.ItemReceiveWindowTextType, true, *singleContent, *singleRiddle);
    // Must follow picture.Show, because it changes the contents that the icon has by then.
    ShowWhoIsGlad(reward);
    singleItemName->SetText(texts.NameOf(reward, true));
    // Returned items show a fixed line in place of their end time, even if they have one.
    const bool isReturned = scenePack.ItemReceiveWindowTextType == ItemReceiveWindowTextType::ReturnUnUseItem;
    const std::string line = isReturned ? textUtil->GetText(60200003) : texts.EndOf(reward, true);
    singleItemLimitAlertText->GetNode().SetActive(!line.empty());
    singleItemLimitAlertText->SetText(line);
    const int count = CountOf(reward);
    // For a count of 1 the large number stays hidden, but ShowCount below still runs and turns off
    // the small number on the icon.
    singleCount->SetActive(count > 1);
    if (count > 0)
        ShowCount(*singleContent, *singleCountText, count);
}

// Sorts rewards into honors, things (items and pins) and pictures (all others), and activates the
// nodes of just one group.
void ItemReceivePopUp::ShowWhoIsGlad(const ReceiveData& reward)
{
    const bool isHonor = As<ReceiveHonorData>(reward);
    const bool isThing = As<ReceiveItemData>(reward) || As<ReceivePinData>(reward);
    singleBoard->SetActive(isHonor);
    singleBearers->SetActive(isHonor);
    singleGivers->SetActive(isThing);
    singleRays->SetActive(isThing);
    singleAdmirers->SetActive(!isHonor && !isThing);
    if (!isThing)
        return;
    // Without their frames, they can be larger. Pins fill theirs to the edge.
    const float larger = As<ReceivePinData>(reward) ? 1.2F : 1.5F;
    // Multiplies the present scale, so it may run only once for a window: a second run would bring
    // an item from 1.5 to 2.25.
    singleContent->GetNode().SetScale(singleContent->GetNode().Scale() * larger);
    if (auto* item = singleContent->GetInChildren<ItemContent>(true))
        item->SetShowFrame(false);
    if (auto* pin = singleContent->GetInChildren<PinContent>(true))
        pin->SetFrame(false);
}

/// Somebody small holds the first of several rewards.
void ItemReceivePopUp::ShowHeld(const ReceiveData& reward)
{
    picture.Show(reward, scenePack.ItemReceiveWindowTextType, false, *heldContent, *heldRiddle);
    // Pins keep their size and frame here, unlike in the single window.
    if (!As<ReceiveItemData>(reward))
        return;
    // Without their frames, they can be larger.
    heldContent->GetNode().SetScale(heldContent->GetNode().Scale() * 1.5F);
    auto* item = heldContent->GetInChildren<ItemContent>(true);
    item->SetShowFrame(false);
    item->SetShowPossession(false);
}

/// A short list needs no tall window.
void ItemReceivePopUp::ShowList()
{
    SetUpButtons(multi, CommonSE::Decision);
    constexpr float row = 118;
    constexpr std::size_t most = 4;
    // The limit to four keeps the unsigned subtraction from wrapping for longer lists. Two rewards
    // leave 2 missing and take 236 off the height; four or more take nothing off.
    const std::size_t missing = most - std::min(scenePack.ReceiveDataList.size(), most);
    engine::Node& window = *multi.window;
    // Starts from the present height, so a second run would shrink the window again.
    window.SetHeight(window.Size().y - row * static_cast<float>(missing));
    if (!scenePack.ReceiveDataList.empty())
        ShowHeld(*scenePack.ReceiveDataList.front());
    // Set before Init, since the rows read it when they are filled.
    receiveItemContentLoop->windowType = scenePack.ItemReceiveWindowTextType;
    receiveItemContentLoop->Init(scenePack.ReceiveDataList, {Bind(this, &ItemReceivePopUp::OpenDetailPopUp)});
}

// Details

void ItemReceivePopUp::Refresh()
{
    PlaySE(CommonSE::Open);
    PopUpBase::Refresh();
}

// Honors and pins open in a second window of this class, the others on a screen of their own. The
// second window gets a fresh reward with just the id, and for a pin its count.
void ItemReceivePopUp::OpenDetailPopUp(const Own<ReceiveData>& reward)
{
    if (const auto* honor = As<ReceiveHonorData>(*reward)) {
        auto shown = engine::New<ReceiveHonorData>();
        shown->HonorId = honor->HonorId;
        return OpenSecond(ItemReceiveWindowTextType::Detail, shown);
    }
    if (const auto* pin = As<ReceivePinData>(*reward)) {
        auto shown = engine::New<ReceivePinData>();
        shown->PinId = pin->PinId;
        shown->PinCount = pin->PinCount;
        // With Default, IsRiddle still asks whether the player owns the pin, so one not yet won
        // stays hidden. The honor above is opened with Detail and is shown openly.
        return OpenSecond(ItemReceiveWindowTextType::Default, shown);
    }
    const Delegate<void()> open = DetailScreenOf(*reward);
    // Cards and music end here, without a sound and with the timer still running.
    if (!open)
        return;
    autoProcess.Cancel();
    PlaySE(CommonSE::Close);
    MakeRoom(open);
}

/// None for what has no screen of its own.
Delegate<void()> ItemReceivePopUp::DetailScreenOf(const ReceiveData& reward)
{
    // The id is copied into the lambda, so the delegate does not need the reward when it runs
    // later. The same holds for the kinds below.
    if (const auto* item = As<ReceiveItemData>(reward))
        return Bind(this, [this, id = item->ItemId] {
            sceneLoaderManager->OpenItemDetailsScene(ItemDetailsSceneDataPack{
                .ItemIdList = {id}, .ItemDetailSceneLayout = ItemDetailSceneLayout::Exchange});
        });
    if (const auto* background = As<ReceiveBackgroundData>(reward))
        return Bind(this, [this, id = background->BackgroundId] {
            sceneLoaderManager->OpenBackgroundPreviewScene(id);
        });
    if (const auto* model = As<ReceiveCostumeModelData>(reward))
        return Bind(this,
                    [this, id = model->CostumeModelId] { sceneLoaderManager->OpenCostumePreviewScene(id); });
    if (const auto* mini = As<ReceiveCostumeMiniData>(reward))
        return Bind(this,
                    [this, id = mini->CostumeMiniId] { sceneLoaderManager->OpenCostumePreviewScene(id); });
    return {};
}

/// The stack hides this window for as long as the second one is there.
void ItemReceivePopUp::OpenSecond(ItemReceiveWindowTextType type, Own<ReceiveData> reward)
{
    if (!actions.openDetail)
        return;
    // Otherwise the timer could close this window while the second one is in use.
    autoProcess.Cancel();
    PlaySE(CommonSE::Open);
    ItemReceiveSceneDataPack pack;
    pack.ReceiveDataList.push_back(std::move(reward));
    pack.ItemReceiveWindowTextType = type;
    pack.WindowType = ItemReceiveWindowType::Single;
    pack.IsAlreadyOpen = true;
    // Makes CloseProcess of the second window skip returnScene, so that closing it does not leave
    // the whole scene.
    pack.isDuplicateOpen = true;
    actions.openDetail(std::move(pack));
}

// Closing

void ItemReceivePopUp::CurtainCallBack()
{
    // The birthday window does not close by a touch on the curtain. AutoClose ends here too, so
    // the timer does not close it either.
    if (scenePack.ItemReceiveWindowTextType != ItemReceiveWindowTextType::BirthDayCampaign)
        CloseProcess().Forget();
}

Task<> ItemReceivePopUp::CloseProcess()
{
    // Comes first, so that the timer cannot start a second closing while this one waits for Leave.
    autoProcess.Cancel();
    // If Leave gives false, neither of the callbacks below runs.
    if (!co_await Leave())
        co_return;
    scenePack.OnCloseAction();
    // OnCloseAction also runs for a second window, but returning from the scene is left to the
    // first.
    if (!scenePack.isDuplicateOpen)
        actions.returnScene();
}

// Runs neither OnCloseAction nor returnScene; Leave is given the callback of the other button
// instead.
void ItemReceivePopUp::CloseByOtherButton()
{
    autoProcess.Cancel();
    Leave(actions.otherButton).Forget();
}

Task<> ItemReceivePopUp::AutoClose(CancellationToken token)
{
    co_await engine::Delay(AutoTransitionTime, token);
    // A button may have cancelled the token during the wait; then there must be neither a sound
    // nor another closing.
    if (token.IsCancellationRequested())
        co_return;
    PlaySE(CommonSE::Close);
    CurtainCallBack();
}

} // namespace k7n::Item
