#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/icons/LatePicture.h"
#include "engine/text/Label.h"
#include "schema/enums/Cards.h"

#include <string>
#include <vector>

namespace k7n {
class ITable;
class ITextUtil;
} // namespace k7n

namespace k7n::Gacha {

/// A drawn card as the presentation sees it. What the master data doesn't know has no names and no movies.
struct GachaResultData
{
    CharacterCardId characterCardId{};
    CardRarityCode cardRarityCode = CardRarityCode::R;
    CardAttributeCode cardAttributeCode{};
    bool isNew = false;
    std::string characterName;
    std::string characterCardName;
    std::string picture;
};

/// A new card in its full picture, with its name and how many there are.
class GachaFix : public engine::Component
{
    COMPONENT(GachaFix)

public:
    /// The place among the cards of a draw is shown when there are several.
    void Init(const GachaResultData& data, int count, int index);

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Image> cardIllust;
    Own<engine::Sprite> defaultIllust;
    Ref<engine::Node> newMark;
    Ref<engine::Label> rarity;
    Ref<engine::Node> grd; ///< What shines around an SSR.
    Ref<engine::Node> glitter; ///< The same for an SR.
    Ref<engine::Image> attributeIcon;
    Ref<engine::Graphic> attributeBase;
    std::vector<Own<engine::Sprite>> attributeSprites; ///< Of the sun, moon and star.
    Ref<engine::Label> characterName;
    Ref<engine::Label> characterCardName;
    std::vector<Ref<engine::Node>> icon; ///< A marker for each card of the draw, and the lit ones.
    std::vector<Ref<engine::Node>> indexIcon;
    LatePicture picture;
};

} // namespace k7n::Gacha
