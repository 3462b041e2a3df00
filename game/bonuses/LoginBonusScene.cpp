/*
 * Plays the bonuses of a login in a fixed order over a black ground. Run awaits Show for one bonus
 * after another, and Show opens a screen and waits until that screen reports through
 * OpenNextLoginBonus. The report leaves a fade-out behind, which is kept until the next screen
 * calls PreLoginBonusFadeOut, or until Close runs it. Close then removes the scenes and tells the
 * home screen. The presenter passes the screens' calls to the model and binds the model's
 * delegates to the view, which holds the black ground and the picture.
 */
#include "game/bonuses/LoginBonusScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/packs/Home.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "schema/ITable.h"
#include "schema/master/LoginBonuses.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(LoginBonusSceneView, View, blackBackground, lastPicture)
REGISTER_COMPONENT(LoginBonusSceneLifeTimeScope, MVPLifetimeScope)

ILoginBonusSequence* FindLoginBonusSequence(ISceneLoader& loader)
{
    Container* scope = loader.FindContainer<LoginBonusSceneLifeTimeScope>();
    return scope ? scope->TryResolve<LoginBonusScenePresenter>() : nullptr;
}

void LoginBonusSceneModel::AfterBind()
{
    Model::AfterBind();
    Begin(Run());
}

Task<> LoginBonusSceneModel::Run()
{
    // The screens take their own copies; nothing of the pack is needed twice.
    const LoginBonusSceneDataPack pack = Pack();
    SceneLoaderManager& screens = *sceneLoaderManager;
    if (const auto birthday = pack.LoginBonusUserBirthdayResult)
        co_await Show("UserBirthdayLoginBonusScene",
                      [&] { screens.OpenUserBirthdayLoginBonusScene(birthday->Year, BackgroundFadeTime); });
    // A default id means that there is no such bonus this time; the same goes for the total one.
    if (pack.LoginBonusDailyId != LoginBonusDailyId{})
        co_await Show("DailyLoginBonusScene", [&] {
            // The lambdas may refer to locals, because Show calls them while this coroutine is
            // still waiting for it.
            screens.OpenDailyLoginBonusScene(pack.LoginBonusDailyId, pack.LoginBonusDailySequence,
                                             BackgroundFadeTime);
        });
    if (pack.LoginBonusTotalId != LoginBonusTotalId{})
        co_await Show("TotalLoginBonusScene",
                      [&] { screens.OpenTotalLoginBonusScene(pack.LoginBonusTotalId, BackgroundFadeTime); });
    co_await ShowSpecials();
    if (const auto birthday = pack.LoginBonusCharacterBirthdayResult)
        co_await Show("CharacterBirthdayLoginBonusScene", [&] {
            screens.OpenCharacterBirthDayLoginBonusScene(
                birthday->CharacterId, birthday->Year,
                {birthday->ReceivedSequences.begin(), birthday->ReceivedSequences.end()}, BackgroundFadeTime);
        });
    co_await Close();
}

Task<> LoginBonusSceneModel::ShowSpecials()
{
    const auto results = Pack().LoginBonusSpecialResultList;
    // Collected in full before the first screen opens, since a general screen is given the ids of
    // all specials, whichever one it shows. Ids without a row are among them.
    std::vector<LoginBonusSpecialId> ids;
    for (const auto& result : results)
        ids.push_back(result->LoginBonusSpecialId);
    for (const auto& result : results) {
        const MstLoginBonusSpecial* bonus =
            table->MstLoginBonusSpecialTable->TryFindByLoginBonusSpecialId(result->LoginBonusSpecialId);
        if (!bonus) {
            engine::LogWarning("a special login bonus is unknown: " +
                               std::to_string(static_cast<std::uint32_t>(result->LoginBonusSpecialId)));
            continue;
        }
        const std::vector<std::uint32_t> days(result->ReceivedSequences.begin(),
                                              result->ReceivedSequences.end());
        if (bonus->LoginBonusSpecialType == LoginBonusSpecialType::Special)
            co_await Show("SpecialSpecialLoginBonusScene", [&] {
                sceneLoaderManager->OpenSpecialSpecialLoginBonusScene(result->LoginBonusSpecialId, days,
                                                                      BackgroundFadeTime);
            });
        else
            co_await Show("GeneralSpecialLoginBonusScene", [&] {
                sceneLoaderManager->OpenGeneralSpecialLoginBonusScene(
                    GeneralSpecialLoginBonusSceneDataPack{.AllLoginBonusSpecialIds = ids,
                                                          .LoginBonusSpecialId = result->LoginBonusSpecialId,
                                                          .LoginBonusDailySequences = days,
                                                          .BackgroundFadeTime = BackgroundFadeTime});
            });
    }
}

