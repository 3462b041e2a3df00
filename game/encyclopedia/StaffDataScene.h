/*
 * Declares the screen of the cast, with its model, view and presenter. The model has the player's
 * and the master data and decides what can be shown; the view has the widgets and reports clicks
 * and selections. They are joined by delegates that the presenter fills. Unlike the profile's
 * presenter, this one also has public methods, through which the screens above hand changes back
 * to the model.
 */
#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/packs/Stories.h"
#include "engine/anim/Tween.h"
#include "game/encyclopedia/CharacterList.h"

namespace engine {
class CanvasGroup;
class Image;
class Label;
} // namespace engine

namespace k7n {
class DefaultCanvasFadeController;
class ICharacterUtil;
class ITable;
class IUserData;
class LabelReturnButton;
class SceneLoaderManager;
} // namespace k7n

namespace k7n::StaffData {

class CastGround;
class StaffDataTachieData;

/// Whose galleries also list the cards that the player doesn't have: one flag for each of the cast.
struct StaffDataGalleryCharacterInfo
{
    // Indexed by the character's id less one. It may be shorter than the cast; missing entries
    // stand for true.
    std::vector<bool> isShowUnlock;
};

/// The cast: choosing somebody leads to all there is about this one.
class StaffDataSceneModel : public Model
{
public:
    // Expects one person in the list to be marked as selected.
    Delegate<void(std::vector<Person>)> OnInitCharacterList;
    // Sent at each SelectCharacter, with the count already replaced by 0 where the player has no
    // record.
    Delegate<void(CharacterId, std::uint32_t niceCount, engine::Color, bool hasBonus)> OnSetCharacterInfo;
    Delegate<void(bool)> OnSetNewMark;
    // Moves the list to a character, in contrast to OnSetCharacterInfo, which fills in the
    // details.
    Delegate<void(CharacterId)> OnSetCharacterIndex;

    void Initialize() override {}
    void AfterBind() override;

    // Called by AfterBind for the first character and by the view for later ones.
    void SelectCharacter(CharacterId id);
    void OpenNiceBonus();
    void OpenStaffDataGallery();
    void OpenStaffDataVoice();
    void OpenStaffDataCostume();
    void OpenStaffDataProfile();
    void Close();

    // Changes one flag, but stores the whole list.
    void RefreshGallery(CharacterId id, bool isShowUnlock);
    // For a choice made elsewhere: it sets the id and moves the list, and leaves the details to
    // the selection that goes with it.
    void RefreshCharacter(CharacterId id);
    void RefreshNiceBonus();

private:
    // A reference into the pack, so an assignment to it changes the scene's data. The methods that
    // open other screens read the id here and need no argument.
    CharacterId& Chosen() { return sceneDataPack->GetData<StaffDataSceneDataPack>().CharacterId; }
    bool HasNews(CharacterId id) const;
    // Returns a proxy, because vector<bool> has no plain bool to refer to. It can be read and
    // assigned, and may make the list longer first.
    std::vector<bool>::reference ShowsAllCards(CharacterId id);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICharacterUtil> characterUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    // Loaded in AfterBind and kept here, so that the store isn't read again for each gallery.
    StaffDataGalleryCharacterInfo staffDataGalleryCharacterInfo;
};

class StaffDataSceneView : public View
{
    COMPONENT(StaffDataSceneView)

public:
    Delegate<void()> OnClose;
    Delegate<void(CharacterId)> OnSelectCharacter;
    Delegate<void()> OnOpenNiceBonus;
    Delegate<void()> OnOpenGallery;
    Delegate<void()> OnOpenVoice;
    Delegate<void()> OnOpenCostume;
    Delegate<void()> OnOpenProfile;

    void Initialize() override;
    // The opening animation is the same as the one for a later refresh.
    void AfterBind() override { Refresh(); }
    void Refresh() override;
    // Takes the list by value, as it is moved on to the character list.
    void InitCharacterBtns(std::vector<Person> people);
    void SetCharacterInfo(CharacterId id, std::uint32_t niceCount, const engine::Color& color, bool hasBonus);
    void SetNewMark(bool isNew);
    // Goes straight to the list, which is the target of the model's OnSetCharacterIndex.
    void SetCharacterIndex(CharacterId id) { characterList->SetCharacterId(id); }

private:
    // Callback of the character list; tells the model first and then fades the picture in.
    void SelectCharacter(const Person& person);

    Ref<DefaultCanvasFadeController> canvasFadeController;
    // Its height is what Refresh animates; it also serves as the tween's target, by which a
    // running one is found and ended.
    Ref<engine::Node> listMask;
    Ref<engine::Node> film; ///< Below the mask.
    Ref<StaffDataCharacterContentLoop> characterList;
    Ref<engine::Image> tachie;
    // Carries the alpha of the picture, so the fade doesn't touch the image itself.
    Ref<engine::CanvasGroup> tachieGroup;
    Ref<StaffDataTachieData> tachieData;
    std::vector<Ref<CastGround>> grounds;
    Ref<engine::Label> niceCountText;
    Ref<engine::Label> comingSoonText;
    Ref<engine::Node> newMark;
    Ref<MainButton> galleryBtn;
    Ref<MainButton> voiceBtn;
    Ref<MainButton> costumeBtn;
    Ref<MainButton> porfileBtn;
    Ref<MainButton> bonusBtn;
    Ref<LabelReturnButton> labelReturnButton;

    // True until the first selection has come in, which is shown without a fade.
    bool firstTimeSelect = true;
};

// Besides the binding, it is what other screens look up to reach this one, as the profile does
// with FindScreen.
class StaffDataScenePresenter : public Presenter<StaffDataSceneView, StaffDataSceneModel>
{
public:
    explicit StaffDataScenePresenter(Container& scope) : Presenter(scope) {}

    // For the screens above.
    void RefreshGallery(CharacterId id, bool isShowUnlock) { model->RefreshGallery(id, isShowUnlock); }
    // Called when the profile above has gone on to another character.
    void RefreshCharacter(CharacterId id) { model->RefreshCharacter(id); }
    void RefreshNiceBonus() { model->RefreshNiceBonus(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

// Names the presenter, model and view of this screen for the common scope.
class StaffDataSceneLifeTimeScope
    : public MVPLifetimeScope<StaffDataScenePresenter, StaffDataSceneModel, StaffDataSceneView>
{
    COMPONENT(StaffDataSceneLifeTimeScope)
};

} // namespace k7n::StaffData
