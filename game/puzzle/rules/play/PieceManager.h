#pragma once

#include "client/frame/packs/PuzzleRules.h"
#include "game/puzzle/rules/board/BarLineRowInfo.h"
#include "game/puzzle/rules/board/PuzzleDeletedPieceCounter.h"
#include "game/puzzle/rules/play/Board.h"
#include "game/puzzle/rules/play/BoardView.h"

#include <array>
#include <span>
#include <string>

namespace k7n::Puzzle {

struct Spawner;
struct StageMap;

/// The board in play: swaps, matches, deletions, refills, explosions, and what skills do to it.
///
/// Matched pieces wait as blocks. With each cell of the bars' way the beat clock calls
/// `CheckAllBlocksWillBeDeleted`, which marks the blocks under the bars, and with each step of a cell
/// `DeleteProcess`, which deletes what is due. Gaps fill by themselves.
///
/// A player's swap is never refused because something runs: it is shown at once, and takes effect when the
/// board is quiet.
class PieceManager final : public Part, public Board
{
public:
    explicit PieceManager(Play* play);

    Own<IBoardView> view; ///< Shows the board; the plain one shows nothing.

    PuzzleStatus puzzleStatus = PuzzleStatus::init;
    bool isReady() const { return puzzleStatus == PuzzleStatus::ready; }
    bool IsFinished() const { return puzzleStatus == PuzzleStatus::finish; }
    std::uint32_t SwapCount = 0;
    int money = 0; ///< Coins of deleted pieces.
    k7n::Puzzle::PuzzleDeletedPieceCounter PuzzleDeletedPieceCounter;

    // Set-up.

    /// Starts what runs by itself from now on: refills, and hints for who does nothing.
    void Init(const RuleOptions& options, PieceInfos infos);
    /// Also for the board of a later phase.
    void SetMapData(const StageMap& map);
    /// A piece of the pool, as this kind; none for a kind without a record.
    Piece* GetNewPiece(PieceId id);

    // The player, or who plays in his place.

    void SwapPiece(Piece& first, Piece& second);
    bool CheckPieceSwapCondition(const Piece& first, const Piece& second) const;
    void TapPiece(Piece& piece);

    // The beat clock.

    /// These bars have come to another line or row: with a new cell all of them, in between only faster ones.
    void CheckAllBlocksWillBeDeleted(const CurrentBarLineRowInfoCollection& bars, bool isNewCell);
    void DeleteProcess();
    void StartNewTurn();

    // What pieces and gimmicks ask for.

    /// Looks for a match a moment after the last piece that has changed where it lies.
    void CheckPieceMatchNextLoop(Piece& piece);
    /// One that the next deletion takes, though it is in no block.
    void AddNextDeletePiece(Piece& piece) { nextDeletePieces.emplace_back(piece); }
    /// Hits the four neighbours of a cell and the gimmick under it.
    void HitDamage(int mapIndex, PieceGroupId group);
    /// Adds to the combo, and the score of so many pieces of that kind.
    void AddCombo(int addCount, Vec2 position, PieceId id = PieceId::baseRandom, int virtualPieceCount = 0);
    void AddSp(float addition, bool ignoreSpCostCoef = false);
    void RemovePiece(Piece& piece, bool isDeletedAsBlock);
    void ChangePieceAsNew(Piece& piece, PieceId id);
    void PayOut(Piece& piece, bool playDeleteAnimation, Vec2 destination);
    /// Bars with lightning or sleep change the pieces under them.
    void ChangePiecesBySeekBarGimmick(const BarLineRowInfo& info);

    // Explosions, from a cell outwards. They hit with the group of what has exploded.

    Task<> Explode(Vec2 from, PieceGroupId group, int range, bool isSquare);
    Task<> ExplodeLine(Vec2 from, PieceGroupId group, int x, int y);

    // What skills do. `baseRandom` stands for any colour piece; pieces are picked by chance. What takes its
    // time ends when the last piece is done.

