#pragma once

#include <string>
#include <vector>

namespace engine::desktop {

/// Asks the person in a small window and gives the answer's place in the list; 0 where nobody can be asked.
int Ask(bool isHeadless, const std::string& title, const std::string& text,
        const std::vector<std::string>& answers);

} // namespace engine::desktop
