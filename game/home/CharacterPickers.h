/*
 * Declares the window in which a character is picked on behalf of another screen. The model makes
 * a list of entries, the view shows it and keeps the pick, and the presenter joins the two with
 * one delegate in each direction. The pick travels as an optional id, where no value means that
 * the player closed the window and 0 means that the place is to be emptied.
 */
#pragma once

#include "client/ui/icons/ItemContent.h"
#include "client/ui/lists/LoopList.h"
#include "game/home/HomeWindows.h"

namespace k7n {
class ICharacterUtil;
class ITable;
} // namespace k7n

/// Somebody from the cast, for a place that another screen keeps.
namespace k7n::Home {

// One entry of the list. Model and view work on the same objects: the model sets the marks at
// first, and the view changes them with each tap.
struct CharacterData : engine::Object
{
    CharacterId characterId{}; ///< 0 empties the place.
    bool isSelect = false;
    bool isHolding = false; ///< Has a place already.
    CharaIconType charaIconType{};
};
using CharacterList = std::vector<Own<CharacterData>>;

class CharacterSettingContent : public LoopContentBase<Own<CharacterData>>
{
    COMPONENT(CharacterSettingContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Inject<ICharacterUtil> characterUtil;
    Ref<CharaIconContent> charaIconContent;
    Ref<engine::Node> selectFrame;
    Ref<engine::Node> holdingFrame;
    // Shown in place of a character when the entry's id is 0.
    Ref<engine::Node> noCardObj;
    Ref<engine::Label> nameText;
};
class CharacterSettingContentsLoop
    : public ShowingList<ContentLoopVertical<Own<CharacterData>>, CharacterSettingContent>
{
    COMPONENT(CharacterSettingContentsLoop)
};

class CharacterModelCharacterSettingSceneModel : public Model
{
public:
    // Called once the entries are built. The list is passed by value so that it can be moved on
    // into the loop.
    Delegate<void(const CharacterModelCharacterSettingSceneDataPack&, CharacterList)> OnSetCharacter;

    void Initialize() override {}
    void AfterBind() override;
    /// Back, with a choice or without.
    void Close(std::optional<CharacterId> chosen) { Leave(chosen).Forget(); }

private:
    // Tells the opener only if there is a value and the screen has really left.
    Task<> Leave(std::optional<CharacterId> chosen);
    Inject<ITable> table;
};

class CharacterModelCharacterSettingSceneView : public HomeWindow
{
    COMPONENT(CharacterModelCharacterSettingSceneView)

public:
    // Ends the window, with or without a value, through the model's Close.
    Delegate<void(std::optional<CharacterId>)> OnChoose;

    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    void Open(const CharacterModelCharacterSettingSceneDataPack& pack, CharacterList characters);
    // The close button comes here too, so both ways out send no value and the opener's place stays
    // as it was.
    void CurtainCallBack() override { OnChoose({}); }

private:
    void SetCharacter(const CharacterData& tapped);

    Ref<engine::Label> titleText;
    Ref<CharacterSettingContentsLoop> contentsLoop;
    Ref<MainButton> selectBtn;
    Ref<MainButton> closeBtn;
    // The current pick. It starts as the character in the place and follows the taps, while
    // selectedCharacterId stays put, so that the view can still tell whose holding mark to remove.
    CharacterId characterId{};
    CharacterId selectedCharacterId{}; ///< In the place when the window opened.
};

class CharacterModelCharacterSettingScenePresenter
    : public Presenter<CharacterModelCharacterSettingSceneView, CharacterModelCharacterSettingSceneModel>
{
public:
    explicit CharacterModelCharacterSettingScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnSetCharacter = Bind(view, &CharacterModelCharacterSettingSceneView::Open);
    }
    void BindToView() override
    {
        view->OnChoose = Bind(model, &CharacterModelCharacterSettingSceneModel::Close);
    }
};
class CharacterModelCharacterSettingSceneLifeTimeScope
    : public MVPLifetimeScope<CharacterModelCharacterSettingScenePresenter,
                              CharacterModelCharacterSettingSceneModel,
                              CharacterModelCharacterSettingSceneView>
{
    COMPONENT(CharacterModelCharacterSettingSceneLifeTimeScope)
};

} // namespace k7n::Home
