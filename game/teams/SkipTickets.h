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
class InfoButtonBase;
class ItemPossesionUseBar;
class MainButton;
} // namespace k7n

/// Rewards without the play, for a ticket each and the same stamina.
namespace k7n::TeamSetting {

class SkipticketBase : public PopUpBase
{
    COMPONENT_BASE(SkipticketBase)

public:
    struct Offer
    {
        PlayCost cost;
        EventId event{};
        Delegate<void(std::uint32_t)> skip; ///< So many plays.
        Delegate<void()> recoverStamina;
    };
    virtual void Init(Offer offer);
    void CurtainCallBack() override { Leave().Forget(); }

protected:
    virtual void SetInfo();
    std::uint32_t skipCount = 1;
    std::uint32_t Tickets() const;

    Inject<IUserData> userData;

private:
    Task<> ShowStaminaIcon(EventId event);

    Inject<IEventUtil> eventUtil;
    Offer offer;
    Ref<engine::Label> errorText;
    Ref<MainButton> closeBtn;
    Ref<MainButton> skipBtn;
    Ref<InfoButtonBase> infoButton;
    Ref<ItemPossesionUseBar> skipTicketBar;
    Ref<engine::Image> staminaIcon;
    Ref<engine::Label> currentStaminaText;
    Ref<engine::Label> afterStaminaText;
};

/// One at a time.
class SkipTicketNormal : public SkipticketBase
{
    COMPONENT(SkipTicketNormal)
};

/// Who has the season pass skips several plays at once.
class SkipTicketPass : public SkipticketBase
{
    COMPONENT(SkipTicketPass)

public:
    static constexpr std::uint32_t skipTicketMax = 3;
    void Init(Offer offer) override;

protected:
    void SetInfo() override;

private:
    void Choose(std::uint32_t count);
    std::uint32_t Most() const { return std::min(Tickets(), skipTicketMax); }

    Ref<engine::Label> skipTicketText;
    Ref<engine::Label> skipCountText;
    Ref<MainButton> minusBtn;
    Ref<MainButton> plusBtn;
    Ref<MainButton> maxBtn;
};

/// There is no ticket left. It goes by itself.
class SkipTicketRibbon : public PopUpBase
{
    COMPONENT(SkipTicketRibbon)

public:
    void Init();
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Task<> Run();
};

} // namespace k7n::TeamSetting
