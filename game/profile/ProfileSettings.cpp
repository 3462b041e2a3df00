/*
 * Runs two pages of the profile editor: one for the card, texts, birthday and favourite character,
 * the other for the facts that stay hidden. Initialize fills a page from the profile it is given
 * and ties the buttons to delegates that the owner sets. UpdateProfileCard and
 * UpadteEditScenePuzzleAchievementChara take a new choice later, without a second Initialize. The
 * getters compare the page with the profile in userData, not with the one that was shown, and give
 * null when the two agree.
 */
#include "game/profile/ProfileSettings.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

#include <algorithm>

namespace k7n::Profile {

COMPONENT_FIELDS(ProfileSettingItem, Component)
REGISTER_COMPONENT(ProfileSetting, ProfileSettingItem, profileCardContent, changeProfileCardButton,
                   liveClipArea, liveClipToggle, userName, comment, birthdayText, birthdayChangedText,
                   changeBirthdayButton, charaIconContent, puzzleAchievementCharaNameText,
                   changePuzzleAchievementCharaButton)
REGISTER_COMPONENT(ProfilePublicSetting, ProfileSettingItem, facts)

void ProfileSettingItem::Show()
{
    GetNode().SetActive(true);
    OnShowSettingContent();
}

// Who the player is

void ProfileSetting::Initialize(const ProfileInfo& shown)
{
    profileCardContent->InitClick(
        Bind(this, [this](CardData&) { LoadCharacterCardSettingSceneAction(currentCharacterCardId); }),
        Bind(this, [this](CardData& card) { OpenCardDetailsSceneAction(Own<CardData>(&card)); }));
    profileCardContent->SetClickSE(CommonSE::Open);
    changeProfileCardButton->OnClick.Set(
        Bind(this, [this] { LoadCharacterCardSettingSceneAction(currentCharacterCardId); }));
    UpdateProfileCard(shown.ProfileCharacterCardId);
    // Must follow UpdateProfileCard, which turns the toggle on for a card that can move. Otherwise
    // a saved IsLiveClip of false would be lost, and an untouched page would count as changed.
    liveClipToggle->SetIsOn(shown.IsLiveClip);
    SetUp(userName, shown.UserName, TextType::UserName);
    SetUp(comment, shown.Comment, TextType::Comment);
    changeBirthdayButton->OnClick.Set(Bind(this, [this] { OpenBirthdaySetPopUpAction(); }));
    SetBirthday();
    changePuzzleAchievementCharaButton->OnClick.Set(
        Bind(this, [this] { LoadCharacterSettingSceneAction(currentCharacterId); }));
    UpadteEditScenePuzzleAchievementChara(
        shown.PuzzleAchievementInfo ? shown.PuzzleAchievementInfo->CharacterId : CharacterId{});
}

// The handlers keep a reference to line, so it must live as long as its field does; here both
// lines are members of the page.
void ProfileSetting::SetUp(Line& line, std::string_view text, TextType type)
{
    line.current = text;
    line.field->SetTextWithoutNotify(text);
    // The text was set without notice, so the counter is brought up to date by hand.
    Count(line);
    line.field->onValueChanged.Set({this, [&line](const std::string&) { Count(line); }});
    line.field->onEndEdit.Set({this, [this, &line, type](const std::string&) { EndEdit(line, type); }});
}

void ProfileSetting::Count(const Line& line)
{
    line.letterLimit->SetText(std::to_string(Util::TextLength(line.field->Text())) + "/" +
                              std::to_string(line.field->CharacterLimit()));
}

/// A text that the game refuses gives way to the one before.
void ProfileSetting::EndEdit(Line& line, TextType type)
{
    // line.current changes only here and in SetUp, so it holds the last accepted text.
    // GetProfileSettings reads that and not the field.
    const std::string text = line.field->Text();
    if (text == line.current)
        return;
    if (textUtil->CheckAlertWords({&text, 1}, type))
        line.field->SetText(line.current);
    else
        line.current = text;
}

void ProfileSetting::UpdateProfileCard(CharacterCardId card)
{
    // The id is stored even when it is empty, so that the getter sees it; the picture and the live
    // clip controls then stay as they were.
    currentCharacterCardId = card;
    if (card == CharacterCardId{})
        return;
    profileCardContent->SetInfo(engine::New<NotShowAttributeCardData>(card));
    // A live clip needs a card that the player owns, of RevisionRank Three or higher. With any
    // other card the area is hidden and the toggle goes off.
    const auto own = userData->UserCharacterCardTable->FindById(card);
    const bool canMove = own && own->RevisionRank >= RevisionRank::Three;
    liveClipArea->SetActive(canMove);
    liveClipToggle->SetIsOn(canMove);
}

void ProfileSetting::UpadteEditScenePuzzleAchievementChara(CharacterId character)
{
    currentCharacterId = character;
    charaIconContent->InitClick(
        Bind(this, [this](CharacterId) { LoadCharacterSettingSceneAction(currentCharacterId); }));
    charaIconContent->SetInfo(character, CharaIconType::PuzzleAchievementChara);
    const MstCharacter* row = table->MstCharacterTable->TryFindByCharacterId(character);
    puzzleAchievementCharaNameText->SetText(row ? std::string(row->CharacterNameJpn) : std::string());
}

void ProfileSetting::SetBirthday()
{
    const ProfileInfo& profile = *userData->ProfileInfo;
    // Only when both are 0 is there no birthday. A month of 3 and a day of 14 put 3 in the place
    // of {0} and 14 in that of {1}.
    const bool isSet = profile.BirthMonth != 0 || profile.BirthDay != 0;
    const StringReplaceParam date[] = {{"{0}", std::to_string(profile.BirthMonth)},
                                       {"{1}", std::to_string(profile.BirthDay)}};
    textUtil->SetLabelText(birthdayText, isSet ? 10800044 : 10800045, date);
    textUtil->SetMainButtonText(changeBirthdayButton.Get(), isSet ? 100035 : 100034);
    changeBirthdayButton->GetNode().SetActive(!profile.HasChangedBirthday);
    birthdayChangedText->SetActive(profile.HasChangedBirthday);
}

engine::Shared<ProfileSettings> ProfileSetting::GetProfileSettings() const
{
    const ProfileInfo& profile = *userData->ProfileInfo;
    // No achievement info counts as the empty id, just as in Initialize, so an untouched page
    // compares equal.
    const CharacterId favourite =
        profile.PuzzleAchievementInfo ? profile.PuzzleAchievementInfo->CharacterId : CharacterId{};
    if (currentCharacterCardId == profile.ProfileCharacterCardId &&
        liveClipToggle->IsOn() == profile.IsLiveClip &&
        userName.current == std::string_view(profile.UserName) &&
        comment.current == std::string_view(profile.Comment) && currentCharacterId == favourite)
        return nullptr;
    // One difference is enough to hand over all five values, the unchanged ones too.
    return ProfileSettings{.ProfileCharacterCardId = currentCharacterCardId,
                           .IsLiveClip = liveClipToggle->IsOn(),
                           .UserName = userName.current,
                           .Comment = comment.current,
                           .PuzzleAchievementCharacterId = currentCharacterId};
}

// What others may know

void ProfilePublicSetting::Initialize(const ProfileInfo& shown)
{
    // The profile lists what is hidden, while a toggle shows what is public: with only code 2 in
    // the list, the fact of code 2 is off and the others are on.
    const auto& hidden = shown.PrivateSettingCodes;
    for (const Fact& fact : facts)
        fact.toggle->SetIsOn(std::ranges::find(hidden, static_cast<ProfilePublicSettingCode>(fact.code)) ==
                             hidden.end());
}

engine::Shared<ProfilePublicSettings> ProfilePublicSetting::GetProfilePublicSettings() const
{
    engine::List<ProfilePublicSettingCode> hidden;
    hidden.clear();
    for (const Fact& fact : facts) {
        if (!fact.toggle->IsOn())
            hidden.push_back(static_cast<ProfilePublicSettingCode>(fact.code));
    }
    // The order doesn't matter: {1, 3} and {3, 1} count as equal, so only a real difference gives
    // a result.
    if (std::ranges::is_permutation(hidden, userData->ProfileInfo->PrivateSettingCodes))
        return nullptr;
    return ProfilePublicSettings{.PrivateSettingCodes = std::move(hidden)};
}

} // namespace k7n::Profile
