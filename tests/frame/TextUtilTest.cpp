/*
 * Checks how texts from the master table reach a label, with style, placeholders and stepwise
 * filling, and how text is tested for forbidden characters and words or stripped of tags. The
 * fixture fills the table with four records, and the tests name them by id. The later tests call
 * static functions and need no fixture.
 */
#include "client/frame/TextUtil.h"

#include "client/frame/ErrorManager.h"
#include "engine/io/Files.h"
#include "engine/scene/Scene.h"
#include "schema/ITable.h"
#include "schema/master/System.h"

#include <gtest/gtest.h>

using namespace k7n;
using engine::Label;

namespace {

struct TextUtilTest : testing::Test
{
    engine::Loop loop;
    Own<Container> root = engine::New<Container>();
    Own<engine::SceneManager> scenes = engine::New<engine::SceneManager>();
    ITextUtil* texts = nullptr;
    Label* label = nullptr;

    // The defaults stand for "not given": a record made with them leaves the label's size, colour
    // and font alone.
    static MstText Text(int id, const char* text, int size = -1, const char* color = "", int font = 0)
    {
        MstText record;
        record.Id = id;
        record.Text = text;
        record.FontSize = size;
        record.FontColor = color;
        record.FontId = font;
        return record;
    }
    TextUtilTest()
    {
        // A global setting with a relative path, so the tests have to run from the folder that
        // holds content.
        engine::Folders::Get().content = "content";
        root->Register<ITable, ITable>(engine::Lifetime::Single);
        root->Register<TextUtil, ITextUtil>(engine::Lifetime::Single);
        // Record 1 holds a backslash and an n as two characters, not a line break; turning them
        // into one is part of the test.
        root->Resolve<ITable>().MstTextTable.SetData(std::make_shared<const MstTextTable>(
            Records::Of(std::vector{Text(1, "A\\nB"), Text(2, "大きい", 40, "33FFCC", 4), Text(3, "{0}と{1}"),
                                    Text(4, "1234567890123456789012345")})));
        texts = &root->Resolve<ITextUtil>();
        label = scenes->Persistent().AddRoot("Label")->AddComponent<Label>();
    }
};

} // namespace

TEST_F(TextUtilTest, StylesLabelsByTheRecord)
{
    texts->SetLabelText(label, 2);
    EXPECT_EQ(label->Text(), "大きい");
    EXPECT_EQ(label->FontSize(), 40);
    EXPECT_EQ(label->Font(), "Number");
    EXPECT_EQ(label->GetColor(), engine::Color::FromRgb(0x33FFCC));

    texts->SetLabelText(label, 1); // Says nothing of size, font and colour.
    EXPECT_EQ(label->Text(), "A<br>B");
    EXPECT_EQ(label->FontSize(), 40);
    // The same record gives a real line break here but a <br> tag on the label.
    EXPECT_EQ(texts->GetText(1), "A\nB");

    // An unknown id leaves the label as it was and reads as an empty text.
    texts->SetLabelText(label, 999);
    EXPECT_EQ(label->Text(), "A<br>B");
    EXPECT_EQ(texts->GetText(999), "");
}

TEST_F(TextUtilTest, ReplacesPlaceholdersOneAfterAnother)
{
    // The first pair turns "{0}と{1}" into "{1}と{1}", and the second then fills both places. The
    // name has 10 characters with its tags, which count as plain letters, so 2 * 10 + 1 = 21 are
    // shown.
    const StringReplaceParam pairs[]{{"{0}", "{1}"}, {"{1}", AsPlainText("<b>みなと</b>")}};
    texts->SetLabelText(label, 3, pairs);
    EXPECT_EQ(label->Characters().size(), 2 * std::u32string_view(U"<b>みなと</b>").size() + 1);
}

TEST_F(TextUtilTest, FillsLongTextsInSteps)
{
    const auto letters = [this] { return label->Text().size(); };
    const Task<> fill = texts->SetLabelLongText(label, 4, 10);
    // The first step of 10 is there as soon as the call returns. The 25 letters then grow by a
    // step a frame: 10, 20, 25.
    EXPECT_EQ(letters(), 10U);
    loop.Frame(0.02);
    EXPECT_EQ(letters(), 20U);
    loop.Frame(0.02);
    EXPECT_EQ(letters(), 25U);
    // The text is complete, but the task needs one more frame to end.
    EXPECT_FALSE(fill.IsDone());
    loop.Frame(0.02);
    EXPECT_TRUE(fill.IsDone());
    texts->SetLabelLongText(label, 4, 10).Forget(); // It was shown before.
    EXPECT_EQ(letters(), 25U);
}

TEST(PlayersTexts, AreCheckedForWhatNamesMayNotHold)
{
    // The third holds a full-width space and the fourth a backslash between full-width brackets.
    for (const char* bad : {"a b", "a#", "名　前", "（\\）", "❤", "😀"})
        EXPECT_TRUE(TextUtil::CheckCharacter(bad)) << bad;
    for (const char* good : {"みなと", "Minato7", "⿼"})
        EXPECT_FALSE(TextUtil::CheckCharacter(good)) << good;
    engine::Folders::Get().content = "content";
    // The word is found in the middle of a longer one.
    EXPECT_TRUE(TextUtil::CheckNGWords("TheOFFICIALone"));
    EXPECT_FALSE(TextUtil::CheckNGWords("みなと"));
}

TEST(RichText, LosesItsTagsAndNothingElse)
{
    // The lone "<" before the 2 opens no tag and has to stay.
    EXPECT_EQ(TextUtil::RemoveRichText("<color=#FFF>赤<size=20>い</size></color> <b>1 < 2</b>"),
              "赤い 1 < 2");
    // A tag that is never closed counts as ordinary text.
    EXPECT_EQ(TextUtil::RemoveRichText("a<size=20"), "a<size=20");
}
