/*
 * Declares the window for choosing a day's reward, with its list and rows, and the window for the
 * last reward. Clicks in the rows go up to the select window by callbacks, and the window marks
 * the choice in the list, which keeps that state. Both windows open from their Init, which also
 * takes the delegates to call later.
 */
#pragma once

#include "client/ui/PopUp.h"
#include "client/ui/lists/LoopList.h"
#include "game/missions/BeginnerMissionScene.h"

namespace k7n {
class AudioManager;
} // namespace k7n

namespace k7n::Home {

/// A reward among those that a day offers.
class DayCompleteMissionRewardContent : public LoopContentBase<DayCompleteMissionRewardData>
{
    COMPONENT(DayCompleteMissionRewardContent)

public:
    /// To read about it, and to choose it.
    void Init(const Callbacks& funcList) override;
    void ShowData();
    /// Of whom an item speaks; nobody for most.
    static std::vector<CharacterId> CharactersOf(ItemId item);

private:
    Inject<ITable> table;
    Inject<IRewardUtil> rewardUtil;
    Ref<RewardContentIcon> rewardContentIcon;
    Ref<engine::Label> itemNameText;
    Ref<MainButton> infoButton;
    Ref<MainButton> contentButton;
    Ref<engine::Node> selectFrame;
    Ref<engine::Node> charaIconArea;
    std::vector<Ref<engine::Image>> charaIcons;
    // Runs parallel to charaIcons; ShowData brings it to the same size.
    std::vector<LatePicture> pictures;
};

class DayCompleteMissionRewardContentLoop
    : public ShowingList<ContentLoopHorizontal<DayCompleteMissionRewardData>, DayCompleteMissionRewardContent>
{
    COMPONENT(DayCompleteMissionRewardContentLoop)

public:
    /// One is chosen, the others aren't.
    void Select(std::uint8_t rewardNo);
    // Null while nothing is chosen. It points into the list's own data, so don't keep it once the
    // list is filled anew.
    const DayCompleteMissionRewardData* Selected() const;
};

class DayCompleteMissionRewardSelectPopUp : public PopUpBase
{
    COMPONENT(DayCompleteMissionRewardSelectPopUp)

public:
    using Claim = Delegate<void(DayCompleteMissionRewardData, Delegate<void()>)>;
    // The claim gets the choice and the window's Close. The details get the item and its count,
    // and are asked for just when the reward is an item.
    void Init(std::uint8_t beginnerMissionDay, Claim claim, Delegate<void(ItemId, std::uint32_t)> itemDetail);

private:
    void Close() { Leave().Forget(); }
    void OnSelectItem(const DayCompleteMissionRewardData& choice);
    void OpenItemDetailsScene(const DayCompleteMissionRewardData& choice);
    void ReceiveReward();

    Inject<ITable> table;
    Ref<DayCompleteMissionRewardContentLoop> dayCompleteMissionRewardContentLoop;
    Ref<MainButton> closeButton;
    Ref<MainButton> okButton;
    Claim beginnerMissionGetRewardAPIAction;
    Delegate<void(ItemId, std::uint32_t)> openItemDetailAction;
};

/// The last reward, for everything.
class BeginnerMissionCompletePopUp : public PopUpBase
{
    COMPONENT(BeginnerMissionCompletePopUp)

public:
    void Init(Delegate<void()> onClose);

private:
    Task<> FadeIn();

    Inject<ITable> table;
    Inject<AudioManager> audio;
    Ref<RewardContentIcon> rewardContentIcon;
    Ref<MainButton> okButton;
    Ref<engine::Label> titleText;
    // Faded apart from titleText: the item first, the button after it.
    Ref<engine::CanvasGroup> itemCanvasGroup;
    Ref<engine::CanvasGroup> okButtonCanvasGroup;
    // Handed to Leave when the OK button is clicked.
    Delegate<void()> onClose;
};

} // namespace k7n::Home
