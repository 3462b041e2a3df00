#pragma once

#include "client/frame/ReceiveData.h"
#include "client/ui/lists/LoopList.h"
#include "engine/draw/Image.h"
#include "schema/enums/Puzzle.h"

namespace engine {
class Label;
}

namespace k7n {
class GeneralRewardContentIcon;
class ITextUtil;
class MainButton;
} // namespace k7n

namespace k7n::StaffData {

enum class NiceBonusType : std::int32_t
{
    CastSong = 1,
    Story = 2,
    Reward = 3
};

/// What comes with a number of Nice: a stage with a song of the character's, a story of his, or a reward.
struct NiceBonusInfo : engine::Object
{
    NiceBonusType type{};
    std::uint32_t KeyNiceCount = 0;
    bool IsComplete = false; ///< There are enough.
    bool IsReceived = false; ///< Or read.
    bool isNew = false;
    std::string Text;
    // Of a song.
    k7n::PuzzleMapId PuzzleMapId{};
    k7n::PuzzleStageNo PuzzleStageNo{};
    PuzzleType CastSongPuzzleType{};
    // Of a reward.
    k7n::NiceBonusSequenceNo NiceBonusSequenceNo{};
    k7n::DirectRewardGroupId DirectRewardGroupId{};
    GeneralRewardContent reward;
};
using NiceBonus = Own<NiceBonusInfo>;

class StaffDataNiceBonusContent : public LoopContentBase<NiceBonus>
{
    COMPONENT(StaffDataNiceBonusContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData();

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Node> completeMark;
    Ref<engine::Node> newMark;
    Ref<engine::Node> shadow;
    Ref<engine::Label> keyText;
    Ref<engine::Graphic> keyMark;
    Ref<engine::Label> titleText;
    Ref<engine::Node> storyIcon;
    Ref<engine::Node> castSongIcon;
    Ref<GeneralRewardContentIcon> rewardIcon;
    Ref<engine::BoxGraphic> frame;
    Ref<MainButton> actionButton;
    Ref<MainButton> greyedButton;
    engine::Color activeColor;
    engine::Color closeColor;
    engine::Color nonCompleteColor;
};

class StaffDataNiceBonusContentLoop
    : public ShowingList<ContentLoopVertical<NiceBonus>, StaffDataNiceBonusContent>
{
    COMPONENT(StaffDataNiceBonusContentLoop)

public:
    void UpdateState(const NiceBonus& bonus);
};

} // namespace k7n::StaffData
