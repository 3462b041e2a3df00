#pragma once

#include "client/ui/lists/LoopList.h"
#include "engine/draw/Graphic.h"
#include "game/encyclopedia/CastPuppet.h"
#include "schema/enums/Cards.h"

namespace engine {
class BoxGraphic;
class Label;
} // namespace engine

namespace k7n {
class AudioManager;
class ITextUtil;
class MainButton;
} // namespace k7n

namespace k7n::StaffData {

/// A line of a character's or of a card's. A card's last entry has no voice: it shows how the card was drawn.
struct StaffDataVoiceInfo : engine::Object
{
    std::string VoiceCueName;
    bool isUnlock = false;
    bool isPlaying = false;
    bool isVoice = true;
    k7n::CharacterCardId CardId{};  ///< Of a card's entries.
    k7n::CharacterId CharacterId{}; ///< Of a character's.
    std::uint32_t KeyTargetValue = 0;
    Gestures gestures;

    std::string VoiceSheetName() const;
    std::string VoiceTitle(AudioManager& audio) const;
    std::string Serif(AudioManager& audio) const;
};
using Voice = Own<StaffDataVoiceInfo>;

class StaffDataVoiceContent : public LoopContentBase<Voice>
{
    COMPONENT(StaffDataVoiceContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData();

private:
    Inject<ITextUtil> textUtil;
    Inject<AudioManager> audio;
    Ref<MainButton> playButton;
    Ref<engine::Node> playIcon;
    Ref<engine::Node> pauseIcon;
    Ref<engine::Node> playingObj;
    Ref<MainButton> lockButton;
    Ref<engine::Graphic> voiceIcon;
    Ref<engine::Node> movieIcon;
    Ref<engine::BoxGraphic> frame;
    Ref<engine::Label> title;
    engine::Color NormalColor{0.3529412F, 0.282353F, 0.7490196F};
    engine::Color PlayingColor{0.2F, 1, 0.8F};
};

class StaffDataVoiceContentLoop : public ShowingList<ContentLoopVertical<Voice>, StaffDataVoiceContent>
{
    COMPONENT(StaffDataVoiceContentLoop)

public:
    /// One line plays at a time, or none.
    void SetRefreshPlayVoice(const StaffDataVoiceInfo* playing);
};

} // namespace k7n::StaffData
