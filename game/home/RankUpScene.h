#pragma once

#include "client/frame/packs/Home.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "schema/enums/Items.h"

namespace engine {
class Label;
}

namespace k7n {
class AudioManager;
class IParamUtil;
class IResultUtil;
class ITable;
class IUserData;
class MainButton;
class SceneLoaderManager;
} // namespace k7n

/// A play has raised the player's rank.
namespace k7n::Rank {

/// What one rank, or several at once, brings: a week has a limit.
std::uint32_t RankReward(const ITable& table, std::uint32_t oldRank, std::uint32_t newRank,
                         std::uint32_t receivedBefore);

/// The old rank and the new one, with what they allow.
class RankUpWindow : public PopUpBase
{
    COMPONENT(RankUpWindow)

public:
    /// By itself, it closes as soon as everything is there.
    void Init(bool isAuto, Delegate<void()> done);
    void CurtainCallBack() override { Tap(); }

private:
    void ShowTexts();
    Task<> Run(bool isAuto);
    void Tap();

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IParamUtil> paramUtil;
    Inject<AudioManager> audio;
    Ref<engine::Image> frame;
    std::vector<Own<engine::Sprite>> frames; ///< The ranks have them by turns.
    Ref<engine::Label> oldRankText;
    Ref<engine::Label> currentRankText;
    Ref<engine::Node> grownValues;
    Ref<engine::Node> followArea;
    Ref<engine::Node> staminaArea;
    Ref<engine::Label> oldMaxFollowText;
    Ref<engine::Label> currentMaxFollowText;
    Ref<engine::Label> oldStaminaText;
    Ref<engine::Label> currentStaminaText;
    Delegate<void()> DeletePopUpAction;
    bool isSettled = false;
    /// The curtain tells of one tap only. An early one counts once everything is there.
    bool wasTapped = false;
};

/// There is no higher rank.
class RankMaxWindow : public PopUpBase
{
    COMPONENT(RankMaxWindow)

public:
    void Init(bool isAuto, Delegate<void()> done);
    void CurtainCallBack() override { Leave(DeletePopUpAction).Forget(); }

private:
    Task<> CloseLater();
    Ref<MainButton> okButton;
    Delegate<void()> DeletePopUpAction;
};

class RankUpSceneModel : public Model
{
public:
    Delegate<void(bool)> InitPopUpAction;

    void Initialize() override {}
    void AfterBind() override;
    bool IsHighestRank() const;
    void CheckRankReward();
    void ReturnScene() { GoOn().Forget(); }

private:
    Task<> GoOn();
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IParamUtil> paramUtil;
    Inject<IResultUtil> resultUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class RankUpSceneView : public View
{
    COMPONENT(RankUpSceneView)

public:
    Delegate<bool()> IsHighestRank;
    Delegate<void()> CheckRankRewardAction;

    void Initialize() override {}
    void InitPopUp(bool isAuto);

private:
    Task<> AfterRankUp(PopUpBase* window);
    Ref<PopUpContainer> popUpContainer;
    bool isAuto = false;
};

class RankUpScenePresenter : public Presenter<RankUpSceneView, RankUpSceneModel>
{
public:
    explicit RankUpScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->InitPopUpAction = Bind(view, &RankUpSceneView::InitPopUp); }
    void BindToView() override
    {
        view->IsHighestRank = Bind(model, &RankUpSceneModel::IsHighestRank);
        view->CheckRankRewardAction = Bind(model, &RankUpSceneModel::CheckRankReward);
    }
};
class RankUpSceneLifeTimeScope
    : public MVPLifetimeScope<RankUpScenePresenter, RankUpSceneModel, RankUpSceneView>
{
    COMPONENT(RankUpSceneLifeTimeScope)
};

} // namespace k7n::Rank
