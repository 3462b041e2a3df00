#pragma once

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

namespace k7n {

/// What the player has done and seen, one word a line. Written at once, so that a kill takes none of it.
class Diary
{
public:
    explicit Diary(std::filesystem::path file) : file(std::move(file)) {}

    void Note(std::string_view word) const { std::ofstream(file, std::ios::app) << word << std::endl; }
    int Count(std::string_view word) const
    {
        std::ifstream lines(file);
        int count = 0;
        for (std::string line; std::getline(lines, line);)
            count += line == word;
        return count;
    }
    /// What stands behind the word in its last line, or nothing.
    std::string Last(std::string_view word) const
    {
        std::ifstream lines(file);
        std::string last;
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with(word))
                last = line.substr(word.size());
        }
        return last;
    }

private:
    std::filesystem::path file;
};

} // namespace k7n
