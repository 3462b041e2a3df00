#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/services/Puzzle.h"
#include "client/ui/LatePicture.h"

namespace engine {
class Graphic;
class Image;
class Label;
} // namespace engine

namespace k7n {

class ITable;

/// One goal of a stage: so many pieces of a kind, or a score with the rank that it stands for.
class TargetPieceContent : public engine::Component
{
    COMPONENT(TargetPieceContent)

public:
    void SetTarget(int id, int count);
    void SetScoreTarget(const PuzzlePrototype::ScoreInfo& scoreInfo, int value);
    void SetColor(const engine::Color& color);
    void SetHide();

    /// The place of a score among the rank's pictures: 0 for SS, 6 for E.
    static std::size_t RankOf(int value, int ssRank);

private:
    void Show(int value);

    Inject<ITable> table;
    Inject<IStageUtil> stageUtil;
    Ref<engine::Image> targetImage;
    Ref<engine::Node> targetBaseObj;
    Ref<engine::Graphic> targetCountBaseImage;
    Ref<engine::Label> targetCount;
    Own<engine::Sprite> defaultSprite;
    std::vector<Own<engine::Sprite>> scoreSprites;
    std::vector<Own<engine::Sprite>> moyamoyaTargetSprites;
    LatePicture picture;
};

/// Fills a row of these with the goals of a stage, as far as there is room. Gives their number.
std::size_t ShowTargets(const std::vector<Ref<TargetPieceContent>>& row,
                        const PuzzlePrototype::StageInfo* stage, CardAttributeCode attribute);

} // namespace k7n
