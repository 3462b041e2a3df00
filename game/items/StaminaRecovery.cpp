/*
 * Lets the player regain stamina with items or crystals. The home view offers both means and opens
 * either the item list or the crystal confirmation, and these two check the limits and send the
 * use through StaminaRules. After a success the result window opens, and closing it decides
 * whether the player can go on or leaves the whole screen. StaminaRules keeps no numbers of its
 * own but reads stamina, counts and tables at each call, so a window has to refresh itself after a
 * use to show what is true then.
 */
#include "game/items/StaminaRecovery.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Shops.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/ImportantSubjectsPopUp.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Once.h"
#include "engine/draw/Image.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/master/System.h"
#include "schema/messages/Items.h"

#include <algorithm>
#include <tuple>

namespace k7n::Stamina {

REGISTER_COMPONENT(StaminaRecoveryResultPopUp, PopUpBase, descriptionText, beforeStaminaText,
                   afterStaminaText, okButton)
REGISTER_COMPONENT(StaminaRecoveryContent, LoopContentBase<StaminaRecoveryInfo>, useButton, itemContent,
                   itemName, itemHaveStock, gain, limitLabel, limit)
REGISTER_COMPONENT(StaminaRecoveryContentLoop, ContentLoopVertical<StaminaRecoveryInfo>)
REGISTER_COMPONENT(StaminaRecoveryItemWindow, PopUpBase, backButton, staminaRecoveryContentLoop)
REGISTER_COMPONENT(StaminaRecoveryConfirmWindow, PopUpBase, description, itemBefore, itemAfter, staminaBefore,
                   staminaAfter, okButton, cancelButton, transitonCrystalShop, importantSubjectsButton)
REGISTER_COMPONENT(StaminaRecoveryHomeSceneView, PopUpBase, popUpContainer, annotationText, crystalButton,
                   itemButton, backButton, drinks, crystals)
REGISTER_COMPONENT(StaminaRecoveryHomeSceneLifeTimeScope, MVPLifetimeScope)

namespace {

std::vector<StringReplaceParam> Values(std::initializer_list<std::int64_t> values)
{
    std::vector<StringReplaceParam> params;
    // Each placeholder is named by the position of its value: 50 and 30 become {0} = 50 and {1} =
    // 30. The size is read before the new entry goes in, so counting starts at 0.
    for (const std::int64_t value : values)
        params.push_back({"{" + std::to_string(params.size()) + "}", std::to_string(value)});
    return params;
}

bool IsDrink(ItemId id)
{
    // Relies on the order of the ids: whatever lies between the small and the large item counts as
    // a drink.
    return id >= ItemId::SmallStaminaRecoveryItem && id <= ItemId::LargeStaminaRecoveryItem;
}

} // namespace

// The rules

std::int64_t StaminaRules::CountOf(ItemId id) const
{
    return userData->UserItemTable->FindById(id)->ItemCount;
}

std::optional<StaminaRecoveryInfo> StaminaRules::Crystals() const
{
    // The row of the free crystals speaks for both kinds of crystals, whose counts AllCrystals
    // adds up. The gain comes from this row, but the price is a constant.
    const auto* row = table->MstItemStaminaRecoverTable->TryFindByItemId(ItemId::FreeCrystal);
    if (!row)
        return std::nullopt;
    return StaminaRecoveryInfo{.id = ItemId::FreeCrystal,
                               .recoveryStamina = row->RecoveryAmount,
                               .costAmount = ItemConstants::StaminaRecoveryCrystals};
}

std::vector<StaminaRecoveryInfo> StaminaRules::Items() const
{
    std::vector<StaminaRecoveryInfo> items;
    for (const MstItemStaminaRecover& row : table->MstItemStaminaRecoverTable->All()) {
        const auto* period = table->MstItemLimitedTimeTable->TryFindByItemId(row.ItemId);
        // Crystals have the lowest ids and are left to Crystals(). Beyond that, an item must be in
        // stock, have a master row and, if it has a period, not be past its end.
        if (row.ItemId <= ItemId::PaidCrystal || CountOf(row.ItemId) == 0 ||
            !table->MstItemTable->TryFindByItemId(row.ItemId) ||
            (period && TimeManager::GetActualServerTime() > period->EndTime))
            continue;
        // The cost stays at its default of 1, since one use takes one item. A period row alone
        // makes an item limited.
        items.push_back({.id = row.ItemId,
                         .recoveryStamina = row.RecoveryAmount,
                         .isLimit = period != nullptr,
                         .endTime = period ? period->EndTime : engine::DateTime()});
    }
    // The group decides first: limited items, then drinks, then the rest. Limited items go by
    // their end, and those with the same end keep the order of the table. Outside that group the
    // end is the same default for all, so the id decides; it is negated for drinks, so that of the
    // ids 7 and 9 the 9 comes first.
    std::ranges::stable_sort(items, {}, [](const StaminaRecoveryInfo& info) {
        const int group = info.isLimit ? 0 : IsDrink(info.id) ? 1 : 2;
        const int id = static_cast<int>(info.id);
        return std::tuple(group, info.endTime, group == 0 ? 0 : group == 1 ? -id : id);
    });
    return items;
}

std::uint32_t StaminaRules::Highest() const
{
    const auto* constants =
        table->MstConstantTable->TryFindByConstantKey(SharedConstants::MstConstantDefaultKey);
    // Without the row the highest value is 0, so any gain counts as too much and no recovery is
    // offered.
    return constants ? constants->RecoverableMaxStamina : 0;
}

std::uint32_t StaminaRules::Now() const
{
    return paramUtil->Stamina.Get();
}

bool StaminaRules::IsOverStaminaAfterRecovery(std::uint32_t amount) const
{
    // With a highest value of 200 and 150 now, a gain of 50 is allowed and one of 51 is not. The
    // gain is never cut to fit: a means that would overshoot cannot be used at all.
    return Now() + amount > Highest();
}

Task<bool> StaminaRules::Recover(ItemId id) const
{
    // The request names only the item, not an amount, so one call is one use.
    const auto call = engine::New<StaminaRecoverAPI>(StaminaRecoverInParam{.ItemId = id});
    const ApiResult result = co_await apiManager->Send(call, {});
    co_return static_cast<bool>(result);
}

void StaminaRules::TellTooMuch() const
{
    const std::string highest = std::to_string(Highest());
    errorManager->ShowWindow(PopUpType::Default,
                             {.titleText = textUtil->GetText(10200001),
                              .wintext = Util::ReplaceAll(textUtil->GetText(10200013), "{0}", highest),
                              .Button2Text = textUtil->GetText(100028)});
}

// What has come back

void StaminaRecoveryResultPopUp::Init(std::uint32_t recoveryAmount, Delegate<void()> onClose)
{
    onCloseAction = std::move(onClose);
    textUtil->SetLabelText(descriptionText, 10200009, Values({recoveryAmount}));
    // The user data must already hold the new stamina when this window opens, because the old
    // value is worked out backwards: 130 now and a gain of 30 show 100 before. It is therefore
    // opened only after Recover has succeeded.
    const std::int64_t now = rules.Now();
    beforeStaminaText->SetText(std::to_string(now - recoveryAmount));
    afterStaminaText->SetText(std::to_string(now));
    okButton->OnClick.Set(Bind(this, &StaminaRecoveryResultPopUp::CurtainCallBack));
    PlaySE(CommonSE::Achieve);
    OpenWindow().Forget();
}

// Items

void StaminaRecoveryContent::Init(const Callbacks& funcList)
{
    // The info is read at the tap, not here, so the button uses whatever entry the row shows by
    // then. The list of callbacks must not be empty, as its first entry is the one that uses an
    // item.
    useButton->OnClick.Set(Bind(this, [this, use = funcList.front()] { use(info); }));
}

void StaminaRecoveryContent::ShowData()
{
    const MstItem* item = table->MstItemTable->TryFindByItemId(info.id);
    itemName->SetText(item ? std::string(item->ItemName) : std::string());
    itemContent->SetInfo(info.id);
    itemContent->SetShowPossession(false);
    itemContent->InitItemDetailType(ItemDetailType::C);
    constexpr std::int64_t most = 9999;
    const std::int64_t count = rules.CountOf(info.id);
    // Up to 9999 the count is exact; from 10000 on, it stays at 9999 with a plus sign.
    itemHaveStock->SetText(count > most ? Util::GroupDigits(most) + "+" : Util::GroupDigits(count));
    gain->SetText("+" + std::to_string(info.recoveryStamina));
    limitLabel->SetActive(info.isLimit);
    // One minute is taken off so that the last usable minute is shown: an end at 0:00 on the 5th
    // reads 23:59 on the 4th.
    limit->SetText((info.endTime - engine::TimeSpan::FromMinutes(1)).Format("yyyy.M.d H:mm"));
    // The list also holds items that would overshoot the highest stamina. They stay visible, but
    // without a button.
    rules.IsOverStaminaAfterRecovery(info.recoveryStamina) ? useButton->HideButton()
                                                           : useButton->ShowButton();
}

void StaminaRecoveryItemWindow::Open(Delegate<void()> leave)
{
    leaveScreen = std::move(leave);
    backButton->OnClick.Set(Bind(this, &StaminaRecoveryItemWindow::CurtainCallBack));
    // StaminaRecoveryContent takes its action from the front of this list, so Use has to be the
    // first entry.
    staminaRecoveryContentLoop->Init(
        rules.Items(), {Bind(this, [this](const StaminaRecoveryInfo& info) { Use(info).Forget(); })});
    OpenWindow().Forget();
}

/// Whatever comes of it, the list is there afterwards, with what is true then.
Task<> StaminaRecoveryItemWindow::Use(StaminaRecoveryInfo info)
{
    // The turn is held until this task ends, including the wait for the server, so a second tap in
    // between does not spend a second item. The info is a copy for the same reason: the row may
    // change during the wait.
    const engine::Once turn(isUsing);
    if (!turn)
        co_return;
    // The list may have been open for a while, so the end is checked again before the server is
    // asked.
    const bool isOver = info.isLimit && TimeManager::GetActualServerTime() >= info.endTime;
    if (isOver)
        errorManager->ShowWindow(PopUpType::Error, {.titleText = textUtil->GetText(90500001),
                                                    .wintext = textUtil->GetText(90500002),
                                                    .Button1Text = textUtil->GetText(100005)});
    else if (rules.IsOverStaminaAfterRecovery(info.recoveryStamina))
        rules.TellTooMuch();
    else if (co_await rules.Recover(info.id)) {
        // After a success GoOn waits until the result window is closed, hence the return. On all
        // other paths it runs at once below.
        GetController()->CreatePopup<StaminaRecoveryResultPopUp>()->Init(
            info.recoveryStamina, Bind(this, &StaminaRecoveryItemWindow::GoOn));
        co_return;
    }
    GoOn();
}

void StaminaRecoveryItemWindow::GoOn()
{
    // The items are read anew, since the use may have taken the last one. With no items left only
    // this window closes, so the player can still choose crystals. With items left but none that
    // fits, the whole screen is left: at 180 of 200, a stock of items that give 50 is of no use
    // now.
    const std::vector<StaminaRecoveryInfo> items = rules.Items();
    if (items.empty())
        return CurtainCallBack();
    const auto fits = [this](const StaminaRecoveryInfo& info) {
        return !rules.IsOverStaminaAfterRecovery(info.recoveryStamina);
    };
    if (std::ranges::none_of(items, fits))
        return leaveScreen();
    staminaRecoveryContentLoop->RefreshInfoList(items);
}

// Crystals

void StaminaRecoveryConfirmWindow::Open(const StaminaRecoveryInfo& means, Delegate<void()> leave,
                                        Delegate<void()> shop)
{
    // The info must be stored before Refresh, which reads cost and gain from it, and Refresh comes
    // before opening, so that the window appears with its numbers filled in.
    info = means;
    leaveScreen = std::move(leave);
    openShop = std::move(shop);
    okButton->OnClick.Set(Bind(this, [this] { Recover().Forget(); }));
    cancelButton->OnClick.Set(Bind(this, &StaminaRecoveryConfirmWindow::CurtainCallBack));
    transitonCrystalShop->OnClick.Set(Bind(this, [this] { openShop(); }));
    importantSubjectsButton->OnClick.Set(
        Bind(this, [this] { GetController()->CreatePopup<ImportantSubjectsPopUp>()->Open(); }));
    Refresh();
    OpenWindow().Forget();
}

void StaminaRecoveryConfirmWindow::Refresh()
{
    const std::int64_t total = rules.AllCrystals();
    // Signed numbers let the rest fall below zero: with 30 crystals and a cost of 50 it is -20,
    // shown in red. The button to the shop then takes the place of the OK button, and the stamina
    // afterwards is shown unchanged.
    const std::int64_t after = total - info.costAmount;
    const bool isEnough = after >= 0;
    textUtil->SetLabelText(description, isEnough ? 10200008 : 10200007,
                           Values({info.costAmount, info.recoveryStamina}));
    itemBefore->SetText(Util::GroupDigits(total));
    itemAfter->SetText(Util::GroupDigits(after));
    itemAfter->SetStyle(isEnough ? "White" : "Red");
    staminaBefore->SetText(std::to_string(rules.Now()));
    staminaAfter->SetText(std::to_string(rules.Now() + (isEnough ? info.recoveryStamina : 0)));
    okButton->GetNode().SetActive(isEnough);
    transitonCrystalShop->GetNode().SetActive(!isEnough);
}

/// A refusal leaves the window as it is: the player can try again, or leave.
Task<> StaminaRecoveryConfirmWindow::Recover()
{
    const engine::Once turn(isUsing);
    if (!turn)
        co_return;
    const bool isTooMuch = rules.IsOverStaminaAfterRecovery(info.recoveryStamina);
    if (isTooMuch)
        rules.TellTooMuch();
    // The order matters: when the gain would be too much, the right side is not evaluated and no
    // request goes out. Both a refusal here and a failure of the request end in a refresh.
    const bool isDone = !isTooMuch && co_await rules.Recover(info.id);
    if (!isDone)
        co_return Refresh();
    GetController()->CreatePopup<StaminaRecoveryResultPopUp>()->Init(
        info.recoveryStamina, Bind(this, [this] {
            // Asked when the result window closes, with the new stamina: if another use of the
            // same size would overshoot, the screen is left; otherwise this window stays for the
            // next one.
            if (rules.IsOverStaminaAfterRecovery(info.recoveryStamina))
                leaveScreen();
            else
                Refresh();
        }));
}

// The choice between the two

void StaminaRecoveryHomeSceneView::Initialize()
{
    PopUpBase::Initialize();
    SetText();
    crystalButton->OnClick.Set(
        Bind(this, [this] { OpenStaminaRecoveryWindow(StaminaRecoveryType::Crystal); }));
    itemButton->OnClick.Set(Bind(this, [this] { OpenStaminaRecoveryWindow(StaminaRecoveryType::Item); }));
    backButton->OnClick.Set(Bind(this, &StaminaRecoveryHomeSceneView::CurtainCallBack));
    popUpContainer->CreatePopup<StaminaRecoveryHomeSceneView>();
    pictures.resize(drinks.size() + crystals.size());
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const bool isDrink = i < drinks.size();
        // The pictures hold the drinks first and the crystals after them, but their file numbers
        // run apart: drinks count from 5, crystals from 1. With three drinks, index 0 gives 5 and
        // index 3 gives 1.
        const std::size_t number = isDrink ? i + 5 : i - drinks.size() + 1;
        pictures[i].Show(isDrink ? drinks[i] : crystals[i - drinks.size()],
                         "item_icon_" + std::to_string(number));
    }
}

