/*
 * Declares a choice among characters as view, model and presenter. The model reads the table and
 * reports the choice; the view knows only two delegates, which the presenter points at the model.
 * They must be set before the view's AfterBind, which already asks for the characters.
 */
#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/packs/Stories.h"

#include <vector>

namespace engine {
class Image;
class Label;
} // namespace engine

namespace k7n {
class ICharacterUtil;
class ISceneLoader;
class ITable;
class MainButton;
struct MstCharacter;
} // namespace k7n

/// The people of a department, of whom a new player takes one for a partner.
namespace k7n::Tutorial {

class PartnerContent : public engine::Component
{
    COMPONENT(PartnerContent)

public:
    // The callback carries no argument, so the caller has to put the character's id into it.
    void Show(const MstCharacter& character, Delegate<void()> onClick);

private:
    Ref<engine::Image> portrait;
    Ref<engine::Label> nameText;
    Ref<engine::Label> catchphraseText;
    Ref<MainButton> button;
};

class PartnerSelectSceneModel : public Model
{
public:
    void Initialize() override {}
    // Nothing is cached: each call goes through the whole table and keeps the rows whose group
    // code matches the scene's data.
    std::vector<const MstCharacter*> GetCharacters();
    /// Tells the screen below, which asks once more.
    void Select(CharacterId characterId);

private:
    Inject<ISceneLoader> sceneLoader;
    Inject<ITable> table;
};

class PartnerSelectSceneView : public View
{
    COMPONENT(PartnerSelectSceneView)

public:
    // The pointers lead to table rows, which the view neither keeps nor frees.
    engine::Delegate<std::vector<const MstCharacter*>()> GetCharacters;
    engine::Delegate<void(CharacterId)> OnSelect;

    void Initialize() override {}
    void AfterBind() override;

private:
    Ref<PartnerContent> partner; ///< Copied for each.
};

class PartnerSelectScenePresenter : public Presenter<PartnerSelectSceneView, PartnerSelectSceneModel>
{
public:
    explicit PartnerSelectScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override
    {
        view->GetCharacters = Bind(model, &PartnerSelectSceneModel::GetCharacters);
        view->OnSelect = Bind(model, &PartnerSelectSceneModel::Select);
    }
};

class PartnerSelectSceneLifeTimeScope
    : public MVPLifetimeScope<PartnerSelectScenePresenter, PartnerSelectSceneModel, PartnerSelectSceneView>
{
    COMPONENT(PartnerSelectSceneLifeTimeScope)
};

} // namespace k7n::Tutorial
