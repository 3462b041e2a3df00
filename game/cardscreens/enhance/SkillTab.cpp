/*
 * Shows a card's special skill, auto skill or combination with the next level and its price, plays
 * the special skill's movies, and celebrates a level-up. Choosing a tab stores the kind through
 * ShownSkill and refreshes the page. The refresh gathers that kind into a Step, which ShowStep
 * draws, while the partner variant and the movie are handled apart. Movies load asynchronously,
 * and movieTurn keeps a late one from replacing a newer choice. The OK button only forwards to the
 * action of the kind that is shown.
 */
#include "game/cardscreens/enhance/SkillTab.h"

#include "client/frame/TextUtil.h"
#include "client/media/AudioManager.h"
#include "client/media/MovieManager.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sound.h"
#include "client/ui/illust/CardThumbnail.h"
#include "engine/core/Loop.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardEnhanceSkillLevelUpView, ViewBaseInCardEnhance, skillTabs, skillIcon, skillNameText,
                   skillDetailsText, skillLvText, skillNextLvText, skillMaxLvText, skillLvObj, skillCostObj,
                   skillCostText, skillNextCostObj, skillNextCostText, autoSkillCostIcon,
                   spSkillWithCombiPanelObj, spSkillWithCombiDetailsText, spSkillWithCombiBtn, movieFrame,
                   movieTransform, switchSpSkillMovieBtn, itemContentPrefab, enhanceCoinUseBar,
                   revisionConditionObj, revisionConditionText, levelUpPanel, completeObj, okBtn)
REGISTER_COMPONENT(CardEnhanceSpSkillWithCombiPopUp, PopUpBase, charaIconContent, characterNameText,
                   combinationDetailsText, isLockObj, closeBtn)
REGISTER_COMPONENT(CardEnhanceSkillLevelUpAnimationPopUp, PopUpBase, animator, cardLight, cardThumbnail,
                   skillIcon, skillKindText, skillDetailsText, beforeLvText, afterLvText, touchBlockObj)

namespace {

/// The level after this one; the highest stays.
template <class Level>
Level NextOf(Level level, Level highest)
{
    // With a highest level of 5, level 4 gives 5 and level 5 stays 5, so the lookups are not asked
    // for a level past the top.
    return level < highest ? static_cast<Level>(Number(level) + 1) : highest;
}

} // namespace

void CardEnhanceSkillLevelUpView::Initialize()
{
    // The position in skillTabs is cast to the kind, so the tabs must be listed in the order of
    // SkillTabType. The index is captured by value because the loop variable is gone when a tab is
    // pressed.
    for (std::size_t i = 0; i < skillTabs.size(); ++i)
        skillTabs[i]->Onclick = {this, [this, i](bool) { SkillTabSelect(static_cast<SkillTabType>(i)); }};
    okBtn->OnClick.Set(Bind(this, &CardEnhanceSkillLevelUpView::OkBtn_OnClick));
    // The variant is looked up on each press, so it belongs to the card shown at that moment and
    // not to the one shown at Initialize.
    spSkillWithCombiBtn->OnClick.Set(Bind(this, [this] {
        OpenSpSkillWithCombiDetailsAction(cardUtil->TryGetCardSpSkillWithCombiDetails(CardId()));
    }));
    switchSpSkillMovieBtn->OnClick.Set(Bind(this, &CardEnhanceSkillLevelUpView::SwitchMovie));
}

void CardEnhanceSkillLevelUpView::SkillTabSelect(SkillTabType type)
{
    // Must be stored before the refresh, which reads the kind back through ShownSkill at every
    // step.
    ShownSkill() = type;
    RefreachCardInfo();
}

