/*
 * Runs the boss's rounds: it waits until play begins, then swells, makes clouds and pauses, again
 * and again until the board is finished. ChangeBoss1State sets pace, number of clouds and mood
 * from outside; the loop in ActivateBoss1 reads the first two from shared fields, so it needs no
 * new start to follow them. A new mood goes to the look at once and to the voice after a delay.
 */
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleActionTimerController.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/SessionManager.h"

// A boss lies on the board for the whole stage and makes clouds: random pieces get worries.

namespace k7n::Puzzle {

namespace {

constexpr std::string_view GimmickSe = "puzzle_gimmick_general_se";
constexpr int BossStressActionAnimationSpan = 850; ///< Milliseconds.
constexpr int Boss1PieceAnimationLayer = 116;
constexpr Vec2 Center{0.5F, -0.5F};

struct Look
{
    // The first three make up the lasting look, which ShowBoss1Look can put on again; the last is
    // shown just when the mood is entered.
    std::string_view sprite, particle, background, change;
};
constexpr Look Hard{"piece_icon_34_hard", "boss_stress_hard", "boss_stress_hard_bg",
                    "boss_stress_normal_change"};
constexpr Look Cleared{"piece_icon_34_clear", "boss_stress_clear", "boss_stress_clear_bg",
                       "boss_stress_hard_change"};

} // namespace

void GimmickController::PlayBoss1StressAction(Piece& piece)
{
    IBoardView& view = *play->board->view;
    view.ShowParticle("boss_stress_action", piece.Position() + Center);
    view.PlayAnimation(piece, PieceAnimationType::BossScale);
    view.ChangeRenderOrder(piece, Boss1PieceAnimationLayer);
}

void GimmickController::CreateMoyamoyas()
{
    play->board->ChangeRandomNormalPiecesToSpecialPieces(PuzzleUtil::pieceId_addition_moyamoya,
                                                         boss1MoyamoyaCreationCount, {}, false);
}

Task<> GimmickController::ActivateBoss1(Piece& piece, Token token)
{
    PieceManager& board = *play->board;
    const auto actionSeconds = static_cast<float>(BossStressActionAnimationSpan) / 1000;
    // A later phase lays it out anew; its mood stays.
    if (boss1StateCode == Boss1Hard || boss1StateCode == Boss1Cleared)
        ShowBoss1Look(piece);
    co_await engine::WaitUntil([this] { return play->session->isPlaying; }, token);
    // The first round comes without a pause, and without the sound and talk of later ones, but it
    // does make clouds.
    for (bool isFirst = true; !board.IsFinished(); isFirst = false) {
        if (!isFirst) {
            // The swell is part of the period: 4000 ms are 3150 of pause and 850 of swelling. A
            // pause that has begun keeps its length when the period changes.
            const int pause = moyamoyaCreationSpan - BossStressActionAnimationSpan;
            co_await play->timers->StartTimerAsync(static_cast<float>(pause) / 1000, token);
            if (board.IsFinished())
                co_return;
        }
        PlayBoss1StressAction(piece);
        co_await play->timers->StartTimerAsync(actionSeconds, token);
        // PlayBoss1StressAction raised the boss for the swell; it goes back down even when the
        // board has finished meanwhile.
        board.view->ChangeRenderOrder(piece, PuzzleUtil::normalPieceOrder);
        if (board.IsFinished())
            co_return;
        if (!isFirst && boss1MoyamoyaCreationCount > 0) {
            board.view->PlaySE(GimmickSe, "gimmick_se_boss1_moya_make");
            board.view->PlayAnimation(piece, PieceAnimationType::BossTalk);
        }
        CreateMoyamoyas();
    }
}

void GimmickController::ChangeBoss1State(int stateCode, int moyamoyaCreationCount,
                                         int newMoyamoyaCreationSpan)
{
    boss1MoyamoyaCreationCount = moyamoyaCreationCount;
    // A shorter period would make the pause in ActivateBoss1 negative; at the least value, 850,
    // the pause is 0.
    moyamoyaCreationSpan = std::max(newMoyamoyaCreationSpan, BossStressActionAnimationSpan);
    const auto bosses = play->board->GetPieceListFromPieceId(PieceId::Boss1);
    // Pace and number are stored by now, so a call with the same state still changes those two and
    // leaves look and voice alone. Without a boss on the board the new state is not kept.
    if (stateCode == boss1StateCode || bosses.empty())
        return;
    boss1StateCode = stateCode;
    if (stateCode != Boss1Hard && stateCode != Boss1Cleared)
        return;
    for (Piece* boss : bosses)
        ShowBoss1State(*boss);
    PlayBoss1Voice().Forget();
}

void GimmickController::ShowBoss1Look(Piece& piece)
{
    IBoardView& view = *play->board->view;
    const Look& look = boss1StateCode == Boss1Cleared ? Cleared : Hard;
    // Goes first, since the background and particle of the earlier look would otherwise stay
    // beside the new ones.
    view.RemoveParticles(piece);
    view.ChangePieceSprite(piece, look.sprite);
    view.CreatePieceParticle(piece, look.background);
    view.CreatePieceParticle(piece, look.particle);
}

void GimmickController::ShowBoss1State(Piece& piece)
{
    IBoardView& view = *play->board->view;
    if (boss1StateCode == Boss1Cleared)
        view.ChangeRenderOrder(piece, Boss1PieceAnimationLayer);
    ShowBoss1Look(piece);
    view.ShowParticle((boss1StateCode == Boss1Cleared ? Cleared : Hard).change, piece.Position() + Center);
    view.PlayAnimation(piece, PieceAnimationType::BossScale);
}

Task<> GimmickController::PlayBoss1Voice()
{
    // Read before the wait, so that a later change of state can't alter which answer this call
    // gives.
    const bool isCleared = boss1StateCode == Boss1Cleared;
    co_await engine::Delay(BossStressActionAnimationSpan, DestroyToken());
    for (Piece* boss : play->board->GetPieceListFromPieceId(PieceId::Boss1))
        play->board->view->PlayAnimation(*boss, PieceAnimationType::BossTalk);
    if (!isCleared) {
        play->board->view->PlaySE(GimmickSe, "gimmick_se_boss1_b_start");
        co_return;
    }
    if (play->board->puzzleStatus == PuzzleStatus::story)
        co_return;
    // The leader answers when it has spoken.
    const Own<IPuzzleScreen> screen = play->screen;
    {
        screen->AllowToPlayVoice(false);
        // Allows voices again however this scope is left, also when the coroutine is destroyed
        // while it waits. The scope closes before the leader's answer, so voices are allowed by
        // then.
        const engine::Finally isOver([screen] { screen->AllowToPlayVoice(true); });
        co_await screen->PlayGimmickVoice("gimmick_se_boss1_clear");
    }
    screen->PlayVoiceAndAnimation(PuzzleVoiceType::Target);
}

} // namespace k7n::Puzzle
