#include "engine/io/Files.h"
#include "tools/cast/Lights.h"
#include "tools/cast/Look.h"
#include "tools/cast/Portraits.h"
#include "tools/cast/Puppets.h"
#include "tools/cast/Skeletons.h"

#include <cstdio>
#include <cstdlib>

/// Makes the character models of the sample cast, and its portraits: cast MODELS PICTURES
int main(int count, char** arguments)
{
    if (count != 3) {
        std::fputs("usage: cast MODELS PICTURES\n", stderr);
        return EXIT_FAILURE;
    }
    try {
        const std::filesystem::path folder = arguments[1];
        for (std::uint32_t id = 1; id <= cast::CastSize; ++id) {
            for (const char costume : {'1', '2', '3'}) {
                const std::string name = std::string(cast::LookOf(id).name) + '_' + costume;
                engine::WriteFile(folder / (name + ".puppet"), cast::MakePuppet(name));
                const std::string small = std::string(cast::LookOf(id).name) + "_mini_" + costume;
                engine::WriteFile(folder / (small + ".skeleton"), cast::MakeSkeleton(small));
            }
            const std::string portrait = "bustup_" + std::to_string(id) + "@2x.png";
            engine::WriteFile(std::filesystem::path(arguments[2]) / portrait,
                              cast::MakePortrait(id).EncodePng());
        }
        for (const std::string name : {"bg002_magichand", "bg003_balloon_01", "bg003_balloon_02"})
            engine::WriteFile(folder / (name + ".skeleton"), cast::MakeSkeleton(name));
        for (const std::string name : {"lighting_m", "lighting_e", "lighting_n", "lighting_stage"})
            engine::WriteFile(folder / name, cast::MakeLighting(name));
        return EXIT_SUCCESS;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "cast: %s\n", e.what());
        return EXIT_FAILURE;
    }
}
