/*
 * Puts jointed figures into the node tree, either from an asset at hand or from one loaded by
 * name, and for a mini costume adds the effect that its row names. GenerateCharacterSkeletal looks
 * up the costume, lets GenerateSkeletal load and place the figure, and then has AddEffect pass the
 * effect to it. Nodes may be destroyed during the waits for loading and attaching, so what is
 * needed afterwards is held in a Ref and tested again.
 */
#include "client/models/SkeletalManager.h"

#include "client/assets/ResourceManager.h"
#include "client/models/MiniCharaEffects.h"
#include "engine/core/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

namespace k7n {

using engine::Node;

// The asset's name is read for the node before the asset is moved into the graphic, so these steps
// can't change places. The controller is added once the graphic has its asset. A default material
// is set only when the effect resources name a shader; otherwise the graphic keeps what it has.
SkeletalController* SkeletalManager::Place(Own<engine::SkeletonAsset> asset, Node* parent,
                                           engine::Vec2 localPosition, float localScale,
                                           std::string_view animationName, bool loop)
{
    Node* node = parent->AddChild(asset->name);
    node->SetLayerMask(parent->LayerMask());
    node->SetLocalPosition(localPosition);
    node->SetScale(localScale);
    auto* graphic = node->AddComponent<engine::SkeletonGraphic>();
    graphic->SetRaycastTarget(false);
    graphic->SetAsset(std::move(asset));
    auto* controller = node->AddComponent<SkeletalController>();
    controller->Initialize();
    controller->PlayAnimation(animationName, 0, loop);
    graphic->Refresh();
    if (const std::string& shader =
            MiniCharaEffectResourceManager::Instance().SkeletonGraphickDefaultMaterial;
        !shader.empty())
        controller->SetSkeletonDefaultMaterial(engine::Material::Make(shader));
    return controller;
}

Task<SkeletalController*> SkeletalManager::GenerateSkeletal(std::string fileName, Node* parent,
                                                            engine::Vec2 localPosition, float localScale,
                                                            std::string /*sortingLayer*/,
                                                            int /*sortingOrder*/, std::string animationName,
                                                            bool loop, CancellationToken token)
{
    // The parent may go away during the load; the Ref turns that into a null result at the end
    // instead of a figure placed under a dead parent.
    const Ref<Node> screen = parent;
    auto asset = co_await ResourceManager::LoadAsync<engine::SkeletonAsset>(fileName, token);
    token.ThrowIfCancellationRequested();
    if (!asset) {
        engine::LogWarning("Skeletalを生成できませんでした(" + fileName + ")");
        co_return nullptr;
    }
    co_return screen ? Place(std::move(asset), screen, localPosition, localScale, animationName, loop)
                     : nullptr;
}

namespace {

/// The order of the canvas in which something is drawn.
int OrderAbove(const Node& node)
{
    // Without a canvas above it the node counts as order 0, so its effect gets 1; in a canvas of
    // order 5 the effect gets 6.
    const auto* canvas = node.GetInParent<engine::Canvas>();
    return canvas ? canvas->SortingOrder() : 0;
}

Task<> AddEffect(Ref<SkeletalController> character, const MiniCharaEffectData* data, int order,
                 CharacterId id)
{
    auto* effect =
        engine::Instantiate(data->Effect, character->GetNode().Parent())->Get<MiniCharaEffectBase>();
    const Ref<Node> node = &effect->GetNode();
    // The effect can be destroyed while it is being attached; after the wait neither it nor its
    // node may be touched until this has been tested.
    const Ref<MiniCharaEffectBase> held = effect;
    co_await character->SetItemSkeletal("Move", node, {});
    if (!held)
        co_return;
    held->Init(order + 1, id);
    node->SetScale(10);
    node->SetLocalPosition(data->Position);
}

} // namespace

Task<SkeletalController*>
SkeletalManager::GenerateCharacterSkeletal(engine::Container& container, CostumeMiniId costumeMiniId,
                                           Node* parent, engine::Vec2 localPosition, float localScale,
                                           std::string sortingLayer, int sortingOrder,
                                           std::string animationName, bool loop, CancellationToken token)
{
    const MstCostumeMini* row =
        container.Resolve<ITable>().MstCostumeMiniTable->TryFindByCostumeMiniId(costumeMiniId);
    if (!row)
        co_return nullptr;
    // Copied out before the first wait, so nothing after it reads the row.
    const std::string effectName = row->EffectFileName;
    const CharacterId characterId = row->CharacterId;
    const Ref<SkeletalController> character =
        co_await GenerateSkeletal(row->CostumeMiniFileName, parent, localPosition, localScale, sortingLayer,
                                  sortingOrder, animationName, loop, token);
    // A costume without an effect name, or with one for which GetEffect gives null, still yields
    // its figure.
    const MiniCharaEffectData* effect =
        effectName.empty() ? nullptr : MiniCharaEffectResourceManager::Instance().GetEffect(effectName);
    if (character && effect) {
        co_await AddEffect(character, effect, OrderAbove(character->GetNode()), characterId);
        // Nobody knows this one yet: who has chosen another meanwhile couldn't send it away.
        if (character && token.IsCancellationRequested())
            character->GetNode().Destroy();
        token.ThrowIfCancellationRequested();
    }
    // Null too when the figure was destroyed while its effect was being attached.
    co_return character.Get();
}

} // namespace k7n
