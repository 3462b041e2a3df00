/*
 * Gives the headers that let a GET read from the staging storage, signed in the manner of AWS
 * Signature Version 4. A call first makes sure that the shared credentials last long enough and
 * otherwise fetches new ones from the token address in the settings. It then hashes a description
 * of the request and signs that with a key derived from the secret, the day, the region and the
 * service.
 */
#include "client/assets/StagingSignature.h"

#include "client/frame/Settings.h"
#include "client/frame/TimeManager.h"
#include "client/net/Errors.h"
#include "engine/core/Log.h"
#include "engine/io/Hash.h"
#include "engine/io/Http.h"
#include "engine/io/Json.h"

#include <span>

namespace k7n {

namespace {

using engine::DateTime;

// Shared by all calls and kept between them, so that one fetch serves many requests until it nears
// its expiration.
StagingSignature::Credentials credentials;

std::span<const std::uint8_t> BytesOf(std::string_view text)
{
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

engine::Bytes Mac(std::span<const std::uint8_t> key, std::string_view text)
{
    return engine::HmacSha256(key, BytesOf(text));
}

/// They must last for a minute more.
bool CheckAuthExpiration()
{
    return TimeManager::GetActualServerTime() + engine::TimeSpan::FromMinutes(1) < credentials.expiration;
}

Task<> GetAuthTokenAPI()
{
    const Settings& settings = Settings::Get();
    const std::string_view nothing = "{}";
    const engine::HttpResponse response =
        co_await engine::Send({.method = "POST",
                               .url = settings.stagingTokenUrl,
                               .headers = {{"X-AuthHeader", settings.authorizationHeader},
                                           {"Content-Type", "application/json"},
                                           {"Accept", "application/json"},
                                           {"X-AuthToken", settings.stagingToken}},
                               .body = engine::Bytes(nothing.begin(), nothing.end()),
                               .timeoutSeconds = 20});
    // Thrown errors reach AddS3SecurityHeader, which logs them and gives its own exception
    // instead.
    if (response.outcome != engine::HttpOutcome::Success)
        throw std::runtime_error("no staging credentials: " + response.error);
    const engine::Json answer = engine::ParseJson(response.Text(), "the staging credentials");
    StagingSignature::Credentials fetched{engine::JsonValue<std::string>(answer, "accessKeyId"),
                                          engine::JsonValue<std::string>(answer, "secretAccessKey"),
                                          engine::JsonValue<std::string>(answer, "sessionToken"),
                                          {}};
    if (!TimeManager::TryParse(engine::JsonValue<std::string>(answer, "expiration"), fetched.expiration))
        throw std::runtime_error("the staging credentials don't say how long they last");
    // Replaced last and as a whole: an answer whose expiration can't be read leaves the former
    // credentials as they were.
    credentials = std::move(fetched);
}

/// "https://host:1/a/b" becomes "host:1" and "/a/b".
std::pair<std::string, std::string> SplitAddress(const std::string& uri)
{
    // The address has to contain "://". In the example it is found at 5, so the host starts at 8
    // and the path at 14.
    const std::size_t host = uri.find("://") + 3;
    // Without a slash after the host, find gives npos; the minimum turns that into the length, and
    // the path becomes "/".
    const std::size_t path = std::min(uri.find('/', host), uri.size());
    return {uri.substr(host, path - host), path < uri.size() ? uri.substr(path) : "/"};
}

} // namespace

// Works from its arguments alone: the parameter hides the shared credentials of the same name.
StagingSignature::Headers StagingSignature::Sign(const std::string& uri, const Credentials& credentials,
                                                 const std::string& region, DateTime now)
{
    const auto [host, path] = SplitAddress(uri);
    const std::string day = now.Format("yyyyMMdd");
    // The Z stands for UTC, so the time passed in has to be UTC.
    const std::string time = day + "T" + now.Format("HHmmss") + "Z";
    // A GET has no body, so this is the hash of no bytes. It serves both as a header and as the
    // last line of the request.
    const std::string emptyBody = engine::ToHex(engine::Sha256({}));

    // Sorted by their names, as the signature wants them.
    const Headers headers{{"host", host},
                          {"x-amz-content-sha256", emptyBody},
                          {"x-amz-date", time},
                          {"x-amz-security-token", credentials.sessionToken}};
    std::string lines;
    std::string names;
    for (const auto& [name, value] : headers) {
        lines += name + ":" + value + "\n";
        names += (names.empty() ? "" : ";") + name;
    }
    // The empty line after the path is the place of the query, so the address must come without
    // one. Each header line ends with its own line break; the one added after them makes the empty
    // line that has to stand before the names.
    const std::string request = "GET\n" + path + "\n\n" + lines + "\n" + names + "\n" + emptyBody;
    const std::string scope = day + "/" + region + "/s3/aws4_request";
    const std::string toSign =
        "AWS4-HMAC-SHA256\n" + time + "\n" + scope + "\n" + engine::ToHex(engine::Sha256(BytesOf(request)));

    // Each result is the key for the next step: day, region, service, then the closing word. The
    // order is part of the scheme, and another one gives a signature that doesn't match.
    engine::Bytes key = Mac(BytesOf("AWS4" + credentials.secretAccessKey), day);
    for (const std::string& step : {region, std::string("s3"), std::string("aws4_request")})
        key = Mac(key, step);

    // Leaves out the first entry, so the host must stay in front. It is still among the signed
    // names.
    Headers signedHeaders(headers.begin() + 1, headers.end()); // The host is the transfer's own business.
    signedHeaders.emplace_back("Authorization", "AWS4-HMAC-SHA256 Credential=" + credentials.accessKeyId +
                                                    "/" + scope + ", SignedHeaders=" + names +
                                                    ", Signature=" + engine::ToHex(Mac(key, toSign)));
    return signedHeaders;
}

Task<StagingSignature::Headers> StagingSignature::AddS3SecurityHeader(std::string uri)
{
    try {
        if (!CheckAuthExpiration())
            co_await GetAuthTokenAPI();
        co_return Sign(uri, credentials, Settings::Get().stagingRegion, DateTime::UtcNow());
    } catch (const engine::OperationCanceled&) {
        throw; // The app ends.
    } catch (const std::exception& e) {
        engine::LogError(e.what());
        throw SecurityException("認証情報の取得に失敗しました。");
    }
}

} // namespace k7n
