#include "sandbox/Server.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>

int main()
{
    try {
        sigset_t ends;
        sigemptyset(&ends);
        sigaddset(&ends, SIGINT);
        sigaddset(&ends, SIGTERM);
        sigprocmask(SIG_BLOCK, &ends, nullptr);
        const k7n::Sandbox sandbox({.port = 8707, .logsRequests = true});
        std::printf("%s\n", sandbox.Url().c_str());
        std::fflush(stdout);
        int signal = 0;
        sigwait(&ends, &signal);
        return EXIT_SUCCESS;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "k7n-sandbox: %s\n", e.what());
        return EXIT_FAILURE;
    }
}
