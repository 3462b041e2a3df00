#pragma once

#include "schema/files/Scripts.h"
#include "tools/stories/Source.h"

#include <filesystem>
#include <string>
#include <vector>

namespace k7n::stories {

/// A line that somebody of the cast speaks.
struct VoiceLine
{
    std::string cue;
    std::string speaker; ///< As models and synthesiser know him.
    std::string text;
    std::string kana;
};

/// What becomes of a text: sandbox/stories/README.md tells what it may say.
struct Story
{
    StoryEngine::StoryInfo script;
    std::vector<VoiceLine> voices; ///< Those of its own file, without what it includes.
};

/// The voice of one speech of a text.
std::string CueName(const std::string& story, int number);

/// Throws `StoryMistakes`.
Story Compile(const std::filesystem::path& file, const Names& names);

/// The bank with the voices of a section; several texts may share it. Empty for a name that belongs to none.
std::string VoiceSheetName(const std::string& story);
/// Its text form.
std::string VoiceSheet(const std::vector<VoiceLine>& voices);

} // namespace k7n::stories
