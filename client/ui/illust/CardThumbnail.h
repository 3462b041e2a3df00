#pragma once

#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "schema/enums/Cards.h"

namespace engine {
class Label;
}

namespace k7n {

class ICardUtil;
class ITable;
class MainButton;
class SimpleGradientImage;

/// A card's picture in the frame of its rarity.
class CardThumbnail : public engine::Component
{
    COMPONENT(CardThumbnail)

public:
    /// A late picture of an earlier card never shows. An unknown card throws.
    void SetInfo(CharacterCardId id);
    /// For who gives it a tap: the thumbnail can be touched from then on.
    k7n::MainButton& MainButton();

private:
    Inject<ITable> table;
    Ref<engine::Image> cardThumbnailImage;
    Ref<SimpleGradientImage> rarityImage;
    engine::Optional<k7n::MainButton> mainButton;
    Own<engine::Sprite> defaultSprite;
    LatePicture picture;
};

/// Tells of a card that the player has just got.
class CardGetAnimationController : public PopUpBase
{
    COMPONENT(CardGetAnimationController)

public:
    void SetUp(CharacterCardId id, Delegate<void()> closeAction);
    void CurtainCallBack() override;

private:
    Inject<ICardUtil> cardUtil;
    Ref<CardThumbnail> cardThumbnail;
    engine::Optional<engine::Label> cardNameText;
    Delegate<void()> CloseAction;
};

} // namespace k7n
