/*
 * Turns names such as "x" or "angle" into getters and setters of a node, so that animation can
 * treat them alike. Templates and small functions make up the constant descriptions, and an
 * initializer adds them to a common list. BoundProperty::Find looks a name up there, lets the
 * description find the owner from the given object, and ties both together with the key.
 */
#include "engine/anim/Property.h"

#include "engine/scene/Node.h"

namespace engine {

namespace {

std::vector<const Property*>& All()
{
    // Static inside the function, so the list exists from the first call on, whichever file's
    // initializer adds to it first.
    static std::vector<const Property*> all;
    return all;
}

Object* FindNode(Object& object)
{
    // A component stands for its node. What is neither component nor node gives null, which makes
    // BoundProperty::Find return an empty one.
    if (auto* component = dynamic_cast<Component*>(&object))
        return &component->GetNode();
    return dynamic_cast<Node*>(&object);
}

Values ToValues(Vec2 point)
{
    return {point.x, point.y};
}
Vec2 ToPoint(const Values& value)
{
    return {static_cast<float>(value[0]), static_cast<float>(value[1])};
}

/// A point of the node, by its getter and setter.
template <Vec2 (Node::*Get)() const, void (Node::*Set)(Vec2)>
constexpr Property Point(std::string_view name)
{
    // The unchecked casts to Node rely on FindNode, which gives nothing but nodes. Whoever builds
    // a BoundProperty directly has to pass a Node as well.
    return {name, 2, FindNode,
            [](Object& owner, const std::string&) { return ToValues((static_cast<Node&>(owner).*Get)()); },
            [](Object& owner, const std::string&, const Values& value) {
                (static_cast<Node&>(owner).*Set)(ToPoint(value));
            }};
}

/// One axis of it. The other one stays as it is, so that both can change side by side.
template <Vec2 (Node::*Get)() const, void (Node::*Set)(Vec2), float Vec2::*Axis>
constexpr Property AxisOf(std::string_view name)
{
    return {
        name, 1, FindNode,
        [](Object& owner, const std::string&) { return Values{(static_cast<Node&>(owner).*Get)().*Axis}; },
        [](Object& owner, const std::string&, const Values& value) {
            auto& node = static_cast<Node&>(owner);
            // Read afresh for each write: with the node at (10, 20), setting y to 50 gives (10,
            // 50). A point kept from earlier would undo what was written to x meanwhile.
            Vec2 point = (node.*Get)();
            point.*Axis = static_cast<float>(value[0]);
            (node.*Set)(point);
        }};
}

Values GetAngles(Object& owner, const std::string&)
{
    const auto& node = static_cast<Node&>(owner);
    return {node.AngleX(), node.AngleY(), node.AngleZ()};
}
void SetAngles(Object& owner, const std::string&, const Values& value)
{
    static_cast<Node&>(owner).SetAngles(static_cast<float>(value[0]), static_cast<float>(value[1]),
                                        static_cast<float>(value[2]));
}
Values GetAngle(Object& owner, const std::string&)
{
    return {static_cast<Node&>(owner).AngleZ()};
}
void SetAngle(Object& owner, const std::string&, const Values& value)
{
    static_cast<Node&>(owner).SetAngle(static_cast<float>(value[0]));
}
Values IsActive(Object& owner, const std::string&)
{
    return {static_cast<Node&>(owner).IsActiveSelf() ? 1.0 : 0.0};
}
void SetActive(Object& owner, const std::string&, const Values& value)
{
    static_cast<Node&>(owner).SetActive(value[0] >= 0.5);
}

// A template argument must name one definite function; the cast picks the form that takes a Vec2.
constexpr auto SetScale = static_cast<void (Node::*)(Vec2)>(&Node::SetScale);

} // namespace

namespace properties {

// Initialized at compile time, so initializers in other files can use these in any order.
constinit const Property Position = Point<&Node::AnchoredPosition, &Node::SetAnchoredPosition>("position");
constinit const Property X = AxisOf<&Node::AnchoredPosition, &Node::SetAnchoredPosition, &Vec2::x>("x");
constinit const Property Y = AxisOf<&Node::AnchoredPosition, &Node::SetAnchoredPosition, &Vec2::y>("y");
constinit const Property LocalPosition =
    Point<&Node::LocalPosition, &Node::SetLocalPosition>("localPosition");
constinit const Property LocalX = AxisOf<&Node::LocalPosition, &Node::SetLocalPosition, &Vec2::x>("localX");
constinit const Property LocalY = AxisOf<&Node::LocalPosition, &Node::SetLocalPosition, &Vec2::y>("localY");
constinit const Property WorldPosition =
    Point<&Node::WorldPosition, &Node::SetWorldPosition>("worldPosition");
constinit const Property Scale = Point<&Node::Scale, SetScale>("scale");
constinit const Property ScaleX = AxisOf<&Node::Scale, SetScale, &Vec2::x>("scaleX");
constinit const Property ScaleY = AxisOf<&Node::Scale, SetScale, &Vec2::y>("scaleY");
constinit const Property Size = Point<&Node::SizeDelta, &Node::SetSizeDelta>("size");
constinit const Property Width = AxisOf<&Node::SizeDelta, &Node::SetSizeDelta, &Vec2::x>("width");
constinit const Property Height = AxisOf<&Node::SizeDelta, &Node::SetSizeDelta, &Vec2::y>("height");
constinit const Property Pivot = Point<&Node::Pivot, &Node::SetPivot>("pivot");
constinit const Property Angle{"angle", 1, FindNode, GetAngle, SetAngle};
constinit const Property Angles{"angles", 3, FindNode, GetAngles, SetAngles};
// Stepped, so Pose::Write takes one value or the other whole, changing over at weight 0.5.
constinit const Property Active{"active", 1, FindNode, IsActive, SetActive, true};

} // namespace properties

namespace {

const bool added = [] {
    using namespace properties;
    // A property left out here still works from code, but can't be found by name.
    for (const Property* property :
         {&Position, &X, &Y, &LocalPosition, &LocalX, &LocalY, &WorldPosition, &Scale, &ScaleX, &ScaleY,
          &Size, &Width, &Height, &Pivot, &Angle, &Angles, &Active})
        Property::Add(*property);
    return true;
}();

} // namespace

const Property* Property::Find(std::string_view name)
{
    // If two share a name, the one added first wins.
    for (const Property* property : All()) {
        if (property->name == name)
            return property;
    }
    return nullptr;
}

void Property::Add(const Property& property)
{
    All().push_back(&property);
}

BoundProperty BoundProperty::Find(Object& object, std::string_view name)
{
    // Without a dot the whole name is looked up and the key is empty. "material._FadeTime" is
    // looked up as "material", with the key "_FadeTime".
    const auto dot = name.find('.');
    const Property* property = Property::Find(name.substr(0, dot));
    Object* owner = property ? property->find(object) : nullptr;
    if (!owner)
        return {};
    return {*property, owner,
            dot == std::string_view::npos ? std::string() : std::string(name.substr(dot + 1))};
}

} // namespace engine
