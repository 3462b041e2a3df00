#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>

namespace k7n {

/// What the command line asks for.
struct Options
{
    bool showsHelp = false;
    bool isHeadless = false;
    bool hasDebugMenu = false;
    std::string scene;
    std::filesystem::path screenshot;
    std::filesystem::path data;
    std::string server;
    double seconds = 1;
    int width = 1600;
    int height = 900;

    /// Throws `std::invalid_argument`, with a text for the person, for what makes no sense.
    static Options Parse(std::span<char* const> arguments);
};

} // namespace k7n
