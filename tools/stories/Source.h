#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace k7n::stories {

/// Where something stands in a file.
struct Place
{
    std::string file; ///< Its name without folder and ending.
    int line = 0;
    std::string Text() const { return file + ".txt:" + std::to_string(line); }
};

/// What a line of a story's text says, with the lines that go on with it.
struct Step
{
    Place place;
    bool isSpeech = false;
    std::string name; ///< The speaker, or the direction.
    std::string rest; ///< What stands behind it. Speech has a line here for each in the window.
    std::string kana; ///< How speech sounds.
    int number = 0;   ///< Of the voiced speeches of its file, from 1.

    std::vector<std::string> Words() const;
};

/// Mistakes of a story, all that were found: a line for each, with its place.
class StoryMistakes : public std::exception
{
public:
    void Add(const Place& place, std::string_view text);
    void Add(const StoryMistakes& more) { all += more.all; }
    bool IsEmpty() const { return all.empty(); }
    const char* what() const noexcept override { return all.c_str(); }

private:
    std::string all;
};

/// The steps of a text, with those of the files that it includes in their places.
std::vector<Step> ReadSteps(const std::filesystem::path& file, StoryMistakes& mistakes);

/// What stories may name, from "names.txt": in each section a line for a name, then what it is.
class Names
{
public:
    static Names Read(const std::filesystem::path& file);

    struct Person
    {
        std::string model;
        int id = 0;
    };
    /// None for anybody who is not of the cast.
    const Person* Cast(std::string_view name) const;
    bool Has(std::string_view section, std::string_view name) const;
    /// What stands behind it.
    std::string_view Note(std::string_view section, std::string_view name) const;

private:
    std::map<std::string, std::map<std::string, std::string, std::less<>>, std::less<>> sections;
    std::map<std::string, Person, std::less<>> cast;
};

} // namespace k7n::stories
