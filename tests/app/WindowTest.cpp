/*
 * Sends text to input fields the way the system does, through SDL's event queue, with SDL's dummy
 * video driver in place of a real screen. `Frame` first lets the window pump the events and then
 * runs the loop. The test moves from one field to the other while an input method still holds
 * unfinished text.
 */
#include "engine/app/Window.h"

#include "engine/text/Label.h"
#include "engine/ui/InputField.h"
#include "tests/ui/UiFixture.h"

#include <SDL.h>

using namespace engine;

namespace {

/// Two fields that the player types into by way of the system's events.
struct WindowTest : UiTest
{
    std::unique_ptr<Window> window;
    InputField* name = AddField({0, 0, 400, 40});
    InputField* comment = AddField({0, 100, 400, 40});

    WindowTest()
    {
        SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
            throw std::runtime_error(SDL_GetError());
        window = std::make_unique<Window>(*input);
    }
    ~WindowTest() override { SDL_QuitSubSystem(SDL_INIT_VIDEO); }

    InputField* AddField(Rect place)
    {
        Node* node = AddBox(canvas, "Field", place);
        // Inactive until its parts are set, so that the field doesn't become active without its
        // label.
        node->SetActive(false);
        auto* field = node->AddComponent<InputField>();
        field->SetParts(AddNode(node, "Label", {0, 0, 400, 40})->AddComponent<Label>(), nullptr);
        node->SetActive(true);
        return field;
    }
    void Frame()
    {
        window->Pump();
        loop.Frame();
    }
};

} // namespace

TEST_F(WindowTest, TheFormerFieldKeepsWhatAnInputMethodWasWorkingOn)
{
    const std::string text = "きょうはとてもいいてんきです";
    ASSERT_TRUE(SDL_GetHintBoolean(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, SDL_FALSE)) << "it comes in pieces";
    Tap({200, 20});
    Frame();
    ASSERT_TRUE(SDL_IsTextInputActive());
    SDL_Event event{};
    event.editExt.type = SDL_TEXTEDITING_EXT;
    // Whoever takes an extended editing event frees its text with `SDL_free`, so it must come from
    // SDL's own allocator.
    event.editExt.text = SDL_strdup(text.c_str());
    SDL_PushEvent(&event);
    Frame();
    Tap({200, 120});
    EXPECT_EQ(name->Text(), text);

    Frame();
    EXPECT_FALSE(SDL_IsTextInputActive())
        << "the method forgets it, so that it doesn't come into the next too";
    Frame();
    EXPECT_TRUE(SDL_IsTextInputActive());
    EXPECT_TRUE(comment->IsFocused());
}
