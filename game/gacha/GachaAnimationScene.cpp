/*
 * Stages a gacha draw: a curtain with an opening film, a board that announces the cards, then the
 * films and the panel of one card after another. The model turns the results into card data and a
 * staging, and the view runs through the steps in one long coroutine. Taps and skips are mere
 * counters; a step remembers the count at its start and goes on when it has changed. One film is
 * held at a time, and the old one stays until the new one or the next picture is in place, so that
 * no gap shows.
 */
#include "game/gacha/GachaAnimationScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/services/Gacha.h"
#include "client/media/AudioManager.h"
#include "client/media/MovieManager.h"
#include "client/media/VibrationUtil.h"
#include "client/ui/MainButton.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Gacha.h"
#include "schema/messages/Cards.h"

#include <algorithm>

namespace k7n::Gacha {

using engine::Ease;
using engine::Tweens;

REGISTER_COMPONENT(TouchAnnounceIcon, engine::Component, plain, sr, ssr)
REGISTER_COMPONENT(GachaAnimationSceneView, View, touch, skipButton, movieTransform, flash, opening,
                   openingHint, promises, leftCurtain, rightCurtain, butterflies, announce, count, text,
                   iconParent, gachaFix)
REGISTER_COMPONENT(GachaAnimationSceneLifeTimeScope, MVPLifetimeScope)

namespace {

/// What goes wrong with a film or a voice is no reason to stop.
Task<> Whatever(Task<> task)
{
    // Cancellation passes in silence and other standard exceptions are logged, so the awaiting
    // step goes on. It isn't told of the failure and has to look for itself whether there is a
    // film.
    try {
        co_await task;
    } catch (const engine::OperationCanceled&) {
    } catch (const std::exception& error) {
        engine::LogWarning(std::string("the draw goes on without: ") + error.what());
    }
}

} // namespace

void GachaAnimationSceneLifeTimeScope::Configure(Container& builder)
{
    MVPLifetimeScope::Configure(builder);
    builder.Register<VibrationUtil, IVibrationUtil>(engine::Lifetime::Single);
}

// The board's places

void TouchAnnounceIcon::Clear()
{
    // Only the two higher marks are put out; the plain one keeps its state.
    for (engine::Node* mark : {sr.Get(), ssr.Get()})
        mark->SetActive(false);
}

void TouchAnnounceIcon::Show(StaffAnnounceIconType type)
{
    engine::Node* mark = type == StaffAnnounceIconType::SSR  ? ssr.Get()
                         : type == StaffAnnounceIconType::SR ? sr.Get()
                                                             : plain.Get();
    mark->SetActive(true);
    // The mark starts too large, the higher ones more so, and shrinks to 1. OutBack overshoots, so
    // it dips a little below 1 before it settles.
    mark->SetScale(type == StaffAnnounceIconType::None ? 1.25F : 2.2F);
    Tweens::Scale(mark, 1, 0.22F).SetEase(Ease::OutBack);
}

// The model

Task<> GachaAnimationSceneModel::LoadSceneResource()
{
    std::vector<CharacterCardId> cards;
    for (const auto& result : Pack().resultList)
        cards.push_back(result->CharacterCardId);
    // A failed preload doesn't keep the screen from starting.
    return Whatever(gachaUtil->GachaAnimationResourceLoad(std::move(cards)));
}

void GachaAnimationSceneModel::AfterBind()
{
    std::vector<GachaResultData> cards;
    std::vector<CardRarityCode> rarities;
    // Cards and rarities keep the order of the results, which is also the order in which they are
    // shown.
    for (const auto& result : Pack().resultList) {
        cards.push_back(GachaResultData::Of(*table, result->CharacterCardId, result->IsNew));
        rarities.push_back(cards.back().cardRarityCode);
    }
    // The button may be missing from the table. The staging is then told that no special effect is
    // promised.
    const auto* button = table->MstGachaButtonTable->TryFindByGachaButtonId(Pack().gachaButtonId);
    OnStartGachaAnimation(
        std::move(cards),
        std::make_shared<GachaStaging>(std::move(rarities), button && button->IsAlwaysSpecialEffect),
        Pack().openType);
    Model::AfterBind();
}

void GachaAnimationSceneModel::Close()
{
    LeaveScreen().Forget();
}

// The view

void GachaAnimationSceneView::Initialize()
{
    // A tap is only counted. It has an effect if WaitForTap is watching the counter at that
    // moment.
    touch->OnClick.Set(Bind(this, [this] { ++taps; }));
    skipButton->OnClick.Set(Bind(this, &GachaAnimationSceneView::SkipAnimation));
    skipButton->GetNode().SetActive(false);
    announce->SetActive(false);
    gachaFix->GetNode().SetActive(false);
    for (const auto& butterfly : butterflies)
        butterfly->SetActive(false);
}

void GachaAnimationSceneView::OnDestroy()
{
    // Pending voices are cancelled before the cue sheets they would play from are removed.
    voices.Cancel();
    for (const std::string& sheet : cueSheetList)
        audio->RemoveCueSheet(sheet);
    View::OnDestroy();
}

void GachaAnimationSceneView::StartAnimation(std::vector<GachaResultData> cards,
                                             std::shared_ptr<GachaStaging> chosen,
                                             GachaAnimationOpenType openType)
{
    // Both fields must be filled before the two tasks start, since these read them. The voices
    // load beside the show and don't hold it up.
    gachaResultDataList = std::move(cards);
    staging = std::move(chosen);
    AddVoices().Forget();
    Run(openType).Forget();
}

/// During the first film it leads to the board; from then on only the SSR cards come that weren't seen yet.
void GachaAnimationSceneView::SkipAnimation()
{
    // The new count wakes the waits that compare it. A skip in the opening film finds hasBoard
    // unset and leads to the board with no card left out; a skip on the board or on a card sets
    // isOnlyBest.
    ++skips;
    voices.Renew();
    isOnlyBest = hasBoard;
}

Task<> GachaAnimationSceneView::Run(GachaAnimationOpenType openType)
{
    // A replay goes straight to the cards. hasBoard isn't set on this way, so a skip passes over
    // the card at hand and not over the lesser ones after it.
    const bool isReplay = openType == GachaAnimationOpenType::StaffData;
    opening->SetActive(!isReplay);
    if (!isReplay) {
        co_await OpenCurtain(openType);
        // Set before the board appears, so that a skip on the board itself already counts as one
        // for the cards.
        hasBoard = true;
        co_await ShowBoard();
    }
    for (std::size_t i = 0; i < gachaResultDataList.size(); ++i) {
        // Asked anew for each card, as the skip may come in the middle. For R, SSR, SR, SSR with a
        // skip at the first, the cards at index 1 and 3 follow.
        if (!isOnlyBest || gachaResultDataList[i].cardRarityCode == Rarity::SSR)
            co_await ShowCharacter(i);
    }
    OnClose();
}

Task<> GachaAnimationSceneView::Pause(double seconds)
{
    // The count is taken when the pause begins, so a skip from before doesn't shorten it.
    co_await engine::WaitUntil([this, skipped = skips] { return skips != skipped; }, engine::Within(seconds),
                               DestroyToken());
}

Task<> GachaAnimationSceneView::WaitForTap(double earliest)
{
    // Skips are counted from the start, taps only after the pause. With 1.2, a tap at 0.5 seconds
    // is lost and one at 1.3 goes on, while a skip at 0.5 ends the wait at once.
    const int skipped = skips;
    co_await Pause(earliest);
    const int before = taps;
    co_await engine::WaitUntil([&] { return taps != before || skips != skipped; }, DestroyToken());
}

void GachaAnimationSceneView::PlaySE(std::string_view cue)
{
    audio->PlaySE("local_se", cue);
}

void GachaAnimationSceneView::PlayMusic(std::string cue)
{
    engine::WithoutResult(audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = std::move(cue)})).Forget();
}

