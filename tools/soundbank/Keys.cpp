/*
 * Spells a major key together with its relative minor, which lies nine semitones above it: key 3
 * gives "Cmin_Ebmaj".
 */
#include "tools/soundbank/Keys.h"

#include <array>

namespace k7n::soundbank {

std::string_view KeyName(int pitch)
{
    constexpr std::array names{"C", "Db", "D", "Eb", "E", "F", "Gb", "G", "Ab", "A", "Bb", "B"};
    return names[static_cast<std::size_t>(pitch) % names.size()];
}

std::string Tonality(int key)
{
    const int minor = key + 9;
    return std::string(KeyName(minor)) + "min_" + std::string(KeyName(key)) + "maj";
}

} // namespace k7n::soundbank
