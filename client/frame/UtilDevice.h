#pragma once

#include "engine/core/Delegate.h"
#include "engine/math/Math.h"

#include <filesystem>
#include <string>
#include <string_view>

/// Where the client runs and which servers it talks to.
namespace k7n::Util {

inline constexpr int TutorialFileVer = 999'999;
inline constexpr std::string_view MasterFileName = "master_data.k7n";
inline constexpr engine::Vec2 DefaultCanvasResolution{1600, 900};

/// The addresses in use; each ends with "/".
struct Addresses
{
    std::string API_URL;
    std::string SERVER_URL;
    std::string FILES_URL;
    std::string TABLES_URL;
    std::string SCRIPTS_URL;
    std::string STAGE_URL;
    std::string SOUND_URL;
    std::string MOVIE_URL;
    std::string JUKEBOX_URL;
    std::string COLORSET_URL;
    bool NeedS3SecurityHeader = false; ///< The staging storage wants signed requests.
};
const Addresses& Urls();
/// For whoever keeps an address: the servers have changed.
inline engine::Event<> urlsChanged;
void UseProductionUrls();
/// For an app that is under review. It gets an account of its own there; the one that was played before is
/// back with the next start.
void SwitchURLToStg();

/// The platform's folder on the asset server, and its number for the game server.
std::string_view Platform();
int OsCode();

/// The downloaded files' folder and the master data in it.
std::filesystem::path CachePath();
std::filesystem::path MasterPath();

/// A new device id: 64 characters whose random ones come from the system's secure source, since this id and
/// the user id are all that proves an account.
std::string DIDGenerate();
std::string GenerateHex(int count);

/// The shape of the display, by width over height; an ordinary phone is none of these.
enum class DisplayShape
{
    Ordinary,
    Large,
    SemiLarge,
    Long,
    Long_21_9
};
DisplayShape ShapeOf(engine::Vec2 screen);

} // namespace k7n::Util
