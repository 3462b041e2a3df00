/*
 * Declares the window for a gacha's page and the blocks it is made of. The model calls
 * `OnShowPage` once and then `OnShowCard` for each card that the gacha introduces; the presenter
 * ties both straight to the view, and the view's `OnClose` to the model's `Close`.
 */
#pragma once

#include "client/frame/services/Gacha.h"
#include "client/ui/icons/CardDetailContent.h"
#include "game/gacha/GachaWindows.h"

/// The page of a gacha: its rates, and all cards that it can give.
namespace k7n::Gacha {

/// A block of a page's text.
struct PageBlock
{
    std::string
        kind; ///< DividingLine, Text, Table; Horizontal and EndHorizontal enclose tables side by side.
    std::string text;
    // The rows needn't be equally long, and `widths` may have fewer entries than a row has cells.
    std::vector<std::vector<std::string>> rows;
    std::vector<float> widths; ///< Of the columns, as shares.
};
// Lines that it can't use are left out without an error, so a text without a `Name` gives an empty
// page.
std::vector<PageBlock> ReadPage(std::string_view text);

class GachaDetailSceneModel : public Model
{
public:
    Delegate<void(const std::vector<PageBlock>&)> OnShowPage;
    Delegate<void(CharacterCardId)> OnShowCard;
    void Initialize() override {}
    void AfterBind() override;
    void Close();

private:
    Inject<ITable> table;
    Inject<IGachaUtil> gachaUtil;
};

class GachaDetailSceneView : public GachaWindowView
{
    COMPONENT(GachaDetailSceneView)

public:
    void Initialize() override;
    void ShowPage(const std::vector<PageBlock>& page);
    void ShowCard(CharacterCardId id);

private:
    void AddTable(const PageBlock& block, engine::Node* place);

    // The view fills copies of these and leaves the templates as they are, so one can serve
    // several blocks.
    Ref<engine::Node> headingTemplate;
    Ref<engine::Node> textTemplate;
    Ref<engine::Node> tableTemplate;
    Ref<engine::Node> rowTemplate;
    Ref<engine::Node> cellTemplate;
    Ref<engine::Node> pairTemplate;
    Ref<CardDetailContent> cardTemplate;
};

class GachaDetailScenePresenter : public Presenter<GachaDetailSceneView, GachaDetailSceneModel>
{
public:
    explicit GachaDetailScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnShowPage = Bind(view, &GachaDetailSceneView::ShowPage);
        model->OnShowCard = Bind(view, &GachaDetailSceneView::ShowCard);
    }
    void BindToView() override { view->OnClose = Bind(model, &GachaDetailSceneModel::Close); }
};

class GachaDetailSceneLifeTimeScope
    : public MVPLifetimeScope<GachaDetailScenePresenter, GachaDetailSceneModel, GachaDetailSceneView>
{
    COMPONENT(GachaDetailSceneLifeTimeScope)
};

} // namespace k7n::Gacha
