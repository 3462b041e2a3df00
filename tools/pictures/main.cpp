// pictures FROM TO: draws the SVG files below one folder as PNG files below another. A name's ending tells
// how many pixels a unit has. `pictures a.svg b.png` draws a single one, with a pixel for each unit.

#include "engine/io/Files.h"
#include "engine/svg/Svg.h"
#include "tools/cast/Portraits.h"

#include <algorithm>
#include <filesystem>
#include <iostream>

namespace fs = std::filesystem;
using namespace engine;

namespace {

/// Fine enough for screens of twice the layout's size; whole backgrounds for somewhat larger ones.
struct Density
{
    float pixelsPerUnit;
    const char* ending;
};
constexpr Density Fine{2, "@2x.png"};
constexpr Density Large{1.5F, "@1.5x.png"};
constexpr float LargestFineSide = 800;

/// Where the cast are seen, this program is a source as well.
void DrawFile(const fs::path& source, fs::path target, const fs::path& program)
{
    const std::string text = ReadTextFile(source);
    const std::string svg = cast::WithPortraits(text);
    const Vec2 size = SvgSize(svg);
    const Density& density = std::max(size.x, size.y) > LargestFineSide ? Large : Fine;
    target.replace_extension();
    target += density.ending;
    const auto isOlderThan = [&](const fs::path& other) {
        return fs::last_write_time(target) < fs::last_write_time(other);
    };
    if (!fs::exists(target) || isOlderThan(source) || (svg != text && isOlderThan(program)))
        WriteFile(target, DrawSvg(svg, density.pixelsPerUnit, source).EncodePng());
}

} // namespace

int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "pictures FROM TO\n";
        return 2;
    }
    const fs::path from = arguments[1];
    if (from.extension() == ".svg") {
        WriteFile(arguments[2], DrawSvg(cast::WithPortraits(ReadTextFile(from)), 1, from).EncodePng());
        return 0;
    }
    bool isGood = true;
    for (const auto& entry : fs::recursive_directory_iterator(from)) {
        if (entry.path().extension() != ".svg")
            continue;
        try {
            DrawFile(entry.path(), arguments[2] / fs::relative(entry.path(), from), arguments[0]);
        } catch (const std::exception& e) {
            std::cerr << entry.path().string() << ": " << e.what() << '\n';
            isGood = false;
        }
    }
    return isGood ? 0 : 1;
}