    Task<> ChangePieces(PieceId targetId, int count, PieceId destinationId, std::string effectName,
                        bool changeBySpSkill, bool includeCoinPieces);
    /// Into the two colours of an attribute.
    Task<> ChangePieces(PieceId targetId, int count, CardAttributeCode attribute, std::string effectName,
                        bool changeBySpSkill, bool includeCoinPieces);
    Task<> ChangePiecesToSpecialPiece(PieceId targetId, int count, PieceId destinationId,
                                      std::string effectName, bool changeBySpSkill);
    /// Gives plain pieces one of `PuzzleUtil::pieceId_addition_...`.
    void ChangeRandomNormalPiecesToSpecialPieces(int addition, int count, std::string_view effectName,
                                                 bool changeBySpSkill);
    void ChangeRandomPiecesToMoney(int count, bool changeBySpSkill, std::string_view effectName);
    void ChangeRandomPiecesToMoneyByCombo(int comboCount);
    void ChangePieceToNormal(Piece& piece, std::string_view effectName);
    void ChangePiecesToNormal(std::span<const PieceId> ids, int count, std::string_view effectName);
    void ChangeWaitingBlocks(int count, PieceId destinationId, std::string_view effectName,
                             bool changeBySpSkill);
    void ChangeWaitingBlocks(int count, CardAttributeCode attribute, std::string_view effectName,
                             bool changeBySpSkill);
    void DamagePieces(std::span<const PieceId> ids, int count, int damage);
    Task<> DeletePieces(std::vector<PieceId> ids, int count, bool deleteBySpSkill, bool includeCoinPieces);
    Task<> DeleteCoinPieces(int count, bool deleteBySpSkill);
    /// Exchanges the pieces of these kinds among their cells.
    void ShuffleParticularPieces(std::span<const PieceId> ids);
    /// Refills are tried out, so that they make no match by themselves; in a fever they aren't.
    void SwitchSimlationCount(bool needSimulation);

    // Hints, stories and tutorials.

    void StopGuideAnimation();
    /// Waits until the board can stand still, and lets it; false if the play ends first.
    Task<bool> WaitForStartStory(PuzzleStatus reason = PuzzleStatus::story, CancellationToken token = {});
    void FinishStory();
    bool isPlayingStory = false; ///< Or is about to.

    // The end.

    /// Lets what runs come to its end, then stops.
    Task<> FinishGame();
    void Finish() { puzzleStatus = PuzzleStatus::finish; }
    /// Clears what would still have scored.
    Task<> DeleteAllRemains();

    /// One of the possible swaps, or none.
    std::optional<SwapPair> GetSwipablePairRandom(bool allNormalOrCoin);

    bool IsBusy() const { return inSpProcess() || inDropActionProcess || inDeleteProcess; }

private:
    bool inSpProcess() const { return spProcessCount > 0; } ///< Explosions.

    // Setup.cpp
    Piece& CreatePiece();
    Piece& TakeFromPool();
    void ResetPiece(Piece& piece);
    void ClearBoard();
    void CheckInitialSpawnedPieceIds();
    void ResolveRandomCells(StageMap& cells);
    void SetFixGimmickMapData(const StageMap& map);

    // Swaps.cpp
    bool WouldMatch(const Piece& first, const Piece& second);
    void ExchangeCells(const Piece& first, const Piece& second);
    void ShowSwap(Piece& first, Piece& second, bool isThereAndBack);
    Task<> CommitSwap(LivingPiece heldFirst, LivingPiece heldSecond);
    bool MatchSwapped(Piece& first, Piece& second);
    void DelayedSwap();
    void CheckMovedDetector(Piece& piece);

    // Matches.cpp
    CellList GetMatchable(int index, bool checkDropPiece) const;
    void MatchPiece(const CellList& cells, int startPid);
    void SetBlockShapes(const WaitingBlock& block);
    Task<> ReserveCheckWaitingForMatchPiece();
    void CheckWaitingForMatchPiece();
    bool CheckMatch(int index);
    void CheckMatchablePieceExists();
    void CheckBlockWillbeDeleted(WaitingBlock& block, const CurrentBarLineRowInfoCollection& bars,
                                 bool isTypeA);
    Task<> CountDown(int blockId, float seconds);
    CellListOf<Piece*> FindDetectors(const CurrentBarLineRowInfoCollection& bars, bool& areMany) const;

