/*
 * Builds the map from piece ids to what each kind is and does. `LoadPieceInfo` enters the
 * placeholders first, then turns each master row into an entry with `Read`, which has
 * `EffectReader` follow the particle ids through two further tables to file names and sounds.
 * Without usable rows it logs an error and enters plain colours, so the caller gets kinds to play
 * with in either case.
 */
#include "game/puzzle/rules/board/PieceInfo.h"

#include "engine/core/Log.h"
#include "schema/ITable.h"
#include "schema/master/Pieces.h"

namespace k7n::Puzzle {

namespace {

/// What stands in a cell where nothing can lie, or nothing does.
PieceInfo Placeholder(PieceId id)
{
    // The flags for swapping, falling and matching keep their default, false, so such a cell takes
    // no part in play.
    return {.id = id, .race = PieceRace::placeholder, .hp = 9999};
}

/// Names the particles and the sound of one effect.
class EffectReader
{
public:
    // Only a reference is kept, so the table must outlive the reader.
    explicit EffectReader(const ITable& table) : table(table) {}

    template <class Ids>
    std::vector<PieceEffect> Read(const Ids& ids) const
    {
        std::vector<PieceEffect> effects;
        // Unknown ids and rows that name neither particles nor a sound sheet are left out, so that
        // picking one effect doesn't land on a blank row. The result may therefore be shorter than
        // `ids`.
        for (const PieceParticleId id : ids) {
            const MstPieceParticle* row = table.MstPieceParticleTable->TryFindByPieceParticleId(id);
            if (row && (!row->ParticleIds.empty() || !row->SeCueSheetName.empty()))
                effects.push_back({Particles(*row), {row->SeCueSheetName, row->SeCueName}});
        }
        return effects;
    }
    std::vector<std::string> Particles(PieceParticleId id) const
    {
        const MstPieceParticle* row = table.MstPieceParticleTable->TryFindByPieceParticleId(id);
        return row ? Particles(*row) : std::vector<std::string>();
    }

private:
    std::vector<std::string> Particles(const MstPieceParticle& row) const
    {
        std::vector<std::string> names;
        for (const ParticleId id : row.ParticleIds) {
            // A particle without a row is skipped; the others keep their order.
            if (const MstParticle* particle = table.MstParticleTable->TryFindByParticleId(id))
                names.push_back(particle->ParticleFileName);
        }
        return names;
    }
    const ITable& table;
};

template <class To, class From>
std::vector<To> Convert(const From& values)
{
    std::vector<To> converted;
    for (const auto value : values)
        converted.push_back(static_cast<To>(value));
    return converted;
}

// `isDrop` is set for each row, not read from it. The dark sprite needs both dark mode and a name
// in the row; otherwise the main sprite is used.
PieceInfo Read(const MstPieceInfo& row, const EffectReader& effects, bool isDarkMode)
{
    return {.id = static_cast<PieceId>(row.PieceInfoId),
            .GroupId = row.PieceGroupId,
            .ConvertPieceIds = Convert<PieceId>(row.ConvertPieceInfoIds),
            .race = static_cast<PieceRace>(row.Race),
            .coinCount = row.CoinCount,
            .hp = row.Hp,
            .color = row.PieceColor,
            .isSwap = row.IsSwap,
            .isDrop = true,
            .isMatch = row.IsMatch,
            .HitGroup = Convert<PieceGroupId>(row.HitGroup),
            .PowerHitGroup = Convert<PieceGroupId>(row.PowerHitGroup),
            .mainSprite = isDarkMode && !row.DarkSprite.empty() ? row.DarkSprite : row.MainSprite,
            .Particles = effects.Particles(row.Particle),
            .OnCreate = effects.Read(row.OnCreateParticle),
            .OnDestroy = effects.Read(row.OnDestroyParticle),
            .OnHit = effects.Read(row.OnHitParticle),
            .deleteScore = row.DeleteScore,
            .TargetEffectType = row.TargetEffectType};
}

/// Enough to play on without master data.
PieceInfo PlainColor(int color)
{
    // Id and colour share one number: colour 3 gives id 3 and `piece_icon_3`. The rest keeps its
    // defaults: 1 hit point, no score, no effects.
    return {.id = static_cast<PieceId>(color),
            .color = static_cast<PieceColor>(color),
            .isSwap = true,
            .isDrop = true,
            .isMatch = true,
            .mainSprite = "piece_icon_" + std::to_string(color)};
}

} // namespace

PieceInfos LoadPieceInfo(const ITable* table, bool isDarkMode)
{
    PieceInfos infos;
    // These go in first, and `emplace` keeps what is already there: a row with one of these ids,
    // or a second row with the same id, changes nothing.
    for (const PieceId id : {PieceId::unusable, PieceId::none})
        infos.emplace(id, Placeholder(id));
    // No table, a table without data and one without rows all lead to the plain colours below.
    if (table && table->MstPieceInfoTable.Data() && table->MstPieceInfoTable->Count() > 0) {
        const EffectReader effects(*table);
        for (const MstPieceInfo& row : table->MstPieceInfoTable->All())
            infos.emplace(static_cast<PieceId>(row.PieceInfoId), Read(row, effects, isDarkMode));
        return infos;
    }
    engine::LogError("mst_piece_infoのエラー");
    for (int color = 1; color <= static_cast<int>(PieceColor::Green); ++color)
        infos.emplace(static_cast<PieceId>(color), PlainColor(color));
    return infos;
}

} // namespace k7n::Puzzle