void CardEnhanceSkillLevelUpView::RefreachCardInfo()
{
    // A hidden tab neither draws nor loads movies. A kind chosen meanwhile is still stored, but
    // the page needs another refresh once it is active.
    if (!GetNode().IsActive())
        return;
    ViewBaseInCardEnhance::RefreachCardInfo();
    // Cards without a partner have two skills.
    const bool hasCombination = cardUtil->TryGetCardCombinationDetails(CardId()) != nullptr;
    // Relies on the combination being the last tab.
    skillTabs.back()->GetNode().SetActive(hasCombination);
    skillTabs[static_cast<std::size_t>(ShownSkill())]->SetIsOn(true);
    ShowStep(StepOf(ShownSkill()));
    ShowVariant();
    itemContentPrefab->ShowAll(ItemsOf(ShownSkill()), CardId());
    ShowMovie().Forget();
}

// Brings the three kinds of skill into one shape. A lookup that finds nothing leaves its pointer
// null and the texts made from it empty.
CardEnhanceSkillLevelUpView::Step CardEnhanceSkillLevelUpView::StepOf(SkillTabType type)
{
    const CharacterCardId id = CardId();
    const auto rank = cardUtil->GetCardRevisionMaxRank(id, LimitBreakCount::Zero);
    switch (type) {
    case SkillTabType::SpSkill: {
        const auto level = cardUserInfo->SpSkillLevel;
        const auto highest = cardUtil->GetCardSpSkillMaxLevel(id, rank);
        const auto now = cardUtil->TryGetCardSpSkillDetails(id, level);
        const auto next = cardUtil->TryGetCardSpSkillDetails(id, NextOf(level, highest));
        // At the highest level, next is the same level as now, so both costs are equal and
        // ShowStep marks no change.
        return {Number(level),
                Number(highest),
                now,
                next,
                next ? next->Name : std::string(),
                now ? std::to_string(now->Cost) : std::string(),
                next ? std::to_string(next->Cost) : std::string(),
                cardUtil->IsSpSkillLevelUpEnhanceable(id)};
    }
    case SkillTabType::AutoSkill: {
        const auto level = cardUserInfo->AutoSkillLevel;
        const auto highest = cardUtil->GetCardAutoSkillMaxLevel(id, rank);
        const auto now = cardUtil->TryGetCardAutoSkillDetails(id, level);
        const auto next = cardUtil->TryGetCardAutoSkillDetails(id, NextOf(level, highest));
        // The auto skill shows its effect where the special skill shows its name.
        return {Number(level),
                Number(highest),
                now,
                next,
                next ? next->Effect : std::string(),
                now ? std::to_string(now->Cost) : std::string(),
                next ? std::to_string(next->Cost) : std::string(),
                cardUtil->IsAutoSkillLevelUpEnhanceable(id)};
    }
    case SkillTabType::Combination: {
        const auto level = cardUserInfo->CombinationLevel;
        const auto highest = cardUtil->GetCardCombinationMaxLevel(id, rank);
        const auto next = cardUtil->TryGetCardCombinationDetails(id, NextOf(level, highest));
        // A combination is named after the partner and has no cost; the empty cost texts make
        // ShowStep hide the cost. The next level also serves as now, which here only supplies the
        // icon.
        return {Number(level),
                Number(highest),
                next,
                next,
                next ? next->CharacterNameJpn : std::string(),
                {},
                {},
                cardUtil->IsCombinationLevelUpEnhanceable(id)};
    }
    }
    return {};
}

