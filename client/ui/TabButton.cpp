/*
 * Switches one tab between its open and closed looks. SetTab is the way in: its first call gathers
 * the drawing parts from the node and its children, and later calls reuse them. Without a graphic
 * on its own node the tab changes nothing at all.
 */
#include "client/ui/TabButton.h"

#include "engine/draw/Image.h"
#include "engine/text/Label.h"

namespace k7n {

using engine::Image;
using engine::Sprite;

REGISTER_COMPONENT(TabButton, Component, UnTapSprite, TapSprite, UnTap_material, Tap_material, UnTapIcon,
                   TapIcon, onNode, offNode)

namespace {

void Show(engine::Graphic* graphic, const Own<Sprite>& sprite)
{
    auto* image = dynamic_cast<Image*>(graphic);
    if (!image || !sprite)
        return;
    image->SetSprite(sprite);
    if (image->GetType() == Image::Type::Simple)
        image->SetNativeSize();
}

} // namespace

MainButton* TabButton::Button()
{
    if (!buttonCache)
        buttonCache = Get<MainButton>();
    return buttonCache;
}

void TabButton::FindParts()
{
    // Set before the search, so a part that is missing now isn't looked for again, even if a child
    // is added later.
    hasParts = true;
    img = Get<engine::Graphic>();
    for (const auto& child : GetNode().Children()) {
        if (!text)
            text = child->GetInChildren<engine::Label>(true);
        if (!Icon && TapIcon && UnTapIcon)
            Icon = child->Get<Image>();
    }
}

void TabButton::SetTab(bool active)
{
    if (!hasParts)
        FindParts();
    if (!img)
        return;
    if (Button())
        active ? Button()->HideButton() : Button()->ShowButton();
    if (text)
        text->SetStyle(active ? Tap_material : UnTap_material);
    Show(img, active ? TapSprite : UnTapSprite);
    Show(Icon, active ? TapIcon : UnTapIcon);
    if (onNode)
        onNode->SetActive(active);
    if (offNode)
        offNode->SetActive(!active);
}

} // namespace k7n
