#include "client/downloads/DownLoadStaffDetailScene.h"
#include "client/ui/HistoryBackButton.h"
#include "game/debug/DebugScreen.h"

namespace k7n::DebugMode {

/// The profiles that pass the time of a download, without one.
class TimeLineTestSceneLifeTimeScope : public DebugViewScope<Download::DownLoadStaffDetailSceneView>
{
    COMPONENT(TimeLineTestSceneLifeTimeScope)

protected:
    void Configure(Container& builder) override
    {
        DebugViewScope::Configure(builder);
        GetNode().GetInChildren<HistoryBackButton>(true)->InitClick(
            Bind(this, [this] { LeaveOrGoToTitle(*this); }));
    }
};
REGISTER_COMPONENT(TimeLineTestSceneLifeTimeScope, MVPLifetimeScopeBase)

} // namespace k7n::DebugMode
