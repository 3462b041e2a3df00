/*
 * Reads values out of a page's XML document and writes positions back into it. The helper
 * functions find elements by the names that belong to the enum values, and the convert functions
 * turn an element into text, numbers, vectors or colours. Numbers are read through one template
 * that throws on text it can't parse, so callers get either a value or an exception.
 */
#include "game/news/NewsDocument.h"

#include "client/ui/pages/LayoutText.h"

#include <array>
#include <charconv>
#include <stdexcept>

namespace k7n::News {

namespace {

// The view points into the document's own memory, so it is good only while the document lives and
// the text is unchanged.
std::string_view Text(pugi::xml_node element)
{
    return Pages::WUNStringOperation::Trim(element.text().get());
}

template <class T>
T Number(pugi::xml_node element)
{
    const std::string_view text = Text(element);
    const auto number = Pages::WUNStringOperation::ParseNumber<T>(text);
    if (!number)
        throw std::invalid_argument("not a number: " + std::string(text));
    return *number;
}

} // namespace

pugi::xml_node NewsCreateToolHelper::FindSystemInfo(pugi::xml_node tree, SystemInfoType type)
{
    // Indexed by the enum's value, so the order must match SystemInfoType: PARENTINSTANCEID is 1
    // and finds "ParentInstanceID".
    constexpr std::array names{"InstanceId", "ParentInstanceID", "Layer", "Hierarchy", "UIPreSet", "Offset"};
    for (const pugi::xml_node info : tree.children("SystemInfo")) {
        if (const pugi::xml_node found = info.child(names.at(static_cast<std::size_t>(type))))
            return found;
    }
    // An empty handle, which tests as false.
    return {};
}

std::vector<pugi::xml_node> NewsCreateToolHelper::FindBySettingInfo(pugi::xml_node root, SettingType type)
{
    constexpr std::array names{"Window",
                               "NoticeId",
                               "NoticeType",
                               "PickUpIds",
                               "GachaId",
                               "Version",
                               "GachaPickUpLotteryIds",
                               "GachaPickUpTitles"};
    // Both lists are gathered across all Setting elements. A Window with two child elements
    // holding 600 and 1200 gives those two; a Version with just the text 3 gives itself. One child
    // element anywhere is enough to drop the named ones.
    std::vector<pugi::xml_node> named, inner;
    for (const pugi::xml_node setting : root.children("Setting")) {
        for (const pugi::xml_node element : setting.children(names.at(static_cast<std::size_t>(type)))) {
            named.push_back(element);
            for (const pugi::xml_node child : element.children()) {
                if (child.type() == pugi::node_element)
                    inner.push_back(child);
            }
        }
    }
    return inner.empty() ? named : inner;
}

int NewsCreateToolHelper::GetNumber(pugi::xml_node root, SettingType type)
{
    const auto found = FindBySettingInfo(root, type);
    // An empty handle has no text, so a missing setting ends in the exception of Number and
    // front() isn't called on an empty list.
    return Number<int>(found.empty() ? pugi::xml_node() : found.front());
}

engine::Vec2 NewsCreateToolHelper::GetWindowSetting(pugi::xml_node root)
{
    const auto found = FindBySettingInfo(root, SettingType::WINDOW);
    if (found.size() < 2)
        throw std::invalid_argument("the page has no size");
    // First is the width, last the height: 600 and 1200 give {600, 1200}. Anything between them is
    // ignored.
    return {Number<float>(found.front()), Number<float>(found.back())};
}

std::string ConvertManager::XMLConvertToString(pugi::xml_node element)
{
    // An element has no text of its own, only its child nodes do. They are joined in document
    // order, so "a", an element with "b", and "c" become "abc".
    std::string text = element.type() == pugi::node_element ? "" : element.value();
    for (const pugi::xml_node child : element.children()) {
        if (child.type() != pugi::node_comment && child.type() != pugi::node_pi)
            text += XMLConvertToString(child);
    }
    return text;
}

int ConvertManager::XMLConvertToInt(pugi::xml_node element)
{
    return Number<int>(element);
}

engine::Vec2 ConvertManager::XMLConvertToVector3(pugi::xml_node element)
{
    // A missing element gives the default vector, but one that is there needs both x and y.
    return element ? engine::Vec2{Number<float>(element.child("x")), Number<float>(element.child("y"))}
                   : engine::Vec2();
}

void ConvertManager::Vector3ConvertToXML(pugi::xml_node element, engine::Vec2 value)
{
    if (!element)
        return;
    // Depth is written as 0, so the element needs a z child, too: {1.5, 2} becomes "1.5", "2" and
    // "0".
    for (const auto& [name, number] :
         {std::pair("x", value.x), std::pair("y", value.y), std::pair("z", 0.0F)}) {
        std::array<char, 32> text{}; // Ends with a zero.
        // The last byte is kept out of the range because to_chars writes no terminator.
        std::to_chars(text.data(), text.data() + text.size() - 1, number);
        if (!element.child(name).text().set(text.data()))
            throw std::invalid_argument("an element without its numbers");
    }
}

engine::Color ConvertManager::XMLConvertToVector4(pugi::xml_node element)
{
    if (!element)
        return {};
    return {Number<float>(element.child("x")), Number<float>(element.child("y")),
            Number<float>(element.child("z")), Number<float>(element.child("w"))};
}

} // namespace k7n::News
