#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/LatePicture.h"
#include "engine/text/Label.h"
#include "schema/enums/Items.h"

namespace k7n {

class IParamUtil;
class ITable;
class ITextUtil;
class IUserData;

/// What the player has of an item or of stamina, and what a use leaves of it. The second number warns when it
/// isn't enough.
class ItemPossesionUseBar : public engine::Component
{
    COMPONENT(ItemPossesionUseBar)

public:
    void SetItem(ItemId itemId, std::int64_t usedItem);
    /// Free and paid crystals together.
    void SetCrystals(std::int64_t usedCount);
    /// Leaves the icon as it is laid out.
    void SetStamina(std::int64_t usedCount);

private:
    void Show(std::int64_t owned, std::int64_t used);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IParamUtil> paramUtil;
    Inject<ITextUtil> textUtil;
    Ref<engine::Image> itemIcon;
    Ref<engine::Label> possesionText;
    Ref<engine::Label> nextPossesionText;
    Own<engine::Sprite> defaultImage;
    LatePicture picture;
};

enum class ItemNotEnoughColor : std::int32_t
{
    White = 1,
    Red = 2,
    Greed = 3 ///< Green.
};

/// An item with one number in one of three colours. The other numbers stay as they are.
class ItemNotEnoughBar : public engine::Component
{
    COMPONENT(ItemNotEnoughBar)

public:
    void SetItem(ItemId itemId, std::int64_t itemCount, ItemNotEnoughColor color);

private:
    Inject<ITable> table;
    Ref<engine::Image> itemIcon;
    Ref<engine::Label> whiteText;
    Ref<engine::Label> redText;
    Ref<engine::Label> greedText;
    Own<engine::Sprite> defaultImage;
    LatePicture picture;
};

} // namespace k7n
