/*
 * Fills a pop-up with rows for the places where an item can be had, and takes the player to the
 * one he touches. The model first asks the server for puzzle info and opens the view only if that
 * succeeds. The view then gets the routes from itemUtil, makes one row for each, and the row draws
 * itself by the concrete type of its route. A touch runs back through the view's delegates to the
 * model, which opens the other screen. What kind of place was visited is kept in sceneDataPack,
 * because Refresh needs it when the player returns.
 */
#include "game/items/ItemGetRouteScene.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Puzzle.h"
#include "client/media/AudioManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/PuzzleStages.h"
#include "schema/messages/GameInfo.h"

#include <array>

namespace k7n::Item {

REGISTER_COMPONENT(ItemGetRouteContent, engine::Component, itemGetRouteBtn, lockBtn, titleText, detailsText,
                   side, puzzleTypeText, limitedObj, puzzleTitleIcon, iconBase, icon, icons)
REGISTER_COMPONENT(ItemGetRouteSceneView, PopUpBase, PopUpContainer, groupTemplate, rowTemplate, noRoute,
                   closeBtn)
REGISTER_COMPONENT(ItemGetRouteSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// The icons of a row, by their places in the list.
constexpr std::size_t AnyStage = 0;
// Three attributes take places 1 to 3, which is why the next icon is at 4. These numbers must
// follow the order of the icons list.
constexpr std::size_t FirstAttribute = 1;
constexpr std::size_t Department = 4;
constexpr std::size_t FirstShop = 5;

// Indexed by the exchange category code minus 1, so the order matters: code 1 takes the first
// colour, code 9 the last.
constexpr std::array<engine::Color, 9> ShopColors{
    ColorUtil::ShopTicket,   ColorUtil::ShopCrystal,    ColorUtil::ShopGacha,
    ColorUtil::ShopPinkwing, ColorUtil::ShopEvent,      ColorUtil::ShopSupport,
    ColorUtil::ShopCoin,     ColorUtil::ShopRankreward, ColorUtil::ShopCoin};

} // namespace

// A place

void ItemGetRouteContent::SetIcon(std::size_t index, const engine::Color& color)
{
    iconBase->GetNode().SetActive(true);
    iconBase->SetColor(color);
    // An index past the end of the list leaves the sprite as it was, while the base is still shown
    // in its colour.
    if (index < icons.size())
        icon->SetSprite(icons[index]);
}

void ItemGetRouteContent::SetSide(PuzzleType type)
{
    side->SetActive(true);
    puzzleTypeText->SetText(textUtil->GetText(20400105) + EnumText(type));
}

Task<> ItemGetRouteContent::SetGetRouteItemData(Own<RouteItemData> entry,
                                                Delegate<void(Own<RouteItemData>)> clickItemGetRouteBtn,
                                                Delegate<void()> clickLockBtn)
{
    // The handler captures the route by value, so the route is still there when the button is
    // touched, long after this call has ended.
    itemGetRouteBtn->OnClick.Set(Bind(this, [entry, go = std::move(clickItemGetRouteBtn)] { go(entry); }));
    lockBtn->OnClick.Set(std::move(clickLockBtn));
    // All optional parts go off first, because each kind of route below turns on just those it
    // needs.
    for (engine::Node* part : {&lockBtn->GetNode(), side.Get(), limitedObj.Get(), &detailsText->GetNode(),
                               &iconBase->GetNode(), &puzzleTitleIcon->GetNode()})
        part->SetActive(false);
    // The concrete type of the route decides how the row is drawn. Only a stage has to wait for
    // something; the other two are done at once.
    if (const auto* stage = dynamic_cast<const PuzzleStageRouteItemData*>(entry.Get()))
        co_await SetStage(*stage);
    else if (const auto* shop = dynamic_cast<const ShopRouteItemData*>(entry.Get()))
        SetShop(*shop);
    else if (const auto* terminal = dynamic_cast<const PuzzleTerminalRouteItemData*>(entry.Get()))
        SetTerminal(*terminal);
}

// The entry is a reference used again after the wait below. It stays valid because the caller
// holds the route and awaits this task.
Task<> ItemGetRouteContent::SetStage(const PuzzleStageRouteItemData& entry)
{
    const auto* stage = table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        entry.PuzzleMapId, entry.PuzzleStageNo, entry.PuzzleType);
    // With no master data for the stage, the optional parts stay hidden and the title isn't set.
    if (!stage)
        co_return;
    SetIcon(AnyStage, ColorUtil::MainColor);
    puzzleTitleIcon->GetNode().SetActive(!entry.TitleIconFileName.empty());
    // SetIcon has just turned the base on, so this must come after it. Either the title icon or
    // the base is seen: with a file name the base goes off again, without one it stays.
    iconBase->GetNode().SetActive(entry.TitleIconFileName.empty());
    picture.Show(puzzleTitleIcon, entry.TitleIconFileName, icons.empty() ? nullptr : icons[AnyStage]);
    titleText->SetText(musicUtil->GetMusicDisplayName(stage->MusicPuzzleStageId).first);
    SetSide(entry.PuzzleType);
    // A stage with an event id other than the default is marked as limited.
    limitedObj->SetActive(stage->EventId != EventId{});
    const auto played = userData->UserPuzzleMapTable->GetPuzzleStageInfo(
        entry.PuzzleMapId, entry.PuzzleStageNo, entry.PuzzleType);
    const auto file = co_await stageUtil->GetStageInfo(entry.PuzzleMapId, entry.PuzzleStageNo,
                                                       entry.PuzzleType, DestroyToken());
    // The stage is locked if the player has no record of it or if its stage info isn't there; both
    // are needed to open it.
    lockBtn->GetNode().SetActive(!played || !file);
}

