#include "engine/io/Files.h"
#include "sandbox/assets/Figures.h"
#include "sandbox/assets/Workshop.h"
#include "tools/cast/Lights.h"
#include "tools/cast/Puppets.h"
#include "tools/cast/Skeletons.h"

namespace k7n {

namespace {

/// Empty if the name is not that of a model. Small characters can act more than the app itself needs.
engine::Bytes MakeModel(const std::string& name, const std::string& motions)
{
    if (const engine::Bytes skeleton = cast::MakeSkeleton(name); !skeleton.empty())
        return PackAsset(name + ".skeleton", motions.empty() ? skeleton : AddMotions(skeleton, motions));
    const engine::Bytes puppet = cast::MakePuppet(name);
    return puppet.empty() ? puppet : PackAsset(name + ".puppet", puppet);
}

} // namespace

/// Characters, in the large form or the small one, by the names in master data; whatever else is asked for
/// here is a picture.
MadeFiles MakeObject(const Workshop& workshop, const std::string& name)
{
    if (const auto drawn = workshop.Drawn().Find(name)) {
        if (drawn->drawing.parent_path().filename() != "figures")
            return MakePicture(workshop, name);
        const std::string svg = engine::ReadTextFile(drawn->drawing);
        return {{"", workshop.Make(Craft::Cast, name + svg,
                                   [&] { return PackAsset(name + ".skeleton", MakeFigure(name, svg)); })}};
    }
    const std::string motions = name.find("_mini_") != std::string::npos ? workshop.Acting() : "";
    engine::Bytes model =
        workshop.Make(Craft::Cast, name + motions, [&] { return MakeModel(name, motions); });
    return model.empty() ? MakePicture(workshop, name) : MadeFiles{{"", std::move(model)}};
}

MadeFiles MakeLighting(const Workshop& /*workshop*/, const std::string& name)
{
    return {{"", cast::MakeLighting(name)}};
}

} // namespace k7n