void GachaAnimationSceneView::Flash(const engine::Color& color)
{
    flash->SetColor(color);
    flash->SetAlpha(1);
    // An earlier fade may still be running; it must end before the new one starts, or both would
    // drive the alpha.
    Tweens::Kill(flash);
    Tweens::Fade(flash.Get(), 0, 0.5F);
}

// The opening

Task<> GachaAnimationSceneView::OpenCurtain(GachaAnimationOpenType openType)
{
    audio->StopBGM();
    // Promise counts from 1, so 1 lights promises[0]. For 0 or a number beyond the row, at()
    // throws.
    promises.at(static_cast<std::size_t>(staging->Promise()) - 1)->SetActive(true);
    co_await WaitForTap(1.2);
    PlaySE("gacha_tap");
    Tweens::Scale(openingHint.Get(), 1.5F, 0.3F).SetEase(Ease::InQuad);
    Tweens::Fade(openingHint->GetOrAdd<engine::CanvasGroup>(), 0, 0.3F).SetEase(Ease::InQuad);
    // From here on there is a film to skip; before the first tap there is none.
    skipButton->GetNode().SetActive(true);
    const Opening chosen = staging->ChooseOpening(openType);
    const int pulses = staging->ChooseVibrations();
    // A single pulse has a vibration of its own; other numbers go to GachaVibration.
    pulses == 1 ? vibrationUtil->PlayPuzzleSpMaxVibration().Forget() : vibrationUtil->GachaVibration(pulses);
    const int flying = staging->ChooseButterflies();
    co_await StartMovie(chosen.movie);

    // Who skips the film misses its music, unless that is the special one.
    const auto playMusic = [&] {
        PlayMusic(skips == 0 || chosen.isSpecial ? chosen.music : "gacha_bgm_pattern_loop");
    };
    playMusic();
    Flash(chosen.isSpecial ? engine::Color::FromRgb(0xFFE9A8) : engine::Color::FromRgb(0xFFFFFF));
    const float away = 1000;
    Tweens::MoveX(leftCurtain, -away, 0.9F).SetEase(Ease::InOutQuad);
    Tweens::MoveX(rightCurtain, away, 0.9F).SetEase(Ease::InOutQuad).OnComplete([this] {
        opening->SetActive(false);
    });
    // Shows the first ones up to the chosen number; 0 leaves them hidden.
    for (std::size_t i = 0; i < butterflies.size(); ++i)
        butterflies[i]->SetActive(static_cast<int>(i) < flying);
    // A film skipped while it was loading isn't watched. One that did come stays until the board
    // is up.
    if (skips == 0)
        co_await WatchMovie();
    for (const auto& butterfly : butterflies)
        butterfly->SetActive(false);
    // Since the skip, playMusic chooses differently: ordinary music gives way to the loop, and the
    // special music is asked for again.
    if (skips != 0)
        playMusic();
}

