#pragma once

#include "client/frame/CardData.h"
#include "client/frame/Mvp.h"
#include "client/frame/ReceiveData.h"
#include "schema/messages/Player.h"

#include <array>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace k7n {

class IOverScenePopUp;
class IRewardUtil;
class ITable;
class ITextUtil;
class MainButton;

/// An icon for rewards of one kind. The features to which the kinds belong derive theirs from it.
class RewardChildIcon : public engine::Component
{
    COMPONENT_BASE(RewardChildIcon)

public:
    virtual void InjectContainer(Container& /*container*/) {}
    virtual void ShowReward(const RewardContent& reward, bool canTap) = 0;
    /// What is held to read about the reward; none if the icon has a window of its own for that.
    virtual MainButton* DetailButton() { return nullptr; }
};

/// The one for cards, which screens give long presses of their own.
class RewardCardIcon : public engine::Component
{
    COMPONENT_BASE(RewardCardIcon)

public:
    virtual void InjectContainer(Container& /*container*/) {}
    virtual void ShowReward(Own<CardData> card, bool canTap, Delegate<void(CardData&)> onLongPress) = 0;
};

/// Shows any reward: the right one of its icons. Held, most of them tell what they are.
class RewardContentIcon : public engine::Component
{
    COMPONENT(RewardContentIcon)

public:
    using TitleAndDescription = std::pair<std::string, std::string>;

    /// For a card, `T` is the data that its icon shows and that the long press gives back.
    template <class T = CardData>
    Task<> SetIcon(const RewardContent& reward, bool canTap, Delegate<void(T&)> cardLongClickAction = {},
                   bool honorIconIsSquare = true)
    {
        Own<CardData> card;
        if (reward.RewardTypeCode == RewardTypeCode::CharacterCard)
            card = engine::New<T>(static_cast<CharacterCardId>(reward.RewardTargetId));
        Delegate<void(CardData&)> onLongPress;
        if (cardLongClickAction)
            onLongPress = Lasting(
                [action = std::move(cardLongClickAction)](CardData& data) { action(static_cast<T&>(data)); });
        return Show(reward, canTap, std::move(card), std::move(onLongPress), honorIconIsSquare);
    }
    void InjectContainer(Container& container);

protected:
    void HideAll();
    /// Bound to the button's long press and its end.
    void SetDetail(MainButton* button, bool canTap, Delegate<TitleAndDescription()> tell);
    Task<> LoadIcon(Ref<engine::Image> image, std::string fileName);

    engine::Inject<ITextUtil> textUtil;

private:
    Task<> Show(RewardContent reward, bool canTap, Own<CardData> card, Delegate<void(CardData&)> onLongPress,
                bool honorIconIsSquare);
    Task<> ShowHonor(HonorId honor, bool isSquare);
    RewardChildIcon* IconOf(RewardTypeCode kind) const;
    std::array<RewardChildIcon*, 5> ChildIcons() const;

    engine::Inject<ITable> table;
    engine::Inject<IRewardUtil> rewardUtil;
    engine::Inject<IOverScenePopUp> overScenePopUp;

    engine::Optional<RewardCardIcon> characterCardIcon;
    engine::Optional<RewardChildIcon> itemIcon;
    engine::Optional<RewardChildIcon> backgroundIcon;
    engine::Optional<RewardChildIcon> costumeIcon;
    engine::Optional<RewardChildIcon> pinIcon;
    engine::Optional<RewardChildIcon> musicIcon;
    Ref<MainButton> honorButton;
    std::vector<engine::Optional<engine::Node>> honorBaseAndFrame; ///< Around a square honor.
    Ref<engine::Image> honorIcon;
    Ref<engine::Image> otherIcon;
    Own<engine::Sprite> defaultIconSprite; ///< For pictures that can't be had.
    engine::Vec2 defaultIconSize{112, 112};
    engine::Vec2 honorIconNotSquareSize{266, 42};
    int shown = 0; ///< Counts rewards, so that a late picture finds out that it is too late.
};

/// The same for live clips and home voices, too.
class GeneralRewardContentIcon : public RewardContentIcon
{
    COMPONENT(GeneralRewardContentIcon)

public:
    template <class T = CardData>
    Task<> SetIcon(const GeneralRewardContent& content, bool canTap,
                   Delegate<void(T&)> cardLongClickAction = {}, bool honorIconIsNormal = true)
    {
        ShowExtra(content.ExtraRewardType, canTap);
        if (content.ExtraRewardType != ExtraRewardType::None)
            return {};
        return RewardContentIcon::SetIcon<T>(content, canTap, std::move(cardLongClickAction),
                                             honorIconIsNormal);
    }
    TitleAndDescription GetTitleAndDescription(ExtraRewardType extra);

private:
    void ShowExtra(ExtraRewardType extra, bool canTap);

    Ref<MainButton> liveClipIconButton;
    Ref<engine::Image> liveClipIcon;
    Ref<MainButton> homeVoiceIconButton;
    Ref<engine::Image> homeVoiceIcon;
};

} // namespace k7n
