/*
 * Builds a bar of counters and keeps them up to date. HomeInfoBar puts the requested entries in
 * order, clones a template for each and passes it its parameters through SetInfo. An entry then
 * sets up its parts and icon, shows its value and subscribes to the player's observables, whose
 * changes lead back to ShowValue. The numbers shown come mostly from the user's item table,
 * stamina and rank from paramUtil. Entries that follow no observable, such as an exchange cost,
 * change when the screen calls RefreshData.
 */
#include "client/ui/HomeInfoBar.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Shops.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Shops.h"
#include "client/master/ConstantTable.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextScroll.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/scene/Palette.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/Layout.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/master/System.h"
#include "schema/messages/Items.h"
#include "schema/messages/Player.h"

#include <algorithm>
#include <array>

namespace k7n::Home {

using Type = HomeInfoBarContentType;

REGISTER_COMPONENT(HomeInfoBarContent, Component, icon, defaultIconSprite, valueText, valueSize, recoveryText,
                   crystals, paidText, freeText, staminaMax, actionButton, textScroll, commonBtn, ground)
REGISTER_COMPONENT(HomeInfoBar, Component, parent, content, iconMap)

namespace {

/// What the entries are called in the scene, by their types.
constexpr std::array Names{"Stamina",      "Money",    "Crystal",    "PaidCrystal",
                           "FreeCrystal",  "StoryKey", "ScrollText", "ExchangeCost",
                           "SplitCrystal", "Rank",     "CommonBtn",  "AnyItem"};
// The id of a text in which GetTypeValue replaces "{0}" by the rank.
constexpr int RankText = 100027;

/// The largest number that there is room for.
std::int64_t CapOf(Type type)
{
    // The limit goes by the entry's type, not by the item counted: an exchange cost paid in
    // crystals may show up to 9,999,999, a crystal counter only 999,999.
    switch (type) {
    case Type::Money:
        return 999'999'999;
    case Type::Crystal:
    case Type::PaidCrystal:
    case Type::FreeCrystal:
    case Type::SplitCrystal:
        return 999'999;
    default:
        return 9'999'999;
    }
}
std::string DigitCheck(Type type, std::int64_t count)
{
    // Only the display is cut: 1,200,000 crystals appear as 999,999, while the stored count stays
    // as it is.
    return Util::GroupDigits(std::min(count, CapOf(type)));
}

// Tells FixRegulation which entries to sort together. Story keys, exchange costs and other items
// don't belong to them and keep their order.
bool IsMeans(Type type)
{
    return type == Type::Stamina || type == Type::Money || type == Type::Crystal ||
           type == Type::PaidCrystal || type == Type::FreeCrystal || type == Type::SplitCrystal;
}

/// So wide that a number doesn't move its neighbours while it counts.
float ValueWidth(Type type)
{
    switch (type) {
    case Type::Stamina:
        return 75;
    case Type::Money:
    case Type::ExchangeCost:
    case Type::AnyItem:
        return 107;
    case Type::Rank:
        return 120;
    default:
        return 80;
    }
}

} // namespace

// HomeInfoBarContent

void HomeInfoBarContent::SetInfo(HomeInfoBarParam param, Own<engine::Sprite> sprite,
                                 const engine::Color& color, bool isSpin)
{
    // The steps below read info and isSpinScene, so both are stored first. The value must come
    // after the icon, because for an exchange cost GetTypeValue sets an icon of its own, which
    // SetUpIcon would overwrite.
    info = std::move(param);
    isSpinScene = isSpin;
    SetUpParts();
    SetUpIcon(std::move(sprite), color);
    ShowData(info.scrollText);
    AutoRefresh();
}

void HomeInfoBarContent::SetUpParts()
{
    const Type type = info.type;
    // The type serves as an index into Names, so that array must keep the order of the enum. None
    // is -1 and would fall outside it.
    if (type != Type::None)
        GetNode().SetName(Names[static_cast<std::size_t>(type)]);
    const bool isCounter = type != Type::ScrollText && type != Type::CommonBtn;
    valueText->GetNode().SetActive(isCounter);
    valueSize->SetMinSize({ValueWidth(type), -1});
    valueText->SetAlign(type == Type::Stamina || type == Type::Rank ? engine::TextAlign::Center
                                                                    : engine::TextAlign::Right);
    if (isSpinScene)
        valueText->SetColor(engine::PaletteColor("spinText"));

    // A rank gets no action button even if the parameters ask for one, and neither do captions and
    // the screen's own button.
    actionButton->GetNode().SetActive(info.isActionButton && isCounter && type != Type::Rank);
    actionButton->clickSE = type == Type::SplitCrystal ? CommonSE::Decision : CommonSE::Open;
    actionButton->OnClick.Set(Bind(this, &HomeInfoBarContent::OpenMore));

    // Stays hidden until ShowRecoveryTime finds that there is a time to show.
    recoveryText->GetNode().SetActive(false);
    staminaMax->SetActive(false);
    textScroll->GetNode().SetActive(type == Type::ScrollText);
    ground->SetEnabled(type != Type::CommonBtn);
    commonBtn->GetNode().SetActive(type == Type::CommonBtn);
    if (type == Type::CommonBtn) {
        commonBtn->SetText(info.commonBtnText);
        // The callback is looked up at the click; without one the button does nothing.
        commonBtn->OnClick.Set(Bind(this, [this] {
            if (info.onCallback)
                info.onCallback();
        }));
    }
}

void HomeInfoBarContent::SetUpIcon(Own<engine::Sprite> sprite, const engine::Color& color)
{
    const Type type = info.type;
    icon->GetNode().SetActive(type != Type::Rank && type != Type::ScrollText && type != Type::CommonBtn);
    if (type == Type::AnyItem) {
        // The sprite and colour from the icon map are not used for such an item, as its picture is
        // found by its file name. An id that the table doesn't know leaves the icon unchanged.
        const MstItem* item = table->MstItemTable->TryFindByItemId(info.anyItemId);
        if (!item)
            return;
        // Event items and event stamina use a picture with an "s" added to the name: "abc" becomes
        // "abcs".
        const bool isOfEvent =
            item->ItemTypeCode == ItemTypeCode::EventItem || item->ItemTypeCode == ItemTypeCode::EventStamina;
        picture.Show(icon, std::string(item->ItemFileName) + (isOfEvent ? "s" : ""), defaultIconSprite);
        return;
    }
    icon->SetColor(color);
    icon->SetSprite(std::move(sprite));
}

void HomeInfoBarContent::AutoRefresh()
{
    // The new value itself is ignored: ShowValue reads everything afresh, so one handler serves
    // entries that follow two observables, such as the sum of paid and free crystals.
    const auto follow = [this](engine::Observable<std::uint32_t>& value) {
        value.SubscribeChanges(Bind(this, [this](const std::uint32_t&) { ShowValue(); }));
    };
    switch (info.type) {
    case Type::Stamina:
        follow(paramUtil->Stamina);
        paramUtil->Time.Subscribe(
            Bind(this, [this](const engine::TimeSpan& time) { ShowRecoveryTime(time); }));
        break;
    case Type::Money:
        follow(paramUtil->Coin);
        break;
    case Type::Crystal:
    case Type::SplitCrystal:
        follow(paramUtil->PaidCrystal);
        follow(paramUtil->FreeCrystal);
        break;
    case Type::PaidCrystal:
        follow(paramUtil->PaidCrystal);
        break;
    case Type::FreeCrystal:
        follow(paramUtil->FreeCrystal);
        break;
    case Type::StoryKey:
        follow(paramUtil->StoryKey);
        break;
    case Type::Rank:
        follow(paramUtil->RankEXP);
        break;
    default:
        break; // These change with the screen.
    }
}

void HomeInfoBarContent::ShowData(std::string scrollText)
{
    info.scrollText = std::move(scrollText);
    if (info.type == Type::ScrollText)
        textScroll->SetText(info.scrollText);
    ShowValue();
}

void HomeInfoBarContent::ShowValue()
{
    // Free crystals as a cost can be paid with both kinds, so the split is shown for them as well.
    const bool areKindsShown = info.type == Type::SplitCrystal ||
                               (info.type == Type::ExchangeCost && info.costId == ItemId::FreeCrystal);
    crystals->SetActive(areKindsShown);
    paidText->SetText(DigitCheck(Type::PaidCrystal, CountOf(ItemId::PaidCrystal)));
    freeText->SetText(DigitCheck(Type::FreeCrystal, CountOf(ItemId::FreeCrystal)));
    valueText->SetText(GetTypeValue());
    if (info.type == Type::Stamina)
        ShowMaxStamina();
}

std::string HomeInfoBarContent::GetTypeValue()
{
    switch (info.type) {
    case Type::Stamina:
        return StaminaText();
    case Type::Money:
        return DigitCheck(info.type, CountOf(ItemId::Coin));
    case Type::Crystal:
    case Type::SplitCrystal:
        // The limit applies to the sum: 600,000 paid and 600,000 free crystals appear as 999,999.
        return DigitCheck(info.type, CountOf(ItemId::PaidCrystal) + CountOf(ItemId::FreeCrystal));
    case Type::PaidCrystal:
        return DigitCheck(info.type, CountOf(ItemId::PaidCrystal));
    case Type::FreeCrystal:
        return DigitCheck(info.type, CountOf(ItemId::FreeCrystal));
    case Type::StoryKey:
        return DigitCheck(info.type, CountOf(ItemId::StoryKey));
    case Type::AnyItem:
        return DigitCheck(info.type, CountOf(info.anyItemId));
    case Type::ExchangeCost: {
        // Fetching the text also sets the icon here, since the cost may have changed through
        // SetCostId. If no picture is found, the icon stays as it was.
        if (auto cost = shopUtil->FindByExchangeCategoryCode(info.categoryCode, info.costId)) {
            icon->SetColor(engine::Color{});
            icon->SetSprite(std::move(cost));
        }
        // With 300 paid and 1,200 free crystals, a cost in free crystals shows 1,500. For other
        // costs only the item itself counts.
        const std::int64_t paid = info.costId == ItemId::FreeCrystal ? CountOf(ItemId::PaidCrystal) : 0;
        return DigitCheck(info.type, CountOf(info.costId) + paid);
    }
    case Type::Rank:
        return Util::ReplaceAll(textUtil->GetText(RankText), "{0}", std::to_string(paramUtil->GetRank()));
    default:
        return {};
    }
}

std::int64_t HomeInfoBarContent::CountOf(ItemId id) const
{
    return userData->UserItemTable->FindById(id)->ItemCount;
}

// Stamina.

std::uint32_t HomeInfoBarContent::MaxStamina() const
{
    return GetConstant(*table).AutoRecoveredMaxStamina;
}

std::string HomeInfoBarContent::StaminaText() const
{
    const std::uint32_t stamina = paramUtil->Stamina.Get();
    std::string value = std::to_string(stamina);
    // Stamina can exceed the maximum that recovers by itself, and only then is it coloured: 60 of
    // 50 is, 50 of 50 is not. The maximum follows in smaller, fainter type.
    if (stamina > MaxStamina())
        value = (isSpinScene ? "<color=#E86C7F>" : "<color=#33ffcc>") + value + "</color>";
    return value + "<size=76%><alpha=#99> / " + std::to_string(MaxStamina()) + "</size>";
}

void HomeInfoBarContent::ShowMaxStamina()
{
    // The mark appears only at exactly the maximum, so it is gone again at 60 of 50.
    staminaMax->SetActive(paramUtil->Stamina.Get() == MaxStamina());
    // This runs after each change of stamina, so the check keeps a further recovery loop from
    // being started while one is running.
    if (!paramUtil->IsInRecoveryLoop())
        paramUtil->RecoveryStamina().Forget();
}

void HomeInfoBarContent::ShowRecoveryTime(engine::TimeSpan time)
{
    const auto param = userData->ParamInfoUserTable->ParamInfo;
    // Missing player data counts as full, which hides the countdown.
    const bool isFull = !param || param->NowStamina >= MaxStamina();
    recoveryText->GetNode().SetActive(!isFull && time.ticks != 0 && time.Minutes() != 10);
    // The ticks are read as a time of day in order to use its formats: 3 hours, 5 minutes and 7
    // seconds give "3:05:07", 4 minutes and 9 seconds give "4:09".
    recoveryText->SetText(engine::DateTime{time.ticks}.Format(time.Hours() > 0 ? "H:mm:ss" : "m:ss"));
}

// The way to more.

void HomeInfoBarContent::OpenMore()
{
    // Free crystals, money, story keys, ranks and other items lead nowhere, and an exchange cost
    // leads to the shop only in the crystal category.
    switch (info.type) {
    case Type::Stamina:
        return sceneLoaderManager->OpenStaminaRecoveryScene();
    case Type::Crystal:
    case Type::PaidCrystal:
    case Type::SplitCrystal:
        return OpenCrystalShop();
    case Type::ExchangeCost:
        if (info.categoryCode == ExchangeCategoryCode::Crystal)
            OpenCrystalShop();
        return;
    default:
        return;
    }
}

void HomeInfoBarContent::OpenCrystalShop()
{
    sceneLoaderManager->OpenCrystalShop(Shop::Purchase::ShopState::Normal);
}

// HomeInfoBar

std::vector<HomeInfoBarParam> HomeInfoBar::FixRegulation(std::vector<HomeInfoBarParam> typeList)
{
    // Means are gathered where the first of them stood, and sorted by their enum numbers. Rank,
    // Crystal, StoryKey, Stamina becomes Rank, Stamina, Crystal, StoryKey: the first means had one
    // other entry before it, so firstMeans is 1. Entries of the same type keep their order, and a
    // list without means comes back unchanged.
    std::vector<HomeInfoBarParam> means;
    std::vector<HomeInfoBarParam> others;
    std::size_t firstMeans = 0;
    for (HomeInfoBarParam& entry : typeList) {
        if (!IsMeans(entry.type)) {
            others.push_back(std::move(entry));
            continue;
        }
        if (means.empty())
            firstMeans = others.size();
        if (entry.type == Type::Money)
            entry.isActionButton = false; // Coins can't be bought.
        means.push_back(std::move(entry));
    }
    std::ranges::stable_sort(means, {}, &HomeInfoBarParam::type);
    others.insert(others.begin() + static_cast<std::ptrdiff_t>(firstMeans),
                  std::make_move_iterator(means.begin()), std::make_move_iterator(means.end()));
    return others;
}

void HomeInfoBar::Initialize(std::vector<HomeInfoBarParam> typeList, bool isSpinScene, bool isIgnoreSort)
{
    // The bar can be set up again: the old entries are destroyed first, apart from those already
    // gone.
    for (const auto& old : contentList) {
        if (old)
            old->GetNode().Destroy();
    }
    contentList.clear();
    if (!isIgnoreSort)
        typeList = FixRegulation(std::move(typeList));
    for (HomeInfoBarParam& param : typeList) {
        HomeInfoBarContent* entry = engine::Instantiate(content, parent);
        entry->GetNode().SetActive(true);
        // The look is found before param is moved into SetInfo. A type missing from the map gets
        // an empty sprite and a default colour.
        const auto look = std::ranges::find(iconMap, param.type, &IconMapPair::type);
        entry->SetInfo(std::move(param), look != iconMap.end() ? look->icon : Own<engine::Sprite>(),
                       look != iconMap.end() ? look->color : engine::Color{}, isSpinScene);
        contentList.emplace_back(entry);
    }
}

void HomeInfoBar::InitializeForEvent()
{
    // The order is kept as written, since the last argument turns off FixRegulation.
    Initialize({{.type = Type::Rank, .isActionButton = true},
                {.type = Type::Money},
                {.type = Type::Crystal, .isActionButton = true}},
               false, true);
}

HomeInfoBarContent* HomeInfoBar::Find(Type type) const
{
    // Skips entries that no longer exist and returns the first of the type, or null if there is
    // none.
    const auto found = std::ranges::find_if(
        contentList, [type](const auto& entry) { return entry && entry->ContentType() == type; });
    return found != contentList.end() ? found->Get() : nullptr;
}

void HomeInfoBar::RefreshData(Type type, const std::string& scrollText)
{
    // If the bar has no entry of this type, the caption is left alone as well.
    HomeInfoBarContent* entry = Find(type);
    if (type == Type::None || !entry)
        return;
    entry->ShowData(scrollText);
    if (HomeInfoBarContent* caption = Find(Type::ScrollText))
        caption->ShowData(scrollText);
}

void HomeInfoBar::RefreshData(ItemId costId, Type type, const std::string& scrollText)
{
    HomeInfoBarContent* entry = Find(type);
    if (type == Type::None || !entry)
        return;
    // The cost must be set before ShowData, which reads it for the count and the icon. The
    // category stays the same, and this form doesn't pass the text on to the caption.
    entry->SetCostId(costId);
    entry->ShowData(scrollText);
}

void HomeInfoBar::OnAppPause(bool paused)
{
    // Coming back to the app starts the recovery of stamina again, even if the bar has no entry
    // for it.
    if (!paused)
        paramUtil->RecoveryStamina().Forget();
}

} // namespace k7n::Home
