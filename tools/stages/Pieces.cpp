/*
 * Translates the written name of a piece into its number, with 0 for a name it doesn't know. Plain
 * colours are tried first, then colours with a burden or a counter, and at last the fixed names.
 */
#include "tools/stages/Stage.h"

#include <algorithm>
#include <array>
#include <utility>

namespace k7n::stages {

namespace {

// The place plus one is the number of the colour, so the order must fit the letters that Reader in
// Stage.cpp sets up.
constexpr std::array<std::string_view, 6> Colors{"red", "pink", "lightblue", "blue", "yellow", "green"};

// What a colour piece may carry.
constexpr std::pair<std::string_view, int> Burdens[] = {
    {"coin-", 100}, {"shock-", 200}, {"sleep-", 300}, {"cloud-", 400}};

constexpr int FirstCounter = 100'018;

constexpr std::pair<std::string_view, int> Others[] = {
    {"clap", 100'001},    {"clap-2", 100'002},    {"clap-3", 100'003},     {"glass", 100'007},
    {"glass-2", 100'008}, {"glass-3", 100'009},   {"bomb", 100'010},       {"arrow-v", 100'011},
    {"arrow-h", 100'012}, {"switch-on", 100'013}, {"switch-off", 100'014}, {"switch-asleep", 100'015},
    {"bush", 100'016},    {"puppy", 100'017},     {"room", 100'024},       {"hat", 100'025},
    {"coat", 100'026},    {"shoes", 100'027},     {"donut", 100'028},      {"boss", 100'029}};

int ColorOf(std::string_view name)
{
    const auto found = std::ranges::find(Colors, name);
    return found == Colors.end() ? 0 : static_cast<int>(found - Colors.begin()) + 1;
}

} // namespace

int PieceOf(std::string_view name)
{
    if (const int color = ColorOf(name))
        return color;
    // "shock-blue" gives 200 + 4 = 204. A burden without a known colour gives 0, not the bare 200.
    for (const auto& [burden, addition] : Burdens) {
        if (name.starts_with(burden)) {
            const int color = ColorOf(name.substr(burden.size()));
            return color > 0 ? addition + color : 0;
        }
    }
    if (name.starts_with("counter-")) {
        // Eight is the length of "counter-". "counter-green" gives 100018 + 6 - 1 = 100023.
        const int color = ColorOf(name.substr(8));
        return color > 0 ? FirstCounter + color - 1 : 0;
    }
    const auto other = std::ranges::find(Others, name, &std::pair<std::string_view, int>::first);
    return other == std::end(Others) ? 0 : other->second;
}

} // namespace k7n::stages
