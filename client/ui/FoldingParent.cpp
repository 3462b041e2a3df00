#include "client/ui/FoldingParent.h"

#include "engine/anim/Tween.h"

namespace k7n {

REGISTER_COMPONENT(GachaHistoryFoldingParent, engine::Component, parent)

using engine::Tweens;

void GachaHistoryFoldingParent::Open(Delegate<void()> showCard, float height, float seconds)
{
    shiftTime = seconds;
    GetNode().SetActive(true);
    engine::Node& rect = Rect();
    Tweens::Kill(&rect);
    Tweens::Resize(&rect, {rect.SizeDelta().x, height}, shiftTime)
        .SetTarget(this)
        .OnComplete([show = std::move(showCard)] {
            if (show)
                show();
        });
}

void GachaHistoryFoldingParent::Close(bool isIgnoreCompleteAction)
{
    engine::Node& rect = Rect();
    Tweens::Kill(&rect);
    engine::Tween folding = Tweens::Resize(&rect, {rect.SizeDelta().x, 0}, shiftTime).SetTarget(this);
    if (isIgnoreCompleteAction)
        folding.OnComplete([this] { GetNode().SetActive(false); });
}

void GachaHistoryFoldingParent::OnDestroy()
{
    Tweens::Kill(this);
}

} // namespace k7n
