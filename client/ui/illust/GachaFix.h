#pragma once

#include "client/ui/illust/CardIllustAnimation.h"
#include "engine/text/Label.h"

#include <string>
#include <vector>

namespace k7n {
class AudioManager;
class ITextUtil;
} // namespace k7n

namespace k7n::Gacha {

/// A new card as it is presented. What the master data doesn't know has no names, no picture and no movies.
struct GachaResultData
{
    CharacterCardId characterCardId{};
    CharacterId characterId{};
    CardRarityCode cardRarityCode = CardRarityCode::R;
    CardAttributeCode cardAttributeCode{};
    bool isNew = false;
    bool isKnown = false;
    std::string characterName;
    std::string characterCardName;

    static GachaResultData Of(const ITable& table, CharacterCardId card, bool isNew);
};

/// A new card in its full picture, which moves for the rarest, with its name: `<newCard name="NewCard"/>`.
class GachaFix : public engine::Component
{
    COMPONENT(GachaFix)

public:
    /// The place among the cards of a draw is shown when there are several.
    void Init(const GachaResultData& data, int count = 1, int index = 0);

private:
    Task<> ShowIllust(const GachaResultData& data);

    Inject<ITextUtil> textUtil;
    Inject<AudioManager> audio;
    Ref<CardIllustAnimation> cardIllust;
    Ref<engine::Node> newMark;
    Ref<engine::Label> rarity;
    Ref<engine::Node> grd;     ///< What shines around an SSR.
    Ref<engine::Node> glitter; ///< The same for an SR.
    Ref<engine::Image> attributeIcon;
    Ref<engine::Graphic> attributeBase;
    std::vector<Own<engine::Sprite>> attributeSprites; ///< Of the sun, moon and star.
    Ref<engine::Label> characterName;
    Ref<engine::Label> characterCardName;
    Ref<engine::Node> markers;
    std::vector<Ref<engine::Node>> icon; ///< A marker for each card of the draw, and the lit ones.
    std::vector<Ref<engine::Node>> indexIcon;
};

} // namespace k7n::Gacha
