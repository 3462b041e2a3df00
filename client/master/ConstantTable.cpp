#include "client/master/ConstantTable.h"

#include "engine/core/Log.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/System.h"

#include <algorithm>
#include <initializer_list>

namespace k7n {

const MstConstant& GetConstant(const ITable& table)
{
    return table.MstConstantTable->FindByConstantKey(SharedConstants::MstConstantDefaultKey);
}

namespace {

/// The first cost leads away from `first`.
template <class Level>
std::uint32_t CostOfNext(Level level, Level first, std::initializer_list<std::uint32_t> costs)
{
    const auto step = static_cast<std::size_t>(level) - static_cast<std::size_t>(first);
    return step < costs.size() ? costs.begin()[step] : 0;
}

} // namespace

std::uint32_t CostCoinForSpSkillLevelUp(const MstConstant& constant, SpSkillLevel level)
{
    return CostOfNext(level, SpSkillLevel::One,
                      {constant.CostCoinForSpSkillLevel2, constant.CostCoinForSpSkillLevel3,
                       constant.CostCoinForSpSkillLevel4, constant.CostCoinForSpSkillLevel5});
}

std::uint32_t CostCoinForAutoSkillLevelUp(const MstConstant& constant, AutoSkillLevel level)
{
    return CostOfNext(level, AutoSkillLevel::One,
                      {constant.CostCoinForAutoSkillLevel2, constant.CostCoinForAutoSkillLevel3,
                       constant.CostCoinForAutoSkillLevel4, constant.CostCoinForAutoSkillLevel5});
}

std::uint32_t CostCoinForCombinationLevelUp(const MstConstant& constant, CombinationLevel level)
{
    return CostOfNext(level, CombinationLevel::One,
                      {constant.CostCoinForCombinationLevel2, constant.CostCoinForCombinationLevel3});
}

std::uint32_t CostCoinForRevision(const MstConstant& constant, RevisionRank rank)
{
    return CostOfNext(rank, RevisionRank::Zero,
                      {constant.CostCoinForRevisionRank1, constant.CostCoinForRevisionRank2,
                       constant.CostCoinForRevisionRank3, constant.CostCoinForRevisionRank4});
}

std::uint32_t CardLevelExpOfMatchingItem(const MstConstant& constant, std::uint32_t exp)
{
    // In single precision, as the server has it.
    const float rate = static_cast<float>(constant.CardLevelExpMatchAttributeIncreaseRate + 100) / 100;
    return static_cast<std::uint32_t>(static_cast<float>(exp) * rate);
}

bool CanRecoverStamina(const MstConstant& constant, std::uint32_t nowStamina, std::uint32_t recovery)
{
    return std::uint64_t{nowStamina} + recovery <= constant.RecoverableMaxStamina;
}

std::uint32_t SupportPt(const MstConstant& constant, FriendStatus ownerStatus)
{
    switch (ownerStatus) {
    case FriendStatus::Follow:
    case FriendStatus::MutualFollow:
        return constant.SupportPtFollow;
    case FriendStatus::Unknown:
    case FriendStatus::Follower:
    case FriendStatus::Guest:
        return constant.SupportPtGuest;
    }
    return 0;
}

bool IsSpinReleased(const MstConstant& constant, std::uint32_t userRank)
{
    return userRank >= constant.SpinReleaseRank;
}

float MissionProgressRate(MissionType type, std::uint32_t progress, std::uint32_t border)
{
    const auto known = MissionConstants::MissionTypeDefaultProgress(type);
    if (!known)
        engine::LogError("MissionType(" + EnumText(type) +
                         ")の初期値が設定されていません\nサーバーさんに問い合わせてください");
    const std::uint32_t start = known.value_or(0);
    if (border <= start)
        return progress >= border ? 1 : 0;
    const std::uint32_t done = std::clamp(progress, start, border) - start;
    return static_cast<float>(done) / static_cast<float>(border - start);
}

} // namespace k7n
