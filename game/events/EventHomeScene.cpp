/*
 * Loads the pictures of the chosen event, passes the event on to its format view and starts its
 * music. LoadSceneResource refuses to go on without eventData, and the view's methods rely on
 * that, since they read it without asking again. After the mission list closes, the model's
 * OnRefresh leads back to the view's Refresh.
 */
#include "game/events/EventHomeScene.h"

#include "client/frame/GameInfo.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/MusicUtil.h"
#include "engine/core/Log.h"
#include "schema/enums/System.h"

#include <stdexcept>
#include <utility>

namespace k7n::Event {

REGISTER_COMPONENT(EventHomeSceneView, View, eventFormatView_A)
REGISTER_COMPONENT(EventHomeSceneLifeTimeScope, MVPLifetimeScope)

/// Without its pictures, the event can be played all the same.
Task<> EventHomeSceneModel::LoadSceneResource()
{
    // Checked outside the try block, so that this exception reaches the caller instead of being
    // logged as a missing picture.
    if (!Pack().eventData)
        throw std::invalid_argument("no event was chosen");
    const EventData& event = *Pack().eventData;
    try {
        co_await eventUtil->LoadAllResource(
            {event.BannerFileName, event.bgFileName, event.bgCharacterFileName});
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("an event without its pictures: ") + e.what());
    }
}

Task<> EventHomeSceneModel::CloseMissionListScene()
{
    // Awaited before OnRefresh, or the view would redraw from the old event info. If it throws, no
    // redraw follows.
    co_await gameInfo->Refresh({GameInfoCode::EventInfo});
    OnRefresh();
}

void EventHomeSceneView::AfterBind()
{
    // An event with the default id passes whatever its format is.
    if (Pack().eventData->formatType != EventFormat::A && Pack().eventData->EventId != EventId{})
        throw std::out_of_range("no screen for events of this format");
    eventFormatView_A->SetUpViewForEventA(sceneDataPack.Get());
    // The flag silences one binding only: with false, this call skips the music but leaves true
    // behind, so the next binding plays it.
    if (std::exchange(Pack().IsInitialPlayBgm, true))
        PlayBgm();
}

void EventHomeSceneView::PlayBgm()
{
    // Refresh comes through here too, so this question decides whether the track is started again.
    if (musicUtil->ShoudPlayBgmAtReturnSingleScene("EventHomeScene"))
        engine::WithoutResult(musicUtil->PlayMusicAudio(Pack().eventData->event_A_MusicCueId)).Forget();
}

void EventHomeSceneView::Refresh()
{
    PlayBgm();
    eventFormatView_A->Refresh();
}

} // namespace k7n::Event
