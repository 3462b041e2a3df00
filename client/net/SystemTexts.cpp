/*
 * Looks texts up by number in a map that is read from texts/system.txt at the first call and kept
 * from then on.
 */
#include "client/net/SystemTexts.h"

#include "client/frame/UtilText.h"
#include "engine/io/Files.h"

#include <map>
#include <sstream>

namespace k7n {

namespace {

/// A text a line, behind its number.
std::map<int, std::string> ReadTexts()
{
    const engine::Bytes file = engine::ReadContent("texts/system.txt");
    std::istringstream lines(std::string(file.begin(), file.end()));
    std::map<int, std::string> texts;
    int id = 0;
    // Reading ends where no number can be read; a number given twice keeps its last text.
    for (std::string text; lines >> id && std::getline(lines >> std::ws, text);)
        texts[id] = Util::ReplaceAll(text, "\\n", "\n");
    return texts;
}

} // namespace

std::string SystemText(int textId)
{
    static const auto texts = ReadTexts();
    const auto found = texts.find(textId);
    return found == texts.end() ? std::string() : found->second;
}

} // namespace k7n
