/*
 * Places the parts of a page: anchors and pivots from presets, the distance between two
 * neighbours, and the slide when a fold above opens or closes. The distance depends on the kind of
 * place, the part and the part above it; a table of special pairs is asked first, then the general
 * rules. A part needs its type before its distance can be found, and a fold's distance before
 * Refresh takes its size. Slides add up from where the last one was to end, so quick clicks leave
 * no part astray.
 */
#include "client/ui/pages/UIContent.h"

#include "client/ui/pages/PageParts.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Fields.h"

#include <algorithm>
#include <cmath>

namespace k7n::Pages {

using engine::Vec2;

REGISTER_COMPONENT(UIContent, engine::Component)

void SetAnchor(engine::Node& rect, AnchorPresets preset, int offsetX, int offsetY)
{
    // The arithmetic needs the point presets to keep the numbers 0 to 8. Number 5 gives 5 % 3 / 2
    // = 1 across and 1 - 1 / 2 = 0.5 up, the middle of the right edge.
    const int number = static_cast<int>(preset);
    // The first nine are points, row by row from the top.
    const Vec2 point{static_cast<float>(number % 3) / 2, 1 - std::floor(static_cast<float>(number) / 3) / 2};
    switch (preset) {
    // Leaves the anchors as they are; only the position below is set.
    case AnchorPresets::BottomStretch:
        break;
    case AnchorPresets::VertStretchLeft:
        rect.SetAnchors({0, 0}, {0, 1});
        break;
    case AnchorPresets::VertStretchRight:
        rect.SetAnchors({1, 0}, {1, 1});
        break;
    case AnchorPresets::VertStretchCenter:
        rect.SetAnchors({0.5F, 0}, {0.5F, 1});
        break;
    case AnchorPresets::HorStretchTop:
        rect.SetAnchors({0, 1}, {1, 1});
        break;
    case AnchorPresets::HorStretchMiddle:
        rect.SetAnchors({0, 0.5F}, {1, 0.5F});
        break;
    case AnchorPresets::HorStretchBottom:
        rect.SetAnchors({0, 0}, {1, 0});
        break;
    case AnchorPresets::StretchAll:
        rect.SetAnchors({0, 0}, {1, 1});
        break;
    default:
        if (number >= 0 && preset < AnchorPresets::BottomStretch)
            rect.SetAnchors(point, point);
    }
    // Comes after the anchors, because the anchored position is measured from them.
    rect.SetAnchoredPosition({static_cast<float>(offsetX), static_cast<float>(offsetY)});
}

void SetPivot(engine::Node& rect, AnchorPresets preset)
{
    const int number = static_cast<int>(preset);
    // Stretching presets name no single point, so they leave the pivot alone. Number 7 gives 0.5
    // across and 0 up, the middle of the bottom edge.
    if (number >= 0 && preset < AnchorPresets::BottomStretch)
        rect.SetPivot(
            {static_cast<float>(number % 3) / 2, 1 - std::floor(static_cast<float>(number) / 3) / 2});
}

// Distances

namespace {

using enum ObjectIdType;
using Place = PaddingType;

// The first rule that fits wins. A horizontal layout in an accordion fits none of them and gets
// the last line's 50, not 25.
Padding Usual(PaddingType type, ObjectIdType own)
{
    if (own == HORIZONTAL_LAYOUT && type != Place::ACCORDION)
        return {25, 0, 0, 0};
    if (own == TEXT && type == Place::NORMAL)
        return {50, 0, 0, 30};
    if (own == TEXT && type == Place::INFO_ACCORDION)
        return {50, 0, 65, 0};
    return {50, 0, 0, 0};
}

/// Some pairs keep another distance.
struct Pair
{
    PaddingType type;
    ObjectIdType own;
    ObjectIdType above;
    Padding padding;
};
// All three keys must match, and the first match wins, so a second entry for the same three would
// have no effect. In an accordion, a text below a dividing line gets 24 here instead of the usual
// 50.
constexpr Pair Pairs[] = {
    {Place::NORMAL, DIVIDING_LINE, HORIZONTAL_LAYOUT, {0, 0, 0, 0}},
    {Place::NORMAL, CARD_DETAIL, CARD_DETAIL, {60, 0, 0, 0}},
    {Place::NORMAL, TABLE, CARD_DETAIL, {60, 0, 0, 0}},
    {Place::ACCORDION, IMAGE, DIVIDING_LINE, {30, 0, 0, 0}},
    {Place::ACCORDION, TEXT, DIVIDING_LINE, {24, 0, 0, 0}},
    {Place::ACCORDION, CARD_DETAIL, CARD_DETAIL, {-35, 100, 0, 0}},
    {Place::ACCORDION, HORIZONTAL_LAYOUT, CARD_DETAIL, {60, 0, 0, 0}},
    {Place::ACCORDION, TABLE, CARD_DETAIL, {60, 0, 0, 0}},
    {Place::GACHA_DETAIL, TEXT, DIVIDING_LINE, {50, 0, 0, 50}},
    {Place::GACHA_DETAIL, DIVIDING_LINE, TEXT, {50, 100, 0, 0}},
    {Place::GACHA_DETAIL, DIVIDING_LINE, HORIZONTAL_LAYOUT, {0, 0, 0, 0}},
    {Place::GACHA_DETAIL, TABLE, CARD_DETAIL, {60, 0, 0, 0}},
};

bool IsInHelp(ObjectIdType type)
{
    return type == IMAGE || type == TEXT || type == TABLE;
}

} // namespace

// No value means that there is no rule for these two, which differs from a distance of 0. In an
// INFO_ACCORDION both parts must be images, texts or tables; no special pair exists for that
// place, so a text there gets the 65 from Usual.
std::optional<Padding> AutoLayoutPaddingLibrary::GetPadding(PaddingType type, ObjectIdType own,
                                                            ObjectIdType above)
{
    if (type == PaddingType::NONE || own == ObjectIdType::NONE || above == ObjectIdType::NONE ||
        (type == Place::INFO_ACCORDION && !(IsInHelp(own) && IsInHelp(above))))
        return {};
    const auto pair = std::ranges::find_if(Pairs, [&](const Pair& other) {
        return other.type == type && other.own == own && other.above == above;
    });
    return pair == std::end(Pairs) ? Usual(type, own) : pair->padding;
}

// The parts

void UIContent::Initialize(ObjectIdType objectType, AlignType alignType)
{
    _objectType = objectType;
    _alignType = alignType;
    _virtualSize = CalculateVirtualSize(GetNode().Size());
}

void UIContent::Refresh(ObjectIdType objectType, const AccordionPreSet* accordion)
{
    _objectType = objectType;
    // A fold counts with the present size of its body, not of its own node, so this has to be
    // called again once that has changed.
    Vec2 size = accordion ? accordion->GetFoldingRect().Size() : GetNode().Size();
    // Only the distance above a fold keeps the next part off its head. The first one of a page has none.
    if (accordion && padding == Padding())
        size.y = std::max(size.y, GetNode().Size().y);
    _virtualSize = CalculateVirtualSize(size);
}

// Uses the stored type, so Initialize or Refresh must have set it. With nothing above, the padding
// stays as it was; a pair without a rule sets it to zero.
void UIContent::ObjectTypeToSpace(ObjectIdType above, PaddingType paddingType)
{
    // What couldn't be built takes no room, and the page goes on below it.
    if (above != ObjectIdType::NONE)
        padding = AutoLayoutPaddingLibrary::GetPadding(paddingType, _objectType, above).value_or(Padding());
}

void UIContent::Slide(float way, float seconds)
{
    // A running slide counts from its goal, not from where the part is now. From -100, opening by
    // -400 aims at -500; closing by +400 halfway there leads back to -100, where counting from the
    // present place would overshoot. The question must come before Kill, which ends the slide.
    const float from = engine::Tweens::IsTweening(this) ? slideEnd : GetNode().LocalPosition().y;
    slideEnd = from + way;
    engine::Tweens::Kill(this);
    // Marked with this component as its target, which is how IsTweening and Kill find it.
    engine::Tweens::LocalMoveY(&GetNode(), slideEnd, seconds).SetTarget(this);
}

void UIContent::OnDestroy()
{
    // A slide still running would go on moving a node that is being destroyed.
    engine::Tweens::Kill(this);
}

} // namespace k7n::Pages
