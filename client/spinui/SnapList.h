#pragma once

#include "client/spinui/SnapImage.h"
#include "client/ui/lists/LoopList.h"
#include "schema/messages/SpinAlbum.h"

namespace k7n {
class MainButton;
class SpinSnapPhotographManager;
} // namespace k7n

namespace k7n::Spin {

/// A snapshot that lies in no album yet. Fresh ones have no number.
using KeptSnap = engine::Shared<SpinKeepInfo>;

class KeptSnapContent : public LoopContentBase<KeptSnap>
{
    COMPONENT(KeptSnapContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Inject<ISpinUtil> spinUtil;
    Ref<MainButton> snapButton;
    Ref<DeformedSnapContent> deformedSnapContent;
};

/// Has the pictures of a list taken: those that are seen first, and no more than are kept.
class SnapOrder
{
public:
    void Begin(SpinSnapPhotographManager& newPhotographer, std::vector<ISpinUtil::Snapshot> newSnapshots);
    /// The list shows those from here on now.
    void Show(int first);

private:
    void Take(int first);

    Ref<SpinSnapPhotographManager> photographer;
    std::vector<ISpinUtil::Snapshot> snapshots;
    int begin = 0;
};

/// Cards whose pictures are taken while the player looks at the first ones.
template <class T>
class SnapContentLoop : public ContentLoopVertical<T>
{
public:
    void RefreshInfoList(std::vector<T> infos) override
    {
        std::vector<ISpinUtil::Snapshot> wanted;
        for (const T& snap : infos)
            wanted.push_back(spinUtil->SnapshotDetailToSnapshotCreateData(*snap->SpinSnapshotDetail));
        ContentLoopVertical<T>::RefreshInfoList(std::move(infos));
        order.Begin(*spinSnapPhotographManager, std::move(wanted));
    }

protected:
    void OnContentMoved() override
    {
        ContentLoopVertical<T>::OnContentMoved();
        int first = -1;
        for (const auto& item : this->Contents()) {
            if (item->Entry() >= 0 && (first < 0 || item->Entry() < first))
                first = item->Entry();
        }
        order.Show(first);
    }

    Inject<ISpinUtil> spinUtil;
    Ref<SpinSnapPhotographManager> spinSnapPhotographManager;

private:
    SnapOrder order;
};

class KeptSnapContentLoop : public ShowingList<SnapContentLoop<KeptSnap>, KeptSnapContent>
{
    COMPONENT(KeptSnapContentLoop)
};

} // namespace k7n::Spin
