#pragma once

#include "client/ui/PopUp.h"
#include "client/ui/icons/ItemContent.h"
#include "client/ui/lists/LoopList.h"
#include "engine/core/DateTime.h"

namespace k7n {
class IApiManager;
class IErrorManager;
class IParamUtil;
class ITextUtil;
class SceneLoaderManager;
} // namespace k7n

/// Stamina for items or for crystals.
namespace k7n::Stamina {

enum class StaminaRecoveryType : std::int32_t
{
    None = -1,
    Crystal = 0,
    Item = 1
};

struct StaminaRecoveryHomeDataPack
{
    StaminaRecoveryType type = StaminaRecoveryType::None; ///< What opens at once.
};

/// A means of recovery, and what one use of it costs and gives.
struct StaminaRecoveryInfo
{
    ItemId id{};
    std::uint32_t recoveryStamina = 0;
    std::uint32_t costAmount = 1;
    bool isLimit = false;
    engine::DateTime endTime;
    bool operator==(const StaminaRecoveryInfo& other) const { return id == other.id; }
};

/// The rules that the windows share.
class StaminaRules
{
public:
    /// None without such a means.
    std::optional<StaminaRecoveryInfo> Crystals() const;
    /// What the player has and can still use: what runs out first, then drinks from large to small, then the
    /// rest.
    std::vector<StaminaRecoveryInfo> Items() const;
    /// Nobody may have more than the highest stamina. To reach it is fine.
    bool IsOverStaminaAfterRecovery(std::uint32_t amount) const;
    std::uint32_t Highest() const;
    std::uint32_t Now() const;
    std::int64_t CountOf(ItemId id) const;
    std::int64_t AllCrystals() const { return CountOf(ItemId::FreeCrystal) + CountOf(ItemId::PaidCrystal); }
    /// Whether the server has done it; else the player has been told.
    Task<bool> Recover(ItemId id) const;
    void TellTooMuch() const;

private:
    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IParamUtil> paramUtil;
    Inject<ITextUtil> textUtil;
    Inject<IApiManager> apiManager;
    Inject<IErrorManager> errorManager;
};

/// Tells what has come back.
class StaminaRecoveryResultPopUp : public PopUpBase
{
    COMPONENT(StaminaRecoveryResultPopUp)

public:
    void Init(std::uint32_t recoveryAmount, Delegate<void()> onCloseAction);
    void CurtainCallBack() override { Leave(onCloseAction).Forget(); }

private:
    StaminaRules rules;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> descriptionText;
    Ref<engine::Label> beforeStaminaText;
    Ref<engine::Label> afterStaminaText;
    Ref<MainButton> okButton;
    Delegate<void()> onCloseAction;
};

class StaminaRecoveryContent : public LoopContentBase<StaminaRecoveryInfo>
{
    COMPONENT(StaminaRecoveryContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    StaminaRules rules;
    Inject<ITable> table;
    Ref<MainButton> useButton;
    Ref<k7n::ItemContent> itemContent;
    Ref<engine::Label> itemName;
    Ref<engine::Label> itemHaveStock;
    Ref<engine::Label> gain;
    Ref<engine::Node> limitLabel;
    Ref<engine::Label> limit;
};

class StaminaRecoveryContentLoop
    : public ShowingList<ContentLoopVertical<StaminaRecoveryInfo>, StaminaRecoveryContent>
{
    COMPONENT(StaminaRecoveryContentLoop)
};

/// One tap uses one item.
class StaminaRecoveryItemWindow : public PopUpBase
{
    COMPONENT(StaminaRecoveryItemWindow)

public:
    void Open(Delegate<void()> leaveScreen);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Task<> Use(StaminaRecoveryInfo info);
    void GoOn();

    StaminaRules rules;
    Inject<ITextUtil> textUtil;
    Inject<IErrorManager> errorManager;
    Ref<MainButton> backButton;
    Ref<StaminaRecoveryContentLoop> staminaRecoveryContentLoop;
    Delegate<void()> leaveScreen; ///< When nothing more fits.
    bool isUsing = false;
};

/// Asks before crystals are spent; with too few, it leads to the shop.
class StaminaRecoveryConfirmWindow : public PopUpBase
{
    COMPONENT(StaminaRecoveryConfirmWindow)

public:
    void Open(const StaminaRecoveryInfo& info, Delegate<void()> leaveScreen, Delegate<void()> openShop);
    void CurtainCallBack() override { Leave().Forget(); }
    /// Comes back from under another window, with new numbers.
    void OpenCallBack() override { Refresh(); }
    void Refresh() override;

private:
    Task<> Recover();

    StaminaRules rules;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> description;
    Ref<engine::Label> itemBefore;
    Ref<engine::Label> itemAfter;
    Ref<engine::Label> staminaBefore;
    Ref<engine::Label> staminaAfter;
    Ref<MainButton> okButton;
    Ref<MainButton> cancelButton;
    Ref<MainButton> transitonCrystalShop;
    Ref<MainButton> importantSubjectsButton;
    StaminaRecoveryInfo info;
    Delegate<void()> leaveScreen;
    Delegate<void()> openShop;
    bool isUsing = false;
};

class StaminaRecoveryHomeSceneModel : public Model
{
public:
    void Initialize() override {}
};

class StaminaRecoveryHomeSceneView : public PopUpBase
{
    COMPONENT(StaminaRecoveryHomeSceneView)

public:
    void Initialize() override;
    void AfterBind() override;
    void CurtainCallBack() override { Leave().Forget(); }
    void OpenCallBack() override { RefreshRecoveryBtn(); }
    void OpenStaminaRecoveryWindow(StaminaRecoveryType type);
    void RefreshRecoveryBtn();

private:
    void SetText();
    void OpenShop();

    StaminaRules rules;
    Inject<ITextUtil> textUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Ref<PopUpContainer> popUpContainer;
    Ref<engine::Label> annotationText;
    Ref<MainButton> crystalButton;
    Ref<MainButton> itemButton;
    Ref<MainButton> backButton;
    std::vector<Ref<engine::Image>> drinks; ///< What the buttons show.
    std::vector<Ref<engine::Image>> crystals;
    std::vector<LatePicture> pictures;
};

class StaminaRecoveryHomeScenePresenter
    : public Presenter<StaminaRecoveryHomeSceneView, StaminaRecoveryHomeSceneModel>
{
public:
    explicit StaminaRecoveryHomeScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};

class StaminaRecoveryHomeSceneLifeTimeScope
    : public MVPLifetimeScope<StaminaRecoveryHomeScenePresenter, StaminaRecoveryHomeSceneModel,
                              StaminaRecoveryHomeSceneView>
{
    COMPONENT(StaminaRecoveryHomeSceneLifeTimeScope)
};

} // namespace k7n::Stamina
