#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/TextUtil.h"
#include "schema/enums/Items.h"
#include "schema/enums/Shops.h"

#include <optional>
#include <vector>

namespace k7n {
class ITable;
class IUserData;
struct MstGachaButton;
} // namespace k7n

namespace k7n::Gacha {

/// What the question before a draw says: what is paid and what stays, or what is missing.
struct Confirmation
{
    struct Line
    {
        int textId = 0;
        std::vector<StringReplaceParam> values;
    };
    struct Count
    {
        ItemId item{};
        std::int64_t count = 0;
    };

    Line subTitle;
    Line note;                     ///< Empty without a text.
    std::optional<Count> used;     ///< Tickets, paid crystals, or another item.
    std::int64_t usedCrystals = 0; ///< Of both kinds together.
    std::vector<Count> owned; ///< What the player has when it isn't enough; the last one is what is missing.
    bool canDraw = true;
    bool leadsToShop = false;
    bool hasNotice = false; ///< The legal notice, whenever crystals are spent.
};

class ConfirmationMaker
{
public:
    Confirmation Make(const MstGachaButton& button) const;

private:
    Confirmation WithCrystals(const MstGachaButton& button) const;
    Confirmation WithPaidCrystals(const MstGachaButton& button) const;
    Confirmation WithItem(const MstGachaButton& button) const;
    Confirmation ForFree(const MstGachaButton& button) const;
    std::int64_t CountOf(ItemId item) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
};

} // namespace k7n::Gacha
