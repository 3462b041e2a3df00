#pragma once

#include <utility>

namespace engine {

/// Keeps what is under way from being begun a second time, until the end of the scope:
///
///     const Once turn(isSaving);
///     if (!turn)
///         co_return;
///
/// The flag must live as long, as a member does in a coroutine of its object.
class Once
{
public:
    explicit Once(bool& flag) : flag(std::exchange(flag, true) ? nullptr : &flag) {}
    Once(const Once&) = delete;
    Once& operator=(const Once&) = delete;
    ~Once()
    {
        if (flag)
            *flag = false;
    }
    explicit operator bool() const { return flag != nullptr; }

private:
    bool* flag;
};

} // namespace engine
