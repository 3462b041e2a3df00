#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <pugixml.hpp>
#include <string>
#include <utility>
#include <vector>

/// The XML form of a page, for those who write the news: what its elements say.
namespace k7n::News {

enum class SystemInfoType : std::int32_t
{
    INSTANCEID,
    PARENTINSTANCEID, ///< "-1" for what stands on the page itself.
    LAYER,
    HIERARCHY, ///< Parts are built level by level.
    UI_PRESET,
    OFFSET
};

/// Of the whole page.
enum class SettingType : std::int32_t
{
    WINDOW, ///< Width and height.
    NOTICE_ID,
    NOTICETYPE,
    PICKUP_IDS,
    GACHA_ID,
    VERSION,
    GACHA_PICKUPLOTTERY_IDS,
    GACHA_PICKUPTITLES
};

namespace NewsCreateToolHelper {

pugi::xml_node FindSystemInfo(pugi::xml_node tree, SystemInfoType type);
/// What an element of this kind holds, or the element itself when it holds only a text.
std::vector<pugi::xml_node> FindBySettingInfo(pugi::xml_node root, SettingType type);
/// The first of them as a number. Throws when there is none.
int GetNumber(pugi::xml_node root, SettingType type);
engine::Vec2 GetWindowSetting(pugi::xml_node root);

} // namespace NewsCreateToolHelper

/// Between elements and values. A child that isn't there throws.
namespace ConvertManager {

/// All text in it, however deep.
std::string XMLConvertToString(pugi::xml_node element);
int XMLConvertToInt(pugi::xml_node element);
/// Without its depth, which pages don't have.
engine::Vec2 XMLConvertToVector3(pugi::xml_node element);
void Vector3ConvertToXML(pugi::xml_node element, engine::Vec2 value);
/// White without an element.
engine::Color XMLConvertToVector4(pugi::xml_node element);

} // namespace ConvertManager

} // namespace k7n::News
