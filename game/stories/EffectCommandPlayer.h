#pragma once

#include "game/stories/CommandPlayer.h"

#include <map>
#include <string>
#include <string_view>

namespace engine {
class Graphic;
class Material;
} // namespace engine

namespace k7n {
class AudioManager;
class IStoryVoiceUtil;
class ITable;
class PuppetController;
} // namespace k7n

namespace k7n::Story {

/// Stays where a model stands within its picture, and is as large.
class ModelFollower : public engine::Component, public engine::ILateUpdate
{
    COMPONENT(ModelFollower)

public:
    void Follow(const PuppetController& value);
    void LateUpdate() override;

private:
    Ref<const PuppetController> model;
};

/// Weather, light, film, covers, shakes, and signs above heads.
///
/// What an effect looks like is a template of its name: "storyEffectSnow", "storySignHeart".
class EffectCommandPlayer : public CommandPlayer
{
    COMPONENT(EffectCommandPlayer)

public:
    void Init() override;
    Task<> PlayCommand(const Command& command, CancellationToken token) override;
    /// Takes the sign off somebody's head.
    static void StopCharaEffect(engine::Node& chara);
    /// A line is not over before the light has come to rest.
    Task<> WaitForLightEffect(CancellationToken token);
    /// Takes off what lies over the whole screen, also over others than the stage.
    void ClearScreen();

protected:
    void OnDestroy() override;

private:
    using Core = StoryEngine::EffectCommandType;
    using K7N = StoryEngine::K7NEffectCommandType;

    struct ScreenEffectKind;
    static const ScreenEffectKind ScreenEffects[];

    Task<> ScreenEffect(const K7N::ScreenEffect& effect, CancellationToken token);
    void Show(const Core::Show& show);
    void Stop(const K7N::Stop& stop);
    Task<> Shake(const K7N::Shake& shake, CancellationToken token);
    Task<> CharaShake(const Core::CharaShake& shake, CancellationToken token);
    void CharaJump(const Core::CharaJump& jump);
    void Vibration(const Core::Vibration& vibration);
    void HeadEffect(const Core::HeadEffect& sign);
    Task<> FlashLight(const K7N::FlashLight& flash, CancellationToken token);
    Task<> MainStart(const K7N::MainStart& start, CancellationToken token);

    // Over the whole picture.
    Task<> FadeIn(const K7N::ScreenEffect& effect, CancellationToken token);
    Task<> FadeOut(const K7N::ScreenEffect& effect, CancellationToken token);
    Task<> OpenEyes(const K7N::ScreenEffect& effect, CancellationToken token);
    Task<> CloseEyes(const K7N::ScreenEffect& effect, CancellationToken token);
    Task<> Shade(const K7N::ScreenEffect& effect, CancellationToken token);
    Task<> Sepia(const K7N::ScreenEffect& effect, CancellationToken token);
    Task<> Blur(const K7N::ScreenEffect& effect, CancellationToken token);
    engine::Material& Cover(engine::Graphic& screen, std::string_view shader);
    Task<> MoveLids(bool isOpening, CancellationToken token);

    int GetLayer(std::string_view layer) const;
    static bool IsKnown(const std::string& effect);
    engine::Node* MakeEffect(const std::string& fileName, const std::string& systemName, int layer);
    static void SetParticleLayer(engine::Node& effect, int layer);
    Task<> MoveLight(Ref<engine::Node> light, K7N::ScreenEffect how, CancellationToken token);
    engine::Vec2 GetLightStartingPos(std::string_view movement) const;
    static void Sway(engine::Node& node, engine::Vec2 way);
    static Task<> ShakeNode(Ref<engine::Node> node, engine::Vec2 distance, float seconds,
                            CancellationToken token);
    engine::Node* FindOnStage(std::string_view systemName) const;
    std::string TitleOfChapter(int chapterId) const;
    Task<> PlayOpeningVoice(std::string voiceName, float delay, CancellationToken token);
    void ClearSepia();
    void ClearBlur();

    Inject<AudioManager> audio;
    Inject<IStoryVoiceUtil> storyVoiceUtil;
    Inject<ITable> table;
    Ref<engine::Graphic> topScreenImage; ///< Covers, lids and flashes.
    Ref<engine::Graphic> shadeImage;
    Ref<engine::Graphic> blurImage; ///< Lies over the stage and below the window.
    std::map<std::string, Ref<engine::Node>, std::less<>> dict;
    engine::CancellationSource light;
    Task<> lightMovement;
    bool hasSepia = false;
    bool isBlurred = false;
};

} // namespace k7n::Story
