/*
 * Lets the player choose the costumes, the characters and the background of the home screen, with
 * a data pack as the state that model and view share. A choice goes to the model's setters, and
 * the view redraws through the OnChange delegate that the presenter binds. The tab on show is kept
 * in the pack and not in the view, so a redraw finds its way back to it. A character comes from a
 * separate picker screen, which reports to the presenter once it has closed.
 */
#pragma once

#include "client/frame/packs/Home.h"
#include "client/ui/Curtains.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/icons/GoodsContent.h"
#include "client/ui/icons/ItemContent.h"
#include "client/ui/lists/LoopList.h"

namespace k7n {
class IBackgroundUtil;
class ICostumeUtil;
class ITextUtil;
class IUserData;
class SceneLoaderManager;
} // namespace k7n

/// Who stands where, in which costume, and before which place. The home screen itself shows each choice.
namespace k7n::Home {

class CostumeSelectContent : public LoopContentBase<Own<CostumeData>>
{
    COMPONENT(CostumeSelectContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData() { costumeContent->SetInfo(info); }

private:
    Ref<CostumeContent> costumeContent;
};
class CostumeSelectContentLoop
    : public ShowingList<ContentLoopHorizontal<Own<CostumeData>>, CostumeSelectContent>
{
    COMPONENT(CostumeSelectContentLoop)
};
class BackgroundSelectContent : public LoopContentBase<Own<BackgroundData>>
{
    COMPONENT(BackgroundSelectContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData() { backgroundContent->ShowData(info); }

private:
    Ref<CharacterBackgroundSettingContent> backgroundContent;
};
class CharacterBackgroundSettingContentsLoop
    : public ShowingList<ContentLoopHorizontal<Own<BackgroundData>>, BackgroundSelectContent>
{
    COMPONENT(CharacterBackgroundSettingContentsLoop)
};

class CharacterModelSettingSceneModel : public Model
{
public:
    Delegate<void(int tab)> OnOpen;
    /// After every change.
    Delegate<void()> OnChange;

    void Initialize() override;
    void AfterBind() override;

    // Hands out a reference, so what callers write through it, as the view does with the tab
    // index, lands in the pack itself.
    CharacterModelSettingSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<CharacterModelSettingSceneDataPack>();
    }
    // The first half of the entry is the character. The place is cast to an unsigned index, so -1
    // becomes a huge number and not the entry before the first.
    CharacterId CharacterAt(int place) { return Pack().modelDic.at(static_cast<std::size_t>(place)).first; }
    /// Those that the player has, with a mark on the one that is worn.
    std::vector<Own<CostumeData>> GetCostumeList(int place);
    std::vector<Own<BackgroundData>> GetBackgroundList();
    void SetCostume(int place, CostumeModelId costume);
    // Takes no place, unlike SetCostume: one background serves everybody who stands there.
    void SetBackground(BackgroundId background);
    /// The picker's choice; 0 empties the place. False when that can't be.
    bool SetCharacter(int place, CharacterId character);
    void ShowCharacterSelectScene(int place);
    void ReturnScene();

private:
    void Apply();
    void StandBack(bool value);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class CharacterModelSettingSceneView : public View
{
    COMPONENT(CharacterModelSettingSceneView)

public:
    // Set by the presenter's BindToView. Tab() goes through it, so it has to be there before
    // Show() is called.
    Ref<CharacterModelSettingSceneModel> model;

    void Initialize() override;
    void AfterBind() override { defaultCanvasFadeController->Show().Forget(); }
    /// A character, or with 2 the places.
    void ShowTab(int index);
    // Draws the current tab again. OnChange carries no argument, which is why the index is read
    // from the pack here.
    void Show() { ShowTab(Tab()); }
    void SelectCharacter(CharacterId character, int index);

private:
    int& Tab() { return model->Pack().startToggleIndex; }
    void ShowName();

    Inject<ITextUtil> textUtil;
    Inject<ICostumeUtil> costumeUtil;
    Inject<IBackgroundUtil> backgroundUtil;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<MainButton> backBtn;
    std::vector<Ref<SimpleToggle>> toggleView;
    Ref<CharaIconContent> charaIconContent;
    Ref<CostumeSelectContentLoop> costumeSelectContentLoop;
    Ref<CharacterBackgroundSettingContentsLoop> characterBackgroundSettingContentsLoop;
    Ref<engine::Label> nameText;
};

// Implements ICharacterSettingUpdater because the picker knows the screen below it only as an
// IPresenter and looks for this interface with a dynamic_cast. Without it the picker's choice
// would be dropped.
class CharacterModelSettingScenePresenter
    : public Presenter<CharacterModelSettingSceneView, CharacterModelSettingSceneModel>,
      public ICharacterSettingUpdater
{
public:
    explicit CharacterModelSettingScenePresenter(Container& scope) : Presenter(scope) {}
    // Called after the picker has left. The index is the one that the picker was opened with, and
    // a character of 0 asks for an empty place.
    void OnSetCharacterSettingScene(CharacterId character, int index) override
    {
        view->SelectCharacter(character, index);
    }

protected:
    void BindToModel() override
    {
        model->OnOpen = Bind(view, &CharacterModelSettingSceneView::ShowTab);
        model->OnChange = Bind(view, &CharacterModelSettingSceneView::Show);
    }
    void BindToView() override { view->model = model; }
};
class CharacterModelSettingSceneLifeTimeScope
    : public MVPLifetimeScope<CharacterModelSettingScenePresenter, CharacterModelSettingSceneModel,
                              CharacterModelSettingSceneView>
{
    COMPONENT(CharacterModelSettingSceneLifeTimeScope)
};

} // namespace k7n::Home
