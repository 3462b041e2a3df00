#include "sandbox/game/Stories.h"

#include "sandbox/game/Characters.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Stamina.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/master/Stories.h"
#include "schema/messages/Stories.h"

namespace k7n::sandbox {

namespace {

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

template <class R>
void Unlock(const engine::Shared<R>& section, bool isEarned)
{
    section->IsUnlocked = section->IsUnlocked || isEarned;
}

} // namespace

void UnlockStories(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    const MemoryDatabase& master = call.master;
    const std::uint32_t rank = RankOf(*state.ParamInfo, master);
    ForEachActive(master.MstMainStorySectionTable(), [&](const MstMainStorySection& section) {
        Unlock(FindOrAdd(state.MainStoryInfos,
                         Key{&MainStoryInfo::MainStoryThreadNo, section.MainStoryThreadNo},
                         Key{&MainStoryInfo::MainStoryChapterNo, section.MainStoryChapterNo},
                         Key{&MainStoryInfo::MainStorySectionNo, section.MainStorySectionNo}),
               section.KeyRank <= rank && section.ReleaseDateTime <= call.now);
    });
    ForEachActive(master.MstCharacterStorySectionTable(), [&](const MstCharacterStorySection& section) {
        Unlock(FindOrAdd(state.CharacterStoryInfos,
                         Key{&CharacterStoryInfo::CharacterId, section.CharacterId},
                         Key{&CharacterStoryInfo::CharacterStoryChapterNo, section.CharacterStoryChapterNo},
                         Key{&CharacterStoryInfo::CharacterStorySectionNo, section.CharacterStorySectionNo}),
               section.KeyNiceCount <= NiceCount(state, section.CharacterId) &&
                   section.ReleaseDateTime <= call.now);
    });
    for (const auto& card : state.CharacterCardInfos) {
        const std::uint32_t level = StoryLevel(master, *card);
        for (const auto& section :
             master.MstCharacterCardStorySectionTable().FindByCharacterCardId(card->CharacterCardId)) {
            Unlock(FindOrAdd(state.CharacterCardStoryInfos,
                             Key{&CharacterCardStoryInfo::CharacterCardId, section.CharacterCardId},
                             Key{&CharacterCardStoryInfo::CharacterCardStorySectionNo,
                                 section.CharacterCardStorySectionNo}),
                   section.KeyCardStoryLevel <= level);
        }
    }
    ForEachActive(master.MstEventStorySectionTable(), [&](const MstEventStorySection& section) {
        const auto event = FindRecord(state.EventInfos, Key{&EventInfo::EventId, section.EventId});
        Unlock(FindOrAdd(state.EventStoryInfos, Key{&EventStoryInfo::EventId, section.EventId},
                         Key{&EventStoryInfo::EventStorySectionNo, section.EventStorySectionNo}),
               event && section.KeyEventItemCount <= event->EventItemTotalGetCount);
    });
}

const Feature StoryFeature{.catchUp = UnlockStories};

} // namespace k7n::sandbox
