#include "tools/cast/Motions.h"

#include "engine/core/Strings.h"

#include <stdexcept>
#include <string>
#include <string_view>

namespace cast {

using engine::Curve;
using engine::PuppetData;

namespace {

/// Each line of a motion names parameters and their curve; "Eyes", "Smiles", "Brows" and "Arms" stand for
/// both sides. Where a curve names no ease, it starts and ends softly.
struct Row
{
    std::string_view name;
    float length;
    std::string_view tracks;
};

constexpr Row Loops[] = {
    {"idle_basic", 12, R"(
        ParamBreath      0: 0; 2: 1; 4: 0; 6: 1; 8: 0; 10: 1; 12: 0
        ParamBodyAngleZ  0: 0; 3: 1.4; 6: 0; 9: -1.4; 12: 0
        ParamBodyAngleX  0: 0; 4: 1.2; 8: -1; 12: 0
        ParamAngleX      0: 0; 2.6: 5; 4.2: 4; 7: -5; 9.4: -4; 12: 0
        ParamAngleY      0: 0; 2: 2; 5: -3; 8.5: 2.5; 12: 0
        ParamAngleZ      0: 0; 3.4: -4; 7.4: 4; 12: 0
        ParamEyeBallX    0: 0; 6.6: 0; 6.8: -0.55 OutQuad; 8.4: -0.55; 8.6: 0 OutQuad; 12: 0
        Eyes             0: 1; 1.9: 1; 1.97: 0; 2.02: 0; 2.16: 1; 5.1: 1; 5.17: 0; 5.21: 0; 5.33: 1; 5.45: 1; 5.52: 0; 5.56: 0; 5.7: 1; 9.2: 1; 9.27: 0; 9.32: 0; 9.47: 1; 12: 1)"},
};

/// These end, and then the character stands as ever.
constexpr Row Motions[] = {
    {"ac_in", 1.2F, R"(
        ParamBodyNear    0: -0.6; 0.7: 0.1; 1.2: 0
        ParamBodyX       0: 0.5; 0.8: 0; 1.2: 0
        ParamAngleZ      0: -10; 0.6: 6; 1.2: 0
        ParamAngleY      0: -12; 0.5: 6; 1.2: 0)"},
    // Yes.
    {"ac_koutei01", 1.3F, R"(
        ParamAngleY      0: 0; 0.25: -16; 0.55: 4; 0.8: -9; 1.3: 0
        ParamBodyAngleY  0: 0; 0.3: -3; 1.3: 0)"},
    {"ac_koutei02", 1.7F, R"(
        ParamAngleY      0: 0; 0.4: -22; 0.8: -20; 1.7: 0
        ParamBodyAngleY  0: 0; 0.5: -7; 1: -6; 1.7: 0
        ParamAngleZ      0: 0; 0.5: -4; 1.7: 0)"},
    {"ac_koutei03", 2, R"(
        ParamAngleY      0: 0; 0.2: -14; 0.4: 4; 0.6: -14; 0.8: 4; 1: -10; 1.5: 3; 2: 0
        ParamArmLA       0.1: 12; 0.5: 16; 1.4: 16; 2: 8
        ParamArmLB       0.1: 40; 0.5: 138; 1.4: 132; 2: 30
        ParamBodyNear    0: 0; 0.5: 0.3; 1.4: 0.25; 2: 0)"},
    // No.
    {"ac_hitei01", 1.5F, R"(
        ParamAngleX      0: 0; 0.25: 18; 0.6: -18; 0.95: 10; 1.5: 0
        ParamAngleY      0: 0; 0.4: -5; 1.5: 0)"},
    {"ac_hitei02", 2, R"(
        ParamAngleX      0: 0; 0.5: -24; 1.4: -22; 2: 0
        ParamAngleY      0: 0; 0.5: -8; 1.4: -8; 2: 0
        ParamBodyAngleX  0: 0; 0.6: -6; 1.4: -6; 2: 0
        ParamAngleZ      0: 0; 0.6: -6; 1.4: -6; 2: 0)"},
    {"ac_hitei03", 1.9F, R"(
        ParamAngleX      0: 0; 0.2: 14; 0.45: -14; 0.7: 14; 0.95: -12; 1.4: 0; 1.9: 0
        Arms             0: 8; 0.35: 30; 1.3: 30; 1.9: 8
        Forearms         0: 30; 0.35: 118; 0.6: 96; 0.85: 118; 1.1: 96; 1.9: 30
        ParamBodyNear    0: 0; 0.4: -0.4; 1.3: -0.4; 1.9: 0)"},
    // The weight on one foot, on the other, on both.
    {"ac_jushin01", 2.4F, R"(
        ParamBodyX       0: 0; 0.7: 0.35; 1.7: 0.35; 2.4: 0
        ParamBodyAngleZ  0: 0; 0.7: 5; 1.7: 5; 2.4: 0
        ParamAngleZ      0: 0; 0.8: -10; 1.7: -9; 2.4: 0)"},
    {"ac_jushin02", 2.4F, R"(
        ParamBodyX       0: 0; 0.7: -0.35; 1.7: -0.35; 2.4: 0
        ParamBodyAngleZ  0: 0; 0.7: -5; 1.7: -5; 2.4: 0
        ParamAngleZ      0: 0; 0.8: 10; 1.7: 9; 2.4: 0)"},
    {"ac_jushin03", 2.8F, R"(
        ParamBodyX       0: 0; 0.6: 0.3; 1.4: -0.3; 2.1: 0.15; 2.8: 0
        ParamBodyAngleZ  0: 0; 0.6: 5; 1.4: -5; 2.1: 2; 2.8: 0
        ParamAngleZ      0: 0; 0.7: -8; 1.5: 8; 2.2: -3; 2.8: 0)"},
    // Forwards.
    {"ac_mae01", 2, R"(
        ParamBodyNear    0: 0; 0.5: 0.6; 1.4: 0.6; 2: 0
        ParamAngleY      0: 0; 0.5: -6; 1.4: -5; 2: 0)"},
    {"ac_mae02", 2.4F, R"(
        ParamBodyNear    0: 0; 0.5: 1; 1.7: 0.95; 2.4: 0
        ParamBodyAngleZ  0: 0; 0.6: 4; 1.7: 4; 2.4: 0
        ParamAngleZ      0: 0; 0.6: 9; 1.7: 9; 2.4: 0)"},
    {"ac_mae03", 2.2F, R"(
        ParamBodyNear    0: 0; 0.35: 1; 1.5: 0.9; 2.2: 0
        ParamAngleY      0: 0; 0.4: 8; 1.5: 6; 2.2: 0
        ParamArmRA       0: 8; 0.4: 34; 1.5: 34; 2.2: 8
        ParamArmRB       0: 30; 0.4: 128; 1.5: 126; 2.2: 30)"},
    // Backwards.
    {"ac_ushiro01", 1.8F, R"(
        ParamBodyNear    0: 0; 0.4: -0.6; 1.2: -0.55; 1.8: 0
        ParamAngleY      0: 0; 0.4: 7; 1.2: 6; 1.8: 0)"},
    {"ac_ushiro02", 2, R"(
        ParamBodyNear    0: 0; 0.3: -1; 1.3: -0.9; 2: 0
        ParamAngleX      0: 0; 0.4: -12; 1.3: -12; 2: 0
        ParamBodyAngleX  0: 0; 0.4: -6; 1.3: -6; 2: 0)"},
    {"ac_ushiro03", 2.2F, R"(
        ParamBodyNear    0: 0; 0.25: -1; 1.5: -0.9; 2.2: 0
        Arms             0: 8; 0.3: 36; 1.5: 34; 2.2: 8
        Forearms         0: 30; 0.3: 132; 1.5: 130; 2.2: 30
        ParamAngleY      0: 0; 0.3: -8; 1.5: -6; 2.2: 0)"},
    {"ac_relax01", 3, R"(
        ParamBodyAngleY  0: 0; 0.9: 5; 1.8: -3; 3: 0
        ParamAngleY      0: 0; 0.9: 8; 1.9: -6; 3: 0
        ParamBreath      0: 0; 0.9: 1.6; 2: -0.3; 3: 0
        ParamShoulder    0: 0; 0.9: 1; 1.8: -0.5; 3: 0)"},
    {"ac_relax02", 3.2F, R"(
        ParamAngleZ      0: 0; 0.8: 12; 2.2: 11; 3.2: 0
        ParamBodyAngleZ  0: 0; 0.8: 3; 2.2: 3; 3.2: 0
        ParamShoulder    0: 0; 0.8: -0.6; 2.2: -0.6; 3.2: 0)"},
    {"ac_focus01_l", 2.6F, R"(
        ParamAngleX      0: 0; 0.5: 24; 1.9: 22; 2.6: 0
        ParamBodyAngleX  0: 0; 0.6: 7; 1.9: 7; 2.6: 0
        ParamEyeBallX    0: 0; 0.25: 0.8; 1.8: 0.7; 2.3: 0)"},
    {"ac_focus01_r", 2.6F, R"(
        ParamAngleX      0: 0; 0.5: -24; 1.9: -22; 2.6: 0
        ParamBodyAngleX  0: 0; 0.6: -7; 1.9: -7; 2.6: 0
        ParamEyeBallX    0: 0; 0.25: -0.8; 1.8: -0.7; 2.3: 0)"},
    {"ac_tired01", 3, R"(
        ParamAngleY      0: 0; 0.8: -20; 2.1: -22; 3: 0
        ParamBodyAngleY  0: 0; 0.8: -9; 2.1: -10; 3: 0
        ParamShoulder    0: 0; 0.7: -1; 2.1: -1; 3: 0
        Arms             0: 8; 0.8: 0; 2.1: 0; 3: 8
        Forearms         0: 30; 0.8: 8; 2.1: 8; 3: 30)"},
    {"ac_surprise01", 1.6F, R"(
        ParamBodyNear    0: 0; 0.14: -0.7 OutQuad; 1: -0.6; 1.6: 0
        ParamBodyJump    0: 0; 0.14: 1 OutQuad; 0.34: 0 InQuad; 1.6: 0
        ParamShoulder    0: 0; 0.12: 1 OutQuad; 1: 0.8; 1.6: 0
        ParamAngleY      0: 0; 0.14: 10 OutQuad; 1: 8; 1.6: 0
        Arms             0: 8; 0.16: 26 OutQuad; 1: 26; 1.6: 8
        Forearms         0: 30; 0.16: 100 OutQuad; 1: 96; 1.6: 30)"},
    {"ac_stretch01", 3.4F, R"(
        Arms             0: 8; 1: 158; 2.2: 160; 3.4: 8
        Forearms         0: 30; 1: 28; 2.2: 24; 3.4: 30
        ParamBodyAngleY  0: 0; 1: 9; 2.2: 10; 3.4: 0
        ParamAngleY      0: 0; 1: 15; 2.2: 16; 3.4: 0
        ParamBodyAngleZ  0: 0; 1.2: 4; 2: -4; 3.4: 0)"},
    {"ac_sleep01", 4, R"(
        ParamAngleY      0: 0; 1: -16; 1.8: -26; 2: -12; 3: -24; 3.3: 4; 4: 0
        ParamAngleZ      0: 0; 1.6: 12; 2.1: 6; 3: 13; 3.4: 0; 4: 0
        Eyes             0: 1; 0.8: 0.3; 1.2: 0; 3.1: 0; 3.25: 1; 4: 1)"},
    {"ac_happy01", 1.7F, R"(
        ParamBodyJump    0: 0; 0.2: 1 OutQuad; 0.42: 0 InQuad; 0.62: 0.7 OutQuad; 0.84: 0 InQuad; 1.7: 0
        ParamAngleZ      0: 0; 0.4: 10; 0.85: -8; 1.7: 0
        Arms             0: 8; 0.25: 30; 1: 30; 1.7: 8
        Forearms         0: 30; 0.25: 126; 1: 120; 1.7: 30)"},
    {"ac_happy02", 2.4F, R"(
        ParamArmLA       0: 8; 0.4: 62; 1.8: 62; 2.4: 8
        ParamArmLB       0: 30; 0.4: -96; 0.65: -122; 0.9: -92; 1.15: -122; 1.4: -92; 1.65: -118; 2.4: 30
        ParamBodyAngleZ  0: 0; 0.5: -4; 1.8: -4; 2.4: 0
        ParamAngleZ      0: 0; 0.5: 9; 1.2: 5; 1.8: 9; 2.4: 0)"},
    {"ac_angry01", 1.8F, R"(
        ParamBodyNear    0: 0; 0.25: 0.7; 1.2: 0.6; 1.8: 0
        ParamShoulder    0: 0; 0.25: 1; 1.2: 0.8; 1.8: 0
        ParamAngleY      0: 0; 0.25: -9; 1.2: -8; 1.8: 0)"},
    {"ac_angry02", 2.2F, R"(
        ParamAngleX      0: 0; 0.4: -26; 1.6: -26; 2.2: 0
        ParamBodyAngleX  0: 0; 0.4: -9; 1.6: -9; 2.2: 0
        Arms             0: 8; 0.4: 24; 1.6: 24; 2.2: 8
        Forearms         0: 30; 0.4: 96; 1.6: 96; 2.2: 30)"},
    // The whole face belongs to these two.
    {"sp_1st_anniversary", 5, R"(
        ParamBodyJump    0: 0; 0.3: 1 OutQuad; 0.6: 0 InQuad; 5: 0
        Arms             0: 8; 0.5: 150; 2.4: 146; 3.2: 30; 4.4: 30; 5: 8
        Forearms         0: 30; 0.5: -12; 2.4: 12; 3.2: 122; 4.4: 122; 5: 30
        ParamAngleZ      0: 0; 0.8: 8; 1.4: -8; 2: 8; 2.6: 0; 3.4: 10; 5: 0
        ParamMouthOpenY  0: 0; 0.3: 1; 0.6: 0.3; 0.9: 0.9; 1.2: 0.2; 1.6: 0.8; 2.2: 0.6; 2.6: 0; 3.2: 0.4; 4.4: 0.4; 5: 0
        Eyes             0: 1; 0.5: 1; 0.6: 0; 2.2: 0; 2.35: 1; 3.4: 1; 3.5: 0; 4.5: 0; 4.65: 1; 5: 1
        Smiles           0: 0; 0.4: 1; 4.6: 1; 5: 0)"},
    {"sp_1st_card", 4, R"(
        ParamArmRA       0: 8; 0.6: 30; 3.2: 30; 4: 8
        ParamArmRB       0: 30; 0.6: 134; 3.2: 132; 4: 30
        ParamBodyNear    0: 0; 0.7: 0.7; 3.2: 0.7; 4: 0
        ParamAngleZ      0: 0; 0.7: -10; 3.2: -9; 4: 0
        ParamMouthOpenY  0: 0; 0.8: 0.7; 1.1: 0.1; 1.4: 0.8; 1.8: 0.2; 2.2: 0.5; 3.2: 0.3; 4: 0
        ParamEyeROpen    0: 1; 1.9: 1; 1.98: 0; 2.9: 0; 3.05: 1; 4: 1
        ParamEyeRSmile   0: 0; 1.8: 1; 3: 1; 4: 0)"},
};

/// Whoever has gone stays away until something else is played.
constexpr Row Exits[] = {
    {"ac_out", 1, R"(
        ParamBodyNear    0: 0; 1: -0.8
        ParamBodyX       0: 0; 0.3: -0.1; 1: 0.7
        ParamAngleX      0: 0; 0.5: 20; 1: 24
        ParamBodyAngleX  0: 0; 0.5: 8; 1: 9)"},
};

constexpr Row Expressions[] = {
    {"exp_off", 1, ""},
    {"exp_normal01", 1, "ParamMouthForm2 0: 0\n Brows 0: 0"},
    {"exp_normal02", 1, "ParamMouthForm2 0: 0.4\n Brows 0: 0.2"},
    {"exp_smile01", 1, "ParamMouthForm2 0: 1\n Brows 0: 0.35\n Smiles 0: 0.4"},
    {"exp_laugh01", 1,
     "ParamMouthForm2 0: 1\n ParamMouthOpenY 0: 0.75\n Brows 0: 0.6\n Eyes 0: 0\n Smiles 0: 1\n ParamCheek "
     "0: 0.4"},
    {"exp_laugh02", 1, "ParamMouthForm2 0: 1\n ParamMouthOpenY 0: 0.95\n Brows 0: 0.7\n Smiles 0: 0.45"},
    {"exp_kime01", 1, "ParamMouthForm2 0: 0.8\n Brows 0: -0.3\n BrowAngles 0: 0.55\n ParamEyeForm 0: -0.45"},
    {"exp_kime02", 1,
     "ParamMouthForm2 0: 0.9\n ParamBrowLY 0: 0.8\n ParamBrowRY 0: -0.5\n BrowAngles 0: 0.4\n ParamEyeForm "
     "0: -0.3"},
    {"exp_serious01", 1,
     "ParamMouthForm2 0: -0.3\n Brows 0: -0.4\n BrowAngles 0: 0.6\n ParamEyeForm 0: -0.2"},
    {"exp_angry01", 1, "ParamMouthForm2 0: -0.9\n Brows 0: -0.6\n BrowAngles 0: 1\n ParamEyeForm 0: -0.4"},
    {"exp_angry02", 1,
     "ParamMouthForm2 0: -1\n ParamMouthOpenY 0: 0.55\n ParamMouthForm 0: 0.5\n Brows 0: -0.6\n BrowAngles "
     "0: 1\n "
     "ParamEyeForm 0: 0.4"},
    {"exp_wow01", 1, "ParamMouthForm 0: -1\n ParamMouthOpenY 0: 0.45\n Brows 0: 1\n ParamEyeForm 0: 1"},
    {"exp_wow02", 1, "ParamMouthForm 0: -0.3\n ParamMouthOpenY 0: 1\n Brows 0: 1\n ParamEyeForm 0: 1"},
    {"exp_wink01", 1,
     "ParamMouthForm2 0: 1\n ParamMouthOpenY 0: 0.3\n Brows 0: 0.4\n ParamEyeROpen 0: 0\n ParamEyeRSmile 0: "
     "1"},
    {"exp_wink02", 1,
     "ParamMouthForm2 0: 0.8\n Brows 0: 0.3\n ParamBrowRY 0: 0.9\n ParamEyeLOpen 0: 0\n ParamEyeLSmile 0: 1"},
    {"exp_suggestive01", 1,
     "ParamMouthForm2 0: 0.9\n ParamBrowLY 0: 0.7\n ParamBrowRY 0: 0\n ParamEyeForm 0: -0.7\n ParamEyeBallX "
     "0: 0.4"},
    {"exp_special01", 1,
     "ParamMouthForm2 0: 1\n ParamMouthOpenY 0: 0.6\n Brows 0: 0.8\n ParamEyeForm 0: 0.7"},
    {"exp_sad01", 1,
     "ParamMouthForm2 0: -0.9\n Brows 0: 0.2\n BrowAngles 0: -1\n ParamEyeForm 0: -0.35\n ParamEyeBallY 0: "
     "-0.4"},
    {"exp_sad02", 1, "ParamMouthForm2 0: -1\n Brows 0: 0.1\n BrowAngles 0: -1\n Eyes 0: 0"},
};

std::vector<std::string> ParametersOf(std::string_view name)
{
    if (name == "Eyes")
        return {"ParamEyeLOpen", "ParamEyeROpen"};
    if (name == "Smiles")
        return {"ParamEyeLSmile", "ParamEyeRSmile"};
    if (name == "Brows")
        return {"ParamBrowLY", "ParamBrowRY"};
    if (name == "BrowAngles")
        return {"ParamBrowLAngle", "ParamBrowRAngle"};
    if (name == "Arms")
        return {"ParamArmLA", "ParamArmRA"};
    if (name == "Forearms")
        return {"ParamArmLB", "ParamArmRB"};
    return {std::string(name)};
}

Curve SoftCurve(std::string_view text)
{
    std::vector<Curve::Key> keys = Curve::Parse(text).Keys();
    for (Curve::Key& key : keys) {
        if (key.ease == engine::Ease::Default)
            key.ease = engine::Ease::InOutSine;
    }
    return Curve(std::move(keys));
}

void AddTracks(const PuppetData& asset, PuppetData::Motion& motion, std::string_view tracks)
{
    for (const std::string_view row : engine::Words(tracks, "\n")) {
        const std::string_view line = engine::Trim(row);
        if (line.empty())
            continue;
        const std::string_view name = line.substr(0, line.find(' '));
        const Curve curve = SoftCurve(line.substr(name.size()));
        for (const std::string& id : ParametersOf(name)) {
            const int parameter = asset.FindParameter(id);
            if (parameter < 0)
                throw std::invalid_argument("there is no parameter " + id);
            motion.tracks.push_back({static_cast<std::uint16_t>(parameter), curve});
        }
    }
}

} // namespace

void AddMotions(PuppetData& asset)
{
    const auto add = [&asset](std::span<const Row> rows, bool loops, std::string_view next) {
        for (const Row& row : rows) {
            PuppetData::Motion& motion = asset.motions.emplace_back();
            motion.name = row.name;
            motion.length = row.length;
            motion.loops = loops;
            motion.next = next;
            AddTracks(asset, motion, row.tracks);
        }
    };
    add(Loops, true, "");
    add(Motions, false, "idle_basic");
    add(Exits, false, "");
    add(Expressions, true, "");
}

} // namespace cast
