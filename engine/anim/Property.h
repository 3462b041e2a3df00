#pragma once

#include "engine/anim/Curve.h"
#include "engine/core/Object.h"

#include <string>
#include <string_view>

namespace engine {

/// Something about a scene object that changes over time: tweens, animation clips and timelines all work on
/// these. Files know them by name.
struct Property
{
    std::string_view name;
    int size; ///< How many of the values it uses.
    /// Finds who has it: the given object, or the right component on its node; or none.
    Object* (*find)(Object& object);
    /// `key` is what follows the name's dot, for properties with names of their own ("material._FadeTime").
    Values (*get)(Object& owner, const std::string& key);
    void (*set)(Object& owner, const std::string& key, const Values& value);
    bool isStepped = false; ///< Has nothing between two values.
    Curve::WordReader readWord = nullptr;

    /// By name, without what follows the dot; or none.
    static const Property* Find(std::string_view name);
    /// Lets a layer above add its own. They must live as long as the program.
    static void Add(const Property& property);
};

/// A property of one object. Reads and writes do nothing once the object is gone.
class BoundProperty
{
public:
    BoundProperty() = default;
    BoundProperty(const Property& property, Object* object, std::string key = {})
        : property(&property), owner(object), key(std::move(key))
    {
    }
    /// `name` may carry a key. Empty if there is no such property, or the object lacks it.
    static BoundProperty Find(Object& object, std::string_view name);

    explicit operator bool() const { return owner.Get() != nullptr; }
    Object* Owner() const { return owner.Get(); }
    bool IsStepped() const { return property && property->isStepped; }
    Values Get() const { return owner ? property->get(*owner, key) : Values{}; }
    void Set(const Values& value) const
    {
        if (owner)
            property->set(*owner, key, value);
    }
    friend bool operator==(const BoundProperty& a, const BoundProperty& b)
    {
        return a.property == b.property && a.owner.Get() == b.owner.Get() && a.key == b.key;
    }

private:
    const Property* property = nullptr;
    Ref<Object> owner;
    std::string key;
};

namespace properties {

extern const Property Position; ///< Anchored.
extern const Property X;
extern const Property Y;
extern const Property LocalPosition;
extern const Property LocalX;
extern const Property LocalY;
extern const Property WorldPosition;
extern const Property Scale;
extern const Property ScaleX;
extern const Property ScaleY;
extern const Property Angle;
extern const Property Angles;
extern const Property Size; ///< The node's `sizeDelta`.
extern const Property Width;
extern const Property Height;
extern const Property Pivot;
extern const Property Active;
extern const Property GroupAlpha;
extern const Property GraphicAlpha;
extern const Property Alpha; ///< The canvas group's, or else the graphic's.
extern const Property Tint;  ///< A graphic's colour, called "color" in files.
extern const Property Fill;
extern const Property Picture; ///< An image's sprite, by name.
extern const Property MaterialFloat;
extern const Property MaterialColor;

} // namespace properties

} // namespace engine
