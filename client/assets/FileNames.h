#pragma once

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

namespace k7n {

/// For lists of files to fetch, in the order of the rows that name them. Some rows name none.
inline void AddOnce(std::vector<std::string>& names, std::string name)
{
    if (!name.empty() && std::ranges::count(names, name) == 0)
        names.push_back(std::move(name));
}

} // namespace k7n
