#pragma once

#include "game/spin/Reel.h"

#include <map>

namespace k7n {
struct MstSpinSnapshot;
}

namespace k7n::Spin {

/// What a play lets be seen and heard. Tasks end when it is over; the plain forms show nothing, so that a
/// play also runs without a screen.
class SpinScreen : public View
{
    COMPONENT_BASE(SpinScreen, View)

public:
    void Initialize() override {}

    // Numbers and switches.
    virtual void InitTurnText(int /*turn*/) {}
    virtual Task<> SetTurnText(int /*turn*/) { return {}; }
    virtual void InitDropItemCountText(int /*count*/) {}
    virtual void SetDropItemCountText(int /*count*/) {}
    virtual void ShowSwitches(bool /*isAuto*/, bool /*isLoop*/, bool /*isSpeedUp*/) {}
    virtual void SetInteractablePlayButton(bool /*isInteractable*/) {}

    // The start and the end.
    virtual Task<> ShowSpinStartMotions() { return {}; }
    virtual Task<> ShowFinishCutIn() { return {}; }
    /// Covers the screen, or uncovers it.
    virtual Task<> ShowTransitionCurtain(bool /*isShow*/) { return {}; }
    virtual void HideUiCanvas() {}
    /// True when the player wants to send the result once more.
    virtual Task<bool> AskToReportAgain() { return Answer(false); }

    // A turn.
    virtual void SetupReel(const Reel&) {}
    virtual void ShowReel(const Reel&) {}
    virtual void SetBg(RareConfirmedDirectingType) {}
    virtual void ShowTurnStartMotions(RareConfirmedDirectingType) {}
    virtual void ShowHitEffect() {}
    virtual Task<> HitFilmMotion(const FilmData& /*hit*/, bool /*isSpeedUp*/) { return {}; }
    virtual Task<> ShowRareCutIn(std::vector<CharacterId>, FilmRarityCode, float /*speed*/) { return {}; }
    virtual void SetupCharacterCutIn() {}

    // The small characters.
    using StoryExps = std::map<CharacterId, std::uint32_t>;
    virtual Task<> ShowMiniCharaDirecting(SpinSetId, std::vector<CharacterId> /*itemDrops*/, StoryExps,
                                          float /*speed*/)
    {
        return {};
    }
    virtual void CloseMiniCharaDirecting() {}
    virtual void DecreaseSnapGauge(float /*seconds*/) {}
    virtual Task<> PlaySnapshotFlashDirecting(const MstSpinSnapshot&, float /*preFlash*/, float /*postFlash*/,
                                              float /*speed*/)
    {
        return {};
    }

    // The fever.
    virtual void SetFeverUi(bool /*isFever*/) {}
    virtual void UpdateFeverGaugeOutFever(int /*gauge*/, int /*maxGauge*/, bool /*isAnimation*/) {}
    virtual void UpdateFeverGaugeInFever(int /*remaining*/, int /*max*/, bool /*isAnimation*/,
                                         float /*speed*/)
    {
    }
    virtual Task<> ShowFeverStartCutIn() { return {}; }
    virtual Task<> ShowFeverContinuesCutIn(float /*speed*/) { return {}; }
    virtual Task<> ShowFeverFinishCutIn() { return {}; }

protected:
    static Task<bool> Answer(bool answer) { co_return answer; }
};

} // namespace k7n::Spin
