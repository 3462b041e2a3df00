/*
 * Works out whether any character has something the player hasn't taken or read yet, and which two
 * colours a character's details are drawn in. The first answer is computed afresh on each call by
 * setting the master tables against the user's own, so nothing here has to be reset when a bonus
 * is received.
 */
#include "game/cards/StaffDataUtil.h"

#include "client/user/UserData.h"
#include "client/user/UserStoryTable.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/messages/Player.h"
#include "schema/messages/Stories.h"

#include <algorithm>
#include <array>

namespace k7n {

using engine::Color;

// Stops at the first hit. Characters of the group Other, and those the user has no entry for,
// don't count.
bool StaffDataUtil::IsNewNiceBonus()
{
    for (const MstCharacter& master : table->MstCharacterTable->All()) {
        const auto character = userData->UserCharacterTable->FindById(master.CharacterId);
        if (master.CharacterGroupCode != CharacterGroupCode::Other && character &&
            (HasNewBonus(*character) || HasNewStory(master.CharacterId)))
            return true;
    }
    return false;
}

// A bonus is new when its count is reached and its number isn't among those received. With 50
// nices and number 1 received, a bonus number 2 at 50 counts, and a number 3 at 100 doesn't.
bool StaffDataUtil::HasNewBonus(const CharacterInfo& character) const
{
    const auto& received = character.ReceivedNiceBonusSequenceNos;
    return std::ranges::any_of(
        table->MstCharacterNiceBonusTable->All(), [&](const MstCharacterNiceBonus& bonus) {
            return bonus.CharacterId == character.CharacterId && bonus.KeyNiceCount <= character.NiceCount &&
                   std::ranges::find(received, bonus.NiceBonusSequenceNo) == received.end();
        });
}

// Looks at chapter 1 alone: an unread later chapter isn't reported.
bool StaffDataUtil::HasNewStory(CharacterId id) const
{
    return std::ranges::any_of(userData->UserStoryTable->GetAllCharacterStoryData(), [id](const auto& story) {
        return story->CharacterId == id && story->CharacterStoryChapterNo == CharacterStoryChapterNo{1} &&
               !story->HasRead;
    });
}

std::pair<Color, Color> StaffDataUtil::GetPersonalInformationColorByCharacterId(CharacterId id)
{
    struct Pair
    {
        std::uint32_t label;
        std::uint32_t content;
    };
    // The place is the character's id less one, so the order of the pairs must not change.
    constexpr std::array<Pair, 21> cast{{{0xE23939, 0xF36060}, {0x98CC63, 0xC7EA81}, {0xFFC02D, 0xEFC769},
                                         {0xFB38A2, 0xF788C4}, {0xB462FB, 0xCB8DFF}, {0xFE8A23, 0xEAAA72},
                                         {0x6EA0FB, 0x94B6F1}, {0x8BCCD6, 0xC9F3F9}, {0xE9DC69, 0xEFE698},
                                         {0xABA9DB, 0xD1CFFC}, {0x557CEA, 0x84A0EF}, {0xEE52E5, 0xFCA0F7},
                                         {0xF56439, 0xF68765}, {0x51B251, 0x9AEB9A}, {0xE75B89, 0xF688AC},
                                         {0xF09C65, 0xF8B385}, {0x9867EC, 0xCAAFF8}, {0x61C892, 0xA4F3CA},
                                         {0x13BFFC, 0x9BE2FB}, {0x7A94E0, 0xBBCBFA}, {0xE688FB, 0xECAFF9}}};
    // Unsigned on purpose of the check below: id 0 wraps to the largest number and, like id 22
    // with its place 21, falls back to the first pair. Id 3 takes place 2.
    const auto place = static_cast<std::uint32_t>(id) - 1;
    const Pair& colors = cast[place < cast.size() ? place : 0];
    return {Color::FromRgb(colors.label), Color::FromRgb(colors.content)};
}

} // namespace k7n
