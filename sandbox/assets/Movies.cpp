/*
 * Turns a film's name into a movie file, and lists names that can be asked for. MakeMovie tries
 * one kind of film after another until one fits, and each kind writes a short movie text around
 * its drawings. That text has two forms: with the drawings' contents in place of their paths it is
 * the source given to Workshop::Make, and with real paths it goes to movies::BuildMovie. Stages,
 * boards and the pictures of cards and places reach BuildMovie through a DraftFile, which exists
 * only while the movie is built.
 */
#include "engine/io/Files.h"
#include "sandbox/assets/Figure.h"
#include "sandbox/assets/LiveClips.h"
#include "sandbox/assets/Workshop.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "tools/movies/MovieText.h"

#include <algorithm>
#include <array>

namespace k7n {

namespace {

/// Lies on the disk for as long as it is needed.
class DraftFile
{
public:
    // The process id keeps two running programs from writing the same draft. Within one process
    // only the name tells drafts apart, so two that live at once need different names.
    DraftFile(const std::string& name, std::string_view text)
        : path(std::filesystem::temp_directory_path() / ("k7n-" + std::to_string(getpid()) + "-" + name))
    {
        engine::WriteFile(path, text);
    }
    // A copy would own the same file, and whichever of the two died first would take it away from
    // the other.
    DraftFile(const DraftFile&) = delete;
    DraftFile& operator=(const DraftFile&) = delete;
    ~DraftFile()
    {
        // With an error code, remove reports a failure instead of throwing; an exception that left
        // the destructor would end the program.
        std::error_code ignored;
        std::filesystem::remove(path, ignored);
    }
    const std::filesystem::path path;
};

/// What a text makes of pictures in files. The film is kept by what they show, not by where they lie.
template <class F, class... Paths>
MadeFiles Film(const Workshop& workshop, const F& write, const Paths&... pictures)
{
    // The text is written first with the pictures' contents and, when the film is built, again
    // with their paths. So `write` must depend only on its arguments and captures, and take the
    // pictures in the order given here.
    return {{".usm", workshop.Make(Craft::Movies, write(engine::ReadTextFile(pictures)...),
                                   [&] { return movies::BuildMovie(write(pictures.string()...)); })}};
}

/// A dark hall, in which a spark gathers until the film's own picture bursts out of it. The films that open a
/// draw wait for the curtain.
MadeFiles MakeFilm(const Workshop& workshop, const std::filesystem::path& hall,
                   const std::filesystem::path& light, bool isOpening)
{
    const auto write = [isOpening](const std::string& back, const std::string& front) {
        // One number times three things: the fade of the spark, the moment the front picture
        // appears and the start of the second lights. They must stay equal for the burst to look
        // like one event.
        const std::string burst = isOpening ? "0.28" : "0.12";
        // Ends inside the open `shown` attribute, which the 2 that follows closes.
        const std::string spark = " at=\"0.5 0.385\" fade=\"" + burst + "\" shown=\"0 ";
        return "<movie size=\"1400 800\" seconds=\"3.4\" fps=\"30\" quality=\"23\"><picture file=\"" + back +
               "\" zoom=\"1.2\"/><lights count=\"40\" colors=\"#FFFFFF #FFE9A8\" size=\"1 8\" rounds=\"2\" "
               "strength=\"0.7\" seed=\"5\"/>"
               "<glow color=\"#FFFFFF\" radius=\"0.3\" strength=\"1\" turns=\"0\" phase=\"0.25\"" +
               spark + "2\"/><picture file=\"" + front +
               "\" zoom=\"1.3\" lands=\"2.6\" fade=\"0.03\" shown=\"" + burst +
               " 2\"/><lights count=\"60\" colors=\"#FFFFFF #FF8BF4 #FFE38A\" size=\"4 26\" rounds=\"2\" "
               "strength=\"0.7\" seed=\"9\" fade=\"0.08\" shown=\"" +
               burst + " 2\"/></movie>";
    };
    return Film(workshop, write, hall, light);
}

/// The letters of a play's result, and the colours in which light bursts behind them.
constexpr std::pair<std::string_view, std::string_view> RankColors[] = {
    {"E", "#A87EFF"}, {"D", "#7E9CFF"}, {"C", "#51D1F6"},  {"B", "#6FDF6F"},
    {"A", "#FF7EAF"}, {"S", "#FFB64A"}, {"SS", "#FF7BF0"},
};

/// Filmed on black, so that it can be added to what lies below.
MadeFiles MakeRankFilm(const Workshop& workshop, const std::filesystem::path& rays, std::string_view color)
{
    const auto write = [color](const std::string& picture) {
        const std::string glow = "<glow color=\"" + std::string(color) + "\" phase=\"-0.25\" at=\"0.5 0.5\" ";
        return "<movie size=\"640 640\" seconds=\"1.2\" fps=\"30\" quality=\"24\">" + glow +
               "radius=\"0.5\" strength=\"0.95\"/><picture file=\"" + picture +
               "\" zoom=\"1.5\" shown=\"0.04 0.8\" fade=\"0.34\"/></movie>";
    };
    return Film(workshop, write, rays);
}

/// Fine enough for faces that fill the screen.
constexpr std::string_view FullScreen = R"(<movie size="1890 1080" fps="20" quality="18")";

/// One of the cast on a stage in his own colours. The face lies where no list of songs covers it.
MadeFiles MakeStageFilm(const Workshop& workshop, const std::filesystem::path& stage, std::uint32_t character)
{
    const std::string theme = ThemeColor(character);
    std::string svg = engine::ReadTextFile(stage);
    const auto replace = [&svg](std::string_view piece, const std::string& value) {
        // Searching on behind the inserted value keeps a value that contains its own mark from
        // being replaced forever.
        for (std::size_t at = svg.find(piece); at != svg.npos; at = svg.find(piece, at + value.size()))
            svg.replace(at, piece.size(), value);
    };
    replace("#THEME", MixColors(theme, "#3A1430", 0.25));
    replace("#LIGHT", MixColors(theme, "#FFE9C8", 0.6));
    replace("#DARK", MixColors(theme, "#1A0F2E", 0.72));
    // Comes last, so that the colour marks are not looked for in the figure's own text. The first
    // sway below repeats the point 464 440 and the second the 464; if the figure moves, they must
    // move with it.
    replace("<g id=\"figure\"/>", FigureSvg(character, {.x = 464, .y = 440, .scale = 1.17, .costume = 2}));
    const std::string start = std::string(FullScreen) + R"( seconds="5"><picture file=")";
    const std::string rest =
        R"(" zoom="1.02"><sway at="464 440" size="420 480" by="9 6"/><sway at="464 860" size="640 560" by="0 7" phase="0.2"/></picture>)"
        R"(<lights count="26" colors="#FFFFFF #FFE9C8" size="2 12" strength="0.45" seed="12"/></movie>)";
    // The source holds the drawing itself, because the draft's path contains the process id and
    // would differ from run to run. The draft must live until BuildMovie has returned.
    engine::Bytes movie = workshop.Make(Craft::Cast, start + svg + rest, [&] {
        const DraftFile file("stage.svg", svg);
        return movies::BuildMovie(start + file.path.string() + rest);
    });
    return {{".usm", std::move(movie)}};
}

