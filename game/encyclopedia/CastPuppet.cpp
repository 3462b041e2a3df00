#include "game/encyclopedia/CastPuppet.h"

#include "client/assets/ResourceManager.h"
#include "client/media/AudioManager.h"
#include "client/models/PuppetPlacement.h"
#include "engine/core/Loop.h"
#include "engine/models/PuppetAsset.h"

namespace k7n::StaffData {

REGISTER_COMPONENT(CastPuppet, Component, places)

namespace {

constexpr float FadeSeconds = 0.3F;

void SendAway(PuppetController* puppet)
{
    if (!puppet)
        return;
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
    if (token.IsCancellationRequested())
        co_return;
    const auto [place, scale] = places->GetPosAndScaleByCharacterId(character);
    PuppetController* made = PuppetManager::GetOrMake().GeneratePuppet(asset, fileName, &GetNode(), place,
                                                                       PuppetScene::StaffData, false, true);
    if (!made)
        co_return;
    SendAway(puppet);
    puppet = made;
    made->Get<engine::Canvas>()->SetOverrideSorting(false); // Behind whatever comes later in the scene.
    made->SetScale(scale, 0);
    made->Fade(1, FadeSeconds);
}

void CastPuppet::Clear()
{
    loading.Cancel();
    if (puppet)
        puppet->GetNode().Destroy();
}

Task<> CastPuppet::Speak(SpokenLine line, Delegate<void()> onSpoken, CancellationToken token)
{
    const Ref<PuppetController> speaker = puppet;
    const Ref<engine::AudioPlayer> player =
        AudioManager::Instance->PlayVoice(line.sheet, line.cue, {}, true, token);
    if (player) {
        if (speaker)
            speaker->SetPuppetMotions(std::move(line.motions), player, token).Forget();
        co_await AudioManager::WaitUntilEnd(player, token);
    }
    if (token.IsCancellationRequested())
        co_return;
    onSpoken();
    if (player)
        co_await engine::Delay(static_cast<int>(line.endTime * 1000), token);
    if (speaker && !token.IsCancellationRequested())
        speaker->StopMotion();
}

void CastPuppet::Rest()
{
    if (puppet)
        puppet->StopMotion();
}

} // namespace k7n::StaffData
