/*
 * Declares the popups shown after skipped plays, one each for rewards, the event and ranks, on a
 * base that handles moving on. A page is filled and opened by a single Init, whose last argument
 * runs after the page has left, so a caller can open the next page from there. The list and card
 * classes only draw what their page gives them.
 */
#pragma once

#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "client/ui/lists/LoopList.h"
#include "game/teams/TeamRules.h"
#include "schema/messages/Player.h"
#include "schema/messages/Puzzle.h"

namespace engine {
class Image;
class Label;
class Slider;
} // namespace engine

namespace k7n {
class CardContent;
class GeneralRewardContentIcon;
class IEventUtil;
class IParamUtil;
class MainButton;
} // namespace k7n

/// What skipped plays have brought, page by page.
namespace k7n::TeamSetting {

/// A page: its button, or a tap beside it, leads on once it has gone.
class SkipResultPage : public PopUpBase
{
    COMPONENT_BASE(SkipResultPage)

public:
    // Relies on Show having stored the callback; the page's button is wired to this method as
    // well.
    void CurtainCallBack() override { Leave(callback).Forget(); }

protected:
    // To be called last in a page's Init, since it opens the window and the labels should be
    // filled by then.
    void Show(Delegate<void()> next);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Ref<MainButton> nextBtn;

private:
    // Private, so pages can set it only through Show.
    Delegate<void()> callback;
};

// One row of the reward list. The flags do no more than switch its two labels, and ListRewards
// never sets both on the same row.
struct SkipResultItemData : engine::Object
{
    // Shared with the drop message, so rows don't copy the reward. Never null in a row made by
    // ListRewards, and ShowData relies on that.
    engine::Shared<k7n::RewardContent> rewardContent;
    bool isFirstReward = false;
    bool isEventReward = false;
};
class SkipResultItemContent : public LoopContentBase<Own<SkipResultItemData>>
{
    COMPONENT(SkipResultItemContent)

public:
    void ShowData();

private:
    Ref<GeneralRewardContentIcon> rewardContentIcon;
    Ref<engine::Node> firstDropLabel;
    Ref<engine::Node> eventDropLabel;
};
class SkipResultItemContentLoop
    : public ShowingList<ContentLoopVertical<Own<SkipResultItemData>>, SkipResultItemContent>
{
    COMPONENT(SkipResultItemContentLoop)
};

class SkipResultItemPopUp : public SkipResultPage
{
    COMPONENT(SkipResultItemPopUp)

public:
    // The number of pages is passed in because this page can't know which others will follow.
    void Init(const PuzzleRewardDropInfo& drop, const PuzzleRewardOtherInfo& other, int pages,
              Delegate<void()> next);
    // Static and free of the page's state: it depends on the drop message alone and returns an
    // empty list if that holds no rewards.
    static std::vector<Own<SkipResultItemData>> ListRewards(const PuzzleRewardDropInfo& drop);

private:
    Ref<engine::Label> pageText;
    Ref<engine::Label> currentCoin;
    Ref<engine::Label> rewardCoin;
    Ref<SkipResultItemContentLoop> skipResultItemContentLoop;
};

class SkipResultEventPopUp : public SkipResultPage
{
    COMPONENT(SkipResultEventPopUp)

public:
    // Takes the rank and the stage to work out the points for clearing, and bonusRates to show the
    // percentage for the event's item.
    void Init(const PuzzleRewardDropInfo& drop, const MstPuzzleStage& stage, EventId event,
              const engine::Dictionary<ItemId, std::uint32_t>& bonusRates, PuzzleScoreRank rank,
              Delegate<void()> next);

private:
    // Apart from Init because it waits for each picture, while the labels can be set at once.
    Task<> ShowIcons(EventId event);

    Inject<IEventUtil> eventUtil;
    Ref<engine::Label> getEventPoint;
    Ref<engine::Label> eventPointRate;
    Ref<engine::Label> totalEventPoint;
    Ref<engine::Label> totalEventStamina;
    Ref<engine::Image> eventPointIcon;
    Ref<engine::Image> eventStaminaIcon;
};

/// A card of the team, before and after.
class SkipResultRankCardContent : public engine::Component
{
    COMPONENT(SkipResultRankCardContent)

public:
    // Compares the old and new values within one message, so it needs nothing from the user's
    // tables.
    void Init(const CharacterCardRankInfo& info);

private:
    Ref<CardContent> cardContent;
    Ref<engine::Node> levelUpText;
    Ref<engine::Node> rankUpMark;
    Ref<engine::Label> oldRank;
    Ref<engine::Label> newRank;
    Ref<engine::Label> getExp;
    Ref<engine::Label> totalExp;
    Ref<engine::Label> totalNice;
    Ref<engine::Label> newNice;
    Ref<engine::Slider> expSlider;
};

class SkipResultRankPopUp : public SkipResultPage
{
    COMPONENT(SkipResultRankPopUp)

public:
    // The page number also serves as the total, so this has to be the last page.
    void Init(int page, const ParamInfo& param, const std::vector<CharacterCardRankInfo>& cards,
              Delegate<void()> next);

private:
    // Holds the figures from before the plays until Init has read them and clears the cache.
    Inject<IParamUtil> paramUtil;
    Ref<engine::Label> pageText;
    Ref<engine::Label> oldRank;
    Ref<engine::Label> newRank;
    Ref<engine::Label> totalExp;
    Ref<engine::Node> rankUpMark;
    Ref<engine::Slider> expSlider;
    // The card slots of the layout; their number limits how many cards can be shown.
    std::vector<Ref<SkipResultRankCardContent>> contents;
};

/// How full a gauge is between two levels; full at the last one.
float PartOfLevel(std::uint32_t exp, std::pair<std::uint32_t, std::uint32_t> bounds);

} // namespace k7n::TeamSetting
