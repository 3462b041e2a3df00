/*
 * Plays a cue from the spin cue sheet, or nothing while AudioManager has no instance.
 */
#pragma once

#include "client/frame/services/Spin.h"
#include "client/media/AudioManager.h"

namespace k7n {

inline void PlaySpinSE(std::string_view cue)
{
    if (AudioManager::Instance)
        AudioManager::Instance->PlaySE(ISpinUtil::SpinSeCueSheetName, cue);
}

} // namespace k7n
