/*
 * Shows the chosen terminal with its character or event, its score and its music, and leads on to
 * its stages. A choice in the list arrives in TerminalSelect, which renews the token in choice,
 * sends the old puppet away and starts the loading of the new one; what finishes late checks its
 * token. The state in the pack steers the rest: PlayIn asks for the entrance, PlayOut is set on
 * the way to the stages and keeps the music quiet, and Refresh sets it back to None when the
 * player is here again.
 */
#include "client/assets/ResourceManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/SwipeCurtain.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/models/Puppet.h"
#include "game/map/PuzzleMapTerminalScene.h"
#include "game/map/PuzzleMapTerminalUnlockConditionPopUp.h"
#include "game/map/TerminalLabel.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/PuzzleStages.h"
#include "schema/messages/PuzzleRecords.h"

#include <algorithm>

namespace k7n::PuzzleMap {

using engine::Tweens;

REGISTER_COMPONENT(PuzzleMapTerminalSceneView, View, baseObj, puzzleMapTerminalContentsLoop, staffInfo,
                   popUpContainer, animator, eventTransitionAnimator, bgImage, bgData, eventCanvasGroup,
                   eventBackground, eventCharacterImage, swipeCurtain, blockObj, charaColorUi, puppetInParent,
                   puppetOutParent, puppetCharacterPosAndScaleData, okButton, okLockedButton, returnButton,
                   blockOkButtonObj)

namespace {

constexpr float EventFade = 0.3F;
constexpr std::string_view MusicSheet = "puzzle_terminal";

} // namespace

void PuzzleMapTerminalSceneView::Initialize()
{
    baseObj->SetActive(false);
    eventCanvasGroup->SetAlpha(0);
    // PlayBgm asks the same question, so music is stopped here only where the terminal's own may
    // follow.
    if (musicUtil->ShoudPlayBgmAtReturnSingleScene(GetScene()->Name()))
        audio->StopBGM(0);
    okButton->OnClick.Set(Bind(this, &PuzzleMapTerminalSceneView::OkButton_OnClick));
    okLockedButton->OnClick.Set(Bind(this, &PuzzleMapTerminalSceneView::UnloackConditionButton_OnClick));
    returnButton->OnClick.Set(Bind(this, [this] { ReturnBtn_OnClick().Forget(); }));
    // From here on each choice in the list, by swipe or by SetTerminal, is meant to reach the view
    // through TerminalSelect.
    puzzleMapTerminalContentsLoop->Init(Bind(this, &PuzzleMapTerminalSceneView::TerminalSelect));
    swipeCurtain->Init(Bind(puzzleMapTerminalContentsLoop, &PuzzleMapTerminalContentsLoop::ChangeToRightPage),
                       Bind(puzzleMapTerminalContentsLoop, &PuzzleMapTerminalContentsLoop::ChangeToLeftPage));
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::PuzzleTerminal, &GetNode());
}

void PuzzleMapTerminalSceneView::OnDestroy()
{
    // Loads that are still running must not reach into a view that is gone.
    choice.Cancel();
    audio->RemoveCueSheet(MusicSheet);
    View::OnDestroy();
}

void PuzzleMapTerminalSceneView::SetParsonalMapList(std::vector<Terminal> maps)
{
    baseObj->SetActive(true);
    puzzleMapTerminalContentsLoop->RefreshInfoList(std::move(maps));
}

void PuzzleMapTerminalSceneView::SetTerminal(PuzzleMapId id)
{
    puzzleMapTerminalContentsLoop->SetTerminal(id).Forget();
}

const MstPuzzleMap* PuzzleMapTerminalSceneView::Map() const
{
    // An id can lack a row in the master data, hence the Try variant and the null.
    return selected ? table->MstPuzzleMapTable->TryFindByPuzzleMapId(selected->PuzzleMapId) : nullptr;
}

// Another terminal

