#pragma once

#include "client/frame/Mvp.h"

namespace k7n {
class IErrorPopUps;
}

/// The screen on which a puzzle is played. It hands over to `PuzzleManager` and takes back when the play is
/// over.
namespace k7n::Puzzle {

class PuzzleSceneModel : public Model
{
public:
    void Initialize() override;
    void AfterBind() override { Play().Forget(); }

private:
    Task<> Play();
    void LeavePuzzleScene(bool isClear);

    Inject<IErrorPopUps> errorPopUps;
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
};

} // namespace k7n::Puzzle
