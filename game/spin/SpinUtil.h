/*
 * Declares the service behind the spin mode's asset names, downloads and snapshot pictures. The
 * name lookups need no state, while the downloads read user and master data and the snapshot
 * methods share one list that changes even when it is only asked.
 */
#pragma once

#include "client/frame/services/Spin.h"

namespace k7n {

class ITable;
class IUserData;

/// What small characters and their sets are made of, the mode's downloads, and the pictures of snapshots.
class SpinUtil final : public ISpinUtil
{
public:
    // Builds the whole list of missing names on each call, so it is better not asked every frame.
    bool CheckExistDownLoadResource() override { return !GetDownloadResourceList().IsEmpty(); }
    Task<> DownLoadSpinGameResource() override;

    std::string_view GetObjectFileName(SpinObjectCode code) override;
    std::pair<std::string_view, GenerateSkeletalOptionAtSpin> GetBgFileStatus(SpinObjectCode code) override;
    std::span<const std::string_view> AccessoryTextureFileName() override;
    std::span<const std::string_view> AccessorySkeletalFileName() override;
    AccessoryType GetAccessoryStatus(std::string_view fileName) override;
    std::string_view GetBoneName(int accessoryIndex, AccessoryType type) override;
    std::span<const std::string_view> HeadEffectFileName() override;
    std::span<const engine::Vec2> SpinHeadEffectPositions() override;

    Snapshot SnapshotDetailToSnapshotCreateData(const SpinSnapshotDetail& detail) override;
    CancellationToken GetCtsAtSnapCapture() override { return ctsAtSnapCapture.Token(); }
    void CancelSnapCapture() override { ctsAtSnapCapture.Renew(); }

    void AddSpinSnapTexture(Snapshot snapshot, Texture texture, std::string name) override;
    Texture GetSpinSnapTexture(const SnapshotCreateData& snapshot) override;
    bool ContaintsKeySpinSnapTexture(const SnapshotCreateData& snapshot) override;
    std::vector<std::string> GetAllSnapTextureName() override;
    void ReleaseAllTexture() override;

    void SetSpinSnapTextureForShare(Texture texture) override;
    Texture GetSpinSnapTextureForShare() override;
    // An empty texture takes the place of the held one, which the setter then destroys.
    void ReleaseSpinSnapTextureForShare() override { SetSpinSnapTextureForShare({}); }

private:
    struct Missing
    {
        std::vector<std::string> pictures;
        std::vector<std::string> models;
        bool IsEmpty() const { return pictures.empty() && models.empty(); }
    };
    // AddSpinSnapTexture refuses a null snapshot or texture, which is why the other methods use
    // both without a check.
    struct Picture
    {
        Snapshot snapshot;
        Texture texture;
        std::string name;
    };

    Missing GetDownloadResourceList() const;
    std::vector<CostumeMiniId> GetTeamSpinCostumeList() const;
    // Not const, as a hit is moved to the end of spinSnapTextures.
    Picture* Find(const SnapshotCreateData& snapshot);

    Inject<IUserData> userData;
    Inject<ITable> table;
    engine::CancellationSource ctsAtSnapCapture;
    // The longest unused comes first and is dropped once KeptPictures are held and another is
    // added.
    std::vector<Picture> spinSnapTextures;
    Texture spinSnapTextureForShare;
};

} // namespace k7n
