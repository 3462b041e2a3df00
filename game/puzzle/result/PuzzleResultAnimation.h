#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/MainButton.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "game/puzzle/result/PuzzleResultAnimationInfo.h"

namespace engine {
class Graphic;
class Label;
} // namespace engine

namespace k7n {
class AudioManager;
class IMovieManager;
class IParamUtil;
class IResultUtil;
class ITable;
class ITutorialUtil;
class MoviePlayer;
class SimpleGradientImage;
} // namespace k7n

namespace k7n::Puzzle {

enum class LoopFinishType : std::int32_t;
class PuzzleLoopResultItemContent;
class PuzzleResultCard;

/// What a won play has brought: the rank and the score, what an event gives for it, and how the team and the
/// player have grown. Then the player plays again or leaves.
///
/// The animation `puzzle_result` leads through it. It calls the operations of this class at its marked
/// moments, and these start its next states. In a loop of plays it goes on without the player.
class PuzzleResultAnimation final : public engine::Component
{
    COMPONENT(PuzzleResultAnimation)

public:
    void Initialize(Own<PuzzleResultAnimationInfo> resultAnimationInfo);

private:
    enum class AnimationPhase
    {
        RankAnimation,
        RankAnimationIsFinished,
        EventAnimation,
        EventAnimationIsFinished,
        CardAnimation
    };

    // PuzzleResultAnimation.cpp: how it goes from one thing to the next.
    void BindAnimation();
    void BindButtons();
    void ShowPlay();
    void ShowTeam();
    void ShowBoosts();
    void ShowEvent();
    std::uint32_t EventRankBonus() const;
    bool HasEventPhase() const;

    Task<> PrepareMovie();
    void PlayPuppetAnimation();
    void PlayPuppetOutAnimation();
    Task<> PlayRankTextAnimation();
    void PlayMusicTitleAnimation();
    void PlayRankTextDrainAnimation();
    void PlayPuzzleResultRightInfoAnimation();
    Task<> OnEndPuzzleResultRightInfoAnimation();
    Task<> ShowNextButton();
    void PlaySecondPhaseAnimation();
    void PlayPuzzleResultEventRewardAnimation();
    void PlayPuzzleResultDrainAnimation();
    void PlayPuzzleResultRightInfoDrainAnimation();
    Task<> SetGuidedTutorial();
    void SetButtonsEnabled(bool enabled);
    Task<> CheckLoopIsContinuing();
    void OnClickPlayAgainButton();
    void OnClickLastOkButton();
    void OnDestroy() override { autoCts.Cancel(); }

    // PuzzleResultCounts.cpp: what counts up.
    void SetItemIcons();
    void PlaceItemIcons() const;
    Task<> ShowItems();
    Task<> PlayCountUpAnimation();
    Task<> CountScore(int to, float seconds, bool isRecord);
    void ShowScore(int value, bool isRecord);
    bool CheckRewardAchievementExist() const;
    Task<> OpenAchievements();
    Task<> PlayEventRewardCountUpAnimation();
    void ShowEventCounts(float part, float gainAlpha);
    Task<> StartCardExpIncreaseAnimation();
    Task<> PlayCardExp();
    void ShowRank(std::uint32_t exp);
    void ShowRankExp(std::uint32_t exp);
    Task<> AddExp();
    Task<> CountRankExp(std::uint32_t to);
    void PlayRankUpAnimation();
    Task<> ContinueLoop();
    LoopFinishType CheckLoopWillBeForcedToFinish() const;
    void SkipItemAnimation();
    void SkipEventAnimation();
    void SkipExpAnimation();

    Inject<IMovieManager> movieManager;
    Inject<IParamUtil> paramUtil;
    Inject<IResultUtil> resultUtil;
    Inject<ITable> table;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<AudioManager> audio;

    Ref<engine::Animator> resultAnimator;
    std::vector<Ref<engine::Graphic>> characterColorImages;
    Ref<engine::Node> puppetAnimationParent_in;
    Ref<engine::Node> puppetAnimationParent;
    Ref<engine::Node> movieTransform;
    Ref<engine::Image> rankLetter;
    std::vector<Own<engine::Sprite>> rankLetters; ///< From E to SS.
    Ref<engine::Node> musicTitle;
    Ref<engine::Label> musicTitleText;
    Ref<engine::Label> musicSideText;
    Ref<SimpleGradientImage> musicSideLabelGradientImage;

