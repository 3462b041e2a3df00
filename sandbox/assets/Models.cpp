#include "sandbox/assets/Workshop.h"
#include "tools/cast/Lights.h"
#include "tools/cast/Puppets.h"
#include "tools/cast/Skeletons.h"

namespace k7n {

/// Characters, in the large form or the small one, by the names in master data; whatever else is asked for
/// here is a picture.
MadeFiles MakeObject(const Workshop& workshop, const std::string& name)
{
    std::string ending = ".skeleton";
    engine::Bytes model = cast::MakeSkeleton(name);
    if (model.empty()) {
        ending = ".puppet";
        model = cast::MakePuppet(name);
    }
    if (model.empty())
        return MakePicture(workshop, name);
    return {{"", PackAsset(name + ending, model)}};
}

MadeFiles MakeLighting(const Workshop& /*workshop*/, const std::string& name)
{
    return {{"", cast::MakeLighting(name)}};
}

} // namespace k7n
