/*
 * Compiles small stories written in the text format and looks at the result: which lines are said
 * along each branch, which resources the script asks for, which voices it needs and which mistakes
 * are reported. The fixture writes the text to a file, compiles it with the names from the
 * sandbox, and then either walks the script like a player or catches the mistakes as text. The
 * tests at the end need no file and check how a story's name gives the name of its voice sheet.
 */
#include "engine/io/Files.h"
#include "schema/story/Script.h"
#include "tests/harness/TemporaryFolder.h"
#include "tools/stories/Story.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

namespace k7n::stories {
namespace {

using testing::HasSubstr;

class StoryText : public testing::Test
{
protected:
    // Each call overwrites the same file. Its name matters, as the reported mistakes begin with
    // it.
    Story Make(const std::string& text)
    {
        engine::WriteFile(folder / "main_1_1_1.txt", std::string_view(text));
        return Compile(folder / "main_1_1_1.txt", names);
    }
    // Gives "none" for a text that compiles, so a mistake that is no longer noticed shows up as a
    // failed comparison and not as an exception.
    std::string MistakeIn(const std::string& text)
    {
        try {
            Make(text);
            return "none";
        } catch (const StoryMistakes& mistakes) {
            return mistakes.what();
        }
    }
    /// What is said, when these answers are given.
    static std::vector<std::string> Read(const Story& story, const std::map<std::string, int>& answers)
    {
        // Follows the script from FirstCommandId until GetNextCommandId gives None, gathering the
        // "chat" parameter of the commands that have one.
        std::vector<std::string> lines;
        StoryCommandId next = story.script.FirstCommandId;
        while (next != StoryCommandId::None) {
            // An id is used directly as the index into Commands, so this works only while the
            // compiler numbers commands by their position.
            const StoryEngine::CommandInfo& command = *story.script.Commands[static_cast<std::size_t>(next)];
            if (const engine::Text* line = command.prms.Find("chat"))
                lines.push_back(*line);
            // Only a Condition looks up an answer, under the key in its paramName; other commands
            // go on with 0. A key without an answer makes at() throw, which fails the test.
            const engine::Text* key =
                command.CommandType == "Condition" ? command.prms.Find("paramName") : nullptr;
            next = GetNextCommandId(command, key ? answers.at(*key) : 0);
        }
        return lines;
    }

