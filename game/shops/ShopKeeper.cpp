#include "game/shops/ShopKeeper.h"

#include "client/models/PuppetController.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

namespace k7n::Shop {

REGISTER_COMPONENT(ShopKeeper, engine::Component, costume)

Task<> ShopKeeper::Come()
{
    const MstCostumeModel* row = table->MstCostumeModelTable->TryFindByCostumeModelId(costume);
    if (!row)
        co_return;
    puppet = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
        std::string(row->CostumeModelFileName), &GetNode(), {}, PuppetScene::CostumePreview, false, true,
        DestroyToken());
    if (!puppet)
        co_return;
    puppet->PlayExpression("exp_smile01", 0);
    puppet->Fade(1, 0.3F);
}

void ShopKeeper::Nod()
{
    if (!puppet)
        return;
    puppet->PlayExpression("exp_laugh01", 0.2F);
    puppet->PlayAnimation("ac_koutei01", 0.2F);
}

} // namespace k7n::Shop
