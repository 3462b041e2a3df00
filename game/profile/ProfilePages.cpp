/*
 * Shows the two pages of a profile: who the player is and what he has done. The info structs first
 * bring the player's own data and a friend's into one form, so the pages needn't know whose
 * profile it is. Initialize then fills the texts and icons, and each fact named in
 * PrivateSettingCodes gives way to a text saying that it is private. The common base turns quick
 * sideways drags into page changes, through delegates that SetSwipAction must have set.
 */
#include "game/profile/ProfilePages.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/MusicUtil.h"
#include "client/ui/icons/ItemContent.h"
#include "client/user/OthersCards.h"
#include "client/user/UserData.h"
#include "client/user/UserStoryTable.h"
#include "engine/core/Loop.h"
#include "schema/ITable.h"
#include "schema/master/Music.h"
#include "schema/master/Stories.h"
#include "schema/messages/Login.h"
#include "schema/messages/Stories.h"

#include <algorithm>

namespace k7n::Profile {

using Code = ProfilePublicSettingCode;

COMPONENT_FIELDS(ProfilePageBase, Component)
REGISTER_COMPONENT(UserProfilePage, ProfilePageBase, userNameText, rankText, playerIdText, commentText,
                   startDateText, birthdayText, startDatePrivateText, birthdayPrivateText, honorContent,
                   pinContents, idCopyButton, supportCardContents)
REGISTER_COMPONENT(ActualResultsPage, ProfilePageBase, mainStoryText, totalLoginDaysText, charaIconContent,
                   musicIcon, highScoreMusicNameText, highScorePuzzleTypeLabel, highScorePuzzleTypeText,
                   highScoreText, ssRankCountText, ssRankCountNotDataText, highScoreNotDataMusicText,
                   highScoreNotDataScoreText, mainStoryPrivateText, totalLoginDaysPrivateText,
                   ssRankCountPrivateText, highScoreMusicPrivateText, highScoreValuePrivateText)

namespace {

// Sun, moon and star: the order in which SupportCardData is filled, and the one that turns an
// index into an attribute code.
constexpr std::size_t Attributes = 3;

// The lists hold what is private, so finding a code means that the fact is to be hidden. An empty
// list hides nothing.
bool Has(const engine::List<Code>& codes, Code code)
{
    return std::ranges::find(codes, code) != codes.end();
}

} // namespace

PinIds GetPinSettingsToPinIdList(const PinSettings& s)
{
    // Place 0 in the list is PinId1 and place 8 is PinId9. SettingsOf goes the other way and has
    // to keep the same order, or pins would change places when they are saved.
    return {s.PinId1, s.PinId2, s.PinId3, s.PinId4, s.PinId5, s.PinId6, s.PinId7, s.PinId8, s.PinId9};
}

PinSettings SettingsOf(const PinIds& pins)
{
    return {pins[0], pins[1], pins[2], pins[3], pins[4], pins[5], pins[6], pins[7], pins[8]};
}

std::string MusicLine(IMusicUtil& musicUtil, MusicId music)
{
    const auto [title, shortArtist] = musicUtil.GetMusicDisplayNameInformal(music);
    // Falls back to the full artist name when there is no short one. If that is empty too, the
    // title stands alone, without the slash.
    const std::string artist =
        shortArtist.empty() ? musicUtil.GetMusicDisplayName(music).second : shortArtist;
    return artist.empty() ? title : title + " / " + artist;
}

// What there is to show

ProfileUserProfileInfo::ProfileUserProfileInfo(const ProfileInfo& own, std::uint32_t rank)
    : PrivateSettingCodes(own.PrivateSettingCodes), FriendNo(own.FriendNo), UserName(own.UserName),
      Comment(own.Comment), Rank(rank), HonorId(own.HonorId),
      PinIdList(own.PinSettings ? GetPinSettingsToPinIdList(*own.PinSettings) : PinIds()),
      InaugurationDate(own.InaugurationDate), BirthMonth(own.BirthMonth),
      BirthDay(own.BirthDay), SupportCardData{engine::New<NotShowAttributeCardData>(own.SunSupportCardId),
                                              engine::New<NotShowAttributeCardData>(own.MoonSupportCardId),
                                              engine::New<NotShowAttributeCardData>(own.StarSupportCardId)}
{
}

// A friend's support cards go through CardOfOther with the friend himself, while the player's own
// need no more than their IDs. Without pin settings the list keeps its default places.
ProfileUserProfileInfo::ProfileUserProfileInfo(const engine::Shared<FriendInfo>& other)
    : PrivateSettingCodes(other->PrivateSettingCodes), FriendNo(other->FriendNo), UserName(other->UserName),
      Comment(other->Comment), Rank(other->Rank), HonorId(other->HonorId),
      PinIdList(other->PinSettings ? GetPinSettingsToPinIdList(*other->PinSettings) : PinIds()),
      InaugurationDate(other->InaugurationDate), BirthMonth(other->BirthMonth),
      BirthDay(other->BirthDay), SupportCardData{CardOfOther(other->SunSupportCardInfo, other),
                                                 CardOfOther(other->MoonSupportCardInfo, other),
                                                 CardOfOther(other->StarSupportCardInfo, other)}
{
}

ProfileActualResultInfo::ProfileActualResultInfo(const IUserData& user, const ProfileInfo& own)
    : PrivateSettingCodes(own.PrivateSettingCodes),
      LoginTotalDays(user.LoginInfo ? user.LoginInfo->LoginTotalDays : 0)
{
    // When there is no achievement info, the default values stay, and ShowAchievement takes them
    // as no score.
    if (own.PuzzleAchievementInfo)
        PuzzleAchievementInfo = *own.PuzzleAchievementInfo;
    const auto latest = [this] {
        // A tuple of references to the three members, so the same lambda serves to compare them
        // and, on the left of an assignment, to write all three.
        return std::tie(LatestReadMainStoryThreadNo, LatestReadMainStoryChapterNo,
                        LatestReadMainStorySectionNo);
    };
    for (const auto& section : user.UserStoryTable->GetAllMainStoryData()) {
        const auto place =
            std::tie(section->MainStoryThreadNo, section->MainStoryChapterNo, section->MainStorySectionNo);
        // Tuples compare from the left, so the thread weighs most: thread 2, chapter 1, section 1
        // comes after thread 1, chapter 5, section 3. The rows may therefore come in any order.
        // With nothing read, the members keep their starting values.
        if (section->HasRead && latest() < place)
            latest() = place;
    }
}

// A friend's latest section comes ready in his info, so there is no table to search.
ProfileActualResultInfo::ProfileActualResultInfo(const FriendInfo& other)
    : PrivateSettingCodes(other.PrivateSettingCodes),
      LatestReadMainStoryThreadNo(other.LatestReadMainStoryThreadNo),
      LatestReadMainStoryChapterNo(other.LatestReadMainStoryChapterNo),
      LatestReadMainStorySectionNo(other.LatestReadMainStorySectionNo), LoginTotalDays(other.LoginTotalDays)
{
    if (other.PuzzleAchievementInfo)
        PuzzleAchievementInfo = *other.PuzzleAchievementInfo;
}

// Both pages

void ProfilePageBase::SetSwipAction(Delegate<void()> advance, Delegate<void()> back)
{
    AdvancePageAction = std::move(advance);
    BackPageAction = std::move(back);
}

void ProfilePageBase::OnBeginDrag(engine::PointerEvent& event)
{
    startPos = event.position;
    deltaTime = 0;
}

void ProfilePageBase::OnDrag(engine::PointerEvent&)
{
    // Unscaled time, so a drag takes as long as it does for the player's hand, even if the game's
    // time runs slower or stands still.
    deltaTime += engine::Loop::Get().UnscaledDeltaTime();
}

void ProfilePageBase::OnEndDrag(engine::PointerEvent& event)
{
    constexpr double dragTime = 0.2;
    constexpr float swapMagnitude = 50;
    // Just the sideways way counts. A drag of 80 to the right within 0.1 seconds goes back a page,
    // and one to the left goes on. The same drag over 0.3 seconds, or one of 40, does nothing.
    const float way = event.position.x - startPos.x;
    if (deltaTime < dragTime && std::abs(way) > swapMagnitude)
        (way > 0 ? BackPageAction : AdvancePageAction)();
}

void ProfilePageBase::ShowFact(engine::Node* value, engine::Node* privateText, bool isPrivate)
{
    value->SetActive(!isPrivate);
    privateText->SetActive(isPrivate);
}

// Who it is

void UserProfilePage::Initialize(ProfileUserProfileInfo info)
{
    // The argument is empty after the move, so everything below reads the member.
    profileUserProfileInfo = std::move(info);
    SetText();
    honorContent->ShowData(profileUserProfileInfo.HonorId);
    for (std::size_t i = 0; i < std::min(pinContents.size(), profileUserProfileInfo.PinIdList.size()); ++i) {
        // Here the pins are just shown: they get an empty click handler and no frame.
        pinContents[i]->InitClick({});
        pinContents[i]->SetFrame(false);
        pinContents[i]->ShowData(profileUserProfileInfo.PinIdList[i]);
    }
    ShowSupportCards();
    // The number is read at the press, from the member, so it fits the info that was set last.
    idCopyButton->OnClick.Set(
        Bind(this, [this] { OnCopyIdToClipboardAction(profileUserProfileInfo.FriendNo); }));
}

void UserProfilePage::SetText()
{
    const ProfileUserProfileInfo& info = profileUserProfileInfo;
    userNameText->SetPlainText(info.UserName);
    rankText->SetText(std::to_string(info.Rank));
    playerIdText->SetText(info.FriendNo);
    commentText->SetPlainText(info.Comment);
    const engine::DateTime begin = info.InaugurationDate;
    const StringReplaceParam date[] = {{"{0}", std::to_string(begin.Year())},
                                       {"{1}", std::to_string(begin.Month())},
                                       {"{2}", std::to_string(begin.Day())}};
    textUtil->SetLabelText(startDateText, 10800016, date);
    const StringReplaceParam birthday[] = {{"{0}", std::to_string(info.BirthMonth)},
                                           {"{1}", std::to_string(info.BirthDay)}};
    // Month and day are 0 while the birthday is not told. Then another text is used, and the date
    // is not shown as 0/0.
    const bool isSet = info.BirthMonth != 0 && info.BirthDay != 0;
    textUtil->SetLabelText(birthdayText, isSet ? 10800017 : 10800025, birthday);
    // The text is filled in either case; a private fact is hidden afterwards, by switching its
    // node off.
    ShowFact(&startDateText->GetNode(), startDatePrivateText,
             Has(info.PrivateSettingCodes, Code::InaugurationDate));
    ShowFact(&birthdayText->GetNode(), birthdayPrivateText, Has(info.PrivateSettingCodes, Code::BirthDay));
}

void UserProfilePage::ShowSupportCards()
{
    for (std::size_t i = 0; i < std::min(supportCardContents.size(), Attributes); ++i) {
        const Own<CardData>& card = profileUserProfileInfo.SupportCardData[i];
        supportCardContents[i]->SetInfo(card);
        // An empty place has no level to show, and so gets the plain layout.
        supportCardContents[i]->SetLayout(card->CharacterCardId == CharacterCardId{} ? CardLayoutType::Default
                                                                                     : CardLayoutType::Level);
    }
}

void UserProfilePage::SetLayout(ProfilePageLayout layout)
{
    const bool isEditable = layout == ProfilePageLayout::Default;
    // Taps and holds work for the player himself and for those who look at him. In the remaining
    // layouts, such as the shared picture, the cards take no taps and the copy button disappears.
    const bool isTappable = isEditable || layout == ProfilePageLayout::OtherUsersSee;
    for (std::size_t i = 0; i < supportCardContents.size(); ++i) {
        CardContent& card = *supportCardContents[i];
        card.SetClickSE(isEditable ? CommonSE::Open : CommonSE::None);
        if (!isTappable) {
            card.NotTap();
            continue;
        }
        // Held, a card shows its details. A tap is for the player's own.
        card.InitClick(Bind(this, [this, isEditable, i](CardData& shown) {
            // Attribute codes start at 1, so index 0 gives code 1 and index 2 gives code 3. The
            // card shown now goes along as the one already chosen.
            if (isEditable)
                StartSelectSingleSupportCardAction(static_cast<CardAttributeCode>(i + 1),
                                                   shown.CharacterCardId);
        }));
    }
    idCopyButton->GetNode().SetActive(isTappable);
}

// What he has done

void ActualResultsPage::Initialize(ProfileActualResultInfo info)
{
    profileActualResultInfo = std::move(info);
    const auto& codes = profileActualResultInfo.PrivateSettingCodes;
    mainStoryText->SetText(LatestStory());
    totalLoginDaysText->SetText(std::to_string(profileActualResultInfo.LoginTotalDays));
    ShowFact(&mainStoryText->GetNode(), mainStoryPrivateText, Has(codes, Code::FinishedReadMainStory));
    // The number's parent is hidden, not the number alone, or the unit would stay behind next to
    // the private text.
    engine::Node* const days = totalLoginDaysText->GetNode().Parent(); // With their unit.
    ShowFact(days, totalLoginDaysPrivateText, Has(codes, Code::TotalLoginCount));
    ShowAchievement();
}

std::string ActualResultsPage::LatestStory() const
{
    const auto thread = profileActualResultInfo.LatestReadMainStoryThreadNo;
    const auto chapter = profileActualResultInfo.LatestReadMainStoryChapterNo;
    // A default thread number means that no section has been read yet, so there are no titles to
    // look for.
    if (thread == MainStoryThreadNo{})
        return textUtil->GetText(10800070);
    // A row that the master tables lack gives an empty title, so the remaining titles are still
    // shown.
    const auto title = [](const auto* row) { return row ? std::string(row->TitleName) : std::string(); };
    std::string text = Util::ReplaceAll(textUtil->GetText(10800020), "{0}",
                                        title(table->MstMainStoryTable->TryFindByMainStoryThreadNo(thread)));
    text = Util::ReplaceAll(
        std::move(text), "{1}",
        title(table->MstMainStoryChapterTable->TryFindByMainStoryThreadNoAndMainStoryChapterNo(thread,
                                                                                               chapter)));
    // Thread and chapter fill the pattern of the first line, and the section's title makes the
    // second.
    return text + "\n" +
           title(table->MstMainStorySectionTable
                     ->TryFindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
                         thread, chapter, profileActualResultInfo.LatestReadMainStorySectionNo));
}

