#pragma once

#include "game/stories/CommandPlayer.h"

#include <string>
#include <vector>

namespace engine {
class BoxGraphic;
class CanvasGroup;
class Image;
class Label;
class ScrollView;
class Sprite;
} // namespace engine

namespace k7n {
class IGameManager;
class IStoryVoiceUtil;
} // namespace k7n

namespace k7n::Story {

/// What a message shows.
struct LimeMessage
{
    bool isLeft = true;
    bool isHeroine = false;
    std::string name;
    std::string text;
    engine::Color iconColor;
    Own<engine::Sprite> icon;
    Own<engine::Sprite> stamp; ///< In place of the text.
};

/// Three dots that tell that somebody writes.
class LimeTypingBalloon : public engine::Component
{
    COMPONENT(LimeTypingBalloon, engine::Component, circleImages)

public:
    Task<> Show(CancellationToken token);

private:
    std::vector<Ref<engine::Image>> circleImages;
};

/// One message.
class LimeObject : public engine::Component
{
    COMPONENT(LimeObject)

public:
    /// Gives the height that it takes.
    float SetContent(const LimeMessage& message);
    Task<> Appear(engine::Vec2 place, bool isTyped, float seconds, CancellationToken token);

private:
    Ref<engine::Label> nameText;
    Ref<engine::Label> dialogueText;
    Ref<engine::Node> balloonRect;
    Ref<engine::Node> balloonParts; ///< What waits while somebody writes.
    engine::Optional<LimeTypingBalloon> typingBalloon;
    Ref<engine::Image> stampImage;
    Ref<engine::BoxGraphic> iconBaseImage;
    Ref<engine::Image> iconImage;
    Ref<engine::CanvasGroup> canvasGroup;
};

/// The messenger on somebody's phone: messages on both sides, the newest at the bottom.
class LimeController : public engine::Component
{
    COMPONENT(LimeController)

public:
    Task<> ShowBackground(float seconds, CancellationToken token);
    Task<> Show(const LimeMessage& message, bool isChatShown, float seconds, CancellationToken token);
    Task<> Hide(float seconds, CancellationToken token);
    /// Lifts the newest messages above the window in which people speak; once.
    Task<> MakeSpaceForChat(bool isChatShown, float seconds, CancellationToken token);

private:
    Task<> Scroll(float height, float seconds, CancellationToken token);

    Ref<LimeObject> leftLimePrefab;
    Ref<LimeObject> rightLimePrefab;
    Ref<engine::Node> parentTf;
    Ref<engine::ScrollView> scroll;
    Ref<engine::Node> bgTf;
    Ref<engine::CanvasGroup> canvasGroup;
    float totalHeight = 0;
    bool leftIsShown = false;
    bool hasSpace = false;
};

class LimeCommandPlayer : public CommandPlayer
{
    COMPONENT(LimeCommandPlayer)

public:
    void Init() override;
    Task<> PlayCommand(const Command& command, CancellationToken token) override;
    Task<> MakeSpaceForChat(CancellationToken token);

private:
    using Lime = StoryEngine::K7NLimeCommandType;
    static constexpr float Move = 0.3F;

    Task<> Show(const Lime::Show& show, CancellationToken token);
    Task<> Off(const Lime::Off& off, CancellationToken token);
    LimeMessage Compose(const Lime::Show& show) const;
    float TimeFor(float seconds) const;

    Inject<IGameManager> gameManager;
    Inject<IStoryVoiceUtil> storyVoiceUtil;
    Ref<LimeController> limeControllerPrefab;
    std::vector<Own<engine::Sprite>> stampSprites;
    Ref<LimeController> limeController;
};

} // namespace k7n::Story
