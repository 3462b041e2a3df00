#pragma once

#include "client/frame/CardData.h"
#include "client/frame/IconData.h"
#include "client/frame/Mvp.h"
#include "schema/files/SaveData.h"
#include "schema/messages/SpinAlbum.h"

#include <vector>

/// What the screens of the spin mode are opened with, and what they know of one another.
namespace k7n::Spin {

/// The lobby's first screen. Its reels turn behind all screens that open over it.
class ISpinTopScenePresenter
{
public:
    virtual ~ISpinTopScenePresenter() = default;
    /// Moves the reels there.
    virtual void SetBgParent(engine::Node* parent) = 0;
};
/// The screen that plays, below its results.
class ISpinScenePresenter
{
public:
    virtual ~ISpinScenePresenter() = default;
    /// The results are ready: uncovers them, and calls back when they can be seen.
    virtual void OnOpenSpinResult(Delegate<void()> onOpened) = 0;
    /// The next play in a row.
    virtual void RestartSpinGame() = 0;
};
/// Who opened the results of plays in a row learns here that the player has seen them.
class ILoopResultOpener
{
public:
    virtual ~ILoopResultOpener() = default;
    virtual void OnCloseLoopResult() = 0;
};
/// An album, below one of its snapshots.
class ISpinAlbumScenePresenter
{
public:
    virtual ~ISpinAlbumScenePresenter() = default;
    /// Makes the snapshot at this place the cover; 0 for none.
    virtual void SetSnapshotFavorite(std::uint32_t positionNo) = 0;
};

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

/// Where this device keeps an unfinished play: from the moment in which the server has drawn it.
constexpr std::string_view IntermediateDataKey = "spin_intermediate_data";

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

// The team.

struct SpinCardSelectorSceneDataPack
{
    int SelectedIndex = 0; ///< The place for which a card is chosen.
    std::vector<Own<CardData>> CharacterCardDataList;
    bool IsOperationGlobalMenu = true;
};
struct SpinCostumeSelectSceneDataPack
{
    std::vector<CharacterId> CharacterIdList;
    int InitCharaIndex = 0;
};

// The results.

using DropItems = std::vector<Own<RewardItemData>>;
struct SpinResultSceneDataPack
{
    DropItems PartialDropItemDataList;            ///< Of this play,
    std::vector<DropItems> TotalDropItemDataList; ///< and of all that were played in a row, this one last.
    std::vector<engine::Shared<SpinSnapshotDetail>> SnapshotDetailList;
    bool IsLoopContinue = false;
    bool IsLoopFinishOnDebugMenu = false;
    // As things stood before.
    std::vector<std::uint32_t> OldCardStoryLevelTotalExpList;
    std::vector<std::uint32_t> OldClientCountList; ///< The nice points of their characters.
    std::uint32_t OldCoinCount = 0;
    std::uint32_t OldRank = 0;
};
enum class LoopResultScenePauseType : std::int32_t
{
    Default = 0,
    Pause = 1 ///< The game stands still meanwhile.
};
/// Why the plays ended.
enum class LoopResultSceneLayoutType : std::int32_t
{
    OutOfStamina = 0,
    MaximumStoryLevel = 1,
    RankUp = 2,
    Interruption = 3
};
/// Who opened the screen, and is told when it closes.
enum class LoopResultLoadSceneType : std::int32_t
{
    Spin = 0,
    SpinResult = 1
};
struct SpinLoopResultSceneDataPack
{
    std::vector<DropItems> DropItemDataList;
    k7n::Spin::LoopResultScenePauseType LoopResultScenePauseType{};
    k7n::Spin::LoopResultSceneLayoutType LoopResultSceneLayoutType{};
    k7n::Spin::LoopResultLoadSceneType LoopResultLoadSceneType{};
};

// The album.

struct SpinAlbumSceneDataPack
{
    k7n::AlbumNo AlbumNo{};
};
/// A snapshot to look at. Its class tells where it is kept.
struct SpinSnapPreviewData : engine::Object
{
    engine::Shared<k7n::SpinSnapshotDetail> SpinSnapshotDetail;

protected:
    explicit SpinSnapPreviewData(engine::Shared<k7n::SpinSnapshotDetail> detail)
        : SpinSnapshotDetail(std::move(detail))
    {
    }
};
struct AlbumSnapPreviewData : SpinSnapPreviewData
{
    AlbumSnapPreviewData(engine::Shared<k7n::SpinSnapshotDetail> detail, k7n::AlbumNo albumNo,
                         std::uint32_t positionNo, bool isFavorite)
        : SpinSnapPreviewData(std::move(detail)), AlbumNo(albumNo), PositionNo(positionNo),
          IsFavorite(isFavorite)
    {
    }
    const k7n::AlbumNo AlbumNo;
    const std::uint32_t PositionNo;
    const bool IsFavorite; ///< The album's cover.
};
struct AlbumKeepSnapPreviewData : SpinSnapPreviewData
{
    AlbumKeepSnapPreviewData(engine::Shared<k7n::SpinSnapshotDetail> detail, k7n::KeepNo keepNo)
        : SpinSnapPreviewData(std::move(detail)), KeepNo(keepNo)
    {
    }
    const k7n::KeepNo KeepNo;
};
struct ResultSnapPreviewData : SpinSnapPreviewData
{
    explicit ResultSnapPreviewData(engine::Shared<k7n::SpinSnapshotDetail> detail)
        : SpinSnapPreviewData(std::move(detail))
    {
    }
};
struct SpinSnapPreviewSceneDataPack
{
    Own<k7n::Spin::SpinSnapPreviewData> SpinSnapPreviewData;
};

} // namespace k7n::Spin
