/*
 * Plays common sounds through the audio service of the root container, and finds the names of
 * their values.
 */
#include "client/ui/Sound.h"

#include "engine/scene/EnumNames.h"
#include "engine/scene/Scene.h"

#include <algorithm>

namespace k7n {

void PlaySE(CommonSE se)
{
    Container* root = engine::SceneManager::Get().RootContainer();
    // Without a root container, or for None, nothing is looked up and the call ends silently.
    IFrameAudio* audio = root && se != CommonSE::None ? root->TryResolve<IFrameAudio>() : nullptr;
    if (audio)
        audio->PlaySE(se);
}

std::string_view NameOf(CommonSE se)
{
    const auto names = engine::detail::EnumValues<CommonSE>();
    const auto found = std::ranges::find(names, static_cast<int>(se), &engine::EnumValue::value);
    // A value that has no name gives an empty view.
    return found != names.end() ? found->name : std::string_view();
}

} // namespace k7n
