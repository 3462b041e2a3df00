#pragma once

#include "client/frame/Mvp.h"

#include <cstdint>

namespace k7n {

class IErrorManager;
class ITable;
class ITableDataManager;
class ITutorialUtil;
enum class ApiFunctionCode : std::uint8_t;

/// Whether a part of the game is closed for maintenance, by the periods in the master data.
class IMaintenanceUtil : public engine::Object
{
public:
    /// Ends cancelled, with its pop-up on screen, while the function is closed.
    virtual Task<> CheckIsMaintenance(ApiFunctionCode apiFunctionCode) = 0;
    /// The same for all that the second half of the tutorial needs, by fresh master data. Nothing is checked
    /// once that half is done.
    virtual Task<> CheckIsMaintenanceAtSecondHalfTutorial() = 0;
};

class MaintenanceUtil : public IMaintenanceUtil
{
public:
    Task<> CheckIsMaintenance(ApiFunctionCode apiFunctionCode) override;
    Task<> CheckIsMaintenanceAtSecondHalfTutorial() override;

private:
    Inject<ITable> table;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<IErrorManager> errorManager;
    Inject<ITableDataManager> tableDataManager;
};

} // namespace k7n
