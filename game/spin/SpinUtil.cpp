/*
 * Looks up the spin mode's asset names, loads those not cached yet, and keeps finished snapshot
 * pictures for reuse. The download list is built from the stage and accessory tables plus the
 * costumes of the team and of the master characters. Snapshot pictures stand in a list in order of
 * use; lookups by snapshot go through Find, which reorders it. The picture for sharing is held
 * apart from that list and released on its own.
 */
#include "game/spin/SpinUtil.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/Feature.h"
#include "client/spinsets/SpinCostume.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "engine/models/SkeletonAsset.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/messages/Characters.h"
#include "schema/messages/SpinAlbum.h"
#include "schema/messages/Teams.h"

#include <algorithm>
#include <array>

namespace k7n {

using enum GenerateSkeletalOptionAtSpin;

static const Feature Spins([](engine::Container& container) {
    container.Register<SpinUtil, ISpinUtil>(engine::Lifetime::Single);
});

namespace {

// An entry with only a name gets None and is a single model. The place in the table is the code
// less one, so an entry put in the middle would shift the codes of those after it.
struct StageObject
{
    std::string_view fileName;
    GenerateSkeletalOptionAtSpin option = None;
};
/// By their codes, from 1 on.
constexpr StageObject StageObjects[] = {
    {"bg001_slot"},
    {"bg001_cardstower"},
    {"bg001_chair_001", Image},
    {"bg001_roulette"},
    {"bg001_slotmachine"},
    {"bg001_signboard"},
    {"bg001_flag"},
    {"bg002_toy", FrontBack},
    {"bg002_crane", FrontBack},
    {"bg002_beltconveyor"},
    {"bg002_ceilingrail", DualParent},
    {"bg002_signboard"},
    {"bg002_baseeffect", DualParent},
    {"bg003_animalcar", FrontBack},
    {"bg003_viking", FrontBack},
    {"bg003_panel_001", Image},
    {"bg003_icecreamwagon"},
    {"bg003_rollercoaster"},
    {"bg003_ferriswheel"},
    {"bg003_signboard"},
};

StageObject ObjectOf(SpinObjectCode code)
{
    const auto place = static_cast<std::uint32_t>(code) - 1; // 0 becomes the largest number.
    // Code 1 gives place 0, bg001_slot, and code 20 gives place 19, bg003_signboard. Code 21, or a
    // wrapped 0, fails this one comparison and yields an empty name with None.
    return place < std::size(StageObjects) ? StageObjects[place] : StageObject{};
}

// The table a name stands in decides whether it is loaded as a texture or as a skeleton, and what
// GetAccessoryStatus says of it.
constexpr std::string_view AccessoryTextures[] = {
    "bg001_glass_001",     "bg001_glass_002",     "bg001_glass_003",        "bg001_glass_004",
    "bg001_glass_005",     "bg001_glass_006",     "bg001_card_a_001",       "bg001_card_b_001",
    "bg001_giftbox_a_001", "bg001_giftbox_b_001", "bg001_giftbox_c_001",    "bg001_giftbox_d_001",
    "bg001_giftbox_d_002", "bg002_spring_001",    "bg003_icecream_001",     "bg003_icecream_002",
    "bg003_icecream_003",  "bg003_camera_001",    "bg003_camera_001_effect"};
constexpr std::string_view AccessorySkeletons[] = {"bg002_magichand", "bg003_balloon_01", "bg003_balloon_02"};
constexpr std::string_view HeadEffects[] = {"Exclamation",    "Heart",    "Shine",        "Sound_Single",
                                            "Sound_Multiple", "Moyamoya", "Sweat_Single", "Sweat_Multiple",
                                            "Flower",         "Ellipsis"};
// One place in the middle, then three pairs mirrored in x with y at 3500, 2500 and 1500. These
// seven places are not paired by index with the ten effect names.
constexpr engine::Vec2 HeadEffectPositions[] = {{0, 4000},    {-1500, 3500}, {1500, 3500}, {-1500, 2500},
                                                {1500, 2500}, {-1500, 1500}, {1500, 1500}};

} // namespace

// What sets are made of.

std::string_view SpinUtil::GetObjectFileName(SpinObjectCode code)
{
    return ObjectOf(code).fileName;
}

std::pair<std::string_view, GenerateSkeletalOptionAtSpin> SpinUtil::GetBgFileStatus(SpinObjectCode code)
{
    const StageObject object = ObjectOf(code);
    return {object.fileName, object.option};
}

std::span<const std::string_view> SpinUtil::AccessoryTextureFileName()
{
    return AccessoryTextures;
}

std::span<const std::string_view> SpinUtil::AccessorySkeletalFileName()
{
    return AccessorySkeletons;
}

AccessoryType SpinUtil::GetAccessoryStatus(std::string_view fileName)
{
    if (std::ranges::count(AccessoryTextures, fileName) > 0)
        return AccessoryType::Texture;
    if (std::ranges::count(AccessorySkeletons, fileName) > 0)
        return AccessoryType::Skeletal;
    // An unknown name is logged with a hint to look here, and the caller gets None, for which
    // GetBoneName returns an empty name.
    engine::LogInfo("fileName: " + std::string(fileName));
    engine::LogInfo("指定された fileName "
                    "は存在しないかクライアント側で設定されていません\nクライアントはSpinUtilをご覧ください");
    return AccessoryType::None;
}

std::string_view SpinUtil::GetBoneName(int accessoryIndex, AccessoryType type)
{
    constexpr std::string_view bones[] = {"HandAccessory_A", "HandAccessory_B"};
    constexpr std::string_view atlases[] = {"99_Accessory_A_Atlas", "99_Accessory_B_Atlas"};
    if (accessoryIndex < 0 || accessoryIndex > 1 || type == AccessoryType::None)
        return {};
    // Index 1 gives HandAccessory_B for a skeletal accessory and 99_Accessory_B_Atlas for a
    // texture. The check above keeps the index inside both arrays.
    return (type == AccessoryType::Skeletal ? bones : atlases)[accessoryIndex];
}

std::span<const std::string_view> SpinUtil::HeadEffectFileName()
{
    return HeadEffects;
}

std::span<const engine::Vec2> SpinUtil::SpinHeadEffectPositions()
{
    return HeadEffectPositions;
}

// Downloads.

std::vector<CostumeMiniId> SpinUtil::GetTeamSpinCostumeList() const
{
    std::vector<CostumeMiniId> costumes;
    const auto& team = userData->TeamSpinInfo;
    if (!team)
        return costumes;
    for (const CharacterCardId card :
         {team->TeamMember1, team->TeamMember2, team->TeamMember3, team->TeamMember4, team->TeamMember5}) {
        if (card == CharacterCardId{})
            continue;
        const MstCharacterCard* row = table->MstCharacterCardTable->FindClosestByCharacterCardId(card, true);
        // A card without a master row or without a costume is left out, so positions in the result
        // need not match places in the team.
        const CostumeMiniId costume = row ? SpinCostumeOf(*userData, row->CharacterId) : CostumeMiniId{};
        if (costume != CostumeMiniId{})
            costumes.push_back(costume);
    }
    return costumes;
}

// Gathers names without loading anything and passes over what is already cached. The check for
// missing resources and the download each call it anew, so the answer follows the cache at that
// moment.
SpinUtil::Missing SpinUtil::GetDownloadResourceList() const
{
    Missing missing;
    const auto needPicture = [&](std::string name) {
        if (!ResourceManager::CheckHasCache<engine::Texture>(name))
            missing.pictures.push_back(std::move(name));
    };
    const auto needModel = [&](std::string name) {
        if (!ResourceManager::CheckHasCache<engine::SkeletonAsset>(name))
            missing.models.push_back(std::move(name));
    };
    for (const CostumeMiniId costume : GetTeamSpinCostumeList()) {
        needPicture(Util::GetSpinCutinLFileName(costume));
        needPicture(Util::GetSpinCutinRFileName(costume));
    }
    for (const auto& [fileName, option] : StageObjects) {
        const std::string name(fileName);
        if (option == Image)
            continue;
        if (option == None) {
            needModel(name);
        } else {
            // FrontBack and DualParent both come as two models: bg002_toy is asked for as
            // bg002_toy_front and bg002_toy_back, not under its plain name.
            needModel(name + "_front");
            needModel(name + "_back");
        }
    }
    for (const std::string_view name : AccessoryTextures)
        needPicture(std::string(name));
    for (const std::string_view name : AccessorySkeletons)
        needModel(std::string(name));
    // Models are wanted for each master character, in the team or not, while the cut-in pictures
    // above cover the team alone. An id without a costume row is skipped.
    for (const MstCharacter& character : table->MstCharacterTable->All()) {
        const CostumeMiniId id = SpinCostumeOf(*userData, character.CharacterId);
        if (const MstCostumeMini* costume = table->MstCostumeMiniTable->TryFindByCostumeMiniId(id))
            needModel(costume->CostumeMiniFileName);
    }
    return missing;
}

Task<> SpinUtil::DownLoadSpinGameResource()
{
    const Missing missing = GetDownloadResourceList();
    // Leaving here shows no progress when nothing is missing, and keeps total, the divisor below,
    // above zero.
    if (missing.IsEmpty())
        co_return;
    const auto total = static_cast<float>(missing.pictures.size() + missing.models.size());
    float count = 0;
    ResourceManager::ShowProgress(0, true, true);
    for (const std::string& name : missing.pictures) {
        // Assets load one at a time and the progress moves after each: three pictures and one
        // model give 0.25, 0.5, 0.75 and 1.
        co_await ResourceManager::LoadAsync<engine::Texture>(name);
        ResourceManager::ShowProgress(++count / total, true, true);
    }
    for (const std::string& name : missing.models) {
        co_await ResourceManager::LoadAsync<engine::SkeletonAsset>(name);
        ResourceManager::ShowProgress(++count / total, true, true);
    }
    ResourceManager::ShowProgress(1, true, true);
}

// Snapshots.

ISpinUtil::Snapshot SpinUtil::SnapshotDetailToSnapshotCreateData(const SpinSnapshotDetail& detail)
{
    SnapshotCreateData::Costumes costumes;
    for (const CostumeMiniId id : detail.SetCostumeMiniIds) {
        // Ids without a costume row are dropped. The row is needed anyway, since the list holds
        // costume ids but not their characters.
        if (const MstCostumeMini* costume = table->MstCostumeMiniTable->TryFindByCostumeMiniId(id))
            costumes.emplace(costume->CharacterId, id);
    }
    return engine::New<SnapshotCreateData>(detail.SnapshotId, std::move(costumes));
}

/// What is wanted again moves to the end: the first one is the next to go.
SpinUtil::Picture* SpinUtil::Find(const SnapshotCreateData& snapshot)
{
    const auto found = std::ranges::find_if(
        spinSnapTextures, [&](const Picture& picture) { return picture.snapshot->CheckEqualData(snapshot); });
    if (found == spinSnapTextures.end())
        return nullptr;
    // From A, B, C, D a hit on B makes A, C, D, B. The iterator no longer points at the hit
    // afterwards, hence back(). The returned pointer holds only until the list next changes.
    std::rotate(found, found + 1, spinSnapTextures.end());
    return &spinSnapTextures.back();
}

void SpinUtil::AddSpinSnapTexture(Snapshot snapshot, Texture texture, std::string name)
{
    // A snapshot already kept moves to the end through Find, keeps its old texture, and the new
    // one is not stored.
    if (!snapshot || !texture || Find(*snapshot))
        return;
    if (spinSnapTextures.size() >= KeptPictures)
        spinSnapTextures.erase(spinSnapTextures.begin());
    spinSnapTextures.push_back({std::move(snapshot), std::move(texture), std::move(name)});
}

ISpinUtil::Texture SpinUtil::GetSpinSnapTexture(const SnapshotCreateData& snapshot)
{
    const Picture* picture = Find(snapshot);
    // Null stands both for an unknown snapshot and for a listed picture whose texture has been
    // destroyed.
    return picture && !picture->texture->IsDestroyed() ? picture->texture : nullptr;
}

bool SpinUtil::ContaintsKeySpinSnapTexture(const SnapshotCreateData& snapshot)
{
    // Asking counts as use: a hit moves the picture to the end, so it is no longer the next to go
    // unless it is the only one.
    return Find(snapshot) != nullptr;
}

std::vector<std::string> SpinUtil::GetAllSnapTextureName()
{
    std::vector<std::string> names;
    // A destroyed texture gives an empty name instead of being skipped, so there is one name for
    // each kept picture, the next to go first.
    for (const Picture& picture : spinSnapTextures)
        names.push_back(picture.texture->IsDestroyed() ? "" : picture.name);
    return names;
}

void SpinUtil::ReleaseAllTexture()
{
    // The list is emptied before the first Destroy, so nothing can find a dying texture in it
    // meanwhile.
    for (const Picture& picture : std::exchange(spinSnapTextures, {}))
        picture.texture->Destroy();
}

void SpinUtil::SetSpinSnapTextureForShare(Texture texture)
{
    // The comparison keeps a texture that is set twice from being destroyed while still held. An
    // empty one destroys the held texture and leaves nothing.
    const Texture before = std::exchange(spinSnapTextureForShare, std::move(texture));
    if (before && before != spinSnapTextureForShare)
        before->Destroy();
}

ISpinUtil::Texture SpinUtil::GetSpinSnapTextureForShare()
{
    return spinSnapTextureForShare && !spinSnapTextureForShare->IsDestroyed() ? spinSnapTextureForShare
                                                                              : nullptr;
}

} // namespace k7n
