#pragma once

#include "client/frame/SceneLoader.h"
#include "client/ui/HomeInfoBar.h"

#include <string_view>

/// What the story screens have in common.
namespace k7n::Story {

/// The presenter of an open screen of this feature, or none.
template <class TScope, class TPresenter>
TPresenter* FindStoryScreen(ISceneLoader& loader)
{
    Container* container = loader.FindContainer<TScope>();
    return container ? container->TryResolve<TPresenter>() : nullptr;
}
/// That of another feature's screen, by its scope's name.
IPresenter* FindScreen(ISceneLoader& loader, std::string_view scope);
/// Whether the story menu lies below: whoever comes from elsewhere sees a screen for the first time.
bool IsStoryMenuOpen(ISceneLoader& loader);
/// Missions lead to stories: their list is told when the player comes back.
void RefreshMissionList(ISceneLoader& loader);

/// Coins and crystals, and story keys where they count.
std::vector<Home::HomeInfoBarParam> StoryMeans(bool hasStoryKeys = false);

/// The colour of a department's grounds.
engine::Color DepartmentColor(CharacterGroupCode group);

} // namespace k7n::Story
