/*
 * Fills both labels and the icon of the weekly limit pop-up, then opens it. The count comes from
 * the user's data, the limit from the constants and the picture from the item's record.
 */
#include "client/ui/icons/RankRewardLimitPopup.h"

#include "client/master/ConstantTable.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/master/System.h"
#include "schema/messages/Player.h"

#include <array>

namespace k7n {

REGISTER_COMPONENT(RankRewardLimitPopup, PopUpBase, desc, value, rankRewardIcon, defaultIcon, closeButton)

Task<> RankRewardLimitPopup::OpenPopUp(ItemId costItemId)
{
    const std::uint32_t limit = GetConstant(*table).RankRewardLimit;
    // Without RankRewardInfo the player counts as having had none.
    const std::uint32_t count = userData->RankRewardInfo ? userData->RankRewardInfo->GetCount : 0;
    const MstItem* item = table->MstItemTable->TryFindByItemId(costItemId);
    picture.Show(rankRewardIcon, item ? std::string(item->ItemFileName) : std::string(), defaultIcon);
    const std::string number = std::to_string(count);
    // A count that has reached the limit is coloured: with a limit of 5, 5 gets the colour tag and
    // 4 stays plain. Both labels draw on these parameters.
    const std::array texts{
        StringReplaceParam{"{value}", count >= limit ? "<color=#33ffcc>" + number + "</color>" : number},
        StringReplaceParam{"{max}", std::to_string(limit)}};
    textUtil->SetLabelText(desc, 100099, texts);
    textUtil->SetLabelText(value, 100101, texts);
    closeButton->OnClick.Set(Bind(this, &RankRewardLimitPopup::CurtainCallBack));
    PlaySE(CommonSE::Open);
    co_await OpenWindow();
}

} // namespace k7n
