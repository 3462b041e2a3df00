#pragma once

#include "engine/core/Delegate.h"
#include "engine/math/Random.h"
#include "game/puzzle/rules/play/BoardView.h"
#include "game/puzzle/screen/PieceLook.h"
#include "game/puzzle/screen/PuzzleSprites.h"

#include <map>
#include <string>
#include <vector>

namespace k7n {
class AudioManager;
}

namespace k7n::Puzzle {

class BoardLayer;
class CounterTexts;
class PuzzleParticles;
class Play;

/// Shows the pieces. All of them move by what `PieceLook` says and are painted together, layer by layer.
class BoardView final : public IBoardView
{
public:
    static constexpr float CellSize = 76;
    /// In the space of the board's node, whose origin is its lower left corner.
    static engine::Vec2 ToLocal(engine::Vec2 cell) { return (cell + engine::Vec2{0.5F, 0.5F}) * CellSize; }

    struct Layers
    {
        Ref<BoardLayer> gimmicks; ///< Below the light of the bars.
        Ref<BoardLayer> pieces;
        Ref<BoardLayer> lights;  ///< Add their light.
        Ref<BoardLayer> flights; ///< In front of everything.
    };
    BoardView(Play* play, PuzzleSprites sprites, Layers layers, PuzzleParticles* particles);

    /// Moves everything on and lets it be painted; once a frame.
    void Update();

    /// 1 when a beat sounds, sinking to 0 until the next one.
    float Beat() const { return beat; }

    /// A held piece is drawn towards the finger, that far from its place.
    void Lean(const Piece& piece, Vec2 offset);
    void StraightenUp(const Piece& piece);

    /// Where pieces that count fly to, in the board's space; none for a piece that nobody wants.
    engine::Delegate<std::optional<engine::Vec2>(PieceId)> findTarget;
    /// One has arrived there.
    engine::Event<PieceId> targetReached;
    /// The numbers on counters.
    Ref<CounterTexts> counterTexts;

    void OnInit(Piece& piece, bool playCreateAnimation) override;
    void OnChange(Piece& piece) override;
    void OnReset(Piece& piece) override;
    void PlaceAt(Piece& piece, Vec2 position) override;
    void PlayAnimation(Piece& piece, PieceAnimationType type, Vec2 to, float seconds, bool isThereAndBack,
                       bool alter) override;
    void StopGuideAnimation(Piece& piece) override;
    void FadeFromZero(Piece& piece) override;
    void ScaleRender(Piece& piece, float scale, float seconds) override;
    void OnJoinBlock(Piece& piece) override;
    void PlayPreDeleteAnimation(Piece& piece, float seconds) override;
    void PlayDeleteParticle(Piece& piece) override;
    void PlayOnHitParticle(Piece& piece) override;
    void Leave(Piece& piece, const Piece::Leaving& leaving, bool isCounted) override;
    void PayOut(Piece& piece, int coins, bool playDeleteAnimation, Vec2 destination) override;

    void ChangePieceSprite(Piece& piece, std::string_view sprite) override;
    void ResetPieceSprite(Piece& piece) override;
    void ChangeRenderOrder(Piece& piece, int order) override;

    void ShowContent(Piece& piece, std::string_view sprite) override;
    void CreatePieceParticle(Piece& piece, std::string_view name) override;
    void RemoveParticles(Piece& piece) override;
    void ShowCount(Piece& piece, int count) override;
    void PlayClapAnimation(Piece& piece, std::span<const float> times) override;

    void ShowParticle(std::string_view name, Vec2 position, PieceColor color) override;
    void ShowClapComboParticle(int count, Vec2 position) override;
    void PlaySE(std::string_view sheet, std::string_view cue) override;

private:
    /// Something that flies on its own, in the place of a piece.
    struct Flight
    {
        Own<engine::Sprite> picture;
        Track position;
        Track scale{{1, 1}};
        double start = 0;
        double end = 0;
        std::optional<PieceId> target; ///< None for a coin.
        bool isBursting = false;       ///< A coin that has not flown to others.
    };
    PieceLook& Of(const Piece& piece);
    Own<engine::Sprite> Picture(const std::string& name);
    void ShowKind(const Piece& piece);
    /// None for a piece that no target counts.
    Flight* FlyToTarget(const Piece& piece, Vec2 from, float scale, double delay);
    void FlyFound(const Piece& piece, Vec2 from);
    void FlyOpened(const Piece& piece, Vec2 from);
    void ShowEffect(const Piece& piece, const std::vector<PieceEffect>& effects);
    void Burst(const Piece& piece);
    void Blink();
    void Paint(const Piece& piece, const PieceLook& look);
    void PaintBlock(const Piece& piece, const engine::Affine& place, const engine::Affine& picture);
    void UpdateFlights();

    Inject<AudioManager> audio;
    Ref<Play> play;
    PuzzleSprites sprites;
    Layers layers;
    Ref<PuzzleParticles> particles;
    std::vector<PieceLook> looks; ///< By the pieces' places in the pool.
    std::vector<Flight> flights;
    std::map<std::string, Own<engine::Sprite>, std::less<>> pictures;
    double now = 0;
    float beat = 0;
    double nextBlink = 0;
    engine::Random decoration;
};

} // namespace k7n::Puzzle
