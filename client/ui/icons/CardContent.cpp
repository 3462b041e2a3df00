/*
 * Draws a card's icon from its data and the player's progress, and passes taps on to whoever set
 * the actions. SetInfo stores the data, looks up the master row and works out the numbers; the
 * layout and the view flags are kept beside them. A change to one of these ends in ShowInfo, which
 * draws the whole icon again, or an empty slot if there is no master row. The skill icon and the
 * event filter further down are smaller parts of the same kind, and the last functions match sort
 * types to captions and texts.
 */
#include "client/ui/icons/CardContent.h"

#include "client/frame/AssetNames.h"
#include "client/frame/ColorUtil.h"
#include "client/frame/OverScenePopUp.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/OptionalParts.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/messages/Cards.h"

#include <algorithm>
#include <array>

namespace k7n {

REGISTER_COMPONENT(CardContent, RewardCardIcon, cardIconType, cardIcon, iconBtn, rarityObjList,
                   cardAttributeObj, cardAttributeBaseImage, cardAttributeIcon, cardAttributeSprite,
                   captionObj, captionText, combinationIcon, eventUpObj, eventBonusRateText, eventItemIcon,
                   eventItemDefaultSprite, limitBreakObj, limitBreakLvImageList, revisionObj,
                   revisionRankImageList, pipOff, pipOn, leaderSupportFrameObj, leaderSupportFrameImage,
                   leaderSupportFrameText, kirakiraParObj, shadowObjList, selectedFlamesParentObj,
                   selectFrame, editFrame, holdingFrame, profileFrame, defaultImage)
REGISTER_COMPONENT(CardSkillIconContent, engine::Component, skillIcon, iconBtn, defaultImage,
                   isShowSkillDescription)
REGISTER_COMPONENT(CardEventFilterContent, engine::Component, filterToggle, bannerIcon)

namespace {

void ShowAll(const std::vector<Ref<engine::Node>>& nodes, bool value)
{
    for (const auto& node : nodes)
        node->SetActive(value);
}

template <class T>
int Number(T value)
{
    return static_cast<int>(value);
}

/// The marks that a card's data ask for.
struct Marks
{
    bool isSelected = false;
    bool isEdited = false;
    bool isHeld = false;
    bool isProfile = false;
    bool isShadowed = false; ///< Where the screen wants shadows at all.
};

// The concrete type of the data decides, and the first cast that fits ends the search. Data of a
// type not named here get no marks.
Marks MarksOf(const CardData& data)
{
    if (const auto* list = dynamic_cast<const CardListData*>(&data))
        return {.isSelected = list->isSelected};
    // In the enhancing list a card without duplicates is darkened.
    if (const auto* enhanced = dynamic_cast<const EnhanceCardData*>(&data))
        return {.isShadowed = enhanced->duplicatedCardCount == 0};
    // Selected outranks held, so the two marks never ask to be shown together. The home setting
    // below follows the same rule.
    if (const auto* selector = dynamic_cast<const CardSelectorData*>(&data))
        return {.isSelected = selector->isSelected, .isHeld = selector->isSetting && !selector->isSelected};
    if (const auto* spin = dynamic_cast<const SpinCardListData*>(&data))
        return {.isSelected = spin->isSelected, .isEdited = spin->isOrganized};
    // Asks for the shadow every time; whether it appears is left to the Shadow flag in ShowFrames.
    if (const auto* gacha = dynamic_cast<const GachaCardData*>(&data))
        return {.isSelected = gacha->isSelected, .isShadowed = true};
    if (const auto* home = dynamic_cast<const HomeSettingCardData*>(&data))
        return {.isSelected = home->isSelected, .isHeld = home->isHolding && !home->isSelected};
    if (const auto* profile = dynamic_cast<const ProfileRecommendedCardData*>(&data))
        return {.isSelected = profile->isSelected,
                .isEdited = profile->isOrganized,
                .isProfile = profile->isProfileBackground};
    return {.isShadowed = dynamic_cast<const EventCardData*>(&data) != nullptr};
}

} // namespace

// Taps.

void CardContent::Start()
{
    iconBtn->OnClick.Set(Bind(this, &CardContent::Tap));
    iconBtn->OnLongClick.Set(Bind(this, &CardContent::LongPress));
    // A sound given through SetClickSE before Start must win over the button's own.
    if (!isSetSe)
        clickSE = iconBtn->clickSE;
}

void CardContent::InitClick(Action onClickAction, Action onLongClickAction)
{
    OnClickAction = std::move(onClickAction);
    OnLongClickAction = std::move(onLongClickAction);
    // The members are tested, since the parameters have been moved from. One action is enough to
    // enable the button: with only a tap action, a long press still opens the card's details.
    iconBtn->SetEnabled(OnClickAction || OnLongClickAction);
}

void CardContent::NotTap()
{
    iconBtn->SetEnabled(false);
}

void CardContent::SetClickSE(CommonSE se)
{
    clickSE = se;
    isSetSe = true;
}

void CardContent::Tap()
{
    // The button has one sound field for both gestures, so Tap and LongPress each write their own
    // sound into it.
    iconBtn->clickSE = clickSE;
    if (OnClickAction && info)
        OnClickAction(*info);
}

void CardContent::LongPress()
{
    iconBtn->clickSE = longClickSE;
    if (!info)
        return;
    // The caller's action takes the place of the details screen. An empty slot, whose id is zero,
    // opens nothing.
    if (OnLongClickAction)
        OnLongClickAction(*info);
    else if (info->CharacterCardId != CharacterCardId{})
        SceneLoaderManager::Instance->OpenCardDetailsScene(info);
}

// What it shows.

void CardContent::SetInfo(Own<CardData> value)
{
    // Null leaves the icon as it is; to empty it, pass data with a zero id.
    if (!value)
        return;
    info = std::move(value);
    const CharacterCardId id = info->CharacterCardId;
    master = id == CharacterCardId{} ? nullptr : table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    // Without a master row the numbers keep their old values. That does no harm, because ShowInfo
    // then goes to ShowEmptySlot, which doesn't read them.
    if (master)
        numbers = NumbersOf(*info, *userData);
    ShowInfo();
}

void CardContent::SetLayout(CardLayoutType type)
{
    // Before the first SetInfo this only stores the layout, as ShowInfo returns without data. The
    // same goes for the view flags.
    cardLayoutType = type;
    ShowInfo();
}

void CardContent::AddIconViewType(IconViewType flags)
{
    iconViewType |= static_cast<std::uint32_t>(flags);
    ShowInfo();
}

void CardContent::RemoveIconViewType(IconViewType flags)
{
    iconViewType &= ~static_cast<std::uint32_t>(flags);
    ShowInfo();
}

bool CardContent::HasFlag(IconViewType flags) const
{
    // All the bits asked for must be set. With 0b010 stored, asking for 0b110 gives false, though
    // one of its bits is there.
    return (iconViewType & static_cast<std::uint32_t>(flags)) == static_cast<std::uint32_t>(flags);
}

void CardContent::SetShowEventIcon(bool value, EventId event)
{
    // Must be stored before the flag changes, because that draws the icon at once and
    // ShowEventBonus reads the id. A zero id stands for any event.
    eventId = event;
    // While the guild tutorial is due, the bonus stays hidden even if the caller asks for it.
    if (value && !tutorialUtil->ShouldPlayGuildTutorial())
        AddIconViewType(IconViewType::Event);
    else
        RemoveIconViewType(IconViewType::Event);
}

void CardContent::HideKiraKiraParObj()
{
    // This lasts only until the next ShowInfo, which decides on this part anew. Call it after the
    // setters.
    ShowPart(kirakiraParObj, false);
}

void CardContent::ShowMark(engine::Node* mark, bool isShown, int textOfLarge, int textOfMedium)
{
    ShowPart(mark, isShown);
    auto* label = mark && isShown ? mark->GetInChildren<engine::Label>(true) : nullptr;
    // Icons of any size but L take the second text.
    if (label)
        label->SetText(textUtil->GetText(cardIconType == CardIconType::L ? textOfLarge : textOfMedium));
}

void CardContent::ShowEmptySlot()
{
    // Parts that an earlier card has switched on must be hidden one by one, since the same icon
    // may be used again. ShowInfo switches them on again for the next card.
    picture.Show(cardIcon, defaultImage);
    for (engine::Node* part :
         {cardAttributeObj.Get(), captionObj.Get(), limitBreakObj.Get(), revisionObj.Get(),
          leaderSupportFrameObj.Get(), kirakiraParObj.Get(), eventUpObj.Get(), selectedFlamesParentObj.Get()})
        ShowPart(part, false);
    if (combinationIcon)
        combinationIcon->GetNode().SetActive(false);
    ShowAll(rarityObjList, false);
    ShowAll(shadowObjList, false);
}

void CardContent::ShowInfo()
{
    if (!info)
        return;
    // From here on the helpers use `master` without asking, so nothing that needs it may move
    // above this line.
    if (!master)
        return ShowEmptySlot();

    // The caption and the attribute come before ShowFrames, which overrules both: it sets another
    // caption for spin lists and hides the attribute for some types of data.
    ShowCaption();
    // The codes count from 1 and the list from 0: code 3 lights the object at index 2. Code 0
    // wraps round to a huge number, which matches no object.
    const auto rarity = static_cast<std::size_t>(Number(master->CardRarityCode) - 1);
    for (std::size_t i = 0; i < rarityObjList.size(); ++i)
        rarityObjList[i]->SetActive(i == rarity);
    const auto attribute = static_cast<std::size_t>(Number(master->CardAttributeCode) - 1);
    ShowPart(cardAttributeObj, attribute < 3);
    // The list comes from the layout and may be shorter than the attributes; the icon then keeps
    // its sprite.
    if (attribute < cardAttributeSprite.size() && cardAttributeIcon)
        cardAttributeIcon->SetSprite(cardAttributeSprite[attribute]);
    if (cardAttributeBaseImage)
        cardAttributeBaseImage->SetColor(ColorUtil::GetAttributeColor(master->CardAttributeCode));
    ShowPart(kirakiraParObj,
             master->CardRarityCode == CardRarityCode::SSR && numbers.revisionRank == RevisionRank::Four);

    ShowFrames();
    ShowPartner();
    ShowEventBonus();
    picture.Show(cardIcon, Util::GetCardIconFileName(info->CharacterCardId), defaultImage);
}

std::string CardContent::Caption() const
{
    using Type = CardLayoutType;
    const CharacterCardId id = info->CharacterCardId;
    // Apart from L, the size M has room for the level only. An empty text makes ShowCaption hide
    // the caption.
    if (cardIconType == CardIconType::M && cardLayoutType != Type::Level)
        return {};
    // A function, so that the parameters are worked out only for the layouts that show them.
    const auto params = [&] {
        return cardUtil->CalAllCardParam(id, numbers.totalExp, numbers.revisionRank, numbers.limitBreakCount);
    };
    switch (cardLayoutType) {
    case Type::Level:
        return "Lv." + std::to_string(cardUtil->CalCardLv(id, numbers.totalExp, numbers.limitBreakCount));
    case Type::StoryLevel:
        return "Lv." + std::to_string(cardUtil->GetCardStoryLv(id));
    case Type::SpSkillLevel:
        return std::to_string(Number(numbers.spSkillLevel));
    case Type::AutoSkillLevel:
        return std::to_string(Number(numbers.autoSkillLevel));
    case Type::CombinationLevel:
        // A card without a combination shows no caption rather than a level.
        return cardUtil->TryGetCardCombinationDetails(id) ? std::to_string(Number(numbers.combinationLevel))
                                                          : "";
    case Type::SumParam:
        return Util::GroupDigits(params()[0] + params()[1] + params()[2]);
    case Type::Aura:
    case Type::Visual:
    case Type::Charisma:
        // The distance from Aura is the index, so these layouts must follow one another in the
        // order of the parameters: one step after Aura reads params()[1].
        return Util::GroupDigits(
            params()[static_cast<std::size_t>(Number(cardLayoutType) - Number(Type::Aura))]);
    default:
        return {};
    }
}

void CardContent::ShowCaption()
{
    const std::string text = Caption();
    ShowPart(captionObj, !text.empty());
    if (captionText)
        captionText->SetText(text);

    const bool isLarge = cardIconType == CardIconType::L;
    const bool hasLimitBreak = isLarge && cardLayoutType == CardLayoutType::LimitBreak;
    const bool hasRevision = isLarge && cardLayoutType == CardLayoutType::Revision;
    // A null parent makes ShowPips do nothing. All pips of the limit break stay visible, as the
    // count is the length of the list.
    ShowPips(hasLimitBreak ? limitBreakObj : nullptr, limitBreakLvImageList, Number(numbers.limitBreakCount),
             static_cast<int>(limitBreakLvImageList.size()));
    ShowPart(limitBreakObj, hasLimitBreak);
    // The number of pips comes from the highest rank at limit break Four, not at the card's own
    // count, so ranks still out of reach are shown unlit. The question is asked only when this
    // layout is on.
    if (hasRevision)
        ShowPips(revisionObj, revisionRankImageList, Number(numbers.revisionRank),
                 Number(cardUtil->GetCardRevisionMaxRank(info->CharacterCardId, LimitBreakCount::Four)));
    ShowPart(revisionObj, hasRevision);
}

void CardContent::ShowPips(engine::Node* parent, const std::vector<Ref<engine::Image>>& pips, int lit,
                           int count)
{
    // With 2 lit, a count of 4 and 5 pips, the first two get pipOn, the next two pipOff, and the
    // fifth is hidden. Hidden pips are switched on again when a later card needs them.
    for (int i = 0; parent && i < static_cast<int>(pips.size()); ++i) {
        const auto& pip = pips[static_cast<std::size_t>(i)];
        pip->SetColor(i < lit ? pipOn : pipOff);
        pip->GetNode().SetActive(i < count);
    }
}

void CardContent::ShowFrames()
{
    // The spin list shows the story level whatever the layout says, and so overwrites what
    // ShowCaption has just written.
    if (dynamic_cast<const SpinCardListData*>(info.Get())) {
        ShowPart(captionObj, true);
        if (captionText)
            captionText->SetText("Lv." + std::to_string(cardUtil->GetCardStoryLv(info->CharacterCardId)));
    }
    const Marks marks = MarksOf(*info);
    ShowPart(selectedFlamesParentObj, HasFlag(IconViewType::Frame));
    ShowMark(selectFrame, marks.isSelected, 100077, 100064);
    ShowMark(editFrame, marks.isEdited, 100078, 100082);
    ShowMark(holdingFrame, marks.isHeld, 100080, 100080);
    ShowMark(profileFrame, marks.isProfile, 100081, 100079);
    // Both must agree: the data ask for a shadow, and the screen has set the flag.
    ShowAll(shadowObjList, marks.isShadowed && HasFlag(IconViewType::Shadow));
    ShowTeamFrame();
}

void CardContent::ShowTeamFrame()
{
    const CardData* data = info.Get();
    const bool hidesAttribute = dynamic_cast<const NotShowAttributeCardData*>(data) ||
                                dynamic_cast<const NotShowAttributeSupportCardData*>(data) ||
                                dynamic_cast<const LoginBonusCardData*>(data);
    // Only hides. Showing is left to ShowInfo, which has already set this part by the attribute.
    if (hidesAttribute)
        ShowPart(cardAttributeObj, false);

    // Support data that hide the attribute don't count as support here, so they get no frame.
    const bool isSupport = dynamic_cast<const SupportCardData*>(data) && !hidesAttribute;
    const bool isLeader = dynamic_cast<const TeamSelectLeaderCardData*>(data) != nullptr;
    ShowPart(leaderSupportFrameObj, (isSupport || isLeader) && HasFlag(IconViewType::LeaderSupportFrame));
    // The leader comes first if the data should be both; the text below follows the same order.
    if (leaderSupportFrameImage)
        leaderSupportFrameImage->SetColor(isLeader ? ColorUtil::SubColor_2 : ColorUtil::SubColor_1);
    if (leaderSupportFrameText && (isSupport || isLeader))
        leaderSupportFrameText->SetText(textUtil->GetText(isLeader ? 60000088 : 60000089));
}

void CardContent::ShowPartner()
{
    if (!combinationIcon)
        return;
    // There is a partner only if the flag is set, the card names one and the table knows him.
    // Otherwise the icon is hidden, so a picture from an earlier card can't remain.
    const MstCharacter* partner =
        HasFlag(IconViewType::CombiChara) && master->CombiCharacterId != CharacterId{}
            ? table->MstCharacterTable->TryFindByCharacterId(master->CombiCharacterId)
            : nullptr;
    combinationIcon->GetNode().SetActive(partner != nullptr);
    if (partner)
        partnerPicture.Show(combinationIcon, std::string(partner->MiniCharaIconFileName));
}

void CardContent::ShowEventBonus()
{
    if (!eventUpObj)
        return;
    const CharacterCardId id = info->CharacterCardId;
    // Asked only when the Event flag is set, thanks to the order of the test below. A chosen event
    // is checked alone; a zero id accepts any.
    const auto isValid = [&] {
        return eventId != EventId{} ? cardUtil->IsValidEventCard(id, eventId)
                                    : cardUtil->IsAnyValidEventCard(id);
    };
    const bool isShown = HasFlag(IconViewType::Event) && isValid();
    ShowPart(eventUpObj, isShown);
    if (!isShown)
        return;

    // The newest event that gives something.
    auto events = eventUtil->GetRunningEvents();
    // A chosen event leaves at most itself in the list, so the search below can't pick another
    // one.
    if (eventId != EventId{})
        std::erase_if(events, [&](const auto& event) { return event->EventId != eventId; });
    // The highest id counts as the newest.
    std::ranges::sort(events, std::greater(), [](const auto& event) { return event->EventId; });
    std::uint32_t rate = 0;
    ItemId item{};
    // With the events 12, 9 and 7 and the rates 0, 15 and 20, the search stops at 9 and shows 15%
    // with the item of 9. If all rates are zero, it ends with 0% and the item of the last event
    // that has a row.
    for (const auto& event : events) {
        const MstEventA* row = table->MstEventATable->TryFindByEventId(event->EventId);
        if (!row)
            continue;
        item = row->EventItemId;
        rate = cardUtil->CalcEventBonus(event->EventId, id);
        if (rate != 0)
            break;
    }
    if (eventBonusRateText)
        eventBonusRateText->SetText(std::to_string(rate) + "%");
    // The item may be unknown, or still zero if no event had a row; the default sprite is handed
    // over for such cases.
    const MstItem* reward = table->MstItemTable->TryFindByItemId(item);
    if (eventItemIcon)
        eventItemPicture.Show(eventItemIcon, reward ? std::string(reward->ItemFileName) : std::string(),
                              eventItemDefaultSprite);
}

void CardContent::ShowReward(Own<CardData> card, bool canTap, Delegate<void(CardData&)> onLongPress)
{
    // The order matters: SetInfo and SetLayout both draw the icon and could bring the sparkle
    // back, so it is hidden after them.
    SetInfo(std::move(card));
    SetLayout(CardLayoutType::Default);
    HideKiraKiraParObj();
    // Set directly, since InitClick would also replace the tap action and enable the button by the
    // actions. Here canTap alone decides. Without an action, a long press opens the card's
    // details.
    OnLongClickAction = std::move(onLongPress);
    iconBtn->SetEnabled(canTap);
}

// Skills.

void CardSkillIconContent::InitClick(Action onClickAction, Action onLongClickAction)
{
    OnClickAction = std::move(onClickAction);
    OnLongClickAction = std::move(onLongClickAction);
}

void CardSkillIconContent::SetInfo(Own<k7n::SkillData> value)
{
    SkillData = std::move(value);
    // A leader skill, like no skill at all, leaves the picture as it was.
    if (SkillData && !dynamic_cast<LeaderSkillData*>(SkillData.Get()))
        picture.Show(skillIcon, SkillData->IconFileName, defaultImage);
}

void CardSkillIconContent::Start()
{
    // The handlers read the actions and the skill when they run, so InitClick and SetInfo may come
    // after Start. The caller's action may get null if no skill has been set.
    iconBtn->OnClick.Set({this, [this] {
                              if (OnClickAction)
                                  OnClickAction(SkillData.Get());
                          }});
    // The caller's action replaces the description; the two never open together.
    iconBtn->OnLongClick.Set({this, [this] {
                                  if (OnLongClickAction)
                                      OnLongClickAction(SkillData.Get());
                                  else if (isShowSkillDescription && SkillData)
                                      ShowDescription();
                              }});
    // The description stays only while the finger is held down.
    iconBtn->OnReleaseLongClick.Set({this, [this] {
                                         if (isShowSkillDescription)
                                             overScenePopUp->CloseOverScenePopUp();
                                     }});
}

void CardSkillIconContent::ShowDescription()
{
    // Needs a skill; the long press checks that before it calls.
    OverScenePopUpData data;
    data.Description = SkillData->Description;
    // The title comes from a different field for each type of skill. A type not listed keeps the
    // title that the data start with.
    if (const auto* automatic = dynamic_cast<AutoSkillData*>(SkillData.Get()))
        data.Title = automatic->Effect;
    else if (const auto* special = dynamic_cast<SpSkillData*>(SkillData.Get()))
        data.Title = special->Name;
    else if (const auto* combination = dynamic_cast<CombinationData*>(SkillData.Get()))
        data.Title = combination->CharacterNameJpn;
    else if (const auto* both = dynamic_cast<SpSkillWithCombiData*>(SkillData.Get()))
        data.Title = both->CharacterNameJpn;
    overScenePopUp->OpenOverScenePopUp(iconBtn->StartPos, data, &GetNode());
}

void CardEventFilterContent::SetData(Own<Event::EventData> data)
{
    eventData = std::move(data);
    // The data are read at once, so they must not be null.
    picture.Show(bannerIcon, eventData->BannerFileName);
}

// Sorting

CardLayoutType Card::LayoutOf(SortType type)
{
    using enum CardLayoutType;
    // The value of the sort type is the index, so a new sort type needs its entry at the same
    // place. The first four all show the level, and value 4 shows the sum of the parameters. A
    // value past the fourteen entries throws.
    constexpr std::array captions{Level,      Level,        Level,          Level,           SumParam,
                                  Aura,       Visual,       Charisma,       StoryLevel,      Revision,
                                  LimitBreak, SpSkillLevel, AutoSkillLevel, CombinationLevel};
    return captions.at(static_cast<std::size_t>(type));
}

int Card::SortTextOf(SortType type)
{
    // The text ids go up in steps of two: value 3 gives 60000005 + 6 = 60000011. The combination
    // level has an id outside that row and must be picked out first.
    return type == SortType::CombinationlLv ? 60000003 : 60000005 + 2 * static_cast<int>(type);
}

} // namespace k7n
