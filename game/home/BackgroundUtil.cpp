/*
 * Answers which files and names belong to a home background and loads such files before they are
 * needed. Names that depend on the hour go through DetailForNow, which picks a table row by the
 * phone's local time; the others are read straight from their tables. The loading methods first
 * gather file names from the user's data or the caller's list and then wait for the loads.
 * BackgroundResourceLoad swallows failed loads, while the other two let them reach the caller.
 */
#include "game/home/BackgroundUtil.h"

#include "client/assets/FetchAhead.h"
#include "client/assets/FileNames.h"
#include "client/assets/LoadFiles.h"
#include "client/assets/Resources.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/master/SystemTables.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "engine/device/Phone.h"
#include "engine/draw/Texture.h"
#include "engine/models/PuppetAsset.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Home.h"
#include "schema/messages/Player.h"

#include <algorithm>

namespace k7n {

namespace {

// The text with this number holds the place "{0}", into which the background's name is put.
constexpr int NameText = 100059;

// An empty list gives a task with nothing to do, so LoadFiles is never called without names.
template <class T>
Task<> Fetch(std::vector<std::string> names)
{
    return names.empty() ? Task<>() : LoadFiles<T>(std::move(names));
}

} // namespace

TimeDivisionId BackgroundUtil::GetTimeDivisionId() const
{
    return GetBackgroundTimeDivision(*table, engine::Phone::Get().system->LocalTime());
}

// Two passes over the rows: the first seeks the present time division, the second the zero id,
// which marks a row for any other time. With the division 3 and rows marked {0} and {3}, the
// second row wins although it comes later. If neither pass finds a row the result is null, and the
// callers turn that into an empty name.
const MstBackgroundDetail* BackgroundUtil::DetailForNow(BackgroundId id) const
{
    const auto details = table->MstBackgroundDetailTable->FindByBackgroundId(id);
    for (const TimeDivisionId wanted : {GetTimeDivisionId(), TimeDivisionId{}}) {
        for (const MstBackgroundDetail& detail : details) {
            if (std::ranges::count(detail.TimeDivisionIds, wanted) > 0)
                return &detail;
        }
    }
    return nullptr;
}

std::string BackgroundUtil::GetHomeBackgroundFileName(BackgroundId id)
{
    const MstBackgroundDetail* detail = DetailForNow(id);
    return detail ? std::string(detail->BackgroundDetailFileName) : std::string();
}
std::string BackgroundUtil::GetHomeBackgroundFileName(BackgroundDetailId id)
{
    return std::string(
        table->MstBackgroundDetailTable->FindByBackgroundDetailId(id).BackgroundDetailFileName);
}
std::string BackgroundUtil::GetHomeLightingFileName(BackgroundId id)
{
    const MstBackgroundDetail* detail = DetailForNow(id);
    return detail ? std::string(detail->LightingFileName) : std::string();
}
std::string BackgroundUtil::GetHomeBackgroundIconFileName(BackgroundId id)
{
    return std::string(table->MstHomeBackgroundTable->FindByBackgroundId(id).IconFileName);
}
std::string BackgroundUtil::GetHomeBackgroundName(BackgroundId id, bool isSetFormat)
{
    const std::string name(table->MstBackgroundTable->FindByBackgroundId(id).BackgroundName);
    return isSetFormat ? Util::ReplaceAll(textUtil->GetText(NameText), "{0}", name) : name;
}

// Fetching ahead

Task<> BackgroundUtil::BackgroundResourceLoad()
{
    // Rows for all times of the day are gathered, not just the present one, so the files are there
    // when the time division changes.
    std::vector<std::string> pictures;
    std::vector<std::string> lights;
    for (const auto& info : userData->HomeBackgroundInfos) {
        for (const MstBackgroundDetail& detail :
             table->MstBackgroundDetailTable->FindByBackgroundId(info->BackgroundId)) {
            AddOnce(pictures, std::string(detail.BackgroundDetailFileName));
            AddOnce(lights, std::string(detail.LightingFileName));
        }
    }
    engine::LogInfo("=============== ファイルロードの開始 ===============");
    for (const std::string& name : pictures)
        engine::LogInfo("FileName : " + name);
    for (const std::string& name : lights)
        engine::LogInfo("LightFileName : " + name);
    std::vector<Task<>> loads{FetchAhead<engine::Sprite>(std::move(pictures), false, {})};
    // The names are moved out here and in the line above, which is why they are logged before.
    // Nothing may read either list afterwards.
    for (std::string& name : lights)
        loads.push_back(engine::WithoutResult(ResourceManager::LoadAsync<ColorSetResource>(std::move(name))));
    // Whoever waits for this goes on, whatever couldn't be had.
    for (const Task<>& load : loads) {
        // The try stands inside the loop, so one failed load is logged and the remaining ones are
        // still waited for.
        try {
            co_await load;
        } catch (const std::exception& e) {
            engine::LogWarning(std::string("a background couldn't be fetched: ") + e.what());
        }
    }
    engine::LogInfo("=============== ファイルロードの終了 ===============");
}

Task<> BackgroundUtil::LiveClipResourceLoad(std::vector<CharacterCardId> cardList)
{
    std::vector<std::string> pictures;
    std::vector<std::string> movies;
    for (const CharacterCardId id : cardList) {
        // A zero id stands for a place without a card and is skipped before the table is asked.
        if (id == CharacterCardId{})
            continue;
        const MstCharacterCard& card = table->MstCharacterCardTable->FindByCharacterCardId(id);
        AddOnce(pictures, std::string(card.CharacterCardFileName));
        // Without this check, a card that has no clip would ask for a file called just ".usm".
        if (!card.LiveClipFileName.empty())
            AddOnce(movies, std::string(card.LiveClipFileName) + ".usm");
    }
    // Movies come first, one group after the other. If this throws, the pictures aren't fetched
    // and the caller gets the exception.
    co_await Fetch<MovieResource>(std::move(movies));
    co_await Fetch<engine::Sprite>(std::move(pictures));
}

Task<> BackgroundUtil::PuppetResourceLoad(std::vector<std::string> puppetList)
{
    // Places without a puppet come as empty names: {"", "a", ""} becomes {"a"}. If nothing is
    // left, Fetch returns at once.
    std::erase(puppetList, "");
    return Fetch<engine::PuppetAsset>(std::move(puppetList));
}

} // namespace k7n
