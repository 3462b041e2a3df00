/*
 * Takes a new player from a department button to a confirmed first card. The button opens the
 * character selection through the model; the character picked there comes back to the view, which
 * opens a popup with the card. OK plays the character's voice, closes the popup and calls back
 * into the model, which saves the choice through ITutorialUtil and goes on with the tutorial.
 * Until that last step nothing is saved, so cancelling leaves the player free to choose another.
 */
#include "game/title/TutorialHomeScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/TextUtil.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/ui/DotTextAnimation.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/ui/Window.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

namespace k7n::Tutorial {

using engine::Tweens;

REGISTER_COMPONENT(TutorialSrCardSelectPopUp, PopUpBase, detailsText, voicePlayingText, voicePlayingTextDot,
                   okButton, cancelButton, cardThumbnail, voicePlayingTextCanvasGroup)
REGISTER_COMPONENT(TutorialHomeSceneView, View, popUpContainer, affiliationButtons)
REGISTER_COMPONENT(TutorialHomeSceneLifeTimeScope, MVPLifetimeScope)

// The first card

Task<> TutorialSrCardSelectPopUp::Open(CharacterId characterId, Delegate<void()> callBack)
{
    voicePlayingTextCanvasGroup->SetAlpha(0);
    const std::string sheet = Util::GetGeneralCharacterCueSheetName(characterId);
    {
        const TouchBlock::Hold hold; // Else a second tap would choose another card meanwhile.
        co_await audio->AddCueSheet({sheet, sheet + ".acb", ""});
    }
    // Set only after the cue sheet has been waited for, because OK plays a voice from it. The
    // touch block has ended with its scope above, so these buttons can be tapped.
    okButton->OnClick.Set({this, [this, sheet, callBack] { OkBtn_OnClick(sheet, callBack).Forget(); }});
    cancelButton->OnClick.Set(Bind(this, &TutorialSrCardSelectPopUp::Close));
    const auto card = InitialDataConstants::SelectSrDictionary.Find(characterId).value_or(CharacterCardId{});
    thumbnail.Show(cardThumbnail, Util::GetCardThumbnailFileName(card));
    SetTexts(characterId);
    voicePlayingText->GetNode().SetActive(false);
    OpenWindow().Forget();
}

void TutorialSrCardSelectPopUp::SetTexts(CharacterId characterId)
{
    const MstCharacter& character = table->MstCharacterTable->FindByCharacterId(characterId);
    // The character's name takes the place of "{0}" in the text. The parameter is passed by
    // pointer with a count of 1, so it has to outlive the call.
    const StringReplaceParam name{"{0}", std::string(character.CharacterNameJpn)};
    textUtil->SetLabelText(detailsText, 90100027, {&name, 1});
}

Task<> TutorialSrCardSelectPopUp::OkBtn_OnClick(std::string cueSheetName, Delegate<void()> callBack)
{
    // The exchange lets only the first OK through: it sets isChosen and sees false, a second tap
    // sees true and ends here. It is skipped while the popup is leaving, so a late tap doesn't
    // mark a choice.
    if (IsLeaving() || std::exchange(isChosen, true))
        co_return;
    // The curtain is included, since a tap on it would count as cancelling while the voice plays.
    for (MainButton* button : {okButton.Get(), cancelButton.Get(), curtain.Get()}) {
        if (button)
            button->HideButton();
    }
    // Awaited before Leave, so that the popup stays open until the voice has been heard.
    co_await PlaySelectVoice(std::move(cueSheetName));
    PlaySE(CommonSE::Decision);
    co_await Leave(callBack);
}

Task<> TutorialSrCardSelectPopUp::PlaySelectVoice(std::string cueSheetName)
{
    audio->StopAllVoices();
    // Without a voice there is nothing to wait for: the text stays hidden and the popup closes
    // straight away.
    const Ref<engine::AudioPlayer> voice = audio->PlayVoice(cueSheetName, "vo_select");
    if (!voice)
        co_return;
    Tweens::Fade(voicePlayingTextCanvasGroup, 1, 0.5F);
    voicePlayingText->GetNode().SetActive(true);
    // Linked to the popup's own token, so the dots stop at the end of the voice or when the popup
    // is destroyed, whichever comes first.
    auto dots = engine::CancellationSource::Linked({DestroyToken()});
    DotTextAnimation::PlayDotAnimation(dots.Token(), voicePlayingTextDot).Forget();
    co_await AudioManager::WaitUntilEnd(voice, DestroyToken());
    dots.Cancel();
}

void TutorialSrCardSelectPopUp::Close()
{
    // Serves the cancel button and the curtain. After an OK it does nothing, else the popup could
    // be closed as cancelled while the choice is going through.
    if (IsLeaving() || isChosen)
        return;
    PlaySE(CommonSE::Close);
    Leave().Forget();
}

// The screen

void TutorialHomeSceneModel::OpenSelectCharacterScene(CharacterGroupCode group)
{
    sceneLoaderManager->OpenStoryCharacterSelectScene(Story::CharacterSelectOpenType::SRSelect, group)
        .Forget();
}

/// Without the game server's yes, the player stays here and chooses again.
Task<> TutorialHomeSceneModel::Choose(CharacterId characterId)
{
    if (!co_await tutorialUtil->SetCharacterId(characterId))
        co_return;
    // A player who has the whole first half behind them only needs the initial data sent; anyone
    // else goes on at the first step still open.
    if (HasAll(tutorialUtil->GetTutorialProgressData(), TutorialProgress::FirstHalfTutorial))
        tutorialUtil->SkipTutorial();
    else
        co_await tutorialUtil->ResumeFirstHalfTutorialProcess();
}

void TutorialHomeSceneView::Initialize()
{
    engine::WithoutResult(audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = "home_bgm"})).Forget();
    // The codes start at 1 and the list at 0, so button 0 stands for code 1, button 1 for code 2.
    // The list's order in the scene therefore decides which department opens.
    for (std::size_t i = 0; i < affiliationButtons.size(); ++i)
        affiliationButtons[i]->OnClick.Set(
            {this, [this, i] { OnSelectAffiliation(static_cast<CharacterGroupCode>(i + 1)); }});
}

void TutorialHomeSceneView::OnDestroy()
{
    audio->StopBGM();
    View::OnDestroy();
}

void TutorialHomeSceneView::OnSelectCharacter(CharacterId characterId)
{
    engine::LogInfo("OnSelectCharacter: " + std::to_string(static_cast<int>(characterId)));
    popUpContainer->CreatePopup<TutorialSrCardSelectPopUp>()
        ->Open(characterId, Bind(this, [this, characterId] { OnSelectCharacterConfirm(characterId); }))
        .Forget();
}

} // namespace k7n::Tutorial
