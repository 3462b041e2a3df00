#pragma once

#include "schema/messages/Account.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Login.h"
#include "tests/sandbox/Caller.h"

#include <gtest/gtest.h>

namespace k7n {

/// For tests of what the game server answers. Clocks stand still at noon unless a test moves them.
struct SandboxGame : testing::Test
{
    const engine::DateTime start = engine::DateTime::FromDate(2026, 4, 1, 12);
    engine::Loop loop;
    Sandbox sandbox{{.clock = start}};

    /// A new player before the first login.
    Caller Register(const std::string& device, const char* name = "みらい")
    {
        Caller caller(sandbox, device);
        caller.userId = caller.Call<SignUpOutParam>("SignUp", SignUpInParam{}).UserId;
        caller.Call<InitialDataSetOutParam>(
            "InitialDataSet", InitialDataSetInParam{.UserName = name,
                                                    .HeroineName = "ひかり",
                                                    .SelectSrCharacterId = CharacterId::Character03});
        return caller;
    }
    /// And up to it.
    Caller SignUp(const std::string& device, const char* name = "みらい")
    {
        Caller caller = Register(device, name);
        Login(caller);
        return caller;
    }
    static LoginOutParam Login(Caller& caller)
    {
        const auto answer = caller.Call<LoginOutParam>("Login", LoginInParam{});
        caller.lastLogin = answer.LastLoginTime;
        return answer;
    }
    static GameInfoOutParam Info(Caller& caller, std::initializer_list<GameInfoCode> codes)
    {
        return caller.Call<GameInfoOutParam>("GameInfo", GameInfoInParam{.GameInfoCodes = codes});
    }
};

} // namespace k7n
