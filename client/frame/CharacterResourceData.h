#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Texture.h"
#include "engine/math/Math.h"
#include "schema/enums/Characters.h"

#include <string>
#include <string_view>
#include <vector>

namespace k7n {

/// One character as the app itself knows it, without master data.
struct LocalCharacterResourceInfo
{
    CharacterId characterId{};
    CharacterGroupCode characterGroupCode{};
    engine::Color CharacterColor;
    engine::Color infomationColor;
    std::vector<engine::Color> pointColor; ///< At least two.
    std::string belongName;
    std::string singleWord; ///< The slogan.
    std::string characterName_JP;
    std::string characterName_En;
    std::string cvName;
    std::string birthDay;
    std::string age;
    std::string profile;
    std::string lifeSizeChara_Img; ///< Names of built-in pictures.
    std::string bustUpChara_Img;
    std::string cvFileName;
    int sortOrder = 0;
    engine::Vec2 nameLabelPos;
    engine::Vec2 characterIllustPos;
    engine::Vec2 storyCharacterIllustPos;
    engine::Vec2 storyCharacterIllustPosLargeScreen;
    engine::Vec2 tapAreaInitPos;
    engine::Vec2 tapAreaSize;
};

struct LocalAffiliationResourceInfo
{
    CharacterGroupCode characterGroupCode{};
    std::string affiliation_Img;
};

/// What ships with the app about its cast and departments, and the tips of the loading screens.
class CharacterResourceData final : public engine::Object
{
public:
    std::vector<std::string> initializeDownloadDataList;
    std::vector<std::string> tipsDataList;
    /// In the order in which screens list them.
    std::vector<LocalCharacterResourceInfo> characterResourceMap;
    std::vector<LocalAffiliationResourceInfo> affiliationResourceMap;

    /// The app's own: "characters/Characters.xml". A mistake in it is logged, and the rest is read.
    static engine::Own<CharacterResourceData> Load();

    /// The first character's for anybody who isn't listed.
    const LocalCharacterResourceInfo& FindByCharacterId(CharacterId characterId) const;
    std::vector<const LocalCharacterResourceInfo*>
    FindCharacterResourceDataByCharacterGroupCode(CharacterGroupCode code) const;
    /// None for a department without an emblem.
    const LocalAffiliationResourceInfo* FindByCharacterGroupCode(CharacterGroupCode characterGroupCode) const;
    /// A random one; empty if there is none.
    std::string GetTips() const;
};

} // namespace k7n
