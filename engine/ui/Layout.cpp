/*
 * Keeps the sizes and places of nodes up to date as their contents change. A change only marks the
 * topmost node whose layout depends on it; once a frame, ahead of drawing, each marked tree is
 * arranged, first across and then down. On each axis, sizes are fitted from the inside out, then
 * groups place their children from the outside in. Measuring joins what all components of a node
 * ask for, and the fitters at the end of the file turn such wishes or a fixed ratio into sizes.
 */
#include "engine/ui/Layout.h"

#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <cmath>
#include <memory>

namespace engine {

REGISTER_COMPONENT(LayoutElement)
REGISTER_COMPONENT(ContentSizeFitter)
REGISTER_COMPONENT(AspectRatioFitter)

namespace {

/// The nodes whose layout is old, each the topmost of those that hang together.
struct LayoutQueue
{
    std::vector<Ref<Node>> nodes;
    // The root being arranged now, or null. `MarkLayout` ignores marks for it.
    Node* running = nullptr;
    std::weak_ptr<void> handler; ///< Goes with the loop that runs it.
};
LayoutQueue queue;

/// After everything that moves, before everything that draws.
constexpr int LayoutOrder = -100;

template <class I, class F>
void ForEach(const Node& node, F&& call)
{
    for (const auto& component : node.Components()) {
        if (auto* match = dynamic_cast<I*>(component.Get()); match && component->IsActiveAndEnabled())
            call(*match);
    }
}

bool HoldsGroup(const Node& node)
{
    bool found = false;
    ForEach<ILayoutController>(node, [&](const ILayoutController& c) { found |= c.IsGroup(); });
    return found;
}

// Climbs while the parent is a group, because a group's layout depends on its children. For a
// label in a row in a column on a plain panel, the root is the column.
Node& LayoutRoot(Node& node)
{
    Node* root = &node;
    while (root->Parent() && HoldsGroup(*root->Parent()))
        root = root->Parent();
    return *root;
}

bool IsControlled(const Node& node)
{
    bool found = false;
    ForEach<ILayoutController>(node, [&](const ILayoutController&) { found = true; });
    return found;
}

/// Calls `visit` for a node and those below it that take part in its layout.
template <class F>
void Descend(Node& node, F&& visit)
{
    // The walk ends at a node without a controller; layouts further down are roots of their own.
    // Size and controller are checked anew at each step, as a visit may change them.
    const auto& children = node.Children();
    for (std::size_t i = 0; IsControlled(node) && i < children.size(); ++i) {
        if (children[i]->IsActive())
            visit(*children[i]);
    }
}

void ArrangeThose(Node& node, bool isVertical, bool groups)
{
    ForEach<ILayoutController>(node, [&](ILayoutController& controller) {
        if (controller.IsGroup() == groups)
            controller.Arrange(isVertical);
    });
}

/// What fits itself to what it holds, from the innermost outwards.
void Fit(Node& node, bool isVertical)
{
    // Children first: a fitter needs their final sizes to measure its own node.
    Descend(node, [isVertical](Node& child) { Fit(child, isVertical); });
    ArrangeThose(node, isVertical, false);
}

/// Then the places, from the outermost inwards.
void PlaceChildren(Node& node, bool isVertical)
{
    // The node first: a nested group can share out its space only once its parent has given it a
    // size.
    ArrangeThose(node, isVertical, true);
    Descend(node, [isVertical](Node& child) { PlaceChildren(child, isVertical); });
}

void ArrangeBoth(Node& node)
{
    // Remembered and put back, as `RebuildLayout` may be called while another root is being
    // arranged.
    Node* before = std::exchange(queue.running, &node);
    // Width before height, because the height of a wrapped label depends on the width its node has
    // by then.
    for (const bool isVertical : {false, true}) {
        Fit(node, isVertical);
        PlaceChildren(node, isVertical);
    }
    queue.running = before;
}

} // namespace

void MarkLayout(Node& node)
{
    Node& root = LayoutRoot(node);
    // Arranging changes sizes, which can lead back here; queueing the root again each time would
    // use up all rounds.
    if (&root == queue.running)
        return;
    // The handler's copy of `life` is the only one left after this block. When a loop goes, it
    // goes too, and the next mark drops the old nodes and signs up with the new loop.
    if (queue.handler.expired()) {
        const auto life = std::make_shared<char>();
        queue.handler = life;
        queue.nodes.clear();
        Loop::Get().AddHandler(Phase::Render, LayoutOrder, [life] { UpdateLayouts(); });
    }
    const auto isKnown = std::ranges::any_of(queue.nodes, [&](const auto& n) { return n.Get() == &root; });
    if (!isKnown)
        queue.nodes.emplace_back(&root);
}

void UpdateLayouts()
{
    Canvas::FitAll();
    // One layout may unsettle another; those that never agree are left as they are.
    constexpr int MaxRounds = 10;
    for (int round = 0; round < MaxRounds && !queue.nodes.empty(); ++round) {
        // The queue is taken out whole, so marks made during this round wait for the next one.
        // Nodes that are gone or inactive are dropped, not kept for later.
        for (const auto& node : std::exchange(queue.nodes, {})) {
            if (node && node->IsActive())
                ArrangeBoth(*node);
        }
    }
    queue.nodes.clear();
}

void RebuildLayout(Node& node)
{
    Node& root = LayoutRoot(node);
    // Taken off the queue, since it is laid out right now and needn't be again this frame.
    std::erase_if(queue.nodes, [&](const auto& n) { return n.Get() == &root; });
    ArrangeBoth(root);
}

std::optional<LayoutSize> MeasureNode(const Node& node, bool isVertical)
{
    LayoutSize size;
    bool isKnown = false;
    // The largest wish wins for each value: minimums of 40 and 60 give 60.
    const auto widen = [&](const LayoutSize& other) {
        isKnown = true;
        size.min = std::max(size.min, other.min);
        size.preferred = std::max(size.preferred, other.preferred);
        size.flexible = std::max(size.flexible, other.flexible);
    };
    // Kept until the loop is done, so it overrides the others wherever it stands among the
    // components. Of several, the last one counts.
    const LayoutElement* given = nullptr;
    for (const auto& component : node.Components()) {
        if (!component->IsActiveAndEnabled())
            continue;
        if (auto* element = dynamic_cast<ILayoutElement*>(component.Get())) {
            widen(element->Measure(isVertical));
        } else if (auto* label = dynamic_cast<Label*>(component.Get())) {
            // A width of 0 asks for the size without wrapping. Rounded up, so that the node is
            // never narrower or lower than its text: 41.2 becomes 42.
            const Vec2 text = label->PreferredSize(isVertical && label->Wraps() ? node.Size().x : 0);
            widen({0, std::ceil(isVertical ? text.y : text.x), 0});
        } else if (auto* found = dynamic_cast<LayoutElement*>(component.Get())) {
            given = found;
        }
    }
    if (given && given->Override(size, isVertical))
        isKnown = true;
    if (!isKnown)
        return {};
    // Holds after overrides too: a minimum of 80 with a preferred 50 gives 80 for both.
    size.preferred = std::max(size.preferred, size.min);
    return size;
}

// LayoutElement

bool LayoutElement::Override(LayoutSize& size, bool isVertical) const
{
    bool hasSay = false;
    // Only negative values mean "not given"; 0 is a real size that replaces what was measured.
    const auto set = [&hasSay](float& value, float given) {
        if (given < 0)
            return;
        value = given;
        hasSay = true;
    };
    set(size.min, isVertical ? minHeight : minWidth);
    set(size.preferred, isVertical ? preferredHeight : preferredWidth);
    set(size.flexible, isVertical ? flexibleHeight : flexibleWidth);
    return hasSay;
}

void LayoutElement::SetIgnoreLayout(bool value)
{
    ignoreLayout = value;
    MarkLayout(GetNode());
}

// A negative part leaves its axis alone: {200, -1} sets just the width.
void LayoutElement::SetMinSize(Vec2 value)
{
    minWidth = value.x;
    minHeight = value.y;
    MarkLayout(GetNode());
}

void LayoutElement::SetPreferredSize(Vec2 value)
{
    preferredWidth = value.x;
    preferredHeight = value.y;
    MarkLayout(GetNode());
}

void LayoutElement::SetFlexibleSize(Vec2 value)
{
    flexibleWidth = value.x;
    flexibleHeight = value.y;
    MarkLayout(GetNode());
}

// Fitters

void ContentSizeFitter::SetFit(FitMode horizontal, FitMode vertical)
{
    horizontalFit = horizontal;
    verticalFit = vertical;
    MarkLayout(GetNode());
}

void ContentSizeFitter::Arrange(bool isVertical)
{
    const FitMode mode = isVertical ? verticalFit : horizontalFit;
    if (mode == FitMode::Unconstrained)
        return;
    // If nothing on the node has a say, the wanted size is 0 and the node shrinks to that.
    const LayoutSize wanted = MeasureNode(GetNode(), isVertical).value_or(LayoutSize());
    const float size = mode == FitMode::MinSize ? wanted.min : wanted.preferred;
    if (isVertical)
        GetNode().SetHeight(size);
    else
        GetNode().SetWidth(size);
}

void AspectRatioFitter::SetRatio(Mode how, float widthByHeight)
{
    mode = how;
    ratio = widthByHeight;
    MarkLayout(GetNode());
}

void AspectRatioFitter::Arrange(bool isVertical)
{
    Node& node = GetNode();
    const Vec2 size = node.Size();
    // Also keeps the divisions below away from 0.
    if (ratio <= 0)
        return;
    // A width of 320 at a ratio of 1.6 gives a height of 200. The width is settled by now, as the
    // vertical pass comes second.
    if (mode == Mode::WidthControlsHeight && isVertical)
        node.SetHeight(size.x / ratio);
    if (mode == Mode::HeightControlsWidth && !isVertical)
        node.SetWidth(size.y * ratio);
    // The modes that follow the parent set both axes at once, in the horizontal pass.
    if ((mode != Mode::FitInParent && mode != Mode::EnvelopeParent) || isVertical || !node.Parent())
        return;
    const Vec2 room = node.Parent()->Size();
    // In a room of 800 x 400 at ratio 1, the room is wider than needed: fitting gives 400 x 400,
    // enveloping 800 x 800.
    const bool isWider = room.x > room.y * ratio;
    const Vec2 wanted =
        isWider == (mode == Mode::FitInParent) ? Vec2{room.y * ratio, room.y} : Vec2{room.x, room.x / ratio};
    // Of what is too large, the pivot tells which part is seen. Only stretched nodes hear of their parent's
    // size.
    node.SetAnchors({0, 0}, {1, 1});
    node.SetAnchoredPosition({});
    // With the anchors at the parent's corners, this is the difference to its size: (-400, 0) for
    // the fitted case above.
    node.SetSizeDelta(wanted - room);
}

} // namespace engine
