/*
 * Holds one set of server addresses and texts for the whole program. Read fills it from JSON files
 * and UseServer points it at a single server; both write straight into the same fields, so
 * whichever runs last wins.
 */
#include "client/frame/Settings.h"

#include "engine/io/Files.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

namespace k7n {

Settings& Settings::Get()
{
    static Settings settings;
    return settings;
}

void Settings::Read(const std::filesystem::path& file)
{
    const auto known = {
        std::pair{"apiServer", &production.api},
        {"fileServer", &production.files},
        {"stagingApiServer", &staging.api},
        {"stagingFileServer", &staging.files},
        {"storePageIos", &storePageIos},
        {"shareUrl", &shareUrl},
        {"storePageAndroid", &storePageAndroid},
        {"authorizationHeader", &authorizationHeader},
        {"stagingTokenUrl", &stagingTokenUrl},
        {"stagingToken", &stagingToken},
        {"stagingRegion", &stagingRegion},
        {"userAgent", &userAgent},
        {"stagingUserAgent", &stagingUserAgent},
        {"supportUrl", &supportUrl},
        {"trackerUrl", &trackerUrl},
    };
    try {
        const auto document = nlohmann::json::parse(engine::ReadTextFile(file));
        // Entries are set as they come, so an error leaves the ones before it changed. A value
        // that is not a string throws too, and hasDebugMenu is not in the table, so a file that
        // names it is refused.
        for (const auto& [name, value] : document.items()) {
            const auto entry =
                std::find_if(known.begin(), known.end(), [&](const auto& k) { return name == k.first; });
            if (entry == known.end())
                throw std::runtime_error("unknown entry \"" + name + "\"");
            *entry->second = value.template get<std::string>();
        }
    } catch (const std::exception& e) {
        throw std::runtime_error(file.string() + ": " + e.what());
    }
}

void Settings::UseServer(std::string address)
{
    if (!address.ends_with('/'))
        address += '/';
    // From "host" come "host/" for the API, "host/assets/" for files and "host/token" for the
    // token.
    production = staging = {.api = address, .files = address + "assets/"};
    stagingTokenUrl = address + "token";
}

} // namespace k7n
