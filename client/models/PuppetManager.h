#pragma once

#include "client/frame/SingletonComponent.h"
#include "client/models/PuppetPlacement.h"
#include "engine/core/Task.h"
#include "engine/draw/Texture.h"
#include "engine/math/Math.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Camera;
class PuppetAsset;
} // namespace engine

namespace k7n {

using engine::CancellationToken;
using engine::Own;
using engine::Ref;
using engine::Task;

class PuppetController;

/// A picture of the pool into which a model's camera draws.
class PuppetTexture : public engine::Object
{
public:
    Own<engine::Texture> texture;
    bool active = true;
    int num = 0; ///< Its place in the pool, which changes when others are freed.
};

/// Makes the character models that screens show.
///
///     auto* puppet = co_await PuppetManager::Instance()->GeneratePuppetAsync(
///         file, parent, {0, 0}, PuppetScene::Home, false, true, token);
///     if (puppet)
///         puppet->Fade(1, 0.3F);
///
/// Each model stands far away from all scenes before a camera of its own. What the camera sees is shown as a
/// part of the interface, so it can be faded, layered and lit. Positions are layout units of its picture.
class PuppetManager : public SingletonComponent<PuppetManager>
{
    COMPONENT(PuppetManager)

public:
    /// The one of this run, which is made if need be.
    static PuppetManager& GetOrMake();

    void Initialize(bool isIphoneX);

    /// From an asset that is loaded already; without it, a picture stands in for the model. Null when the
    /// model can't be made. `unloadResource`: what it used may go soon after it has.
    PuppetController* GeneratePuppet(std::string_view filename, engine::Node* parent, engine::Vec2 pos,
                                     PuppetScene scene, bool isSideways = false, bool unloadResource = false);
    PuppetController* GeneratePuppet(Own<engine::PuppetAsset> asset, std::string_view filename,
                                     engine::Node* parent, engine::Vec2 pos, PuppetScene scene,
                                     bool isSideways, bool unloadResource);
    /// Loads it first. The model goes when the token is cancelled, even later on.
    Task<PuppetController*> GeneratePuppetAsync(std::string filename, engine::Node* parent, engine::Vec2 pos,
                                                PuppetScene scene, bool isSideways = false,
                                                bool unloadResource = false, CancellationToken token = {});

    PuppetTexture* GetRenderTexture();
    void DisactiveTexture(int num);
    void ReleaseUnusedTexture();
    /// In five seconds; many models that go together lead to one pass.
    void UnloadUnusedAssets();

    float GetPuppetYOffset(PuppetScene scene, std::string_view kyara_name = {}) const;
    float GetSizeOffset(PuppetScene scene) const;
    static std::string GetAnimatorName(std::string_view puppetModelName);

    /// World units for each layout unit.
    float WorldFactor() const { return world_factor; }
    /// The size on the screen of a model's whole picture.
    engine::Vec2 RawSizeDelta() const { return raw_size_delta; }
    const std::vector<Own<PuppetTexture>>& PuppetTextures() const { return puppetTextures; }

private:
    engine::Camera* GetNewPuppetCamera(std::string_view filename);
    PuppetController* GetNewPuppetController(std::string_view filename, engine::Node* parent);
    Task<> UnloadLater();

    engine::Optional<PuppetSceneSizeOffsetData> puppetSceneSizeOffsetData;
    engine::Optional<PuppetSceneYOffsetData> puppetSceneYOffsetData;
    std::vector<Own<PuppetTexture>> puppetTextures;
    int puppetnum = 0;
    float world_factor = 0.0009F;
    Own<engine::Sprite> defaultImage;
    int texture_width = 1600;
    int texture_height = 900;
    float camera_size = 0.54F;
    engine::Vec2 raw_size_delta{1600, 900};
    bool isUnloading = false;
};

} // namespace k7n
