/*
 * Puts one narrow interface over two injected services, so that a caller needs neither of them:
 * each call goes straight on to one, and no result is stored here.
 */
#pragma once

#include "client/frame/AppParts.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"

namespace k7n {

/// The player's data as the frame sees them.
class FramePlayer : public IFramePlayer
{
public:
    std::uint32_t GetRank() override { return paramUtil->GetRank(); }
    bool IsSetPurchaseBirthday() override;
    const SettingSystemInfo* GetSettingSystemInfo() override;
    engine::TimeSpan FullStaminaRecoveryTime() override { return paramUtil->FullStaminaRecoveryTime; }

    PuzzleMapId LastSelectPuzzleMapId() override
    {
        return userData->UserPuzzleMapTable->LastSelectPuzzleMapId;
    }
    std::pair<PuzzleStageNo, PuzzleType> GetLastSelectStageStatus(PuzzleMapId id) override;
    void UpdateLastPlayedPuzzleStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType type) override;
    void ResetMissionListPosition() override { userData->UserMissionTable->SetContentPosY(0); }

private:
    // Gives the rank and the time of full stamina; the other answers come from userData.
    Inject<IParamUtil> paramUtil;
    Inject<IUserData> userData;
};

} // namespace k7n
