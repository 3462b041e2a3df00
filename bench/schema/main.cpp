/*
 * Times the schema's own codecs against msgpack-cxx, on one filled GameInfo reply and on a large
 * master-data file, and prints a line for each comparison. The file is built once and then lent to
 * the timings and to the memory measurement. For the latter the program starts itself again with
 * "--memory" and a path, and reads a single number from that child's output. A difference in the
 * bytes of the reply, or a child that yields no number, ends the run with an exception.
 */
#include "bench/schema/Peer.h"
#include "engine/io/Files.h"
#include "schema/master/CardItemsFields.h"
#include "schema/master/CardSkillsFields.h"
#include "schema/master/CardsFields.h"
#include "schema/master/Database.h"
#include "schema/master/GachaFields.h"
#include "schema/master/HomeFields.h"
#include "schema/master/ItemsFields.h"
#include "schema/master/MissionsFields.h"
#include "schema/master/MusicFields.h"
#include "schema/master/PiecesFields.h"
#include "schema/master/PuzzleRewardsFields.h"
#include "schema/master/PuzzleStagesFields.h"
#include "schema/master/ShopsFields.h"
#include "schema/master/SpinScenesFields.h"
#include "schema/master/StoriesFields.h"
#include "schema/master/SystemFields.h"
#include "schema/master/VoicesFields.h"
#include "schema/messages/GameInfoFields.h"
#include "schema/runtime/Document.h"
#include "tests/schema/Sample.h"

#include <sys/resource.h>

#include <chrono>
#include <cstdio>
#include <cstring>
#include <deque>
#include <functional>

using namespace k7n;

