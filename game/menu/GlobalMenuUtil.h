#pragma once

#include "client/frame/services/Menu.h"

namespace k7n {

class AudioManager;

class GlobalMenuUtil : public IGlobalMenuUtil
{
public:
    void SetEnableLowPassFilter() override;
    void SetDisableLowPassFilter() override;

private:
    Inject<AudioManager> audio;
    int playCallCount = 0; ///< How many open screens want the filter.
};

/// Muffles the music from `Begin` until it ends, or goes.
class MuffledMusic
{
public:
    ~MuffledMusic() { End(); }
    void Begin(IGlobalMenuUtil& menus);
    void End();

private:
    Ref<IGlobalMenuUtil> util;
};

} // namespace k7n
