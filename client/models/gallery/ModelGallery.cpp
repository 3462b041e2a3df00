/*
 * Fills a list with one card per cast member, each with an animated puppet. Start walks the ids 1
 * to 21, gets a name from each, and loads the asset for that name and costume.
 */
#include "client/models/gallery/ModelGallery.h"

#include "client/frame/AssetNames.h"
#include "engine/draw/Image.h"
#include "engine/io/Files.h"
#include "engine/models/Puppet.h"
#include "engine/scene/Templates.h"

namespace k7n {

using engine::Node;

REGISTER_COMPONENT(ModelGalleryCast, engine::Component, list, costume)

namespace {

constexpr std::uint32_t CastSize = 21;

engine::Own<engine::PuppetAsset> LoadSample(const std::string& name)
{
    auto asset = engine::PuppetAsset::Read(engine::ReadContent("characters/" + name + ".puppet"));
    asset->name = name;
    return asset;
}

std::string NameOf(std::uint32_t character)
{
    // Drops the first six characters of the cue sheet name; a shorter name makes substr throw.
    return std::string(Util::GetCharacterCueSheetName(static_cast<CharacterId>(character))).substr(6);
}

} // namespace

void ModelGalleryCast::Start()
{
    for (std::uint32_t id = 1; id <= CastSize; ++id) {
        const std::string name = NameOf(id);
        Node* card = engine::Instantiate("modelCard", list, {{"name", name}});
        auto* puppet = card->FindDeep("Figure")->AddComponent<engine::Puppet>();
        puppet->SetAsset(LoadSample(name + "_" + costume));
        puppet->animator->Play("idle_basic", 0);
        puppet->animator->Play("exp_normal01", 1);
        // Id 1 is advanced by 1.3, id 21 by 27.3.
        puppet->Advance(static_cast<float>(id) * 1.3F); // Nobody breathes in step.
    }
}

} // namespace k7n
