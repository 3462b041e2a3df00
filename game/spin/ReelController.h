#pragma once

#include "engine/anim/Animator.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/spin/Reel.h"

namespace k7n {
class AudioManager;
}

namespace k7n::Spin {

/// A frame of the reel.
class FilmContent : public engine::Component
{
    COMPONENT(FilmContent)

public:
    void ShowData(const FilmData& info);
    /// As it was before it was hit.
    void OnTurnStart();
    Task<> HitFilmDirecting(const FilmData& info, bool isSpeedUp);

private:
    void ShowLook(FilmRarityCode look, CharacterId character);

    Inject<AudioManager> audio;
    Ref<engine::Node> film;
    Ref<engine::Node> nFilmImage;
    Ref<engine::Node> rFilmImage;
    Ref<engine::Node> srFilmImage;
    Ref<engine::Node> rBadge;
    Ref<engine::Node> srBadge;
    Ref<engine::CanvasGroup> srFilm; ///< Comes over a frame that looked plain.
    Ref<engine::Image> charaIcon;
    Ref<engine::Node> hitIcon;
    Ref<engine::Label> hitText;
};

/// Shows the reel with a few frames, which go round.
class ReelController : public engine::Component
{
    COMPONENT(ReelController)

public:
    void SetupReel(const Reel& reel);
    void ShowReel(const Reel& reel);
    /// The film has stopped, and swings a little.
    void Settle();
    /// The frame in the gate comes forward, and the others go.
    Task<> HitDirecting(const FilmData& hit, bool isSpeedUp);
    void HideHitFilm() { hitFilmParent->SetActive(false); }
    void SetReelActive(bool isActive);

private:
    void ShowStreaks(double travel);
    FilmContent& ContentAt(std::int64_t sequence) const;

    std::vector<Ref<FilmContent>> filmPrefabList;
    std::vector<std::int64_t> shown; ///< Which frame of the turn each of them shows.
    Ref<engine::CanvasGroup> reelCanvasGroup;
    Ref<engine::CanvasGroup> streaks; ///< Light that fast films smear.
    Ref<engine::Node> filmParent;
    Ref<engine::Node> hitFilmParent;
    std::int64_t inGate = 0;
    double lastTravel = 0;
};

} // namespace k7n::Spin
