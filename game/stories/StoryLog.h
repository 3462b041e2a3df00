#pragma once

#include "client/ui/lists/MultiSizeList.h"
#include "engine/draw/Texture.h"
#include "game/stories/CommandPlayer.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Graphic;
class Image;
class Label;
} // namespace engine

namespace k7n {
class IStoryVoiceUtil;
class ITable;
class MainButton;
} // namespace k7n

namespace k7n::Story {

class StoryController;

/// What was said once.
struct StoryLog
{
    std::string SpeakerName;
    std::string Dialogue;
    std::vector<std::string> VoiceFileNames;        ///< In their order.
    Ref<IStoryLipSyncController> LipSyncController; ///< Whose mouths stop when it is heard again.
    bool isLime = false;                            ///< A message on a phone,
    Own<engine::Sprite> Stamp{};                    ///< or a picture in its place.
    bool isHeroine = false;                         ///< The player's character has said it.

    /// Without empty names.
    static std::vector<std::string> Voices(const std::string& name);
    static std::vector<std::string> Voices(const std::vector<std::string>& names);
};

/// A line of the log.
class StoryLogContent : public MultiSizeLoopContentBase<StoryLog>
{
    COMPONENT(StoryLogContent)

public:
    engine::Delegate<void(const StoryLog&)> OnPlayVoice;
    void UpdateInfo(const StoryLog& storyLog);
    void SetSizeByInfo() override;

protected:
    void Awake() override;

private:
    /// The heroine is seen from behind as ever; a sign stands for whoever isn't one of the cast.
    void ShowFace(const StoryLog& storyLog);

    Inject<ITable> table;
    Ref<engine::Node> cast;
    Ref<engine::Graphic> ground;
    Ref<engine::Image> face;
    Ref<engine::Node> heroine;
    Ref<engine::Node> unseen;
    Ref<engine::Label> speakerNameText;
    Ref<engine::Node> chatContent;
    Ref<engine::Label> dialogueText;
    Ref<engine::Node> limeContent;
    Ref<engine::Label> limeDialogueText;
    Ref<engine::Image> limeStamp;
    Ref<MainButton> voiceButton;
};

class StoryLogContentLoop : public MultiSizeDynamicContentLoopVertical<StoryLog>
{
    COMPONENT(StoryLogContentLoop)

public:
    engine::Delegate<void(const StoryLog&)> OnPlayVoice;
    void SetScrollBottom();

protected:
    void ContentSetInfo(Content& item, const StoryLog& info) override;
};

/// Everything that was said in this story so far, to be read and heard again.
class StoryLogWindow : public engine::Component
{
    COMPONENT(StoryLogWindow)

public:
    void Initialize(StoryController* value);
    void AddLog(StoryLog log);
    void SetTitle(const std::string& title, const std::string& subTitle);
    void Open();
    void Close();
    /// Calls it when the window closes.
    engine::Delegate<void()> OnClose;

private:
    /// One voice after another; who asks for another line ends this one.
    Task<> PlayLogVoices(StoryLog log, CancellationToken token);

    Inject<IStoryVoiceUtil> storyVoiceUtil;
    Ref<engine::Graphic> ground; ///< Shows the blurred stage.
    Ref<MainButton> closeButton;
    Ref<StoryLogContentLoop> logContentLoop;
    Ref<engine::Label> titleText;
    Ref<engine::Label> subTitleText;
    Ref<engine::Node> slash; ///< Between both.
    Ref<StoryController> story;
    engine::ObservableList<StoryLog> logList;
    engine::CancellationSource voices;
};

} // namespace k7n::Story
