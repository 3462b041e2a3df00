/*
 * Declares the screen for one character's story, built on the common section screen. The model
 * sends a CharacterHeader and the sections to the view through OnInit, and the view asks for the
 * profile through OnCharacterBtnClick; the presenter makes both links. Model and view also share
 * the scene's data pack, which carries the character id and the flag for the next fade-in.
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "game/storylists/SectionScene.h"

namespace k7n {
class ICharacterUtil;
class IDownLoadUtil;
class SceneLoaderManager;
} // namespace k7n

/// The story of one character.
namespace k7n::Story {

/// How the screen shows the character.
struct CharacterHeader
{
    // The member bears the name of its own type and hides it inside the struct, so the type needs
    // its k7n prefix.
    k7n::CharacterId CharacterId{};
    k7n::CharacterGroupCode CharacterGroupCode{};
    std::string name;
    engine::Color color;
    std::uint32_t niceCount = 0;
};

class CharacterStorySelectSceneModel : public SectionSceneModel
{
public:
    engine::Delegate<void(CharacterHeader, Sections)> OnInit;

    void AfterBind() override;
    void OpenCharacterProfile();

protected:
    // Kept in the pack rather than in the model because the view reads it there, in its AfterBind,
    // and clears it again.
    void BeforeStory() override { Pack().needShowUIAnimation = true; }

private:
    // Returns a reference, not a copy, so that a write such as the one in BeforeStory reaches the
    // pack.
    CharacterStorySelectSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<CharacterStorySelectSceneDataPack>();
    }

    Inject<ICharacterUtil> characterUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class CharacterStorySelectSceneView : public SectionSceneView
{
    COMPONENT(CharacterStorySelectSceneView)

public:
    // Fired after a long press, in spite of the name.
    engine::Delegate<void()> OnCharacterBtnClick;

    void Initialize() override;
    void AfterBind() override;
    void Init(const CharacterHeader& character, Sections sections);

private:
    Inject<IDownLoadUtil> downLoadUtil;
    Ref<MainButton> characterBtn;
    Ref<engine::Image> characterImage;
    Ref<engine::Label> characterName;
    Ref<engine::Label> niceCount;
    Ref<engine::Node> lastSectionLabel;
    Ref<engine::Graphic> gradation;
    Ref<engine::Graphic> line;
    Ref<engine::Graphic> bg;
};

class CharacterStorySelectScenePresenter
    : public SectionScenePresenter<CharacterStorySelectSceneView, CharacterStorySelectSceneModel>
{
public:
    explicit CharacterStorySelectScenePresenter(Container& scope) : SectionScenePresenter(scope) {}

protected:
    void BindToModel() override { model->OnInit = Bind(view, &CharacterStorySelectSceneView::Init); }
    void BindToView() override
    {
        // Without the base call the links that section screens have in common would be missing.
        SectionScenePresenter::BindToView();
        view->OnCharacterBtnClick = Bind(model, &CharacterStorySelectSceneModel::OpenCharacterProfile);
    }
};

class CharacterStorySelectSceneLifeTimeScope
    : public MVPLifetimeScope<CharacterStorySelectScenePresenter, CharacterStorySelectSceneModel,
                              CharacterStorySelectSceneView>
{
    COMPONENT(CharacterStorySelectSceneLifeTimeScope)
};

} // namespace k7n::Story
