/*
 * Declares the pop-up that lists a character's Nice bonuses, split into model, view and presenter.
 * The model sends the list once through OnInitScroll and single changes through OnUpdateInfo; the
 * view returns presses through OnBtnClick and closing through OnClose. Leaving goes through the
 * model's Close, whether the player dismisses the window or follows an entry elsewhere, so the
 * staff data screen is refreshed either way.
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "client/ui/PopUp.h"
#include "game/encyclopedia/NiceBonusList.h"

namespace k7n {
class IApiManager;
class ICharacterUtil;
class IMusicUtil;
class IRewardUtil;
class ISceneLoader;
class ITable;
class IUserData;
class SceneLoaderManager;
} // namespace k7n

namespace k7n::StaffData {

/// What a character's Nice bring.
class StaffDataNiceBonusSceneModel : public Model
{
public:
    Delegate<void(std::vector<NiceBonus>)> OnInitScroll;
    // Called after a reward has been claimed, with that entry's flags already changed.
    Delegate<void(const NiceBonus&)> OnUpdateInfo;

    void Initialize() override {}
    void AfterBind() override;
    /// Closes the screen and leads to the stage or to the stories, or takes the reward.
    void BtnClick(const NiceBonus& bonus);
    /// Then comes what follows.
    void Close(Delegate<void()> next);

private:
    // Reads the id from the data pack at each call, so the pack must be set before AfterBind.
    CharacterId Who() { return sceneDataPack->GetData<StaffDataNiceBonusSceneDataPack>().CharacterId; }
    void AddCastSongs(std::vector<NiceBonus>& list);
    void AddStories(std::vector<NiceBonus>& list);
    void AddRewards(std::vector<NiceBonus>& list);
    // Fills in only the type, the threshold and IsComplete; the three Add methods supply the rest.
    NiceBonus Make(NiceBonusType type, std::uint32_t key);
    Task<> Receive(NiceBonus bonus);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IApiManager> apiManager;
    Inject<IMusicUtil> musicUtil;
    Inject<ITextUtil> textUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<IRewardUtil> rewardUtil;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
    // Guards Receive against overlapping claims, across all entries and not just the one pressed.
    bool isReceiving = false;
};

class StaffDataNiceBonusSceneView : public PopUpBase
{
    COMPONENT(StaffDataNiceBonusSceneView)

public:
    Delegate<void(const NiceBonus&)> OnBtnClick;
    Delegate<void(Delegate<void()>)> OnClose;

    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    void ShowScrollView(std::vector<NiceBonus> list);
    // Touches a single entry, so a claim doesn't rebuild the list.
    void UpdateInfo(const NiceBonus& bonus) { bonusList->UpdateState(bonus); }
    // The close button is bound to this too, so both ways of dismissing the window end in the
    // model's Close, with nothing to follow.
    void CurtainCallBack() override { OnClose({}); }

private:
    Ref<PopUpContainer> popUpContainer;
    Ref<StaffDataNiceBonusContentLoop> bonusList;
    Ref<MainButton> closeBtn;
};

class StaffDataNiceBonusScenePresenter
    : public Presenter<StaffDataNiceBonusSceneView, StaffDataNiceBonusSceneModel>
{
public:
    explicit StaffDataNiceBonusScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnInitScroll = Bind(view, &StaffDataNiceBonusSceneView::ShowScrollView);
        model->OnUpdateInfo = Bind(view, &StaffDataNiceBonusSceneView::UpdateInfo);
    }
    void BindToView() override
    {
        view->OnBtnClick = Bind(model, &StaffDataNiceBonusSceneModel::BtnClick);
        view->OnClose = Bind(model, &StaffDataNiceBonusSceneModel::Close);
    }
};

class StaffDataNiceBonusSceneLifeTimeScope
    : public MVPLifetimeScope<StaffDataNiceBonusScenePresenter, StaffDataNiceBonusSceneModel,
                              StaffDataNiceBonusSceneView>
{
    COMPONENT(StaffDataNiceBonusSceneLifeTimeScope)
};

} // namespace k7n::StaffData
