/*
 * Checks two functions that turn script text into data: ChatText::Read, which takes the marks out
 * of a line and notes where each applies, and ConvertEmotionTag, which turns short codes into four
 * names. Both tests are tables whose rows hold an input and the whole result as one string, so a
 * mismatch in any part shows at once, with the input printed beside it. Told builds that string
 * for the first test.
 */
#include "game/stories/ChatText.h"
#include "game/stories/Emotions.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace k7n;
using namespace k7n::Story;

namespace {

/// All that a line asks for, as one text.
std::string Told(const ChatText& line)
{
    // The order of these loops is part of the expected strings: a shake written after a wait is
    // still told before it.
    std::ostringstream out;
    out << line.text;
    for (const auto& [time, name] : line.sounds)
        out << " se:" << name << '@' << time;
    for (const auto& [time, tag] : line.expressions)
        out << " ex:" << tag << '@' << time;
    for (const auto& [at, strength] : line.shakes)
        out << " shake:" << strength << "at" << at;
    for (const auto& [at, seconds] : line.waits)
        out << " wait:" << seconds << "at" << at;
    for (const RubyInfo& ruby : line.rubies)
        out << " ruby:" << ruby.text << ruby.startIndex << '-' << ruby.endIndex << (ruby.color ? "c" : "");
    for (const SpeedInfo& speed : line.speeds)
        out << " speed:" << speed.speed << "on" << speed.startIndex << '-' << speed.endIndex;
    return out.str();
}

} // namespace

TEST(LineTest, MarksAreTakenOutAndCountedByLetters)
{
    struct Case
    {
        const char* line;
        const char* told;
        bool isPoem = false;
    };
    // Places count letters, not bytes, and a line break counts as one. In the last row the eight
    // signs of the inner wait stay as text and あ is the ninth, so the second wait is at 9. The
    // ends of rubies and speeds are inclusive: two letters give 0-1. Of two shakes at one place
    // the first stays, here with the default 5.
    const Case cases[] = {
        {"", ""},
        {"あい", "あい"},
        {"あ<wait=0.5>い", "あい wait:0.5at1"},
        {"あ<wait>い<shake><shake=3>", "あい shake:5at2 wait:1at1"},
        {"<se=b@2><se=a@1>声<ex=bc>", "声 se:a@1 se:b@2 ex:bc@0"},
        {"<b>青</b><wait>い", "<color=#229FFF>青</color>い wait:1at1"},
        {"<r>赤</r><b>青</b>", "赤<color=#BB62FF>青</color>", true},
        {"<ruby=よむ>読む</ruby>本", "読む本 ruby:よむ0-1"},
        {"<b><ruby=よむ>読</ruby></b>", "<color=#229FFF>読</color> ruby:よむ0-0c"},
        {"<color=#FF8800><ruby=よむ>読</ruby></color><ruby=よむ>読</ruby>",
         "<color=#FF8800>読</color>読 ruby:よむ0-0c ruby:よむ1-1"},
        {"<speed=2>遅い</speed>声", "遅い声 speed:2on0-1"},
        {"あ\nい<wait=1>う", "あ\nいう wait:1at3"},
        // Whatever a script holds, the line plays.
        {"a < b", "a < b"},
        {"<ruby=x>漢", "漢"},
        {"</speed></ruby>あ", "あ"},
        {"<wait=?>あ<se=a@?>", "あ se:a@0 wait:0at0"},
        {"<wat>あ<", "<wat>あ<"},
        {"<noparse><wait=9></noparse>あ<wait>", "<noparse><wait=9></noparse>あ wait:1at9"},
    };
    for (const Case& c : cases)
        EXPECT_EQ(Told(ChatText::Read(c.line, c.isPoem)), c.told) << c.line;
}

TEST(LineTest, ShortCodesTellHowSomebodyActs)
{
    struct Case
    {
        const char* tag;
        const char* names; ///< Motion, expression, eyes, blush.
        int id = 1;
    };
    // The same code can mean different things for different characters: d is one motion for 24 and
    // another for 1. An unknown single letter gives nothing, while abc passes through whole as a
    // motion.
    const Case cases[] = {
        {"", ",,,"},
        {"ab", "idle_basic,exp_laugh01,,"},
        {"a/b", "idle_basic,exp_laugh01,,"},
        {"a", "idle_basic,,,"},
        {"b2", "ac_koutei02,,,"},
        {"ab2", "idle_basic,exp_smile01,,"},
        {"b2c/r/01", "ac_koutei02,exp_kime01,eye_r,tere_on"},
        {"b2c2/01", "ac_koutei02,exp_kime02,,tere_on"},
        {"a/c2/l", "idle_basic,exp_kime02,eye_l,"},
        {"ac_in/exp_smile01/eye_off/tere_off", "ac_in,exp_smile01,eye_off,tere_off"},
        {"/b", ",exp_smile01,,", 3},
        {"aa", "idle_basic,exp_normal02,,", 5},
        {"d", "ac_hitei02,,,", 24},
        {"d", "ac_jushin01,,,"},
        {"h", ",,,"},
        {"abc", "abc,,,"},
    };
    for (const Case& c : cases) {
        const EmotionNames names = ConvertEmotionTag(c.tag, static_cast<CharacterId>(c.id));
        EXPECT_EQ(names.Motion + "," + names.Expression + "," + names.Eye + "," + names.Tere, c.names)
            << c.tag;
    }
}
