#pragma once

#include "engine/draw/Graphic.h"
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/screen/PuzzleSprites.h"

namespace k7n::Puzzle {

using engine::Ref;

/// The ground below the pieces: glass within the frame, and a place for each cell.
class MazeGround final : public engine::Graphic
{
    COMPONENT(MazeGround)

public:
    void SetStage(const StageMap& value, bool isDarkMode);
    void BuildMesh(engine::MeshBuilder& mesh) override;

private:
    void AddGlass(engine::MeshBuilder& mesh, int x, int y) const;
    engine::Color ColorAt(engine::Vec2 cell) const;

    StageMap map;
    bool isDark = false;
};

/// The line around the usable cells.
class MazeFrame final : public engine::Graphic
{
    COMPONENT(MazeFrame)

public:
    void SetStage(const StageMap& value, const PuzzleSprites& sprites);
    void BuildMesh(engine::MeshBuilder& mesh) override;

private:
    StageMap map;
    PuzzleSprites::Row<5> tiles;
    bool isFlare = false; ///< The light that it gets with each beat.
};

/// The board's base, for the map in play.
class StageController final : public engine::Component
{
    COMPONENT(StageController)

public:
    void SetStage(const StageMap& map, const PuzzleSprites& sprites, bool isDarkMode);
    /// `light` goes from 1, with the beat, to 0.
    void PlayBeat(float light);

private:
    Ref<MazeGround> ground;
    Ref<MazeFrame> frame;
    Ref<MazeFrame> flare;
};

} // namespace k7n::Puzzle
