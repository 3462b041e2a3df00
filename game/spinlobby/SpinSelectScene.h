#pragma once

#include "client/frame/packs/Spin.h"
#include "client/net/Api.h"
#include "client/spinui/LobbyScreen.h"
#include "game/spinlobby/SpinCharaPanel.h"
#include "game/spinlobby/SpinTeam.h"
#include "schema/Forward.h"

namespace k7n {
class AudioManager;
class IGameManager;
class ICampaignUtil;
class IRestartUtil;
class ITutorialUtil;
class LabelReturnButton;
class PopUpContainer;
class SceneLoaderManager;
namespace Home {
class HomeInfoBar;
}
} // namespace k7n

/// The last stop before a play: five cards, and what their characters wear.
namespace k7n::Spin {

using SpinTeam = std::vector<Own<SpinCardData>>;

class SpinSelectSceneModel : public LobbyModel
{
public:
    static constexpr std::uint32_t MaxFeverGauge = 100;

    Delegate<void(const SpinTeam&)> InitCharaPanelAction;
    Delegate<void(const SpinTeam&)> UpdateCardAction;
    Delegate<void(std::uint32_t gauge, std::uint32_t maxGauge)> SetFeverGaugeAction;
    Delegate<void(const SpinTeam&)> SetMiniCharaAction;

    void Initialize() override {}
    void AfterBind() override;
    /// The choice of another screen, one card for each place.
    void SetTeamCardListId(const std::vector<CharacterCardId>& cards);
    /// Characters may have changed their clothes.
    void SetCharacterCostume();

    void LoadCardSelectorScene(int index);
    void LoadCardDetailsScene(const SpinCardData& card);
    /// Opens the clothes of all five, beginning with that card's character.
    void LoadSpinCostumeScene(CharacterCardId card);

    void ShowTeam();
    Task<> Leave();
    /// For whoever closes the screen without asking it.
    void KeepTeam();
    Task<> Start();

private:
    Task<> Open();
    /// As the player wants it; the server learns of it later.
    struct Draft
    {
        TeamMembers members{};
        TeamMembers saved{}; ///< With which he began.
    };
    TeamMembers& Members() { return sceneDataPack->Kept<Draft>().members; }
    /// Tells the server of a complete team that has changed.
    Task<ApiOutcome> TeamSpinSetAPI();
    CostumeMiniId CostumeOf(CharacterCardId card) const;
    void LoadSpinScene(const SpinStartOutParam& draw);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IApiManager> apiManager;
    Inject<IRestartUtil> restartUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<IGameManager> gameManager;
    Inject<ISceneLoader> sceneLoader;
    Inject<AudioManager> audio;

    SpinTeam teamCardList;
    bool isSettled = false;
    bool isBusy = false; ///< A second tap would take stamina twice.
};

class SpinSelectSceneView : public LobbyView
{
    COMPONENT(SpinSelectSceneView)

public:
    Delegate<void(int)> LoadCardSelectorSceneAction;
    Delegate<void(const SpinCardData&)> LoadCardDetailsSceneAction;
    Delegate<void(CharacterCardId)> LoadSpinCostumeSceneAction;
    Delegate<void()> ReturnSceneAction;
    Delegate<void()> SpinStartAction;
    Delegate<void()> SaveTeamAction;
    Delegate<void()> ShowTeamAction;

    void Initialize() override;
    void AfterBind() override;
    void Refresh() override;
    void InitCharaPanel(const SpinTeam& team);
    void UpdateCard(const SpinTeam& team);
    void SetMiniChara(const SpinTeam& team);
    void SetFeverGauge(std::uint32_t gauge, std::uint32_t maxGauge);

protected:
    void OnDestroy() override;
    bool IsHideUI() const override { return dataPack->IsHideUI; }
    void KeepIsHideUI(bool value) override { dataPack->IsHideUI = value; }

private:
    void ShowTeamState(const SpinTeam& team);

    Inject<ICardUtil> cardUtil;
    Inject<ICampaignUtil> campaignUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<AudioManager> audio;

    std::vector<Ref<SpinCharaPanel>> spinCharaPanels;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<MainButton> startBtn;
    Ref<MainButton> campaignBtn;
    Ref<engine::Node> feverGaugeFillArea;
    Ref<engine::Animator> feverGaugeAnimator; ///< Its light pulses when it is nearly full.
    Ref<engine::Node> maxStoryLvCardLabel;
    Ref<Home::HomeInfoBar> homeInfoBar;
    Ref<PopUpContainer> popUpContainer;
    SpinSelectSceneDataPack* dataPack = nullptr;
    float maxfeverWidth = 0;
};

class SpinSelectScenePresenter : public Presenter<SpinSelectSceneView, SpinSelectSceneModel>
{
public:
    explicit SpinSelectScenePresenter(Container& scope) : Presenter(scope) {}
    void UpdateChangeCard(const std::vector<CharacterCardId>& cards) { model->SetTeamCardListId(cards); }
    void OnCloseCostumeSelect() { model->SetCharacterCostume(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class SpinSelectSceneLifeTimeScope
    : public MVPLifetimeScope<SpinSelectScenePresenter, SpinSelectSceneModel, SpinSelectSceneView>
{
    COMPONENT(SpinSelectSceneLifeTimeScope)
};

} // namespace k7n::Spin
