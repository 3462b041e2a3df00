/*
 * Declares the history popup in three layers: a model that reads the stored draws, a view that
 * holds one bar for each, and a presenter that joins them with delegates. Bars and card rows are
 * components copied from templates. The bars don't open themselves: they report taps to the view,
 * which sees to it that one at most is open.
 */
#pragma once

#include "client/ui/FoldingParent.h"
#include "client/ui/PopUp.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/icons/ItemBars.h"
#include "schema/messages/Gacha.h"

#include <optional>

namespace engine {
class ScrollView;
}
namespace k7n {
class SceneLoaderManager;
}

/// What the player has drawn before. A draw unfolds into its cards.
namespace k7n::Gacha {

class GachaHistoryCard : public engine::Component
{
    COMPONENT(GachaHistoryCard)

public:
    // The long press hands over the card's data, not its id.
    void Init(CharacterCardId id, Delegate<void(Own<CardData>)> OnLongClick);

private:
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Ref<CardContent> cardIcon;
    Ref<engine::Label> cardName;
};

class GachaHistoryBar : public engine::Component
{
    COMPONENT(GachaHistoryBar)

public:
    Delegate<void(GachaHistoryBar&)> OnClick; ///< It has been tapped: to open or to close.

    // Must come before OpenCardParent, which relies on the height and the cards stored here.
    void Init(const GachaHistoryInfo& info, Delegate<void(Own<CardData>)> OnShowCardDetail);
    bool GetOpenStatus() const { return isOpen; }
    // The shift time is passed on to the folding parent.
    void OpenCardParent(float shiftTime);
    void CloseCardParent();

private:
    // Makes the rows on the first opening and does nothing on later ones.
    void ShowCards();

    Inject<ITable> table;
    Ref<MainButton> historyBtn;
    Ref<MainButton> closeListBtn;
    Ref<engine::Label> gachaName;
    Ref<engine::Label> gachaTiming;
    std::vector<Ref<ItemNotEnoughBar>> consumed; ///< Tickets, free crystals and paid ones.
    Ref<engine::Node> freeTag;
    Ref<engine::Node> arrow;
    Ref<GachaHistoryFoldingParent> cardParent;
    Ref<engine::Node> cards;
    Ref<engine::Node> gachaHistoryCardTemplate;
    engine::List<CharacterCardId> results; ///< Whose rows are still to be made.
    // Kept from Init on, because the rows that need it are made later.
    Delegate<void(Own<CardData>)> showCardDetail;
    // The height when unfolded, worked out in Init from the number of cards.
    float parentHeight = 0;
    // Changes as soon as folding or unfolding starts, not when the movement ends.
    bool isOpen = false;
};

// Passes the history on entry by entry and holds no copy of it.
class GachaHistorySceneModel : public Model
{
public:
    // Called in AfterBind without a check, so the presenter has to bind it before.
    Delegate<void(const GachaHistoryInfo&)> OnInitGachaHistoryList;
    Delegate<void()> OnShowNoHistoryLabel;

    void Initialize() override {}
    void AfterBind() override;
    void ShowCardDetail(Own<CardData> card);

private:
    Inject<IUserData> userData;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class GachaHistorySceneView : public PopUpBase
{
    COMPONENT(GachaHistorySceneView)

public:
    Delegate<void(Own<CardData>)> OnShowCardDetail;

    void Initialize() override;
    void AfterBind() override;
    // The close button calls this as well, so both ways out are the same.
    void CurtainCallBack() override { Leave().Forget(); }
    void InitGachaHistoryList(const GachaHistoryInfo& info);
    void ShowNoHistoryLabel() { noHistoryLabel->SetActive(true); }

private:
    /// The one whose cards are shown.
    struct OpenDraw
    {
        // An index into gachaHistoryBarList; empty while all draws are folded. It lives in the
        // scene's data pack rather than in the view.
        std::optional<std::size_t> place;
    };
    // Shared by the unfolding and the scrolling, so that both take equally long.
    static constexpr float shiftTime = 0.2F;
    void SetScrollBar(GachaHistoryBar& bar);

    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<engine::Node> noHistoryLabel;
    Ref<engine::Label> noteText;
    Ref<engine::ScrollView> scrollRect;
    // The template of an entry; its copies become its siblings.
    Ref<engine::Node> gachaHistoryContent;
    Ref<MainButton> closeButton;
    // In the order in which the model hands over the draws. The kept place and the scroll distance
    // both depend on it.
    std::vector<Ref<GachaHistoryBar>> gachaHistoryBarList;
};

// Draws go from model to view, and the card to be shown goes the other way.
class GachaHistoryScenePresenter : public Presenter<GachaHistorySceneView, GachaHistorySceneModel>
{
public:
    explicit GachaHistoryScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnInitGachaHistoryList = Bind(view, &GachaHistorySceneView::InitGachaHistoryList);
        model->OnShowNoHistoryLabel = Bind(view, &GachaHistorySceneView::ShowNoHistoryLabel);
    }
    void BindToView() override
    {
        view->OnShowCardDetail = Bind(model, &GachaHistorySceneModel::ShowCardDetail);
    }
};

class GachaHistorySceneLifeTimeScope
    : public MVPLifetimeScope<GachaHistoryScenePresenter, GachaHistorySceneModel, GachaHistorySceneView>
{
    COMPONENT(GachaHistorySceneLifeTimeScope)
};

} // namespace k7n::Gacha
