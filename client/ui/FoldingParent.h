#pragma once

#include "client/frame/Mvp.h"

namespace k7n {

/// An area that unfolds below its heading: a mask whose height grows and shrinks.
///
///     <node name="Body" height="0" active="false"><RectMask/><GachaHistoryFoldingParent/>...</node>
class GachaHistoryFoldingParent : public engine::Component
{
    COMPONENT(GachaHistoryFoldingParent)

public:
    /// What changes its height; by itself the object that has this component.
    void SetRect(engine::Node& rect) { parent = &rect; }
    /// Calls `showCard` once it is open; not when it is closed again before that.
    void Open(Delegate<void()> showCard, float height, float shiftTime);
    /// Folds as fast as it unfolded. With `isIgnoreCompleteAction` the object is inactive afterwards.
    void Close(bool isIgnoreCompleteAction);

protected:
    void OnDestroy() override;

private:
    engine::Node& Rect() { return parent ? *parent : GetNode(); }

    engine::Optional<engine::Node> parent;
    float shiftTime = 0;
};

} // namespace k7n
