#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "schema/enums/Characters.h"

#include <utility>
#include <vector>

namespace k7n {

/// The screen that a character model is made for.
enum class PuppetScene : std::int32_t
{
    Story,
    Home,
    Puzzle,
    PuzzleTerminal,
    PuzzleCostume,
    Gacha,
    StaffData,
    Sideways,
    CostumePreview,
    Revision,
    UserBirthdayLoginBonus,
    Campaign_BirthDay,
    CardDetailsCostume,
    SidewaysIsLongDisplayResolution,
    SidewaysIsLargeDisplayResolution,
    PuzzleIsLongDisplayResolution,
    PuzzleIsLargeDisplayResolution
};

/// How large each screen shows the models.
class PuppetSceneSizeOffsetData : public engine::Component
{
    COMPONENT(PuppetSceneSizeOffsetData, engine::Component, sizeOffsetDataList)

public:
    struct SizeOffsetData
    {
        k7n::PuppetScene PuppetScene = k7n::PuppetScene::Story;
        float SizeOffset = 1;
        FIELDS(PuppetScene, SizeOffset)
    };
    static constexpr float Default = 1;
    std::vector<SizeOffsetData> sizeOffsetDataList;

    float GetSizeOffsetByPuppetScene(k7n::PuppetScene scene) const;
    /// Changes the scene's entry, or adds one.
    void SetSizeOffsetData(k7n::PuppetScene scene, float sizeOffset);
    void SetSizeOffsetDataList(const std::vector<std::pair<k7n::PuppetScene, float>>& list);
    std::vector<std::pair<k7n::PuppetScene, float>> GetSizeOffsetDataList() const;
};

/// How high they stand there, in world units.
class PuppetSceneYOffsetData : public engine::Component
{
    COMPONENT(PuppetSceneYOffsetData, engine::Component, sizeOffsetDataList)

public:
    struct SizeOffsetData
    {
        k7n::PuppetScene PuppetScene = k7n::PuppetScene::Story;
        float YOffset = 0;
        FIELDS(PuppetScene, YOffset)
    };
    static constexpr float Default = -0.25F;
    std::vector<SizeOffsetData> sizeOffsetDataList;

    float GetYOffsetByPuppetScene(k7n::PuppetScene scene) const;
    void SetYOffsetData(k7n::PuppetScene scene, float yOffset);
    void SetYOffsetDataList(const std::vector<std::pair<k7n::PuppetScene, float>>& list);
};

/// How far a face lies from the middle of its model: about it the sideways view zooms.
class PuppetFaceDistanceFromCenterData : public engine::Component
{
    COMPONENT(PuppetFaceDistanceFromCenterData, engine::Component, posDataList)

public:
    struct FaceDistanceFromCenterData
    {
        k7n::CharacterId CharacterId{};
        float Distance = 0; ///< In layout units.
        FIELDS(CharacterId, Distance)
    };
    std::vector<FaceDistanceFromCenterData> posDataList;

    /// Who isn't listed has the first one's; 0 for an empty list.
    float GetDistanceByCharacterId(k7n::CharacterId characterId) const;
    void SetPosData(k7n::CharacterId characterId, float distance);
    void SetPosDataList(const std::vector<std::pair<k7n::CharacterId, float>>& list);
    std::vector<std::pair<k7n::CharacterId, float>> GetPosDataList() const;
};

/// Where a screen puts each character's model, and how large: next to what shows them.
class PuppetCharacterPosAndScaleData : public engine::Component
{
    COMPONENT(PuppetCharacterPosAndScaleData, engine::Component, posDataList)

public:
    struct PosData
    {
        k7n::CharacterId CharacterId{};
        engine::Vec2 Postion; ///< In the units of the model's picture.
        float Scale = 1;
        FIELDS(CharacterId, Postion, Scale)
    };
    std::vector<PosData> posDataList;

    /// Who isn't listed stands where the first one does.
    engine::Vec2 GetPosByCharacterId(k7n::CharacterId characterId) const;
    std::pair<engine::Vec2, float> GetPosAndScaleByCharacterId(k7n::CharacterId characterId) const;
};

} // namespace k7n
