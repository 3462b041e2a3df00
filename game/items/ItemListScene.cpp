/*
 * Lists the items that the player has in tabs, with a panel for the chosen one. The model asks for
 * fresh item info, picks the items to show and loads their resources; in AfterBind it hands the
 * list to the view. The loop keeps the whole list and filters it again for each tab, with the same
 * item objects in both lists. Each choice is written to an ItemChoice held by the screen's data
 * and told to the panel through a callback, where null means that nothing is chosen.
 */
#include "game/items/ItemListScene.h"

#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Items.h"

#include <algorithm>

namespace k7n::Item {

REGISTER_COMPONENT(ItemListContent, LoopContentBase<Own<ItemListData>>, itemContent)
REGISTER_COMPONENT(ItemListContentLoop, ContentLoopVertical<Own<ItemListData>>, itemTabs, noItemTextObj)
REGISTER_COMPONENT(ItemListSelectedItemInfo, engine::Component, noSelectObj, selectedObj, itemImage,
                   itemNameText, itemDetailsText, itemCountText, remainTimeText, limitTimeText,
                   limitedTimeObj, noLimitedTimeObj, defaultSprite)
REGISTER_COMPONENT(ItemListSceneView, View, defaultCanvasFadeController, itemListContentLoop, itemInfo,
                   returnButton, infoBar)
REGISTER_COMPONENT(ItemListSceneLifeTimeScope, MVPLifetimeScope)

// The list

void ItemListContent::Init(const Callbacks& funcList)
{
    // Reads info at the time of the touch, so a row that has been given another item reports the
    // one it shows now. The list passes just one callback, hence front().
    itemContent->InitClick(Bind(this, [this, choose = funcList.front()](ItemData&) { choose(info); }));
}

void ItemListContentLoop::Init(std::vector<Own<ItemListData>> items, ItemChoice& newChoice, Choose chosen)
{
    all = std::move(items);
    choice = &newChoice;
    choose = std::move(chosen);
    ContentLoopVertical<Own<ItemListData>>::Init({}, {Bind(this, &ItemListContentLoop::ItemOnClick)});
    for (std::size_t i = 0; i < itemTabs.size(); ++i)
        itemTabs[i]->Onclick = {this, [this, i](bool) { SelectTab(i); }};
    // A copy, because SelectTab below overwrites the choice. With tab 1 and item 42, the choice
    // becomes tab 1 and item 0, and the copy still knows to look for 42.
    const ItemChoice before = *choice;
    itemTabs[before.tab]->SetIsOn(true);
    SelectTab(before.tab);
    // If the earlier item is no longer in this tab, or there was none, nothing matches and the
    // panel stays empty.
    for (const auto& item : infoList) {
        if (item->itemId == before.item)
            return Select(*item);
    }
}

void ItemListContentLoop::SelectTab(std::size_t tab)
{
    // Clears the marks in the whole list, not just the shown part, so that no item is still marked
    // when its tab is opened again.
    for (const auto& item : all)
        item->isSelected = false;
    // Filter works on this copy, and the full list stays ready for the next tab.
    std::vector<Own<ItemListData>> shown = all;
    itemUtil->Filter(shown, tab == 0 ? ItemDisplayTab::ConsumeItem : ItemDisplayTab::CardEnhancementItem);
    noItemTextObj->SetActive(shown.empty());
    RefreshInfoList(std::move(shown));
    *choice = {tab};
    // The item chosen in the other tab is no longer shown, so the panel is emptied too.
    choose(nullptr);
}

void ItemListContentLoop::ItemOnClick(const Own<ItemListData>& item)
{
    // Asked before Select sets the mark; afterwards it would be true each time and the sound would
    // be lost.
    if (!item->isSelected)
        PlaySE(CommonSE::Select);
    Select(*item);
}

void ItemListContentLoop::Select(const ItemListData& item)
{
    // Compares addresses, so at most one object is marked and all others lose their mark. The rows
    // are redrawn after that.
    for (const auto& other : infoList)
        other->isSelected = other.Get() == &item;
    UpdateContentList();
    choice->item = item.itemId;
    choose(&item);
}

// The panel

void ItemListSelectedItemInfo::SetDefault()
{
    noSelectObj->SetActive(true);
    selectedObj->SetActive(false);
}

std::pair<std::string, std::string> ItemListSelectedItemInfo::LimitTexts(engine::TimeSpan left,
                                                                         engine::DateTime end, bool isSoon)
{
    // One minute is taken off both the rest and the end, so an end at 0:00 is shown as 23:59 of
    // the day before. Exactly 1 day left becomes 23 hours, and 1 hour left becomes 59 minutes.
    // With less than a minute left, or none, the max below shows 0.
    const engine::TimeSpan rest = left - engine::TimeSpan::FromMinutes(1);
    const std::string color = isSoon ? "#33FFCC" : "#FFFFFF";
    const auto tint = [](const std::string& tone, const std::string& text) {
        return "<color=" + tone + ">" + text + "</color>";
    };
    std::string remain = "あと";
    // Only the largest unit is shown: 2 days and 5 hours give 2 days. Days are tinted if isSoon is
    // set, while hours and minutes are tinted in any case.
    if (rest.Days() >= 1)
        remain += tint(color, std::to_string(rest.Days())) + "日";
    else if (rest.Hours() >= 1)
        remain += tint("#33FFCC", std::to_string(rest.Hours())) + "時間";
    else
        remain += tint("#33FFCC", std::to_string(std::max(rest.Minutes(), 0))) + "分";
    return {remain, tint(color, (end - engine::TimeSpan::FromMinutes(1)).Format("yyyy.MM.dd H:mm"))};
}

void ItemListSelectedItemInfo::SetItemId(ItemId id)
{
    const MstItem* item = table->MstItemTable->TryFindByItemId(id);
    if (!item)
        return SetDefault();
    noSelectObj->SetActive(false);
    selectedObj->SetActive(true);
    itemNameText->SetText(item->ItemNameMultiLine);
    itemDetailsText->SetText(item->ItemDescription1);
    constexpr std::uint32_t most = 9'999'999;
    // Uses the record without a check, so the id must be one from the user's item table, as those
    // in the list are.
    const std::uint32_t count = userData->UserItemTable->FindById(id)->ItemCount;
    // 10000000 is shown as the limit with a plus sign; exactly 9999999 has no plus.
    itemCountText->SetText(count > most ? Util::GroupDigits(most) + "+" : Util::GroupDigits(count));

    const MstItemLimitedTime* period = itemUtil->CheckIsLimitedTimeItem(id);
    limitedTimeObj->SetActive(period != nullptr);
    noLimitedTimeObj->SetActive(!period);
    if (period) {
        const auto [remain, end] =
            LimitTexts(TimeManager::GetTimeDifference(period->EndTime), period->EndTime,
                       itemUtil->CheckIsLastThreeDaysRemainLimitedTimeItem(id));
        remainTimeText->SetText(remain);
        limitTimeText->SetText(end);
    }
    picture.Show(itemImage, std::string(item->ItemFileName), defaultSprite);
    // The thing drops onto its stand.
    engine::Node& thing = itemImage->GetNode();
    // A drop that is still running from the last choice is stopped first, or it would go on moving
    // the picture from its new start.
    engine::Tweens::Kill(&thing);
    thing.SetAnchoredPosition({0, 24});
    engine::Tweens::MoveY(&thing, 0, 0.2F).SetEase(engine::Ease::OutBounce);
}

// The model

Task<> ItemListSceneModel::LoadSceneResource()
{
    const GameInfoInParam items{.GameInfoCodes = {GameInfoCode::ItemInfo}};
    co_await apiManager->Send(engine::New<GameInfoAPI>(items), {});
    for (const auto& item : userData->UserItemTable->GetAllData()) {
        const MstItemLimitedTime* period = itemUtil->CheckIsLimitedTimeItem(item->ItemId);
        // An item is listed if some are left, the master data knows it, and its time hasn't run
        // out. At the exact end time it is already gone.
        if (item->ItemCount > 0 && table->MstItemTable->TryFindByItemId(item->ItemId) &&
            (!period || TimeManager::GetActualServerTime() < period->EndTime))
            itemList.push_back(engine::New<ItemListData>(item->ItemId));
    }
    co_await itemUtil->LoadAllResource(itemList);
}

void ItemListSceneModel::AfterBind()
{
    OnInitItemList(itemList);
    Model::AfterBind();
}

void ItemListSceneModel::ReturnScene()
{
    LeaveScreen().Forget();
}

// The view

void ItemListSceneView::Initialize()
{
    // Looks up the delegate when the button is touched, so it may be bound after this runs.
    returnButton->OnClick.Set(Bind(this, [this] { ReturnToHomeScene(); }));
    itemInfo->SetDefault();
    using enum Home::HomeInfoBarContentType;
    infoBar->Initialize({{.type = Stamina, .isActionButton = true},
                         {.type = Money},
                         {.type = Crystal, .isActionButton = true}});
}

void ItemListSceneView::InitItemList(const std::vector<Own<ItemListData>>& itemList)
{
    // The loop stores the address of this choice and writes to it later, so it must belong to
    // sceneDataPack and not be a local.
    itemListContentLoop->Init(itemList, sceneDataPack->Kept<ItemChoice>(),
                              Bind(this, [this](const ItemListData* item) {
                                  item ? itemInfo->SetItemId(item->itemId) : itemInfo->SetDefault();
                              }));
}

} // namespace k7n::Item
