#pragma once

#include "client/net/Endpoints.h"
#include "schema/files/SaveData.h"
#include "schema/messages/Login.h"

#include <string_view>

namespace k7n {

/// Where the result of the last login waits, as `LoginData`, until the home screen has shown it.
inline constexpr std::string_view LoginRecordKey = "login_out_param";

/// Keeps the login bonuses that must outlive a restart.
class ILoginUtil : public engine::Object
{
public:
    /// Keeps the birthday results of the login that was just recorded.
    virtual void SaveLoginBonusProgress() = 0;
    /// Whether a login bonus waits to be shown.
    virtual bool IsExistLoginBonus() = 0;
};

/// Opens a session. Its merge records what the login brought.
class LoginAPI : public Endpoint<LoginInParam, LoginOutParam>
{
public:
    LoginAPI(LoginInParam param, ILoginUtil* loginUtil) : Endpoint(std::move(param)), loginUtil(loginUtil) {}
    void ApplyUserDataFromResponse(IUserData& userData) override;

private:
    Ref<ILoginUtil> loginUtil;
};

} // namespace k7n
