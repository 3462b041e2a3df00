#pragma once

#include "engine/math/Math.h"

#include <string>
#include <vector>

/// Every command that a story's script may hold. Field names are the scripts' own; durations are seconds,
/// places are parts of the screen with (0.5, 0.5) as its middle. What has a name on the stage got it from the
/// command that showed it.
namespace k7n::StoryEngine {

/// Plain records: the players tell them apart by their classes.
struct Command
{
    virtual ~Command() = default;
};

struct TitleCommandType
{
    struct Show : Command
    {
        std::string title;
        std::string subTitle;
    };
};

/// Character models. Scripts can't show, scale or close them by these: they do that with characters.
struct PuppetCommandType
{
    struct Show : Command
    {
        std::string filename;
        std::string systemName;
        engine::Vec2 pos;
        float time = 0;
        int layer = 0;
    };
    struct Move : Command
    {
        std::string systemName;
        engine::Vec2 pos;
        float time = 0;
    };
    struct Anim : Command
    {
        std::string systemName;
        std::string animationName;
    };
    struct Expression : Command
    {
        std::string systemName;
        std::string expressionName;
        std::string tere;
    };
    struct Scale : Command
    {
        std::string systemName;
        float size = 0;
        float time = 0;
    };
    struct Layer : Command
    {
        std::string systemName;
        int layer = 0;
    };
    struct ShowFront : Command
    {
        std::string systemName;
    };
    struct Close : Command
    {
        std::string systemName;
        float time = 0;
    };
    struct CloseExcept : Command
    {
        std::string systemName;
        float time = 0;
    };
    struct AllClose : Command
    {
        float time = 0;
    };
};

/// What becomes of showing, scaling and closing a character that is a model.
struct K7NPuppetCommandType : PuppetCommandType
{
    struct Show : Command
    {
        std::string filename;
        std::string systemName;
        std::string emotion;
        engine::Vec2 pos;
        float time = 0;
        std::string size;
        int layer = 0;
    };
    struct Close : Command
    {
        std::string systemName; ///< Empty: all.
        float time = 0;
    };
    struct Scale : Command
    {
        std::string systemName;
        std::string size;
        float time = 0;
    };
};

/// Characters on the stage, as models or as pictures.
struct CharaCommandType
{
    struct Move : Command
    {
        std::string systemName;
        engine::Vec2 pos;
        float time = 0;
    };
    struct ShowFront : Command
    {
        std::string systemName;
    };
    struct CloseExcept : Command
    {
        std::string systemName;
        float time = 0;
    };
    struct HightLight : Command
    {
        std::vector<std::string> systemName;
        float time = 0;
    };
};
struct K7NCharaCommandType : CharaCommandType
{
    struct Show : Command
    {
        std::string filename;
        std::string systemName;
        std::string emotion;
        engine::Vec2 pos;
        float time = 0;
        std::string size;      ///< "l", "s" or a number.
        std::string highlight; ///< "dark" for somebody who only listens.
        std::string fadeType;
    };
    struct Scale : Command
    {
        std::string systemName;
        std::string size;
        float time = 0;
    };
    struct Change : Command
    {
        std::string filename;
        std::string newSystemName;
    };
    struct Close : Command
    {
        std::string systemName; ///< Empty: all.
        float time = 0;
        std::string fadeType;
    };
    struct Animation : Command
    {
        std::string systemName;
        std::string filename; ///< How they act, as a short code.
    };
};

/// What is said.
struct ChatCommandType
{
    struct On : Command
    {
    };
    struct Off : Command
    {
    };
};
struct K7NChatCommandType : ChatCommandType
{
    struct Show : Command
    {
        std::string chatTitle;
        std::string voiceName;
        std::vector<std::string> charaSystemName;
        std::string balloonType;
        std::string effect;
        std::vector<std::string> emotion;
        std::string chat;
        std::string labelColor;
        bool noKuchipaku = false; ///< The mouths stay still.
    };
    struct Poem : Command
    {
        std::string chat;
        std::vector<std::string> voiceName; ///< For each line.
    };
};

/// Backgrounds and other pictures.
struct ImageCommandType
{
    struct Move : Command
    {
        std::string systemName;
        engine::Vec2 pos;
        float time = 0;
    };
    struct Shadow : Command
    {
        std::string systemName;
        float value = 0;
        float time = 0;
    };
    struct Scale : Command
    {
        std::string systemName;
        float size = 0;
        float time = 0;
    };
    struct Layer : Command
    {
        std::string systemName;
        int layer = 0;
    };
    struct StillOn : Command
    {
    };
    struct StillOff : Command
    {
    };
};
struct K7NImageCommandType : ImageCommandType
{
    struct Show : Command
    {
        std::string filename;
        std::string systemName;
        engine::Vec2 pos;
        std::string fadeType;
        float time = 0;
        int layer = 0;
        std::string anchoredPos;
        float scale = 0;
        std::string imageType;
    };
    struct Change : Command
    {
        std::string systemName;
        std::string filename;
        int layer = 0;
        float time = 0;
        std::string imageType;
    };
    struct Close : Command
    {
        std::string systemName; ///< Empty: all of the type.
        std::string fadeType;
        float time = 0;
        float delayTime = 0;
        std::string imageType;
    };
};

struct OtherCommandType
{
    struct Touch : Command
    {
    };
    struct Wait : Command
    {
        float time = 0;
    };
};
struct K7NOtherCommandType : OtherCommandType
{
    /// Clears the whole stage behind a curtain.
    struct All : Command
    {
        std::string type;
        std::string colorName;
        float time = 0;
    };
    /// Takes away the window and everybody.
    struct CC : Command
    {
        std::string type;
        float time = 0;
    };
    struct EndScript : Command
    {
        std::string option;
    };
};

struct EffectCommandType
{
    struct Show : Command
    {
        std::string filename;
        std::string systemName;
        engine::Vec2 pos;
        int layer = 0;
        std::string charaSystemName;
    };
    struct CharaShake : Command
    {
        std::string charaSystemName;
        float time = 0;
        float shakeDistance = 0;
    };
    struct CharaJump : Command
    {
        std::string charaSystemName;
    };
    struct Vibration : Command
    {
    };
    struct HeadEffect : Command
    {
        std::string charaSystemName;
        std::string filename;
    };
};
struct K7NEffectCommandType : EffectCommandType
{
    struct ScreenEffect : Command
    {
        std::string filename;
        std::string systemName;
        std::string option_1;
        std::string option_2;
        std::string layer;
        float time = 0;
    };
    struct Stop : Command
    {
        std::string systemName;
    };
    struct Shake : Command
    {
        std::string shakeDirection;
        std::string shakeDistance;
        float time = 0;
    };
    struct FlashLight : Command
    {
        std::string color;
        float time = 0;
    };
    /// The opening of a chapter.
    struct MainStart : Command
    {
        int chapterId = 0;
        std::string voiceName;
        float time = 0;
    };
};

struct MusicCommandType
{
    struct BGMStop : Command
    {
        float time = 0;
    };
    struct Voice : Command
    {
        std::string filename;
    };
    struct StopVoice : Command
    {
        float time = 0;
    };
};
struct K7NMusicCommandType : MusicCommandType
{
    struct BGMPlay : Command
    {
        std::string filename;
        float startTime = 0;
        float time = 0;
    };
    struct SE : Command
    {
        std::string filename;
        std::string waitEnd;
        std::string loop;
        float time = 0;
    };
    struct StopSE : Command
    {
        std::string fileName; ///< Empty: the last one.
        float time = 0;
    };
    struct LoadSE : Command
    {
        std::string filename;
    };
    struct BGMPause : Command
    {
    };
    struct BGMUnPause : Command
    {
    };
};

struct SelectionCommandType
{
    struct Show : Command
    {
        std::string paramName; ///< Under which the answer is kept.
        std::string message1;
        std::string message2;
        std::string message3;
        bool showRandom = false;
    };
    struct Probability : Command
    {
        std::string paramName;
        std::string message1;
        float prob1 = 0;
        std::string message2;
        float prob2 = 0;
        std::string message3;
        float prob3 = 0;
        std::string paramCode;
        std::string coefficient;
    };
};

struct ConditionCommandType
{
    /// Goes on with the successor that belongs to an answer.
    struct Param : Command
    {
        std::string paramName;
    };
};

struct CameraCommandType
{
    struct Move : Command
    {
        engine::Vec2 pos;
        std::string next; ///< "True": the story goes on meanwhile.
        float time = 0;
    };
    struct Scale : Command
    {
        float scale = 0;
        std::string next;
        float time = 0;
    };
};

/// Messages on a phone.
struct K7NLimeCommandType
{
    struct Show : Command
    {
        std::string displayedName;
        std::string characterId;
        std::string position;
        std::string stampId;
        std::string voiceName;
        std::string chat;
    };
    struct Off : Command
    {
    };
};

/// Somebody's name card.
struct K7NCharaAppearanceCommandType
{
    struct Show : Command
    {
        std::string characterId;
    };
};

/// Two places at once.
struct K7NSplitCommandType
{
    struct On : Command
    {
        std::string characters;
        std::string backgrounds;
    };
    struct Off : Command
    {
    };
};

/// Strips with eyes or mouths.
struct K7NCutInCommandType
{
    struct Show : Command
    {
        std::string characterIds; ///< One, or two with a ":" between them.
        std::string background;
        bool isReverseExit = false;
    };
    struct Eye : Show
    {
    };
    struct Mouth : Show
    {
    };
};

} // namespace k7n::StoryEngine
