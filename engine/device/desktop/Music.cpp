#include "engine/device/desktop/DesktopPhone.h"
namespace engine::desktop {
Own<MusicPlayer> MakeMusicPlayer()
{
    return nullptr;
}
} // namespace engine::desktop
