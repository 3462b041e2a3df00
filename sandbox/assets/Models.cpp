#include "sandbox/assets/Workshop.h"
#include "tools/cast/Lights.h"
#include "tools/cast/Puppets.h"
#include "tools/cast/Skeletons.h"

namespace k7n {

namespace {

/// Empty if the name is not that of a model.
engine::Bytes MakeModel(const std::string& name)
{
    if (const engine::Bytes skeleton = cast::MakeSkeleton(name); !skeleton.empty())
        return PackAsset(name + ".skeleton", skeleton);
    const engine::Bytes puppet = cast::MakePuppet(name);
    return puppet.empty() ? puppet : PackAsset(name + ".puppet", puppet);
}

} // namespace

/// Characters, in the large form or the small one, by the names in master data; whatever else is asked for
/// here is a picture.
MadeFiles MakeObject(const Workshop& workshop, const std::string& name)
{
    if (workshop.Drawn().Find(name))
        return MakePicture(workshop, name);
    engine::Bytes model = workshop.Make(Craft::Cast, name, [&] { return MakeModel(name); });
    return model.empty() ? MakePicture(workshop, name) : MadeFiles{{"", std::move(model)}};
}

MadeFiles MakeLighting(const Workshop& /*workshop*/, const std::string& name)
{
    return {{"", cast::MakeLighting(name)}};
}

} // namespace k7n
