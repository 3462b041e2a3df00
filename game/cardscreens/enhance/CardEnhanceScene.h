/*
 * Declares the model, view, presenter and lifetime scope of the card enhancement screen. The model
 * sends each choice to the server and reports what follows only through its delegates, so it holds
 * no reference to the view. The view keeps one component for each tab and plays the animations.
 * Both work on an `EnhanceCardData`, which the model creates in `Initialize` and announces through
 * `SetEnhanceCardData` before it raises its other delegates.
 */
#pragma once

#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/PopUp.h"
#include "game/cardscreens/enhance/ExpTabs.h"
#include "game/cardscreens/enhance/LimitBreakTab.h"
#include "game/cardscreens/enhance/RevisionTab.h"
#include "game/cardscreens/enhance/SkillTab.h"

namespace k7n {
class AudioManager;
class ApiCall;
class CardThumbnail;
class IApiManager;
class IMusicUtil;
class IRewardUtil;
class IStoryUtil;
class ITutorialUtil;
class SceneLoaderManager;
class SimpleToggle;
class SkeletalController;
} // namespace k7n

/// Where a card becomes stronger.
namespace k7n::CardScreens {

/// The card's values at a glance.
class CardEnhanceStatusView : public ViewBaseInCardEnhance
{
    COMPONENT(CardEnhanceStatusView)

public:
    Delegate<void()> OpenCardDetailsAction;
    Delegate<void()> OpenFullScreenAction;

    void Initialize() override;
    void SetEnhanceCardData(Own<EnhanceCardData> card) override;
    void RefreachCardInfo() override;

private:
    Ref<CardThumbnail> cardThumbnail;
    Ref<CardHeadline> headline;
    Ref<CardStatusPanel> status;
    Ref<MainButton> cardDetailsBtn;
    Ref<MainButton> fullScreenBtn;
};

/// Sends the player's choices. Whatever the server refuses leaves everything as it was.
class CardEnhanceSceneModel : public Model
{
public:
    // What follows from an answer; the order is always sound, numbers, show.
    Delegate<void(Own<EnhanceCardData>)> SetEnhanceCardData;
    // Raised once, from `AfterBind`, with the items whose attribute is the card's own or `All`.
    // The amounts chosen are reset through `ClearLevelItems`, not by sending the list again.
    Delegate<void(ExpItems)> SetLevelItemList;
    Delegate<void(ExpItems)> SetStoryLevelItemList;
    // This list and the four cost lists after it are raised by every `RefreshCardInfo`, since the
    // price of the next step changes once a step has been taken.
    Delegate<void(UsedItems)> SetAutoSkillLevelItemList;
    Delegate<void(UsedItems)> SetSpSkillLevelItemList;
    Delegate<void(UsedItems)> SetCombinationLevelItemList;
    Delegate<void(const UsedItems&)> SetLimitBreakItemList;
    Delegate<void(UsedItems)> SetRevisionItemList;
    // Raised only after the server has accepted the items and before the refresh that follows. A
    // refused request leaves the player's selection in place.
    Delegate<void()> ClearLevelItems;
    Delegate<void()> ClearStoryLevelItems;
    // Raised last in `RefreshCardInfo`, when the new cost lists have already been handed over.
    Delegate<void()> RefreachAllViewCardInfo;
    // The flag tells whether the server reported a great success. The delegate is what should
    // follow the effect, and it is empty when no items came back.
    Delegate<void(bool, Delegate<void()>)> PlayEffectExpItem;
    // Unlike the one for level items, the delegate passed here is always set, because new stories
    // have to be looked for even when no items came back.
    Delegate<void(bool, Delegate<void()>)> PlayEffectStoryExpItem;
    Delegate<void(SkillLvUpAnimationType)> PlaySkillLvUpAnimation;
    // Carries the count from before the step; the new one is by then in the user data.
    Delegate<void(LimitBreakCount)> PlayLimitBreakAnimation;
    Delegate<void(CardEnhanceRevisionAnimationPopUp::Rewards, Delegate<void()>)> PlayRevisionAnimation;
    Delegate<void()> OpenRevision3PopUp;
    // Raised once the SP skill films have loaded, with the tab that the scene's data pack asks
    // for.
    Delegate<void(OpenTabType)> OpenTabTypeAction;
    Delegate<void()> FadeInUI;

    /// Throws for a card that the player doesn't have: a stale link may lead here.
    void Initialize() override;
    // Raises delegates straight away, so they must be bound by then. The base class's `AfterBind`
    // is not called here but near the end of `Appear`, after the films have loaded.
    void AfterBind() override;

