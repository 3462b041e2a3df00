#pragma once

#include "game/items/ItemReceivePopUp.h"

namespace k7n {
class ICardGetUtil;
class IUserData;
} // namespace k7n

/// Lies over the screen that has granted something, and shows it: first the new cards, one by one, then
/// everything in a window.
namespace k7n::Item {

class ItemReceiveSceneModel : public Model
{
public:
    explicit ItemReceiveSceneModel(Container& container) : container(container) {}

    Delegate<void()> PlayCardGetDirectingAction;
    Delegate<void()> ContinueCardGetProcessAction;
    Delegate<void()> OpenItemReceivePopupAction;

    void Initialize() override {}
    void AfterBind() override;
    void ReturnScene() { Leave(false).Forget(); }
    void OnClickOtherButton() { Leave(true).Forget(); }

    /// One entry for each item, and as many for a card or a pin as there are copies.
    static Rewards Prepare(const Rewards& received);

private:
    ItemReceiveSceneDataPack& Pack() { return sceneDataPack->GetData<ItemReceiveSceneDataPack>(); }
    std::vector<CharacterCardGetResult> FindNewCards(const Rewards& received) const;
    Task<> Leave(bool byOtherButton);

    Container& container;
    Inject<IUserData> userData;
};

class ItemReceiveSceneView : public View
{
    COMPONENT(ItemReceiveSceneView)

public:
    Delegate<void()> OnClickOtherButtonAction;
    Delegate<void()> ReturnSceneAction;

    void Initialize() override {}
    void PlayCardGetDirecting();
    void ContinueCardGetProcess();
    void OpenItemReceivePopup();

private:
    void Open(ItemReceiveSceneDataPack pack);
    void OpenCardGetPopUp(CharacterCardId card);

    Inject<ICardGetUtil> cardGetUtil;
    Ref<k7n::PopUpContainer> PopUpContainer;
};

class ItemReceiveScenePresenter : public Presenter<ItemReceiveSceneView, ItemReceiveSceneModel>
{
public:
    explicit ItemReceiveScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class ItemReceiveSceneLifeTimeScope
    : public MVPLifetimeScope<ItemReceiveScenePresenter, ItemReceiveSceneModel, ItemReceiveSceneView>
{
    COMPONENT(ItemReceiveSceneLifeTimeScope)
};

} // namespace k7n::Item
