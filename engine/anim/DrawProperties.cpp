/*
 * Describes what can be animated on graphics, canvas groups, images and materials, and registers
 * it by name. Each `Property` joins a function that finds the owner, starting from some object,
 * with one that reads its value as `Values` and one that writes it back. The readers and writers
 * cast the owner without a check, so they must be given what the finder of the same property
 * returned. The `std::string` key matters only to the material properties, where it names the
 * value within the material.
 */
#include "engine/anim/Property.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Node.h"

#include <deque>

namespace engine {

namespace {

/// The object itself if it is of this class, or else the component of this class on its node.
template <class T>
T* FindComponent(Object& object)
{
    if (auto* self = dynamic_cast<T*>(&object))
        return self;
    if (auto* component = dynamic_cast<Component*>(&object))
        return component->Get<T>();
    if (auto* node = dynamic_cast<Node*>(&object))
        return node->Get<T>();
    // Neither a component nor a node, so there is nowhere to look.
    return nullptr;
}
template <class T>
Object* Find(Object& object)
{
    return FindComponent<T>(object);
}

Object* FindMaterial(Object& object)
{
    if (auto* material = dynamic_cast<Material*>(&object))
        return material;
    auto* graphic = FindComponent<Graphic>(object);
    return graphic ? &graphic->OwnMaterial() : nullptr;
}

Values ToValues(const Color& color)
{
    return {color.r, color.g, color.b, color.a};
}
Color ToColor(const Values& value)
{
    const auto part = [&value](std::size_t i) { return static_cast<float>(value[i]); };
    return {part(0), part(1), part(2), part(3)};
}

// Builds a property of one number from a getter and a setter of `T`. The number sits in the first
// part of `Values`, the others stay 0, and the setter looks at the first alone.
template <class T, auto Get, auto Set>
constexpr Property Number(std::string_view name)
{
    return {name, 1, Find<T>,
            [](Object& owner, const std::string&) { return Values{(static_cast<T&>(owner).*Get)()}; },
            [](Object& owner, const std::string&, const Values& value) {
                (static_cast<T&>(owner).*Set)(static_cast<float>(value[0]));
            }};
}

Values GetTint(Object& owner, const std::string&)
{
    return ToValues(static_cast<Graphic&>(owner).GetColor());
}
void SetTint(Object& owner, const std::string&, const Values& value)
{
    static_cast<Graphic&>(owner).SetColor(ToColor(value));
}
Values GetGraphicAlpha(Object& owner, const std::string&)
{
    return {static_cast<Graphic&>(owner).GetColor().a};
}

// A canvas group wins over a graphic on the same node, even when the graphic itself was passed in.
// `GetAlpha` and `SetAlpha` therefore ask again which of the two they were given.
Object* FindFading(Object& object)
{
    Object* group = FindComponent<CanvasGroup>(object);
    return group ? group : FindComponent<Graphic>(object);
}
Values GetAlpha(Object& owner, const std::string&)
{
    if (auto* group = dynamic_cast<CanvasGroup*>(&owner))
        return {group->Alpha()};
    return {static_cast<Graphic&>(owner).GetColor().a};
}
void SetAlpha(Object& owner, const std::string&, const Values& value)
{
    const auto alpha = static_cast<float>(value[0]);
    if (auto* group = dynamic_cast<CanvasGroup*>(&owner))
        group->SetAlpha(alpha);
    else
        static_cast<Graphic&>(owner).SetAlpha(alpha);
}

Values GetFloat(Object& owner, const std::string& key)
{
    return {static_cast<Material&>(owner).GetFloat(key)};
}
void SetFloat(Object& owner, const std::string& key, const Values& value)
{
    static_cast<Material&>(owner).SetFloat(key, static_cast<float>(value[0]));
}
Values GetColor(Object& owner, const std::string& key)
{
    return ToValues(static_cast<Material&>(owner).GetColor(key));
}
void SetColor(Object& owner, const std::string& key, const Values& value)
{
    static_cast<Material&>(owner).SetColor(key, ToColor(value));
}

/// Pictures have no values between them, so each name gets a number.
std::deque<std::string>& Pictures()
{
    // A picture's number is its index here, and parsed curves may hold such numbers, so names must
    // not be removed or reordered.
    static std::deque<std::string> pictures;
    return pictures;
}
double NumberOf(std::string_view picture)
{
    auto& pictures = Pictures();
    const auto found = std::ranges::find(pictures, picture);
    // Has to be worked out before the name is added, which invalidates `found`. For a new name it
    // equals the old size: with two names known, the third gets 2, its index once added.
    const auto number = found - pictures.begin();
    if (found == pictures.end())
        pictures.emplace_back(picture);
    return static_cast<double>(number);
}
Values GetPicture(Object& owner, const std::string&)
{
    const Sprite* sprite = static_cast<Image&>(owner).GetSprite();
    // -1 stands for no picture, and `SetPicture` leaves the image as it is for negative values.
    return {sprite ? NumberOf(sprite->name) : -1};
}
void SetPicture(Object& owner, const std::string&, const Values& value)
{
    // The number has to come from `NumberOf`, as it is used directly as an index. A fraction is
    // cut off, so 2.9 still shows picture 2.
    if (value[0] >= 0)
        static_cast<Image&>(owner).SetSprite(Pictures()[static_cast<std::size_t>(value[0])]);
}

} // namespace

namespace properties {

// `constinit` has these ready before any dynamic initialisation runs, so `added` below can hand
// them on without depending on the order of files.
constinit const Property GroupAlpha =
    Number<CanvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha>("groupAlpha");
constinit const Property Fill = Number<Image, &Image::FillAmount, &Image::SetFillAmount>("fill");
// Looks for the graphic itself, unlike `Alpha`, which prefers a canvas group.
constinit const Property GraphicAlpha{"graphicAlpha", 1, Find<Graphic>, GetGraphicAlpha, SetAlpha};
constinit const Property Alpha{"alpha", 1, FindFading, GetAlpha, SetAlpha};
constinit const Property Tint{"color", 4, Find<Graphic>, GetTint, SetTint};
// `NumberOf` has the form of a `Curve::WordReader`, turning picture names in a curve into numbers.
constinit const Property Picture{"sprite", 1, Find<Image>, GetPicture, SetPicture, true, NumberOf};
constinit const Property MaterialFloat{"material", 1, FindMaterial, GetFloat, SetFloat};
constinit const Property MaterialColor{"materialColor", 4, FindMaterial, GetColor, SetColor};

} // namespace properties

namespace {

// The variable exists for its initialiser, which registers the properties when the program starts.
// A new property has to join this list to be registered.
const bool added = [] {
    using namespace properties;
    for (const Property* property :
         {&GroupAlpha, &GraphicAlpha, &Alpha, &Tint, &Fill, &Picture, &MaterialFloat, &MaterialColor})
        Property::Add(*property);
    return true;
}();

} // namespace

} // namespace engine
