/*
 * Describes a costume as the lists show it, with its type, id and state, and declares the cell and
 * the vertical loop that present it. One entry type serves large and small costumes, told apart by
 * costumeType.
 */
#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/lists/LoopList.h"
#include "schema/enums/Characters.h"

namespace k7n {
class CostumeContent;
class MainButton;
} // namespace k7n

namespace k7n::StaffData {

// These numbers go into the player's saved choices, so a changed value would misread what is
// stored.
enum class CostumeType : std::uint32_t
{
    Model = 1,
    Mini = 2
};

struct StaffDataCostumeInfo : engine::Object
{
    CostumeType costumeType = CostumeType::Model;
    std::uint32_t id = 0; ///< Of a `CostumeModelId` or a `CostumeMiniId`.
    bool isUnlock = false;
    bool isSelect = false;
    bool userHasCard = false; ///< The card that brings it.
};
using Costume = Own<StaffDataCostumeInfo>;

void ShowCostume(CostumeContent& icon, const StaffDataCostumeInfo& costume);

class StaffDataCostumeContent : public LoopContentBase<Costume>
{
    COMPONENT(StaffDataCostumeContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData();

private:
    Ref<CostumeContent> costumeContent;
    Ref<MainButton> costumeButton;
    Ref<MainButton> maskButton;
};

class StaffDataCostumeContentLoop : public ShowingList<ContentLoopVertical<Costume>, StaffDataCostumeContent>
{
    COMPONENT(StaffDataCostumeContentLoop)
};

} // namespace k7n::StaffData
