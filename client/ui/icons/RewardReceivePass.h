#pragma once

#include "client/ui/PopUp.h"
#include "client/ui/icons/RewardIcons.h"

#include <span>
#include <vector>

namespace engine {
class CanvasGroup;
class Label;
class ScrollView;
} // namespace engine

namespace k7n::PuzzleMap {

/// A reward on a card of its own, which fades in.
class PuzzleMapAchievementRewardItem : public engine::Component
{
    COMPONENT(PuzzleMapAchievementRewardItem)

public:
    void SetItem(RewardTypeCode rewardTypeCode, RewardTargetId rewardTargetId, std::uint32_t count);
    void FadeIn(float duration);

private:
    Inject<IRewardUtil> rewardUtil;
    Ref<RewardContentIcon> rewardContentIcon;
    Ref<engine::Label> itemNameText;
    Ref<engine::CanvasGroup> canvasGroup;
};

} // namespace k7n::PuzzleMap

namespace k7n {

/// What the rewards are for.
enum class RewardReceivePopupType : std::int32_t
{
    Shop = 0,
    BeginnerMission = 1,
    PuzzleMapAchievement = 2,
    PassPreview = 3 ///< Nothing was granted: these can be had.
};

/// Presents rewards in a row, one after another. They have been granted before.
///
///     container->CreatePopup<ZembriPassRewardReceivePass>()->OpenAchievementRewardPopup(groups, ...);
class ZembriPassRewardReceivePass : public PopUpBase
{
    COMPONENT(ZembriPassRewardReceivePass)

public:
    void OpenAchievementRewardPopup(std::span<const DirectRewardGroupId> directRewardGroupIds,
                                    RewardReceivePopupType type, bool shouldCombineDuplicates,
                                    Delegate<void()> onCloseAction);
    void OpenAchievementRewardPopup(DirectRewardGroupId directRewardGroupId, RewardReceivePopupType type,
                                    bool shouldCombineDuplicates, Delegate<void()> onCloseAction)
    {
        OpenAchievementRewardPopup({&directRewardGroupId, 1}, type, shouldCombineDuplicates,
                                   std::move(onCloseAction));
    }
    /// Not as a pop-up, the window stands in a screen that shows and hides it, perhaps without its own
    /// ground.
    void OpenAchievementRewardPopup(const std::vector<RewardContent>& rewards, RewardReceivePopupType type,
                                    Delegate<void()> onCloseAction, bool isAutoClose, bool isPopUp,
                                    bool isUseBase);
    void CurtainCallBack() override { Close().Forget(); }

    /// Where cards stand in the row, which scrolls when there are more than five.
    static float GetContentSize(int contentCount, bool isScrollable);
    static engine::Vec2 GetItemPosition(int index, int contentCount);

private:
    static int TitleOf(RewardReceivePopupType type);
    void InitWindow(RewardReceivePopupType type, Delegate<void()> onCloseAction, bool isUseBase);
    void ShowReward(const std::vector<RewardContent>& rewards);
    Task<> Present(int count);
    Task<> Close();

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Ref<engine::Node> rewardReceiveObj;
    Ref<MainButton> okBtn;
    Ref<engine::CanvasGroup> okButtonCanvasGroup;
    Ref<engine::ScrollView> rewardReceiveScroll;
    Ref<engine::Node> rewardReceiveScrollContent;
    Ref<PuzzleMap::PuzzleMapAchievementRewardItem> rewardReceiveItemPrefab;
    Ref<engine::Label> titleText;
    Ref<engine::Node> baseObj;
    Ref<engine::Node> windowBaseRect;
    engine::Vec2 WindowBaseRewardModeSize{2000, 670};

    Delegate<void()> onCloseAction;
    bool isAutoClose = false;
    bool isPopUp = true;
    bool isSeen = false; ///< Where it is no pop-up: the first tap counts.
    std::vector<Ref<PuzzleMap::PuzzleMapAchievementRewardItem>> cards;
};

} // namespace k7n
