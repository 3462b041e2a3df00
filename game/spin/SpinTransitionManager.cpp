/*
 * Shows and hides the curtains that cover the screen while the mode loads. Curtains, registered as
 * a feature, is the entrance: it creates the SpinTransitionManager at the first Show and passes
 * the calls on to it. shortDownLoadType remembers which curtain is up, and Show, Hide and
 * RefreshProgress all decide by it. Two of the curtains share the download view, and Hide already
 * chooses the tip for the next time.
 */
#include "game/spin/SpinTransitionManager.h"

#include "client/frame/CharacterResourceData.h"
#include "client/frame/Feature.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/Spin.h"
#include "client/media/AudioManager.h"
#include "engine/core/Loop.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"

#include <algorithm>

namespace k7n::Spin {

using engine::Tweens;
using enum ShortDownLoadType;

// The members not named here are set while running: container by Init, and tipDesc and
// shortDownLoadType by Show and Hide.
REGISTER_COMPONENT(SpinTransitionManager, engine::Component, spinTopTransitionObj, spinTopTransitionAnimator,
                   tutorialToTopObj, tutorialToTopAnimator, blackImage, textParent, tutorialToTopCanvasGroup,
                   spinDownloadView, spinTipsObj, spinTipsBg_1, spinTipsBg_2, tipsText, tipsFilm)

void SpinTransitionManager::Init(Container& value)
{
    // Only the address is kept, so the container must outlive this component. Init has to come
    // before the first Show, since tips are looked up through it.
    container = &value;
    spinDownloadView->Init(value);
}

std::string SpinTransitionManager::RandomTips() const
{
    const auto* data = container->Resolve<IDownLoadUtil>().GetCharacterResourceData();
    // Without character data the tip is empty, and ShowTips then tries again the next time.
    return data ? data->GetTips() : std::string();
}

Task<> SpinTransitionManager::Show(const std::vector<ShortDownLoadType>& activeShortDownLoadTypes)
{
    // The order here is the priority, not the order of the caller's list: {SpinTips, SpinDownload}
    // shows the download.
    for (const auto type : {SpinTopTransition, SpinTutorial_LoadTop, SpinDownload, SpinTips}) {
        if (!std::ranges::count(activeShortDownLoadTypes, type))
            continue;
        // Stores the new curtain and compares it with the old one in a single step. Asking again
        // for the one that is up ends here, so its motion doesn't start over.
        if (std::exchange(shortDownLoadType, type) == type)
            co_return;
        break;
    }
    // Changing straight from one curtain to another just switches the old one off, without the
    // closing motion that Hide would play.
    spinTopTransitionObj->SetActive(shortDownLoadType == SpinTopTransition);
    tutorialToTopObj->SetActive(shortDownLoadType == SpinTutorial_LoadTop);
    spinDownloadView->GetNode().SetActive(shortDownLoadType == SpinDownload);
    spinTipsObj->SetActive(shortDownLoadType == SpinTips);
    switch (shortDownLoadType) {
    case SpinTopTransition:
        co_return co_await spinTopTransitionAnimator->PlayToEnd("spin_changescreen_start", 0, DestroyToken());
    case SpinTutorial_LoadTop:
        co_return co_await ShowTutorial();
    case SpinDownload:
        co_return co_await spinDownloadView->Show(SpinDownload);
    default:
        ShowTips();
    }
}

void SpinTransitionManager::ShowTips()
{
    // Clearing between stop and play removes particles left from the last time.
    for (const auto& particles : {spinTipsBg_1, spinTipsBg_2}) {
        particles->Stop();
        particles->Clear();
        particles->Play();
    }
    // Usually Hide has chosen it already; this covers the first showing and a tip that came out
    // empty.
    if (tipDesc.empty())
        tipDesc = RandomTips();
    tipsText->SetText(tipDesc);
    tipsFilm->SetSprite("spin/film/lively-" + std::to_string(engine::Random::Common().Range(1, 22)));
}

Task<> SpinTransitionManager::ShowTutorial()
{
    // Lengths are given in frames at 60 a second, so 25 frames last about 0.42 seconds. Unscaled,
    // the fade keeps its pace when the game's time is slowed or stopped.
    const auto fade = [this](float alpha, float frames) {
        return Tweens::Fade(blackImage, alpha, frames / 60).SetUnscaled().Wait(DestroyToken());
    };
    // Everything goes back to its start, as an earlier showing may have left it halfway.
    tutorialToTopAnimator->Play("Idle");
    textParent->SetActive(false);
    blackImage->SetAlpha(0);
    tutorialToTopCanvasGroup->SetAlpha(0);
    const std::string sheet(ISpinUtil::SpinSeCueSheetName);
    // The sheet has to be there before PlaySE asks for a cue from it further down.
    co_await audio->AddCueSheet({sheet, sheet + ".acb", ""}, true, true);
    co_await fade(1, 25);
    // Switched on while the screen is fully black, so the announcement doesn't pop up in view; the
    // black then clears to show it.
    tutorialToTopCanvasGroup->SetAlpha(1);
    co_await engine::Delay(250, DestroyToken());
    co_await fade(0, 20);
    textParent->SetActive(true);
    audio->PlaySE(sheet, ISpinUtil::SpinQxl);
    co_await tutorialToTopAnimator->PlayToEnd("spin_splash_screen", 0, DestroyToken());
    co_await engine::Delay(333, DestroyToken());
    // From here on it is an ordinary download, which is why RefreshProgress and Hide treat both
    // curtains alike.
    co_await spinDownloadView->Show(SpinDownload);
}

Task<> SpinTransitionManager::Hide()
{
    // Cleared before any waiting, so a second Hide returns at once, and a Show during the closing
    // motion counts as a new one.
    switch (std::exchange(shortDownLoadType, None)) {
    case None:
        co_return;
    case SpinTopTransition:
        co_await spinTopTransitionAnimator->PlayToEnd("spin_changescreen_end", 0, DestroyToken());
        // It may have been shown again meanwhile.
        if (shortDownLoadType != SpinTopTransition)
            spinTopTransitionObj->SetActive(false);
        break;
    case SpinTutorial_LoadTop:
        // Goes without a motion, then falls through, because ShowTutorial ends with the download
        // view open.
        tutorialToTopObj->SetActive(false);
        blackImage->SetAlpha(0);
        tutorialToTopCanvasGroup->SetAlpha(1);
        [[fallthrough]];
    case SpinDownload:
        co_await spinDownloadView->Hide();
        break;
    default:
        // Chosen now, so that the next showing has its text ready and differs from call to call.
        tipDesc = RandomTips();
        spinTipsObj->SetActive(false);
    }
    // Reached once a curtain has been taken down; when none was up, the return above skips it.
    container->Resolve<IGameManager>().SetShortDownLoadTypeBySceneLoad(Tips_Loading);
}

void SpinTransitionManager::RefreshProgress(float progress, bool isActive)
{
    // The other curtains have no progress to show, so the call is ignored for them.
    if (shortDownLoadType == SpinDownload || shortDownLoadType == SpinTutorial_LoadTop)
        spinDownloadView->RefreshProgress(progress, isActive);
}

namespace {

/// The curtains as a part of the loading overlay. They come into being when they are first needed.
class Curtains final : public ISpinTransitionManager
{
public:
    explicit Curtains(Container& container) : container(container) {}

