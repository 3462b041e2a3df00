#pragma once

#include "engine/core/Object.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace k7n::DebugMode {

/// A prototype: teams of four go out for jobs that take hours, three at a time. It has people and jobs of its
/// own.
class Orders : public engine::Object
{
public:
    static constexpr std::size_t Places = 3;
    static constexpr std::size_t TeamSize = 4;

    struct Job
    {
        std::uint32_t id;
        bool isSpecial;
        std::string name;
        int seconds;
        int maxPlays; ///< 0: any number.
        bool isNew = true;
        int plays = 0;
        bool IsOver() const { return maxPlays > 0 && plays >= maxPlays; }
    };
    struct Person
    {
        std::uint32_t id;
        std::string name;
        int row; ///< Of the list in which they are shown.
        int fans;
        bool isActive;
    };
    struct Running
    {
        std::size_t job = 0;
        double start = 0;                ///< Seconds on the caller's clock.
        std::vector<std::uint32_t> team; ///< Empty: nothing runs here.
    };

    Orders();

    /// None for the second spot, which nobody has filled yet.
    std::vector<std::size_t> JobsAt(int spot, bool special) const;
    const std::vector<Job>& Jobs() const { return jobs; }
    const std::vector<Person>& People() const { return people; }

    // The team. Each member has the lowest number that was free; 0 stands for nobody.

    const std::array<std::uint32_t, TeamSize>& Team() const { return team; }
    /// Adds whoever isn't in the team and may come, as long as there is room.
    void Choose(const Person& person);
    void SendAway(std::size_t member) { team.at(member) = 0; }
    void ChooseByChance();
    void ClearTeam() { team = {}; }
    bool IsTeamComplete() const;

    // What is under way.

    /// False, without any change, when something is missing.
    bool Start(std::size_t place, std::size_t job, double now);
    void Stop(std::size_t place) { running.at(place) = {}; }
    /// Its job was seen; it is no news any more.
    void SetSeen(std::size_t job) { jobs.at(job).isNew = false; }
    const Running& At(std::size_t place) const { return running.at(place); }
    int SecondsLeft(std::size_t place, double now) const;
    /// 0 to 1.
    double Progress(std::size_t place, double now) const;

private:
    std::vector<Job> jobs;
    std::vector<Person> people;
    std::array<std::uint32_t, TeamSize> team{};
    std::array<Running, Places> running;
};

/// "あと3時間59分59秒", without what is 0 at its front.
std::string RemainingText(int seconds);
/// "6時間20分"
std::string DurationText(int seconds);
/// How often it can still be done: "制限なし" or "1/2".
std::string PlaysText(const Orders::Job& job);

} // namespace k7n::DebugMode
