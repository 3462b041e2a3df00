/*
 * Fills the cells of the costume list and wires their taps. A cell passes its entry to the first
 * callback when the costume is tapped, and to the second when the mask over a locked one is.
 * ShowCostume, which the cells share with the confirm window, turns an entry into the icon's data.
 */
#include "game/encyclopedia/CostumeList.h"

#include "client/ui/MainButton.h"
#include "client/ui/icons/GoodsContent.h"

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataCostumeContent, LoopContentBase<Costume>, costumeContent, costumeButton,
                   maskButton)
REGISTER_COMPONENT(StaffDataCostumeContentLoop, ContentLoopVertical<Costume>)

void ShowCostume(CostumeContent& icon, const StaffDataCostumeInfo& costume)
{
    Own<CostumeData> data;
    // Large and small costumes have separate id types, so the type must be checked before the
    // cast.
    if (costume.costumeType == CostumeType::Mini)
        data = engine::New<CostumeMiniData>(static_cast<CostumeMiniId>(costume.id));
    else
        data = engine::New<CostumeModelData>(static_cast<CostumeModelId>(costume.id));
    data->isSelect = costume.isSelect;
    icon.SetInfo(std::move(data));
}

void StaffDataCostumeContent::Init(const Callbacks& actions)
{
    costumeButton->OnClick.Set(Bind(this, [this, choose = actions[0]] { choose(info); }));
    maskButton->OnClick.Set(Bind(this, [this, ask = actions[1]] { ask(info); }));
}

void StaffDataCostumeContent::ShowData()
{
    if (!info)
        return;
    ShowCostume(*costumeContent, *info);
    maskButton->GetNode().SetActive(!info->isUnlock);
}

} // namespace k7n::StaffData
