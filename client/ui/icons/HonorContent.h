#pragma once

#include "client/frame/IconData.h"
#include "client/frame/Sounds.h"
#include "client/ui/LatePicture.h"
#include "client/ui/MainButton.h"
#include "client/ui/lists/LoopList.h"
#include "engine/text/Label.h"

namespace k7n {

class ITable;
class IUserData;

/// An honor, as profiles wear it: `<honorContent name="Honor" size="250 50"/>`, then `honor->ShowData(id)`.
/// It is a cell of lists, too. The class of its data tells how it is drawn.
class HonorContent : public LoopContentBase<Own<HonorData>>
{
    COMPONENT(HonorContent)

public:
    /// What a tap does, a long press, and its end. Without any, it can't be touched.
    void Init(const Callbacks& actions) override;
    void ShowData(HonorId id) { ShowData(engine::New<HonorData>(id)); }
    void ShowData(Own<HonorData> value);
    /// Once more, after its data have changed.
    void ShowData();
    void SetFrame(bool isShow);
    void SetSe(CommonSE se) { honorButton->clickSE = se; }
    void SetButtonType(MainButton::BUTTON_TYPE type) { honorButton->SetButtonType(type); }
    void SetButtonEnable(bool enable);
    MainButton* IconButton() const { return honorButton; }

private:
    void SetTouchable(bool value);
    void ShowMarks(const HonorListData* honor);
    bool IsRiddle() const;
    void SetHonorImage();

    Inject<ITable> table;
    Inject<IUserData> userData;

    Ref<MainButton> honorButton;
    Ref<engine::Image> honorImageDefault; ///< Its plate.
    Ref<engine::Image> honorImageSquare;  ///< The sign of all honors.
    Ref<engine::Node> rewardImageArea;
    engine::Optional<engine::Node> newTag;
    engine::Optional<engine::Node> lockIcon;
    engine::Optional<engine::Node> questionIcon;
    engine::Optional<engine::Node> selectIcon;
    engine::Optional<engine::Node> baseImage;
    engine::Optional<engine::Node> squareFrame;
    Own<engine::Sprite> defaultImage;
    LatePicture picture;
};

} // namespace k7n
