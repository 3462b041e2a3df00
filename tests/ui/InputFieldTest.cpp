/*
 * Types, taps and drags into a single-line input field and checks its text, its label and the
 * calls of its listeners. The fixture wires a label and a placeholder to the field and logs each
 * change and each end of editing. Most tests focus the field first, since keys reach it only while
 * it has the focus, and then send a small script of words and bracketed keys. Text still being
 * composed by an input method shows in the label but not in the field's text.
 */
#include "engine/ui/InputField.h"

#include "engine/device/recorder/PhoneRecorder.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "tests/ui/UiFixture.h"

using namespace engine;

namespace {

struct InputFieldTest : UiTest
{
    InputField* field = nullptr;
    Label* label = nullptr;
    Node* placeholder = nullptr;
    std::vector<std::string> changes;
    std::vector<std::string> ends;

    InputFieldTest()
    {
        Node* node = AddBox(canvas, "Field", {100, 100, 200, 40});
        // The node sleeps until the label and the placeholder are set, so the field wakes with
        // both parts in place.
        node->SetActive(false);
        label = AddNode(node, "Label", {0, 0, 200, 40})->AddComponent<Label>();
        label->SetFontSize(20);
        placeholder = AddBox(node, "Placeholder", {0, 0, 200, 40});
        field = node->AddComponent<InputField>();
        field->SetParts(label, placeholder->Get<Graphic>());
        node->SetActive(true);
        field->onValueChanged.Add(
            engine::Lasting([this](const std::string& text) { changes.push_back(text); }));
        field->onEndEdit.Add(engine::Lasting([this](const std::string& text) { ends.push_back(text); }));
        loop.Frame();
    }

    /// Keys divided by blanks; other words are typed.
    void Type(std::string_view words)
    {
        while (!words.empty()) {
            // Without a further blank, find gives npos, and the minimum turns that into the rest
            // of the text. The one below keeps remove_prefix from cutting more than is left, which
            // would be undefined. A blank itself can't be typed this way, and a word that starts
            // with a bracket is taken as a key.
            const auto end = std::min(words.find(' '), words.size());
            const std::string_view word = words.substr(0, end);
            words.remove_prefix(std::min(end + 1, words.size()));
            if (word.starts_with('['))
                input->KeyDown(word.substr(1, word.size() - 2));
            else
                input->TextInput(word);
        }
        // One frame runs after the whole script, not one after each key.
        loop.Frame();
    }
};

} // namespace

TEST_F(InputFieldTest, EditsWithTheKeyboard)
{
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"あいう", "あいう"},
        {"ab [Left] X", "aXb"},
        {"abc [Home] [Right] [Delete]", "ac"},
        {"abc [Home] [Backspace]", "abc"},
        {"abc [Shift+Left] [Shift+Left] X", "aX"},
        {"abcd [Home] [Shift+Right] [Shift+Right] [Right] X", "abXcd"},
        {"abc [Ctrl+A] X", "X"},
        {"abc [Shift+Home] [Backspace]", ""},
        {"が\u3099 か\u3099 [Backspace]", "が\u3099"}, // a letter and its mark go together
        {"a\nb\tc", "abc"},
        {"👩‍👩‍👧 [Left] [Delete]", ""},
    };
    for (const auto& [typed, text] : cases) {
        // Each case starts from an empty text, as the field is shared by all of them.
        field->SetText("");
        field->Focus();
        Type(typed);
        EXPECT_EQ(field->Text(), text) << typed;
    }
}

TEST_F(InputFieldTest, TellsOfChangesAndOfTheEnd)
{
    field->SetTextWithoutNotify("a");
    EXPECT_TRUE(changes.empty());
    // The tap lands right of the short text, so the cursor goes behind the "a" and the next letter
    // makes "ab".
    Tap({290, 120});
    EXPECT_TRUE(field->IsFocused());
    Type("b [Backspace] [Backspace] c");
    EXPECT_EQ(changes, (std::vector<std::string>{"ab", "a", "", "c"}));
    EXPECT_TRUE(ends.empty());
    Type("[Return]");
    EXPECT_EQ(ends, (std::vector<std::string>{"c"}));
    Type("d");
    EXPECT_EQ(field->Text(), "c") << "the keyboard is gone";

    Tap({290, 120});
    Type("d");
    Tap({600, 600});
    EXPECT_EQ(ends, (std::vector<std::string>{"c", "cd"})) << "a press elsewhere ends it too";

    Tap({290, 120});
    // Escape brings back the text the field had when it got the focus, so the "e" is lost.
    Type("e [Escape]");
    EXPECT_EQ(field->Text(), "cd");
}

TEST_F(InputFieldTest, TheEndMayTakeAwayWhatIsPressed)
{
    // A list that is searched is made anew, just when one of its rows is tapped.
    Node* row = AddBox(canvas, "Row", {600, 600, 100, 100});
    row->AddComponent<Button>();
    // The press on the row takes the focus from the field, which calls this listener while that
    // same press is still being handled. The row is gone before it could be clicked, and the end
    // must still be told just once.
    field->onEndEdit.Add(engine::Lasting([row](const std::string&) { row->Destroy(); }));
    field->Focus();
    Tap({650, 650});
    EXPECT_EQ(ends.size(), 1U);
}

