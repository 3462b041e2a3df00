/*
 * Draws the bars that sweep over the board, each with a light behind its line. SeekBarView polls
 * the session every frame, keeps a pool of nodes and places them; it hands each SeekBarPart a
 * Look, and the part builds a new mesh only when that Look differs. The view also remembers each
 * bar's last sweep and way, from which it tells that a sweep has ended and lets its light glide
 * off the board. SetUp must run before the first Update, which reads the play unchecked.
 */
#include "game/puzzle/screen/SeekBarView.h"

#include "client/frame/GradientUtil.h"
#include "engine/anim/Particles.h"
#include "engine/math/Random.h"
#include "engine/scene/Templates.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/screen/BoardView.h"

#include <cmath>

namespace k7n::Puzzle {

REGISTER_COMPONENT(SeekBarPart, engine::Graphic, isLight, arrow)
REGISTER_COMPONENT(SeekBarView, engine::Component, lightTemplate, lineTemplate)

namespace {

using engine::Color;
using engine::Vec2;
using engine::Vertex;

constexpr float BoardLength = BoardView::CellSize * PuzzleUtil::width;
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
    // The view sends a look every frame, and most repeat the last one; without this check the mesh
    // would be rebuilt each time.
    if (look == value)
        return;
    look = value;
    SetDirty();
}

Color SeekBarPart::At(const ThreeColorsGradient& gradient, float x) const
{
    // x runs from minus to plus half the length, the part from 0 to 1. With a length of 400, x =
    // 100 gives 0.75, halfway between the centre and the right colour.
    const float part = x / look.length + 0.5F;
    return part < 0.5F ? engine::Lerp(gradient.LeftColor, gradient.CenterColor, part * 2)
                       : engine::Lerp(gradient.CenterColor, gradient.RightColor, part * 2 - 1);
}

void SeekBarPart::BuildMesh(engine::MeshBuilder& mesh)
{
    // Before the first SetLook there are no gradients to draw with.
    if (!look.line)
        return;
    if (isLight)
        return AddLight(mesh);
    AddLine(mesh);
    if (look.lightning)
        AddLightning(mesh);
}

void SeekBarPart::AddLight(engine::MeshBuilder& mesh) const
{
    const float half = look.length / 2;
    // Straight pieces are enough: the light's strength has one knee, its colour one middle.
    constexpr std::array Ways{0.0F, 0.45F, 1.0F};
    const auto add = [&](const ThreeColorsGradient& gradient, float from, float to, float slant,
                         float alpha) {
        for (std::size_t i = 0; i + 1 < Ways.size(); ++i) {
            const auto vertex = [&](float x, float way) {
                // The slant shifts a corner further left the farther it is from the line, and the
                // clamp cuts it off at the bar's ends. The colour is taken at the unshifted x, so
                // a stripe keeps it along its whole length.
                return Vertex{{std::clamp(x - slant * way, -half, half), -LightLength * way},
                              {},
                              {},
                              At(gradient, x).WithAlpha(alpha * Strength(way))};
            };
            mesh.AddQuad({vertex(from, Ways[i + 1]), vertex(from, Ways[i]), vertex(to, Ways[i]),
                          vertex(to, Ways[i + 1])});
        }
    };
    mesh.Begin();
    // Split at 0, where the gradient has its middle colour; one quad across the whole bar would
    // blend the outer two and miss it.
    add(*look.line, -half, 0, 0, 0.8F);
    add(*look.line, 0, half, 0, 0.8F);
    // Goes on past the right end by the slant, because a stripe that starts beyond it still leans
    // back into the light.
    for (float x = -half + 4; x < half + StripeSlant; x += StripeDistance)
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
        // The lamps stand 13.4 beyond the ends. With a radius of 17 they overlap the line a
        // little, so no gap shows.
        const float x = side * (half + 13.4F);
        const Color lamp = engine::Lerp(At(*look.line, side * half), Color{}, 0.1F).WithAlpha(0.6F);
        mesh.AddBox({.place = {x - 17, -17, 34, 34}, .radius = {17, 17, 17, 17}, .fill = {lamp, lamp, lamp}});
        if (!arrow)
            continue;
        mesh.Begin(arrow->texture.Get());
        mesh.AddRect({x - 16, -7, 32, 24}, arrow->Uv(), Color{});
    }
}

