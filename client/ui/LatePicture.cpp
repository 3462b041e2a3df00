/*
 * Puts sprites on an image, at once or after an asynchronous load. A new request renews `loading`,
 * which cancels the token of the load before it; `wanted` and `load` tell whether a repeated
 * request can be skipped or has to be tried again.
 */
#include "client/ui/LatePicture.h"

#include "client/assets/ResourceManager.h"

namespace k7n {

void LatePicture::Show(engine::Image* image, Own<engine::Sprite> picture)
{
    loading.Renew();
    wanted.clear();
    if (image && picture)
        image->SetSprite(std::move(picture));
}

void LatePicture::Show(engine::Image* image, std::string fileName, Own<engine::Sprite> standIn)
{
    // An icon that is drawn anew asks for the same one again.
    if (!fileName.empty() && fileName == wanted && !HasFailed())
        return;
    wanted = fileName;
    load.reset();
    const CancellationToken token = loading.Renew();
    if (!image)
        return;
    if (auto ready = ResourceManager::LoadDirect<engine::Sprite>(fileName)) {
        image->SetSprite(std::move(ready));
        return;
    }
    if (standIn)
        image->SetSprite(std::move(standIn));
    if (!fileName.empty())
        load = Load(image, std::move(fileName), token);
}

bool LatePicture::HasFailed() const
{
    // A load that still runs is no failure; one that was cancelled, threw or gave null is.
    return load && load->IsDone() && !(load->Status() == engine::TaskStatus::Succeeded && load->Result());
}

Task<bool> LatePicture::Load(Ref<engine::Image> image, std::string fileName, CancellationToken token)
{
    Own<engine::Sprite> picture =
        co_await ResourceManager::LoadAsync<engine::Sprite>(std::move(fileName), token);
    // By now the image may be gone or another picture asked for.
    if (picture && image && !token.IsCancellationRequested())
        image->SetSprite(picture);
    co_return picture != nullptr;
}

} // namespace k7n
