/*
 * Shows the music name and attribute picture of a coin stage in a popup with three animations: one
 * to enter, one that loops while it waits and one to leave. Init fills the window and starts Run,
 * and a tap counts only after the first animation has ended.
 */
#include "game/map/CoinStageUnlockPopUp.h"

#include "client/frame/services/MusicUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "engine/anim/Animator.h"
#include "engine/core/Loop.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/PuzzleStages.h"

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(CoinStageUnlockPopUp, PopUpBase, allClearAnimator, attributeImage, attributeSprites,
                   musicNameText, screenButton)

void CoinStageUnlockPopUp::Init(PuzzleMapId map, const PuzzleStageInfo& stage, Delegate<void()> closed)
{
    onClose = std::move(closed);
    const MstPuzzleStage& row = table->MstPuzzleStageTable->FindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        map, stage.PuzzleStageNo, stage.PuzzleType);
    const auto attribute = static_cast<std::size_t>(row.CardAttributeCode);
    // A code without a picture leaves the image as it is.
    if (attribute < attributeSprites.size())
        attributeImage->SetSprite(attributeSprites[attribute]);
    musicNameText->SetText(musicUtil->GetMusicDisplayName(row.MusicPuzzleStageId).first);
    screenButton->OnClick.Set(Bind(this, [this] {
        if (isTouchable)
            Leave(onClose).Forget();
    }));
    OpenWindow().Forget();
    Run().Forget();
}

Task<> CoinStageUnlockPopUp::Run()
{
    co_await allClearAnimator->PlayToEnd("allclear_in", 0, DestroyToken());
    allClearAnimator->Play("allclear_loop");
    // Must come after the wait, or a tap could start the leaving animation during the entry.
    isTouchable = true;
}

Task<> CoinStageUnlockPopUp::BeforeLeaving()
{
    PlaySE(CommonSE::Decision);
    // Returned as a task, so that leaving can wait for the animation.
    return allClearAnimator->PlayToEnd("allclear_out", 0, DestroyToken());
}

} // namespace k7n::PuzzleMap
