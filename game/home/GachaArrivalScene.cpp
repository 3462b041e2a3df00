/*
 * Plays the introduction of each new gacha in turn: an opening with the faces of its cards, the
 * cards one by one, then a picture of them together. Run drives it as one coroutine, and the two
 * buttons only set flags that its waits look at. Each gacha is saved as told as soon as its turn
 * is over. When the last one is done, the view asks the model to leave, and the home screen is
 * told if it can be found.
 */
#include "game/home/GachaArrivalScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Home.h"
#include "client/frame/services/Gacha.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/CardContent.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"

#include <algorithm>
#include <set>

namespace k7n::Home {

REGISTER_COMPONENT(GachaArrivalSceneView, View, screenBtn, skipBtn, opening, faces, cardFix, lineup,
                   transition, movieTransform, gachaFix, lineupImage)
REGISTER_COMPONENT(GachaArrivalSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// Save key for the ids of the gacha groups that have had their introduction.
constexpr std::string_view ArrivedKey = "gacha_arrival_infos";

} // namespace

void GachaArrivalSceneModel::AfterBind()
{
    Model::AfterBind();
    OnStart();
}

Task<> GachaArrivalSceneModel::Leave()
{
    // Taken into a local before leaving, so that the lines after the wait don't reach through this
    // model's members.
    const Ref<ISceneLoader> screens = &*sceneLoader;
    if (!co_await LeaveScreen())
        co_return;
    // The player may have opened another screen over the home screen before this one came.
    if (auto* home = screens->FindScreen<IHomeScenePresenter>())
        home->AfterGachaArrival();
}

void GachaArrivalSceneView::Initialize()
{
    screenBtn->OnClick.Set(Bind(this, [this] {
        // A second tap of a hasty finger isn't meant for the next card.
        const double now = engine::Loop::Get().Time();
        // An accepted tap at 10.0 blocks those before 10.5. ShowOpening moves the same limit
        // further ahead to cover its own start.
        if (now < nextTap)
            return;
        isTapped = true;
        nextTap = now + 0.5;
        shownCard.Cancel();
    }));
    // Not held back by nextTap. The flag stays set until the next gacha begins, so the remaining
    // cards of this one are passed over.
    skipBtn->OnClick.Set(Bind(this, [this] {
        isSkipped = true;
        shownCard.Cancel();
    }));
    // With null, all three steps and the skip button are hidden.
    ShowStep(nullptr);
}

void GachaArrivalSceneView::OnDestroy()
{
    shownCard.Cancel();
    if (!voiceSheet.empty())
        audio->RemoveCueSheet(voiceSheet);
    View::OnDestroy();
}

Task<> GachaArrivalSceneView::Run()
{
    const auto arrivals = sceneDataPack->GetData<GachaArrivalSceneDataPack>().gachaArrivalList;
    // Shared by all the gachas of this run: with cards 1 and 2 in the first and 2 and 3 in the
    // second, card 2 is shown only once.
    std::set<CharacterCardId> shown;
    for (const MstGachaArrival& arrival : arrivals) {
        isSkipped = false;
        // What can't be shown counts as told: it must not stop the others, or come back each day.
        try {
            co_await ShowOpening(arrival);
            for (const CharacterCardId card : arrival.CharacterCardIds) {
                if (!isSkipped && shown.insert(card).second)
                    co_await ShowCard(card);
            }
            co_await ShowTogether(arrival);
        } catch (const engine::OperationCanceled&) {
            // Cancellation must pass through. Caught as an ordinary failure, it would have the
            // gacha saved as told although the screen went away in the middle.
            throw;
        } catch (const std::exception& e) {
            engine::LogWarning(std::string("a gacha can't introduce itself: ") + e.what());
        }
        // Also takes in the cards that were skipped, so a later gacha doesn't bring them up again.
        shown.insert(arrival.CharacterCardIds.begin(), arrival.CharacterCardIds.end());
        // Loaded and saved anew for each gacha, so that those already told stay told if the screen
        // ends before the rest.
        auto arrived = Util::LoadList<GachaGroupId>(ArrivedKey);
        if (std::ranges::count(arrived, arrival.GachaGroupId) == 0)
            arrived.push_back(arrival.GachaGroupId);
        Util::SaveList(ArrivedKey, arrived);
        Util::Save();
    }
    OnClose();
}

void GachaArrivalSceneView::ShowStep(engine::Node* step)
{
    // At most one of the three is active. The tap flag is cleared with the change, or a tap meant
    // for the last step would end this one.
    for (engine::Node* node : {opening.Get(), cardFix.Get(), lineup.Get()})
        node->SetActive(node == step);
    skipBtn->GetNode().SetActive(step == cardFix.Get());
    isTapped = false;
}

Task<bool> GachaArrivalSceneView::Pause(double seconds)
{
    // A flag that is already set ends the wait at once, so whoever starts a step has to clear
    // isTapped first.
    return engine::WaitUntil([this] { return isTapped || isSkipped; }, engine::Within(seconds),
                             DestroyToken());
}

Task<> GachaArrivalSceneView::ShowOpening(const MstGachaArrival& arrival)
{
    // With five faces and three cards, the last two faces are hidden. Cards beyond the number of
    // faces don't appear here.
    for (std::size_t i = 0; i < faces.size(); ++i) {
        const bool isTaken = i < arrival.CharacterCardIds.size();
        faces[i]->GetNode().SetActive(isTaken);
        if (isTaken)
            faces[i]->SetInfo(arrival.CharacterCardIds[i]);
    }
    audio->StopBGM(0.7F);
    gachaFix->GetNode().SetActive(false); // The last card of the gacha before.
    ShowStep(opening);
    constexpr int untilTap = 1130;
    // Taps count again after 1.13 seconds, when the delay below ends. The division is by 1000.0
    // because whole numbers would give 1.
    nextTap = engine::Loop::Get().Time() + untilTap / 1000.0;
    audio->PlaySE("local_se", "gacha_arrival_open");
    co_await engine::Delay(untilTap, DestroyToken());
    audio->PlaySE("local_se", "gacha_tap");
    co_await Pause(0.37);
    engine::WithoutResult(
        audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = "gacha_arrival_bgm", .loop = true}))
        .Forget();
}

