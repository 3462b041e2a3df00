#pragma once

#include "game/puzzle/rules/play/Piece.h"

namespace k7n::Puzzle {

/// What pieces do by themselves. The board calls it whenever something happens to one of them. Whatever a
/// piece does over time ends with its life as this kind.
class GimmickController final : public Part
{
public:
    using Part::Part;

    /// A piece has become this kind.
    void OnCreate(Piece& piece, bool calledByShuffle);
    void OnPreDelete(Piece& piece);
    /// It has joined a waiting block.
    void OnMatch(Piece& piece);
    /// A seek bar has reached a clap piece.
    void OnDetectSeekBar(Piece& piece);
    /// One that is left when the stage is cleared.
    void DeleteClapPieceAfterClearAnimation(Piece& piece);

    static bool IsTappable(PieceId id) { return id >= PieceId::Bomb && id <= PieceId::Arrow_H; }
    /// Counts towards targets when its state changes, not when it is deleted.
    static bool CountsOnStatusChange(PieceId id)
    {
        return PuzzleUtil::IsWithin(id, PuzzleUtil::pieceId_addition_moyamoya);
    }
    /// Swells before it dies of damage.
    static bool HasDeleteAnimation(const Piece& piece)
    {
        return piece.info->race != PieceRace::fixGimmick &&
               (piece.id() < PieceId::SwitchOn || piece.id() > PieceId::SwitchInactive);
    }

    // The boss. Chapters tell its mood, how many clouds it makes at a time, and how often, in milliseconds.
    // Clouds last as long as it takes to make the next ones.

    static constexpr int Boss1Normal = 1;
    static constexpr int Boss1Hard = 2;
    static constexpr int Boss1Cleared = 3;
    void ChangeBoss1State(int stateCode, int moyamoyaCreationCount, int newMoyamoyaCreationSpan);

private:
    using Token = CancellationToken;

    // ColorGimmicks.cpp: what colour pieces carry, and clap pieces.
    Task<> SetShockPiece(Piece& piece, Token token);
    Task<> SetMoyamoyaPiece(Piece& piece, Token token);
    void GetMoyamoyaBonus();
    Task<> Clap(Piece& piece, int count, std::array<float, 3> times);
    Task<> AdditionalClap(int count, float seconds, int mapIndex);

    // BoardGimmicks.cpp: switches, the walker, counters, the fitting room.
    Task<> ShuffleSwitch(Token token);
    Task<> HideAruko(Piece& piece, bool calledByShuffle, Token token);
    Task<> ShakeAruko(Piece& piece, Token token);
    Task<> CountUp(Piece& piece, Token token);
    Task<> ActivateCounter(Piece& piece, Token token);
    Task<> ActivateFittingRoom(Piece& piece, Token token);
    void ChooseClothes();

    // Boss.cpp
    Task<> ActivateBoss1(Piece& piece, Token token);
    void PlayBoss1StressAction(Piece& piece);
    void CreateMoyamoyas();
    void ShowBoss1Look(Piece& piece);
    void ShowBoss1State(Piece& piece);
    Task<> PlayBoss1Voice();

    PieceId fittingRoomTargetPieceId = PieceId::FittingRoom; ///< The clothes that it shows.
    int fittingRoomSession = 0;
    int boss1StateCode = 0;
    int boss1MoyamoyaCreationCount = 5;
    int moyamoyaCreationSpan = 6000;
};

} // namespace k7n::Puzzle
