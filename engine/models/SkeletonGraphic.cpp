/*
 * Poses a jointed figure and turns it into textured quads. Each refresh advances the animation
 * state, rebuilds the pose from the setup values, lets the state change it and multiplies the
 * bones' transforms from parent to child; building the mesh then reads the result. An asset must
 * be set before skins, slots or refreshes are used, because those reach through it unchecked. The
 * second component mirrors the bones' local poses onto a tree of nodes, driven by the event that a
 * refresh raises.
 */
#include "engine/models/SkeletonGraphic.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

REGISTER_COMPONENT(SkeletonGraphic, Graphic, timeScale)
REGISTER_COMPONENT(SkeletonUtility, Component)

void SkeletonGraphic::SetAsset(Own<SkeletonAsset> value)
{
    // The state was made from the old asset, so it goes first; the skin points into the asset and
    // is cleared with it.
    state.reset();
    asset = std::move(value);
    skin = nullptr;
    replaced.clear();
    if (!asset)
        return;
    state.emplace(*asset);
    replaced.resize(asset->textures.size());
    skin = &asset->skins.front();
    SetSlotsToSetupPose();
    Refresh();
}

void SkeletonGraphic::OnEnable()
{
    Graphic::OnEnable();
    StartAnimating();
}

void SkeletonGraphic::OnDisable()
{
    StopAnimating();
    Graphic::OnDisable();
}

void SkeletonGraphic::SetSkin(std::string_view name)
{
    const auto found = std::ranges::find(asset->skins, name, &SkeletonAsset::Skin::name);
    if (found == asset->skins.end())
        throw std::invalid_argument("there is no skin " + std::string(name));
    skin = &*found;
    SetDirty();
}

void SkeletonGraphic::SetSlotsToSetupPose()
{
    pose.pictures.clear();
    for (const SkeletonAsset::Slot& slot : asset->slots)
        pose.pictures.emplace_back(slot.picture);
}

void SkeletonGraphic::Animate(double delta, double /*unscaledDelta*/)
{
    // At a time scale of 0 nothing is refreshed, so changes made meanwhile need a call of Refresh
    // to show.
    if (asset && timeScale != 0)
        Refresh(static_cast<float>(delta) * timeScale);
}

void SkeletonGraphic::Refresh(float seconds)
{
    const KeepAlive keep(this); // Whoever hears of an end may take the figure away.
    state->Update(seconds);
    if (IsDestroyed())
        return;
    // Tracks work on top of the setup pose, so each refresh starts from it; otherwise their
    // changes would pile up from one to the next.
    pose.bones.clear();
    for (const SkeletonAsset::Bone& bone : asset->bones)
        pose.bones.push_back(bone.setup);
    SetSlotsToSetupPose();
    state->Apply(pose);
    PlaceBones();
    moved();
    SetDirty();
}

void SkeletonGraphic::PlaceBones()
{
    places.resize(pose.bones.size());
    for (std::size_t i = 0; i < places.size(); ++i) {
        const SkeletonAsset::Pose& bone = pose.bones[i];
        const Affine local = Affine::Make(bone.position, 0, 0, bone.angle, bone.scale);
        const int parent = asset->bones[i].parent;
        // Works in one pass because parents come first. Without turning or scaling, a bone at (5,
        // 0) below one at (10, 0) gets its place at (15, 0).
        places[i] = parent < 0 ? local : places[static_cast<std::size_t>(parent)] * local;
    }
}

void SkeletonGraphic::SetAtlasTexture(int atlas, Own<Texture> texture)
{
    replaced.at(static_cast<std::size_t>(atlas)) = std::move(texture);
    SetDirty();
}

Texture* SkeletonGraphic::AtlasTexture(int atlas) const
{
    const auto index = static_cast<std::size_t>(atlas);
    return replaced[index] ? replaced[index].Get() : asset->textures[index].Get();
}

void SkeletonGraphic::BuildMesh(MeshBuilder& mesh)
{
    if (!asset)
        return;
    Texture* begun = nullptr;
    for (std::size_t i = 0; i < asset->slots.size(); ++i) {
        if (pose.pictures[i].empty())
            continue;
        const SkeletonAsset::Picture* picture =
            asset->FindPicture(skin, static_cast<int>(i), pose.pictures[i]);
        Texture* texture = picture ? AtlasTexture(picture->atlas) : nullptr;
        if (!texture)
            continue;
        // Slots keep their order, as later ones lie in front, so a new part begins at each change
        // of texture: A, A, B, A gives three parts.
        if (texture != begun)
            mesh.Begin(begun = texture);
        const SkeletonAsset::Pose& at = picture->place;
        const Affine place = places[static_cast<std::size_t>(asset->slots[i].bone)] *
                             Affine::Make(at.position, 0, 0, at.angle, at.scale);
        // Takes a corner of the unit square and centres it on the picture's place: with a size of
        // 100 by 40, (0, 0) becomes (-50, -20) and (1, 1) becomes (50, 20).
        const auto corner = [&](float x, float y) {
            const Vec2 part{x, y};
            return Vertex{place.Apply((part - Vec2{0.5F, 0.5F}) * picture->size),
                          picture->uv.Min() + part * picture->uv.Size(), part, color.WithAlpha(1)};
        };
        mesh.AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
    }
}

// SkeletonUtility

void SkeletonUtility::SpawnHierarchy()
{
    auto* graphic = Get<SkeletonGraphic>();
    if (!graphic || !graphic->Asset() || !followers.empty())
        return;
    for (const SkeletonAsset::Bone& bone : graphic->Asset()->bones) {
        // The parent's node has already been made, since followers are added in the order of the
        // bones.
        Node* parent = bone.parent < 0 ? &GetNode() : followers[static_cast<std::size_t>(bone.parent)].Get();
        Node* follower = parent->AddChild(bone.name);
        follower->SetSizeDelta({});
        follower->SetLayerMask(GetNode().LayerMask());
        followers.emplace_back(follower);
    }
    graphic->moved.Add({this, &SkeletonUtility::Follow});
    Follow();
}

void SkeletonUtility::Follow()
{
    // Local values are enough here, because the nodes are nested as the bones are.
    const SkeletonPose& pose = Get<SkeletonGraphic>()->Pose();
    for (std::size_t i = 0; i < followers.size(); ++i) {
        if (Node* follower = followers[i].Get()) {
            follower->SetLocalPosition(pose.bones[i].position);
            follower->SetAngle(pose.bones[i].angle);
            follower->SetScale(pose.bones[i].scale);
        }
    }
}

} // namespace engine
