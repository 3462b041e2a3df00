#pragma once

#include "game/stories/ChatText.h"
#include "game/stories/CommandPlayer.h"

#include <string>
#include <vector>

namespace engine {
class AudioPlayer;
class BoxGraphic;
class CanvasGroup;
class Image;
class Label;
} // namespace engine

namespace k7n {
class AudioManager;
class IStoryUtil;
class IStoryVoiceUtil;
class ITable;
class MainButton;
class PuppetController;
} // namespace k7n

namespace k7n::Story {

/// The window in which people speak, and the words in the middle of the screen. A line comes letter by
/// letter; a tap shows the rest of it.
class ChatCommandPlayer : public CommandPlayer
{
    COMPONENT(ChatCommandPlayer)

public:
    using Line = StoryEngine::K7NChatCommandType::Show;

    void Init() override;
    Task<> PlayCommand(const Command& command, CancellationToken token) override;

    Task<> UnshowChat(bool immediately);
    bool IsShowingChat() const;
    /// The story goes on: the voice ends, and with it what was still to come with the line.
    void EndLine();
    /// The line at which a reader comes back is there as he left it.
    void Restore();
    void StopLipSync() override;
    /// As the player has chosen; the usual one where the story goes on by itself.
    void SetTextSpeed();
    /// The player's character says it.
    static bool IsHeroine(const Line& line);

protected:
    void Awake() override;

private:
    struct Balloon;
    static const Balloon Balloons[];
    struct Speaker
    {
        Ref<PuppetController> model;
        std::string name;
    };

    Task<> Show(const Line& show, CancellationToken token);
    Task<> Poem(const StoryEngine::K7NChatCommandType::Poem& poem, CancellationToken token);
    Task<> On(const StoryEngine::ChatCommandType::On& on, CancellationToken token);
    Task<> Off(const StoryEngine::ChatCommandType::Off& off, CancellationToken token);

    void ShowWindow();
    void SetBalloon(std::string_view word);
    void SetChatLabel(const std::string& title, std::string_view colour);
    engine::Color OwnColor(std::string_view name) const;

    // Who speaks.
    void SetSpeakers(const Line& show);
    void Speak();
    Ref<engine::AudioPlayer> PlayVoice();
    void PlayOnceMoreVoice();
    static void Act(const Speaker& speaker, std::string_view emotion);
    Task<> PlaySounds(CancellationToken token);
    Task<> PlayExpressions(CancellationToken token);

    // How it appears.
    Task<> ShowMessage(bool isShaken, CancellationToken token);
    Task<> Reveal(CancellationToken token);
    Task<> FadeIn(int letter, double until, float seconds, CancellationToken token);
    Task<> FinishAtOnce(int letter, CancellationToken token);
    Task<> ShowPoem(std::vector<std::string> voices, CancellationToken token);
    Task<> FadeInLine(int first, int end, CancellationToken token);
    Task<> WaitUntilMessageEnd(float autoSeconds, float pause, CancellationToken token);
    void ClearLine();
    void SetMessage();
    void CreateRubyText(engine::Label& text, const engine::Color& plain);
    void ShowRubies(int upTo, float alpha = 1);
    void ShowSentenceEnd(engine::Vec2 place, float anchor);
    void Shake(int strength);
    bool MustFinish() const;

    Inject<ITable> table;
    Inject<AudioManager> audio;
    Inject<IStoryUtil> storyUtil;
    Inject<IStoryVoiceUtil> storyVoiceUtil;

    Ref<engine::CanvasGroup> canvasGroup;
    Ref<engine::Node> window; ///< Without the middle of the screen.
    Ref<engine::Node> normalBalloon;
    Ref<engine::Node> kogoeBalloon;
    Ref<engine::Node> loudBalloon;
    Ref<engine::Node> kikaiBalloon;
    Ref<engine::Node> centerPoem;
    Ref<engine::Label> centerPoemText;
    Ref<engine::Label> chatBox;
    Ref<engine::Label> chatTitle;
    Ref<engine::Label> rubyTextTemplate;
    Ref<engine::BoxGraphic> chatLabelImg;
    Ref<MainButton> voicePlayButton;
    Ref<engine::Image> sentenceEnd;
    engine::Vec2 sentenceChatPos{544, 123}; ///< From the lower edge of the screen, as the window.
    engine::Vec2 sentencePoemPos{555, -78}; ///< From its middle.

    ChatText line;
    float letterSpeed = 4; ///< Sixtieths of a second for each letter.
    std::string lastVoice;
    bool movesMouths = true;
    std::vector<Speaker> speakers;
    std::vector<Ref<engine::Label>> rubyTextList; ///< In the order of the line's rubies.
    engine::CancellationSource cues;
};

} // namespace k7n::Story
