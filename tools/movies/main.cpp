// movies SOURCE TARGET: makes a movie out of its text form.

#include "engine/io/Files.h"
#include "tools/movies/MovieText.h"

#include <filesystem>
#include <iostream>

// Returns 0 when the movie is written, 1 when anything throws and 2 for a wrong call. The movie is
// complete before WriteFile is called, so text with a mistake leaves an existing target as it was.
int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "movies SOURCE TARGET\n";
        return 2;
    }
    const std::filesystem::path source = arguments[1];
    try {
        engine::WriteFile(arguments[2],
                          k7n::movies::BuildMovie(engine::ReadTextFile(source), source.parent_path()));
    } catch (const std::exception& e) {
        std::cerr << source.string() << ": " << e.what() << '\n';
        return 1;
    }
}
