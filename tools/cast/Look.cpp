/*
 * Turns the written record of a person into typed values, and finds a person by the name of a
 * file. `LookOf` reads the record and maps two of its words to enum values, `FaceOf` builds the
 * closed outline of the face from the jaw in that result, and `FindId` goes through the people by
 * rising id.
 */
#include "tools/cast/Look.h"

#include "tools/cast/People.h"
#include "tools/cast/Sketch.h"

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
    // The place in the table becomes the enum's value, so both must keep the same order:
    // "trousers" is at 1, which is `Bottom::Trousers`. The text has to be one of the names.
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
            .lids = person.Text("lids"),
            .jaw = person.Text("jaw"),
            .brows = person.Text("brows"),
            .nose = person.Text("nose"),
            .dots = person.Text("dots"),
            .mouth = person.Number("mouth", 1),
            .eyeTilt = person.Number("tilt"),
            .height = person.Number("height"),
            .build = person.Number("build", 1)};
}

std::string FaceOf(const Look& look)
{
    // The jaw needs five points. `at` mirrors them with side -1, so 0 to 3 serve both halves and 4
    // is where these meet.
    const Outline jaw = ReadPath(look.jaw).front();
    const auto at = [&](std::size_t corner, float side) {
        return std::to_string(side * jaw[corner].x) + " " + std::to_string(jaw[corner].y) + " ";
    };
    return "M-69 -24 C-73 14 " + at(0, -1) + at(1, -1) + "C" + at(2, -1) + at(3, -1) + at(4, 1) + "C" +
           at(3, 1) + at(2, 1) + at(1, 1) + "C" + at(0, 1) +
           "73 14 69 -24 C64 -74 40 -92 0 -92 C-40 -92 -64 -74 -69 -24Z";
}

std::uint32_t FindId(std::string_view fileName)
{
    // Without an underscore the whole name counts. If several people share a family name, the
    // lowest id wins.
    const std::string_view name = fileName.substr(0, fileName.find('_'));
    for (std::uint32_t id = 1; id <= CastSize && !name.empty(); ++id) {
        const Person person = PersonOf(id);
        if (person.Name() == name || person.Text("family") == name)
            return id;
    }
    return 0;
}

} // namespace cast
