/*
 * Answers the calls about an account: signing up, the first choices, deletion, and the move to
 * another device by password or by a linked outside account. Rows joins each path to its handler,
 * and AccountFeature hands out that table together with GiveInquiryId. SignUp and TakeOver both
 * compare the device id from the call's header with those of the players, to keep a device to one
 * player. SignUp must come before InitialDataSet, which sets hasInitialData; until then a sign-up
 * may be repeated and gives the same user id again.
 */
#include "sandbox/game/Account.h"

#include "engine/core/Strings.h"
#include "sandbox/game/Cards.h"
#include "sandbox/game/Characters.h"
#include "sandbox/game/Friends.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Secrets.h"
#include "sandbox/game/Stamina.h"
#include "schema/Constants.h"
#include "schema/master/Cards.h"
#include "schema/master/System.h"
#include "schema/messages/Account.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Characters.h"

#include <algorithm>
#include <cctype>

namespace k7n::sandbox {

namespace {

void GiveInquiryId(const Call&, Player& player)
{
    if (!player.state.DeviceInfo)
        player.state.DeviceInfo =
            DeviceInfo{.InquiryUserId = RandomText("23456789ABCDEFGHJKLMNPQRSTUVWXYZ", 12)};
}

engine::Text DeviceOf(const Call& call)
{
    const std::string_view device = call.request.Header("X-did");
    // Without this refusal, all calls that lack the header would share one empty device id, and
    // SignUp would take them for the same device.
    if (device.empty())
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the call names no device");
    return device;
}

SignUpOutParam SignUp(Call& call, const SignUpInParam&)
{
    const engine::Text device = DeviceOf(call);
    // The same device again, before its player has a name: the answer got lost, or the app ended too early.
    if (const Player* player = call.players.Find([&](const Player& p) { return p.deviceId == device; })) {
        if (player->hasInitialData)
            throw Refusal(ErrorStatusCode::DuplicateDeviceId, "this device has a player");
        return {.UserId = player->userId};
    }
    SettleNeighbours(call);
    Player& player = call.players.Add();
    player.userId = RandomText("0123456789abcdef", 32);
    player.deviceId = device;
    BringUpToDate(call, player);
    GreetByNeighbours(call, player);
    return {.UserId = player.userId};
}

/// The client reports plays only after the tutorials, but shows what their last one has brought. So that is
/// there from the beginning, with the cards that the player is led to take along.
void PrepareSecondPuzzle(const Call& call, Player& player, CharacterId chosen)
{
    const MstConstant& constants = ConstantsOf(call.master);
    // This adds while the lines below assign, so a second run would count it twice; InitialDataSet
    // prevents that with hasInitialData.
    player.state.ParamInfo->RankTotalExp += constants.GetRankExpByTutorialPuzzle;
    std::vector<CharacterCardId> team{InitialDataConstants::InitialCharacterCards.begin(),
                                      InitialDataConstants::InitialCharacterCards.end()};
    team.push_back(InitialDataConstants::SelectSrDictionary[chosen]);
    for (const CharacterCardId id : team) {
        const MstCharacterCard& card = call.master.MstCharacterCardTable().FindByCharacterCardId(id);
        // The results of FindRecord are used unchecked, so the player must own every card of the
        // team. For the chosen one that means ChooseFirstCard has to run before.
        FindRecord(player.state.CharacterCardInfos, Key{&CharacterCardInfo::CharacterCardId, id})
            ->CardLevelTotalExp = constants.GetCardLevelExpByTutorialPuzzle;
        // Assigned, not added: if the chosen character is among the initial cards too, both turns
        // write the same count.
        FindRecord(player.state.CharacterInfos, Key{&CharacterInfo::CharacterId, card.CharacterId})
            ->NiceCount = constants.GetNiceCountByTutorialPuzzle;
    }
}

InitialDataSetOutParam InitialDataSet(Call& call, Player& player, const InitialDataSetInParam& request)
{
    const auto character = static_cast<std::uint32_t>(request.SelectSrCharacterId);
    // The id is the key to the first SR card, so it is checked before anything changes. With a
    // CastSize of 21, 1 and 21 pass while 0 and 22 are refused.
    if (character < 1 || character > CastSize)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the chosen card is not one of the first cards");
    // A repeated call succeeds but changes nothing: the names and the card of the first call stay,
    // even if this one brings others.
    if (player.hasInitialData) // The answer got lost.
        return {};
    player.hasInitialData = true;
    player.state.ProfileInfo->UserName = request.UserName;
    player.state.ProfileInfo->HeroineName = request.HeroineName;
    player.state.SettingInfo->SettingStoryInfo->HeroineName = request.HeroineName;
    ChooseFirstCard(call, player, request.SelectSrCharacterId);
    PrepareSecondPuzzle(call, player, request.SelectSrCharacterId);
    return {};
}

TutorialProgressCheckOutParam TutorialProgressCheck(Call&, Player& player,
                                                    const TutorialProgressCheckInParam& request)
{
    // A late or repeated call can't take progress back: with 5 stored, a request with 3 leaves 5.
    player.tutorialProgress = std::max(player.tutorialProgress, request.TutorialProgress);
    return {};
}

AccountDeleteOutParam AccountDelete(Call& call, Player& player, const AccountDeleteInParam&)
{
    // The number is read while the player is still in the list, then erased from everybody's
    // follows in both directions, so that nobody keeps a link to a deleted player.
    const engine::Text friendNo = player.FriendNo();
    for (const auto& other : call.players.All()) {
        std::erase(other->follows, friendNo);
        std::erase(other->followers, friendNo);
    }
    call.players.Remove(player);
    return {};
}

/// The flags are all that the client learns of passwords and links.
engine::Shared<DeviceInfo> CurrentDeviceInfo(Player& player)
{
    // DeviceInfo must exist by now. The flags are worked out anew from the password and the links,
    // so a handler has to make its change first and call this afterwards.
    DeviceInfo& info = *player.state.DeviceInfo;
    info.HasSetTransferPw = !player.transferPassword.empty();
    info.HasSetInquiryUserIdApple = player.links.Contains(TransferType::AppleId);
    info.HasSetInquiryUserIdGoogle = player.links.Contains(TransferType::GoogleId);
    info.HasSetInquiryUserIdLine = player.links.Contains(TransferType::LineId);
    return player.state.DeviceInfo;
}

// "Abcdefg1" just passes with its eight characters; "abcdefg1" lacks a capital, and "Abc 1234" has
// a space. The size counts bytes, not letters.
bool IsStrongPassword(std::string_view password)
{
    const auto has = [&](auto test) {
        // The functions of cctype are undefined for negative values, which a plain char can have,
        // hence the unsigned char.
        return std::ranges::any_of(password, [&](unsigned char c) { return test(c); });
    };
    return password.size() >= 8 && has(isupper) && has(islower) && has(isdigit) && !has(isspace);
}

TransferSetOutParam TransferSet(Call&, Player& player, const TransferSetInParam& request)
{
    if (!IsStrongPassword(request.TransferPw))
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the transfer password is too weak");
    player.transferPassword = HashPassword(request.TransferPw);
    return {.DeviceInfo = CurrentDeviceInfo(player)};
}

/// The player moves to the device that calls. The device before can't use the account any more.
engine::Text TakeOver(const Call& call, Player& player)
{
    const engine::Text device = DeviceOf(call);
    if (player.deviceId == device) // The answer got lost.
        return player.userId;
    if (call.players.Find([&](const Player& p) { return p.deviceId == device; }))
        throw Refusal(ErrorStatusCode::DuplicateDeviceId, "this device has another player");
    // The current device is never among the former ones. Moving from A to B leaves A as former;
    // moving back to A erases it and then notes B. The old deviceId must be noted before it is
    // overwritten.
    std::erase(player.formerDeviceIds, device);
    player.formerDeviceIds.push_back(player.deviceId);
    player.deviceId = device;
    return player.userId;
}

TransferExecOutParam TransferExec(Call& call, const TransferExecInParam& request)
{
    Player* player = call.players.Find([&](const Player& p) {
        return !request.InquiryUserId.empty() &&
               engine::ToLower(p.InquiryUserId()) == engine::ToLower(request.InquiryUserId);
    });
    // An unknown id and a wrong password get the same refusal, so the answer doesn't tell which
    // ids exist. The password stays set after a move, so a call whose answer got lost can be
    // repeated and reaches TakeOver again.
    if (!player || !IsPassword(request.TransferPw, player->transferPassword))
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the transfer id or its password is wrong");
    return {.UserId = TakeOver(call, *player)};
}

/// The account at an outside service that a code proves. The sign-in of this device hands out codes that
/// start like this; tests may add something to have several accounts.
engine::Text AccountOfCode(TransferType service, const engine::Text& code)
{
    constexpr std::pair<TransferType, std::string_view> starts[] = {
        {TransferType::GoogleId, "desktop-games-code"},
        {TransferType::LineId, "desktop-messenger-token"},
        {TransferType::AppleId, "desktop-maker-code"}};
    // The start must belong to the asked service: "desktop-games-code-2" is an account for
    // GoogleId but is refused for LineId. The whole code is returned, so it differs from the
    // account of "desktop-games-code".
    for (const auto& [owner, start] : starts) {
        if (owner == service && code.starts_with(start))
            return code;
    }
    throw Refusal(ErrorStatusCode::AccountLinkage, "the outside service doesn't know this code");
}

Player* FindLinked(const Call& call, TransferType service, const engine::Text& account)
{
    return call.players.Find([&](const Player& player) {
        const engine::Text* link = player.links.Find(service);
        return link && *link == account;
    });
}

template <class Out, class In, TransferType Service, engine::Text In::*Code>
Out SetLink(Call& call, Player& player, const In& request)
{
    const engine::Text account = AccountOfCode(Service, request.*Code);
    const Player* owner = FindLinked(call, Service, account);
    // The owner may link the same account again. The check comes before the write, so a refusal
    // leaves the player's old link as it was.
    if (owner && owner != &player)
        throw Refusal(ErrorStatusCode::AlreadySetTransferLinkageInfo,
                      "the outside account has another player");
    player.links[Service] = account;
    return {.DeviceInfo = CurrentDeviceInfo(player)};
}

template <class Out, class In, TransferType Service, engine::Text In::*Code>
Out ExecLink(Call& call, const In& request)
{
    Player* player = FindLinked(call, Service, AccountOfCode(Service, request.*Code));
    if (!player)
        throw Refusal(ErrorStatusCode::NotRecordFound, "the outside account has no player");
    return {.UserId = TakeOver(call, *player)};
}

TransferDeleteOutParam TransferDelete(Call&, Player& player, const TransferDeleteInParam& request)
{
    player.links.Remove(request.TransferType);
    return {.DeviceInfo = CurrentDeviceInfo(player)};
}

// The service, the two message types and the field in a row must belong together. The compiler
// doesn't notice a wrong service, since GoogleId with the Line messages would compile as well.
constexpr Endpoint Rows[] = {
    AnsweredBy<SignUp>("api/SignUp"),
    AnsweredBy<InitialDataSet>("api/InitialDataSet"),
    AnsweredBy<TutorialProgressCheck>("api/TutorialProgressCheck"),
    AnsweredBy<AccountDelete>("api/AccountDelete"),
    AnsweredBy<TransferSet>("api/TransferSet"),
    AnsweredBy<TransferExec>("api/TransferExec"),
    AnsweredBy<TransferDelete>("api/TransferDelete"),
    AnsweredBy<SetLink<TransferGoogleSetOutParam, TransferGoogleSetInParam, TransferType::GoogleId,
                       &TransferGoogleSetInParam::AuthCode>>("api/TransferGoogleSet"),
    AnsweredBy<ExecLink<TransferGoogleExecOutParam, TransferGoogleExecInParam, TransferType::GoogleId,
                        &TransferGoogleExecInParam::AuthCode>>("api/TransferGoogleExec"),
    AnsweredBy<SetLink<TransferLineSetOutParam, TransferLineSetInParam, TransferType::LineId,
                       &TransferLineSetInParam::AccessToken>>("api/TransferLineSet"),
    AnsweredBy<ExecLink<TransferLineExecOutParam, TransferLineExecInParam, TransferType::LineId,
                        &TransferLineExecInParam::AccessToken>>("api/TransferLineExec"),
    AnsweredBy<SetLink<TransferAppleSetOutParam, TransferAppleSetInParam, TransferType::AppleId,
                       &TransferAppleSetInParam::AuthCode>>("api/TransferAppleSet"),
    AnsweredBy<ExecLink<TransferAppleExecOutParam, TransferAppleExecInParam, TransferType::AppleId,
                        &TransferAppleExecInParam::AuthCode>>("api/TransferAppleExec"),
};

} // namespace

void ChooseFirstCard(const Call& call, Player& player, CharacterId character)
{
    GameInfoOutParam& state = player.state;
    const CharacterCardId card = InitialDataConstants::SelectSrDictionary[character];
    AddCard(call, player, card);
    for (const auto& team : state.TeamPuzzleInfos) {
        if (team->CharacterId == character)
            team->TeamLeader = card;
    }
    state.HomeSettingInfo->LeftCharacterId = character;
    state.HomeSettingInfo->CharacterCardId1 = card;
    ProfileInfo& profile = *state.ProfileInfo;
    profile.ProfileCharacterCardId = card;
    profile.RecommendCharacterCardId1 = card;
    profile.PuzzleAchievementInfo->CharacterId = character;
    // The cards to lend: one of each attribute.
    for (const auto& owned : state.CharacterCardInfos) {
        // Later cards overwrite earlier ones, so of each attribute the last owned card in the list
        // stays. An attribute without an owned card keeps its field as it was.
        const MstCharacterCard* row =
            call.master.MstCharacterCardTable().TryFindByCharacterCardId(owned->CharacterCardId);
        if (!row)
            continue;
        switch (row->CardAttributeCode) {
        case CardAttributeCode::Sun:
            profile.SunSupportCardId = owned->CharacterCardId;
            break;
        case CardAttributeCode::Moon:
            profile.MoonSupportCardId = owned->CharacterCardId;
            break;
        case CardAttributeCode::Star:
            profile.StarSupportCardId = owned->CharacterCardId;
            break;
        default:
            break;
        }
    }
}

const Feature AccountFeature{.endpoints = Rows, .catchUp = GiveInquiryId};

} // namespace k7n::sandbox