Task<> GachaArrivalSceneView::ShowCard(CharacterCardId id)
{
    const Gacha::GachaResultData card = Gacha::GachaResultData::Of(*table, id, true);
    if (!card.isKnown)
        co_return;
    // The tap that sent the last card away has cancelled its token; the next voice needs a fresh
    // one.
    shownCard.Renew();
    // The opening stays until the first card covers it.
    cardFix->SetActive(true);
    skipBtn->GetNode().SetActive(true);
    isTapped = false;
    if (card.cardRarityCode >= CardRarityCode::SSR)
        co_await PlayCutIn(id);
    // A tap during the film sends the whole card away, still picture included. The film remains in
    // shownFilm until something covers it.
    if (isTapped || isSkipped)
        co_return;
    // The exchange empties the member before the wait, so the same film isn't stopped a second
    // time.
    co_await StopFilm(std::exchange(shownFilm, {}));
    opening->SetActive(false);
    gachaFix->GetNode().SetActive(false); // Its animations begin anew.
    gachaFix->GetNode().SetActive(true);
    gachaFix->Init(card);
    co_await Pause(2.333);
}

Task<> GachaArrivalSceneView::StopFilm(Ref<MoviePlayer> last)
{
    if (last)
        co_await movieManager->StopMovie(last, true);
}

/// The movie with the card's voice, for the rarest. It ends with the player's tap, and is seen until
/// something else is.
Task<> GachaArrivalSceneView::PlayCutIn(CharacterCardId id)
{
    const std::string film = gachaUtil->GetCharacterCardAnimationFileName(id);
    // Without a film the card isn't lost: ShowCard goes on to its still picture.
    if (!MovieSearcher::HasMovie(film))
        co_return;
    const Ref<MoviePlayer> movie =
        co_await movieManager->PrepareMovie({.MoviesToPlay = {{film}}}, movieTransform, DestroyToken(), {});
    if (!movie)
        co_return;
    co_await movieManager->PlayMovie(movie);
    opening->SetActive(false);
    // The new film already plays when the old one is stopped, so there is no gap between them. The
    // exchange keeps the new one and hands over the old.
    co_await StopFilm(std::exchange(shownFilm, movie));
    audio->PlaySE("local_se", "gacha_chance_2");
    // Not awaited here; the last wait of this method asks it whether the film is over.
    const Task<> end = engine::WithoutResult(movieManager->WaitUntilMovieFinished(movie, DestroyToken()));
    // At most one card's voice sheet is kept, and voiceSheet names it. OnDestroy removes the last
    // one.
    if (!voiceSheet.empty())
        audio->RemoveCueSheet(voiceSheet);
    voiceSheet = Util::GetCardVoiceCueSheetName(id);
    co_await audio->AddCueSheet({voiceSheet, voiceSheet + ".acb", ""}, true, true, DestroyToken());
    co_await Pause(1.2);
    // Whoever taps within the first 1.2 seconds doesn't hear the voice start. Later taps stop it
    // through the token.
    if (!isTapped && !isSkipped)
        audio->PlayVoiceWithInfo(voiceSheet, "card_vo_gacha", {}, true, shownCard.Token());
    co_await engine::WaitUntil([&] { return isTapped || isSkipped || end.IsDone(); }, DestroyToken());
}

Task<> GachaArrivalSceneView::ShowTogether(const MstGachaArrival& arrival)
{
    picture.Show(lineupImage, std::string(arrival.ImageFileName));
    // The picture of all the cards can't be skipped; it comes even after a skip and waits for a
    // tap.
    skipBtn->GetNode().SetActive(false);
    transition->SetActive(true);
    audio->PlaySE("local_se", "gacha_arrival_next");
    co_await engine::Delay(400, DestroyToken());
    audio->PlaySE("local_se", "gacha_arrival_lineup");
    co_await engine::Delay(233, DestroyToken());
    // The change happens 633 ms after the transition starts, 400 and then 233, while the
    // transition is still shown over it.
    ShowStep(lineup);
    co_await StopFilm(std::exchange(shownFilm, {}));
    co_await engine::Delay(700, DestroyToken());
    transition->SetActive(false);
    // Taps made during the transition are forgotten. The wait looks at isTapped alone, since
    // isSkipped may still be set from the cards.
    isTapped = false;
    co_await engine::WaitUntil([this] { return isTapped; }, DestroyToken());
}

} // namespace k7n::Home
