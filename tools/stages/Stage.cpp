#include "tools/stages/Stage.h"

#include "tools/stages/Boards.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <map>
#include <optional>
#include <set>
#include <sstream>
#include <vector>

namespace k7n::stages {

namespace {

using namespace PuzzlePrototype;

constexpr int NormalBoss = 1;
constexpr int HardBoss = 2;

struct Line
{
    int number = 0;
    std::vector<std::string> words;
};

// Lines without words are dropped, but the others keep their number in the file. Each Line
// therefore has a first word, which the Reader uses without a check.
std::vector<Line> Split(std::string_view text)
{
    std::vector<Line> lines;
    std::istringstream stream{std::string(text)};
    std::string content;
    for (int number = 1; std::getline(stream, content); ++number) {
        Line line{number, {}};
        std::istringstream words(content);
        // A comment begins only where "//" is a word of its own; "//x" is read like any other
        // word.
        for (std::string word; words >> word && word != "//";)
            line.words.push_back(word);
        if (!line.words.empty())
            lines.push_back(std::move(line));
    }
    return lines;
}

/// Reads a stage, statement by statement, and notes all mistakes on the way.
class Reader
{
public:
    // The song is kept by reference and must outlive the Reader.
    Reader(const std::string& file, const Song& song) : mistakes(file), song(song)
    {
        // The colours are numbered as in PieceOf. Statements with "letter" can add to these or
        // replace them.
        letters = {{'~', 0}, {'.', Hole}, {'#', NoCell}, {'r', 1}, {'p', 2},
                   {'l', 3}, {'b', 4},    {'y', 5},      {'g', 6}};
        stage.attributeInfo = PuzzlePrototype::SettingInfo{
            .stageAttibute = CardAttributeCode::All, .SpCost = 1, .callBackMarker = true};
        stage.life = {.defaultValue = 0, .damage = 1, .recoveryRate = 0.05F, .continuePermission = true};
        // The first phase exists from the start, so that boards.back() and phaseList.back() are
        // valid even in a stage that never mentions phases.
        AddPhase(1);
        // Holds unless the text gives a length in seconds.
        lastBar = song.bars;
    }

    StageInfo Read(std::string_view text)
    {
        const std::vector<Line> lines = Split(text);
        for (std::size_t i = 0; i < lines.size(); ++i) {
            line = lines[i].number;
            if (Picture* picture = PictureOf(lines[i])) {
                picture->line = line;
                // The next lines are taken as rows whatever they say, so a picture that is too
                // short swallows the statements after it. Only the first word of a line counts.
                while (i + 1 < lines.size() && picture->rows.size() < Height)
                    picture->rows.push_back(lines[++i].words[0]);
            } else {
                ReadStatement(lines[i]);
            }
        }
        // Finish still adds mistakes of its own, so the throw has to come after it. The stage
        // leaves the Reader only without any.
        Finish();
        mistakes.Throw();
        return std::move(stage);
    }

private:
    // Words.

    void Complain(const std::string& text) { mistakes.Add(line, text); }

    double Number(const std::string& word)
    {
        // "1/2" is a part of the whole.
        const auto slash = word.find('/');
        double value = 0;
        // Only the part before the slash is read here; the rest goes through Number again. "3/4"
        // gives 3 / 4 = 0.75. A divisor below 1 counts as 1, so zero can't divide.
        const char* end = word.data() + (slash == std::string::npos ? word.size() : slash);
        const auto read = std::from_chars(word.data(), end, value);
        // The whole word must be used up, or "3x" would pass as 3.
        if (read.ec != std::errc() || read.ptr != end) {
            Complain("\"" + word + "\" is no number");
            return 0;
        }
        return slash == std::string::npos ? value : value / std::max(Number(word.substr(slash + 1)), 1.0);
    }
    // Cuts the fraction off: "2.9" gives 2.
    int Whole(const std::string& word) { return static_cast<int>(Number(word)); }
    std::string Word(const Line& statement, std::size_t place)
    {
        if (place < statement.words.size())
            return statement.words[place];
        Complain("\"" + statement.words[0] + "\" lacks something");
        // "0" is a number, so Number doesn't complain a second time, and it isn't empty, so
        // callers may take its first letter.
        return "0";
    }
    int Piece(const std::string& name)
    {
        const int piece = PieceOf(name);
        if (piece == 0)
            Complain("there is no piece \"" + name + "\"");
        return piece;
    }

