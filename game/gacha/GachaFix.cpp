/*
 * Fills the full-picture display of one drawn card from its data: picture, rarity, attribute,
 * names and the markers of its place in the draw. Codes without a matching font, sprite or sound
 * leave that part out.
 */
#include "game/gacha/GachaFix.h"

#include "client/frame/AssetNames.h"
#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/media/AudioManager.h"
#include "engine/draw/Image.h"

#include <array>

namespace k7n::Gacha {

REGISTER_COMPONENT(GachaFix, engine::Component, cardIllust, defaultIllust, newMark, rarity, grd, glitter,
                   attributeIcon, attributeBase, attributeSprites, characterName, characterCardName, icon,
                   indexIcon)

void GachaFix::Init(const GachaResultData& data, int count, int index)
{
    picture.Show(cardIllust, data.picture, defaultIllust);
    newMark->SetActive(data.isNew);
    const auto number = static_cast<std::size_t>(data.cardRarityCode);
    grd->SetActive(data.cardRarityCode == CardRarityCode::SSR);
    glitter->SetActive(data.cardRarityCode == CardRarityCode::SR);
    // A card without a picture gets an empty rarity text, though its code still picks the font and
    // the sound.
    const bool isKnown = !data.picture.empty();
    rarity->SetText(isKnown ? Util::GetRarityString(static_cast<int>(number)) : std::string_view());
    // Code 1 takes font 71 and code 3 takes font 73.
    constexpr int firstFont = 71; // Of the rarities, in the text service.
    if (const auto* font = textUtil->GetFontMaterial(firstFont - 1 + static_cast<int>(number)))
        rarity->SetStyle(font->FontMaterial);

    // Codes count from 1 and sprites from 0. Code 0 becomes -1 and, unsigned, a huge number, so
    // the bounds checks below hide the base.
    const auto attribute = static_cast<std::size_t>(static_cast<int>(data.cardAttributeCode) - 1);
    constexpr std::array colors{ColorUtil::AttributeSun, ColorUtil::AttributeMoon, ColorUtil::AttributeStar};
    attributeBase->GetNode().SetActive(attribute < attributeSprites.size());
    if (attribute < std::min(attributeSprites.size(), colors.size())) {
        attributeIcon->SetSprite(attributeSprites[attribute]);
        attributeBase->SetColor(colors[attribute]);
    }
    characterName->SetText(data.characterName);
    characterCardName->SetText(data.characterCardName);
    // A single card gets no markers; a draw of three shows the first three.
    for (std::size_t i = 0; i < icon.size(); ++i)
        icon[i]->SetActive(count > 1 && static_cast<int>(i) < count);
    // The index counts from 0, so index 2 lights three markers.
    for (std::size_t i = 0; i < indexIcon.size(); ++i)
        indexIcon[i]->SetActive(static_cast<int>(i) <= index);

    constexpr std::array sounds{"gacha_card_r", "gacha_card_sr", "gacha_card_ssr"};
    if (auto* audio = AudioManager::Instance; audio && number >= 1 && number <= sounds.size())
        audio->PlaySE("local_se", sounds[number - 1]);
}

} // namespace k7n::Gacha
