#include "client/frame/UtilDevice.h"

#include "client/frame/Settings.h"
#include "client/frame/UtilStore.h"
#include "engine/core/DateTime.h"
#include "engine/io/Files.h"

#include <sys/random.h>

#include <stdexcept>

namespace k7n::Util {

namespace {

Addresses addresses;

void Use(const Settings::Servers& servers, bool isSigned)
{
    const std::string& files = servers.files;
    addresses = {
        .API_URL = servers.api,
        .SERVER_URL = files,
        .FILES_URL = files + "Files/" + std::string(Platform()) + "/",
        .TABLES_URL = files + "Tables/",
        .SCRIPTS_URL = files + "Scripts/",
        .STAGE_URL = files + "Stages/",
        .SOUND_URL = files + "Musics/",
        .MOVIE_URL = files + "Movies/",
        .JUKEBOX_URL = files + "Jukebox/",
        .COLORSET_URL = files + "LightingSets/",
        .NeedS3SecurityHeader = isSigned,
    };
}

/// A digit below `bound`, each equally likely.
int SecureDigit(int bound)
{
    const int fair = 256 - 256 % bound;
    unsigned char byte = 0;
    do {
        if (getrandom(&byte, 1, 0) != 1)
            throw std::runtime_error("the system gives no random numbers");
    } while (byte >= fair);
    return byte % bound;
}

} // namespace

const Addresses& Urls()
{
    return addresses;
}

void UseProductionUrls()
{
    Use(Settings::Get().production, false);
}

void SwitchURLToStg()
{
    // The files that come from now on are not those of the other server: the next start compares them all.
    if (FileVer() > 0)
        SetFileVer(0);
    Use(Settings::Get().staging, true);
    urlsChanged();
}

std::string_view Platform()
{
    return "Windows";
}

int OsCode()
{
    return 3;
}

std::filesystem::path CachePath()
{
    return engine::Folders::Get().data / "cache";
}

std::filesystem::path MasterPath()
{
    return CachePath() / MasterFileName;
}

std::string GenerateHex(int count)
{
    std::string digits;
    for (int i = 0; i < count; ++i)
        digits += "0123456789ABCDEF"[SecureDigit(16)];
    return digits;
}

std::string DIDGenerate()
{
    const engine::DateTime now = engine::DateTime::LocalNow();
    const auto digit = [](int from = 0) { return std::to_string(from + SecureDigit(10 - from)); };
    const std::string milliseconds =
        std::to_string(1000 + now.ticks / engine::TimeSpan::TicksPerMillisecond % 1000).substr(1);
    return now.Format("dd") + digit() + now.Format("ssyyyy") + digit() + now.Format("HHMM") + digit(1) +
           digit() + now.Format("mm") + milliseconds + GenerateHex(43);
}

DisplayShape ShapeOf(engine::Vec2 screen)
{
    const float aspect = screen.x / screen.y;
    if (aspect >= 21.0F / 9)
        return DisplayShape::Long_21_9;
    if (aspect >= 18.4F / 9)
        return DisplayShape::Long;
    if (aspect < 4 / 2.9F)
        return DisplayShape::Large;
    return aspect < 4 / 2.75F ? DisplayShape::SemiLarge : DisplayShape::Ordinary;
}

} // namespace k7n::Util