    // Statements.

    Picture* PictureOf(const Line& statement)
    {
        // Pictures belong to the latest phase. The pointer leads into a vector and has to be used
        // before the next phase is added.
        const std::string& word = statement.words[0];
        if (word == "board")
            return &boards.back().board;
        if (word == "floor")
            return &boards.back().floor;
        return word == "drops" ? &boards.back().drops : nullptr;
    }

    // Most statements just store a value, and a later one of the same kind replaces it. Boards are
    // laid out only in Finish, so letters and drops may also stand below the pictures that use
    // them.
    void ReadStatement(const Line& s)
    {
        const std::string& word = s.words[0];
        if (word == "rank")
            stage.scoreInfo.scoreRank = {{"ssRank", Whole(Word(s, 1))}};
        else if (word == "combo")
            stage.scoreInfo.averageCombo = Whole(Word(s, 1));
        else if (word == "attribute")
            ReadAttribute(Word(s, 1));
        else if (word == "sp")
            stage.attributeInfo->SpCost = static_cast<float>(Number(Word(s, 1)));
        else if (word == "life")
            ReadLife(s);
        else if (word == "lead")
            shortestLead = Whole(Word(s, 1));
        else if (word == "seconds")
            ReadLength(Number(Word(s, 1)));
        else if (word == "tutorial")
            stage.tutorial.tutorialDataList.push_back(
                TutorialData{.tutorialId = static_cast<std::uint32_t>(Whole(Word(s, 1))),
                             .showOnStart = s.words.size() > 2 && s.words[2] == "start"});
        else if (word == "letter")
            letters[Word(s, 1)[0]] = Piece(Word(s, 2));
        else if (word == "drop")
            ReadDrop(s);
        else if (word == "target")
            ReadTarget(s);
        else if (word == "phase")
            AddPhase(line);
        else if (word == "chapter")
            ReadChapter(s);
        else if (word == "also")
            ReadSubBar(s);
        else if (word == "gimmick")
            ReadGimmick(s);
        else if (word == "story")
            LastChapter().puzzleStoryNo = Whole(Word(s, 1));
        else if (word == "quantize")
            LastChapter().quantize = {Whole(Word(s, 1))};
        else if (word == "endless")
            chapters->loop = true;
        else
            Complain("nobody knows \"" + word + "\"");
    }

    void ReadAttribute(const std::string& name)
    {
        static const std::map<std::string, CardAttributeCode> Names{{"all", CardAttributeCode::All},
                                                                    {"sun", CardAttributeCode::Sun},
                                                                    {"moon", CardAttributeCode::Moon},
                                                                    {"star", CardAttributeCode::Star}};
        if (const auto found = Names.find(name); found != Names.end())
            stage.attributeInfo->stageAttibute = found->second;
        else
            Complain("there is no attribute \"" + name + "\"");
    }

    /// life HEARTS [damage N] [recovery N]
    void ReadLife(const Line& s)
    {
        // The hearts come first; after them each setting is a name and its number, hence the steps
        // of two.
        stage.life.defaultValue = static_cast<float>(Number(Word(s, 1)));
        for (std::size_t i = 2; i + 1 < s.words.size(); i += 2) {
            if (s.words[i] == "damage")
                stage.life.damage = static_cast<float>(Number(s.words[i + 1]));
            else if (s.words[i] == "recovery")
                stage.life.recoveryRate = static_cast<float>(Number(s.words[i + 1]));
            else
                Complain("a life has no \"" + s.words[i] + "\"");
        }
    }

    /// In whole bars, and never longer than the song.
    void ReadLength(double seconds)
    {
        // At 120 beats a minute and four beats a bar, a bar takes 2 seconds. 60 seconds are 30
        // bars, plus one to get ready: 31. The lead is counted in here, so a "lead" statement has
        // to come before "seconds". std::clamp needs a song of at least 4 bars.
        lastBar =
            std::clamp(static_cast<int>(std::lround(seconds / BarSeconds())) + LeadBars(), 4, song.bars);
    }
    double BarSeconds() const { return song.measure * 60.0 / song.bpm; }
    /// In which the player gets ready, while the music plays already.
    int LeadBars() const
    {
        constexpr double ShortestLead = 1.5;
        // Rounded up to whole bars: bars of 2 seconds need one, bars of 1 second need two. "lead"
        // can only make it longer.
        return std::max(static_cast<int>(std::ceil(ShortestLead / BarSeconds())), shortestLead);
    }

