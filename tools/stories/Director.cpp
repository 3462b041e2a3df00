/*
 * Turns the steps of a story into the commands of a script, which are gathered in out. Direct
 * takes the steps in order: speech goes to Speak, and a direction is looked up in a table and
 * played by its method. Much acting is only noted at first, in the people on stage or in members
 * such as tone and closeTo, and ShowActing, Speak and Approach write it with what comes next. The
 * stage, place, light and open branches are carried from step to step, so most directions depend
 * on those before them.
 */
#include "tools/stories/Director.h"

#include "engine/core/Strings.h"
#include "tools/stories/Story.h"

#include <algorithm>
#include <array>
#include <charconv>

namespace k7n::stories {

namespace {

// How long things take, in seconds.
constexpr const char* Cover = "0.5";
constexpr const char* Uncover = "0.7";
constexpr const char* Arrive = "0.35";
constexpr const char* Aside = "0.45";
constexpr const char* Leave = "0.3";
constexpr const char* BeforeWords = "0.3"; ///< New people are seen before somebody speaks.
constexpr const char* Lighten = "1";
constexpr const char* ComeNear = "0.5";
constexpr const char* MusicIn = "0.8";
constexpr const char* MusicOut = "1.5";
constexpr const char* SoundOut = "0.4";
constexpr const char* Tremble = "1";
constexpr const char* Flash = "0.4";

// What the window and the buttons hold.
constexpr std::size_t LineWidth = 26;
constexpr std::size_t Lines = 3;
constexpr std::size_t AnswerWidth = 16;
constexpr std::size_t LongestName = 10; ///< That a player may give the main character.
// The table below lets @stage take no more names than this, and Places knows three positions at
// most, so both have to grow together.
constexpr std::size_t MostPeople = 3;

// Speak treats these names apart: the player's title is a tag for the chosen name, ト書き has no
// title at all, and 字幕 goes to the middle of the screen.
constexpr std::string_view Player = "主人公";
constexpr std::string_view Told = "ト書き";
constexpr std::string_view Recited = "字幕";

struct Tone
{
    std::string_view name;
    std::string_view balloon;
    bool isElsewhere; ///< Whoever speaks needn't be seen.
};
constexpr Tone Tones[] = {
    {"loud", "大声2", false}, {"whisper", "震え2", false}, {"machine", "機械", true}, {"far", "通常", true}};

// Null for an unknown name. DoTone keeps only names that are found here, which is why Speak uses
// the result without a check.
const Tone* FindTone(std::string_view name)
{
    const auto found = std::ranges::find(Tones, name, &Tone::name);
    return found == std::end(Tones) ? nullptr : found;
}

/// Where people stand, by their number.
std::vector<float> Places(std::size_t count)
{
    // An empty stage gets the three places too, but DoStage loops over the names and so reads none
    // of them.
    switch (count) {
    case 1:
        return {0.5F};
    case 2:
        return {0.33F, 0.67F};
    default:
        return {0.2F, 0.5F, 0.8F};
    }
}

/// Who is alone with the player stands a little aside, and nearer.
constexpr std::array AloneAt{0.4F, 0.6F};
constexpr float Near = 1.04F;

// The shortest text that reads back as the same float, with a point whatever the locale. The 32
// bytes hold any float written this way, so the error code isn't looked at.
std::string Number(float value)
{
    std::array<char, 32> text{};
    return {text.data(), std::to_chars(text.data(), text.data() + text.size(), value).ptr};
}
// The same x#y form that MoveCamera writes, with y at 0: 0.33 becomes "0.33#0".
std::string At(float x)
{
    return Number(x) + "#0";
}

// Both bounds are allowed. Text that can't be read as a number fails, and so does a NaN, for which
// both comparisons are false.
bool IsNumber(const std::string& text, float least, float most)
{
    const auto value = engine::ToNumber<float>(text);
    return value && *value >= least && *value <= most;
}

} // namespace

// A row of the table by which Direct finds, checks and calls a direction. The methods index words
// without asking for its size, so least must cover each word that they read unconditionally.
struct Director::Direction
{
    std::string_view name;
    std::size_t least; ///< Words behind it.
    std::size_t most;
    void (Director::*play)();
    bool isActing = false; ///< It belongs to what comes next.
};

// For directions with free text. It is still a limit: a hundredth word is refused.
constexpr std::size_t Any = 99;
// A row marked true doesn't make the waiting acting play first. Most of these only note something
// for later, but music and sound write their command at once, so it stands before arrivals that
// still wait. Moving the mark of a row therefore changes the order of the script.
const Director::Direction Director::Directions[] = {
    {"title", 1, Any, &Director::DoTitle},
    {"summary", 1, Any, &Director::DoNothing, true},
    {"caption", 1, Any, &Director::DoCaption},
    {"costume", 1, 1, &Director::DoCostume, true},
    {"place", 2, 2, &Director::DoPlace},
    {"light", 1, 1, &Director::DoLight},
    {"stage", 0, MostPeople, &Director::DoStage},
    {"act", 2, 4, &Director::DoAct, true},
    {"look", 2, 2, &Director::DoLook, true},
    {"close", 1, 1, &Director::DoClose, true},
    {"tone", 1, 1, &Director::DoTone, true},
    {"introduce", 1, 1, &Director::DoIntroduce},
    {"choice", 2, Any, &Director::DoChoice},
    {"branch", 2, 2, &Director::DoBranch},
    {"join", 0, 0, &Director::DoJoin},
    {"messages", 1, 1, &Director::DoMessages},
    {"music", 1, 1, &Director::DoMusic, true},
    {"sound", 1, 2, &Director::DoSound, true},
    {"stop", 1, 1, &Director::DoStop},
    {"effect", 1, 1, &Director::DoEffect},
    {"sign", 2, 2, &Director::DoSign},
    {"shake", 1, 1, &Director::DoShake},
    {"flash", 1, 1, &Director::DoFlash},
    {"wait", 1, 1, &Director::DoWait},
    {"puzzle", 0, 0, &Director::DoNothing},
};

// The members keep pointers into steps, which must live until the end of the call. Nothing here
// resets the stage, the place or the tone, so what one call leaves behind is still there for the
// next on the same Director.
StoryEngine::StoryInfo Director::Direct(const std::vector<Step>& steps, bool isWithinPuzzle)
{
    isInPuzzle = isWithinPuzzle;
    for (const Step& next : steps) {
        step = &next;
        if (step->isSpeech) {
            Speak();
            continue;
        }
        // A name with a dot, such as Other.Wait, is taken as a command of the script and handed on
        // with its text, past the table and its checks. Acting is played first so that the order
        // of the story is kept.
        if (step->name.find('.') != std::string::npos) {
            ShowActing();
            out.AddText(step->place, step->name, step->rest);
            continue;
        }
        words = step->Words();
        const auto direction = std::ranges::find(Directions, step->name, &Direction::name);
        if (direction == std::end(Directions)) {
            Mistake("there is no direction @" + step->name);
        } else if (words.size() < direction->least || words.size() > direction->most) {
            Mistake("@" + step->name + " has too " + (words.size() < direction->least ? "few" : "many") +
                    " words");
        } else {
            // After @stage and @act, a @wait must find the people already shown: Chara.Show has to
            // be written before Other.Wait.
            if (!direction->isActing)
                ShowActing();
            (this->*direction->play)();
        }
    }
    if (step && branches)
        Mistake("the last branch has no @join");
    // Acting after the last line has no later step to play it, so it is played here. After the
    // loop step still points to the last step, whose place the closing commands take; without
    // steps it is null and nothing is added.
    if (step) {
        ShowActing();
        if (!isInPuzzle)
            Add("Other.EndScript", "option", "Off");
    }
    return out.Finish(title);
}

// Values come as name, value, name, value; a last one without a partner would be dropped. All
// become strings first, so that literals, views and strings can be mixed in one call.
template <class... V>
void Director::Add(std::string_view command, V&&... values)
{
    const std::vector<std::string> all{std::string(std::forward<V>(values))...};
    std::vector<ScriptWriter::Value> pairs;
    for (std::size_t i = 0; i + 1 < all.size(); i += 2)
        pairs.emplace_back(all[i], all[i + 1]);
    out.Add(step->place, command, pairs);
}

// Tells the mistake itself, so callers only have to stop or skip the word.
bool Director::Know(std::string_view section, const std::string& name)
{
    const bool isKnown = names.Has(section, name);
    if (!isKnown)
        Mistake("\"" + name + "\" is not among the " + std::string(section));
    return isKnown;
}

// The result points into stage and holds only until people are added or removed. With null, the
// mistake has already been told.
Director::Person* Director::Present(const std::string& name)
{
    const auto found = std::ranges::find(stage, name, &Person::name);
    if (found != stage.end())
        return &*found;
    Mistake(name + " isn't there");
    return nullptr;
}

// In the order in which they stand, so DoJoin, which compares these lists, also minds who stands
// where.
std::vector<std::string> Director::StageNames() const
{
    std::vector<std::string> all;
    for (const Person& person : stage)
        all.push_back(person.name);
    return all;
}

// What is said

void Director::Speak()
{
    // The text is checked first, whichever way it is shown: as a message while those are on, in
    // the middle of the screen, or in the window. Balloon and isElsewhere are read before tone is
    // cleared, since a tone holds for one line.
    const auto lines = engine::Split(step->rest, "\n");
    if (lines.size() > Lines)
        Mistake("the window has " + std::to_string(Lines) + " lines");
    for (const std::string_view line : lines)
        CheckText(line, LineWidth);
    const std::string balloon(tone.empty() ? "通常" : FindTone(tone)->balloon);
    const bool isElsewhere = (!tone.empty() && FindTone(tone)->isElsewhere) || place == "darkness";
    tone.clear();
    if (isMessaging)
        return SpeakByMessage();
    if (step->name == Recited)
        return Recite();

    // A speaker is either one of the cast, who must be on stage unless heard from elsewhere, or
    // one of the voices, who needn't be seen.
    const auto* cast = names.Cast(step->name);
    if (!cast && !Know("voices", step->name))
        return;
    const auto speaker = std::ranges::find(stage, step->name, &Person::name);
    const bool isSeen = speaker != stage.end();
    if (cast && !isSeen && !isElsewhere)
        Mistake(step->name + " speaks and isn't there");
    // The order matters. ShowActing ends the last close-up and plays the acting of the others, but
    // keeps the speaker's own for the emotion of Chat.Show; then Approach may begin a new
    // close-up. Neither adds or removes people, so speaker stays valid.
    ShowActing(step->name);
    Approach();
    const bool isTold = step->name == Told;
    const bool isPlayer = step->name == Player;
    Add("Chat.Show", "chatTitle",
        isTold     ? ""
        : isPlayer ? "<SelfFirstName>"
                   : step->name,                                                      //
        "voiceName", step->number > 0 ? CueName(step->place.file, step->number) : "", //
        "charaSystemName", isSeen ? speaker->model : "",                              //
        "balloonType", isTold ? "ト書き" : balloon,                                   //
        "emotion", isSeen ? TakeEmotion(*speaker) : "",                               //
        "chat", Marked(step->rest),                                                   //
        "labelColor",
        isTold     ? ""
        : isPlayer ? "ヒロイン"
        : cast     ? "メイン"
                   : "モブ");
    isWindowShown = true;
}

// The speaker needn't be on stage, and whoever isn't of the cast gets the id mob1. Waiting acting
// isn't played here but stays for a later step.
void Director::SpeakByMessage()
{
    const auto* cast = names.Cast(step->name);
    const bool isPlayer = step->name == Player;
    Add("Lime.Show", "displayedName", isPlayer ? "<SelfFirstName>" : step->name, //
        "characterId",
        isPlayer ? "self"
        : cast   ? std::to_string(cast->id)
                 : "mob1",                                                              //
        "position", isPlayer ? "右" : "左",                                           //
        "voiceName", step->number > 0 ? CueName(step->place.file, step->number) : "", //
        "chat", Marked(step->rest, true));
}

/// Words in the middle of the screen.
void Director::Recite()
{
    // Called without a speaker, this plays the acting of everybody, as no line of theirs follows
    // to carry it.
    ShowActing();
    Add("Chat.Poem", "chat", Marked(step->rest));
    isWindowShown = true;
}

/// As long as it is with the longest name that a player may have.
void Director::CheckText(std::string_view text, std::size_t width)
{
    // Builds the text as the reader sees it and measures that: "{名前}さん" counts 10 + 2 = 12, and
    // "{駅|えき}" counts 1, since the reading stands above the word. A * takes no room.
    std::string shown;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char sign = text[i];
        if (sign == '{') {
            const std::size_t end = text.find('}', i);
            if (end == std::string_view::npos)
                return Mistake("a { without its }");
            const std::string_view inner = text.substr(i + 1, end - i - 1);
            if (inner == "名前")
                shown.append(LongestName, 'x');
            else if (inner == "名字")
                shown.append(2, 'x');
            else if (inner.find('|') != std::string_view::npos)
                shown += inner.substr(0, inner.find('|'));
            else
                return Mistake("{" + std::string(inner) + "} is neither a name nor a word with its reading");
            i = end;
        } else if (sign == '<' || sign == '>') {
            return Mistake("< and > can't be shown");
        } else if (sign != '*') {
            shown += sign;
        }
    }
    // Marked turns each pair into <b> and </b>, so an odd one would leave the bold open. Speak
    // checks line by line, so a pair can't reach from one line into the next either.
    if (std::ranges::count(text, '*') % 2 != 0)
        return Mistake("a * without another one");
    // Further bytes of a character don't count.
    const auto length = std::ranges::count_if(
        shown, [](char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; });
    if (static_cast<std::size_t>(length) > width)
        Mistake("\"" + std::string(text) + "\" has " + std::to_string(length) + " characters, " +
                std::to_string(width) + " fit");
}

