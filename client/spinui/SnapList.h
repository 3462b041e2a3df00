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

/// Small cards, whose pictures are taken while the player looks at the first ones.
class KeptSnapContentLoop : public ContentLoopVertical<KeptSnap>
{
    COMPONENT(KeptSnapContentLoop)

public:
    void RefreshInfoList(std::vector<KeptSnap> infos) override;

protected:
    void ContentSetInfo(Content& item, const KeptSnap&) override { static_cast<KeptSnapContent&>(item).ShowData(); }

private:
    Inject<ISpinUtil> spinUtil;
    Ref<SpinSnapPhotographManager> spinSnapPhotographManager;
};

} // namespace k7n::Spin
