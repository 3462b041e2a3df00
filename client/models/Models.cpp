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

/// Reads on the thread pool, and makes the object on the main thread.
template <class Data, class Asset>
AssetLoader::Finish ReadModel(const std::string& name, std::span<const std::uint8_t> file)
{
    const auto data = std::make_shared<Data>(Data::Parse(file));
    data->name = name;
    return [data] { return Own<engine::Object>(engine::New<Asset>(std::move(*data))); };
}

} // namespace

void RegisterModels(engine::Container& container)
{
    AssetLoader::AddReader("puppet", ReadModel<engine::PuppetData, engine::PuppetAsset>);
    AssetLoader::AddReader("skeleton", ReadModel<engine::SkeletonData, engine::SkeletonAsset>);
    container.Register<FramePuppets, IPuppetManager>(engine::Lifetime::Single);
}

} // namespace k7n
