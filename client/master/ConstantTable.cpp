/*
 * Small rules on top of the master data's constants, plus the filling of a mission's bar.
 */
#include "client/master/ConstantTable.h"

#include "engine/core/Log.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/System.h"

#include <algorithm>

namespace k7n {

const MstConstant& GetConstant(const ITable& table)
{
    return table.MstConstantTable->FindByConstantKey(SharedConstants::MstConstantDefaultKey);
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
    // A type without a known start is logged and then counted from 0.
    const std::uint32_t start = known.value_or(0);
    // Keeps the unsigned subtraction below from wrapping and the division from being by zero.
    if (border <= start)
        return progress >= border ? 1 : 0;
    // From start 1 to border 5, a progress of 3 has done 2 of 4 steps: 0.5. Progress below the
    // start gives 0.
    const std::uint32_t done = std::clamp(progress, start, border) - start;
    return static_cast<float>(done) / static_cast<float>(border - start);
}

} // namespace k7n
