#pragma once

#include "client/models/PuppetController.h"
#include "schema/enums/Characters.h"

#include <string_view>

namespace k7n::Story {

/// Scripts tell how somebody acts by a short code: "b2c/r/01" is the motion b2, the expression c, eyes to the
/// side, a blush. With slashes between all parts ("b2/c/r/01") it may hold the models' own names, too. What
/// is empty in the result stays as it is.
EmotionNames ConvertEmotionTag(std::string_view tag, CharacterId characterId);
/// By the beginning of a model's name: "akane" of "akane_1".
EmotionNames ConvertEmotionTag(std::string_view tag, std::string_view modelName);

/// "akane" of "akane_1".
std::string_view CharacterNameOf(std::string_view modelName);

} // namespace k7n::Story