void CardEnhanceSkillLevelUpView::ShowStep(const Step& step)
{
    // Level 3 of 5 shows 4 as the next level and the level-up panel; level 5 of 5 shows the
    // completed state instead.
    const bool isBelow = step.level < step.maxLevel;
    // If the lookup found nothing, the icon keeps what it showed before; the description below
    // does the same.
    if (step.now)
        skillIcon->SetInfo(step.now);
    skillNameText->SetText(step.name);
    if (step.next)
        skillDetailsText->SetText(step.next->Description);
    skillLvObj->SetActive(isBelow);
    skillLvText->SetText(std::to_string(step.level));
    Show(skillNextLvText, std::to_string(isBelow ? step.level + 1 : step.maxLevel), Change::Gain);
    skillMaxLvText->SetText("/" + std::to_string(step.maxLevel));
    skillCostObj->SetActive(!step.costNow.empty());
    autoSkillCostIcon->GetNode().SetActive(ShownSkill() == SkillTabType::AutoSkill);
    autoSkillCostIcon->Set(CardId());
    skillCostText->SetText((ShownSkill() == SkillTabType::SpSkill ? "SP " : "") + step.costNow);
    skillNextCostObj->SetActive(isBelow);
    // The texts are compared, so any difference in cost is highlighted, and an unchanged cost is
    // drawn plainly.
    Show(skillNextCostText, step.costNext, step.costNow == step.costNext ? Change::None : Change::Gain);

    enhanceCoinUseBar->SetCoin(step.price.costCoin);
    revisionConditionObj->SetActive(step.price.hasCondition);
    revisionConditionText->SetText(step.price.condition);
    completeObj->SetActive(!isBelow);
    levelUpPanel->SetActive(isBelow);
    step.price ? okBtn->ShowButton() : okBtn->HideButton();
}

void CardEnhanceSkillLevelUpView::ShowVariant()
{
    const auto variant = cardUtil->TryGetCardSpSkillWithCombiDetails(CardId());
    // At level four the panel shows a general text and the movie cannot be switched; from level
    // five the variant's own description appears.
    const bool isLocked = cardUserInfo->SpSkillLevel < SpSkillLevel::Five;
    spSkillWithCombiPanelObj->SetActive(variant && ShownSkill() == SkillTabType::SpSkill);
    switchSpSkillMovieBtn->GetNode().SetActive(variant && !isLocked);
    if (variant)
        spSkillWithCombiDetailsText->SetText(isLocked ? textUtil->GetText(60200035) : variant->Description);
}

Task<> CardEnhanceSkillLevelUpView::ShowMovie()
{
    movieFrame->SetActive(ShownSkill() == SkillTabType::SpSkill);
    std::vector<std::string> files;
    if (ShownSkill() == SkillTabType::SpSkill) {
        if (const auto skill = cardUtil->TryGetCardSpSkillDetails(CardId(), cardUserInfo->SpSkillLevel))
            files.push_back(skill->MovieFileName);
        if (const auto variant = cardUtil->TryGetCardSpSkillWithCombiDetails(CardId()))
            files.push_back(variant->MovieFileName);
        // Skills without a movie have an empty file name, which must not reach the player.
        std::erase(files, "");
    }
    // A refresh that leaves the files unchanged keeps the running movie from starting over. It
    // also leaves movieTurn alone, so a load of the same files that is still under way stays
    // valid.
    if (files == movieFiles)
        co_return;
    movieFiles = files;
    // Raised before the early return below as well: going to a kind without movies makes a load
    // still under way arrive with an old number and be dropped.
    const int turn = ++movieTurn;
    if (moviePlayer)
        moviePlayer->DestroyPlayer();
    if (files.empty())
        co_return;
    MoviePlayerToCreate movies{.IsLoop = true};
    for (const std::string& file : files)
        movies.MoviesToPlay.emplace_back(file);
    const Ref<MoviePlayer> made =
        co_await movieManager->PrepareMovie(std::move(movies), movieTransform, DestroyToken(), {});
    // The player may have gone on to another skill meanwhile, and even come back.
    if (turn != movieTurn) {
        // This player was never stored in moviePlayer, so no later call could find it to destroy
        // it.
        made->DestroyPlayer();
        co_return;
    }
    moviePlayer = made;
    co_await movieManager->PlayMovie(made);
}

void CardEnhanceSkillLevelUpView::SwitchMovie()
{
    // Does nothing until the first load has finished.
    if (moviePlayer)
        movieManager->PlayNextMovie(moviePlayer).Forget();
}