/// Some of the cast behind a counter at dawn, where presents are handed out. Each is glad at another moment.
MadeFiles MakeCounterFilm(const Workshop& workshop, const std::filesystem::path& counter)
{
    const auto write = [](const std::string& picture) {
        std::string people;
        constexpr std::array places{172, 396, 604, 1000, 1200, 1424};
        // Neighbours lean to opposite sides. The phase goes up by 37 hundredths and wraps at 100,
        // which gives 0, 0.37, 0.74, 0.11, 0.48 and 0.85, so no two move in step.
        for (std::size_t i = 0; i < places.size(); ++i)
            people += "<sway at=\"" + std::to_string(places[i]) + " 310\" size=\"180 170\" by=\"" +
                      (i % 2 ? "5" : "-5") + " 9\" phase=\"" + std::to_string(i * 37 % 100) + "e-2\"/>";
        return "<movie size=\"1600 900\" seconds=\"4\" fps=\"24\" quality=\"22\"><picture file=\"" + picture +
               "\">" + people +
               "</picture><lights count=\"22\" colors=\"#FFFFFF #FFE9A8\" size=\"2 9\" strength=\"0.5\" "
               "seed=\"3\"/></movie>";
    };
    return Film(workshop, write, counter);
}

/// A banner that glitters.
MadeFiles MakeBannerFilm(const Workshop& workshop, const std::filesystem::path& banner)
{
    const auto write = [](const std::string& picture) {
        return "<movie size=\"900 360\" seconds=\"5\" fps=\"24\" quality=\"24\"><picture file=\"" + picture +
               "\" zoom=\"1.04\"/><lights count=\"26\" colors=\"#FFFFFF #FFE9A8 #FF8BF4\" size=\"2 9\" "
               "strength=\"0.6\" seed=\"7\"/></movie>";
    };
    return Film(workshop, write, banner);
}

