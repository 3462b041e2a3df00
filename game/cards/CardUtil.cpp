/*
 * Looks up what the master data and the player's data say about cards: names, where their pictures
 * go, and which cards the player has. The first group of methods is shared by the rest of the
 * class: Rules for calculations, Owned for a card that must be there, IsKnown as a check before
 * lookups. Most questions about an unknown card end in an empty or neutral answer, often with a
 * warning in the log, while Owned throws.
 */
#include "game/cards/CardUtil.h"

#include "client/frame/ErrorPopUps.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilText.h"
#include "client/master/MusicTables.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "engine/draw/Renderer.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Music.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace k7n {

using engine::Vec2;

// What all groups use

CardRules CardUtil::Rules() const
{
    return CardRules(*table);
}

const CharacterCardInfo& CardUtil::Owned(CharacterCardId id) const
{
    // The returned reference points into the player's data, so it shouldn't be kept across a
    // change of that data.
    const auto card = userData->UserCharacterCardTable->FindById(id);
    if (!card)
        throw std::out_of_range("the player doesn't have the card " + EnumText(id));
    // The player's data hold it, too.
    return *card;
}

std::uint32_t CardUtil::CountOf(ItemId id) const
{
    return userData->UserItemTable->FindById(id)->ItemCount;
}

bool CardUtil::IsKnown(CharacterCardId id) const
{
    return table->MstCharacterCardTable->TryFindByCharacterCardId(id);
}

void CardUtil::ReportMissingTable(CharacterCardId id) const
{
    // The id is shown as a plain number, put in place of {0} in the message. The error is wrapped
    // without being thrown, and nobody waits for the pop-up: the method returns while it may still
    // be open.
    const std::string number = std::to_string(static_cast<std::uint32_t>(id));
    errorPopUps
        ->ShowError(std::make_exception_ptr(std::runtime_error(Util::ReplaceAll(
            "テーブル未登録：カードID「{0}」が登録されていないテーブルがあります。", "{0}", number))))
        .Forget();
}

// Names

CardName CardUtil::GetCardName(CharacterCardId id)
{
    // A missing card leaves character null, too, so one check covers both lookups. All fields of
    // the result are then empty.
    const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    const auto* character =
        card ? table->MstCharacterTable->TryFindByCharacterId(card->CharacterId) : nullptr;
    if (!character)
        return {};
    return {character->CharacterNameJpn, card->CharacterCardName, character->CharacterNameHiragana,
            character->CharacterNameKatakana};
}

std::string CardUtil::GetCardFullName(CharacterCardId id)
{
    // Without this check, an unknown card would come out as " []" rather than as an empty string.
    if (!IsKnown(id))
        return {};
    const CardName name = GetCardName(id);
    return name.character + " [" + name.card + "]";
}

std::string CardUtil::GetCardTitleName(CharacterCardId id)
{
    const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    // The rarity's name stands right before the full name, with no space between them.
    return card ? std::string(EnumName(card->CardRarityCode)) + GetCardFullName(id) : std::string();
}

// Pictures

namespace {

using Placement = std::pair<Vec2, float>;

// Serves every table that has the position and scale columns for both tablets and smartphones;
// tableName is only used in the warning.
template <class Row>
Placement PlacementOf(const Row* row, std::string_view tableName)
{
    // A missing row gives no offset and a scale of 1, so the picture still appears.
    if (!row) {
        engine::LogWarning("a card has no place in " + std::string(tableName));
        return {{}, 1.0F};
    }
    // The shape is asked for at each call, so the answer follows the current screen size.
    const bool isLarge = Util::ShapeOf(engine::Renderer::Get().ScreenSize()) == Util::DisplayShape::Large;
    const auto of = [](double x, double y, double scale) {
        return Placement{{static_cast<float>(x), static_cast<float>(y)}, static_cast<float>(scale)};
    };
    return isLarge ? of(row->XPositionTablet, row->YPositionTablet, row->CardScaleTablet)
                   : of(row->XPositionSmartPhone, row->YPositionSmartPhone, row->CardScaleSmartPhone);
}

} // namespace

