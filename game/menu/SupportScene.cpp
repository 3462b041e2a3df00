/*
 * Runs the support menu: each entry gets its button action, and the one about known problems is
 * hidden when no bug notice is current. A click goes through MakeRoom first and then to Open,
 * which leads to the news or to a support pop-up by the entry's type. The music is muffled from
 * Initialize to OnDestroy.
 */
#include "game/menu/SupportScene.h"

#include "client/frame/TimeManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/MainButton.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"

#include <algorithm>

namespace k7n::GlobalMenu {

REGISTER_COMPONENT(SupportSceneView, PopUpBase, popUpContainer, entries, closeBtn)
REGISTER_COMPONENT(SupportSceneLifeTimeScope, MVPLifetimeScope)

void SupportSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<SupportSceneView>();
    for (const Entry& entry : entries) {
        // The type is copied into both callbacks, since the loop's entry reference is gone by the
        // time they run.
        entry.button->OnClick.Set(
            Bind(this, [this, type = entry.type] { MakeRoom(Bind(this, [this, type] { Open(type); })); }));
        if (entry.type == SupportPopUpOpentype::OccurringProblem && !ExistsOccurringProblem())
            entry.button->HideButton();
    }
    closeBtn->OnClick.Set(Bind(this, &SupportSceneView::CurtainCallBack));
    muffledMusic.Begin(*globalMenuUtil);
}

void SupportSceneView::AfterBind()
{
    Begin(OpenWindow());
}

void SupportSceneView::OnDestroy()
{
    // Ends what Initialize began, ahead of the base's own OnDestroy.
    muffledMusic.End();
    PopUpBase::OnDestroy();
}

bool SupportSceneView::ExistsOccurringProblem() const
{
    // A notice has to be of type Bug and pass the time check. One is enough, and an empty table
    // gives false.
    return std::ranges::any_of(table->MstNoticeTable->All(), [](const MstNotice& notice) {
        return notice.NoticeType == NoticeType::Bug &&
               TimeManager::ValidTimeCheck(notice.StartTime, notice.EndTime);
    });
}

void SupportSceneView::Open(SupportPopUpOpentype type)
{
    SceneLoaderManager& screens = *SceneLoaderManager::Instance;
    type == SupportPopUpOpentype::OccurringProblem ? screens.OpenNewsTop(NoticeType::Bug)
                                                   : screens.OpenSupportPopUpScene(type);
}

} // namespace k7n::GlobalMenu
