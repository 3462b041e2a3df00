/*
 * Fades screens and their parts in and out with tweens. The loading curtain works on a material of
 * its own: `Show` activates the object, fades it in and keeps one loop running that moves the
 * pattern, while `Hide` ends that loop and deactivates the object after the fade. The controller
 * notes in `Awake` where its groups rest, and `Show` then brings the chosen ones back there in one
 * sequence. `AllShow` and `AllHide` first finish what is running and then set the groups directly.
 */
#include "client/ui/Curtains.h"

#include "client/frame/HistoryManager.h"
#include "engine/core/Loop.h"

#include <array>

namespace k7n {

using engine::CanvasGroup;
using engine::Ease;
using engine::Loop;
using engine::Sequence;
using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(FadeCurtain, Component, canvasGroup)
REGISTER_COMPONENT(LoadingCurtain, Component, curtainImage)
REGISTER_COMPONENT(DefaultCanvasFadeController, Component, canvasGroups)

Task<> FadeCurtain::Fade(float alpha)
{
    return Tweens::Fade(canvasGroup.Get(), alpha, DelayTime).SetEase(Ease::Linear).Wait();
}

// LoadingCurtain

engine::Material& LoadingCurtain::Material()
{
    // Made on first use and then kept, so that the fade and the movement write to the one material
    // that the image shows.
    if (!materialCache) {
        materialCache = engine::Material::Make("LoadingCurtain");
        curtainImage->SetMaterial(materialCache);
    }
    return *materialCache;
}

void LoadingCurtain::FadeTo(float alpha, Delegate<void()> onComplete)
{
    constexpr float Seconds = 0.1F;
    // Only one tween may write `_Alpha`: without this, a `Show` during a `Hide` would have two
    // pulling it opposite ways.
    fade.Kill();
    fade = Tweens::ChangeFloat(&Material(), "_Alpha", alpha, Seconds).SetTarget(this);
    fade.OnComplete(std::move(onComplete));
}

void LoadingCurtain::Show(Delegate<void()> onComplete)
{
    GetNode().SetActive(true);
    time = 0;
    isEnabled = true;
    FadeTo(1, std::move(onComplete));
    // A loop from an earlier `Show` that hasn't ended yet finds `isEnabled` set again and goes on.
    // A second one beside it would move the pattern at double speed.
    if (!isMoving)
        Move().Forget();
}

void LoadingCurtain::Hide(Delegate<void()> onComplete)
{
    isEnabled = false;
    FadeTo(0, Bind(this, [this, onComplete = std::move(onComplete)] {
               GetNode().SetActive(false);
               if (onComplete)
                   onComplete();
           }));
}

Task<> LoadingCurtain::Move()
{
    isMoving = true;
    while (isEnabled) {
        // The pattern's offset grows by 1 while `DeltaTime` adds up to 25, and `Show` starts it
        // from 0 again.
        time += static_cast<float>(Loop::Get().DeltaTime() / 25);
        Material().SetFloat("_Move", time);
        co_await engine::NextFrame(DestroyToken());
    }
    isMoving = false;
}

// DefaultCanvasFadeController

/// A group's place among the others, its bit, and from where it comes.
struct DefaultCanvasFadeController::Side
{
    std::size_t index;
    Direction direction;
    Vec2 offset;

    static constexpr float MovePosValue = 30;
    static const std::array<Side, 5>& All()
    {
        static constexpr std::array<Side, 5> sides{{{0, Direction::Top, {0, MovePosValue}},
                                                    {1, Direction::Bottom, {0, -MovePosValue}},
                                                    {2, Direction::Center, {}},
                                                    {3, Direction::Right, {MovePosValue, 0}},
                                                    {4, Direction::Left, {-MovePosValue, 0}}}};
        return sides;
    }
    /// The bits of directions and of what may move are the same.
    template <class Flags>
    bool IsIn(Flags flags) const
    {
        return (static_cast<int>(flags) & static_cast<int>(direction)) != 0;
    }
};

void DefaultCanvasFadeController::Awake()
{
    // A missing group still gets an entry, so that an index means the same group in both vectors.
    for (const auto& group : canvasGroups)
        places.push_back(group ? group->GetNode().AnchoredPosition() : Vec2{});
}

CanvasGroup* DefaultCanvasFadeController::GroupOf(const Side& side) const
{
    // Null both for a group left empty and for a list shorter than the five sides.
    return side.index < canvasGroups.size() ? canvasGroups[side.index].Get() : nullptr;
}

Task<> DefaultCanvasFadeController::Show(Direction direction, Movable movable)
{
    if (fadePlaying)
        return {};
    fadePlaying = true;
    Sequence sequence;
    // The flag is cleared when the sequence is killed. The controller may be gone by then, hence
    // the `Ref` instead of a bare `this`.
    sequence.SetTarget(this).OnKill([self = Ref<DefaultCanvasFadeController>(this)] {
        if (self)
            self->fadePlaying = false;
    });
    for (const Side& side : Side::All()) {
        if (side.IsIn(direction) && GroupOf(side))
            FadeIn(sequence, side, side.IsIn(movable));
    }
    return sequence.Wait();
}

void DefaultCanvasFadeController::FadeIn(Sequence& sequence, const Side& side, bool shouldMove)
{
    constexpr float FadeTime = 0.25F;
    CanvasGroup* group = GroupOf(side);
    engine::Node& node = group->GetNode();
    // Shifted from where it stands now, whereas the move below ends at the noted place. A top
    // group resting at y = 0 starts at 30 and comes down.
    if (shouldMove)
        node.SetAnchoredPosition(node.AnchoredPosition() + side.offset);
    group->SetAlpha(0);
    // No input until the group has arrived; `finish` allows it again.
    group->SetInteractable(false);
    // Who goes back finds the screen as he left it.
    const bool isAtOnce = side.direction == Direction::Center &&
                          HistoryManager::GetSceneDisplayType() == SceneDisplayType::Return;
    const float seconds = isAtOnce ? 0 : FadeTime;
    const Vec2 place = side.index < places.size() ? places[side.index] : Vec2{};
    const auto finish = [group = Ref<CanvasGroup>(group)] {
        if (group)
            group->SetInteractable(true);
    };
    // Both start at 0 in the sequence, so fade and move run side by side, and so do all the
    // groups.
    sequence.Insert(0, Tweens::Fade(group, 1, seconds));
    sequence.Insert(0, Tweens::Move(&node, place, seconds).SetEase(Ease::OutQuad).OnComplete(finish));
}

void DefaultCanvasFadeController::SetAll(Direction direction, bool isShow)
{
    Tweens::Kill(this, true); // Else what is still fading in would come after all.
    for (const Side& side : Side::All()) {
        CanvasGroup* group = GroupOf(side);
        if (!group || !side.IsIn(direction))
            continue;
        group->SetInteractable(isShow);
        group->SetAlpha(isShow ? 1 : 0);
    }
}

} // namespace k7n