/// A picture that others can `use` by its name. Its colours' names must differ from theirs.
std::string Symbol(const Workshop& workshop, const std::string& name)
{
    const auto picture = workshop.Drawn().Find(name);
    // An empty result is no error: a `use` of the name then shows nothing, and the film is still
    // made.
    if (!picture)
        return {};
    const std::string svg = engine::ReadTextFile(picture->drawing);
    // The 9 is the length of the text searched for, so the next search finds the closing quote. A
    // missing viewBox is noticed only below, before anything is cut out.
    const std::size_t box = svg.find("viewBox=\"");
    const std::size_t boxEnd = svg.find('"', box + 9);
    const std::size_t begin = svg.find('>', svg.find("<svg")) + 1;
    const std::size_t end = svg.rfind("</svg>");
    if (box == svg.npos || end == svg.npos)
        return {};
    std::string shapes = svg.substr(begin, end - begin);
    // All symbols land in one document, where equal ids would let one piece take another's
    // gradient. So ids and the references to them get the same prefix: in piece_icon_3, id="a"
    // becomes id="piece_icon_3-a" and url(#a) becomes url(#piece_icon_3-a).
    for (const std::string_view before : {"id=\"", "url(#", "href=\"#"}) {
        for (std::size_t at = shapes.find(before); at != shapes.npos; at = shapes.find(before, at + 1))
            shapes.insert(at + before.size(), name + "-");
    }
    return "<symbol id=\"" + name + "\" " + svg.substr(box, boxEnd + 1 - box) + ">" + shapes + "</symbol>";
}

/// What a leader's skill makes of the pieces it meets; 0: it takes them away, -1: it is for the whole board.
int PieceAfterSkill(std::uint32_t effect, int number)
{
    constexpr int Clap = 7;
    constexpr int Bomb = 13;
    constexpr int Upright = 14;
    constexpr int Level = 15;
    // A result above 0 needs its symbol in the list in MakeSkillFilm, or its cell stays bare. An
    // effect without a case counts as one for the whole board.
    switch (effect) {
    case 3:
    case 4:
    case 10:
    case 11:
    case 18:
    case 19:
        return 5;
    case 6:
    case 15:
    case 16:
    case 17:
    case 20:
    case 23:
        return 0;
    case 7:
        return Clap;
    case 24:
        return Bomb;
    case 25:
        return Level;
    case 26:
        return Upright;
    case 27:
        return number % 2 == 0 ? Upright : Level;
    default:
        return -1;
    }
}

