#pragma once

#include "client/models/LipSyncManager.h"
#include "client/models/PuppetManager.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "schema/enums/Characters.h"

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class AudioPlayer;
class Puppet;
} // namespace engine

namespace k7n {

/// What a model does at a moment of a voice; unset parts stay as they are.
struct PuppetMotionData
{
    double StartTime = 0; ///< Seconds since the list began.
    std::string Body;
    std::string Face;
    std::string Shy;
    std::string Eye;

    PuppetMotionData() = default;
    /// From any row that tells a motion: each kind of voice has a table of its own.
    template <class Row>
    requires requires(const Row& row) { row.Shy; }
    explicit PuppetMotionData(const Row& row) : Body(row.Body), Face(row.Face), Shy(row.Shy), Eye(row.Eye)
    {
        if constexpr (requires { row.StartTime; })
            StartTime = row.StartTime;
    }
};

/// The names of a character's entrance and exit, and of the switched-off face.
struct PuppetMotion
{
    std::string FadeInMotion = "ac_in";
    std::string FadeOutMotion = "ac_out";
};
struct PuppetExpression
{
    std::string OffExpression = "exp_off";
};

/// What a line of a story makes of a face.
struct EmotionNames
{
    std::string Motion;
    std::string Expression;
    std::string Eye;
    std::string Tere;
};

/// Where a model looks while the player touches the screen.
class MarionetteLookTarget : public engine::Component
{
    COMPONENT(MarionetteLookTarget)

public:
    bool isReturnZero = false;

    void Init(engine::Vec2 newCenter) { center = newCenter; }
    /// -1 to 1 on each axis, less the centre; the middle without a touch.
    engine::Vec2 GetPosition() const;
    bool IsActive() const { return true; }

private:
    engine::Vec2 center;
};

/// A character model on a screen. Where its file is missing, a picture stands in for it: that can be placed,
/// faded and lit like any other, and everything else does nothing.
class PuppetController : public engine::Component
{
    COMPONENT(PuppetController)

public:
    enum MarionettePart : std::int32_t
    {
        AudioMouth = 1,
        Mouth = 2,
        AutoEyeBlink = 4,
        EyeBlink = 8,
        HarmonicMotion = 16,
        All = 31
    };

    void Init(engine::Node* puppetObj, engine::Camera* camera, engine::Vec2 startPosition, float yOffset,
              float sizeOffset, bool unloads);

    /// The model goes when the token is cancelled.
    void DestroyWith(const CancellationToken& token);

    // Place and look.

    void SetPos(engine::Vec2 new_pos);
    engine::Tween Move(engine::Vec2 new_pos, float time);
    engine::Vec2 GetRealPosVector(engine::Vec2 new_pos) const;
    engine::Vec2 GetLocalPos() const;
    /// Where the model itself stands in the picture that its screen shows, from the middle.
    engine::Vec2 PlaceInPicture() const;
    /// 1: as its screen shows everybody.
    float GetScale() const { return puppet_trans->Scale().x / size_offset; }
    engine::Vec2 GetStartPos() const { return start_pos; }
    void SetScale(float scale, float time);
    /// A model is invisible until it is faded in. Faded out, its object is inactive.
    engine::Tween Fade(float targ, float time, engine::Ease ease = engine::Ease::Linear,
                       engine::Delegate<void()> callback = {});
    void ResetAlpha();
    void SetLayer(int num);
    void SetSortingLayer(std::string_view layerName);
    int GetOrderInLayer() const { return canv->SortingOrder(); }
    engine::Material* GetMaterial() const { return raw_img->GetMaterial(); }
    void SetMaterial(Own<engine::Material> mat) { raw_img->SetMaterial(std::move(mat)); }
    engine::RawImage& Image() const { return *raw_img; }
    engine::Camera* GetCamera() const { return puppet_cam; }
    /// The model itself; null for the picture that stands in.
    engine::Puppet* GetPuppet() const { return puppet; }
    bool IsNotExistFileName() const { return isNotExistFileName; }

    // Animation.

