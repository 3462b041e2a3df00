#include "game/puzzle/screen/SeekBarView.h"

#include "client/frame/GradientUtil.h"
#include "engine/scene/Templates.h"
#include "game/puzzle/rules/Play.h"
#include "game/puzzle/rules/session/SessionManager.h"
#include "game/puzzle/screen/BoardView.h"

#include <cmath>

namespace k7n::Puzzle {

REGISTER_COMPONENT(SeekBarPart, engine::Graphic, isLight)
REGISTER_COMPONENT(SeekBarView, engine::Component, lightTemplate, lineTemplate)

namespace {

using engine::Color;
using engine::Vec2;
using engine::Vertex;

constexpr float LightLength = 208;
constexpr float StripeWidth = 16;
constexpr float StripeDistance = 38;
constexpr float StripeSlant = 32;

/// How bright the light is, from the line on.
float Strength(float way)
{
    constexpr float knee = 0.45F;
    return way < knee ? 0.95F - way / knee * 0.5F : 0.45F * (1 - way) / (1 - knee);
}

} // namespace

void SeekBarPart::SetLook(const Look& value)
{
    if (look == value)
        return;
    look = value;
    SetDirty();
}

Color SeekBarPart::At(const ThreeColorsGradient& gradient, float x) const
{
    const float part = x / look.length + 0.5F;
    return part < 0.5F ? engine::Lerp(gradient.LeftColor, gradient.CenterColor, part * 2)
                       : engine::Lerp(gradient.CenterColor, gradient.RightColor, part * 2 - 1);
}

void SeekBarPart::BuildMesh(engine::MeshBuilder& mesh)
{
    if (!look.line)
        return;
    if (isLight)
        AddLight(mesh);
    else
        AddLine(mesh);
}

void SeekBarPart::AddLight(engine::MeshBuilder& mesh) const
{
    // Straight pieces are enough: the light's strength has one knee, its colour one middle.
    constexpr std::array Ways{0.0F, 0.45F, 1.0F};
    const auto add = [&](const ThreeColorsGradient& gradient, float from, float to, float slant,
                         float alpha) {
        for (std::size_t i = 0; i + 1 < Ways.size(); ++i) {
            const auto vertex = [&](float x, float way) {
                return Vertex{{x - slant * way, -LightLength * way},
                              {},
                              {},
                              At(gradient, x).WithAlpha(alpha * Strength(way))};
            };
            mesh.AddQuad({vertex(from, Ways[i + 1]), vertex(from, Ways[i]), vertex(to, Ways[i]),
                          vertex(to, Ways[i + 1])});
        }
    };
    mesh.Begin();
    const float half = look.length / 2;
    add(*look.line, -half, 0, 0, 0.8F);
    add(*look.line, 0, half, 0, 0.8F);
    for (float x = -half + 4; x < half; x += StripeDistance)
        add(*look.stripes, x, x + StripeWidth, StripeSlant, 0.7F);
}

void SeekBarPart::AddLine(engine::MeshBuilder& mesh) const
{
    const float half = look.length / 2;
    const Color glow = engine::Lerp(look.line->CenterColor, Color{}, 0.1F);
    const Color core = engine::Lerp(look.line->CenterColor, Color{}, 0.5F);
    mesh.AddBox({.place = {-half - 8, -4, look.length + 16, 8},
                 .radius = {4, 4, 4, 4},
                 .fill = {core, core, core},
                 .shadow = glow,
                 .shadowBlur = 14});
    mesh.AddBox({.place = {-half, -2, look.length, 4}, .fill = {Color{}, Color{}, Color{}}});
    for (const float side : {-1.0F, 1.0F}) {
        const float x = side * (half + 13.4F);
        const Color lamp = engine::Lerp(At(*look.line, side * half), Color{}, 0.1F).WithAlpha(0.6F);
        mesh.AddBox({.place = {x - 17, -17, 34, 34}, .radius = {17, 17, 17, 17}, .fill = {lamp, lamp, lamp}});
        // An arrow in the direction in which it goes.
        mesh.Begin();
        const auto corner = [&](float right, float up) { return Vertex{{x + right, up}, {}, {}, Color{}}; };
        const std::array arrow{corner(0, 15), corner(14, -5), corner(0, -1), corner(-14, -5)};
        constexpr std::array<std::uint16_t, 6> triangles{0, 1, 2, 0, 2, 3};
        mesh.AddTriangles(arrow, triangles);
    }
}

// All bars.

void SeekBarView::SetUp(Play* newPlay, const StageMap& map)
{
    play = newPlay;
    columns = map.PlayableColumns();
    lines = map.PlayableLines();
}

void SeekBarView::MakeBars(std::size_t count)
{
    while (bars.size() < count) {
        bars.push_back({.light = engine::Instantiate(*lightTemplate, lightTemplate->Parent()),
                        .line = engine::Instantiate(*lineTemplate, lineTemplate->Parent()),
                        .subLabel = engine::Instantiate(*lightTemplate, lightTemplate->Parent())});
    }
    for (std::size_t i = 0; i < bars.size(); ++i) {
        for (engine::Node* node : {bars[i].light.Get(), bars[i].line.Get()})
            node->SetActive(i < count);
        if (i >= count)
            bars[i].subLabel->SetActive(false);
    }
}

void SeekBarView::Update()
{
    const SessionManager& session = *play->session;
    MakeBars(session.isFinished || session.IsFever ? 0 : session.SeekBars().size());
    for (std::size_t i = 0; i < session.SeekBars().size() && i < bars.size(); ++i)
        ShowSubLabel(session.SeekBars()[i], bars[i]);
    for (std::size_t i = 0; i < session.SeekBars().size() && i < bars.size(); ++i)
        Place(session.SeekBars()[i], bars[i]);
}

/// When a bar begins its next sweep, its light still leaves the board at the same pace where it has come to.
void SeekBarView::ShowSubLabel(const SeekBar& bar, Bar& parts)
{
    const double now = play->session->Ticks();
    const float way = play->session->PositionOf(bar);
    const float step = bar.increase ? way - parts.way : parts.way - way;
    const bool hasTurned = parts.way >= 0 && step < -0.5F;
    // Where it has ended within the board, or another way than this one, nothing leaves.
    const auto [low, high] = bar.IsHorizontal() ? lines : columns;
    const bool hasLeft = parts.isHorizontal == bar.IsHorizontal() && (parts.end <= low || parts.end > high);
    if (hasTurned && hasLeft && bar.CellsPerSweep() > 1) {
        parts.leftAt = now;
        parts.leftFrom = static_cast<float>(parts.end);
    }
    parts.way = way;
    parts.end = bar.endNum;
    parts.isHorizontal = bar.IsHorizontal();
    const auto cells =
        parts.leftAt < 0 ? -1.0F : static_cast<float>((now - parts.leftAt) / (bar.seekBarInfo.cell * 4));
    constexpr float ShownCells = LightLength / BoardView::CellSize;
    const bool isShown = cells >= 0 && cells < ShownCells && play->session->isPlaying;
    parts.subLabel->SetActive(isShown);
    if (isShown)
        PlaceAt(*parts.subLabel, bar, parts.leftFrom + (bar.increase ? cells : -cells));
    else
        parts.leftAt = -1;
}

void SeekBarView::Place(const SeekBar& bar, const Bar& parts)
{
    for (engine::Node* node : {parts.light.Get(), parts.line.Get()})
        PlaceAt(*node, bar, play->session->PositionOf(bar));
}

void SeekBarView::PlaceAt(engine::Node& node, const SeekBar& bar, float cells) const
{
    struct Colors
    {
        GradientType line, stripes;
    };
    constexpr std::array ByAttribute{
        Colors{GradientType::Horizontal_AllAttribute, GradientType::Diagonai_AllAttribute},
        Colors{GradientType::Horizontal_sun, GradientType::Diagonai_sun},
        Colors{GradientType::Horizontal_moon, GradientType::Diagonai_moon},
        Colors{GradientType::Horizontal_star, GradientType::Diagonai_star}};
    const auto attribute = static_cast<std::size_t>(std::clamp(static_cast<int>(play->attribute), 0, 3));

    const bool isHorizontal = bar.IsHorizontal();
    const auto [low, high] = isHorizontal ? columns : lines;
    const float middle = static_cast<float>(low + high + 1) / 2 * BoardView::CellSize;
    const float way = cells * BoardView::CellSize;
    const Vec2 position = isHorizontal ? Vec2{middle, way} : Vec2{way, middle};
    const float angle = isHorizontal ? (bar.increase ? 0.0F : 180.0F) : (bar.increase ? -90.0F : 90.0F);
    node.SetLocalPosition(position);
    node.SetAngle(angle);
    node.Get<SeekBarPart>()->SetLook(
        {.length = static_cast<float>(high - low + 1) * BoardView::CellSize,
         .line = GradientUtil::GetThreeColorsGradient(ByAttribute[attribute].line),
         .stripes = GradientUtil::GetThreeColorsGradient(ByAttribute[attribute].stripes),
         .effect = static_cast<BarEffect>(bar.seekBarInfo.seekBarEffect.first)});
}

} // namespace k7n::Puzzle
