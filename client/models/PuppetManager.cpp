/*
 * Builds each model in two halves: a camera with the puppet as its child, which stands under this
 * manager, and a controller under the screen's node, which Init joins to them. GeneratePuppetAsync
 * loads the asset first and then goes the way of GeneratePuppet. The manager also keeps a pool of
 * render textures: GetRenderTexture hands one out, DisactiveTexture gives it back, and
 * UnloadUnusedAssets frees after a delay those that are still unused. Initialize sets the size of
 * new textures and the scale between layout and world.
 */
#include "client/models/PuppetManager.h"

#include "client/assets/LoadFiles.h"
#include "client/assets/ResourceManager.h"
#include "client/models/PuppetController.h"
#include "engine/core/Loop.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"
#include "engine/models/Puppet.h"
#include "engine/scene/Templates.h"

#include <algorithm>

namespace k7n {

using engine::Node;

REGISTER_COMPONENT(PuppetManager, SingletonComponent, puppetSceneSizeOffsetData, puppetSceneYOffsetData,
                   defaultImage, camera_size)

namespace {

constexpr float DistanceBetweenModels = 20;
/// The picture that stands in for a model is far larger than one.
constexpr float DefaultImageScale = 0.07F;
constexpr int UnloadDelay = 5000;

} // namespace

PuppetManager& PuppetManager::GetOrMake()
{
    // The node made here has to bring the instance with it, as the last line relies on it.
    if (!Instance())
        engine::Instantiate("puppetManager", engine::SceneManager::Get().Persistent().AddRoot("Models"));
    return *Instance();
}

void PuppetManager::Initialize(bool /*isIphoneX*/)
{
    raw_size_delta = {2100, 1200};
    // Textures that are already in the pool keep the size they were made with, so this belongs
    // before the first GetRenderTexture.
    texture_width = 2100;
    texture_height = 1200;
    // With a camera_size of 0.54 this is 0.54 * 1.75 / 1050 = 0.0009.
    world_factor = camera_size * 1.75F / 1050;
}

// Models.

engine::Camera* PuppetManager::GetNewPuppetCamera(std::string_view filename)
{
    Node* node = engine::Instantiate("puppetCamera", &GetNode());
    node->SetName(std::string(filename));
    // The count only grows, so no place is used twice: the first model stands at -20, the third at
    // -60.
    node->SetWorldPosition({-DistanceBetweenModels * static_cast<float>(puppetnum), 0});
    auto* camera = node->Get<engine::Camera>();
    camera->orthographicSize = camera_size;
    camera->rendererIndex = -1; // Blurs and screen effects are for the screen on which the picture stands.
    return camera;
}

PuppetController* PuppetManager::GetNewPuppetController(std::string_view filename, Node* parent)
{
    Node* node = engine::Instantiate("puppetController", parent);
    node->SetName(std::string(filename));
    return node->Get<PuppetController>();
}

PuppetController* PuppetManager::GeneratePuppet(std::string_view filename, Node* parent, engine::Vec2 pos,
                                                PuppetScene scene, bool isSideways, bool unloadResource)
{
    return GeneratePuppet(ResourceManager::LoadDirect<engine::PuppetAsset>(filename), filename, parent, pos,
                          scene, isSideways, unloadResource);
}

PuppetController* PuppetManager::GeneratePuppet(Own<engine::PuppetAsset> asset, std::string_view filename,
                                                Node* parent, engine::Vec2 pos, PuppetScene scene,
                                                bool isSideways, bool unloadResource)
{
    if (!parent)
        return nullptr; // Its screen has gone while the model was loading.
    // Raised before the camera is made, whose place depends on it, and after the check, so that a
    // lost parent uses up no place.
    ++puppetnum;
    engine::Camera* camera = GetNewPuppetCamera(filename);
    Node* model = camera->GetNode().AddChild(std::string(filename));
    model->SetLayerMask(camera->GetNode().LayerMask());
    model->SetLocalPosition({});
    float sizeOffset = GetSizeOffset(scene);
    if (asset) {
        model->AddComponent<engine::Puppet>()->SetAsset(std::move(asset));
    } else {
        model->AddComponent<engine::WorldSprite>()->SetSprite(defaultImage);
        sizeOffset *= DefaultImageScale;
    }
    if (isSideways)
        model->SetAngle(90);
    PuppetController* controller = GetNewPuppetController(filename, parent);
    controller->Init(model, camera, pos, GetPuppetYOffset(scene), sizeOffset, unloadResource);
    return controller;
}

Task<PuppetController*> PuppetManager::GeneratePuppetAsync(std::string filename, Node* parent,
                                                           engine::Vec2 pos, PuppetScene scene,
                                                           bool isSideways, bool unloadResource,
                                                           CancellationToken token)
{
    // The parent can be destroyed during the wait. The Ref then gives null, which GeneratePuppet
    // answers with null.
    const Ref<Node> screen = parent;
    co_await LoadFiles<engine::PuppetAsset>({filename}, LoadingSign::Overlay, token);
    // A cancellation that came in as the loading ended stops here, before a model is made that
    // would have to go at once.
    token.ThrowIfCancellationRequested();
    PuppetController* controller =
        GeneratePuppet(filename, screen.Get(), pos, scene, isSideways, unloadResource);
    if (controller)
        controller->DestroyWith(token);
    co_return controller;
}

// Textures.

PuppetTexture* PuppetManager::GetRenderTexture()
{
    // A texture is made only when all others are taken. Its num is then its index, which holds as
    // long as ReleaseUnusedTexture renumbers the pool.
    const auto free = std::ranges::find(puppetTextures, false, [](const auto& t) { return t->active; });
    if (free != puppetTextures.end()) {
        (*free)->active = true;
        return free->Get();
    }
    auto made = engine::New<PuppetTexture>();
    made->texture = engine::Texture::MakeTarget(texture_width, texture_height);
    made->num = static_cast<int>(puppetTextures.size());
    return puppetTextures.emplace_back(std::move(made)).Get();
}

void PuppetManager::DisactiveTexture(int num)
{
    // The texture stays in the pool for the next taker, and an unknown number is ignored. Read num
    // from the PuppetTexture just before the call, as a release may have changed it.
    const auto found = std::ranges::find(puppetTextures, num, [](const auto& t) { return t->num; });
    if (found != puppetTextures.end())
        (*found)->active = false;
}

void PuppetManager::ReleaseUnusedTexture()
{
    std::erase_if(puppetTextures, [](const auto& t) { return !t->active; });
    // Without this, numbers could double: if 1 goes out of 0, 1 and 2, the next new texture would
    // get the size, 2, as its number, and DisactiveTexture would find the older one.
    for (std::size_t i = 0; i < puppetTextures.size(); ++i)
        puppetTextures[i]->num = static_cast<int>(i);
}

void PuppetManager::UnloadUnusedAssets()
{
    if (!isUnloading)
        UnloadLater().Forget();
}

/// The models' assets need no word: they go with the last who holds them.
Task<> PuppetManager::UnloadLater()
{
    isUnloading = true;
    // The wait is tied to the manager's own life, since the lines below it use its members.
    co_await engine::Delay(UnloadDelay, DestroyToken());
    // The flags count as they are after the wait: a texture given back meanwhile goes too, and one
    // taken again stays.
    ReleaseUnusedTexture();
    isUnloading = false;
}

// Placement.

float PuppetManager::GetPuppetYOffset(PuppetScene scene, std::string_view /*kyara_name*/) const
{
    // Without a table the default holds for every scene. The name has no influence on the result.
    return puppetSceneYOffsetData ? puppetSceneYOffsetData->GetYOffsetByPuppetScene(scene)
                                  : PuppetSceneYOffsetData::Default;
}

float PuppetManager::GetSizeOffset(PuppetScene scene) const
{
    return puppetSceneSizeOffsetData ? puppetSceneSizeOffsetData->GetSizeOffsetByPuppetScene(scene)
                                     : PuppetSceneSizeOffsetData::Default;
}

std::string PuppetManager::GetAnimatorName(std::string_view puppetModelName)
{
    // Keeps what stands before the first underscore: "abc_01" gives "abc_animator". A name without
    // one is kept whole, as find then returns npos.
    return std::string(puppetModelName.substr(0, puppetModelName.find('_'))) + "_animator";
}

} // namespace k7n
