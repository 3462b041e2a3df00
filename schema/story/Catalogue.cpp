/*
 * Keeps the catalogue of story commands as one table: types, in each its command classes, and in
 * each of those its fields with the way they are entered. It ties text to C++ types: a name leads
 * to a class, `make` creates an empty command, and a field's converter fills one member from text.
 * Small helpers describe the kinds of field, and two macros take names and types from the same
 * token, so that they can't drift apart. The searches at the end give out pointers into the table,
 * which is built on first use and doesn't change afterwards.
 */
#include "schema/story/Catalogue.h"

#include "schema/story/Script.h"

#include <algorithm>
#include <stdexcept>

namespace k7n::StoryEngine {

namespace {

using Choices = std::span<const std::string_view>;
using enum ParamResourceType;

// A `Choices` span only points at one of these arrays, so they stand at namespace scope, where
// they last as long as the program.
constexpr std::string_view FadeTypes[] = {"通常", "左", "右", "中心", "外", "中心縦", "外縦"};
constexpr std::string_view Balloons[] = {"通常", "ト書き", "大声", "大声2",
                                         "震え", "震え2",  "機械", "ポエム"};
constexpr std::string_view ImageTypes[] = {"Image", "Background", "Event"};
constexpr std::string_view Anchors[] = {"真ん中", "下"};
constexpr std::string_view Blushes[] = {"tere_off", "tere_mimi_on", "tere_on"};
constexpr std::string_view Sides[] = {"左", "右"};
// A list of one for `All`, `CC` and `EndScript`. Only `EndScript` makes the field nullable as
// well.
constexpr std::string_view OnlyOff[] = {"Off"};
constexpr std::string_view Switch[] = {"True", "False"};

// How each kind of field is entered. A description that makes no sense doesn't compile.

constexpr CommandParam InputParam(std::string_view label = {}, bool nullable = false, bool toLower = false,
                                  ParamResourceType resource = ParamResourceType::None)
{
    // No input type is set, so the default that `CommandParam` declares holds. The two flags are
    // easy to swap: `InputParam({}, false, true)` is a required field with the lower-case flag,
    // `InputParam({}, true)` a nullable one without it.
    return {.Name = label, .isNullable = nullable, .IsToLower = toLower, .resourceType = resource};
}
constexpr CommandParam Nullable(std::string_view label = {})
{
    return InputParam(label, true);
}
// The lower-case flag is fixed here. The effect names in the table don't carry it and so go
// through `InputParam({}, false, false, Effect)` instead; moving them to this helper would set it
// for them too.
constexpr CommandParam FilenameParam(ParamResourceType resource, bool nullable = false)
{
    return InputParam({}, nullable, true, resource);
}
// For the name that a command introduces, as `Show` of Puppet does, while
// `SystemNameDropdownParam` is for a name that exists already. Both set the lower-case flag, and
// it has to stay the same in both, or a name introduced as "Hero" might not equal the one chosen
// later.
constexpr CommandParam SystemNameInputParam()
{
    return {.Name = "system_name", .IsToLower = true, .systemName = CommandParam::SystemName::New};
}
// Required unless the caller passes true, as `Close` of Chara and of Image do. `Close` of Puppet
// keeps the name required.
constexpr CommandParam SystemNameDropdownParam(bool nullable = false)
{
    return {.InputType = ParamInputType::Dropdown,
            .Name = "system_name",
            .isNullable = nullable,
            .IsToLower = true,
            .systemName = CommandParam::SystemName::Existing};
}
// Runs at compile time only, so the throw is never executed: with an empty list the call is no
// constant expression, and the build stops at that entry.
consteval CommandParam DropdownParam(Choices choices, bool nullable = false)
{
    if (choices.empty())
        throw std::logic_error("there is nothing to choose from");
    return {.InputType = ParamInputType::Dropdown, .DropdownParam = choices, .isNullable = nullable};
}
constexpr CommandParam PosParam()
{
    return {.InputType = ParamInputType::PosInput, .Name = "pos"};
}
// Nullable with no way to change it, so a toggle has three cases to allow for: True, False and no
// value.
constexpr CommandParam ToggleParam(std::string_view label = {})
{
    return {.InputType = ParamInputType::Toggle, .Name = label, .DropdownParam = Switch, .isNullable = true};
}
constexpr CommandParam ChatParam(bool nullable = false)
{
    return {.InputType = ParamInputType::Chat, .Name = "chat", .isNullable = nullable};
}
// The list is nullable whatever the caller asks for. The lower-case flag is the caller's choice:
// `emotion` goes without it, `charaSystemName` and the voices of `Poem` have it.
constexpr CommandParam StringInputArrayParam(std::string_view label, bool toLower = false,
                                             ParamResourceType resource = ParamResourceType::None)
{
    return {.InputType = ParamInputType::InputArray,
            .Name = label,
            .isNullable = true,
            .IsToLower = toLower,
            .resourceType = resource};
}

// Ties a field's name and description to the code that fills the member. The member is a template
// argument, so the lambda captures nothing and each field gets a converter of its own. `T` is
// given besides, because `&T::time` has the base class's type when the member is inherited, and
// `Member` alone wouldn't tell which command it is for.
template <class T, auto Member>
CommandField MakeField(std::string_view name, const CommandParam& param)
{
    // The cast isn't checked: the command has to be a `T`, as one from `make` of the same
    // `CommandClass` is, and anything else is undefined behaviour. The member goes in by
    // reference, so its type settles which conversion applies.
    return {name, param, [](Command& command, const engine::Text& text) {
                return ConvertStringToObject(text, static_cast<T&>(command).*Member);
            }};
}

} // namespace

// The member's name is also the field's name, so renaming a member changes what `FindField`
// answers to. `T` is the alias that `COMMAND` declares, which is why `FIELD` stands only among its
// arguments.
#define FIELD(name, ...) MakeField<T, &T::name>(#name, __VA_ARGS__)
// A lambda called on the spot gives each entry a `T` of its own. `COMMAND(Core, ChatCommandType,
// On)` makes `T` the type `ChatCommandType::On`, the name "On" and a full name that ends in
// "Core.Command.ChatCommandType+On". `Space` goes only into that text, so a wrong one still
// compiles and shows no sooner than in a failed `FindClass`.
#define COMMAND(Space, Category, Command_, ...)                                                              \
    [] {                                                                                                     \
        using T = Category::Command_;                                                                        \
        return CommandClass{.name = #Command_,                                                               \
                            .fullName = "wexo.StoryEngine." #Space ".Command." #Category "+" #Command_,      \
                            .make = [] { return std::unique_ptr<Command>(std::make_unique<T>()); },          \
                            .fields = std::vector<CommandField>{__VA_ARGS__}};                               \
    }()

// The table is built once, on the first call, even if several threads arrive together, and stays
// until the program ends. It is const, so pointers that the lookups below take into it remain good
// for that long.
const std::vector<CommandType>& K7NCommandTypePool::CommandTypes()
{
    // Changes its own copy and returns it, so it can wrap a `COMMAND` within the initializer.
    // Entries that aren't wrapped keep the default that `CommandClass` gives `isPlayed`.
    const auto notPlayed = [](CommandClass command) {
        command.isPlayed = false;
        return command;
    };
    // Wraps `Param` of Condition alone; the other entries keep the default number of successors.
    const auto branching = [](CommandClass command) {
        command.successors = 3;
        return command;
    };
    // clang-format off
    static const std::vector<CommandType> types{
        {"Title", {
            COMMAND(Core, TitleCommandType, Show, FIELD(title, InputParam()), FIELD(subTitle, Nullable()))}},
        {"Puppet", {
            notPlayed(COMMAND(Core, PuppetCommandType, Show, FIELD(filename, FilenameParam(Puppet)),
                              FIELD(systemName, SystemNameInputParam()), FIELD(pos, PosParam()),
                              FIELD(time, InputParam()), FIELD(layer, InputParam()))),
            COMMAND(Core, PuppetCommandType, Move, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(pos, PosParam()), FIELD(time, InputParam())),
            COMMAND(Core, PuppetCommandType, Anim, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(animationName, InputParam({}, false, true))),
            COMMAND(Core, PuppetCommandType, Expression, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(expressionName, InputParam({}, false, true)), FIELD(tere, DropdownParam(Blushes))),
            notPlayed(COMMAND(Core, PuppetCommandType, Scale, FIELD(systemName, SystemNameDropdownParam()),
                              FIELD(size, InputParam()), FIELD(time, InputParam()))),
            COMMAND(Core, PuppetCommandType, Layer, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(layer, InputParam())),
            COMMAND(Core, PuppetCommandType, ShowFront, FIELD(systemName, SystemNameDropdownParam())),
            notPlayed(COMMAND(Core, PuppetCommandType, Close, FIELD(systemName, SystemNameDropdownParam()),
                              FIELD(time, InputParam()))),
            COMMAND(Core, PuppetCommandType, CloseExcept, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(time, InputParam())),
            notPlayed(COMMAND(Core, PuppetCommandType, AllClose, FIELD(time, InputParam())))}},
        {"Chara", {
            COMMAND(K7N, K7NCharaCommandType, Show, FIELD(filename, FilenameParam(Puppet)),
                    FIELD(systemName, SystemNameInputParam()), FIELD(emotion, Nullable("expression")),
                    FIELD(pos, PosParam()), FIELD(time, InputParam()), FIELD(size, Nullable()),
                    FIELD(highlight, Nullable()), FIELD(fadeType, DropdownParam(FadeTypes))),
            COMMAND(Core, CharaCommandType, Move, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(pos, PosParam()), FIELD(time, InputParam())),
            COMMAND(K7N, K7NCharaCommandType, Scale, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(size, InputParam()), FIELD(time, InputParam())),
            COMMAND(K7N, K7NCharaCommandType, Change, FIELD(filename, FilenameParam(Puppet)),
                    FIELD(newSystemName, SystemNameInputParam())),
            COMMAND(K7N, K7NCharaCommandType, Close, FIELD(systemName, SystemNameDropdownParam(true)),
                    FIELD(time, InputParam()), FIELD(fadeType, DropdownParam(FadeTypes))),
            COMMAND(Core, CharaCommandType, ShowFront, FIELD(systemName, SystemNameDropdownParam())),
            COMMAND(Core, CharaCommandType, CloseExcept, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(time, InputParam())),
            COMMAND(Core, CharaCommandType, HightLight,
                    FIELD(systemName, StringInputArrayParam("system_name", true)), FIELD(time, InputParam())),
            COMMAND(K7N, K7NCharaCommandType, Animation, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(filename, InputParam("animation")))}},
        {"Chat", {
            COMMAND(K7N, K7NChatCommandType, Show, FIELD(chatTitle, Nullable()),
                    FIELD(voiceName, FilenameParam(Voice, true)),
                    FIELD(charaSystemName, StringInputArrayParam({}, true)),
                    FIELD(balloonType, DropdownParam(Balloons)), FIELD(effect, Nullable()),
                    FIELD(emotion, StringInputArrayParam("expression")), FIELD(chat, ChatParam(true)),
                    FIELD(labelColor, Nullable()), FIELD(noKuchipaku, ToggleParam())),
            COMMAND(K7N, K7NChatCommandType, Poem, FIELD(chat, ChatParam(true)),
                    FIELD(voiceName, StringInputArrayParam("voice_names", true, Voice))),
            COMMAND(Core, ChatCommandType, On),
            COMMAND(Core, ChatCommandType, Off)}},
        {"Image", {
            COMMAND(K7N, K7NImageCommandType, Show, FIELD(filename, FilenameParam(Image)),
                    FIELD(systemName, SystemNameInputParam()), FIELD(pos, PosParam()),
                    FIELD(fadeType, DropdownParam(FadeTypes)), FIELD(time, InputParam()),
                    FIELD(layer, InputParam()), FIELD(anchoredPos, DropdownParam(Anchors)),
                    FIELD(scale, InputParam()), FIELD(imageType, DropdownParam(ImageTypes))),
            COMMAND(Core, ImageCommandType, Move, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(pos, PosParam()), FIELD(time, InputParam())),
            COMMAND(Core, ImageCommandType, Shadow, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(value, InputParam("明るさ")), FIELD(time, InputParam())),
            COMMAND(Core, ImageCommandType, Scale, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(size, InputParam()), FIELD(time, InputParam())),
            COMMAND(K7N, K7NImageCommandType, Change, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(filename, FilenameParam(Image)), FIELD(layer, InputParam()),
                    FIELD(time, InputParam()), FIELD(imageType, DropdownParam(ImageTypes))),
            COMMAND(Core, ImageCommandType, Layer, FIELD(systemName, SystemNameDropdownParam()),
                    FIELD(layer, InputParam())),
            COMMAND(K7N, K7NImageCommandType, Close, FIELD(systemName, SystemNameDropdownParam(true)),
                    FIELD(fadeType, DropdownParam(FadeTypes)), FIELD(time, InputParam()),
                    FIELD(delayTime, Nullable()), FIELD(imageType, DropdownParam(ImageTypes))),
            notPlayed(COMMAND(Core, ImageCommandType, StillOn)),
            notPlayed(COMMAND(Core, ImageCommandType, StillOff))}},
        {"Other", {
            COMMAND(Core, OtherCommandType, Touch),
            COMMAND(Core, OtherCommandType, Wait, FIELD(time, InputParam())),
            COMMAND(K7N, K7NOtherCommandType, All, FIELD(type, DropdownParam(OnlyOff)),
                    FIELD(colorName, Nullable()), FIELD(time, InputParam())),
            COMMAND(K7N, K7NOtherCommandType, CC, FIELD(type, DropdownParam(OnlyOff)),
                    FIELD(time, InputParam())),
            COMMAND(K7N, K7NOtherCommandType, EndScript, FIELD(option, DropdownParam(OnlyOff, true)))}},
        {"Effect", {
            COMMAND(K7N, K7NEffectCommandType, ScreenEffect, FIELD(filename, InputParam({}, false, false, Effect)),
                    FIELD(systemName, SystemNameInputParam()), FIELD(option_1, Nullable()),
                    FIELD(option_2, Nullable()), FIELD(layer, Nullable()), FIELD(time, InputParam())),
            COMMAND(Core, EffectCommandType, Show, FIELD(filename, InputParam({}, false, false, Effect)),
                    FIELD(systemName, SystemNameInputParam()), FIELD(pos, PosParam()),
                    FIELD(layer, InputParam()), FIELD(charaSystemName, InputParam({}, true, true))),
            COMMAND(K7N, K7NEffectCommandType, Stop, FIELD(systemName, SystemNameDropdownParam())),
            COMMAND(K7N, K7NEffectCommandType, Shake, FIELD(shakeDirection, InputParam()),
                    FIELD(shakeDistance, InputParam()), FIELD(time, InputParam())),
            COMMAND(Core, EffectCommandType, CharaShake, FIELD(charaSystemName, InputParam({}, false, true)),
                    FIELD(time, InputParam()), FIELD(shakeDistance, InputParam())),
            COMMAND(Core, EffectCommandType, CharaJump, FIELD(charaSystemName, InputParam({}, false, true))),
            COMMAND(Core, EffectCommandType, Vibration),
            COMMAND(Core, EffectCommandType, HeadEffect, FIELD(charaSystemName, InputParam({}, false, true)),
                    FIELD(filename, InputParam({}, false, false, Effect))),
            COMMAND(K7N, K7NEffectCommandType, FlashLight, FIELD(color, Nullable()), FIELD(time, InputParam())),
            COMMAND(K7N, K7NEffectCommandType, MainStart, FIELD(chapterId, InputParam()),
                    FIELD(voiceName, FilenameParam(Voice, true)), FIELD(time, InputParam()))}},
        {"Music", {
            COMMAND(K7N, K7NMusicCommandType, BGMPlay, FIELD(filename, FilenameParam(BGM)),
                    FIELD(startTime, InputParam("start time")), FIELD(time, InputParam("fade time"))),
            COMMAND(Core, MusicCommandType, BGMStop, FIELD(time, Nullable())),
            COMMAND(K7N, K7NMusicCommandType, SE, FIELD(filename, FilenameParam(SE)),
                    FIELD(waitEnd, ToggleParam("wait")), FIELD(loop, ToggleParam()), FIELD(time, InputParam())),
            COMMAND(Core, MusicCommandType, Voice, FIELD(filename, FilenameParam(ParamResourceType::Voice))),
            COMMAND(K7N, K7NMusicCommandType, StopSE, FIELD(fileName, InputParam("filename", true, true)),
                    FIELD(time, InputParam())),
            COMMAND(Core, MusicCommandType, StopVoice, FIELD(time, InputParam())),
            COMMAND(K7N, K7NMusicCommandType, LoadSE, FIELD(filename, FilenameParam(SE))),
            COMMAND(K7N, K7NMusicCommandType, BGMPause),
            COMMAND(K7N, K7NMusicCommandType, BGMUnPause)}},
        {"Selection", {
            COMMAND(Core, SelectionCommandType, Show, FIELD(paramName, InputParam({}, false, true)),
                    FIELD(message1, InputParam()), FIELD(message2, Nullable()), FIELD(message3, Nullable()),
                    FIELD(showRandom, ToggleParam())),
            notPlayed(COMMAND(Core, SelectionCommandType, Probability,
                              FIELD(paramName, InputParam({}, false, true)), FIELD(message1, InputParam()),
                              FIELD(prob1, InputParam("確率1")), FIELD(message2, InputParam()),
                              FIELD(prob2, InputParam("確率2")), FIELD(message3, Nullable()),
                              FIELD(prob3, Nullable("確率3")), FIELD(paramCode, Nullable()),
                              FIELD(coefficient, Nullable("係数"))))}},
        {"Condition", {
            branching(COMMAND(Core, ConditionCommandType, Param,
                              FIELD(paramName, InputParam("selection_param_name", false, true))))}},
        {"Camera", {
            COMMAND(K7N, CameraCommandType, Move, FIELD(pos, PosParam()), FIELD(next, ToggleParam("next")),
                    FIELD(time, InputParam())),
            COMMAND(K7N, CameraCommandType, Scale, FIELD(scale, InputParam()), FIELD(next, ToggleParam("next")),
                    FIELD(time, InputParam()))}},
        {"Lime", {
            COMMAND(K7N, K7NLimeCommandType, Show, FIELD(displayedName, Nullable()),
                    FIELD(characterId, InputParam()), FIELD(position, DropdownParam(Sides)),
                    FIELD(stampId, Nullable()), FIELD(voiceName, FilenameParam(Voice, true)),
                    FIELD(chat, ChatParam(true))),
            COMMAND(K7N, K7NLimeCommandType, Off)}},
        {"CharaAppearance", {
            COMMAND(K7N, K7NCharaAppearanceCommandType, Show, FIELD(characterId, InputParam()))}},
        {"Split", {
            COMMAND(K7N, K7NSplitCommandType, On, FIELD(characters, FilenameParam(Puppet)),
                    FIELD(backgrounds, FilenameParam(Image))),
            COMMAND(K7N, K7NSplitCommandType, Off)}},
        {"CutIn", {
            COMMAND(K7N, K7NCutInCommandType, Eye, FIELD(characterIds, InputParam({}, false, true)),
                    FIELD(background, FilenameParam(Image)), FIELD(isReverseExit, ToggleParam())),
            COMMAND(K7N, K7NCutInCommandType, Mouth, FIELD(characterIds, InputParam({}, false, true)),
                    FIELD(background, FilenameParam(Image)), FIELD(isReverseExit, ToggleParam()))}},
    };
    // clang-format on
    return types;
}

#undef COMMAND
#undef FIELD

// Looks for the member's name, not for its label: on `Show` of Chara, "emotion" is found and
// "expression" is not. Case counts too, as `StopSE` has `fileName` where others have `filename`.
const CommandField* CommandClass::FindField(std::string_view field) const
{
    const auto found = std::ranges::find(fields, field, &CommandField::name);
    // Points into this object's own `fields`, so an answer taken from a copy of the class dies
    // with that copy.
    return found == fields.end() ? nullptr : &*found;
}

// Short names repeat between types, as `Show` does in Title, Puppet and Chara, so the search stays
// within one type. Should a type hold a name twice, the first entry wins.
const CommandClass* CommandType::GetCommandNameInfo(std::string_view commandName) const
{
    const auto found = std::ranges::find(Commands, commandName, &CommandClass::name);
    return found == Commands.end() ? nullptr : &*found;
}

// The first step of a lookup by two names: "Chat" gives the type, on which `GetCommandNameInfo`
// then finds "On". An unknown type gives null, which has to be tested before that second step.
const CommandType* K7NCommandTypePool::GetCommandType(std::string_view commandTypeName)
{
    const auto found = std::ranges::find(CommandTypes(), commandTypeName, &CommandType::Name);
    return found == CommandTypes().end() ? nullptr : &*found;
}

// Searches all types, because a full name can't be told from the type's name: within Chara, `Show`
// comes from `K7NCharaCommandType` but `Move` from `CharaCommandType`.
const CommandClass* K7NCommandTypePool::FindClass(std::string_view fullName)
{
    for (const CommandType& type : CommandTypes()) {
        for (const CommandClass& command : type.Commands) {
            // The whole text has to match, prefix and plus sign included; "On" alone finds nothing
            // here.
            if (command.fullName == fullName)
                return &command;
        }
    }
    // An unknown name is reported by null and not by an exception, so callers have to test for it.
    return nullptr;
}

} // namespace k7n::StoryEngine
