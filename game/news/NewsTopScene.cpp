/*
 * Runs the news list with its tabs and banners. The model collects the notices that are valid now,
 * filters and sorts them for a tab and sends the results to the view through delegates; taps come
 * back the same way. Start fixes the order: read data, pictures, notices, banners, then the tab,
 * and the window is shown last. The chosen tab stays in the scene's kept data.
 */
#include "game/news/NewsTopScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TimeManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "engine/draw/Canvas.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"

#include <algorithm>
#include <tuple>
#include <utility>

namespace k7n::News {

REGISTER_COMPONENT(NewsTopSceneView, View, canvasGroup, closeBtn, fadeController, newsContentLoop,
                   newsBannerContentLoop, bannerArea, listArea, toggles, notNewsAnnotation)
REGISTER_COMPONENT(NewsTopSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// Other types, the default included, open tab 0.
int FirstTab(NoticeType type)
{
    switch (type) {
    case NoticeType::Event:
        return 1;
    case NoticeType::Bug:
        return 2;
    case NoticeType::Other:
        return 3;
    default:
        return 0;
    }
}

} // namespace

// The model

Task<> NewsTopSceneModel::Start()
{
    newsUtil->RefreshReadData();
    try {
        // Awaited before the banners are listed, because their cells load the pictures directly
        // when they are shown.
        co_await newsUtil->ResourceLoad();
    } catch (const std::exception& e) { // The notices can be read without pictures, too.
        engine::LogWarning(std::string("the news have no banners: ") + e.what());
    }
    // Must come before the banners, which look up their picture's name in this list.
    newsInfoList = CreateNewsInfo();
    OnStartNewsBannerContentLoop(CreateNewsBannerInfo());
    // The function supplies the first value, from the type in the data pack; after that
    // OnToggleAction keeps the index up to date.
    const int tab = sceneDataPack
                        ->Kept<ShownTab>([this] {
                            return ShownTab{FirstTab(sceneDataPack->GetData<NewsDataPack>().type)};
                        })
                        .index;
    // Sets the toggle's look first, then fills the list for the same tab.
    OnSwitchMenu(tab);
    OnToggleAction(tab);
    Model::AfterBind();
    ShowWindow();
}

Notices NewsTopSceneModel::CreateNewsInfo() const
{
    Notices list;
    for (const MstNotice& notice : table->MstNoticeTable->All()) {
        // Notices outside their time span are left out here, so Find doesn't know them either.
        if (!TimeManager::ValidTimeCheck(notice.StartTime, notice.EndTime))
            continue;
        const auto info = engine::New<NewsInfo>();
        info->id = notice.NoticeId;
        info->type = notice.NoticeType;
        info->startTime = notice.StartTime;
        info->endTime = notice.EndTime;
        info->title = notice.TitleName;
        info->isNew = notice.IsNew;
        info->fileName = notice.BannerFileName;
        info->wun = notice.FileDesc;
        info->sortOrder = notice.SortOrder;
        list.push_back(info);
    }
    return list;
}

void NewsTopSceneModel::AfterSortList(Notices& list)
{
    // Swapping a and b in the first two fields sorts them downwards: order 5 comes before 3, and
    // at equal order the later start comes first. The id isn't swapped, so at a full tie 10 comes
    // before 11.
    std::ranges::sort(list, [](const Own<NewsInfo>& a, const Own<NewsInfo>& b) {
        return std::tuple(b->sortOrder, b->startTime, a->id) < std::tuple(a->sortOrder, a->startTime, b->id);
    });
}

// The pointer belongs to newsInfoList and is good only until that list is replaced. Null when the
// id isn't there.
const NewsInfo* NewsTopSceneModel::Find(NoticeId id) const
{
    const auto found = std::ranges::find(newsInfoList, id, [](const auto& info) { return info->id; });
    return found == newsInfoList.end() ? nullptr : found->Get();
}

std::vector<NewsBannerInfo> NewsTopSceneModel::CreateNewsBannerInfo() const
{
    std::vector<NewsBannerInfo> list;
    for (const MstNoticeBanner& banner : table->MstNoticeBannerTable->All()) {
        if (!TimeManager::ValidTimeCheck(banner.StartTime, banner.EndTime))
            continue;
        const NewsInfo* const info = Find(banner.NoticeId);
        // A banner whose notice isn't listed stays in, without a file name.
        list.push_back({banner.NoticeId, info ? info->fileName : std::string()});
    }
    return list;
}

void NewsTopSceneModel::OnToggleAction(int tab)
{
    sceneDataPack->Kept<ShownTab>().index = tab;
    // Filter's result is a list of its own, so sorting it leaves the order of newsInfoList alone.
    Notices list = newsUtil->Filter(newsUtil->GetTabNewsTypeSetList(tab), newsInfoList);
    AfterSortList(list);
    OnRefreshNewsContentLoop(std::move(list));
}

void NewsTopSceneModel::OnTransitionNewsViewerScene(NoticeId id)
{
    // An unknown id opens nothing. The callback holds the id and not the pointer, and has the view
    // refresh that notice after it was read.
    if (const NewsInfo* const info = Find(id))
        sceneLoaderManager->OpenNewsPreview(id, info->wun, info->title,
                                            Bind(this, [this, id] { OnRefreshNews(id); }));
}

void NewsTopSceneModel::Close()
{
    LeaveScreen(HistoryManager::RefreshFrontScreen).Forget();
}

// The view

void NewsTopSceneView::Initialize()
{
    closeBtn->OnClick.Set(Bind(this, [this] { OnClose(); }));
    // Each handler copies its own i, which is the tab's number in the model, so the toggles must
    // stand in the order that FirstTab counts.
    for (int i = 0; i < static_cast<int>(toggles.size()); ++i)
        toggles[static_cast<std::size_t>(i)]->Onclick = Bind(this, [this, i](bool) { OnToggle(i); });
    // Starts with no notices; the model sends them with the first tab.
    newsContentLoop->Init({}, {Bind(this, [this](const Own<NewsInfo>& info) { OnOpen(info->id); })});
}

void NewsTopSceneView::OnShowWindow()
{
    canvasGroup->SetAlpha(1);
}

void NewsTopSceneView::SwitchMenu(int tab)
{
    // Throws for a tab without a toggle, where plain indexing would not check.
    toggles.at(static_cast<std::size_t>(tab))->SetIsOn(true);
}

void NewsTopSceneView::RefreshNewsContentLoop(Notices list)
{
    constexpr int delay = 4;
    const bool isAny = !list.empty();
    newsContentLoop->GetNode().SetActive(isAny);
    notNewsAnnotation->SetActive(!isAny);
    // The flag is taken before the move, since the list can't be asked afterwards. An empty list
    // gets no delay.
    newsContentLoop->RefreshInfoList(std::move(list), isAny ? delay : 0, false);
}

void NewsTopSceneView::StartNewsBannerContentLoop(std::vector<NewsBannerInfo> list)
{
    const bool isAny = !list.empty();
    bannerArea->SetActive(isAny);
    // Without banners the loop isn't initialised at all, and the list grows to the full height of
    // its parent.
    if (isAny)
        newsBannerContentLoop->Init(std::move(list),
                                    {Bind(this, [this](const NewsBannerInfo& info) { OnOpen(info.id); })});
    else // Its place belongs to the list.
        listArea->SetHeight(listArea->Parent()->Size().y);
}

// Start calls these delegates, so they have to be bound before it runs.
void NewsTopScenePresenter::BindToModel()
{
    model->ShowWindow = Bind(view, &NewsTopSceneView::OnShowWindow);
    model->OnSwitchMenu = Bind(view, &NewsTopSceneView::SwitchMenu);
    model->OnRefreshNewsContentLoop = Bind(view, &NewsTopSceneView::RefreshNewsContentLoop);
    model->OnRefreshNews = Bind(view, &NewsTopSceneView::RefreshNews);
    model->OnStartNewsBannerContentLoop = Bind(view, &NewsTopSceneView::StartNewsBannerContentLoop);
}

void NewsTopScenePresenter::BindToView()
{
    view->OnClose = Bind(model, &NewsTopSceneModel::Close);
    view->OnToggle = Bind(model, &NewsTopSceneModel::OnToggleAction);
    view->OnOpen = Bind(model, &NewsTopSceneModel::OnTransitionNewsViewerScene);
}

} // namespace k7n::News
