/*
 * Drives the sandbox server through a bare caller and looks at the raw HTTP answers: outcome,
 * status, headers and body. Most tests first plant a fault with Fail for a path or its beginning,
 * then post to api/Login and check how the fault shows on the caller's side. The clock is fixed at
 * noon of one day, so times in the answers can be compared with constants.
 */
#include "schema/runtime/MaintenanceBody.h"
#include "tests/sandbox/Caller.h"

#include <gtest/gtest.h>

using namespace k7n;
using engine::HttpOutcome;
using engine::HttpResponse;

namespace {

struct SandboxServer : testing::Test
{
    engine::Loop loop;
    Sandbox sandbox{{.masterData = {}, .clock = engine::DateTime::FromDate(2026, 4, 1, 12)}};
    Caller caller{sandbox, "device"};

    HttpResponse Post(const std::string& path, int timeoutSeconds = 10)
    {
        // 0xc0 is nil in MessagePack, the smallest well-formed body.
        return caller.Post(path, {0xc0}, timeoutSeconds);
    }
};

TEST_F(SandboxServer, FailsOnDemand)
{
    struct Case
    {
        SandboxFault fault;
        HttpOutcome outcome;
        int status;
        std::string_view type;
    };
    using enum SandboxFault::Cut;
    const Case cases[] = {
        {{.status = ErrorStatusCode::DualLogin}, HttpOutcome::ProtocolError, 400, "application/x-msgpack"},
        {{.maintenance = ApiFunctionCode::Gacha}, HttpOutcome::ProtocolError, 400, "application/x-msgpack"},
        {{.isClosed = true}, HttpOutcome::ProtocolError, 503, "application/json; charset=utf-8"},
        {{.httpStatus = 500}, HttpOutcome::ProtocolError, 500, "text/html"},
        {{.cut = BeforeWork}, HttpOutcome::ConnectionError, 200, "application/x-msgpack"},
        {{.cut = AfterWork}, HttpOutcome::ConnectionError, 200, "application/x-msgpack"},
    };
    for (const Case& c : cases) {
        sandbox.Fail("api/", c.fault);
        const HttpResponse response = Post("api/Login");
        EXPECT_EQ(response.outcome, c.outcome) << response.error;
        EXPECT_EQ(response.Header("Content-Type"), c.type);
        // A cut connection has no status worth comparing, so the 200 in the last two rows goes
        // unchecked.
        if (c.outcome == HttpOutcome::ProtocolError)
            EXPECT_EQ(response.status, c.status);
    }
    // One request per row: even those cut before the work are counted.
    EXPECT_EQ(sandbox.CountRequests("api/Login"), 6);
}

TEST_F(SandboxServer, LetsRequestsTimeOut)
{
    engine::SetHttpTimeFactor(0.1);
    sandbox.Fail("api/Login", {.delay = std::chrono::seconds(60)});
    EXPECT_EQ(Post("api/Login", 1).error, "Request timeout");
    // The factor is not part of the fixture, so it must be put back or later tests would run with
    // it.
    engine::SetHttpTimeFactor(1);
}

TEST_F(SandboxServer, SaysWhatIsClosed)
{
    sandbox.Fail("api/Login", {.isClosed = true});
    const auto body = Post("api/Login");
    EXPECT_EQ(ReadMaintenanceBody(body.Text()).StartTime.Date(), engine::DateTime::FromDate(2026, 4, 1));

    sandbox.Fail("api/Login", {.maintenance = ApiFunctionCode::Gacha});
    const auto error = Decode<IExceptionOutParam>(Post("api/Login").body);
    // std::get throws if the answer decoded to another kind of error, which fails the test too.
    EXPECT_EQ(std::get<engine::Shared<MaintenanceOutParam>>(error)->MaintenanceFunction,
              ApiFunctionCode::Gacha);
}

TEST_F(SandboxServer, TellsItsTime)
{
    // The prefix ends after the tens of the minutes, so 12:00 to 12:09 all pass.
    EXPECT_TRUE(Post("api/Login").Header("x-server-datetime").starts_with("2026-04-01T12:0"));
}

} // namespace
