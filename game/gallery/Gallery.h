#pragma once

#include "engine/ui/Toggle.h"

#include <vector>

namespace engine {
class Label;
} // namespace engine

/// The scene in which the engine shows all that it can. Open it after a change to the engine: ./run --scene
/// Gallery
namespace k7n {

/// The pages, and what drawing them costs.
class Gallery : public engine::Component, public engine::IUpdate
{
    COMPONENT(Gallery)

public:
    void Update() override;

protected:
    void Start() override;

private:
    struct Page
    {
        engine::Ref<engine::Toggle> tab;
        engine::Ref<engine::Node> page;
        FIELDS(tab, page)
    };
    void ShowPage();

    std::vector<Page> pages;
    engine::Ref<engine::Label> costText;
    double costShownAt = -1;
};

} // namespace k7n
