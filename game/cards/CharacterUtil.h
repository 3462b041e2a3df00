/*
 * Declares the character lookups behind ICharacterUtil: names, costume files, departments, looks,
 * birthdays and what a character opens. Many come as overload pairs, where the one taking a card,
 * character or location finds an id or code and passes it to the other. It has no fields but the
 * injected services, so answers follow the tables and the time of the call.
 */
#pragma once

#include "client/frame/services/Cards.h"

namespace k7n {

class ITable;
class ITextUtil;
class IUserData;

class CharacterUtil final : public ICharacterUtil
{
public:
    std::string GetCharacterJpnName(CharacterCardId id) override;
    std::string GetCharacterJpnName(CharacterId id) override;
    std::string GetCharacterEngNameWithLineBreaks(CharacterId id, std::string_view sceneName) override;
    std::pair<std::string, float> GetKernedCharacterEngName(CharacterId id) override;

    // Goes by what the user has put on the character at this location; the overload below takes
    // the costume itself.
    std::string GetMiniCharacterFilename(CostumeMiniSettingLocationCode location, CharacterId id) override;
    std::string GetMiniCharacterFilename(CostumeMiniId id) override;
    std::string GetPuppetFilename(CostumeModelSettingLocationCode location, CharacterId id) override;
    std::string GetPuppetFilename(CostumeModelId id) override;

    std::string GetCharacterAffiliation(CharacterId id) override;
    std::string GetCharacterAffiliation(CharacterGroupCode code) override;
    engine::Color GetCharacterGroupColor(CharacterGroupCode code) override;
    // Throws if the department has nobody, whereas GetCharacterIdsInGroup returns an empty list.
    CharacterId GetFirstCharacterIdInGroup(CharacterGroupCode code) override;
    std::vector<CharacterId> GetCharacterIdsInGroup(CharacterGroupCode code) override;

    engine::Color GetCharacterColor(CharacterId id) override;
    const TwoColorsGradient* GetCharacterSkillGradient(CharacterId id) override;
    const MstCharacter* GetMstCharacter(CharacterId id) override;

    CharacterId CharacterBirthDayExists() override;
    // Both ends belong to the span; an unknown character gets two default dates.
    std::pair<engine::DateTime, engine::DateTime> CharacterBirthDayDate(CharacterId id) override;
    BirthdayStatus GetBirthdayPassingType(CharacterId id) override;

    bool PersonalStoryIsActive(CharacterId id) override;
    CastSongStages GetCastSongStagesDic(CharacterId id) override;

private:
    /// In capitals, the given name first; empty for anybody unknown.
    std::string EnglishName(CharacterId id) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
};

} // namespace k7n
