/*
 * Makes the asset for a picture's name, from its drawing or, if it has none, from what the name
 * says. In the second case the first row of Kinds that fits gives a size and a function, which
 * composes an SVG for the Wish. A drawing may show other drawings, one level deep, and Draw sets
 * them in first. Either way the SVG passes through cast::WithPortraits, is painted, and leaves
 * Pack as JPEG or PNG. The source given to Workshop::Make must hold everything that changes the
 * look.
 */
#include "engine/io/Files.h"
#include "engine/svg/Svg.h"
#include "sandbox/assets/Figure.h"
#include "sandbox/assets/Workshop.h"
#include "schema/master/Characters.h"
#include "tools/cast/Look.h"
#include "tools/cast/Portraits.h"

#include <algorithm>
#include <array>
#include <map>
#include <stdexcept>

namespace k7n {

namespace {

/// A picture that nobody has drawn.
struct Wish
{
    const Workshop& workshop;
    std::string name;
    std::uint32_t number; ///< The first in its name.
    int width;
    int height;
};

// Cuts the fraction off instead of rounding: a radius of 240 * 0.14 = 33.6 is written as 33.
std::string Number(double value)
{
    return std::to_string(static_cast<int>(value));
}

std::string Box(const Wish& wish, double radius, const std::string& fill)
{
    return "<rect width=\"" + Number(wish.width) + "\" height=\"" + Number(wish.height) + "\" rx=\"" +
           Number(radius) + "\" fill=\"" + fill + "\"/>";
}

/// A character's colour as the ground, and a shape that clips what stands on it.
std::string Framed(const Wish& wish, std::uint32_t character, double radius, const std::string& content)
{
    // The same box is both ground and clip, so the content ends exactly at the rounded edge. The
    // ids "back" and "edge" are taken; content must not define them again.
    const std::string color = ThemeColor(character);
    return "<defs><linearGradient id=\"back\" x2=\"0.4\" y2=\"1\"><stop offset=\"0\" stop-color=\"" +
           MixColors(color, "#FFFFFF", 0.45) + "\"/><stop offset=\"1\" stop-color=\"" +
           MixColors(color, "#14142B", 0.25) + "\"/></linearGradient><clipPath id=\"edge\">" +
           Box(wish, radius, "#fff") + "</clipPath></defs>" + Box(wish, radius, "url(#back)") +
           "<g clip-path=\"url(#edge)\">" + content + "</g>";
}

std::string Portrait(const Wish& wish, std::uint32_t character, int costume, double radius)
{
    return Framed(wish, character, radius,
                  FigureSvg(character, {.x = wish.width * 0.5,
                                        .y = wish.height * 0.5,
                                        .scale = wish.height / 340.0,
                                        .costume = costume}));
}

std::string Character(const Wish& wish)
{
    // Half the width as radius turns the square into a circle.
    return Portrait(wish, wish.number, 1, wish.width * 0.5);
}

/// On the film of the puzzle's terminals.
std::string Frame(const Wish& wish)
{
    return Framed(wish, wish.number, wish.width * 0.196,
                  FigureSvg(wish.number,
                            {.x = wish.width * 0.5, .y = wish.height * 0.52, .scale = wish.width / 262.0}));
}

struct Outfit
{
    std::uint32_t character;
    int costume; ///< The second hundred of costumes are evening dresses, the third coats.
};
Outfit OutfitOf(const Wish& wish)
{
    // Master data tell who wears the costume; for a number they lack, its last two digits do. The
    // hundreds choose the costume in both cases: without a model, 105 is character 5 in costume 2,
    // and 312 is character 12 in costume 3, the highest there is.
    const MstCostumeModel* model = wish.workshop.Master().MstCostumeModelTable().TryFindByCostumeModelId(
        static_cast<CostumeModelId>(wish.number));
    return {model ? static_cast<std::uint32_t>(model->CharacterId) : wish.number % 100,
            std::min(static_cast<int>(wish.number) / 100, 2) + 1};
}

std::string SmallCostume(const Wish& wish)
{
    const Outfit outfit = OutfitOf(wish);
    return Framed(wish, outfit.character, wish.height * 0.14,
                  SmallFigureSvg(outfit.character, {.x = wish.width * 0.5,
                                                    .y = wish.height * 0.4,
                                                    .scale = wish.height / 450.0,
                                                    .costume = outfit.costume}));
}

/// Full of joy, in a burst of light. The middle 186 x 369 units are seen; "_l" looks to the left.
std::string CutIn(const Wish& wish)
{
    constexpr std::array poses{
        "Face.x 70, Head.angle 7, ArmR.angle -127, ArmL.angle 127, eyes smile, mouth open",
        "Face.x 60, Head.angle -7, ArmR.angle -30, ArmL.angle 132, eyes open, mouth open",
        "Face.x 80, Head.angle 9, ArmR.angle -132, ArmL.angle 24, eyes smile, mouth open",
        "Face.x 60, Head.angle -5, ArmR.angle -112, ArmL.angle 112, eyes open, mouth open"};
    const Outfit outfit = OutfitOf(wish);
    std::string rays;
    // Fifteen rays, each about 9 degrees wide, so that gaps remain between them.
    for (int angle = 0; angle < 360; angle += 24)
        rays += "<path d=\"M0 0L-34 -420L34 -420Z\" transform=\"rotate(" + Number(angle) + ")\"/>";
    // The remainder ties the pose to the character, whatever the costume or side: character 5
    // takes the second of the four.
    const std::string figure = SmallFigureSvg(
        outfit.character,
        {.y = -6, .scale = 0.74, .costume = outfit.costume, .pose = poses[outfit.character % poses.size()]});
    // Mirrors figure and rays about the middle of the picture, as the move to x 400 stands outside
    // the scaling.
    const std::string side = wish.name.ends_with("_l") ? "-1" : "1";
    return Framed(wish, outfit.character, 0,
                  "<g transform=\"translate(400 196) scale(" + side +
                      " 1)\"><g fill=\"#fff\" opacity=\".3\">" + rays +
                      "</g><circle r=\"120\" fill=\"#fff\" opacity=\".3\"/>" + figure + "</g>");
}

std::string Costume(const Wish& wish)
{
    const Outfit outfit = OutfitOf(wish);
    return Framed(wish, outfit.character, wish.width * 0.14,
                  ClothesSvg(outfit.character, outfit.costume, wish.width));
}

/// Tells the makers what is missing, and leaves no hole on the screen.
std::string Stand(const Wish& wish)
{
    // A long name shrinks to fit the width: "jacket_12" at 480 x 480 gets the smaller of 144 and
    // 768 / 9, about 85.
    const double size = std::min(wish.height * 0.3, wish.width * 1.6 / static_cast<double>(wish.name.size()));
    // Picks one of 21 characters for the colour. As 8 and 21 share no factor, neighbouring numbers
    // get different ones: 5 gives 20, 6 gives 7.
    return Framed(
        wish, wish.number * 8 % 21 + 1, std::min(wish.width, wish.height) * 0.12,
        "<text x=\"" + Number(wish.width * 0.5) + "\" y=\"" + Number(wish.height * 0.5 + size * 0.35) +
            "\" font-size=\"" + Number(size) +
            "\" fill=\"#FFFFFF\" text-anchor=\"middle\" font-family=\"Inter\" font-weight=\"800\">" +
            wish.name + "</text>");
}

/// Who stands among the models of a story as a picture looks as they do: "portrait_1_kohaku" smiles,
/// "portrait_2_kohaku" laughs and waves.
std::string StoryPortrait(const Wish& wish)
{
    // Takes what follows the last underscore; an id of 0 means that no character was found.
    const std::uint32_t character = cast::FindId(wish.name.substr(wish.name.rfind('_') + 1));
    if (character == 0)
        return Stand(wish);
    return "<image href=\"cast:" + Number(character) + (wish.number > 1 ? "-cheer" : "-calm") +
           R"(" x="22" y="-45" width="717" height="1132"/>)";
}

struct Kind
{
    std::string_view part; ///< Of the name; the first row that fits counts.
    int width;
    int height;
    std::string (*draw)(const Wish&) = Stand;
};
// A part may stand anywhere in a name, so a longer one must come before those it contains:
// "cos_mini_cutin_" before "cos_mini_" before "cos_", and "card_icon_" before "icon". The empty
// part fits every name and must stay last; MakePicture uses the row it finds without a check.
constexpr Kind Kinds[] = {
    {"chara_highscore_icon_", 224, 236, Frame},
    {"chara_", 240, 240, Character},
    {"cos_mini_cutin_", 800, 450, CutIn},
    {"cos_mini_", 240, 240, SmallCostume},
    {"cos_", 240, 240, Costume},
    {"portrait_", 760, 900, StoryPortrait},
    {"card_illust_", 2100, 1200},
    {"card_icon_", 320, 320},
    {"icon", 160, 160},
    {"jacket_", 480, 480},
    {"honor_", 460, 84},
    {"bg", 2100, 1200},
    {"_logo", 640, 240},
    {"", 960, 360},
};

bool IsOpaque(const engine::Bitmap& bitmap)
{
    for (std::size_t alpha = 3; alpha < bitmap.pixels.size(); alpha += 4) {
        if (bitmap.pixels[alpha] != 255)
            return false;
    }
    return true;
}

/// Large pictures without holes are much smaller as JPEG, and quicker to read.
engine::Bytes Pack(const std::string& name, const engine::Bitmap& bitmap)
{
    // JPEG has no transparency, so one clear pixel, as in a rounded corner, calls for PNG. Asking
    // for the size first spares small pictures the walk over their pixels.
    constexpr int smallestSide = 200;
    const bool isPhoto = std::min(bitmap.width, bitmap.height) >= smallestSide && IsOpaque(bitmap);
    return PackAsset(name + (isPhoto ? ".jpg" : ".png"), isPhoto ? bitmap.EncodeJpeg() : bitmap.EncodePng());
}

/// Those that are shown small are drawn for fine screens.
bool IsFine(const std::string& svg, const Drawings::Picture& picture)
{
    // A width of 0 means the whole drawing at its own size; 160 x 160 units then become 320 x 320
    // pixels.
    constexpr float largestSide = 320;
    const engine::Vec2 size = engine::SvgSize(svg);
    return picture.width == 0 && std::max(size.x, size.y) <= largestSide;
}

/// A drawing, or the part of it that a picture shows.
engine::Bitmap Paint(const std::string& drawing, const Drawings::Picture& picture)
{
    const std::string svg = cast::WithPortraits(drawing);
    return picture.width > 0 ? engine::DrawSvgPart(svg, picture.part, picture.width)
                             : engine::DrawSvg(svg, IsFine(svg, picture) ? 2 : 1);
}

/// All that decides how a picture looks.
std::string SourceOf(const std::string& drawing, const Drawings::Picture& picture)
{
    // The part and the width are not in the drawing's text; without them a changed cut-out would
    // leave the source as it was.
    const engine::Rect& part = picture.part;
    std::string source;
    for (const float number : {part.x, part.y, part.width, part.height, static_cast<float>(picture.width)})
        source += " " + Number(number);
    return source + drawing;
}

/// What a drawing shows of others, by the names of its images: "picture:card_icon_5".
struct Loan
{
    Drawings::Picture picture;
    std::string drawing;
};
using Loans = std::map<std::string, Loan, std::less<>>;
constexpr std::string_view LoanStart = "\"picture:";

// The result points into `drawing` and is of no use once that text changes.
std::string_view NameOfLoan(std::string_view drawing, std::size_t start)
{
    const std::size_t name = start + LoanStart.size();
    return drawing.substr(name, drawing.find('"', name) - name);
}

Loans LoansOf(const Workshop& workshop, std::string_view drawing)
{
    Loans loans;
    for (std::size_t at = 0; (at = drawing.find(LoanStart, at)) != drawing.npos; ++at) {
        const std::string name(NameOfLoan(drawing, at));
        const auto picture = workshop.Drawn().Find(name);
        if (!picture)
            throw std::runtime_error("a drawing shows another one, which is missing: " + name);
        const auto& loan =
            loans.try_emplace(name, *picture, engine::ReadTextFile(picture->drawing)).first->second;
        // This also rules out circles: a drawing that shows itself contains the mark too.
        if (loan.drawing.find(LoanStart) != std::string::npos)
            throw std::runtime_error("a drawing shows another one that shows others itself: " + name);
    }
    return loans;
}

std::string WithLoans(std::string drawing, const Loans& loans)
{
    // Painted up front, so that a picture shown several times is rendered only once.
    std::map<std::string, std::string, std::less<>> painted;
    for (const auto& [name, loan] : loans)
        painted[name] =
            "data:image/png;base64," + engine::ToBase64(Paint(loan.drawing, loan.picture).EncodePng());
    for (std::size_t at = 0; (at = drawing.find(LoanStart, at)) != drawing.npos;) {
        const std::string_view name = NameOfLoan(drawing, at);
        // The loans must come from LoansOf for this same drawing; then each name met here has been
        // painted.
        const std::string& picture = painted.find(name)->second;
        // The + 1 and - 1 keep the opening quote: for "picture:card_icon_5" the 19 characters
        // inside the quotes give way. `name` must not be used after this.
        drawing.replace(at + 1, LoanStart.size() - 1 + name.size(), picture);
        at += picture.size();
    }
    return drawing;
}

MadeFiles Draw(const Workshop& workshop, const std::string& name, const Drawings::Picture& picture)
{
    const std::string drawing = engine::ReadTextFile(picture.drawing);
    const Loans loans = LoansOf(workshop, drawing);
    std::string source = name + SourceOf(drawing, picture);
    // A change to a borrowed drawing must give a new source here too, though this drawing's own
    // text stays the same.
    for (const auto& [borrowed, loan] : loans)
        source += SourceOf(loan.drawing, loan.picture);
    const bool hasCast = source.find("\"small:") != std::string::npos;
    return {{"", workshop.Make(hasCast ? Craft::Cast : Craft::Pictures, source, [&] {
                 // Paint asks IsFine again for itself; both answers must agree, or the ending
                 // would promise the wrong number of pixels.
                 const std::string whole = WithLoans(drawing, loans);
                 // A name's ending tells how many pixels a unit has.
                 return Pack(name + (IsFine(whole, picture) ? "@2x" : ""), Paint(whole, picture));
             })}};
}

} // namespace

MadeFiles MakePicture(const Workshop& workshop, const std::string& name)
{
    if (const auto drawn = workshop.Drawn().Find(name))
        return Draw(workshop, name, *drawn);
    const Kind& kind = *std::ranges::find_if(
        Kinds, [&](const Kind& row) { return name.find(row.part) != std::string::npos; });
    const std::string svg = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + Number(kind.width) +
                            "\" height=\"" + Number(kind.height) + "\">" +
                            kind.draw({workshop, name, NumberIn(name), kind.width, kind.height}) + "</svg>";
    // Painted at scale 1 and named without "@2x", even at sizes where a drawing would be doubled,
    // such as an icon of 160.
    return {{"", workshop.Make(Craft::Cast, name + svg,
                               [&] { return Pack(name, engine::DrawSvg(cast::WithPortraits(svg), 1)); })}};
}

} // namespace k7n
