#pragma once

#include "client/ui/icons/CardContent.h"
#include "client/ui/icons/GoodsContent.h"
#include "client/ui/icons/HonorContent.h"
#include "engine/ui/Pointer.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Profile.h"

#include <array>

namespace k7n {
class CharaIconContent;
class IMusicUtil;
} // namespace k7n

/// The two pages of a profile: who somebody is, and what he has done.
namespace k7n::Profile {

/// Who looks at a profile, and what for.
enum class ProfilePageLayout : std::int32_t
{
    Default,      ///< The player at his own: he can change it.
    Confirm,      ///< The same as others see it.
    Share,        ///< For a picture of it.
    OtherUsersSee ///< Somebody else's.
};

using PinIds = std::array<PinId, 9>;
/// In the order of their places; 0 is an empty one.
PinIds GetPinSettingsToPinIdList(const PinSettings& settings);
PinSettings SettingsOf(const PinIds& pins);

/// A song and who sings it, in a line.
std::string MusicLine(IMusicUtil& musicUtil, MusicId music);

/// What the first page shows.
struct ProfileUserProfileInfo
{
    engine::List<ProfilePublicSettingCode> PrivateSettingCodes;
    std::string FriendNo;
    std::string UserName;
    std::string Comment;
    std::uint32_t Rank = 0;
    k7n::HonorId HonorId{};
    PinIds PinIdList{};
    engine::DateTime InaugurationDate;
    std::uint8_t BirthMonth = 0; ///< 0 until the player has told it.
    std::uint8_t BirthDay = 0;
    std::array<Own<CardData>, 3> SupportCardData; ///< Sun, moon, star.

    ProfileUserProfileInfo() = default;
    ProfileUserProfileInfo(const ProfileInfo& own, std::uint32_t rank);
    explicit ProfileUserProfileInfo(const engine::Shared<FriendInfo>& other);
};

/// What the second page shows.
struct ProfileActualResultInfo
{
    engine::List<ProfilePublicSettingCode> PrivateSettingCodes;
    MainStoryThreadNo LatestReadMainStoryThreadNo{}; ///< 0 if none was read.
    MainStoryChapterNo LatestReadMainStoryChapterNo{};
    MainStorySectionNo LatestReadMainStorySectionNo{};
    std::uint32_t LoginTotalDays = 0;
    k7n::PuzzleAchievementInfo PuzzleAchievementInfo;

    ProfileActualResultInfo() = default;
    ProfileActualResultInfo(const IUserData& user, const ProfileInfo& own);
    explicit ProfileActualResultInfo(const FriendInfo& other);
};

/// A quick swipe to the side turns the page.
class ProfilePageBase : public engine::Component, public engine::IDrag
{
    COMPONENT_BASE(ProfilePageBase)

public:
    void SetSwipAction(Delegate<void()> advance, Delegate<void()> back);

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

protected:
    /// A fact, or the word that it is nobody's business.
    static void ShowFact(engine::Node* value, engine::Node* privateText, bool isPrivate);

private:
    Delegate<void()> AdvancePageAction;
    Delegate<void()> BackPageAction;
    engine::Vec2 startPos;
    double deltaTime = 0;
};

class UserProfilePage : public ProfilePageBase
{
    COMPONENT(UserProfilePage)

public:
    Delegate<void(std::string)> OnCopyIdToClipboardAction;
    /// The player wants another card for that attribute, which has this one now.
    Delegate<void(CardAttributeCode, CharacterCardId)> StartSelectSingleSupportCardAction;

    void Initialize(ProfileUserProfileInfo info);
    void SetLayout(ProfilePageLayout layout);

private:
    void SetText();
    void ShowSupportCards();

    Inject<ITextUtil> textUtil;

    Ref<engine::Label> userNameText;
    Ref<engine::Label> rankText;
    Ref<engine::Label> playerIdText;
    Ref<engine::Label> commentText;
    Ref<engine::Label> startDateText;
    Ref<engine::Label> birthdayText;
    Ref<engine::Node> startDatePrivateText;
    Ref<engine::Node> birthdayPrivateText;
    Ref<HonorContent> honorContent;
    std::vector<Ref<PinContent>> pinContents;
    Ref<MainButton> idCopyButton;
    std::vector<Ref<CardContent>> supportCardContents;

    ProfileUserProfileInfo profileUserProfileInfo;
};

class ActualResultsPage : public ProfilePageBase
{
    COMPONENT(ActualResultsPage)

public:
    void Initialize(ProfileActualResultInfo info);

private:
    std::string LatestStory() const;
    void ShowAchievement();

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;

    Ref<engine::Label> mainStoryText;
    Ref<engine::Label> totalLoginDaysText;
    Ref<CharaIconContent> charaIconContent;
    Ref<engine::Node> musicIcon;
    Ref<engine::Label> highScoreMusicNameText;
    Ref<engine::Node> highScorePuzzleTypeLabel;
    Ref<engine::Label> highScorePuzzleTypeText;
    Ref<engine::Label> highScoreText;
    Ref<engine::Label> ssRankCountText;
    Ref<engine::Node> ssRankCountNotDataText;
    Ref<engine::Node> highScoreNotDataMusicText;
    Ref<engine::Node> highScoreNotDataScoreText;
    Ref<engine::Node> mainStoryPrivateText;
    Ref<engine::Node> totalLoginDaysPrivateText;
    Ref<engine::Node> ssRankCountPrivateText;
    Ref<engine::Node> highScoreMusicPrivateText;
    Ref<engine::Node> highScoreValuePrivateText;

    ProfileActualResultInfo profileActualResultInfo;
};

} // namespace k7n::Profile
