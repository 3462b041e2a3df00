#pragma once

#include "game/puzzle/rules/board/PieceInfo.h"
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/rules/party/PuzzleParty.h"
#include "game/puzzle/rules/play/Part.h"

#include <set>
#include <string>
#include <vector>

namespace k7n {
class AudioManager;
}

namespace k7n::Puzzle {

/// Finds out what pictures and sounds a stage and a team can need, and fetches them before the play.
class PuzzleResourcePreloader
{
public:
    explicit PuzzleResourcePreloader(const PieceInfos& infos) : infos(infos) {}

    void AddBoard(const StageMap& map);
    /// Bars of lightning and sleep burden all colours.
    void AddSeekBars(const PuzzlePrototype::ChapterInfo& chapters);
    void AddTargets(const PuzzlePrototype::StageInfo& stage);
    void AddSkills(const PuzzleParty& party);

    std::vector<std::string> PictureNames() const;
    /// Of the pieces' own sounds, besides those that every play has.
    std::vector<std::string> CueSheetNames() const;
    Task<> LoadAll(AudioManager& audio, CancellationToken token) const;

private:
    void Add(PieceId id);
    void AddAll(int addition);

    const PieceInfos& infos;
    std::set<PieceId> needed;
    std::set<std::string> pictures;
};

} // namespace k7n::Puzzle