/// With the marks of the window: readings, what stands out, the player's names.
std::string Director::Marked(std::string_view text, bool isPlain)
{
    // Expects text that CheckText accepts. "{駅|えき}" becomes "<ruby=えき>駅</ruby>", or just "駅" when
    // isPlain, which also drops the bold; the tags for the player's names stay in both.
    std::string result;
    bool isBold = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '*') {
            if (!isPlain)
                result += isBold ? "</b>" : "<b>";
            isBold = !isBold;
            continue;
        }
        // Only a { with its } has an end here; all other bytes are copied one by one, which keeps
        // characters of several bytes whole.
        const std::size_t end = text[i] == '{' ? text.find('}', i) : std::string_view::npos;
        if (end == std::string_view::npos) {
            result += text[i];
            continue;
        }
        const std::string inner(text.substr(i + 1, end - i - 1));
        const std::size_t bar = inner.find('|');
        if (inner == "名前")
            result += "<SelfFirstName>";
        else if (inner == "名字")
            result += "<SelfLastName>";
        else if (isPlain)
            result += inner.substr(0, bar);
        else
            result += "<ruby=" + inner.substr(bar + 1) + ">" + inner.substr(0, bar) + "</ruby>";
        i = end;
    }
    return result;
}

// How people act

/// The code by which a command tells how somebody looks from now on.
std::string Director::TakeEmotion(Person& person)
{
    // Empties person.next, so the same acting is never told twice. An empty result means that
    // there is nothing new.
    const Acting next = std::exchange(person.next, {});
    if (next.IsEmpty())
        return {};
    // Expression, eyes and blush last until they are changed, so they are told again each time; a
    // motion is told once. With exp_a seen before, a motion m gives "m/exp_a//", and a later
    // tere_b gives "/exp_a//tere_b".
    const auto merge = [](std::string& seen, const std::string& now) {
        if (!now.empty())
            seen = now;
        return seen;
    };
    const std::string expression = merge(person.seen.expression, next.expression);
    const std::string eye = merge(person.seen.eye, next.eye);
    const std::string blush = merge(person.seen.blush, next.blush);
    return next.motion + "/" + expression + "/" + eye + "/" + blush;
}

