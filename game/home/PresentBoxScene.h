#pragma once

#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/lists/FadeInList.h"
#include "client/user/RewardUtil.h"
#include "schema/Forward.h"

#include <optional>

namespace engine {
class TweenAnimation;
}

namespace k7n {
class IApiManager;
class RewardContentIcon;
class SceneLoaderManager;
} // namespace k7n

/// What waits to be received, and what was.
namespace k7n::Home {

struct PresentInfo : engine::Object
{
    engine::Shared<k7n::PresentBoxRewardInfo> presentBoxRewardInfo;
    Reward reward;
    std::string presentDescription;
    std::string PresentDescriptionInfoButton; ///< More to read; empty for nothing.
    bool IsNotice() const { return reward.rewardTypeCode == RewardTypeCode::Information; }
};
using Presents = std::vector<Own<PresentInfo>>;

/// The newest presents and notices, as many as the list shows.
void CheckPresentCount(Presents& presents);
/// The text for the time that is left, and the number in it.
std::pair<int, int> PresentTimeText(engine::TimeSpan left);

class PresentBoxItem : public LoopContentBase<Own<PresentInfo>>
{
    COMPONENT(PresentBoxItem)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData(bool isHistory);

private:
    /// Empty for what the master data don't know.
    std::string Title() const;
    void ShowTime(bool isHistory);

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<ICardUtil> cardUtil;
    Ref<RewardContentIcon> rewardContentIcon;
    Ref<engine::Node> noticeIcon;
    Ref<engine::Label> titleText;
    Ref<engine::Label> descText;
    Ref<engine::Label> limitText; ///< What the times beside it are.
    Ref<engine::Label> remainTimeText;
    Ref<engine::Label> dateTimeText;
    Ref<MainButton> infoButton;
    Ref<MainButton> recieveBtn;
    Ref<MainButton> confirmBtn;
};

class PresentBoxItemsScrollView : public FadeInContentLoopVertical<Own<PresentInfo>>
{
    COMPONENT(PresentBoxItemsScrollView)

public:
    bool isHistory = false;

protected:
    void ContentSetInfo(Content& item, const Own<PresentInfo>&) override
    {
        static_cast<PresentBoxItem&>(item).ShowData(isHistory);
    }
};

/// Which of the two lists is shown.
struct PresentTab
{
    bool isHistory = false;
};

class PresentBoxSceneModel : public Model
{
public:
    Delegate<void(const Presents&, bool)> OnSetPresentList;
    Delegate<void(const Presents&)> OnReducePresentList;

    void Initialize() override {}
    void AfterBind() override;

    void ShowPresent();
    void ShowPresentHistory();
    void ReceivePresents(Presents presents) { Receive(std::move(presents)).Forget(); }
    void ReceiveAllPresent();
    void ShowDescription(const PresentInfo& info);
    void ReturnScene();

private:
    Presents MakeList(const engine::List<engine::Shared<k7n::PresentBoxRewardInfo>>& infos) const;
    Own<PresentInfo> MakeInfo(const engine::Shared<k7n::PresentBoxRewardInfo>& info) const;
    std::string MissionText(const MstMission& mission, bool isReceived) const;
    Task<> Receive(Presents presents);
    void AddReceived(IRewardUtil::ReceiveDatas& all, const Reward& reward);
    /// After some have gone.
    void ShowRest();

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IRewardUtil> rewardUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Presents presentList;
    Presents presentHistoryList;
};

class PresentBoxSceneView : public View
{
    COMPONENT(PresentBoxSceneView)

public:
    Delegate<void()> OnCloseAction;
    Delegate<void(Presents)> OnReceivePresent;
    Delegate<void()> OnReceiveAllPresent;
    Delegate<void(const PresentInfo&)> OnShowDescription;
    Delegate<void()> OnPresentHistoryBtnClick;
    Delegate<void()> OnPresentListBtnClick;

    void Initialize() override;
    void AfterBind() override { defaultCanvasFadeController->Show().Forget(); }
    void SetPresentList(const Presents& presents, bool isHistory);
    void ReducePresentList(const Presents& presents);

private:
    void SwitchTo(bool isHistory);
    void ShowState(const Presents& presents, bool isHistory);

    Inject<ITextUtil> textUtil;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<HomeInfoBar> homeInfoBar;
    Ref<MainButton> receiveAllBtn;
    Ref<MainButton> presentHistoryBtn;
    Ref<MainButton> presentListBtn;
    Ref<PresentBoxItemsScrollView> presentBoxItemsScrollView;
    Ref<engine::Node> head; ///< Over the list, while there is something to receive.
    Ref<engine::Label> noPresentText;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    std::vector<Ref<engine::Node>> joy;             ///< Bursts out of the box while there are presents.
    Ref<engine::Node> lookout;                      ///< Waits in it for the next ones.
    Ref<engine::TweenAnimation> smallOne;           ///< Jumps for joy with each present.
    std::optional<Own<PresentInfo>> receivePresent; ///< The one whose row goes.
};

class PresentBoxScenePresenter : public Presenter<PresentBoxSceneView, PresentBoxSceneModel>
{
public:
    explicit PresentBoxScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class PresentBoxSceneLifeTimeScope
    : public MVPLifetimeScope<PresentBoxScenePresenter, PresentBoxSceneModel, PresentBoxSceneView>
{
    COMPONENT(PresentBoxSceneLifeTimeScope)
};

} // namespace k7n::Home