    const TemporaryFolder folder;
    const Names names = Names::Read("sandbox/stories/names.txt");
    const std::string start = "@title 夜\n@place street night\n@stage アカネ ミドリ\n";
};

TEST_F(StoryText, BranchesPartAndMeetAgain)
{
    // Answers count from 0 and branches from 1: answer 0 plays "@branch film 1". Branch 2 is empty
    // and goes straight to what follows @join. The indented line continues the one above it, with
    // a line break and without its indent.
    const Story story =
        Make(start + "アカネ: 来る？\n@choice film はい | いいえ | あとで\n"
                     "@branch film 1\nアカネ: よし！\n@branch film 2\n@branch film 3\n"
                     "アカネ: じゃあ、\n    あとで。\n@join\nミドリ: {明日|あす}、*朝*に。\n");
    // Braces with a bar become ruby text and asterisks become bold.
    const std::string end = "<ruby=あす>明日</ruby>、<b>朝</b>に。";
    EXPECT_EQ(Read(story, {{"film", 0}}), (std::vector<std::string>{"来る？", "よし！", end}));
    EXPECT_EQ(Read(story, {{"film", 1}}), (std::vector<std::string>{"来る？", end}));
    EXPECT_EQ(Read(story, {{"film", 2}}), (std::vector<std::string>{"来る？", "じゃあ、\nあとで。", end}));
}

TEST_F(StoryText, ListsWhatToFetchAndWhatIsSpoken)
{
    // Of the two spoken lines only the first has a reading after ">", so one voice is expected.
    // The puppets and the background come from the @stage and @place lines in start.
    const Story story = Make(start + "@music calm\nアカネ: 今夜も。\n    > こんやも。\nアカネ: ……。\n");
    const auto needs = [&](ParamResourceType kind) {
        return StoryEngine::GetResourceList(story.script, kind);
    };
    EXPECT_EQ(needs(ParamResourceType::Puppet), (engine::List<engine::Text>{"akane_1", "midori_1"}));
    EXPECT_EQ(needs(ParamResourceType::Image), (engine::List<engine::Text>{"bg_street_n"}));
    EXPECT_EQ(needs(ParamResourceType::BGM), (engine::List<engine::Text>{"bgm_story_calm"}));
    ASSERT_EQ(story.voices.size(), 1U) << "what has no reading has no voice";
    EXPECT_EQ(needs(ParamResourceType::Voice), (engine::List<engine::Text>{story.voices[0].cue.c_str()}));
    EXPECT_EQ(story.voices[0].speaker, "akane");
}

TEST_F(StoryText, TellsWhereItIsWrong)
{
    // Pairs one faulty line with a part of its message. In the length case the text is ten
    // characters twice and then seven, 27 in all, one more than fits.
    struct
    {
        std::string line;
        const char* says;
    } const mistakes[] = {
        {"ソラ: 待って！", "ソラ speaks and isn't there"},
        {"アカネ: 一二三四五六七八九十一二三四五六七八九十一二三四五六七", "27 characters, 26 fit"},
        {"アカネ: <b>だめ", "< and > can't be shown"},
        {"@sound thunder", "\"thunder\" is not among the sounds"},
        {"@act ソラ exp_smile01", "ソラ isn't there"},
        {"@act アカネ exp_smile01 exp_sad01", "can't do both"},
        {"@branch film 1", "nobody was asked about film"},
        {"@fly アカネ", "there is no direction @fly"},
        {"@stop projector", "projector isn't on"},
        {"@Image.Fly systemName=a", "there is no command Image.Fly"},
        {"@Puppet.AllClose time=1", "nobody plays the command"},
        {"@Image.Move systemName=moon", "nothing on the stage is called \"moon\""},
        {"@Image.Show systemName=moon filename=moon time=soon", "time can't be \"soon\""},
        {"@Image.Show systemName=moon filename=moon imageType=Photo", "Image, Background, Event"},
        {"@Image.Show systemName=moon", "Show needs a filename"},
    };
    for (const auto& [line, says] : mistakes) {
        const std::string mistake = MistakeIn(start + line + "\n");
        EXPECT_THAT(mistake, HasSubstr(says));
        // Position 0 means that the message starts with the file and the line, and 4 is the first
        // line after start.
        EXPECT_EQ(mistake.find("main_1_1_1.txt:4: "), 0U) << mistake;
    }
    // Compiling doesn't stop at the first mistake: both are gathered in the order of their lines,
    // with a line break between them and none at the end.
    EXPECT_EQ(MistakeIn(start + "@fly\n@swim\n"), "main_1_1_1.txt:4: there is no direction @fly\n"
                                                  "main_1_1_1.txt:5: there is no direction @swim");
}

TEST(StoryNames, BelongToTheirVoices)
{
    EXPECT_EQ(VoiceSheetName("main_1_2_3_clear"), "voice_story_1_2_3");
    EXPECT_EQ(VoiceSheetName("puzzle_main_1_2_3_1"), "voice_story_1_2_3");
    // The first two numbers change places here: 2_12_3 becomes 12_2_3.
    EXPECT_EQ(VoiceSheetName("personal_2_12_3"), "voice_story_12_2_3");
    // A card's middle number is dropped and a 0 is put in front, so 8_9_1 becomes 0_8_1. An event
    // gets the same 0 but keeps both of its numbers.
    EXPECT_EQ(VoiceSheetName("card_8_9_1"), "voice_story_0_8_1");
    EXPECT_EQ(VoiceSheetName("event_4_2"), "voice_story_0_4_2");
    EXPECT_EQ(VoiceSheetName("prologue_b"), "voice_story_prologue_b");
    // With too few numbers there is no sheet, and the name is empty.
    EXPECT_EQ(VoiceSheetName("main_1"), "");
}

} // namespace
} // namespace k7n::stories