void Director::ShowActing(std::string_view speaker)
{
    // A close-up ends at the next step that plays acting, unless another @close waits: then
    // closeTo is checked first, isClose stays set, and the camera goes straight from one face to
    // the next. With two or more on stage, the others were moved out and have to come back.
    if (closeTo.empty() && std::exchange(isClose, false)) {
        MoveCamera(0.5F, 0.5F, 1, 1);
        if (stage.size() > 1)
            StepAside(false);
    }
    bool hasArrived = false;
    for (Person& person : stage) {
        const bool isArriving = std::exchange(person.isArriving, false);
        // Whoever comes in to speak moves with his words.
        std::string motion;
        // Chara.Show then tells only the expression, eyes and blush. The motion is put back below,
        // where TakeEmotion finds it again for Chat.Show.
        if (isArriving && person.name == speaker)
            motion = std::exchange(person.next.motion, {});
        if (isArriving) {
            Add("Chara.Show", "filename", person.model, "systemName", person.model, "emotion",
                TakeEmotion(person), "pos", At(person.x), "time", Arrive, "size", Number(person.size));
            // TakeEmotion has just emptied next, so for all but the speaker this puts an empty
            // motion into empty acting.
            person.next.motion = motion;
            hasArrived = true;
        } else if (person.name != speaker) {
            // A speaker who already stands there is left out, because Chat.Show carries his
            // emotion.
            if (const std::string emotion = TakeEmotion(person); !emotion.empty())
                Add("Chara.Animation", "systemName", person.model, "filename", emotion);
        }
    }
    // One wait serves for all who came in together.
    if (hasArrived)
        Add("Other.Wait", "time", BeforeWords);
}

