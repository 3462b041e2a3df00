/*
 * Declares the screen for editing teams: the copies that are edited, the page of a single team,
 * the loop of pages, and the model, view and presenter around them. The edits are kept with the
 * scene's data pack rather than in the model or the view, so both work on the same teams. The view
 * asks the model for scenes and saves through its delegates, and the model answers through its
 * own. The presenter sets both groups, so model and view don't call each other directly.
 */
#pragma once

#include "client/frame/packs/Puzzle.h"
#include "client/net/Api.h"
#include "client/ui/PopUp.h"
#include "client/ui/lists/PageList.h"
#include "game/teams/TeamRules.h"

namespace engine {
class Label;
}

namespace k7n {
class CardContent;
class DefaultCanvasFadeController;
class ICharacterUtil;
class IEventUtil;
class ITextUtil;
class LabelReturnButton;
class MainButton;
class NotificationBadge;
class SceneLoaderManager;
class SimpleToggle;
class TeamSelectAutoSkillLabel;
namespace Home {
class HomeInfoBar;
}
} // namespace k7n

/// Where a player edits all teams of a set. What he does is saved when he leaves.
namespace k7n::TeamSetting {

using TeamContent = std::pair<std::string, TeamSlots>;

// One type for puzzle and story teams, so the pages needn't know which kind they show. It is held
// by shared handles: the edits, the pages and an open name pop-up can point to the same team.
struct TeamSelectData : engine::Object
{
    k7n::CharacterId CharacterId{}; ///< 0 for teams of stories.
    std::uint8_t TeamNo = 0;
    std::string TeamName;
    CharacterCardId TeamLeader{};
    CharacterCardId TeamMember1{};
    CharacterCardId TeamMember2{};
    CharacterCardId TeamMember3{};
    // Stays as it is while the other fields are edited. TakeSavedTeams compares it with the
    // present record, and SaveTeams renews it after each team that is saved.
    TeamContent saved; ///< What the player's record held when this copy was made.
};
using TeamSet = std::vector<Own<TeamSelectData>>;

/// What the player has done so far. It is saved when he leaves for good.
struct TeamEdits
{
    TeamSet teams;
    // 0 is the leader, 1 to 3 are the members. Kept here because the selector sends back only the
    // card's id.
    int slot = 0; ///< For which a card is being chosen.
};

/// A team as a page.
class TeamSelectContent : public LoopContentBase<Own<TeamSelectData>>
{
    COMPONENT(TeamSelectContent)

public:
    // Each page copies these into its callbacks, so the struct that is passed may be a temporary.
    struct Handlers
    {
        // Gets the slot and its card. It is called for empty slots too, as that is how they are
        // filled.
        Delegate<void(int, CardData&)> card;
        Delegate<void(CardData&)> longPress;
        // The list belongs to the page and is replaced by its next ShowData.
        Delegate<void(const std::vector<CombinationContentData>&)> combination;
        Delegate<void(TeamSelectData&)> recommend;
        Delegate<void(TeamSelectData&)> rename;
    };
    void SetHandlers(const Handlers& handlers);
    // Must be called again after the team was edited. The event only serves the event marks on the
    // cards.
    void ShowData(EventId event);

private:
    Inject<ICardUtil> cardUtil;
    Inject<IEventUtil> eventUtil;
    Ref<engine::Label> teamNoText;
    Ref<engine::Label> teamNameText;
    // In the order of the slots, leader first, like autoSkillLabels.
    std::vector<Ref<CardContent>> cardContentList;
    std::vector<Ref<TeamSelectAutoSkillLabel>> autoSkillLabels;
    Ref<engine::Label> leaderSkillText;
    Ref<engine::Label> auraText;
    Ref<engine::Label> visionText;
    Ref<engine::Label> charismaText;
    Ref<engine::Label> sumParamText;
    Ref<MainButton> combinationBtn;
    Ref<NotificationBadge> notificationBadge;
    Ref<MainButton> recommendBtn;
    Ref<MainButton> teamNameChangeBtn;
    std::vector<CombinationContentData> combinations;
};

// Shows the teams as pages with a tab for each place in the list, and passes on which team is
// shown.
class TeamSelectContentLoop : public PageContentLoopHorizontal<Own<TeamSelectData>>
{
    COMPONENT(TeamSelectContentLoop)

public:
    // Gets the team's number, not its index or its page.
    Delegate<void(std::uint8_t)> OnTeamShown;

