#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"
#include "schema/Forward.h"

namespace k7n {
class ICardUtil;
class IMovieManager;
} // namespace k7n

namespace k7n::JukeboxTop {

class MusicInfo;

/// A picture or a movie behind the songs. The next one comes over it, and it stays until that is seen.
class JukeboxTopBackground : public engine::Component
{
    COMPONENT(JukeboxTopBackground)

public:
    /// Shows what belongs to the song. The newest wish wins.
    Task<> Fade(Own<MusicInfo> song);

protected:
    void Awake() override;

private:
    /// One of two that take turns.
    struct BackgroundContent
    {
        Ref<engine::CanvasGroup> root;
        Ref<CardBackgroundImage> image;
        Ref<engine::Node> movieTransform;
        FIELDS(root, image, movieTransform)
    };
    void SetPosition(k7n::MusicId id, const BackgroundContent& layer);
    Task<> Fill(std::string fileName, BackgroundContent layer, CancellationToken token);
    Task<> ShowMovie(std::string fileName, BackgroundContent layer, CancellationToken token);

    Inject<ICardUtil> cardUtil;
    Inject<IMovieManager> movieManager;
    std::vector<BackgroundContent> backgroundContents; ///< The shown one first.
    std::string fileName;                              ///< What is shown, or will be.
    engine::CancellationSource change;
};

/// The entry: a ring closes around a note, which turns green and bursts.
class JukeboxTopLoadingAnimation : public engine::Component
{
    COMPONENT(JukeboxTopLoadingAnimation)

public:
    /// Ends when the screen may come in.
    Task<> Play();

private:
    static constexpr float Frame = 1.0F / 60;
    void Init();
    void Burst();

    Ref<engine::Graphic> curtain;
    Ref<engine::Image> icon;
    Ref<engine::CanvasGroup> bigCircle;
    Ref<engine::Image> smallCircle;
};

} // namespace k7n::JukeboxTop
