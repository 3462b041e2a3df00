#include "client/frame/Feature.h"
#include "game/title/DeleteUserUtil.h"
#include "game/title/TutorialUtil.h"

namespace k7n {

/// The services of the title, the login and the tutorials.
static const Feature Title([](engine::Container& container) {
    using engine::Lifetime;
    container.Register<TutorialUtil, ITutorialUtil>(Lifetime::Single);
    container.Register<DeleteUserUtil, IDeleteUserUtil>(Lifetime::Single);
});

} // namespace k7n
