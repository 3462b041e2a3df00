#pragma once

#include "client/app/RootLifetimeScope.h"
#include "tests/harness/AppTest.h"
#include "tests/harness/Setting.h"
#include "tests/kills/Diary.h"

namespace k7n {

inline bool HasBadConnection()
{
    return Setting("K7N_BAD_CONNECTION", 0) != 0;
}

/// A player in a process of his own, who may be killed at any moment: whenever he starts, he goes on from
/// where he finds himself. First he becomes a player; then he plays, draws and buys by turns.
class Survivor : public AppTest
{
protected:
    Survivor();

    /// Until he has done so many errands.
    void Live(int errands);

private:
    enum class Errand
    {
        None,
        Play,
        Draw,
        Buy
    };
    struct Habit;
    static const std::vector<Habit>& Habits();

    void Act();
    bool FillIn();
    bool FollowGuide();
    bool FollowHabit(const std::string& scene);
    void LetBoardPlay() const;
    void NoteProgress();
    void Trace(const std::string& what) const;

    RootLifetimeScope root;
    Diary diary;
    unsigned homecomings; ///< Another errand each time.
    std::string lastScene;
    Errand errand = Errand::None;
    int errandsDone = 0;
    int idle = 0;
    std::uint32_t progress = 0;
};

} // namespace k7n
