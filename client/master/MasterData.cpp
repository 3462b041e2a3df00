/*
 * Loads the master database and hands it on. Both asynchronous ways in fetch bytes and end in the
 * synchronous Initialize, which parses them or reuses the last database and puts it in `Memory`.
 * Convert then passes it to the table registry and empties `Memory`, while `latest` keeps the
 * database for the next load.
 */
#include "client/master/MasterData.h"

#include "engine/io/Http.h"
#include "schema/master/Database.h"

#include <stdexcept>

namespace k7n {

std::shared_ptr<const MemoryDatabase> MasterData::Memory;
std::shared_ptr<const MemoryDatabase> MasterData::latest;
std::size_t MasterData::latestHash = 0;

void MasterData::Initialize(std::span<const std::uint8_t> databaseBinary)
{
    const std::string_view text(reinterpret_cast<const char*>(databaseBinary.data()), databaseBinary.size());
    const std::size_t hash = std::hash<std::string_view>()(text);
    if (!latest || hash != latestHash) {
        // If parsing throws, neither the hash nor `Memory` has been touched yet.
        latest = std::make_shared<const MemoryDatabase>(databaseBinary);
        latestHash = hash;
    }
    Memory = latest;
}

engine::Task<> MasterData::Initialize(std::string path, engine::CancellationToken token)
{
    if (path.find("://") == std::string::npos) {
        Initialize(engine::ReadFile(path));
        co_return;
    }
    const engine::HttpResponse response = co_await engine::Send({.url = path}, token);
    if (response.outcome != engine::HttpOutcome::Success)
        throw std::runtime_error(
            "no master data from " + path + ": " +
            (response.error.empty() ? "status " + std::to_string(response.status) : response.error));
    Initialize(response.body);
}

engine::Task<> MasterData::Initialize(IMasterLoader& loader, engine::CancellationToken token)
{
    const engine::Bytes databaseBinary = co_await loader.LoadAsync(token);
    // A loader may return normally although it was cancelled; this keeps its bytes from replacing
    // `Memory`.
    token.ThrowIfCancellationRequested();
    Initialize(databaseBinary);
}

void ServerToClientConverter::Convert()
{
    if (!MasterData::Memory)
        throw std::logic_error("there is no loaded master data to convert");
    table->SetData(*MasterData::Memory);
    // Comes last: when SetData throws, `Memory` still holds the database.
    MasterData::Destroy();
}

} // namespace k7n
