/*
 * Declares the costume screen as a model that decides, a view that draws and loads, and a
 * presenter that joins them. A tap runs from the view's SwitchAction to the model's SetSwitch and
 * returns through the model's delegates as a new name and figure. The lifetime scope ties the
 * three types together.
 */
#pragma once

#include "client/models/PuppetPlacement.h"
#include "client/ui/PopUp.h"
#include "game/cardscreens/Packs.h"
#include "schema/enums/Characters.h"

namespace engine {
class Label;
}

namespace k7n {
class ICostumeUtil;
class ITextUtil;
class MainButton;
class PuppetController;
class SkeletalController;
} // namespace k7n

/// The costume that a card brings: on its character, and on the small one.
namespace k7n::CardScreens {

// Knows nothing of the view and speaks through the four delegates. They have to be bound before
// AfterBind, which calls them straight away.
class CardDetailsCostumeSceneModel : public Model
{
public:
    Delegate<void(bool isShowLockButton, bool isShowSetCostumeTypeButton)> SetShowLockAndCostumeTypeBtn;
    Delegate<void(std::string, CharacterId)> OnSetPuppet;
    Delegate<void(CostumeMiniId)> OnSetMiniKyara;
    Delegate<void(std::string)> OnSetName;

    void Initialize() override {}
    void AfterBind() override;
    /// From the character to the small one, and back.
    void SetSwitch();

private:
    Inject<ICostumeUtil> costumeUtil;
    bool isMiniKyara = false; ///< Comes next.
};

// Holds one figure at a time: each request clears both kinds before it loads its own.
class CardDetailsCostumeSceneView : public View
{
    COMPONENT(CardDetailsCostumeSceneView)

public:
    Delegate<void()> SwitchAction;

    void Initialize() override;
    void SetShowLockAndCostumeTypeBtn(bool isShowLockButton, bool isShowSetCostumeTypeButton);
    void SetName(const std::string& name);
    void SetPuppet(std::string costumeModelName, CharacterId characterId)
    {
        ShowPuppet(std::move(costumeModelName), characterId).Forget();
    }
    void SetMiniKyara(CostumeMiniId id) { ShowMiniKyara(id).Forget(); }

private:
    /// Only what was asked for last comes.
    CancellationToken Clear();
    // Takes the name by value because the coroutine goes on after SetPuppet has returned; a
    // reference could outlive its string.
    Task<> ShowPuppet(std::string costumeModelName, CharacterId characterId);
    Task<> ShowMiniKyara(CostumeMiniId id);
    void ShowLockRibbon();
    // A load still under way then sees its token cancelled and returns before it touches the
    // nodes.
    void OnDestroy() override { making.Cancel(); }

    Inject<ITextUtil> textUtil;
    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<engine::Node> costumeParent;
    Ref<PuppetCharacterPosAndScaleData> places;
    Ref<MainButton> setCostumeTypeButton;
    Ref<MainButton> lockButton;
    Ref<engine::Label> nameText;
    Ref<engine::Node> loadingMark;
    // Shared by both kinds of load, so asking for the small figure also calls off a puppet on its
    // way, and the reverse.
    engine::CancellationSource making;
    // Set once a load has ended without being cancelled; it may be null when that load brought
    // nothing.
    Ref<PuppetController> puppet;
    Ref<SkeletalController> skeletal;
};

class CardDetailsCostumeScenePresenter
    : public Presenter<CardDetailsCostumeSceneView, CardDetailsCostumeSceneModel>
{
public:
    explicit CardDetailsCostumeScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    // Completes the circle: the view reports a tap, and the model answers through the delegates
    // set in BindToModel.
    void BindToView() override { view->SwitchAction = Bind(model, &CardDetailsCostumeSceneModel::SetSwitch); }
};

class CardDetailsCostumeSceneLifeTimeScope
    : public MVPLifetimeScope<CardDetailsCostumeScenePresenter, CardDetailsCostumeSceneModel,
                              CardDetailsCostumeSceneView>
{
    COMPONENT(CardDetailsCostumeSceneLifeTimeScope)
};

} // namespace k7n::CardScreens
