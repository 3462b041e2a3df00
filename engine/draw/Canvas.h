#pragma once

#include "engine/draw/Graphic.h"

#include <string>

namespace engine {

class Camera;

/// The order of the named sorting layers; later ones lie in front. Layers of equal rank ("Default" and
/// "StoryScene") are mixed by their orders alone.
int SortingLayerRank(std::string_view layer);

/// The space of the interface: 1600 x 900 units, expanding with the window's shape. What lies below it is
/// drawn in tree order. A nested canvas can leave that order for one of its own.
class Canvas : public Component
{
    COMPONENT(Canvas, Component, mode, sortingLayer, sortingOrder, overrideSorting, camera, referenceSize)

public:
    enum class Mode
    {
        Overlay,
        Camera
    };

    Mode GetMode() const { return mode; }
    void SetMode(Mode value);
    void SetCamera(Camera* value);
    Camera* GetCamera() const { return camera; }
    const std::string& SortingLayer() const { return sortingLayer; }
    int SortingOrder() const { return sortingOrder; }
    void SetSorting(std::string_view layer, int order);
    void SetSortingOrder(int order) { SetSorting(sortingLayer, order); }
    void SetOverrideSorting(bool value);
    bool IsRoot() const;
    void SetReferenceSize(Vec2 size);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Renderer;
    Mode mode = Mode::Camera;
    std::string sortingLayer = "Default";
    int sortingOrder = 0;
    bool overrideSorting = false;
    Ref<Camera> camera;
    Vec2 referenceSize{1600, 900};
};

/// Fades, mutes or lets touches through for everything below it.
class CanvasGroup : public Component
{
    COMPONENT(CanvasGroup, Component, alpha, interactable, blocksRaycasts, ignoreParentGroups)

public:
    float Alpha() const { return alpha; }
    void SetAlpha(float value);
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);
    bool BlocksRaycasts() const { return blocksRaycasts; }
    void SetBlocksRaycasts(bool value) { blocksRaycasts = value; }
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
