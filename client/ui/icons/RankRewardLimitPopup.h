/*
 * Declares a pop-up that shows an item's icon with the count of rank rewards and their limit;
 * OpenPopUp fills and opens it.
 */
#pragma once

#include "client/frame/TextUtil.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "schema/enums/Items.h"

namespace k7n {
class ITable;
class IUserData;

/// How many rank rewards the player has had this week.
class RankRewardLimitPopup : public PopUpBase
{
    COMPONENT(RankRewardLimitPopup)

public:
    Task<> OpenPopUp(ItemId costItemId);
    // Leave is a task, but this override returns nothing, so the task is let go without being
    // awaited.
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Inject<ITextUtil> textUtil;
    Inject<ITable> table;
    Inject<IUserData> userData;
    Ref<engine::Label> desc;
    Ref<engine::Label> value;
    Ref<engine::Image> rankRewardIcon;
    Own<engine::Sprite> defaultIcon;
    Ref<MainButton> closeButton;
    LatePicture picture;
};

} // namespace k7n
