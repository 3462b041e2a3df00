/*
 * Gives a component's fields the values that a scene file states, and finds the objects and
 * components they refer to. Fill lets the component visit its own fields; each visit looks a value
 * up by name, marks it as used and reads it, while references without a value fall back on an
 * object named after the field. The stack `levels` says where values and objects are looked for at
 * the current depth, and groups and list entries push a level and pop it again. `entry` hands one
 * child object to the next reference or group. Values that no visit has used are reported at the
 * end.
 */
#include "engine/scene/FieldValues.h"

#include "engine/core/Strings.h"
#include "engine/scene/Node.h"
#include "engine/scene/Palette.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Templates.h"

#include <cmath>
#include <stdexcept>

namespace engine {

namespace {

using Reach = INodeFinder::Reach;

// Null until SetSpriteLoader is called; until then sprite fields keep what they have, though their
// values count as used.
SpriteLoader spriteLoader = nullptr;

template <class T>
bool TryReadNumber(std::string_view text, T& out)
{
    // `out` changes only on success, so a field keeps its default after a bad number.
    const auto number = ToNumber<T>(text);
    if (!number || !std::isfinite(static_cast<double>(*number))) // Nothing can have such a size.
        return false;
    out = *number;
    return true;
}

/// "okButton" finds "OkButton".
std::string ObjectName(std::string_view field)
{
    std::string name(field);
    if (!name.empty() && name[0] >= 'a' && name[0] <= 'z')
        name[0] = static_cast<char>(name[0] - 'a' + 'A');
    return name;
}

Component* ComponentOf(Node& node, const FieldVisitor::ComponentField& field)
{
    Component* found = nullptr;
    node.Visit(true, [&](Node& at) {
        for (const auto& component : at.Components()) {
            if (field.matches(component.Get())) {
                found = component.Get();
                return false;
            }
        }
        return true;
    });
    return found;
}

} // namespace

void SetSpriteLoader(SpriteLoader loader)
{
    spriteLoader = loader;
}

bool TryReadVec2(std::string_view text, Vec2& out)
{
    // Needs a text without blanks in front, as Read passes it, or the first part would be empty.
    // "12 34" gives x 12 and y 34; "12" has no blank, so the whole text is read and y copies x.
    const auto blank = text.find(' ');
    if (!TryReadNumber(text.substr(0, blank), out.x))
        return false;
    if (blank == std::string_view::npos) {
        out.y = out.x;
        return true;
    }
    return TryReadNumber(Trim(text.substr(blank)), out.y);
}

void FieldValue::Report(std::string_view problem) const
{
    file->Report(element, problem);
}

FieldFiller::FieldFiller(INodeFinder& finder, Component& component, std::vector<FieldValue>& values,
                         std::vector<FieldValue>& loose)
    : finder(finder), component(component), loose(loose), levels{{&values, &component.GetNode()}}
{
}

void FieldFiller::Fill()
{
    component.VisitFields(*this);
    // Runs after the visit, which sets `isUsed`. Values in `loose` are not reported here, since
    // another component of the node may take them.
    for (const auto& value : *levels.front().values) {
        if (!value.isUsed)
            value.Report(std::string(component.TypeName()) + " has no field \"" + value.name + '"');
    }
}

FieldValue* FieldFiller::Find(std::string_view name)
{
    FieldValue* found = nullptr;
    const auto search = [&](std::vector<FieldValue>& values) {
        // Goes on after a match, so that the last of several values wins and the earlier ones
        // count as used too.
        for (auto& value : values) {
            if (value.name == name) {
                value.isUsed = true;
                found = &value;
            }
        }
    };
    search(*levels.back().values);
    // Searched second, so a loose value wins over the component's own. Inside groups and list
    // entries loose values don't count.
    if (levels.size() == 1)
        search(loose);
    return found;
}

template <class T, class F>
void FieldFiller::Read(std::string_view name, T& value, const char* what, F&& read)
{
    // An empty text, such as that of a parameter nobody sets, leaves the field as it is.
    const FieldValue* given = Find(name);
    if (given && !given->text.empty() && !read(Trim(given->text), value))
        given->Report(std::string(component.TypeName()) + "." + given->name + ": \"" + given->text +
                      "\" is not " + what);
}

void FieldFiller::Field(std::string_view name, const TextField& field)
{
    const FieldValue* given = Find(name);
    if (!given)
        return;
    // Unlike in Read, an empty text reaches the reader too, and the type decides whether it is
    // valid. Other exceptions than this one pass through to the caller of Fill.
    try {
        field.read(Trim(given->text));
    } catch (const std::invalid_argument& e) {
        given->Report(std::string(component.TypeName()) + "." + given->name + ": " + e.what());
    }
}

void FieldFiller::Field(std::string_view name, bool& value)
{
    Read(name, value, "true or false", [](std::string_view text, bool& out) {
        out = text == "true";
        return out || text == "false";
    });
}

void FieldFiller::Field(std::string_view name, int& value)
{
    Read(name, value, "a whole number", TryReadNumber<int>);
}

void FieldFiller::Field(std::string_view name, int& value, std::span<const EnumValue> names)
{
    Read(name, value, "one of its names", [names](std::string_view text, int& out) {
        for (const auto& entry : names) {
            // Numbers without an enumerator have an empty name in the list, which an empty text
            // must not match. A text that is no name is tried as a number, so "40" works for a
            // value beyond the list.
            if (!text.empty() && entry.name == text) {
                out = entry.value;
                return true;
            }
        }
        return TryReadNumber(text, out);
    });
}

void FieldFiller::Field(std::string_view name, float& value)
{
    Read(name, value, "a number", TryReadNumber<float>);
}

void FieldFiller::Field(std::string_view name, std::string& value)
{
    // Taken as it stands, with its blanks, and even when empty, so a file can clear a default
    // text.
    if (const FieldValue* given = Find(name))
        value = given->text;
}

void FieldFiller::Field(std::string_view name, Vec2& value)
{
    Read(name, value, "one or two numbers", TryReadVec2);
}

void FieldFiller::Field(std::string_view name, Color& value)
{
    Read(name, value, "a colour", TryReadColor);
}

void FieldFiller::Field(std::string_view name, Own<Sprite>& value)
{
    const FieldValue* given = Find(name);
    if (given && spriteLoader)
        spriteLoader(given->text, value);
}

void FieldFiller::Field(std::string_view name, Ref<Node>& value, bool isOptional)
{
    // Set while a list is filled from child objects. Taking it clears it, so that the next
    // reference looks for its own object.
    if (entry) {
        value = std::exchange(entry, nullptr);
        return;
    }
    const FieldValue* given = Find(name);
    // A stated name may be found anywhere. Without one, `okButton` looks for "OkButton" in the
    // component's own file, or only below the node if the field is optional.
    const Reach reach = given ? Reach::All : isOptional ? Reach::Below : Reach::File;
    const auto nodes = finder.FindAll(given ? given->text : ObjectName(name), *levels.back().below, reach);
    if (given && nodes.empty())
        given->Report("there is no object \"" + given->text + '"');
    if (!nodes.empty())
        value = nodes.front();
    else if (!isOptional)
        value = finder.MakeMissing(name, {}, component);
}

void FieldFiller::Field(std::string_view name, const ComponentField& field)
{
    if (entry) {
        field.set(ComponentOf(*std::exchange(entry, nullptr), field));
        return;
    }
    const FieldValue* given = Find(name);
    if (Component* found = FindComponent(name, field, given)) {
        field.set(found);
        return;
    }
    if (given)
        given->Report("no object \"" + given->text + "\" has what " + std::string(component.TypeName()) +
                      "." + given->name + " needs");
    if (field.isOptional)
        return;
    if (Node* made = finder.MakeMissing(name, field.typeName, component))
        field.set(ComponentOf(*made, field));
}

Component* FieldFiller::FindComponent(std::string_view name, const ComponentField& field,
                                      const FieldValue* given)
{
    const std::string wanted = given ? given->text : ObjectName(name);
    Node& below = *levels.back().below;
    const Reach reach = given ? Reach::All : field.isOptional ? Reach::Below : Reach::File;
    // An object with the right name but no fitting component is passed over, and the next nearest
    // one is tried.
    for (Node* node : finder.FindAll(wanted, below, reach)) {
        if (Component* found = ComponentOf(*node, field))
            return found;
    }
    // A field that is named like its type means the component beside it.
    if (!given && wanted == field.typeName) {
        // For example, a field `image` of type Image gives the name "Image", equal to its type, so
        // an Image on this very node will do.
        for (const auto& beside : below.Components()) {
            if (field.matches(beside.Get()))
                return beside.Get();
        }
    }
    return nullptr;
}

// Lists and groups

void FieldFiller::ListField(std::string_view name, const List& list)
{
    const FieldValue* given = Find(name);
    if (!given) {
        if (list.of != List::Of::Values)
            FillListFromObjects(name, list);
        return;
    }
    // Either elements of that name, one an entry, or one text with commas.
    auto values = *levels.back().values;
    // Works on a copy, so the level's own values stay whole for the fields that follow.
    std::erase_if(values, [name](const FieldValue& value) { return value.name != name; });
    if (list.of != List::Of::Groups) {
        const FieldValue whole = *given;
        values.clear();
        // "red, blue" gives "red", then "blue" once trimmed. An empty text gives no entries, "a,"
        // gives one, and "a,,b" has an empty one in the middle.
        for (std::string_view rest = whole.text; !rest.empty();) {
            const auto comma = rest.find(',');
            values.push_back(whole);
            values.back().text = Trim(rest.substr(0, comma));
            rest.remove_prefix(comma == std::string_view::npos ? rest.size() : comma + 1);
        }
    }
    for (const auto& value : values) {
        // The entry is visited under the list's own name, so it gets a level that holds just this
        // value. The extra level also keeps Find away from `loose`, where a value of that name
        // would win over each entry.
        std::vector<FieldValue> one{value};
        levels.push_back({&one, levels.back().below});
        list.add(*this, name);
        levels.pop_back();
    }
}

void FieldFiller::FillListFromObjects(std::string_view name, const List& list)
{
    const auto holders = finder.FindAll(ObjectName(name), *levels.back().below, Reach::File);
    if (holders.empty()) {
        if (!list.isOptional)
            finder.NoteMissing(name, component);
        return;
    }
    for (const auto& child : holders.front()->Children()) {
        // Checked before `add`, which appends at once: a child without the component, such as a
        // heading among buttons, would leave an empty entry.
        if (list.of == List::Of::Components && !ComponentOf(*child, {list.matches, {}, {}, false}))
            continue;
        entry = child.Get();
        list.add(*this, name);
        // The visit normally takes the object itself; this makes sure that none is left over for
        // an unrelated field.
        entry = nullptr;
    }
}

void FieldFiller::BeginGroup(std::string_view name)
{
    // For a list of groups this is the child that stands for the entry, and the group's names are
    // looked up below it.
    Node* below = std::exchange(entry, nullptr);
    FieldValue* given = Find(name);
    if (!below) {
        const auto nodes = finder.FindAll(ObjectName(name), *levels.back().below, Reach::Below);
        below = nodes.empty() ? levels.back().below : nodes.front();
    }
    // Without values the level points to `none`, which must stay empty: texts then keep their
    // defaults, while references can still be found by name. A group without an object of its own
    // searches where the outer level does.
    levels.push_back({given ? &given->inner : &none, below});
}

void FieldFiller::EndGroup()
{
    // Has to come before the pop, as these values belong to the level that ends here.
    for (const auto& value : *levels.back().values) {
        if (!value.isUsed)
            value.Report(std::string(component.TypeName()) + " has no such field: " + value.name);
    }
    levels.pop_back();
}

} // namespace engine
