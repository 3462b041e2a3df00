/*
 * Orders pictures for a scrolling list in windows of at most KeptPictures, so that what is in view
 * gets photographed first. A new order goes out only when the view leaves the current window.
 */
#include "client/spinui/SnapList.h"

#include "client/spinsets/SpinSnapPhotographManager.h"
#include "client/ui/MainButton.h"

#include <algorithm>

namespace k7n::Spin {

REGISTER_COMPONENT(KeptSnapContent, LoopContent, snapButton, deformedSnapContent)
REGISTER_COMPONENT(KeptSnapContentLoop, BasicLoopList, spinSnapPhotographManager)

void KeptSnapContent::Init(const Callbacks& funcList)
{
    // The row's info is read at the click, so a reused row opens what it shows then.
    if (!funcList.empty())
        snapButton->OnClick.Set(Bind(this, [this, open = funcList.front()] { open(info); }));
}

void KeptSnapContent::ShowData()
{
    deformedSnapContent->SetInfo(spinUtil->SnapshotDetailToSnapshotCreateData(*info->SpinSnapshotDetail));
}

void SnapOrder::Begin(SpinSnapPhotographManager& newPhotographer,
                      std::vector<ISpinUtil::Snapshot> newSnapshots)
{
    photographer = &newPhotographer;
    snapshots = std::move(newSnapshots);
    Take(0);
}

void SnapOrder::Show(int first)
{
    constexpr int MostSeen = ISpinUtil::KeptPictures / 2;
    const int count = static_cast<int>(snapshots.size());
    if (first >= 0 && (first < begin || std::min(first + MostSeen, count) > begin + ISpinUtil::KeptPictures))
        Take(first);
}

void SnapOrder::Take(int first)
{
    const int count = static_cast<int>(snapshots.size());
    // If KeptPictures were 40, a list of 100 seen from 50 would get the window 40 to 79. The
    // rotation then puts 50 to 79 first and 40 to 49 last.
    begin = std::clamp(first - ISpinUtil::KeptPictures / 4, 0, std::max(0, count - ISpinUtil::KeptPictures));
    std::vector wanted(snapshots.begin() + begin,
                       snapshots.begin() + std::min(begin + ISpinUtil::KeptPictures, count));
    std::rotate(wanted.begin(), wanted.begin() + (first - begin), wanted.end());
    photographer->CaptureSnap(std::move(wanted)).Forget();
}

} // namespace k7n::Spin
