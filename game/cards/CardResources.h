/*
 * Offers each kind of card asset in two ways, for given card ids and for what the player has. For
 * icons, illustrations and clips, the player's version feeds OwnedIds into the same code as the
 * other; costumes are picked by the player's costume tables instead.
 */
#pragma once

#include "client/frame/services/CardResources.h"

#include <vector>

namespace k7n {

class ICardUtil;
class ITable;
class IUserData;

class CardResources : public ICardResources
{
public:
    // Completes without loading for cards below rank three or without a clip file.
    Task<> LoadLiveClip(CharacterCardId) override;

    Task<> LoadLiveClips(CardIds) override;
    Task<> LoadCardIcons(CardIds) override;
    Task<> LoadCardIllusts(CardIds) override;
    Task<> LoadCostumeModels(CardIds) override;
    Task<> LoadCostumeModelIcons(CardIds) override;
    Task<> LoadCostumeMinis(CardIds) override;
    Task<> LoadCostumeMiniIcons(CardIds) override;
    Task<> LoadCardAllResources(CardIds) override;

    Task<> LoadUserLiveClips() override;
    Task<> LoadUserCardIcons() override;
    Task<> LoadUserCardIllusts() override;
    Task<> LoadUserCostumeModels() override;
    Task<> LoadUserCostumeModelIcons() override;
    Task<> LoadUserCostumeMinis() override;
    Task<> LoadUserCostumeMiniIcons() override;
    Task<> LoadUserCardAllResources() override;

private:
    std::vector<CharacterCardId> OwnedIds() const;
    Task<> LoadLiveClipsOf(std::vector<CharacterCardId> ids);

    Inject<ICardUtil> cardUtil;
    Inject<IUserData> userData;
    Inject<ITable> table;
};

} // namespace k7n
