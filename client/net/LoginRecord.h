#pragma once

#include "client/frame/services/Bonuses.h"
#include "client/net/Endpoints.h"
#include "schema/files/SaveData.h"
#include "schema/messages/Login.h"

#include <string_view>

namespace k7n {

/// Where the results of logins wait, as `LoginData`, until the home screen has shown them.
inline constexpr std::string_view LoginRecordKey = "login_out_param";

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
