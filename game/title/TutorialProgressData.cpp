/*
 * Keeps the tutorial progress in the local store, as one JSON text under a single key. A missing
 * or unreadable record is replaced by an empty one, and each save is flushed at once.
 */
#include "game/title/TutorialProgressData.h"

#include "client/frame/UtilStore.h"
#include "engine/io/Json.h"

namespace k7n {

namespace {

constexpr std::string_view Key = "tutorial_clear";

TutorialProgressData Read(const std::string& text)
{
    // Exceptions from here end in `LoadTutorialProgressData`, which logs them and starts a new
    // record.
    const engine::Json record = engine::ParseJson(text, "the stored tutorial progress");
    TutorialProgressData data;
    data.tutorialProgress =
        static_cast<TutorialProgress>(engine::JsonValue<std::int32_t>(record, "tutorialProgress"));
    data.userName = engine::JsonValue<std::string>(record, "userName");
    data.heroinName = engine::JsonValue<std::string>(record, "heroinName");
    data.selectCharacterId =
        static_cast<CharacterId>(engine::JsonValue<std::uint32_t>(record, "selectCharacterId"));
    return data;
}

} // namespace

TutorialProgressData LoadTutorialProgressData()
{
    try {
        if (const std::string text = Util::LoadString(Key); !text.empty())
            return Read(text);
    } catch (const std::exception& e) {
        engine::LogWarning(std::string(e.what()) + "; it starts afresh");
    }
    // Reached without a record as well as after a failed read. Storing the empty one overwrites a
    // broken text, so the next load doesn't stumble over it again.
    SaveTutorialProgressData({});
    return {};
}

void SaveTutorialProgressData(const TutorialProgressData& data)
{
    // The field names and number types have to agree with those in `Read`.
    const engine::Json record = {{"tutorialProgress", static_cast<std::int32_t>(data.tutorialProgress)},
                                 {"userName", data.userName},
                                 {"heroinName", data.heroinName},
                                 {"selectCharacterId", static_cast<std::uint32_t>(data.selectCharacterId)}};
    Util::SaveString(Key, record.dump());
    Util::Save(); // The app may be ended at any time, and has to go on at this step.
}

} // namespace k7n
