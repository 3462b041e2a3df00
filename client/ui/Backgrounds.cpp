/*
 * Moves diagonal lines over a background, picks its shader and fits a panel to the display. The
 * background first has each line note its resting place through Init, then starts them one after
 * another as endless sequences reckoned from those places. Two lines come, drift and leave; the
 * third waits and then sweeps. Their rounds last equally long, so the offsets between them stay.
 */
#include "client/ui/Backgrounds.h"

#include "client/frame/UtilDevice.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Material.h"
#include "engine/draw/Renderer.h"

namespace k7n {

using engine::Ease;
using engine::Sequence;
using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(General_Bg_Line, Component, line)
REGISTER_COMPONENT(GeneralBg, Component, generalBgImage, generalBgMats, loopLineAtFirst, loopLineAtSecond,
                   loopLineAtThird)
REGISTER_COMPONENT(AdjustPanel)

// General_Bg_Line

void General_Bg_Line::Init(bool isSetPos)
{
    // Has to be read while the holder is still at rest and before an animation is set, since the
    // paths are reckoned from it.
    linePos = GetNode().LocalPosition();
    if (isSetPos)
        GetNode().SetLocalPosition(GetFirstPos());
}

float General_Bg_Line::HalfScreen() const
{
    const auto* canvas = GetInParent<engine::Canvas>();
    return (canvas ? canvas->GetNode().Size().x : Util::DefaultCanvasResolution.x) / 2;
}

/// Above and to the right, off the screen.
Vec2 General_Bg_Line::GetFirstPos() const
{
    constexpr float Margin = 300;
    // For a canvas 1600 wide, a line at height 100 and a holder 20 high: 800 - 100 + 20 + 300 =
    // 1020, so it starts at height 1120. The same shift on both axes keeps it on the diagonal.
    const float away = HalfScreen() - linePos.y + GetNode().SizeDelta().y + Margin;
    return linePos + Vec2{away, away};
}

/// Below and to the left, off the screen.
Vec2 General_Bg_Line::GetEndPos() const
{
    const float away = -HalfScreen() - linePos.y - GetNode().SizeDelta().y;
    return linePos + Vec2{away, away};
}

void General_Bg_Line::Repeat(Sequence next, float loopDelayTime)
{
    // The pause closes the round, so it does not hold up the first one.
    next.AppendInterval(loopDelayTime);
    next.SetLoops(-1).SetTarget(this);
    sequence.Kill();
    sequence = next;
}

void General_Bg_Line::SetAnimationA(const Phases& times, float loopDelayTime)
{
    // In the last step the holder stays where it drifted to, and the line moves by its own height
    // inside it.
    const float height = line->Size().y;
    Sequence next;
    next.Append(Tweens::LocalMove(&GetNode(), linePos, times.come).SetEase(Ease::OutQuad))
        .Append(Tweens::LocalMove(&GetNode(), linePos - Vec2{50, 50}, times.rest))
        .Append(Tweens::LocalMove(line, line->LocalPosition() - Vec2{height, height}, times.go));
    Repeat(next, loopDelayTime);
}

void General_Bg_Line::SetAnimationB(const Phases& times, float loopDelayTime)
{
    constexpr float DelayTimeRatio = 0.98F;
    Sequence next;
    // The sweep takes over the last 2% of the rest: with a rest of 1.4 s it starts after 0.9 +
    // 1.372 = 2.272 s.
    next.AppendInterval(times.come + times.rest * DelayTimeRatio)
        .Append(Tweens::LocalMove(&GetNode(), GetEndPos(), times.go + times.rest * (1 - DelayTimeRatio))
                    .SetEase(Ease::OutQuad));
    Repeat(next, loopDelayTime);
}

// GeneralBg

void GeneralBg::OnEnable()
{
    if (!generalBgImage->GetMaterial())
        SetGeneralBg(0);
    // The lines go on while the background is hidden.
    if (!isRunning && loopLineAtFirst && loopLineAtSecond && loopLineAtThird)
        LoopLineAnimation().Forget();
}

Task<> GeneralBg::LoopLineAnimation()
{
    constexpr float LoopDelay = 4;
    constexpr float ThirdOffset = 1.0F / 3; // So much longer the third one goes: all stay in step.
    constexpr General_Bg_Line::Phases timesA{0.9F, 1.4F, 0.9F};
    constexpr General_Bg_Line::Phases timesB{0.9F, 1.4F, 0.9F + ThirdOffset};
    // Set before the first wait, so that enabling again in the meantime starts no second run.
    isRunning = true;
    loopLineAtFirst->Init(true);
    loopLineAtSecond->Init(true);
    loopLineAtThird->Init(false);
    co_await engine::Delay(800, DestroyToken());
    loopLineAtFirst->SetAnimationA(timesA, LoopDelay);
    co_await engine::Delay(200, DestroyToken());
    loopLineAtSecond->SetAnimationA(timesA, LoopDelay);
    co_await engine::Delay(100, DestroyToken());
    // The first two take 0.9 + 1.4 + 0.9 + 4 = 7.2 s a round. The third moves a third of a second
    // longer and pauses as much less, which gives 7.2 s again.
    loopLineAtThird->SetAnimationB(timesB, LoopDelay - ThirdOffset);
}

void GeneralBg::SetGeneralBg(int index)
{
    const auto count = static_cast<int>(generalBgMats.size());
    if (count == 0)
        return;
    // The second remainder serves negative numbers: with 5 looks, -1 gives 4 and 7 gives 2.
    const int wanted = (index % count + count) % count;
    generalBgImage->SetMaterial(engine::Material::Make(generalBgMats[static_cast<std::size_t>(wanted)]));
}

// AdjustPanel

void AdjustPanel::Adjust()
{
    using Shape = Util::DisplayShape;
    const Vec2 screen =
        engine::Renderer::Exists() ? engine::Renderer::Get().ScreenSize() : Util::DefaultCanvasResolution;
    const Shape shape = Util::ShapeOf(screen);
    const bool isLong = shape == Shape::Long || shape == Shape::Long_21_9;
    GetNode().SetSizeDelta(isLong                      ? longSize
                           : shape == Shape::Large     ? largeSize
                           : shape == Shape::SemiLarge ? semiLargeSize
                                                       : normalSize);
    // Only long displays get a sideways offset; the height is set to 0 for every shape.
    GetNode().SetLocalPosition({isLong ? longOffSet.x : 0, 0});
}

} // namespace k7n
