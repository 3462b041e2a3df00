#include "engine/io/Files.h"
#include "tools/cast/Look.h"
#include "tools/cast/Puppets.h"

#include <cstdio>
#include <cstdlib>

/// Makes the character models of the sample cast: cast FOLDER
int main(int count, char** arguments)
{
    if (count != 2) {
        std::fputs("usage: cast FOLDER\n", stderr);
        return EXIT_FAILURE;
    }
    try {
        const std::filesystem::path folder = arguments[1];
        for (std::uint32_t id = 1; id <= cast::CastSize; ++id) {
            for (const char costume : {'1', '2', '3'}) {
                const std::string name = std::string(cast::LookOf(id).name) + '_' + costume;
                engine::WriteFile(folder / (name + ".puppet"), cast::MakePuppet(name));
            }
        }
        return EXIT_SUCCESS;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "cast: %s\n", e.what());
        return EXIT_FAILURE;
    }
}
