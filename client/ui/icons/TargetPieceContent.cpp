/*
 * Fills a stage's row of goals. ShowTargets hides the whole row, then gives each goal its own slot
 * with the attribute's colour, a number and a picture. A goal that names a piece gets the piece's
 * sprite, and one without a piece gets the picture of the score's rank. Pictures go through
 * `picture`, with `defaultSprite` when nothing better is known.
 */
#include "client/ui/icons/TargetPieceContent.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/UtilText.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/files/Stage.h"
#include "schema/master/Pieces.h"

#include <algorithm>
#include <array>

namespace k7n {

REGISTER_COMPONENT(TargetPieceContent, Component, targetImage, targetBaseObj, targetCountBaseImage,
                   targetCount, defaultSprite, scoreSprites, moyamoyaTargetSprites)

void TargetPieceContent::Show(int value)
{
    targetBaseObj->SetActive(true);
    targetCount->SetText(Util::GroupDigits(value));
}

void TargetPieceContent::SetHide()
{
    targetBaseObj->SetActive(false);
}

void TargetPieceContent::SetColor(const engine::Color& color)
{
    targetCountBaseImage->SetColor(color);
}

void TargetPieceContent::SetTarget(int id, int count)
{
    Show(count);
    // A sprite from `stageUtil` goes before the piece's own, so the master table isn't asked then.
    if (const auto hidden = stageUtil->GetMoyaMoyaPieceIconSprite(id, moyamoyaTargetSprites)) {
        picture.Show(targetImage, hidden);
        return;
    }
    const MstPieceInfo* piece = table->MstPieceInfoTable->TryFindByPieceInfoId(static_cast<PieceInfoId>(id));
    if (piece)
        picture.Show(targetImage, std::string(piece->MainSprite), defaultSprite);
    else
        picture.Show(targetImage, defaultSprite);
}

std::size_t TargetPieceContent::RankOf(int value, int ssRank)
{
    // Shares of the SS score, falling, so the loop stops at the first border that the value
    // reaches. With 30000 for SS, 20000 misses 30000, 24990 and 20010 but reaches 15000, which
    // gives 3. Below the last border the result is 6.
    constexpr std::array borders{1.0F, 0.833F, 0.667F, 0.5F, 0.333F, 0.167F};
    std::size_t rank = 0;
    while (rank < borders.size() && static_cast<float>(value) < static_cast<float>(ssRank) * borders[rank])
        ++rank;
    return rank;
}

void TargetPieceContent::SetScoreTarget(const PuzzlePrototype::ScoreInfo& scoreInfo, int value)
{
    Show(value);
    const std::int32_t* best = scoreInfo.scoreRank.Find("ssRank");
    // Without an SS border the rank lies just past the pictures, which selects `defaultSprite`
    // below.
    const std::size_t rank = best ? RankOf(value, *best) : scoreSprites.size();
    picture.Show(targetImage, rank < scoreSprites.size() ? scoreSprites[rank] : defaultSprite);
}

std::size_t ShowTargets(const std::vector<Ref<TargetPieceContent>>& row,
                        const PuzzlePrototype::StageInfo* stage, CardAttributeCode attribute)
{
    for (const auto& content : row)
        content->SetHide();
    // No stage gives 0, and goals beyond the row's length are dropped.
    const std::size_t count = stage ? std::min(stage->targetInfoList.size(), row.size()) : 0;
    const engine::Color color =
        attribute == CardAttributeCode::None ? ColorUtil::BaseColor : ColorUtil::GetAttributeColor(attribute);
    for (std::size_t i = 0; i < count; ++i) {
        const PuzzlePrototype::TargetInfo& target = *stage->targetInfoList[i];
        row[i]->SetColor(color);
        // A target id of 0 marks a score goal.
        target.targetId != 0 ? row[i]->SetTarget(target.targetId, target.value)
                             : row[i]->SetScoreTarget(stage->scoreInfo, target.value);
    }
    return count;
}

} // namespace k7n
