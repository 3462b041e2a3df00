#pragma once

#include "engine/core/Delegate.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Missions.h"
#include "schema/messages/Login.h"

#include <vector>

/// What the windows of login bonuses are opened with. A fade time is in seconds.
namespace k7n::Home {

/// The bonuses of a login, which are shown one after another. Ids of 0, empty lists and missing results stand
/// for none.
struct LoginBonusSceneDataPack
{
    k7n::LoginBonusDailyId LoginBonusDailyId{};
    std::uint8_t LoginBonusDailySequence = 0;
    k7n::LoginBonusTotalId LoginBonusTotalId{};
    engine::List<engine::Shared<LoginBonusSpecialResult>> LoginBonusSpecialResultList;
    engine::Shared<k7n::LoginBonusCharacterBirthdayResult> LoginBonusCharacterBirthdayResult;
    engine::Shared<k7n::LoginBonusUserBirthdayResult> LoginBonusUserBirthdayResult;
    engine::Delegate<void()> OnCovered; ///< Their black ground lies over everything now.
};
struct DailyLoginBonusSceneDataPack
{
    k7n::LoginBonusDailyId LoginBonusDailyId{};
    std::uint8_t LoginBonusDailySequence = 0;
    float BackgroundFadeTime = 0;
};
struct TotalLoginBonusSceneDataPack
{
    k7n::LoginBonusTotalId LoginBonusTotalId{};
    float BackgroundFadeTime = 0;
};
struct GeneralSpecialLoginBonusSceneDataPack
{
    std::vector<LoginBonusSpecialId>
        AllLoginBonusSpecialIds; ///< Only when the screen is opened for the first.
    k7n::LoginBonusSpecialId LoginBonusSpecialId{};
    std::vector<std::uint32_t> LoginBonusDailySequences;
    float BackgroundFadeTime = 0;
    bool IsLastGeneralSpecialLoginBonus = false;
};
struct SpecialSpecialLoginBonusSceneDataPack
{
    k7n::LoginBonusSpecialId LoginBonusSpecialId{};
    std::vector<std::uint32_t> LoginBonusDailySequences;
};
struct CharacterBirthdayLoginBonusSceneDataPack
{
    std::vector<std::uint32_t> LoginDays;
    k7n::CharacterId CharacterId{};
    int Year = 0;
    float BackgroundFadeTime = 0;
};
struct UserBirthdayLoginBonusSceneDataPack
{
    int Year = 0;
    float BackgroundFadeTime = 0;
};

} // namespace k7n::Home
