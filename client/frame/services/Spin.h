#pragma once

#include "client/frame/Mvp.h"
#include "engine/draw/Texture.h"
#include "engine/math/Math.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Spin.h"

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace k7n {

struct SpinSnapshotDetail;

/// All that a snapshot's picture depends on: what was taken, and what everybody wore. Equal ones share one
/// picture.
struct SnapshotCreateData : engine::Object
{
    using Costumes = std::map<CharacterId, CostumeMiniId>;
    SnapshotCreateData() = default;
    SnapshotCreateData(k7n::SnapshotId id, Costumes costumes)
        : SnapshotId(id), CostumeMiniDict(std::move(costumes))
    {
    }
    const k7n::SnapshotId SnapshotId{};
    const Costumes CostumeMiniDict;

    bool CheckEqualData(const SnapshotCreateData& other) const
    {
        return SnapshotId == other.SnapshotId && CostumeMiniDict == other.CostumeMiniDict;
    }
};

/// How an object of a set is made.
enum class GenerateSkeletalOptionAtSpin : std::int32_t
{
    None = 0,
    Image = 1,     ///< Of pictures.
    FrontBack = 2, ///< Of two files: one is in front of the characters. So are the next ones.
    DualParent = 4
};
/// How something that a character holds is made.
enum class AccessoryType : std::int32_t
{
    None = 0,
    Texture = 1,
    Skeletal = 2
};

class ISpinUtil : public engine::Object
{
public:
    /// So many pictures of snapshots are kept: those that were wanted last. What shows an older one keeps it.
    static constexpr int KeptPictures = 96;

    // Music and effects.
    static constexpr std::string_view SpinBgmCueSheetName = "spin_bgm";
    static constexpr std::string_view SpinBgmMenu = "spin_bgm_menu";
    static constexpr std::string_view SpinBgmInGameNormal = "spin_bgm_ingame_normal";
    static constexpr std::string_view SpinBgmInGameFever = "spin_bgm_ingame_fever";
    static constexpr std::string_view SpinBgmResult = "spin_bgm_result";
    static constexpr std::string_view SpinSeCueSheetName = "spin_se";
    static constexpr std::string_view SpinSeStart = "spin_se_start";
    static constexpr std::string_view SpinSeReelStart1 = "spin_reel_start_1";
    static constexpr std::string_view SpinSeReelStart2 = "spin_reel_start_2";
    static constexpr std::string_view SpinSeReelStart3 = "spin_reel_start_3";
    static constexpr std::string_view SpinSeTap = "spin_se_tap";
    static constexpr std::string_view SpinSeZoom1 = "spin_se_zoom1";
    static constexpr std::string_view SpinSeZoom2 = "spin_se_zoom2";
    static constexpr std::string_view SpinSeZoom3 = "spin_se_zoom3";
    static constexpr std::string_view SpinSeCutIn1 = "spin_se_cutin1";
    static constexpr std::string_view SpinSeCutIn2 = "spin_se_cutin2";
    static constexpr std::string_view SpinSeFinish = "spin_se_finish";
    static constexpr std::string_view SpinSeFilmStart = "spin_se_film_start";
    static constexpr std::string_view SpinSeFever = "spin_se_fever";
    static constexpr std::string_view SpinSeFeverContinues = "spin_fever_continues";
    static constexpr std::string_view SpinSeCameraTap = "spin_se_camera_tap";
    static constexpr std::string_view SpinSeCamera = "spin_se_camera";
    static constexpr std::string_view SpinSeGetExp1 = "spin_get_exp_1";
    static constexpr std::string_view SpinSeGetExp2 = "spin_get_exp_2";
    static constexpr std::string_view SpinSeGetExp3 = "spin_get_exp_3";
    static constexpr std::string_view SpinSeDrop = "spin_se_drop";
    static constexpr std::string_view SpinSetSe = "set_se_"; ///< Before the number or the name of a set.
    static constexpr std::string_view SpinQxl = "spin_qxl";

    /// Whether files of the mode are still to be downloaded.
    virtual bool CheckExistDownLoadResource() = 0;
    virtual Task<> DownLoadSpinGameResource() = 0;

    // What sets and characters are made of.
    virtual std::string_view GetObjectFileName(SpinObjectCode) = 0;
    virtual std::pair<std::string_view, GenerateSkeletalOptionAtSpin> GetBgFileStatus(SpinObjectCode) = 0;
    virtual std::span<const std::string_view> AccessoryTextureFileName() = 0;
    virtual std::span<const std::string_view> AccessorySkeletalFileName() = 0;
    virtual AccessoryType GetAccessoryStatus(std::string_view fileName) = 0;
    /// Where a character holds it: the first thing or the second.
    virtual std::string_view GetBoneName(int accessoryIndex, AccessoryType) = 0;
    virtual std::span<const std::string_view> HeadEffectFileName() = 0;
    /// Above a character's feet, one for each place of `SpinHeadEffectPositionCode`.
    virtual std::span<const engine::Vec2> SpinHeadEffectPositions() = 0;

    // Snapshots are drawn one after another; all that have begun can be given up at once.
    using Snapshot = Own<SnapshotCreateData>;
    virtual Snapshot SnapshotDetailToSnapshotCreateData(const SpinSnapshotDetail&) = 0;
    virtual CancellationToken GetCtsAtSnapCapture() = 0;
    virtual void CancelSnapCapture() = 0;

    // Their pictures are kept until the screens that show them are left.
    using Texture = Own<engine::Texture>;
    /// An equal one that is there already stays. The name is for lists of what is held.
    virtual void AddSpinSnapTexture(Snapshot, Texture, std::string name = {}) = 0;
    virtual Texture GetSpinSnapTexture(const SnapshotCreateData&) = 0;
    virtual bool ContaintsKeySpinSnapTexture(const SnapshotCreateData&) = 0;
    virtual std::vector<std::string> GetAllSnapTextureName() = 0;
    virtual void ReleaseAllTexture() = 0;

    /// The picture that is being shared.
    virtual void SetSpinSnapTextureForShare(Texture) = 0;
    virtual Texture GetSpinSnapTextureForShare() = 0;
    virtual void ReleaseSpinSnapTextureForShare() = 0;
};

} // namespace k7n
