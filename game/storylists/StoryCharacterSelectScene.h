/*
 * Declares the parts of the character selection and how they are joined. The model keeps its open
 * type and current group in the scene's data pack and not in members, so both can be handed in
 * from outside. The view sends closing, group changes and chosen characters to the model, and gets
 * the prepared groups and the notice about a locked story in return. The presenter also takes a
 * group from another screen through ReceiveData and passes it to the view, from where it reaches
 * the model like a change made by the player.
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "game/storylists/CharacterListController.h"
#include "game/storylists/StoryScreens.h"

namespace k7n {
class ICharacterUtil;
class ITable;
class ITextUtil;
class IUserData;
class PopUpContainer;
class SceneLoaderManager;
} // namespace k7n

/// Whose story it is to be. New players choose their first partner here, too.
namespace k7n::Story {

/// The departments with their people, and what there is to read of each of them.
std::vector<StaffGroupData> ReadGroups(const ITable& table, const IUserData& userData,
                                       CharacterSelectOpenType openType);

// Decides what a chosen character leads to, and remembers the group under a key that depends on
// the open type.
class StoryCharacterSelectSceneModel : public Model
{
public:
    // Carries the open type, the groups in order of their codes, and the group to show first.
    engine::Delegate<void(CharacterSelectOpenType, std::vector<StaffGroupData>, CharacterGroupCode)> OnInit;
    engine::Delegate<void()> OnShowCharacterStoryLockBlackRibbon;

    void Initialize() override {}
    void AfterBind() override;
    // Only notes the group in the data pack. It is written to storage by RememberGroup, when a
    // character is chosen or the screen is closed.
    void SelectGroup(CharacterGroupCode group) { Pack().characterGroupCode = group; }
    void SelectCharacter(CharacterId characterId);
    void Close();

private:
    // Returns a reference, so that SelectGroup changes the pack itself and not a copy.
    StoryCharacterSelectSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<StoryCharacterSelectSceneDataPack>();
    }
    CharacterSelectOpenType OpenType() { return Pack().openType; }
    CharacterGroupCode FirstGroup();
    void RememberGroup();
    bool HasStory(CharacterId characterId) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
    // Filled in AfterBind; until then HasStory finds nobody and answers false.
    std::vector<StaffGroupData> groupDataList;
};

class StoryCharacterSelectSceneView : public View
{
    COMPONENT(StoryCharacterSelectSceneView)

public:
    engine::Delegate<void()> OnClose;
    // Called on every SetGroup, also during Init, so it must be bound before the model sends its
    // data.
    engine::Delegate<void(CharacterGroupCode)> OnGroupSelect;
    // Fires for locked characters too; whether a story can be opened is decided in the model.
    engine::Delegate<void(CharacterId)> OnCharacterSelect;

    void Initialize() override;
    void AfterBind() override;
    void Init(CharacterSelectOpenType openType, std::vector<StaffGroupData> groups, CharacterGroupCode group);
    void ShowCharacterStoryLockBlackRibbon();
    /// From outside: the profile on top has turned to somebody of another department.
    void SelectCharacterGroupCode(CharacterGroupCode group);

private:
    void SetTexts(CharacterSelectOpenType openType);
    // Brings everything but the list itself into line with the group. Use SelectCharacterGroupCode
    // if the list has to turn as well.
    void SetGroup(CharacterGroupCode group);

    Inject<ICharacterUtil> characterUtil;
    Inject<ITextUtil> textUtil;
    Inject<ISceneLoader> sceneLoader;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<Home::HomeInfoBar> infoBar;
    Ref<engine::Node> affiliationMenu;
    std::vector<Ref<SimpleToggle>> simpleToggles; ///< One for each department.
    // One mark for each group in the order of the codes, shown while that group has unread
    // stories.
    std::vector<Ref<engine::Node>> newMarks;
    Ref<engine::Graphic> bg;
    Ref<engine::Label> downloadAnnotation;
    Ref<engine::Label> affiliationName;
    Ref<CharacterListController> characterListController;
};

class StoryCharacterSelectScenePresenter
    : public Presenter<StoryCharacterSelectSceneView, StoryCharacterSelectSceneModel>
{
public:
    explicit StoryCharacterSelectScenePresenter(Container& scope) : Presenter(scope) {}
    /// The profile on top tells to whose department it has turned.
    void ReceiveData(const std::any& data) override
    {
        // The pointer form of any_cast gives null for another type, so data that is not a group
        // code is ignored instead of throwing.
        if (const auto* group = std::any_cast<CharacterGroupCode>(&data))
            view->SelectCharacterGroupCode(*group);
    }

protected:
    void BindToModel() override
    {
        model->OnInit = Bind(view, &StoryCharacterSelectSceneView::Init);
        model->OnShowCharacterStoryLockBlackRibbon =
            Bind(view, &StoryCharacterSelectSceneView::ShowCharacterStoryLockBlackRibbon);
    }
    void BindToView() override
    {
        view->OnClose = Bind(model, &StoryCharacterSelectSceneModel::Close);
        // Closes the circle: a group received from outside goes to the view, and SetGroup reports
        // it here.
        view->OnGroupSelect = Bind(model, &StoryCharacterSelectSceneModel::SelectGroup);
        view->OnCharacterSelect = Bind(model, &StoryCharacterSelectSceneModel::SelectCharacter);
    }
};

class StoryCharacterSelectSceneLifeTimeScope
    : public MVPLifetimeScope<StoryCharacterSelectScenePresenter, StoryCharacterSelectSceneModel,
                              StoryCharacterSelectSceneView>
{
    COMPONENT(StoryCharacterSelectSceneLifeTimeScope)
};

} // namespace k7n::Story