TEST_F(InputFieldTest, AFaultyListenerEndsNothingButItself)
{
    field->onValueChanged.Add([](const std::string&) { throw std::runtime_error("on purpose"); });
    field->onEndEdit.Add([](const std::string&) { throw std::runtime_error("on purpose"); });
    const int errors = LoggedErrorCount();
    field->Focus();
    Type("a [Return]");
    // One error comes from the change to "a" and one from Return; the text and the loss of focus
    // survive both.
    EXPECT_EQ(LoggedErrorCount(), errors + 2);
    EXPECT_EQ(field->Text(), "a");
    EXPECT_FALSE(field->IsFocused());
}

TEST_F(InputFieldTest, AListenerMayPutTheTextBack)
{
    field->SetText("よい名前");
    // The text is set from inside the end of editing, so the field must not write the typed text
    // over it afterwards, neither in itself nor in the label.
    field->onEndEdit.Add(engine::Lasting([this](const std::string&) { field->SetText("よい名前"); }));
    field->Focus();
    Type("[Ctrl+A] 悪い名前 [Return]");
    EXPECT_EQ(field->Text(), "よい名前");
    EXPECT_EQ(label->Text(), "よい名前");
    EXPECT_FALSE(field->IsFocused());
}

TEST_F(InputFieldTest, LimitsUtf16Units)
{
    field->SetCharacterLimit(4);
    field->Focus();
    // The emoji takes two units, so "ab" and the emoji fill the limit of 4 and the "c" is dropped.
    Type("ab 😀 c");
    EXPECT_EQ(field->Text(), "ab😀");
    // Backspace removes both units of the emoji. With "abx" only one unit is free, so the next
    // emoji is refused as a whole rather than split.
    Type("[Backspace] x 😀");
    EXPECT_EQ(field->Text(), "abx") << "half of it would fit";
    field->SetText("12345");
    EXPECT_EQ(field->Text(), "1234");
}

TEST_F(InputFieldTest, ShowsWhatAnInputMethodIsWorkingOn)
{
    field->SetText("今日");
    field->Focus();
    Type("[Left]");
    // Clears what the setup logged, so that the count below covers the composition alone: showing
    // it tells nobody, only the final input does.
    changes.clear();
    input->TextComposition("にち", 2);
    EXPECT_EQ(label->Text(), "今にち日");
    EXPECT_EQ(field->Text(), "今日");
    Type("[Backspace]");
    EXPECT_EQ(field->Text(), "今日") << "the key was for the input method";
    input->TextInput("日");
    EXPECT_EQ(field->Text(), "今日日");
    EXPECT_EQ(changes.size(), 1U);

    input->TextComposition("に", 1);
    // Switching the node off and on stands for a screen that closes in the middle of a
    // composition.
    field->GetNode().SetActive(false);
    field->GetNode().SetActive(true);
    EXPECT_EQ(label->Text(), "今日日") << "what was on its way when the screen closed is forgotten";
    field->Focus();
    // The key edits again, which shows that no composition is pending any more.
    Type("[Backspace]");
    EXPECT_EQ(field->Text(), "今日");
}

TEST_F(InputFieldTest, HidesPasswordsAndShowsThePlaceholder)
{
    EXPECT_TRUE(placeholder->IsActive());
    field->SetPassword(true);
    field->Focus();
    // If the tag were read as markup, only the "x" would count and one dot would show instead of
    // four.
    Type("<b>x");
    EXPECT_FALSE(placeholder->IsActive());
    EXPECT_EQ(label->Text(), "••••");
    field->SetPassword(false);
    EXPECT_EQ(label->Text(), "<b>x");
    EXPECT_EQ(label->Characters().size(), 4U) << "tags are letters here";
}

TEST_F(InputFieldTest, KeepsTheCursorInSight)
{
    const auto place = [&] { return label->GetNode().LocalPosition().x; };
    const float home = place();
    field->Focus();
    Type("あいうえおかきくけこさしすせそ");
    // Fifteen letters of size 20 don't fit into 200, so the label slides left until the cursor
    // behind the last letter stands 2 before the right edge.
    EXPECT_NEAR(place() + label->CursorAt(15).x, 198, 0.1F);
    Type("[Home]");
    EXPECT_EQ(place(), home);
    Type("[End] [Return]");
    EXPECT_EQ(place(), home) << "at the end it shows its beginning";
}

TEST_F(InputFieldTest, CopiesAndPastes)
{
    const auto phone = New<PhoneRecorder>();
    field->Focus();
    // The cut takes the "d" and the paste puts it in front. The cursor stays behind it, which is
    // where the next paste goes in.
    Type("abcd [Shift+Left] [Ctrl+X] [Home] [Ctrl+V]");
    EXPECT_EQ(field->Text(), "dabc");
    phone->clipboard = "x\r\ny";
    Type("[Ctrl+V]");
    EXPECT_EQ(field->Text(), "dxyabc") << "a field of one line takes no line breaks";
    field->SetPassword(true);
    Type("[Ctrl+A] [Ctrl+C]");
    EXPECT_EQ(phone->clipboard, "x\r\ny") << "passwords stay where they are";
}

TEST_F(InputFieldTest, SelectsByDragging)
{
    field->SetText("あいうえお");
    // The text starts at 100 and a letter is 20 wide, so 121 lies just behind the first letter and
    // 161 just behind the third. The drag also gives the field the focus, since the typing below
    // replaces the two letters between.
    Drag({121, 120}, {161, 120});
    Type("X");
    EXPECT_EQ(field->Text(), "あXえお");
}
