/*
 * Answers queries about mission steps and decides when the open mission screens are built anew.
 * Steps are keyed by mission and step number, so one search is exact, one takes the nearest
 * earlier step and one filters the whole table. RefreshMissionList compares the progress counts
 * with a snapshot from the last check and, on a change, reaches the screens through the scene
 * loader.
 */
#include "client/user/UserMissionTables.h"

#include "client/frame/SceneLoader.h"
#include "client/user/MissionViews.h"
#include "schema/messages/Missions.h"

#include <algorithm>

namespace k7n {

UserMissionTable::UserMissionTable() = default;
UserMissionTable::~UserMissionTable() = default;

UserMissionTable::Records UserMissionTable::FindByMissionId(MissionId id) const
{
    Records steps = GetAllData();
    std::erase_if(steps, [id](const Record& step) { return step->MissionId != id; });
    return steps;
}

UserMissionTable::Record UserMissionTable::FindByMissionIdAndMissionSequenceNo(MissionId id,
                                                                               MissionSequenceNo no) const
{
    return FindById({id, no});
}

UserMissionTable::Record
UserMissionTable::FindByMissionIdAndClosestLessThanEqualMissionSequenceNo(MissionId id,
                                                                          MissionSequenceNo no) const
{
    // The nearest key may belong to an earlier mission. With steps (1, 3) and (2, 4), a search up
    // to (2, 2) finds (1, 3), which the check below turns into null.
    Record closest = FindClosestUpTo({id, no});
    return closest && closest->MissionId == id ? closest : nullptr;
}

bool UserMissionTable::IsCheckUpdateUserMission()
{
    Progress now;
    for (const Record& step : GetAllData())
        now[{step->MissionId, step->MissionSequenceNo}] = step->MissionProgress;
    // Without a snapshot the comparison is false, so the first check, and the first after Forget,
    // reports a change even for an empty table.
    if (beforeMissionInfos == now)
        return false;
    beforeMissionInfos = std::move(now);
    return true;
}

namespace {

template <class TView>
void RefreshOpenScreen(ISceneLoader& sceneLoader)
{
    const auto hasView = [](MVPLifetimeScopeBase* scope) {
        return scope->GetContainer().TryResolve<TView>();
    };
    if (Container* container = sceneLoader.FindContainer(hasView))
        container->Resolve<TView>().RefreshMissionList();
}

} // namespace

void UserMissionTable::RefreshMissionList()
{
    if (!IsCheckUpdateUserMission() || !isRefreshable)
        return;
    // Reset before the screens refresh, so that they don't find the old offset.
    contentPosY = 0;
    RefreshOpenScreen<IMissionListSceneView>(*sceneLoader);
    RefreshOpenScreen<IBeginnerMissionSceneView>(*sceneLoader);
}

UserZembriPassMissionTable::Record
UserZembriPassMissionTable::FindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
    ZembriPassMissionId id, ZembriPassMissionSequenceNo no) const
{
    return FindById({id, no});
}

UserBeginnerMissionTable::Record UserBeginnerMissionTable::FindByBeginnerMissionDay(std::uint8_t day) const
{
    return FindById(day);
}

void UserMissionTable::Forget()
{
    SetInfos({});
    isRefreshable = true;
    beforeMissionInfos.reset();
    contentPosY = 0;
}

} // namespace k7n
