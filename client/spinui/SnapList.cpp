#include "client/spinui/SnapList.h"

#include "client/spinsets/SpinSnapPhotographManager.h"
#include "client/ui/MainButton.h"

namespace k7n::Spin {

REGISTER_COMPONENT(KeptSnapContent, LoopContent, snapButton, deformedSnapContent)
REGISTER_COMPONENT(KeptSnapContentLoop, BasicLoopList, spinSnapPhotographManager)

void KeptSnapContent::Init(const Callbacks& funcList)
{
    if (!funcList.empty())
        snapButton->OnClick.Set(Bind(this, [this, open = funcList.front()] { open(info); }));
}

void KeptSnapContent::ShowData()
{
    deformedSnapContent->SetInfo(spinUtil->SnapshotDetailToSnapshotCreateData(*info->SpinSnapshotDetail));
}

void KeptSnapContentLoop::RefreshInfoList(std::vector<KeptSnap> infos)
{
    std::vector<ISpinUtil::Snapshot> wanted;
    for (const KeptSnap& snap : infos)
        wanted.push_back(spinUtil->SnapshotDetailToSnapshotCreateData(*snap->SpinSnapshotDetail));
    ContentLoopVertical<KeptSnap>::RefreshInfoList(std::move(infos));
    spinSnapPhotographManager->CaptureSnap(std::move(wanted)).Forget();
}

} // namespace k7n::Spin
