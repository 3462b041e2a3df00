/*
 * Declares the costume screen of a character: the confirm window, the model with its lists and
 * saved choices, and the view with its large and small previews. Delegates run both ways between
 * model and view and are joined by the presenter, so neither class names the other. The model
 * decides what is listed and chosen, and the view loads and shows it.
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "client/ui/QuestionPopUp.h"
#include "game/encyclopedia/CastPuppet.h"
#include "game/encyclopedia/CostumeList.h"

#include <map>

namespace engine {
class Label;
}

namespace k7n {
class AudioManager;
class DefaultCanvasFadeController;
class ICharacterUtil;
class ICostumeUtil;
class ITable;
class ITextUtil;
class IUserData;
class LabelReturnButton;
class MainSortFilterButton;
class PopUpContainer;
class SceneLoaderManager;
class SkeletalController;
} // namespace k7n

namespace k7n::StaffData {

class CastGround;

/// What a character was seen in last.
struct StaffDataCostumeData
{
    StaffData::CostumeType costumeType = CostumeType::Model;
    // The types are written with their namespace because the fields take the same names and would
    // hide them.
    k7n::CostumeModelId CostumeModelId{};
    k7n::CostumeMiniId CostumeMiniId{};
};

/// Where a costume comes from that the player doesn't have.
class StaffDataCostumeConfirmWindow : public QuestionPopUp
{
    COMPONENT(StaffDataCostumeConfirmWindow)

public:
    void Init(const Costume& costume, Action goToCard);

private:
    Inject<ICostumeUtil> costumeUtil;
    Inject<ITextUtil> textUtil;
    Ref<CostumeContent> costumeContent;
    Ref<engine::Label> costumeNameText;
    Ref<engine::Label> statusText;
    Ref<engine::BoxGraphic> statusTag;
    // Put on the tag only when the player has the card; otherwise the tag keeps the colour it came
    // with.
    engine::Color UnlockColor{0.4352941F, 0.3490196F, 0.9411765F};
};

/// All clothes of a character's, and all of the small actor's.
class StaffDataCostumeSceneModel : public Model
{
public:
    Delegate<void(CharacterId)> OnSetCharacter;
    // Sent for a change of type, order or filter alike, with the list ready to show.
    Delegate<void(CostumeType, std::vector<Costume>)> OnSetCostumeType;
    Delegate<void()> OnRefreshScrollView;
    Delegate<void(bool showsAll, bool isReverse)> OnSetSortBtn;
    Delegate<void(const std::string&)> OnSetCostumeName;
    /// Ends when the model is there.
    Delegate<Task<>(std::string fileName, CharacterId)> OnSetPuppet;
    // Unlike OnSetPuppet it returns nothing to wait for, since no line follows a small costume.
    Delegate<void(CostumeMiniId)> OnSetSkeletal;
    Delegate<Task<>(SpokenLine, CancellationToken)> OnSpeak;

    // A preview waiting for its puppet checks the token when it goes on, so cancelling here keeps
    // it from using a model that is gone.
    ~StaffDataCostumeSceneModel() override { preview.Cancel(); }
    void Initialize() override {}
    void AfterBind() override;

    void SelectCostume(std::uint32_t id);
    void ChangeCostumeType();
    void ChangeOrder(bool value);
    void Sort();
    void ShowSidewaysPuppet();
    void GoToCardEnhence(const Costume& costume);
    void Close();

private:
    StaffDataCostumeSceneDataPack& Pack() { return sceneDataPack->GetData<StaffDataCostumeSceneDataPack>(); }
    StaffDataCostumeData DefaultOf(CharacterId id) const;
    // Makes a blank entry if the character has none, so AfterBind puts the default in first.
    StaffDataCostumeData& Remembered() { return staffDataCostumeDic[Pack().CharacterId]; }
    template <class Row>
    bool IsReleased(const Row& row) const;
    void SetModelList();
    void SetMiniList();
    // Follows costumeType, so a reference taken before a change of type still means the old list.
    std::vector<Costume>& AllOfType() { return costumeType == CostumeType::Mini ? miniList : modelList; }
    std::vector<Costume> GetList();
    Task<> SetCostumeInfo(bool speaks);
    void Remember() const;
    /// How the player wants the list.
    struct Order
    {
        bool isReverse = false;
        bool isShowUnlock = true; ///< All of them, not only the player's.
    };
    // Kept apart from the saved choices: Remember doesn't write it to the store.
    Order& Chosen() { return sceneDataPack->Kept<Order>(); }

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICostumeUtil> costumeUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;

    CostumeType costumeType = CostumeType::Model;
    // Of the type on show; 0 when no costume is marked.
    std::uint32_t currentId = 0;
    // Holds the stored characters, not just the one on show, because Remember writes the whole map
    // back and would lose those left out.
    std::map<CharacterId, StaffDataCostumeData> staffDataCostumeDic;
    // Released costumes in table order, locked ones included.
    std::vector<Costume> modelList;
    std::vector<Costume> miniList;
    engine::CancellationSource preview; ///< The newest choice counts.
};

class StaffDataCostumeSceneView : public View
{
    COMPONENT(StaffDataCostumeSceneView)

public:
    Delegate<void()> OnClose;
    Delegate<void()> OnChangeCostumeType;
    Delegate<void(std::uint32_t)> OnSelectCostume;
    // Passes the whole entry, since the model needs the type as well as the id to find the card.
    Delegate<void(const Costume&)> OnGoToCardEnhence;
    Delegate<void(bool)> OnChangeOrder;
    Delegate<void()> OnSort;
    Delegate<void()> OnShowSidewaysPuppet;

    void Initialize() override;
    void AfterBind() override;
    void SetCharacter(CharacterId id);
    void SetCostumeType(CostumeType type, std::vector<Costume> costumes);
    void RefreshScrollView() { scrollView->UpdateContentList(); }
    void SetSortBtn(bool showsAll, bool isReverse);
    void SetCostumeName(const std::string& name);
    Task<> SetPuppet(std::string fileName, CharacterId id);
    void SetSkeletal(CostumeMiniId id);
    Task<> Speak(SpokenLine line, CancellationToken token)
    {
        return puppet->Speak(
            std::move(line), [] {}, std::move(token));
    }

protected:
    void OnDestroy() override;

private:
    void OnCheckMask(const Costume& costume);
    Task<> LoadSkeletal(CostumeMiniId id, CancellationToken token);

    Inject<ICharacterUtil> characterUtil;
    Inject<ITextUtil> textUtil;
    Inject<AudioManager> audio;
    Ref<PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> canvasFadeController;
    Ref<CastGround> ground;
    Ref<CastPuppet> puppet;
    Ref<engine::Node> miniParent;
    Ref<StaffDataCostumeContentLoop> scrollView;
    Ref<engine::Label> costumeNameText;
    Ref<MainButton> sidewaysBtn;
    Ref<MainButton> changeTypeBtn;
    Ref<MainSortFilterButton> sortFilterButton;
    Ref<LabelReturnButton> labelReturnButton;

    // Empty until SetCharacter has run; OnDestroy removes the sheet by this name.
    std::string voiceCueSheetName;
    Ref<SkeletalController> skeletal;
    // Covers the small actor's loading alone: SetSkeletal renews it, while SetPuppet and OnDestroy
    // cancel it.
    engine::CancellationSource loading;
};

class StaffDataCostumeScenePresenter : public Presenter<StaffDataCostumeSceneView, StaffDataCostumeSceneModel>
{
public:
    explicit StaffDataCostumeScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class StaffDataCostumeSceneLifeTimeScope
    : public MVPLifetimeScope<StaffDataCostumeScenePresenter, StaffDataCostumeSceneModel,
                              StaffDataCostumeSceneView>
{
    COMPONENT(StaffDataCostumeSceneLifeTimeScope)
};

} // namespace k7n::StaffData