void StaminaRecoveryHomeSceneView::SetText()
{
    const auto means = [this](MainButton* button, int textId) {
        // Both buttons share one sentence, text 10200002, and differ only in the name put into it.
        const StringReplaceParam name{"{0}", textUtil->GetText(textId)};
        textUtil->SetLabelText(button->GetInChildren<engine::Label>(true), 10200002, {&name, 1});
    };
    textUtil->SetLabelText(annotationText, 10200013, Values({rules.Highest()}));
    means(crystalButton.Get(), 10200011);
    means(itemButton.Get(), 10200010);
}

void StaminaRecoveryHomeSceneView::AfterBind()
{
    RefreshRecoveryBtn();
    // A request for crystals skips the choice and goes straight to the confirmation. The other
    // types, None and Item, show the choice.
    if (sceneDataPack->GetData<StaminaRecoveryHomeDataPack>().type == StaminaRecoveryType::Crystal)
        OpenStaminaRecoveryWindow(StaminaRecoveryType::Crystal);
    else
        OpenWindow().Forget();
}

void StaminaRecoveryHomeSceneView::RefreshRecoveryBtn()
{
    const auto crystalMeans = rules.Crystals();
    // The number of crystals is not asked for here: with too few, the confirmation opens all the
    // same and leads to the shop.
    const bool canUseCrystals =
        crystalMeans && !rules.IsOverStaminaAfterRecovery(crystalMeans->recoveryStamina);
    const std::vector<StaminaRecoveryInfo> items = rules.Items();
    // One item that gives something and fits is enough to offer the list.
    const bool canUseItems = std::ranges::any_of(items, [this](const StaminaRecoveryInfo& info) {
        return info.recoveryStamina > 0 && !rules.IsOverStaminaAfterRecovery(info.recoveryStamina);
    });
    canUseCrystals ? crystalButton->ShowButton() : crystalButton->HideButton();
    canUseItems ? itemButton->ShowButton() : itemButton->HideButton();
    // The note about the highest stamina appears only when neither means can be used.
    annotationText->GetNode().SetActive(!canUseCrystals && !canUseItems);
}

void StaminaRecoveryHomeSceneView::OpenStaminaRecoveryWindow(StaminaRecoveryType type)
{
    // Given to the windows on top, so that they can close this view as well when nothing more
    // fits.
    const Delegate<void()> leave = Bind(this, &StaminaRecoveryHomeSceneView::CurtainCallBack);
    if (type == StaminaRecoveryType::Item)
        return popUpContainer->CreatePopup<StaminaRecoveryItemWindow>()->Open(leave);
    if (const auto means = rules.Crystals())
        popUpContainer->CreatePopup<StaminaRecoveryConfirmWindow>()->Open(
            *means, leave, Bind(this, &StaminaRecoveryHomeSceneView::OpenShop));
}

/// Back from the shop, the player is asked again.
void StaminaRecoveryHomeSceneView::OpenShop()
{
    // Set before the shop opens, because AfterBind reads it when this screen is built again and
    // then returns to the crystals at once.
    sceneDataPack->GetData<StaminaRecoveryHomeDataPack>().type = StaminaRecoveryType::Crystal;
    sceneLoaderManager->OpenCrystalShop(Shop::Purchase::ShopState::Normal);
}

} // namespace k7n::Stamina