Task<> LoginBonusSceneModel::Show(std::string scene, std::function<void()> open)
{
    // Only the first bonus brings up the black ground. Nobody waits for it here, so the screen
    // loads while it fades in.
    if (openScenes.empty())
        CoverAll().Forget();
    // The same screen may come twice, and makes room for itself then: what is seen stays as a picture.
    if (!openScenes.empty() && openScenes.back() == scene) {
        // The picture has to be taken before open(), while the old content is still on the screen.
        co_await OnKeepPicture();
        // Takes the place of the fade-out left by the last report. That one belongs to the screen
        // which is about to be used again, so the picture fades instead once the new content is
        // ready.
        preLoginBonusFadeOut = Bind(this, [this] { return OnFadeOutPicture(BackgroundFadeTime); });
    }
    // Close hands this list over for removal, so a scene that was shown twice is named once.
    if (std::ranges::count(openScenes, scene) == 0)
        openScenes.push_back(scene);
    // Must come before open(): a true left from the last screen would end the wait below at once,
    // and a reset after open() could wipe out an early report.
    isReported = false;
    open();
    const auto isOpen = [&] {
        return std::ranges::count(HistoryManager::GetCurrentAdditiveSceneNameList(), scene) > 0;
    };
    // A screen that fails to start has told the player, and holds nobody up.
    // The player may be back at the title by now.
    constexpr double patience = 15;
    // For the first 15 seconds only a report counts, as a scene that is still loading is not in
    // the list yet. After that, a scene that is missing once loading has ended also ends the wait.
    // A player who looks at an open screen for a minute is still waited for, while a screen that
    // failed holds up the rest for about 15 seconds.
    if (!co_await engine::WaitUntil([this] { return isReported; }, engine::Within::Unscaled(patience),
                                    DestroyToken()))
        co_await engine::WaitUntil(
            [&] { return isReported || (HistoryManager::IsSceneLoadEnd() && !isOpen()); }, DestroyToken());
}

Task<> LoginBonusSceneModel::CoverAll()
{
    co_await OnFadeInBlackBackground(BackgroundFadeTime);
    // Called only when the fade has ended, so the black ground is complete by then.
    Pack().OnCovered();
}

void LoginBonusSceneModel::PreLoginBonusFadeOut()
{
    // The exchange empties the slot before the fade-out runs, so it runs once, however often this
    // is called.
    if (const auto fadeOut = std::exchange(preLoginBonusFadeOut, {}))
        fadeOut().Forget();
}

// The order matters. The pending fade-out has to run before the new one takes its slot, or it
// would be lost. If the screen already called PreLoginBonusFadeOut, the slot is empty and the
// first step does nothing. Setting isReported lets Show go on.
void LoginBonusSceneModel::OpenNextLoginBonus(ILoginBonusSequence::FadeOut value)
{
    PreLoginBonusFadeOut(); // A screen with nothing to show has never covered what was before it.
    preLoginBonusFadeOut = std::move(value);
    isReported = true;
}

Task<> LoginBonusSceneModel::Close()
{
    // Here the fade-out is awaited, unlike between two screens, because the black ground and the
    // scenes go next.
    if (const auto fadeOut = std::exchange(preLoginBonusFadeOut, {}))
        co_await fadeOut();
    // Without any screen, CoverAll never ran, and there is no black ground to fade out.
    if (!openScenes.empty())
        co_await OnFadeOutBlackBackground(BackgroundFadeTime);
    // Taken before the removal, which includes this model's own scene. After it, only this local
    // is used and no member.
    const Ref<ISceneLoader> screens = &*sceneLoader;
    openScenes.insert(openScenes.begin(), "LoginBonusScene");
    co_await HistoryManager::RemoveAllAdditiveScene(openScenes);
    if (auto* home = screens->FindScreen<IHomeScenePresenter>())
        home->AfterLoginBonus();
}

Task<> LoginBonusSceneView::FadeBlackBackground(float alpha, float seconds)
{
    return engine::Tweens::Fade(blackBackground, alpha, seconds).Wait();
}

Task<> LoginBonusSceneView::KeepPicture()
{
    co_await engine::NextFrame(DestroyToken()); // The ribbon has gone by then.
    lastPicture->SetTexture(engine::Texture::Make(engine::Renderer::Get().Capture()));
    // The last FadeOutPicture left the alpha at 0.
    lastPicture->SetAlpha(1);
    lastPicture->GetNode().SetActive(true);
}

Task<> LoginBonusSceneView::FadeOutPicture(float seconds)
{
    co_await engine::Tweens::Fade(lastPicture, 0, seconds).Wait();
    lastPicture->GetNode().SetActive(false);
    // Lets go of the captured picture, which is needed only until the fade has ended.
    lastPicture->SetTexture({});
}

void LoginBonusScenePresenter::BindToModel()
{
    model->OnKeepPicture = Bind(view, &LoginBonusSceneView::KeepPicture);
    model->OnFadeOutPicture = Bind(view, &LoginBonusSceneView::FadeOutPicture);
    // Both directions use one method of the view: alpha 1 covers the home screen, alpha 0 shows it
    // again.
    model->OnFadeInBlackBackground =
        Bind(view, [view = view](float seconds) { return view->FadeBlackBackground(1, seconds); });
    model->OnFadeOutBlackBackground =
        Bind(view, [view = view](float seconds) { return view->FadeBlackBackground(0, seconds); });
}

} // namespace k7n::Home
