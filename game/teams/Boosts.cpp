/*
 * Lets the player raise the stake of a puzzle play and take items along. In the stamina popup a
 * tap on a choice changes only the popup's own count, frames and cost bar; the caller hears the
 * final count once, when the popup closes. An item's content shows its state through SetOn,
 * reports taps through OnSwitch, and keeps the state by item id between plays with SaveBoostItem
 * and WasTaken.
 */
#include "game/teams/Boosts.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/OverScenePopUp.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/services/EventUtil.h"
#include "client/ui/Buttons.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/ItemBars.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/master/PuzzleStages.h"

namespace k7n::TeamSetting {

REGISTER_COMPONENT(TeamSelectStaminaBoost, PopUpBase, useBar, choices, selectedFrames, boostIcons, costTexts,
                   okBtn, infoButton)
REGISTER_COMPONENT(TeamSelectItemBoostContent, Component, useItemBtn, onObj, offObj, countText, icons,
                   otherIcon)

namespace {

constexpr std::string_view SavedItems = "puzzle_boost_item_dic";

// The arguments are taken by value because the coroutine runs on after its caller has returned.
// Each image is checked after the wait, when the icon is there.
Task<> ShowEventIcon(Ref<IEventUtil> events, EventId event, std::vector<Ref<engine::Image>> images)
{
    const auto icon = co_await events->GetStaminaIconSprite(event);
    for (const auto& image : images) {
        if (icon && image)
            image->SetSprite(icon);
    }
}

} // namespace

// More stamina

void TeamSelectStaminaBoost::Open(const MstPuzzleStage& stage, const PlayCost& playCost,
                                  std::uint32_t current, Change onChange)
{
    // Must be set before ChangeBoostCountToggle runs below, which works out the bar from it.
    cost = playCost;
    ChangeBoostCount = std::move(onChange);
    for (std::uint32_t i = 0; i < choices.size(); ++i) {
        // Choices count from 1: at 10 each they read 10, 20, 30. There must be a cost text for
        // every choice.
        costTexts[i]->SetText(std::to_string(cost.each * (i + 1)));
        choices[i]->OnClick.Set(Bind(this, [this, i] { ChangeBoostCountToggle(i + 1); }));
    }
    if (stage.EventId != EventId{})
        ShowEventIcon(&*eventUtil, stage.EventId, boostIcons).Forget();
    okBtn->OnClick.Set(Bind(this, &TeamSelectStaminaBoost::Close));
    infoButton->UpdateButtonType(ViewType::Pazzle, HelpViewScene::StaminaBoostPopup);
    infoButton->RefreshButtonCallBack();
    ChangeBoostCountToggle(current);
    OpenWindow().Forget();
}

void TeamSelectStaminaBoost::ChangeBoostCountToggle(std::uint32_t count)
{
    boostCount = count;
    for (std::uint32_t i = 0; i < selectedFrames.size(); ++i)
        selectedFrames[i]->SetActive(i + 1 == count);
    // Widened before multiplying, so a large cost can't overflow 32 bits.
    const std::int64_t used = std::int64_t{cost.each} * count;
    cost.item != ItemId{} ? useBar->SetItem(cost.item, used) : useBar->SetStamina(used);
}

void TeamSelectStaminaBoost::Close()
{
    // A second tap while the popup leaves would report the count again.
    if (IsLeaving())
        return;
    ChangeBoostCount(boostCount);
    Leave().Forget();
}

// Items

void TeamSelectItemBoostContent::Start()
{
    // OnSwitch gets the new state. It is called here and not in SetOn, so setting up the content
    // in Init reports nothing.
    useItemBtn->OnClick.Set(Bind(this, [this] {
        SetOn(!isOn);
        OnSwitch(isOn);
    }));
    useItemBtn->OnLongClick.Set(Bind(this, &TeamSelectItemBoostContent::ShowDetail));
    useItemBtn->OnReleaseLongClick.Set(Bind(this, [this] { overScenePopUp->CloseOverScenePopUp(); }));
}

void TeamSelectItemBoostContent::Init(ItemId id, bool wasOn)
{
    itemId = id;
    GetNode().SetActive(id != ItemId{});
    count = id != ItemId{} ? userData->UserItemTable->FindById(id)->ItemCount : 0;
    // The icons stand in the order of the ids from CardLevelExpGainItem on: two ids further is
    // icons[2]. A lower id wraps round to a huge number, so it falls to otherIcon just like one
    // past the end.
    const auto own = static_cast<std::size_t>(id) - static_cast<std::size_t>(ItemId::CardLevelExpGainItem);
    for (std::size_t i = 0; i < icons.size(); ++i)
        icons[i]->GetNode().SetActive(i == own);
    otherIcon->GetNode().SetActive(own >= icons.size());
    if (const MstItem* item = own >= icons.size() ? table->MstItemTable->TryFindByItemId(id) : nullptr)
        picture.Show(otherIcon, std::string(item->ItemFileName));
    count > 0 ? useItemBtn->ShowButton() : useItemBtn->HideButton();
    // An item that has run out starts off, even if it was on before. This also keeps SetOn from
    // taking 1 from a count of 0.
    SetOn(count > 0 && wasOn);
}

bool TeamSelectItemBoostContent::WasTaken(ItemId id)
{
    return Util::LoadDictValue<ItemId, bool>(SavedItems, id, false);
}

/// On, it counts what is left after the play.
void TeamSelectItemBoostContent::SetOn(bool value)
{
    isOn = value;
    onObj->SetActive(isOn);
    offObj->SetActive(!isOn);
    const std::uint32_t shown = count - (isOn ? 1 : 0);
    // With 5 owned it shows 5 when off and 4 when on. 1000 owned reads "999+" when off but "999"
    // when on.
    countText->SetText(shown > 999 ? "999+" : std::to_string(shown));
    countText->SetColor(isOn ? ColorUtil::AccentColor : ColorUtil::GlobalColor);
}

void TeamSelectItemBoostContent::SaveBoostItem() const
{
    // An empty slot has no id to save under.
    if (itemId != ItemId{})
        Util::SaveDictValue(SavedItems, itemId, isOn);
}

void TeamSelectItemBoostContent::ShowDetail()
{
    if (const MstItem* item = table->MstItemTable->TryFindByItemId(itemId))
        overScenePopUp->OpenOverScenePopUp(useItemBtn->StartPos,
                                           {.Title = item->ItemName,
                                            .Description = item->ItemDescription3,
                                            .Extra = OverScenePopUpData::ItemDetailC{}},
                                           &GetNode());
}

} // namespace k7n::TeamSetting