    /// drop LETTER PIECE WEIGHT ... [gimmicks PIECE WEIGHT ... every N]
    void ReadDrop(const Line& s)
    {
        const char letter = Word(s, 1)[0];
        // The number of a drop is its place in spawnerType. A second drop with the same letter
        // leaves before anything is pushed, so the two stay in step.
        if (!spawners.emplace(letter, static_cast<int>(spawners.size())).second)
            return Complain(std::string("there are two drops ") + letter);
        // The ratio sets pieces against gimmicks: 1 to 0 means that no gimmicks fall.
        DropCell cell{.ratio = {1, 0}};
        bool isGimmick = false;
        // Entries come in pairs, except for "gimmicks", which stands alone and may even be the
        // last word.
        for (std::size_t i = 2; i + 1 < s.words.size() || (i < s.words.size() && s.words[i] == "gimmicks");) {
            if (s.words[i] == "gimmicks") {
                isGimmick = true;
                // One in twenty, unless "every" says otherwise. It has to come after "gimmicks",
                // because this line would overwrite it.
                cell.ratio = {19, 1};
                ++i;
                continue;
            }
            const int number = Whole(s.words[i + 1]);
            if (s.words[i] == "every") {
                // "every 5" gives 4 to 1, so one of five is a gimmick.
                cell.ratio = {std::max(number - 1, 0), 1};
            } else {
                const int piece = Piece(s.words[i]);
                // Kept for Comes, which must know what can fall.
                falling.insert(piece);
                if (isGimmick)
                    cell.gimmickDrop.push_back(GimmickDrop{.id = piece, .ratio = number});
                else
                    cell.pieceDrop.push_back(PieceDrop{.id = piece, .ratio = number});
            }
            i += 2;
        }
        if (cell.pieceDrop.size() < 3)
            Complain("fewer than three pieces make matches without end");
        if (cell.ratio.second > 0 && cell.gimmickDrop.empty())
            Complain("no gimmick can fall");
        stage.spawnerType.push_back(std::move(cell));
    }

    /// target score N, or target PIECE N
    void ReadTarget(const Line& s)
    {
        const std::string what = Word(s, 1);
        const int value = Whole(Word(s, 2));
        // A target for the score has number 0, which no piece uses.
        const int piece = what == "score" ? 0 : Piece(what);
        if (value < 1)
            Complain("a target wants nothing");
        if (piece == 0 && isInPhase)
            Complain("a phase only wants pieces");
        // Targets above the first "phase" belong to the whole stage, those below it to the latest
        // phase. The same piece may be wanted in both, but only once in each.
        auto& targets = isInPhase ? stage.phaseList.back()->targetInfoList : stage.targetInfoList;
        if (std::ranges::any_of(targets, [&](const auto& target) { return target->targetId == piece; }))
            Complain("\"" + what + "\" is wanted twice");
        targets.push_back(TargetInfo{.targetId = piece, .value = value});
        // Whether the piece can come is checked in CheckTargets, since boards and drops further
        // down may still bring it.
        wanted.emplace_back(line, piece, what);
    }

    // The constructor has already made the first phase, so the first "phase" in the text only
    // opens it, and the second one adds another. Phases and boards are added together and share
    // their index, which LayOutBoards and CheckTargets rely on.
    void AddPhase(int number)
    {
        const auto count = static_cast<int>(stage.phaseList.size());
        if (count == 0 || isInPhase) {
            if (count >= Screens * Screens)
                return Complain("there are too many phases");
            // Screens are filled row by row, three in each. The fifth phase has count 4 and starts
            // at 4 % 3 * 10 = 10 and 4 / 3 * 8 = 8.
            stage.phaseList.push_back(
                Phase{.StartAxisX = count % Screens * Width, .StartAxisY = count / Screens * Height});
            boards.emplace_back().board.line = number;
        }
        isInPhase = isInPhase || count > 0;
    }

