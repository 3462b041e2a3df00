#pragma once

#include "client/frame/Mvp.h"
#include "engine/text/Label.h"

#include <string>
#include <string_view>

namespace engine {
class Graphic;
class Label;
} // namespace engine

namespace k7n {

class ICardUtil;
class IGachaUtil;
class IParamUtil;
class ITable;
class ITutorialUtil;
class IUserData;
class MainButton;
struct MstCampaignGacha;

/// The way to the five large parts of the game, at the foot of the home screen and of the menu. It tells what
/// is new there, and what a campaign offers.
class TransitionMenu : public engine::Component
{
    COMPONENT(TransitionMenu)

public:
    using Action = Delegate<void()>;
    struct Actions
    {
        Action card;
        Action gacha;
        Action spin;
        Action story;
        Action puzzle;
        Action spinLock; ///< A tap on the spin that isn't released yet.
    };
    /// With `isAnimation`, the buttons come up one after another.
    void Init(Actions actions, bool isAnimation);
    void RefreshInfo();

    MainButton* CardBtn() const { return card.button; }
    MainButton* PuzzleBtn() const { return puzzle.button; }

private:
    struct Entry
    {
        Ref<MainButton> button;
        engine::Optional<engine::Graphic> flash;
        engine::Optional<engine::Node> newMark;
        Ref<engine::Node> campaignLabel;
        Ref<engine::Label> campaignText;
        FIELDS(button, flash, newMark, campaignLabel, campaignText)
    };
    void Bind(Entry& entry, Action action);
    Task<> Flash(Ref<engine::Graphic> image, Action action);
    Task<> PlayEntrance();
    void SetNewMarks();
    void SetCampaign();
    void SetCampaignText(const Entry& entry, std::string_view text, bool isAllowed);
    bool HasUnreadStory() const;
    bool IsSpinReleased() const;
    /// Whether one of the campaign's draws is left to this player.
    bool IsOpen(const MstCampaignGacha& campaign) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IGachaUtil> gachaUtil;
    Inject<IParamUtil> paramUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<ICardUtil> cardUtil;

    Entry card;
    Entry gacha;
    Entry spin;
    Entry story;
    Entry puzzle;
    Ref<MainButton> spinLockBtn;
};

} // namespace k7n
