/*
 * Reads the character's row in the user's table for a costume set for Spin; a missing row or
 * setting gives the costume numbered like the character.
 */
#include "client/spinsets/SpinCostume.h"

#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/messages/Characters.h"

namespace k7n {

CostumeMiniId SpinCostumeOf(const IUserData& userData, CharacterId character)
{
    const auto info = userData.UserCharacterTable->FindById(character);
    const CostumeMiniId* chosen =
        info ? info->CostumeMiniSettings.Find(CostumeMiniSettingLocationCode::Spin) : nullptr;
    return chosen ? *chosen : static_cast<CostumeMiniId>(character);
}

} // namespace k7n
