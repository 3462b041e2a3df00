/*
 * Finds the costumes that belong to cards and characters, names them, and checks whether the user
 * has them. A card's costume is the one made for it or else the initial costume of its character,
 * and the ownership checks build on that choice. The name functions answer an unknown id with a
 * dash, while the lookups by card expect the card to exist.
 */
#include "game/cards/CostumeUtil.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"

#include <algorithm>

namespace k7n {

std::string CostumeUtil::PuppetStyleText()
{
    return textUtil->GetText(100020);
}

std::string CostumeUtil::MiniStyleText()
{
    return textUtil->GetText(100021);
}

std::string CostumeUtil::GetCostumeName(CostumeModelId id, bool isSetFormat)
{
    const auto* costume = table->MstCostumeModelTable->TryFindByCostumeModelId(id);
    if (!costume)
        return "-";
    // The style text is a pattern: the costume's name takes the place of {0} in it.
    return isSetFormat ? Util::ReplaceAll(PuppetStyleText(), "{0}", costume->CostumeModelName)
                       : std::string(costume->CostumeModelName);
}

std::string CostumeUtil::GetCostumeMiniName(CostumeMiniId id, bool isSetFormat)
{
    const auto* costume = table->MstCostumeMiniTable->TryFindByCostumeMiniId(id);
    if (!costume)
        return "-";
    return isSetFormat ? Util::ReplaceAll(MiniStyleText(), "{0}", costume->CostumeMiniName)
                       : std::string(costume->CostumeMiniName);
}

std::uint32_t CostumeUtil::InitialCostume(CharacterCardId id) const
{
    // For a card of character 5 this gives 5, which the callers cast to a model or mini costume
    // id. The two kinds have tables of their own, so the shared number doesn't clash.
    return static_cast<std::uint32_t>(table->MstCharacterCardTable->FindByCharacterCardId(id).CharacterId);
}

const MstCostumeModel* CostumeUtil::GetMstCostumeModel(CharacterCardId id)
{
    const auto ofCard = table->MstCostumeModelTable->FindByCharacterCardId(id);
    if (ofCard.Any())
        return &ofCard.First();
    // Returns the address of a reference, which is why UserHasCostumeModel uses the result without
    // a null check.
    return &table->MstCostumeModelTable->FindByCostumeModelId(
        static_cast<CostumeModelId>(InitialCostume(id)));
}

const MstCostumeMini* CostumeUtil::GetMstCostumeMini(CharacterCardId id)
{
    // Has to come before the lookup, as cards below SR would otherwise fall back to the initial
    // costume. The comparison relies on the rarities being numbered in rising order.
    if (table->MstCharacterCardTable->FindByCharacterCardId(id).CardRarityCode < CardRarityCode::SR)
        return nullptr;
    const auto ofCard = table->MstCostumeMiniTable->FindByCharacterCardId(id);
    if (ofCard.Any())
        return &ofCard.First();
    return &table->MstCostumeMiniTable->FindByCostumeMiniId(static_cast<CostumeMiniId>(InitialCostume(id)));
}

bool CostumeUtil::UserHasCostumeModel(CharacterCardId id)
{
    return !!userData->UserCostumeModelTable->FindById(GetMstCostumeModel(id)->CostumeModelId);
}

CostumeMiniStatus CostumeUtil::UserHasCostumeMini(CharacterCardId id)
{
    // Null means that the card has no mini costume at all, which is told apart from one that the
    // user lacks.
    const MstCostumeMini* costume = GetMstCostumeMini(id);
    if (!costume)
        return CostumeMiniStatus::NotExist;
    return userData->UserCostumeMiniTable->FindById(costume->CostumeMiniId) ? CostumeMiniStatus::Have
                                                                            : CostumeMiniStatus::DoNotHave;
}

const MstCostumeModel* CostumeUtil::GetMstFirstCostumeModel(CharacterId id)
{
    const auto costumes =
        table->MstCostumeModelTable->FindByCharacterIdAndCharacterCardId(id, CharacterCardId::NotSetCard);
    // Takes the lowest id, whatever the order of the records. With no costumes min_element returns
    // the end, which must not be dereferenced and becomes null.
    const auto first = std::ranges::min_element(costumes, {}, &MstCostumeModel::CostumeModelId);
    return first == costumes.end() ? nullptr : &*first;
}

} // namespace k7n
