#pragma once

#include "client/frame/Mvp.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Graphic.h"

#include <string>
#include <vector>

namespace k7n {

/// A line that sweeps diagonally over the background: its holder comes from the upper right.
class General_Bg_Line : public engine::Component
{
    COMPONENT(General_Bg_Line)

public:
    /// How long it comes, rests and goes, in seconds.
    struct Phases
    {
        float come;
        float rest;
        float go;
    };
    void Init(bool isSetPos);
    /// Comes to its place, drifts there, and slides out of its holder.
    void SetAnimationA(const Phases& times, float loopDelayTime);
    /// Rests all the while, then sweeps through.
    void SetAnimationB(const Phases& times, float loopDelayTime);

protected:
    void OnDestroy() override { sequence.Kill(); }

private:
    engine::Vec2 GetFirstPos() const;
    engine::Vec2 GetEndPos() const;
    float HalfScreen() const;
    void Repeat(engine::Sequence next, float loopDelayTime);

    Ref<engine::Node> line;
    engine::Vec2 linePos; ///< Where the holder rests.
    engine::Tween sequence;
};

/// The ground of most screens: a shader's colours, and lines that sweep across every few seconds.
class GeneralBg : public engine::Component
{
    COMPONENT(GeneralBg)

public:
    /// One of its looks; the number counts round.
    void SetGeneralBg(int index);

protected:
    void OnEnable() override;

private:
    Task<> LoopLineAnimation();

    Ref<engine::Graphic> generalBgImage;
    std::vector<std::string> generalBgMats; ///< Names of shaders.
    engine::Optional<General_Bg_Line> loopLineAtFirst;
    engine::Optional<General_Bg_Line> loopLineAtSecond;
    engine::Optional<General_Bg_Line> loopLineAtThird;
    bool isRunning = false;
};

/// Gives a panel the size that suits the shape of the display.
class AdjustPanel : public engine::Component
{
    COMPONENT(AdjustPanel, Component, longSize, longOffSet, largeSize, semiLargeSize, normalSize)

public:
    void Adjust();

protected:
    void Awake() override { Adjust(); }

private:
    engine::Vec2 longSize{1790, 900};
    engine::Vec2 longOffSet;
    engine::Vec2 largeSize{1560, 1160};
    engine::Vec2 semiLargeSize{1560, 1117};
    engine::Vec2 normalSize{1600, 900};
};

} // namespace k7n
