#pragma once

#include "client/frame/StageData.h"

#include <vector>

/// The rules about puzzle maps and their stages.
namespace k7n {

class IPuzzleMapUtil : public engine::Object
{
public:
    virtual bool IsUnlockStage(PuzzleMapId, PuzzleStageNo, PuzzleType) { return false; }
    virtual bool IsCoinStage(PuzzleMapId, PuzzleStageNo, PuzzleType) { return false; }
    virtual std::string GetTerminalPuppetName(CharacterId) { return {}; }

    // What the first download fetches ahead.
    virtual Task<> LoadAllPuzzleMapBackground(bool /*isShowLoading*/, CancellationToken) { return {}; }
    virtual Task<> LoadAllPuzzleMapPuppet(bool /*isShowLoading*/, CancellationToken) { return {}; }
    virtual Task<> LoadAllPuzzleMapLiveClip(bool /*isShowLoading*/, CancellationToken) { return {}; }
    virtual Task<> LoadAllPuzzleMapIcon(bool /*isShowLoading*/, CancellationToken) { return {}; }
};

class IStageUtil : public engine::Object
{
public:
    using StageInfo = engine::Shared<PuzzlePrototype::StageInfo>;
    /// None when the file can be neither read nor decoded.
    virtual Task<StageInfo> GetStageInfo(std::string /*fileName*/, CancellationToken) { return None(); }
    virtual Task<StageInfo> GetStageInfo(PuzzleMapId, PuzzleStageNo, PuzzleType, CancellationToken)
    {
        return None();
    }
    virtual Task<StageInfo> GetStoryStageInfo(StoryTypeCode, StoryTargetBaseId, StoryTargetChapterId,
                                              StoryTargetSectionNo, CancellationToken)
    {
        return None();
    }

private:
    Task<StageInfo> None() { co_return nullptr; }
};

} // namespace k7n
