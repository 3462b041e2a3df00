#pragma once

#include "engine/scene/Component.h"

#include <string>

/// The scene in which the cast shows what it can: ./run --scene ModelGallery
namespace k7n {

/// All of the cast, side by side and alive.
class ModelGalleryCast : public engine::Component
{
    COMPONENT(ModelGalleryCast)

protected:
    void Start() override;

private:
    engine::Ref<engine::Node> list;
    std::string costume = "1";
};

} // namespace k7n