    // The way of the bars.

    Chapter& LastChapter()
    {
        if (chapters->chapter.empty()) {
            Complain("there is no chapter yet");
            chapters->chapter.push_back(Chapter{.seekBarInfo = SeekBarInfo{}});
        }
        return *chapters->chapter.back();
    }

    /// DIRECTION BEATS-PER-CELL [from N to N] [lightning PERCENT|sleep PERCENT|double|fever|still]
    SeekBarInfo ReadBar(const Line& s, std::size_t first)
    {
        // The statement's own words come before first: a chapter has its place there too, so its
        // bar starts at 2, that of "also" at 1.
        const std::string way = Word(s, first);
        SeekBarInfo bar{.cell = static_cast<float>(Number(Word(s, first + 1)))};
        const bool isAcross = way == "right" || way == "left";
        if (!isAcross && way != "up" && way != "down")
            Complain("a bar can't go \"" + way + "\"");
        // Combos sound on the song's grid, which only has such cells.
        constexpr std::array Cells{0.25F, 0.5F, 1.0F, 2.0F, 4.0F, 8.0F, 16.0F};
        // Comparing floats exactly works here, as these are powers of two and "1/4" gives just
        // 0.25.
        if (std::ranges::find(Cells, bar.cell) == Cells.end())
            Complain("a bar takes 1/4, 1/2, 1, 2, 4, 8 or 16 beats for a cell");
        // Axis 2 goes across and 1 goes up or down. Without "from" and "to" the bar takes the
        // whole width or height.
        bar.axis = isAcross ? 2 : 1;
        bar.start = 0;
        bar.end = isAcross ? Width : Height;
        for (std::size_t i = first + 2; i < s.words.size(); ++i) {
            const std::string& word = s.words[i];
            // Words with a value move i on by one more, so that the value isn't read as a word. If
            // several effects are given, the last one stays.
            if (word == "from")
                bar.start = static_cast<float>(Number(Word(s, ++i)));
            else if (word == "to")
                bar.end = static_cast<float>(Number(Word(s, ++i)));
            else if (word == "still")
                bar.stopMode = true;
            else if (word == "lightning" || word == "sleep")
                bar.seekBarEffect = {EffectOf(word), static_cast<float>(Number(Word(s, ++i)))};
            else
                bar.seekBarEffect = {EffectOf(word), 1};
        }
        // Checked before the swap, so the lower number comes first in the text whichever way the
        // bar goes. "down from 2 to 6" ends up with start 6 and end 2.
        if (bar.start >= bar.end || bar.end > (isAcross ? Width : Height))
            Complain("a bar has no way to go");
        if (way == "down" || way == "left")
            std::swap(bar.start, bar.end);
        return bar;
    }

    int EffectOf(const std::string& name)
    {
        // Comes asks for 1 and 3 by number, so changes here have to be made there as well.
        static const std::map<std::string, int> Effects{
            {"lightning", 1}, {"double", 2}, {"sleep", 3}, {"fever", 777}};
        const auto found = Effects.find(name);
        if (found == Effects.end())
            Complain("a bar can't be \"" + name + "\"");
        return found == Effects.end() ? 0 : found->second;
    }

    /// chapter WHERE BAR: where is a part of the stage, 0 for its beginning
    void ReadChapter(const Line& s)
    {
        const double where = Number(Word(s, 1));
        // Each chapter must begin later than the one before, and before the end of the stage,
        // which is 1. SetChapters takes the start of the next chapter as the end of this one.
        if (where < 0 || where >= 1 || (!starts.empty() && where <= starts.back()))
            Complain("the chapters are out of order");
        if (starts.empty() && where != 0)
            Complain("the first chapter begins at 0");
        // The starts, their lines and the chapters grow together, so that SetChapters can use one
        // index for them.
        starts.push_back(where);
        chapterLines.push_back(line);
        chapters->chapter.push_back(Chapter{.seekBarInfo = ReadBar(s, 2), .quantize = {1}});
    }