void ItemGetRouteContent::SetShop(const ShopRouteItemData& entry)
{
    // Codes count from 1 and the colours from 0. Code 3 gives category 2, so the icon at 5 + 2 = 7
    // and the third colour. A code above 9 has no colour here and gets white.
    const auto category = static_cast<std::size_t>(entry.ExchangeCategoryCode) - 1;
    SetIcon(FirstShop + category,
            category < ShopColors.size() ? ShopColors[category] : ColorUtil::WhiteColor);
    textUtil->SetLabelText(titleText, entry.ShopNameTextId);
    detailsText->GetNode().SetActive(!entry.EventShopName.empty());
    detailsText->SetText(entry.EventShopName);
}

void ItemGetRouteContent::SetTerminal(const PuzzleTerminalRouteItemData& entry)
{
    SetSide(PuzzleType::A);
    // Puts the name in place of {0} in the text. A nameId of 0 stands for no name and puts an
    // empty string there.
    const auto show = [this](int textId, int nameId) {
        const StringReplaceParam name{"{0}", nameId ? textUtil->GetText(nameId) : std::string()};
        textUtil->SetLabelText(titleText, textId, {&name, 1});
    };
    if (entry.StageType == DropStageType::All) {
        SetIcon(AnyStage, ColorUtil::MainColor);
        textUtil->SetLabelText(titleText, 60200079);
    } else if (entry.StageType == DropStageType::Attribute) {
        const int attribute = static_cast<int>(entry.CardAttributeCode);
        // Attribute 2 gives icon 1 + 2 - 1 = 2 and text 60200077. A value outside 1 to 3 sets no
        // icon, so the base stays hidden, and the title gets an empty name.
        const bool isKnown = attribute >= 1 && attribute <= 3;
        if (isKnown)
            SetIcon(FirstAttribute + static_cast<std::size_t>(attribute) - 1,
                    ColorUtil::GetAttributeColor(entry.CardAttributeCode));
        show(60200080, isKnown ? 60200075 + attribute : 0);
    } else {
        // Every other stage type ends here. Groups 1 to 6 take the texts 100014 to 100019 and
        // share one icon; another group gets an empty name.
        const int group = static_cast<int>(entry.CharacterGroupCode);
        SetIcon(Department, ColorUtil::MainColor);
        show(60200081, group >= 1 && group <= 6 ? 100013 + group : 0);
    }
}

// The model

Task<> ItemGetRouteSceneModel::Start()
{
    const GameInfoInParam stages{.GameInfoCodes = {GameInfoCode::PuzzleInfo}};
    const bool isDone = static_cast<bool>(co_await apiManager->Send(engine::New<GameInfoAPI>(stages), {}));
    // The rows look up the player's stages in the user data, so the view isn't opened before the
    // answer has come. Without a good answer the window stays closed, the base AfterBind still
    // runs, and then the screen is left.
    if (isDone)
        OpenView();
    Model::AfterBind();
    if (!isDone)
        co_await Leave();
}

void ItemGetRouteSceneModel::OpenPuzzleStage(PuzzleMapId map, PuzzleStageNo no, PuzzleType type)
{
    sceneLoaderManager->OpenPuzzleMapStagesSceneWithTransitionAnimation(map, no, type, true).Forget();
}

void ItemGetRouteSceneModel::OpenExchangeShopScene(ExchangeCategoryCode category, ExchangeId exchange)
{
    sceneLoaderManager->OpenExchange(category, exchange).Forget();
}

void ItemGetRouteSceneModel::OpenPuzzleTerminal(CharacterId character)
{
    // Looks for the smallest map id of the character, with the default id meaning that none was
    // found yet. Maps 7, 3 and 5 give 3; a character without maps leads to map 1.
    PuzzleMapId first{};
    for (const MstPuzzleMap& map : table->MstPuzzleMapTable->FindByCharacterId(character)) {
        if (first == PuzzleMapId{} || map.PuzzleMapId < first)
            first = map.PuzzleMapId;
    }
    sceneLoaderManager
        ->OpenPuzzleMapTerminalsSceneAtNotReturnHome(first == PuzzleMapId{} ? PuzzleMapId{1} : first)
        .Forget();
}

Task<> ItemGetRouteSceneModel::Leave()
{
    co_await LeaveScreen(HistoryManager::RefreshFrontScreen);
}

// The view

