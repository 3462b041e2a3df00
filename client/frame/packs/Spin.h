#pragma once

#include "schema/files/SaveData.h"

/// What the screens of the spin mode are opened with.
namespace k7n::Spin {

struct SpinTopSceneDataPack
{
    bool IsSpinUnlockRank = true;             ///< False shows only why the mode is still locked.
    bool IsHideUI = false;                    ///< Another screen lies on top.
    bool IsSetCurtainAnimationAtSelf = false; ///< The screen lowers the curtain once it has started.
};
struct SpinSelectSceneDataPack
{
    bool IsHideUI = false;
    bool IsSetCurtainAnimationAtSelf = false;
};
struct SpinAlbumTerminalSceneDataPack
{
    bool IsHideUI = false;
};

/// A play from its start, or from where it was interrupted.
struct SpinSceneDataPack : SpinIntermediateData
{
    SpinSceneDataPack() { CurrentTurn = 1; }
    explicit SpinSceneDataPack(const SpinIntermediateData& interrupted)
        : SpinIntermediateData(interrupted), IsLoadByTitle(true)
    {
    }
    bool IsLoadByTitle = false; ///< Resumed before the stories were fetched.
};

} // namespace k7n::Spin