    void SetUp(TeamSet teams, std::uint8_t teamNo, EventId event,
               const TeamSelectContent::Handlers& handlers);
    /// The team of the page that is shown, or on its way.
    TeamSelectData* Current() const;
    void UpdateContent();

protected:
    void ContentSetInfo(Content& item, const Own<TeamSelectData>& team) override;
    void OnChangePage() override;

private:
    Task<> TeamNoToggle_OnClick(int index);

    std::vector<Ref<SimpleToggle>> teamNoToggle;
    Ref<MainButton> leftBtn;
    Ref<MainButton> rightBtn;
    // Kept from SetUp because pages are drawn again later by calls that don't bring the event.
    EventId eventId{};
    // Counts the taps on tabs, so that a tap that had to wait can tell whether a newer one has
    // replaced it.
    int tabTaps = 0;
};

class TeamSelectManagementSceneModel : public Model
{
public:
    // Has to be set before AfterBind, which calls it.
    Delegate<void(EventId)> ShowTeams;
    Delegate<void(CharacterCardId)> ChangeCard;
    Delegate<void()> OnSaved;

    void Initialize() override {}
    void AfterBind() override;
    void ReceiveData(const std::any& data) override;

    void OpenCardSelectorScene(CharacterCardId pre, int index, const TeamSlots& members);
    void OpenCardDetailsScene(CardData& card);
    // Takes the list by value, so the teams stay alive while the requests are waited for.
    Task<> SaveTeams(TeamSet teams);

private:
    // Reads the same pack as the view's Pack, so the TeamNo the view writes is seen here too.
    TeamSelectManagementSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<TeamSelectManagementSceneDataPack>();
    }
    TeamSet CopyTeams();
    void TakeSavedTeams();
    EventId StageEvent();
    // False if the request failed; the player's record is then unchanged.
    Task<bool> Save(const TeamSelectData& team);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IApiManager> apiManager;
    Inject<SceneLoaderManager> sceneLoaderManager;
    // True while SaveTeams runs, which keeps a second save from starting.
    bool isSaving = false;
};

class TeamSelectManagementSceneView : public PopUpBase
{
    COMPONENT(TeamSelectManagementSceneView)

public:
    Delegate<void(CharacterCardId, int, const TeamSlots&)> OpenCardSelector;
    Delegate<void(CardData&)> OpenCardDetails;
    // Close starts this and doesn't wait for it; the end of a full save arrives through Return.
    Delegate<Task<>(TeamSet)> SaveTeams;

    void Initialize() override;
    void AfterBind() override;
    void Refresh() override;

    void ShowTeams(EventId event);
    void ChangeCard(CharacterCardId chosen);
    void Return();

private:
    TeamSelectManagementSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<TeamSelectManagementSceneDataPack>();
    }
    // The same object the model fills in TakeSavedTeams, so that has to come first.
    TeamEdits& Edits() { return sceneDataPack->Kept<TeamEdits>(); }
    void Card_OnClick(int slot, CardData& card);
    void ShowCard(CardData& card);
    void RecommendPartyBtn_OnClick(TeamSelectData& team);
    void CombinationBtn_OnClick(const std::vector<CombinationContentData>& combinations);
    void OpenChangeNamePopUp(TeamSelectData& team);
    void Close();

    Inject<ITable> table;
    Inject<IStageUtil> stageUtil;
    Inject<ITextUtil> textUtil;
    Inject<ICharacterUtil> characterUtil;
    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<TeamSelectContentLoop> teamSelectContentLoop;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<Home::HomeInfoBar> homeInfoBar;
};

// The only place that knows both the view and the model; it fills the delegates of each with
// methods of the other.
class TeamSelectManagementScenePresenter
    : public Presenter<TeamSelectManagementSceneView, TeamSelectManagementSceneModel>
{
public:
    explicit TeamSelectManagementScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class TeamSelectManagementSceneLifeTimeScope
    : public MVPLifetimeScope<TeamSelectManagementScenePresenter, TeamSelectManagementSceneModel,
                              TeamSelectManagementSceneView>
{
    COMPONENT(TeamSelectManagementSceneLifeTimeScope)
};

} // namespace k7n::TeamSetting
