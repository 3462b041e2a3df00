/*
 * Helpers shared by the story screens: finding other open screens, choosing the contents of the
 * info bar and colouring a group's background. Screens of other features are found by the type
 * name of their scope, so this code needs no header of theirs.
 */
#include "game/storylists/StoryScreens.h"

#include "client/frame/ColorUtil.h"

#include <array>

namespace k7n::Story {

IPresenter* FindScreen(ISceneLoader& loader, std::string_view scope)
{
    // The name is compared as text. A renamed scope would simply no longer be found, without an
    // error from the compiler.
    Container* container =
        loader.FindContainer([scope](MVPLifetimeScopeBase* open) { return open->TypeName() == scope; });
    return container ? container->TryResolve<IPresenter>() : nullptr;
}

bool IsStoryMenuOpen(ISceneLoader& loader)
{
    return FindScreen(loader, "StorySelectSceneLifeTimeScope") != nullptr;
}

void RefreshMissionList(ISceneLoader& loader)
{
    if (IPresenter* missions = FindScreen(loader, "MissionListSceneLifeTimeScope"))
        missions->Refresh();
}

std::vector<Home::HomeInfoBarParam> StoryMeans(bool hasStoryKeys)
{
    using Home::HomeInfoBarContentType;
    std::vector<Home::HomeInfoBarParam> means{
        {.type = HomeInfoBarContentType::Money},
        {.type = HomeInfoBarContentType::Crystal, .isActionButton = true}};
    if (hasStoryKeys)
        means.insert(means.begin(), {.type = HomeInfoBarContentType::StoryKey});
    return means;
}

engine::Color DepartmentColor(CharacterGroupCode group)
{
    constexpr std::array Colors{ColorUtil::MainColor,      ColorUtil::MainOffice,
                                ColorUtil::SimulationDept, ColorUtil::AdministrativeDept,
                                ColorUtil::WatchdogDept,   ColorUtil::NegotiationDept,
                                ColorUtil::STDept};
    const auto index = static_cast<std::size_t>(group);
    // There are seven colours, for codes 0 to 6. Code 1 gives MainOffice, while 7 or more falls
    // back to MainColor at index 0.
    return Colors[index < Colors.size() ? index : 0];
}

} // namespace k7n::Story