    void ReadSubBar(const Line& s)
    {
        Chapter& chapter = LastChapter();
        // Numbers start at 1 again in each chapter.
        const auto number = static_cast<int>(chapter.subSeekBarInfoList.size()) + 1;
        chapter.subSeekBarInfoList.push_back(SubSeekBarInfo{.no = number, .seekBarInfo = ReadBar(s, 1)});
    }

    /// gimmick boss [normal|hard] [CLOUDS] [SECONDS]
    void ReadGimmick(const Line& s)
    {
        Chapter& chapter = LastChapter();
        chapter.chapterGimmick = Piece(Word(s, 1));
        if (chapter.chapterGimmick != Boss)
            return Complain("only a boss acts by chapters");
        // The words after the boss are told apart by their place alone, so seconds can only be
        // given along with clouds. Anything but "hard" counts as normal.
        const bool isHard = s.words.size() > 2 && s.words[2] == "hard";
        const int clouds = s.words.size() > 3 ? Whole(s.words[3]) : 5;
        const double seconds = s.words.size() > 4 ? Number(s.words[4]) : isHard ? 4 : 6;
        // The time goes in as milliseconds and before the clouds, the other way round than in the
        // text. "gimmick boss hard" gives 2, 4000, 5.
        chapter.chapterGimmickParamList = {isHard ? HardBoss : NormalBoss, static_cast<int>(seconds * 1000),
                                           clouds};
    }

    // What follows from everything.

    void Finish()
    {
        // What is missing from the whole text has no line of its own, so it is reported at the
        // first.
        line = 1;
        // The list must be tested first, as the result of Find is used without a check.
        if (stage.scoreInfo.scoreRank.empty() || *stage.scoreInfo.scoreRank.Find("ssRank") < 1)
            Complain("there is no rank");
        // Without any drop the six colours fall equally often. The number 0 is also what a board
        // without a picture of drops uses.
        if (stage.spawnerType.empty()) {
            DropCell cell{.ratio = {1, 0}};
            for (int color = 1; color <= 6; ++color) {
                cell.pieceDrop.push_back(PieceDrop{.id = color, .ratio = 1});
                falling.insert(color);
            }
            spawners['a'] = 0;
            stage.spawnerType.push_back(std::move(cell));
        }
        // A stage without chapters gets one that spans all of it, so SetChapters always has a
        // chapter to work on.
        if (starts.empty()) {
            starts.push_back(0);
            chapterLines.push_back(1);
            chapters->chapter.push_back(Chapter{.seekBarInfo = SeekBarInfo{}, .quantize = {1}});
        }
        // CheckTargets needs the pieces lying on the boards, so the layout comes before it. The
        // sessions, which are stored at the end, are summed up in SetChapters.
        SetChapters();
        lying = LayOutBoards(boards, letters, spawners, stage, mistakes);
        CheckTargets();
        // Songs say after 100 seconds that time runs out.
        constexpr double LongestToWarn = 130;
        // With bars of 2 seconds, 64 bars take 128 seconds and set the marker; 65 take 130 and
        // don't.
        stage.attributeInfo->callBackMarker = lastBar * BarSeconds() < LongestToWarn;
        const auto music = BGMInfo{.MusicInfoId = song.track, .MusicCueId = song.cue, .lastBar = lastBar};
        for (const auto& phase : stage.phaseList) {
            phase->bgmInfo = music;
            phase->chapterInfo = chapters;
        }
        stage.phaseList[0]->Session = sessions;
    }

    void SetChapters()
    {
        // Bars count from 1, and the first chapter begins after the lead. With 31 bars, a lead of
        // 1 and starts at 0 and 0.5, the chapters begin at bars 2 and 17. The index after the last
        // gives 32, one past the end.
        const auto barOf = [&](std::size_t i) {
            const double part = i < starts.size() ? starts[i] : 1;
            return LeadBars() + static_cast<int>(std::lround(part * (lastBar - LeadBars()))) + 1;
        };
        for (std::size_t i = 0; i < starts.size(); ++i) {
            Chapter& chapter = *chapters->chapter[i];
            chapter.firstBar = barOf(i);
            const SeekBarInfo& bar = *chapter.seekBarInfo;
            // The beats in the chapter divided by the beats of one sweep. 15 bars of four beats
            // are 60; a bar with one beat per cell needs 10 for the width, which makes 6 sweeps. A
            // started sweep isn't counted in the sessions.
            const double sweeps = (barOf(i + 1) - barOf(i)) * song.measure /
                                  static_cast<double>(bar.cell * std::abs(bar.end - bar.start));
            if (sweeps < 1)
                mistakes.Add(chapterLines[i], "the chapter is too short for one sweep of its bar");
            sessions += static_cast<int>(sweeps);
        }
    }

