/*
 * Works out a node's anchors, pivot, size and position from the attributes of a scene file.
 * AddLayer collects attributes, with later layers outweighing earlier ones. ApplyRect reads them
 * into two Axis values, horizontal and vertical, which Solve turns into what the node needs, each
 * without regard to the other. A value that cannot be read is reported, and the rest still
 * applies.
 */
#include "engine/scene/Placement.h"

#include "engine/core/Strings.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <array>
#include <optional>

namespace engine {

namespace {

// These belong together: a layer that names one of them discards those of the layers before it.
constexpr std::array<std::string_view, 8> PositionNames{"at",  "pos",    "left",  "right",
                                                        "top", "bottom", "inset", "anchors"};
constexpr std::array<std::string_view, 6> OtherNames{"size", "width", "height", "pivot", "scale", "angle"};

bool IsPosition(std::string_view name)
{
    return std::ranges::find(PositionNames, name) != PositionNames.end();
}

/// One dimension of a place: what the file says of it, and what follows for the node.
struct Axis
{
    // Said.
    std::optional<float> point; ///< The place in the parent, 0 to 1.
    std::optional<float> position;
    std::optional<float> size;
    std::optional<float> low; ///< The distance from the parent's left or lower edge.
    std::optional<float> high;
    std::optional<float> givenPivot;
    bool stretches = false;

    // Follows.
    float anchorMin = 0;
    // Together with `anchorMin` this spans the whole parent, which Solve leaves alone when the
    // axis stretches, unless ReadAnchors has named another part.
    float anchorMax = 1;
    float pivot = 0.5F;
    float anchoredPosition = 0;
    float sizeDelta = 0;

