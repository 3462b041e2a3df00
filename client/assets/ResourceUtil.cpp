/*
 * Loads what the puzzle and gacha screens need, through the services that own those resources. The
 * puzzle load goes step by step: first the scene's local resources, then two music cue sheets,
 * then puppets and icons. The gacha load is a single call.
 */
#include "client/assets/ResourceUtil.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/services/Gacha.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Puzzle.h"

namespace k7n {

namespace {

class ResourceUtil final : public IResourceUtil
{
public:
    Task<> LoadGachaResource(bool isShowLoading) override;
    Task<> LoadPuzzleMapResource(bool isShowLoading) override;

private:
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<IGachaUtil> gachaUtil;
    // One source for each kind, so a new puzzle load leaves a gacha load alone.
    engine::CancellationSource loadingPuzzleResourceCts;
    engine::CancellationSource loadingGachaResourceCts;
};

Task<> ResourceUtil::LoadPuzzleMapResource(bool isShowLoading)
{
    const CancellationToken token = loadingPuzzleResourceCts.Renew();
    ResourceManager::LoadSceneLocalResources("PuzzleScene");
    for (const char* sheet : {"puzzle_terminal", "puzzle_music_central"}) {
        co_await musicUtil->LoadMusicCueSheet(sheet, true, true, token);
        // Asked again after each wait, so that a replaced load doesn't go on to its next step.
        token.ThrowIfCancellationRequested();
    }
    for (const auto load : {&IPuzzleMapUtil::LoadAllPuzzleMapPuppet, &IPuzzleMapUtil::LoadAllPuzzleMapIcon}) {
        co_await (puzzleMapUtil.Get()->*load)(isShowLoading, token);
        token.ThrowIfCancellationRequested();
    }
}

Task<> ResourceUtil::LoadGachaResource(bool isShowLoading)
{
    co_await gachaUtil->GachaHomeResourceLoad(isShowLoading, loadingGachaResourceCts.Renew());
}

} // namespace

void RegisterResourceUtil(Container& container)
{
    container.Register<ResourceUtil, IResourceUtil>(engine::Lifetime::Single);
}

} // namespace k7n
