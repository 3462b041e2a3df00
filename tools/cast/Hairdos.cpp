#include "tools/cast/Hairdos.h"

#include <array>

namespace cast {

namespace {

// Behind the head.
constexpr std::string_view Nape = "M0 -150 C60 -150 102 -104 98 -40 C98 0 92 34 78 58 C60 78 30 84 0 84";
constexpr std::string_view Tips =
    "M80 -30 C98 10 98 50 116 78 M70 0 C84 40 80 70 92 98 M52 20 C62 60 56 84 64 108 M30 30 C36 70 30 90 "
    "34 110";
constexpr std::string_view Round =
    "M0 -152 C64 -152 108 -104 108 -30 C118 20 120 66 106 104 C96 114 84 116 74 108 C66 118 52 122 40 114 "
    "C28 122 14 122 0 116";
constexpr std::string_view Sleek =
    "M0 -152 C62 -152 104 -104 104 -30 C110 20 112 70 112 112 C96 118 84 112 76 102 C56 108 28 106 0 104";
constexpr std::string_view Sheet =
    "M0 -152 C64 -152 106 -104 104 -34 C112 40 108 120 116 200 C120 250 122 280 112 316 C100 300 88 306 72 "
    "330 C56 306 30 312 0 304";
constexpr std::string_view Waves =
    "M0 -152 C64 -152 108 -104 106 -34 C112 20 128 50 124 96 C118 140 140 170 136 214 C130 250 140 270 124 "
    "304 C112 292 98 298 84 320 C62 300 34 306 0 300";

// Fringes.
constexpr std::string_view Jagged =
    "M-95 -56 -58 -80 -82 56 M68 -74 97 -54 86 50 M-90 -72 -50 -96 -68 8 M50 -98 92 -72 74 8 M-74 -96 -22 "
    "-106 -42 -10 M12 -108 64 -98 47 -12 M-42 -108 26 -110 -2 -18";
constexpr std::string_view Swept = "M54 -104 95 -60 92 70 M-95 -60 -58 -104 -92 76 M40 -112 80 -100 46 -26 "
                                   "M-95 -50 0 -116 -82 34 M50 -114 -34 -126 -76 4 M50 -116 -8 -124 -42 -8 "
                                   "M50 -116 16 -124 0 -14 M46 -116 82 -98 74 14";
constexpr std::string_view SweptBack =
    "M-54 -104 -95 -60 -92 70 M95 -60 58 -104 92 76 M-40 -112 -80 -100 -46 -26 M95 -50 0 -116 82 34 M-50 "
    "-114 34 -126 76 4 M-50 -116 8 -124 42 -8 M-50 -116 -16 -124 0 -14 M-46 -116 -82 -98 -74 14";
constexpr std::string_view Straight =
    "M-95 -56 -60 -96 -84 60 M60 -96 95 -56 84 60 M-88 -84 -46 -106 -60 -4 M46 -106 88 -84 60 -4 M-66 -104 "
    "-18 -112 -36 -8 M18 -112 66 -104 36 -8 M-36 -112 4 -114 -13 -10 M-4 -114 36 -112 13 -10";
constexpr std::string_view Curtain =
    "M-95 -56 -54 -100 -88 64 M54 -100 95 -56 88 64 M4 -118 -70 -106 -77 16 M-4 -118 70 -106 77 16 M2 -120 "
    "-42 -114 -52 -10 M-2 -120 42 -114 52 -10 M0 -120 -24 -118 -26 -30 M-14 -120 18 -118 8 -26";

// Tufts.
constexpr std::string_view Crown =
    "M-20 -110 C-26 -150 -42 -167 -69 -175 M10 -112 C2 -150 -8 -174 -21 -190 M34 -110 C40 -146 38 -167 32 "
    "-187 M56 -98 C75 -127 85 -140 86 -166 M-52 -96 C-80 -120 -97 -127 -117 -123 M70 -70 C96 -100 115 -109 "
    "134 -108 M-72 -60 C-96 -70 -114 -72 -131 -57 M80 -40 C104 -56 121 -60 136 -48 M-84 -24 C-102 -24 -114 "
    "-10 -120 8 M86 -10 C104 -10 116 -1 121 16";
constexpr std::string_view Wild =
    "M-30 -108 C-40 -149 -61 -162 -87 -159 M0 -112 C-10 -150 -27 -171 -43 -181 M26 -112 C26 -150 19 -171 8 "
    "-186 M48 -104 C60 -136 64 -156 58 -176 M62 -90 C87 -119 100 -127 114 -143 M-58 -88 C-86 -110 -105 "
    "-110 -128 -97 M76 -56 C104 -84 120 -86 137 -82 M-74 -50 C-100 -58 -122 -50 -134 -30 M84 -24 C108 -40 "
    "123 -36 136 -19 M-84 -10 C-106 -6 -115 14 -116 36 M86 10 C105 8 116 22 118 42";
constexpr std::string_view Windy = "M-56 -92 C-72 -124 -66 -150 -44 -172 M-26 -110 C-30 -150 -8 -180 26 "
                                   "-194 M6 -112 C14 -150 44 -178 82 -184 M36 -108 C56 -140 88 -156 124 "
                                   "-152 M58 -92 C84 -116 116 -122 146 -108 M74 -60 C102 -80 128 -78 150 "
                                   "-58 M84 -26 C106 -36 126 -28 140 -6 M-82 -20 C-98 -14 -108 4 -112 30 "
                                   "M86 6 C102 4 114 16 120 40";
constexpr std::string_view Fluffy =
    "M-30 -108 C-46 -145 -68 -152 -92 -141 M-2 -112 C-10 -146 -27 -163 -52 -166 M26 -112 C34 -146 21 -164 "
    "0 -174 M48 -104 C65 -135 66 -152 53 -168 M-62 -84 C-88 -102 -108 -97 -121 -77 M64 -84 C92 -108 104 "
    "-117 97 -139 M78 -50 C104 -70 119 -77 121 -96 M-76 -40 C-102 -44 -118 -30 -122 -5 M84 -20 C108 -32 "
    "121 -24 125 -1 M-84 6 C-104 6 -112 22 -109 46 M86 16 C105 13 114 27 112 49";
constexpr std::string_view Sprout = "M-2 -148 C-2 -168 8 -182 22 -196";

// In the order of ids.
constexpr std::array<Hairdo, CastSize> Hairdos{{
    // akane
    {.behind = Round,
     .hangingBoth = "M88 -20 C122 20 128 80 96 122 M70 20 C92 60 92 100 66 128",
     .fringe = Swept,
     .sidesBoth = "M88 -40 C104 10 104 70 70 112",
     .sideWidth = 30,
     .stray = "M6 -152 C12 -178 34 -188 56 -180"},
    // midori
    {.behind = Nape, .hangingBoth = Tips, .tufts = Wild, .fringe = Jagged},
    // kohaku
    {.behind = Waves,
     .hangingBoth = "M92 40 C130 100 96 180 146 260 M70 100 C96 180 66 240 104 330",
     .fringe = Swept,
     .sidesBoth = "M92 -10 C112 60 78 120 104 196",
     .sideWidth = 26},
    // momoka
    {.behind = Sheet,
     .hangingBoth = "M92 40 C118 140 112 250 150 318 M70 100 C84 200 86 280 116 350",
     .fringe = Straight,
     .sidesBoth = "M88 -10 C96 60 78 120 92 210",
     .sideWidth = 28},
    // shion
    {.behind = Nape,
     .hangingBoth = "M84 0 C112 40 122 80 140 100 M76 40 C92 80 98 110 112 138 M50 70 C62 100 62 130 70 152",
     .hangingWidth = 36,
     .tufts = Fluffy,
     .fringe = SweptBack,
     .sidesBoth = "M88 -20 C100 30 96 70 84 104"},
    // kaede
    {.behind = Nape,
     .hangingBoth = Tips,
     .tail =
         "M60 -120 C120 -170 168 -100 150 -20 C144 10 150 40 164 60 M60 -120 C130 -150 160 -60 132 10 C126 "
         "40 130 60 138 84 M56 -116 C110 -130 130 -60 112 0 C110 20 112 40 116 52",
     .tailWidth = 44,
     .fringe = SweptBack,
     .sidesBoth = "M88 -20 C100 20 92 60 80 92",
     .ribbon = "M66 -128"},
    // sora
    {.behind = Nape,
     .hangingBoth = Tips,
     .tufts = Fluffy,
     .fringe = Jagged,
     .stray = "M0 -150 C-6 -176 8 -190 28 -186"},
    // minato
    {.behind = Nape, .hangingBoth = Tips, .tufts = Windy, .fringe = SweptBack},
    // hikari
    {.behind = Waves,
     .hangingBoth = "M92 40 C140 90 96 170 140 230 M70 100 C100 180 70 250 112 316",
     .hangingWidth = 38,
     .fringe = Curtain,
     .sidesBoth = "M90 -10 C116 50 74 110 108 170",
     .sideWidth = 30},
    // tsukasa
    {.behind = Nape,
     .hangingBoth = Tips,
     .fringe = Curtain,
     .sidesBoth = "M86 -40 C106 0 90 34 100 70",
     .sideWidth = 30,
     .stray = "M8 -150 C24 -172 50 -174 66 -160 M2 -150 C10 -166 28 -174 44 -174"},
    // aoi
    {.behind = Sleek,
     .hangingBoth = "M96 -20 C116 30 114 84 98 130 M70 20 C86 60 82 100 70 126 M36 30 C46 70 42 100 32 124",
     .fringe = SweptBack,
     .sidesBoth = "M92 -50 C112 20 114 90 92 146",
     .sideWidth = 38},
    // sumire
    {.behind = Round,
     .fringe = Straight,
     .sidesBoth = "M90 -40 C112 10 112 70 72 108",
     .sideWidth = 40,
     .flower = "M-78 -84"},
    // haruto
    {.behind = Nape, .hangingBoth = Tips, .tufts = Crown, .tuftWidth = 54, .fringe = Jagged},
    // itsuki
    {.behind = Nape,
     .hangingBoth = Tips,
     .tail = "M88 40 C122 84 92 150 106 200 C110 240 98 270 86 300 M88 44 C108 100 76 150 84 200 C88 230 78 "
             "250 66 270",
     .tailWidth = 40,
     .fringe = Swept,
     .sidesBoth = "M88 -20 C100 30 98 60 84 98"},
    // sakura
    {.behind = Round,
     .hangingBoth = "M84 10 C104 50 116 70 144 74 M76 40 C90 80 104 100 130 108 M50 70 C60 100 74 118 92 124",
     .fringe = Jagged,
     .sidesBoth = "M88 -20 C100 30 96 60 112 84",
     .flower = "M70 -92"},
    // anzu
    {.behind = Nape,
     .hangingBoth = "M84 0 C104 40 108 60 128 62 M70 40 C88 70 94 88 110 94",
     .fringe = Swept,
     .sidesBoth = "M88 -20 C98 20 92 50 104 74",
     .stray = "M-4 -148 C-20 -172 -50 -180 -66 -166"},
    // yukari
    {.behind = Sleek,
     .hangingBoth = "M90 20 C124 60 100 110 128 150 M70 60 C92 100 80 130 96 168",
     .fringe = Curtain,
     .sidesBoth = "M90 -20 C112 30 84 80 104 130",
     .sideWidth = 30},
    // wakaba
    {.behind = Nape,
     .hangingBoth = Tips,
     .tufts = Crown,
     .tuftWidth = 40,
     .fringe = Straight,
     .stray = Sprout},
    // rinne
    {.behind = Sheet,
     .hangingBoth =
         "M92 40 C130 140 140 260 120 400 M70 100 C90 220 96 300 76 420 M40 200 C50 300 50 360 34 410",
     .hangingWidth = 44,
     .fringe = Straight,
     .sidesBoth = "M90 -20 C104 60 96 160 104 260",
     .sideWidth = 30,
     .stray = "M0 -150 C-10 -180 -40 -186 -54 -170"},
    // kanata
    {.behind = Sheet,
     .hangingBoth = "M92 40 C114 140 112 240 118 330",
     .fringe = SweptBack,
     .sidesBoth = "M90 -20 C100 40 96 100 94 150"},
    // fuji
    {.behind = Round,
     .hangingBoth = "M84 0 C128 20 92 62 124 96 M66 50 C104 70 72 104 98 134 M40 70 C60 90 44 112 56 134",
     .hangingWidth = 34,
     .fringe = Curtain,
     .sidesBoth = "M86 -40 C120 0 70 44 106 84",
     .sideWidth = 32,
     .stray = "M4 -150 C0 -176 28 -186 42 -170 M-4 -150 C-14 -170 -34 -170 -40 -160"},
}};

} // namespace

const Hairdo& HairdoOf(std::uint32_t id)
{
    return Hairdos[(id + CastSize - 1) % CastSize];
}

} // namespace cast
