// How hard the sample stages are: each is played many times by a player who makes any move, and by one who
// looks for the targets; and what teams of new and of raised cards score there.

#include "game/puzzle/rules/play/ScoreManager.h"
#include "tests/stages/SamplePlay.h"

#include <chrono>
#include <cstdio>

using namespace k7n::Puzzle;

namespace {

double AverageScore(const std::string& stage, int plays, float strength)
{
    double score = 0;
    for (int i = 0; i < plays; ++i) {
        SamplePlay game(stage, static_cast<std::uint64_t>(i + 1), strength);
        game.Finish(true);
        score += game.play->score->score;
    }
    return score / plays;
}

} // namespace

int main(int count, char** arguments)
{
    const int plays = count > 1 ? std::atoi(arguments[1]) : 20;
    std::printf("%-16s %5s %7s %9s %9s %9s %9s %6s\n", "stage", "won", "cleverly", "score", "new", "raised",
                "rank SS", "ms");
    for (const std::string& name : SampleStages()) {
        int won[2] = {0, 0};
        double score = 0;
        int best = 0;
        std::string last;
        const auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < plays * 2; ++i) {
            SamplePlay game(name, static_cast<std::uint64_t>(i / 2 + 1));
            game.Finish(i % 2);
            won[i % 2] += game.play->score->isCompleted;
            score += game.play->score->score;
            best = game.play->score->Threshold(k7n::PuzzleScoreRank::SS);
            last = game.Result();
        }
        const double ms =
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
        std::printf("%-16s %4d%% %7d%% %9.0f %9.0f %9.0f %9d %6.1f   %s\n", name.c_str(),
                    won[0] * 100 / plays, won[1] * 100 / plays, score / plays / 2,
                    AverageScore(name, plays, StrengthAt(NewCards)),
                    AverageScore(name, plays, StrengthAt(RaisedCards)), best, ms / plays / 2, last.c_str());
    }
}
