#pragma once

#include "client/frame/Mvp.h"
#include "engine/ui/Pointer.h"

#include <functional>

namespace engine {
class ScrollView;
}

namespace k7n {

/// A picture that two fingers make larger, within what still covers its window.
class ZoomArea
{
public:
    static constexpr float ZoomMin = 1;
    static constexpr float ZoomMax = 3;

    void SetUp(const engine::Node& picture, const engine::Node& window);
    /// Makes the picture larger by this much, and keeps it over the window.
    void Zoom(engine::Node& picture, float distance) const;
    /// The nearest place at which a picture of this scale covers the window.
    engine::Vec2 Adjust(engine::Vec2 place, float scale) const;

private:
    engine::Vec2 map;    ///< At scale 1.
    engine::Vec2 canvas; ///< The window.
};

/// A map that two fingers zoom and one finger pans.
class MapPinchInOut : public engine::Component, public engine::IDrag
{
    COMPONENT(MapPinchInOut)

public:
    void Zoom(float distance) { area.Zoom(*map, distance); }

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

protected:
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Task<> Pinch(CancellationToken token);

    float zoomSpeed = 0.005F;
    Ref<engine::Node> map;
    Ref<engine::ScrollView> scrollRect;
    engine::Optional<engine::Node> thisCanvas;
    ZoomArea area;
    engine::CancellationSource pinch;
};

/// A picture that fills the screen: a tap closes it, a finger moves it.
class PinchInPinchOut : public engine::Component,
                        public engine::IPointerDown,
                        public engine::IPointerEnterExit,
                        public engine::IDrag
{
    COMPONENT(PinchInPinchOut)

public:
    void SetOnClick(Delegate<void()> action) { OnClick = std::move(action); }

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

protected:
    void Start() override;
    void OnDestroy() override;

private:
    Task<> WatchTouches(CancellationToken token);

    Ref<engine::Node> target;
    Ref<engine::ScrollView> scrollRect;
    bool canDragWhenScale1 = true;
    Delegate<void()> OnClick;
    engine::CancellationSource watch;
    bool isDrag = false;
};

} // namespace k7n
