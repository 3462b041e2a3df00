/*
 * Checks each .txt stage of a folder against three songs and, given a second argument, writes the
 * stages there as .k7nStage files. A stage's mistakes are caught file by file, so one run tells
 * those of the whole folder, while another error ends it. The exit code is 0 when all stages are
 * sound, 1 after a mistake or error, and 2 for a wrong call.
 */
#include "engine/io/Files.h"
#include "schema/runtime/Document.h"
#include "tools/stages/Stage.h"

#include <iostream>

namespace {

namespace fs = std::filesystem;
using namespace k7n;

/// Checks all stages of a folder, to songs of both measures. With a place to write to, it also makes their
/// files, to the first of these songs.
bool MakeAll(const fs::path& folder, const fs::path& target)
{
    const stages::Song songs[] = {{}, {.bpm = 138, .bars = 112, .measure = 3}, {.bpm = 100, .bars = 48}};
    bool isSound = true;
    int count = 0;
    for (const auto& entry : fs::directory_iterator(folder)) {
        const fs::path& file = entry.path();
        if (file.extension() != ".txt")
            continue;
        try {
            const std::string text = engine::ReadTextFile(file);
            for (const stages::Song& song : songs) {
                const auto stage = stages::ReadStage(text, file.filename().string(), song);
                // The loop refers to the array's own elements, so this address is that of the
                // first song alone: each stage is written once.
                if (!target.empty() && &song == songs)
                    engine::WriteFile(target / (file.stem().string() + ".k7nStage"),
                                      Encode(stage, Compression::Lz4BlockArray));
            }
            ++count;
        } catch (const stages::StageMistakes& mistakes) {
            std::cerr << mistakes.what() << '\n';
            isSound = false;
        }
    }
    std::cout << count << " stages\n";
    return isSound;
}

} // namespace

int main(int count, char** arguments)
{
    if (count != 2 && count != 3) {
        std::cerr << "usage: k7n-stages FOLDER [WHERE-TO-WRITE-THE-FILES]\n";
        return 2;
    }
    try {
        return MakeAll(arguments[1], count == 3 ? arguments[2] : "") ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
