/*
 * Lays out swatches of the client's colours and gradients, grouped by use. Start walks two fixed
 * tables of named colours, then the character ids, then the gradient types, and adds a copy of the
 * swatch template to the matching group for each. PaletteSwatch has two ways to show itself: a
 * flat colour with a given name, or a gradient that is labelled from its type. New colours need an
 * entry in a table here, while gradients are found by counting through their values.
 */
#include "game/gallery/PaletteGallery.h"

#include "client/frame/ColorUtil.h"
#include "client/ui/GradientImages.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"

namespace k7n {

REGISTER_COMPONENT(PaletteSwatch, Component, paint, nameText)
REGISTER_COMPONENT(PaletteGallery, Component, swatch, surfaces, meanings, cast, castOnStages, twoColors,
                   threeColors)

namespace {

struct NamedColor
{
    const char* name;
    engine::Color color;
};
constexpr NamedColor Named(const char* name, engine::Color color)
{
    return {name, color};
}
// Writes the name once for both text and value, so a label can't drift from its colour:
// NAMED(RARE) becomes Named("RARE", ColorUtil::RARE).
#define NAMED(color) Named(#color, ColorUtil::color)

constexpr NamedColor surfaceColors[]{
    NAMED(BaseColor),  NAMED(ListBase),       NAMED(ListFlame),        NAMED(MainColor),
    NAMED(SubColor_1), NAMED(SubColor_2),     NAMED(AccentColor),      NAMED(GlobalColor),
    NAMED(GrayColor),  NAMED(WhiteColor),     NAMED(SuppressionColor), NAMED(Whiteyou_Gray),
    NAMED(OFFColor),   NAMED(Greenyou_Black), NAMED(CurtainBlack),
};
constexpr NamedColor meaningColors[]{
    NAMED(RARE),
    NAMED(SupportColor),
    NAMED(ReaderColor),
    NAMED(FavoriteColor),
    NAMED(FavoriteColorOFF),
    NAMED(MainOffice),
    NAMED(SimulationDept),
    NAMED(AdministrativeDept),
    NAMED(WatchdogDept),
    NAMED(NegotiationDept),
    NAMED(STDept),
    NAMED(LimitBreakON),
    NAMED(LimitBreakOFF),
    NAMED(GuestColor),
    NAMED(ComprehensiveAura),
    NAMED(ComprehensiveVisual),
    NAMED(ComprehensiveCharism),
    NAMED(Comprehensive),
    NAMED(AttributeSun),
    NAMED(AttributeMoon),
    NAMED(AttributeStar),
    NAMED(ScoreE),
    NAMED(ScoreD),
    NAMED(ScoreC),
    NAMED(ScoreB),
    NAMED(ScoreA),
    NAMED(ScoreS),
    NAMED(StoryBookmark),
    NAMED(aura),
    NAMED(visual),
    NAMED(Charisma),
    NAMED(ShopCoin),
    NAMED(ShopSupport),
    NAMED(ShopRankreward),
    NAMED(ShopCrystal),
    NAMED(ShopPinkwing),
    NAMED(ShopEvent),
    NAMED(ShopGacha),
    NAMED(ShopTicket),
};
#undef NAMED

} // namespace

void PaletteSwatch::Show(const std::string& name, engine::Color color)
{
    // Equal ends turn the gradient into a flat colour.
    paint->topColor = paint->bottomColor = color;
    // Comes after the fields are set, so that the image is brought up to date with them.
    paint->ForceValidate();
    nameText->SetText(name);
}

void PaletteSwatch::Show(GradientType gradient)
{
    using ColorType = GradientImageBase::ColorType;
    paint->gradientType = gradient;
    // The number of colours follows from the type, so callers can't pass a pair that doesn't
    // match.
    paint->colorType =
        GradientUtil::GetThreeColorsGradient(gradient) ? ColorType::ThreeColor : ColorType::TwoColor;
    paint->ForceValidate();
    // The number goes before the name, so that a swatch can be traced back to its enum value.
    nameText->SetText(std::to_string(static_cast<std::uint32_t>(gradient)) + " " +
                      std::string(GradientUtil::GetName(gradient)));
}

void PaletteGallery::Start()
{
    for (const auto& [name, color] : surfaceColors)
        AddTo(*surfaces).Show(name, color);
    for (const auto& [name, color] : meaningColors)
        AddTo(*meanings).Show(name, color);
    // Each id gets two swatches, one in either group, so both groups keep the same order and can
    // be compared.
    for (std::uint32_t id = 1; id <= 21; ++id) {
        const auto character = static_cast<CharacterId>(id);
        AddTo(*cast).Show(std::to_string(id), ColorUtil::GetCharacterColor(character));
        AddTo(*castOnStages).Show(std::to_string(id), ColorUtil::GetCharacterStageColor(character));
    }
    AddGradients(*twoColors, GradientType::TwoColor);
    AddGradients(*threeColors, GradientType::ThreeColor);
}

PaletteSwatch& PaletteGallery::AddTo(engine::Node& group) const
{
    // The new swatch hangs below the group; the reference serves to fill it at once.
    return *Instantiate(swatch, &group);
}

void PaletteGallery::AddGradients(engine::Node& group, GradientType kind) const
{
    const auto after = [](GradientType type) {
        return static_cast<GradientType>(static_cast<std::uint32_t>(type) + 1);
    };
    // Begins one past `kind`, which itself gets no swatch, and ends at the first value without a
    // name. The types of a kind must therefore follow one another without a gap, and a nameless
    // value must close them, or the loop would stop early or run on into the next kind.
    for (GradientType type = after(kind); !GradientUtil::GetName(type).empty(); type = after(type))
        AddTo(group).Show(type);
}

} // namespace k7n
