#pragma once

#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "game/teams/TeamRules.h"

namespace engine {
class Image;
class Label;
} // namespace engine

namespace k7n {
class IEventUtil;
class IOverScenePopUp;
class InfoButtonBase;
class ItemPossesionUseBar;
class MainButton;
} // namespace k7n

/// What a player may add to a play: more stamina for more rewards, and items that raise these.
namespace k7n::TeamSetting {

class TeamSelectStaminaBoost : public PopUpBase
{
    COMPONENT(TeamSelectStaminaBoost)

public:
    using Change = Delegate<void(std::uint32_t)>;
    void Open(const MstPuzzleStage& stage, const PlayCost& playCost, std::uint32_t current, Change onChange);
    void Close();
    void CurtainCallBack() override { Leave().Forget(); }

private:
    void ChangeBoostCountToggle(std::uint32_t count);

    Inject<IEventUtil> eventUtil;
    Ref<ItemPossesionUseBar> useBar;
    std::vector<Ref<MainButton>> choices; ///< Once, twice, three times.
    std::vector<Ref<engine::Node>> selectedFrames;
    std::vector<Ref<engine::Image>> boostIcons;
    std::vector<Ref<engine::Label>> costTexts;
    Ref<MainButton> okBtn;
    Ref<InfoButtonBase> infoButton;
    PlayCost cost;
    std::uint32_t boostCount = 1;
    Change ChangeBoostCount;
};

/// An item that a stage lets the player bring.
class TeamSelectItemBoostContent : public engine::Component
{
    COMPONENT(TeamSelectItemBoostContent)

public:
    /// The player's tap.
    Delegate<void(bool)> OnSwitch;

    /// 0 hides it. It is only on if he still has one.
    void Init(ItemId id, bool wasOn);
    /// Whether he took it to the last play.
    static bool WasTaken(ItemId id);
    bool IsOn() const { return isOn; }
    void SaveBoostItem() const;

protected:
    void Start() override;

private:
    void SetOn(bool value);
    void ShowDetail();

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IOverScenePopUp> overScenePopUp;
    Ref<MainButton> useItemBtn;
    Ref<engine::Node> onObj;
    Ref<engine::Node> offObj;
    Ref<engine::Label> countText;
    std::vector<Ref<engine::Image>> icons; ///< For experience, coins and drops: one of them shows.
    Ref<engine::Image> otherIcon;
    ItemId itemId{};
    std::uint32_t count = 0;
    bool isOn = false;
    LatePicture picture;
};

} // namespace k7n::TeamSetting
