#pragma once

#include "client/ui/TextScroll.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "game/profile/ProfilePages.h"

namespace k7n {
class IMusicUtil;
}

namespace k7n::Profile {

/// Somebody's profile without anything around it: the card that he has chosen, his favourite cards and music,
/// and the two pages. The screen has one, and the picture that is shared has another.
class ProfileBody : public engine::Component
{
    COMPONENT(ProfileBody)

public:
    using Recommended = std::array<CharacterCardId, 4>;
    static constexpr int LastPage = 1;

    Delegate<void()> AdvancePage; ///< A swipe.
    Delegate<void()> BackPage;
    /// Another card is wanted for that place.
    Delegate<void(int)> SelectRecommendedCard;

    /// The player's own, as the player's data have it now.
    void Initialize();
    void Initialize(const engine::Shared<FriendInfo>& friendInfo);
    void SetLayout(ProfilePageLayout layout);
    void ChangePage(int page);
    /// What is being set, while the server still thinks about it.
    void ShowRecommendedCards(const Recommended& cards);
    void SetPlayAnimation(bool value) { cardIllustAnimation->SetPlayAnimation(value, false); }
    /// Ends when the large picture is there.
    Task<> WaitLoadIllust() { return cardIllustAnimation->WaitLoadIllust(); }
    UserProfilePage& UserPage() const { return *userProfilePage; }

private:
    void SetBgmName(MusicId music);
    void SetUpRecommendedCards();
    void OrganizeRecommendedCards();

    Inject<IUserData> userData;
    Inject<IParamUtil> paramUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<ITextUtil> textUtil;

    Ref<CardIllustAnimation> cardIllustAnimation;
    std::vector<Ref<engine::Node>> recommendedCards; ///< Places, each with a card's icon and a plus.
    Ref<TextScroll> bgmNameText;
    Ref<UserProfilePage> userProfilePage;
    Ref<ActualResultsPage> actualResultsPage;

    std::vector<Own<CardData>> recommendedCardData;
    ProfilePageLayout pageLayout{};
    std::optional<std::pair<CharacterCardId, bool>> shownCard; ///< And whether it moves.
};

} // namespace k7n::Profile
