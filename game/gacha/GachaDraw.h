#pragma once

#include "client/frame/ReceiveData.h"
#include "client/frame/packs/Gacha.h"
#include "engine/core/DateTime.h"

#include <optional>

namespace k7n {
class IApiManager;
class IRewardUtil;
class ITable;
class IUserData;
struct GachaHistoryInfo;
struct MstGachaButton;
} // namespace k7n

namespace k7n::Gacha {

/// Draws, and tells what came. Whatever the server has drawn is the player's: if its answer gets lost, the
/// cards are found in the history.
class GachaDraw : public engine::Object
{
public:
    struct Result
    {
        Results cards;
        std::vector<Own<Item::ReceiveData>> rewards; ///< What the button gives besides.
    };
    /// None when nothing was drawn; the player has been told why. A second call while one runs draws nothing.
    Task<std::optional<Result>> Run(GachaButtonId button);

private:
    /// How often the player has drawn with it; none when the gacha has closed.
    std::optional<std::uint32_t> CountOf(const MstGachaButton& button) const;
    const GachaHistoryInfo* Newest(GachaId gacha) const;
    /// What was drawn since then.
    std::optional<Result> FindDraw(GachaId gacha, engine::DateTime since,
                                   const std::vector<CharacterCardId>& ownedBefore) const;
    std::vector<CharacterCardId> OwnedCards() const;

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IRewardUtil> rewardUtil;
    bool isRunning = false;
};

} // namespace k7n::Gacha