void PuzzleMapTerminalSceneView::TerminalSelect(const Terminal& terminal, bool isNextPage)
{
    // The same terminal reported again must not replay the animation or swap the puppet.
    if (terminal == selected)
        return;
    selected = terminal;
    // Kept up to date with each choice, so that AfterBind starts on this map when the scene is
    // made anew.
    Pack().PuzzleMapId = terminal->PuzzleMapId;
    // Renewed before anything is started, so that all loads below carry the token of this choice.
    const CancellationToken token = choice.Renew();
    staffInfo->SetStaffInfo(terminal->PuzzleMapId, TotalHighScore(terminal->PuzzleMapId));
    PlaySelection(isNextPage);
    // Empties the puppet field first; the other way round, the new puppet could be the one sent
    // away.
    SendPuppetAway().Forget();
    const MstPuzzleMap* map = Map();
    // Without a row there is neither picture nor music to show, and the locked button is all that
    // remains.
    if (!map)
        return ShowButton(false);
    // A map belongs to a character or to an event; the default EventId marks the character's.
    if (map->EventId == EventId{}) {
        ShowCharacter(map->CharacterId);
        GeneratePuppet(map->CharacterId, token).Forget();
    } else {
        ShowEvent(map->EventId, token).Forget();
    }
    PlayBgm(token).Forget();
}

std::uint64_t PuzzleMapTerminalSceneView::TotalHighScore(PuzzleMapId id) const
{
    std::uint64_t total = 0;
    // A map that was never played has no record and counts as 0. Stages with 1200 and 800 points
    // give 2000.
    if (const auto map = userData->UserPuzzleMapTable->GetPuzzleMapInfo(id)) {
        for (const auto& stage : map->PuzzleStageInfos)
            total += stage->HighScore;
    }
    return total;
}

void PuzzleMapTerminalSceneView::PlaySelection(bool isNextPage)
{
    // A reference into the pack, so the exchange below changes the shared state. In the PlayOut
    // branch the state stays, and Refresh clears it later.
    auto& stage = Pack().PuzzleMapTerminalStage;
    // The stages still lie above, when both come back after a play.
    if (stage == PuzzleMapTerminalStage::PlayOut)
        return animator->Play("PT_Transition", 0, 1);
    // Reads and clears in one step, so the entrance comes once: the first choice finds PlayIn and
    // plays PT_UI_in, the second finds None and plays a swipe.
    const bool isFirst = std::exchange(stage, PuzzleMapTerminalStage::None) == PuzzleMapTerminalStage::PlayIn;
    animator->Play(isFirst ? "PT_UI_in" : isNextPage ? "PT_rightswipe" : "PT_leftswipe");
    // Has to follow Play, as the wait is taken from the animator's current state.
    BlockOkButton(animator->Current().length).Forget();
}

Task<> PuzzleMapTerminalSceneView::BlockOkButton(float seconds)
{
    // Ends the wait of an earlier animation, which would otherwise lift the block in the middle of
    // this one.
    const CancellationToken token = block.Renew();
    blockOkButtonObj->SetActive(true);
    // Seconds become whole milliseconds: 0.35 gives about 350.
    co_await engine::Delay(static_cast<int>(seconds * 1000), token);
    blockOkButtonObj->SetActive(false);
}

void PuzzleMapTerminalSceneView::ShowButton(bool isOpen)
{
    // Exactly one of the two buttons is on at any time after this.
    okButton->GetNode().SetActive(isOpen);
    okLockedButton->GetNode().SetActive(!isOpen);
}

void PuzzleMapTerminalSceneView::ShowCharacter(CharacterId id)
{
    charaColorUi->SetColor(characterUtil->GetCharacterColor(id));
    // For an unknown character the former ground stays.
    if (const MstCharacter* character = table->MstCharacterTable->TryFindByCharacterId(id))
        ShowGround(character->CharacterGroupCode);
    // A single card of the character is enough to open the terminal.
    ShowButton(puzzleMapUtil->HasAnyCharacterCardByCharacterId(id));
    Tweens::Fade(eventCanvasGroup, 0, EventFade);
}

