/*
 * Compiles each text of a folder and, given a target, writes a packed script for each and a voice
 * bank for each group of texts that share one. A text with mistakes is reported and left out while
 * the others go on. The exit code is 0 if all went well, 1 for mistakes or another failure and 2
 * for a wrong number of arguments.
 */
#include "engine/io/Files.h"
#include "schema/runtime/Document.h"
#include "tools/stories/Story.h"

#include <iostream>
#include <map>

namespace {

namespace fs = std::filesystem;
using namespace k7n;

/// Compiles all texts of a folder. Without a place to write to, it only checks them.
bool CompileAll(const fs::path& folder, const fs::path& target)
{
    const auto names = stories::Names::Read(folder / "names.txt");
    // The whole target is deleted, so it must hold nothing but what this tool writes.
    if (!target.empty())
        fs::remove_all(target); // Also what belongs to a text that is gone.
    std::map<std::string, std::vector<stories::VoiceLine>> sheets;
    std::size_t count = 0;
    bool isSound = true;
    for (const auto& entry : fs::directory_iterator(folder)) {
        const fs::path& file = entry.path();
        if (file.extension() != ".txt" || file.filename() == "names.txt")
            continue;
        try {
            const stories::Story story = stories::Compile(file, names);
            // Compile throws before this, so a text with mistakes adds no voices. Several texts
            // may append to one sheet, which is why the banks are written only after the loop.
            auto& sheet = sheets[stories::VoiceSheetName(file.stem().string())];
            sheet.insert(sheet.end(), story.voices.begin(), story.voices.end());
            ++count;
            if (!target.empty())
                engine::WriteFile(target / "Scripts" / (file.stem().string() + ".k7nscript"),
                                  Encode(story.script, Compression::Lz4Block));
        } catch (const stories::StoryMistakes& mistakes) {
            std::cerr << mistakes.what() << '\n';
            isSound = false;
        }
    }
    for (const auto& [name, voices] : sheets) {
        if (!target.empty() && !voices.empty())
            engine::WriteFile(target / "Musics" / (name + ".xml"), stories::VoiceSheet(voices));
    }
    std::cout << count << " stories\n";
    return isSound;
}

} // namespace

int main(int count, char** arguments)
{
    if (count != 2 && count != 3) {
        std::cerr << "usage: k7n-stories FOLDER [WHERE-THE-SERVER-FINDS-THEM]\n";
        return 2;
    }
    try {
        return CompileAll(arguments[1], count == 3 ? arguments[2] : "") ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
