#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace engine {

/// Draws the nodes of its layers, to the screen or into a texture. A base camera has a stack of cameras that
/// draw on top of its picture, ordered by depth.
class Camera : public Component
{
    COMPONENT(Camera, Component, orthographicSize, depth, tag, background, clears, isOverlay, cullingMask,
              rendererIndex)

public:
    Camera();
    ~Camera() override;

    /// The screen's base camera: the active one with no target that no stack holds; the highest depth wins.
    static Camera* Main();

    float orthographicSize = 5; ///< Half the height that it sees, in world units.
    float depth = 0;
    std::string tag;
    Color background{0, 0, 0, 1};
    bool clears = true;
    bool isOverlay = false; ///< Draws only as part of a stack.
    int cullingMask =
        1; ///< The layers of the game's world that it sees. Canvases name their camera themselves.
    int rendererIndex = 0; ///< Which set of passes runs for it.
    Own<Texture> target;   ///< Where it draws instead of the screen.

    const std::vector<Ref<Camera>>& Stack() const { return stack; }
    void AddToStack(Camera* camera);
    void RemoveFromStack(Camera* camera);
    void SortStack();

    /// Draws now, outside the frame: for pictures taken on demand.
    void Render();

    /// Pixels of the window (or target), from its lower left corner.
    Vec2 ScreenToWorld(Vec2 screen) const;
    Vec2 WorldToScreen(Vec2 world) const;
    /// What it sees, in world units.
    Rect View() const;
    /// In pixels: the target's size, or the screen's.
    Vec2 PictureSize() const;
    /// All active ones, in the order in which they were switched on.
    static const std::vector<Camera*>& All();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::vector<Ref<Camera>> stack;
};

} // namespace engine
