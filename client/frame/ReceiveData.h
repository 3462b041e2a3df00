/*
 * Describes what a reward window shows and how it opens. Each kind of reward is a class that holds
 * an id, for some kinds a count, and for honors and pins whether it is locked. Its constructor
 * hands the base the matching `RewardTypeCode`, which is looked up in the caller's list to decide
 * whether details may be opened. `ItemReceiveSceneDataPack` owns these entries and carries the
 * texts, sounds and callbacks. It holds the one to be told through `ItemReceiveListener`, which
 * answers null once he has gone.
 */
#pragma once

#include "client/frame/AppParts.h"
#include "engine/core/Values.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Home.h"
#include "schema/enums/Items.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Player.h"

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

namespace k7n {

/// Rewards that have no kind of their own.
enum class ExtraRewardType : std::int32_t
{
    LiveClip = 0,
    HomeVoice = 1,
    None = 99
};

struct GeneralRewardContent : RewardContent
{
    // `None` unless set, so ordinary rewards need not mention it. The type is written with its
    // namespace because the member bears the same name.
    k7n::ExtraRewardType ExtraRewardType = k7n::ExtraRewardType::None;
};

} // namespace k7n

namespace k7n::Item {

/// The kinds of reward whose details a tap may open.
using DetailTypes = std::vector<RewardTypeCode>;

/// One reward as the reward window shows it. Its class tells its kind.
struct ReceiveData : engine::Object
{
    // Stays false for an entry made without arguments, and for one made with an empty list of
    // kinds.
    bool ShouldShowDetail = false;

protected:
    ReceiveData() = default;
    // With `types` holding Item and Pin, an item gets true and a card false. A kind that is listed
    // twice counts no more than one listed once.
    ReceiveData(RewardTypeCode kind, const DetailTypes& types)
        : ShouldShowDetail(std::ranges::count(types, kind) > 0)
    {
    }
};

struct ReceiveItemData : ReceiveData
{
    ReceiveItemData() = default;
    ReceiveItemData(k7n::ItemId itemId, int itemCount, const DetailTypes& types = {})
        : ReceiveData(RewardTypeCode::Item, types), ItemId(itemId), ItemCount(itemCount)
    {
    }
    k7n::ItemId ItemId{};
    int ItemCount = 0;
};

struct ReceiveCardData : ReceiveData
{
    ReceiveCardData() = default;
    ReceiveCardData(CharacterCardId cardId, int cardCount, const DetailTypes& types = {})
        : ReceiveData(RewardTypeCode::CharacterCard, types), CardId(cardId), CardCount(cardCount)
    {
    }
    CharacterCardId CardId{};
    int CardCount = 0;
};

struct ReceiveHonorData : ReceiveData
{
    using Owned = engine::List<engine::Shared<HonorInfo>>;
    ReceiveHonorData() = default;
    // An honor is locked only if `showOwnedOnly` is set and no entry of `userHonors` has its id.
    // Without the flag the list isn't searched and nothing is locked; with the flag and an empty
    // list, the honor is locked. The entries are dereferenced unchecked, so none may be null.
    ReceiveHonorData(k7n::HonorId honorId, bool showOwnedOnly, const DetailTypes& types,
                     const Owned& userHonors)
        : ReceiveData(RewardTypeCode::Honor, types), HonorId(honorId),
          IsLock(showOwnedOnly && std::ranges::none_of(userHonors, [honorId](const auto& info) {
                     return info->HonorId == honorId;
                 }))
    {
    }
    k7n::HonorId HonorId{};
    bool IsLock = false; ///< The player doesn't have it.
};

struct ReceivePinData : ReceiveData
{
    using Owned = engine::List<engine::Shared<PinInfo>>;
    ReceivePinData() = default;
    // The lock follows the same rule as for honors. The count plays no part in it: a pin that
    // isn't owned is locked whatever `pinCount` says.
    ReceivePinData(k7n::PinId pinId, bool showOwnedOnly, int pinCount, const DetailTypes& types,
                   const Owned& userPins)
        : ReceiveData(RewardTypeCode::Pin, types), PinId(pinId),
          IsLock(showOwnedOnly &&
                 std::ranges::none_of(userPins, [pinId](const auto& info) { return info->PinId == pinId; })),
          PinCount(pinCount)
    {
    }
    k7n::PinId PinId{};
    bool IsLock = false;
    int PinCount = 0;
};

struct ReceiveBackgroundData : ReceiveData
{
    ReceiveBackgroundData() = default;
    explicit ReceiveBackgroundData(k7n::BackgroundId id, const DetailTypes& types = {})
        : ReceiveData(RewardTypeCode::HomeBackground, types), BackgroundId(id)
    {
    }
    k7n::BackgroundId BackgroundId{};
};

struct ReceiveCostumeModelData : ReceiveData
{
    ReceiveCostumeModelData() = default;
    explicit ReceiveCostumeModelData(k7n::CostumeModelId id, const DetailTypes& types = {})
        : ReceiveData(RewardTypeCode::CostumeModel, types), CostumeModelId(id)
    {
    }
    k7n::CostumeModelId CostumeModelId{};
};

struct ReceiveCostumeMiniData : ReceiveData
{
    ReceiveCostumeMiniData() = default;
    explicit ReceiveCostumeMiniData(k7n::CostumeMiniId id, const DetailTypes& types = {})
        : ReceiveData(RewardTypeCode::CostumeMini, types), CostumeMiniId(id)
    {
    }
    k7n::CostumeMiniId CostumeMiniId{};
};

struct ReceiveMusicData : ReceiveData
{
    ReceiveMusicData() = default;
    explicit ReceiveMusicData(k7n::MusicId id, const DetailTypes& types = {})
        : ReceiveData(RewardTypeCode::Music, types), MusicId(id)
    {
    }
    k7n::MusicId MusicId{};
};

enum class ItemReceiveWindowType : std::int32_t
{
    None = -1, ///< By the number of entries.
    Single = 0,
    Multi = 1
};

/// Which texts the reward window shows.
enum class ItemReceiveWindowTextType : std::int32_t
{
    Default = 0,
    Exchange = 1,
    Shop = 2,
    PresentBox = 3,
    NiceBonus = 4,
    Mission = 5,
    Puzzle = 6,
    Profile = 7,
    ReadStory = 8,
    GachaReward = 9,
    ShopPurchaseWithOpenExchangeSceneButton = 10,
    ReturnUnUseItem = 11,
    Revision = 12,
    MissionRewardConfirm = 13,
    RankReward = 14,
    Detail = 15,
    BirthDayCampaign = 16,
    ReceivedReward = 17,
    AnyString = 18
};

/// The screen below the reward window, told how the window was closed.
class ItemReceiveSceneUpdater
{
public:
    virtual ~ItemReceiveSceneUpdater() = default;
    virtual void OnClickItemReceiveSceneOkOrCurtainButton() = 0;
    virtual void OnClickItemReceiveSceneOtherButton() = 0;
};

/// Looks at the one who wants to be told. He may go before the window does.
class ItemReceiveListener
{
public:
    ItemReceiveListener() = default;
    // The updater must also be an `engine::Object`, since its lifetime can be followed only
    // through that. If it isn't, or is null, the cast gives null and `Get` returns null from the
    // start. The constructor isn't explicit, so a plain pointer can be assigned to the pack's
    // `updater`.
    ItemReceiveListener(ItemReceiveSceneUpdater* updater)
        : updater(updater), object(dynamic_cast<engine::Object*>(updater))
    {
    }
    // The plain pointer would dangle once its object is destroyed, so `object` is asked first.
    // Call this anew for each use and check the result, instead of keeping the pointer.
    ItemReceiveSceneUpdater* Get() const { return object ? updater : nullptr; }

private:
    ItemReceiveSceneUpdater* updater = nullptr;
    Ref<engine::Object> object;
};

struct ItemReceiveSceneDataPack
{
    // Held by pointer because the entries are of different classes; the concrete class is the only
    // mark of the kind, as the base doesn't store the code.
    std::vector<Own<ReceiveData>> ReceiveDataList;
    // The empty braces give the value 0, which is `Default`.
    k7n::Item::ItemReceiveWindowTextType ItemReceiveWindowTextType{};
    CommonSE openSeType = CommonSE::None;
    CommonSE SingleOkButtonSe = CommonSE::Decision;
    bool IsUseOtherButton = false; ///< Set by the opening.
    ItemReceiveWindowType WindowType = ItemReceiveWindowType::None;
    ItemReceiveListener updater;
    Delegate<void()> OnCloseAction;
    std::vector<CharacterCardGetResult> NewCardList; ///< Found by the screen.
    bool IsAlreadyOpen = false;
    bool isDuplicateOpen = false; ///< A second window, over a first one.
    std::string titleText;        ///< With `AnyString`.
    bool AutoProcess = false;
};

} // namespace k7n::Item
