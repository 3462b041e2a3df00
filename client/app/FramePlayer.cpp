/*
 * Answers questions about purchases, settings and puzzle stages straight from the user data and
 * keeps no copy, so each answer is as fresh as that data.
 */
#include "client/app/FramePlayer.h"

#include "schema/messages/Settings.h"
#include "schema/messages/Shops.h"

namespace k7n {

bool FramePlayer::IsSetPurchaseBirthday()
{
    const auto& purchases = userData->PurchaseTable->PurchaseInfo;
    return purchases && purchases->IsSetPurchaseBirthday;
}

const SettingSystemInfo* FramePlayer::GetSettingSystemInfo()
{
    // Null while the settings aren't there, so a caller has to test the pointer.
    return userData->SettingInfo ? userData->SettingInfo->SettingSystemInfo.Get() : nullptr;
}

std::pair<PuzzleStageNo, PuzzleType> FramePlayer::GetLastSelectStageStatus(PuzzleMapId id)
{
    return userData->UserPuzzleMapTable->GetLastSelectStageStatus(id);
}

void FramePlayer::UpdateLastPlayedPuzzleStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType type)
{
    userData->UserPuzzleMapTable->UpdateLastPlayedPuzzleStage(id, no, type);
}

} // namespace k7n
