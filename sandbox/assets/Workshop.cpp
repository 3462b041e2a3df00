/*
 * Gives the makers their written sources and keeps the results of slow work in a folder. Make
 * names each kept file by a hash of the craft's fingerprint and the source, so a change to either
 * leads to a new file and leaves the old one unused. Reading a kept file renews its time, by which
 * TidyUp decides what to remove.
 */
#include "sandbox/assets/Workshop.h"

#include "engine/core/Log.h"
#include "engine/io/Bundle.h"
#include "engine/io/CacheFile.h"
#include "engine/io/Files.h"
#include "engine/io/Hash.h"
#include "sandbox/fingerprints/Cast.h"
#include "sandbox/fingerprints/Movies.h"
#include "sandbox/fingerprints/Pictures.h"
#include "sandbox/fingerprints/Sounds.h"

#include <charconv>
#include <chrono>

namespace k7n {

namespace fs = std::filesystem;

namespace {

// Cast includes the pictures' fingerprint and movies include both others, so changed drawing code
// renews those as well.
std::string FingerprintOf(Craft craft)
{
    switch (craft) {
    case Craft::Pictures:
        return PicturesFingerprint;
    case Craft::Cast:
        return std::string(PicturesFingerprint) + CastFingerprint;
    case Craft::Sounds:
        return SoundsFingerprint;
    case Craft::Movies:
        return std::string(PicturesFingerprint) + CastFingerprint + MoviesFingerprint;
    }
    return {};
}

/// A file's time tells when it was last used, to the day.
void NoteUse(const fs::path& file)
{
    std::error_code ignored;
    const auto now = fs::file_time_type::clock::now();
    // Renewing at most once a day saves a write at each use.
    if (now - fs::last_write_time(file, ignored) > std::chrono::days(1))
        fs::last_write_time(file, now, ignored);
}

} // namespace

std::string Workshop::Score(const std::string& name) const
{
    const fs::path file = songs / (name + ".score");
    return !songs.empty() && fs::exists(file) ? engine::ReadTextFile(file) : "";
}

std::string Workshop::Acting() const
{
    return fs::exists(acting) ? engine::ReadTextFile(acting) : "";
}

engine::Bytes Workshop::Make(Craft craft, std::string_view source,
                             const std::function<engine::Bytes()>& work) const
{
    // Without a folder, the work is done at each call.
    if (folder.empty())
        return work();
    const std::string all = FingerprintOf(craft).append(source);
    const fs::path file =
        folder /
        engine::ToHex(engine::Sha256({reinterpret_cast<const std::uint8_t*>(all.data()), all.size()}));
    if (fs::exists(file)) {
        NoteUse(file);
        return engine::ReadFile(file);
    }
    const engine::Bytes made = work();
    // Keeping the result is optional: if writing fails, the caller still gets what was made.
    try {
        engine::WriteCacheFile(file, made);
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("the sandbox has to make this again next time: ") + e.what());
    }
    return made;
}

void Workshop::TidyUp() const
{
    std::error_code ignored;
    // The limit must stay well above the day by which NoteUse may lag.
    const auto oldest = fs::file_time_type::clock::now() - std::chrono::days(31);
    for (const auto& entry : fs::directory_iterator(folder, ignored)) {
        if (entry.last_write_time(ignored) < oldest)
            fs::remove(entry.path(), ignored);
    }
}

engine::Bytes PackAsset(const std::string& name, std::span<const std::uint8_t> data)
{
    const engine::BundleFile file{name, data};
    return engine::EncodeLzma(engine::WriteBundle({&file, 1}));
}

std::uint32_t NumberIn(std::string_view name)
{
    std::uint32_t number = 0;
    // Without digits the range is empty and the number stays 0. It also stays 0 if the digits
    // don't fit 32 bits.
    const std::size_t digits = std::min(name.find_first_of("0123456789"), name.size());
    std::from_chars(name.data() + digits, name.data() + name.size(), number);
    return number;
}

} // namespace k7n