    // The list comes by value and lives in this coroutine, so the reference handed to the manager
    // stays valid until it is done.
    Task<> Show(std::vector<ShortDownLoadType> types) override
    {
        if (!manager) {
            // Hung under the persistent scene rather than the current one, since a curtain has to
            // stay up while scenes change.
            engine::Node& root = *engine::SceneManager::Get().Persistent().AddRoot("SpinCurtains");
            manager = engine::Instantiate("spinTransitionManager", &root)->Get<SpinTransitionManager>();
            manager->Init(container);
        }
        co_await manager->Show(types);
    }
    // With nothing created yet there is nothing to hide, so an empty task is returned and no
    // manager is made for it.
    Task<> Hide() override { return manager ? manager->Hide() : Task<>(); }
    void RefreshProgress(float progress, bool isActive) override
    {
        // Progress reported before the first Show is dropped.
        if (manager)
            manager->RefreshProgress(progress, isActive);
    }

private:
    Container& container;
    Ref<SpinTransitionManager> manager;
};

// Registered as a single instance, so everyone who resolves ISpinTransitionManager shares the same
// manager and its state.
const Feature transitions([](Container& container) {
    container.Register<Curtains, ISpinTransitionManager>(engine::Lifetime::Single);
});

} // namespace

} // namespace k7n::Spin
