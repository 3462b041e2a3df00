/*
 * Declares the model, view and presenter of a character's card list, which serves both as a
 * gallery and as a voice picker. The model holds the cards and the player's choices and speaks to
 * the view only through its four delegates; the view returns input through seven of its own, and
 * the presenter joins the two sets. The presenter also answers the sort and filter updater
 * interface, so a changed setting leads to a fresh list.
 */
#pragma once

#include "client/frame/packs/Cards.h"
#include "client/frame/packs/Stories.h"
#include "game/encyclopedia/GalleryList.h"

namespace k7n {
class ICardLists;
class ICharacterUtil;
class ISceneLoader;
class LabelReturnButton;
class MainSortFilterButton;
class SceneLoaderManager;
} // namespace k7n

namespace k7n::StaffData {

class CastGround;
class StaffDataTachieData;

/// How the cards are shown.
enum class StaffDataGalleryType : std::int32_t
{
    L, ///< Large pictures.
    S  ///< Icons.
};

/// A character's cards: to be looked at, or to choose whose voices to hear.
class StaffDataGallerySceneModel : public Model
{
public:
    Delegate<void(CharacterId, StaffDataCardOpenType)> OnInit;
    // While unowned cards are hidden, total equals owned.
    Delegate<void(std::size_t total, std::size_t owned)> OnSetAmount;
    Delegate<void(std::vector<GalleryCard>, StaffDataGalleryType, Card::SortType)> OnSetScrollView;
    // For voices hasMark means that a filter is on; in the gallery it means that unowned cards are
    // hidden.
    Delegate<void(Card::SortType, bool hasMark, bool isReverse)> OnSetSortBtn;

    void Initialize() override;
    void AfterBind() override;

    void ChangeGalleryType();
    void ChangeOrder(bool isDesc);
    void OnClickSortButtonInGallery();
    void RefreshCardList();
    void OpenGalleryImageScene(CharacterCardId id);
    void OnOpenCardDetailScene(CharacterCardId id);
    void SetVoiceCard(CharacterCardId id);
    void Close();

private:
    // Returns a reference, so switching isShowUnlock changes the pack itself.
    StaffDataGallerySceneDataPack& Pack() { return sceneDataPack->GetData<StaffDataGallerySceneDataPack>(); }
    /// How the player has laid them out.
    struct Layout
    {
        StaffDataGalleryType type = StaffDataGalleryType::S;
        bool isReverse = false;
    };
    // The lambda supplies the starting layout: the type from FirstType and an order that isn't
    // reversed. Callers write through the returned reference.
    Layout& Chosen()
    {
        return sceneDataPack->Kept<Layout>([this] { return Layout{FirstType()}; });
    }
    StaffDataGalleryType FirstType();
    bool IsForVoices() { return Pack().openType == StaffDataCardOpenType::Voice; }
    std::vector<GalleryCard> GetList();

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICardLists> cardLists;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;

    // Every released card of the character, owned or not, filled once in AfterBind; GetList
    // filters copies of it.
    std::vector<GalleryCard> galleryInfos;
    // Set by GetList for voices only. In the gallery it keeps its default, and the view doesn't
    // use it there.
    Card::SortType sortType{};
    bool isFiltered = false;
    Card::CardSortFilterSceneDataPack sortFilterPack;
};

class StaffDataGallerySceneView : public View
{
    COMPONENT(StaffDataGallerySceneView)

public:
    Delegate<void()> OnClose;
    Delegate<void()> OnChangeGalleryType;
    Delegate<void(bool)> OnChangeOrder;
    Delegate<void()> OnSort;
    Delegate<void(CharacterCardId)> OnOpenGalleryImage;
    Delegate<void(CharacterCardId)> OnOpenCardDetail;
    Delegate<void(CharacterCardId)> OnSetVoiceCard;

    void Initialize() override;
    void Init(CharacterId id, StaffDataCardOpenType type);
    void SetAmount(std::size_t total, std::size_t owned);
    void SetScrollView(std::vector<GalleryCard> cards, StaffDataGalleryType type, Card::SortType sortType);
    void SetSortBtn(Card::SortType sortType, bool hasMark, bool isReverse);

private:
    void OnClick(const GalleryCard& card);

    Inject<ICharacterUtil> characterUtil;
    Inject<ITextUtil> textUtil;
    Ref<CastGround> ground;
    // This, pages and typeIcons run in parallel, so pages and typeIcons need at least as many
    // entries as lists.
    std::vector<Ref<StaffDataGalleryContentLoop>> lists; ///< By `StaffDataGalleryType`.
    std::vector<Ref<engine::Node>> pages;                ///< What each list stands on.
    Ref<MainButton> typeBtn;
    std::vector<Ref<engine::Node>> typeIcons; ///< What the button leads to.
    Ref<engine::Label> galleryAmountText;
    Ref<MainSortFilterButton> sortFilterButton;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<engine::Label> noCardLabel;
    Ref<engine::Image> characterImage; ///< Stands beside the icons.
    Ref<StaffDataTachieData> tachieData;

    // Set by Init and needed by the drawing methods and OnClick, so Init must come first.
    StaffDataCardOpenType openType{};
};

class StaffDataGalleryScenePresenter
    : public Presenter<StaffDataGallerySceneView, StaffDataGallerySceneModel>,
      public Card::ICardSortFilterUpdater
{
public:
    explicit StaffDataGalleryScenePresenter(Container& scope) : Presenter(scope) {}
    // Rebuilds the whole list, because a new filter can change the cards, the button's mark and
    // the caption at once.
    void SortFilterUpdate() override { model->RefreshCardList(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class StaffDataGallerySceneLifeTimeScope
    : public MVPLifetimeScope<StaffDataGalleryScenePresenter, StaffDataGallerySceneModel,
                              StaffDataGallerySceneView>
{
    COMPONENT(StaffDataGallerySceneLifeTimeScope)
};

} // namespace k7n::StaffData