void CardEnhanceSkillLevelUpView::OkBtn_OnClick()
{
    // Indexed by the kind shown, so the order must match SkillTabType. Pointers are used so that
    // the delegates themselves are called and not copied.
    const std::array actions{&SpSkillLevelUpAction, &AutoSkillLevelUpAction, &CombinationLevelUpAction};
    (*actions[static_cast<std::size_t>(ShownSkill())])();
}

// The pop-ups.

void CardEnhanceSpSkillWithCombiPopUp::SetSpSkillWithCombiData(const SpSkillWithCombiData& data, bool islock)
{
    charaIconContent->SetInfo(data.CombiCharacterId, CharaIconType::ModelChara);
    characterNameText->SetText(data.CharacterNameJpn);
    combinationDetailsText->SetText(data.Description);
    // The lock is only laid over the pop-up; the description is shown either way, unlike on the
    // tab.
    isLockObj->SetActive(islock);
    closeBtn->OnClick.Set(Bind(this, &CardEnhanceSpSkillWithCombiPopUp::CurtainCallBack));
    OpenWindow().Forget();
}

// The plain level is cast to the level type of each kind, with the combination as the default. The
// result may be null, which Run checks.
Own<SkillData> CardEnhanceSkillLevelUpAnimationPopUp::SkillOf(CharacterCardId card, std::uint32_t level,
                                                              SkillLvUpAnimationType type) const
{
    switch (type) {
    case SkillLvUpAnimationType::SpSkill:
        return cardUtil->TryGetCardSpSkillDetails(card, static_cast<SpSkillLevel>(level));
    case SkillLvUpAnimationType::AutoSkill:
        return cardUtil->TryGetCardAutoSkillDetails(card, static_cast<AutoSkillLevel>(level));
    default:
        return cardUtil->TryGetCardCombinationDetails(card, static_cast<CombinationLevel>(level));
    }
}

Task<> CardEnhanceSkillLevelUpAnimationPopUp::Run(CharacterCardId card, std::uint32_t afterLv,
                                                  SkillLvUpAnimationType type)
{
    constexpr std::array<std::string_view, 3> states{"skill_levelup_sp", "skill_levelup_auto",
                                                     "skill_levelup_combi"};
    const auto kind = static_cast<std::size_t>(type);
    // The kind is used as an offset to the text number and as an index into states: 0 gives
    // 60200028, 2 gives 60200030. It must therefore stay between 0 and 2 and follow the order of
    // states.
    skillKindText->SetText(textUtil->GetText(60200028 + static_cast<int>(kind)));
    afterLvText->SetText(std::to_string(afterLv));
    // Takes the rise to be a single level: 4 is shown as 3 to 4. The level must be at least 1,
    // since an unsigned 0 would wrap round to 4294967295.
    beforeLvText->SetText(std::to_string(afterLv - 1));
    cardThumbnail->SetInfo(card);
    cardLight->Show(card);
    // Without skill data the icon and description stay as they are, and the animation still plays.
    if (const auto skill = SkillOf(card, afterLv, type)) {
        skillIcon->SetInfo(skill);
        skillDetailsText->SetText(skill->Description);
    }
    OpenWindow().Forget();
    // Bound before the state starts, so that an event early in the animation still finds its
    // sound.
    animator->On("PlayArrival", Bind(this, [this] { audio->PlaySE("local_se", "gacha_arrival_lineup"); }));
    co_await animator->PlayToEnd(states[kind], 0, DestroyToken());
    touchBlockObj->SetActive(false);
}

void CardEnhanceSkillLevelUpAnimationPopUp::CurtainCallBack()
{
    // Another tap while the pop-up is leaving must not repeat the sound or start Leave again.
    if (IsLeaving())
        return;
    PlaySE(CommonSE::Decision);
    Leave().Forget();
}

} // namespace k7n::CardScreens
