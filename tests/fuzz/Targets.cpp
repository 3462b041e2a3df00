/*
 * Lists the readers of outside data together with sound seeds for each. Most targets pair Read,
 * which decodes a document and checks that it survives being written again, with Documents, which
 * encodes filled samples; master data has a pair of its own because it goes through MemoryDatabase
 * and DatabaseBuilder. Refusals end quietly, and other exceptions pass on to the caller.
 */
#include "tests/fuzz/Targets.h"

#include "engine/codec/Errors.h"
#include "schema/files/CatalogueFields.h"
#include "schema/files/LightingFields.h"
#include "schema/files/SaveDataFields.h"
#include "schema/files/StageFields.h"
#include "schema/master/CardsFields.h"
#include "schema/master/Database.h"
#include "schema/master/SystemFields.h"
#include "schema/messages/ErrorsFields.h"
#include "schema/messages/GameInfoFields.h"
#include "schema/runtime/Document.h"
#include "tests/schema/Sample.h"

#include <stdexcept>

using namespace k7n;

namespace {

template <class T>
engine::Bytes Filled(int listSize, Compression compression = Compression::None)
{
    T document{};
    Sample(listSize).Fill(document);
    return Encode(document, compression);
}

// Only the codec's own error counts as a refusal. The first written form is compared with the
// second, not with the input, which may be compressed or otherwise differ from what the writer
// would choose.
template <class T>
void Read(std::span<const std::uint8_t> data)
{
    T document;
    try {
        document = Decode<T>(data);
    } catch (const engine::codec::Error&) {
        return;
    }
    const engine::Bytes written = Encode(document);
    if (Encode(Decode<T>(written)) != written)
        throw std::logic_error("a document changes when it is written and read again");
}

template <class T>
std::vector<engine::Bytes> Documents()
{
    // Empty and filled lists, and both kinds of compression, so that spoiled data reaches the
    // decompression too.
    return {Filled<T>(0), Filled<T>(2), Filled<T>(1, Compression::Lz4Block),
            Filled<T>(3, Compression::Lz4BlockArray)};
}

void ReadMaster(std::span<const std::uint8_t> data)
{
    std::shared_ptr<const MemoryDatabase> database;
    try {
        database = std::make_shared<const MemoryDatabase>(data);
    } catch (const MasterDataError&) {
        return;
    }
    const engine::Bytes written = database->ToDatabaseBuilder().Build();
    // The temporary database lives until the whole comparison is done, so the builder can still
    // lean on it.
    if (std::make_shared<const MemoryDatabase>(written)->ToDatabaseBuilder().Build() != written)
        throw std::logic_error("a master database changes when it is written and read again");
}

std::vector<engine::Bytes> MasterFiles()
{
    Sample sample(2);
    std::vector<engine::Bytes> files;
    // No row, a single one and several, with as many texts as cards.
    for (const int count : {0, 1, 5}) {
        std::vector<MstText> texts(static_cast<std::size_t>(count));
        std::vector<MstCharacterCard> cards(static_cast<std::size_t>(count));
        for (MstText& text : texts)
            sample.Fill(text);
        for (MstCharacterCard& card : cards)
            sample.Fill(card);
        files.push_back(DatabaseBuilder().Append(texts).Append(cards).Build());
    }
    return files;
}

} // namespace

std::span<const FuzzTarget> FuzzTargets()
{
    // Static, since the returned span points into it. The fuzzer picks a target by its position,
    // so a change of order gives saved inputs another reader. Refusals hold one of several classes
    // and need a seed for each; master data gets 500 rounds instead of the default.
    static constexpr FuzzTarget targets[] = {
        {"GameInfo", &Read<GameInfoOutParam>, &Documents<GameInfoOutParam>},
        {"Refusal", &Read<IExceptionOutParam>,
         [] {
             return std::vector{Encode(IExceptionOutParam(engine::Shared(ErrorInformationOutParam{}))),
                                Encode(IExceptionOutParam(engine::Shared(MaintenanceOutParam{})))};
         }},
        {"Stage", &Read<engine::Shared<PuzzlePrototype::StageInfo>>, &Documents<PuzzlePrototype::StageInfo>},
        {"Lighting", &Read<Lighting::LightingLayerList>, &Documents<Lighting::LightingLayerList>},
        {"Catalogue", &Read<FileAssetListFile>, &Documents<FileAssetListFile>},
        {"SpinIntermediateData", &Read<Spin::SpinIntermediateData>, &Documents<Spin::SpinIntermediateData>},
        {"MasterData", &ReadMaster, &MasterFiles, 500},
    };
    return targets;
}
