#include "engine/io/Files.h"
#include "engine/svg/Svg.h"
#include "sandbox/assets/Drawing.h"
#include "sandbox/assets/Figure.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Gacha.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"
#include "tools/cast/Portraits.h"

#include <algorithm>

namespace k7n {

namespace {

std::string Number(double value)
{
    return std::to_string(static_cast<int>(value));
}

/// The part of the theme colour that lies behind people.
std::string Backdrop(const Drawing& d, const std::string& color, double radius)
{
    return "<defs><linearGradient id=\"back\" x2=\"0.4\" y2=\"1\"><stop offset=\"0\" stop-color=\"" +
           MixColors(color, "#14142B", 0.35) + "\"/><stop offset=\"1\" stop-color=\"" +
           MixColors(color, "#14142B", 0.78) + "\"/></linearGradient><clipPath id=\"edge\">" +
           Box(0, 0, d.width, d.height, radius, "#fff") + "</clipPath></defs>" +
           Box(0, 0, d.width, d.height, radius, "url(#back)");
}

std::string Clipped(const std::string& svg)
{
    return "<g clip-path=\"url(#edge)\">" + svg + "</g>";
}

struct CardLook
{
    std::uint32_t character;
    std::string color;
    int costume = 1;
    CardRarityCode rarity = CardRarityCode::R;
};
CardLook LookOf(const Drawing& d)
{
    const MstCharacterCard* card = d.workshop.Master().MstCharacterCardTable().TryFindByCharacterCardId(
        static_cast<CharacterCardId>(d.number));
    const std::uint32_t character =
        card ? static_cast<std::uint32_t>(card->CharacterId) : (d.number + 20) % 21 + 1;
    const std::string color = ThemeColor(character);
    // Another card, other clothes.
    return {character, color, static_cast<int>(d.number % 3 + 1),
            card ? card->CardRarityCode : CardRarityCode::R};
}

std::string_view RarityColor(CardRarityCode rarity)
{
    return rarity == CardRarityCode::SSR ? "#FFD76A" : rarity == CardRarityCode::SR ? "#D5D5FF" : "#B98B6B";
}

/// Small, in a corner: the makers see which card it is.
std::string Id(const Drawing& d)
{
    const double size = std::max(12.0, d.height * 0.034);
    return "<g opacity=\"0.75\">" +
           Caption("#" + std::to_string(d.number), d.width - size * 2.2, d.height - size, size) + "</g>";
}

std::string CardScene(const Drawing& d)
{
    const CardLook look = LookOf(d);
    const double scale = d.height / 470.0;
    std::string svg = CitySvg(d.width, d.height, look.color, d.number);
    svg += "<circle cx=\"" + Number(d.width * 0.5) + "\" cy=\"" + Number(d.height * 0.44) + "\" r=\"" +
           Number(d.height * 0.4) + "\" fill=\"" + MixColors(look.color, "#FFFFFF", 0.35) +
           "\" opacity=\"0.35\"/>";
    svg += FigureSvg(look.character,
                     {.x = d.width * 0.5, .y = d.height * 0.42, .scale = scale, .costume = look.costume});
    return svg + Id(d);
}

std::string CardPortrait(const Drawing& d)
{
    const CardLook look = LookOf(d);
    const double radius = d.width * 0.12;
    const double line = std::max(4.0, d.width * 0.035);
    return Backdrop(d, look.color, radius) +
           Clipped(FigureSvg(look.character, {.x = d.width * 0.5,
                                              .y = d.height * 0.55,
                                              .scale = d.width / 370.0,
                                              .costume = look.costume})) +
           Box(line / 2, line / 2, d.width - line, d.height - line, radius - line / 2, "none",
               "stroke=\"" + std::string(RarityColor(look.rarity)) + "\" stroke-width=\"" + Number(line) +
                   "\"") +
           Id(d);
}

std::string Portrait(const Drawing& d, std::uint32_t character, int costume, double radius)
{
    return Backdrop(d, ThemeColor(character), radius) +
           Clipped(FigureSvg(
               character,
               {.x = d.width * 0.5, .y = d.height * 0.5, .scale = d.width / 340.0, .costume = costume}));
}
std::string CharacterPortrait(const Drawing& d)
{
    return Portrait(d, d.number, 1, d.width * 0.5);
}
/// The second hundred of costumes are evening dresses, the third coats.
std::string CostumePortrait(const Drawing& d)
{
    const MstCostumeModel* model = d.workshop.Master().MstCostumeModelTable().TryFindByCostumeModelId(
        static_cast<CostumeModelId>(d.number));
    const std::uint32_t character = model ? static_cast<std::uint32_t>(model->CharacterId) : d.number % 100;
    const int costume = std::min(static_cast<int>(d.number) / 100, 2) + 1;
    return Portrait(d, character, costume, d.width * 0.14);
}

/// Somebody for what has none of its own.
std::uint32_t AnyCharacter(std::uint32_t number)
{
    return number * 8 % 21 + 1;
}

std::string Plate(const Drawing& d)
{
    const MstHonor* honor =
        d.workshop.Master().MstHonorTable().TryFindByHonorId(static_cast<HonorId>(d.number));
    const std::string text = honor ? honor->HonorName : d.name;
    return Backdrop(d, ThemeColor(AnyCharacter(d.number)), d.height * 0.5) +
           Box(3, 3, d.width - 6, d.height - 6, d.height * 0.46, "none",
               "stroke=\"#FFD76A\" stroke-width=\"4\"") +
           Caption(text, d.width / 2.0, d.height * 0.66, FittingSize(text, d.width * 0.84, d.height * 0.44));
}

/// "m", "e" and "n" at a background's end are day, evening and night.
std::string Background(const Drawing& d)
{
    const std::string_view light = d.name.ends_with("_m")   ? "#8BCCD6"
                                   : d.name.ends_with("_e") ? "#FE8A23"
                                                            : "#5E76BC";
    return CitySvg(d.width, d.height, light, d.number);
}

/// Five of the cast over the city, the middle one in front. Each picture has others.
std::string TitleArt(const Drawing& d)
{
    std::uint32_t seed = d.number;
    for (const char c : d.name)
        seed = seed * 31 + static_cast<unsigned char>(c);
    struct Place
    {
        double x;
        double top;
        double height;
        std::string_view haze; ///< Before the next row.
    };
    constexpr Place rows[] = {{0.18, 0.2, 0.8, ""},
                              {0.82, 0.2, 0.8, "0.34"},
                              {0.335, 0.12, 0.92, ""},
                              {0.665, 0.12, 0.92, "0.14"},
                              {0.5, 0.03, 1.1, ""}};
    std::string svg = CitySvg(d.width, d.height, ThemeColor((seed + 4 * 8) % 21 + 1), seed);
    for (std::uint32_t i = 0; i < std::size(rows); ++i) {
        const Place& place = rows[i];
        const double height = place.height * d.height;
        const double width = height * 380 / 600;
        svg += "<image href=\"cast:" + std::to_string((seed + i * 8) % 21 + 1) + "\" x=\"" +
               Number(place.x * d.width - width / 2) + "\" y=\"" + Number(place.top * d.height) +
               "\" width=\"" + Number(width) + "\" height=\"" + Number(height) + "\"/>";
        if (!place.haze.empty())
            svg += Box(0, 0, d.width, d.height, 0, "#3A2A86", "opacity=\"" + std::string(place.haze) + "\"");
    }
    return svg;
}

std::string Jacket(const Drawing& d)
{
    const std::uint32_t character = d.number > 100 ? d.number - 100 : d.number * 5 % 21 + 1;
    return CitySvg(d.width, d.height, ThemeColor(character), d.number) +
           FigureSvg(character, {.x = d.width * 0.5, .y = d.height * 0.46, .scale = d.width / 330.0});
}

/// What a banner speaks of, as players call it.
std::string TitleOf(const Drawing& d)
{
    const MemoryDatabase& master = d.workshop.Master();
    if (d.name.starts_with("gacha")) {
        if (const MstGacha* gacha = master.MstGachaTable().TryFindByGachaId(static_cast<GachaId>(d.number)))
            return gacha->GachaName;
    }
    if (d.name.starts_with("event")) {
        if (const MstEvent* event = master.MstEventTable().TryFindByEventId(static_cast<EventId>(d.number)))
            return event->EventTitle;
    }
    return d.name;
}

std::string Banner(const Drawing& d)
{
    const std::uint32_t character = AnyCharacter(d.number);
    const std::string title = TitleOf(d);
    return Backdrop(d, ThemeColor(character), d.height * 0.08) +
           Clipped(
               FigureSvg(character, {.x = d.width * 0.82, .y = d.height * 0.5, .scale = d.height / 300.0})) +
           Caption(title, d.width * 0.38, d.height * 0.58,
                   FittingSize(title, d.width * 0.66, d.height * 0.22));
}

std::string Logo(const Drawing& d)
{
    const std::string title = TitleOf(d);
    const double size = FittingSize(title, d.width * 0.94, d.height * 0.4);
    return "<g stroke=\"#43308F\" stroke-width=\"" + Number(size * 0.22) + "\" stroke-linejoin=\"round\">" +
           Caption(title, d.width / 2.0, d.height * 0.62, size) + "</g>" +
           Caption(title, d.width / 2.0, d.height * 0.62, size);
}

/// A slide that explains a feature: somebody tells what it is about.
std::string Slide(const Drawing& d)
{
    const std::string slide = d.name.substr(d.name.rfind('_') + 1);
    const MstTutorialSlide* record =
        d.workshop.Master().MstTutorialSlideTable().TryFindByTutorialSlideCodeAndTutorialSlideNo(
            static_cast<TutorialSlideCode>(d.number), static_cast<TutorialSlideNo>(NumberIn(slide)));
    const std::string title = record ? std::string(record->TitleName) : d.name;
    const std::uint32_t character = AnyCharacter(d.number + NumberIn(slide));
    const double left = d.width * 0.4;
    return CitySvg(d.width, d.height, ThemeColor(character), d.number) +
           FigureSvg(character, {.x = d.width * 0.2, .y = d.height * 0.5, .scale = d.height / 330.0}) +
           Box(left, d.height * 0.3, d.width * 0.54, d.height * 0.36, d.height * 0.07, "#14142B",
               "opacity=\"0.88\" stroke=\"" + ThemeColor(character) + "\" stroke-width=\"4\"") +
           Caption(title, left + d.width * 0.27, d.height * 0.52,
                   FittingSize(title, d.width * 0.46, d.height * 0.12));
}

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
    constexpr int smallestSide = 200;
    const bool isPhoto = std::min(bitmap.width, bitmap.height) >= smallestSide && IsOpaque(bitmap);
    return PackAsset(name + (isPhoto ? ".jpg" : ".png"), isPhoto ? bitmap.EncodeJpeg() : bitmap.EncodePng());
}

struct Kind
{
    std::string_view start; ///< Of the name; the first row that fits counts.
    std::string_view end;
    int width;
    int height;
    std::string (*draw)(const Drawing&);
};
constexpr int SceneWidth = 1680;
constexpr int SceneHeight = 960;
constexpr Kind Kinds[] = {
    {"card_illust_thumbnail_", "", 420, 240, CardScene},
    {"card_illust_icon_", "", 240, 240, CardPortrait},
    {"card_illust_", "", SceneWidth, SceneHeight, CardScene},
    {"card_skill_cutin_", "", 1680, 480, CardScene},
    {"card_story_banner_", "", 720, 200, CardScene},
    {"card_", "", 180, 180, CardPortrait},
    {"chara_", "", 180, 180, CharacterPortrait},
    {"cos_mini_cutin_", "", 800, 450, CostumePortrait},
    {"cos_", "", 180, 180, CostumePortrait},
    {"bg_icon_", "", 320, 180, Background},
    {"bg_", "", SceneWidth, SceneHeight, Background},
    {"jacket_", "", 480, 480, Jacket},
    {"honor_", "", 460, 84, Plate},
    {"pin_", "", 160, 160, BadgePicture},
    {"skill_icon_", "", 96, 96, BadgePicture},
    {"piece_icon_", "", 128, 128, PiecePicture},
    {"", "_bg", SceneWidth, SceneHeight, Background},
    {"music_bg_", "", SceneWidth, SceneHeight, Background},
    {"login_bonus_bg_", "", SceneWidth, SceneHeight, Background},
    {"title_bg_", "", SceneWidth, SceneHeight, TitleArt},
    {"", "_logo", 640, 240, Logo},
    {"", "_banner", 960, 320, Banner},
};
constexpr Kind Icon{"", "", 160, 160, ItemPicture};
constexpr Kind Other{"", "", 960, 320, Banner};
constexpr Kind Explanation{"", "", 960, 540, Slide};

const Kind& KindOf(std::string_view name)
{
    const auto row = std::ranges::find_if(
        Kinds, [&](const Kind& kind) { return name.starts_with(kind.start) && name.ends_with(kind.end); });
    if (row != std::end(Kinds))
        return *row;
    if (name.find("_tutorial_") != std::string_view::npos)
        return Explanation;
    return name.find("icon") != std::string_view::npos ? Icon : Other;
}

} // namespace

