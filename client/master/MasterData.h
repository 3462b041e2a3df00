#pragma once

#include "engine/core/Container.h"
#include "engine/core/Task.h"
#include "engine/io/Files.h"
#include "schema/ITable.h"

#include <memory>
#include <span>
#include <string>

namespace k7n {

class MemoryDatabase;

/// Another source of the master-data file than a path.
class IMasterLoader
{
public:
    virtual ~IMasterLoader() = default;
    virtual engine::Task<engine::Bytes> LoadAsync(engine::CancellationToken token) = 0;
};

/// Where a freshly loaded master database waits until `ServerToClientConverter` hands its tables to the game.
class MasterData
{
public:
    /// Null outside of a load. A load that fails leaves it as it was.
    static std::shared_ptr<const MemoryDatabase> Memory;

    /// The same file as last time gives the same database, so that only updates take memory.
    static void Initialize(std::span<const std::uint8_t> databaseBinary);
    /// From a file, which is read at once, or from an address with "://".
    static engine::Task<> Initialize(std::string path, engine::CancellationToken token = {});
    static engine::Task<> Initialize(IMasterLoader& loader, engine::CancellationToken token = {});
    static void Destroy() { Memory = nullptr; }

private:
    static std::shared_ptr<const MemoryDatabase> latest;
    static std::size_t latestHash;
};

/// Gives the registry the tables of the loaded database, all in one step, and lets go of the database.
class ServerToClientConverter : public engine::Object
{
public:
    void Convert();

private:
    engine::Inject<ITable> table;
};

} // namespace k7n
