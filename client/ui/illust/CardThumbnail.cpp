#include "client/ui/illust/CardThumbnail.h"

#include "client/frame/AssetNames.h"
#include "client/frame/services/Cards.h"
#include "client/ui/GradientImages.h"
#include "client/ui/MainButton.h"
#include "engine/text/Label.h"
#include "engine/ui/TouchArea.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

namespace k7n {

REGISTER_COMPONENT(CardThumbnail, engine::Component, cardThumbnailImage, rarityImage, mainButton,
                   defaultSprite)
REGISTER_COMPONENT(CardGetAnimationController, PopUpBase, cardThumbnail, cardNameText)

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
    default:
        return GradientType::None;
    }
}

} // namespace

void CardThumbnail::SetInfo(CharacterCardId id)
{
    const MstCharacterCard& card = table->MstCharacterCardTable->FindByCharacterCardId(id);
    rarityImage->gradientType = FrameOf(card.CardRarityCode);
    rarityImage->ForceValidate();
    picture.Show(cardThumbnailImage, Util::GetCardThumbnailFileName(id), defaultSprite);
}

k7n::MainButton& CardThumbnail::MainButton()
{
    if (auto* area = Get<engine::TouchArea>())
        area->SetEnabled(true);
    mainButton->SetEnabled(true);
    return *mainButton;
}

void CardGetAnimationController::SetUp(CharacterCardId id, Delegate<void()> closeAction)
{
    CloseAction = std::move(closeAction);
    cardThumbnail->SetInfo(id);
    if (cardNameText)
        cardNameText->SetText(cardUtil->GetCardFullName(id));
    GetNode().SetActive(true);
    OpenWindow().Forget();
}

void CardGetAnimationController::CurtainCallBack()
{
    if (IsLeaving())
        return;
    CloseAction();
    Leave().Forget();
}

} // namespace k7n
