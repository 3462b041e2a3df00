/*
 * Shows a card's small picture in a frame chosen by its rarity from the master data. It takes no
 * taps of its own accord: asking for the button is what turns touch on.
 */
#include "client/ui/illust/CardThumbnail.h"

#include "client/frame/AssetNames.h"
#include "client/ui/GradientImages.h"
#include "client/ui/MainButton.h"
#include "engine/ui/TouchArea.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

namespace k7n {

REGISTER_COMPONENT(CardThumbnail, engine::Component, cardThumbnailImage, rarityImage, mainButton,
                   defaultSprite)

namespace {

GradientType FrameOf(CardRarityCode rarity)
{
    switch (rarity) {
    case CardRarityCode::R:
        return GradientType::Rare_R;
    case CardRarityCode::SR:
        return GradientType::Rare_SR;
    case CardRarityCode::SSR:
        return GradientType::Rare_SSR;
    // Other rarities have no coloured frame.
    default:
        return GradientType::None;
    }
}

} // namespace

void CardThumbnail::SetInfo(CharacterCardId id)
{
    // Looked up before anything changes, so an unknown card leaves the earlier frame and picture
    // as they were.
    const MstCharacterCard& card = table->MstCharacterCardTable->FindByCharacterCardId(id);
    rarityImage->gradientType = FrameOf(card.CardRarityCode);
    rarityImage->ForceValidate();
    picture.Show(cardThumbnailImage, Util::GetCardThumbnailFileName(id), defaultSprite);
}

k7n::MainButton& CardThumbnail::MainButton()
{
    // The touch area is optional and sits on this same node.
    if (auto* area = Get<engine::TouchArea>())
        area->SetEnabled(true);
    mainButton->SetEnabled(true);
    return *mainButton;
}

} // namespace k7n