void Director::DoAct()
{
    // The first word is the person; the prefix of each further one decides which part it sets, so
    // their order is free.
    Person* person = Present(words[0]);
    for (std::size_t i = 1; i < words.size() && person; ++i) {
        const std::string& name = words[i];
        const bool isFace = name.starts_with("exp_");
        const bool isBlush = name.starts_with("tere_");
        if (!Know(isFace ? "expressions" : isBlush ? "blushes" : "motions", name))
            continue;
        std::string& part = isFace    ? person->next.expression
                            : isBlush ? person->next.blush
                                      : person->next.motion;
        // A part is still filled if an earlier @act set it and no step has played it yet, so two
        // directions can clash as well as two words of one.
        if (!part.empty())
            Mistake(words[0] + " can't do both " + part + " and " + name);
        part = name;
    }
}

void Director::DoLook()
{
    // Compares where the two stand now: somebody at 0.33 looking at one at 0.67 gets eye_l, and
    // the other way round eye_r. If the first isn't there, the second isn't looked up.
    Person* person = Present(words[0]);
    if (person && words[1] == "front")
        person->next.eye = "eye_off";
    else if (const Person* other = person ? Present(words[1]) : nullptr)
        person->next.eye = other->x > person->x ? "eye_l" : "eye_r";
}