/// Within a department the ground stays as it is.
void PuzzleMapTerminalSceneView::ShowGround(CharacterGroupCode group)
{
    // Must be read before the exchange below overwrites shownGroup.
    const bool isFirst = shownGroup == CharacterGroupCode{};
    const auto data = std::ranges::find(bgData, group, &PuzzleTerminalBgData::GroupCode);
    // The exchange runs first and so notes the group even if bgData has no picture for it. From
    // group 2 to 2 nothing happens; from 2 to 3 the picture changes, provided there is one.
    if (std::exchange(shownGroup, group) == group || data == bgData.end())
        return;
    // A fade still running from the last change would go on writing the alpha that is set below.
    Tweens::Kill(bgImage.Get());
    bgImage->SetSprite(data->BgSprite);
    // The first ground is there at once; a later one starts at 0.2 and rises to 1 within a quarter
    // of a second.
    bgImage->SetAlpha(isFirst ? 1 : 0.2F);
    if (!isFirst)
        Tweens::Fade(bgImage, 1, 0.25F);
}

Task<> PuzzleMapTerminalSceneView::ShowEvent(EventId id, CancellationToken token)
{
    const auto event =
        eventUtil->GetValidEventData(id, EventStartTimeType::EventStart, EventEndTimeType::EventEnd, true);
    charaColorUi->SetColor(event->mainColor);
    eventBg.Show(eventBackground, event->bgFileName);
    // Asked apart from the data above, which only gives the looks; an event that isn't valid gets
    // the locked button.
    ShowButton(eventUtil->CheckValidEvent(id));
    Tweens::Fade(eventCanvasGroup, 1, EventFade);
    const auto character = co_await eventUtil->GetEventCharacterImage(id);
    // Another terminal may have been chosen during the wait, and its picture must not be replaced.
    // The background needs no such check, as it is set before the wait.
    if (character && !token.IsCancellationRequested())
        eventCharacter.Show(eventCharacterImage, character);
}

// The character

Task<> PuzzleMapTerminalSceneView::GeneratePuppet(CharacterId id, CancellationToken token)
{
    const std::string name = puzzleMapUtil->GetTerminalPuppetName(id);
    const auto asset = co_await ResourceManager::LoadAsync<engine::PuppetAsset>(name, token);
    // A puppet that loaded too late would otherwise stand beside the one of the newer choice.
    if (token.IsCancellationRequested())
        co_return;
    const auto [place, scale] = puppetCharacterPosAndScaleData->GetPosAndScaleByCharacterId(id);
    puppet = PuppetManager::GetOrMake().GeneratePuppet(asset, name, puppetInParent, place,
                                                       PuppetScene::PuzzleTerminal, false, true);
    if (!puppet)
        co_return;
    puppet->Get<engine::Canvas>()->SetOverrideSorting(false); // Behind the film.
    puppet->SetScale(scale, 0);
    puppet->Fade(1, 0);
    puppet->SetEnableParts(PuppetController::AudioMouth | PuppetController::Mouth |
                           PuppetController::AutoEyeBlink | PuppetController::EyeBlink);
    puppet->PlayAnimation(PuppetMotion().FadeInMotion, 0.75F);
}

/// It moves out with the animation that brings the next one.
Task<> PuzzleMapTerminalSceneView::SendPuppetAway()
{
    // Taken out of the field at once, because after the wait below the field may already hold the
    // next puppet.
    const Ref<PuppetController> leaving = std::exchange(puppet, nullptr);
    // Clears one that is still leaving after a quick swipe. This has to come before SetParent, or
    // the puppet moved there now would go too.
    puppetOutParent->DestroyChildren();
    if (!leaving)
        co_return;
    leaving->GetNode().SetParent(puppetOutParent);
    // Unscaled, so a changed time scale doesn't stretch the 300 milliseconds.
    co_await engine::DelayUnscaled(300, DestroyToken());
    // Empty if a further swipe has destroyed it in the meantime.
    if (leaving)
        leaving->GetNode().Destroy();
}

// Music

Task<> PuzzleMapTerminalSceneView::PlayBgm(CancellationToken token)
{
    // The stages still lie above; Refresh calls this again once they are closed.
    if (Pack().PuzzleMapTerminalStage == PuzzleMapTerminalStage::PlayOut)
        co_return;
    // A choice that is replaced within this frame has lost its token before any music is asked
    // for.
    co_await engine::NextFrame(token);
    const MstPuzzleMap* map = Map();
    if (map && musicUtil->ShoudPlayBgmAtReturnSingleScene(GetScene()->Name()))
        co_await musicUtil->PlayMusicAudio(map->MusicPuzzleMapId, map->EventId != EventId{}, token);
}

