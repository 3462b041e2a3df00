/*
 * Declares the model, view and presenter of the screen where a lent card is chosen, and the scope
 * that ties them together. Model and view don't know each other: each has delegates that the
 * presenter fills with the other's methods. What must outlast a visit, such as LastTeam, lives in
 * the sceneDataPack and not in members.
 */
#pragma once

#include "client/frame/packs/Puzzle.h"
#include "client/ui/PopUp.h"
#include "client/ui/TouchBlock.h"
#include "game/teams/SupportCardList.h"

#include <optional>

namespace k7n {
class DefaultCanvasFadeController;
class ICharacterUtil;
class IFriendUtil;
class IUserData;
class LabelReturnButton;
class SceneLoaderManager;
} // namespace k7n

namespace k7n::SupportCard {

/// What the team screen showed, when the player comes back for another card.
struct LastTeam
{
    std::uint8_t number = 0;
    // Empty if no draft came along, and again once it has been handed to the team screen of a
    // puzzle.
    std::optional<TeamSetting::PlayDraft> draft;
};

/// Where a player borrows a card before a puzzle.
class SupportCardSelectSceneModel : public Model
{
public:
    Delegate<void()> ShowCards;
    Delegate<void(std::string, float)> SetTitleAndSpace;
    Delegate<void(bool)> CloseSupportCardSelect; ///< Whether to ask first.
    /// A follow has ended: well, or not.
    Delegate<void(Own<SupportCardData>, bool)> OnFollowEnd;

    void Initialize() override {}
    void AfterBind() override;
    void ReceiveData(const std::any& data) override;

    // Replaces the kept lenders, sets the category by the stage and then calls ShowCards.
    Task<> SupportUserListUpdate();
    void SelectSupportCard(Own<SupportCardData> card);
    void OpenCardDetailsScene(Own<SupportCardData> card);
    void OpenProfile(const SupportCardData& card);
    void Follow(Own<SupportCardData> card, bool isFollowing);
    void Close();

private:
    SupportCardSelectSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<SupportCardSelectSceneDataPack>();
    }
    void SetTitle();
    CardAttributeCode StageAttribute();
    // A reference into the pack, so writing through it changes what is kept.
    LastTeam& Last() { return sceneDataPack->Kept<LastTeam>(); }

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ITextUtil> textUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<IFriendUtil> friendUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

// Holds the chosen order and the pending follow. The lenders, category and direction are in the
// Shelf, which the list reads by itself.
class SupportCardSelectSceneView : public PopUpBase
{
    COMPONENT(SupportCardSelectSceneView)

public:
    Delegate<Task<>()> RefreshSupportAction;
    Delegate<void(Own<SupportCardData>)> SelectSupportCardAction;
    Delegate<void(Own<SupportCardData>)> OnOpenSupportCardDetails;
    Delegate<void(const SupportCardData&)> OnOpenProfile;
    Delegate<void(Own<SupportCardData>, bool)> OnFollow;
    Delegate<void()> OnBackBtnClick;

    void Initialize() override;
    void AfterBind() override;

    void SetTitleAndSpace(const std::string& title, float spacing);
    // Takes no cards, because the list reads them from the Shelf; the model has to fill that
    // first.
    void ShowCards() { supportCardSelect->RefreshView(initialSortType); }
    void OnBack(bool asksFirst);
    void ShowFollow(Own<SupportCardData> card, bool isDone);

private:
    void Follow(Own<SupportCardData> card, bool isFollowing);
    void OpenSupportCardSortFilter();
    Task<> RefreshBtn_OnClick();
    void Close();

    Inject<ITutorialUtil> tutorialUtil;
    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<SupportCardListContentLoop> supportCardSelect;
    Ref<MainButton> refreshBtn;
    Ref<engine::Image> refreshBtnMask; ///< Empties while the button rests.
    // Despite its name it follows each confirmed choice, so later refreshes use the latest order.
    SortType initialSortType{};
    std::optional<TouchBlock::Hold> following; ///< Until the server has answered.
};

// BindToModel fills the model's delegates with the view's methods, and BindToView does the
// reverse. A new delegate on either side needs its line there.
class SupportCardSelectScenePresenter
    : public Presenter<SupportCardSelectSceneView, SupportCardSelectSceneModel>
{
public:
    explicit SupportCardSelectScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class SupportCardSelectSceneLifeTimeScope
    : public MVPLifetimeScope<SupportCardSelectScenePresenter, SupportCardSelectSceneModel,
                              SupportCardSelectSceneView>
{
    COMPONENT(SupportCardSelectSceneLifeTimeScope)
};

} // namespace k7n::SupportCard
