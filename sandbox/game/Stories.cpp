/*
 * Decides which story sections a player may read, and answers the requests to read them, mark them
 * as favourites or open them with keys. The four kinds of story share one set of templates: KeysOf
 * turns a master row or a request into record keys, and the helpers for finding, opening and
 * reading build on it. A record's existence is what makes a section open, so UnlockStories adds
 * records and the handlers refuse sections that have none. Reading sets HasRead, pays the reward
 * and runs UnlockStories again, because later sections wait for that mark.
 */
#include "sandbox/game/Stories.h"

#include "sandbox/game/Characters.h"
#include "sandbox/game/Costs.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Rewards.h"
#include "sandbox/game/Stamina.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/master/Stories.h"
#include "schema/messages/Stories.h"

#include <tuple>

/// A player has records of those sections only that are open to him.
namespace k7n::sandbox {

namespace {

// Takes the highest level whose StartExp the card's experience has reached, whatever the order of
// the rows. With levels 1, 2 and 3 starting at 0, 100 and 300, an experience of 150 gives level 2.
// A card without a master row counts as level 1.
std::uint32_t StoryLevel(const MemoryDatabase& master, const CharacterCardInfo& card)
{
    const MstCharacterCard* row =
        master.MstCharacterCardTable().TryFindByCharacterCardId(card.CharacterCardId);
    std::uint32_t level = 1;
    if (!row)
        return level;
    for (const auto& step :
         master.MstCharacterCardStoryLevelTable().FindByCardRarityCode(row->CardRarityCode)) {
        if (step.StartExp <= card.CardStoryLevelTotalExp)
            level = std::max<std::uint32_t>(level, step.CardStoryLevel);
    }
    return level;
}

/// The section of which a master row or a request speaks.
template <class T>
auto KeysOf(const T& s)
{
    // The members that T has choose the branch at compile time. Each Key pairs a record's field
    // with the value it must equal. Event stories are the fallback, so a new kind of story needs
    // its own branch before the else.
    if constexpr (requires { s.MainStorySectionNo; })
        return std::tuple{Key{&MainStoryInfo::MainStoryThreadNo, s.MainStoryThreadNo},
                          Key{&MainStoryInfo::MainStoryChapterNo, s.MainStoryChapterNo},
                          Key{&MainStoryInfo::MainStorySectionNo, s.MainStorySectionNo}};
    else if constexpr (requires { s.CharacterStorySectionNo; })
        return std::tuple{Key{&CharacterStoryInfo::CharacterId, s.CharacterId},
                          Key{&CharacterStoryInfo::CharacterStoryChapterNo, s.CharacterStoryChapterNo},
                          Key{&CharacterStoryInfo::CharacterStorySectionNo, s.CharacterStorySectionNo}};
    else if constexpr (requires { s.CharacterCardStorySectionNo; })
        return std::tuple{
            Key{&CharacterCardStoryInfo::CharacterCardId, s.CharacterCardId},
            Key{&CharacterCardStoryInfo::CharacterCardStorySectionNo, s.CharacterCardStorySectionNo}};
    else
        return std::tuple{Key{&EventStoryInfo::EventId, s.EventId},
                          Key{&EventStoryInfo::EventStorySectionNo, s.EventStorySectionNo}};
}

template <class R, class T>
engine::Shared<R> Find(const RecordList<R>& records, const T& section)
{
    // KeysOf gives two or three keys depending on the kind of story; apply spreads them into
    // separate arguments.
    return std::apply([&](auto... keys) { return FindRecord(records, keys...); }, KeysOf(section));
}

template <class R, class T>
engine::Shared<R> OpenSection(RecordList<R>& records, const T& section)
{
    const auto record =
        std::apply([&](auto... keys) { return FindOrAdd(records, keys...); }, KeysOf(section));
    // Only this flag is touched, so opening a section again leaves its HasRead and IsFavorite
    // marks as they were.
    record->IsUnlocked = true;
    return record;
}

// A null section and a section without a record both count as unread.
template <class R, class T>
bool HasRead(const RecordList<R>& records, const T* section)
{
    const auto record = section ? Find(records, *section) : nullptr;
    return record && record->HasRead;
}

} // namespace

void UnlockStories(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    const MemoryDatabase& master = call.master;
    const std::uint32_t rank = RankOf(*state.ParamInfo, master);
    // Each waits for the one before it, over the ends of chapters, too.
    const MstMainStorySection* before = nullptr;
    // Relies on the table handing out sections in story order. Opening never marks anything as
    // read, so one pass is enough: with section 1 read and 2 unread, 2 is opened and 3 keeps
    // waiting.
    ForEachActive(master.MstMainStorySectionTable(), [&](const MstMainStorySection& section) {
        if (section.KeyRank <= rank && section.ReleaseDateTime <= call.now &&
            (!before || HasRead(state.MainStoryInfos, before)))
            OpenSection(state.MainStoryInfos, section);
        // Moves on even when the section stayed closed; the next one then finds no read mark and
        // stays closed as well. The pointer is used in the following callback, so it must point at
        // the table's own row and not at a copy.
        before = &section;
    });
    const MstCharacterStorySection* last = nullptr;
    ForEachActive(master.MstCharacterStorySectionTable(), [&](const MstCharacterStorySection& section) {
        // The chain starts afresh with each character, which works only while the rows of one
        // character lie next to each other. Without this test, a character's first section would
        // wait for the last one of the character before.
        const bool isFirst = !last || last->CharacterId != section.CharacterId;
        if (section.KeyNiceCount <= NiceCount(state, section.CharacterId) &&
            section.ReleaseDateTime <= call.now && (isFirst || HasRead(state.CharacterStoryInfos, last)))
            OpenSection(state.CharacterStoryInfos, section);
        last = &section;
    });
    // Goes through the player's own cards, so sections of cards he lacks are never looked at. Each
    // card has its own chain, as previous starts at null inside the loop.
    for (const auto& card : state.CharacterCardInfos) {
        const std::uint32_t level = StoryLevel(master, *card);
        const MstCharacterCardStorySection* previous = nullptr;
        for (const auto& section :
             master.MstCharacterCardStorySectionTable().FindByCharacterCardId(card->CharacterCardId)) {
            if (section.KeyCardStoryLevel <= level &&
                (!previous || HasRead(state.CharacterCardStoryInfos, previous)))
                OpenSection(state.CharacterCardStoryInfos, section);
            previous = &section;
        }
    }
    ForEachActive(master.MstEventStorySectionTable(), [&](const MstEventStorySection& section) {
        // Event sections don't wait for the one before; the total of event items collected is
        // enough. Without a record of the event, nothing opens here.
        const auto event = FindRecord(state.EventInfos, Key{&EventInfo::EventId, section.EventId});
        if (event && section.KeyEventItemCount <= event->EventItemTotalGetCount)
            OpenSection(state.EventStoryInfos, section);
    });
}

namespace {

// Turns a missing record into a refusal, so callers can use the result without a null check.
template <class R, class In>
engine::Shared<R> OpenRecord(const RecordList<R>& records, const In& request)
{
    const auto record = Find(records, request);
    if (!record)
        throw Refusal(ErrorStatusCode::NotRecordFound, "that section isn't open");
    return record;
}

// Reading. The first time brings the section's reward, and may open the next one.

template <class R, class In, class Row>
engine::Shared<RewardCategoryInfo> Read(const Call& call, Player& player, const RecordList<R>& records,
                                        const In& request, const Row& section)
{
    // The exchange sets the mark and yields its old value in one step. A repeated read therefore
    // ends here with null, which tells the handlers to leave the missions alone too.
    if (std::exchange(OpenRecord(records, request)->HasRead, true))
        return nullptr;
    RewardCategoryInfo changed;
    Grant(call, player, section.ReadDirectRewardGroupId, changed);
    // Has to follow the setting of HasRead above, or the next section would still see this one as
    // unread.
    UnlockStories(call, player);
    return changed;
}

MainStoryReadOutParam MainStoryRead(Call& call, Player& player, const MainStoryReadInParam& request)
{
    // The master row is an argument, so it is looked up before Read marks anything.
    auto reward =
        Read(call, player, player.state.MainStoryInfos, request,
             call.master.MstMainStorySectionTable()
                 .FindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
                     request.MainStoryThreadNo, request.MainStoryChapterNo, request.MainStorySectionNo));
    // A non-null reward means a first read, even if the reward group brought nothing, so reading
    // again doesn't count twice.
    if (reward)
        AddToMissions(call, player, MissionType::ReadMainStory, 1,
                      {static_cast<std::uint32_t>(request.MainStoryThreadNo),
                       static_cast<std::uint32_t>(request.MainStoryChapterNo)});
    return {.MainStoryInfos = player.state.MainStoryInfos, .RewardCategoryInfo = reward};
}

CharacterStoryReadOutParam CharacterStoryRead(Call& call, Player& player,
                                              const CharacterStoryReadInParam& request)
{
    auto reward =
        Read(call, player, player.state.CharacterStoryInfos, request,
             call.master.MstCharacterStorySectionTable()
                 .FindByCharacterIdAndCharacterStoryChapterNoAndCharacterStorySectionNo(
                     request.CharacterId, request.CharacterStoryChapterNo, request.CharacterStorySectionNo));
    if (reward) {
        // Two counts move on a first read: one tied to this character and one total over all
        // characters.
        AddToMissions(call, player, MissionType::ReadCharacterStory, 1,
                      {static_cast<std::uint32_t>(request.CharacterId)});
        AddToMissions(call, player, MissionType::CharacterStoryTotalRead);
    }
    return {.CharacterStoryInfos = player.state.CharacterStoryInfos, .RewardCategoryInfo = reward};
}

CharacterCardStoryReadOutParam CharacterCardStoryRead(Call& call, Player& player,
                                                      const CharacterCardStoryReadInParam& request)
{
    auto reward = Read(
        call, player, player.state.CharacterCardStoryInfos, request,
        call.master.MstCharacterCardStorySectionTable().FindByCharacterCardIdAndCharacterCardStorySectionNo(
            request.CharacterCardId, request.CharacterCardStorySectionNo));
    if (reward) {
        // As with character stories, one count is tied to the card and the other is a plain total.
        AddToMissions(call, player, MissionType::ReadCharacterCardStory, 1,
                      {static_cast<std::uint32_t>(request.CharacterCardId)});
        AddToMissions(call, player, MissionType::CharacterCardStoryTotalRead);
    }
    return {.CharacterCardStoryInfos = player.state.CharacterCardStoryInfos, .RewardCategoryInfo = reward};
}

EventStoryReadOutParam EventStoryRead(Call& call, Player& player, const EventStoryReadInParam& request)
{
    // Unlike the other three kinds, a first read moves no mission from here.
    auto reward = Read(call, player, player.state.EventStoryInfos, request,
                       call.master.MstEventStorySectionTable().FindByEventIdAndEventStorySectionNo(
                           request.EventId, request.EventStorySectionNo));
    return {.EventStoryInfos = player.state.EventStoryInfos, .RewardCategoryInfo = reward};
}

// Favourites: a call names the sections whose mark flips.

template <class R, class In, class No>
RecordList<R> Flip(const RecordList<R>& records, const In& request, const engine::List<No>& sectionNos,
                   No R::*field)
{
    RecordList<R> flipped;
    for (const auto& record : records) {
        // A section number alone is ambiguous, since number 1 can occur in several chapters, so
        // the request's other keys must match too. They are compared here by hand because the
        // request holds a list of sections, not the single number that KeysOf looks for.
        const bool isMeant = std::ranges::find(sectionNos, (*record).*field) != sectionNos.end() && [&] {
            if constexpr (requires { request.MainStoryThreadNo; })
                return record->MainStoryThreadNo == request.MainStoryThreadNo &&
                       record->MainStoryChapterNo == request.MainStoryChapterNo;
            else if constexpr (requires { request.CharacterStoryChapterNo; })
                return record->CharacterId == request.CharacterId &&
                       record->CharacterStoryChapterNo == request.CharacterStoryChapterNo;
            else if constexpr (requires { request.CharacterCardId; })
                return record->CharacterCardId == request.CharacterCardId;
            else
                return record->EventId == request.EventId;
        }();
        if (isMeant)
            flipped.push_back(record);
    }
    // Comparing the counts before any mark changes makes the call all or nothing. A number given
    // twice is refused as well: a list of 3 and 3 finds one record against two asked for. An empty
    // list passes and flips nothing.
    if (flipped.size() != sectionNos.size())
        throw Refusal(ErrorStatusCode::NotRecordFound, "one of the sections isn't open");
    // The list holds shared records, so this changes the player's own state although records is
    // const, and the answer carries just the sections that changed.
    for (const auto& record : flipped)
        record->IsFavorite = !record->IsFavorite;
    return flipped;
}

MainStoryFavoriteOutParam MainStoryFavorite(Call&, Player& player, const MainStoryFavoriteInParam& request)
{
    return {.MainStoryInfos = Flip(player.state.MainStoryInfos, request, request.MainStorySectionNos,
                                   &MainStoryInfo::MainStorySectionNo)};
}

CharacterStoryFavoriteOutParam CharacterStoryFavorite(Call&, Player& player,
                                                      const CharacterStoryFavoriteInParam& request)
{
    return {.CharacterStoryInfos =
                Flip(player.state.CharacterStoryInfos, request, request.CharacterStorySectionNos,
                     &CharacterStoryInfo::CharacterStorySectionNo)};
}

CharacterCardStoryFavoriteOutParam
CharacterCardStoryFavorite(Call&, Player& player, const CharacterCardStoryFavoriteInParam& request)
{
    return {.CharacterCardStoryInfos =
                Flip(player.state.CharacterCardStoryInfos, request, request.CharacterCardStorySectionNos,
                     &CharacterCardStoryInfo::CharacterCardStorySectionNo)};
}

EventStoryFavoriteOutParam EventStoryFavorite(Call&, Player& player, const EventStoryFavoriteInParam& request)
{
    return {.EventStoryInfos = Flip(player.state.EventStoryInfos, request, request.EventStorySectionNos,
                                    &EventStoryInfo::EventStorySectionNo)};
}

// Story keys open the sections of past events.

bool IsCampaign(const Call& call, EventId event)
{
    bool isCampaign = false;
    ForEachActive(call.master.MstCampaignEventStoryTable(), [&](const MstCampaignEventStory& campaign) {
        // One running campaign that lists the event is enough; once true, the result stays true
        // for the remaining rows.
        isCampaign = isCampaign || (IsRunning(campaign, call.now) &&
                                    std::ranges::find(campaign.EventIds, event) != campaign.EventIds.end());
    });
    return isCampaign;
}

EventStoryUnlockOutParam EventStoryUnlock(Call& call, Player& player, const EventStoryUnlockInParam& request)
{
    auto& stories = player.state.EventStoryInfos;
    const auto& section = call.master.MstEventStorySectionTable().FindByEventIdAndEventStorySectionNo(
        request.EventId, request.EventStorySectionNo);
    // Section 1 gives 0 here. If the table has no row for that number, previous is null and the
    // section counts as the first, with nothing to be read before it. A gap in the numbers has the
    // same effect.
    const auto before =
        static_cast<EventStorySectionNo>(static_cast<std::uint32_t>(section.EventStorySectionNo) - 1);
    const auto* previous = call.master.MstEventStorySectionTable().TryFindByEventIdAndEventStorySectionNo(
        request.EventId, before);
    // Refuses in three cases: the event's unlock time is still to come, the section is open
    // already, so that no key is spent twice on it, or the section before it exists but hasn't
    // been read.
    if (call.master.MstEventStoryTable().FindByEventId(request.EventId).UnlockStartTime > call.now ||
        Find(stories, section) || (previous && !HasRead(stories, previous)))
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "no key opens that section now");
    // The section's cost value is only half of the key to the price row; the campaign flag picks
    // between the normal and the campaign price, and price.Cost is what gets paid.
    const auto& price =
        call.master.MstEventStoryKeyUnlockCostTable().FindByEventStoryKeyUnlockCostAndIsCampaign(
            section.KeyEventStoryKeyUnlockCost, IsCampaign(call, request.EventId));
    RewardCategoryInfo changed;
    // Paying comes before opening, so if Pay throws, the section stays closed.
    Pay(player, {{ItemId::StoryKey, price.Cost}}, changed);
    return {.EventStoryInfos = {OpenSection(stories, section)}, .ItemInfos = changed.ItemInfos};
}

// Ties each request path to its handler; a new handler can't be reached through this feature until
// it has a row here.
constexpr Endpoint Rows[] = {
    AnsweredBy<MainStoryRead>("api/MainStoryRead"),
    AnsweredBy<CharacterStoryRead>("api/CharacterStoryRead"),
    AnsweredBy<CharacterCardStoryRead>("api/CharacterCardStoryRead"),
    AnsweredBy<EventStoryRead>("api/EventStoryRead"),
    AnsweredBy<MainStoryFavorite>("api/MainStoryFavorite"),
    AnsweredBy<CharacterStoryFavorite>("api/CharacterStoryFavorite"),
    AnsweredBy<CharacterCardStoryFavorite>("api/CharacterCardStoryFavorite"),
    AnsweredBy<EventStoryFavorite>("api/EventStoryFavorite"),
    AnsweredBy<EventStoryUnlock>("api/EventStoryUnlock"),
};

} // namespace

// Passing UnlockStories as catchUp lets sections open without a read, since rank, release dates,
// card experience and event items can change outside these handlers.
const Feature StoryFeature{.endpoints = Rows, .catchUp = UnlockStories};

} // namespace k7n::sandbox
