/*
 * Brings the master data from its file into memory. The file comes through the resource manager,
 * fills the tables, and is then converted for the client's use. If any of this fails in Init, the
 * file is deleted so that a later load starts afresh, an error is shown, and the caller gets
 * false.
 */
#include "client/assets/TableDataManager.h"

#include "client/assets/BaseSystem.h"
#include "client/assets/FileIOExtension.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/UtilDevice.h"
#include "client/net/WebRequest.h"
#include "engine/core/Log.h"

namespace k7n {

namespace {

class TableDataManager final : public ITableDataManager
{
public:
    Task<bool> LoadMasterData(bool forceDownload, CancellationToken cancellationToken) override;

private:
    /// Fills the tables. A file that can't be used is deleted, and the player is told.
    Task<bool> Init(FileBytes file);

    Inject<k7n::ServerToClientConverter> ServerToClientConverter;
};

Task<bool> TableDataManager::LoadMasterData(bool forceDownload, CancellationToken cancellationToken)
{
    // With the old file gone, the load below can't be served from it.
    if (forceDownload)
        co_await FileIOExtension::Delete(Util::MasterPath());
    const auto file = co_await ResourceManager::LoadAsync<TableResource>(std::string(Util::MasterFileName),
                                                                         true, true, cancellationToken);
    // No resource and a resource without bytes both arrive as null, which Init treats as a missing
    // file.
    co_return co_await Init(file ? file->tableData : nullptr);
}

Task<bool> TableDataManager::Init(FileBytes file)
{
    // Carries the exception out of the handler, since co_await isn't allowed inside a catch block
    // and the deletion has to be awaited.
    std::exception_ptr error;
    try {
        if (!file)
            throw std::filesystem::filesystem_error(
                "there is no file", Util::MasterPath(),
                std::make_error_code(std::errc::no_such_file_or_directory));
        MasterData::Initialize(*file);
        ServerToClientConverter->Convert();
        co_return true;
    } catch (const std::exception& e) {
        engine::LogError(std::string("マスタデータの初期化に失敗しました。 ") + e.what());
        error = std::current_exception();
    }
    // The next load finds no file and asks the server for it, whatever it said this time.
    co_await FileIOExtension::Delete(Util::MasterPath());
    WebRequest::ResetFailDownloadNames();
    BaseSystem::ShowError(std::move(error)).Forget();
    co_return false;
}

} // namespace

void RegisterTableDataManager(Container& container)
{
    container.Register<TableDataManager, ITableDataManager>(engine::Lifetime::Single);
}

} // namespace k7n
