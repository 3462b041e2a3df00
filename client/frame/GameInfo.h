#pragma once

#include "client/frame/Mvp.h"

#include <cstdint>
#include <vector>

namespace k7n {

enum class GameInfoCode : std::uint8_t;

/// Brings parts of the player's data up to date.
class IGameInfo : public engine::Object
{
public:
    /// True once the sections have come and are merged. When they couldn't be had, a pop-up has said so.
    virtual Task<bool> Refresh(std::vector<GameInfoCode> sections) = 0;
    /// The same for players who lend a card.
    virtual Task<bool> RefreshSupportUsers() = 0;
};

} // namespace k7n
