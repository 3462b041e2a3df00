/*
 * Declares the model, view and presenter of the screen for a single card picture, with the scope
 * that names the three together. The presenter is the link between the two sides: it points the
 * model's OnInit at the view's Init, and the view's button delegate at OpenFullScreenScene. OnInit
 * has to be bound before the model's AfterBind runs, because that is where it is called.
 */
#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/packs/Stories.h"

namespace engine {
class Label;
}

namespace k7n {
// Forward declarations are enough for the Inject and Ref members below; code that calls into these
// types includes their headers itself.
class CardIllustAnimation;
class ICharacterUtil;
class ITable;
class IUserData;
class MainButton;
class SceneLoaderManager;
class SimpleToggle;
} // namespace k7n

namespace k7n::StaffData {

struct StaffDataGalleryIamgeInfo
{
    CharacterCardId cardId{};
    std::string charactername;
    std::string cardName;
    CardRarityCode rarity{};
    bool isLiveClip = false; ///< It can move.
};

/// One of the player's cards as a picture.
class StaffDataGalleryImageSceneModel : public Model
{
public:
    // AfterBind passes a temporary, so a receiver must copy what it wants to keep and not hold the
    // reference.
    Delegate<void(const StaffDataGalleryIamgeInfo&)> OnInit;

    void Initialize() override {}
    void AfterBind() override;
    void OpenFullScreenScene();

private:
    // Read from the scene's data pack at each call, so the pack must be in place before AfterBind
    // and the model holds no second copy of the id.
    CharacterCardId Card()
    {
        return sceneDataPack->GetData<StaffDataGalleryImageSceneDataPack>().CharacterCardId;
    }

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICharacterUtil> characterUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class StaffDataGalleryImageSceneView : public View
{
    COMPONENT(StaffDataGalleryImageSceneView)

public:
    Delegate<void()> OnClickedFullScreenButton;

    void Initialize() override;
    void Init(const StaffDataGalleryIamgeInfo& info);

private:
    Ref<CardIllustAnimation> cardIllustAnimation;
    Ref<engine::Label> rarityText;
    Ref<engine::Label> infoText;
    Ref<SimpleToggle> liveClipToggle;
    Ref<MainButton> fullScreenButton;
};

class StaffDataGalleryImageScenePresenter
    : public Presenter<StaffDataGalleryImageSceneView, StaffDataGalleryImageSceneModel>
{
public:
    explicit StaffDataGalleryImageScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->OnInit = Bind(view, &StaffDataGalleryImageSceneView::Init); }
    void BindToView() override
    {
        view->OnClickedFullScreenButton = Bind(model, &StaffDataGalleryImageSceneModel::OpenFullScreenScene);
    }
};

class StaffDataGalleryImageSceneLifeTimeScope
    : public MVPLifetimeScope<StaffDataGalleryImageScenePresenter, StaffDataGalleryImageSceneModel,
                              StaffDataGalleryImageSceneView>
{
    COMPONENT(StaffDataGalleryImageSceneLifeTimeScope)
};

} // namespace k7n::StaffData
