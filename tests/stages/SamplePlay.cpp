/*
 * Runs a puzzle stage as the game would, but without a screen and on a simulated clock, so that
 * minutes of music pass as fast as they can be computed. The constructor reads the stage's text,
 * sets up a party and starts the play. Finish then gives it to an automatic player, while Run
 * moves music and game on frame by frame until the time is up or the play is over. The master data
 * is loaded on first use and shared by all plays of the process.
 */
#include "tests/stages/SamplePlay.h"

#include "client/master/MasterData.h"
#include "engine/io/Files.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "rules/CardRules.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Database.h"
#include "schema/master/PuzzleStages.h"
#include "tools/stages/Stage.h"

#include <algorithm>

namespace k7n::Puzzle {

namespace {

namespace fs = std::filesystem;

const ITable& Master()
{
    // Being static, it is made by the first call only. Initialize has to come before SetData, as
    // it fills the Memory that the table is given.
    static const auto table = [] {
        MasterData::Initialize(engine::ReadFile(K7N_MASTER_DATA));
        const auto made = engine::New<ITable>();
        made->SetData(*MasterData::Memory);
        return made;
    }();
    return *table;
}

} // namespace

std::vector<std::string> SampleStages()
{
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(K7N_STAGES)) {
        // Drops folder and extension: "side_a_6.txt" becomes "side_a_6", from which SamplePlay
        // builds the path again.
        if (entry.path().extension() == ".txt")
            names.push_back(entry.path().stem().string());
    }
    // A directory is listed in no certain order; sorted, the tests run in the same order
    // everywhere.
    std::ranges::sort(names);
    return names;
}

const MemoryDatabase& SampleMaster()
{
    // Called for its effect: without it, Memory might not be filled yet.
    Master();
    return *MasterData::Memory;
}

float StrengthAt(std::uint32_t level)
{
    const MemoryDatabase& master = SampleMaster();
    const CardRules rules(master);
    constexpr auto attribute = CardAttributeCode::Sun;
    // Takes the first fitting cards of the table until the places are full. At least one has to
    // exist, as the sum below reads the team's front and back.
    std::vector<CardState> team;
    for (const MstCharacterCard& card : master.MstCharacterCardTable().All()) {
        if (card.CardRarityCode != CardRarityCode::SSR || card.CardAttributeCode != attribute ||
            team.size() == PuzzleParty::Places)
            continue;
        CardState& state = team.emplace_back();
        state.id = card.CharacterCardId;
        // The least experience with which a card has this level.
        state.totalExp = master.MstCharacterCardLevelTable().FindByCardLevel(level).StartExp;
        // Raises the rank step by step while the card's limit and its level allow. The limit is
        // asked first, so that no level is looked up for a rank beyond the last.
        while (state.revisionRank < rules.MaxRevisionRank(state.id, state.limitBreakCount) &&
               rules.LevelForNextRank(state.id, state.revisionRank) <= level)
            state.revisionRank = static_cast<RevisionRank>(static_cast<int>(state.revisionRank) + 1);
    }
    // The leader's skill and the support card's raise all.
    return static_cast<float>(rules.TotalParams(team).back() + rules.StageAttributeBonus(attribute, team) +
                              rules.LeaderBonus(team.front().id, team) +
                              rules.LeaderBonus(team.back().id, team));
}

SamplePlay::SamplePlay(const std::string& name, std::uint64_t seed, float strength)
{
    // Stands in for the music: no sound is needed, only its tempo and its number of bars.
    const stages::Song song{.bpm = 124, .bars = 88};
    const fs::path file = fs::path(K7N_STAGES) / (name + ".txt");
    PuzzleParty party;
    // An equal share for each place, so that the sum is `strength` again.
    party.Aura.fill(strength / PuzzleParty::Places);
    party.skills.spSkill = {.SkillType = SpSkillType::ChangePieceRandom, .values = {5, 1}};
    play = engine::New<Play>(
        Play::Setup{.stage = stages::ReadStage(engine::ReadTextFile(file), file.filename().string(), song),
                    .options = {},
                    .party = party,
                    .pieces = LoadPieceInfo(&Master(), false),
                    .bpm = song.bpm,
                    .measure = song.measure,
                    .isCoinStage = name == "side_a_6",
                    .seed = seed});
    // Bars times beats, turned into seconds. With a last bar of 88 and four beats to the bar at
    // 124 beats a minute, that is 352 * 60 / 124, or about 170 seconds.
    length = play->stage->phaseList[0]->bgmInfo->lastBar * song.measure * 60.0 / song.bpm;
    // Both handlers keep the address of this object, so it must not be moved or copied elsewhere
    // while the play lives. They are added before Start so that no end is missed.
    const auto end = engine::Bind(play.Get(), [this] { isOver = true; });
    play->finished.Add(end);
    play->failed.Add(engine::Bind(play.Get(), [this](GameOverType) { isOver = true; }));
    play->Start();
    metronome.emplace(*play->session);
}

void SamplePlay::Run(double seconds)
{
    constexpr double frame = 1.0 / 60;
    // Half a frame less keeps rounding from adding a frame: Run(1 / 60.0) makes exactly one. Once
    // the play is over, it makes none.
    for (const double end = loop.Time() + seconds - frame / 2; loop.Time() < end && !isOver;) {
        // The music goes first, so that the frame already sees its new position. `music` carries
        // on from one Run to the next.
        metronome->Tell(music += frame);
        loop.Frame(frame);
    }
}

void SamplePlay::Finish(bool isClever)
{
    // The cast gives both branches the same type, which the conditional needs.
    Finish(isClever ? Own<AutoSelectController>(engine::New<IntelligentAutoSelectController>(play.Get()))
                    : engine::New<AutoSelectController>(play.Get()));
}

void SamplePlay::Finish(Own<AutoSelectController> by)
{
    // Kept as a member because the loop started below isn't awaited and goes on using the
    // controller.
    player = std::move(by);
    play->isAutoPlay = true;
    player->StartAutoSelectLoop().Forget();
    // Five seconds beyond the music for what is still going on; Run returns earlier if the play
    // ends.
    Run(length + 5);
}

// Puts all on one line, such as "score 1200, combo 8, life 3, moves 20, 5: 7/10", where target 5
// has got 7 of its 10.
std::string SamplePlay::Result() const
{
    std::string text = "score " + std::to_string(play->score->score) + ", combo " +
                       std::to_string(play->combo->MaxComboCount) + ", life " +
                       std::to_string(play->life->Life) + ", moves " + std::to_string(play->board->SwapCount);
    for (const auto& target : play->score->Targets())
        text += ", " + std::to_string(target.id) + ": " + std::to_string(target.currentValue) + "/" +
                std::to_string(target.targetValue);
    return text;
}

} // namespace k7n::Puzzle
