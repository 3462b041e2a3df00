/*
 * Plain values that carry what a story menu or an encyclopedia page needs to open: which
 * character, card, chapter or event, and in some cases how it was reached or whether its interface
 * is animated. Nothing here checks them, and a field left out keeps its default, so whoever fills
 * a pack must set the ids.
 */
#pragma once

#include "schema/enums/Cards.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Events.h"
#include "schema/enums/Stories.h"

/// What the story menus and the character encyclopedia are opened with.
namespace k7n::Story {

// Counting starts at 1, so a value-initialized openType (0) matches none of these.
enum class CharacterSelectOpenType : std::int32_t
{
    CharacterCard = 1,
    Character = 2,
    LongLoading = 3,
    SRSelect = 4
};
struct StoryCharacterSelectSceneDataPack
{
    CharacterSelectOpenType openType{};
    CharacterGroupCode characterGroupCode{}; ///< That is shown. 0 at first: the one that was shown last.
};
struct CharacterCardStorySelectSceneDataPack
{
    CharacterId characterId{};
    CharacterCardId selectedCardId{};
    CharacterCardId initialSelectedCardId{};
};
struct CharacterCardStorySubSelectSceneDataPack
{
    CharacterCardId characterCardId{};
};
struct CharacterStorySelectSceneDataPack
{
    CharacterId characterId{};
    bool needShowUIAnimation = false;
};
struct MainStorySubSelectSceneDataPack
{
    MainStoryThreadNo mainStoryThreadNo{};
    MainStoryChapterNo mainStoryChapterNo{};
    bool needShowUIAnimation = false;
};
struct EventStorySubSelectSceneDataPack
{
    EventId eventId{};
    bool needShowUIAnimation = false;
};
enum class StoryUnlockSceneType : std::int32_t
{
    Default = 0,
    AutoProcess = 1
};
struct StoryUnlockSceneDataPack
{
    // The member bears its type's name and hides it inside the struct, hence the qualified type.
    k7n::Story::StoryUnlockSceneType StoryUnlockSceneType{};
};

} // namespace k7n::Story

namespace k7n::StaffData {

struct StaffDataSceneDataPack
{
    k7n::CharacterId CharacterId{};
};
struct StaffDataNiceBonusSceneDataPack
{
    k7n::CharacterId CharacterId{};
};
// No entry is 0 here either: a gallery pack has to be given its openType.
enum class StaffDataCardOpenType : std::int32_t
{
    Gallery = 1,
    Voice = 2
};
struct StaffDataGallerySceneDataPack
{
    CharacterId characterId{};
    bool isShowUnlock = false;
    StaffDataCardOpenType openType{};
};
struct StaffDataGalleryImageSceneDataPack
{
    k7n::CharacterCardId CharacterCardId{};
};
struct StaffDataVoiceSceneDataPack
{
    bool IsNotReturnFromGachaAnimationScene = true; ///< False while the cards' tab is shown.
    bool UIIsFading = false;
    k7n::CharacterId CharacterId{};
};
struct StaffDataCostumeSceneDataPack
{
    k7n::CharacterId CharacterId{};
    bool UIIsFading = false;
};
// Not interchangeable with CharacterSelectOpenType: LongLoading is 2 here and 3 there, SRSelect 3
// and 4, so a cast would pick the wrong entry.
enum class StaffDataProfileOpenType : std::int32_t
{
    Default = 0,
    CharacterStory = 1,
    LongLoading = 2,
    SRSelect = 3
};
struct StaffDataProfileSceneDataPack
{
    CharacterId CurrentCharacterId{};
    StaffDataProfileOpenType OpenType{};
};
struct PuppetSidewaysSceneDataPack
{
    k7n::CostumeModelId CostumeModelId{};
};

} // namespace k7n::StaffData
