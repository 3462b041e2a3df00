/*
 * Turns the command line's arguments into one Options value. Parse walks them once and looks each
 * name up first among the switches, which set a flag, then among the options that take the next
 * argument as their value. Both tables write straight into the same result, so an option given
 * twice keeps its last value. The first argument that doesn't fit ends the walk with an exception.
 */
#include "client/main/Options.h"

#include "engine/core/Strings.h"

#include <functional>
#include <map>

namespace k7n {

namespace {

template <class T>
T Number(std::string_view text, T from, T to)
{
    const auto value = engine::ToNumber<T>(text);
    // Written as a negated range so that NaN is refused too: both comparisons are false for it.
    if (!value || !(*value >= from && *value <= to))
        throw std::invalid_argument("no sensible number: " + std::string(text));
    return *value;
}

void SetSize(Options& options, std::string_view text)
{
    const auto cross = text.find('x');
    if (cross == std::string_view::npos)
        throw std::invalid_argument("a size looks like 1600x900, not " + std::string(text));
    options.width = Number(text.substr(0, cross), 16, 8192);
    options.height = Number(text.substr(cross + 1), 16, 8192);
}

} // namespace

Options Options::Parse(std::span<char* const> arguments)
{
    Options options;
    const std::map<std::string_view, bool*> switches{{"--help", &options.showsHelp},
                                                     {"--headless", &options.isHeadless},
                                                     {"--debug", &options.hasDebugMenu}};
    const std::map<std::string_view, std::function<void(std::string_view)>> values{
        {"--scene", [&](auto text) { options.scene = text; }},
        {"--screenshot", [&](auto text) { options.screenshot = text; }},
        {"--data", [&](auto text) { options.data = text; }},
        {"--server", [&](auto text) { options.server = text; }},
        {"--seconds", [&](auto text) { options.seconds = Number(text, 0.0, 1e6); }},
        {"--size", [&](auto text) { SetSize(options, text); }},
    };
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string name = arguments[i];
        if (const auto found = switches.find(name); found != switches.end()) {
            *found->second = true;
        } else if (const auto value = values.find(name); value == values.end()) {
            throw std::invalid_argument("unknown option " + name);
        } else if (++i == arguments.size()) {
            throw std::invalid_argument(name + " needs a value");
        } else {
            // The condition above has already moved `i` on to the value, so the loop goes on with
            // the next name. A value is never looked up as a name: `--scene --debug` asks for a
            // scene called "--debug".
            value->second(arguments[i]);
        }
    }
    return options;
}

} // namespace k7n
