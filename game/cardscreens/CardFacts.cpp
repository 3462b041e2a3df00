/*
 * Turns a card's id and numbers into what labels, images and sliders show. CardStatusPanel is the
 * centre: it takes raw experience, ranks and limit breaks, has cardUtil work out levels,
 * parameters and skill details, and passes the results to two level gauges, the pips and its own
 * labels. The headline works from the id alone. None of these components keeps the card, so the
 * caller has to call Show again after a change.
 */
#include "game/cardscreens/CardFacts.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardHeadline, engine::Component, attibuteBase, attibuteIcon, attibuteSprites, rarityText,
                   cardNameText, characterNameText)
REGISTER_COMPONENT(CardPips, engine::Component, limitBreakImg, revisionMarks)
REGISTER_COMPONENT(CardLevelGauge, engine::Component, lvText, maxLvText, toNextLvExpText, slider)
REGISTER_COMPONENT(CardStatusPanel, engine::Component, levelGauge, storyGauge, pips, allParamText, auraText,
                   visualText, charismaText, leaderSkillObj, leaderSkillText, spSkillObj, spSkillIcon,
                   spSkillNameText, spSkillLvText, spSkillDetailText, spSkillCostText,
                   spSkillWithCombiDetailsObj, spSkillLock, spSkillWithCombiDetailsText, autoSkillObj,
                   autoSkillIcon, autoSkillLvText, autoSkillDetailText, autoSkillCostText,
                   autoSkillCostPieceIcon, combinationObj, combinationIcon, combinationLvText,
                   combinationDetailsText)

namespace {

// Shared by limit breaks and revision marks, so that unlit ones look alike in both rows.
constexpr engine::Color PipOff = engine::Color::FromRgb(0x4A4A6E);
constexpr engine::Color RevisionOn = engine::Color::FromRgb(0xFF6A76);

// Levels 3 and 10 give "Lv.3" followed by "/10" in smaller, paler type. The size and colour are
// rich text tags, so the label has to interpret markup.
template <class Level>
std::string LevelOf(Level level, Level highest)
{
    return "Lv." + std::to_string(Number(level)) + "<size=82%><color=#8F90C8>/" +
           std::to_string(Number(highest)) + "</color></size>";
}

} // namespace

std::uint32_t SumOf(const ICardUtil::Params& params)
{
    return params[0] + params[1] + params[2];
}

void Show(engine::Label* label, std::string_view text, Change change)
{
    // The colour is set on every call, None included; a label that showed a gain before thus goes
    // back to white.
    label->SetText(text);
    label->SetColor(change == Change::Gain    ? ColorUtil::AccentColor
                    : change == Change::Short ? ColorUtil::SuppressionColor
                                              : ColorUtil::WhiteColor);
}

void CardHeadline::Show(CharacterCardId id)
{
    const MstCharacterCard& card = table->MstCharacterCardTable->FindByCharacterCardId(id);
    attibuteBase->SetColor(ColorUtil::GetAttributeColor(card.CardAttributeCode));
    // Attribute codes count from 1, sprites from 0: code 2 takes sprite 1. The value is unsigned,
    // so code 0 wraps round to a huge index, fails the size test below and clears the sprite
    // instead of reading outside the list.
    const auto icon = Number(card.CardAttributeCode) - 1;
    attibuteIcon->SetSprite(icon < attibuteSprites.size() ? attibuteSprites[icon] : nullptr);
    const std::string rarity = EnumText(card.CardRarityCode);
    rarityText->SetText(rarity);
    // The style's name is built from the same text the label shows, so a new rarity also needs a
    // text style called "Rarity" plus that text.
    rarityText->SetStyle("Rarity" + rarity);
    const CardName name = cardUtil->GetCardName(id);
    if (characterNameText)
        characterNameText->SetText(name.character);
    // The label for the character is optional. With it the two names are split over two labels;
    // without it this one has to carry the full name.
    cardNameText->SetText(characterNameText ? name.card : cardUtil->GetCardFullName(id));
}

void CardPips::ShowLimitBreak(LimitBreakCount count, LimitBreakCount next)
{
    // With count 2 and next 3, the first two pips are lit, the third has the accent colour and the
    // rest are off. If next equals count, the middle case never applies and no pip is marked as a
    // gain.
    for (std::size_t i = 0; i < limitBreakImg.size(); ++i) {
        limitBreakImg[i]->SetColor(i < Number(count)  ? ColorUtil::LimitBreakON
                                   : i < Number(next) ? ColorUtil::AccentColor
                                                      : PipOff);
    }
}

void CardPips::ShowRevision(CharacterCardId id, RevisionRank rank)
{
    // Asked for at four limit breaks and not at the card's present count, so the number of visible
    // marks doesn't grow while the player breaks limits.
    const auto full = Number(cardUtil->GetCardRevisionMaxRank(id, LimitBreakCount::Four));
    for (std::size_t i = 0; i < revisionMarks.size(); ++i) {
        // Marks from `full` on are hidden, those below it stay visible even when unlit: with full
        // 4 and rank 2, two are lit, two are off and a fifth would be hidden.
        revisionMarks[i]->GetNode().SetActive(i < full);
        revisionMarks[i]->SetColor(i < Number(rank) ? RevisionOn : PipOff);
    }
}

