/*
 * Renders a profile page into a bitmap of 1600 by 900 and hands it to the share sheet with a text.
 * ShareToSns awaits TakePicture, which holds a Session while the body loads and lays itself out,
 * so the stage is on and the camera has its target only during the shot.
 */
#include "game/profile/ProfileShare.h"

#include "client/frame/TextUtil.h"
#include "client/media/ShareSheetWrapper.h"
#include "engine/core/Loop.h"

namespace k7n::Profile {

REGISTER_COMPONENT(ProfileSnsShareManager, Component, stage, shareCamera, body)

namespace {

/// The stage is there for as long as the picture is taken, however that ends.
class Session
{
public:
    Session(const Ref<engine::Node>& stage, const Ref<engine::Camera>& camera) : stage(stage), camera(camera)
    {
        constexpr int width = 1600;
        constexpr int height = 900;
        camera->target = engine::Texture::MakeTarget(width, height, true);
        stage->SetActive(true);
    }
    Session(const Session&) = delete;
    Session& operator=(const Session&) = delete;
    // Runs also when a wait is cancelled, at which time the nodes may already be gone; hence the
    // checks.
    ~Session()
    {
        if (stage)
            stage->SetActive(false);
        if (camera)
            camera->target = nullptr;
    }

private:
    Ref<engine::Node> stage;
    Ref<engine::Camera> camera;
};

} // namespace

Task<engine::Bitmap> ProfileSnsShareManager::TakePicture(int page)
{
    const Session session(stage, shareCamera);
    body->SetLayout(ProfilePageLayout::Share);
    body->Initialize();
    body->ChangePage(page);
    co_await body->WaitLoadIllust();
    co_await engine::NextFrame(DestroyToken()); // Texts and pictures find their places.
    co_await engine::NextFrame(DestroyToken());
    shareCamera->Render();
    // The pixels are read before session ends, which takes the target away.
    co_return shareCamera->target->Read();
}

Task<bool> ProfileSnsShareManager::ShareToSns(int page)
{
    const std::string text = textUtil->GetText(ShareSheetWrapper::profileShareTextId);
    engine::Bitmap picture = co_await TakePicture(page);
    co_return co_await ShareSheetWrapper::ShareScreenShot(text, std::move(picture));
}

} // namespace k7n::Profile