void Director::DoTone()
{
    if (FindTone(words[0]))
        tone = words[0];
    else
        Mistake("there is no tone " + words[0]);
}

void Director::DoSign()
{
    // @sign isn't marked as acting, so Direct has already written the person's arrival and the
    // effect names a model that is shown.
    const Person* person = Present(words[0]);
    if (person && Know("signs", words[1]))
        Add("Effect.HeadEffect", "charaSystemName", person->model, "filename", words[1]);
}

// Who is where

void Director::DoCostume()
{
    // Becomes part of the model of those who come in from now on. Whoever already stands there
    // keeps the model with which he came.
    costume = words[0];
}

void Director::HideWindow()
{
    // The flag is lowered as it is read, so Chat.Off is written once for a window and not at all
    // when none is shown. CloseMessages works the same way.
    if (std::exchange(isWindowShown, false))
        Add("Chat.Off");
}

void Director::CloseMessages()
{
    if (std::exchange(isMessaging, false))
        Add("Lime.Off");
}

void Director::StopAll()
{
    // The lists are emptied as they are read, so a later @stop for one of these names is a
    // mistake. DoSound notes only loops; a sound that plays once isn't stopped here.
    for (const std::string& sound : std::exchange(sounds, {}))
        Add("Music.StopSE", "fileName", sound, "time", SoundOut);
    for (const std::string& effect : std::exchange(effects, {}))
        Add("Effect.Stop", "systemName", effect);
}

void Director::ClearStage()
{
    if (!std::exchange(stage, {}).empty())
        Add("Chara.Close", "time", "0");
}

