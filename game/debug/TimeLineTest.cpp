#include "client/downloads/DownLoadStaffDetailScene.h"
#include "game/debug/DebugScreen.h"

namespace k7n::DebugMode {

/// The profiles that pass the time of a download, without one.
class TimeLineTestSceneLifeTimeScope : public DebugViewScope<Download::DownLoadStaffDetailSceneView>
{
    COMPONENT(TimeLineTestSceneLifeTimeScope)
};
REGISTER_COMPONENT(TimeLineTestSceneLifeTimeScope, MVPLifetimeScopeBase)

} // namespace k7n::DebugMode
