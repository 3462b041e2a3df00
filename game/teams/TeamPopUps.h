/*
 * Declares the windows that open over the team pages, and the row that one of them repeats. Each
 * window is filled by a single call to Open or Init and closes through Leave, also when its
 * curtain calls back. The cards they show can be pressed, which runs the delegate that the caller
 * passed in.
 */
#pragma once

#include "client/ui/PopUp.h"
#include "game/teams/TeamPages.h"

namespace engine {
class InputField;
}

namespace k7n {
class CharaIconContent;
}

namespace k7n::TeamSetting {

/// A card, and what its partner in the team does for it.
class TeamSelectCombinationContent : public engine::Component
{
    COMPONENT(TeamSelectCombinationContent)

public:
    void SetData(const CombinationContentData& combination, Delegate<void(CardData&)> showCardDetail);

private:
    // The card that receives the bonus; charaIcon shows the partner that gives it.
    Ref<CardContent> cardIcon;
    Ref<CharaIconContent> charaIcon;
    Ref<engine::Label> lvText;
    Ref<engine::Label> detailsText;
};

class TeamSelectCombination : public PopUpBase
{
    COMPONENT(TeamSelectCombination)

public:
    void Open(const std::vector<CombinationContentData>& combinations,
              Delegate<void(CardData&)> showCardDetail);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    // The template for the rows, not a row itself; Open copies it for each combination.
    Ref<TeamSelectCombinationContent> entry;
    Ref<engine::Node> noCombinationTextObj;
    Ref<MainButton> closeBtn;
};

// Lets the player type a new name and reports it on OK; saving it is left to the caller.
class TeamSelectNameChangePopUp : public PopUpBase
{
    COMPONENT(TeamSelectNameChangePopUp)

public:
    void Open(std::uint8_t teamNo, const std::string& name, Delegate<void(std::string)> onChange);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    /// Takes back what won't do. False then.
    bool TeamNameInput_OnEdit();
    // Writes the length against the field's limit, such as "5/10".
    void ShowLength();
    void OkBtn_OnClick();

    Inject<ITextUtil> textUtil;
    Ref<engine::Label> teamNoText;
    Ref<engine::InputField> teamNameInput;
    Ref<engine::Label> teamNameLimitText;
    Ref<MainButton> cancelBtn;
    Ref<MainButton> okBtn;
    // The name at the time of opening, restored when another one is refused.
    std::string teamName;
    // Gets the text on OK, also when it is unchanged. Cancelling doesn't run it.
    Delegate<void(std::string)> ChangeCallBack;
};

/// Some skills can do nothing on the stage. Whoever wants to plays all the same.
class TeamSelectNotAvailableSkill : public PopUpBase
{
    COMPONENT(TeamSelectNotAvailableSkill)

public:
    // `isAvailable` needs an entry for each place in `cards`, the borrowed card's included.
    void Init(const ICardUtil::Cards& cards, const IStageUtil::SkillAvailableList& isAvailable,
              Delegate<void()> start, Delegate<void(CardData&)> showCardDetail);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    // The template that Init copies for each card whose skill is of no use.
    Ref<CardContent> card;
    Ref<MainButton> closeBtn;
    Ref<MainButton> startBtn;
};

} // namespace k7n::TeamSetting