void ActualResultsPage::ShowAchievement()
{
    const PuzzleAchievementInfo& score = profileActualResultInfo.PuzzleAchievementInfo;
    const auto& codes = profileActualResultInfo.PrivateSettingCodes;
    const bool isPublic = !Has(codes, Code::HighScore);
    // A score needs its character, its music and its puzzle type; if one of them is unset, the
    // page shows that there are no data.
    const bool hasScore = score.CharacterId != CharacterId{} && score.HighScoreMusicId != MusicId{} &&
                          score.HighScorePuzzleType != PuzzleType{};
    // The character asks for less than the score: it is shown as soon as it is chosen, even
    // without a high score, but it is hidden along with a private one.
    charaIconContent->GetNode().SetActive(isPublic && score.CharacterId != CharacterId{});
    charaIconContent->SetInfo(score.CharacterId, CharaIconType::PuzzleAchievementChara);
    if (hasScore) {
        if (const MstMusic* music = table->MstMusicTable->TryFindByMusicId(score.HighScoreMusicId))
            highScoreMusicNameText->SetText(music->DisplayName + " / " + music->ArtistName);
        const StringReplaceParam type[] = {
            {"{0}",
             std::string(1, static_cast<char>('A' + static_cast<int>(score.HighScorePuzzleType) - 1))}};
        textUtil->SetLabelText(highScorePuzzleTypeText, 10800022, type);
        highScoreText->SetText(Util::GroupDigits(score.HighScore));
        ssRankCountText->SetText(std::to_string(score.SSRankClearCount));
    }
    // Of the three groups set from here on, the score, the text for no data and the text for
    // private, exactly one is active. Privacy goes first, so others can't tell a hidden score from
    // a missing one.
    for (engine::Node* part : {musicIcon.Get(), &highScoreMusicNameText->GetNode(),
                               highScorePuzzleTypeLabel.Get(), &highScoreText->GetNode()})
        part->SetActive(isPublic && hasScore);
    for (engine::Node* part : {highScoreNotDataMusicText.Get(), highScoreNotDataScoreText.Get()})
        part->SetActive(isPublic && !hasScore);
    for (engine::Node* part : {highScoreMusicPrivateText.Get(), highScoreValuePrivateText.Get()})
        part->SetActive(!isPublic);
    // The count has its own privacy code and can be public while the score is hidden. Whether
    // there are data is still judged by the score.
    const bool isCountPublic = !Has(codes, Code::SSRankClearCount);
    ssRankCountText->GetNode().SetActive(isCountPublic && hasScore);
    ssRankCountNotDataText->SetActive(isCountPublic && !hasScore);
    ssRankCountPrivateText->SetActive(!isCountPublic);
}

} // namespace k7n::Profile
