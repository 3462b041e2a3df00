/*
 * Loads the asset files of cards: icons, illustrations, live clips, and the models and minis of
 * costumes with their icons. A request starts from given card ids or from what the player has;
 * small helpers turn that into file names, and LoadFiles takes the names with the asset type that
 * fits. Live clips go their own way, one card at a time, because rank and a missing file name
 * decide whether there is anything to load. The two methods for everything start all the kinds
 * together.
 */
#include "game/cards/CardResources.h"

#include "client/assets/LoadFiles.h"
#include "client/assets/ResourceManager.h"
#include "client/assets/Resources.h"
#include "client/frame/AssetNames.h"
#include "client/frame/services/Cards.h"
#include "client/media/Movies.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "engine/draw/Texture.h"
#include "engine/models/PuppetAsset.h"
#include "engine/models/SkeletonAsset.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"

#include <algorithm>
#include <set>

namespace k7n {

namespace {

using Names = std::vector<std::string>;
using Ids = std::vector<CharacterCardId>;

Names IconsOf(ICardResources::CardIds ids)
{
    // One name for each id, in the order of the ids; repeated ids give repeated names, and no ids
    // give an empty list.
    Names names;
    for (const CharacterCardId id : ids)
        names.push_back(Util::GetCardIconFileName(id));
    return names;
}

Names IllustsOf(ICardResources::CardIds ids)
{
    Names names;
    for (const CharacterCardId id : ids)
        names.push_back(Util::GetCardIllustFileName(id));
    return names;
}

/// The costumes that the player has, by the given column.
template <class Table, class Owned, class Id, class Row>
Names CostumesOf(const Table& costumes, const Owned& owned, Id Row::*id, engine::Text Row::*file)
{
    // The pointers to members pick the id and file columns, so one template serves models and
    // minis, pictures and icons alike. The third argument tells the two overloads apart: a pointer
    // to member here, card ids in the next one.
    Names names;
    for (const Row& costume : costumes.All()) {
        if (owned.FindById(costume.*id))
            names.push_back(costume.*file);
    }
    return names;
}

/// The costumes that belong to some cards, or, when none of them has one, those of their characters.
template <class Row, class Table>
Names CostumesOf(const Table& costumes, const ITable& table, ICardResources::CardIds ids,
                 engine::Text Row::*file)
{
    const std::set<CharacterCardId> cards(ids.begin(), ids.end());
    std::set<CharacterId> characters;
    // A card that the master data don't know adds no character, but its id stays in the set of
    // cards, so costumes listed under that id are still found.
    for (const CharacterCardId id : ids) {
        if (const auto* card = table.MstCharacterCardTable->TryFindByCharacterCardId(id))
            characters.insert(card->CharacterId);
    }
    Names ofCards;
    Names ofCharacters;
    // Both lists are filled in one pass, since only the end shows which is wanted. A costume may
    // land in both of them.
    for (const Row& costume : costumes.All()) {
        if (cards.contains(costume.CharacterCardId))
            ofCards.push_back(costume.*file);
        if (characters.contains(costume.CharacterId))
            ofCharacters.push_back(costume.*file);
    }
    // The choice holds for the whole request, not card by card. Given cards 1 and 2, where only
    // card 1 has a costume of its own, the result is that one file, and the character of card 2
    // adds nothing.
    return ofCards.empty() ? ofCharacters : ofCards;
}

} // namespace

std::vector<CharacterCardId> CardResources::OwnedIds() const
{
    Ids ids;
    for (const auto& card : userData->UserCharacterCardTable->GetAllData())
        ids.push_back(card->CharacterCardId);
    return ids;
}

// Moving pictures

Task<> CardResources::LoadLiveClip(CharacterCardId id)
{
    // A clip is an extra: a failure derived from std::exception ends in a warning, so the task
    // still completes and other clips can follow.
    try {
        // Cards move from this rank on.
        if (cardUtil->GetCardRevisionRank(id) < RevisionRank::Three)
            co_return;
        const std::string file = table->MstCharacterCardTable->FindByCharacterCardId(id).LiveClipFileName;
        if (!file.empty())
            co_await ResourceManager::LoadAsync<MovieResource>(MovieToPlay::ConvertToValidFileName(file));
    } catch (const engine::OperationCanceled&) {
        // This handler stands before the wider one so that a cancellation reaches the caller and
        // ends the loop in LoadLiveClipsOf, rather than being logged as a broken clip.
        throw;
    } catch (const std::exception& e) {
        engine::LogWarning("the live clip of card " + EnumText(id) + " can't be loaded: " + e.what());
    }
}

// The coroutine owns its ids. They live in its frame across each co_await, whatever becomes of the
// caller's list.
Task<> CardResources::LoadLiveClipsOf(Ids ids)
{
    // Clips load one after another, each starting when the one before it is done. A card without a
    // clip or with a failed one doesn't stop the loop.
    for (const CharacterCardId id : ids)
        co_await LoadLiveClip(id);
}

Task<> CardResources::LoadUserLiveClips()
{
    return LoadLiveClipsOf(OwnedIds());
}

Task<> CardResources::LoadLiveClips(CardIds ids)
{
    return LoadLiveClipsOf({ids.begin(), ids.end()});
}

// Pictures of cards

Task<> CardResources::LoadUserCardIcons()
{
    // The temporary list lives long enough, because LoadCardIcons is no coroutine: it has turned
    // the ids into file names before it returns its task.
    return LoadCardIcons(OwnedIds());
}

Task<> CardResources::LoadUserCardIllusts()
{
    return LoadCardIllusts(OwnedIds());
}

Task<> CardResources::LoadCardIcons(CardIds ids)
{
    return LoadFiles<engine::Sprite>(IconsOf(ids));
}

Task<> CardResources::LoadCardIllusts(CardIds ids)
{
    return LoadFiles<engine::Sprite>(IllustsOf(ids));
}

// Costumes

Task<> CardResources::LoadUserCostumeModels()
{
    // Goes by the costumes the player has, not by the cards. The file list is settled at the call,
    // so a costume gained while loading isn't part of it.
    return LoadFiles<engine::PuppetAsset>(
        CostumesOf(*table->MstCostumeModelTable.Data(), *userData->UserCostumeModelTable,
                   &MstCostumeModel::CostumeModelId, &MstCostumeModel::CostumeModelFileName));
}

Task<> CardResources::LoadUserCostumeModelIcons()
{
    return LoadFiles<engine::Sprite>(
        CostumesOf(*table->MstCostumeModelTable.Data(), *userData->UserCostumeModelTable,
                   &MstCostumeModel::CostumeModelId, &MstCostumeModel::CostumeModelIconFileName));
}

Task<> CardResources::LoadUserCostumeMinis()
{
    return LoadFiles<engine::SkeletonAsset>(
        CostumesOf(*table->MstCostumeMiniTable.Data(), *userData->UserCostumeMiniTable,
                   &MstCostumeMini::CostumeMiniId, &MstCostumeMini::CostumeMiniFileName));
}

Task<> CardResources::LoadUserCostumeMiniIcons()
{
    return LoadFiles<engine::Sprite>(
        CostumesOf(*table->MstCostumeMiniTable.Data(), *userData->UserCostumeMiniTable,
                   &MstCostumeMini::CostumeMiniId, &MstCostumeMini::CostumeMiniIconFileName));
}

Task<> CardResources::LoadCostumeModels(CardIds ids)
{
    return LoadFiles<engine::PuppetAsset>(
        CostumesOf(*table->MstCostumeModelTable.Data(), *table, ids, &MstCostumeModel::CostumeModelFileName));
}

Task<> CardResources::LoadCostumeModelIcons(CardIds ids)
{
    return LoadFiles<engine::Sprite>(CostumesOf(*table->MstCostumeModelTable.Data(), *table, ids,
                                                &MstCostumeModel::CostumeModelIconFileName));
}

Task<> CardResources::LoadCostumeMinis(CardIds ids)
{
    return LoadFiles<engine::SkeletonAsset>(
        CostumesOf(*table->MstCostumeMiniTable.Data(), *table, ids, &MstCostumeMini::CostumeMiniFileName));
}

Task<> CardResources::LoadCostumeMiniIcons(CardIds ids)
{
    return LoadFiles<engine::Sprite>(CostumesOf(*table->MstCostumeMiniTable.Data(), *table, ids,
                                                &MstCostumeMini::CostumeMiniIconFileName));
}

// Everything

Task<> CardResources::LoadUserCardAllResources()
{
    return engine::WhenAll({LoadUserCardIcons(), LoadUserCardIllusts(), LoadUserLiveClips(),
                            LoadUserCostumeModels(), LoadUserCostumeModelIcons(), LoadUserCostumeMinis(),
                            LoadUserCostumeMiniIcons()});
}

Task<> CardResources::LoadCardAllResources(CardIds ids)
{
    // Each of these calls has read or copied ids by the time it returns its task, so the list
    // needn't outlive this call. A new loader in this list has to do the same.
    return engine::WhenAll({LoadCardIcons(ids), LoadCardIllusts(ids), LoadLiveClips(ids),
                            LoadCostumeModels(ids), LoadCostumeModelIcons(ids), LoadCostumeMinis(ids),
                            LoadCostumeMiniIcons(ids)});
}

} // namespace k7n
