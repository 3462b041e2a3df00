#pragma once

#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "schema/messages/Player.h"

namespace engine {
class Label;
}

namespace k7n {
class AutoSkillCostPieceIcon;
class CardContent;
class ICardUtil;
class ITable;
} // namespace k7n

namespace k7n::Puzzle {

class PuzzleParty;

/// A card of the playing team with its automatic skill.
class PuzzleSkillPopupContent : public engine::Component
{
    COMPONENT(PuzzleSkillPopupContent)

public:
    virtual void Initialize(const CharacterCardInfo& info);

protected:
    Inject<ICardUtil> cardUtil;
    Inject<ITable> table;

private:
    Ref<CardContent> cardContent;
    Ref<engine::Label> autoSkillLevelText;
    Ref<engine::Label> autoSkillCostText;
    Ref<engine::Label> autoSkillDescriptionText;
    Ref<engine::Image> autoSkillIcon;
    Ref<AutoSkillCostPieceIcon> autoSkillCostPieceIcon;
    LatePicture autoSkillPicture;
};

/// The leader, whose special skill the player fires.
class PuzzleSkillPopupLeaderContent final : public PuzzleSkillPopupContent
{
    COMPONENT(PuzzleSkillPopupLeaderContent)

public:
    void Initialize(const CharacterCardInfo& info) override;
    /// A partner joins in.
    void SetCombiText(const CharacterCardInfo& info);

private:
    Ref<engine::Label> spSkillLevelText;
    Ref<engine::Label> spSkillCostText;
    Ref<engine::Label> spSkillDescriptionText;
    Ref<engine::Image> spSkillIcon;
    Ref<engine::Image> combiSpSkillIconImage;
    Ref<engine::Label> combiSpSkillDescriptionText;
    LatePicture spSkillPicture;
};

/// What the skills of the playing team do.
class PuzzleSkillPopup : public PopUpBase
{
    COMPONENT(PuzzleSkillPopup)

public:
    void Open(const PuzzleParty& party);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Ref<MainButton> closeButton;
    Ref<PuzzleSkillPopupLeaderContent> leaderContent;
    std::vector<Ref<PuzzleSkillPopupContent>> memberContents;
    Ref<engine::Node> window; ///< Narrower when the leader plays alone.
};

} // namespace k7n::Puzzle
