#include "game/storylists/NewCardStories.h"

#include "client/net/Api.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/messages/GameInfo.h"

#include <algorithm>

namespace k7n::Story {

engine::Task<> AskForNewCardStories(IApiManager& apiManager, const IUserData& userData)
{
    const auto stories = userData.UserStoryTable->GetAllCharacterCardStoryData();
    const auto cards = userData.UserCharacterCardTable->GetAllData();
    const bool isAnyNew = std::ranges::any_of(cards, [&](const auto& card) {
        return std::ranges::none_of(
            stories, [&](const auto& story) { return story->CharacterCardId == card->CharacterCardId; });
    });
    if (isAnyNew)
        co_await apiManager.Send(engine::New<GameInfoAPI>(GameInfoInParam{
                                     .GameInfoCodes = {GameInfoCode::CharacterCardStoryInfo}}),
                                 {});
}

} // namespace k7n::Story
