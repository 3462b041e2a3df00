/*
 * Runs the section screen of one event, where the player reads sections, unlocks them and can go
 * on to the event itself. The model loads the full section list once, sends the event's header
 * first and the sections after it, and sends the sections again after each unlock. The view keeps
 * the header, since the window shown for a locked section depends on whether the event is running
 * and whether unlocking has begun. On leaving, the screens below that show unread counts are
 * refreshed.
 */
#include "game/storylists/EventStorySubSelectScene.h"

#include "client/frame/TimeManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/MusicUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "game/storylists/EventStorySelectScene.h"
#include "game/storylists/StoryWindows.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/messages/Stories.h"

namespace k7n::Story {

REGISTER_COMPONENT(EventStorySubSelectSceneView, SectionSceneView, toEventBtn, arakajiBtn, logo, unlockCount,
                   bg)
REGISTER_COMPONENT(EventStorySubSelectSceneLifeTimeScope, MVPLifetimeScope)

void EventStorySubSelectSceneModel::AfterBind()
{
    const EventId id = Pack().eventId;
    // Kept whole, because the total and the number unlocked are taken from it; only the list sent
    // to the view is cut short.
    eventStorySectionList = Reader().OfEvent(id);
    const MstEvent& event = table->MstEventTable->FindByEventId(id);
    // Either lookup may find nothing: the event may have no row in this table, or its card may be
    // missing. The picture name is then empty and the view leaves its background alone.
    const auto* eventA = table->MstEventATable->TryFindByEventId(id);
    const auto* card =
        eventA ? table->MstCharacterCardTable->TryFindByCharacterCardId(eventA->PickUpCharacterCardId)
               : nullptr;
    // The two flags are independent: isValidEvent needs the time to lie within the event's period,
    // while isUnlockValid only needs the unlock start to have passed, with no end.
    OnSetInfo({.EventId = id,
               .pictureFileName = card ? std::string(card->CharacterCardFileName) : std::string(),
               .logoFileName = std::string(event.LogoFileName),
               .isValidEvent = TimeManager::ValidTimeCheck(event.OpenStartTime, event.EndTime),
               .isUnlockValid = table->MstEventStoryTable->FindByEventId(id).UnlockStartTime <
                                TimeManager::GetActualServerTime()});
    // Sent after the header, so that the view already has it when sections appear that can be
    // tapped.
    RefreshSectionList();
    Model::AfterBind();
}

void EventStorySubSelectSceneModel::RefreshSectionList()
{
    // Counted over the full list and not the shortened one, so five sections with two unlocked
    // read "2 / 5".
    const auto unlocked =
        std::ranges::count_if(eventStorySectionList, [](const auto& section) { return section->isUnlock; });
    OnRefreshSectionList(SectionReader::UpToFirstLocked(eventStorySectionList), static_cast<int>(unlocked),
                         static_cast<int>(eventStorySectionList.size()));
}

Task<> EventStorySubSelectSceneModel::Unlock(Section section)
{
    const auto call = engine::New<EventStoryUnlockeAPI>(EventStoryUnlockInParam{
        Pack().eventId,
        static_cast<EventStorySectionNo>(static_cast<std::uint32_t>(section->section.Section))});
    // When the call does not succeed the section stays locked and nothing is redrawn.
    if (!co_await apiManager->Send(call, {}))
        co_return;
    PlaySE(CommonSE::BigDecision);
    // Set locally instead of loading the list again. The redraw counts eventStorySectionList, so
    // this relies on the handle sharing its data with the entry in that list. A section just
    // unlocked has not been read, hence the second flag.
    section->isUnlock = true;
    section->isUnread = true;
    RefreshSectionList();
}

void EventStorySubSelectSceneModel::GoToEventScene()
{
    sceneLoaderManager->OpenEventHomeScene(Pack().eventId);
}

/// The screens below count unread sections anew.
Task<> EventStorySubSelectSceneModel::LeaveAndTell()
{
    // Held in a local for the steps after the wait, which must not rely on this model once its
    // screen is gone.
    ISceneLoader& loader = *sceneLoader;
    if (!co_await LeaveScreen())
        co_return;
    // Null when the event list is not among the open screens, for instance when the player did not
    // come through it.
    if (auto* events =
            FindStoryScreen<EventStorySelectSceneLifeTimeScope, EventStorySelectScenePresenter>(loader))
        events->UpdateEventStoryInfo();
    RefreshMissionList(loader);
    // Looked up by the scope's name and used through IPresenter, so this code needs no type of the
    // event home screen. A renamed scope would no longer be found, and its refresh would be
    // skipped without an error.
    if (IPresenter* eventHome = FindScreen(loader, "EventHomeSceneLifeTimeScope"))
        eventHome->Refresh();
}

void EventStorySubSelectSceneView::Initialize()
{
    SectionSceneView::Initialize();
    infoBar->Initialize(StoryMeans(true));
    toEventBtn->OnClick.Set(Bind(this, [this] { OnGoToEvent(); }));
    arakajiBtn->OnClick.Set(Bind(this, &EventStorySubSelectSceneView::ShowSynopsis));
    Chooser().OnLocked = Bind(this, &EventStorySubSelectSceneView::ExplainLock);
}

void EventStorySubSelectSceneView::AfterBind()
{
    auto& pack = sceneDataPack->GetData<EventStorySubSelectSceneDataPack>();
    // The flag is read and cleared first, whatever the menu's state, so it works for one entry
    // only. Everything fades in after a story or when the story menu is not open; otherwise only
    // the sides do.
    const bool isWhole = std::exchange(pack.needShowUIAnimation, false) || !IsStoryMenuOpen(*sceneLoader);
    defaultCanvasFadeController->Show(isWhole ? Direction::All : Sides).Forget();
}

void EventStorySubSelectSceneView::SetInfo(const EventStoryHeader& event)
{
    // Kept for later taps: ExplainLock needs the two flags and ShowSynopsis the event id.
    header = event;
    // The screens below leave the music to this one when they come back with it.
    engine::WithoutResult(musicUtil->PlayHomeMusic()).Forget();
    // Outside the event's period there is no button leading to it.
    toEventBtn->GetNode().SetActive(event.isValidEvent);
    if (!event.pictureFileName.empty())
        bgPicture.Show(bg, event.pictureFileName);
    if (!event.logoFileName.empty())
        logoPicture.Show(logo, event.logoFileName);
}

void EventStorySubSelectSceneView::RefreshSectionList(Sections sections, int unlockedCount, int sectionCount)
{
    unlockCount->SetText(std::to_string(unlockedCount) + " / " + std::to_string(sectionCount));
    RefreshScrollView(std::move(sections));
}

void EventStorySubSelectSceneView::ExplainLock(const Section& section)
{
    const StoryIdentifier& id = section->section;
    const auto explain = [&](EventStoryLockedWindowType type) {
        popUpContainer->CreatePopup<StoryLockedWindow>()->Init(id, type);
    };
    // The window calls back after this method has returned, so the section is captured by copy
    // here, while the two helpers may capture by reference because they run at once.
    const auto offerKeys = [&] {
        popUpContainer->CreatePopup<EventStoryValidKeyWindow>()->Init(
            id, header.isUnlockValid, Bind(this, [this, section] { OnUnlockEventStory(section); }));
    };
    // While the event runs, points decide: with the previous section read the window offers the
    // way to the event, otherwise it only explains. Once it is not running, keys decide: if
    // unlocking has begun but the previous section is unread, that is explained first. Everything
    // else gets the key window, including the time before unlocking begins, when it receives
    // isUnlockValid as false.
    if (header.isValidEvent && section->isPreSectionRead)
        popUpContainer->CreatePopup<EventStoryValidPtWindow>()->Init(id,
                                                                     Bind(this, [this] { OnGoToEvent(); }));
    else if (header.isValidEvent)
        explain(EventStoryLockedWindowType::Pt);
    else if (header.isUnlockValid && !section->isPreSectionRead)
        explain(EventStoryLockedWindowType::Key);
    else
        offerKeys();
}

void EventStorySubSelectSceneView::ShowSynopsis()
{
    // Uses the stored header, so SetInfo must have run before the button is pressed.
    popUpContainer->CreatePopup<EventStorySynopsisWindow>()->Init(header.EventId);
}

} // namespace k7n::Story
