/*
 * Draws the sample cast and writes its files into two folders given on the command line. For each
 * cast id, main writes a puppet and a skeleton per costume, one portrait, and one small picture
 * per entry of SmallPoses; a few further skeletons and the lighting files follow once at the end.
 * DrawSmall wraps a posed figure in an SVG, renders it and lets IsCutOff inspect the border. A
 * standard exception from one step ends the whole run with an error, and the files written before
 * it stay.
 */
#include "engine/io/Files.h"
#include "engine/svg/Svg.h"
#include "tools/cast/Lights.h"
#include "tools/cast/Look.h"
#include "tools/cast/Portraits.h"
#include "tools/cast/Puppets.h"
#include "tools/cast/Skeletons.h"

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

namespace {

struct SmallPose
{
    std::string_view name;
    std::string_view pose;
    // SVG that is drawn after the figure and outside its clipped group, so it lies over the hands
    // and isn't cut at the edge.
    std::string_view thing = {}; ///< Before the hands.
    // SVG that has to define a clip path with the id "edge", as DrawSmall refers to it by that id.
    // If empty, the figure isn't clipped.
    std::string_view edge = {};  ///< Of what he stands behind.
};
// The first piece needs the ~ delimiter: the parenthesis and quote that end the transform would
// otherwise end the raw string.
constexpr std::string_view Present =
    R"~(<g transform="translate(12 138)" stroke="#2A1458" stroke-width="3" stroke-linejoin="round">)~"
    R"(<path d="M-42 -24H42V34H-42Z" fill="#FF6991"/><path d="M-8 -24H8V34H-8Z" fill="#FFE08A"/>)"
    R"(<path d="M-47 -34H47V-14H-47Z" fill="#FF8FB0"/><path d="M-8 -34H8V-14H-8Z" fill="#FFE08A"/>)"
    R"(<path d="M0 -34C-12 -58 -36 -58 -32 -42C-30 -34 -12 -32 0 -34C12 -58 36 -58 32 -42C30 -34 12 -32 0 -34Z" fill="#FFE08A"/></g>)";
/// Below this edge, nothing is seen of who looks over it but the hands on it.
constexpr std::string_view BehindAnEdge =
    R"(<clipPath id="edge"><path d="M-180 -212H180V80H-180Z"/><circle cx="-96" cy="73" r="15"/><circle cx="96" cy="73" r="15"/></clipPath>)";
/// Who is glad with the player, who has a kind word, and who looks at something beside him: he shows it,
/// brings more, holds its edge, can't believe it, or leaps. With free hands, he takes what is put there, and
/// behind a thing, he looks over it.
constexpr SmallPose SmallPoses[] = {
    {"cheer_", "Head.angle 4, ArmR.angle -127, ArmL.angle 127, eyes smile, mouth open"},
    {"comfort_", "Move.x -80, Head.angle -6, ArmR.angle -24, ArmL.angle 104, eyes open, mouth smile"},
    {"show_", "Head.angle 6, Face.x 110, ArmR.angle -20, ArmL.angle 106, eyes open, mouth open"},
    {"bring_", "Head.angle 6, Face.x 80, ArmR.angle 34, ArmL.angle -14, eyes smile, mouth open", Present},
    {"take_", "Head.angle 6, Face.x 80, ArmR.angle 20, ArmL.angle -20, eyes smile, mouth open"},
    {"carry_", "Head.angle 7, Head.x -130, Face.x 100, ArmR.angle -46, ArmL.angle 62, ArmL.scaleY 1.3, eyes "
               "smile, mouth open"},
    {"give_", "Head.angle 4, Face.x 110, Body.angle -4, ArmR.angle 64, ArmL.angle 70, ArmL.scaleY 1.3, eyes "
              "smile, mouth open"},
    {"marvel_", "Head.angle 5, Face.x 70, ArmR.angle -140, ArmL.angle 140, eyes open, mouth open"},
    {"leap_", "Head.angle 6, Face.x 90, Move.y 160, LegL.angle 30, LegR.angle -30, ArmR.angle -140, "
              "ArmL.angle 112, eyes smile, mouth open"},
    {"peek_", "ArmR.angle -108, ArmL.angle 108, eyes open, mouth open", "", BehindAnEdge}};

/// The tallest hair and the highest leap need room as well.
bool IsCutOff(const engine::Bitmap& picture)
{
    // A pixel has four bytes with its opacity last: at a width of 360, x 5 and y 1 read byte 365 *
    // 4 + 3 = 1463. Even the faintest trace counts as seen.
    const auto isSeen = [&](int x, int y) {
        return picture.pixels[static_cast<std::size_t>(y * picture.width + x) * 4 + 3] != 0;
    };
    // Merely touching the outermost row or column already counts as cut off, so a pose has to
    // leave a clear border of at least one pixel.
    for (int x = 0; x < picture.width; ++x) {
        if (isSeen(x, 0) || isSeen(x, picture.height - 1))
            return true;
    }
    for (int y = 0; y < picture.height; ++y) {
        if (isSeen(0, y) || isSeen(picture.width - 1, y))
            return true;
    }
    return false;
}

engine::Bitmap DrawSmall(std::uint32_t id, const SmallPose& pose)
{
    // The view box spans x -180 to 180 and y -212 to 268. With an edge, the figure ends at y 80,
    // except within the two circles around y 73, whose radius of 15 shows the hands down to 88.
    engine::Bitmap picture = engine::DrawSvg(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="180" height="240" viewBox="-180 -212 360 480">)" +
            std::string(pose.edge) + "<g" + (pose.edge.empty() ? "" : R"~( clip-path="url(#edge)")~") + ">" +
            cast::SmallFigureSvg(id, 1, pose.pose) + "</g>" + std::string(pose.thing) + "</svg>",
        2);
    if (IsCutOff(picture))
        throw std::length_error(std::string(pose.name) + std::to_string(id) + " reaches out of its picture");
    return picture;
}

} // namespace

/// Makes the character models of the sample cast, and its portraits: cast MODELS PICTURES
int main(int count, char** arguments)
{
    // The program's own name counts as well, so two folders make three.
    if (count != 3) {
        std::fputs("usage: cast MODELS PICTURES\n", stderr);
        return EXIT_FAILURE;
    }
    try {
        const std::filesystem::path folder = arguments[1];
        for (std::uint32_t id = 1; id <= cast::CastSize; ++id) {
            // These are characters, not numbers, so that + appends them to the name as they are.
            for (const char costume : {'1', '2', '3'}) {
                const std::string name = std::string(cast::LookOf(id).name) + '_' + costume;
                engine::WriteFile(folder / (name + ".puppet"), cast::MakePuppet(name));
                const std::string small = std::string(cast::LookOf(id).name) + "_mini_" + costume;
                engine::WriteFile(folder / (small + ".skeleton"), cast::MakeSkeleton(small));
            }
            const std::string portrait = "bustup_" + std::to_string(id) + "@2x.png";
            const std::filesystem::path pictures = arguments[2];
            engine::WriteFile(pictures / portrait, cast::MakePortrait(id).EncodePng());
            for (const SmallPose& pose : SmallPoses)
                engine::WriteFile(pictures / (std::string(pose.name) + std::to_string(id) + "@2x.png"),
                                  DrawSmall(id, pose).EncodePng());
        }
        for (const std::string name : {"bg002_magichand", "bg003_balloon_01", "bg003_balloon_02"})
            engine::WriteFile(folder / (name + ".skeleton"), cast::MakeSkeleton(name));
        // These names are written without an extension, unlike the skeletons above.
        for (const std::string name : {"lighting_m", "lighting_e", "lighting_n", "lighting_stage"})
            engine::WriteFile(folder / name, cast::MakeLighting(name));
        return EXIT_SUCCESS;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "cast: %s\n", e.what());
        return EXIT_FAILURE;
    }
}
