#include "client/ui/Sound.h"

#include "engine/scene/Scene.h"

namespace k7n {

void PlaySE(CommonSE se)
{
    Container* root = engine::SceneManager::Get().RootContainer();
    IFrameAudio* audio = root && se != CommonSE::None ? root->TryResolve<IFrameAudio>() : nullptr;
    if (audio)
        audio->PlaySE(se);
}

} // namespace k7n
