/*
 * Turns a model's head, eyes and body after the first finger on the screen, and back to rest when
 * there is none. AddLookFunction makes the target component, lists the parameters that follow it
 * and hands the puppet a function that asks for the position. From then on LookFunction switches
 * the following on and off; until the target exists, it and the calls after it do nothing.
 */
#include "client/models/PuppetController.h"
#include "engine/core/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/models/Puppet.h"
#include "engine/ui/Pointer.h"

#include <algorithm>
#include <array>

/// How a model turns towards the player's finger.
namespace k7n {

using engine::Vec2;

REGISTER_COMPONENT(MarionetteLookTarget, engine::Component)

namespace {

struct LookParameter
{
    std::string_view id;
    bool isVertical;
    float part; ///< Of the parameter's range.
};
constexpr std::array<LookParameter, 6> LookParameters{{{"ParamAngleX", false, 1},
                                                       {"ParamAngleY", true, 1},
                                                       {"ParamEyeBallX", false, 1},
                                                       {"ParamEyeBallY", true, 1},
                                                       {"ParamBodyAngleX", false, 0.6F},
                                                       {"ParamBodyAngleY", true, 0.6F}}};

constexpr float SwitchOffTime = 0.29F;

} // namespace

Vec2 MarionetteLookTarget::GetPosition() const
{
    // Rest is plain zero, without center taken off, so a lifted finger or a return undoes the turn
    // completely.
    if (isReturnZero || !engine::Input::Exists() || engine::Input::Get().Touches().empty())
        return {};
    const engine::Touch& touch = engine::Input::Get().Touches().front();
    if (touch.phase == engine::TouchPhase::Ended || touch.phase == engine::TouchPhase::Canceled)
        return {};
    const Vec2 screen = engine::Renderer::Get().ScreenSize();
    // From a share of the screen to the range -1 to 1: on a screen 1000 wide, x = 750 gives 0.75 *
    // 2 - 1 = 0.5, less center.x.
    return Vec2{touch.position.x / screen.x, touch.position.y / screen.y} * 2 - Vec2{1, 1} - center;
}

void PuppetController::AddLookFunction(Vec2 center)
{
    if (!puppet)
        return;
    // A second call only switches the look on again and ignores its center. Going on from here
    // would list the followers twice and divide the sway weights once more.
    if (lookTarget) {
        LookFunction(true);
        return;
    }
    const engine::PuppetAsset& asset = *puppet->Asset();
    if (asset.parameters.empty()) {
        engine::LogWarning("PUPPET EXPLODE");
        return;
    }
    lookTarget = GetNode().AddComponent<MarionetteLookTarget>();
    lookTarget->Init(center);
    engine::Puppet::Look& look = puppet->look;
    for (const LookParameter& follower : LookParameters) {
        // A parameter that the model lacks is left out. A body angle with a maximum of 10 follows
        // up to 10 * 0.6 = 6.
        if (const int parameter = asset.FindParameter(follower.id); parameter >= 0)
            look.followers.push_back(
                {parameter, follower.isVertical,
                 asset.parameters[static_cast<std::size_t>(parameter)].max * follower.part});
    }
    look.damping = 0.12F;
    look.target = [target = lookTarget] { return target ? target->GetPosition() : Vec2{}; };
    look.isEnabled = true;
    // The quick turns would throw the hair about.
    for (std::size_t i = 0; i < asset.sways.size(); ++i) {
        const std::string& id = asset.parameters[asset.sways[i].destination].id;
        const bool isStrong = id == "ParamPhysics3" || id == "ParamPhysicsA" || id == "ParamPhysicsB";
        puppet->swayWeights[i] /= isStrong ? 35.0F : 20.0F;
    }
}

void PuppetController::LookFunction(bool isLookOn)
{
    if (!puppet || !lookTarget)
        return;
    // A switch-off may still be waiting, and it would disable a look that is switched on here.
    lookTween.Kill();
    // When switching off, the target becomes zero while the look stays enabled, so that the
    // damping carries the model back; disabling it at once would skip that turn.
    lookTarget->isReturnZero = !isLookOn;
    if (isLookOn) {
        puppet->look.isEnabled = true;
        return;
    }
    // The head has this long to turn back.
    lookTween = engine::Tweens::DelayedCall(SwitchOffTime,
                                            [this] {
                                                lookTarget->isReturnZero = false;
                                                puppet->look.isEnabled = false;
                                            })
                    .SetUnscaled()
                    .SetTarget(this);
}

void PuppetController::RemoveLookFunction()
{
    if (lookTarget)
        LookFunction(false);
}

void PuppetController::SetLookFunctionPlusVec(Vec2 lookPosPlusVec, Vec2 canvasSize)
{
    // The canvas counts as 2 wide and 2 high, the scale of GetPosition: 105 units on a canvas 1050
    // wide become 0.2.
    if (lookTarget)
        puppet->look.offset = {2 * lookPosPlusVec.x / canvasSize.x, 2 * lookPosPlusVec.y / canvasSize.y};
}

} // namespace k7n