/// A board before and after the skill, whose sign lights up over it.
MadeFiles MakeSkillFilm(const Workshop& workshop, std::uint32_t effect)
{
    constexpr int Columns = 9;
    constexpr int Rows = 5;
    constexpr int Kinds = 6;
    const std::string sign = "skill_icon_" + std::to_string(effect) + "_1";
    std::string symbols = Symbol(workshop, sign);
    // Chance gives the pieces 1 to 6; 7, 13, 14 and 15 appear only through a skill.
    for (const int piece : {1, 2, 3, 4, 5, 6, 7, 13, 14, 15})
        symbols += Symbol(workshop, "piece_icon_" + std::to_string(piece));
    const auto use = [](const std::string& name, int x, int y, int size) {
        const std::string edge = std::to_string(size);
        return "<use href=\"#" + name + "\" x=\"" + std::to_string(x) + "\" y=\"" + std::to_string(y) +
               "\" width=\"" + edge + "\" height=\"" + edge + "\"/>";
    };
    // Both boards start from the same luck and take the same steps, so they differ only where the
    // skill acts.
    const auto board = [&](bool isAfter) {
        std::string svg =
            R"(<svg xmlns="http://www.w3.org/2000/svg" width="800" height="450" viewBox="0 0 800 450"><defs>)" +
            symbols + R"(</defs><rect width="800" height="450" fill="#14122E"/>)";
        // The effect alone decides the board, so the film's source is the same in every run.
        // Unsigned numbers wrap around on overflow, which the steps below rely on.
        std::uint32_t luck = effect * 7919 + 17;
        for (int i = 0; i < Columns * Rows; ++i) {
            luck = luck * 1664525 + 1013904223;
            // Takes the upper 16 bits, as the lower ones of such a generator repeat after short
            // periods. The result lies between 1 and 6: 65535 gives 3 + 1 = 4.
            int piece = static_cast<int>(luck >> 16) % Kinds + 1;
            // The skill meets every fourth cell, and the effect sets the first: effect 6 meets
            // cells 2, 6, 10 and so on up to 42.
            const bool isMet = i % 4 == static_cast<int>(effect) % 4;
            // Nine columns of 80 leave 40 free on each side of the 800, and five rows leave 25
            // above and below. Cell 10 is in column 1 and row 1, at 120, 105.
            const int x = 40 + i % Columns * 80;
            const int y = 25 + i / Columns * 80;
            // A negative answer keeps the piece; 0 leaves the cell empty, since only numbers above
            // 0 are drawn.
            if (isAfter && isMet)
                piece = PieceAfterSkill(effect, i) < 0 ? piece : PieceAfterSkill(effect, i);
            svg += R"(<rect x=")" + std::to_string(x + 2) + R"(" y=")" + std::to_string(y + 2) +
                   R"(" width="76" height="76" rx="14" fill="#241F52"/>)";
            if (piece > 0)
                svg += use("piece_icon_" + std::to_string(piece), x + 6, y + 6, 68);
        }
        // Only a skill for the whole board shows its sign; the others show their work in the
        // cells. Any cell number would do for the question, as no effect gives -1 for some cells
        // only. The sign stands in the middle: 300 + 200 + 300 across, 125 + 200 + 125 down.
        if (isAfter && PieceAfterSkill(effect, 0) < 0)
            svg +=
                R"(<rect width="800" height="450" fill="#0B0A20" opacity=".5"/>)" + use(sign, 300, 125, 200);
        return svg + "</svg>";
    };
    const std::string before = board(false);
    const std::string after = board(true);
    const auto write = [](const std::string& first, const std::string& second) {
        return R"(<movie size="800 450" seconds="4" fps="30" quality="24"><picture file=")" + first +
               R"("/><picture file=")" + second +
               R"(" shown="0.35 0.9" fade="0.05"/><lights count="30" colors="#FFFFFF #FFE38A #33FFCC" size="2 12" strength="0.5"/></movie>)";
    };
    engine::Bytes movie = workshop.Make(Craft::Movies, write(before, after), [&] {
        const DraftFile first(sign + "-before.svg", before);
        const DraftFile second(sign + "-after.svg", after);
        return movies::BuildMovie(write(first.path.string(), second.path.string()));
    });
    return {{".usm", std::move(movie)}};
}

/// Where a movie without a picture of its own plays: always at night.
std::string PlaceOf(const std::string& name)
{
    // "bg_room_movie" plays in "bg_room_n"; whatever follows the last "_movie" is dropped too.
    const std::size_t end = name.rfind("_movie");
    return end == std::string::npos ? "bg_street_n" : name.substr(0, end) + "_n";
}

} // namespace

