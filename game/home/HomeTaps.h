#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Characters.h"

namespace k7n {
class IApiManager;
class IMissionUtil;
class ITable;
class IUserData;
} // namespace k7n

namespace k7n::Home {

/// Counts how often the player has touched each character. The server is told once the taps have paused, and
/// at once when one of them completes a mission.
class HomeTaps : public engine::Object
{
public:
    void OnClickModel(CharacterId characterId);

private:
    std::uint32_t Count(CharacterId characterId) const;
    Task<> ResetTapCountAfterDelayAsync(CancellationToken token);
    void CharacterTapCountSetAPI();
    bool IsMissionReached(CharacterId characterId, std::uint32_t count) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IApiManager> apiManager;
    Inject<IMissionUtil> missionUtil;
    engine::CancellationSource ctsAtCharacterTap;
};

} // namespace k7n::Home
