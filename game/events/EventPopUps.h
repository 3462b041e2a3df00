/*
 * Declares the windows shown around an event: cards with a bonus, story parts, an announcement and
 * a notice of the end. They derive from EventWindow, which holds the closing button and the text
 * service and lets a tap on the curtain close the window. Two of them show lists, each made of a
 * plain data type, a row class that displays one entry and a loop class that ties both together.
 * EventUtil creates the announcement and the end notice in a PopUpContainer and then calls
 * InitPopup on them.
 */
#pragma once

#include "client/frame/CardData.h"
#include "client/frame/services/EventUtil.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "client/ui/lists/LoopList.h"
#include "schema/Forward.h"
#include "schema/enums/Stories.h"

#include <array>
#include <vector>

namespace engine {
// Declaring these is enough here, as the header refers to them only through Ref and Inject or by
// reference. A source file that calls their methods has to include their own headers.
class BoxGraphic;
class Label;
class ScrollView;
} // namespace engine

namespace k7n {
class CardContent;
class ICardUtil;
class ITable;
class ITextUtil;
class IUserData;
class MainButton;
class SceneLoaderManager;
class SimpleToggle;
} // namespace k7n

/// The windows around an event.
namespace k7n::Event {

/// Or greyed out.
void SetUsable(MainButton& button, bool isUsable);

/// A window that one button, or a tap beside it, closes once.
class EventWindow : public PopUpBase
{
    COMPONENT_BASE(EventWindow)

public:
    // The override returns nothing, so the task from Leave is let go and nobody waits for the
    // window to close.
    void CurtainCallBack() override { Leave().Forget(); }

protected:
    // For a derived window to call while it sets itself up. EventRewardPopup does so right after
    // PopUpBase::Initialize, before it fills in its content and opens.
    void BindClosing();

    Inject<ITextUtil> textUtil;
    Ref<MainButton> closeBtn;
};

/// A card that brings more points.
struct EventCardData : CardData
{
    using CardData::CardData;
    // A new entry has no event, no card owned and no bonus. Whoever builds the list fills these in
    // besides the inherited card data.
    k7n::EventId eventId{};
    bool hasCard = false;
    std::uint32_t bonus = 0; ///< Percent.
};

// The row and the loop below must name the same element type, here Own<EventCardData>. Changing it
// in one place means changing it in the other.
class EventBonusCardContent : public LoopContentBase<Own<EventCardData>>
{
    COMPONENT(EventBonusCardContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData();

private:
    Ref<CardContent> cardContent;
};

class EventBonusCardContentLoop
    : public ShowingList<ContentLoopVertical<Own<EventCardData>>, EventBonusCardContent>
{
    COMPONENT(EventBonusCardContentLoop)
};

/// Which cards bring more points, and why.
class EventBonusPopUp : public EventWindow
{
    COMPONENT(EventBonusPopUp)

public:
    // The callback takes the base type CardData, although the list holds EventCardData, so the
    // receiver doesn't learn of the bonus through its parameter.
    Task<> Open(k7n::EventId eventId, Delegate<void(const Own<CardData>&)> showCardDetail);

private:
    void SetText(k7n::EventId eventId);
    void SetCardList(k7n::EventId eventId, Delegate<void(const Own<CardData>&)> showCardDetail);
    Task<> SetDetail(k7n::EventId eventId);
    void ShowAttribute(const MstEventA& event);
    void ShowPage(bool isStaffList);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IEventUtil> eventUtil;
    Inject<ICardUtil> cardUtil;

    Ref<SimpleToggle> staffListToggle;
    Ref<SimpleToggle> detailToggle;
    Ref<engine::Label> titleText;
    Ref<engine::Node> staffList;
    Ref<engine::Node> detail;
    Ref<engine::ScrollView> detailScroll;
    Ref<EventBonusCardContentLoop> contentLoop;

