#pragma once

#include "client/frame/CardData.h"

#include <vector>

/// What the card screens are opened with.
namespace k7n::Card {

enum class OpenTabType : std::int32_t
{
    Status = 0,
    CardLv = 1,
    StoryLv = 2,
    SkillLv = 3,
    Revision = 4,
    LimitBreak = 5
};
enum class CardSelectorLayout : std::int32_t
{
    Default = 0,
    NotShowParam = 1
};
enum class CardSelectorSceneHeaderTextType : std::int32_t
{
    Default = 0,
    ProfileSupport = 1
};
/// Whose sort and filter settings a list uses.
enum class SortFilterWinType : std::int32_t;

struct CardDetailsSceneDataPack
{
    Own<k7n::CardData> CardData;
    bool IsPlayOpenSE = false;
};
struct CardDetailsCostumeSceneDataPack
{
    k7n::CharacterCardId CharacterCardId{};
};
struct CardEnhanceSceneDataPack
{
    k7n::CharacterCardId CharacterCardId{};
    k7n::Card::OpenTabType OpenTabType{};
    bool UIIsFading = false;
};
struct CardFullScreenSceneDataPack
{
    Own<k7n::CardData> CardData;
};
struct WaittingRoomSceneDataPack
{
    bool ForceHistoryReturn = false; ///< Going back also closes what lies on top.
    bool UIisFading = false;
};
struct CardSelectorSceneDataPack
{
    k7n::CharacterCardId CharacterCardId{};
    std::vector<k7n::CharacterCardId> SettingCharacterCardIdList;
    k7n::Card::SortFilterWinType SortFilterWinType{};
    CardSelectorLayout CardSelecterLayout{};
    CharacterId HeaderCharacterId{};
    CharacterId FilterCharacterId{};
    EventId eventId{};
    CardSelectorSceneHeaderTextType TextType{};
    bool IsLeader = false;
};

} // namespace k7n::Card
