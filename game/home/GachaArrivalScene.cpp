#include "game/home/GachaArrivalScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Home.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/Gacha.h"
#include "client/ui/MainButton.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Gacha.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <set>

namespace k7n::Home {

using engine::Tweens;

REGISTER_COMPONENT(GachaArrivalSceneView, View, screenBtn, skipBtn, opening, cardFix, lineup, movieTransform,
                   cardIllust, cardTexts, rarityText, characterText, cardText, lineupImage)
REGISTER_COMPONENT(GachaArrivalSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr std::string_view ArrivedKey = "gacha_arrival_infos";

} // namespace

void GachaArrivalSceneModel::AfterBind()
{
    Model::AfterBind();
    OnStart();
}

Task<> GachaArrivalSceneModel::Leave()
{
    const Ref<IPresenter> below = container.Resolve<ParentPresenter>().Presenter();
    co_await HistoryManager::ReturnScene(false, true);
    if (auto* home = dynamic_cast<IHomeScenePresenter*>(below.Get()))
        home->AfterGachaArrival();
}

void GachaArrivalSceneView::Initialize()
{
    screenBtn->clickSE = skipBtn->clickSE = CommonSE::Select;
    screenBtn->OnClick.Set(Bind(this, [this] { isTapped = true; }));
    skipBtn->OnClick.Set(Bind(this, [this] { isSkipped = true; }));
    ShowStep(nullptr);
}

void GachaArrivalSceneView::OnDestroy()
{
    if (AudioManager* manager = AudioManager::Instance; manager && !voiceSheet.empty())
        manager->RemoveCueSheet(voiceSheet);
    View::OnDestroy();
}

Task<> GachaArrivalSceneView::Run()
{
    const auto arrivals = sceneDataPack->GetData<GachaArrivalSceneDataPack>().gachaArrivalList;
    std::set<CharacterCardId> shown;
    for (const MstGachaArrival& arrival : arrivals) {
        isSkipped = false;
        // What can't be shown counts as told: it must not stop the others, or come back each day.
        try {
            co_await ShowOpening();
            for (const CharacterCardId card : arrival.CharacterCardIds) {
                if (!isSkipped && shown.insert(card).second)
                    co_await ShowCard(card);
            }
            co_await ShowTogether(arrival);
        } catch (const engine::OperationCanceled&) {
            throw;
        } catch (const std::exception& e) {
            engine::LogWarning(std::string("a gacha can't introduce itself: ") + e.what());
        }
        shown.insert(arrival.CharacterCardIds.begin(), arrival.CharacterCardIds.end());
        auto arrived = Util::LoadList<GachaGroupId>(ArrivedKey);
        if (std::ranges::count(arrived, arrival.GachaGroupId) == 0)
            arrived.push_back(arrival.GachaGroupId);
        Util::SaveList(ArrivedKey, arrived);
    }
    OnClose();
}

void GachaArrivalSceneView::ShowStep(engine::Node* step)
{
    for (engine::Node* node : {opening.Get(), cardFix.Get(), lineup.Get()})
        node->SetActive(node == step);
    skipBtn->GetNode().SetActive(step == cardFix.Get());
    isTapped = false;
}

Task<> GachaArrivalSceneView::Pause(double seconds)
{
    const double end = engine::Loop::Get().Time() + seconds;
    return engine::WaitUntil(
        [this, end] { return isTapped || isSkipped || engine::Loop::Get().Time() >= end; }, DestroyToken());
}

Task<> GachaArrivalSceneView::ShowOpening()
{
    audio->StopBGM(0.7F);
    ShowStep(opening);
    audio->PlaySE("local_se", "gacha_arrival_open");
    co_await Pause(2);
    engine::WithoutResult(
        audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = "gacha_arrival_bgm", .loop = true}))
        .Forget();
}

Task<> GachaArrivalSceneView::ShowCard(CharacterCardId id)
{
    const MstCharacterCard& card = table->MstCharacterCardTable->FindByCharacterCardId(id);
    ShowStep(cardFix);
    cardTexts->SetAlpha(0);
    cardIllust->SetCharacterCard(id, CardIllustType::FullScreen, false);
    co_await cardIllust->WaitLoadIllust();
    if (card.CardRarityCode >= CardRarityCode::SSR)
        co_await PlayCutIn(id);
    if (isTapped || isSkipped)
        co_return;
    constexpr std::array rarities{"", "R", "SR", "SSR"};
    rarityText->SetText(rarities.at(static_cast<std::size_t>(card.CardRarityCode)));
    characterText->SetText(characterUtil->GetCharacterJpnName(card.CharacterId));
    cardText->SetText(card.CharacterCardName);
    audio->PlaySE("local_se", "gacha_chance_2");
    Tweens::Fade(cardTexts, 1, 0.3F);
    co_await Pause(3);
}

/// The movie with the card's voice, for the rarest.
Task<> GachaArrivalSceneView::PlayCutIn(CharacterCardId id)
{
    const std::string film = gachaUtil->GetCharacterCardAnimationFileName(id);
    const Ref<MoviePlayer> movie =
        co_await movieManager->PrepareMovie({.MoviesToPlay = {{film}}}, movieTransform, DestroyToken(), {});
    if (!movie)
        co_return;
    if (!std::filesystem::exists(MovieSearcher::GetMoviePath(film)))
        co_return co_await movieManager->StopMovie(movie, true);
    co_await movieManager->PlayMovie(movie);
    if (!voiceSheet.empty())
        audio->RemoveCueSheet(voiceSheet);
    voiceSheet = Util::GetCardVoiceCueSheetName(id);
    co_await audio->AddCueSheet({voiceSheet, voiceSheet + ".acb", ""}, true, true, DestroyToken());
    co_await Pause(0.8);
    if (!isTapped && !isSkipped)
        audio->PlayVoiceWithInfo(voiceSheet, "card_vo_gacha", {}, true, DestroyToken());
    co_await Pause(3);
    if (movie)
        co_await movieManager->StopMovie(movie, true);
}

Task<> GachaArrivalSceneView::ShowTogether(const MstGachaArrival& arrival)
{
    picture.Show(lineupImage, std::string(arrival.ImageFileName));
    ShowStep(lineup);
    audio->PlaySE("local_se", "gacha_arrival_lineup");
    co_await engine::Delay(700, DestroyToken());
    isTapped = false;
    co_await engine::WaitUntil([this] { return isTapped; }, DestroyToken());
}

} // namespace k7n::Home
