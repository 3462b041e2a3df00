/*
 * Joins rarity and name, wrapping only the last rarity letter in the spacing tag, so the gap falls
 * before the name.
 */
#include "client/ui/icons/CardTitle.h"

#include "client/frame/AssetNames.h"

namespace k7n {

std::string CardTitle(CardRarityCode rarity, const std::string& name)
{
    std::string letters(Util::GetRarityString(static_cast<int>(rarity)));
    // Taking the last letter of an empty string is undefined, so the name goes out alone.
    if (letters.empty())
        return name;
    const char last = letters.back();
    letters.pop_back();
    return letters + "<cspace=0.35em>" + last + "</cspace>" + name;
}

} // namespace k7n
