/*
 * Keeps lookup tables as plain lists on components: model size and height by screen, face
 * distance, position and scale by character. Reads and writes go mostly through the templates
 * Find, Set and Pairs, which take pointers to members so that differing entry types can share one
 * linear search. A key that isn't listed is answered differently by the two kinds: the screen
 * tables give a constant, the character tables give their first entry. The order of a character
 * list therefore matters, not just its content.
 */
#include "client/models/PuppetPlacement.h"

#include <algorithm>

namespace k7n {

REGISTER_COMPONENT(PuppetSceneSizeOffsetData)
REGISTER_COMPONENT(PuppetSceneYOffsetData)
REGISTER_COMPONENT(PuppetFaceDistanceFromCenterData)
REGISTER_COMPONENT(PuppetCharacterPosAndScaleData)

namespace {

/// The lists of all three are pairs of a key and a value; the first entry of a key counts.
template <class Entry, class Key, class Value>
Value Find(const std::vector<Entry>& list, Key Entry::*key, Value Entry::*value, Key wanted, Value otherwise)
{
    const auto found = std::ranges::find(list, wanted, key);
    return found == list.end() ? otherwise : (*found).*value;
}

// Changes the entry that Find would read, so a value set here is what the getters return next.
// Where a list already holds a key twice, the later entry stays as it was and stays unread.
template <class Entry, class Key, class Value>
void Set(std::vector<Entry>& list, Key Entry::*key, Value Entry::*value, Key wanted, Value to)
{
    auto found = std::ranges::find(list, wanted, key);
    if (found == list.end()) {
        // The iterator is taken anew from insert, since growing the vector may invalidate the old
        // one.
        found = list.insert(list.end(), Entry{});
        (*found).*key = wanted;
    }
    (*found).*value = to;
}

// Copies in list order and keeps repeated keys, so feeding the result to a setter for lists can
// give another value than Find: there the last pair of a key wins.
template <class Entry, class Key, class Value>
std::vector<std::pair<Key, Value>> Pairs(const std::vector<Entry>& list, Key Entry::*key, Value Entry::*value)
{
    std::vector<std::pair<Key, Value>> pairs;
    for (const Entry& entry : list)
        pairs.emplace_back(entry.*key, entry.*value);
    return pairs;
}

} // namespace

float PuppetSceneSizeOffsetData::GetSizeOffsetByPuppetScene(k7n::PuppetScene scene) const
{
    return Find(sizeOffsetDataList, &SizeOffsetData::PuppetScene, &SizeOffsetData::SizeOffset, scene,
                Default);
}
void PuppetSceneSizeOffsetData::SetSizeOffsetData(k7n::PuppetScene scene, float sizeOffset)
{
    Set(sizeOffsetDataList, &SizeOffsetData::PuppetScene, &SizeOffsetData::SizeOffset, scene, sizeOffset);
}
void PuppetSceneSizeOffsetData::SetSizeOffsetDataList(
    const std::vector<std::pair<k7n::PuppetScene, float>>& list)
{
    // Merges into what is there: scenes missing from the argument keep their entries. With {Home,
    // 2} and then {Home, 3} passed, Home ends at 3.
    for (const auto& [scene, sizeOffset] : list)
        SetSizeOffsetData(scene, sizeOffset);
}
std::vector<std::pair<k7n::PuppetScene, float>> PuppetSceneSizeOffsetData::GetSizeOffsetDataList() const
{
    return Pairs(sizeOffsetDataList, &SizeOffsetData::PuppetScene, &SizeOffsetData::SizeOffset);
}

float PuppetSceneYOffsetData::GetYOffsetByPuppetScene(k7n::PuppetScene scene) const
{
    // An unlisted scene gets -0.25, while a fresh entry starts at 0, so listing a scene without an
    // offset isn't the same as leaving it out.
    return Find(sizeOffsetDataList, &SizeOffsetData::PuppetScene, &SizeOffsetData::YOffset, scene, Default);
}
void PuppetSceneYOffsetData::SetYOffsetData(k7n::PuppetScene scene, float yOffset)
{
    Set(sizeOffsetDataList, &SizeOffsetData::PuppetScene, &SizeOffsetData::YOffset, scene, yOffset);
}
void PuppetSceneYOffsetData::SetYOffsetDataList(const std::vector<std::pair<k7n::PuppetScene, float>>& list)
{
    for (const auto& [scene, yOffset] : list)
        SetYOffsetData(scene, yOffset);
}

float PuppetFaceDistanceFromCenterData::GetDistanceByCharacterId(k7n::CharacterId characterId) const
{
    // Tested first because front() on an empty vector is undefined. With distances 30 and 45
    // listed, an unlisted character gets 30.
    const float otherwise = posDataList.empty() ? 0 : posDataList.front().Distance;
    return Find(posDataList, &FaceDistanceFromCenterData::CharacterId, &FaceDistanceFromCenterData::Distance,
                characterId, otherwise);
}
void PuppetFaceDistanceFromCenterData::SetPosData(k7n::CharacterId characterId, float distance)
{
    Set(posDataList, &FaceDistanceFromCenterData::CharacterId, &FaceDistanceFromCenterData::Distance,
        characterId, distance);
}
void PuppetFaceDistanceFromCenterData::SetPosDataList(
    const std::vector<std::pair<k7n::CharacterId, float>>& list)
{
    // On an empty list the first pair becomes the first entry, and with it the answer for every
    // character not listed.
    for (const auto& [characterId, distance] : list)
        SetPosData(characterId, distance);
}
std::vector<std::pair<k7n::CharacterId, float>> PuppetFaceDistanceFromCenterData::GetPosDataList() const
{
    return Pairs(posDataList, &FaceDistanceFromCenterData::CharacterId,
                 &FaceDistanceFromCenterData::Distance);
}

std::pair<engine::Vec2, float>
PuppetCharacterPosAndScaleData::GetPosAndScaleByCharacterId(k7n::CharacterId characterId) const
{
    auto found = std::ranges::find(posDataList, characterId, &PosData::CharacterId);
    // In an empty list begin() equals end(), so the test below still catches that case. Position
    // and scale come from the same entry, never mixed from two.
    if (found == posDataList.end())
        found = posDataList.begin();
    return found == posDataList.end() ? std::pair(engine::Vec2(), 1.0F)
                                      : std::pair(found->Postion, found->Scale);
}
engine::Vec2 PuppetCharacterPosAndScaleData::GetPosByCharacterId(k7n::CharacterId characterId) const
{
    return GetPosAndScaleByCharacterId(characterId).first;
}

} // namespace k7n
