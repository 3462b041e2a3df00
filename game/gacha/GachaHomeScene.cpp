/*
 * Runs the screen where a gacha is chosen and drawn from. LoadSceneResource settles the wished
 * gacha, builds the sorted list and loads the first pictures; AfterBind then hands the list to the
 * view and selects. Every selection passes through GachaSelect, which updates points, pictures and
 * buttons. A draw button only opens the confirmation, whose answer comes back through ReceiveData
 * and starts the draw. Results open their own screen, while a failed draw refreshes the list from
 * the server. The choice is stored in the scene's data pack, so it outlasts the screen.
 */
#include "game/gacha/GachaHomeScene.h"

#include "client/assets/ResourceManager.h"
#include "client/assets/ResourceUtil.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/News.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "game/gacha/GachaUtil.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"
#include "schema/master/Items.h"
#include "schema/master/Shops.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Items.h"

#include <algorithm>
#include <tuple>

namespace k7n::Gacha {

REGISTER_COMPONENT(GachaTutorialWindow, QuestionPopUp)
REGISTER_COMPONENT(GachaHomeSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr std::string_view TutorialKey = "gacha_tutorial";
/// From then on, a ticket's gacha tells how long it is still open.
constexpr engine::TimeSpan LastDays = engine::TimeSpan::FromDays(4);

} // namespace

void GachaTutorialWindow::Init(Delegate<void()> showTutorialSlide)
{
    Open(std::move(showTutorialSlide));
}

// Pictures

Task<> NearPictures::Keep(std::vector<std::string> names)
{
    // Movies and missing names aren't sprites, so they must not reach the loader.
    std::erase_if(names, [](const std::string& name) { return name.empty() || GachaUtil::IsMovie(name); });
    for (const std::string& name : known) {
        if (std::ranges::count(names, name) == 0)
            ResourceManager::UnloadResource(name);
    }
    // Noted before loading starts, so that a picture whose loading is cut short is still let go of
    // later.
    known.insert(names.begin(), names.end());
    // The bookkeeping above is done by the time this returns; only the loading is left to wait
    // for.
    return Load(std::move(names), loading.Renew());
}

// Static, with its own copies of names and token: it may still be running when the NearPictures
// that started it is gone.
Task<> NearPictures::Load(std::vector<std::string> names, CancellationToken token)
{
    // One after the other, so the names at the front, those of the chosen gacha, are there first.
    for (const std::string& name : names)
        co_await ResourceManager::LoadAsync<engine::Sprite>(name, token);
}

// Starting

void GachaHomeSceneModel::Initialize() {}

Task<> GachaHomeSceneModel::LoadSceneResource()
{
    co_await resourceUtil->LoadGachaResource(true);
    // A wish counts once: after a draw the screen comes back with what the player has chosen since.
    FindGachaOf(std::exchange(Pack().itemId, {}));
    // Built before the pictures are chosen, since places are indices into this list.
    gachas = GetGachaIconList();
    // PicturesOf divides by the number of gachas, so the list must not be empty. Only the chosen
    // gacha's pictures are waited for; its neighbours follow in GachaSelect.
    if (!gachas.empty())
        co_await pictures.Keep(PicturesOf({PlaceOf(Pack().gachaId)}));
}

void GachaHomeSceneModel::AfterBind()
{
    // Home stays hidden until Leave shows it again.
    ShowHome(false);
    userData->InAppNotificationTable->SetShouldDisplayNotification(true);
    std::vector<GachaId> open;
    // Takes in open gachas without master data too, although the list leaves those out.
    for (const auto& gacha : userData->UserGachaTable->GetAllGachaInfos())
        open.push_back(gacha->OpenGachaId);
    GachaUtil::SaveViewedGachas(open);
    // The view needs the list before SelectWished sets a place in it.
    OnInitGachaList(gachas);
    SelectWished();
    OnShowCanvasAnimation();
    // The base's AfterBind runs once on either path: ConvertPoints calls it after the server's
    // answer, and the guild tutorial, which skips the conversion, gets it here.
    if (!tutorialUtil->ShouldPlayGuildTutorial())
        return Begin(ConvertPoints());
    Model::AfterBind();
}

/// Whatever comes of it, the screen is ready then.
Task<> GachaHomeSceneModel::ConvertPoints()
{
    const auto call = engine::New<GachaPtConvertAPI>(GachaPtConvertInParam{});
    const bool isDone = static_cast<bool>(co_await apiManager->Send(call, {.findsOutWhatIsLost = true}));
    // Comes before the check, so that a failed conversion doesn't keep the screen from getting
    // ready.
    Model::AfterBind();
    if (!isDone)
        co_return;
    // The feathers are counted when this is called, not when it is made. If nothing was converted,
    // no window opens.
    const Delegate<void()> showConverted = Bind(this, [this, call] {
        const auto& consumed = call->outParam.ConsumedItems;
        if (!consumed.empty())
            sceneLoaderManager->OpenGachaPtConfirmScene(
                userData->UserItemTable->FindById(ItemId::PinkFeather)->ItemCount,
                {consumed.begin(), consumed.end()});
    });
    const Delegate<void()> showSlide =
        Bind(this, [this, showConverted] { OnShowTutorialSlide(showConverted); });
    if (!Util::LoadBool(TutorialKey, true))
        co_return showSlide();
    // Saved before the window opens, so that quitting while it is shown doesn't bring it back.
    Util::SaveBool(TutorialKey, false);
    OnShowTutorialPopUp(showSlide);
}

void GachaHomeSceneModel::ShowHome(bool isShown) const
{
    // Found by its type name, so renaming that class would silently break this. Without a home
    // scene or its presenter nothing happens.
    Container* home = sceneLoader->FindContainer(
        [](MVPLifetimeScopeBase* scope) { return scope->TypeName() == "HomeSceneLifeTimeScope"; });
    if (IPresenter* presenter = home ? home->TryResolve<IPresenter>() : nullptr)
        presenter->SetShow(isShown);
}

bool GachaHomeSceneModel::IsInTutorial() const
{
    // The tutorial lasts until this flag is set in the progress data.
    return !HasAll(tutorialUtil->GetTutorialProgressData(), TutorialProgress::GachaTutorialClear);
}

// The list

std::vector<GachaIconInfo> GachaHomeSceneModel::GetGachaIconList() const
{
    std::vector<GachaIconInfo> list;
    for (const auto& info : userData->UserGachaTable->GetAllGachaInfos()) {
        const MstGacha* gacha = table->MstGachaTable->TryFindByGachaId(info->OpenGachaId);
        // Without master data there is neither an order nor an end time to show.
        if (!gacha)
            continue;
        GachaIconInfo icon{.OpenGachaId = info->OpenGachaId, .sortOrder = gacha->SortOrder};
        const auto buttons = table->MstGachaButtonTable->FindByGachaId(info->OpenGachaId);
        const engine::TimeSpan left = TimeManager::GetTimeDifference(gacha->EndTime);
        // The first button stands for the whole gacha, and a cost item numbered above the paid
        // crystal counts as a ticket. With 3 days left the time is shown; with 5, or after the
        // end, it isn't. The check for an empty range has to come first, as the button is read
        // right after it.
        if (buttons.begin() != buttons.end() && (*buttons.begin()).CostItemId > ItemId::PaidCrystal &&
            left >= engine::TimeSpan{} && left <= LastDays)
            icon.remainTime = left;
        list.push_back(icon);
    }
    // By sort order, then by id. Gacha 10 with order 2 comes after gacha 20 with order 1, but in
    // the tutorial, where the order counts as 0 for all, gacha 10 comes first.
    std::ranges::sort(list, {}, [this](const GachaIconInfo& info) {
        return std::tuple(IsInTutorial() ? 0 : info.sortOrder, info.OpenGachaId);
    });
    return list;
}

void GachaHomeSceneModel::FindGachaOf(ItemId ticket)
{
    // No wish leaves the previous choice as it is, and so does a ticket that no open gacha takes.
    if (ticket == ItemId{})
        return;
    // The general ticket has no buttons looked up under its own id: it leads to a gacha that is
    // paid with free crystals.
    const ItemId cost = ticket == ItemId::GachaTicket ? ItemId::FreeCrystal : ticket;
    // The first match in the order of the button table wins, not the first in the list on screen.
    for (const MstGachaButton& button : table->MstGachaButtonTable->All()) {
        const bool isOpen =
            std::ranges::any_of(userData->UserGachaTable->GetAllGachaInfos(),
                                [&button](const auto& info) { return info->OpenGachaId == button.GachaId; });
        if (button.CostItemId == cost && isOpen) {
            Pack().gachaId = button.GachaId;
            return;
        }
    }
}

/// What was chosen before, or wished for, if it is open; else the first.
void GachaHomeSceneModel::SelectWished()
{
    // Forgotten so that GachaSelect doesn't take the same gacha for already shown. After a refresh
    // it has to be shown anew, and without the sound.
    selected = {};
    if (gachas.empty())
        return OnShowNoGacha();
    const std::size_t place = PlaceOf(Pack().gachaId);
    OnSetGachaListIndex(static_cast<int>(place));
    GachaSelect(gachas[place].OpenGachaId);
}

/// The first place for one that isn't open.
std::size_t GachaHomeSceneModel::PlaceOf(GachaId gacha) const
{
    const int index = GachaListContentLoop::FindIndex(gachas, GachaIconInfo{.OpenGachaId = gacha});
    return static_cast<std::size_t>(std::max(index, 0));
}

/// For places after the last one, those at the beginning.
std::vector<std::string> GachaHomeSceneModel::PicturesOf(std::initializer_list<std::size_t> places) const
{
    std::vector<std::string> names;
    for (const std::size_t place : places) {
        const GachaId id = gachas[place % gachas.size()].OpenGachaId;
        if (const MstGacha* gacha = table->MstGachaTable->TryFindByGachaId(id)) {
            // May be empty or name a movie; Keep drops both.
            names.emplace_back(gacha->GachaBackGroundFileName);
            names.emplace_back(gacha->GachaLogoFileName);
        }
    }
    return names;
}

const MstGacha* GachaHomeSceneModel::Selected() const
{
    return table->MstGachaTable->TryFindByGachaId(selected);
}

void GachaHomeSceneModel::GachaSelect(GachaId gachaId)
{
    // Another tap on the chosen gacha neither reloads anything nor makes a sound.
    if (gachaId == selected)
        return;
    // Only a change from one gacha to another is heard, not the first selection after
    // SelectWished.
    if (std::exchange(selected, gachaId) != GachaId{})
        PlaySE(CommonSE::Select);
    // Remembered for the next time the screen is loaded or refreshed.
    Pack().gachaId = gachaId;
    const MstGacha* gacha = Selected();
    if (!gacha)
        return OnShowNoGacha();
    ShowExchangePoint(*gacha);
    const std::size_t place = PlaceOf(gachaId);
    // The chosen one, the next and the previous, going round at the ends. Of five gachas, place 0
    // gives 0, 1 and 5 - 1 = 4; adding the size first keeps the unsigned place from falling below
    // zero.
    pictures.Keep(PicturesOf({place, place + 1, place + gachas.size() - 1})).Forget();
    OnUpdateGachaInfo(*gacha);
    ShowButtons();
}

void GachaHomeSceneModel::ShowButtons()
{
    // The tutorial has its own button, so the usual options aren't even worked out.
    if (IsInTutorial())
        return OnInitTutorialGachaBtn();
    // After the first draw, the guide leads back home.
    const bool isGuided = tutorialUtil->IsPlayingGuidedTutorialMode();
    OnUpdateGachaButtons(isGuided ? DrawOptions{} : options.OptionsOf(selected));
}

void GachaHomeSceneModel::ShowExchangePoint(const MstGacha& gacha)
{
    const MstExchange* exchange = table->MstExchangeTable->TryFindByExchangeId(gacha.ExchangeId);
    // A gacha without an exchange still reports to the view, or the previous gacha's points would
    // stay on screen.
    if (!exchange)
        return OnUpdateExchangePoint(0, {}, false);
    const MstItem* item = table->MstItemTable->TryFindByItemId(exchange->CostItemId);
    // If the item has no master data, the count is shown with an empty name.
    OnUpdateExchangePoint(userData->UserItemTable->FindById(exchange->CostItemId)->ItemCount,
                          item ? std::string(item->ItemFileName) : std::string(), true);
}

// Drawing

void GachaHomeSceneModel::ReceiveData(const std::any& data)
{
    // The type alone tells a draw from a ticket, and it has to match exactly. Data of other types
    // is ignored.
    if (const auto* button = std::any_cast<GachaButtonId>(&data))
        GachaRun(*button);
    else if (const auto* ticket = std::any_cast<ItemId>(&data))
        RefreshGachaList(*ticket);
}

Task<> GachaHomeSceneModel::Draw(GachaButtonId button)
{
    auto drawn = co_await gachaDraw->Run(button);
    // An empty result means that nothing was drawn. The offer may have changed meanwhile, so the
    // list is fetched again.
    if (drawn)
        sceneLoaderManager->OpenGachaResultScene(GachaResultOpenType::Gacha, std::move(drawn->cards),
                                                 std::move(drawn->rewards), button, true);
    else
        co_await RefreshAfterFailure();
}

/// Unless the answer leads elsewhere, as while everything is closed.
Task<> GachaHomeSceneModel::RefreshAfterFailure()
{
    // The player's answer to the error may lead away from here, so whether the screen still exists
    // is checked only afterwards.
    co_await errorManager->WaitForAnswers();
    if (!IsDestroyed() && HistoryManager::IsStaying())
        co_await Refresh({});
}

/// The first draw gives everybody the same, without the server.
void GachaHomeSceneModel::TutorialGachaRun()
{
    Results cards;
    for (const std::uint32_t id : {43, 44, 45})
        cards.push_back(CharacterCardGetResult{.CharacterCardId = CharacterCardId{id}, .IsNew = true});
    // No button goes along, as this draw came from none, and there are no rewards besides.
    sceneLoaderManager->OpenGachaResultScene(GachaResultOpenType::Gacha, std::move(cards), {}, {}, true);
}

// Coming back

void GachaHomeSceneModel::RefreshGacha()
{
    // The flag is cleared as it is read, so coming back from other screens asks the server for
    // nothing.
    if (std::exchange(sceneDataPack->Kept<Visit>().isOfShop, false))
        RefreshGachaList({});
}

Task<> GachaHomeSceneModel::Refresh(ItemId ticket)
{
    const GameInfoInParam news{.GameInfoCodes = {GameInfoCode::GachaInfo}};
    // On failure the list and the selection stay as they were.
    if (!co_await apiManager->Send(engine::New<GameInfoAPI>(news), {}))
        co_return;
    const std::vector<GachaIconInfo> before = std::exchange(gachas, GetGachaIconList());
    // Has to follow the answer, because it looks only among the gachas that are open now.
    FindGachaOf(ticket);
    // A wished ticket selects anew even if the list is the same, since the wish may point to
    // another gacha.
    if (before != gachas || ticket != ItemId{}) {
        OnRefreshGachaList(gachas);
        co_return SelectWished();
    }
    // Limits and points may have changed.
    if (const MstGacha* gacha = Selected()) {
        ShowExchangePoint(*gacha);
        ShowButtons();
    }
}

// Other screens

void GachaHomeSceneModel::ShowGachaConfirmation(GachaButtonId button)
{
    sceneLoaderManager->OpenGachaConfirmScene(button);
}

void GachaHomeSceneModel::ShowExchangeShop()
{
    if (const MstGacha* gacha = Selected()) {
        // Set before the shop opens; RefreshGacha looks for it on the way back.
        sceneDataPack->Kept<Visit>().isOfShop = true;
        sceneLoaderManager->OpenExchange(ExchangeCategoryCode::GachaPt, gacha->ExchangeId).Forget();
    }
}

void GachaHomeSceneModel::ShowCostume()
{
    const MstGacha* gacha = Selected();
    // Without introduced cards there is nothing to show, so no screen opens.
    if (gacha && !gacha->CostumeIntroductionCharacterCardIds.empty())
        sceneLoaderManager->OpenGachaCostumeScene({gacha->CostumeIntroductionCharacterCardIds.begin(),
                                                   gacha->CostumeIntroductionCharacterCardIds.end()});
}

void GachaHomeSceneModel::ShowGachaDetail()
{
    if (const MstGacha* gacha = Selected())
        sceneLoaderManager->OpenNewsDetailPreView(container, DetailType::GachaDetail,
                                                  static_cast<std::uint32_t>(gacha->GachaDetailId), selected);
}

void GachaHomeSceneModel::ShowGachaHistory()
{
    sceneLoaderManager->OpenGachaHistoryScene();
}

void GachaHomeSceneModel::ShowStepUpInfo()
{
    sceneLoaderManager->OpenGachaStepUpInfoScene(selected);
}

Task<> GachaHomeSceneModel::Leave()
{
    // Undoes the hiding in AfterBind, before the screen goes.
    ShowHome(true);
    co_await LeaveScreen(HistoryManager::RefreshFrontScreen);
}

// Connecting

void GachaHomeScenePresenter::BindToModel()
{
    using View = GachaHomeSceneView;
    model->OnInitGachaList = Bind(view, &View::InitGachaList);
    model->OnRefreshGachaList = Bind(view, &View::RefreshGachaList);
    model->OnSetGachaListIndex = Bind(view, &View::SetGachaListIndex);
    model->OnUpdateExchangePoint = Bind(view, &View::UpdateExchangePoint);
    model->OnUpdateGachaInfo = Bind(view, &View::UpdateGachaInfo);
    model->OnUpdateGachaButtons = Bind(view, &View::UpdateGachaButtons);
    model->OnInitTutorialGachaBtn = Bind(view, &View::InitTutorialGachaBtn);
    model->OnShowNoGacha = Bind(view, &View::ShowNoGacha);
    model->OnShowCanvasAnimation = Bind(view, &View::ShowCanvasAnimation);
    model->OnShowTutorialPopUp = Bind(view, &View::ShowTutorialPopUp);
    // The view's method is a task, which a plain delegate can't wait for, so it is started and
    // left to run.
    model->OnShowTutorialSlide = Bind(
        view, [view = view](Delegate<void()> next) { view->ShowTutorialSlide(std::move(next)).Forget(); });
}

void GachaHomeScenePresenter::BindToView()
{
    using Model = GachaHomeSceneModel;
    view->OnExchangeButtonClick = Bind(model, &Model::ShowExchangeShop);
    view->OnCostumeButtonClick = Bind(model, &Model::ShowCostume);
    view->OnDetailButtonClick = Bind(model, &Model::ShowGachaDetail);
    view->OnHistoryButtonClick = Bind(model, &Model::ShowGachaHistory);
    view->OnGachaSelect = Bind(model, &Model::GachaSelect);
    // Leads to the confirmation only. The draw itself starts in ReceiveData once the player has
    // agreed.
    view->OnGachaButtonClick = Bind(model, &Model::ShowGachaConfirmation);
    view->OnOpenStepUpInfo = Bind(model, &Model::ShowStepUpInfo);
    view->OnClose = Bind(model, &Model::Close);
    // Asks the server only when the exchange shop was visited.
    view->OnRefresh = Bind(model, &Model::RefreshGacha);
}

} // namespace k7n::Gacha
