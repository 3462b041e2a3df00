#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/LatePicture.h"
#include "client/ui/icons/RewardIcons.h"
#include "engine/text/Label.h"
#include "schema/enums/Items.h"

#include <vector>

namespace k7n {
class ITable;
class ITextUtil;
class IUserData;
class MainButton;
struct MstDirectReward;
struct MstGachaButton;
} // namespace k7n

namespace k7n::Gacha {

/// What a draw costs, on its button, and the bubble above it.
class GachaCostInfoBar : public engine::Component
{
    COMPONENT(GachaCostInfoBar)

public:
    void Show(const MstGachaButton& button);
    void SetFreeGachaText();

private:
    struct Cost
    {
        Ref<engine::Node> group;
        Ref<engine::Image> icon;
        Ref<engine::Label> count;
        FIELDS(group, icon, count)
        LatePicture picture;
    };
    /// Nothing is shown of a cost of 0.
    void SetCost(Cost& cost, ItemId item, std::int64_t count);
    void SetFukidashi(const std::string& text);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ITextUtil> textUtil;
    Cost ticket; ///< Tickets, and whatever else is no crystal.
    Cost crystal;
    Ref<engine::Label> freeText;
    Ref<engine::Label> freeGachaTimesPerDayText;
    Ref<engine::Node> fukidashi;
    Ref<engine::Label> fukidashiText;
    Own<engine::Sprite> defaultImage;
};

/// The step of a step-up gacha that comes next, and what it gives besides the cards.
class StepGachaInfoBar : public engine::Component
{
    COMPONENT(StepGachaInfoBar)

public:
    /// With the way to what explains the steps. It hides when it has nothing to tell.
    void Init(const MstGachaButton& button, const std::vector<const MstDirectReward*>& rewards,
              Delegate<void()> ShowStepUpInfo);
    /// For the question before a draw.
    void InitQuestion(const MstGachaButton& button, const std::vector<const MstDirectReward*>& rewards);
    /// One icon for each reward; honors and music have none here.
    static void ShowRewards(const std::vector<const MstDirectReward*>& rewards,
                            const RewardContentIcon& icon);

private:
    void Show(const MstGachaButton& button, int titleId, const std::string& text,
              const std::vector<const MstDirectReward*>& rewards);

    Inject<ITextUtil> textUtil;
    Ref<engine::Label> titleText;
    Ref<engine::Label> stepText;
    Ref<MainButton> infoButton;
    Ref<RewardContentIcon> rewardIcon; ///< A template.
};

/// The points of the chosen gacha, and the way to where they are spent.
class GachaExchangeInfoBar : public engine::Component
{
    COMPONENT(GachaExchangeInfoBar)

public:
    static constexpr std::uint32_t MaxExchangePt = 999'999;
    void Init(Delegate<void()> ToExchangeShop);
    void SetInfo(std::uint32_t exchangePt, const std::string& exchangePtName);

private:
    Ref<engine::Label> exchangePtText;
    Ref<engine::Image> exchangePtIcon;
    Own<engine::Sprite> defaultImage;
    Ref<MainButton> exchangeButton;
    LatePicture picture;
};

} // namespace k7n::Gacha
