#pragma once

#include "game/stories/CommandPlayer.h"
#include "schema/enums/Characters.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class BoxGraphic;
class CanvasGroup;
class Graphic;
class Image;
class Label;
} // namespace engine

namespace k7n {
class AudioManager;
class IGameManager;
struct LocalCharacterResourceInfo;
} // namespace k7n

namespace k7n::Story {

/// Somebody's name card.
class StoryCharacterCutIn : public engine::Component
{
    COMPONENT(StoryCharacterCutIn)

public:
    Task<> Show(const LocalCharacterResourceInfo& person, const engine::Color& belongingsColor);
    Task<> Hide();

private:
    Ref<engine::BoxGraphic> characterGradationImage;
    Ref<engine::BoxGraphic> tagBaseImage;
    Ref<engine::Label> characterNameText;
    Ref<engine::Label> characterSubNameText;
    Ref<engine::Label> ghostText; ///< The same name, large and faint.
    Ref<engine::Label> belongingsText;
    Ref<engine::CanvasGroup> nameCg;
    Ref<engine::CanvasGroup> baseCg;
    Ref<engine::Graphic> bgImage;
    Ref<engine::Image> characterTachie;
};

class CharaAppearanceCommandPlayer : public CommandPlayer
{
    COMPONENT(CharaAppearanceCommandPlayer)

public:
    Task<> PlayCommand(const Command& command, CancellationToken token) override;

private:
    Task<> Show(const StoryEngine::K7NCharaAppearanceCommandType::Show& show, CancellationToken token);

    Inject<AudioManager> audio;
    Inject<IGameManager> gameManager;
    Ref<StoryCharacterCutIn> characterCutInTemplate;
};

/// Pans and zooms: all layers of the stage move together.
class CameraCommandPlayer : public CommandPlayer
{
    COMPONENT(CameraCommandPlayer)

public:
    void Init() override;
    Task<> PlayCommand(const Command& command, CancellationToken token) override;

private:
    Task<> Move(const StoryEngine::CameraCommandType::Move& move, CancellationToken token);
    Task<> Scale(const StoryEngine::CameraCommandType::Scale& scale, CancellationToken token);

    std::vector<Ref<engine::Node>> targets;
};

/// A strip with somebody's eyes or mouth, which glides through.
class CloseupCutInEffect : public engine::Component
{
    COMPONENT(CloseupCutInEffect)

public:
    enum class StoryCloseupCutInPosition : std::int32_t
    {
        Center,
        Top,
        Bottom
    };
    /// Without one of its pictures there is no strip.
    bool SetUp(std::string_view characterFile, std::string_view backgroundFile);
    Task<> Show(StoryCloseupCutInPosition position, bool isReverseExit, CancellationToken token);

private:
    Ref<engine::Image> character;
    Ref<engine::Image> background;
    Ref<engine::CanvasGroup> canvasGroup;
};

class CutInCommandPlayer : public CommandPlayer
{
    COMPONENT(CutInCommandPlayer)

public:
    Task<> PlayCommand(const Command& command, CancellationToken token) override;

private:
    using CutIn = StoryEngine::K7NCutInCommandType;
    Task<> Show(const CutIn::Show& show, CancellationToken token);

    Ref<CloseupCutInEffect> cutInPrefab;
};

} // namespace k7n::Story
