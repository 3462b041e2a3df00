#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Graphic.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

/// A step that works on a camera's whole picture: blurs, full-screen effects, copies for materials. Passes
/// run after the graphics whose sorting lies before `order`, and before the rest.
class RenderPass : public Object
{
public:
    std::string name;
    bool isActive = false;
    int rendererIndex = -1;  ///< Runs for cameras with this index; -1 for all.
    std::string beforeLayer; ///< Runs before this sorting layer is drawn; empty: at the end.
    int beforeOrder = 0;
    Own<Material> material;
    int steps = 1; ///< The shader runs with `PASS` from 0 to n-1, each on the result of the one before.
    /// The steps work on a picture that is this many times smaller, if the whole one has so many lines;
    /// larger ones shrink more.
    int shrink = 1;
    static constexpr float Lines = 900;
    /// Nothing of the sharp picture is left to see. If the steps work on a much smaller one, what lies behind
    /// is drawn half as fine: nobody sees the difference, and it takes a quarter of the time.
    bool coversAll = false;
    /// Leaves the picture unchanged and offers the result to all materials under this name.
    std::string publishAs;
};

/// A blur of all that lies below a sorting layer and order; inactive at first. Its material has the
/// properties
/// `_Sigma`, `_BlurAmount`, `_KernelStep`, `_BlurDensityRatio` (0 to 1 fades it in) and `_Color` (a tint
/// whose alpha says how much it covers).
Own<RenderPass> MakeBlurPass(std::string name, std::string beforeLayer, int beforeOrder);

/// The graphics device: window or headless, and everything that is drawn with it.
class Renderer : public Object
{
public:
    struct Settings
    {
        std::string title;
        int width = 1600;
        int height = 900;
        bool isHeadless = false;
        bool isDrawing = true; ///< False: no device; order, sizes and touches work all the same.
    };
    /// Throws with the reason when there is no display or no suitable driver.
    static Own<Renderer> Make(const Settings& settings);
    static Renderer& Get();
    static bool Exists();

    virtual Vec2 ScreenSize() const = 0; ///< In pixels.
    /// Changes the window's size. When the player does so, it is noticed with the next frame.
    virtual void Resize(int width, int height) = 0;
    virtual void SetVerticalSync(bool on) = 0;

    /// Draws all cameras; the app calls it once a frame.
    virtual void DrawFrame() = 0;
    /// What the last frame shows.
    virtual Bitmap Capture() = 0;

    virtual RenderPass* AddPass(Own<RenderPass> pass) = 0;
    virtual void RemovePass(RenderPass* pass) = 0;
    virtual RenderPass* FindPass(std::string_view name) const = 0;

    struct Statistics
    {
        int drawCalls = 0;
        int graphics = 0;
        int rebuilt = 0; ///< Graphics whose mesh was made anew.
    };
    virtual Statistics LastFrame() const = 0;

    /// The graphics under a screen point that catch touches, front ones first.
    virtual std::vector<Graphic*> Raycast(Vec2 screen) const = 0;
};

} // namespace engine
