#pragma once

#include "engine/draw/Texture.h"
#include "engine/movie/Movie.h"
#include "engine/scene/Component.h"

#include <string>

namespace engine {

/// Shows a movie on the image beside it, in the image's colour and material. The image's own sprite is what
/// players see before the movie and when it can't be played.
class MovieSurface : public Component, public IUpdate
{
    COMPONENT(MovieSurface, Component, file, loop, playsAtOnce, hasSound, maxFrameDrop, renderMode)

public:
    enum class RenderMode
    {
        Always,
        OnVisibility, ///< Spares the work while nobody sees the image, such as behind another screen.
        Never
    };

    /// A whole path, or the name of a movie that ships with the app.
    void SetFile(std::string_view name);
    void AppendFile(std::string_view name);
    void SetLoop(bool value);
    void SetRenderMode(RenderMode value) { renderMode = value; }

    Movie& GetMovie() const { return *movie; }
    MovieStatus Status() const { return movie->Status(); }
    void Play() { movie->Play(); }
    void Pause(bool value) { movie->Pause(value); }
    /// Shows the image's own sprite again.
    void Stop();
    /// Looks for changes at once instead of in the next frame.
    void Refresh() { Advance(0); }

    void Update() override;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Advance(double seconds);
    bool IsVisible() const;
    bool FollowsBy(const Bitmap& next) const;
    void ShowPicture(const Bitmap& picture);
    void ShowPlaceholder();

    std::string file;
    bool loop = false;
    bool playsAtOnce = false;
    bool hasSound = false;
    int maxFrameDrop = 6;
    RenderMode renderMode = RenderMode::OnVisibility;

    Own<Movie> movie = New<Movie>();
    Own<Texture> texture;
    Own<Sprite> placeholder;
    bool isShowing = false;
    bool isHeld = false; ///< Paused for as long as the object is inactive.
};

} // namespace engine
