#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/Values.h"
#include "schema/enums/Puzzle.h"
#include "schema/enums/Stories.h"
#include "schema/files/Stage.h"

#include <any>

namespace k7n {

/// What a team is about to play. Its class tells where the stage belongs.
struct StageData : engine::Object
{
    engine::Shared<PuzzlePrototype::StageInfo> StageInfo;
};

/// A stage of a puzzle map.
struct PuzzleStageData : StageData
{
    k7n::PuzzleMapId PuzzleMapId{};
    k7n::PuzzleStageNo PuzzleStageNo{};
    k7n::PuzzleType PuzzleType{};
};

/// The puzzle of a story section.
struct StoryStageData : StageData
{
    k7n::StoryTypeCode StoryTypeCode{};
    k7n::StoryTargetBaseId StoryTargetBaseId{};
    k7n::StoryTargetChapterId StoryTargetChapterId{};
    k7n::StoryTargetSectionNo StoryTargetSectionNo{};
    std::any StorySceneDataPack; ///< The story player's arguments.
    bool HasRead = false;
};

/// The guided first puzzle.
struct TutorialPuzzleStageData : StageData
{
};

} // namespace k7n
