#pragma once

#include "client/frame/Mvp.h"

namespace k7n {
class IGameManager;
class IFriendUtil;
class IStoryUtil;
class ITable;
class IUserData;
class SceneLoaderManager;
} // namespace k7n

/// The screen on which a puzzle is played. It hands over to `PuzzleManager` and takes back when the play is
/// over.
namespace k7n::Puzzle {

class PuzzleSceneModel : public Model
{
public:
    void Initialize() override;
    void AfterBind() override { Begin(Play()); }

private:
    Task<> Play();
    /// Offers to follow those who have lent their cards and are not followed yet; then leaves.
    void OpenFollowWindow(Delegate<void()> onClose);
    void LeavePuzzleScene(bool isClear);
    /// The story that follows a won puzzle, if there is one.
    bool PlayClearStory();
    bool CheckDateIsChanged();
    void SendNotification();

    Inject<IFriendUtil> friendUtil;
    Inject<IGameManager> gameManager;
    Inject<IStoryUtil> storyUtil;
    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<SceneLoaderManager> sceneLoaderManager;
    bool forceLoadTitleAfterPuzzleEnd = false;
};

class PuzzleSceneView : public View
{
    COMPONENT(PuzzleSceneView)

public:
    void Initialize() override {}
};

class PuzzleScenePresenter : public Presenter<PuzzleSceneView, PuzzleSceneModel>
{
public:
    explicit PuzzleScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};

class PuzzleSceneLifeTimeScope
    : public MVPLifetimeScope<PuzzleScenePresenter, PuzzleSceneModel, PuzzleSceneView>
{
    COMPONENT(PuzzleSceneLifeTimeScope)

protected:
    void Configure(Container& builder) override;
};

} // namespace k7n::Puzzle
