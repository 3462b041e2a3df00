/*
 * Asks the game server for the player's card stories, but only when an owned card has no story
 * record yet although one of its sections opens without training. The cards with records are
 * gathered first, then each owned card is held against that set and the master data until one
 * qualifies. However many qualify, one request covers them.
 */
#include "game/storylists/NewCardStories.h"

#include "client/net/Api.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Stories.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Stories.h"

#include <algorithm>
#include <set>

namespace k7n::Story {

namespace {

/// Whether a card has a section that needs no training. Many have none at all.
bool HasOpenStory(const ITable& table, CharacterCardId card)
{
    const auto sections = table.MstCharacterCardStorySectionTable->FindByCharacterCardId(card);
    return std::any_of(sections.begin(), sections.end(),
                       [](const auto& section) { return section.KeyCardStoryLevel <= 1; });
}

} // namespace

engine::Task<> AskForNewCardStories(IApiManager& apiManager, const ITable& table, const IUserData& userData)
{
    // A card can have several story records, one for each section, and the set folds them into one
    // entry.
    std::set<CharacterCardId> known;
    for (const auto& story : userData.UserStoryTable->GetAllCharacterCardStoryData())
        known.insert(story->CharacterCardId);
    const bool isAnyNew =
        std::ranges::any_of(userData.UserCharacterCardTable->GetAllData(), [&](const auto& card) {
            // The set is asked first, so the master data is searched only for cards without a
            // record.
            return !known.contains(card->CharacterCardId) && HasOpenStory(table, card->CharacterCardId);
        });
    if (isAnyNew)
        co_await apiManager.Send(engine::New<GameInfoAPI>(GameInfoInParam{
                                     .GameInfoCodes = {GameInfoCode::CharacterCardStoryInfo}}),
                                 {});
}

} // namespace k7n::Story
