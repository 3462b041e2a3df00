/*
 * Fills a row of pictures once, on Awake, with characters and poses drawn at random. Choose puts
 * the characters in order, OneOf settles the pose, and Awake joins both into the path of a sprite.
 * Slots left without a character or a sprite are hidden.
 */
#include "client/ui/icons/Companions.h"

#include "client/user/UserData.h"
#include "engine/core/Strings.h"
#include "engine/math/Random.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/messages/Home.h"

#include <algorithm>
#include <iterator>

namespace k7n {

REGISTER_COMPONENT(Companions, engine::Component, pictures, poses)

namespace {

std::string OneOf(std::string_view poses)
{
    const std::vector<std::string_view> all = engine::Words(poses, "|");
    return std::string(all.size() > 1 ? engine::Random::Common().OneOf(all) : poses);
}

} // namespace

std::vector<CharacterId> Companions::Choose() const
{
    std::vector<CharacterId> ids;
    std::ranges::transform(table->MstCharacterTable->All(), std::back_inserter(ids),
                           &MstCharacter::CharacterId);
    // Mixing must come before the partition, which keeps the order of the rest: 3, 1, 2 with 2 at
    // home becomes 2, 3, 1.
    engine::Random::Common().Mix(ids);
    if (const auto& home = userData->HomeSettingInfo)
        std::ranges::stable_partition(ids, [&home](CharacterId id) { return id == home->LeftCharacterId; });
    return ids;
}

void Companions::Awake()
{
    const std::vector<CharacterId> chosen = Choose();
    for (std::size_t i = 0; i < std::min(pictures.size(), poses.size()); ++i) {
        // Pose "cheer" and id 7 load "characters/cheer_7".
        auto picture = i < chosen.size()
                           ? engine::Sprite::TryLoad("characters/" + OneOf(poses[i]) + "_" +
                                                     std::to_string(static_cast<int>(chosen[i])))
                           : nullptr;
        // Tested before the next line moves the sprite away.
        pictures[i]->GetNode().SetActive(picture != nullptr);
        pictures[i]->SetSprite(std::move(picture));
    }
}

} // namespace k7n
