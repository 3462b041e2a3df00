#pragma once

#include "client/frame/services/Missions.h"

namespace k7n {

class ICardUtil;
class ICharacterUtil;
class IMusicUtil;
class IParamUtil;
class IPuzzleMapUtil;
class ITable;
class ITextUtil;
class IUserData;
struct MstMusic;

/// Where a mission can be worked on: whether the player gets in there, how, and what is missing if not.
class MissionPurpose
{
public:
    static MissionPurposeSceneType GetScene(const MissionKey& key);

    bool CanEnter(const MissionKey& key) const;
    void Enter(const MissionKey& key) const;
    /// Empty for screens that everybody can enter.
    std::string GetUnlockConditionText(const MissionKey& key) const;

private:
    using IsWanted = std::function<bool(const MstMusic&)>;
    struct Stage
    {
        PuzzleMapId map{};
        PuzzleStageNo no{};
        PuzzleType side{};
    };
    /// The first stage with such a song that the player can enter; zeros if there is none.
    Stage FindStage(const IsWanted& isWanted) const;
    Stage FindStageOfSong(const MissionKey& key) const;
    /// A mission that names no map, stage or side means the first.
    static Stage NamedStage(const MissionKey& key);
    bool HasCharacter(CharacterId id) const;

    void EnterMainStory(const MissionKey& key) const;
    PuzzleMapId FindMapOfCharacter(CharacterId id) const;
    PuzzleMapId FindMapOfEvent(EventId id) const;
    /// The character of a group who lacks most: someone the player has, else someone he could get.
    PuzzleMapId FindMapForNices(CharacterGroupCode group, std::uint32_t nices) const;
    std::string DescribeStage(const Stage& stage) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<IParamUtil> paramUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;
};

} // namespace k7n
