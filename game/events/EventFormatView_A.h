/*
 * Declares the body of the event screen, a view whose Initialize is empty and which gets its start
 * from SetUpViewForEventA instead. No method takes an event id: the chosen event is reached
 * through Pack() and Id(), which look into the scene's data pack at each call. What the view keeps
 * of the event between calls sits in a few plain fields near the end, from eventStatus to
 * hasEnded. EventHomeSceneView owns the order: setup once it is bound, Refresh after that.
 */
#pragma once

#include "client/frame/CardData.h"
#include "client/frame/packs/Events.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/LatePicture.h"
#include "client/ui/NotificationBadge.h"
#include "client/ui/PopUp.h"
#include "schema/Forward.h"

#include <array>
#include <vector>

namespace k7n {
// Forward declarations are enough here, as these types appear only as Inject arguments and in a
// return type. A source that calls them has to include their headers.
class IErrorManager;
class IEventUtil;
class IGameInfo;
class IMissionUtil;
class ITutorialUtil;
struct TutorialSlideData;
} // namespace k7n

namespace k7n::Event {

/// An event with points, stories, rankings and a shop. It follows the event's life while the player looks on.
class EventFormatView_A : public View
{
    COMPONENT(EventFormatView_A)

public:
    void Initialize() override {}
    void SetUpViewForEventA(SceneDataPack* pack);
    void Refresh() override;

private:
    void UISetUp();
    void LoadPictures();
    void ButtonSetUp();

    void RefreshInfo();
    void ShowStories();
    void ShowRankings();
    std::string RankText(RankingType type) const;
    int PointsToNextStory() const;
    void ExchangeNotificationSetUp();
    // Work that takes time is handed back as a Task, so a caller has to co_await it or let it go
    // with Forget().
    Task<> FollowTime();
    Task<> TellFinalRanks();
    void LeaveEndedEvent();

    Task<> ShowTutorialSlide(bool isBtnClick);
    using Slides = std::vector<const MstEventRuleWindow*>;
    Slides ReleasedSlides() const;
    Slides TakeNewSlides() const;
    std::vector<TutorialSlideData> PagesOf(const Slides& slides) const;
    void ShowEventRankResult();

    void StoryPopUp();
    void BonusPopUp();
    void ExchangeTransition();
    void PuzzleTerminalTransition();
    Task<> ShowRanking();

    // Const, yet it hands out a changeable reference, so even const methods can alter the pack
    // that the scene shares.
    EventHomeSceneDataPack& Pack() const { return sceneDataPack->GetData<EventHomeSceneDataPack>(); }
    k7n::EventId Id() const { return Pack().eventId; }
    // Unsigned, unlike PointsToNextStory: subtracting a larger number from this count wraps round
    // instead of going below zero.
    std::uint32_t CountOf(ItemId id) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IEventUtil> eventUtil;
    Inject<IMissionUtil> missionUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<IGameInfo> gameInfo;
    Inject<IErrorManager> errorManager;
    Inject<SceneLoaderManager> sceneLoaderManager;

    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<PopUpContainer> popUpContainer;
    Ref<Home::HomeInfoBar> homeInfoBar;
    Ref<MainButton> returnBtn;
    Ref<MainButton> menuBtn;

    Ref<engine::Image> eventBg;
    Ref<engine::Image> eventCharacterBg;
    Ref<engine::Image> logo;
    std::vector<Ref<engine::Image>> eventPtIcons;
    std::vector<Ref<engine::Image>> eventStaminaIcons;

    Ref<engine::Label> limitTimeText;
    Ref<engine::Label> totalPt;
    Ref<engine::Label> currrentPt;
    Ref<MainButton> exchangeBtn;
    Ref<engine::Node> exchangeBtnNewMark;

    Ref<engine::Node> rankingDetailObj; ///< The ranks; while they are counted, the next one instead.
    Ref<engine::Node> aggregatingObj;
    Ref<engine::Node> eventPtRankingObj; ///< Only some events have it.
    Ref<engine::Label> eventPtRanking;
    Ref<engine::Label> highScoreRanking;
    Ref<MainButton> rankingBtn;

    Ref<engine::Label> storyRelease;
    Ref<engine::Node> nextStoryObj;
    Ref<engine::Label> nextStoryPt;
    Ref<engine::Label> allStoryReleaseLabel;
    Ref<MainButton> storyBtn;
    Ref<engine::Node> newStoryBadge;

    Ref<engine::Node> puzzleBtnObj;
    Ref<MainButton> eventPuzzleBtn;
    Ref<engine::Label> eventStaminaName;
    Ref<engine::Label> eventStamina;
    Ref<MainButton> missionBtn;
    Ref<NotificationBadge> missionNotification;
    Ref<MainButton> bonusBtn;
    Ref<engine::Node> bonusBtnBadge;
    Ref<MainButton> tutorialBtn;
    Ref<engine::Node> tutorialBtnBadge;

    EventStatus eventStatus{};
    EventAType eventAType{};
    engine::DateTime lastExchangeStartTime;
    bool hasEnded = false; ///< The event; the player is told and led home.
    std::array<LatePicture, 3> pictures;
};

} // namespace k7n::Event
