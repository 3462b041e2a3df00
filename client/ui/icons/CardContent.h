#pragma once

#include "client/frame/CardData.h"
#include "client/frame/SortFilterData.h"
#include "client/frame/Sounds.h"
#include "client/ui/LatePicture.h"
#include "client/ui/icons/RewardIcons.h"
#include "client/user/CardNumbers.h"
#include "engine/text/Label.h"

#include <functional>
#include <string>
#include <vector>

namespace k7n {

class ICardUtil;
class IEventUtil;
class IOverScenePopUp;
class ITable;
class ITextUtil;
class ITutorialUtil;
class IUserData;
class MainButton;
class SimpleToggle;
namespace Event {
struct EventData;
}

/// The one thing that is written on a card's icon.
enum class CardLayoutType : std::int32_t
{
    Default, ///< Nothing.
    Level,
    StoryLevel,
    SpSkillLevel,
    AutoSkillLevel,
    CombinationLevel,
    SumParam,
    Aura,
    Visual,
    Charisma,
    LimitBreak,
    Revision
};

namespace Card {

/// The caption that cards carry while they are sorted that way. Throws for no sort type.
CardLayoutType LayoutOf(SortType type);
/// The text of the button that tells how they are sorted.
int SortTextOf(SortType type);

} // namespace Card

/// A card's icon: picture, rarity, attribute, one caption, and the frames that its data ask for. The class of
/// the data tells whose numbers it shows: the player's own card, another player's, or a fresh one.
class CardContent : public RewardCardIcon
{
    COMPONENT(CardContent)

public:
    enum class CardIconType : std::int32_t
    {
        L,
        M ///< Smaller: of the captions only the level.
    };
    enum class IconViewType : std::uint32_t
    {
        None = 0,
        Shadow = 1,
        Frame = 2,
        CombiChara = 4,
        Event = 8,
        LeaderSupportFrame = 16
    };
    using Action = Delegate<void(CardData&)>;

    /// Without a long press of the screen's own, that opens the card's details.
    void InitClick(Action onClickAction, Action onLongClickAction = {});
    void NotTap();
    void SetClickSE(CommonSE se);
    void SetLongClickSE(CommonSE se) { longClickSE = se; }

    void SetInfo(Own<CardData> value);
    void SetInfo(CharacterCardId id) { SetInfo(engine::New<CardData>(id)); }
    void SetLayout(CardLayoutType type);
    void AddIconViewType(IconViewType flags);
    void RemoveIconViewType(IconViewType flags);
    bool HasFlag(IconViewType flags) const;
    /// The event's bonus; without an event, that of whichever runs.
    void SetShowEventIcon(bool value, EventId event);
    void HideKiraKiraParObj();
    void ShowInfo();

    void ShowReward(Own<CardData> card, bool canTap, Delegate<void(CardData&)> onLongPress) override;

protected:
    void Start() override;

private:
    void ShowEmptySlot();
    std::string Caption() const;
    void ShowCaption();
    void ShowPips(engine::Node* parent, const std::vector<Ref<engine::Image>>& pips, int lit, int count);
    void ShowFrames();
    /// What tells the leader and the borrowed card of a team.
    void ShowTeamFrame();
    void ShowPartner();
    void ShowEventBonus();
    void Tap();
    void LongPress();
    /// The text differs with the icon's size.
    void ShowMark(engine::Node* mark, bool isShown, int textOfLarge, int textOfMedium);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<IEventUtil> eventUtil;
    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;

    // The template may lack most of these.
    CardIconType cardIconType = CardIconType::L;
    Ref<engine::Image> cardIcon;
    Ref<MainButton> iconBtn;
    std::vector<Ref<engine::Node>> rarityObjList;
    engine::Optional<engine::Node> cardAttributeObj;
    engine::Optional<engine::Graphic> cardAttributeBaseImage;
    engine::Optional<engine::Image> cardAttributeIcon;
    std::vector<Own<engine::Sprite>> cardAttributeSprite;
    engine::Optional<engine::Node> captionObj; ///< Behind all captions that are texts.
    engine::Optional<engine::Label> captionText;
    engine::Optional<engine::Image> combinationIcon;
    engine::Optional<engine::Node> eventUpObj;
    engine::Optional<engine::Label> eventBonusRateText;
    engine::Optional<engine::Image> eventItemIcon;
    Own<engine::Sprite> eventItemDefaultSprite;
    engine::Optional<engine::Node> limitBreakObj;
    std::vector<Ref<engine::Image>> limitBreakLvImageList;
    engine::Optional<engine::Node> revisionObj;
    std::vector<Ref<engine::Image>> revisionRankImageList;
    engine::Color pipOff;
    engine::Color pipOn;
    engine::Optional<engine::Node> leaderSupportFrameObj;
    engine::Optional<engine::Graphic> leaderSupportFrameImage;
    engine::Optional<engine::Label> leaderSupportFrameText;
    engine::Optional<engine::Node> kirakiraParObj;
    std::vector<Ref<engine::Node>> shadowObjList;
    engine::Optional<engine::Node> selectedFlamesParentObj;
    engine::Optional<engine::Node> selectFrame;
    engine::Optional<engine::Node> editFrame;
    engine::Optional<engine::Node> holdingFrame;
    engine::Optional<engine::Node> profileFrame;
    Own<engine::Sprite> defaultImage;

    Own<CardData> info;
    CardNumbers numbers; ///< What the card is worth.
    const struct MstCharacterCard* master = nullptr;
    CardLayoutType cardLayoutType = CardLayoutType::Default;
    std::uint32_t iconViewType = static_cast<std::uint32_t>(IconViewType::Frame);
    EventId eventId{};
    Action OnClickAction;
    Action OnLongClickAction;
    CommonSE clickSE = CommonSE::Decision;
    CommonSE longClickSE = CommonSE::None;
    bool isSetSe = false;
    LatePicture picture;
    LatePicture partnerPicture;
    LatePicture eventItemPicture;
};

/// A skill's icon. Held, it may tell what the skill does.
class CardSkillIconContent : public engine::Component
{
    COMPONENT(CardSkillIconContent)

public:
    using Action = Delegate<void(k7n::SkillData*)>;
    void InitClick(Action onClickAction, Action onLongClickAction = {});
    void SetShowSkillDescription(bool value) { isShowSkillDescription = value; }
    void SetInfo(Own<k7n::SkillData> value);

protected:
    void Start() override;

private:
    void ShowDescription();

    Inject<IOverScenePopUp> overScenePopUp;
    Ref<engine::Image> skillIcon;
    Ref<MainButton> iconBtn;
    Own<engine::Sprite> defaultImage;
    bool isShowSkillDescription = false;

    Own<k7n::SkillData> SkillData;
    Action OnClickAction;
    Action OnLongClickAction;
    LatePicture picture;
};

/// An event among the filters of the card list.
class CardEventFilterContent : public engine::Component
{
    COMPONENT(CardEventFilterContent)

public:
    void SetData(Own<Event::EventData> data);
    SimpleToggle* FilterToggle() const { return filterToggle; }
    const Own<Event::EventData>& EventData() const { return eventData; }

private:
    Ref<SimpleToggle> filterToggle;
    Ref<engine::Image> bannerIcon;
    Own<Event::EventData> eventData;
    LatePicture picture;
};

} // namespace k7n