Task<> GachaAnimationSceneView::ShowBoard()
{
    // After an early skip the curtains may still be moving, and their own end would hide the
    // opening too late.
    opening->SetActive(false);
    Flash(engine::Color::FromRgb(0xFFFFFF));
    const Board board = staging->ChooseBoard();
    count->GetNode().SetActive(!board.count.empty());
    count->SetText(board.count);
    text->SetText(board.words);
    if (board.count.empty()) { // Three lines take the number's place, too.
        text->SetFontSize(125);
        text->SetLineSpacing(-44);
        text->GetNode().SetAnchoredPosition({0, 210});
    }
    const std::size_t cards = gachaResultDataList.size();
    for (std::size_t i = 0; i < iconParent.size(); ++i) {
        iconParent[i]->GetNode().SetActive(i < cards);
        iconParent[i]->Clear();
        // The distance from the middle, in places. With five cards the first has -2 and so lies at
        // x -284, y -4.8, turned by 2.4; the third has 0 and stands upright in the centre.
        const float place = static_cast<float>(i) - static_cast<float>(cards - 1) / 2;
        iconParent[i]->GetNode().SetAnchoredPosition({place * 142, -place * place * 1.2F}); // As in a hand.
        iconParent[i]->GetNode().SetAngle(-1.2F * place);
    }
    announce->SetActive(true);
    // The film goes only now that the board stands in front.
    EndMovie();
    const int skipped = skips;
    // A point in time, not a length, so the icons' own time counts towards it. Ten cards take
    // about 0.4 + 10 * 0.09 = 1.3 seconds, which leaves 0.7 before a tap is heard.
    const double earliestTap = engine::Loop::Get().Time() + 2;
    co_await Pause(0.4);
    // Cards beyond the places on the board get no icon, and a skip ends the row.
    for (std::size_t i = 0; i < std::min(cards, iconParent.size()) && skips == skipped; ++i) {
        iconParent[i]->Show(staging->ChooseIcon(gachaResultDataList[i].cardRarityCode, board));
        co_await Pause(0.09);
    }
    if (skips == skipped)
        co_await WaitForTap(earliestTap - engine::Loop::Get().Time());
    PlaySE("gacha_tap");
    Flash(engine::Color::FromRgb(0xFFFFFF));
    announce->SetActive(false);
}

