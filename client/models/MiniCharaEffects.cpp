/*
 * Starts a small character's particle systems in that character's colours, and gives access to one
 * lasting object that lists the available effects by name. GetEffect only looks up an entry; Init
 * is what sets an effect going.
 */
#include "client/models/MiniCharaEffects.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"

#include <algorithm>

namespace k7n {

COMPONENT_FIELDS(MiniCharaEffectBase, engine::Component)
REGISTER_COMPONENT(MiniCharaHanaEffectController, MiniCharaEffectBase, eff_1, eff_2, eff_3, eff_4, colors)
REGISTER_COMPONENT(MiniCharaEffectResourceManager, engine::Component, SkeletonGraphickDefaultMaterial,
                   EffectDatas)

void MiniCharaHanaEffectController::Init(int orderInLayer, CharacterId characterId)
{
    // Colours are counted from character 1, which takes colors[0]. An id of 0 wraps round to a
    // huge index and so, like an id past the end, gets the default colours.
    const auto index = static_cast<std::size_t>(characterId) - 1;
    const HanaEffectColor color = index < colors.size() ? colors[index] : HanaEffectColor{};
    const auto* canvas = GetInParent<engine::Canvas>();
    const std::string layer = canvas ? canvas->SortingLayer() : "Default";
    const auto play = [&](const Systems& systems, const engine::Color& start) {
        for (const auto& system : systems) {
            system->SetSorting(layer, orderInLayer);
            // Stopped and emptied before the new colour is set, so a repeated Init starts over.
            system->Stop();
            system->Clear();
            system->SetStartColor(start);
            system->Play();
        }
    };
    play(eff_1, color.Eff_1);
    play(eff_2, color.Eff_2);
    play(eff_3, color.Eff_3);
    play(eff_4, color.Eff_4);
}

MiniCharaEffectResourceManager& MiniCharaEffectResourceManager::Instance()
{
    // Made at the first call under the persistent scene, and made again should the Ref have become
    // empty.
    static engine::Ref<MiniCharaEffectResourceManager> instance;
    if (!instance)
        instance = engine::Instantiate("miniCharaEffects",
                                       engine::SceneManager::Get().Persistent().AddRoot("Effects"))
                       ->Get<MiniCharaEffectResourceManager>();
    return *instance;
}

const MiniCharaEffectData* MiniCharaEffectResourceManager::GetEffect(std::string_view fileName) const
{
    const auto found = std::ranges::find(EffectDatas, fileName, &MiniCharaEffectData::Effect);
    // Points into EffectDatas, so it must not be kept across changes to that vector.
    return found == EffectDatas.end() ? nullptr : &*found;
}

} // namespace k7n
