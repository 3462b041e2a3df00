/*
 * Starts a program with posix_spawn, sends its output to a file and follows it until it ends.
 * IsRunning and Wait both collect the end through waitpid and keep it in status, which the other
 * methods consult before they touch the process id.
 */
#pragma once

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

namespace k7n {

/// Another program, which can be killed, and ends with this one at the latest. What it writes goes to a file.
class Process
{
public:
    Process(std::vector<std::string> command, std::filesystem::path output,
            const std::vector<std::string>& variables = {})
        : output(std::move(output))
    {
        // "/proc/self/exe" is this program.
        command.front() = std::filesystem::canonical(command.front()).string();
        // setpriv replaces itself with the program, so id is the program's own.
        command.insert(command.begin(), {"/usr/bin/setpriv", "--pdeathsig=KILL", "--"});
        std::vector<char*> arguments;
        for (std::string& word : command)
            arguments.push_back(word.data());
        arguments.push_back(nullptr);
        std::vector<char*> environment;
        for (const std::string& variable : variables)
            environment.push_back(const_cast<char*>(variable.c_str()));
        // The given variables come first, because getenv takes the first of two with the same
        // name.
        for (char** variable = environ; *variable; ++variable)
            environment.push_back(*variable);
        environment.push_back(nullptr);

        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, this->output.c_str(),
                                         O_WRONLY | O_CREAT | O_TRUNC, 0600);
        // Must follow the opening of the file, as it duplicates that descriptor.
        posix_spawn_file_actions_adddup2(&actions, STDOUT_FILENO, STDERR_FILENO);
        const int error =
            posix_spawn(&id, arguments[0], &actions, nullptr, arguments.data(), environment.data());
        posix_spawn_file_actions_destroy(&actions);
        if (error != 0)
            throw std::runtime_error("can't start " + command.front());
    }
    Process(const Process&) = delete;
    Process& operator=(const Process&) = delete;
    ~Process()
    {
        // Wait collects the killed process, which would otherwise stay as a zombie.
        Kill();
        Wait();
    }

    bool IsRunning()
    {
        // With WNOHANG, waitpid gives 0 while the program runs. A process can be collected once,
        // hence the check of status.
        if (int end = 0; !status && waitpid(id, &end, WNOHANG) == id)
            status = end;
        return !status;
    }
    void Kill()
    {
        // Once collected, the id may belong to another process.
        if (!status)
            kill(id, SIGKILL);
    }
    /// Until it has ended; gives what it ended with, or nothing if it was killed.
    std::optional<int> Wait()
    {
        if (!status)
            waitpid(id, &status.emplace(), 0);
        // An exit with 3 gives 3; an end by signal gives nothing.
        return WIFEXITED(*status) ? std::optional(WEXITSTATUS(*status)) : std::nullopt;
    }

    /// The first line that it writes, waited for.
    std::string FirstLine()
    {
        while (true) {
            // Asked before reading: a program that writes and ends in between is then read once
            // more.
            const bool wasRunning = IsRunning();
            std::ifstream file(output);
            std::string line;
            // Reaching the end of the file means that the newline is still to come.
            if (std::getline(file, line) && !file.eof())
                return line;
            if (!wasRunning)
                throw std::runtime_error("the program has ended without a word");
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

private:
    std::filesystem::path output;
    pid_t id = 0;
    std::optional<int> status;
};

} // namespace k7n
