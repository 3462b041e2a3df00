#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Shops.h"

#include <string>
#include <vector>

namespace k7n {
class ITable;
struct MstCharacterCard;
} // namespace k7n

namespace k7n::Gacha {

/// All cards that a gacha can give, as a part of a page layout: a table for each character, two side by side.
class GachaCardList
{
public:
    std::string Write(GachaLotteryGroupId lottery) const;

private:
    std::vector<const MstCharacterCard*> CardsOf(GachaLotteryGroupId lottery) const;
    Inject<ITable> table;
};

} // namespace k7n::Gacha
