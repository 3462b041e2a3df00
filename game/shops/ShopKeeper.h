#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Characters.h"

namespace k7n {
class ITable;
class PuppetController;
} // namespace k7n

namespace k7n::Shop {

/// Who minds the shop: part of the ground, and pleased with every purchase.
class ShopKeeper : public engine::Component
{
    COMPONENT(ShopKeeper)

public:
    void Nod();

protected:
    void Start() override { Come().Forget(); }

private:
    Task<> Come();

    Inject<ITable> table;
    CostumeModelId costume{};
    Ref<PuppetController> puppet;
};

} // namespace k7n::Shop
