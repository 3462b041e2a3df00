/*
 * Declares the scene in which the team's costumes are chosen: the wardrobes, the list that shows
 * one of them, and the model, view and presenter around them. Model and view don't know each
 * other; they talk through delegates that the presenter binds. The view holds what is on the
 * screen, the model what is to be saved.
 */
#pragma once

#include "client/frame/IconData.h"
#include "client/frame/packs/Spin.h"
#include "client/spinui/LobbyScreen.h"
#include "client/ui/lists/LoopList.h"
#include "engine/core/Dictionary.h"
#include "engine/draw/Graphic.h"

namespace engine {
class Label;
}

namespace k7n {
class CharaIconContent;
class CostumeContent;
class HistoryBackButton;
class IApiManager;
class ICostumeUtil;
class ITable;
class IUserData;
class MainButton;
class SkeletalController;
class SwipeCurtain;
} // namespace k7n

/// What the characters of the team wear on the stage.
namespace k7n::Spin {

/// A character with the clothes that the player has for him; one of them is chosen.
struct Wardrobe
{
    using Costume = Own<CostumeMiniData>;
    k7n::CharacterId CharacterId{};
    // At most one entry is marked by its isSelect once Select has run or the model has filled the
    // list.
    std::vector<Costume> characterCostume;

    void Select(const Costume& costume);
    /// None when he wears what the player doesn't have.
    Costume Selected() const;
};

class SpinCostumeSelectContent : public LoopContentBase<Wardrobe::Costume>
{
    COMPONENT(SpinCostumeSelectContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Ref<CostumeContent> costumeContent;
};

class SpinCostumeSelectContentLoop
    : public ShowingList<ContentLoopVertical<Wardrobe::Costume>, SpinCostumeSelectContent>
{
    COMPONENT(SpinCostumeSelectContentLoop)
};

class SpinCostumeSelectSceneModel : public LobbyModel
{
public:
    // Must be bound before AfterBind, which calls it straight away with the whole team.
    Delegate<void(std::vector<Wardrobe>, std::size_t index)> OpenAction;

    void Initialize() override {}
    void AfterBind() override;
    void ChangeCostume(CharacterId character, CostumeMiniId costume)
    {
        // The last choice for a character replaces the earlier one, and nothing is sent before
        // FinishSelection.
        costumeChangingDic[character] = costume;
    }
    /// Stores what was changed for all of them. False when the server wouldn't have it.
    Task<> FinishSelection();

private:
    Wardrobe WardrobeOf(CharacterId character) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IApiManager> apiManager;
    Inject<ISceneLoader> sceneLoader;
    engine::Dictionary<CharacterId, CostumeMiniId>
        costumeChangingDic; ///< Of those whom the player has looked at.
    // True while FinishSelection is at work; keeps a second call out.
    bool isSaving = false;
};

class SpinCostumeSelectSceneView : public LobbyView
{
    COMPONENT(SpinCostumeSelectSceneView)

public:
    // The numbers count: SetSkeletal multiplies them by MoveValue to find the side from which the
    // figure slides in.
    enum class SwapDirection : std::int32_t
    {
        Right = -1,
        None = 0,
        Left = 1
    };
    // These three are called without a check, so they have to be bound before Open and before the
    // first tap.
    Delegate<void(CharacterId, CostumeMiniId)> ChangeCostumeAction;
    Delegate<void()> FinishSelectionAction;
    Delegate<void()> ReturnSceneAction;

    void Initialize() override;
    void AfterBind() override;
    void Open(std::vector<Wardrobe> cast, std::size_t index);

private:
    // How far from its resting place a new figure starts, and how long it takes to get there.
    static constexpr float MoveValue = 30;
    static constexpr float FadeValue = 1.0F / 6;

    /// Goes round: the last one is beside the first.
    void Step(int by, SwapDirection direction);
    void ShowCharacter(std::size_t index, SwapDirection direction);
    void OnClickCostume(const Wardrobe::Costume& costume);
    void ShowCostume(const Wardrobe::Costume& costume, SwapDirection direction);
    Task<> SetSkeletal(CostumeMiniId costume, SwapDirection direction, CancellationToken token);

    Inject<ICostumeUtil> costumeUtil;

    // One icon for each place; icon i belongs to wardrobe i, so there may be more icons than
    // wardrobes but not fewer.
    std::vector<Ref<CharaIconContent>> characterToggle;
    Ref<MainButton> okBtn;
    Ref<HistoryBackButton> returnBtn;
    Ref<MainButton> leftBtn;
    Ref<MainButton> rightBtn;
    Ref<SwipeCurtain> slideController;
    Ref<SpinCostumeSelectContentLoop> costumeSelectContentLoop;
    Ref<engine::Label> costumeNameText;
    Ref<engine::Node> skeletalParent;
    std::vector<Ref<engine::Graphic>> lights; ///< Take the character's colour.

    std::vector<Wardrobe> wardrobes;
    // Index into wardrobes and characterToggle alike.
    std::size_t current = 0;
    Ref<SkeletalController> skeletal;
    // Renewed for each costume shown, so that only the newest figure is kept.
    engine::CancellationSource preview;
    // Where each slide ends; taken once in Initialize.
    engine::Vec2 initSkeletalPosition;
};

class SpinCostumeSelectScenePresenter
    : public Presenter<SpinCostumeSelectSceneView, SpinCostumeSelectSceneModel>
{
public:
    explicit SpinCostumeSelectScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->OpenAction = Bind(view, &SpinCostumeSelectSceneView::Open); }
    void BindToView() override;
};

class SpinCostumeSelectSceneLifeTimeScope
    : public MVPLifetimeScope<SpinCostumeSelectScenePresenter, SpinCostumeSelectSceneModel,
                              SpinCostumeSelectSceneView>
{
    COMPONENT(SpinCostumeSelectSceneLifeTimeScope)
};

} // namespace k7n::Spin
