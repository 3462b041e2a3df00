/*
 * Muffles sound while at least one holder asks for it: GlobalMenuUtil counts the requests and
 * plays the filter actions only when the count leaves zero or returns to it, while each
 * MuffledMusic stands for at most one request.
 */
#include "game/menu/GlobalMenuUtil.h"

#include "client/frame/AssetNames.h"
#include "client/media/AudioManager.h"
#include "engine/core/Log.h"

namespace k7n {

void GlobalMenuUtil::SetEnableLowPassFilter()
{
    if (++playCallCount == 1)
        audio->PlaySoundControlActions(
            {std::string(Util::BgmFilterActionOn), std::string(Util::VoiceFilterActionOn)});
}

void GlobalMenuUtil::SetDisableLowPassFilter()
{
    if (playCallCount == 0) {
        engine::LogWarning("ローパスフィルターの指定回数が (enable < disable) になっています");
        return;
    }
    if (--playCallCount == 0)
        audio->PlaySoundControlActions(
            {std::string(Util::BgmFilterActionOff), std::string(Util::VoiceFilterActionOff)});
}

void MuffledMusic::Begin(IGlobalMenuUtil& menus)
{
    // Without this, a second Begin would count twice and be given back once.
    End();
    util = &menus;
    util->SetEnableLowPassFilter();
}

void MuffledMusic::End()
{
    // The exchange empties util first, so a repeated End, or the destructor after it, does
    // nothing.
    if (const Ref<IGlobalMenuUtil> menus = std::exchange(util, nullptr))
        menus->SetDisableLowPassFilter();
}

} // namespace k7n
