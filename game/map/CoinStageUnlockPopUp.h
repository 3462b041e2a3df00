#pragma once

#include "client/ui/PopUp.h"
#include "engine/draw/Image.h"
#include "schema/messages/PuzzleRecords.h"

namespace engine {
class Animator;
class Label;
} // namespace engine

namespace k7n {
class IMusicUtil;
class ITable;
class MainButton;
} // namespace k7n

namespace k7n::PuzzleMap {

/// Celebrates a stage that gives coins. It takes a tap once everything has been said.
class CoinStageUnlockPopUp : public PopUpBase
{
    COMPONENT(CoinStageUnlockPopUp)

public:
    void Init(PuzzleMapId map, const PuzzleStageInfo& stage, Delegate<void()> onClose);

private:
    Task<> Run();
    Task<> BeforeLeaving() override;

    Inject<ITable> table;
    Inject<IMusicUtil> musicUtil;
    Ref<engine::Animator> allClearAnimator;
    Ref<engine::Image> attributeImage;
    std::vector<Own<engine::Sprite>> attributeSprites; ///< By `CardAttributeCode`.
    Ref<engine::Label> musicNameText;
    Ref<MainButton> screenButton;
    Delegate<void()> onClose;
    bool isTouchable = false;
};

} // namespace k7n::PuzzleMap
