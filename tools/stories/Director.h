#pragma once

#include "tools/stories/ScriptWriter.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace k7n::stories {

/// Turns the steps of a story into commands: it knows who stands where, and what is on.
class Director
{
public:
    Director(const Names& names, StoryMistakes& mistakes)
        : names(names), mistakes(mistakes), out(names, mistakes)
    {
    }
    /// `isInPuzzle`: people stand before the board; there is no place, and no end of their own.
    StoryEngine::StoryInfo Direct(const std::vector<Step>& steps, bool isInPuzzle);

private:
    /// How somebody looks; what is empty stays as it is.
    struct Acting
    {
        std::string motion;
        std::string expression;
        std::string eye;
        std::string blush;
        bool IsEmpty() const { return motion.empty() && expression.empty() && eye.empty() && blush.empty(); }
    };
    struct Person
    {
        std::string name;
        std::string model; ///< His name on the stage, too.
        float x = 0.5F;
        float size = 1;
        bool isArriving = false;
        Acting seen; ///< How he looks by now.
        Acting next; ///< What he does with the next line, or before whatever comes first.
    };
    struct Choice
    {
        int answers = 0;
    };
    struct Branches
    {
        std::string key;
        int number = 0;
        std::vector<Person> before;
        std::vector<std::vector<std::string>> after; ///< Who is there at the end of each.
    };
    struct Direction;
    static const Direction Directions[];

    void Mistake(std::string_view text) { mistakes.Add(step->place, text); }
    template <class... V>
    void Add(std::string_view command, V&&... values);
    /// A word of the direction that stands in a list of names.
    bool Know(std::string_view section, const std::string& name);
    Person* Present(const std::string& name);
    std::vector<std::string> StageNames() const;

    void Speak();
    void SpeakByMessage();
    void Recite();
    void CheckText(std::string_view text, std::size_t width);
    std::string Marked(std::string_view text, bool isPlain = false);
    std::string TakeEmotion(Person& person);
    /// Lets everybody come in and act, except for the one who is about to speak.
    void ShowActing(std::string_view speaker = {});
    void HideWindow();
    void StepAside(bool isAsking);
    void Approach();
    void MoveCamera(float x, float y, float scale, float brightness);
    void ClearStage();
    void StopAll();
    void CloseMessages();

    void DoTitle(), DoCaption(), DoCostume(), DoPlace(), DoLight(), DoStage(), DoAct(), DoLook(), DoClose(),
        DoTone(), DoIntroduce(), DoChoice(), DoBranch(), DoJoin(), DoMessages(), DoMusic(), DoSound(),
        DoStop(), DoEffect(), DoSign(), DoShake(), DoFlash(), DoWait(), DoNothing();

    const Names& names;
    StoryMistakes& mistakes;
    ScriptWriter out;
    const Step* step = nullptr;
    std::vector<std::string> words;

    std::string title;
    std::string costume = "1";
    std::string place;      ///< Where it is; empty before the first.
    std::string background; ///< The picture's name on the stage.
    int places = 0;
    float light = 1;      ///< Of the place.
    std::string closeTo;  ///< Whose face is seen from near by when the next line comes.
    bool isClose = false; ///< The camera is near somebody's face.
    bool isInPuzzle = false;
    std::vector<Person> stage;
    std::string lastAlone; ///< Who was the only one there.
    std::size_t timesAlone = 0;
    std::vector<std::string> sounds; ///< That run until they are stopped.
    std::vector<std::string> effects;
    std::string tone;
    bool isWindowShown = false;
    bool isMessaging = false;
    std::map<std::string, Choice> choices;
    std::optional<Branches> branches;
};

} // namespace k7n::stories
