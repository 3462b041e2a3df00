/*
 * Fills a gallery cell, which may hold a large picture, an icon or both, and wires its taps. Init
 * lets the callbacks receive the cell's entry, and ShowData sets the lock and the parts that are
 * there. Parts left out of a layout are skipped, so one class serves different layouts.
 */
#include "game/encyclopedia/GalleryList.h"

#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/illust/CardThumbnail.h"

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataGalleryContent, LoopContentBase<GalleryCard>, cardThumbnail, cardContent,
                   cardTitle, cardLock)
REGISTER_COMPONENT(StaffDataGalleryContentLoop, ContentLoopVertical<GalleryCard>)

void StaffDataGalleryContent::Init(const Callbacks& actions)
{
    if (cardContent) {
        cardContent->SetClickSE(CommonSE::None); // The screen knows what a tap means.
        cardContent->InitClick(Bind(this, [this, tap = actions[0]](CardData&) { tap(info); }));
    }
    if (cardThumbnail) {
        MainButton& button = cardThumbnail->MainButton();
        button.clickSE = CommonSE::None;
        button.longClick = true;
        button.OnClick.Set(Bind(this, [this, tap = actions[0]] { tap(info); }));
        // Only the picture reports a long press, so a list with pictures must pass two callbacks,
        // while one with icons alone needs just the first.
        button.OnLongClick.Set(Bind(this, [this, press = actions[1]] { press(info); }));
    }
}

void StaffDataGalleryContent::ShowData(CardLayoutType caption)
{
    if (!info)
        return;
    cardLock->SetActive(!info->isUnlock);
    if (cardThumbnail) // Below the lock, the others can be guessed at.
        cardThumbnail->SetInfo(info->CharacterCardId);
    if (cardTitle)
        cardTitle->SetText(cardUtil->GetCardName(info->CharacterCardId).card);
    if (cardContent) {
        // A locked icon is hidden whole, unlike the picture, which is filled even under the lock.
        cardContent->GetNode().SetActive(info->isUnlock);
        if (info->isUnlock) {
            cardContent->SetInfo(info);
            cardContent->SetLayout(caption);
        }
    }
}

} // namespace k7n::StaffData