void CardLevelGauge::Show(std::uint32_t level, std::uint32_t maxLevel, std::uint32_t totalExp,
                          ICardUtil::LevelBounds bounds)
{
    lvText->SetText(std::to_string(level));
    maxLvText->SetText("/" + std::to_string(maxLevel));
    // At the highest level `second` holds a marker and no amount of experience. It must not enter
    // the subtractions below, which is why each of them is guarded by isLast.
    const bool isLast = bounds.second == ICardUtil::NoNextLevel;
    // The bounds are total experience at the start of this level and of the next. For bounds 100
    // and 250 and a total of 180, the text tells 70 to go and the slider stands at 80 of 150. The
    // total must lie within the bounds, since the subtraction is unsigned.
    toNextLvExpText->SetText(isLast ? "MAX" : "あと " + Util::GroupDigits(bounds.second - totalExp));
    // At the last level there is no span to measure, so a range of 0 to 1 with the value 1 draws a
    // full bar.
    slider->SetRange(0, isLast ? 1 : static_cast<float>(bounds.second - bounds.first));
    slider->SetValueWithoutNotify(isLast ? 1 : static_cast<float>(totalExp - bounds.first));
}

void CardStatusPanel::Start()
{
    combinationIcon->SetShowSkillDescription(true);
}

// Levels aren't part of the input for the gauges; they are worked out here from experience.
// `capRank` goes to the skills alone, while the marks and parameters use the card's own revision
// rank.
void CardStatusPanel::Show(const CardNumbers& card, RevisionRank capRank)
{
    pips->ShowLimitBreak(card.limitBreakCount);
    pips->ShowRevision(card.id, card.revisionRank);
    // Level, highest level and bounds are all asked for with the same limit break count, so the
    // three parts of the gauge agree with one another.
    levelGauge->Show(cardUtil->CalCardLv(card.id, card.totalExp, card.limitBreakCount),
                     cardUtil->CalCardMaxLevel(card.id, card.limitBreakCount), card.totalExp,
                     cardUtil->CalCardNextLvData(card.id, card.totalExp, card.limitBreakCount));
    // The same kind of gauge, fed with story experience. Limit breaks play no part in these calls.
    storyGauge->Show(cardUtil->CalCardStoryLv(card.id, card.storyExp),
                     cardUtil->GetCardStoryMaxLevel(card.id), card.storyExp,
                     cardUtil->CalCardNextStoryLvData(card.id, card.storyExp));
    // Worked out once for the total and the three single labels. The order is fixed: 0 is aura, 1
    // visual, 2 charisma.
    const auto params =
        cardUtil->CalAllCardParam(card.id, card.totalExp, card.revisionRank, card.limitBreakCount);
    allParamText->SetText(Util::GroupDigits(SumOf(params)));
    auraText->SetText(Util::GroupDigits(params[0]));
    visualText->SetText(Util::GroupDigits(params[1]));
    charismaText->SetText(Util::GroupDigits(params[2]));
    ShowSkills(card, capRank);
}

// Each kind of skill follows one pattern: ask for its details, switch its block on or off by
// whether there are any, and fill the labels only if there are. The labels of a hidden block keep
// their former texts, so the switch must be set for every card.
void CardStatusPanel::ShowSkills(const CardNumbers& card, RevisionRank capRank)
{
    const auto leader = cardUtil->TryGetCardLeaderSkillDetails(card.id);
    leaderSkillObj->SetActive(leader != nullptr);
    if (leader)
        leaderSkillText->SetText(leader->Description);

    const auto sp = cardUtil->TryGetCardSpSkillDetails(card.id, card.spSkillLevel);
    spSkillObj->SetActive(sp != nullptr);
    if (sp) {
        spSkillIcon->SetInfo(sp);
        spSkillNameText->SetText(sp->Name);
        // The level is the card's own, the highest one is that at `capRank`; a caller can thus
        // show what a later rank would allow.
        spSkillLvText->SetText(
            LevelOf(card.spSkillLevel, cardUtil->GetCardSpSkillMaxLevel(card.id, capRank)));
        spSkillDetailText->SetText(sp->Description);
        spSkillCostText->SetText("SP " + std::to_string(sp->Cost));
    }
    const auto withCombi = cardUtil->TryGetCardSpSkillWithCombiDetails(card.id);
    // The lock depends on the level of the SP skill alone: Four is locked, Five is open.
    const bool isLocked = card.spSkillLevel < k7n::SpSkillLevel::Five;
    spSkillWithCombiDetailsObj->SetActive(withCombi != nullptr);
    spSkillLock->SetActive(isLocked);
    // While locked, a fixed text from the text table takes the place of the description, so the
    // player doesn't read an effect the card doesn't have yet.
    if (withCombi)
        spSkillWithCombiDetailsText->SetText(isLocked ? textUtil->GetText(60200035) : withCombi->Description);

    const auto automatic = cardUtil->TryGetCardAutoSkillDetails(card.id, card.autoSkillLevel);
    autoSkillObj->SetActive(automatic != nullptr);
    if (automatic) {
        autoSkillIcon->SetInfo(automatic);
        autoSkillLvText->SetText(
            LevelOf(card.autoSkillLevel, cardUtil->GetCardAutoSkillMaxLevel(card.id, capRank)));
        autoSkillDetailText->SetText(automatic->Description);
        autoSkillCostText->SetText(std::to_string(automatic->Cost));
        // Takes the card's id, unlike the icon above, which is set from the skill's details.
        autoSkillCostPieceIcon->Set(card.id);
    }

    const auto combination = cardUtil->TryGetCardCombinationDetails(card.id, card.combinationLevel);
    combinationObj->SetActive(combination != nullptr);
    if (combination) {
        combinationIcon->SetInfo(combination);
        combinationLvText->SetText(
            LevelOf(card.combinationLevel, cardUtil->GetCardCombinationMaxLevel(card.id, capRank)));
        combinationDetailsText->SetText(combination->Description);
    }
}

} // namespace k7n::CardScreens