    /// Whether the play can bring a piece to the board.
    bool Comes(int piece) const
    {
        constexpr int FirstClap = 100'001, LastClap = 100'003, ThinGlass = 100'007, ThickGlass = 100'009;
        constexpr int SwitchOn = 100'013, SwitchAsleep = 100'015, Bomb = 100'010, LastArrow = 100'012;
        // Lying covers boards and floors, falling covers the drops; both have to be complete
        // before this is asked.
        const auto has = [this](int id) { return lying.contains(id) || falling.contains(id); };
        const auto hasAny = [&](int from, int to) {
            for (int id = from; id <= to; ++id) {
                if (has(id))
                    return true;
            }
            return false;
        };
        // 0 is the score. Claps, bombs and arrows count as reachable even if no board or drop has
        // them.
        if (piece == 0 || has(piece) || (piece >= FirstClap && piece <= LastClap) ||
            (piece >= Bomb && piece <= LastArrow))
            return true;
        // A thicker glass will do for a thinner one: "glass-2" is satisfied by itself or
        // "glass-3", but not by "glass".
        if (piece >= ThinGlass && piece <= ThickGlass)
            return hasAny(piece, ThickGlass);
        // The same goes for switches: "switch-on" accepts any of the three, "switch-asleep" only
        // itself.
        if (piece >= SwitchOn && piece <= SwitchAsleep)
            return hasAny(piece, SwitchAsleep);
        // Burdens are the hundreds of a colour piece: 204 gives 2, a shock. Clouds come with a
        // boss, shocks with a bar of lightning and sleep with a bar of sleep. Coins have no such
        // source and must lie or fall.
        const int burden = piece / 100;
        const auto isBar = [&](int effect) {
            return std::ranges::any_of(chapters->chapter, [&](const auto& chapter) {
                return chapter->seekBarInfo->seekBarEffect.first == effect;
            });
        };
        return (burden == 4 && has(Boss)) || (burden == 2 && isBar(1)) || (burden == 3 && isBar(3));
    }

    void CheckTargets()
    {
        // Reported at the line of the target, which is why it was kept along with the name.
        for (const auto& [where, piece, name] : wanted) {
            if (!Comes(piece))
                mistakes.Add(where, "\"" + name + "\" never comes to the board");
        }
        line = 1;
        if (stage.targetInfoList.empty())
            Complain("there is no target");
        // The last phase is left out, as no other has to follow it.
        for (std::size_t i = 0; i + 1 < stage.phaseList.size(); ++i) {
            if (stage.phaseList[i]->targetInfoList.empty())
                mistakes.Add(boards[i].board.line, "a phase has no target, so the next one never comes");
        }
    }

    Mistakes mistakes;
    const Song& song;
    // The line that Complain reports; it has to be set before a statement is read.
    int line = 0;
    StageInfo stage;
    engine::Shared<ChapterInfo> chapters = ChapterInfo{};
    Letters letters; ///< What they mean on a board and under it.
    // Gives the place in stage.spawnerType for each letter.
    Letters spawners;
    std::vector<BoardText> boards;
    // False until the text has its first "phase", though a phase exists before that.
    bool isInPhase = false;
    int shortestLead = 0; ///< In bars.
    int lastBar = 0;
    // The full sweeps of all chapters together.
    int sessions = 0;
    std::vector<double> starts; ///< Of the chapters, as parts of the stage.
    std::vector<int> chapterLines;
    std::set<int> lying, falling;
    // Line, piece and written name of each target.
    std::vector<std::tuple<int, int, std::string>> wanted;
};

} // namespace

// Each stage needs a new Reader, since Read moves its result out. The file name is only used in
// the messages about mistakes.
StageInfo ReadStage(std::string_view text, const std::string& file, const Song& song)
{
    return Reader(file, song).Read(text);
}

} // namespace k7n::stages
