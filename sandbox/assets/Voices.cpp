/*
 * Writes the text form of voice banks from a file of spoken lines. The file is parsed once into
 * lines by speaker; VoiceSheet works out from a bank's name whose voice is meant, and Sheet writes
 * a cue for each fitting line. A card's bank holds the cues that start with "card_", a character's
 * bank the rest. VoiceSheetNames builds names in the form that VoiceSheet understands.
 */
#include "sandbox/assets/Voices.h"

#include "engine/io/Files.h"
#include "sandbox/assets/Workshop.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <sstream>
#include <vector>

namespace k7n {

namespace {

// One spoken line, which may serve several cues. The text is shown and the kana is what the speech
// is made from.
struct Line
{
    std::vector<std::string> cues;
    std::string text;
    std::string kana; ///< As it sounds.
};
using Lines = std::map<std::string, std::vector<Line>>; ///< By the speaker.

/// The file itself tells how it is written.
Lines ReadLines()
{
    Lines all;
    // Points to the current speaker's lines. A std::map doesn't move its values when it grows, so
    // the pointer stays valid. The file must name a speaker in brackets before the first line, and
    // indented rows need a line above them.
    std::vector<Line>* lines = nullptr;
    std::istringstream file(engine::ReadTextFile(K7N_VOICE_LINES));
    for (std::string line; std::getline(file, line);) {
        if (line.empty() || line.starts_with('#'))
            continue;
        if (line.starts_with('[')) {
            // A speaker whose name appears again goes on with the same list.
            lines = &all[line.substr(1, line.find(']') - 1)];
        } else if (line.starts_with("    > ")) {
            // This test has to come before the one for four spaces, which would match these rows
            // too and add them to the text.
            lines->back().kana = line.substr(6);
        } else if (line.starts_with("    ")) {
            // The line break is written as a character reference because the text ends up in an
            // attribute, where a plain break would be read as a space. The kana isn't extended.
            lines->back().text += "&#10;" + line.substr(4);
        } else {
            // "vo_home_1 vo_home_2: Hello" gives one line with two cues and "Hello" as both text
            // and kana, until a "    > " row replaces the kana. The colon and space are required.
            const std::size_t colon = line.find(": ");
            Line& added = lines->emplace_back();
            std::istringstream cues(line.substr(0, colon));
            for (std::string cue; cues >> cue;)
                added.cues.push_back(cue);
            added.text = added.kana = line.substr(colon + 2);
        }
    }
    return all;
}

/// As the encyclopedia lists them.
constexpr std::pair<std::string_view, std::string_view> Titles[] = {
    {"vo_home_1", "朝のあいさつ"},     {"vo_home_2", "昼のあいさつ"},
    {"vo_home_3", "夕方のあいさつ"},   {"vo_home_4", "夜のあいさつ"},
    {"vo_home_5", "夜ふけのあいさつ"}, {"vo_home_6", "何かご用？"},
    {"vo_home_7", "早くすぎる時間"},   {"vo_home_8", "次の撮影"},
    {"vo_home_9", "ひと休み"},         {"vo_home_10", "窓の夜景"},
    {"vo_home_11", "耳に残る曲"},      {"card_vo_home_1", "あの日のこと"},
    {"card_vo_home_2", "帰り道"},      {"card_vo_home_3", "今だから言えること"},
};

std::string_view TitleOf(std::string_view cue)
{
    const auto* title = std::ranges::find(Titles, cue, &std::pair<std::string_view, std::string_view>::first);
    return title == std::end(Titles) ? "ボイス" : title->second;
}

/// The first name in small letters, as sheets and speakers are named after it.
std::string NameOf(const MstCharacter& character)
{
    // Without a space, find gives npos and the whole name is kept.
    std::string name = character.CharacterNameEng.substr(0, character.CharacterNameEng.find(' '));
    std::ranges::transform(name, name.begin(),
                           [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return name;
}

// Fills in the first "{name}" of a copy. The line must contain it, as replace throws when given
// npos for a position.
std::string Congratulate(std::string line, const MstCharacter& celebrated)
{
    constexpr std::string_view place = "{name}";
    return line.replace(line.find(place), place.size(), celebrated.CharacterNameJpn);
}

/// The text form of a bank in which one character speaks: of a card, or of everything else.
std::string Sheet(const MemoryDatabase& master, const MstCharacter& character, bool isOfCard)
{
    // Read at the first call and kept, so later changes to the file show after a restart.
    static const Lines all = ReadLines();
    const std::string speaker = NameOf(character);
    const auto own = all.find(speaker);
    if (own == all.end())
        return {};
    std::ostringstream sheet;
    const auto add = [&](const std::string& cue, const std::string& text, const std::string& kana) {
        sheet << "<cue name=\"" << cue << "\" text=\"title:{" << TitleOf(cue) << "}text:{" << text
              << "}\"><speech by=\"" << speaker << "\">" << kana << "</speech></cue>";
    };
    for (const auto& [cues, text, kana] : own->second) {
        for (const std::string& cue : cues) {
            if (cue.starts_with("card_") != isOfCard)
                continue;
            // One birthday line becomes a cue for each other character, such as
            // "vo_home_3_birthday" for number 3. Both text and kana need the "{name}" placeholder.
            // These cues aren't in Titles and get the general title.
            if (cue != "vo_home_birthday") {
                add(cue, text, kana);
                continue;
            }
            for (const MstCharacter& other : master.MstCharacterTable().All()) {
                if (other.CharacterId != character.CharacterId)
                    add("vo_home_" + std::to_string(static_cast<std::uint32_t>(other.CharacterId)) +
                            "_birthday",
                        Congratulate(text, other), Congratulate(kana, other));
            }
        }
    }
    return "<bank category=\"voices\">" + sheet.str() + "</bank>";
}

} // namespace

std::string VoiceSheet(const MemoryDatabase& master, const std::string& name)
{
    constexpr std::string_view start = "voice_";
    if (!name.starts_with(start))
        return {};
    // "voice_12" is a card's, "voice_akane_general" and "voice_akane_2" are a character's.
    const std::string owner = name.substr(start.size(), name.find('_', start.size()) - start.size());
    // The owner is a card if its number, written out again, gives the same text: "12" does, while
    // "akane" yields 0 and "akane2" yields 2, so both are looked up as characters.
    if (const std::uint32_t number = NumberIn(owner); std::to_string(number) == owner) {
        const MstCharacterCard* card =
            master.MstCharacterCardTable().TryFindByCharacterCardId(static_cast<CharacterCardId>(number));
        const MstCharacter* character =
            card ? master.MstCharacterTable().TryFindByCharacterId(card->CharacterId) : nullptr;
        return character ? Sheet(master, *character, true) : std::string();
    }
    for (const MstCharacter& character : master.MstCharacterTable().All()) {
        if (NameOf(character) == owner)
            return Sheet(master, character, false);
    }
    return {};
}

// Names are listed without looking at the lines, so VoiceSheet may return an empty text for a
// speaker who has none.
std::vector<std::string> VoiceSheetNames(const MemoryDatabase& master)
{
    std::vector<std::string> names;
    for (const MstCharacter& character : master.MstCharacterTable().All())
        names.push_back("voice_" + NameOf(character) + "_general");
    for (const MstCharacterCard& card : master.MstCharacterCardTable().All())
        names.push_back("voice_" + std::to_string(static_cast<std::uint32_t>(card.CharacterCardId)));
    return names;
}

} // namespace k7n
