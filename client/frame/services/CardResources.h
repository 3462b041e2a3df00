/*
 * Offers asynchronous loading by kind of file, each kind both for card ids that the caller names
 * and for the cards the player owns.
 */
#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Cards.h"

#include <span>

namespace k7n {

/// Fetches the files of cards and of their costumes ahead.
class ICardResources : public engine::Object
{
public:
    using CardIds = std::span<const CharacterCardId>;

    virtual Task<> LoadLiveClip(CharacterCardId) = 0;

    // A span only views the caller's ids, so their storage must stay alive until the task has
    // finished, not just until the call returns.
    virtual Task<> LoadLiveClips(CardIds) = 0;
    virtual Task<> LoadCardIcons(CardIds) = 0;
    virtual Task<> LoadCardIllusts(CardIds) = 0;
    virtual Task<> LoadCostumeModels(CardIds) = 0;
    virtual Task<> LoadCostumeModelIcons(CardIds) = 0;
    virtual Task<> LoadCostumeMinis(CardIds) = 0;
    virtual Task<> LoadCostumeMiniIcons(CardIds) = 0;
    virtual Task<> LoadCardAllResources(CardIds) = 0;

    // Those of the player's own cards.
    virtual Task<> LoadUserLiveClips() = 0;
    // Without a span to pass, the caller has no id storage to keep alive here.
    virtual Task<> LoadUserCardIcons() = 0;
    virtual Task<> LoadUserCardIllusts() = 0;
    virtual Task<> LoadUserCostumeModels() = 0;
    virtual Task<> LoadUserCostumeModelIcons() = 0;
    virtual Task<> LoadUserCostumeMinis() = 0;
    virtual Task<> LoadUserCostumeMiniIcons() = 0;
    virtual Task<> LoadUserCardAllResources() = 0;
};

} // namespace k7n
