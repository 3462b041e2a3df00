/*
 * Reads the cast, its groups and the loading tips from one XML file into flat vectors, and answers
 * lookups by searching them from the front. Load walks the document once, and ReadCharacter fills
 * each entry from the character's own attributes and those of its parent group. An error ends the
 * reading but keeps what was stored before it. Load leaves at least one character in the list, on
 * which FindByCharacterId relies.
 */
#include "client/frame/CharacterResourceData.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/math/Random.h"
#include "engine/scene/Palette.h"

#include <algorithm>
#include <pugixml.hpp>
#include <stdexcept>

namespace k7n {

namespace {

// Colours are required, unlike the texts, which simply stay empty when their attribute is absent.
// One that can't be read throws, and the handler in Load logs the character's name with the
// attribute's.
engine::Color ColorOf(const pugi::xml_node& node, const char* name)
{
    engine::Color color;
    if (!engine::TryReadColor(node.attribute(name).value(), color))
        throw std::runtime_error(std::string(node.attribute("name").value()) + " has no " + name);
    return color;
}

LocalCharacterResourceInfo ReadCharacter(const pugi::xml_node& node)
{
    const auto text = [&node](const char* name) { return std::string(node.attribute(name).value()); };
    LocalCharacterResourceInfo info;
    // A missing or non-numeric id or group code reads as 0, which is pugixml's default.
    info.characterId = static_cast<CharacterId>(node.attribute("id").as_uint());
    info.characterGroupCode = static_cast<CharacterGroupCode>(node.parent().attribute("code").as_uint());
    info.CharacterColor = ColorOf(node, "color");
    info.infomationColor = ColorOf(node, "informationColor");
    // Index 0 belongs to the age and 1 to the birthday.
    info.pointColor = {ColorOf(node, "ageColor"), ColorOf(node, "birthDayColor")};
    info.belongName = node.parent().attribute("name").value();
    info.singleWord = text("slogan");
    info.characterName_JP = text("name");
    info.characterName_En = text("nameEn");
    info.cvName = text("cv");
    info.birthDay = text("birthDay");
    info.age = text("age");
    info.profile = text("profile");
    info.bustUpChara_Img = text("bustUp");
    info.lifeSizeChara_Img = text("lifeSize");
    info.characterIllustPos.x = node.attribute("listX").as_float();
    // The position among the group's child nodes, counted from 0 and starting again in each group:
    // the third child gets 2. Any other element placed before a character would shift it.
    info.sortOrder = static_cast<int>(std::distance(node.parent().begin(), pugi::xml_node_iterator(node)));
    return info;
}

} // namespace

engine::Own<CharacterResourceData> CharacterResourceData::Load()
{
    constexpr const char* file = "characters/Characters.xml";
    auto data = engine::New<CharacterResourceData>();
    try {
        const engine::Bytes bytes = engine::ReadContent(file);
        pugi::xml_document document;
        // pugixml reports malformed XML through its result instead of throwing, so it is turned
        // into an exception to reach the same handler as a failed read.
        if (const auto result = document.load_buffer(bytes.data(), bytes.size()); !result)
            throw std::runtime_error(result.description());
        const pugi::xml_node root = document.document_element();
        for (const pugi::xml_node& tip : root.child("tips").children("tip"))
            data->tipsDataList.emplace_back(tip.text().get());
        for (const pugi::xml_node& group : root.children("group")) {
            const auto code = static_cast<CharacterGroupCode>(group.attribute("code").as_uint());
            data->affiliationResourceMap.push_back({code, group.attribute("emblem").value()});
            for (const pugi::xml_node& character : group.children("character"))
                data->characterResourceMap.push_back(ReadCharacter(character));
        }
    } catch (const std::exception& e) {
        engine::LogError(std::string(file) + ": " + e.what());
    }
    // Reached after an unreadable file as well as after one without characters. FindByCharacterId
    // may call front(), which is undefined on an empty vector, so one blank entry goes in, with
    // the two point colours that users of the list may index.
    if (data->characterResourceMap.empty()) {
        LocalCharacterResourceInfo& nobody = data->characterResourceMap.emplace_back();
        nobody.characterId = CharacterId::Character01;
        nobody.pointColor.resize(2);
    }
    return data;
}

// Tries the id itself, then Character01, then whichever character was read first, so there is
// always something to refer to.
const LocalCharacterResourceInfo& CharacterResourceData::FindByCharacterId(CharacterId characterId) const
{
    const auto find = [this](CharacterId id) {
        return std::ranges::find(characterResourceMap, id, &LocalCharacterResourceInfo::characterId);
    };
    auto found = find(characterId);
    if (found == characterResourceMap.end())
        found = find(CharacterId::Character01);
    return found == characterResourceMap.end() ? characterResourceMap.front() : *found;
}

// The pointers lead into characterResourceMap and dangle once that vector grows or this object
// goes. An unknown group gives an empty list.
std::vector<const LocalCharacterResourceInfo*>
CharacterResourceData::FindCharacterResourceDataByCharacterGroupCode(CharacterGroupCode code) const
{
    std::vector<const LocalCharacterResourceInfo*> members;
    for (const LocalCharacterResourceInfo& info : characterResourceMap) {
        if (info.characterGroupCode == code)
            members.push_back(&info);
    }
    return members;
}

const LocalAffiliationResourceInfo*
CharacterResourceData::FindByCharacterGroupCode(CharacterGroupCode characterGroupCode) const
{
    const auto found = std::ranges::find(affiliationResourceMap, characterGroupCode,
                                         &LocalAffiliationResourceInfo::characterGroupCode);
    return found == affiliationResourceMap.end() ? nullptr : &*found;
}

std::string CharacterResourceData::GetTips() const
{
    return tipsDataList.empty() ? std::string() : engine::Random::Common().OneOf(tipsDataList);
}

} // namespace k7n