    void PlayAnimation(std::string_view animation_name, float fade_time);
    void PlayExpression(std::string_view expression_name, float fade_time);
    void PlayTere(std::string_view tere);
    void PlayEyeDirection(std::string_view eyeDirection);
    void PlayEmotionNames(const EmotionNames& emotionNames);
    void StopMotion();
    void ResetMotion();
    void DisableOverride() { setDisableOverride = true; }
    void SetEnableParts(int parts);
    /// In the order of their times; start the voice at the same moment.
    Task<> SetPuppetMotions(std::vector<PuppetMotionData> motionList, engine::AudioPlayer* player,
                            CancellationToken cancellationToken = {});
    std::vector<std::string> GetMotionList() const { return ListMotions(false); }
    std::vector<std::string> GetExpressionList() const { return ListMotions(true); }
    static std::vector<std::string> GetTereList() { return {"tere_off", "tere_mimi_on", "tere_on"}; }
    static std::vector<std::string> GetEyeDirectionList() { return {"eye_off", "eye_l", "eye_r"}; }

    // The mouth.

    /// It follows this player's voice until that ends.
    void SetLipsSoundPlayer(engine::AudioPlayer* player, LipSyncMode mode);
    void SetLipsAudioSource(engine::AudioPlayer* voice_source);
    void StopFadeMouth();
    /// Flaps for lines without a voice: letters talk, punctuation pauses.
    void ReadText(std::string_view message);
    void ReadText(const std::vector<std::string>& message);
    void ReadText(float milliseconds);
    void StopReadText();

    float MouthOpening = 0;
    float MouthForm = 0;
    float MouthVolume = 0;

    // The look.

    void AddLookFunction(engine::Vec2 center);
    void LookFunction(bool isLookOn);
    void RemoveLookFunction();
    void SetLookFunctionPlusVec(engine::Vec2 lookPosPlusVec, engine::Vec2 canvasSize);

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void FindParameters();
    void Ease(engine::Tween& tween, float& value, float to, float time);
    std::vector<std::string> ListMotions(bool expressions) const;
    void UpdateModel();
    void YieldToMotion();

    void UpdateLipSync(float seconds);
    float SmoothOpening(float opening, float seconds);
    void ShapeByVowels(const engine::VoiceShape& shape);
    void FadeMouthForm2(bool speaks, float seconds);
    void DetachVoiceSource();
    void ReadTimes(std::vector<float> times);
    void LipsTextControl(std::size_t step);

    Ref<engine::Puppet> puppet;
    Ref<engine::RawImage> raw_img;
    Ref<engine::Canvas> canv;
    Ref<PuppetTexture> render_tex;
    Ref<engine::Camera> puppet_cam;
    Ref<engine::Node> puppet_trans;
    float y_offset = PuppetSceneYOffsetData::Default;
    float size_offset = 1;
    engine::Vec2 start_pos;
    float tere_val = 0;
    float mimi_tere_val = 0;
    float eye_direction_x_offset = 0;
    bool unloadResource = false;
    engine::Tween moveTween;
    engine::Tween scaleTween;
    engine::Tween fadeTween;
    engine::CancellationRegistration removal;
    Ref<engine::AudioPlayer> exPlayer;    ///< The voice that the mouth follows.
    Ref<engine::AudioPlayer> voiceSource; ///< Moves the mouth by its loudness alone.
    bool isSpeaking = false;
    LipSyncMode lipSyncMode = LipSyncMode::RealTimeVowels;
    Ref<LipsAnalyzer> soundAnalyzer;
    bool isNotExistFileName = false;
    std::vector<float> lips_times;
    bool first_anim_play = false;
    bool first_exp_play = false;
    bool previousWasExpOff = false;
    float ref_time = 0;
    float eye_time_check = 0;
    bool setDisableOverride = false;
    float previousMouthOpening = 0;
    float velocityBuffer = 0;

    /// Places among the model's parameters; -1 for what it lacks.
    struct Parameters
    {
        int tere = -1;
        int mimi_tere = -1;
        int eye_direction_x = -1;
        int mouth_form = -1;
        int mouth_form2 = -1;
        std::vector<int> eyes;
    } params;
    float mouthForm2FadeTimeElapsed = 0;
    float lipSyncTimeSinceStart = 0;
    engine::Tween function_tweener;
    engine::Tween temp_tween;
    engine::Tween cheekTween;
    engine::Tween earTween;
    engine::Tween eyeTween;
    engine::Tween layerTween;
    engine::Tween lookTween;
    Ref<MarionetteLookTarget> lookTarget;
};

} // namespace k7n