void SeekBarPart::AddLightning(engine::MeshBuilder& mesh) const
{
    constexpr Color Glow = Color::FromRgb(0xE8FF3D, 0.28F);
    constexpr Color Core = Color::FromRgb(0xFFF9B0);
    const auto addStroke = [&](Vec2 from, Vec2 to, float width, const Color& color) {
        // Half a width along the stroke and, below, the same turned by a right angle. The quad
        // reaches past both points by half a width, so that neighbouring strokes overlap at the
        // bends. The two points must differ, or this divides by zero; the loop below sees to that,
        // as x grows with each step.
        const Vec2 along = (to - from) * (width / 2 / (to - from).Length());
        const Vec2 across{-along.y, along.x};
        const auto corner = [&](Vec2 place) { return Vertex{place, {}, {}, color}; };
        mesh.AddQuad({corner(from - along - across), corner(from - along + across),
                      corner(to + along + across), corner(to + along - across)});
    };
    // The seed is the flash's number, so the same look gives the same zigzag whenever the mesh is
    // rebuilt, and a new number gives another.
    engine::Random chance(static_cast<std::uint64_t>(look.lightning));
    const float half = look.length / 2 + 13;
    // AddLine may have left off with the arrow's texture, so this begins again without one.
    mesh.Begin();
    for (const float swing : {11.0F, 19.0F}) {
        for (Vec2 from{-half, 0}; from.x < half;) {
            Vec2 to{from.x + chance.Range(14.0F, 44.0F), chance.Range(-swing, swing)};
            // A step that would end less than 10 before the end, or past it, goes right to it.
            // With a half of 213, a step from 180 to 210 becomes one to 213. This also ends the
            // loop, since from.x is then no longer below half.
            if (to.x > half - 10)
                to = {half, 0};
            addStroke(from, to, 11, Glow);
            addStroke(from, to, 3.2F, Core);
            from = to;
        }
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
    // The pool only grows. Bars that aren't needed are switched off and used again later.
    while (bars.size() < count) {
        bars.push_back({.light = engine::Instantiate(*lightTemplate, lightTemplate->Parent()),
                        .line = engine::Instantiate(*lineTemplate, lineTemplate->Parent()),
                        .subLabel = engine::Instantiate(*lightTemplate, lightTemplate->Parent())});
    }
    for (std::size_t i = 0; i < bars.size(); ++i) {
        // The sub label is left out here, for ShowSubLabel decides about it while the bar is in
        // use.
        for (engine::Node* node : {bars[i].light.Get(), bars[i].line.Get()})
            node->SetActive(i < count);
        if (i >= count) {
            bars[i].subLabel->SetActive(false);
            ShowGimmick(bars[i], {});
        }
    }
}

void SeekBarView::Update()
{
    const SessionManager& session = *play->session;
    MakeBars(session.isFinished || session.IsFever ? 0 : session.SeekBars().size());
    for (std::size_t i = 0; i < session.SeekBars().size() && i < bars.size(); ++i) {
        const SeekBar& bar = session.SeekBars()[i];
        // Must come first: it stores the bar's present sweep and way, which the calls below read.
        ShowSubLabel(bar, bars[i]);
        for (engine::Node* node : {bars[i].light.Get(), bars[i].line.Get()})
            Place(*node, bar, bars[i].sweep, bars[i].way);
        ShowGimmick(bars[i], {.effect = static_cast<BarEffect>(bar.seekBarInfo.seekBarEffect.first),
                              .isHorizontal = bar.IsHorizontal(),
                              .length = LengthOf(bars[i].sweep)});
        // The effect is a sibling of the line, not its child, so it has to be moved along by hand.
        if (bars[i].barEffectPS)
            bars[i].barEffectPS->GetNode().SetLocalPosition(bars[i].line->LocalPosition());
    }
}

void SeekBarView::ShowGimmick(Bar& parts, const Gimmick& gimmick)
{
    // Making particles anew each frame would start them over, so this goes on only when effect,
    // direction or length has changed.
    if (parts.gimmick == gimmick)
        return;
    parts.gimmick = gimmick;
    if (parts.barEffectPS)
        parts.barEffectPS->GetNode().Destroy();
    const std::string_view effect = gimmick.effect == BarEffect::Lightning       ? "lightning_ef"
                                    : gimmick.effect == BarEffect::ScoreTimesTwo ? "scoreUPx2_ef"
                                    : gimmick.effect == BarEffect::Sleep         ? "sleep_eff"
                                                                                 : "";
    if (effect.empty())
        return;
    // It doesn't turn with the bar, so that its signs can be read.
    parts.barEffectPS =
        lineTemplate->Parent()->AddChild(std::string(effect))->AddComponent<engine::ParticleSystem>();
    parts.barEffectPS->SetEffect(effect);
    for (engine::Emitter& emitter : parts.barEffectPS->Emitters()) {
        // Area and rate shrink alike, so the density stays the same: a bar half as long as the
        // board gets half the area and half the particles.
        const float part = gimmick.length / BoardLength;
        emitter.area.x *= part;
        emitter.rate *= part;
        // As the node isn't turned, a vertical bar needs width and height exchanged.
        if (!gimmick.isHorizontal)
            std::swap(emitter.area.x, emitter.area.y);
    }
}

float SeekBarView::LengthOf(const Sweep& sweep) const
{
    // A horizontal bar stretches over the columns, a vertical one over the lines. Both bounds are
    // included: 2 to 6 makes 5 cells.
    const auto [low, high] = sweep.isHorizontal ? columns : lines;
    return static_cast<float>(high - low + 1) * BoardView::CellSize;
}

/// When a bar begins its next sweep, or turns, its light still leaves the board at the same pace where it has
/// come to.
void SeekBarView::ShowSubLabel(const SeekBar& bar, Bar& parts)
{
    const double now = play->session->Ticks();
    // Copied before the fields are overwritten, since everything below compares the old sweep with
    // the new one.
    const Sweep former = parts.sweep;
    const float formerWay = parts.way;
    parts.sweep = {bar.IsHorizontal(), bar.increase, bar.endNum};
    parts.way = play->session->PositionOf(bar);
    // Progress in the bar's own direction, so it is negative when the bar has jumped back,
    // whichever way it runs.
    const float step = bar.increase ? parts.way - formerWay : formerWay - parts.way;
    // A rising bar that goes from 7.9 to 0.1 has a step of -7.8 and so began anew; setbacks of up
    // to half a cell don't count. A former way below 0 means that there is nothing to compare with
    // yet.
    const bool isNewSweep = formerWay >= 0 && (former.increase != bar.increase || step < -0.5F);
    // Where it has ended within the board, or another way than this one, nothing leaves.
    const auto [low, high] = bar.IsHorizontal() ? lines : columns;
    const bool hasLeft =
        former.isHorizontal == bar.IsHorizontal() && (former.end <= low || former.end > high);
    if (isNewSweep && hasLeft && bar.CellsPerSweep() > 1) {
        parts.left = former;
        parts.leftAt = now;
    }
    // A cell takes four times `cell` ticks: with 12, the light is 2 cells out after 96 ticks. A
    // negative leftAt stands for no light that leaves, and so does the -1 here.
    const auto cells =
        parts.leftAt < 0 ? -1.0F : static_cast<float>((now - parts.leftAt) / (bar.seekBarInfo.cell * 4));
    // The light trails behind its line, so once the line is a light's length past the edge, the
    // last of it has gone.
    constexpr float ShownCells = LightLength / BoardView::CellSize;
    // When the play stops, the light goes too, and leftAt is reset below, so it doesn't come back
    // afterwards.
    const bool isShown = cells >= 0 && cells < ShownCells && play->session->isPlaying;
    parts.subLabel->SetActive(isShown);
    if (isShown)
        Place(*parts.subLabel, bar, parts.left,
              static_cast<float>(parts.left.end) + (parts.left.increase ? cells : -cells));
    else
        parts.leftAt = -1;
}

void SeekBarView::Place(engine::Node& node, const SeekBar& bar, const Sweep& sweep, float cells) const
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
    // Kept within 0 to 3, the range of the table above.
    const auto attribute = static_cast<std::size_t>(std::clamp(static_cast<int>(play->attribute), 0, 3));

    constexpr double FlashesPerSecond = 14;
    const bool isLightning = bar.seekBarInfo.seekBarEffect.first == static_cast<int>(BarEffect::Lightning);
    // Taken from the sweep, not from the bar: for a light that leaves, the bar may already run the
    // other way.
    const bool isHorizontal = sweep.isHorizontal;
    const auto [low, high] = isHorizontal ? columns : lines;
    // The upper bound is included, hence the plus one: columns 1 to 6 have their middle at 4
    // cells.
    const float middle = static_cast<float>(low + high + 1) / 2 * BoardView::CellSize;
    const float way = cells * BoardView::CellSize;
    const Vec2 position = isHorizontal ? Vec2{middle, way} : Vec2{way, middle};
    // The mesh has its light at negative y. These angles turn it so that it always trails: below a
    // bar that rises, to the left of one that runs right.
    const float angle = isHorizontal ? (sweep.increase ? 0.0F : 180.0F) : (sweep.increase ? -90.0F : 90.0F);
    node.SetLocalPosition(position);
    node.SetAngle(angle);
    // Lightning counts its flashes from 1, because 0 means none: after half a second it is 8. Each
    // new number changes the look and so redraws the zigzag, 14 times a second.
    node.Get<SeekBarPart>()->SetLook(
        {.length = LengthOf(sweep),
         .line = GradientUtil::GetThreeColorsGradient(ByAttribute[attribute].line),
         .stripes = GradientUtil::GetThreeColorsGradient(ByAttribute[attribute].stripes),
         .lightning = isLightning ? 1 + static_cast<int>(play->Now() * FlashesPerSecond) : 0});
}

} // namespace k7n::Puzzle
