/*
 * Declares the costume lookups behind ICostumeUtil: names, the costume that goes with a card, and
 * whether the user has it. The checks for the user rest on the lookups by card.
 */
#pragma once

#include "client/frame/services/Cards.h"

namespace k7n {

class ITable;
class ITextUtil;
class IUserData;

class CostumeUtil final : public ICostumeUtil
{
public:
    std::string PuppetStyleText() override;
    std::string MiniStyleText() override;
    std::string GetCostumeName(CostumeModelId id, bool isSetFormat) override;
    std::string GetCostumeMiniName(CostumeMiniId id, bool isSetFormat) override;

    bool UserHasCostumeModel(CharacterCardId id) override;
    CostumeMiniStatus UserHasCostumeMini(CharacterCardId id) override;

    const MstCostumeModel* GetMstCostumeModel(CharacterCardId id) override;
    // Null for cards below SR, so callers have to check, unlike with GetMstCostumeModel.
    const MstCostumeMini* GetMstCostumeMini(CharacterCardId id) override;
    const MstCostumeModel* GetMstFirstCostumeModel(CharacterId id) override;

private:
    /// The initial costume of a card's character is numbered like the character.
    std::uint32_t InitialCostume(CharacterCardId id) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
};

} // namespace k7n
