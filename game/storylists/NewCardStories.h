#pragma once

#include "engine/core/Task.h"

namespace k7n {
class IApiManager;
class ITable;
class IUserData;
} // namespace k7n

namespace k7n::Story {

/// The answers that bring a card say nothing of its story, which is open from then on. So the lists ask for
/// it.
engine::Task<> AskForNewCardStories(IApiManager& apiManager, const ITable& table, const IUserData& userData);

} // namespace k7n::Story
