/*
 * Fills and opens four windows about an event: who brings a bonus, its stories, its announcement
 * and its approaching end. Each one starts with PopUpBase::Initialize and BindClosing, takes its
 * content from the master tables and the player's own data, and calls OpenWindow last. The lists
 * get a vector of entries along with a callback, and each row draws the entry it holds as info.
 * Buttons that lead to another screen go through Leave, which is given the next step as a
 * callback.
 */
#include "game/events/EventPopUps.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/icons/ItemContent.h"
#include "client/user/UserData.h"
#include "client/user/UserStoryTable.h"
#include "client/user/UserTables.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/master/Home.h"
#include "schema/messages/Events.h"
#include "schema/messages/Stories.h"

#include <algorithm>
#include <utility>

namespace k7n::Event {

COMPONENT_FIELDS(EventWindow, PopUpBase, closeBtn)
REGISTER_COMPONENT(EventBonusCardContent, LoopContent, cardContent)
REGISTER_COMPONENT(EventBonusCardContentLoop, ContentLoopVertical<Own<EventCardData>>)
REGISTER_COMPONENT(EventBonusPopUp, EventWindow, staffListToggle, detailToggle, titleText, staffList, detail,
                   detailScroll, contentLoop, eventptIcon, detailAttribute, cardAttributeSprite,
                   cardAttributeIcon, attributeBaseImage, attributeBonus, rarityBonus, eventBonusChara,
                   eventBonusCard, attributeTitleLabel, attributeLabel, staffTitlelabel, staffLabel,
                   rarityTitleLabel, rarityLabel, cardTitleLabel, cardLabel, tutorialImage,
                   tutorialImageLabel)
REGISTER_COMPONENT(EventHomeStoryContent, LoopContent, btn, unlockObj, newMark, sectionName, storyPt, ptLabel,
                   ptIcon)
REGISTER_COMPONENT(EventHomeStoryContentLoop, ContentLoopVertical<EventHomeStoryInfo>)
REGISTER_COMPONENT(EventHomeStoryPopUp, EventWindow, storyBtn, contentLoop)
REGISTER_COMPONENT(EventAnnouncePopup, EventWindow, mainImg, eventPrologue, eventPeriod, transitionNews)
REGISTER_COMPONENT(EndAnnouncePopup, EventWindow, logo, limitDesc, haveEventItem, totalHaveEventItem,
                   transitionEvent, eventItemIcons)

namespace {

std::string Percent(std::uint32_t rate)
{
    // The rate is already in whole percent: 25 becomes "+25%" and 0 becomes "+0%". Being unsigned,
    // it can't clash with the fixed plus sign.
    return "+" + std::to_string(rate) + "%";
}

// Without a picture the images keep what they show, and empty slots in the list are passed over.
void ShowAll(const std::vector<Ref<engine::Image>>& images, const IEventUtil::Sprite& picture)
{
    for (const auto& image : images) {
        if (picture && image)
            image->SetSprite(picture);
    }
}

} // namespace

void SetUsable(MainButton& button, bool isUsable)
{
    isUsable ? button.ShowButton() : button.HideButton();
}

void EventWindow::BindClosing()
{
    closeBtn->OnClick.Set(Bind(this, [this] { CurtainCallBack(); }));
}

// Who brings more

void EventBonusCardContent::Init(const Callbacks& actions)
{
    // The list must supply at least one callback, as front() on an empty list is undefined. The
    // callback is copied because actions is only a reference. The tap hands over info as it is at
    // that moment, not the CardData it receives, so the receiver gets the full entry of the card
    // now in the row.
    cardContent->InitClick({}, Bind(this, [this, show = actions.front()](CardData&) { show(info); }));
}

void EventBonusCardContent::ShowData()
{
    cardContent->SetLayout(CardLayoutType::Default);
    cardContent->SetInfo(Own<CardData>(info));
    cardContent->SetShowEventIcon(true, info->eventId);
    // Both branches are needed: a row drawn again for another card would otherwise keep the shadow
    // of a card the player lacks.
    if (info->hasCard)
        cardContent->RemoveIconViewType(CardContent::IconViewType::Shadow);
    else
        cardContent->AddIconViewType(CardContent::IconViewType::Shadow);
}

// Fills both pages before the window opens, so the player can switch between them without waiting.
// The detail page is the slow part, as it waits for a picture.
Task<> EventBonusPopUp::Open(k7n::EventId eventId, Delegate<void(const Own<CardData>&)> showCardDetail)
{
    PopUpBase::Initialize();
    BindClosing();
    for (const auto& [toggle, isStaffList] :
         {std::pair(staffListToggle, true), std::pair(detailToggle, false)}) {
        toggle->Onclick = Bind(this, [this, isStaffList](bool isOn) {
            // Switching pages also turns the other toggle off; only the one going on may choose
            // the page.
            if (isOn)
                ShowPage(isStaffList);
        });
    }
    staffListToggle->SetIsOn(true);
    SetText(eventId);
    SetCardList(eventId, std::move(showCardDetail));
    {
        const TouchBlock::Hold hold; // Else a second tap would ask for another one.
        co_await SetDetail(eventId);
    }
    // Has to follow SetDetail, since the entries added there change the length that a normalized
    // position is measured against.
    detailScroll->SetNormalizedPosition(1, true);
    // Sets the first page outright, so it doesn't depend on whether SetIsOn above has called the
    // toggle's handler.
    ShowPage(true);
    co_await OpenWindow();
}

void EventBonusPopUp::ShowPage(bool isStaffList)
{
    staffList->SetActive(isStaffList);
    detail->SetActive(!isStaffList);
}

void EventBonusPopUp::SetText(k7n::EventId eventId)
{
    // FindByEventId gives a reference rather than a pointer to test, so the id has to belong to a
    // known event. The title is offered to every text below as its "<val>".
    const StringReplaceParam event{"<val>", table->MstEventTable->FindByEventId(eventId).EventTitle};
    const std::pair<engine::Label*, int> texts[] = {
        {titleText, 70100054},         {attributeTitleLabel, 70100055}, {attributeLabel, 70100056},
        {staffTitlelabel, 70100057},   {staffLabel, 70100058},          {rarityTitleLabel, 70100059},
        {rarityLabel, 70100060},       {cardTitleLabel, 70100061},      {cardLabel, 70100062},
        {tutorialImageLabel, 70100063}};
    for (const auto& [label, text] : texts)
        textUtil->SetLabelText(label, text, {&event, 1});
}

void EventBonusPopUp::SetCardList(k7n::EventId eventId, Delegate<void(const Own<CardData>&)> showCardDetail)
{
    // Read once, so that all cards are judged against the same moment.
    const DateTime now = TimeManager::GetActualServerTime();
    std::vector<Own<EventCardData>> cards;
    for (const MstCharacterCard& card : table->MstCharacterCardTable->All()) {
        // A card not yet released counts as having no bonus, and the check below then drops it,
        // which keeps coming cards out of the list. The comparison is strict: a card released at
        // exactly this moment is still left out.
        const std::uint32_t bonus =
            card.ReleaseDateTime < now ? cardUtil->CalcEventBonus(eventId, card.CharacterCardId) : 0;
        if (bonus == 0)
            continue;
        const auto data = engine::New<EventCardData>(card.CharacterCardId);
        data->eventId = eventId;
        // Cards the player lacks stay in the list; ShowData puts a shadow on them.
        data->hasCard = static_cast<bool>(userData->UserCharacterCardTable->FindById(card.CharacterCardId));
        data->bonus = bonus;
        cards.push_back(data);
    }
    // Highest bonus first, with equal ones left in table order: 20, 50, 20 becomes 50, then the
    // first 20, then the second.
    std::ranges::stable_sort(cards, std::greater(),
                             [](const Own<EventCardData>& card) { return card->bonus; });
    contentLoop->Init(std::move(cards),
                      {Bind(this, [this, show = std::move(showCardDetail)](const Own<EventCardData>& card) {
                          // The inner callback takes its own copies of show and card, because card
                          // is only a reference and may not last until MakeRoom calls back.
                          MakeRoom(Bind(this, [show, card] { show(card); }));
                      })});
}

// Call this once per window: the character and card entries are added to the page, and none are
// removed first. Events of another format stop after the picture, before the lookup in
// MstEventATable, and leave the page as it was.
Task<> EventBonusPopUp::SetDetail(k7n::EventId eventId)
{
    const auto picture = co_await eventUtil->GetEventItemSprite(eventId);
    if (table->MstEventTable->FindByEventId(eventId).EventFormat != EventFormat::A)
        co_return;
    const MstEventA& event = table->MstEventATable->FindByEventId(eventId);
    ShowAll(eventptIcon, picture);
    ShowAttribute(event);
    // The order must match the labels in rarityBonus: R, SR, SSR. The loop ends with the shorter
    // of the two, so with two labels the SSR rate is not shown, and a fourth label would stay
    // untouched.
    const std::uint32_t rates[] = {event.BonusIncreaseRateByR, event.BonusIncreaseRateBySR,
                                   event.BonusIncreaseRateBySSR};
    for (std::size_t i = 0; i < rarityBonus.size() && i < std::size(rates); ++i)
        rarityBonus[i]->SetText(Percent(rates[i]));
    // Copies a template next to itself, under the same parent, and switches the copy on in case
    // the template is inactive. The template must contain nodes named "Bonus" and "PtIcon", as
    // they are found by name. The copy is returned so that the caller can add the face or card.
    const auto add = [&](const Ref<engine::Node>& prefab, std::uint32_t rate) {
        engine::Node* const entry = engine::Instantiate(*prefab, prefab->Parent());
        entry->SetActive(true);
        entry->FindDeep("Bonus")->Get<engine::Label>()->SetText(Percent(rate));
        if (picture)
            entry->FindDeep("PtIcon")->Get<engine::Image>()->SetSprite(picture);
        return entry;
    };
    for (const CharacterId id : event.CharacterIds)
        add(eventBonusChara, event.BonusIncreaseRateByCharacter)
            ->GetInChildren<CharaIconContent>(true)
            ->SetInfo(id, CharaIconType::ModelChara);
    for (const CharacterCardId id : event.CharacterCardIds) {
        auto* const card =
            add(eventBonusCard, event.BonusIncreaseRateByCharacterCard)->GetInChildren<CardContent>(true);
        card->SetLayout(CardLayoutType::Default);
        card->SetInfo(id);
        // Unlike the cards in the staff list, these are only for looking at and get no callback.
        card->NotTap();
    }
}

// Attribute codes start at 1 and the sprites at 0, so code 3 takes sprite 2. Code 0 means that no
// attribute is favoured: the row is hidden, and index, which wraps to a huge number, is never used
// because of the check for a positive code.
void EventBonusPopUp::ShowAttribute(const MstEventA& event)
{
    const int attribute = static_cast<int>(event.CardAttributeCode);
    const auto index = static_cast<std::size_t>(attribute - 1);
    detailAttribute->SetActive(attribute > 0);
    // A code beyond the sprites leaves the icon, colour and rate unchanged.
    if (attribute > 0 && index < cardAttributeSprite.size()) {
        cardAttributeIcon->SetSprite(cardAttributeSprite[index]);
        attributeBaseImage->SetColor(ColorUtil::GetAttributeColor(event.CardAttributeCode));
        attributeBonus->SetText(Percent(event.BonusIncreaseRateByAttribute));
    }
    // Code 0 gets the first tutorial picture, a positive code the second, and a negative one
    // leaves the picture alone.
    if (attribute >= 0)
        tutorialPicture.Show(tutorialImage,
                             attribute == 0 ? "tutorial_evevtbonus_1" : "tutorial_evevtbonus_2");
}

// Stories

void EventHomeStoryContent::Init(const Callbacks& actions)
{
    btn->OnClick.Set(Bind(this, [this, open = actions.front()] { open(info); }));
}

void EventHomeStoryContent::ShowData()
{
    // The section number is an enum, so it needs the cast before it can become text: section 3
    // fills in "3".
    const StringReplaceParam number{"<val>", std::to_string(static_cast<std::uint32_t>(info.sectionNo))};
    textUtil->SetLabelText(sectionName, 70100049, {&number, 1});
    const StringReplaceParam points{"<val>", Util::GroupDigits(info.releasePt)};
    textUtil->SetLabelText(storyPt, 70100050, {&points, 1});
    SetUsable(*btn, info.isUnlock);
    unlockObj->SetActive(info.isUnlock);
    newMark->SetActive(info.isNew);
    // A section that costs nothing shows no points, though its text has been set above.
    ptLabel->SetActive(info.releasePt != 0);
    // Not awaited, so the row appears at once and its icon follows. Sections() gives every row the
    // same event id, so an icon that arrives late is still the right one.
    LoadIcon().Forget();
}

Task<> EventHomeStoryContent::LoadIcon()
{
    if (const auto picture = co_await eventUtil->GetEventItemSprite(info.eventId))
        ptIcon->SetSprite(picture);
}

void EventHomeStoryPopUp::Open(Delegate<void()> callBack, k7n::EventId eventId)
{
    PopUpBase::Initialize();
    BindClosing();
    // Shared by the button and the rows, so a tap on any section leads to the same place; which
    // one was tapped is not passed on. callBack is copied in, since the taps come after Open has
    // returned.
    const auto goToStories = [this, callBack] {
        PlaySE(CommonSE::Decision);
        Leave(callBack).Forget();
    };
    storyBtn->OnClick.Set(Bind(this, goToStories));
    contentLoop->Init(Sections(eventId),
                      {Bind(this, [goToStories](const EventHomeStoryInfo&) { goToStories(); })});
    // Open returns without waiting for the window to finish opening.
    OpenWindow().Forget();
}

// Joins the event's sections with the player's progress, in the order of the table. A section with
// no story record yet comes out as locked and new. The two flags are separate, so a locked section
// can carry the new mark.
std::vector<EventHomeStoryInfo> EventHomeStoryPopUp::Sections(k7n::EventId eventId) const
{
    std::vector<EventHomeStoryInfo> sections;
    for (const auto& section : table->MstEventStorySectionTable->FindByEventId(eventId)) {
        const auto story = userData->UserStoryTable->FindByEventIdAndEventStorySectionNo(
            eventId, section.EventStorySectionNo);
        sections.push_back({.eventId = eventId,
                            .sectionNo = section.EventStorySectionNo,
                            .releasePt = section.KeyEventItemCount,
                            .isUnlock = story && story->IsUnlocked,
                            .isNew = !story || !story->HasRead});
    }
    return sections;
}

// Before it begins

void EventAnnouncePopup::InitPopup(k7n::EventId eventId)
{
    PopUpBase::Initialize();
    BindClosing();
    // The story and the event are looked up separately; if either is missing, its part stays as it
    // was and the window still opens. The synopsis holds line breaks as two characters, a
    // backslash and an n, which become real ones here.
    if (const MstEventStory* const story = table->MstEventStoryTable->TryFindByEventId(eventId))
        eventPrologue->SetText(Util::ReplaceAll(story->Synopsis, "\\n", "\n"));
    if (const MstEvent* const event = table->MstEventTable->TryFindByEventId(eventId)) {
        // The period shown ends where the counting of results starts.
        const StringReplaceParam period{
            "<val>", eventUtil->ConvertEventDateToString(event->OpenStartTime, event->AggregateStartTime)};
        textUtil->SetLabelText(eventPeriod, 70250001, {&period, 1});
        picture.Show(mainImg, event->PromotionalPopupFileName);
    }
    transitionNews->OnClick.Set(Bind(this, [this, eventId] { OpenNews(eventId); }));
    OpenWindow().Forget();
}

/// The event's own notice, or else all of them.
void EventAnnouncePopup::OpenNews(k7n::EventId eventId)
{
    const MstEvent* const event = table->MstEventTable->TryFindByEventId(eventId);
    const MstNotice* const notice =
        event ? table->MstNoticeTable->TryFindByNoticeId(event->NoticeId) : nullptr;
    // The callback doesn't capture this but holds its own Ref to the loader, so it can still run
    // when the window has gone.
    Leave(Lasting([screens = Ref<SceneLoaderManager>(sceneLoaderManager.Get()), notice] {
        if (notice)
            return screens->OpenNewsPreview(notice->NoticeId, notice->FileDesc, notice->TitleName);
        PlaySE(CommonSE::Open);
        screens->OpenNewsTop();
    })).Forget();
}

// Before it ends

Task<> EndAnnouncePopup::InitPopup(k7n::EventId id, Delegate<void()> callBack)
{
    PopUpBase::Initialize();
    refreshCallBack = std::move(callBack);
    BindClosing();
    SetTexts(id);
    transitionEvent->OnClick.Set(Bind(this, [this, id] {
        Leave(Lasting([screens = Ref<SceneLoaderManager>(sceneLoaderManager.Get()), id] {
            screens->OpenEventHomeScene(id);
        })).Forget();
    }));
    // Both pictures are awaited before OpenWindow, so the window doesn't open with them still
    // loading. If one can't be had, its image stays as it is.
    ShowAll(eventItemIcons, co_await eventUtil->GetEventItemSprite(id));
    if (const auto picture = co_await eventUtil->GetEventLogoSprite(id, DestroyToken()))
        logo->SetSprite(picture);
    co_await OpenWindow();
}

void EndAnnouncePopup::SetTexts(k7n::EventId id)
{
    // A default EventId in the result stands for no matching event, and the deadline is then
    // hidden.
    const auto event = eventUtil->GetValidEventData(id, EventStartTimeType::EventStart,
                                                    EventEndTimeType::EventRankingAggregation, true);
    limitDesc->GetNode().SetActive(event->EventId != k7n::EventId{});
    if (event->EventId != k7n::EventId{}) {
        // The counting start is the first moment too late, so the text names the minute before it:
        // with a start at 15:00 the player reads 14:59.
        const DateTime lastMinute = event->aggregateStartTime - TimeSpan::FromMinutes(1);
        const StringReplaceParam time{"{time}", lastMinute.Format("yyyy.M.d H:mm")};
        textUtil->SetLabelText(limitDesc, 70100011, {&time, 1});
    }
    // Total collected and amount still held are separate numbers, as items can be spent. With no
    // record for this event, both labels keep their text.
    if (const auto info = userData->UserEventTable->TryFindEventByEventId(id)) {
        totalHaveEventItem->SetText(Util::GroupDigits(info->EventItemTotalGetCount));
        haveEventItem->SetText(Util::GroupDigits(info->EventItemPossessionCount));
    }
}

} // namespace k7n::Event