std::string PictureSvg(const Workshop& workshop, const std::string& name)
{
    const Kind& kind = KindOf(name);
    const Drawing drawing{workshop, name, NumberIn(name), kind.width, kind.height};
    const std::string size =
        "width=\"" + std::to_string(kind.width) + "\" height=\"" + std::to_string(kind.height) + "\"";
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" " + size + ">" + kind.draw(drawing) + "</svg>";
}

namespace {

/// Those that are shown small are drawn for fine screens. A name's ending tells how many pixels a unit has.
constexpr float LargestFineSide = 320;

MadeFiles Draw(const Workshop& workshop, const std::string& name, const Drawings::Picture& picture)
{
    const std::string svg = engine::ReadTextFile(picture.drawing);
    const engine::Rect& part = picture.part;
    std::string source = name;
    for (const float number : {part.x, part.y, part.width, part.height, static_cast<float>(picture.width)})
        source += " " + Number(number);
    return {{"", workshop.Make(Craft::Pictures, source + svg, [&] {
                 if (picture.width > 0)
                     return Pack(name, engine::DrawSvgPart(svg, part, picture.width));
                 const engine::Vec2 size = engine::SvgSize(svg);
                 const bool isFine = std::max(size.x, size.y) <= LargestFineSide;
                 return Pack(name + (isFine ? "@2x" : ""), engine::DrawSvg(svg, isFine ? 2 : 1));
             })}};
}

} // namespace

MadeFiles MakePicture(const Workshop& workshop, const std::string& name)
{
    if (const auto drawn = workshop.Drawn().Find(name))
        return Draw(workshop, name, *drawn);
    const std::string svg = PictureSvg(workshop, name);
    return {{"", workshop.Make(Craft::Cast, name + svg,
                               [&] { return Pack(name, engine::DrawSvg(cast::WithPortraits(svg), 1)); })}};
}

} // namespace k7n
