#pragma once

#include "client/frame/services/Bonuses.h"
#include "engine/core/DateTime.h"
#include "schema/messages/Login.h"

#include <string_view>

namespace k7n {

class IUserData;

/// Birthday bonuses outlive a restart: they wait here until their screen was seen, or their day is over.
class LoginUtil final : public ILoginUtil
{
public:
    static constexpr std::string_view UserBirthdayKey = "login_bonu_user_birthday_loginbonus_receive_data";
    static constexpr std::string_view CharacterBirthdayKey =
        "login_bonu_character_birthday_loginbonus_receive_data";
    static constexpr std::string_view CharacterBirthdayDaysKey =
        "login_bonu_character_birthday_loginbonus_sequence";

    void SaveLoginBonusProgress() override;
    bool IsExistLoginBonus() override;
    engine::Shared<LoginBonusUserBirthdayResult> UserBirthday() override;
    engine::Shared<LoginBonusCharacterBirthdayResult> CharacterBirthday() override;

private:
    void SaveUserBirthday() const;
    void SaveCharacterBirthday() const;

    Inject<IUserData> userData;
};

} // namespace k7n