namespace {

/// Milliseconds of the fastest of several runs, taken in turns with others by the caller.
template <class F>
void Measure(double& best, F action)
{
    const auto start = std::chrono::steady_clock::now();
    action();
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    // Zero stands for no run yet, so best has to start at 0. Runs of 5, 3 and 4 ms leave 5, 3 and
    // 3.
    best = best == 0 ? time.count() : std::min(best, time.count());
}

// Runs the two in turns, so that a slow spell of the machine hits both. The last column divides
// their time by ours: 2 ms against 6 ms prints 3.00, and below 1 the peer is the faster.
template <class Ours, class Theirs>
void Compare(const char* what, int rounds, Ours ours, Theirs theirs)
{
    double our = 0;
    double their = 0;
    for (int i = 0; i < rounds; ++i) {
        Measure(our, ours);
        Measure(their, theirs);
    }
    std::printf("%-52s %9.3f ms %9.3f ms   %5.2f times as fast\n", what, our, their, their / our);
}

template <class T>
T Unpacked(std::span<const std::uint8_t> bytes)
{
    // The library first builds a tree of objects and then fills the struct from it; both steps
    // belong to its time. The handle owns the tree's memory and must live until convert is done.
    const msgpack::object_handle handle =
        msgpack::unpack(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    T value{};
    handle.get().convert(value);
    return value;
}

void CompareGameInfo()
{
    GameInfoOutParam reply;
    Sample(150).Fill(reply);
    const engine::Bytes bytes = Encode(reply);
    std::printf("a full GameInfo reply, %zu KB\n", bytes.size() / 1024);
    msgpack::sbuffer packed;
    msgpack::pack(packed, reply);
    // Equal bytes are what makes the comparison fair, and they let Unpacked read what Encode
    // wrote. The sizes are compared first, so memcmp stays within both buffers.
    if (packed.size() != bytes.size() || std::memcmp(packed.data(), bytes.data(), bytes.size()) != 0)
        throw std::logic_error("the peer writes other bytes");

    Compare(
        "  read into structs", 200, [&] { Decode<GameInfoOutParam>(bytes); },
        [&] { Unpacked<GameInfoOutParam>(bytes); });
    // Both keep their memory, so that this compares the writing and not the system's handing out of pages.
    engine::codec::Writer out;
    Compare(
        "  write", 200,
        [&] {
            // Without clearing, each round would append to the last and the buffers would grow
            // over all 200 rounds.
            out.Clear();
            Write(out, reply);
        },
        [&] {
            packed.clear();
            msgpack::pack(packed, reply);
        });
}

/// One table's records for both sides, and their bytes.
struct Block
{
    // The functions hide the record type, so that tables of different types fit in one container
    // and can be walked in one loop.
    engine::Bytes plain;
    std::function<void()> readOurs;
    std::function<void()> readTheirs;
    std::function<void(engine::codec::Writer&)> writeOurs;
    std::function<void(msgpack::sbuffer&)> writeTheirs;
};

/// 200,000 records, most of them where a real file has them.
class MasterFile
{
public:
    MasterFile()
    {
        // The counts add up to the 200,000 that CompareMaster prints, so a change here has to be
        // carried over there.
        Add<MstText>(40'000);
        Add<MstDirectReward>(25'000);
        Add<MstPuzzleDropReward>(20'000);
        Add<MstPuzzleAchievement>(15'000);
        Add<MstGachaReturn>(15'000);
        Add<MstMissionSequence>(15'000);
        Add<MstHomeVoice>(15'000);
        Add<MstHomeMotion>(15'000);
        Add<MstCharacterCardStorySection>(10'000);
        Add<MstItemCardAutoSkillLevelUp>(8'000);
        Add<MstCharacterCardSpSkillLevel>(6'000);
        Add<MstPuzzleStage>(5'000);
        Add<MstSpinSnapshot>(5'000);
        Add<MstMusicCue>(3'000);
        Add<MstCharacterCard>(2'000);
        Add<MstExchangeProduct>(1'000);
        file = builder.Build();
    }

    // The readers hold references to the plain bytes inside their blocks. A deque leaves its
    // elements in place when it grows at the end, where a vector would move them. A copy of a
    // MasterFile would still read the blocks of the first.
    std::deque<Block> blocks;
    engine::Bytes file;
    std::size_t plainSize = 0;

private:
    template <class R>
    void Add(int count)
    {
        // Shared, because both writers need the records long after Add has returned.
        auto records = std::make_shared<engine::List<R>>();
        for (int i = 0; i < count; ++i)
            sample.Fill(records->emplace_back());
        builder.Append<R>(*records);
        Block& block = blocks.emplace_back();
        // The same records encoded as a bare list, apart from the database file that the builder
        // puts together.
        block.plain = Encode(*records);
        plainSize += block.plain.size();
        block.readOurs = [&plain = block.plain] { Decode<engine::List<R>>(plain); };
        block.readTheirs = [&plain = block.plain] { Unpacked<engine::List<R>>(plain); };
        block.writeOurs = [records](auto& out) { Write(out, *records); };
        block.writeTheirs = [records](auto& out) { msgpack::pack(out, *records); };
    }

    Sample sample{3};
    DatabaseBuilder builder;
};

void CompareMaster(const MasterFile& master)
{
    std::printf("a master-data file of 200,000 records, %zu KB plain, %zu KB compressed\n",
                master.plainSize / 1024, master.file.size() / 1024);
    Compare(
        "  read into structs", 10,
        [&] {
            for (const Block& block : master.blocks)
                block.readOurs();
        },
        [&] {
            for (const Block& block : master.blocks)
                block.readTheirs();
        });
    engine::codec::Writer out;
    msgpack::sbuffer packed;
    Compare(
        "  write", 10,
        [&] {
            out.Clear();
            for (const Block& block : master.blocks)
                block.writeOurs(out);
        },
        [&] {
            packed.clear();
            for (const Block& block : master.blocks)
                block.writeTheirs(packed);
        });
    // The two sides do different work here: ours loads the finished file into a database, while
    // the peer only builds object trees from the plain bytes and fills no structs. The ratio is
    // thus no comparison of codecs.
    Compare(
        "  load with its indexes / merely parse the plain bytes", 10,
        [&] { MemoryDatabase database(master.file); },
        [&] {
            for (const Block& block : master.blocks)
                msgpack::unpack(reinterpret_cast<const char*>(block.plain.data()), block.plain.size());
        });
}

// A high-water mark, in kilobytes on Linux: it never falls, even when memory is given back.
long PeakMemory()
{
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss;
}

/// In a process of its own, as memory that was used before hides what the load needs.
int MeasureMemory(const char* path)
{
    // Taken before the file is read, so the file's own bytes count towards the load as well.
    const long before = PeakMemory();
    const MemoryDatabase database(engine::ReadFile(path));
    std::printf("%ld", PeakMemory() - before);
    return 0;
}

// Writes the file where the child can find it, lets the child load it, and reads back the growth
// of its peak memory.
void CompareMemory(const MasterFile& master, const char* program)
{
    const std::filesystem::path path = std::filesystem::temp_directory_path() / "bench_master_data.k7n";
    engine::WriteFile(path, master.file);
    FILE* child = popen((std::string(program) + " --memory " + path.string()).c_str(), "r");
    long kilobytes = 0;
    if (!child || std::fscanf(child, "%ld", &kilobytes) != 1)
        throw std::runtime_error("the memory can't be measured");
    // Waits for the child to end, so the file is removed only when nobody reads it any more.
    pclose(child);
    std::filesystem::remove(path);
    // The child reports kilobytes and plainSize is in bytes, hence the 1024: 51,200 KB for
    // 52,428,800 plain bytes gives 1.00.
    std::printf("  peak memory of the load %37ld KB, %.2f times the plain size\n", kilobytes,
                static_cast<double>(kilobytes) * 1024 / static_cast<double>(master.plainSize));
}

} // namespace

/// The schema's codecs beside msgpack-cxx, which reads and writes the very same structs and bytes.
int main(int count, char** arguments)
{
    // Handled before anything is printed, since the parent expects the number first in the output.
    if (count == 3 && std::strcmp(arguments[1], "--memory") == 0)
        return MeasureMemory(arguments[2]);
    std::printf("%-52s %12s %12s\n", "", "ours", "msgpack-cxx");
    CompareGameInfo();
    const MasterFile master;
    CompareMaster(master);
    CompareMemory(master, arguments[0]);
    return 0;
}
