/*
 * Places a music icon to the left of a title that ends at the right edge of its viewport.
 */
#include "client/frame/Feature.h"
#include "client/frame/services/Social.h"
#include "engine/scene/Node.h"

#include <algorithm>

namespace k7n {

class ProfileUtil final : public IProfileUtil
{
public:
    void SetProfileMusicIconPos(engine::Node* icon, engine::Node* textContent,
                                engine::Node* textViewport) override
    {
        constexpr float IconOffset = 329.48F;
        const float viewport = textViewport->SizeDelta().x;
        const float text = std::min(textContent->SizeDelta().x, viewport);
        // With a viewport at 0 of width 400, a text of 250 gives 200 - 250 - 329.48 = -379.48; a
        // text of 600 counts as 400.
        icon->SetLocalPosition(
            {textViewport->LocalPosition().x + viewport * 0.5F - text - IconOffset, icon->LocalPosition().y});
    }
};

static const Feature Profiles([](engine::Container& container) {
    container.Register<ProfileUtil, IProfileUtil>(engine::Lifetime::Single);
});

} // namespace k7n