// The cards

Task<> GachaAnimationSceneView::ShowCharacter(std::size_t index)
{
    const GachaResultData card = gachaResultDataList[index];
    const int skipped = skips;
    // An R card has no film and comes straight to its panel.
    if (card.cardRarityCode != Rarity::R)
        co_await PlayMovies(card);
    // A card that is left out counts as seen.
    if (skips != skipped)
        co_return EndMovie();
    engine::Node& panel = gachaFix->GetNode();
    panel.SetActive(false); // Its animations begin anew.
    panel.SetActive(true);
    gachaFix->Init(card, static_cast<int>(gachaResultDataList.size()), static_cast<int>(index));
    // Until the panel is filled, the last picture of the film covers it.
    EndMovie();
    co_await WaitForTap(1.2);
    panel.SetActive(false);
}

Task<> GachaAnimationSceneView::PlayMovies(const GachaResultData& card)
{
    const int skipped = skips;
    // SR and SSR cards share this first film, which belongs to the character group; an SSR card
    // has a second one of its own. The skip is asked after each wait, so that no sound or flash
    // follows a film that was passed over.
    co_await StartMovie(gachaUtil->GetCharacterGroupAnimationFileName(card.characterCardId));
    if (skips != skipped)
        co_return;
    PlaySE("gacha_chance_1");
    co_await WatchMovie();
    if (card.cardRarityCode != Rarity::SSR || skips != skipped)
        co_return;
    co_await StartMovie(gachaUtil->GetCharacterCardAnimationFileName(card.characterCardId));
    if (skips != skipped)
        co_return;
    PlaySE("gacha_chance_2");
    Flash(engine::Color::FromRgb(0xFFFFFF));
    vibrationUtil->PlayPuzzleSpMaxVibration().Forget();
    // Runs beside the film. It starts after StartMovie has returned, so its delay doesn't include
    // the loading.
    PlayVoice(card.characterCardId).Forget();
    co_await WatchMovie();
}

// Films

