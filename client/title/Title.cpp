/*
 * Binds two title services to their interfaces in the container, each with a lifetime of Single.
 */
#include "client/title/Title.h"

#include "client/title/DeleteUserUtil.h"
#include "client/title/TutorialUtil.h"

namespace k7n {

void RegisterTitle(engine::Container& container)
{
    using engine::Lifetime;
    container.Register<TutorialUtil, ITutorialUtil>(Lifetime::Single);
    container.Register<DeleteUserUtil, IDeleteUserUtil>(Lifetime::Single);
}

} // namespace k7n
