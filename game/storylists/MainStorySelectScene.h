#pragma once

#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/PopUp.h"
#include "client/ui/lists/LoopList.h"
#include "game/storylists/StoryScreens.h"
#include "schema/enums/Stories.h"

namespace k7n {
class IStoryUtil;
class ITable;
class ITextUtil;
class IUserData;
class SceneLoaderManager;
} // namespace k7n

/// The chapters of the main story, side by side. When one opens, or the last one has been read, that is shown
/// once.
namespace k7n::Story {

struct MainStorySelectSceneDataPack
{
    /// The screen comes in when it is ready; or else when the sections on top of it are closed.
    bool isShowChapterAnimation = true;
};

struct MainStoryChapterData
{
    MainStoryThreadNo mainStoryThreadNo{};
    MainStoryChapterNo mainStoryChapterNo{};
    std::string mainStoryThreadTitleName;
    std::string mainStoryChapterTitleName;
    int unreadCount = 0;
    bool isAllClear = false;
    bool isUnlock = false;
    bool isNewest = false; ///< Of those that are open.
    int index = 0;

    bool IsSame(const MainStoryChapterData& other) const
    {
        return mainStoryThreadNo == other.mainStoryThreadNo && mainStoryChapterNo == other.mainStoryChapterNo;
    }
};
using Chapters = std::vector<MainStoryChapterData>;

/// Reads the chapters that have sections by now. One opens when all of the one before has been read.
Chapters ReadChapters(const ITable& table, const IUserData& userData);

/// What there is to show when the list comes in.
struct ChapterShow
{
    enum class Kind
    {
        None,
        NewChapter,
        LastChapterRead
    };
    Kind kind = Kind::None;
    int newest = -1; ///< The chapter that has opened, or that was the last to be read.
    static ChapterShow Find(const Chapters& chapters);
    /// Remembers that the player has seen it.
    void Remember(const Chapters& chapters) const;
};

class MainStoryChapterContent : public LoopContentBase<MainStoryChapterData>
{
    COMPONENT(MainStoryChapterContent)

public:
    void Init(const Callbacks& callbacks) override;
    void ShowData();

    void CloseIcon();
    void SetLineAndMask();
    Task<> ShowChapterIcon();
    Task<> ShowLineAndMask();

private:
    static constexpr float IconFadeInTime = 0.5F;
    static constexpr float LineMoveTime = 0.8F;

    Inject<ITextUtil> textUtil;
    Ref<MainButton> btn;
    std::vector<Own<engine::Sprite>> threadSprites; ///< They take turns.
    Ref<engine::Image> threadIamge;
    Ref<engine::CanvasGroup> threadIconImage; ///< The stamp of a chapter that was read to its end.
    Ref<engine::Label> threadNo;
    Ref<engine::Label> chapterNo;
    Ref<engine::Label> title;
    Ref<engine::Node> NewMark;
    Ref<engine::Node> rim;
    Ref<engine::Node> plainFrame;
    Ref<engine::Node> lineBadge;
    Ref<engine::Node> newestBadge;
    Ref<engine::Node> lineArea;
    Ref<engine::Node> line;
    Ref<engine::CanvasGroup> mask;
};

class MainStoryChapterContentLoop
    : public ShowingList<ContentLoopHorizontal<MainStoryChapterData>, MainStoryChapterContent>
{
    COMPONENT(MainStoryChapterContentLoop)

public:
    /// So that a chapter is seen, with the next one at the edge.
    void SetContentParentPos(int index);
    Task<> MoveContentParent(int index);
    MainStoryChapterContent* Find(int index) const;

private:
    static constexpr float MoveTime = 0.8F;
    float OffsetFor(int index) const;
};

class MainStorySelectSceneModel : public Model
{
public:
    engine::Delegate<void(Chapters)> OnUpdateChapter;
    engine::Delegate<void(std::string)> OnShowBlackRibbon;

    void Initialize() override {}
    void AfterBind() override;
    void OpenSection(const MainStoryChapterData& chapter);
    void Close();
    void SetShowChapterAnimation(bool value)
    {
        sceneDataPack->GetData<MainStorySelectSceneDataPack>().isShowChapterAnimation = value;
    }

private:
    std::string GetUnlockConditionsText(const MainStoryChapterData& chapter) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IStoryUtil> storyUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class MainStorySelectSceneView : public View
{
    COMPONENT(MainStorySelectSceneView)

public:
    engine::Delegate<void()> OnClose;
    engine::Delegate<void(const MainStoryChapterData&)> OnChapterSelect;

    void Initialize() override;
    void UpdateChapter(Chapters chapters);
    /// Comes in, and shows what is new.
    void ShowUIAnimation() { Show().Forget(); }
    void ShowBlackRibbon(const std::string& text);

private:
    void PrepareShow(const ChapterShow& show);
    Task<> Show();
    Task<> SetChapterAnimation(ChapterShow show);

    Inject<ITextUtil> textUtil;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<Home::HomeInfoBar> infoBar;
    Ref<MainStoryChapterContentLoop> mainStoryChapterContentLoop;
    Chapters chapterList;
};

class MainStorySelectScenePresenter : public Presenter<MainStorySelectSceneView, MainStorySelectSceneModel>
{
public:
    explicit MainStorySelectScenePresenter(Container& scope) : Presenter(scope) {}
    void SetShowChapterAnimation(bool value) { model->SetShowChapterAnimation(value); }
    void ShowNewChapter() { view->ShowUIAnimation(); }

protected:
    void BindToModel() override
    {
        model->OnUpdateChapter = Bind(view, &MainStorySelectSceneView::UpdateChapter);
        model->OnShowBlackRibbon = Bind(view, &MainStorySelectSceneView::ShowBlackRibbon);
    }
    void BindToView() override
    {
        view->OnClose = Bind(model, &MainStorySelectSceneModel::Close);
        view->OnChapterSelect = Bind(model, &MainStorySelectSceneModel::OpenSection);
    }
};

class MainStorySelectSceneLifeTimeScope
    : public MVPLifetimeScope<MainStorySelectScenePresenter, MainStorySelectSceneModel,
                              MainStorySelectSceneView>
{
    COMPONENT(MainStorySelectSceneLifeTimeScope)
};

} // namespace k7n::Story
