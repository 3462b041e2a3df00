#include "sandbox/assets/LiveClips.h"

#include <initializer_list>
#include <string_view>

namespace k7n {

namespace {

/// A part that goes to and fro. Places and ways are units of the illustration, 2100 x 1200.
std::string Sway(int x, int y, int width, int height, int byX, int byY, int turns = 1, double phase = 0)
{
    const auto pair = [](int a, int b) { return std::to_string(a) + " " + std::to_string(b); };
    return "<sway at=\"" + pair(x, y) + "\" size=\"" + pair(width, height) + "\" by=\"" + pair(byX, byY) +
           "\" turns=\"" + std::to_string(turns) + "\" phase=\"" + std::to_string(phase) + "\"/>";
}

std::string Glow(int x, int y, int radius, std::string_view color, double strength = 0.6, int turns = 1,
                 double phase = 0)
{
    return "<glow at=\"" + std::to_string(x / 2100.0) + " " + std::to_string(y / 1200.0) + "\" radius=\"" +
           std::to_string(radius / 2100.0) + "\" color=\"" + std::string(color) + "\" strength=\"" +
           std::to_string(strength) + "\" turns=\"" + std::to_string(turns) + "\" phase=\"" +
           std::to_string(phase) + "\"/>";
}

constexpr std::string_view Rain =
    R"(<lights count="90" colors="#D8F0FF" size="10 16" strength="0.45" falls="true" stretch="14" rounds="4" seed="2"/>)";
constexpr std::string_view Snow =
    R"(<lights count="70" colors="#FFFFFF" size="2 6" strength="0.9" falls="true" seed="3"/>)";
constexpr std::string_view Petals =
    R"(<lights count="34" colors="#FFC8DC #FFFFFF #FF9DBE" size="5 9" strength="0.95" falls="true" stretch="1.8" tumbles="true" seed="4"/>)";
constexpr std::string_view Leaves =
    R"(<lights count="22" colors="#B8E86A #7CC85A #E8D86A" size="6 10" strength="0.9" falls="true" stretch="2.2" tumbles="true" seed="5"/>)";
constexpr std::string_view Paper =
    R"(<lights count="40" colors="#FFE08A #FF7A9A #7AE0D0 #FFFFFF" size="4 7" strength="0.95" falls="true" stretch="1.7" tumbles="true" seed="6"/>)";
constexpr std::string_view Sparks =
    R"(<lights count="36" colors="#FFFFFF #FFE8A8" size="2 5" strength="0.8" seed="7"/>)";
constexpr std::string_view Sugar =
    R"(<lights count="60" colors="#FFE08A #FFFFFF" size="1.5 4" strength="0.9" falls="true" seed="8"/>)";
constexpr std::string_view Bokeh =
    R"(<lights count="18" colors="#FFFFFF #FF8BF4 #33FFCC" size="3 14" strength="0.35" seed="9"/>)";

std::string Join(std::initializer_list<std::string> parts)
{
    std::string all;
    for (const std::string& part : parts)
        all += part;
    return all;
}

/// Beside the head, which moves in every card.
LiveClip OwnOf(int card)
{
    switch (card) {
    case 1: // The bell swings, the curtain opens a hand further.
        return {Join({Sway(720, 110, 190, 190, 34, 6, 2), Sway(120, 620, 330, 1000, -34, 0),
                      Sway(1980, 620, 330, 1000, 34, 0)}),
                Join({Glow(905, 380, 620, "#FFE0A0", 0.3)})};
    case 2: // Rain runs down, the cat's tail beats.
        return {Sway(370, 560, 130, 150, 26, 8, 2), std::string(Rain)};
    case 3: // Sugar falls into the cone.
        return {Join({Sway(1320, 460, 220, 260, 12, 0, 2), Sway(560, 860, 380, 300, 22, 8)}),
                Join({std::string(Sugar), Glow(1380, 260, 260, "#FFE08A", 0.7, 2)})};
    case 4: // The houses' lights follow the music.
        return {Sway(1500, 520, 620, 200, 0, 22, 2),
                Join({Glow(260, 900, 420, "#33E0FF", 0.6, 4), Glow(760, 1000, 360, "#FF58FD", 0.6, 4, 0.3),
                      Glow(1560, 950, 480, "#33FFCC", 0.6, 4, 0.6), std::string(Bokeh)})};
    case 5: // Moonlight wanders over the pages.
        return {Join({Sway(260, 330, 280, 260, 18, 14), Sway(1760, 420, 340, 360, -20, 12, 1, 0.4)}),
                Join({Glow(500, 500, 700, "#D8C8FF", 0.35), Glow(1500, 600, 700, "#D8C8FF", 0.35, 1, 0.5)})};
    case 6: // The tape flutters, paper falls.
        return {Join({Sway(400, 620, 380, 160, 0, 30, 2), Sway(1560, 620, 420, 160, 0, 30, 2, 0.3),
                      Sway(1630, 1010, 150, 160, 0, 12, 4)}),
                std::string(Paper)};
    case 7: // The vase flies through the frames.
        return {Join({Sway(1690, 330, 240, 300, -14, 34, 1), Sway(110, 560, 180, 260, 8, -20, 1)}),
                std::string(Sparks)};
    case 8: // The light turns, boats rock.
        return {Join({Sway(900, 1060, 900, 320, 10, 20), Sway(1560, 990, 190, 170, 8, -16, 1, 0.3)}),
                Join({Glow(1644, 230, 520, "#FFF6C0", 0.8), Glow(400, 260, 700, "#FFF6C0", 0.35, 1, 0.5)})};
    case 9: // Steam, and the sky gets lighter.
        return {Sway(1500, 1090, 260, 140, 0, 9, 1),
                Join({Glow(1050, 640, 900, "#FFB88A", 0.4),
                      R"(<lights count="16" colors="#FFFFFF" size="8 22" strength="0.14" seed="10"/>)"})};
    case 10: // Paper planes leave.
        return {Join({Sway(830, 150, 260, 150, 60, -24), Sway(1450, 170, 360, 170, 70, -26, 1, 0.2)}),
                std::string(Sparks)};
    case 11: // The skirt swings, the ribbon follows.
        return {Join({Sway(880, 1010, 640, 330, 44, 0), Sway(1650, 740, 260, 360, 26, 30, 1, -0.2)}),
                Join({Glow(905, 360, 620, "#DDE8FF", 0.3), std::string(Sparks)})};
    case 12: // Dust in the beam, the cat looks away.
        return {Sway(2010, 620, 170, 260, -16, 4),
                Join({Glow(190, 190, 560, "#FFF4D8", 0.5, 2), std::string(Sparks)})};
    case 13: // The lights cross, the hand comes a little closer.
        return {Sway(1260, 1010, 420, 330, -12, -30),
                Join({Glow(500, 300, 640, "#FFF0B0", 0.45), Glow(1500, 300, 640, "#FFF0B0", 0.45, 1, 0.5)})};
    case 14: // Leaves travel along the sound.
        return {Sway(1500, 620, 420, 200, 0, 18, 2), std::string(Leaves)};
    case 15: // One flower opens after the other.
        return {Sway(1700, 700, 340, 560, 20, 0),
                Join({std::string(Petals), Glow(1600, 500, 220, "#FFFFFF", 0.6, 1),
                      Glow(1780, 760, 220, "#FFFFFF", 0.6, 1, 0.33),
                      Glow(1640, 980, 220, "#FFFFFF", 0.6, 1, 0.66)})};
    case 16: // Pinwheels turn.
        return {Join({Sway(260, 760, 240, 260, 14, 12, 4), Sway(1620, 900, 260, 260, 0, 14, 1)}),
                Join({Glow(500, 560, 240, "#FFD08A", 0.6, 3), Glow(1600, 560, 240, "#FFD08A", 0.6, 3, 0.4)})};
    case 17: // The shadow on the wall snaps, ears twitch.
        return {Join({Sway(1530, 400, 330, 400, 18, 26, 2), Sway(640, 930, 120, 120, 10, 0, 4)}),
                Join({Glow(905, 900, 620, "#FFB060", 0.5, 3)})};
    case 18: // Everybody bends to the other side.
        return {Join({Sway(1230, 230, 330, 420, 40, 10), Sway(330, 1040, 420, 190, 26, 0),
                      Sway(1560, 1040, 460, 190, 26, 0)}),
                std::string(Leaves)};
    case 19: // The wheel turns, the cabins stay upright.
        return {Join({Sway(420, 280, 230, 230, 0, 30), Sway(1430, 120, 230, 200, 0, 30, 1, 0.25),
                      Sway(1590, 520, 230, 250, 0, 30, 1, 0.5), Sway(330, 760, 230, 230, 0, 30, 1, 0.75)}),
                std::string(Bokeh)};
    case 20: // The clock's hand jumps, breath on the glass fades.
        return {Sway(1430, 160, 70, 70, 7, 0, 4),
                Join({Glow(820, 640, 260, "#FFFFFF", 0.45), Glow(1050, 420, 900, "#FFE8B0", 0.2, 2)})};
    case 21: // A mask yawns, then the next.
        return {Join({Sway(330, 250, 130, 150, 0, 18), Sway(1420, 200, 130, 150, 0, 18, 1, 0.25),
                      Sway(1760, 430, 150, 170, 0, 18, 1, 0.5), Sway(1560, 620, 170, 190, 0, 18, 1, 0.75)}),
                std::string(Sparks)};
    case 64: // Waves leave the dish, the cat's ears twitch.
        return {Sway(1640, 1040, 120, 120, 9, 0, 4), Join({Glow(905, 300, 500, "#FF9BFD", 0.5, 2),
                                                           Glow(905, 300, 1000, "#8A6BFF", 0.35, 2, 0.7)})};
    case 65: // The star between the films flares, the saucers pass.
        return {Sway(1600, 620, 380, 180, 40, 10),
                Join({Glow(900, 730, 460, "#FFFFFF", 0.9, 2), std::string(Sparks)})};
    case 66: // The audience breathes, notes rise.
        return {Join({Sway(240, 1060, 300, 200, 0, 14), Sway(1700, 1060, 380, 200, 0, 14, 1, 0.3)}),
                std::string(Bokeh)};
    case 67: // The horse goes up and down, her hair after it.
        return {Join({Sway(1000, 880, 620, 480, 0, 40), Sway(250, 620, 460, 330, 16, 34, 1, -0.15)}),
                std::string(Sparks)};
    case 68: // Drops fall from the print, the lamp hums.
        return {Sway(1560, 320, 420, 300, 12, 0), Join({Glow(905, 300, 900, "#FF6060", 0.35, 4)})};
    case 69: // Petals, and the lights in the hall keep time.
        return {Sway(1900, 600, 240, 900, 18, 0),
                Join({std::string(Petals), Glow(400, 1150, 500, "#FFE0A0", 0.6, 4),
                      Glow(1500, 1150, 500, "#FFE0A0", 0.6, 4, 0.5)})};
    case 70: // The letter's glow breathes, snow.
        return {"", Join({Glow(940, 700, 560, "#FFE8B0", 0.6, 1), std::string(Snow)})};
    case 71: // Steam, the wreath's lamps one after the other.
        return {"",
                Join({Glow(520, 320, 170, "#FFE08A", 0.9, 1), Glow(800, 110, 170, "#FFE08A", 0.9, 1, 0.25),
                      Glow(1180, 160, 170, "#FFE08A", 0.9, 1, 0.5),
                      Glow(1320, 400, 170, "#FFE08A", 0.9, 1, 0.75), std::string(Snow)})};
    default:
        return {"", std::string(Bokeh)};
    }
}

} // namespace

LiveClip LiveClipOf(int card)
{
    LiveClip clip = OwnOf(card);
    // The face's middle is the same in all cards.
    clip.parts += Sway(905, 400, 420, 460, 5, 7);
    clip.parts += Sway(905, 900, 560, 420, 0, 6, 1, 0.2);
    return clip;
}

} // namespace k7n
