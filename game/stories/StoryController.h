#pragma once

#include "client/frame/packs/StoryScene.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/StoryPlayer.h"
#include "engine/core/LazyTask.h"
#include "engine/math/Math.h"
#include "game/stories/CommandPlayer.h"
#include "schema/enums/Stories.h"
#include "schema/story/Script.h"

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Sprite;
} // namespace engine

namespace k7n {
class AudioManager;
class ITable;
class ITutorialUtil;
class IUserData;
class MainButton;
} // namespace k7n

namespace k7n::Story {

class CameraCommandPlayer;
class CharaAppearanceCommandPlayer;
class CharaCommandPlayer;
class ChatCommandPlayer;
class CutInCommandPlayer;
class EffectCommandPlayer;
class HeroineView;
class ImageCommandPlayer;
class LimeCommandPlayer;
class MusicCommandPlayer;
class OtherCommandPlayer;
class PuppetCommandPlayer;
class SelectionCommandPlayer;
class SplitCommandPlayer;
class StoryLogWindow;
class StoryMenuController;
class TitleCommandPlayer;

/// What the player's names are put in for.
struct StoryNames
{
    std::string lastName;
    std::string firstName;
    std::string nickName;
    std::string PutInto(std::string_view text) const
    {
        return StoryEngine::ReplaceNameCode(text, lastName, firstName, nickName);
    }
};

/// What is heard of a story, by the banks.
struct StorySounds
{
    static constexpr std::string_view Effects = "story_se";
    std::string voices; ///< Empty: it has none.
};

/// Plays a script on its stage, command by command. The players of the categories are parts of the same
/// template; they ask it how fast things go, and tell it what to wait for.
class StoryController : public IStoryController
{
    COMPONENT(StoryController)

public:
    // The way through the script.

    /// Reads a script and fetches what it needs.
    Task<StoryLoadStatus> LoadStory(Own<ScriptResource> script, StorySounds sounds, bool isVoice);
    /// Takes a reader back to where he was, without a word, before `PlayStory` goes on from there.
    void SetBookmark(StoryCommandId commandId, const engine::Dictionary<engine::Text, int>& choices);
    /// Of the main story.
    MainStoryThreadNo thread{1};
    /// Plays until the end, or until `SkipStory`. `resumed` ends once the bookmark is reached.
    Task<> PlayStory();
    Task<> WaitUntilResumed() { return resumed.GetTask(); }
    void SkipStory();
    /// Ends what is seen and heard beyond the stage, for whoever hides it.
    void ClearScreen();

    Task<StoryLoadStatus> LoadPuzzleStory(Own<ScriptResource> storyScript,
                                          std::string voiceCueSheetName) override;
    Task<> PlayPuzzleStory(Own<ScriptResource> storyScript, Delegate<void()> callBackOnEndStory) override;

    /// What is on the screen now: a bookmark leads back here.
    StoryCommandId CurrentCommandId() const { return currentCommandId; }
    engine::Dictionary<engine::Text, int> Choices() const;
    void SetConditionParam(const std::string& name, int selectionNumber)
    {
        conditionParams[name] = selectionNumber;
    }

    // The reader.

    /// A tap on the picture.
    void TouchScreen();
    /// Only the picture, until the next tap.
    void ChatOffButton();
    void ActivateFastMode(bool active) { fastMode = active; }
    /// The command that plays wants a tap before the next one.
    bool needWaitTouch = false;
    /// A tap has come and nobody has used it yet.
    bool touched = false;
    bool isAuto = false;
    bool fastMode = false;
    /// The script has said that it is over.
    bool skipFlag = false;
    /// On the way to a bookmark: everything is as if it had been played, and takes no time.
    bool IsSkipping() const { return isSkipping; }
    /// Nobody has time to look or listen.
    bool IsHurrying() const { return isSkipping || fastMode; }
    /// Whether somebody who waits for the reader may go on.
    bool MayGoOn() const { return touched || skipFlag || IsHurrying(); }