/// Everything changes behind a cover.
void Director::DoPlace()
{
    // The checks come before any command, so a wrong @place leaves the old one as it was.
    if (!Know("places", words[0]) || !Know("hours", words[1]))
        return;
    if (isInPuzzle)
        return Mistake("within a puzzle there is no place but the board");
    // Window and messages go before the cover comes; people, sounds, effects and the old picture
    // go behind it, and the new picture is there before it lifts. The first place has nothing to
    // hide, so its cover takes no time.
    HideWindow();
    CloseMessages();
    Add("Effect.ScreenEffect", "filename", "FadeIn", "systemName", "cover", "time",
        background.empty() ? "0" : Cover);
    ClearStage();
    StopAll();
    if (!background.empty())
        Add("Image.Close", "systemName", background, "imageType", "Background");
    place = words[0];
    // Counting gives each picture a name of its own, place1, place2 and so on, so the new one
    // never shares it with the one just closed, even when the story returns to the same place.
    background = "place" + std::to_string(++places);
    // The new picture starts fully lit, so the @light of the old place must not dim it in a later
    // close-up.
    light = 1;
    const std::string file = "bg_" + place + "_" + std::string(names.Note("hours", words[1]));
    Add("Image.Show", "filename", file, "systemName", background, "imageType", "Background");
    Add("Effect.ScreenEffect", "filename", "FadeOut", "systemName", "cover", "time", Uncover);
}

void Director::DoLight()
{
    if (background.empty() || !IsNumber(words[0], 0, 1))
        return Mistake("@light takes a number from 0 to 1, and a place to light");
    // Kept because MoveCamera multiplies it: at 0.5, a close-up dims the place to 0.5 * 0.62 =
    // 0.31, and its end brings back 0.5 and not 1.
    light = *engine::ToNumber<float>(words[0]);
    Add("Image.Shadow", "systemName", background, "value", words[0], "time", Lighten);
}

void Director::DoClose()
{
    // Only notes the name; the camera moves when the next line is spoken in the window. Within a
    // puzzle the name is checked, but no close-up follows.
    if (Present(words[0]) && !isInPuzzle)
        closeTo = words[0];
}

/// The place steps back into the dark and everybody else out of the picture, until the line is over.
void Director::Approach()
{
    constexpr float nearer = 1.28F;
    constexpr float faces = 0.63F; ///< So high that they stand above the window.
    constexpr float dimmed = 0.62F;
    constexpr float outside = 0.75F; ///< From the middle of what is seen.
    // Taken out at once, so a close-up holds for one line. The person is looked up again because
    // the stage may have changed since @close.
    const std::string name = std::exchange(closeTo, {});
    const Person* person = name.empty() ? nullptr : Present(name);
    if (!person)
        return;
    // The camera goes half of the way from the middle to the person. For one at 0.2 it stands at
    // 0.35, and those at 0.5 and 0.8 both go to 0.35 + 0.75 = 1.1.
    const float middle = 0.5F + (person->x - 0.5F) * 0.5F;
    MoveCamera(middle, faces, nearer, dimmed);
    for (const Person& other : stage) {
        // No two people on stage share an x, so it tells them apart. It isn't changed here, which
        // lets StepAside bring everybody back afterwards.
        if (other.x != person->x)
            Add("Chara.Move", "systemName", other.model, "pos",
                At(middle + (other.x < person->x ? -outside : outside)), "time", ComeNear);
    }
    isClose = true;
}

// The background needs no check: a close-up takes somebody on stage, and outside a puzzle DoStage
// lets nobody on before there is a place.
void Director::MoveCamera(float x, float y, float scale, float brightness)
{
    Add("Camera.Scale", "scale", Number(scale), "next", "True", "time", ComeNear);
    Add("Camera.Move", "pos", Number(x) + "#" + Number(y), "next", "True", "time", ComeNear);
    Add("Image.Shadow", "systemName", background, "value", Number(light * brightness), "time", ComeNear);
}

