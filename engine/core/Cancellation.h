#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <initializer_list>
#include <memory>
#include <utility>
#include <vector>

namespace engine {

/// Ends a task that was told to stop. Nobody reports it: stopping is not a fault.
class OperationCanceled : public std::exception
{
public:
    const char* what() const noexcept override { return "the operation was cancelled"; }
};

namespace detail {

struct CancellationState
{
    bool cancelled = false;
    std::uint64_t nextId = 1;
    std::vector<std::pair<std::uint64_t, std::function<void()>>> callbacks;
};

} // namespace detail

/// Calls back when its token is cancelled, for as long as this registration lives.
class CancellationRegistration
{
public:
    CancellationRegistration() = default;
    CancellationRegistration(std::weak_ptr<detail::CancellationState> state, std::uint64_t id)
        : state(std::move(state)), id(id)
    {
    }
    CancellationRegistration(CancellationRegistration&& other) noexcept { *this = std::move(other); }
    CancellationRegistration& operator=(CancellationRegistration&& other) noexcept;
    ~CancellationRegistration() { Release(); }
    void Release();

private:
    std::weak_ptr<detail::CancellationState> state;
    std::uint64_t id = 0;
};

/// Tells whether to stop. The default token never does.
class CancellationToken
{
public:
    CancellationToken() = default;
    explicit CancellationToken(std::shared_ptr<detail::CancellationState> state) : state(std::move(state)) {}

    bool IsCancellationRequested() const { return state && state->cancelled; }
    void ThrowIfCancellationRequested() const
    {
        if (IsCancellationRequested())
            throw OperationCanceled();
    }
    /// Calls at once if it is cancelled already.
    [[nodiscard]] CancellationRegistration Register(std::function<void()> callback) const;

private:
    std::shared_ptr<detail::CancellationState> state;
};

class CancellationSource
{
public:
    CancellationSource() : state(std::make_shared<detail::CancellationState>()) {}
    CancellationSource(const CancellationSource&) = delete;
    CancellationSource& operator=(const CancellationSource&) = delete;
    CancellationSource(CancellationSource&&) = default;
    CancellationSource& operator=(CancellationSource&&) = default;

    /// Is cancelled with the first of the tokens.
    static CancellationSource Linked(std::initializer_list<CancellationToken> tokens);

    CancellationToken Token() const { return CancellationToken(state); }
    bool IsCancellationRequested() const { return state->cancelled; }
    void Cancel();
    /// Cancels what runs and starts afresh: for "the newer request replaces the older".
    CancellationToken Renew();

private:
    explicit CancellationSource(std::shared_ptr<detail::CancellationState> state) : state(std::move(state)) {}

    std::shared_ptr<detail::CancellationState> state;
    std::vector<CancellationRegistration> links;
};

} // namespace engine
