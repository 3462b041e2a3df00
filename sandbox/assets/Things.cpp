/*
 * Draws items, puzzle pieces and badges as SVG text. Each picture starts from the number, and for
 * pieces also the name, in a Drawing; tables turn these into an icon or shape and a colour. Where
 * the tables have no answer there is a fallback, such as a tint computed from the number or the
 * number itself as a caption. Sizes are scaled from fixed grids to the width of the drawing.
 */
#include "engine/io/Files.h"
#include "sandbox/assets/Drawing.h"
#include "sandbox/assets/Figure.h"
#include "schema/master/Items.h"

#include <algorithm>

namespace k7n {

namespace {

/// A colour for what has none of its own.
std::string Tint(std::uint32_t number)
{
    // Gives 1 to 21. As 8 and 21 share no factor, 21 numbers in a row get different values: 1, 2
    // and 3 give 9, 17 and 4.
    return ThemeColor(number * 8 % 21 + 1);
}

struct ItemLook
{
    std::string_view icon; ///< One of the app's own.
    std::string_view color;
};

// Items with a look of their own. LookOf searches these first, so an entry here overrides the one
// for its type.
constexpr std::pair<ItemId, ItemLook> KnownItems[] = {
    {ItemId::FreeCrystal, {"gem", "#FF8BF4"}},
    {ItemId::PaidCrystal, {"gem", "#33C6FF"}},
    {ItemId::Coin, {"coin", "#FFC02D"}},
    {ItemId::SupportPt, {"friends", "#33FFCC"}},
    {ItemId::RankReward, {"medal", "#FFD76A"}},
    {ItemId::PinkFeather, {"heart", "#FF6991"}},
    {ItemId::CardLevelExpGainItem, {"gift", "#FE8A23"}},
    {ItemId::RewardCoinGainItem, {"bag", "#61C892"}},
    {ItemId::DropCountGainItem, {"clover", "#7DA852"}},
};
// An empty colour makes ItemPicture use the tint of the item's number, so that items of one type
// can be told apart.
constexpr std::pair<ItemTypeCode, ItemLook> KindsOfItems[] = {
    {ItemTypeCode::Crystal, {"gem", "#FF8BF4"}},
    {ItemTypeCode::StaminaRecoverItem, {"bolt", "#8BCCD6"}},
    {ItemTypeCode::GachaTicketItem, {"ticket", "#FF8BF4"}},
    {ItemTypeCode::StoryKeyItem, {"unlock", "#FFD76A"}},
    {ItemTypeCode::ExpItem, {"book", "#9A98C1"}},
    {ItemTypeCode::CardSlotAllStageDropItem, {"film", "#A553EB"}},
    {ItemTypeCode::CardSlotSpecificCharacterGroupStageDropItem, {"flag", ""}},
    {ItemTypeCode::CardSlotExclusiveItem, {"sparkle", "#FFD76A"}},
    {ItemTypeCode::GeneralItem, {"skip", "#33FFCC"}},
    {ItemTypeCode::GachaPtItem, {"gacha", "#C437BC"}},
    {ItemTypeCode::SelectTicketItem, {"ticket", "#FFD76A"}},
    {ItemTypeCode::EventItem, {"star", "#13BFFC"}},
    {ItemTypeCode::EventStamina, {"bolt", "#E04D21"}},
};
/// What drops for one attribute comes in threes: sun, moon, star.
constexpr ItemLook AttributeLooks[] = {{"sun", "#FE8A23"}, {"moon", "#6495ED"}, {"star", "#FFC02D"}};
// Items 41 to 43 get the sun, 44 to 46 the moon, 47 to 49 the star, and 50 the sun again. LookOf's
// last remainder keeps the index within the three looks.
constexpr std::uint32_t FirstAttributeItem = 41;

// Goes from the particular to the general: the item itself, its attribute, its type, and at last a
// diamond without a colour.
ItemLook LookOf(const Drawing& d)
{
    const auto id = static_cast<ItemId>(d.number);
    if (const auto* known = std::ranges::find(KnownItems, id, &std::pair<ItemId, ItemLook>::first);
        known != std::end(KnownItems))
        return known->second;
    const MstItem* item = d.workshop.Master().MstItemTable().TryFindByItemId(id);
    if (item && item->ItemTypeCode == ItemTypeCode::CardSlotSpecificCardAttributeStageDropItem)
        return AttributeLooks[(d.number - FirstAttributeItem) / 3 % 3];
    // An item that isn't in the master data counts as Other, which the table doesn't list, and so
    // ends as the diamond.
    const auto* kind = std::ranges::find(KindsOfItems, item ? item->ItemTypeCode : ItemTypeCode::Other,
                                         &std::pair<ItemTypeCode, ItemLook>::first);
    return kind == std::end(KindsOfItems) ? ItemLook{"diamond", ""} : kind->second;
}

std::string ReadIcon(std::string_view name)
{
    const engine::Bytes file = engine::ReadContent("pictures/icons/" + std::string(name) + ".svg");
    return {file.begin(), file.end()};
}

/// Lit from above, with a fine bright edge.
std::string IconPicture(const Drawing& d, std::string_view icon, const std::string& color)
{
    // The icon's first white fill is replaced by the gradient "light" and a thin, paler outline.
    // An icon without that exact fill text is drawn as it is.
    std::string svg = ReadIcon(icon);
    constexpr std::string_view white = "fill=\"#fff\"";
    if (const std::size_t at = svg.find(white); at != std::string::npos)
        svg.replace(at, white.size(),
                    "fill=\"url(#light)\" stroke=\"" + MixColors(color, "#FFFFFF", 0.65) +
                        "\" stroke-width=\"1.4\" stroke-linejoin=\"round\"");
    // The gradient runs downwards, from a lighter colour through the plain one to a darker one.
    // Icons are taken to be 48 units wide, so a drawing of 96 scales them by 2.
    return "<defs><linearGradient id=\"light\" x2=\"0\" y2=\"1\"><stop offset=\"0\" stop-color=\"" +
           MixColors(color, "#FFFFFF", 0.45) + "\"/><stop offset=\"0.5\" stop-color=\"" + color +
           "\"/><stop offset=\"1\" stop-color=\"" + MixColors(color, "#43308F", 0.35) +
           "\"/></linearGradient></defs><g transform=\"scale(" + std::to_string(d.width / 48.0) + ")\">" +
           svg + "</g>";
}

// The shape is an SVG path around the origin, which PiecePicture moves to the middle of the
// drawing.
struct PieceLook
{
    std::string_view name; ///< As file names of coloured things end.
    std::string_view color;
    std::string_view shape;
};
// The order matters: piece 1 is the first entry and piece 6 the last, so a new colour in between
// would shift the others.
constexpr PieceLook Pieces[] = {
    {"red", "#FF5E73", "M0 -26 L8 -9 26 -8 12 4 17 23 0 12 -17 23 -12 4 -26 -8 -8 -9Z"},
    {"pink", "#E879F2", "M0 22 C-34 0 -22 -26 0 -10 C22 -26 34 0 0 22Z"},
    {"lightblue", "#33E0E0", "M-22 13 L0 -25 22 13Z"},
    {"blue", "#468CF4", "M10 -25 A25 25 0 1 0 24 12 A20 20 0 1 1 10 -25Z"},
    {"yellow", "#FFC02D", "M-20 -20 H20 V20 H-20Z"},
    {"green", "#B3CF52", "M0 -24 L24 0 0 24 -24 0Z"},
};

/// Pieces without a colour, from number 7 on.
constexpr std::string_view GimmickIcons[] = {"hand", "hand", "trophy", "diamond", "diamond", "diamond", "sun",
                                             "up",   "next", "bolt",   "bolt",    "moon",    "clover"};
constexpr std::uint32_t FirstGimmick = 7;

const PieceLook* LookOfPiece(const Drawing& d)
{
    // The number decides if it is from 1 to 6; otherwise the name does.
    if (d.number >= 1 && d.number <= std::size(Pieces))
        return &Pieces[d.number - 1];
    // The whole last part of the name is compared, so "lightblue" isn't mistaken for "blue".
    // Without an underscore, rfind gives npos, adding 1 wraps to 0, and the whole name is used.
    const std::string_view end = std::string_view(d.name).substr(d.name.rfind('_') + 1);
    const auto* found = std::ranges::find(Pieces, end, &PieceLook::name);
    return found == std::end(Pieces) ? nullptr : found;
}

} // namespace

std::string ItemPicture(const Drawing& drawing)
{
    const ItemLook look = LookOf(drawing);
    return IconPicture(drawing, look.icon,
                       look.color.empty() ? Tint(drawing.number) : std::string(look.color));
}

std::string PiecePicture(const Drawing& drawing)
{
    const PieceLook* look = LookOfPiece(drawing);
    const bool isDark = drawing.name.ends_with("_dark");
    const std::string color = MixColors(look ? look->color : "#7B70C9", "#14142B", isDark ? 0.45 : 0);
    // From here on the origin is the middle and the width counts 60 units. The tile of 56 leaves a
    // margin of 2 on each side, and the pale box over its upper part makes it shine.
    std::string svg =
        "<g transform=\"translate(" + std::to_string(drawing.width / 2.0) + " " +
        std::to_string(drawing.height / 2.0) + ") scale(" + std::to_string(drawing.width / 60.0) + ")\">" +
        Box(-28, -28, 56, 56, 16, color) +
        Box(-28, -28, 56, 26, 16, "#FFFFFF", "opacity=\"" + std::string(isDark ? "0.1" : "0.24") + "\"");
    // Unsigned on purpose of the check below: a number under 7 wraps to a huge value and fails the
    // size test. 7 gives the first icon and 19 the last; 20 is drawn as a caption.
    const std::uint32_t gimmick = drawing.number - FirstGimmick;
    if (look)
        svg += Shape(look->shape, isDark ? "#D5D5FF" : "#FFFFFF", "transform=\"scale(0.72)\"");
    else if (gimmick < std::size(GimmickIcons))
        svg += "<g transform=\"translate(-18 -18) scale(0.75)\">" + ReadIcon(GimmickIcons[gimmick]) + "</g>";
    else
        svg += Caption(std::to_string(drawing.number), 0, 10, 28);
    return svg + "</g>";
}

// At a width of 100 the radius is 46 and the outline 5 wide, half of it outside, so the circle
// reaches 48.5 and stays within the picture.
std::string BadgePicture(const Drawing& drawing)
{
    const double middle = drawing.width / 2.0;
    return "<circle cx=\"" + std::to_string(middle) + "\" cy=\"" + std::to_string(middle) + "\" r=\"" +
           std::to_string(middle * 0.92) + "\" fill=\"" + Tint(drawing.number) +
           "\" stroke=\"#D5D5FF\" stroke-width=\"" + std::to_string(drawing.width * 0.05) + "\"/>" +
           Caption(std::to_string(drawing.number), middle, drawing.height * 0.62, drawing.height * 0.36);
}

} // namespace k7n
