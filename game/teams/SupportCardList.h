#pragma once

#include "client/frame/services/Cards.h"
#include "client/ui/PopUp.h"
#include "client/ui/icons/HonorContent.h"
#include "client/ui/lists/FadeInList.h"
#include "client/user/UserTables.h"

namespace k7n {
class CardContent;
class IEventUtil;
class ITextUtil;
class ITutorialUtil;
class MainButton;
class MainSortFilterButton;
class SimpleToggle;
class TextScroll;
} // namespace k7n

/// The cards that other players lend.
namespace k7n::SupportCard {

enum class SortType : std::int32_t
{
    SumParam = 0,
    Rarity = 1,
    Level = 2,
    Rank = 3, ///< Of the player.
    Login = 4,
    Character = 5
};

/// Each player lends a card of each attribute.
using Candidates = std::vector<Own<SupportCardData>>;
Candidates CardsOf(const engine::List<FriendInfoData>& friends, CardAttributeCode attribute);
void Sort(Candidates& cards, SortType type, bool isReversed, ICardUtil& cardUtil, const ITable& table);

/// What the player sees of them.
struct Shelf
{
    engine::List<FriendInfoData> friends;
    CardAttributeCode category = CardAttributeCode::All;
    bool isDesc = false;
};

class SupportCardContent : public LoopContentBase<Own<SupportCardData>>
{
    COMPONENT(SupportCardContent)

public:
    /// The callbacks: the row, the card, the card held, follow, follow no longer.
    void Init(const Callbacks& callbacks) override;
    void ShowData(SortType sortType);
    void SetFollowToggleStatus();

private:
    void SetSortLabel(SortType sortType);
    bool IsFollowed() const;
    std::string TimeSinceLogin() const;

    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;
    Inject<IEventUtil> eventUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Ref<MainButton> baseBtn;
    Ref<CardContent> cardIcon;
    Ref<engine::Graphic> ground; ///< Wears the character's colour.
    Ref<HonorContent> honorContent;
    Ref<MainButton> followBtn;
    Ref<engine::Node> followObj; ///< The player doesn't follow yet.
    Ref<engine::Node> followedObj;
    Ref<engine::Label> userNameText;
    Ref<engine::Label> userRankText;
    Ref<TextScroll> leaderSkillText;
    Ref<engine::Label> sumParamText;
    Ref<engine::Label> sortTypeText;
    Ref<engine::Label> sortDetailsText;
};

class SupportCardListContentLoop : public FadeInContentLoopVertical<Own<SupportCardData>>
{
    COMPONENT(SupportCardListContentLoop)

public:
    void SetUp(Callbacks callbacks, Delegate<void()> sortButton);
    void RefreshView(SortType type);
    void SetFollowToggleStatus(const SupportCardData& card);

protected:
    void ContentSetInfo(Content& item, const Own<SupportCardData>& card) override;

private:
    Shelf& Shown() { return screen->Kept<Shelf>(); }

    Inject<SceneDataPack> screen;
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    std::vector<Ref<SimpleToggle>> CategoryToggle; ///< All, sun, moon, star.
    Ref<MainSortFilterButton> sortFilterBtn;
    Ref<engine::Node> emptyObj;
    SortType sortType = SortType::SumParam;
};

class SupportCardSelectSortPopUp : public PopUpBase
{
    COMPONENT(SupportCardSelectSortPopUp)

public:
    void Open(SortType sortType, Delegate<void(SortType)> confirm);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    void Choose(SortType type);

    std::vector<Ref<SimpleToggle>> toggles; ///< In the order of the types.
    Ref<MainButton> cancelButton;
    Ref<MainButton> okButton;
    SortType currentSortType{};
};

/// Whether to leave the puzzle of a story.
class SupportCloseConfirm : public PopUpBase
{
    COMPONENT(SupportCloseConfirm)

public:
    void Open(Delegate<void()> action);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Ref<MainButton> cancelBtn;
    Ref<MainButton> okBtn;
};

} // namespace k7n::SupportCard
