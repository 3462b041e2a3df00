#include "sandbox/assets/Voices.h"

#include "engine/io/Files.h"
#include "sandbox/assets/Workshop.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Voices.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <span>
#include <sstream>
#include <vector>

namespace k7n {

namespace {

struct Line
{
    std::string_view text;
    std::string_view kana; ///< As it sounds.
};

/// What somebody says at home in his own words.
struct OwnLine
{
    std::string text;
    std::string kana;
};
using OwnLines = std::map<std::pair<std::string, std::string>, OwnLine>; ///< By the speaker and the cue.

/// The file itself tells how it is written.
OwnLines ReadHomeLines()
{
    OwnLines all;
    std::string speaker;
    std::vector<OwnLine*> current; // One line may serve several cues.
    std::istringstream file(engine::ReadTextFile(K7N_HOME_LINES));
    for (std::string line; std::getline(file, line);) {
        if (line.empty() || line.starts_with('#'))
            continue;
        if (line.starts_with('[')) {
            speaker = line.substr(1, line.find(']') - 1);
        } else if (line.starts_with("    > ")) {
            for (OwnLine* own : current)
                own->kana = line.substr(6);
        } else if (line.starts_with("    ")) {
            for (OwnLine* own : current)
                own->text += "&#10;" + line.substr(4);
        } else {
            current.clear();
            const std::size_t colon = line.find(": ");
            std::istringstream cues(line.substr(0, colon));
            for (std::string cue; cues >> cue;) {
                current.push_back(&all[{speaker, cue}]);
                current.back()->text = line.substr(colon + 2);
            }
        }
    }
    return all;
}

/// What people without words of their own say at home, by the occasion; several lines take turns.
constexpr std::pair<HomeVoiceCategory, Line> HomeLines[] = {
    {HomeVoiceCategory::Greeting,
     {"おはよう。朝いちばんの光、見た？", "おはよう。あさいちばんのひかり、みた？"}},
    {HomeVoiceCategory::Greeting,
     {"こんにちは。いい一日になりそうだね。", "こんにちわ。いいいちにちになりそうだね。"}},
    {HomeVoiceCategory::Greeting,
     {"おかえり。夕焼けがきれいだったよ。", "おかえり。ゆうやけがきれいだったよ。"}},
    {HomeVoiceCategory::Greeting,
     {"こんばんは。街の明かりがともったね。", "こんばんわ。まちのあかりがともったね。"}},
    {HomeVoiceCategory::Greeting, {"まだ起きてたの？ 無理しないでね。", "まだおきてたの？むりしないでね。"}},
    {HomeVoiceCategory::NormalSolo,
     {"さっきの曲、まだ頭の中で鳴ってる。", "さっきのきょく、まだあたまのなかでなってる。"}},
    {HomeVoiceCategory::NormalSolo,
     {"きみといると、時間がたつのが早いな。", "きみといると、じかんがたつのがはやいな。"}},
    {HomeVoiceCategory::NormalSolo, {"次の撮影、どこに行こうか。", "つぎのさつえい、どこにいこうか。"}},
    {HomeVoiceCategory::NormalSolo, {"ちょっと休憩。お茶でもどう？", "ちょっときゅうけい。おちゃでもどう？"}},
    {HomeVoiceCategory::NormalSolo,
     {"この部屋から見る夜景、好きなんだ。", "このへやからみるやけい、すきなんだ。"}},
    {HomeVoiceCategory::NormalDuo, {"ねえ、ちょっと聞いてくれる？", "ねえ、ちょっときいてくれる？"}},
    {HomeVoiceCategory::NormalDuo, {"うん、なんでも話して。", "うん、なんでもはなして。"}},
    {HomeVoiceCategory::ComebackLLogin,
     {"ひさしぶり！ ずっと待ってたよ。", "ひさしぶり！ずっとまってたよ。"}},
    {HomeVoiceCategory::UserBirthDay,
     {"お誕生日おめでとう！ 今日の主役はきみだよ。",
      "おたんじょうびおめでとう！きょうのしゅやくわ、きみだよ。"}},
    {HomeVoiceCategory::CharacterBirthDayOfMine,
     {"今日、誕生日なんだ。来てくれてうれしい。", "きょう、たんじょうびなんだ。きてくれてうれしい。"}},
    {HomeVoiceCategory::CharacterBirthDayOfOthers,
     {"今日は仲間の誕生日。いっしょにお祝いしよう。",
      "きょうわ、なかまのたんじょうび。いっしょにおいわいしよう。"}},
    {HomeVoiceCategory::LimitedGreeting,
     {"今日は特別な日だね。ゆっくりしていって。", "きょうわ、とくべつなひだね。ゆっくりしていって。"}},
    {HomeVoiceCategory::LimitedOther,
     {"イベントの準備、手伝ってくれる？", "イベントのじゅんび、てつだってくれる？"}},
    {HomeVoiceCategory::LimitedSeason,
     {"季節が変わると、街の音も変わるね。", "きせつがかわると、まちのおともかわるね。"}},
    {HomeVoiceCategory::Card, {"このカードの日のこと、覚えてる？", "このカードのひのこと、おぼえてる？"}},
    {HomeVoiceCategory::Card,
     {"あの日の帰り道、少しだけ遠回りしたんだ。", "あのひのかえりみち、すこしだけとおまわりしたんだ。"}},
    {HomeVoiceCategory::Card,
     {"今だから言うけど、あのとき緊張してた。", "いまだからいうけど、あのとき、きんちょうしてた。"}},
};

/// By the numbers of the lines, as the encyclopedia lists them.
constexpr std::string_view CharacterTitles[] = {
    "朝のあいさつ",   "昼のあいさつ", "夕方のあいさつ", "夜のあいさつ", "夜ふけのあいさつ", "なにかご用？",
    "早くすぎる時間", "次の撮影",     "ひと休み",       "窓の夜景",     "耳に残る曲"};
constexpr std::string_view CardTitles[] = {"あの日のこと", "帰り道", "今だから言えること"};

std::string_view TitleOf(const MstHomeVoice& voice)
{
    const std::span<const std::string_view> titles = voice.HomeVoiceTypeCode == HomeVoiceTypeCode::Card
                                                         ? std::span<const std::string_view>(CardTitles)
                                                         : CharacterTitles;
    const auto index = static_cast<std::size_t>(voice.HomeVoiceNo) - 1;
    return index < titles.size() ? titles[index] : "ホーム";
}

/// While the player puzzles.
constexpr std::pair<PuzzleVoiceCategory, Line> PuzzleLines[] = {
    {PuzzleVoiceCategory::Sad, {"ああ、そんな……。", "ああ、そんな。"}},
    {PuzzleVoiceCategory::Ok, {"いいね！", "いいね！"}},
    {PuzzleVoiceCategory::Cool, {"クール！", "クール！"}},
    {PuzzleVoiceCategory::Great, {"すごい！", "すごい！"}},
    {PuzzleVoiceCategory::Stylish, {"スタイリッシュ！", "スタイリッシュ！"}},
    {PuzzleVoiceCategory::Marvelous, {"最高の場面だ！", "さいこうのばめんだ！"}},
    {PuzzleVoiceCategory::SkillGaugeFull, {"いつでもいけるよ！", "いつでもいけるよ！"}},
    {PuzzleVoiceCategory::LeftSeconds, {"あと少し、急ごう！", "あとすこし、いそごう！"}},
    {PuzzleVoiceCategory::GameOver, {"もう一回、やってみよう。", "もういっかい、やってみよう。"}},
    {PuzzleVoiceCategory::Clear, {"やった、クリアだ！", "やった、クリアだ！"}},
    {PuzzleVoiceCategory::TargetComplete, {"目標、達成！", "もくひょう、たっせい！"}},
    {PuzzleVoiceCategory::LifePinch, {"気をつけて、あとがないよ！", "きをつけて、あとがないよ！"}},
};

constexpr Line CostumeLines[] = {
    {"どう？ 似合うかな。", "どう？にあうかな。"},
    {"この服、動きやすいんだ。", "このふく、うごきやすいんだ。"},
    {"着替えると、気分も変わるね。", "きがえると、きぶんもかわるね。"},
};

/// Of everybody, by the cue.
constexpr std::pair<std::string_view, Line> OtherLines[] = {
    {"vo_select", {"選んでくれて、ありがとう。", "えらんでくれて、ありがとう。"}},
    {"vo_training_success_1", {"よし、うまくいった。", "よし、うまくいった。"}},
    {"vo_training_success_2", {"手ごたえあり！", "てごたえあり！"}},
    {"vo_training_great_1", {"大成功！", "だいせいこう！"}},
    {"vo_training_great_2", {"自分でもびっくり！", "じぶんでもびっくり！"}},
    {"vo_training_revision", {"新しい景色が見える。", "あたらしいけしきがみえる。"}},
    {"spin_voice_start", {"フィルム、スタート！", "フィルム、スタート！"}},
    {"spin_voice_result", {"いい場面が撮れたね。", "いいばめんがとれたね。"}},
    {"vo_setting_normal", {"まかせて。", "まかせて。"}},
    {"vo_setting_special", {"とっておきでいくよ。", "とっておきでいくよ。"}},
};

constexpr Line ResultLines[] = {
    {"おつかれさま！", "おつかれさま！"},
    {"いいリズムだったね。", "いいリズムだったね。"},
    {"次はもっと上を目指そう。", "つぎわ、もっとうえをめざそう。"},
    {"今のところ、もう一度見たいな。", "いまのところ、もういちどみたいな。"},
};

/// The lines for an occasion take turns by their numbers.
template <class Category, std::size_t Count>
Line LineFor(const std::pair<Category, Line> (&lines)[Count], Category category, std::size_t number)
{
    std::vector<Line> fitting;
    for (const auto& [occasion, line] : lines) {
        if (occasion == category)
            fitting.push_back(line);
    }
    return fitting.empty() ? ResultLines[0] : fitting[(number + fitting.size() - 1) % fitting.size()];
}

/// The first name in small letters, as sheets and speakers are named after it.
std::string NameOf(const MstCharacter& character)
{
    std::string name = character.CharacterNameEng.substr(0, character.CharacterNameEng.find(' '));
    std::ranges::transform(name, name.begin(),
                           [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return name;
}

/// The text form of a bank in which one character speaks.
class Sheet
{
public:
    explicit Sheet(const MstCharacter& speaker) : speaker(NameOf(speaker)) {}

    /// In the speaker's own words, where home.txt has some.
    void Add(std::string_view cue, std::string_view title, Line line)
    {
        static const OwnLines ownLines = ReadHomeLines();
        if (const auto own = ownLines.find({speaker, std::string(cue)}); own != ownLines.end())
            line = {own->second.text, own->second.kana};
        cues << "<cue name=\"" << cue << "\" text=\"title:{" << title << "}text:{" << line.text
             << "}\"><speech by=\"" << speaker << "\">" << line.kana << "</speech></cue>";
    }
    void AddHomeLines(const MemoryDatabase& master, HomeVoiceTypeCode type, std::uint32_t target)
    {
        for (const MstHomeVoice& voice :
             master.MstHomeVoiceTable().FindByHomeVoiceTypeCodeAndHomeVoiceTargetId(
                 type, static_cast<HomeVoiceTargetId>(target))) {
            Add(voice.VoiceCueName, TitleOf(voice),
                LineFor(HomeLines, voice.HomeVoiceCategory, static_cast<std::size_t>(voice.HomeVoiceNo)));
        }
    }
    std::string Text() const { return "<bank category=\"voices\">" + cues.str() + "</bank>"; }

private:
    std::string speaker;
    std::ostringstream cues;
};

constexpr std::size_t CardResultLines = 12;

std::string CardSheet(const MemoryDatabase& master, std::uint32_t number)
{
    const MstCharacterCard* card =
        master.MstCharacterCardTable().TryFindByCharacterCardId(static_cast<CharacterCardId>(number));
    const MstCharacter* character =
        card ? master.MstCharacterTable().TryFindByCharacterId(card->CharacterId) : nullptr;
    if (!character)
        return {};
    Sheet sheet(*character);
    sheet.AddHomeLines(master, HomeVoiceTypeCode::Card, number);
    for (std::size_t i = 0; i < CardResultLines; ++i)
        sheet.Add("card_vo_puzzle_result_" + std::to_string(i + 1), "パズル",
                  ResultLines[i % std::size(ResultLines)]);
    sheet.Add("card_vo_skill", "スキル", {"見ていて、ここからだよ！", "みていて、ここからだよ！"});
    sheet.Add("card_vo_skill_combi", "スキル", {"いっしょにいこう！", "いっしょにいこう！"});
    sheet.Add("card_vo_gacha", "ガチャ",
              {"来てくれたんだね。これから、よろしく！", "きてくれたんだね。これから、よろしく！"});
    return sheet.Text();
}

std::string CharacterSheet(const MemoryDatabase& master, const MstCharacter& character)
{
    Sheet sheet(character);
    sheet.AddHomeLines(master, HomeVoiceTypeCode::Character,
                       static_cast<std::uint32_t>(character.CharacterId));
    for (const auto& voice : master.MstCharacterPuzzleVoiceTable().FindByCharacterId(character.CharacterId))
        sheet.Add("vo_puzzle_" + std::to_string(static_cast<int>(voice.PuzzleVoiceNo)), "パズル",
                  LineFor(PuzzleLines, voice.PuzzleVoiceCategory, 1));
    for (const auto& voice :
         master.MstCharacterCostumeVoiceTable().FindByCharacterId(character.CharacterId)) {
        const auto number = static_cast<std::size_t>(voice.CostumeVoiceNo);
        sheet.Add("vo_costume_change_" + std::to_string(number), "着替え",
                  CostumeLines[number % std::size(CostumeLines)]);
    }
    for (const auto& [cue, line] : OtherLines)
        sheet.Add(cue, "ボイス", line);
    return sheet.Text();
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
        if (NameOf(character) == owner)
            return CharacterSheet(master, character);
    }
    return {};
}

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
