#pragma once

#include "client/frame/packs/Home.h"
#include "client/frame/services/Home.h"
#include "client/media/AudioManager.h"
#include "client/models/SpokenLine.h"

#include <set>

namespace k7n {
class ICharacterUtil;
class ITable;
class ITutorialUtil;
class VoiceTextBox;
} // namespace k7n

namespace k7n::Home {

class HomeStage;

/// Lets the characters on the home screen speak: the line with its words and gestures, and the answer of the
/// other one. A line that the player cuts off gets no answer.
class HomeVoices : public engine::Component
{
    COMPONENT(HomeVoices)

public:
    void Init(HomeSceneDataPack* value) { pack = value; }
    /// Brings the sounds of who is there now.
    Task<> ResetCueSheet();
    /// `index` is whom the player has touched. By themselves, they don't interrupt each other.
    Task<> SetPlayVoice(int index, bool isClickModel);
    /// How the character likes what he has just put on.
    Task<> SpeakOfCostume(CharacterId character);
    /// Silence, at once.
    void Stop();
    void SetTextBoxVisible(bool value);

protected:
    void OnDestroy() override;

private:
    void ClearCueSheet();
    HomeVoiceInfo Choose(int& index);
    Task<> Talk(HomeVoiceInfo info, CancellationToken token);
    Task<> Say(HomeVoiceCueInfo line, Gestures gestures, CancellationToken token);
    Task<> Finish(CancellationToken token);
    /// False when there is nothing to read.
    bool ShowWords(const HomeVoiceCueInfo& line);
    VoiceTextBox* BoxFor(const HomeVoiceCueInfo& line) const;
    Gestures GesturesOf(const HomeVoiceCueInfo& line) const;
    void CloseAllVoiceTextBox();
    void FallSilent();
    void RestModels();
    bool IsModelMode() const { return pack->homeSettingTypeCode == HomeSettingTypeCode::Model; }
    CharacterCardId CurrentCard() const;

    Inject<AudioManager> audio;
    Inject<ITable> table;
    Inject<ICharacterUtil> characterUtil;
    Inject<IHomeVoiceUtil> homeVoiceUtil;
    Inject<ITutorialUtil> tutorialUtil;

    Ref<HomeStage> stage;
    Ref<VoiceTextBox> textBoxModelLeft;
    Ref<VoiceTextBox> textBoxModelRight;
    Ref<VoiceTextBox> textBoxCardLeft;
    Ref<VoiceTextBox> textBoxCardMid;
    Ref<VoiceTextBox> textBoxCardRight;

    HomeSceneDataPack* pack = nullptr; ///< The screen's, which owns this, too.
    std::set<std::string> cueSheetList;
    engine::CancellationSource audioCts;
    bool isSpeaking = false;
    double wordsEnd = 0;
    double gesturesEnd = 0;
};

} // namespace k7n::Home