void Director::DoStage()
{
    // The words are the whole new line-up from left to right: whoever isn't named leaves, whoever
    // stays may move, and newcomers are only marked, so that ShowActing can show them with the
    // acting that follows. No words at all empty the stage.
    if (place == "darkness")
        return Mistake("nobody is seen in the dark");
    if (place.empty() && !isInPuzzle)
        return Mistake("nobody can stand nowhere: @place comes first");
    const std::vector<Person> before = std::exchange(stage, {});
    auto places = Places(words.size());
    const bool isAlone = words.size() == 1 && !isInPuzzle;
    // The count grows only when somebody other than the last lone person comes, so the same one
    // keeps his side. An even count gives 0.4, an odd one 0.6.
    if (isAlone) {
        // The next one stands on the other side.
        if (std::exchange(lastAlone, words[0]) != words[0])
            ++timesAlone;
        places = {AloneAt[timesAlone % AloneAt.size()]};
    }
    const float size = isAlone ? Near : 1;
    // Direct has played the waiting arrivals before this, so everybody in before has been shown
    // and can be closed or moved.
    for (const Person& person : before) {
        if (std::ranges::find(words, person.name) == words.end())
            Add("Chara.Close", "systemName", person.model, "time", Leave);
    }
    for (std::size_t i = 0; i < words.size(); ++i) {
        if (!Know("cast", words[i]))
            continue;
        if (std::ranges::find(stage, words[i], &Person::name) != stage.end())
            return Mistake(words[i] + " can't stand in two places");
        const auto known = std::ranges::find(before, words[i], &Person::name);
        // Whoever stays is copied with his model and the looks that TakeEmotion remembers. A
        // newcomer needs no Move or Scale, as his place and size go into Chara.Show.
        Person person = known != before.end() ? *known
                                              : Person{.name = words[i],
                                                       .model = names.Cast(words[i])->model + "_" + costume,
                                                       .isArriving = true};
        if (known != before.end() && person.x != places[i])
            Add("Chara.Move", "systemName", person.model, "pos", At(places[i]), "time", Aside);
        if (known != before.end() && person.size != size)
            Add("Chara.Scale", "systemName", person.model, "size", Number(size), "time", Aside);
        person.x = places[i];
        person.size = size;
        stage.push_back(std::move(person));
    }
}

/// The name card empties the stage by itself.
void Director::DoIntroduce()
{
    if (!Know("cast", words[0]))
        return;
    Add("CharaAppearance.Show", "characterId", std::to_string(names.Cast(words[0])->id));
    stage.clear();
    // Lowered without a Chat.Off, so HideWindow won't write one for this window later.
    isWindowShown = false;
}

void Director::DoMessages()
{
    // A second "on" also writes Lime.Off first, so the earlier messages are closed before new ones
    // begin.
    if (words[0] != "on" && words[0] != "off")
        return Mistake("messages are on or off");
    HideWindow();
    CloseMessages();
    isMessaging = words[0] == "on";
}

// Titles

void Director::DoTitle()
{
    // Kept for each later @caption, which shows it again above its own words, and for the finished
    // script.
    title = step->rest;
    Add("Title.Show", "title", title);
}

void Director::DoCaption()
{
    HideWindow();
    Add("Title.Show", "title", title, "subTitle", step->rest);
}

// Answers

void Director::DoChoice()
{
    // The first word is the key; it and the sign behind it are cut off. "way Left | Right" has the
    // key "way" and, from the fifth sign on, the answers "Left" and "Right". The table asks for
    // two words, so there is something behind the key.
    const auto answers = engine::Split(std::string_view(step->rest).substr(words[0].size() + 1), " | ");
    if (answers.size() < 2 || answers.size() > 3)
        return Mistake("a choice has two or three answers, with \" | \" between them");
    for (const std::string_view answer : answers)
        CheckText(answer, AnswerWidth);
    // DoBranch and DoJoin count the branches against this. A key that is asked again replaces the
    // earlier number.
    choices[words[0]] = {static_cast<int>(answers.size())};
    StepAside(true);
    Add("Selection.Show", "paramName", words[0], "message1", answers[0], "message2", answers[1], "message3",
        answers.size() > 2 ? answers[2] : "");
    StepAside(false);
}

/// Nobody is hidden by the answers, which lie on the right.
void Director::StepAside(bool isAsking)
{
    // The row is the number of people less one: one goes to 0.42, two go to 0.14 and 0.42, and
    // three stay at their own x. On an empty stage the loop doesn't run, so the row is never
    // looked up. As x itself isn't changed, a call with false brings everybody back.
    constexpr std::array besideAnswers{std::array{0.42F, 0.0F}, std::array{0.14F, 0.42F}};
    const bool makesRoom = isAsking && stage.size() <= besideAnswers.size();
    for (std::size_t i = 0; i < stage.size(); ++i)
        Add("Chara.Move", "systemName", stage[i].model, "pos",
            At(makesRoom ? besideAnswers[stage.size() - 1][i] : stage[i].x), "time", Aside);
}

