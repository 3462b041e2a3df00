#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/LatePicture.h"
#include "client/ui/lists/PageList.h"
#include "engine/core/DateTime.h"
#include "engine/text/Label.h"
#include "schema/enums/Shops.h"

namespace k7n {
class ITable;
class MainButton;
} // namespace k7n

namespace k7n::Gacha {

/// An open gacha in the list.
struct GachaIconInfo
{
    GachaId OpenGachaId{};
    engine::TimeSpan remainTime; ///< Until it closes; zero where that isn't told.
    std::uint32_t sortOrder = 0;
    bool operator==(const GachaIconInfo& other) const { return OpenGachaId == other.OpenGachaId; }
};

class GachaListContent : public LoopContentBase<GachaIconInfo>
{
    COMPONENT(GachaListContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();
    void SetSelect(bool isSelect);

private:
    Inject<ITable> table;
    Ref<MainButton> GachaSelectBtn;
    Ref<engine::Image> banner;
    Ref<engine::Node> waku; ///< The frame of the chosen one.
    Ref<engine::Graphic> dim;
    Ref<engine::Node> remainTimeLabel;
    Ref<engine::Label> remainTime;
    Own<engine::Sprite> defaultSprite;
    LatePicture picture;
};

/// The open gachas. The one on which the list comes to rest is the chosen one.
class GachaListContentLoop
    : public ShowingList<StaggeredPageContentLoopVertical<GachaIconInfo>, GachaListContent>
{
    COMPONENT(GachaListContentLoop)

public:
    void Init(std::vector<GachaIconInfo> infos, Delegate<void(const GachaIconInfo&)> onSettled);
    Task<> OnSelect(const GachaIconInfo& info);
    void OnSetIndex(int index) { ChangePage(index, true).Forget(); }

protected:
    void AdjustALLContent() override;
    void OnChangePageFinished() override;

private:
    Delegate<void(const GachaIconInfo&)> onSettled;
};

} // namespace k7n::Gacha
