/*
 * Declares the icons for items, music and characters. ItemContent and MusicContent derive from
 * RewardChildIcon, so a reward icon can fill either through ShowReward without knowing which it
 * has. They differ in who handles the details: ItemContent keeps the base's null DetailButton and
 * opens them itself, while MusicContent hands out its button for the caller to bind.
 * CharaIconContent stands apart as a plain component that is given an id and a picture type. Each
 * class keeps the callbacks from InitClick beside the data they concern.
 */
#pragma once

#include "client/frame/IconData.h"
#include "client/frame/Sounds.h"
#include "client/ui/LatePicture.h"
#include "client/ui/icons/RewardIcons.h"
#include "engine/text/Label.h"

#include <functional>

namespace k7n {

class IOverScenePopUp;
class IItemUtil;
class ITable;
class IUserData;
class MainButton;

/// What an item's icon opens by itself.
enum class ItemDetailType : std::uint32_t
{
    None = 0,
    B = 1, ///< The item's window, on a tap. So do the two for card enhancement.
    CardEnhance = 2,
    C = 4,      ///< A balloon with its period, while it is held.
    C_Dash = 8, ///< The same with how many the player has.
    CardEnhanceWithItemRequiredCount = 16
};
// A scoped enum has no | of its own. The values are single bits, so joined types stay distinct: B
// | C is 1 | 4 = 5.
constexpr ItemDetailType operator|(ItemDetailType a, ItemDetailType b)
{
    return static_cast<ItemDetailType>(static_cast<std::uint32_t>(a) | static_cast<std::uint32_t>(b));
}

// Counts up from 0, so a value put in front or between shifts the numbers of those after it.
enum class RewardTagType : std::int32_t
{
    FirstReward,
    EventReward
};

/// An item with how many of it.
class ItemContent : public RewardChildIcon
{
    COMPONENT(ItemContent)

public:
    using Action = Delegate<void(ItemData&)>;

    // Only the tap's action must be given; the other two default to empty delegates.
    void InitClick(Action onClickAction, Action onLongClickAction = {}, Action onReleaseLongClickAction = {});
    void InitItemDetailType(ItemDetailType type, CharacterCardId selectedCard = {});
    // The overload with an id wraps it in a new ItemData and ends here, so there is one path for
    // both.
    void SetInfo(Own<ItemData> value, std::string fileName = {});
    void SetInfo(ItemId id, std::string fileName = {})
    {
        SetInfo(engine::New<ItemData>(id), std::move(fileName));
    }
    /// Another number than the player's own.
    void SetPossession(std::uint32_t count);
    void SetShadow(bool value);
    void SetShowPossession(bool value);
    void SetShowFrame(bool value);
    void SetCountText(bool value);
    void SetIconButtonEnabled(bool canTap);
    // Stores the flag and nothing else; it doesn't redraw the icon.
    void SetOnLongClickIsSameAsOnClick(bool value) { onLongClickIsSameAsOnClick = value; }
    void SetRewardTag(RewardTagType type);

    void ShowReward(const RewardContent& reward, bool canTap) override;

protected:
    void Start() override;

private:
    bool Opens(ItemDetailType type) const;
    void ShowCount(const std::string& text);
    void Redraw();
    void Tap();
    void LongPress();
    void Release();
    void OpenDetails();
    void OpenHeldDetail();

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IItemUtil> itemUtil;
    Inject<IOverScenePopUp> overScenePopUp;

    Ref<engine::Image> itemIcon;
    // Optional parts may be missing, so test them before use, as RewardContentIcon does with its
    // icons.
    engine::Optional<engine::Node> shadowObj;
    engine::Optional<engine::Node> baseIcon;
    std::vector<Ref<engine::Node>> baseFrameList; ///< For each rarity, then for sets.
    engine::Optional<engine::Node> baseFrame;
    Ref<MainButton> iconBtn;
    engine::Optional<engine::Label> countText;
    engine::Optional<engine::Node> countObj;
    engine::Optional<engine::Node> selectBorder;
    engine::Optional<engine::Node> limitedTimeWarningObj;
    engine::Optional<engine::Node> rewardTagRootObj;
    std::vector<Ref<engine::Node>> rewardTags;
    Own<engine::Sprite> defaultImage;

    // Until InitItemDetailType is called, the icon opens nothing by itself.
    ItemDetailType itemDetailType = ItemDetailType::None;
    bool isShowShadow = false;
    bool isShowPossession = true;
    bool isFrame = true;
    bool onLongClickIsSameAsOnClick = false;
    Own<ItemData> info;
    std::uint32_t possession = 0;
    std::string fileName;
    CharacterCardId selectCharacterCardIdOnOpenItemGetRouteScene{};
    Action OnClickAction;
    Action OnLongClickAction;
    Action OnReleaseLongClickAction;
    LatePicture picture;
};

/// A music among rewards; all have the same picture.
class MusicContent : public RewardChildIcon
{
    COMPONENT(MusicContent)

public:
    using Action = Delegate<void(MusicData&)>;
    void InitClick(Action onClickAction, Action onLongClickAction = {}, Action onReleaseLongClickAction = {});
    void SetInfo(Own<MusicData> value);
    void SetInfo(MusicId id) { SetInfo(engine::New<MusicData>(id)); }
    void SetFrame(bool isShow);
    MainButton* IconButton() const { return iconButton; }

    void ShowReward(const RewardContent& reward, bool canTap) override;
    // RewardContentIcon asks for this after ShowReward, then clears the button's long-press
    // handlers and sets its own. Long-press handlers bound to it within ShowReward would therefore
    // not last.
    MainButton* DetailButton() override { return iconButton; }

private:
    Ref<MainButton> iconButton;
    Ref<engine::Image> iconImage;
    engine::Optional<engine::Node> baseImage;
    engine::Optional<engine::Node> frame;
    Own<MusicData> Info;
    LatePicture picture;
};

enum class CharaIconType : std::int32_t
{
    ModelChara,
    MiniChara,
    PuzzleAchievementChara
};

// Not a RewardChildIcon, so it can't take one of RewardContentIcon's places. Its callbacks receive
// the id, not a data object.
class CharaIconContent : public engine::Component
{
    COMPONENT(CharaIconContent)

public:
    using Action = Delegate<void(k7n::CharacterId)>;
    void InitClick(Action onClickAction, Action onLongClickAction = {}, Action onReleaseLongClickAction = {});
    void SetInfo(k7n::CharacterId id, CharaIconType type);
    void SetShadow(bool value);
    void SetShowIsSelected(bool value);

protected:
    void Start() override;

private:
    Inject<ITable> table;
    Ref<engine::Image> charaIcon;
    engine::Optional<engine::Node> shadowObj;
    Ref<MainButton> iconBtn;
    engine::Optional<engine::Node> selectBorder;
    Own<engine::Sprite> defaultImage;

    // The member bears the name of its type and hides it within the class. That is why the type is
    // written k7n::CharacterId here.
    k7n::CharacterId CharacterId{};
    Action OnClickAction;
    Action OnLongClickAction;
    Action OnReleaseLongClickAction;
    LatePicture picture;
};

} // namespace k7n
