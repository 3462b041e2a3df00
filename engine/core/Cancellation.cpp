/*
 * Carries a stop signal from a source to the holders of its tokens, through one shared state with
 * a flag and a callback list. Tokens add callbacks, registrations take theirs out again, and
 * cancelling runs those still listed, once.
 */
#include "engine/core/Cancellation.h"

#include <algorithm>

namespace engine {

CancellationRegistration& CancellationRegistration::operator=(CancellationRegistration&& other) noexcept
{
    if (this != &other) {
        Release();
        state = std::move(other.state);
        // With id 0 the moved-from registration releases nothing when it dies.
        id = std::exchange(other.id, 0);
    }
    return *this;
}

void CancellationRegistration::Release()
{
    if (id == 0)
        return;
    if (const auto shared = state.lock())
        std::erase_if(shared->callbacks, [this](const auto& entry) { return entry.first == id; });
    id = 0;
}

CancellationRegistration CancellationToken::Register(std::function<void()> callback) const
{
    if (!state || !callback)
        return {};
    if (state->cancelled) {
        callback();
        return {};
    }
    const std::uint64_t id = state->nextId++;
    state->callbacks.emplace_back(id, std::move(callback));
    return {state, id};
}

CancellationSource CancellationSource::Linked(std::initializer_list<CancellationToken> tokens)
{
    CancellationSource source;
    for (const CancellationToken& token : tokens) {
        // Weak, because the token's state holds this callback and would otherwise keep the linked
        // state alive.
        std::weak_ptr<detail::CancellationState> weak = source.state;
        source.links.push_back(token.Register([weak] {
            if (const auto shared = weak.lock())
                CancellationSource(shared).Cancel();
        }));
    }
    return source;
}

void CancellationSource::Cancel()
{
    // A callback may destroy this source, so a local owner keeps the state.
    const auto keep = state;
    // The flag goes up before the callbacks run, so one registered meanwhile is called at once
    // instead of joining the list.
    if (std::exchange(keep->cancelled, true))
        return;
    // A callback may release others, so each is taken out before it runs.
    while (!keep->callbacks.empty()) {
        const auto callback = std::move(keep->callbacks.front().second);
        keep->callbacks.erase(keep->callbacks.begin());
        callback();
    }
}

CancellationToken CancellationSource::Renew()
{
    // Whoever is cancelled may renew it once more, or end the object to which it belongs.
    CancellationSource before = std::exchange(*this, CancellationSource());
    // Taken before cancelling, as a callback may destroy or renew this source.
    const CancellationToken token = Token();
    before.Cancel();
    return token;
}

} // namespace engine
