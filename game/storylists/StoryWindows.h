#pragma once

#include "client/frame/StageData.h"
#include "client/ui/LatePicture.h"
#include "client/ui/QuestionPopUp.h"
#include "engine/text/Label.h"
#include "game/storylists/UnlockConditions.h"

namespace engine {
class ScrollView;
} // namespace engine

namespace k7n {
class IStageUtil;
class SimpleToggle;
} // namespace k7n

/// What stands between the tap on a section and its story. Each window only asks or tells: its screen does
/// the rest, once the window has gone.
namespace k7n::Story {

/// Why a section is locked.
class StoryLockedWindow : public QuestionPopUp
{
    COMPONENT(StoryLockedWindow)

public:
    void Init(StoryIdentifier section, EventStoryLockedWindowType type = {});

private:
    struct Line
    {
        Ref<engine::Node> line;
        Ref<engine::Image> mark;
        Ref<engine::Node> checkmark;
        Ref<engine::Label> text;
        FIELDS(line, mark, checkmark, text)
    };
    static void Show(const Line& line, const UnlockCondition& condition);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IParamUtil> paramUtil;
    Inject<ITextUtil> textUtil;
    Line rank;
    Line section;
};

/// Whether to go on where the bookmark lies.
class StoryBookmarkConfirmWindow : public QuestionPopUp
{
    COMPONENT(StoryBookmarkConfirmWindow)

public:
    void Init(Delegate<void()> OnPlay, const std::string& text, Delegate<void()> OnClose = {});

private:
    Ref<engine::Label> bookmarkStoryInfo;
};

/// Whether the puzzle of a story that was read before is left out.
class StorySkipPuzzleWindow : public QuestionPopUp
{
    COMPONENT(StorySkipPuzzleWindow)

public:
    void Init(Delegate<void(bool)> OnSetSkip);

private:
    Ref<SimpleToggle> skipToggle;
};

/// Whether to hear the voices, which may have to be downloaded first.
class StoryVoiceDLWindow : public QuestionPopUp
{
    COMPONENT(StoryVoiceDLWindow)

public:
    /// The window opens when it is known how much is missing.
    Task<> Init(Delegate<void(bool)> onSetVoice, StoryIdentifier section);
    void CurtainCallBack() override;

protected:
    void OnDestroy() override;

private:
    void ShowSize(const StoryVoiceToDownload& voice, StoryIdentifier section);
    Task<> PlayWithVoice();
    void ShowProgress(float progress);
    void SetDownloading(bool value);
    void Cancel();

    Inject<ITextUtil> textUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<IStoryVoiceDownloadUtil> storyVoiceDownloadUtil;
    Ref<engine::Label> voiceSubTitle;
    Ref<engine::Label> voiceNoteText;
    Ref<engine::Label> voiceVolumeText;
    Ref<engine::Node> gauge;
    Ref<engine::Node> gaugeFill;
    Ref<engine::Label> percentText;
    Ref<MainButton> noVoiceBtn;
    Delegate<void(bool)> OnSetVoice;
    StoryVoiceToDownload download;
    engine::CancellationSource downloading;
    bool isDownloading = false;
};

/// One thing to reach in the puzzle of a story.
class PuzzleStageTarget : public engine::Component
{
    COMPONENT(PuzzleStageTarget)

public:
    void Init(int index, const PuzzlePrototype::TargetInfo& target, const StoryStageData& stage);
    /// From 0 for the best rank on: how much of the highest score a target asks for.
    static int ScoreRank(int value, int highest);

private:
    void ShowPiece(int pieceId);

    Inject<ITable> table;
    Inject<IStageUtil> stageUtil;
    Ref<engine::Node> pieceTarget;
    Ref<engine::Node> scoreTarget;
    Ref<engine::Image> pieceIcon;
    Ref<engine::Label> scoreIcon;
    Ref<engine::Label> pieceCount;
    Ref<engine::Label> scoreCount;
    Ref<engine::Label> targetText;
    std::vector<Own<engine::Sprite>> moyamoyaTargetSprites;
    Own<engine::Sprite> defaultSprite;
    LatePicture picture;
};

/// What awaits the player in the puzzle of a story.
class StoryPuzzleStageInfoWindow : public QuestionPopUp
{
    COMPONENT(StoryPuzzleStageInfoWindow)

public:
    void Init(const StoryStageData& stageData, Delegate<void()> callBack);

private:
    Inject<ITable> table;
    Ref<engine::Label> recommendPower;
    std::vector<Ref<engine::Node>> attributeIcon;
    Ref<engine::Node> targetParent;
    Ref<PuzzleStageTarget> puzzleStageTarget;
    Ref<engine::Node> noTargetLabel;
};

/// What an event's story is about.
class EventStorySynopsisWindow : public QuestionPopUp
{
    COMPONENT(EventStorySynopsisWindow)

public:
    void Init(EventId eventId);

private:
    Task<> FitText();

    Inject<ITable> table;
    Ref<engine::Label> synopsisText;
    Ref<engine::ScrollView> textScroll;
};

/// Opens a section of a past event for story keys; or tells why that can't be.
class EventStoryValidKeyWindow : public QuestionPopUp
{
    COMPONENT(EventStoryValidKeyWindow)

public:
    void Init(StoryIdentifier section, bool isUnlockValid, Delegate<void()> callBack = {});

private:
    void ShowNotice(const std::string& text, int title);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> titleText;
    Ref<engine::Node> keyObj;
    Ref<engine::Label> eventKeyText;
    Ref<engine::Label> preKeyCountText;
    Ref<engine::Label> afterKeyCountText;
    Ref<engine::Image> keyIamge;
    Ref<engine::Label> noticeText;
    LatePicture picture;
};

/// How many points of the running event are still missing.
class EventStoryValidPtWindow : public QuestionPopUp
{
    COMPONENT(EventStoryValidPtWindow)

public:
    void Init(StoryIdentifier section, Delegate<void()> callBack);

private:
    Inject<ITable> table;
    Inject<IUserData> userData;
    Ref<engine::Label> ptText;
    Ref<engine::Label> userPtText;
};

/// How a locked section of a card opens: by the card's story level, or by reading the section before it.
class CharacterCardStoryUnlockWindow : public PopUpBase
{
    COMPONENT(CharacterCardStoryUnlockWindow)

public:
    void InitUnlockWindow(Delegate<void()> ToSpin, Delegate<void()> ToCardEnhence);
    void InitPreSectionWindow(int preSectionNo);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Inject<ITextUtil> textUtil;
    Inject<IParamUtil> paramUtil;
    Inject<ITable> table;
    Ref<engine::Node> unlockWindow;
    Ref<MainButton> closeBtn;
    Ref<MainButton> spinBtn;
    Ref<engine::Node> spinBtnTag;
    Ref<engine::Label> spinBtnTagText;
    Ref<MainButton> cardEnhenceBtn;
    Ref<engine::Node> preSectionWindow;
    Ref<engine::Label> preSectionText;
    Ref<MainButton> okBtn;
};

} // namespace k7n::Story