Placement CardUtil::GetIllustPositionAndScale(std::uint32_t id, CardIllustType type)
{
    // The id is a card's for all types but Jukebox, where the same number is taken for a music id
    // and cardId goes unused.
    const auto cardId = static_cast<CharacterCardId>(id);
    switch (type) {
    case CardIllustType::FullScreen:
        return {{}, 1.0F};
    case CardIllustType::Home:
        return PlacementOf(table->MstCharacterCardPositionHomeTable->TryFindByCharacterCardId(cardId),
                           "MstCharacterCardPositionHome");
    case CardIllustType::CardDetails:
        return PlacementOf(table->MstCharacterCardPositionDetailTable->TryFindByCharacterCardId(cardId),
                           "MstCharacterCardPositionDetail");
    case CardIllustType::Profile:
        return PlacementOf(table->MstCharacterCardPositionProfileTable->TryFindByCharacterCardId(cardId),
                           "MstCharacterCardPositionProfile");
    case CardIllustType::Jukebox:
        // Music that shows no card is none of a developer's business.
        if (const auto* place =
                table->MstMusicPositionJukeboxTable->TryFindByMusicId(static_cast<MusicId>(id)))
            return PlacementOf(place, "MstMusicPositionJukebox");
        return {{}, 1.0F};
    // Leaves the switch for the card's own position below; so does a value that has no case.
    case CardIllustType::Default:
        break;
    }
    // Only the position is taken from this row, and the scale stays at 1. An unknown card gets the
    // neutral place and a warning.
    if (const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(cardId))
        return {{static_cast<float>(card->XPosition), static_cast<float>(card->YPosition)}, 1.0F};
    engine::LogWarning("there is no place for the picture of the unknown card " + EnumText(cardId));
    return {{}, 1.0F};
}

Vec2 CardUtil::CalcCardIllustAnimationPos(Vec2 centerPos, float scale, Vec2 resolutions, Vec2 targetPos,
                                          bool shouldAdjust)
{
    // Without adjusting, the target comes back as it is, not even scaled.
    if (!shouldAdjust)
        return targetPos;
    const auto limit = [scale](float target, float center, float screen) {
        // The farthest the picture may move before its edge enters the screen: half its scaled
        // size less half the screen. With a center of 1000, a scale of 1.5 and a screen of 1920,
        // that is 1500 - 960 = 540. A target of 300 becomes 450 and stays, while 400 becomes 600
        // and is held at 540, and -400 at -540.
        const float most = center * scale - screen * 0.5F;
        const float position = target * scale;
        return std::abs(position) > most ? (target > 0 ? most : -most) : position;
    };
    // Each axis is held by itself, so a target too far to the side keeps its height.
    return {limit(targetPos.x, centerPos.x, resolutions.x), limit(targetPos.y, centerPos.y, resolutions.y)};
}

Vec2 CardUtil::GetCardIllustAnimationNotSetPos(CardIllustType type)
{
    return type == CardIllustType::Profile ? Vec2{-410, 0} : Vec2{};
}

// The player's cards

ICardUtil::CardInfos CardUtil::GetOnlyReleaseDateCharacterCardInfos()
{
    // Taken once before the loop, so all cards are measured against the same moment. It is the
    // server's time, which doesn't depend on the clock of the device.
    const DateTime now = TimeManager::GetActualServerTime();
    CardInfos released;
    for (const auto& card : userData->UserCharacterCardTable->GetAllData()) {
        const auto* master = table->MstCharacterCardTable->TryFindByCharacterCardId(card->CharacterCardId);
        // An older file may not know the newest cards yet.
        if (!master)
            engine::LogWarning("the player's card " + EnumText(card->CharacterCardId) + " is unknown");
        else if (master->ReleaseDateTime < now)
            released.push_back(card);
    }
    return released;
}

std::vector<CharacterCardId> CardUtil::GetCharacterCardIdListByCharacterId(CharacterId characterId)
{
    std::vector<CharacterCardId> ids;
    for (const auto& card : userData->UserCharacterCardTable->GetAllData()) {
        const auto* master = table->MstCharacterCardTable->TryFindByCharacterCardId(card->CharacterCardId);
        // Cards that the master data don't know are passed over without a warning here, as their
        // character can't be told. The ids keep the order of the player's table.
        if (master && master->CharacterId == characterId)
            ids.push_back(card->CharacterCardId);
    }
    return ids;
}

CharacterGroupCode CardUtil::GetCardCharacterGroupCode(CharacterCardId id)
{
    // Goes from card to character to group with plain lookups, so it is meant for cards in the
    // master data; there is no empty answer as in GetCardName.
    const CharacterId character = table->MstCharacterCardTable->FindByCharacterCardId(id).CharacterId;
    return table->MstCharacterTable->FindByCharacterId(character).CharacterGroupCode;
}

} // namespace k7n
