/*
 * Puts a movie's pictures on the Image or RawImage of the same node. Each Update moves the movie
 * on, then shows a waiting picture or, after an error, gives the image its own sprite back. In
 * mode OnVisibility a picture of unchanged size is left with the movie until the film's callback
 * takes it. `isShowing` says whether the image has been given the movie's texture, and both
 * ShowPicture and ShowPlaceholder go by it.
 */
#include "engine/movie/MovieSurface.h"

#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Film.h"
#include "engine/draw/Image.h"
#include "engine/io/Files.h"

namespace engine {

REGISTER_COMPONENT(MovieSurface)

namespace {

/// A bare name is that of a movie which ships with the app.
std::filesystem::path PathOf(std::string_view name)
{
    const std::filesystem::path path(name);
    return path.is_absolute() ? path : ContentPath("movies/" + std::string(name));
}

} // namespace

void MovieSurface::SetFile(std::string_view name)
{
    file = name;
    movie->SetFile(PathOf(name));
}

void MovieSurface::AppendFile(std::string_view name)
{
    movie->AppendFile(PathOf(name));
}

void MovieSurface::SetLoop(bool value)
{
    loop = value;
    movie->SetLoop(value);
}

void MovieSurface::Awake()
{
    if (file.empty())
        return; // The code sets it.
    // The name is a view of `file` itself here, so SetFile assigns the string to itself, which
    // std::string allows.
    SetFile(file);
    movie->SetLoop(loop);
    movie->SetSoundOn(hasSound);
    movie->SetMaxFrameDrop(maxFrameDrop);
    if (playsAtOnce)
        movie->Play();
}

void MovieSurface::OnEnable()
{
    // Only a movie that OnDisable paused goes on; one that was paused before stays so.
    if (std::exchange(isHeld, false))
        movie->Pause(false);
}

void MovieSurface::OnDisable()
{
    // Has to be read before the pause below, which would make every movie look paused already.
    isHeld = !movie->IsPaused();
    movie->Pause(true);
}

void MovieSurface::Stop()
{
    movie->Stop();
    ShowPlaceholder();
}

void MovieSurface::Update()
{
    Advance(Loop::Get().UnscaledDeltaTime());
}

void MovieSurface::Advance(double seconds)
{
    movie->Update(seconds);
    if (movie->Status() == MovieStatus::Error)
        ShowPlaceholder();
    else if (const Bitmap* next = movie->NewPicture(); next && !FollowsBy(*next) && IsVisible())
        ShowPicture(*movie->TakeNewPicture());
}

/// Whether the texture takes it by itself when it is seen.
bool MovieSurface::FollowsBy(const Bitmap& next) const
{
    // `isShowing` is tested first because `texture` is null until the first picture. A 1280x720
    // picture for a 640x360 texture gives false, so Advance passes it to ShowPicture, which makes
    // a new texture.
    return isShowing && renderMode == RenderMode::OnVisibility && texture->Width() == next.width &&
           texture->Height() == next.height;
}

bool MovieSurface::IsVisible() const
{
    if (renderMode != RenderMode::OnVisibility)
        return renderMode == RenderMode::Always;
    const auto* graphic = Get<Graphic>();
    return graphic && graphic->IsActiveAndEnabled() && graphic->GetColor().a > 0 &&
           CanvasGroup::Of(GetNode()).alpha > 0;
}

void MovieSurface::ShowPicture(const Bitmap& picture)
{
    const bool fits = texture && texture->Width() == picture.width && texture->Height() == picture.height;
    if (fits) {
        texture->Update(picture);
    } else {
        texture = Texture::Make(picture);
        ShowFilm(*texture, Bind(this, [this] {
            const Bitmap* next = movie->NewPicture();
            return next && FollowsBy(*next) ? movie->TakeNewPicture() : nullptr;
        }));
    }
    // ShowPlaceholder keeps the texture, so it can fit while the image shows its own sprite; then
    // the image must be set again.
    if (fits && isShowing)
        return;
    if (auto* image = Get<Image>()) {
        // On a later change of size the image already has a movie sprite, which must not replace
        // the saved one.
        if (!isShowing)
            placeholder = Own<Sprite>(image->GetSprite());
        image->SetSprite(Sprite::Make(texture, "movie"));
    } else if (auto* raw = Get<RawImage>()) {
        raw->SetTexture(texture);
    }
    isShowing = true;
}

void MovieSurface::ShowPlaceholder()
{
    if (!std::exchange(isShowing, false))
        return;
    if (auto* image = Get<Image>())
        image->SetSprite(std::exchange(placeholder, nullptr));
}

} // namespace engine
