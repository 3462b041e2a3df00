#pragma once

#include "client/frame/packs/Plays.h"
#include "game/puzzle/rules/party/PuzzleParty.h"

namespace k7n {
class ICardUtil;
class ITable;
class IUserData;
} // namespace k7n

namespace k7n::Puzzle {

/// Puts the chosen cards into play, as they are now. Cards that suit the stage are stronger on it. Throws
/// when master data lack something about one of them.
class PartyMaker
{
public:
    PartyMaker(const ITable& table, const IUserData& userData, ICardUtil& cardUtil)
        : table(table), userData(userData), cardUtil(cardUtil)
    {
    }
    PuzzleParty Make(const PuzzleSceneDataPack& pack, CardAttributeCode stageAttribute) const;

private:
    engine::Shared<CharacterCardInfo> OwnCard(CharacterCardId id) const;
    static engine::Shared<CharacterCardInfo> Rented(const SupportCardData& card);
    void Add(PuzzleParty& party, std::size_t place, const engine::Shared<CharacterCardInfo>& info,
             CardAttributeCode stageAttribute) const;
    void SetSkillCosts(PuzzleParty& party) const;
    void AddDebugCards(PuzzleParty& party, const std::vector<CardDebugData>& cards,
                       CardAttributeCode stageAttribute) const;

    const ITable& table;
    const IUserData& userData;
    ICardUtil& cardUtil;
};

} // namespace k7n::Puzzle
