/*
 * Splits the costume popup into a model that reads and saves, a view that shows and asks, and a
 * presenter that joins them by two delegates, so neither half refers to the other. Costumes travel
 * from model to view once, on binding; a chosen id travels back with a callback for the result.
 * The list and its rows belong to the view and report taps to it.
 */
#pragma once

#include "client/frame/IconData.h"
#include "client/frame/packs/Puzzle.h"
#include "client/net/Api.h"
#include "client/ui/PopUp.h"
#include "client/ui/lists/LoopList.h"

namespace engine {
class Label;
}

namespace k7n {
class AudioManager;
class CostumeContent;
class DefaultCanvasFadeController;
class ICharacterUtil;
class ICostumeUtil;
class ITable;
class ITextUtil;
class IUserData;
class LabelReturnButton;
class MainButton;
class PuppetCharacterPosAndScaleData;
class PuppetController;
} // namespace k7n

/// What a character wears in the puzzle: tried on here, with a word about each.
namespace k7n::TeamSetting {

using Costume = Own<CostumeModelData>;

// One row of the list. Init wires its tap, and ShowData draws whichever costume info holds at the
// time.
class TeamSelectCostumeContent : public LoopContentBase<Costume>
{
    COMPONENT(TeamSelectCostumeContent)

public:
    void Init(const Callbacks& callbacks) override;
    void ShowData();

private:
    Inject<ICostumeUtil> costumeUtil;
    Ref<CostumeContent> icon;
    Ref<engine::Label> nameText;
    Ref<engine::Node> selectedObj;
    Ref<MainButton> button;
};
class TeamSelectCostumeContentLoop
    : public ShowingList<ContentLoopVertical<Costume>, TeamSelectCostumeContent>
{
    COMPONENT(TeamSelectCostumeContentLoop)
};

class TeamSelectCostumeChangeSceneModel : public Model
{
public:
    // Filled by the presenter and called from AfterBind, so it has to be bound before that.
    Delegate<void(CharacterId, std::vector<Costume>)> SetCostumes;

    void Initialize() override {}
    // Gathers the owned costumes and pushes them out through SetCostumes before running the base's
    // part.
    void AfterBind() override;
    /// `done` tells whether the character wears it now.
    Task<> SetCostumeId(CostumeModelId id, Delegate<void(bool)> done);

private:
    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
};

class TeamSelectCostumeChangeSceneView : public PopUpBase
{
    COMPONENT(TeamSelectCostumeChangeSceneView)

public:
    TeamSelectCostumeChangeSceneView();
    ~TeamSelectCostumeChangeSceneView() override;
    // Filled by the presenter. The second argument is called with the result once the server has
    // answered.
    Delegate<Task<>(CostumeModelId, Delegate<void(bool)>)> SetCostumeId;

    void Initialize() override;
    void AfterBind() override;
    // Expects at most one costume with isSelect set: the first one found is marked and previewed.
    void SetCostumes(CharacterId character, std::vector<Costume> costumes);

protected:
    void OnDestroy() override;

private:
    void CostumeModelDataOnSelect(const Costume& costume);
    void Mark(const Costume& costume);
    Task<> Preview(CostumeModelId id, bool speaks);
    void OkBtn_OnClick();
    void Close();

    Inject<ITable> table;
    Inject<ICostumeUtil> costumeUtil;
    Inject<ITextUtil> textUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<AudioManager> audio;
    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<TeamSelectCostumeContentLoop> costumeList;
    Ref<engine::Node> costumeParent;
    Ref<PuppetCharacterPosAndScaleData> places;
    Ref<engine::Label> costumeNameText;
    Ref<MainButton> okBtn;

    CharacterId characterId{};
    // Mark goes through the whole list to clear the previous selection.
    std::vector<Costume> costumes;
    // Empty until something is worn or tapped; confirming then closes the popup without a request.
    Costume chosen;
    // The last model whose loading finished while its preview was still the current one.
    Ref<PuppetController> puppet;
    // Empty without a character. Otherwise it names the sheet that OnDestroy has to remove.
    std::string voiceCueSheetName;
    engine::CancellationSource preview; ///< Of the model, its voice and its motions.
    // Set from confirming until the answer arrives; OkBtn_OnClick and Close both return early
    // meanwhile.
    bool isSaving = false;
};

class TeamSelectCostumeChangeScenePresenter
    : public Presenter<TeamSelectCostumeChangeSceneView, TeamSelectCostumeChangeSceneModel>
{
public:
    explicit TeamSelectCostumeChangeScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        // Lets the model's AfterBind fill the view's list.
        model->SetCostumes = Bind(view, &TeamSelectCostumeChangeSceneView::SetCostumes);
    }
    void BindToView() override
    {
        // Returns the model's task to the view, which starts it and relies on the callback alone.
        view->SetCostumeId = Bind(model, &TeamSelectCostumeChangeSceneModel::SetCostumeId);
    }
};

class TeamSelectCostumeChangeSceneLifeTimeScope
    : public MVPLifetimeScope<TeamSelectCostumeChangeScenePresenter, TeamSelectCostumeChangeSceneModel,
                              TeamSelectCostumeChangeSceneView>
{
    COMPONENT(TeamSelectCostumeChangeSceneLifeTimeScope)
};

} // namespace k7n::TeamSetting
