/*
 * Lists the files that master data name, with a type, version and rough size for each. AddTable
 * asks ColumnOf once per table which fields hold file names, then encodes every record and reads
 * it back beside that list, so no table needs code of its own. CatalogueWriter turns the names
 * into entries and drops repeats; MakeCatalogue starts it with the entry of the master data and
 * returns what it has gathered.
 */
#include "sandbox/assets/Catalogue.h"

#include "engine/codec/Reader.h"
#include "engine/codec/Writer.h"
#include "engine/core/Strings.h"

#include <algorithm>
#include <map>
#include <string>
#include <string_view>

namespace k7n {

namespace {

/// What the names in a column of master data are names of. Every other column with file names has pictures.
struct Column
{
    std::string_view name;
    AssetType type;
    std::string_view endings; ///< With a blank between them.
};
constexpr Column Columns[] = {
    {"DownloadFileName", AssetType::Music, ".acb .awb"},
    {"AudioFileName", AssetType::Jukebox, ".mp3"},
    {"LyricsFileName", AssetType::Jukebox, ".k7nlyrics"},
    {"LightingFileName", AssetType::ColorSet, ""},
    {"LiveClipFileName", AssetType::Movie, ".usm"},
    {"SkillIntroductionMovie", AssetType::Movie, ".usm"},
};

/// Players are shown sums of these; nobody needs them exactly.
float Megabytes(AssetType type)
{
    switch (type) {
    case AssetType::Music:
        return 1.2F;
    case AssetType::Jukebox:
        return 1.5F;
    case AssetType::Movie:
        return 0.2F;
    case AssetType::Table:
        return 0.3F;
    default:
        return 0.03F;
    }
}

class CatalogueWriter
{
public:
    // No music gets a higher version than the master data: with 700 for the songs and 500 for the
    // data, 500 is kept.
    CatalogueWriter(const Drawings& drawings, int version, int versionOfMusic)
        : drawings(drawings), version(version), versionOfMusic(std::min(versionOfMusic, version))
    {
    }

    void Add(std::string_view name, const Column& column)
    {
        if (name.empty())
            return;
        // The name outweighs its column here: it becomes a single .usm entry with version 1,
        // whatever endings the column has.
        if (name.ends_with("_movie")) // Behind a song may be either.
            return AddFile(std::string(name) + ".usm", AssetType::Movie, 1);
        // One name may stand for several files: "x" in DownloadFileName gives x.acb and x.awb,
        // both with the same version.
        for (const std::string_view ending : engine::Split(column.endings, " "))
            AddFile(std::string(name).append(ending), column.type, VersionOfFile(name, column.type));
    }

    // The name alone is the key. Whichever row brings it first settles type and version; a later
    // one changes neither, even from a column of another type.
    void AddFile(const std::string& name, AssetType type, int version)
    {
        // Some names stand in many rows.
        if (names.insert({name, type}).second)
            file.Files.push_back(
                FileAssetListInfo{.filename = name, .ver = version, .type = type, .size = Megabytes(type)});
    }

    FileAssetListFile file;

private:
    int VersionOfFile(std::string_view name, AssetType type) const
    {
        if (type == AssetType::Music || type == AssetType::Jukebox)
            return versionOfMusic;
        // Looked up without an ending. A picture cut from a larger drawing takes the version of
        // that drawing, and a name without a drawing stays at 1.
        const auto picture = drawings.Find(name);
        return picture ? std::min(VersionOf(picture->drawing), version) : 1;
    }

    // Only a reference, so the drawings must outlive the writer.
    const Drawings& drawings;
    int version;
    int versionOfMusic;
    std::map<std::string, AssetType> names;
};

// Null means that the field is to be passed over. Otherwise the pointer leads to static data, so
// callers may keep it.
const Column* ColumnOf(const MetaProperty& property)
{
    static constexpr Column pictures{"", AssetType::AssetBundle, ""};
    const std::string_view name = property.name;
    // Listed names come first and are taken whatever their type; the test below would make
    // pictures of those that end in "FileName".
    if (const auto found = std::ranges::find(Columns, name, &Column::name); found != std::end(Columns))
        return found;
    const bool isPicture = property.type.kind == MetaType::Kind::Text && property.type.listDepth == 0 &&
                           name.ends_with("FileName") && !name.ends_with("StoryFileName");
    return isPicture ? &pictures : nullptr;
}

void AddTable(const TableBase& table, CatalogueWriter& catalogue)
{
    const MetaTable& meta = table.Meta();
    std::vector<const Column*> columns;
    std::ranges::transform(meta.properties, std::back_inserter(columns), ColumnOf);
    // Spares tables without file names the encoding of all their records.
    if (std::ranges::all_of(columns, [](const Column* column) { return !column; }))
        return;
    for (const void* record : table.Items()) {
        engine::codec::Writer writer;
        // Relies on the table writing a map with its fields in the order of `meta.properties`;
        // otherwise names would be read with the wrong column.
        meta.write(writer, record);
        engine::codec::Reader reader(writer.View());
        reader.EnterMap();
        for (const Column* column : columns) {
            // Names and values follow each other in the bytes. Both must be consumed for ignored
            // columns too, or the reader would fall out of step with `columns`.
            reader.Skip(); // The field's name.
            if (!column)
                reader.Skip();
            else if (!reader.TakeNil())
                catalogue.Add(reader.String(), *column);
        }
    }
}

} // namespace

int VersionOfMusic(const std::filesystem::path& songs)
{
    // Gives a version even when there is no folder of songs. Only what lies directly in that
    // folder is looked at, not what lies deeper.
    int newest = VersionOf(K7N_SOUNDS_FINGERPRINT);
    if (std::filesystem::is_directory(songs)) {
        for (const auto& song : std::filesystem::directory_iterator(songs))
            newest = std::max(newest, VersionOf(song));
    }
    return newest;
}

int VersionOfScripts(const std::filesystem::path& stories)
{
    // Gives 1 if the time of "Scripts" can't be read.
    return VersionOf(stories / "Scripts");
}

FileAssetListFile MakeCatalogue(const MemoryDatabase& master, const Drawings& drawings, int version,
                                int versionOfMusic)
{
    CatalogueWriter catalogue(drawings, version, versionOfMusic);
    catalogue.AddFile("master_data.k7n", AssetType::Table, version);
    for (const auto& table : master.All())
        AddTable(*table, catalogue);
    return catalogue.file;
}

} // namespace k7n
