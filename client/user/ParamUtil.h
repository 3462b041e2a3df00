#pragma once

#include "engine/core/Container.h"
#include "engine/core/DateTime.h"
#include "engine/core/Observable.h"
#include "engine/core/Task.h"
#include "engine/core/Values.h"
#include "schema/Constants.h"
#include "schema/Forward.h"

#include <cstdint>
#include <string_view>
#include <utility>

namespace k7n {

class ITable;
class IUserData;

/// The player's numbers as the resource bars show them, the stamina that recovers on the clock between two
/// responses, and the rank.
class IParamUtil : public engine::Object
{
public:
    engine::Observable<std::uint32_t> Stamina;
    engine::Observable<std::uint32_t> Coin;
    engine::Observable<std::uint32_t> PaidCrystal;
    engine::Observable<std::uint32_t> FreeCrystal;
    engine::Observable<std::uint32_t> RankEXP;
    engine::Observable<std::uint32_t> StoryKey;

    /// Until the next point of stamina.
    engine::Observable<engine::TimeSpan> Time;
    /// Until stamina is full; zero when nothing recovers.
    engine::TimeSpan FullStaminaRecoveryTime;

    /// The heroine's name as long as the player hasn't chosen one; her family name is fixed.
    static constexpr std::string_view DefaultHeroineLastName = "春野";
    static constexpr std::string_view DefaultHeroineFirstName = SettingConstants::HeroineName;

    virtual bool IsInRecoveryLoop() const = 0;
    /// Starts the recovery afresh, in place of a running one. Ends when there is nothing left to recover.
    virtual engine::Task<> RecoveryStamina(int refreshIntervalInMilliseconds = 500) = 0;

    virtual std::uint32_t GetRank() = 0;
    virtual std::uint32_t CalRank(std::uint32_t rankTotalExp) = 0;
    /// The experience at which that rank and the next one begin. At the top the second is `rankTotalExp`.
    virtual std::pair<std::uint32_t, std::uint32_t> CalNextRankData(std::uint32_t rankTotalExp) = 0;

    /// Remembers the state before a play, for the screens that show what it has brought.
    virtual void CacheRank() = 0;
    virtual bool CheckRankUp() = 0;
    /// Experience and stamina before the play.
    virtual std::pair<std::uint32_t, std::uint32_t> GetOldParam() const = 0;
    virtual std::uint32_t GetOldRankRewardGetCount() const = 0;
    /// What the play itself has brought came before the rewards of new ranks.
    virtual void AddPlayReward(const engine::Shared<PuzzleRewardDropInfo>& drops) = 0;
    virtual void ClearCache() = 0;
};

class ParamUtil final : public IParamUtil
{
public:
    bool IsInRecoveryLoop() const override { return isInRecoveryLoop; }
    engine::Task<> RecoveryStamina(int refreshIntervalInMilliseconds) override;

    std::uint32_t GetRank() override;
    std::uint32_t CalRank(std::uint32_t rankTotalExp) override;
    std::pair<std::uint32_t, std::uint32_t> CalNextRankData(std::uint32_t rankTotalExp) override;

    void CacheRank() override;
    bool CheckRankUp() override;
    std::pair<std::uint32_t, std::uint32_t> GetOldParam() const override { return {oldRankExp, oldStamina}; }
    std::uint32_t GetOldRankRewardGetCount() const override { return oldRankRewardGetCount; }
    void AddPlayReward(const engine::Shared<PuzzleRewardDropInfo>& drops) override;
    void ClearCache() override;

private:
    engine::Shared<k7n::ParamInfo> ParamInfo() const;
    bool RecoverNow(const MstConstant& constant);
    const MstRank* FindRank(std::uint32_t rankTotalExp) const;
    void OnDestroy() override { recovery.Cancel(); }

    engine::Inject<IUserData> userData;
    engine::Inject<ITable> table;
    engine::CancellationSource recovery;
    bool isInRecoveryLoop = false;
    std::uint32_t oldRankExp = 0;
    std::uint32_t oldStamina = 0;
    std::uint32_t oldRankRewardGetCount = 0;
};

} // namespace k7n
