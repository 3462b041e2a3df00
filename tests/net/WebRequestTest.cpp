/*
 * Checks how downloads behave when the sandbox server fails them. The fixture registers an error
 * callback that counts its calls and answers with a retry or a refusal, and the tests compare that
 * count with the requests the sandbox saw. Faults and wantsToRetry have to be set before a
 * download starts.
 */
#include "client/net/Errors.h"
#include "engine/core/Loop.h"
#include "tests/net/NetTest.h"

namespace k7n {

namespace {

struct Downloads : NetTest
{
    int asked = 0;
    bool wantsToRetry = false;
    std::string uri = sandbox.AssetUrl() + "Tables/master_data.k7n";

    Downloads()
    {
        WebRequest::SetErrorCallback([this](std::exception_ptr error) -> Task<bool> { return Ask(error); });
    }
    Task<bool> Ask(std::exception_ptr error)
    {
        ++asked;
        // The question stays open for five frames, so that downloads failing meanwhile can share
        // it.
        co_await engine::DelayFrames(5);
        EXPECT_THROW(std::rethrow_exception(error), NetworkException);
        // A yes counts once; the next question gets a no unless the test sets the flag again.
        co_return std::exchange(wantsToRetry, false);
    }
    std::optional<engine::Bytes> Get(const std::string& from) { return Await(WebRequest::Get(from, {}, 10)); }
};

TEST_F(Downloads, TryOnceMoreThenAsk)
{
    // Requests 1 and 2 fail, the callback says yes, request 3 fails and its repeat, request 4,
    // succeeds: four requests, one question.
    sandbox.Fail("assets/", {.httpStatus = 500, .times = 3});
    wantsToRetry = true;
    EXPECT_TRUE(Get(uri));
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(sandbox.Requests().size(), 4U);

    sandbox.Fail("assets/", {.httpStatus = 500, .times = 2});
    EXPECT_FALSE(Get(uri));
    EXPECT_EQ(asked, 2);
}

TEST_F(Downloads, AskOnceForAllThatFailTogether)
{
    // Three downloads with two tries each use up all six faults before the shared answer.
    sandbox.Fail("assets/", {.httpStatus = 500, .times = 6});
    wantsToRetry = true;
    std::vector<Task<std::optional<engine::Bytes>>> tasks;
    for (int i = 0; i < 3; ++i)
        tasks.push_back(WebRequest::Get(uri, {}, 10));
    for (const auto& task : tasks)
        EXPECT_TRUE(Await(task));
    EXPECT_EQ(asked, 1);
}

TEST_F(Downloads, RememberWhatIsNotThere)
{
    const std::string missing = sandbox.AssetUrl() + "Files/Windows/icon_11";
    sandbox.Fail("assets/", {.httpStatus = 404});
    EXPECT_FALSE(Get(missing));
    EXPECT_FALSE(Get(missing));
    // The second Get ends without a request, because the name was kept after the 404.
    EXPECT_EQ(sandbox.Requests().size(), 1U);
    EXPECT_EQ(asked, 0);
    EXPECT_TRUE(WebRequest::ContainsFailDownloadNames("icon_11"));
    EXPECT_FALSE(WebRequest::ContainsFailDownloadNames("11"));
    WebRequest::ResetFailDownloadNames();
    EXPECT_FALSE(WebRequest::ContainsFailDownloadNames("icon_11"));
}

TEST_F(Downloads, EndWithTheirToken)
{
    sandbox.Fail("assets/", {.delay = std::chrono::seconds(2)});
    engine::CancellationSource source;
    const auto task = WebRequest::Get(uri, {}, 10, source.Token());
    source.Cancel();
    // The answer is two seconds away, so the task has to end with Cancel itself.
    EXPECT_EQ(task.Status(), engine::TaskStatus::Canceled);
    EXPECT_EQ(asked, 0);
}

} // namespace

} // namespace k7n
