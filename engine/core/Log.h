#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel
{
    Info,
    Warning,
    Error
};

/// Writes a line to the engine log (standard error unless a sink is set). Callable from any thread.
void Log(LogLevel level, std::string_view message);
inline void LogInfo(std::string_view message)
{
    Log(LogLevel::Info, message);
}
inline void LogWarning(std::string_view message)
{
    Log(LogLevel::Warning, message);
}
inline void LogError(std::string_view message)
{
    Log(LogLevel::Error, message);
}

/// Errors are always written; the rest can be switched off.
void SetLogEnabled(bool enabled);

/// How many errors were logged since the start: a headless run fails on them.
int LoggedErrorCount();

/// Also gets every line, for as long as it is installed. Called on the thread that logs.
using LogListener = std::function<void(LogLevel, std::string_view)>;
int AddLogListener(LogListener listener);
void RemoveLogListener(int id);

} // namespace engine
