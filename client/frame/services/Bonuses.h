#pragma once

#include "client/frame/Mvp.h"
#include "schema/messages/Login.h"

namespace k7n {

/// Keeps the login bonuses that must outlive a restart.
class ILoginUtil : public engine::Object
{
public:
    /// Keeps the birthday results of the login that was just recorded.
    virtual void SaveLoginBonusProgress() = 0;
    /// Whether a login bonus waits to be shown.
    virtual bool IsExistLoginBonus() = 0;
    // The birthdays that wait, of this login or of an earlier one on the same day; none without one.
    virtual engine::Shared<LoginBonusUserBirthdayResult> UserBirthday() = 0;
    virtual engine::Shared<LoginBonusCharacterBirthdayResult> CharacterBirthday() = 0;
};

} // namespace k7n
