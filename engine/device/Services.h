#pragma once

#include "engine/core/Task.h"

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

/// The system's dialog that passes a text, an address and a picture on to other apps.
class ShareSheet : public Object
{
public:
    virtual void Share(std::string_view text, std::string_view address,
                       const std::filesystem::path& image) = 0;
};

/// Keeps credentials where other apps and the plain settings don't.
class SecretStore : public Object
{
public:
    /// Empty if there is none.
    virtual std::string Load(std::string_view key) const = 0;
    /// An empty secret removes it.
    virtual void Save(std::string_view key, std::string_view secret) = 0;
};

enum class SignInService
{
    GameServices, ///< Gives a code that the game server exchanges.
    Messenger,    ///< Gives an access token.
    PhoneMaker
};

/// Other companies' accounts, by which a player gets an account back.
class SignInServices : public Object
{
public:
    virtual bool IsSupported(SignInService service) const = 0;
    /// Lets the player sign in there and gives the service's code or token; none if it failed or the player
    /// gave up. Neither may be logged.
    virtual Task<std::optional<std::string>> SignIn(SignInService service,
                                                    std::vector<std::string> scopes) = 0;
};

/// Reports to the service that tells by which advertisement a player came.
class Analytics : public Object
{
public:
    using Values = std::vector<std::pair<std::string, std::string>>;
    virtual void Report(std::string_view event, const Values& values) = 0;
};

} // namespace engine
