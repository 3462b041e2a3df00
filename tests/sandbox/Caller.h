/*
 * Sends encoded requests to a game server and waits for the answer, keeping the little a device
 * has to remember between calls. Call encodes, posts and decodes; Post adds the identifying
 * headers and can be used alone for raw bodies. Both block while running the engine's loop, so a
 * Loop must exist. userId and lastLogin go out with each request and have to be filled in from
 * outside.
 */
#pragma once

#include "engine/core/Loop.h"
#include "engine/io/Http.h"
#include "sandbox/Server.h"
#include "schema/messages/Errors.h"
#include "schema/runtime/Document.h"

#include <string>
#include <variant>

namespace k7n {

/// A device that calls the game server, without the client's machinery.
class Caller
{
public:
    Caller(const Sandbox& sandbox, std::string device) : Caller(sandbox.Url(), std::move(device)) {}
    Caller(std::string address, std::string device) : address(std::move(address)), device(std::move(device))
    {
    }

    std::string userId;
    engine::DateTime lastLogin;
    std::string appVersion = "1.0.0";
    ErrorStatusCode status{}; ///< Of the last call; 0: it was granted.

    /// The answer; an empty one if the call was refused. Names are those below "api/", or whole ones.
    template <class Out, class In>
    Out Call(const std::string& name, const In& request)
    {
        // "SpinAlbumAdd" becomes "api/SpinAlbumAdd", while "debug/AddRankExp" already has a slash
        // and stays as it is.
        const std::string path = name.find('/') == name.npos ? "api/" + name : name;
        const engine::HttpResponse response = Post(path, Encode(request, Compression::Lz4Block));
        status = {};
        if (response.outcome == engine::HttpOutcome::Success)
            return Decode<Out>(response.body);
        const auto error = Decode<IExceptionOutParam>(response.body);
        // Expects the plain error record; if the answer holds another kind of exception, std::get
        // throws and the test fails there.
        status = std::get<engine::Shared<ErrorInformationOutParam>>(error)->Status;
        return {};
    }

    engine::HttpResponse Post(const std::string& path, engine::Bytes body, int timeoutSeconds = 10)
    {
        const auto task =
            engine::Send({.method = "POST",
                          .url = address + path,
                          .headers = {{"X-did", device},
                                      {"X-uid", userId},
                                      {"X-AppVersion", appVersion},
                                      {"X-FileVersion", "-1"},
                                      {"X-LastLoginDateTime", lastLogin.Format("yyyy-MM-ddTHH:mm:ss")}},
                          .body = std::move(body),
                          .timeoutSeconds = timeoutSeconds});
        while (!task.IsDone())
            engine::Loop::Get().Frame();
        return task.Result();
    }

private:
    std::string address;
    std::string device;
};

} // namespace k7n
