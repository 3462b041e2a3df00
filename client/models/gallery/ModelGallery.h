#pragma once

#include "client/models/PuppetController.h"
#include "client/models/SkeletalController.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

/// The scene in which the cast shows what it can: ./run --scene ModelGallery
namespace k7n {

/// All of the cast, side by side and alive.
class ModelGalleryCast : public engine::Component
{
    COMPONENT(ModelGalleryCast)

protected:
    void Start() override;

private:
    Ref<engine::Node> list;
};

/// One of them on a stage: every expression, motion, costume and light.
class ModelGalleryStage : public engine::Component
{
    COMPONENT(ModelGalleryStage)

public:
    void Show(int step);
    PuppetController* Puppet() const { return puppet; }

protected:
    void Start() override;

private:
    void Light(const std::string& set);
    void Talk();

    Ref<engine::Node> stage;
    Ref<engine::Node> faces;
    Ref<engine::Node> motions;
    Ref<engine::Node> lights;
    Ref<engine::Label> nameText;
    Ref<engine::Button> previousButton;
    Ref<engine::Button> nextButton;
    Ref<engine::Button> costumeButton;
    Ref<engine::Button> talkButton;

    Ref<PuppetController> puppet;
    int character = 0;
    int costume = 0;
    std::string light;
};

/// The small ones, who do something together.
class ModelGallerySmall : public engine::Component
{
    COMPONENT(ModelGallerySmall)

protected:
    void Start() override;

private:
    void Give(std::string item);

    Ref<engine::Node> row;
    Ref<engine::Node> animations;
    std::vector<Ref<SkeletalController>> figures;
};

} // namespace k7n
