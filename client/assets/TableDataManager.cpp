#include "client/assets/TableDataManager.h"

#include "client/assets/BaseSystem.h"
#include "client/assets/FileIOExtension.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/UtilDevice.h"
#include "engine/core/Log.h"

namespace k7n {

namespace {

class TableDataManager final : public ITableDataManager
{
public:
    Task<bool> Init() override;
    Task<bool> LoadMasterData(bool forceDownload, CancellationToken cancellationToken) override;

private:
    Inject<k7n::ServerToClientConverter> ServerToClientConverter;
};

Task<bool> TableDataManager::LoadMasterData(bool forceDownload, CancellationToken cancellationToken)
{
    if (forceDownload)
        co_await FileIOExtension::Delete(Util::MasterPath());
    // Ends when the file is written: the tables are filled from it.
    co_await ResourceManager::LoadAsync<TableResource>(std::string(Util::MasterFileName), true, true,
                                                       std::move(cancellationToken));
    co_return co_await Init();
}

Task<bool> TableDataManager::Init()
{
    std::exception_ptr error;
    try {
        co_await MasterData::Initialize(Util::MasterPath().string());
        ServerToClientConverter->Convert();
        co_return true;
    } catch (const std::exception& e) {
        engine::LogError(std::string("マスタデータの初期化に失敗しました。 ") + e.what());
        error = std::current_exception();
    }
    // The next load finds no file and downloads it.
    co_await FileIOExtension::Delete(Util::MasterPath());
    BaseSystem::ShowError(std::move(error)).Forget();
    co_return false;
}

} // namespace

void RegisterTableDataManager(Container& container)
{
    container.Register<TableDataManager, ITableDataManager>(engine::Lifetime::Single);
}

} // namespace k7n
