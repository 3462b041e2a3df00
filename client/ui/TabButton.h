#pragma once

#include "client/ui/MainButton.h"

#include <string>

namespace engine {
class Image;
class Label;
} // namespace engine

namespace k7n {

/// One of several tabs: the one that is open looks different and can't be tapped again.
class TabButton : public engine::Component
{
    COMPONENT(TabButton)

public:
    void SetTab(bool active);
    MainButton* Button();

private:
    void FindParts();

    Own<engine::Sprite> UnTapSprite;
    Own<engine::Sprite> TapSprite;
    std::string UnTap_material; ///< How the caption is painted; a name of the font styles.
    std::string Tap_material;
    Own<engine::Sprite> UnTapIcon;
    Own<engine::Sprite> TapIcon;
    engine::Optional<engine::Node> onNode; ///< What shows while it is open, and while it is not.
    engine::Optional<engine::Node> offNode;

    bool hasParts = false;
    Ref<engine::Label> text;
    Ref<engine::Graphic> img;
    Ref<engine::Image> Icon;
    Ref<MainButton> buttonCache;
};

} // namespace k7n
