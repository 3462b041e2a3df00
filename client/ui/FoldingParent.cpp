/*
 * Folds an area by tweening its height. `Open` and `Close` both stop the tween before them, so the
 * newest call wins and goes on from the present height.
 */
#include "client/ui/FoldingParent.h"

#include "engine/anim/Tween.h"
#include "engine/ui/Layout.h"

namespace k7n {

REGISTER_COMPONENT(GachaHistoryFoldingParent, engine::Component, parent)

using engine::Tweens;

/// Whatever stands below moves along.
static engine::Tween ChangeHeight(engine::Node& rect, float height, float seconds)
{
    const Ref<engine::Node> node = &rect;
    // Reads and sets the height through a `Ref`, and marks the parent's layout at each step so
    // that the neighbours are placed anew.
    return Tweens::To<float>([node] { return node->Size().y; },
                             [node](const float& value) {
                                 node->SetHeight(value);
                                 MarkLayout(node->Parent() ? *node->Parent() : *node);
                             },
                             height, seconds);
}

void GachaHistoryFoldingParent::Open(Delegate<void()> showCard, float height, float seconds)
{
    shiftTime = seconds;
    GetNode().SetActive(true);
    engine::Node& rect = Rect();
    // Also drops the completion of a running `Close`, which would otherwise deactivate the area
    // that is just opening.
    Tweens::Kill(this);
    ChangeHeight(rect, height, shiftTime).SetTarget(this).OnComplete([show = std::move(showCard)] {
        if (show)
            show();
    });
}

void GachaHistoryFoldingParent::Close(bool isIgnoreCompleteAction)
{
    engine::Node& rect = Rect();
    Tweens::Kill(this);
    engine::Tween folding = ChangeHeight(rect, 0, shiftTime).SetTarget(this);
    if (isIgnoreCompleteAction)
        folding.OnComplete([this] { GetNode().SetActive(false); });
}

void GachaHistoryFoldingParent::OnDestroy()
{
    // The completion in `Close` holds a bare `this`, so no tween may outlive the component.
    Tweens::Kill(this);
}

} // namespace k7n
