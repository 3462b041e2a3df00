/*
 * Stops a flow while the server's clock lies within a function's maintenance period: the error
 * manager gets the function's code, then a cancellation is thrown to whoever awaits the check. The
 * tutorial's variant loads the master data first, since the periods are read from it.
 */
#include "client/frame/screens/MaintenanceUtil.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/TimeManager.h"
#include "client/frame/services/Downloads.h"
#include "client/frame/services/TutorialUtil.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/System.h"

namespace k7n {

Task<> MaintenanceUtil::CheckIsMaintenance(ApiFunctionCode apiFunctionCode)
{
    const DateTime now = TimeManager::GetActualServerTime();
    const MstMaintenanceTable* periods = table->MstMaintenanceTable.Data();
    const MstMaintenance* period =
        periods ? periods->TryFindByMaintenanceFunction(EnumText(apiFunctionCode)) : nullptr;
    // Both ends belong to the period: from 10:00 to 12:00, exactly 12:00 still stops. Without a
    // table or a row, the check passes.
    if (!period || now < period->StartTime || period->EndTime < now)
        co_return;
    errorManager->CheckApiStatusCode(apiFunctionCode);
    throw engine::OperationCanceled();
}

Task<> MaintenanceUtil::CheckIsMaintenanceAtSecondHalfTutorial()
{
    // With these flags already set, neither loading nor checks are needed.
    if (HasAll(tutorialUtil->GetTutorialProgressData(), TutorialProgress::SecondHalfTutorial))
        co_return;
    if (!co_await tableDataManager->LoadMasterData(true))
        throw engine::OperationCanceled(); // The player has been told.
    std::vector<Task<>> checks;
    for (const auto function :
         {ApiFunctionCode::All, ApiFunctionCode::Gacha, ApiFunctionCode::Puzzle, ApiFunctionCode::Tutorial})
        checks.push_back(CheckIsMaintenance(function));
    co_await engine::WhenAll(std::move(checks));
}

} // namespace k7n
