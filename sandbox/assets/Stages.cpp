/*
 * Makes the file of a puzzle stage from a text in the stages folder. The name is first read as a
 * stage of the master data, then as a story stage; either way the result is a Plan with the name
 * of the text and the music. MakeStage reads the first text that exists and hands it to ReadStage
 * together with the song's tempo and length.
 */
#include "engine/io/Files.h"
#include "sandbox/assets/Workshop.h"
#include "schema/master/Music.h"
#include "schema/master/PuzzleStages.h"
#include "schema/runtime/Document.h"
#include "tools/stages/Stage.h"

#include <cstdio>
#include <optional>

namespace k7n {

namespace {

namespace fs = std::filesystem;

const fs::path Folder = K7N_STAGES;

// Follows stage music to cue to first track. If a link of this chain can't be found, the result is
// a default Song.
stages::Song SongOf(const MemoryDatabase& master, MusicPuzzleStageId music)
{
    const MstMusicPuzzleStage* row = master.MstMusicPuzzleStageTable().TryFindByMusicPuzzleStageId(music);
    const MstMusicCue* cue = row ? master.MstMusicCueTable().TryFindByMusicCueId(row->MusicCueId) : nullptr;
    const MstMusicInfo* track = cue && !cue->Tracks.empty()
                                    ? master.MstMusicInfoTable().TryFindByMusicInfoId(cue->Tracks[0])
                                    : nullptr;
    if (!track)
        return {};
    return {.track = track->MusicInfoId,
            .cue = cue->MusicCueId,
            .bpm = track->BPM,
            .bars = track->Bars,
            .measure = track->Measure};
}

// Story stages set the text alone and so keep music 1.
struct Plan
{
    std::string text; ///< The name of its file.
    MusicPuzzleStageId music{1};
};

/// "Stage3_5_2": map, stage and side.
std::optional<Plan> PlanStage(const MemoryDatabase& master, const std::string& name)
{
    constexpr unsigned FirstEventMap = 101;
    unsigned map = 0;
    unsigned number = 0;
    unsigned side = 0;
    // All three numbers must be read. "StoryStage1_1_1_4" already fails at its third letter and is
    // left to PlanStoryStage.
    if (std::sscanf(name.c_str(), "Stage%6u_%6u_%3u", &map, &number, &side) != 3)
        return {};
    const MstPuzzleStage* stage =
        master.MstPuzzleStageTable().TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
            static_cast<PuzzleMapId>(map), static_cast<PuzzleStageNo>(number), static_cast<PuzzleType>(side));
    if (!stage)
        return {};
    // The map matters only as event or not: "Stage3_5_2" becomes "side_b_5", and stage 5 of map
    // 101 becomes "event_5", whatever its side.
    const std::string general = map >= FirstEventMap ? "event_" : side == 1 ? "side_a_" : "side_b_";
    return Plan{general + std::to_string(number), stage->MusicPuzzleStageId};
}

/// "StoryStage1_1_1_4": a story's kind, base, chapter and section.
std::optional<Plan> PlanStoryStage(const std::string& name)
{
    constexpr std::string_view Story = "StoryStage";
    if (name.starts_with(Story))
        return Plan{"story_" + name.substr(Story.size())};
    return name == "prologue_stage" ? std::optional(Plan{name}) : std::nullopt;
}

} // namespace

MadeFiles MakeStage(const Workshop& workshop, const std::string& name)
{
    auto plan = PlanStage(workshop.Master(), name);
    if (!plan)
        plan = PlanStoryStage(name);
    if (!plan)
        return {};
    // A stage may have a text of its own.
    for (const std::string& text : {name, plan->text}) {
        // The full name comes first, so "Stage3_5_2.txt" takes precedence over the shared
        // "side_b_5.txt".
        const fs::path file = Folder / (text + ".txt");
        if (fs::exists(file))
            return {{".k7nStage", Encode(stages::ReadStage(engine::ReadTextFile(file), text + ".txt",
                                                           SongOf(workshop.Master(), plan->music)),
                                         Compression::Lz4BlockArray)}};
    }
    return {};
}

} // namespace k7n
