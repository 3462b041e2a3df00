#pragma once

#include "engine/scene/Node.h"

#include <string>
#include <string_view>

namespace engine {

class Camera;

/// The order of the named sorting layers; later ones lie in front. Layers of equal rank ("Default" and
/// "StoryScene") are mixed by their orders alone.
int SortingLayerRank(std::string_view layer);

/// The space of the interface: 1600 x 900 units, expanding with the window's shape. What lies below it is
/// drawn in tree order. A nested canvas can leave that order for one of its own.
///
/// A root canvas places and sizes its own node so that it fills what its camera sees: its units differ from
/// the world's. An overlay lies above all cameras, and the world's units are the screen's pixels; so does any
/// other canvas while there is no camera.
class Canvas : public Component
{
    COMPONENT(Canvas)

public:
    Canvas() : Component(Role::Canvas) {}

    enum class Mode
    {
        Overlay,
        Camera
    };

    void SetMode(Mode value);
    void SetCamera(Camera* value);
    Camera* GetCamera() const { return camera; }
    const std::string& SortingLayer() const { return sortingLayer; }
    int SortingOrder() const { return sortingOrder; }
    void SetSorting(std::string_view layer, int order);
    void SetSortingOrder(int order) { SetSorting(sortingLayer, order); }
    void SetOverrideSorting(bool value);
    bool OverridesSorting() const { return overrideSorting; }
    bool IsRoot() const;
    void SetReferenceSize(Vec2 size);
    /// Its own camera or else the main one; none if it lies above all.
    Camera* ShownBy() const;
    /// Adapts a root canvas to the screen and its camera; happens by itself before each frame is drawn.
    void Fit();
    static void FitAll();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Mode mode = Mode::Camera;
    std::string sortingLayer = "Default";
    int sortingOrder = 0;
    bool overrideSorting = false;
    Optional<Camera> camera;
    Vec2 referenceSize{1600, 900};
};

/// Where a point of the screen (pixels from its lower left corner) lies in a node's own space, seen through
/// the camera that shows the node; and back.
Vec2 ScreenToLocal(const Node& node, Vec2 screen);
Vec2 LocalToScreen(const Node& node, Vec2 local);

/// Fades, mutes or lets touches through for everything below it.
class CanvasGroup : public Component
{
    COMPONENT(CanvasGroup, Component, alpha, interactable, blocksRaycasts, ignoreParentGroups)

public:
    CanvasGroup() : Component(Role::CanvasGroup) {}

    float Alpha() const { return alpha; }
    void SetAlpha(float value);
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);
    bool BlocksRaycasts() const { return blocksRaycasts; }
    void SetBlocksRaycasts(bool value);
    bool IgnoresParentGroups() const { return ignoreParentGroups; }

    /// What all groups above a node make of it together.
    struct Effect
    {
        float alpha = 1;
        bool interactable = true;
        bool blocksRaycasts = true;
    };
    static Effect Of(const Node& node);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    float alpha = 1;
    bool interactable = true;
    bool blocksRaycasts = true;
    bool ignoreParentGroups = false;
};

} // namespace engine
