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

/// A balloon that tells more about what is pressed, over all screens.
class IOverScenePopUp : public engine::Object
{
public:
    /// Beside the point that was touched, in pixels. The pressed icon, if given, stays sharp while all else
    /// is blurred.
    virtual void OpenOverScenePopUp(engine::Vec2 screenPos, const OverScenePopUpData&,
                                    engine::Node* duplicatedOverBlurObj = nullptr) = 0;
    /// Closes the newest one.
    virtual void CloseOverScenePopUp() = 0;
};

} // namespace k7n
