#pragma once

#include "client/frame/ReceiveData.h"
#include "engine/core/DateTime.h"
#include "schema/enums/Shops.h"
#include "schema/master/Gacha.h"
#include "schema/messages/Cards.h"

#include <vector>

/// What the gacha screens are opened with.
namespace k7n::Gacha {

enum class GachaResultOpenType : std::int32_t
{
    Gacha = 1,
    Shop = 2
};
enum class GachaAnimationOpenType : std::int32_t
{
    gachaResult = 1,
    StaffData = 2,
    CardGet = 3,
    SpecialCardGet = 4
};
/// What the gacha's home screen does for the tutorial; its presenter is one.
class ITutorialGacha
{
public:
    virtual ~ITutorialGacha() = default;
    /// Draws three cards that are always the same, without the server.
    virtual void TutorialGachaRun() = 0;
};
/// A gacha for which the player holds a special ticket that will soon be worth nothing.
struct TicketGachaAttentionInfo
{
    GachaId gachaId{};
    std::string ticketName;
    engine::TimeSpan remainTime;
};
using Results = std::vector<engine::Shared<CharacterCardGetResult>>;

struct GachaHomeSceneDataPack
{
    GachaId gachaId{};
    ItemId itemId{}; ///< The ticket whose gacha comes up.
};
struct GachaPtConfirmSceneDataPack
{
    std::uint32_t pinkFeatherCount = 0;
    std::vector<engine::Shared<ItemCount>> consumedItems;
};
struct GachaCostumeSceneDataPack
{
    std::vector<CharacterCardId> cardIdList;
};
struct GachaConfirmSceneDataPack
{
    GachaButtonId gachaButtonId{};
};
struct GachaStepUpInfoSceneDataPack
{
    GachaId gachaId{};
};
struct GachaResultSceneDataPack
{
    GachaResultOpenType openType{};
    Results resultList;
    GachaButtonId gachaButtonId{};
    bool isOpenAnimationScene = true;
    std::vector<Own<Item::ReceiveData>> rewardList;
};
struct GachaAnimationSceneDataPack
{
    Results resultList;
    GachaAnimationOpenType openType{};
    GachaButtonId gachaButtonId{};
};
struct SpecialTicketGachaAttentionSceneDataPack
{
    std::vector<TicketGachaAttentionInfo> attentionInfos;
};

} // namespace k7n::Gacha

namespace k7n::Home {

struct GachaArrivalSceneDataPack
{
    std::vector<MstGachaArrival> gachaArrivalList;
};

} // namespace k7n::Home
