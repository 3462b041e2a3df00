#pragma once

#include "engine/draw/Graphic.h"
#include "game/puzzle/rules/PuzzleParty.h"
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/rules/session/SeekBar.h"

#include <vector>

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
        BarEffect effect = BarEffect::None;
        bool operator==(const Look&) const = default;
    };
    void SetLook(const Look& value);
    void BuildMesh(engine::MeshBuilder& mesh) override;

private:
    void AddLight(engine::MeshBuilder& mesh) const;
    void AddLine(engine::MeshBuilder& mesh) const;
    engine::Color At(const ThreeColorsGradient& gradient, float x) const;

    Look look;
    bool isLight = false;
};

/// Shows all bars where the music says that they are.
class SeekBarView final : public engine::Component
{
    COMPONENT(SeekBarView)

public:
    void SetUp(Play* play, const StageMap& map);
    void Update();

private:
    struct Bar
    {
        Ref<engine::Node> light;
        Ref<engine::Node> line;
        Ref<engine::Node> subLabel; ///< The light that goes on where a sweep has ended.
        float way = -1;             ///< In cells, when it was last seen.
        int end = -1;               ///< Of the sweep in which it was last seen.
        bool isHorizontal = true;
        double leftAt = -1; ///< When the sweep ended, in ticks; -1 when nothing shows of it.
        float leftFrom = 0;
    };
    void MakeBars(std::size_t count);
    void Place(const SeekBar& bar, const Bar& parts);
    void ShowSubLabel(const SeekBar& bar, Bar& parts);
    void PlaceAt(engine::Node& node, const SeekBar& bar, float way) const;

    Ref<Play> play;
    Ref<engine::Node> lightTemplate;
    Ref<engine::Node> lineTemplate;
    std::vector<Bar> bars;
    std::pair<int, int> columns{0, 9};
    std::pair<int, int> lines{0, 7};
};

} // namespace k7n::Puzzle