/// A card's picture comes alive; a name with a picture of its own is a film in the cinema; any other gives a
/// place with lights.
MadeFiles MakeMovie(const Workshop& workshop, const std::string& name)
{
    const auto rank =
        std::ranges::find(RankColors, name, &std::pair<std::string_view, std::string_view>::first);
    if (const auto rays = workshop.Drawn().Find("film_rank"); rays && rank != std::end(RankColors))
        return MakeRankFilm(workshop, rays->drawing, rank->second);
    if (const auto stage = workshop.Drawn().Find("film_stage"); stage && name.starts_with("puzzle_stage_m_"))
        return MakeStageFilm(workshop, stage->drawing, NumberIn(name));
    // This test and the next must come before the one for the hall, which takes any name with a
    // drawing and would make a banner burst out of the dark.
    if (const auto banner = workshop.Drawn().Find(name); banner && name.starts_with("exchangebanner_"))
        return MakeBannerFilm(workshop, banner->drawing);
    if (const auto counter = workshop.Drawn().Find(name); counter && name.ends_with("loginbonus"))
        return MakeCounterFilm(workshop, counter->drawing);
    if (name.starts_with("skill_movie_"))
        return MakeSkillFilm(workshop, NumberIn(name));
    const auto hall = workshop.Drawn().Find("film_hall");
    if (const auto light = workshop.Drawn().Find(name); hall && light)
        return MakeFilm(workshop, hall->drawing, light->drawing, !name.starts_with("mov_gacha_group_"));
    // Both films of a card share its illustration: "liveclip_1001" and "card_gacha_cutin_1001"
    // look for "card_illust_1001".
    const bool isOfCard = name.starts_with("liveclip_") || name.starts_with("card_gacha_cutin_");
    const std::string number = std::to_string(NumberIn(name));
    const auto picture = workshop.Drawn().Find(isOfCard ? "card_illust_" + number : PlaceOf(name));
    if (!picture)
        return {};
    const std::string svg = engine::ReadTextFile(picture->drawing);
    // The rarest cards must be as sharp as the others, whose pictures stand still.
    const std::string start =
        isOfCard ? std::string(FullScreen) + R"( seconds="4"><picture file=")"
                 : R"(<movie size="1050 600" seconds="4" fps="30" quality="22"><picture file=")";
    LiveClip clip;
    if (isOfCard)
        clip = LiveClipOf(NumberIn(name));
    else
        clip.layers = R"(<lights count="24" colors="#FFFFFF #FF8BF4 #33FFCC" size="2 14" strength="0.5"/>)";
    // What introduces a card comes to an end; the others go on for as long as somebody looks.
    const std::string_view loop = name.starts_with("card_gacha_cutin_")
                                      ? ""
                                      : R"(<cue at="1" name="loopstart"/><cue at="3" name="loopend"/>)";
    const std::string rest =
        "\" zoom=\"1.03\">" + clip.parts + "</picture>" + clip.layers + std::string(loop) + "</movie>";
    engine::Bytes movie = workshop.Make(Craft::Movies, start + svg + rest, [&] {
        const DraftFile file(name + ".svg", svg);
        return movies::BuildMovie(start + file.path.string() + rest);
    });
    return {{".usm", std::move(movie)}};
}

// MakeMovie takes more names than are listed here, such as those of skills and places.
std::vector<std::string> MovieNames(const Workshop& workshop)
{
    std::vector<std::string> names;
    for (const auto& [letters, color] : RankColors)
        names.emplace_back(letters);
    for (const std::string& name : workshop.Drawn().Names()) {
        // The name comes from the same drawings, so the result of Find is used unchecked. Those
        // that start with "film_" are settings for other films, such as the hall and the stage,
        // and not films themselves.
        const bool isFilm = workshop.Drawn().Find(name)->drawing.parent_path().filename() == "films";
        if (name.starts_with("exchangebanner_") || (isFilm && !name.starts_with("film_")))
            names.push_back(name);
    }
    for (const MstCharacter& character : workshop.Master().MstCharacterTable().All())
        names.push_back("puzzle_stage_m_" +
                        std::to_string(static_cast<std::uint32_t>(character.CharacterId)));
    for (const MstCharacterCard& card : workshop.Master().MstCharacterCardTable().All()) {
        if (card.CardRarityCode != CardRarityCode::SSR)
            continue;
        const std::string number = std::to_string(static_cast<std::uint32_t>(card.CharacterCardId));
        names.push_back("card_gacha_cutin_" + number);
        names.push_back("liveclip_" + number);
    }
    return names;
}

} // namespace k7n
