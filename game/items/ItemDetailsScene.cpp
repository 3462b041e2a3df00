/*
 * Shows the details of one or more items as pages of a single window. The model passes the data
 * pack to InitializeWindow, which sets what holds for the whole window and then has SetUpPage fill
 * in the current page. Buttons and swipes go through SwitchPage, which moves PageIndex() and fills
 * the page again. That index is the state they share, and the way to the item's source reads it as
 * well.
 */
#include "game/items/ItemDetailsScene.h"

#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/messages/Items.h"

#include <algorithm>

namespace k7n::Item {

REGISTER_COMPONENT(ItemDetailsSceneView, PopUpBase, PopUpContainer, swipeView, nextButton, previousButton,
                   howToGetButton, closeButton, pageLabel, pageCurrentCountText, pageMaxCountText,
                   itemRequiedLabel, useTimeLimitArea, itemAmount, itemRequiredText, itemName, itemDetail,
                   useTimeLimitText, itemContent)
REGISTER_COMPONENT(ItemDetailsSceneLifeTimeScope, MVPLifetimeScope)

void ItemDetailsSceneModel::AfterBind()
{
    Model::AfterBind();
    // The view's InitializeWindow has to be bound to this delegate before the model gets here.
    InitializeWindow(sceneDataPack->GetData<ItemDetailsSceneDataPack>());
}

void ItemDetailsSceneModel::OpenItemGetRouteScene(ItemId item, CharacterCardId card)
{
    sceneLoaderManager->OpenItemGetRouteScene(item, card);
}

void ItemDetailsSceneView::Initialize()
{
    PopUpBase::Initialize();
    closeButton->OnClick.Set(Bind(this, &ItemDetailsSceneView::CurtainCallBack));
    nextButton->OnClick.Set(Bind(this, [this] { SwitchPage(true); }));
    previousButton->OnClick.Set(Bind(this, [this] { SwitchPage(false); }));
    // Swiping moves the pages with the finger, so a swipe to the right brings back the previous
    // one.
    swipeView->onSwipeRight.Set(Bind(this, [this] { SwitchPage(false); }));
    swipeView->onSwipeLeft.Set(Bind(this, [this] { SwitchPage(true); }));
    howToGetButton->OnClick.Set(Bind(this, &ItemDetailsSceneView::OpenGetRouteScene));
}

void ItemDetailsSceneView::InitializeWindow(const ItemDetailsSceneDataPack& pack)
{
    const std::size_t pages = pack.ItemIdList.size();
    // A single item needs neither page numbers nor swiping.
    pageLabel->SetActive(pages > 1);
    swipeView->SetEnabled(pages > 1);
    pageMaxCountText->SetText(std::to_string(pages));
    const auto layout = pack.ItemDetailSceneLayout;
    const bool isForCards = layout == ItemDetailSceneLayout::CardEnhance ||
                            layout == ItemDetailSceneLayout::CardEnhanceWithItemRequiredCount;
    // Nobody leaves for a stage while his game stands still.
    howToGetButton->GetNode().SetActive(isForCards && pages > 0 &&
                                        pack.ItemDetailSceneType != ItemDetailScenePauseStatus::Pause);
    itemRequiedLabel->SetActive(layout == ItemDetailSceneLayout::CardEnhanceWithItemRequiredCount);
    SetUpPage();
    PopUpContainer->CreatePopup<ItemDetailsSceneView>();
    OpenWindow().Forget();
}

void ItemDetailsSceneView::SwitchPage(bool isRight)
{
    const int last = static_cast<int>(Pack().ItemIdList.size()) - 1;
    // With 3 items the index stays within 0 to 2, so a step past either end shows the same page
    // again. For an empty list last is -1, and the max lifts it to 0, since clamp needs an upper
    // bound no lower than the lower one.
    PageIndex() = std::clamp(PageIndex() + (isRight ? 1 : -1), 0, std::max(last, 0));
    SetUpPage();
}

void ItemDetailsSceneView::SetUpPage()
{
    const ItemDetailsSceneDataPack& pack = Pack();
    const auto page = static_cast<std::size_t>(PageIndex());
    previousButton->GetNode().SetActive(page > 0);
    // Written as page + 1 because size() - 1 would wrap for an empty list.
    nextButton->GetNode().SetActive(page + 1 < pack.ItemIdList.size());
    const bool isThere = page < pack.ItemIdList.size();
    itemContent->GetNode().SetActive(isThere);
    // Without an item the rest is skipped, and the time limit must be hidden here since ShowLimit
    // isn't reached.
    if (!isThere)
        return useTimeLimitArea->SetActive(false);
    const ItemId id = pack.ItemIdList[page];
    // An item without a master row still gets its page, with empty name and description.
    const MstItem* item = table->MstItemTable->TryFindByItemId(id);
    pageCurrentCountText->SetText(std::to_string(page + 1));
    itemName->SetText(item ? std::string(item->ItemName) : std::string());
    itemDetail->SetText(item ? std::string(item->ItemDescription1) : std::string());
    itemAmount->SetText(Util::GroupDigits(userData->UserItemTable->FindById(id)->ItemCount));
    // The counts run parallel to the ids but may be fewer: with 3 ids and 1 count, the second and
    // third page show 0.
    itemRequiredText->SetText(
        Util::GroupDigits(page < pack.ItemRequiredCount.size() ? pack.ItemRequiredCount[page] : 0));
    itemContent->InitClick({});
    itemContent->SetInfo(id);
    itemContent->SetShowPossession(false);
    ShowLimit(id);
}

void ItemDetailsSceneView::ShowLimit(ItemId id)
{
    // Items without a row here have no time limit, and the whole area is hidden.
    const MstItemLimitedTime* period = table->MstItemLimitedTimeTable->TryFindByItemId(id);
    useTimeLimitArea->SetActive(period != nullptr);
    if (!period)
        return;
    // A minute is taken off so that the last usable minute is shown: an end at 0:00 reads as 23:59
    // of the day before.
    const std::string end = (period->EndTime - engine::TimeSpan::FromMinutes(1)).Format("yyyy.M.d H:mm");
    // Measured to the real end, not to the minute shown. At DayOfAlertToLimitedTime days or fewer
    // the text turns red.
    const bool isSoon = TimeManager::GetTimeDifference(period->EndTime).Days() <= DayOfAlertToLimitedTime;
    useTimeLimitText->SetText(isSoon ? "<color=#ff5555>" + end + "</color>" : end);
}

// The way to more of it

void ItemDetailsSceneView::OpenGetRouteScene()
{
    // The index and the pack are read when the callback runs, not when it is made.
    MakeRoom(Bind(this, [this] {
        OpenItemGetRouteSceneAction(Pack().ItemIdList[static_cast<std::size_t>(PageIndex())],
                                    Pack().SelectCharacterCardIdOnOpenItemGetRouteScene);
    }));
}

} // namespace k7n::Item
