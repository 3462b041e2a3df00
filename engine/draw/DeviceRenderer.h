#pragma once

#include "engine/draw/Changes.h"
#include "engine/draw/Frame.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sights.h"

#include <memory>
#include <unordered_map>
#include <vector>

namespace engine {

/// Draws the scenes' cameras and canvases with a device.
class DeviceRenderer final : public Renderer
{
public:
    explicit DeviceRenderer(std::unique_ptr<Device> device);
    ~DeviceRenderer() override;

    Vec2 ScreenSize() const override { return screenSize; }
    void Resize(int width, int height) override;
    void SetVerticalSync(bool on) override { device->SetVerticalSync(on); }

    void DrawFrame() override;
    Bitmap Capture() override { return screen->Read(); }
    /// Draws one camera's picture now.
    void DrawCamera(Camera& camera);

    RenderPass* AddPass(Own<RenderPass> pass) override;
    void RemovePass(RenderPass* pass) override;
    RenderPass* FindPass(std::string_view name) const override;

    Statistics LastFrame() const override { return statistics; }
    std::vector<Graphic*> Raycast(Vec2 point) const override;

private:
    /// A step on the way to the finished frame.
    struct Step
    {
        enum class Kind
        {
            Begin, ///< Draws into a target from now on.
            Look,  ///< Sees this part of the world from now on.
            Draw,
            KeepGround,
            Pass
        };
        Kind kind = Kind::Draw;
        DeviceTexture* target = nullptr; ///< Of a pass: if it isn't the one that it found.
        View view;                       ///< Whose camera also says how the target is cleared.
        std::size_t call = 0;
        RenderPass* pass = nullptr;
        bool isGround = false; ///< It stands in the picture of the ground.
        bool isBehind = false; ///< Nobody sees it but through the picture's cover.
    };
    /// A blur that leaves nothing sharp of what lies behind it, and in whose view it stands: the same blur
    /// moves on to each window that opens.
    struct Cover
    {
        const RenderPass* pass = nullptr;
        const Camera* camera = nullptr;
        bool operator==(const Cover&) const = default;
    };
    /// What has stood still for a while below everything that moves: it is drawn once and copied then.
    struct Ground
    {
        std::size_t count = 0; ///< How many of the things shown belong to it.
        bool isKept = false;   ///< The picture shows it.
        Own<DeviceTexture> picture;
        std::size_t still = 0; ///< How many have stood still since the ground was last chosen.
        int frames = 0;
    };
    struct Picture
    {
        Frame frame;
        std::vector<Step> steps;
        Cover cover{};
    };

    void FollowWindow();
    void AdoptSize(int width, int height);
    /// Gives whether anything has changed that can be seen.
    bool UpdateGraphics();
    bool Rests(const Camera* camera) const;
    /// A number for everything about cameras and passes that decides what is drawn.
    std::uint64_t ViewsDigest() const;

    void BuildFrame();
    void AddTarget(const Camera& camera, std::vector<const Camera*>& waiting);
    /// Valid until the next call.
    const Sights& CameraSights(const Camera& camera);
    void AddPicture(Picture& picture, const Sights& seen, const Camera* base, DeviceTexture* target);
    void AddCalls(Picture& picture);
    /// From this one on.
    static void LieBehind(std::vector<Step>& steps, std::size_t first);

    /// Which part of the screen must be drawn anew.
    void FindChanges();
    void FollowGround(std::size_t still);
    /// Gives whether it is another one from now on.
    bool ChooseGround();
    void KeepGround();
    bool IsBlurredAlready(std::span<const Sight> behind);

    void Run(const Picture& picture, bool isNew);
    bool IsDue(const DrawCall& call) const;
    void Look(const View& view);
    void Draw(const DrawCall& call);
    const Shader::Program& Use(const DeviceMaterial* material, Shader::Variant variant);
    void RunPassStep(const Step& step);
    void RunPass(const RenderPass& pass, DeviceTexture& into);
    void GoOnWith(DeviceTexture& into);
    void DrawSquare(const DeviceMaterial* material, int step, DeviceTexture& from, DeviceTexture& to,
                    bool blends);
    DeviceTexture& Keep(Own<DeviceTexture>& texture, Vec2 size, bool hasStencil);
    bool IsHit(const DrawItem& item, Vec2 world) const;

    std::unique_ptr<Device> device;
    std::unique_ptr<TextureStore> textures;
    std::unique_ptr<ShaderStore> shaders;
    PublishedTextures publishedTextures;
    Vec2 screenSize;
    Own<DeviceTexture> screen;
    Own<DeviceTexture> backdrop; ///< What lies behind a blur.
    Own<DeviceTexture> blurred;  ///< The same when it is blurred.
    Own<DeviceTexture> temporaries[2];
    std::vector<Own<RenderPass>> passes;

    mutable DrawOrder order;
    /// Whose pictures nobody sees: what they show isn't followed.
    std::vector<const Camera*> resting;
    Sights sights; ///< On the screen.
    Sights targetSights;
    Picture main;
    Picture onDemand;
    bool isMainOnDevice = false;
    std::vector<Shown> shown; ///< On the screen, in front of the cover.
    std::vector<Shown> shownBlurred;
    std::vector<Shown> nowShown;
    Ground ground;
    Rect changed;           ///< In pixels of the screen.
    bool isBlurred = false; ///< Already: what lies behind the cover needn't be drawn.
    Cover blurredBy;
    std::uint64_t blurredAt = 0; ///< In which frame.
    std::uint64_t seenViews = 0; ///< The views and the order that the last frame was built for.
    std::uint32_t seenOrder = 0;
    Statistics statistics;

    // While drawing.
    DeviceTexture* target = nullptr;
    float view[4] = {1, 1, 0, 0};
    Device::Handle program = 0;
};

} // namespace engine
