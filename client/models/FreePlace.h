#pragma once

#include "engine/scene/Node.h"

#include <optional>
#include <vector>

namespace engine {
class CanvasGroup;
class Scene;
} // namespace engine

namespace k7n {

/// Where a node, or a part of it, lies in another one.
engine::Rect RectIn(const engine::Node& parent, const engine::Node& node);
engine::Rect RectIn(const engine::Node& parent, const engine::Node& node, const engine::Rect& part);
engine::Rect Widened(const engine::Rect& rect, float by);

/// Marks what words over a screen leave in sight: a face in a picture, or a title. Those of models are known.
class InSight : public engine::Component
{
    COMPONENT(InSight)

public:
    /// A sign may rather be hidden whole than a face: 0.5 is worth as much as a small word.
    float worth = 40;
};

/// Brings notices in where they cover nothing that counts on the screen below, near its upper right corner if
/// that can be. Moves the node in which they stand. Beside the largest windows is no room: then they wait.
class NoticePlace : public engine::Component, public engine::ILateUpdate
{
    COMPONENT(NoticePlace)

public:
    void LateUpdate() override;

private:
    void Hide();
    /// None where they would lie on a window.
    std::optional<engine::Vec2> WayToFreePlace(const engine::Scene& screen) const;

    engine::Ref<engine::CanvasGroup> look; ///< Invisible until the screen has come to rest.
    engine::Ref<engine::Node> notices;
    engine::Ref<engine::Node> rest; ///< Lies where the first one comes to rest.
    bool isShown = false;
    double start = 0;
    double nextLook = 0;
};

/// Looks for the place where something lies on a screen without covering what counts there.
class FreePlace
{
public:
    static constexpr float Never = 1000;

    /// In the layer's units; whatever is placed stays within the room, and would like to be near the wish,
    /// above all in height. Its parts count from its lower left corner. The first one is a full
    /// rectangle; behind the others, such as a head, something always looks out.
    FreePlace(const engine::Node& layer, engine::Rect room, engine::Vec2 wish,
              std::vector<engine::Rect> parts)
        : layer(layer), room(room), wish(wish), parts(std::move(parts))
    {
    }

    /// A rectangle, how much it matters that it is seen, and how ugly it is when only a piece of it is left:
    /// half a word looks worse than none.
    void Add(const engine::Rect& rect, float worth, float cut = 0)
    {
        if (rect.width > 0 && rect.height > 0)
            things.push_back({rect, worth, cut});
    }
    /// Everything that a screen shows to be looked at, read or touched, but for the layer's own.
    void AddScreen(const engine::Scene& screen);
    /// The lower left corner of the best place, which is the wished one if it can be.
    engine::Vec2 Find() const;

private:
    struct Thing
    {
        engine::Rect rect;
        float worth;
        float cut;
    };
    float CostOf(engine::Vec2 place, float known) const;
    float CostOf(const Thing& thing, engine::Vec2 place) const;

    const engine::Node& layer;
    engine::Rect room;
    engine::Vec2 wish;
    std::vector<engine::Rect> parts;
    std::vector<Thing> things;
};

} // namespace k7n
