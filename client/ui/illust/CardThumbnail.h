#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/LatePicture.h"
#include "schema/enums/Cards.h"

namespace k7n {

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

} // namespace k7n
