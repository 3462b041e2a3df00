#pragma once

#include "client/frame/CardData.h"
#include "client/frame/SortFilterData.h"
#include "engine/core/Values.h"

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

struct CardListSceneDataPack
{
    bool UIIsFading = true;
};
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

/// A list keeps its pack, and opens the sort and filter screen with it each time.
struct CardSortFilterSceneDataPack
{
    /// Where the player left that screen; it writes this itself.
    struct Place
    {
        int ToggleIndex = 0;
        float VerticalNormalizedPosition = 1; ///< 1 is the top.
    };
    k7n::Card::SortFilterWinType SortFilterWinType{};
    std::vector<SortType> HideSortList;
    std::vector<FilterType> HideFilterList;
    std::vector<SortType> DisableSortList;
    std::vector<FilterType> DisableFilterList;
    bool HideFreeWord = false;
    engine::Shared<Place> place = Place{};
};
/// The presenter of a screen with such a list: told when new settings are saved.
class ICardSortFilterUpdater
{
public:
    virtual ~ICardSortFilterUpdater() = default;
    virtual void SortFilterUpdate() = 0;
};

} // namespace k7n::Card