    // Deletion.cpp
    void DeleteBlock(const WaitingBlock& block);
    void GatherBlock(const WaitingBlock& block, Piece& start);
    Task<> GatherPiece(Piece& piece, Vec2 to, Piece::Leaving leaving);
    void AddScoreOnBlockDeleted(const CellList& pids, PieceColor color, int seekBarType, Vec2 scorePos);
    void AddScore(int addition, bool isBlock);
    float comboBonus() const;

    // Refill.cpp
    Task<> DropActionProcessLoop();
    Task<> DropActionProcess();
    Task<> SpawnPiece_Flip();
    Task<> DropAllPieces();
    PieceId SelectPieceRandom(const Spawner* spawner);
    void EndDropAction();
    void ActivateNewlyCreatedDetectors();
    friend class FallingDrop;

    // SpecialPieces.cpp
    Task<> CreateSpecialPiece(Piece& start, int blockSize);
    Task<> CreateSpecialPiece(Piece& piece, PieceId id, std::string effectName, bool changeBySpSkill,
                              bool playPreAnimation);
    bool ProcessSpecialPiece(int x, int y, PieceGroupId group);
    void ShowBlast(int x, int y, int range);

    // Changes.cpp
    using Pieces = CellListOf<Piece*>;
    template <class F>
    Pieces GetRandomPieces(int count, F wanted);
    Pieces GetRandomPieces(PieceId targetId, int count, std::span<const PieceId> notTargetIds,
                           bool includeCoinPieces);
    Pieces GetRandomPieces(std::span<const PieceId> ids, int count);
    CellList GetRandomWaitingBlocks(std::span<const PieceColor> excludingColors, int count);
    /// From left to right and from above, each after a moment.
    template <class F>
    Task<> OneAfterAnother(Pieces pieces, int lastWaitMs, F action);
    template <class F>
    Task<> ChangePicked(Pieces pieces, std::string effectName, bool changeBySpSkill, F newId);
    Task<> ChangeOne(Piece& piece, PieceId id, std::string effectName, bool changeBySpSkill);
    template <class F>
    void ChangeBlocks(const CellList& blockIds, std::string_view effectName, bool changeBySpSkill,
                      F idOfBlock);
    Task<> DeleteOne(Piece& piece, bool deleteBySpSkill);
    void FinishDeletion(Piece& piece, bool deleteBySpSkill);
    void PlaySkillSe(bool changeBySpSkill);

    // Shuffle.cpp
    void CheckNeedShuffle();
    Task<> Shuffle();
    bool Rearrange(const CellList& cells);
    Task<> ShowRearranged(const CellList& cells, double start);
    Task<> StartGuideAnimationLoop();
    void StartGuideAnimation();
    /// A piece that changes is no part of a hint any more.
    void StopGuiding(const Piece& piece);

    // EndOfGame.cpp
    struct Remain;
    std::vector<Remain> CollectRemains() const;
    void ClearClap(Piece& piece);
    void ClearCoins();
    void ClearBlock(WaitingBlock& block);
    Task<> ClearPiece(Piece& piece);

    int minSpecialMatchCount = 4;

    std::vector<Spawner> spawners;
    std::array<int, PuzzleUtil::mapSize> spawnerMap{};
    std::vector<PieceId> initialSpawnedPieceIds;
    int spawnSimulationCount = 0;

    int totalBlockCount = 0;
    int checkMatchReservation = 0;
    std::vector<LivingPiece> nextDeletePieces;
    std::vector<std::pair<LivingPiece, LivingPiece>> reservedSwapPairs;

    int spProcessCount = 0;
    int swapsRunning = 0;
    bool inDropActionProcess = false;
    bool inDeleteProcess = false;
    bool shouldCheckMoves = false; ///< The board has changed since the last look for moves.

    bool willGuide = true;
    CellListOf<LivingPiece> guideList;
    std::vector<SwapPair> swaps; ///< Of the last look for moves.
};

} // namespace k7n::Puzzle
