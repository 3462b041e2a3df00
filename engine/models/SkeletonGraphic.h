#pragma once

#include "engine/anim/Animated.h"
#include "engine/draw/Graphic.h"
#include "engine/models/SkeletonAnimation.h"

#include <optional>
#include <string>

namespace engine {

/// Shows a small jointed figure as part of the interface.
class SkeletonGraphic : public Graphic, private Animated
{
    COMPONENT(SkeletonGraphic)

public:
    void SetAsset(Own<SkeletonAsset> value);
    const SkeletonAsset* Asset() const { return asset.Get(); }
    std::optional<SkeletonAnimationState> state;
    float timeScale = 1;

    /// Throws when there is no such skin.
    void SetSkin(std::string_view name);
    std::string_view Skin() const { return skin ? std::string_view(skin->name) : std::string_view(); }
    void SetSlotsToSetupPose();
    /// Lets this time pass and shows the result; 0 shows changes at once.
    void Refresh(float seconds = 0);

    /// Shows another picture in place of an atlas, on this figure alone; none gives the atlas back.
    void SetAtlasTexture(int atlas, Own<Texture> texture);
    Texture* AtlasTexture(int atlas) const;

    const SkeletonPose& Pose() const { return pose; }
    /// Called when the bones have moved.
    Event<> moved;

    void BuildMesh(MeshBuilder& mesh) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Animate(double delta, double unscaledDelta) override;
    void PlaceBones();

    Own<SkeletonAsset> asset;
    const SkeletonAsset::Skin* skin = nullptr;
    std::vector<Own<Texture>> replaced; ///< By atlas.
    SkeletonPose pose;
    std::vector<Affine> places;
};

/// Keeps an object for each bone where the bone is, so that things can hang on them.
class SkeletonUtility : public Component
{
    COMPONENT(SkeletonUtility)

public:
    /// Makes an object for each bone, below one another as the bones are.
    void SpawnHierarchy();

private:
    void Follow();
    std::vector<Ref<Node>> followers;
};

} // namespace engine
