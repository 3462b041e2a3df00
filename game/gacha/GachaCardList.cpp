/*
 * Turns a lottery group into layout text that lists its cards by character. The path leads from
 * the group to its lotteries, from their return groups to the cards, and then through sorting and
 * escaping into tables set in pairs. A group without known cards gives an empty text.
 */
#include "game/gacha/GachaCardList.h"

#include "client/frame/AssetNames.h"
#include "client/frame/UtilText.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Gacha.h"

#include <algorithm>
#include <map>
#include <set>
#include <tuple>

namespace k7n::Gacha {

namespace {

// Blocks end with ##. A row is opened by Horizontal and closed by the EndHorizontal in LastTable,
// so each opening needs one LastTable after it.
constexpr std::string_view Horizontal = "\n- Name: Horizontal\n  Space: -415\n##";
constexpr std::string_view Table = "\n- Name: Table\n  Table: {0}\n  OverrideSize: 110,42 | 406,42\n##";
constexpr std::string_view LastTable =
    "\n- Name: Table\n  Table: {0}\n  OverrideSize: 110,42 | 406,42\n- Name: EndHorizontal\n##";

/// What parts cells and blocks of a layout must not stand in a name.
std::string Cell(std::string_view name)
{
    // Wide forms look alike but don't split anything: "A,B" becomes "A，B". A single # is left
    // alone.
    std::string cell(name);
    for (const auto& [piece, harmless] :
         {std::pair{",", "，"}, std::pair{"|", "｜"}, std::pair{"##", "＃＃"}, std::pair{"\n", " "}})
        cell = Util::ReplaceAll(std::move(cell), piece, harmless);
    return cell;
}

} // namespace

std::vector<const MstCharacterCard*> GachaCardList::CardsOf(GachaLotteryGroupId lottery) const
{
    std::set<CharacterCardId> seen;
    std::vector<const MstCharacterCard*> cards;
    for (const MstGachaLottery& set : table->MstGachaLotteryTable->FindByGachaLotteryGroupId(lottery)) {
        for (const MstGachaReturn& row :
             table->MstGachaReturnTable->FindByGachaReturnGroupId(set.GachaReturnGroupId)) {
            const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(row.CharacterCardId);
            // The same card may come from several lotteries or return groups; the first one
            // counts. Rows whose card has no master entry are passed over.
            if (card && seen.insert(row.CharacterCardId).second)
                cards.push_back(card);
        }
    }
    return cards;
}

std::string GachaCardList::Write(GachaLotteryGroupId lottery) const
{
    // The map puts characters in order of their id, whatever the order of the lotteries.
    std::map<CharacterId, std::vector<const MstCharacterCard*>> characters;
    for (const MstCharacterCard* card : CardsOf(lottery))
        characters[card->CharacterId].push_back(card);
    std::string text;
    std::size_t number = 0;
    for (auto& [id, cards] : characters) {
        // The minus puts the highest rarity first; equal rarities follow the card id.
        std::ranges::sort(cards, {}, [](const MstCharacterCard* card) {
            return std::tuple(-static_cast<int>(card->CardRarityCode), card->CharacterCardId);
        });
        const MstCharacter* character = table->MstCharacterTable->TryFindByCharacterId(id);
        // The name heads the table with an empty second cell, and its comma already starts the
        // next row. That is why the first card adds none: "Name | ,rarity | card,rarity | card".
        std::string cells =
            Cell(character ? std::string(character->CharacterNameJpn) : std::string()) + " | ,";
        for (const MstCharacterCard* card : cards) {
            if (card != cards.front())
                cells += ",";
            cells += std::string(Util::GetRarityString(static_cast<int>(card->CardRarityCode))) + " | " +
                     Cell(card->CharacterCardName);
        }
        // The count goes up between the two checks, so isLeft sees the index and isLast the number
        // done. Of three characters, the first opens a row, the second closes it, and the third
        // opens a row and closes it alone.
        const bool isLeft = number++ % 2 == 0;
        const bool isLast = number == characters.size();
        if (isLeft)
            text += Horizontal;
        text += Util::ReplaceAll(std::string(isLeft && !isLast ? Table : LastTable), "{0}", cells);
    }
    return text;
}

} // namespace k7n::Gacha
