/*
 * Writes each log line to standard error and then hands it to the installed listeners, while
 * errors are counted apart so that the number stays right whatever is switched off.
 */
#include "engine/core/Log.h"

#include <atomic>
#include <cstdio>
#include <map>
#include <mutex>

namespace engine {

namespace {

std::mutex listenersLock;
std::map<int, LogListener> listeners;
int nextListener = 1;
std::atomic<bool> enabled = true;
std::atomic<int> errors = 0;

const char* Label(LogLevel level)
{
    switch (level) {
    case LogLevel::Info:
        return "info";
    case LogLevel::Warning:
        return "warning";
    case LogLevel::Error:
        return "error";
    }
    return "";
}

} // namespace

void Log(LogLevel level, std::string_view message)
{
    if (level == LogLevel::Error)
        ++errors;
    if (enabled || level == LogLevel::Error)
        std::fprintf(stderr, "%s: %.*s\n", Label(level), static_cast<int>(message.size()), message.data());
    // The mutex stays locked during the calls, so a listener must not log, add or remove listeners
    // itself. In return, a listener is no longer running once RemoveLogListener has come back.
    const std::lock_guard guard(listenersLock);
    for (const auto& [id, listener] : listeners)
        listener(level, message);
}

void SetLogEnabled(bool value)
{
    enabled = value;
}

int LoggedErrorCount()
{
    return errors;
}

int AddLogListener(LogListener listener)
{
    const std::lock_guard guard(listenersLock);
    listeners.emplace(nextListener, std::move(listener));
    return nextListener++;
}

void RemoveLogListener(int id)
{
    const std::lock_guard guard(listenersLock);
    listeners.erase(id);
}

} // namespace engine
