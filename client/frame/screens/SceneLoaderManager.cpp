/*
 * Brings screens up by running deferred load steps, each of which starts one scene load when
 * called. Open builds such a step and hands it to Begin, which runs it only once its checks have
 * passed. OpenOnHome skips those checks and works from the scenes now open: it adds screens above,
 * builds a new home screen first, or swaps what lies on the existing one. Both paths read the open
 * scenes from HistoryManager.
 */
#include "client/frame/screens/SceneLoaderManager.h"

#include "client/frame/ErrorPopUps.h"
#include "client/frame/packs/Home.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/MusicUtil.h"

#include <algorithm>

namespace k7n {

SceneLoaderManager* SceneLoaderManager::Instance = nullptr;

// The patterns that all openings share

Task<> SceneLoaderManager::Begin(Opening row, LoadStep load)
{
    // Asked before the first await, so a repeated opening costs no server request.
    if (IsThere(row.scene, row.guard))
        co_return;
    if (row.function)
        co_await errorManager->CheckIsMaintenance(*row.function);
    if (!row.sections.empty() && !co_await gameInfo->Refresh(std::move(row.sections)))
        co_return;
    co_await load();
}

Task<> SceneLoaderManager::Open(Opening row, std::any pack)
{
    // The step must be made first: the next line moves the row away.
    LoadStep load = Step(std::string(row.scene), std::move(pack), row.mode);
    return Begin(std::move(row), std::move(load));
}

bool SceneLoaderManager::IsThere(std::string_view scene, Guard guard)
{
    // With Home below and A, then B on top: InFront matches B, OnTop matches A and B, Below
    // matches Home.
    switch (guard) {
    case Guard::None:
        return false;
    case Guard::InFront:
        return HistoryManager::GetLastLoadedSceneName() == scene;
    case Guard::OnTop:
        return std::ranges::count(HistoryManager::GetCurrentAdditiveSceneNameList(), scene) > 0;
    case Guard::Below:
        return HistoryManager::GetActualSingleSceneName() == scene;
    }
    return false;
}

SceneLoaderManager::LoadStep SceneLoaderManager::Step(std::string scene, std::any pack, LoadSceneMode mode,
                                                      std::string parent)
{
    // Owns its arguments, as it may run after the caller's are gone, but only points to this
    // manager, which must outlive it.
    return [this, scene = std::move(scene), pack = std::move(pack), mode, parent = std::move(parent)] {
        return sceneLoader->LoadSceneAsync(scene, mode, pack, parent);
    };
}

SceneLoaderManager::LoadStep SceneLoaderManager::HomeStep(bool playsMusic)
{
    return Step("HomeScene", Home::HomeSceneDataPack{.IsInitialPlayBgm = playsMusic}, LoadSceneMode::Single);
}

IPresenter* SceneLoaderManager::FindPresenter(std::string_view scene)
{
    Container* scope = sceneLoader->FindContainer(
        [scene](MVPLifetimeScopeBase* open) { return open->GetScene()->Name() == scene; });
    return scope ? scope->TryResolve<IPresenter>() : nullptr;
}

Task<> SceneLoaderManager::OpenOnHome(OnHome opening)
{
    if (IsInFront(opening.scene)) {
        if (!opening.furtherSteps.empty())
            co_await sceneLoader->LoadMultiSceneAsync(std::move(opening.furtherSteps));
        co_return;
    }
    if (!FindPresenter("HomeScene")) {
        if (opening.curtainWithHome)
            gameManager->SetShortDownLoadTypeBySceneLoad(*opening.curtainWithHome);
        // Order counts: home replaces everything, then the screen and its further steps stack up.
        // Two further steps make four loads.
        List<LoadStep> steps{HomeStep(opening.playsHomeMusic), Step(opening.scene, std::move(opening.pack))};
        std::ranges::move(opening.furtherSteps, std::back_inserter(steps));
        co_await sceneLoader->LoadMultiSceneAsync(std::move(steps));
        co_return;
    }

    // Taken before anything loads, so the new screen can't end up among those to close.
    auto others = HistoryManager::GetCurrentAdditiveSceneNameList();
    if (std::erase(others, opening.scene) > 0) {
        if (IPresenter* open = FindPresenter(opening.scene))
            opening.renew ? opening.renew(*open) : open->Refresh();
    } else {
        // Emptied here, so the block at the end doesn't load these steps a second time.
        auto steps = std::exchange(opening.furtherSteps, {});
        steps.insert(steps.begin(),
                     Step(opening.scene, std::move(opening.pack), LoadSceneMode::Additive, "HomeScene"));
        if (opening.curtain)
            gameManager->SetShortDownLoadTypeBySceneLoad(*opening.curtain);
        if (opening.curtain || steps.size() > 1)
            co_await sceneLoader->LoadMultiSceneAsync(std::move(steps));
        else
            co_await steps.front()();
        if (!IsThere(opening.scene, Guard::OnTop))
            co_return; // It failed, or is closed already: what it would have replaced stays.
    }

    const Task<> closing = HistoryManager::RemoveAllAdditiveScene(std::move(others));
    if (opening.closesOthersFirst)
        co_await closing;
    // Looked up again, because home may have gone during the awaits.
    if (IPresenter* home = FindPresenter("HomeScene"))
        home->SetShow(false);
    if (opening.playsHomeMusic)
        musicUtil->PlayHomeMusic().Forget();
    // What belongs above a screen that was open already.
    if (!opening.furtherSteps.empty()) {
        // The old screens must be gone before new ones come up.
        co_await closing;
        co_await sceneLoader->LoadMultiSceneAsync(std::move(opening.furtherSteps));
    }
}

Task<> SceneLoaderManager::WithHomeMusic(LoadStep load)
{
    // If the load throws, the music isn't started.
    co_await load();
    musicUtil->PlayHomeMusic().Forget();
}

void SceneLoaderManager::OpenScene(std::string scene, LoadSceneMode loadSceneMode)
{
    sceneLoader->LoadSceneAsync(std::move(scene), loadSceneMode).Forget();
}

} // namespace k7n
