/*
 * Draws the rows of a voice list and finds the texts for their entries. A row's buttons pass its
 * current entry to the callbacks from Init, and ShowData derives the row's look from the entry's
 * flags. To mark a line as playing, the loop changes those flags first and then updates the rows.
 */
#include "game/encyclopedia/VoiceList.h"

#include "client/frame/AssetNames.h"
#include "client/frame/TextUtil.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Image.h"

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataVoiceContent, LoopContentBase<Voice>, playButton, playIcon, pauseIcon, playingObj,
                   lockButton, voiceIcon, movieIcon, frame, title, NormalColor, PlayingColor)
REGISTER_COMPONENT(StaffDataVoiceContentLoop, ContentLoopVertical<Voice>)

std::string StaffDataVoiceInfo::VoiceSheetName() const
{
    // The card id decides: if it is set, the card's sheet is used, whatever CharacterId holds.
    return CardId != k7n::CharacterCardId{} ? Util::GetCardVoiceCueSheetName(CardId)
                                            : Util::GetGeneralCharacterCueSheetName(CharacterId);
}

std::string StaffDataVoiceInfo::VoiceTitle(AudioManager& audio) const
{
    return audio.GetVoiceUserData(VoiceSheetName(), VoiceCueName).Title.value_or("");
}

std::string StaffDataVoiceInfo::Serif(AudioManager& audio) const
{
    return audio.GetVoiceUserData(VoiceSheetName(), VoiceCueName).Text.value_or("");
}

void StaffDataVoiceContent::Init(const Callbacks& actions)
{
    // The entry is read from info at the click, not at Init, so the button follows the row when it
    // shows another entry. The callbacks count by position: play first, then tell.
    playButton->OnClick.Set(Bind(this, [this, play = actions[0]] { play(info); }));
    lockButton->OnClick.Set(Bind(this, [this, tell = actions[1]] { tell(info); }));
}

void StaffDataVoiceContent::ShowData()
{
    if (!info)
        return;
    const bool isPlaying = info->isPlaying;
    playButton->SetEnabled(info->isUnlock);
    playIcon->SetActive(info->isUnlock && !isPlaying);
    pauseIcon->SetActive(info->isUnlock && isPlaying);
    playingObj->SetActive(isPlaying);
    lockButton->GetNode().SetActive(!info->isUnlock);
    voiceIcon->GetNode().SetActive(info->isVoice);
    movieIcon->SetActive(!info->isVoice);
    // An entry without a voice has no cue to take a title from, so it gets a fixed text.
    if (info->isVoice)
        title->SetText(info->VoiceTitle(*audio));
    else
        textUtil->SetLabelText(title, 11200004);
    const engine::Color& color = isPlaying ? PlayingColor : NormalColor;
    frame->frame = color;
    frame->SetDirty();
    voiceIcon->SetColor(color);
}

void StaffDataVoiceContentLoop::SetRefreshPlayVoice(const StaffDataVoiceInfo* playing)
{
    for (const Voice& voice : infoList)
        voice->isPlaying = voice.Get() == playing;
    UpdateContentList();
}

} // namespace k7n::StaffData
