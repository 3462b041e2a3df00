#pragma once

#include "client/frame/AppParts.h"
#include "client/frame/OverScenePopUp.h"
#include "client/ui/PopUp.h"
#include "engine/draw/Image.h"
#include "engine/ui/ScrollView.h"

#include <vector>

namespace k7n {

/// The balloon beside a pressed icon: what it is, how many the player has, until when it lasts.
class OverScenePopUpContent : public PopUpBase
{
    COMPONENT(OverScenePopUpContent)

public:
    /// The balloon lies on the other side of the finger, and never too close to the lower edge.
    void Place(engine::Vec2 screenPos);
    void ShowData(const OverScenePopUpData& popUpData);
    /// A copy of the pressed icon lies sharp on the blurred screen, which doesn't scroll meanwhile. Without
    /// the icon nobody would tell when it is let go, so the balloon goes with it.
    void ShowAbove(engine::Node& icon);
    void CloseCallBack() override;

private:
    static constexpr engine::Vec2 ShiftPosition{300, 0};
    static constexpr float MarginAtBottom = 200;
    static constexpr int DayOfAlertToLimitedTime = 3;
    static constexpr std::uint32_t ShownPosessionLimit = 9'999'999;
    static constexpr float LongContentHeight = 213;
    static constexpr float ShortContentHeight = 185;

    void Show(const std::monostate&) {}
    void Show(const OverScenePopUpData::ItemDetailC& item);
    void Show(const OverScenePopUpData::ItemDetailC_Dash& item);
    void Show(const OverScenePopUpData::HonorGetCondition&);
    void Show(const OverScenePopUpData::CardLiveClipUnlockCondition& clip);
    void ShowExpiration(engine::DateTime date, std::string_view suffix);

    Inject<ITextUtil> textUtil;
    Inject<IFrameAudio> audio;
    Ref<engine::Node> balloon;
    Ref<engine::Node> contentRect;
    Ref<engine::Label> titleText;
    Ref<engine::BoxGraphic> lineImage;
    Ref<engine::Label> descriptionText;
    Ref<engine::Node> expirationDateArea;
    Ref<engine::Label> expirationDateLabel;
    Ref<engine::Label> expirationDateText;
    Ref<engine::Node> posessionArea;
    Ref<engine::Label> posessionText;
    std::vector<std::pair<Ref<engine::ScrollView>, bool>> parentScrolls; ///< And whether they were on.
    engine::CancellationRegistration iconGone;
};

class OverScenePopUps : public IOverScenePopUp
{
public:
    void OpenOverScenePopUp(engine::Vec2 screenPos, const OverScenePopUpData& popUpData,
                            engine::Node* duplicatedOverBlurObj) override;
    void CloseOverScenePopUp() override;

private:
    Ref<PopUpContainer> popUpContainer;
};

} // namespace k7n
