#include "tools/cast/Look.h"

#include "tools/cast/People.h"

#include <algorithm>
#include <array>
#include <span>

namespace cast {

namespace {

constexpr std::array<std::string_view, 5> Accessories{"none", "glasses", "headphones", "earring", "star"};
constexpr std::array<std::string_view, 3> Bottoms{"skirt", "trousers", "shorts"};

/// The value whose name a line gives.
template <class Enum>
Enum Choice(std::span<const std::string_view> names, std::string_view text)
{
    return static_cast<Enum>(std::ranges::find(names, text) - names.begin());
}

} // namespace

Look LookOf(std::uint32_t id)
{
    const Person person = PersonOf(id);
    return {.id = id,
            .name = person.Name(),
            .theme = person.Color("theme"),
            .skin = person.Color("skin"),
            .hair = person.Color("hair"),
            .eyes = person.Color("eyes"),
            .accessory = Choice<Accessory>(Accessories, person.Text("wears")),
            .bottom = Choice<Bottom>(Bottoms, person.Text("below")),
            .eyeTilt = person.Number("tilt"),
            .height = person.Number("height")};
}

std::uint32_t FindId(std::string_view fileName)
{
    const std::string_view name = fileName.substr(0, fileName.find('_'));
    for (std::uint32_t id = 1; id <= CastSize && !name.empty(); ++id) {
        const Person person = PersonOf(id);
        if (person.Name() == name || person.Text("family") == name)
            return id;
    }
    return 0;
}

} // namespace cast
