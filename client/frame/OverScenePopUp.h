#pragma once

#include "client/frame/TextUtil.h"
#include "engine/core/DateTime.h"

#include <optional>
#include <variant>

namespace k7n {

/// What stands in an over-scene balloon beside its title and description.
struct OverScenePopUpData
{
    std::string Title;
    std::string Description;

    struct ItemDetailC
    {
        engine::DateTime expirationDate; ///< The zero date stands for none, here and below.
    };
    struct ItemDetailC_Dash
    {
        std::uint32_t Posession = 0;
        engine::DateTime ExpirationDate;
    };
    struct HonorGetCondition
    {
    };
    struct CardLiveClipUnlockCondition
    {
        std::optional<TextFontData> TitleTextFontData;
        std::optional<TextFontData> DescriptionTextFontData;
    };
    std::variant<std::monostate, ItemDetailC, ItemDetailC_Dash, HonorGetCondition,
                 CardLiveClipUnlockCondition>
        Extra;
};

} // namespace k7n