/// Ends when the film is seen. One that can't be had in a moment is left out. The film before stays until
/// then.
Task<> GachaAnimationSceneView::StartMovie(std::string name)
{
    // Without a name there is nothing to load, but the film before must still go.
    if (name.empty())
        co_return EndMovie();
    const int skipped = skips;
    engine::CancellationSource loading = engine::CancellationSource::Linked({DestroyToken()});
    // Whoever comes later than this screen's end still finds a place for the film.
    const auto made = std::make_shared<Ref<MoviePlayer>>();
    // The lambda captures nothing and gets what it needs as parameters. They are kept in the
    // coroutine, whereas captures would die with the lambda when StartMovie returns, and the task
    // may still be running then.
    const auto start = [](Ref<IMovieManager> manager, Task<Ref<MoviePlayer>> preparing, std::string film,
                          std::shared_ptr<Ref<MoviePlayer>> player) -> Task<> {
        const Ref<MoviePlayer> prepared = co_await preparing;
        if (!prepared)
            co_return;
        // The player is given back and made stays empty, so nothing is shown and WatchMovie
        // returns at once.
        if (!MovieSearcher::HasMovie(film))
            co_return prepared->DestroyPlayer();
        *player = prepared;
        // The player has been handed over before this wait, so a film that is slow to start still
        // becomes the shown one, and EndMovie can destroy it.
        co_await manager->PlayMovie(prepared);
    };
    const Task<> started = Whatever(start(&*movieManager,
                                          movieManager->PrepareMovie({.MoviesToPlay = {MovieToPlay(name)}},
                                                                     movieTransform, loading.Token(), {}),
                                          name, made));
    constexpr double patience = 4;
    // Three things end the wait: the film runs or has failed, the player skips, or patience is
    // over.
    co_await engine::WaitUntil([&] { return started.IsDone() || skips != skipped; }, engine::Within(patience),
                               DestroyToken());
    // Stops a loading that has taken too long. Then the old film goes and the new one, or none,
    // takes its place.
    loading.Cancel();
    EndMovie();
    shownMovie = *made;
}

/// To its end, or until the player skips it.
Task<> GachaAnimationSceneView::WatchMovie()
{
    // Callers need not ask whether StartMovie brought a film.
    if (!shownMovie)
        co_return;
    engine::CancellationSource watching = engine::CancellationSource::Linked({DestroyToken()});
    const Task<> end =
        Whatever(engine::WithoutResult(movieManager->WaitUntilMovieFinished(shownMovie, watching.Token())));
    const int skipped = skips;
    co_await engine::WaitUntil([&] { return end.IsDone() || skips != skipped; }, DestroyToken());
    // After a skip this ends the wait for the film, not the film itself; EndMovie or the next
    // StartMovie removes that.
    watching.Cancel();
}

void GachaAnimationSceneView::EndMovie()
{
    // The field is emptied before the player is destroyed, so a second call finds nothing, and
    // calling this without a film does no harm.
    if (const auto movie = std::exchange(shownMovie, {}))
        movie->DestroyPlayer();
}

// Voices

Task<> GachaAnimationSceneView::AddVoices()
{
    // Walks over a copy, because the loop is suspended while a sheet loads and must not depend on
    // the field meanwhile.
    for (const GachaResultData& card : std::vector<GachaResultData>(gachaResultDataList)) {
        if (card.cardRarityCode != Rarity::SSR)
            continue;
        const std::string sheet = Util::GetCardVoiceCueSheetName(card.characterCardId);
        // Noted before the loading, so that OnDestroy also removes a sheet whose loading was
        // interrupted.
        cueSheetList.push_back(sheet);
        co_await Whatever(audio->AddCueSheet({sheet, sheet + ".acb", ""}, true, true, DestroyToken()));
    }
}

/// In the middle of the film.
Task<> GachaAnimationSceneView::PlayVoice(CharacterCardId card)
{
    // Taken once at the start: a skip renews the source, but this voice keeps the old token. If
    // that is cancelled during the delay, the voice isn't played.
    const CancellationToken token = voices.Token();
    co_await engine::Delay(1200, token);
    audio->PlayVoice(Util::GetCardVoiceCueSheetName(card), "card_vo_gacha", {}, true, token);
}

} // namespace k7n::Gacha
