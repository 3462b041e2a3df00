/*
 * Two small bars that pair an item's picture with numbers. The first shows what the player owns
 * and what a use would leave, and changes the font of the second number on a shortage; its three
 * setters differ in where the owned amount comes from and meet in Show. The second writes one
 * number into the label of the chosen colour.
 */
#include "client/ui/icons/ItemBars.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/messages/Items.h"

namespace k7n {

REGISTER_COMPONENT(ItemPossesionUseBar, engine::Component, itemIcon, possesionText, nextPossesionText,
                   defaultImage)
REGISTER_COMPONENT(ItemNotEnoughBar, engine::Component, itemIcon, whiteText, redText, greedText, defaultImage)

namespace {

// Fonts of the text service.
constexpr int shortageFont = 11;
constexpr int enoughFont = 12;

// An id without a row gives an empty file name.
std::string PictureOf(const ITable& table, ItemId id)
{
    const MstItem* item = table.MstItemTable->TryFindByItemId(id);
    return item ? std::string(item->ItemFileName) : std::string();
}

} // namespace

void ItemPossesionUseBar::SetItem(ItemId itemId, std::int64_t usedItem)
{
    Show(userData->UserItemTable->FindById(itemId)->ItemCount, usedItem);
    picture.Show(itemIcon, PictureOf(*table, itemId), defaultImage);
}

void ItemPossesionUseBar::SetCrystals(std::int64_t usedCount)
{
    // The stated return type makes the sum below a 64-bit one, whatever the width of ItemCount.
    const auto countOf = [this](ItemId id) -> std::int64_t {
        return userData->UserItemTable->FindById(id)->ItemCount;
    };
    Show(countOf(ItemId::FreeCrystal) + countOf(ItemId::PaidCrystal), usedCount);
    // The free crystal's picture stands for both kinds.
    picture.Show(itemIcon, PictureOf(*table, ItemId::FreeCrystal), defaultImage);
}

void ItemPossesionUseBar::SetStamina(std::int64_t usedCount)
{
    Show(paramUtil->Stamina.Get(), usedCount);
}

void ItemPossesionUseBar::Show(std::int64_t owned, std::int64_t used)
{
    possesionText->SetText(Util::GroupDigits(owned));
    // The rest may go below zero: 3 owned and 5 used shows -2 in the shortage font, while 5 and 5
    // shows 0 and still counts as enough.
    nextPossesionText->SetText(Util::GroupDigits(owned - used));
    if (const TextFontData* font = textUtil->GetFontMaterial(owned < used ? shortageFont : enoughFont))
        nextPossesionText->SetStyle(font->FontMaterial);
}

void ItemNotEnoughBar::SetItem(ItemId itemId, std::int64_t itemCount, ItemNotEnoughColor color)
{
    picture.Show(itemIcon, PictureOf(*table, itemId), defaultImage);
    const auto text = [this, color]() -> engine::Label* {
        switch (color) {
        case ItemNotEnoughColor::White:
            return whiteText;
        case ItemNotEnoughColor::Red:
            return redText;
        case ItemNotEnoughColor::Greed:
            return greedText;
        }
        return nullptr;
    }();
    // A value outside the enum finds no label; the picture has changed by then, the numbers
    // haven't.
    if (!text)
        return;
    text->GetNode().SetActive(true);
    text->SetText(Util::GroupDigits(itemCount));
}

} // namespace k7n