// To the stages and back

void PuzzleMapTerminalSceneView::OkButton_OnClick()
{
    // While the list moves, the choice may be about to change.
    if (!selected || puzzleMapTerminalContentsLoop->IsMoving())
        return;
    blockObj->SetActive(true);
    // Set before leaving, as PlaySelection, PlayBgm and LeaveToEvent all go by it.
    Pack().PuzzleMapTerminalStage = PuzzleMapTerminalStage::PlayOut;
    const MstPuzzleMap* map = Map();
    (map && map->EventId != EventId{} ? LeaveToEvent() : Leave()).Forget();
}

Task<> PuzzleMapTerminalSceneView::OpenStages()
{
    // Whatever keeps the stages from opening, the player can go on here.
    const engine::Finally stay([this] {
        // Still being the last loaded scene means that the stages did not open. IsDestroyed comes
        // first, since the rest needs a living view. Runs on a normal end as well as on an
        // exception.
        if (!IsDestroyed() && HistoryManager::GetLastLoadedSceneName() == GetScene()->Name())
            Refresh();
    });
    co_await SelectPuzzleMapData(selected->PuzzleMapId);
}

Task<> PuzzleMapTerminalSceneView::Leave()
{
    animator->Play("PT_Transition");
    if (puppet) {
        puppet->PlayAnimation(PuppetMotion().FadeOutMotion, 0.1F);
        puppet->PlayExpression(PuppetExpression().OffExpression, 0.1F);
    }
    // The transition gets its 450 milliseconds before the opening begins, unlike in LeaveToEvent,
    // where both run side by side.
    co_await engine::Delay(450, DestroyToken());
    co_await OpenStages();
}

Task<> PuzzleMapTerminalSceneView::LeaveToEvent()
{
    animator->Stop();
    eventTransitionAnimator->GetNode().SetActive(true);
    eventTransitionAnimator->Play();
    // Not awaited, so the event's animation plays over the loading.
    OpenStages().Forget();
    co_await engine::Delay(670, DestroyToken());
    // If the stages failed to open, Refresh has set None by now, and the transition would hide a
    // screen that the player still needs.
    if (Pack().PuzzleMapTerminalStage == PuzzleMapTerminalStage::PlayOut)
        animator->Play("PT_Transition", 0, 1);
    // Together with the 670 above, the animation stays on for 970 milliseconds.
    co_await engine::Delay(300, DestroyToken());
    eventTransitionAnimator->GetNode().SetActive(false);
}

void PuzzleMapTerminalSceneView::Refresh()
{
    // Must come before PlayBgm, which does nothing while the state is PlayOut.
    Pack().PuzzleMapTerminalStage = PuzzleMapTerminalStage::None;
    animator->Play("PT_UI_in");
    if (puppet)
        puppet->PlayAnimation(PuppetMotion().FadeInMotion, 0.1F);
    // The current token and not a renewed one: the choice is the same, and a puppet still loading
    // for it is wanted.
    PlayBgm(choice.Token()).Forget();
    blockObj->SetActive(false);
}

void PuzzleMapTerminalSceneView::UnloackConditionButton_OnClick()
{
    const MstPuzzleMap* map = Map();
    // No row, no character and no entry all end as the default card id, for which the popup finds
    // no card.
    const auto card =
        StoryConstants::CharacterStoryFirstRewardDictionary.Find(map ? map->CharacterId : CharacterId{});
    popUpContainer->CreatePopup<PuzzleMapTerminalUnlockConditionPopUp>()->Open(
        card.value_or(CharacterCardId{}), OpenExchange);
}

Task<> PuzzleMapTerminalSceneView::ReturnBtn_OnClick()
{
    // Lives until the coroutine ends, so touches stay blocked while the screen is being left.
    const TouchBlock::Hold hold;
    choice.Cancel(); // A music that is still on its way would play on elsewhere.
    audio->StopBGM(0);
    co_await LeaveScreen(HistoryManager::RefreshFrontScreen);
}

} // namespace k7n::PuzzleMap
