#pragma once

#include "engine/draw/Graphic.h"
#include "engine/draw/Texture.h"
#include "game/puzzle/rules/board/SeekBar.h"
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/rules/party/PuzzleParty.h"

#include <vector>

namespace engine {
class ParticleSystem;
}
namespace k7n {
struct ThreeColorsGradient;
}

namespace k7n::Puzzle {

using engine::Ref;

class Play;

/// A part of a seek bar as it stands on the board's left half of its way: the light that it draws behind
/// itself, or its line with a lamp at each end. Its node carries it along.
class SeekBarPart final : public engine::Graphic
{
    COMPONENT(SeekBarPart)

public:
    struct Look
    {
        float length = 760;
        const ThreeColorsGradient* line = nullptr;
        const ThreeColorsGradient* stripes = nullptr;
        int lightning = 0; ///< Runs along the line, another way for each number; 0 is none.
        bool operator==(const Look&) const = default;
    };
    void SetLook(const Look& value);
    void BuildMesh(engine::MeshBuilder& mesh) override;

private:
    void AddLight(engine::MeshBuilder& mesh) const;
    void AddLine(engine::MeshBuilder& mesh) const;
    void AddLightning(engine::MeshBuilder& mesh) const;
    engine::Color At(const ThreeColorsGradient& gradient, float x) const;

    Look look;
    bool isLight = false;
    engine::Own<engine::Sprite> arrow; ///< In each lamp, in the direction in which it goes.
};

/// Shows all bars where the music says that they are.
class SeekBarView final : public engine::Component
{
    COMPONENT(SeekBarView)

public:
    void SetUp(Play* play, const StageMap& map);
    void Update();

private:
    struct Sweep
    {
        bool isHorizontal = true;
        bool increase = true;
        int end = -1;
    };
    /// What rises from a bar that does more than delete.
    struct Gimmick
    {
        BarEffect effect = BarEffect::None;
        bool isHorizontal = true;
        float length = 0;
        bool operator==(const Gimmick&) const = default;
    };
    struct Bar
    {
        Ref<engine::Node> light;
        Ref<engine::Node> line;
        Ref<engine::Node> subLabel; ///< The light that goes on where a sweep has ended.
        float way = -1;             ///< In cells, when it was last seen.
        Sweep sweep;                ///< In which it was last seen.
        Sweep left;                 ///< The one whose light still goes on.
        double leftAt = -1;         ///< When that one ended, in ticks; -1 when nothing shows of it.
        Gimmick gimmick;
        Ref<engine::ParticleSystem> barEffectPS;
    };
    void MakeBars(std::size_t count);
    void ShowSubLabel(const SeekBar& bar, Bar& parts);
    void ShowGimmick(Bar& parts, const Gimmick& gimmick);
    float LengthOf(const Sweep& sweep) const;
    void Place(engine::Node& node, const SeekBar& bar, const Sweep& sweep, float way) const;

    Ref<Play> play;
    Ref<engine::Node> lightTemplate;
    Ref<engine::Node> lineTemplate;
    std::vector<Bar> bars;
    std::pair<int, int> columns{0, 9};
    std::pair<int, int> lines{0, 7};
};

} // namespace k7n::Puzzle