    Ref<engine::Label> scoreText;
    Ref<engine::Label> highScoreText;
    Ref<engine::Label> maxComboText;
    Ref<engine::Node> newRecordTag;
    Ref<engine::Label> totalCoinText;
    Ref<engine::Label> earnedCoinText;
    Ref<PuzzleLoopResultItemContent> itemContentPrefab;
    Ref<engine::Node> itemParent;
    Ref<engine::Node> itemScrollView;
    std::vector<Ref<engine::Node>> belowScore;
    Ref<engine::Node> levelBoostIcon;
    Ref<engine::Node> itemBoostIcon;
    Ref<engine::Node> coinBoostIcon;
    Ref<engine::Node> staminaBoostIcon;
    Ref<engine::Label> staminaBoostText;

    Ref<engine::Image> eventItemIconImage;
    Ref<engine::Image> eventStaminaIconImage;
    Ref<engine::Label> currentEventItemCountText;
    Ref<engine::Label> currentEventStaminaText;
    Ref<engine::Label> totalEventItemCountText;
    Ref<engine::Label> nextEventStoryText;
    Ref<engine::Node> nextEventStoryGauge;
    Ref<engine::Label> eventBonusText;
    Ref<engine::Label> eventRankText;
    Ref<engine::Label> eventRankBonusText;
    Ref<engine::Node> eventStaminaBoostIcon;
    Ref<engine::Label> eventStaminaBoostText;
    Ref<engine::Node> totalEventStamina;
    Ref<SimpleGradientImage> eventResultRankBaseGradientImage;

    // What is seen only with some ranks.
    std::vector<Ref<engine::Node>> festiveParts;  ///< When there is something to celebrate.
    std::vector<Ref<engine::Node>> gloriousParts; ///< For the highest.
    std::vector<Ref<engine::Node>> quietParts;    ///< When there isn't.
    std::vector<Ref<engine::Image>> members;      ///< The team without its leader, small.
    std::vector<Ref<PuzzleResultCard>> resultCards;
    Ref<engine::Label> rankText;
    Ref<engine::Label> expToNextText;
    Ref<engine::Node> rankGaugeRect;

    Ref<MainButton> nextButton;
    Ref<MainButton> rewardButton;
    Ref<MainButton> eventNextButton;
    Ref<MainButton> playAgainButton;
    Ref<MainButton> okButton;
    // These fill the screen while something counts.
    Ref<MainButton> skipItemAnimationButton;
    Ref<MainButton> skipEventAnimationButton;
    Ref<MainButton> skipExpAnimationButton;

    Own<PuzzleResultAnimationInfo> info;
    bool isSecondTutorialPuzzle = false;
    engine::CancellationSource autoCts; ///< Of what a loop does by itself.
    AnimationPhase animationPhase = AnimationPhase::RankAnimation;
    Ref<MoviePlayer> moviePlayer;
    bool isMoviePrepared = false; ///< Or there will be none.
    bool puppetAnimationIsFinished = false;

    std::vector<Ref<engine::Node>> itemIcons;
    bool itemAnimationIsAllowedToSkip = false;
    bool itemAnimationIsSkipped = false;
    bool itemAnimationIsFinished = false;
    bool countUpAnimationIsFinished = false;
    int shownScore = 0;
    bool hasRewardAchievement = false;
    bool eventAnimationIsSkipped = false;
    std::uint32_t shownRankExp = 0;
    std::pair<std::uint32_t, std::uint32_t> nextRankData; ///< Where the shown rank and the next one begin.
    bool cardExpAnimationIsSkipped = false;
    bool cardExpAnimationIsFinished = false;
    bool rankExpAnimationIsSkipped = false;
    bool rankUpAnimationIsFinished = false;
    bool lastOkButotonIsClicked = false;
    engine::Tween countTween; ///< That a skip brings to its end.
};

} // namespace k7n::Puzzle
