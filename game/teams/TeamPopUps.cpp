/*
 * Fills and runs the team screen's small windows: the partners' bonuses, the renaming of a team,
 * and the warning about skills that do nothing on the stage. A caller hands data and delegates to
 * Open or Init, which fills the labels and rows, sets the buttons and opens the window last. Lists
 * are made by copying a template beside itself. Answers go back through the delegates, so nothing
 * here talks to the server or changes the user's tables.
 */
#include "game/teams/TeamPopUps.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/icons/ItemContent.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/InputField.h"

namespace k7n::TeamSetting {

// The Ref members of each class are listed by name; injected services and plain state such as
// teamName are not.
REGISTER_COMPONENT(TeamSelectCombinationContent, Component, cardIcon, charaIcon, lvText, detailsText)
REGISTER_COMPONENT(TeamSelectCombination, PopUpBase, entry, noCombinationTextObj, closeBtn)
REGISTER_COMPONENT(TeamSelectNameChangePopUp, PopUpBase, teamNoText, teamNameInput, teamNameLimitText,
                   cancelBtn, okBtn)
REGISTER_COMPONENT(TeamSelectNotAvailableSkill, PopUpBase, card, closeBtn, startBtn)

// Combinations

void TeamSelectCombinationContent::SetData(const CombinationContentData& combination,
                                           Delegate<void(CardData&)> showCardDetail)
{
    cardIcon->SetInfo(combination.CardData);
    cardIcon->SetClickSE(CommonSE::None);
    cardIcon->InitClick({}, std::move(showCardDetail));
    lvText->SetText("Lv." + std::to_string(static_cast<int>(combination.CombinationData->CombinationLevel)));
    detailsText->SetText(combination.CombinationData->Description);
    charaIcon->SetInfo(combination.CombinationData->CombiCharacterId, CharaIconType::ModelChara);
}

void TeamSelectCombination::Open(const std::vector<CombinationContentData>& combinations,
                                 Delegate<void(CardData&)> showCardDetail)
{
    // The hint shows exactly when the loop below adds no row.
    noCombinationTextObj->SetActive(combinations.empty());
    for (const CombinationContentData& combination : combinations) {
        // Each row is a copy under the template's own parent. It is switched on by hand, so the
        // template itself can stay hidden. Nothing removes earlier rows, so call Open once for
        // each window.
        auto* row = engine::Instantiate(entry, entry->GetNode().Parent());
        row->GetNode().SetActive(true);
        row->SetData(combination, showCardDetail);
    }
    closeBtn->OnClick.Set(Bind(this, &TeamSelectCombination::CurtainCallBack));
    OpenWindow().Forget();
}

// A team's name

void TeamSelectNameChangePopUp::Open(std::uint8_t teamNo, const std::string& name,
                                     Delegate<void(std::string)> onChange)
{
    // Kept as the name to fall back on; it stays the same however often the text is edited.
    teamName = name;
    ChangeCallBack = std::move(onChange);
    teamNoText->SetText(std::to_string(teamNo));
    teamNameInput->SetText(name);
    teamNameInput->onValueChanged.Add(Bind(this, [this](const std::string&) { ShowLength(); }));
    teamNameInput->onEndEdit.Add(Bind(this, [this](const std::string&) { TeamNameInput_OnEdit(); }));
    cancelBtn->OnClick.Set(Bind(this, &TeamSelectNameChangePopUp::CurtainCallBack));
    okBtn->OnClick.Set(Bind(this, &TeamSelectNameChangePopUp::OkBtn_OnClick));
    // Called by hand as well, so that the counter is right even if setting the text above raised
    // no change event.
    ShowLength();
    OpenWindow().Forget();
}

void TeamSelectNameChangePopUp::ShowLength()
{
    teamNameLimitText->SetText(std::to_string(Util::TextLength(teamNameInput->Text())) + "/" +
                               std::to_string(teamNameInput->CharacterLimit()));
}

bool TeamSelectNameChangePopUp::TeamNameInput_OnEdit()
{
    // Copied, because the field's text may be replaced below while the refused one is still at
    // hand.
    const std::string text = teamNameInput->Text();
    // The old name needs no check, and a window that is already closing raises no more warnings.
    if (text == teamName || IsLeaving())
        return true;
    // A true answer means that the text was refused; the lines below then put the old name back.
    if (!textUtil->CheckAlertWords(std::span(&text, 1), TextType::TeamName))
        return true;
    teamNameInput->SetText(teamName);
    return false;
}

void TeamSelectNameChangePopUp::OkBtn_OnClick()
{
    // Checks once more on the click, so a name refused here leaves the window open and doesn't
    // reach ChangeCallBack.
    if (IsLeaving() || !TeamNameInput_OnEdit())
        return;
    ChangeCallBack(teamNameInput->Text());
    Leave().Forget();
}

// Skills without use

void TeamSelectNotAvailableSkill::Init(const ICardUtil::Cards& cards,
                                       const IStageUtil::SkillAvailableList& isAvailable,
                                       Delegate<void()> start, Delegate<void(CardData&)> showCardDetail)
{
    closeBtn->OnClick.Set(Bind(this, [this] { Leave().Forget(); }));
    // `start` is copied into the handler, which outlives this call, and is handed to Leave instead
    // of being run on the spot.
    startBtn->OnClick.Set(Bind(this, [this, start] { Leave(start).Forget(); }));
    for (std::size_t i = 0; i < cards.size(); ++i) {
        // Both lists go by the same places, so they must be in the same order. With five cards and
        // {true, false, true, true, false}, icons appear for the second and the fifth. Empty
        // places are passed over even if marked as not available.
        if (isAvailable[i] || !cards[i] || cards[i]->CharacterCardId == CharacterCardId{})
            continue;
        auto* icon = engine::Instantiate(card, card->GetNode().Parent());
        icon->GetNode().SetActive(true);
        icon->SetInfo(cards[i]);
        icon->SetClickSE(CommonSE::None);
        icon->InitClick({}, showCardDetail);
    }
    OpenWindow().Forget();
}

} // namespace k7n::TeamSetting