    std::vector<Ref<engine::Image>> eventptIcon;
    Ref<engine::Node> detailAttribute;
    std::vector<Own<engine::Sprite>> cardAttributeSprite; ///< Sun, moon and star.
    Ref<engine::Image> cardAttributeIcon;
    Ref<engine::BoxGraphic> attributeBaseImage;
    Ref<engine::Label> attributeBonus;
    std::vector<Ref<engine::Label>> rarityBonus; ///< R, SR and SSR.
    Ref<engine::Node> eventBonusChara;
    Ref<engine::Node> eventBonusCard;
    Ref<engine::Label> attributeTitleLabel;
    Ref<engine::Label> attributeLabel;
    Ref<engine::Label> staffTitlelabel;
    Ref<engine::Label> staffLabel;
    Ref<engine::Label> rarityTitleLabel;
    Ref<engine::Label> rarityLabel;
    Ref<engine::Label> cardTitleLabel;
    Ref<engine::Label> cardLabel;
    Ref<engine::Image> tutorialImage;
    Ref<engine::Label> tutorialImageLabel;
    LatePicture tutorialPicture;
};

/// A part of the event's story.
struct EventHomeStoryInfo
{
    k7n::EventId eventId{};
    EventStorySectionNo sectionNo{};
    std::uint32_t releasePt = 0;
    // An entry starts as locked and new. For a part that is open or already seen, the code that
    // builds it has to set both flags.
    bool isUnlock = false;
    bool isNew = true;
    // Compares all five fields, not just the event and section. The same section with isUnlock
    // false and then true counts as two different entries, so a search for an older copy fails
    // once a flag has changed.
    bool operator==(const EventHomeStoryInfo&) const = default;
};

class EventHomeStoryContent : public LoopContentBase<EventHomeStoryInfo>
{
    COMPONENT(EventHomeStoryContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData();

private:
    Task<> LoadIcon();

    Inject<ITextUtil> textUtil;
    Inject<IEventUtil> eventUtil;
    Ref<MainButton> btn;
    Ref<engine::Node> unlockObj;
    Ref<engine::Node> newMark;
    Ref<engine::Label> sectionName;
    Ref<engine::Label> storyPt;
    Ref<engine::Node> ptLabel;
    Ref<engine::Image> ptIcon;
};

class EventHomeStoryContentLoop
    : public ShowingList<ContentLoopVertical<EventHomeStoryInfo>, EventHomeStoryContent>
{
    COMPONENT(EventHomeStoryContentLoop)
};

/// Which parts of the story are open, and what opens the next.
class EventHomeStoryPopUp : public EventWindow
{
    COMPONENT(EventHomeStoryPopUp)

public:
    /// `callBack` leads to the stories.
    void Open(Delegate<void()> callBack, k7n::EventId eventId);

private:
    // Returns a fresh list by value and, being const, leaves the window's own state alone.
    std::vector<EventHomeStoryInfo> Sections(k7n::EventId eventId) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Ref<MainButton> storyBtn;
    Ref<EventHomeStoryContentLoop> contentLoop;
};

/// An event that is announced, but hasn't begun.
class EventAnnouncePopup : public EventWindow
{
    COMPONENT(EventAnnouncePopup)

public:
    // EventUtil::OpenEventAnnouncePopup calls this straight after creating the window.
    void InitPopup(k7n::EventId eventId);

private:
    void OpenNews(k7n::EventId eventId);

    Inject<ITable> table;
    Inject<IEventUtil> eventUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Ref<engine::Image> mainImg;
    Ref<engine::Label> eventPrologue;
    Ref<engine::Label> eventPeriod;
    Ref<MainButton> transitionNews;
    LatePicture picture;
};

/// An event that ends soon.
class EndAnnouncePopup : public EventWindow
{
    COMPONENT(EndAnnouncePopup)

public:
    // EventUtil::OpenEndAnnouncePopup passes its onClose here and lets the task go, so the window
    // has to finish its setup by itself.
    Task<> InitPopup(k7n::EventId id, Delegate<void()> refreshCallBack);
    // Differs from the inherited version in handing the stored callback to Leave. Another way of
    // closing this window has to pass it too if the screen behind is to hear of it.
    void CurtainCallBack() override { Leave(refreshCallBack).Forget(); }

private:
    void SetTexts(k7n::EventId id);

    Inject<IEventUtil> eventUtil;
    Inject<IUserData> userData;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Ref<engine::Image> logo;
    Ref<engine::Label> limitDesc;
    Ref<engine::Label> haveEventItem;
    Ref<engine::Label> totalHaveEventItem;
    Ref<MainButton> transitionEvent;
    std::vector<Ref<engine::Image>> eventItemIcons;
    Delegate<void()> refreshCallBack;
};

} // namespace k7n::Event
