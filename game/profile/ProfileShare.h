#pragma once

#include "engine/draw/Camera.h"
#include "game/profile/ProfileBody.h"

namespace k7n::Profile {

/// Makes a picture of the player's own profile, and shares it. It has a body of its own, which a camera of
/// its own sees; both sleep until then.
class ProfileSnsShareManager : public engine::Component
{
    COMPONENT(ProfileSnsShareManager)

public:
    /// With the page that the player looks at. False when there is no picture.
    Task<bool> ShareToSns(int page);

private:
    Task<engine::Bitmap> TakePicture(int page);

    Inject<ITextUtil> textUtil;
    Ref<engine::Node> stage;
    Ref<engine::Camera> shareCamera;
    Ref<ProfileBody> body;
};

} // namespace k7n::Profile