    void ReturnScene();
    void OpenCardDetailsScene();
    void OpenFullScreenScene();
    void OpenStoryScene();
    // Starts the task and returns at once; the result shows only through the delegates.
    void CardLevelExpGiveWithItemAPI(UsedItems items) { GiveLevelExp(std::move(items)).Forget(); }
    void CardStoryExpGiveWithItemAPI(UsedItems items) { GiveStoryExp(std::move(items)).Forget(); }
    void CardAutoSkillLevelUpAPI();
    void CardSpSkillLevelUpAPI();
    void CardCombinationLevelUpAPI();
    void LimitBreakWithCardAPI(LimitBreakCount count);
    void LimitBreakWithItemAPI(LimitBreakCount count);
    void CardRevisionAPI() { Train().Forget(); }

private:
    // Loads the films, opens the tab, runs the base's `AfterBind` and then fades in the UI if the
    // pack asks for it.
    Task<> Appear();
    /// The films of the card's SP skill.
    Task<> LoadSpSkillMovie();
    // Works out all costs anew from the user data. Call it after each accepted step, and after any
    // change to `enhanceCardData`, so that the views draw the new state.
    void RefreshCardInfo();
    /// False when the server refused, or an earlier choice is still under way.
    Task<bool> Send(Own<ApiCall> call);
    Task<> GiveLevelExp(UsedItems items);
    Task<> GiveStoryExp(UsedItems items);
    // Shared by the three kinds of skill, which differ only in the call and in the animation type.
    Task<> RaiseSkill(Own<ApiCall> call, SkillLvUpAnimationType type);
    Task<> BreakLimit(Own<ApiCall> call);
    Task<> Train();
    void OpenItemReceiveScene(std::vector<Own<Item::ReceiveData>> items, Item::ItemReceiveWindowTextType text,
                              Delegate<void()> closeAction = {});
    void OpenNewStories();
    // The pack is the source of the card's id: `CardId` reads it each time instead of keeping a
    // copy.
    CardEnhanceSceneDataPack& Pack() { return sceneDataPack->GetData<CardEnhanceSceneDataPack>(); }
    CharacterCardId CardId() { return Pack().CharacterCardId; }

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<IRewardUtil> rewardUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Own<EnhanceCardData> enhanceCardData;
    // True while `Send` waits for an answer. One flag covers all kinds of steps, so a limit break
    // cannot start while a skill request is still out.
    bool isSending = false;
};

class CardEnhanceSceneView : public View
{
    COMPONENT(CardEnhanceSceneView)

public:
    Delegate<void()> ReturnScene;

    void Initialize() override;
    // Has to come before anything that uses `CardId`, which reads the stored card without checking
    // that there is one.
    void SetEnhanceCardData(Own<EnhanceCardData> card);
    void RefreshCardInfo();
    void SetTabType(OpenTabType tab);
    void FadeInUI() { canvasFade->Show().Forget(); }
    void OpenSkillLevelUpAnimation(SkillLvUpAnimationType type);
    // Takes the count from before the step, just as the model's `PlayLimitBreakAnimation` passes
    // it.
    void OpenLimitBreakAnimation(LimitBreakCount before);
    void OpenRevisionAnimation(const CardEnhanceRevisionAnimationPopUp::Rewards& rewards,
                               Delegate<void()> then);
    void OpenRevision3PopUp();

    CardEnhanceStatusView& Status() const { return *statusView; }
    CardEnhanceLevelUpView& Level() const { return *levelView; }
    CardEnhanceStoryLevelUpView& Story() const { return *storyView; }
    CardEnhanceSkillLevelUpView& Skill() const { return *skillView; }
    CardEnhanceRevisionView& Revision() const { return *revisionView; }
    CardEnhanceLimitBreakView& LimitBreak() const { return *limitBreakView; }

protected:
    void OnDestroy() override;

private:
    // Gives the tabs by their common base, so that a new card or a refresh can be passed to each
    // in the same way. The pointers own nothing; the `Ref` fields below hold the components.
    std::vector<ViewBaseInCardEnhance*> Tabs() const;
    void SetTabText(OpenTabType tab, int text, int alertText, bool hasBadge);
    void SetTutorial(OpenTabType tab);
    bool GetShouldTutorial(OpenTabType tab);
    Task<> ShowSoftPicture();
    /// The card's character, small, who is glad of each step.
    Task<> ShowActor(CharacterId character);
    void Act(std::string_view animation);
    void EndTutorial(TutorialSlideCode code);
    void OpenRewardInfo();
    void OpenSpSkillWithCombiDetails(Own<SpSkillWithCombiData> data);
    CharacterCardId CardId() const { return enhanceCardData->CharacterCardId; }

    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<ITextUtil> textUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<IUserData> userData;
    Inject<AudioManager> audio;

    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> canvasFade;
    Ref<MainButton> returnButton;
    Ref<Home::HomeInfoBar> infoBar;
    std::vector<Ref<SimpleToggle>> tabToggle; ///< In the order of `OpenTabType`.
    std::vector<Ref<engine::Node>> tabBadges;
    Ref<engine::Node> shareCardInfoObj; ///< The card beside all tabs but the first.
    Ref<CardThumbnail> cardThumbnail;
    Ref<engine::Image> softPicture; ///< The card, far behind everything.
    Ref<CardHeadline> headline;
    Ref<engine::Node> actorPlace;
    Ref<SkeletalController> actor;
    Ref<CardEnhanceStatusView> statusView;
    Ref<CardEnhanceLevelUpView> levelView;
    Ref<CardEnhanceStoryLevelUpView> storyView;
    Ref<CardEnhanceSkillLevelUpView> skillView;
    Ref<CardEnhanceRevisionView> revisionView;
    Ref<CardEnhanceLimitBreakView> limitBreakView;

    Own<EnhanceCardData> enhanceCardData;
    std::string voiceCueSheetName;
};

// Joins the two sides: the model's delegates to the view's methods and the view's delegates to the
// model's. Neither side knows the other's type.
class CardEnhanceScenePresenter : public Presenter<CardEnhanceSceneView, CardEnhanceSceneModel>
{
public:
    explicit CardEnhanceScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class CardEnhanceSceneLifeTimeScope
    : public MVPLifetimeScope<CardEnhanceScenePresenter, CardEnhanceSceneModel, CardEnhanceSceneView>
{
    COMPONENT(CardEnhanceSceneLifeTimeScope)
};

} // namespace k7n::CardScreens
