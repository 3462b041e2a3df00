/*
 * Looks up a request header by name, whatever the case of its letters, and gives an empty view if
 * there is none.
 */
#include "sandbox/game/Request.h"

#include <strings.h>

#include <algorithm>

namespace k7n {

std::string_view SandboxRequest::Header(std::string_view name) const
{
    const auto found = std::ranges::find_if(headers, [&](const auto& header) {
        // Equal sizes keep "Host" from matching "Hostname", and the explicit length is needed
        // because a string_view may lack a closing zero.
        return header.first.size() == name.size() &&
               strncasecmp(header.first.data(), name.data(), name.size()) == 0;
    });
    return found == headers.end() ? std::string_view{} : std::string_view(found->second);
}

} // namespace k7n
