#pragma once

#include "client/ui/pages/LayoutDocument.h"
#include "engine/core/Object.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

#include <cstdint>
#include <optional>

namespace k7n::Pages {

using engine::Ref;
class AccordionPreSet;

enum class AnchorPresets : std::int32_t
{
    TopLeft = 0,
    TopCenter,
    TopRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    BottomLeft,
    BottonCenter,
    BottomRight,
    BottomStretch, ///< Only moves.
    VertStretchLeft,
    VertStretchRight,
    VertStretchCenter,
    HorStretchTop,
    HorStretchMiddle,
    HorStretchBottom,
    StretchAll
};
/// Moves an object, and hangs it up at a point or along an edge of its parent.
void SetAnchor(engine::Node& rect, AnchorPresets preset, int offsetX = 0, int offsetY = 0);
/// Of the first nine.
void SetPivot(engine::Node& rect, AnchorPresets preset);

/// Where a part stands decides how far it is from its neighbours.
enum class PaddingType : std::int32_t
{
    NONE = -1,
    NORMAL = 0,         ///< On the page itself.
    ACCORDION = 1,      ///< In a fold.
    INFO_ACCORDION = 2, ///< In a fold of the help.
    GACHA_DETAIL = 3
};

/// x: room above a part; y: further room below it; z, w: how far a centred part is moved to the left and to
/// the right.
struct Padding
{
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 0;
    bool operator==(const Padding&) const = default;
};

namespace AutoLayoutPaddingLibrary {

/// Below the last part of a page.
inline constexpr float BOTTOM_PADDING = 100;
/// Of a part below another; none for kinds that don't come there.
std::optional<Padding> GetPadding(PaddingType type, ObjectIdType own, ObjectIdType above);

} // namespace AutoLayoutPaddingLibrary

/// What the page knows of each of its parts.
class UIContent : public engine::Component
{
    COMPONENT(UIContent)

public:
    static constexpr float PageWidth = 1600;

    void Initialize(ObjectIdType objectType, AlignType alignType);
    void SetIsChild(bool value) { _isChild = value; }
    /// After its parts have come: a fold is as high as its body, a group as itself.
    void Refresh(ObjectIdType objectType, const AccordionPreSet* accordion = nullptr);
    engine::Vec2 CalculateVirtualSize(engine::Vec2 baseSize) const
    {
        return {PageWidth, baseSize.y + padding.x + padding.y};
    }
    /// Takes its distance from the neighbour above.
    void ObjectTypeToSpace(ObjectIdType above, PaddingType paddingType);

    engine::Vec2 GetVirtualSize() const { return _virtualSize; }
    const Padding& GetPadding() const { return padding; }
    /// Whether it stands in a fold or a row.
    bool IsChild() const { return _isChild; }
    ObjectIdType GetObjectType() const { return _objectType; }
    AlignType GetAlignType() const { return _alignType; }

    /// Glides up or down. While it does, a further way is added to the one that it still has.
    void Slide(float way, float seconds);

protected:
    void OnDestroy() override;

private:
    engine::Vec2 _virtualSize;
    bool _isChild = false;
    ObjectIdType _objectType{};
    AlignType _alignType{};
    Padding padding;
    float slideEnd = 0;
};

} // namespace k7n::Pages
