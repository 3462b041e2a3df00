#pragma once

#include <vector>

namespace k7n {
class ICharacterUtil;
class ITable;
struct MstHomeBanner;
} // namespace k7n

namespace k7n::Home {

/// The banners of the home screen's list that lead somewhere now.
std::vector<const MstHomeBanner*> GetValidHomeBannerList(const ITable& table, ICharacterUtil& characterUtil);

} // namespace k7n::Home
