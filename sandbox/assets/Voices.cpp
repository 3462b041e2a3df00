#include "sandbox/assets/Voices.h"

#include "sandbox/assets/Workshop.h"
#include "schema/master/Characters.h"
#include "schema/master/Voices.h"

#include <algorithm>
#include <array>
#include <cctype>

namespace k7n {

namespace {

/// What people say at home, by the occasion; several lines take turns.
constexpr std::pair<HomeVoiceCategory, std::string_view> HomeLines[] = {
    {HomeVoiceCategory::Greeting, "おはよう。朝いちばんの光、見た？"},
    {HomeVoiceCategory::Greeting, "こんにちは。いい一日になりそうだね。"},
    {HomeVoiceCategory::Greeting, "おかえり。夕焼けがきれいだったよ。"},
    {HomeVoiceCategory::Greeting, "こんばんは。街の明かりがともったね。"},
    {HomeVoiceCategory::Greeting, "まだ起きてたの？ 無理しないでね。"},
    {HomeVoiceCategory::NormalSolo, "さっきの曲、まだ頭の中で鳴ってる。"},
    {HomeVoiceCategory::NormalSolo, "きみといると、時間がたつのが早いな。"},
    {HomeVoiceCategory::NormalSolo, "次の撮影、どこに行こうか。"},
    {HomeVoiceCategory::NormalSolo, "ちょっと休憩。お茶でもどう？"},
    {HomeVoiceCategory::NormalSolo, "この部屋から見る夜景、好きなんだ。"},
    {HomeVoiceCategory::NormalDuo, "ねえ、ちょっと聞いてくれる？"},
    {HomeVoiceCategory::NormalDuo, "うん、なんでも話して。"},
    {HomeVoiceCategory::ComebackLLogin, "ひさしぶり！ ずっと待ってたよ。"},
    {HomeVoiceCategory::UserBirthDay, "お誕生日おめでとう！ 今日の主役はきみだよ。"},
    {HomeVoiceCategory::CharacterBirthDayOfMine, "今日、誕生日なんだ。来てくれてうれしい。"},
    {HomeVoiceCategory::CharacterBirthDayOfOthers, "今日は仲間の誕生日。いっしょにお祝いしよう。"},
    {HomeVoiceCategory::LimitedGreeting, "今日は特別な日だね。ゆっくりしていって。"},
    {HomeVoiceCategory::LimitedOther, "イベントの準備、手伝ってくれる？"},
    {HomeVoiceCategory::LimitedSeason, "季節が変わると、街の音も変わるね。"},
    {HomeVoiceCategory::Card, "このカードの日のこと、覚えてる？"},
};

std::string_view TextOf(const MstHomeVoice& voice)
{
    std::vector<std::string_view> lines;
    for (const auto& [category, line] : HomeLines) {
        if (category == voice.HomeVoiceCategory)
            lines.push_back(line);
    }
    return lines.empty()
               ? ""
               : lines[(static_cast<std::size_t>(voice.HomeVoiceNo) + lines.size() - 1) % lines.size()];
}

/// A few tones in the speaker's own pitch stand for a spoken line.
class Sheet
{
public:
    explicit Sheet(std::uint32_t speaker) : speaker(speaker) {}

    void Add(const std::string& cue, std::string_view text = {})
    {
        constexpr std::array notes = {"C5", "D5", "E5", "G5", "A5", "B4", "A4", "G4"};
        const std::uint32_t line = ++count;
        std::string melody;
        for (std::uint32_t i = 0; i < 4 + line % 4; ++i)
            melody += std::string(notes[(speaker + line * 3 + i * i) % notes.size()]) + " ";
        cues += "<cue name=\"" + cue + "\" category=\"voices\" text=\"" + std::string(text) +
                "\"><notes play=\"flute\" gap=\"0.16\" length=\"0.14\">" + melody + "</notes></cue>";
    }
    void AddHomeLines(const MemoryDatabase& master, HomeVoiceTypeCode type)
    {
        for (const MstHomeVoice& voice :
             master.MstHomeVoiceTable().FindByHomeVoiceTypeCodeAndHomeVoiceTargetId(
                 type, static_cast<HomeVoiceTargetId>(speaker)))
            Add(voice.VoiceCueName, TextOf(voice));
    }
    std::string Text() const { return "<bank>" + cues + "</bank>"; }

private:
    std::uint32_t speaker;
    std::uint32_t count = 0;
    std::string cues;
};

constexpr const char* TrainingLines[] = {
    "vo_training_success_1", "vo_training_success_2", "vo_training_great_1",
    "vo_training_great_2",   "vo_training_revision",  "spin_voice_start",
    "spin_voice_result",     "vo_setting_normal",     "vo_setting_special",
    "vo_select"};
constexpr int CardResultLines = 12;

std::string CardSheet(const MemoryDatabase& master, std::uint32_t card)
{
    Sheet sheet(card);
    sheet.AddHomeLines(master, HomeVoiceTypeCode::Card);
    for (int number = 1; number <= CardResultLines; ++number)
        sheet.Add("card_vo_puzzle_result_" + std::to_string(number));
    sheet.Add("card_vo_skill");
    sheet.Add("card_vo_skill_combi");
    return sheet.Text();
}

std::string CharacterSheet(const MemoryDatabase& master, CharacterId character)
{
    Sheet sheet(static_cast<std::uint32_t>(character));
    sheet.AddHomeLines(master, HomeVoiceTypeCode::Character);
    for (const auto& voice : master.MstCharacterPuzzleVoiceTable().FindByCharacterId(character))
        sheet.Add("vo_puzzle_" + std::to_string(static_cast<int>(voice.PuzzleVoiceNo)));
    for (const auto& voice : master.MstCharacterCostumeVoiceTable().FindByCharacterId(character))
        sheet.Add("vo_costume_change_" + std::to_string(static_cast<int>(voice.CostumeVoiceNo)));
    for (const char* line : TrainingLines)
        sheet.Add(line);
    return sheet.Text();
}

/// The first name in small letters, as sheets are named after it.
std::string SheetNameOf(const MstCharacter& character)
{
    std::string name = character.CharacterNameEng.substr(0, character.CharacterNameEng.find(' '));
    std::ranges::transform(name, name.begin(),
                           [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return name;
}

} // namespace

std::string VoiceSheet(const MemoryDatabase& master, const std::string& name)
{
    constexpr std::string_view start = "voice_";
    if (!name.starts_with(start))
        return {};
    // "voice_12" is a card's, "voice_akane_general" and "voice_akane_2" are a character's.
    const std::string owner = name.substr(start.size(), name.find('_', start.size()) - start.size());
    if (const std::uint32_t card = NumberIn(owner); std::to_string(card) == owner)
        return CardSheet(master, card);
    for (const MstCharacter& character : master.MstCharacterTable().All()) {
        if (SheetNameOf(character) == owner)
            return CharacterSheet(master, character.CharacterId);
    }
    return {};
}

} // namespace k7n
