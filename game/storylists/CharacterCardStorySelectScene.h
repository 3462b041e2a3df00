/*
 * Declares the card story screen as a model, a view and a presenter that ties them together. The
 * model reads the tables and decides what opens; the view only draws and reports clicks. They know
 * each other just through delegates: the presenter binds the model's to the view for showing data
 * and the view's to the model for input. Cards pass between them as CharacterCardStoryData, copied
 * out of the tables, so a change in the tables shows only after they are read again.
 */
#pragma once

#include "client/frame/packs/Stories.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/LatePicture.h"
#include "client/ui/lists/LoopList.h"
#include "game/storylists/NewCardStories.h"
#include "game/storylists/StoryScreens.h"

namespace k7n {
class IApiManager;
class ICharacterUtil;
class IDownLoadUtil;
class ITable;
class IUserData;
class SceneLoaderManager;
} // namespace k7n

/// The cards of one character, each with a story of its own.
namespace k7n::Story {

// What one row shows, gathered beforehand so that drawing a row needs no table.
struct CharacterCardStoryData
{
    k7n::CharacterCardId CharacterCardId{};
    k7n::CardRarityCode cardRarityCode{};
    std::string cardName;
    bool isUnlock = false; ///< The player has the card.
    // At least one opened section has not been read; sections still closed do not count.
    bool isUnread = false;
    // The total comes from the master table and the opened ones from the player's records, so the
    // two are counted apart.
    int sectionCount = 0;
    int unlockSectionCount = 0;
    // Two entries are equal if they are the same card, whatever their progress. This lets the list
    // be searched with an entry that has only its id filled in.
    bool operator==(const CharacterCardStoryData& other) const
    {
        return CharacterCardId == other.CharacterCardId;
    }
};
using CardStories = std::vector<CharacterCardStoryData>;

/// Those that are released, the newest first.
CardStories ReadCardStories(const ITable& table, const IUserData& userData, CharacterId characterId);

class CharacterCardStoryContent : public LoopContentBase<CharacterCardStoryData>
{
    COMPONENT(CharacterCardStoryContent)

public:
    // Sets the click handler only. What the row looks like is up to ShowData, which reads the
    // current info.
    void Init(const Callbacks& callbacks) override;
    void ShowData();

private:
    Ref<MainButton> btn;
    Ref<engine::Image> cardImage;
    Own<engine::Sprite> defaultSprite;
    std::vector<Ref<engine::Node>> rarityFrame;
    Ref<engine::Label> storyTitle;
    Ref<engine::Label> sectionCount;
    Ref<engine::Node> newMark;
    Ref<engine::Node> shadowObj;
    LatePicture picture;
};

class CharacterCardStoryContentLoop
    : public ShowingList<ContentLoopVertical<CharacterCardStoryData>, CharacterCardStoryContent>
{
    COMPONENT(CharacterCardStoryContentLoop)
};

// Holds no list of its own. The chosen card lives in the scene's data pack, and the cards are
// handed to the view as soon as they are read.
class CharacterCardStorySelectSceneModel : public Model
{
public:
    // Both delegates are called in AfterBind, the character first and the cards second.
    engine::Delegate<void(CharacterId)> Init;
    engine::Delegate<void(CardStories, CharacterCardId selected)> OnRefreshScrollView;

    void Initialize() override {}
    // AfterBind reads the story records once, so any that this request brings must have arrived by
    // then to be shown.
    Task<> LoadSceneResource() override { return AskForNewCardStories(*apiManager, *table, *userData); }
    void AfterBind() override;
    void OpenCharacterStorySection(const CharacterCardStoryData& card);
    /// Of the card that was chosen last.
    void OpenCharacterStorySection();
    void OpenCharacterProfile();
    void Close();

private:
    // Returns a reference, so a card chosen through it is kept in the pack and not in a copy.
    CharacterCardStorySelectSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<CharacterCardStorySelectSceneDataPack>();
    }

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class CharacterCardStorySelectSceneView : public View
{
    COMPONENT(CharacterCardStorySelectSceneView)

public:
    // These three are called without a check when the player acts, so they must be bound before
    // input arrives.
    engine::Delegate<void()> Close;
    engine::Delegate<void(const CharacterCardStoryData&)> OnCharacterCardStorySelect;
    engine::Delegate<void()> OnCharacterBtnClick;

    void Initialize() override;
    void AfterBind() override;
    void Init(CharacterId characterId);
    // Takes the list by value and moves it on. A selected id of zero means that the list goes to
    // no particular card.
    void RefreshScrollView(CardStories cards, CharacterCardId selected);

private:
    Inject<IDownLoadUtil> downLoadUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<ITable> table;
    Inject<ISceneLoader> sceneLoader;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<Home::HomeInfoBar> infoBar;
    Ref<CharacterCardStoryContentLoop> cardList;
    Ref<MainButton> characterBtn;
    Ref<engine::Image> characterImage;
    Ref<engine::Label> characterNameEng;
    Ref<engine::Label> characterNameJpn;
    Ref<engine::Graphic> gradation;
    Ref<engine::Graphic> line;
    Ref<engine::Graphic> bg;
};

// Contains wiring and no rules of its own.
class CharacterCardStorySelectScenePresenter
    : public Presenter<CharacterCardStorySelectSceneView, CharacterCardStorySelectSceneModel>
{
public:
    explicit CharacterCardStorySelectScenePresenter(Container& scope) : Presenter(scope) {}
    // Opens the sections of the card chosen last, and does nothing if none was chosen.
    void Refresh() override { model->OpenCharacterStorySection(); }

protected:
    void BindToModel() override
    {
        model->Init = Bind(view, &CharacterCardStorySelectSceneView::Init);
        model->OnRefreshScrollView = Bind(view, &CharacterCardStorySelectSceneView::RefreshScrollView);
    }
    void BindToView() override
    {
        view->Close = Bind(model, &CharacterCardStorySelectSceneModel::Close);
        // A lambda, because OpenCharacterStorySection has two overloads and its bare name would
        // not say which one is meant.
        view->OnCharacterCardStorySelect = Bind(
            model, [this](const CharacterCardStoryData& card) { model->OpenCharacterStorySection(card); });
        view->OnCharacterBtnClick = Bind(model, &CharacterCardStorySelectSceneModel::OpenCharacterProfile);
    }
};

// Names the three classes that make up the screen; the base template does the rest.
class CharacterCardStorySelectSceneLifeTimeScope
    : public MVPLifetimeScope<CharacterCardStorySelectScenePresenter, CharacterCardStorySelectSceneModel,
                              CharacterCardStorySelectSceneView>
{
    COMPONENT(CharacterCardStorySelectSceneLifeTimeScope)
};

} // namespace k7n::Story
