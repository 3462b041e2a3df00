/*
 * Shows a character's model, swaps it for another with a crossfade, and lets it speak or stop
 * moving. Loads run asynchronously and share one cancellation source, through which a newer Show,
 * Clear and the component's end call off a load under way.
 */
#include "game/encyclopedia/CastPuppet.h"

#include "client/assets/ResourceManager.h"
#include "client/media/AudioManager.h"
#include "client/models/PuppetPlacement.h"
#include "engine/models/PuppetAsset.h"

namespace k7n::StaffData {

REGISTER_COMPONENT(CastPuppet, Component, places)

namespace {

constexpr float FadeSeconds = 0.3F;

void SendAway(PuppetController* puppet)
{
    if (!puppet)
        return;
    // The node may be gone before the fade ends, for instance with its scene, so the callback
    // checks it again.
    const Ref<engine::Node> model(&puppet->GetNode());
    puppet->Fade(0, FadeSeconds, engine::Ease::Linear, {puppet, [model] {
                                                            if (model)
                                                                model->Destroy();
                                                        }});
}

} // namespace

Task<> CastPuppet::Show(std::string fileName, CharacterId character)
{
    const CancellationToken token = loading.Renew();
    const auto asset = co_await ResourceManager::LoadAsync<engine::PuppetAsset>(fileName, token);
    // Without this check a load that finishes late could put its model over a newer one, or bring
    // one back after Clear.
    if (token.IsCancellationRequested())
        co_return;
    const auto [place, scale] = places->GetPosAndScaleByCharacterId(character);
    PuppetController* made = PuppetManager::GetOrMake().GeneratePuppet(asset, fileName, &GetNode(), place,
                                                                       PuppetScene::StaffData, false, true);
    if (!made)
        co_return;
    // The old model leaves only once the new one exists, so a failed attempt keeps it in place.
    // Both are visible during the fade.
    SendAway(puppet);
    puppet = made;
    made->Get<engine::Canvas>()->SetOverrideSorting(false); // Behind whatever comes later in the scene.
    made->SetScale(scale, 0);
    made->Fade(1, FadeSeconds);
}

void CastPuppet::Clear()
{
    // Cancelled first, so no pending load adds a model afterwards. The current one vanishes
    // without a fade.
    loading.Cancel();
    if (puppet)
        puppet->GetNode().Destroy();
}

Task<> CastPuppet::Speak(SpokenLine line, Delegate<void()> onSpoken, CancellationToken token)
{
    return k7n::Speak(*audio, puppet, std::move(line), std::move(token), std::move(onSpoken));
}

void CastPuppet::Rest()
{
    if (puppet)
        puppet->StopMotion();
}

} // namespace k7n::StaffData
