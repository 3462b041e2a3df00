/*
 * Puts texts into labels and checks what players type. Texts come from the master table by id,
 * with the app's own constants to fall back on, and fonts from a list read in the constructor.
 * SetLabelText applies a record's text and look, while Fill shows a long text piece by piece over
 * several updates. CheckAlertWords runs the checks for characters, forbidden words and emptiness
 * in turn and opens a window for the first that finds something.
 */
#include "client/frame/TextUtil.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/UtilText.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/io/Files.h"
#include "engine/text/Utf.h"
#include "schema/ITable.h"
#include "schema/master/System.h"

#include <unicode/uchar.h>

#include <array>
#include <pugixml.hpp>
#include <sstream>

namespace k7n {

REGISTER_COMPONENT(MstTextReflection, engine::Component, textId)

namespace {

// Maps one code point to one code point. Forbidden words and names both pass through here, so that
// case makes no difference between them.
std::u32string ToLower(std::string_view text)
{
    std::u32string lower = engine::ToUtf32(text);
    for (char32_t& c : lower)
        c = static_cast<char32_t>(u_tolower(static_cast<UChar32>(c)));
    return lower;
}

/// The words, one a line, that names may not hold. They ship with the app.
const std::vector<std::u32string>& ForbiddenWords()
{
    static const auto words = [] {
        std::vector<std::u32string> all;
        const engine::Bytes file = engine::ReadContent("texts/ngword_name.txt");
        std::istringstream lines(std::string(file.begin(), file.end()));
        for (std::string line; std::getline(lines, line);) {
            // A comma in the middle of a line goes too, so "a,b" is the one word "ab" and not two.
            std::erase_if(line, [](char c) { return c == ',' || c == '\r'; });
            if (!line.empty()) // It would stand in every name.
                all.push_back(ToLower(line));
        }
        return all;
    }();
    return words;
}

void RemoveTag(std::string& text, std::string_view tag, bool isStart)
{
    text = Util::ReplaceAll(std::move(text), (isStart ? "<" : "</") + std::string(tag) + ">", "");
}

/// "<size=20>" and "</size>". A tag that never ends leaves the rest as it is.
void RemoveValueTag(std::string& text, std::string_view tag)
{
    const std::string start = "<" + std::string(tag) + "=";
    for (std::size_t at = 0; (at = text.find(start, at)) != std::string::npos;) {
        const std::size_t end = text.find('>', at);
        if (end == std::string::npos)
            return;
        // `at` stays, since the text behind the tag slides there and may begin with another one.
        // For a tag from 1 to 9, 9 + 1 - 1 = 9 characters go.
        text.erase(at, end + 1 - at);
    }
    RemoveTag(text, tag, false);
}

/// What is wrong with a text that is empty.
int EmptyTextMessage(TextType type)
{
    return type == TextType::None ? 400037 : 400039 + static_cast<int>(type);
}

} // namespace

std::string AsPlainText(std::string_view typed)
{
    // The replacement holds "<" itself, so this counts on ReplaceAll not searching what it has
    // just put in.
    return Util::ReplaceAll(std::string(typed), "<", "<noparse><</noparse>");
}

/// Without its list of fonts, every label keeps its own.
TextUtil::TextUtil()
{
    constexpr auto Name = "fonts/FontDataList.xml";
    pugi::xml_document list;
    // A list that could not be read has no first child, and the loop below then runs zero times.
    if (!list.load_file(engine::ContentPath(Name).c_str()))
        engine::LogError(std::string(Name) + " is missing or no XML");
    for (const pugi::xml_node entry : list.first_child().children("text")) {
        const int id = entry.attribute("id").as_int();
        // The first entry of an id stays. One without an id attribute reads as 0.
        if (!tmpFontDataDict
                 .try_emplace(id, id, entry.attribute("font").value(), entry.attribute("style").value())
                 .second)
            engine::LogError(std::string(Name) + " has the id " + std::to_string(id) + " twice");
    }
}

// Master texts

const MstText* TextUtil::Find(int textId)
{
    const MstTextTable* texts = table->MstTextTable.Data();
    const MstText* found = texts ? texts->TryFindById(textId) : nullptr;
    if (!found)
        engine::LogWarning("textId Error:" + std::to_string(textId));
    return found;
}

const TextFontData* TextUtil::GetFontMaterial(int fontId) const
{
    const auto found = tmpFontDataDict.find(fontId);
    return found == tmpFontDataDict.end() ? nullptr : &found->second;
}

void TextUtil::SetLabelText(Label* text, int textId)
{
    // The app's own texts bring no look with them, so the label keeps its font, size and colour.
    if (text && textId >= Util::FirstOwnText)
        return text->SetText(GetText(textId));
    const MstText* record = Find(textId);
    if (!record || !text)
        return;
    // Records hold a backslash and an n. A label gets a line-break tag for it, GetText a real line
    // break.
    text->SetText(Util::ReplaceAll(record->Text, "\\n", "<br>"));
    // A negative size, an unknown font id or a colour that does not parse leaves the label's own;
    // the spacings are set regardless.
    if (record->FontSize >= 0)
        text->SetFontSize(static_cast<float>(record->FontSize));
    if (const TextFontData* font = GetFontMaterial(record->FontId)) {
        text->SetFont(font->FontAsset);
        text->SetStyle(font->FontMaterial);
    }
    engine::Color color;
    if (engine::Color::TryParse("#" + record->FontColor, color))
        text->SetColor(color);
    text->SetCharacterSpacing(static_cast<float>(record->CharacterSpacing));
    text->SetLineSpacing(static_cast<float>(record->LineSpacing));
}

void TextUtil::SetLabelText(Label* text, int textId, Replacements replace)
{
    SetLabelText(text, textId);
    if (!text)
        return;
    std::string content = text->Text();
    // The pairs run in order over the result so far: A to B, then B to C, turns A into C. If the
    // id was not found, they work on what the label already showed.
    for (const StringReplaceParam& pair : replace)
        content = Util::ReplaceAll(std::move(content), pair.separator, pair.replaceText);
    text->SetText(content);
}

std::string TextUtil::GetText(int textId)
{
    const std::string_view own = Util::LocalConstantText(static_cast<std::uint32_t>(textId));
    const MstTextTable* texts = table->MstTextTable.Data();
    // A master record wins over the constant of the same id. The table is asked directly, because
    // Find would log a warning for a constant that simply has no record.
    if (!own.empty() && !(texts && texts->TryFindById(textId)))
        return std::string(own);
    const MstText* record = Find(textId);
    return record ? Util::ReplaceAll(record->Text, "\\n", "\n") : std::string();
}

engine::Vec2 TextUtil::GetTotalTextSize(const Label* textInfo)
{
    if (!textInfo)
        return {420, 0};
    const auto& characters = textInfo->Characters();
    if (characters.empty())
        return {};
    // Both start at 0, so the width always takes in x = 0: characters from 10 to 50 give 50, not
    // 40. The height is that of one line, however many there are.
    float left = 0;
    float right = 0;
    for (const Label::Character& character : characters) {
        if (character.isVisible) {
            left = std::min(left, character.topLeft.x);
            right = std::max(right, character.topRight.x);
        }
    }
    return {right - left, textInfo->LineHeight()};
}

// Long texts

Task<> TextUtil::SetLabelLongText(Label* text, int textId, int maxTextByStep)
{
    // The step is kept by text id, so a fill that was broken off goes on near where it stopped;
    // the overload below starts from nothing.
    return Fill(text, engine::ToUtf32(GetText(textId)), maxTextByStep, longTextStepDic[textId]);
}

Task<> TextUtil::SetLabelLongText(Label* text, std::string fullText, int maxTextByStep)
{
    int step = 0;
    co_await Fill(text, engine::ToUtf32(fullText), maxTextByStep, step);
}

Task<> TextUtil::Fill(Ref<Label> text, std::u32string fullText, int maxTextByStep, int& step)
{
    const auto size = static_cast<std::size_t>(maxTextByStep);
    // Rounds up, and maxTextByStep must be above 0. 250 characters by 100 make 3 steps, showing
    // 100, 200 and 250. `step` ends at 2, so a later fill of that id begins with 200 and adds the
    // rest at once. Counting in UTF-32 keeps a cut from falling inside a character's bytes.
    const std::size_t steps = (fullText.size() + size - 1) / size;
    std::size_t i = std::min(static_cast<std::size_t>(step), steps);
    text->SetText(engine::ToUtf8(std::u32string_view(fullText).substr(0, i * size)));
    for (; i < steps; ++i) {
        text->SetText(engine::ToUtf8(std::u32string_view(fullText).substr(0, (i + 1) * size)));
        step = static_cast<int>(i);
        co_await engine::NextFixedUpdate();
    }
}

// What players type

bool TextUtil::CheckCharacter(std::string_view text)
{
    static constexpr std::u32string_view cantUseLetters = U"()#$%&!?/.,-;:_][}{@\" \u3000\\";
    const std::u32string characters = engine::ToUtf32(text);
    return characters.find_first_of(cantUseLetters) != std::u32string::npos || CheckEmoji(text);
}

bool TextUtil::CheckEmoji(std::string_view text)
{
    // Goes by ranges, not by a list: U+1F600 and U+2764 count, and so does U+20000, an ideograph;
    // U+2600 does not.
    return std::ranges::any_of(engine::ToUtf32(text),
                               [](char32_t c) { return c > 0xFFFF || (c >= 0x2700 && c <= 0x2FFB); });
}

bool TextUtil::CheckNGWords(std::string_view text)
{
    const std::u32string lower = ToLower(text);
    return std::ranges::any_of(ForbiddenWords(), [&lower](const std::u32string& word) {
        return lower.find(word) != std::u32string::npos;
    });
}

bool TextUtil::CheckAlertWords(std::span<const std::string> checkWords, TextType textType,
                               Delegate<void()> callback)
{
    // A check goes over the words before the next one begins, so an empty text together with "a!"
    // gives 400037 and not the message for empty texts. The callback is handed on only if a window
    // opens.
    int message = 0;
    if (std::ranges::any_of(checkWords, CheckCharacter))
        message = 400037;
    else if (std::ranges::any_of(checkWords, CheckNGWords))
        message = 400038;
    else if (std::ranges::any_of(checkWords, &std::string::empty))
        message = EmptyTextMessage(textType);
    else
        return false;
    errorManager->ShowWindow(PopUpType::WarningError, {.titleText = GetText(400011),
                                                       .wintext = GetText(message),
                                                       .func2 = std::move(callback),
                                                       .Button2Text = GetText(400105)});
    return true;
}

std::string TextUtil::RemoveRichText(std::string input)
{
    static constexpr std::array valueTags{
        "align",        "size",        "cspace", "font",        "indent",       "line-height",
        "line-indent",  "link",        "margin", "margin-left", "margin-right", "mark",
        "mspace",       "noparse",     "nobr",   "page",        "pos",          "space",
        "sprite index", "sprite name", "sprite", "style",       "voffset",      "width"};
    RemoveValueTag(input, "color");
    const auto removePlain = [&input](auto... tags) {
        ((RemoveTag(input, tags, true), RemoveTag(input, tags, false)), ...);
    };
    removePlain("b", "i");
    for (const char* tag : valueTags)
        RemoveValueTag(input, tag);
    removePlain("u", "s", "sup", "sub", "allcaps", "smallcaps", "uppercase");
    return input;
}

void MstTextReflection::ApplyText()
{
    // A node without a label gives null, which SetLabelText accepts.
    textUtil->SetLabelText(Get<engine::Label>(), textId);
}

} // namespace k7n
