/*
 * Gathers the pieces that a stage and a team can bring onto the board, turns them into names of
 * pictures and cue sheets, and loads those. The Add methods may be called in any order, as they
 * only fill two sets, one of piece ids and one of picture names. LoadAll reads these sets through
 * PictureNames and CueSheetNames when it starts, so everything has to be added before.
 */
#include "game/puzzle/PuzzleResourcePreloader.h"

#include "client/assets/LoadFiles.h"
#include "client/media/AudioManager.h"
#include "engine/draw/Texture.h"
#include "game/puzzle/rules/board/BarLineRowInfo.h"
#include "game/puzzle/screen/PuzzleSprites.h"
#include "game/puzzle/screen/TargetPanel.h"

#include <algorithm>

namespace k7n::Puzzle {

namespace {

constexpr std::string_view GeneralSheet = "puzzle_general_se";
constexpr std::string_view GimmickSheet = "puzzle_gimmick_general_se";

/// Pictures that a gimmick shows besides its own.
std::vector<std::string> FurtherPictures(PieceId id)
{
    // The order has to follow that of the ids from Counter_Red on, since the distance from
    // Counter_Red is the index. The id two above it gives "piece_icon_28_lightblue_on".
    constexpr std::array Colors{"red", "pink", "lightblue", "blue", "yellow", "green"};
    if (id >= PieceId::Counter_Red && id <= PieceId::Counter_Green)
        return {std::string("piece_icon_28_") +
                Colors[static_cast<std::size_t>(id) - static_cast<std::size_t>(PieceId::Counter_Red)] +
                "_on"};
    if (id == PieceId::FittingRoom)
        return {"piece_icon_29_open"};
    if (id == PieceId::Aruko)
        return {"piece_icon_19", "piece_icon_20"};
    if (id == PieceId::Boss1)
        return {"piece_icon_34_hard", "piece_icon_34_clear"};
    return {};
}

} // namespace

/// With all that it can turn into or brings along.
void PuzzleResourcePreloader::Add(PieceId id)
{
    const auto info = infos.find(id);
    // The insertion comes last, so only ids that infos knows get into the set, and the lookups
    // with at() further down rely on that. An id that is already there ends the recursion; pieces
    // that turn into each other would otherwise call Add for ever.
    if (id <= PieceId::baseRandom || info == infos.end() || !needed.insert(id).second)
        return;
    std::ranges::for_each(info->second.ConvertPieceIds, [this](PieceId next) { Add(next); });
    if (id == PieceId::FittingRoom) {
        for (const PieceId clothes : {PieceId::Clothes1, PieceId::Clothes2, PieceId::Clothes3})
            Add(clothes);
    }
    if (id == PieceId::Aruko)
        Add(PieceId::Bush);
    if (id == PieceId::Boss1)
        AddAll(PuzzleUtil::pieceId_addition_moyamoya);
}

void PuzzleResourcePreloader::AddAll(int addition)
{
    // The addition shifts the whole range of normal pieces: if it were 100, the normal id 3 would
    // become 103. Shifted ids without an entry in infos are dropped by Add.
    for (int id = PuzzleUtil::pieceId_min_normal_piece; id <= PuzzleUtil::pieceId_max_normal_piece; ++id)
        Add(static_cast<PieceId>(id + addition));
}

void PuzzleResourcePreloader::AddBoard(const StageMap& map)
{
    // The normal pieces and the claps are added whatever the map holds.
    AddAll(0);
    for (const PieceId clap : {PieceId::Clap_R, PieceId::Clap_SR, PieceId::Clap_SSR})
        Add(clap);
    std::ranges::for_each(map.map, [this](PieceId id) { Add(id); });
    std::ranges::for_each(map.fixGimmickMap, [this](PieceId id) { Add(id); });
    // Spawners can drop pieces that the map doesn't show at the start, so their lists count too.
    for (const Spawner& spawner : map.spawners) {
        for (const auto* drops : {&spawner.pieces, &spawner.gimmicks})
            std::ranges::for_each(*drops, [this](const Spawner::Drop& drop) { Add(drop.id); });
    }
}

void PuzzleResourcePreloader::AddSeekBars(const PuzzlePrototype::ChapterInfo& chapters)
{
    const auto add = [this](const PuzzlePrototype::SeekBarInfo& bar) {
        if (bar.seekBarEffect.first == static_cast<int>(BarEffect::Lightning))
            AddAll(PuzzleUtil::pieceId_addition_shock);
        else if (bar.seekBarEffect.first == static_cast<int>(BarEffect::Sleep))
            AddAll(PuzzleUtil::pieceId_addition_sleep);
    };
    for (const auto& chapter : chapters.chapter) {
        add(*chapter->seekBarInfo);
        for (const auto& sub : chapter->subSeekBarInfoList)
            add(*sub->seekBarInfo);
    }
}

void PuzzleResourcePreloader::AddTargets(const PuzzlePrototype::StageInfo& stage)
{
    for (const auto& target : stage.targetInfoList) {
        // Only the picture is noted here. The piece itself doesn't become needed through being a
        // target, and a target without an entry in infos is passed over.
        if (const auto info = infos.find(static_cast<PieceId>(target->targetId)); info != infos.end())
            pictures.insert(TargetPictureName(info->second));
    }
}

void PuzzleResourcePreloader::AddSkills(const PuzzleParty& party)
{
    const auto add = [this](SpSkillType type) {
        if (type == SpSkillType::MakeBomb)
            Add(PieceId::Bomb);
        // These tests don't exclude each other: MakeArrowRandom passes this one and the next, and
        // so adds both arrows.
        if (type == SpSkillType::MakeArrowH || type == SpSkillType::MakeArrowRandom)
            Add(PieceId::Arrow_H);
        if (type == SpSkillType::MakeArrowV || type == SpSkillType::MakeArrowRandom)
            Add(PieceId::Arrow_V);
    };
    add(party.skills.spSkill.SkillType);
    if (party.skills.additionalSpSkill)
        add(party.skills.additionalSpSkill->SkillType);
}

std::vector<std::string> PuzzleResourcePreloader::PictureNames() const
{
    std::set<std::string> names = pictures;
    for (const PieceId id : needed) {
        if (const std::string& picture = infos.at(id).mainSprite; !picture.empty())
            names.insert(picture);
        for (const std::string& picture : FurtherPictures(id))
            names.insert(picture);
    }
    // The set has removed duplicates among the gathered names only. A name that PuzzleSprites also
    // lists would appear twice in the result.
    std::vector<std::string> all = PuzzleSprites::Names();
    all.insert(all.end(), names.begin(), names.end());
    return all;
}

std::vector<std::string> PuzzleResourcePreloader::CueSheetNames() const
{
    // The gimmick sheet is in the list even when no needed piece names it.
    std::set<std::string> names{std::string(GimmickSheet)};
    for (const PieceId id : needed) {
        const PieceInfo& info = infos.at(id);
        for (const auto* effects : {&info.OnCreate, &info.OnDestroy, &info.OnHit}) {
            for (const PieceEffect& effect : *effects)
                names.insert(effect.sound.SheetName);
        }
    }
    // An effect may name no sheet. Its empty name would otherwise be loaded as the file ".acb".
    names.erase("");
    // LoadAll adds the general sheet by a call of its own, so it mustn't come a second time
    // through a piece's effect.
    names.erase(std::string(GeneralSheet));
    return {names.begin(), names.end()};
}

Task<> PuzzleResourcePreloader::LoadAll(AudioManager& audio, CancellationToken token) const
{
    const std::vector<std::string> sheets = CueSheetNames();
    co_await LoadFiles<engine::Sprite>(PictureNames(), LoadingSign::Overlay, token);
    co_await audio.AddCueSheet({std::string(GeneralSheet), std::string(GeneralSheet) + ".acb", ""}, true,
                               true, token);
    // The sheets come one after another, and each is imported before it is added from the cache.
    for (const std::string& sheet : sheets) {
        co_await audio.ImportCueSheet({sheet + ".acb"}, token);
        audio.AddCueSheetInCache({sheet, sheet + ".acb", ""}, true);
    }
}

} // namespace k7n::Puzzle
