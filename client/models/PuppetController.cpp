/*
 * Runs one character model on a screen: a camera draws it into a texture borrowed from
 * PuppetManager, and a raw image shows that texture. Init has to come first, as it ties these
 * together and hooks UpdateModel into the model. The Play methods start cross-fades in the
 * animator or tweens on member values; UpdateModel then writes those values over what the
 * animation produced in each frame. Enabling and disabling wake the model and put it to rest, and
 * destruction hands the texture back.
 */
#include "client/models/PuppetController.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Camera.h"
#include "engine/models/Puppet.h"
#include "schema/master/Voices.h"

#include <algorithm>
#include <array>

namespace k7n {

using engine::Tween;
using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(PuppetController, engine::Component)

namespace {

constexpr int BodyLayer = 0;
constexpr int FaceLayer = 1;
constexpr float BodyFade = 0.75F;
constexpr float FaceFade = 0.35F;
constexpr float HarmonicDuration = 4;
// A wait in seconds, over eleven days long, so in practice only the next motion ends it.
constexpr float Never = 1'000'000;

/// During these the whole face belongs to the motion.
constexpr std::array<std::string_view, 2> specialMouthMotion{"sp_1st_anniversary", "sp_1st_card"};

} // namespace

void PuppetController::Init(engine::Node* puppetObj, engine::Camera* camera, Vec2 startPosition,
                            float yOffset, float sizeOffset, bool unloads)
{
    puppet_cam = camera;
    y_offset = yOffset;
    size_offset = sizeOffset;
    unloadResource = unloads;
    render_tex = PuppetManager::Instance()->GetRenderTexture();
    puppet = puppetObj->Get<engine::Puppet>();
    isNotExistFileName = !puppet;
    puppet_trans = puppetObj;
    raw_img = Get<engine::RawImage>();
    canv = Get<engine::Canvas>();

    camera->target = render_tex->texture;
    raw_img->SetTexture(render_tex->texture);
    GetNode().SetSizeDelta(PuppetManager::Instance()->RawSizeDelta());
    ResetAlpha();
    start_pos = startPosition;
    SetPos(start_pos);
    // Multiplies the scale the node came with. GetScale divides by size_offset again, so that must
    // not be 0.
    if (size_offset != 1)
        puppet_trans->SetScale(puppet_trans->Scale() * size_offset);

    if (isNotExistFileName) {
        engine::LogWarning("Puppetリソースの読み込みに失敗しました");
        return;
    }
    std::ranges::fill(puppet->harmonic.durations, HarmonicDuration);
    puppet->mouth.blend = engine::Puppet::Mouth::Blend::Additive;
    // Holds the model still only until ResetMotion below, whose PlayAnimation sets the speed to 1.
    puppet->animator->speed = 0;
    puppet->animated = {this, &PuppetController::UpdateModel};
    FindParameters();
    ResetMotion();
}

void PuppetController::FindParameters()
{
    const engine::PuppetAsset& asset = *puppet->Asset();
    // Without parameters the indices stay at -1, and UpdateModel skips what has no index.
    if (asset.parameters.empty()) {
        engine::LogWarning("PUPPET EXPLODE");
        return;
    }
    // Filled by position, so this order must match the fields of Parameters.
    params = {asset.FindParameter("ParamCheek"),      asset.FindParameter("ParamTeremimi"),
              asset.FindParameter("ParamEyeBallX"),   asset.FindParameter("ParamMouthForm"),
              asset.FindParameter("ParamMouthForm2"), {}};
    for (std::size_t i = 0; i < asset.parameters.size(); ++i) {
        const std::string& id = asset.parameters[i].id;
        // Matches any id that contains these words, so ids with something added before or after
        // count as eyes as well.
        if (id.find("ParamEyeLOpen") != std::string::npos || id.find("ParamEyeROpen") != std::string::npos)
            params.eyes.push_back(static_cast<int>(i));
    }
}

void PuppetController::DestroyWith(const CancellationToken& token)
{
    // The callback holds a Ref rather than this, so a node that is already gone is left alone.
    removal = token.Register([node = Ref<engine::Node>(&GetNode())] {
        if (node)
            node->Destroy();
    });
}

// Place and look.

Vec2 PuppetController::GetRealPosVector(Vec2 new_pos) const
{
    // The offset is added after scaling and is therefore in world units. With a factor of 0.01 and
    // y_offset -1, the place (100, 0) becomes (1, -1).
    return new_pos * PuppetManager::Instance()->WorldFactor() + Vec2{0, y_offset};
}

Vec2 PuppetController::GetLocalPos() const
{
    return puppet_trans->LocalPosition() - Vec2{0, y_offset};
}

Vec2 PuppetController::PlaceInPicture() const
{
    // y_offset stays in, unlike in GetLocalPos, so the result differs from the place given to
    // SetPos by the offset divided by the factor.
    return puppet_trans->LocalPosition() / PuppetManager::Instance()->WorldFactor();
}

void PuppetController::SetPos(Vec2 new_pos)
{
    // A move still under way would otherwise overwrite the new place in the next frame.
    moveTween.Kill();
    puppet_trans->SetLocalPosition(GetRealPosVector(new_pos));
}

Tween PuppetController::Move(Vec2 new_pos, float time)
{
    // Nothing is left to wait for here, so the caller gets an empty Tween.
    if (time <= 0) {
        SetPos(new_pos);
        return {};
    }
    moveTween.Kill();
    return moveTween = Tweens::LocalMove(puppet_trans, GetRealPosVector(new_pos), time);
}

void PuppetController::SetScale(float scale, float time)
{
    if (!puppet_trans)
        return;
    scaleTween.Kill();
    if (time > 0)
        scaleTween = Tweens::Scale(puppet_trans, size_offset * scale, time);
    else
        puppet_trans->SetScale(size_offset * scale);
}

Tween PuppetController::Fade(float targ, float time, engine::Ease ease, engine::Delegate<void()> callback)
{
    // Who waits for a fade that another one ends is told all the same.
    fadeTween.Kill();
    // A finished fade to 0 leaves the node inactive, so it must be switched on before anything can
    // be seen.
    GetNode().SetActive(true);
    const Ref<PuppetController> self = this;
    return fadeTween = Tweens::Fade(raw_img, targ, time)
                           .SetEase(ease)
                           .OnComplete([self, targ] {
                               // Only a completed fade to 0 switches the node off; one that a
                               // later Fade cuts short leaves it on for its successor.
                               if (self && targ == 0)
                                   self->GetNode().SetActive(false);
                           })
                           .OnKill([self, callback = std::move(callback)] {
                               if (self && callback)
                                   callback();
                           });
}

void PuppetController::ResetAlpha()
{
    raw_img->SetColor({1, 1, 1, 0});
}

void PuppetController::SetLayer(int num)
{
    canv->SetSortingOrder(num);
}

void PuppetController::SetSortingLayer(std::string_view layerName)
{
    canv->SetOverrideSorting(true);
    canv->SetSorting(layerName, canv->SortingOrder());
}

void PuppetController::SetEnableParts(int parts)
{
    if (!puppet)
        return;
    // Parts missing from the mask are switched off, not left alone: 3 turns on the two mouth parts
    // and turns off both blinking parts and the harmonic motion.
    puppet->mouthInput.isEnabled = parts & AudioMouth;
    puppet->mouth.isEnabled = parts & Mouth;
    puppet->blinkInput.isEnabled = parts & AutoEyeBlink;
    puppet->blink.isEnabled = parts & EyeBlink;
    puppet->harmonic.isEnabled = parts & HarmonicMotion;
}

// Animation.

void PuppetController::PlayAnimation(std::string_view animation_name, float fade_time)
{
    if (!puppet || animation_name.empty())
        return;
    // Each motion sets these three switches anew, so for them a choice made through SetEnableParts
    // lasts until the next PlayAnimation.
    const bool ownsFace = std::ranges::find(specialMouthMotion, animation_name) != specialMouthMotion.end();
    puppet->mouthInput.isEnabled = !ownsFace;
    puppet->mouth.isEnabled = !ownsFace;
    puppet->blink.isEnabled = !ownsFace;
    puppet->animator->speed = 1;
    // Until UpdateModel has run once after Init or ResetMotion, the motion starts without a fade,
    // as there is no earlier pose worth blending from.
    puppet->animator->CrossFade(animation_name, first_anim_play ? fade_time : 0, BodyLayer);
    setDisableOverride = true;
}

void PuppetController::PlayExpression(std::string_view expression_name, float fade_time)
{
    if (!puppet || expression_name.empty())
        return;
    puppet->animator->speed = 1;
    const bool isOff = expression_name == "exp_off";
    // The weight of the face layer moves only on the way into or out of "exp_off": to 0 when it
    // starts, back to 1 with the next expression. Between two ordinary expressions the cross-fade
    // alone is enough.
    if (isOff || previousWasExpOff) {
        layerTween.Kill();
        layerTween = Tweens::To<float>(
                         [this] { return puppet->animator->LayerWeight(FaceLayer); },
                         [this](const float& value) { puppet->animator->SetLayerWeight(FaceLayer, value); },
                         isOff ? 0.0F : 1.0F, fade_time)
                         .SetTarget(puppet);
    }
    previousWasExpOff = isOff;
    puppet->animator->CrossFade(expression_name, first_exp_play ? fade_time : 0, FaceLayer);
}

void PuppetController::Ease(Tween& tween, float& value, float to, float time)
{
    tween.Kill();
    // The tween keeps a reference to the value for its whole run, so pass a member of this
    // controller and never a local.
    tween =
        Tweens::To<float>([&value] { return value; }, [&value](const float& now) { value = now; }, to, time)
            .SetTarget(this);
}

void PuppetController::PlayTere(std::string_view tere)
{
    // "tere_on" raises both values to 1 and "tere_hoppe_on" raises the first while lowering the
    // second. A name that is none of the three eases both to 0.
    const bool isAll = tere == "tere_on";
    if (params.tere >= 0)
        Ease(cheekTween, tere_val, isAll || tere == "tere_hoppe_on" ? 1 : 0, 0.5F);
    if (params.mimi_tere >= 0)
        Ease(earTween, mimi_tere_val, isAll || tere == "tere_mimi_on" ? 1 : 0, 0.5F);
}

void PuppetController::PlayEyeDirection(std::string_view eyeDirection)
{
    Ease(eyeTween, eye_direction_x_offset,
         eyeDirection == "eye_l"   ? 2
         : eyeDirection == "eye_r" ? -2
                                   : 0,
         0.6F);
}

void PuppetController::PlayEmotionNames(const EmotionNames& emotionNames)
{
    PlayAnimation(emotionNames.Motion, BodyFade);
    PlayExpression(emotionNames.Expression, FaceFade);
    PlayEyeDirection(emotionNames.Eye);
    PlayTere(emotionNames.Tere);
}

void PuppetController::StopMotion()
{
    if (puppet)
        PlayEmotionNames({"idle_basic", "exp_normal01", "eye_off", "tere_off"});
}

void PuppetController::ResetMotion()
{
    if (!puppet)
        return;
    // Clearing both flags makes the idle pose appear at once in spite of the fade times given
    // below. StopMotion leaves the flags alone and so can blend into the same pose.
    first_anim_play = false;
    first_exp_play = false;
    PlayAnimation("idle_basic", BodyFade);
    PlayExpression("exp_normal01", FaceFade);
}

Task<> PuppetController::SetPuppetMotions(std::vector<PuppetMotionData> motionList,
                                          engine::AudioPlayer* player, CancellationToken cancellationToken)
{
    if (!puppet)
        co_return;
    const Ref<engine::AudioPlayer> voice = player;
    // Either the caller's token or the end of this component stops the list, so no motion is
    // played on a destroyed controller.
    const auto both = engine::CancellationSource::Linked({cancellationToken, DestroyToken()});
    double previous = 0;
    for (const PuppetMotionData& motion : motionList) {
        // Waits for the difference to the entry before: start times of 0.5 and 2 seconds give
        // waits of 500 and 1500 milliseconds. This is why the list must be in order.
        co_await engine::Delay(static_cast<int>((motion.StartTime - previous) * 1000), both.Token());
        previous = motion.StartTime;
        PlayEmotionNames({motion.Body, motion.Face, motion.Eye, motion.Shy});
        // The player may vanish during a wait, so the Ref is tested again for each motion.
        if (voice)
            SetLipsSoundPlayer(voice, LipSyncMode::RealTimeVowels);
    }
}

std::vector<std::string> PuppetController::ListMotions(bool expressions) const
{
    std::vector<std::string> names;
    if (puppet) {
        for (const engine::PuppetAsset::Motion& motion : puppet->Asset()->motions) {
            // Splits the motions in two: names containing "exp_" are expressions, and the rest are
            // body motions.
            if ((motion.name.find("exp_") != std::string::npos) == expressions)
                names.push_back(motion.name);
        }
    }
    return names;
}

// Every frame, once the model's own animation has written its parameters.

void PuppetController::UpdateModel()
{
    const auto seconds = static_cast<float>(engine::Loop::Get().DeltaTime());
    // Handled here and not in PlayAnimation, so that the animator is asked for its motion during
    // the update. The exchange clears the flag, so one request is served once.
    if (std::exchange(setDisableOverride, false))
        YieldToMotion();
    ref_time += seconds;
    // After a motion of 2 seconds the limit is 2.5. It keeps its value, so the count simply starts
    // over and the same two flags are set again.
    if (ref_time >= eye_time_check) {
        ref_time = 0;
        puppet->blinkInput.gentle.isOn = true;
        puppet->harmonic.gentle.isOn = true;
    }
    if (params.tere >= 0)
        puppet->SetValue(params.tere, tere_val);
    if (params.mimi_tere >= 0)
        puppet->SetValue(params.mimi_tere, mimi_tere_val);
    // Added, where the two values above are set: the eyes keep the movement of the motion and are
    // only shifted.
    if (params.eye_direction_x >= 0)
        puppet->AddToValue(params.eye_direction_x, eye_direction_x_offset);
    // From now on a pose exists, so later motions and expressions get their full fade.
    first_anim_play = true;
    first_exp_play = true;
    UpdateLipSync(seconds);
}

/// Blinking and breathing step back until half a second after a motion that ends; after loops and winks they
/// wait for the next motion.
void PuppetController::YieldToMotion()
{
    puppet->blinkInput.gentle.isOn = false;
    puppet->harmonic.gentle.isOn = false;
    ref_time = 0;
    // During a cross-fade the new motion is the next one; without a fade under way only the
    // current one is there to ask.
    const auto* motion = puppet->animator->Next(BodyLayer);
    if (!motion)
        motion = puppet->animator->Current(BodyLayer);
    const bool comesBack = motion && !motion->loops && motion->name.find("wink") == std::string::npos;
    eye_time_check = comesBack ? motion->length + 0.5F : Never;
}

// The model's camera sleeps while nobody sees it.

void PuppetController::OnEnable()
{
    // Both Refs are empty before Init and for a missing model, and then there is nothing to wake.
    if (!puppet || !puppet_cam)
        return;
    puppet_cam->GetNode().SetActive(true);
    puppet->animator->isEnabled = true;
    puppet->blinkInput.isEnabled = true;
    puppet->blink.isEnabled = true;
    ResetMotion();
}

void PuppetController::OnDisable()
{
    if (!puppet || !puppet_cam)
        return;
    puppet_cam->GetNode().SetActive(false);
    puppet->animator->isEnabled = false;
    puppet->animator->speed = 0;
    // Puts the eyes fully open: the blink is reset and its opening and the eye parameters go to 1,
    // so the model does not rest with its eyes caught halfway through a blink.
    puppet->blinkInput.Reset();
    puppet->blinkInput.isEnabled = false;
    puppet->blink.opening = 1;
    puppet->blink.isEnabled = false;
    for (const int eye : params.eyes)
        puppet->SetValue(eye, 1);
}

void PuppetController::OnDestroy()
{
    temp_tween.Kill();
    function_tweener.Kill();
    if (puppet_cam) {
        // The camera and the image let go of the texture before its number goes back to the
        // manager below.
        puppet_cam->target = nullptr;
        puppet_cam->GetNode().Destroy();
    }
    if (raw_img)
        raw_img->SetTexture(nullptr);
    if (voiceSource)
        voiceSource->Stop();
    PuppetManager* manager = PuppetManager::Instance();
    // The manager may be gone before this component, and a controller that never ran Init has no
    // texture to return.
    if (!manager || !render_tex)
        return;
    manager->DisactiveTexture(render_tex->num);
    if (unloadResource)
        manager->UnloadUnusedAssets();
}

} // namespace k7n
