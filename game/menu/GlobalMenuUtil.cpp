#include "game/menu/GlobalMenuUtil.h"

#include "client/frame/AssetNames.h"
#include "client/media/AudioManager.h"
#include "engine/core/Log.h"

namespace k7n {

static void Play(std::initializer_list<std::string_view> cues)
{
    if (AudioManager::Instance)
        AudioManager::Instance->PlaySoundControlActions({cues.begin(), cues.end()});
}

void GlobalMenuUtil::SetEnableLowPassFilter()
{
    if (++playCallCount == 1)
        Play({Util::BgmFilterActionOn, Util::VoiceFilterActionOn});
}

void GlobalMenuUtil::SetDisableLowPassFilter()
{
    if (playCallCount == 0) {
        engine::LogWarning("ローパスフィルターの指定回数が (enable < disable) になっています");
        return;
    }
    if (--playCallCount == 0)
        Play({Util::BgmFilterActionOff, Util::VoiceFilterActionOff});
}

void MuffledMusic::Begin(IGlobalMenuUtil& menus)
{
    End();
    util = &menus;
    util->SetEnableLowPassFilter();
}

void MuffledMusic::End()
{
    if (const Ref<IGlobalMenuUtil> menus = std::exchange(util, nullptr))
        menus->SetDisableLowPassFilter();
}

} // namespace k7n
