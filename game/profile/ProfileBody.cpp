/*
 * Fills a profile's body from the player's own data or from a friend's, and arranges the four
 * favourite cards for the current layout. The cards pass through recommendedCardData, which
 * OrganizeRecommendedCards turns into icons. The layout also decides how the music line is written
 * and whether the player's own picture moves; SetLayout does not redo these two, so the Share
 * layout has to be set before Initialize.
 */
#include "game/profile/ProfileBody.h"

#include "client/frame/TextUtil.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/MusicUtil.h"
#include "client/user/OthersCards.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"

namespace k7n::Profile {

REGISTER_COMPONENT(ProfileBody, Component, cardIllustAnimation, recommendedCards, bgmNameText,
                   userProfilePage, actualResultsPage)

void ProfileBody::Initialize()
{
    const ProfileInfo& profile = *userData->ProfileInfo;
    userProfilePage->Initialize(ProfileUserProfileInfo(profile, paramUtil->GetRank()));
    actualResultsPage->Initialize(ProfileActualResultInfo(*userData, profile));
    SetBgmName(profile.MusicId);
    SetUpRecommendedCards();
    ShowRecommendedCards({profile.RecommendCharacterCardId1, profile.RecommendCharacterCardId2,
                          profile.RecommendCharacterCardId3, profile.RecommendCharacterCardId4});
    // A picture for others stands still. The same card isn't started anew.
    const std::pair card{profile.ProfileCharacterCardId,
                         profile.IsLiveClip && pageLayout != ProfilePageLayout::Share};
    // The new value is stored even when it equals the old one, which does no harm. An empty
    // shownCard equals no pair, so the first call goes on to load the picture.
    if (std::exchange(shownCard, card) == card)
        return;
    cardIllustAnimation->Init(true, false);
    cardIllustAnimation->SetCharacterCard(card.first, CardIllustType::Profile, card.second);
}

void ProfileBody::Initialize(const engine::Shared<FriendInfo>& friendInfo)
{
    userProfilePage->Initialize(ProfileUserProfileInfo(friendInfo));
    actualResultsPage->Initialize(ProfileActualResultInfo(*friendInfo));
    SetBgmName(friendInfo->MusicId);
    SetUpRecommendedCards();
    // This fills the data without touching the icons. They take it when SetLayout runs
    // OrganizeRecommendedCards, so SetLayout has to follow.
    recommendedCardData.clear();
    for (const auto& card : {friendInfo->RecommendCharacterCard1, friendInfo->RecommendCharacterCard2,
                             friendInfo->RecommendCharacterCard3, friendInfo->RecommendCharacterCard4})
        recommendedCardData.push_back(CardOfOther(card, friendInfo));
    cardIllustAnimation->Init(true, false);
    cardIllustAnimation->SetCharacterCard(*CardOfOther(friendInfo->ProfileCharacterCard, friendInfo),
                                          CardIllustType::Profile, friendInfo->IsLiveClip);
}

void ProfileBody::SetBgmName(MusicId music)
{
    // No music chosen: a fixed text stands in its place.
    if (music == MusicId{})
        return bgmNameText->SetText(textUtil->GetText(10800069));
    if (pageLayout != ProfilePageLayout::Share)
        return bgmNameText->SetText(MusicLine(*musicUtil, music));
    // The picture gives the artists' full names. It can't scroll, so the line makes room for them.
    constexpr float Margins = 88;
    // Bounds for the width with margins. A text of 600 gives 688; one of 300 gives 388, raised to
    // 470; one of 800 gives 888, cut to 784.
    constexpr float Least = 470;
    constexpr float Most = 784;
    const auto [title, artist] = musicUtil->GetMusicDisplayName(music);
    bgmNameText->SetText(artist.empty() ? title : title + " / " + artist);
    engine::Node* line = bgmNameText->GetNode().Parent();
    // The text has to be set before this, since the preferred size is measured from it.
    const float width = std::clamp(bgmNameText->GetText()->PreferredSize().x + Margins, Least, Most);
    // The change in width, negative when the line shrinks. From 470 to 688 it is 218, and the line
    // moves right by half of that, 109. On a second call with the same text it is 0, so nothing
    // drifts.
    const engine::Vec2 more{width - line->SizeDelta().x, 0};
    line->SetSizeDelta(line->SizeDelta() + more);
    line->SetAnchoredPosition(line->AnchoredPosition() + more * 0.5F); // Its left end stays.
}

void ProfileBody::SetUpRecommendedCards()
{
    for (std::size_t i = 0; i < recommendedCards.size(); ++i)
        recommendedCards[i]->GetInChildren<CardContent>(true)->InitClick(Bind(this, [this, i](CardData&) {
            // The layout is read at the tap, not when the handler is made, so a later SetLayout
            // takes effect without setting up the clicks again.
            if (pageLayout == ProfilePageLayout::Default)
                SelectRecommendedCard(static_cast<int>(i));
        }));
}

void ProfileBody::ShowRecommendedCards(const Recommended& cards)
{
    recommendedCardData.clear();
    for (const CharacterCardId card : cards)
        recommendedCardData.push_back(engine::New<NotShowAttributeCardData>(card));
    OrganizeRecommendedCards();
}

/// While the player sets them, they keep their places, and empty ones ask for a card. Others see them side by
/// side.
void ProfileBody::OrganizeRecommendedCards()
{
    const bool isEditable = pageLayout == ProfilePageLayout::Default;
    float x = 0;
    // Before any cards are known the data are empty and nothing happens, so SetLayout may also
    // come before Initialize.
    for (std::size_t i = 0; i < std::min(recommendedCards.size(), recommendedCardData.size()); ++i) {
        engine::Node& place = *recommendedCards[i];
        const bool isEmpty = recommendedCardData[i]->CharacterCardId == CharacterCardId{};
        auto& icon = *place.GetInChildren<CardContent>(true);
        icon.SetInfo(recommendedCardData[i]);
        icon.SetLayout(CardLayoutType::Default);
        icon.SetClickSE(isEditable ? CommonSE::Open : CommonSE::None);
        place.SetActive(isEditable || !isEmpty);
        place.FindDeep("NotSet")->SetActive(isEmpty);
        // A hidden place takes no room. With places 100 wide and cards in the first and third,
        // others see them at 0 and 118; the player himself has all four, at 0, 118, 236 and 354.
        if (!place.IsActive())
            continue;
        place.SetAnchoredPosition({x, 0});
        x += place.Size().x + 18;
    }
}

void ProfileBody::SetLayout(ProfilePageLayout layout)
{
    pageLayout = layout;
    userProfilePage->SetLayout(layout);
    // The pages receive the delegates by value, as they are now. AdvancePage and BackPage must be
    // set before SetLayout, or the swipes keep the old ones.
    for (const auto& page : {Ref<ProfilePageBase>(userProfilePage), Ref<ProfilePageBase>(actualResultsPage)})
        page->SetSwipAction(AdvancePage, BackPage);
    OrganizeRecommendedCards();
}

void ProfileBody::ChangePage(int page)
{
    // For a page number other than 0 and LastPage both pages would be hidden.
    userProfilePage->GetNode().SetActive(page == 0);
    actualResultsPage->GetNode().SetActive(page == LastPage);
}

} // namespace k7n::Profile
