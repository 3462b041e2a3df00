#include "client/models/Models.h"

#include "client/assets/Loaders.h"
#include "client/frame/AppParts.h"
#include "client/models/PuppetManager.h"
#include "engine/models/PuppetAsset.h"
#include "engine/models/SkeletonAsset.h"

namespace k7n {

namespace {

/// What the frame asks of the models.
class FramePuppets : public IPuppetManager
{
public:
    void Initialize(bool isIphoneX) override { PuppetManager::GetOrMake().Initialize(isIphoneX); }
};

AssetLoader::Finish ReadPuppet(const std::string& name, std::span<const std::uint8_t> data)
{
    const auto asset = engine::PuppetAsset::Read(data);
    asset->name = name;
    return [asset] { return Own<engine::Object>(asset); };
}

AssetLoader::Finish ReadSkeleton(const std::string& name, std::span<const std::uint8_t> data)
{
    const auto asset = engine::SkeletonAsset::Read(data);
    asset->name = name;
    return [asset] {
        asset->MakeTextures();
        return Own<engine::Object>(asset);
    };
}

} // namespace

void RegisterModels(engine::Container& container)
{
    AssetLoader::AddReader("puppet", ReadPuppet);
    AssetLoader::AddReader("skeleton", ReadSkeleton);
    container.Register<FramePuppets, IPuppetManager>(engine::Lifetime::Single);
}

} // namespace k7n
