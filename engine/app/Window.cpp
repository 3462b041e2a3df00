#include "engine/app/Window.h"

#include "engine/draw/Renderer.h"
#include "engine/ui/Pointer.h"

#include <SDL.h>

#include <algorithm>
#include <stdexcept>
#include <string>

namespace engine {

namespace {

/// From the window's units, counted from its upper left corner, to pixels from the lower left one.
Vec2 ToPixels(Vec2 inWindow)
{
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    const Vec2 screen = Renderer::Get().ScreenSize();
    return {inWindow.x * screen.x / static_cast<float>(width),
            screen.y - inWindow.y * screen.y / static_cast<float>(height)};
}

Vec2 ToPixels(int x, int y)
{
    return ToPixels(Vec2{static_cast<float>(x), static_cast<float>(y)});
}

Vec2 FingerToPixels(const SDL_TouchFingerEvent& finger)
{
    const Vec2 screen = Renderer::Get().ScreenSize();
    return {finger.x * screen.x, (1 - finger.y) * screen.y};
}

/// "Escape", "Ctrl+Shift+Left".
std::string KeyName(const SDL_Keysym& key)
{
    std::string name;
    if (key.mod & KMOD_CTRL)
        name += "Ctrl+";
    if (key.mod & KMOD_ALT)
        name += "Alt+";
    if (key.mod & KMOD_SHIFT)
        name += "Shift+";
    return name + SDL_GetKeyName(key.sym);
}

} // namespace

Window::Window(Input& input) : input(input)
{
    // Where no display is found, drawing goes on all the same, into nothing.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if ((driver == "offscreen" || driver == "dummy") && !SDL_getenv("SDL_VIDEODRIVER"))
        throw std::runtime_error("there is no display to open a window on");
    // Fingers come as fingers only.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    // Otherwise a long text comes in pieces, of which each looks like the whole.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_StopTextInput();
}

void Window::Pump(int waitMilliseconds)
{
    SDL_Event event;
    if (waitMilliseconds > 0 && SDL_WaitEventTimeout(&event, waitMilliseconds))
        Handle(event);
    while (SDL_PollEvent(&event))
        Handle(event);
    FollowTextTarget();
}

void Window::Handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
        return quit();
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED)
            setPaused(true);
        else if (event.window.event == SDL_WINDOWEVENT_RESTORED ||
                 event.window.event == SDL_WINDOWEVENT_SHOWN)
            setPaused(false);
        return;
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT)
            input.PointerDown(0, ToPixels(event.button.x, event.button.y));
        return;
    case SDL_MOUSEMOTION:
        return input.PointerMove(0, ToPixels(event.motion.x, event.motion.y));
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            input.PointerUp(0, ToPixels(event.button.x, event.button.y));
        return;
    case SDL_MOUSEWHEEL:
        return input.PointerScroll(ToPixels(event.wheel.mouseX, event.wheel.mouseY),
                                   {event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN:
        return input.PointerDown(FingerOf(event.tfinger.fingerId), FingerToPixels(event.tfinger));
    case SDL_FINGERMOTION:
        return input.PointerMove(FingerOf(event.tfinger.fingerId), FingerToPixels(event.tfinger));
    case SDL_FINGERUP: {
        const int finger = FingerOf(event.tfinger.fingerId);
        input.PointerUp(finger, FingerToPixels(event.tfinger));
        fingers[static_cast<std::size_t>(finger)] = -1;
        return;
    }
    case SDL_KEYDOWN:
        // Two fingers for those who have a mouse only.
        if (event.key.keysym.sym == SDLK_LALT)
            input.SetPinching(true);
        return input.KeyDown(KeyName(event.key.keysym));
    case SDL_KEYUP:
        if (event.key.keysym.sym == SDLK_LALT)
            input.SetPinching(false);
        return;
    case SDL_TEXTINPUT:
        return input.TextInput(event.text.text);
    case SDL_TEXTEDITING:
        return input.TextComposition(event.edit.text, event.edit.start);
    case SDL_TEXTEDITING_EXT:
        input.TextComposition(event.editExt.text, event.editExt.start);
        return SDL_free(event.editExt.text);
    default:
        return;
    }
}

int Window::FingerOf(std::int64_t id)
{
    auto found = std::ranges::find(fingers, id);
    if (found == fingers.end())
        found = std::ranges::find(fingers, -1);
    if (found == fingers.end())
        found = fingers.insert(fingers.end(), id);
    *found = id;
    return static_cast<int>(found - fingers.begin());
}

/// Input methods and screen keyboards are there only while somebody takes text, and stand beside it.
void Window::FollowTextTarget()
{
    Component* component = input.TextTarget();
    const auto* target = dynamic_cast<const ITextTarget*>(component);
    const bool isOther = textTarget.Get() != component;
    textTarget = component;
    // The former target has kept what the input method was working on. So that it doesn't come once more, the
    // method forgets it, and has a frame's time for that.
    if ((isOther || !target) && SDL_IsTextInputActive())
        return SDL_StopTextInput();
    if (!target)
        return;
    if (!SDL_IsTextInputActive())
        SDL_StartTextInput();
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    const Vec2 screen = Renderer::Get().ScreenSize();
    const Vec2 scale{static_cast<float>(width) / screen.x, static_cast<float>(height) / screen.y};
    const Rect area = target->TextArea();
    const SDL_Rect place{static_cast<int>(area.x * scale.x),
                         static_cast<int>((screen.y - area.Top()) * scale.y),
                         static_cast<int>(area.width * scale.x), static_cast<int>(area.height * scale.y)};
    SDL_SetTextInputRect(&place);
}

} // namespace engine
