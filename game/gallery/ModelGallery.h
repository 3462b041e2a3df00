#pragma once

#include "client/media/AudioManager.h"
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

/// One of them on a stage: every expression, motion, costume and light, and what they have to say.
class ModelGalleryStage : public engine::Component, public engine::IUpdate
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
    void Update() override;

    Ref<engine::Node> stage;
    Ref<engine::Node> faces;
    Ref<engine::Node> motions;
    Ref<engine::Node> lights;
    Ref<engine::Label> nameText;
    Ref<engine::Button> previousButton;
    Ref<engine::Button> nextButton;
    Ref<engine::Button> costumeButton;
    Ref<engine::Button> talkButton;
    Ref<engine::Node> speech;
    Ref<engine::Label> speechText;

    Ref<PuppetController> puppet;
    Own<AudioManager> audio; ///< Where the game's own isn't there.
    Ref<engine::AudioPlayer> voice;
    int character = 0;
    int costume = 0;
    int line = 0; ///< Which one comes next.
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
