/*
 * Declares the service behind the marks for new character bonuses and stories and behind the
 * characters' colours; it works from two injected tables and keeps no results.
 */
#pragma once

#include "client/frame/services/Cards.h"

namespace k7n {

class ITable;
class IUserData;

class StaffDataUtil final : public IStaffDataUtil
{
public:
    bool IsNewNiceBonus() override;
    std::pair<engine::Color, engine::Color> GetPersonalInformationColorByCharacterId(CharacterId id) override;

private:
    bool HasNewBonus(const CharacterInfo& character) const;
    bool HasNewStory(CharacterId id) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
};

} // namespace k7n
