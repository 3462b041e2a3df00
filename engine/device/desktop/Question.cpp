/*
 * Shows a message box with one button per answer, waits for it and returns the index of the button
 * pressed.
 */
#include "engine/device/desktop/Question.h"

#include <SDL.h>

namespace engine::desktop {

int Ask(bool isHeadless, const std::string& title, const std::string& text,
        const std::vector<std::string>& answers)
{
    if (isHeadless)
        return 0;
    std::vector<SDL_MessageBoxButtonData> buttons;
    for (int i = 0; i < static_cast<int>(answers.size()); ++i)
        buttons.push_back({0, i, answers[static_cast<std::size_t>(i)].c_str()});
    buttons.front().flags = SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT;
    // With a single answer, front and back are the same button. The flag is added with |= so that
    // both Return and Escape choose it.
    buttons.back().flags |= SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT;
    const SDL_MessageBoxData box{SDL_MESSAGEBOX_INFORMATION,
                                 SDL_GL_GetCurrentWindow(),
                                 title.c_str(),
                                 text.c_str(),
                                 static_cast<int>(buttons.size()),
                                 buttons.data(),
                                 nullptr};
    int chosen = 0;
    // Closed without an answer counts as the last one, which is always the way out.
    if (SDL_ShowMessageBox(&box, &chosen) != 0 || chosen < 0)
        return static_cast<int>(answers.size()) - 1;
    return chosen;
}

} // namespace engine::desktop
