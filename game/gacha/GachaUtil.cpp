/*
 * Prepares what the gacha screens need: it remembers which gachas the player has seen, loads films
 * and pictures ahead of their use, and builds film names and the detail page from the master
 * tables. The loaders first collect names without duplicates and then await one group of files
 * after another, so they finish only when the last group is through. Ids that the tables don't
 * know add no film and give empty strings.
 */
#include "game/gacha/GachaUtil.h"

#include "client/assets/FetchAhead.h"
#include "client/assets/FileNames.h"
#include "client/assets/LoadFiles.h"
#include "client/assets/Resources.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Home.h"
#include "client/user/UserData.h"
#include "engine/draw/Texture.h"
#include "engine/io/Json.h"
#include "game/gacha/GachaStaging.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Gacha.h"
#include "schema/messages/Gacha.h"

#include <algorithm>
#include <array>

namespace k7n {

namespace {

// Saving and reading share these two names. If either changes, lists already stored are no longer
// found and IsNewGacha answers true until the next save.
constexpr std::string_view ViewedKey = "gacha_infos";
constexpr std::string_view ViewedList = "viewedGachaIdList";

Task<> LoadMovies(std::vector<std::string> names, bool isShowLoading, CancellationToken token = {})
{
    // Film names travel through this file without their ending; it is added only here, so callers
    // must not bring it along.
    for (std::string& name : names)
        name += ".usm";
    return LoadFiles<MovieResource>(std::move(names),
                                    isShowLoading ? LoadingSign::Overlay : LoadingSign::None, token);
}

} // namespace

// Replaces the stored list instead of adding to it, so the caller has to pass every id that should
// still count as viewed.
void GachaUtil::SaveViewedGachas(const std::vector<GachaId>& gachas)
{
    engine::Json ids = engine::Json::array();
    for (const GachaId id : gachas)
        ids.push_back(static_cast<std::uint32_t>(id));
    Util::SaveString(ViewedKey, engine::Json{{ViewedList, std::move(ids)}}.dump());
}

bool GachaUtil::IsNewGacha()
{
    if (!Util::CheckPP(ViewedKey))
        return true;
    // With exceptions switched off, broken text yields a value that is no object. That, like a
    // missing or malformed list, counts as nothing viewed yet.
    const engine::Json viewed = engine::Json::parse(Util::LoadString(ViewedKey), nullptr, false);
    const auto list = viewed.is_object() ? viewed.find(ViewedList) : viewed.end();
    if (!viewed.is_object() || list == viewed.end() || !list->is_array())
        return true;
    // One unseen gacha is enough: with 3 and 5 stored and 5 and 7 in the user's table, 7 makes it
    // true. An empty user table gives false.
    return std::ranges::any_of(userData->UserGachaTable->GetAllGachaInfos(), [&](const auto& gacha) {
        return std::ranges::count(*list, engine::Json(static_cast<std::uint32_t>(gacha->OpenGachaId))) == 0;
    });
}

Task<> GachaUtil::GachaHomeResourceLoad(bool isShowLoading, CancellationToken token)
{
    std::vector<std::string> names;
    for (const auto picture : {&MstGacha::GachaBackGroundFileName, &MstGacha::GachaLogoFileName,
                               &MstGacha::GachaBannerFileName, &MstGacha::GachaStepUpFileName}) {
        for (const MstGacha& gacha : table->MstGachaTable->All())
            AddOnce(names, std::string(gacha.*picture));
    }
    // Pictures move to the front in their old order, and the returned range covers the films
    // behind them. These must be copied out before the erase, which ends the life of that range.
    const auto movies = std::ranges::stable_partition(names, [](const auto& name) { return !IsMovie(name); });
    std::vector<std::string> movieNames(movies.begin(), movies.end());
    names.erase(movies.begin(), movies.end());
    co_await LoadMovies(std::move(movieNames), isShowLoading, token);
    co_await FetchAhead<engine::Sprite>(std::move(names), isShowLoading, token);
}

Task<> GachaUtil::GachaAnimationResourceLoad(std::vector<CharacterCardId> cardList)
{
    // The opening is chosen by a tap, which is too late to wait for its film.
    std::vector<std::string> names;
    for (const Gacha::Opening& opening : Gacha::AllOpenings())
        names.push_back(opening.movie);
    for (const CharacterCardId id : cardList) {
        const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
        // An SR adds its group film; an SSR passes both checks and adds its own cut-in as well.
        // Lower cards add nothing.
        if (card && card->CardRarityCode >= CardRarityCode::SR)
            AddOnce(names, GetCharacterGroupAnimationFileName(id));
        if (card && card->CardRarityCode == CardRarityCode::SSR)
            AddOnce(names, GetCharacterCardAnimationFileName(id));
    }
    co_await LoadMovies(std::move(names), true);
    // The whole list goes on, whatever the rarity, and is moved only now because the loop above
    // still reads it.
    co_await backgroundUtil->LiveClipResourceLoad(std::move(cardList));
}

Task<> GachaUtil::GachaArrivalAnimationResourceLoad(std::vector<CharacterCardId> cardList,
                                                    std::vector<std::string> ImageList)
{
    std::vector<CharacterCardId> best;
    std::vector<std::string> movies;
    for (const CharacterCardId id : cardList) {
        const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
        // Only the first copy of each known SSR gets through, so drawing the same one twice asks
        // for a single clip and film.
        if (!card || card->CardRarityCode != CardRarityCode::SSR || std::ranges::count(best, id) > 0)
            continue;
        best.push_back(id);
        AddOnce(movies, GetCharacterCardAnimationFileName(id));
    }
    std::vector<std::string> pictures;
    for (std::string& name : ImageList)
        AddOnce(pictures, std::move(name));
    co_await backgroundUtil->LiveClipResourceLoad(std::move(best));
    co_await LoadMovies(std::move(movies), true);
    co_await LoadFiles<engine::Sprite>(std::move(pictures));
}

std::string GachaUtil::GetCharacterGroupAnimationFileName(CharacterCardId id)
{
    constexpr std::array names{"mainoffce", "simulation", "administrative", "watchdog", "nagotiation", "st"};
    const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    const auto* character =
        card ? table->MstCharacterTable->TryFindByCharacterId(card->CharacterId) : nullptr;
    // Group codes count from 1, so 0 can stand for an unknown card or character. Code 2 gives
    // "mov_gacha_group_simulation"; codes beyond the table give an empty name.
    const std::size_t group = character ? static_cast<std::size_t>(character->CharacterGroupCode) : 0;
    return group >= 1 && group <= names.size() ? std::string("mov_gacha_group_") + names[group - 1]
                                               : std::string();
}

std::string GachaUtil::GetCharacterCardAnimationFileName(CharacterCardId id)
{
    // The table is asked only whether the card exists; rarity is left to the callers. Card 120
    // gives "card_gacha_cutin_120".
    return table->MstCharacterCardTable->TryFindByCharacterCardId(id)
               ? "card_gacha_cutin_" + std::to_string(static_cast<std::uint32_t>(id))
               : std::string();
}

std::string GachaUtil::GetGachaDetailPage(GachaId id)
{
    const MstGacha* gacha = table->MstGachaTable->TryFindByGachaId(id);
    const auto* detail =
        gacha ? table->MstGachaDetailTable->TryFindByGachaDetailId(gacha->GachaDetailId) : nullptr;
    // The page text comes from the gacha's detail row, and each "{0}" in it gives way to the card
    // list written for its lottery group. If the gacha or its detail row is missing, the page is
    // empty.
    return detail ? Util::ReplaceAll(std::string(detail->FileDesc), "{0}",
                                     cardList.Write(gacha->GachaLotteryGroupId))
                  : std::string();
}

} // namespace k7n
