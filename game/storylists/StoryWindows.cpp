/*
 * Fills the popups that a player meets between tapping a section and seeing its story. An Init
 * writes its labels from the master tables and the player's records, hooks up the buttons and then
 * opens the window; the answer travels back through the delegates that the caller handed in. The
 * voice window does more: its Init waits for the list of missing files, and the list, the
 * isDownloading flag and the cancellation source are then shared by its buttons, the curtain and
 * the running download. The puzzle window makes one PuzzleStageTarget for each target and lets it
 * fill itself.
 */
#include "game/storylists/StoryWindows.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Puzzle.h"
#include "client/stories/StoryRecords.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "schema/ITable.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/master/Pieces.h"
#include "schema/master/Stories.h"
#include "schema/master/System.h"
#include "schema/messages/Events.h"

#include <array>

namespace k7n::Story {

REGISTER_COMPONENT(StoryLockedWindow, QuestionPopUp, rank, section)
REGISTER_COMPONENT(StoryBookmarkConfirmWindow, QuestionPopUp, bookmarkStoryInfo)
REGISTER_COMPONENT(StorySkipPuzzleWindow, QuestionPopUp, skipToggle)
REGISTER_COMPONENT(StoryVoiceDLWindow, QuestionPopUp, voiceSubTitle, voiceNoteText, voiceVolumeText, gauge,
                   gaugeFill, percentText, noVoiceBtn)
REGISTER_COMPONENT(PuzzleStageTarget, engine::Component, pieceTarget, scoreTarget, pieceIcon, scoreIcon,
                   pieceCount, scoreCount, targetText, moyamoyaTargetSprites, defaultSprite)
REGISTER_COMPONENT(StoryPuzzleStageInfoWindow, QuestionPopUp, recommendPower, attributeIcon, targetParent,
                   puzzleStageTarget, noTargetLabel)
REGISTER_COMPONENT(EventStorySynopsisWindow, QuestionPopUp, synopsisText, textScroll)
REGISTER_COMPONENT(EventStoryValidKeyWindow, QuestionPopUp, titleText, keyObj, eventKeyText, preKeyCountText,
                   afterKeyCountText, keyIamge, noticeText)
REGISTER_COMPONENT(EventStoryValidPtWindow, QuestionPopUp, ptText, userPtText)
REGISTER_COMPONENT(CharacterCardStoryUnlockWindow, PopUpBase, unlockWindow, closeBtn, spinBtn, spinBtnTag,
                   spinBtnTagText, cardEnhenceBtn, preSectionWindow, preSectionText, okBtn)

// Why it is locked

void StoryLockedWindow::Init(StoryIdentifier identifier, EventStoryLockedWindowType type)
{
    const UnlockConditions conditions =
        UnlockConditionReader(*table, *userData, *paramUtil, *textUtil).Of(identifier, type);
    Show(rank, conditions.requirement);
    Show(section, conditions.sectionBefore);
    Open({});
}

// An empty text means that there is no such condition, so the whole line goes. The colour is set
// for a met condition only; an unmet one keeps the colours the line already has.
void StoryLockedWindow::Show(const Line& line, const UnlockCondition& condition)
{
    constexpr auto Met = engine::Color::FromRgb(0x33FFCC);
    line.line->SetActive(!condition.text.empty());
    line.text->SetText(condition.text);
    line.checkmark->SetActive(condition.isMet);
    if (condition.isMet) {
        line.text->SetColor(Met);
        line.mark->SetColor(Met);
    }
}

// The bookmark

void StoryBookmarkConfirmWindow::Init(Delegate<void()> OnPlay, const std::string& text,
                                      Delegate<void()> OnClose)
{
    bookmarkStoryInfo->SetText(text);
    Open(std::move(OnPlay), std::move(OnClose));
}

// The puzzle

void StorySkipPuzzleWindow::Init(Delegate<void(bool)> OnSetSkip)
{
    // The answer is read before the window goes, with its toggle.
    auto skip = std::make_shared<bool>(skipToggle->IsOn());
    // Both handlers share one bool on the heap, so the answer doesn't have to touch the toggle. It
    // starts with the toggle's present state, so that a toggle left alone gives the right answer
    // too.
    skipToggle->Onclick = Lasting([skip](bool isOn) { *skip = isOn; });
    Open(Lasting([OnSetSkip, skip] { OnSetSkip(*skip); }));
}

void StoryPuzzleStageInfoWindow::Init(const StoryStageData& stageData, Delegate<void()> callBack)
{
    // Without a row for the stage, the power and the attribute icons stay as they are, while the
    // targets are still listed.
    const auto* row = FindStage(*table, {stageData.StoryTypeCode, stageData.StoryTargetBaseId,
                                         stageData.StoryTargetChapterId, stageData.StoryTargetSectionNo});
    if (row) {
        recommendPower->SetText(Util::GroupDigits(row->RecommendedTotalParameter));
        const auto attribute = static_cast<std::size_t>(row->CardAttributeCode);
        // The code is used as an index into the icons, so one beyond the list lights none.
        if (attribute < attributeIcon.size())
            attributeIcon[attribute]->SetActive(true);
    }
    // The index does two jobs: it tells each target its place, from 0, and after the loop it says
    // how many were made. If it is still 0, because there is no StageInfo or its list is empty,
    // the label for no targets appears.
    int index = 0;
    if (stageData.StageInfo) {
        for (const auto& target : stageData.StageInfo->targetInfoList)
            engine::Instantiate(puzzleStageTarget, targetParent)->Init(index++, *target, stageData);
    }
    noTargetLabel->SetActive(index == 0);
    Open(std::move(callBack));
}

void PuzzleStageTarget::Init(int index, const PuzzlePrototype::TargetInfo& target,
                             const StoryStageData& stage)
{
    GetNode().SetActive(true);
    const auto* row = FindStage(*table, {stage.StoryTypeCode, stage.StoryTargetBaseId,
                                         stage.StoryTargetChapterId, stage.StoryTargetSectionNo});
    // The row has three texts, for the places 0 to 2. A target further down keeps the text its
    // label came with.
    if (row && index < 3)
        targetText->SetText(index == 0 ? row->Target1Text : index == 1 ? row->Target2Text : row->Target3Text);
    // A target id of 0 marks a score target, and value is then a score; with another id, value is
    // a number of pieces.
    const bool isPiece = target.targetId != 0;
    pieceTarget->SetActive(isPiece);
    scoreTarget->SetActive(!isPiece);
    if (isPiece) {
        pieceCount->SetText(std::to_string(target.value));
        ShowPiece(target.targetId);
        return;
    }
    constexpr std::array Ranks{"SS", "S", "A", "B", "C", "D", "E"};
    // StageInfo can be read without a check, since these targets are made from its own list.
    // Without an "ssRank" entry the highest score counts as 0, and a value of 0 or more then ranks
    // as SS.
    const int* highest = stage.StageInfo->scoreInfo.scoreRank.Find("ssRank");
    const std::string rank = Ranks[static_cast<std::size_t>(ScoreRank(target.value, highest ? *highest : 0))];
    scoreIcon->SetStyle("Rank" + rank);
    scoreIcon->SetText(rank);
    scoreCount->SetText(Util::GroupDigits(target.value));
}

// The shares fall from step to step, so the first one reached gives the rank. With a highest score
// of 60000, a value of 60000 gives 0 (SS); 30000 misses 0.833 and 0.667 but meets 0.5, which gives
// 3 (B); 9000 misses all five and ends at 6 (E). The result is an index into the seven names in
// Init, so a new step here needs a new name there.
int PuzzleStageTarget::ScoreRank(int value, int highest)
{
    if (value >= highest)
        return 0;
    int rank = 1;
    for (const float share : {0.833F, 0.667F, 0.5F, 0.333F, 0.167F}) {
        if (static_cast<float>(value) >= share * static_cast<float>(highest))
            return rank;
        ++rank;
    }
    return rank;
}

void PuzzleStageTarget::ShowPiece(int pieceId)
{
    // A sprite from this call takes precedence over the piece's own picture, and the early return
    // keeps that picture from being requested at all.
    if (auto hidden = stageUtil->GetMoyaMoyaPieceIconSprite(pieceId, moyamoyaTargetSprites)) {
        pieceIcon->SetSprite(hidden);
        return;
    }
    const auto* piece = table->MstPieceInfoTable->TryFindByPieceInfoId(static_cast<PieceInfoId>(pieceId));
    if (piece)
        picture.Show(pieceIcon, std::string(piece->MainSprite), defaultSprite);
    else
        pieceIcon->SetSprite(defaultSprite);
}

// The voices

Task<> StoryVoiceDLWindow::Init(Delegate<void(bool)> onSetVoice, StoryIdentifier section)
{
    // Held until this coroutine ends, so it spans the wait for the file list, during which the
    // window isn't open yet.
    const TouchBlock::Hold hold;
    OnSetVoice = std::move(onSetVoice);
    download = co_await storyVoiceDownloadUtil->GetVoiceToDownload(section);
    ShowSize(download, section);

    // The base gets no answers of its own, because a yes may have to wait for a download before it
    // can be given.
    SetAnswers({}, {});
    okBtn->OnClick.Set(Bind(this, [this] { PlayWithVoice().Forget(); }));
    // The answer is copied into the delegate, so calling it needs nothing from the window.
    noVoiceBtn->OnClick.Set(
        Bind(this, [this] { Leave(Lasting([answer = OnSetVoice] { answer(false); })).Forget(); }));
    cancelBtn->OnClick.Set(Bind(this, &StoryVoiceDLWindow::Cancel));
    // Has to follow the assignment of download, because the gauge depends on its file list.
    SetDownloading(false);
    OpenWindow().Forget();
}

// An empty file list means that the voices are already there, which selects the other text of each
// pair.
void StoryVoiceDLWindow::ShowSize(const StoryVoiceToDownload& voice, StoryIdentifier section)
{
    const bool isMissing = !voice.FilesToDownload.empty();
    std::string title =
        storyUtil->GetStoryTitleName(section.Type, section.Thread, section.Chapter, section.Section);
    // The title goes into the middle of a sentence, so its line breaks become spaces.
    std::ranges::replace(title, '\n', ' ');
    voiceSubTitle->SetText(FilledText(*textUtil, isMissing ? 50100061 : 50100096, {{"<val>", title}}));
    textUtil->SetLabelText(voiceNoteText, isMissing ? 50100070 : 50100100);
    // Of a file that isn't listed, nobody knows the size.
    voiceVolumeText->GetNode().SetActive(!isMissing || !voice.DisplayedSize.empty());
    voiceVolumeText->SetText(
        FilledText(*textUtil, isMissing ? 50100074 : 50100073, {{"<val>", voice.DisplayedSize}}));
}

/// A download that fails or is called off leads back to the question.
Task<> StoryVoiceDLWindow::PlayWithVoice()
{
    // A second tap during a download, or one while the window is leaving, would otherwise start
    // another load.
    if (IsLeaving() || isDownloading)
        co_return;
    SetDownloading(true);
    bool isThere = false;
    try {
        // The load is called with an empty list too, when nothing is missing; the gauge stays
        // hidden then. A cancelled load throws, which leaves isThere false, so no answer is given
        // and the question stands again.
        isThere = co_await storyVoiceDownloadUtil->LoadStoryVoice(
            download.FilesToDownload, downloading.Renew(), Bind(this, &StoryVoiceDLWindow::ShowProgress));
    } catch (const engine::OperationCanceled&) {
    }
    SetDownloading(false);
    if (isThere)
        co_await Leave(Lasting([answer = OnSetVoice] { answer(true); }));
}

void StoryVoiceDLWindow::SetDownloading(bool value)
{
    isDownloading = value;
    // The gauge and the note take turns: one is shown exactly when the other is not.
    gauge->SetActive(value && !download.FilesToDownload.empty());
    voiceNoteText->GetNode().SetActive(!gauge->IsActiveSelf());
    for (const Ref<MainButton>& button : {okBtn, noVoiceBtn})
        value ? button->HideButton() : button->ShowButton();
    ShowProgress(0);
}

void StoryVoiceDLWindow::ShowProgress(float progress)
{
    // The bar is at least 3 percent wide, so its start can be seen, but the text shows the real
    // progress: at 0 it reads "0%". Fractions are cut off, so 0.999 reads "99%".
    gaugeFill->SetAnchors({0, 0}, {std::max(progress, 0.03F), 1});
    percentText->SetText(std::to_string(static_cast<int>(progress * 100)) + "%");
}

// During a download the button only calls it off, and PlayWithVoice brings the question back; the
// next tap closes the window.
void StoryVoiceDLWindow::Cancel()
{
    if (isDownloading)
        downloading.Cancel();
    else
        Close();
}

/// The curtain answers one tap only: it ends a download and the question with it.
void StoryVoiceDLWindow::CurtainCallBack()
{
    downloading.Cancel();
    Close();
}

void StoryVoiceDLWindow::OnDestroy()
{
    // Keeps a load from running on for a window that is gone.
    downloading.Cancel();
    QuestionPopUp::OnDestroy();
}

// Events

void EventStorySynopsisWindow::Init(EventId eventId)
{
    synopsisText->SetText(table->MstEventStoryTable->FindByEventId(eventId).Synopsis);
    Open({});
    FitText().Forget();
}

Task<> EventStorySynopsisWindow::FitText()
{
    constexpr int VisibleLines = 10;
    // The lines are counted a frame later, once the text has been laid out. The token ends the
    // wait if the window is destroyed first. Ten lines still fit; the eleventh turns scrolling on.
    co_await engine::NextFrame(DestroyToken());
    textScroll->vertical = synopsisText->LineCount() > VisibleLines;
    textScroll->SetNormalizedPosition(1, true);
}

// Turns the question into a mere message: with okBtn hidden, the callback can't be reached through
// it.
void EventStoryValidKeyWindow::ShowNotice(const std::string& text, int title)
{
    textUtil->SetLabelText(titleText, title);
    textUtil->SetMainButtonText(cancelBtn.Get(), 50100089);
    noticeText->SetText(text);
    okBtn->GetNode().SetActive(false);
    keyObj->SetActive(false);
    eventKeyText->GetNode().SetActive(false);
}

// There are three outcomes: the section can't be opened, the keys don't suffice, or the question
// is asked. With a cost of 5, a player with 3 keys reads that 5 are needed and 2 are missing; one
// with 12 sees 12 become 7. The subtraction is unsigned, so keys - cost may be taken only where
// keys reach the cost.
void EventStoryValidKeyWindow::Init(StoryIdentifier section, bool isUnlockValid, Delegate<void()> callBack)
{
    const auto countText = [](std::uint32_t count) {
        // 9999 is still written out as "9,999"; from 10000 on it reads "9,999+".
        return count > 9999 ? std::string("9,999+") : Util::GroupDigits(count);
    };
    const std::uint32_t cost = isUnlockValid ? StoryKeyCost(*table, section) : 0;
    const std::uint32_t keys = userData->UserItemTable->FindById(ItemId::StoryKey)->ItemCount;
    if (!isUnlockValid)
        ShowNotice(textUtil->GetText(50100054), 50100030);
    else if (keys < cost)
        ShowNotice(FilledText(*textUtil, 50100062,
                              {{"<val1>", std::to_string(cost)}, {"<val2>", std::to_string(cost - keys)}}),
                   50100035);
    else {
        textUtil->SetLabelText(titleText, 50100030);
        textUtil->SetMainButtonText(cancelBtn.Get(), 50100032);
        noticeText->GetNode().SetActive(false);
        preKeyCountText->SetText(countText(keys));
        afterKeyCountText->SetText(countText(keys - cost));
        picture.Show(keyIamge, std::string(table->MstItemTable->FindByItemId(ItemId::StoryKey).ItemFileName));
    }
    Open(std::move(callBack));
}

void EventStoryValidPtWindow::Init(StoryIdentifier section, Delegate<void()> callBack)
{
    // For event stories the chapter field carries the event's id.
    const auto event = As<EventId>(section.Chapter);
    const auto record = userData->UserEventTable->TryFindEventByEventId(event);
    ptText->SetText(Util::GroupDigits(
        table->MstEventStorySectionTable
            ->FindByEventIdAndEventStorySectionNo(event, As<EventStorySectionNo>(section.Section))
            .KeyEventItemCount));
    // A player without a record for this event has 0 points. Both figures are shown, and the
    // comparison is left to the reader.
    userPtText->SetText(Util::GroupDigits(record ? record->EventItemTotalGetCount : 0));
    Open(std::move(callBack));
}

// Cards

void CharacterCardStoryUnlockWindow::InitUnlockWindow(Delegate<void()> ToSpin, Delegate<void()> ToCardEnhence)
{
    // This half and the one of InitPreSectionWindow share one popup. Neither method switches the
    // other's half off, so call just one of them on a window.
    unlockWindow->SetActive(true);
    closeBtn->OnClick.Set(Bind(this, &CharacterCardStoryUnlockWindow::CurtainCallBack));
    spinBtn->OnClick.Set(Bind(this, [this, ToSpin] { Leave(ToSpin).Forget(); }));
    cardEnhenceBtn->OnClick.Set(Bind(this, [this, ToCardEnhence] { Leave(ToCardEnhence).Forget(); }));
    const std::uint32_t rank = table->MstConstantTable->FindByConstantKey(1).SpinReleaseRank;
    // The required rank itself is enough: with 10 required, rank 9 is locked and rank 10 is not.
    // The tag with the rank appears only while it is locked.
    const bool isLocked = paramUtil->GetRank() < rank;
    spinBtnTag->SetActive(isLocked);
    if (isLocked) {
        spinBtn->HideButton();
        spinBtnTagText->SetText(FilledText(*textUtil, 50100098, {{"<val>", std::to_string(rank)}}));
    }
    OpenWindow().Forget();
}

void CharacterCardStoryUnlockWindow::InitPreSectionWindow(int preSectionNo)
{
    preSectionWindow->SetActive(true);
    preSectionText->SetText(FilledText(*textUtil, 50100036, {{"<val>", std::to_string(preSectionNo)}}));
    // There is nothing to decide here, so the button does the same as a tap on the curtain.
    okBtn->OnClick.Set(Bind(this, &CharacterCardStoryUnlockWindow::CurtainCallBack));
    OpenWindow().Forget();
}

} // namespace k7n::Story
