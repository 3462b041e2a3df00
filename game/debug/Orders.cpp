/*
 * Keeps the jobs, the people, the team being put together and the orders under way. Choose fills
 * the team, Start moves it to a place, and the time left is worked out from the start time and the
 * caller's `now`, so nothing here has to tick. Jobs are passed around as indexes, members as ids
 * from 1 on, because 0 marks a gap in the team.
 */
#include "game/debug/Orders.h"

#include "engine/math/Random.h"

#include <algorithm>
#include <cmath>

namespace k7n::DebugMode {

Orders::Orders()
    : jobs{{1, false, "CDショップでミニライブ", 14400, 0}, {2, false, "CDショップで握手会", 14400, 0},
           {3, false, "CDショップでミニライブ", 14400, 0}, {4, false, "CDショップで握手会", 7200, 0},
           {5, false, "グルメ番組ロケ", 22800, 0},         {11, true, "限定CDショップでミニライブ", 14400, 1},
           {12, true, "限定CDショップで握手会", 14400, 2}}
{
    constexpr std::uint32_t Count = 15;
    constexpr std::array<std::uint32_t, 4> Absent{4, 7, 8, 14};
    constexpr std::array<std::uint32_t, 3> FirstOfRows{5, 8, 12}; // From the second row on.
    // Id 9 is past the firsts 5 and 8, so its row is 2; its fans are 1000 + (8 % 5) * 100 = 1300.
    for (std::uint32_t id = 1; id <= Count; ++id)
        people.push_back({id, "キャラ" + std::to_string(id),
                          static_cast<int>(std::ranges::count_if(
                              FirstOfRows, [id](std::uint32_t first) { return id >= first; })),
                          1000 + static_cast<int>((id - 1) % 5) * 100, std::ranges::count(Absent, id) == 0});
}

std::vector<std::size_t> Orders::JobsAt(int spot, bool special) const
{
    std::vector<std::size_t> found;
    for (std::size_t i = 0; i < jobs.size(); ++i) {
        if (spot == 0 && jobs[i].isSpecial == special)
            found.push_back(i);
    }
    return found;
}

void Orders::Choose(const Person& person)
{
    const auto free = std::ranges::find(team, 0U);
    if (person.isActive && free != team.end() && std::ranges::count(team, person.id) == 0)
        *free = person.id;
}

void Orders::ChooseByChance()
{
    ClearTeam();
    std::vector<Person> all = people;
    // Mixing a copy leaves People() in order. Everybody is offered, and Choose turns down the
    // absent and, once four are in, the rest.
    engine::Random::Common().Mix(all);
    for (const Person& person : all)
        Choose(person);
}

bool Orders::IsTeamComplete() const
{
    return std::ranges::count(team, 0U) == 0;
}

bool Orders::Start(std::size_t place, std::size_t job, double now)
{
    if (!IsTeamComplete() || !At(place).team.empty() || jobs.at(job).IsOver())
        return false;
    std::vector<std::uint32_t> members(team.begin(), team.end());
    std::ranges::sort(members);
    running.at(place) = {job, now, std::move(members)};
    ++jobs[job].plays;
    ClearTeam();
    return true;
}

int Orders::SecondsLeft(std::size_t place, double now) const
{
    const Running& order = At(place);
    // Rounding up gives 1 for the last half second, so 0 means that the time is really over. For a
    // free place the result means nothing; callers check its team first.
    return std::max(0, static_cast<int>(std::ceil(order.start + jobs[order.job].seconds - now)));
}

double Orders::Progress(std::size_t place, double now) const
{
    const Running& order = At(place);
    // 3600 of 14400 seconds give 0.25.
    return std::clamp((now - order.start) / jobs[order.job].seconds, 0.0, 1.0);
}

std::string RemainingText(int seconds)
{
    std::string text = "あと";
    // 75 gives "あと1分15秒", but 3600 keeps its zeros: "あと1時間0分0秒".
    if (seconds >= 3600)
        text += std::to_string(seconds / 3600) + "時間";
    if (seconds >= 60)
        text += std::to_string(seconds % 3600 / 60) + "分";
    return text + std::to_string(seconds % 60) + "秒";
}

std::string DurationText(int seconds)
{
    return std::to_string(seconds / 3600) + "時間" + std::to_string(seconds % 3600 / 60) + "分";
}

std::string PlaysText(const Orders::Job& job)
{
    return job.maxPlays == 0 ? "制限なし"
                             : std::to_string(job.maxPlays - job.plays) + "/" + std::to_string(job.maxPlays);
}

} // namespace k7n::DebugMode
