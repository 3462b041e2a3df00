/*
 * Presents a card as a large picture with its rarity, attribute and names. GachaResultData::Of
 * gathers what the tables know, and Init sets the labels and marks at once and plays a sound.
 * Meanwhile ShowIllust keeps the picture transparent until it is loaded and then fades it in.
 */
#include "client/ui/illust/GachaFix.h"

#include "client/frame/AssetNames.h"
#include "client/frame/CardData.h"
#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/services/Cards.h"
#include "client/media/AudioManager.h"
#include "client/media/MovieManager.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"

#include <array>

namespace k7n::Gacha {

REGISTER_COMPONENT(GachaFix, engine::Component, cardIllust, newMark, rarity, grd, glitter, attributeIcon,
                   attributeBase, attributeSprites, characterName, characterCardName, markers, icon,
                   indexIcon)

GachaResultData GachaResultData::Of(const ITable& table, CharacterCardId id, bool isNew)
{
    GachaResultData data{.characterCardId = id, .isNew = isNew};
    const auto* card = table.MstCharacterCardTable->TryFindByCharacterCardId(id);
    // An unknown card keeps the defaults: rarity R, no attribute and empty names. `isKnown` tells
    // it from a real R card.
    if (!card)
        return data;
    data.isKnown = true;
    data.characterId = card->CharacterId;
    data.cardRarityCode = card->CardRarityCode;
    data.cardAttributeCode = card->CardAttributeCode;
    data.characterCardName = card->CharacterCardName;
    if (const auto* character = table.MstCharacterTable->TryFindByCharacterId(card->CharacterId))
        data.characterName = character->CharacterNameJpn;
    return data;
}

/// Until the picture is there, the last card's must not be seen with the new names.
Task<> GachaFix::ShowIllust(const GachaResultData& data)
{
    const Ref<engine::CanvasGroup> group = cardIllust->GetNode().GetOrAdd<engine::CanvasGroup>();
    // A fade still running from the last card would raise the alpha again after it is set to 0.
    engine::Tweens::Kill(group);
    group->SetAlpha(0);
    // The frame stays transparent for an unknown card, and a movie of the last card stops.
    if (!data.isKnown)
        co_return cardIllust->SetPlayAnimation(false, false);
    const bool hasLiveClip = MovieSearcher::HasMovie(Util::GetCardLiveclipFileName(data.characterCardId));
    // Must come before the card, since a movie starts only once the illustration is playable.
    cardIllust->Init(true, true);
    cardIllust->SetCharacterCard(GachaCardData(data.characterCardId), CardIllustType::Home,
                                 hasLiveClip && data.cardRarityCode == CardRarityCode::SSR);
    // `data` is a reference and may be gone after this wait, so nothing below may read it.
    co_await cardIllust->WaitLoadIllust();
    engine::Tweens::Fade(group.Get(), 1, 0.1F);
}

void GachaFix::Init(const GachaResultData& data, int count, int index)
{
    ShowIllust(data).Forget();
    newMark->SetActive(data.isNew);
    const auto number = static_cast<std::size_t>(data.cardRarityCode);
    grd->SetActive(data.cardRarityCode == CardRarityCode::SSR);
    glitter->SetActive(data.cardRarityCode == CardRarityCode::SR);
    rarity->SetText(data.isKnown ? Util::GetRarityString(static_cast<int>(number)) : std::string_view());
    constexpr int firstFont = 71; // Of the rarities, in the text service.
    // Rarity 1 takes font 71 and rarity 3 takes font 73.
    if (const auto* font = textUtil->GetFontMaterial(firstFont - 1 + static_cast<int>(number)))
        rarity->SetStyle(font->FontMaterial);

    // Attributes count from 1 and sprites from 0. Attribute 0 becomes -1, which wraps to a huge
    // index, fails the size check and hides the base.
    const auto attribute = static_cast<std::size_t>(static_cast<int>(data.cardAttributeCode) - 1);
    attributeBase->GetNode().SetActive(attribute < attributeSprites.size());
    if (attribute < attributeSprites.size()) {
        attributeIcon->SetSprite(attributeSprites[attribute]);
        attributeBase->SetColor(ColorUtil::GetAttributeColor(data.cardAttributeCode));
    }
    characterName->SetText(data.characterName);
    characterCardName->SetText(data.characterCardName);
    markers->SetActive(count > 1);
    // For the second of three cards, `count` is 3 and `index` is 1: markers 0 to 2 show, and 0 and
    // 1 are lit.
    for (std::size_t i = 0; i < icon.size(); ++i)
        icon[i]->SetActive(static_cast<int>(i) < count);
    for (std::size_t i = 0; i < indexIcon.size(); ++i)
        indexIcon[i]->SetActive(static_cast<int>(i) <= index);

    constexpr std::array sounds{"gacha_card_r", "gacha_card_sr", "gacha_card_ssr"};
    // Rarity 1 plays the first sound; a number outside 1 to 3 plays none.
    if (number >= 1 && number <= sounds.size())
        audio->PlaySE("local_se", sounds[number - 1]);
}

} // namespace k7n::Gacha
