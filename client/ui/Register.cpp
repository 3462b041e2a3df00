/*
 * Puts the interface services into the container: the touch block as an instance that already
 * exists, the tap effects as a single one.
 */
#include "client/ui/Register.h"

#include "client/ui/TapEffectManager.h"
#include "client/ui/TouchBlock.h"

namespace k7n {

void RegisterUi(engine::Container& builder)
{
    builder.RegisterInstance<TouchBlock, ITouchBlock>(&TouchBlock::Instance());
    builder.Register<TapEffects, ITapEffectManager>(engine::Lifetime::Single);
}

} // namespace k7n