void Director::DoBranch()
{
    const auto choice = choices.find(words[0]);
    if (choice == choices.end())
        return Mistake("nobody was asked about " + words[0]);
    // The first branch must be 1 and each next one higher by one, with the same key. After a
    // choice with two answers, 1 and 2 pass and 3 is refused.
    const int expected = branches ? branches->number + 1 : 1;
    if (words[1] != std::to_string(expected) || expected > choice->second.answers ||
        (branches && branches->key != words[0]))
        return Mistake("the branches of an answer stand in their order, each once");
    // The player sees only one of the branches, so each starts with the people who were there
    // before the first. Where the last branch ended is noted for DoJoin before stage is set back.
    if (branches) {
        branches->after.push_back(StageNames());
        stage = branches->before;
        out.NextBranch();
    } else {
        branches = Branches{.key = words[0], .before = stage};
        out.BeginBranches(step->place, words[0], choice->second.answers);
    }
    branches->number = expected;
}

void Director::DoJoin()
{
    if (!branches)
        return Mistake("there is no branch to join");
    // DoBranch found this key before it opened the branches, so the lookup adds no new entry.
    if (branches->number != choices[branches->key].answers)
        Mistake("an answer has no branch");
    // The last branch isn't in after, as its end is the present stage; the earlier ones are
    // compared with it. What follows is written once for all of them, so the same people must
    // stand in the same order.
    const auto now = StageNames();
    if (std::ranges::any_of(branches->after, [&](const auto& names) { return names != now; }))
        Mistake("the branches end with different people");
    branches.reset();
    out.EndBranches();
}

// What is heard and felt

void Director::DoMusic()
{
    // "none" goes through this check as well, so it has to be listed among the moods.
    if (!Know("moods", words[0]))
        return;
    if (words[0] == "none")
        Add("Music.BGMStop", "time", MusicOut);
    else
        Add("Music.BGMPlay", "filename", "bgm_story_" + words[0], "time", MusicIn);
}

void Director::DoSound()
{
    const bool loops = words.size() == 2 && words[1] == "loop";
    if (words.size() == 2 && !loops)
        return Mistake("a sound plays once, or as a \"loop\"");
    if (!Know("sounds", words[0]))
        return;
    // A loop goes on until @stop or the next @place, which find it by this list.
    if (loops)
        sounds.push_back(words[0]);
    Add("Music.SE", "filename", words[0], "loop", loops ? "True" : "False");
}

void Director::DoEffect()
{
    if (!Know("effects", words[0]))
        return;
    // The file's name serves as systemName too, so @stop and StopAll can end the effect by the
    // word that began it.
    Add("Effect.ScreenEffect", "filename", words[0], "systemName", words[0]);
    effects.push_back(words[0]);
}

void Director::DoStop()
{
    // Removes all entries of the name, so a loop begun twice gets one StopSE. Loops are looked
    // through first: a name that is both a loop and an effect takes a second @stop for the effect.
    if (std::erase(sounds, words[0]) > 0)
        Add("Music.StopSE", "fileName", words[0], "time", SoundOut);
    else if (std::erase(effects, words[0]) > 0)
        Add("Effect.Stop", "systemName", words[0]);
    else
        Mistake(words[0] + " isn't on");
}

void Director::DoShake()
{
    if (words[0] != "small" && words[0] != "large")
        return Mistake("a shake is small or large");
    Add("Effect.Shake", "shakeDirection", "横", "shakeDistance", words[0] == "small" ? "小" : "大", "time",
        Tremble);
}

void Director::DoFlash()
{
    Add("Effect.FlashLight", "color", words[0], "time", Flash);
}

void Director::DoWait()
{
    constexpr float longest = 3;
    if (!IsNumber(words[0], 0, longest))
        return Mistake("that is too long to wait");
    // The window goes first, so the pause shows the picture without the last line.
    HideWindow();
    Add("Other.Wait", "time", words[0]);
}

// For directions that are known and counted but write no command of their own. @puzzle isn't
// marked as acting, so it still makes Direct play what waits; @summary doesn't.
void Director::DoNothing() {}

} // namespace k7n::stories