    // What players ask for.

    /// At the present speed.
    float GetStoryTime(float seconds) const
    {
        return isSkipping ? 0 : fastMode ? seconds * FastSpeed : seconds;
    }
    engine::Vec2 GetPosbyInputVector(engine::Vec2 place) const;
    engine::Vec2 GetScreenPosition(engine::Vec2 position) const;
    /// What was fetched before the story began; none if it wasn't.
    static Own<engine::Sprite> GetSprite(std::string_view fileName);
    /// For whoever shows the stage blurred: it is taken as it is before the interface, as long as somebody
    /// needs it.
    void GrabStage(bool isNeeded);
    bool IsPuzzleStory() const { return isPuzzleStory; }
    bool IsVoice() const { return isVoice; }
    /// Whether the player's character speaks before the place changes again.
    bool IsHeroineHere() const;
    const StoryNames& Names() const { return names; }
    const StorySounds& Sounds() const { return sounds; }

    Ref<TitleCommandPlayer> titleCommandPlayer;
    Ref<PuppetCommandPlayer> puppetCommandPlayer;
    Ref<CharaCommandPlayer> charaCommandPlayer;
    Ref<ChatCommandPlayer> chatCommandPlayer;
    Ref<ImageCommandPlayer> imageCommandPlayer;
    Ref<OtherCommandPlayer> otherCommandPlayer;
    Ref<EffectCommandPlayer> effectCommandPlayer;
    Ref<MusicCommandPlayer> musicCommandPlayer;
    Ref<SelectionCommandPlayer> selectionCommandPlayer;
    Ref<CameraCommandPlayer> cameraCommandPlayer;
    Ref<LimeCommandPlayer> limeCommandPlayer;
    Ref<CharaAppearanceCommandPlayer> charaAppearanceCommandPlayer;
    Ref<SplitCommandPlayer> splitCommandPlayer;
    Ref<CutInCommandPlayer> cutInCommandPlayer;
    Ref<HeroineView> heroine;
    Ref<StoryMenuController> menuController;
    Ref<StoryLogWindow> storyLogWindow;
    /// What the full-screen view takes away.
    std::vector<Ref<engine::Node>> storyInterface;

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    static constexpr float FastSpeed = 0.2F;
    static constexpr double AutoWaitTime = 0.5;

    struct Category;
    static const Category Categories[];

    StoryNames NamesOfPlayer() const;
    Task<> LoadStoryData();
    Task<> PlayCommands(CancellationToken token);
    Task<> PlayNext(const StoryEngine::CommandInfo& info, CancellationToken token);
    void FollowAnswer(const StoryEngine::CommandInfo& info, const Command& command);
    const StoryEngine::CommandInfo* Find(StoryCommandId id) const;
    void UpdateSkipping();
    void EndSkipping();
    void ShowMenuOnce(const Command& command);
    Task<> WaitForUserTouch(CancellationToken token);
    void Reset();
    CommandPlayer* PlayerOf(std::string_view category) const;

    Inject<AudioManager> audio;
    Inject<ITable> table;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<IUserData> userData;

    Ref<MainButton> touchScreen; ///< All that isn't a control.
    engine::Shared<StoryEngine::StoryInfo> info;
    std::map<StoryCommandId, std::size_t> places; ///< Of the commands in the script's list.
    StorySounds sounds;
    StoryNames names;
    bool isVoice = true;
    bool isPuzzleStory = false;
    bool isMenuShown = false;
    bool isChatOff = false;

    StoryCommandId nextCommandId = StoryCommandId::None;
    StoryCommandId currentCommandId = StoryCommandId::None;
    StoryCommandId bookmarkCommandId = StoryCommandId::None;
    bool isSkipping = false;
    engine::CompletionSource<> resumed;
    std::map<std::string, int> conditionParams;
    engine::CancellationSource playing;
    int grabs = 0;
};

} // namespace k7n::Story
