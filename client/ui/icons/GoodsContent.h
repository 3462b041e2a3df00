#pragma once

#include "client/frame/IconData.h"
#include "client/ui/LatePicture.h"
#include "client/ui/icons/RewardIcons.h"

namespace k7n {

class ITable;
class IUserData;
class MainButton;

/// A costume of a large character or of a small one: the ground behind it tells them apart.
class CostumeContent : public RewardChildIcon
{
    COMPONENT(CostumeContent)

public:
    using Action = Delegate<void(CostumeData&)>;
    /// Without an action for a tap or a long press, the icon can't be touched.
    void InitClick(Action onClick, Action onLongClick = {}, Action onReleaseLongClick = {});
    void SetInfo(CostumeModelId id) { SetInfo(engine::New<CostumeModelData>(id)); }
    void SetInfo(CostumeMiniId id) { SetInfo(engine::New<CostumeMiniData>(id)); }
    void SetInfo(Own<CostumeData> value);
    /// Once more, after its marks have changed.
    void ShowInfo();
    void SetFrame(bool isShow);
    /// Off: the mark of the costume that is worn stays as it is.
    void SetShowSelectedFlame(bool value) { isShowSelectedFlame = value; }
    MainButton* IconButton() const { return costumeBtn; }

    void ShowReward(const RewardContent& reward, bool canTap) override;
    MainButton* DetailButton() override { return costumeBtn; }

private:
    Ref<engine::Image> costumeImg;
    Ref<MainButton> costumeBtn;
    engine::Optional<engine::Node> isSelectObj;
    engine::Optional<engine::Node> isSettingObj;
    engine::Optional<engine::Node> costumeModelBg;
    engine::Optional<engine::Node> costumeMiniBg;
    engine::Optional<engine::Node> frame;
    Own<engine::Sprite> defaultImage;

    bool isShowSelectedFlame = true;
    Own<CostumeData> info;
    LatePicture picture;
};

/// A background of the home screen.
class CharacterBackgroundSettingContent : public RewardChildIcon
{
    COMPONENT(CharacterBackgroundSettingContent)

public:
    using Action = Delegate<void(BackgroundData&)>;
    void InitClick(Action onClick, Action onLongClick = {}, Action onReleaseLongClick = {});
    void ShowData(BackgroundId id) { ShowData(engine::New<BackgroundData>(id)); }
    void ShowData(Own<BackgroundData> value);
    void ShowData();
    void SetFrame(bool isShow);
    MainButton* IconButton() const { return iconBtn; }

    void ShowReward(const RewardContent& reward, bool canTap) override;
    MainButton* DetailButton() override { return iconBtn; }

private:
    Inject<ITable> table;
    Ref<engine::Image> iconImage;
    Ref<MainButton> iconBtn;
    engine::Optional<engine::Node> isSelectObj;
    engine::Optional<engine::Node> frame;
    Own<engine::Sprite> defaultImage;

    Own<BackgroundData> info;
    LatePicture picture;
};

/// A pin of the profile. The class of its data tells how it is drawn.
class PinContent : public RewardChildIcon
{
    COMPONENT(PinContent)

public:
    using Action = Delegate<void(PinData&)>;
    void InitClick(Action onClick, Action onLongClick = {}, Action onReleaseLongClick = {});
    void ShowData(PinId id) { ShowData(engine::New<PinData>(id)); }
    void ShowData(Own<PinData> value);
    /// Once more, after its data have changed.
    void ShowData();
    const Own<PinData>& Info() const { return info; }
    void SetFrame(bool isShow);
    MainButton* IconButton() const { return pinButton; }

    void ShowReward(const RewardContent& reward, bool canTap) override;
    MainButton* DetailButton() override { return pinButton; }

private:
    void ShowMarks(const PinListData* pin);
    bool IsRiddle() const;

    Inject<ITable> table;
    Inject<IUserData> userData;
    Ref<engine::Image> pinImage;
    engine::Optional<engine::Node> notSetImage;
    Ref<MainButton> pinButton;
    engine::Optional<engine::Node> newTag;
    engine::Optional<engine::Node> lockIcon;
    engine::Optional<engine::Node> questionIcon;
    engine::Optional<engine::Node> selectIcon;
    engine::Optional<engine::Node> organizeIcon;
    engine::Optional<engine::Node> baseImage;
    engine::Optional<engine::Node> frame;
    Own<engine::Sprite> defaultImage;

    Own<PinData> info;
    LatePicture picture;
};

} // namespace k7n