    void Solve()
    {
        pivot = givenPivot.value_or(0.5F);
        const bool isSaid = point || position || size || low || high;
        // An axis of which nothing is said fills the parent; a pivot alone does not count. Edges
        // of 10 and 30 with a centred pivot give a `sizeDelta` of -40 and a position of 10 - 20 =
        // -10: in a parent 200 wide, the node reaches from 10 to 170.
        if (stretches || !isSaid || (low && high)) {
            sizeDelta = -low.value_or(0) - high.value_or(0);
            anchoredPosition = low.value_or(0) + pivot * sizeDelta + position.value_or(0);
            return;
        }
        sizeDelta = size.value_or(100);
        // A said edge outweighs the point. At the left edge with a size of 100, a centred pivot
        // and a distance of 10, the position is 10 + 50 = 60; at the right edge it is -60.
        const float at = low ? 0 : high ? 1 : point.value_or(0.5F);
        // Without a given pivot, the node is aligned by its matching edge: size 100 at point 1
        // gives (0.5 - 1) * 100 = -50, flush with the parent's edge. With a given pivot, the
        // position is that of the pivot itself.
        anchorMin = anchorMax = at;
        if (low)
            anchoredPosition = *low + pivot * sizeDelta;
        else if (high)
            anchoredPosition = -*high - (1 - pivot) * sizeDelta;
        else if (givenPivot)
            anchoredPosition = position.value_or(0);
        else
            anchoredPosition = position.value_or(0) + (pivot - at) * sizeDelta;
    }
};

using Axes = std::array<Axis, 2>;

/// The words of "top-left" and their meaning on an axis.
struct Direction
{
    std::string_view word;
    int axis;
    float point;
};
constexpr std::array Directions{Direction{"left", 0, 0}, Direction{"right", 0, 1}, Direction{"bottom", 1, 0},
                                Direction{"top", 1, 1}};

/// Reads "top-left", "center" or "stretch-top": "center" and "stretch" are about the axes that no other word
/// names.
bool ReadPreset(std::string_view text, Axes& axes)
{
    std::string_view general;
    for (std::string_view rest = text; !rest.empty();) {
        const auto dash = rest.find('-');
        const auto word = rest.substr(0, dash);
        rest.remove_prefix(dash == std::string_view::npos ? rest.size() : dash + 1);
        const auto direction = std::ranges::find(Directions, word, &Direction::word);
        if (direction != Directions.end())
            axes[direction->axis].point = direction->point;
        else if (word == "stretch" || word == "center")
            general = word;
        else
            return false;
    }
    // In "stretch-top", "top" settles the vertical axis and "stretch" the horizontal one. "top"
    // alone leaves the horizontal axis open, and Solve fills the width unless something else is
    // said of it.
    for (Axis& axis : axes) {
        if (axis.point || general.empty())
            continue;
        axis.stretches = general == "stretch";
        if (!axis.stretches)
            axis.point = 0.5F;
    }
    return true;
}

/// One number for all edges, two for the sides and the ends, or four: left, top, right, bottom.
bool ReadInset(std::string_view text, Axes& axes)
{
    const auto words = Words(text);
    Vec2 numbers[4];
    if (words.size() != 1 && words.size() != 2 && words.size() != 4)
        return false;
    for (std::size_t i = 0; i < 4; ++i) {
        // The remainder repeats short lists: "10 20" is read as 10, 20, 10, 20. The axes are
        // written only after all four are read, so a bad text changes nothing.
        if (!TryReadVec2(words[i % words.size()], numbers[i]))
            return false;
    }
    axes[0].low = numbers[0].x;
    axes[1].high = numbers[1].x;
    axes[0].high = numbers[2].x;
    axes[1].low = numbers[3].x;
    return true;
}

/// A part of the parent, as fractions: left, bottom, right, top.
bool ReadAnchors(std::string_view text, Axes& axes)
{
    const auto words = Words(text);
    Vec2 numbers[4];
    if (words.size() != 4)
        return false;
    for (std::size_t i = 0; i < 4; ++i) {
        if (!TryReadVec2(words[i], numbers[i]))
            return false;
    }
    for (int i = 0; i < 2; ++i) {
        axes[i].anchorMin = numbers[i].x;
        axes[i].anchorMax = numbers[i + 2].x;
        // "0 0.5 1 0.5" stretches horizontally from 0 to 1 and pins the vertical axis to 0.5,
        // which Solve takes from `point`.
        axes[i].stretches = axes[i].anchorMin != axes[i].anchorMax;
        axes[i].point = axes[i].anchorMin;
    }
    return true;
}

} // namespace

bool Placement::Has(std::string_view attribute)
{
    return IsPosition(attribute) || std::ranges::find(OtherNames, attribute) != OtherNames.end();
}

void Placement::AddLayer(const std::vector<FieldValue>& attributes)
{
    // Without this, an older `left` and a newer `right` would both hold and stretch the node
    // between them.
    if (std::ranges::any_of(attributes, IsPosition, &FieldValue::name))
        std::erase_if(values, [](const FieldValue& old) { return IsPosition(old.name); });
    values.insert(values.end(), attributes.begin(), attributes.end());
}

const FieldValue* Placement::Find(std::string_view name) const
{
    // Searches from the back, where AddLayer puts the newest. The pointer leads into `values` and
    // holds until the next layer is added.
    const auto found = std::find_if(values.rbegin(), values.rend(),
                                    [name](const FieldValue& value) { return value.name == name; });
    return found == values.rend() ? nullptr : &*found;
}

bool Placement::TryRead(std::string_view name, Vec2& out) const
{
    const FieldValue* value = Find(name);
    // A missing attribute is no error and goes unreported.
    if (!value)
        return false;
    if (TryReadVec2(value->text, out))
        return true;
    value->Report(value->name + ": \"" + value->text + "\" is not a number");
    return false;
}

bool Placement::TryRead(std::string_view name, float& out) const
{
    Vec2 pair;
    if (!TryRead(name, pair))
        return false;
    out = pair.x;
    return true;
}

void Placement::ApplyRect(Node& node) const
{
    Axes axes;
    const auto read = [&](std::string_view name, auto reader) {
        const FieldValue* value = Find(name);
        if (value && !reader(value->text, axes))
            value->Report(value->name + ": \"" + value->text + "\" is not a place");
    };
    // The short forms come first and the single attributes overwrite them: `inset` 10 with `left`
    // 30 gives 30 on the left and 10 elsewhere. In the same way `width` outweighs `size`.
    read("at", ReadPreset);
    read("inset", ReadInset);
    read("anchors", ReadAnchors);
    const auto pair = [&](std::string_view name, auto member) {
        Vec2 both;
        if (TryRead(name, both)) {
            axes[0].*member = both.x;
            axes[1].*member = both.y;
        }
    };
    pair("pos", &Axis::position);
    pair("size", &Axis::size);
    const auto single = [&](std::string_view name, int axis, auto member) {
        float number = 0;
        if (TryRead(name, number))
            axes[axis].*member = number;
    };
    single("width", 0, &Axis::size);
    single("height", 1, &Axis::size);
    single("left", 0, &Axis::low);
    single("right", 0, &Axis::high);
    single("bottom", 1, &Axis::low);
    single("top", 1, &Axis::high);
    if (const FieldValue* pivot = Find("pivot")) {
        Axes named;
        Vec2 point;
        if (TryReadVec2(pivot->text, point))
            named[0].point = point.x, named[1].point = point.y;
        else if (!ReadPreset(pivot->text, named))
            pivot->Report("pivot: \"" + pivot->text + "\" is not a point");
        // An axis that the words leave open is centred: "top" means 0.5 across and 1 up.
        axes[0].givenPivot = named[0].point.value_or(0.5F);
        axes[1].givenPivot = named[1].point.value_or(0.5F);
    }
    for (Axis& axis : axes)
        axis.Solve();
    node.SetAnchors({axes[0].anchorMin, axes[1].anchorMin}, {axes[0].anchorMax, axes[1].anchorMax});
    node.SetPivot({axes[0].pivot, axes[1].pivot});
    node.SetSizeDelta({axes[0].sizeDelta, axes[1].sizeDelta});
    node.SetAnchoredPosition({axes[0].anchoredPosition, axes[1].anchoredPosition});
}

// The rectangle is written even if no attribute speaks of it, and then fills the parent. Scale and
// angle stay as the node has them unless they can be read.
void Placement::Apply(Node& node) const
{
    ApplyRect(node);
    Vec2 scale{1, 1};
    if (TryRead("scale", scale))
        node.SetScale(scale);
    float angle = 0;
    if (TryRead("angle", angle))
        node.SetAngle(angle);
}

} // namespace engine