void ItemGetRouteSceneView::Initialize()
{
    PopUpBase::Initialize();
    closeBtn->OnClick.Set(Bind(this, &ItemGetRouteSceneView::CurtainCallBack));
    // Stays off until both groups have been counted, so that it isn't seen while the routes load.
    noRoute->SetActive(false);
    PopUpContainer->CreatePopup<ItemGetRouteSceneView>();
}

Task<> ItemGetRouteSceneView::Open()
{
    // The window opens after the rows are complete, their locks included, so no row changes in
    // front of the player.
    co_await LoadRoutes();
    co_await OpenWindow();
}

Task<> ItemGetRouteSceneView::LoadRoutes()
{
    // A local of the coroutine: it lasts through the loading of both groups and is gone before the
    // window opens.
    const LoadingIndicator indicator(*gameManager);
    const ItemId item = Pack().ItemId;
    IItemUtil::Routes puzzles =
        itemUtil->GetPuzzleTerminalRouteItemDataList(item, Pack().SelectCharacterCardId);
    // Stages go behind the terminals in the same list, so both stand under one heading.
    for (auto& stage : itemUtil->GetPuzzleStageRouteItemDataList(item))
        puzzles.push_back(std::move(stage));
    // The groups are awaited one after the other. The shops' heading and rows are therefore made
    // after those of the puzzles.
    const int inPuzzles = co_await AddGroup(std::move(puzzles), 60200069);
    const int inShops = co_await AddGroup(itemUtil->GetExchangeShopRouteItemDataList(item), 60200070);
    noRoute->SetActive(inPuzzles + inShops == 0);
}

Task<int> ItemGetRouteSceneView::AddGroup(IItemUtil::Routes routes, int textId)
{
    const int count = static_cast<int>(routes.size());
    // An empty group gets no heading, and its count of 0 lets the caller see when there is no
    // route at all.
    if (routes.empty())
        co_return count;
    engine::Node* heading = engine::Instantiate(*groupTemplate, groupTemplate->Parent());
    heading->SetActive(true);
    textUtil->SetLabelText(heading->GetInChildren<engine::Label>(true), textId);
    std::vector<Task<>> rows;
    for (const auto& route : routes) {
        engine::Node* row = engine::Instantiate(*rowTemplate, rowTemplate->Parent());
        row->SetActive(true);
        // The touch goes through MakeRoom first, and GoTo is what MakeRoom is given to run. The
        // inner handler captures the entry too, since GoTo may run after the outer one has
        // returned.
        rows.push_back(row->Get<ItemGetRouteContent>()->SetGetRouteItemData(
            route,
            Bind(this,
                 [this](Own<RouteItemData> entry) { MakeRoom(Bind(this, [this, entry] { GoTo(*entry); })); }),
            Bind(this, &ItemGetRouteSceneView::TellLocked)));
    }
    // The rows load side by side, and the group is done when the last of them is.
    co_await engine::WhenAll(std::move(rows));
    co_return count;
}

void ItemGetRouteSceneView::GoTo(const RouteItemData& entry)
{
    // Written before the player is sent away, because Refresh reads it when he is back. The cast
    // gives null for a route that isn't a shop, which becomes false.
    sceneDataPack->Kept<Visit>().isOfShop = dynamic_cast<const ShopRouteItemData*>(&entry);
    if (const auto* stage = dynamic_cast<const PuzzleStageRouteItemData*>(&entry))
        OpenPuzzleStageAction(stage->PuzzleMapId, stage->PuzzleStageNo, stage->PuzzleType);
    else if (const auto* shop = dynamic_cast<const ShopRouteItemData*>(&entry))
        OpenExchangeShopSceneAction(shop->ExchangeCategoryCode, shop->ExchangeId);
    else if (const auto* terminal = dynamic_cast<const PuzzleTerminalRouteItemData*>(&entry))
        OpenPuzzleTerminalAction(terminal->CharacterId);
}

void ItemGetRouteSceneView::Refresh()
{
    // If ComeBack says no, the flag is left alone. Otherwise the exchange below reads and clears
    // it in one step: after a shop it was true, so the home music isn't started again, and the
    // next visit begins from false.
    if (!ComeBack())
        return;
    // Puzzles have music of their own.
    if (!std::exchange(sceneDataPack->Kept<Visit>().isOfShop, false))
        engine::WithoutResult(audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = "home_bgm"})).Forget();
}

void ItemGetRouteSceneView::TellLocked()
{
    PopUpContainer->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::PlayListIsUnlocked);
}

void ItemGetRouteScenePresenter::BindToView()
{
    view->OpenPuzzleStageAction = Bind(model, &ItemGetRouteSceneModel::OpenPuzzleStage);
    view->OpenExchangeShopSceneAction = Bind(model, &ItemGetRouteSceneModel::OpenExchangeShopScene);
    view->OpenPuzzleTerminalAction = Bind(model, &ItemGetRouteSceneModel::OpenPuzzleTerminal);
    // The close button and the curtain both end up in this delegate.
    view->OnClose = Bind(model, &ItemGetRouteSceneModel::Close);
}

} // namespace k7n::Item
