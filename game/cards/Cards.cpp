/*
 * Ties the seven card, character and costume services to their interfaces, through a static
 * Feature whose function fills the container. With Lifetime::Single the users of an interface
 * share one object, and with it whatever fields it has.
 */
#include "client/frame/Feature.h"
#include "game/cards/CardGetUtil.h"
#include "game/cards/CardLists.h"
#include "game/cards/CardResources.h"
#include "game/cards/CardUtil.h"
#include "game/cards/CharacterUtil.h"
#include "game/cards/CostumeUtil.h"
#include "game/cards/StaffDataUtil.h"

namespace k7n {

/// The rules of cards, characters and costumes.
static const Feature Cards([](engine::Container& container) {
    using engine::Lifetime;
    // The implementation is named first, the interface it is asked for by second.
    container.Register<CardUtil, ICardUtil>(Lifetime::Single);
    container.Register<CardLists, ICardLists>(Lifetime::Single);
    container.Register<CardResources, ICardResources>(Lifetime::Single);
    container.Register<CharacterUtil, ICharacterUtil>(Lifetime::Single);
    container.Register<CostumeUtil, ICostumeUtil>(Lifetime::Single);
    container.Register<StaffDataUtil, IStaffDataUtil>(Lifetime::Single);
    container.Register<CardGetUtil, ICardGetUtil>(Lifetime::Single);
});

} // namespace k7n
