#pragma once

#include <filesystem>
#include <string>

namespace k7n {

/// What differs from one installation to the next: addresses and texts that servers expect. They come from
/// `content/settings.json`; a file of the same form and the command line may replace single ones.
struct Settings
{
    struct Servers
    {
        std::string api;   ///< The game server's base address; ends with "/".
        std::string files; ///< The asset server's.
    };
    Servers production;
    Servers staging;
    std::string storePageIos;
    std::string storePageAndroid;
    std::string authorizationHeader; ///< The text that every call sends as "X-AuthHeader".
    std::string stagingTokenUrl;     ///< Hands out the token for signed staging downloads.
    std::string stagingToken;        ///< What it wants to be asked with, as "X-AuthToken".
    std::string stagingRegion;       ///< Of the staging storage.
    std::string userAgent;           ///< By which the asset servers know the client.
    std::string stagingUserAgent;
    std::string supportUrl;
    std::string shareUrl; ///< Goes with every picture that players share.

    std::string trackerUrl;    ///< Where the makers' problem reports go.
    bool hasDebugMenu = false; ///< Lets the makers' screens be opened. The command line says so.

    static Settings& Get();
    /// Reads a file over what is set already. Throws, naming the file and the entry, when it is broken.
    void Read(const std::filesystem::path& file);
    /// One server for everything, by its base address: the sandbox.
    void UseServer(std::string address);
};

} // namespace k7n
