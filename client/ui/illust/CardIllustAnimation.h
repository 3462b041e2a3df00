#pragma once

#include "client/frame/Mvp.h"
#include "engine/anim/Animator.h"
#include "engine/draw/Image.h"
#include "schema/enums/Cards.h"

#include <string>

namespace engine {
class Canvas;
}

namespace k7n {

class ICardUtil;
class IMovieManager;
class ITable;
class IUserData;
class MoviePlayer;
struct CardData;
enum class CardIllustType : std::int32_t;

/// A card's large picture behind whatever a screen shows. It always fills its frame, if it is asked to.
class CardBackgroundImage : public engine::Component
{
    COMPONENT(CardBackgroundImage)

public:
    void Init(bool shouldAdjust);
    void SetResolution(engine::Vec2 value);
    void SetPlace(engine::Vec2 pos, float scale);
    /// The stand-in shows while there is no picture.
    void SetBackground(Own<engine::Sprite> picture);
    bool HasPicture() const { return hasPicture; }
    engine::Vec2 Center() const { return centerPos; }
    engine::Image* Bg() const { return bg; }

private:
    void Adjust();

    Inject<ICardUtil> cardUtil;
    Ref<engine::Image> bg;
    Own<engine::Sprite> defaultImage;
    bool shouldAdjust = true;
    bool hasPicture = false;
    engine::Vec2 centerPos{1050, 600}; ///< Half of the picture's size.
    engine::Vec2 pos;
    float scale = 1;
    engine::Vec2 resolutions;
};

/// A card's illustration wherever it is shown large, and its live clip, which takes the picture's place once
/// the card is trained far enough.
///
///     illust->Init(true, true);
///     illust->SetCharacterCard(cardId, CardIllustType::Home, true);
///     co_await illust->WaitLoadIllust();
///
/// The newest wish wins, whatever is still loading for an older one.
class CardIllustAnimation : public engine::Component
{
    COMPONENT(CardIllustAnimation)

public:
    /// Without `playable` there is only the picture. With `adjust` it always fills the view.
    void Init(bool playable, bool adjust);
    /// In place of the screen's own size.
    void SetResolution(engine::Vec2 value);

    /// Shows a card, moving if it can and may. The player's own card tells that for an id; other players' and
    /// those of gachas bring it with them.
    void SetCharacterCard(CharacterCardId id, CardIllustType type, bool isAutoPlay);
    void SetCharacterCard(const CardData& card, CardIllustType type, bool isAutoPlay);
    /// Only the still picture.
    Task<> SetInfo(CharacterCardId id, CardIllustType type);
    /// With `isTransition`, a strip of film passes while the two pictures change places.
    void SetPlayAnimation(bool value, bool isTransition);
    /// Ends when the picture that was asked for last is there, or can't be had.
    Task<> WaitLoadIllust();
    /// Puts that point of the picture into the middle.
    void SetAdjustPos(engine::Vec2 targetPos, float scale);
    bool IsPlaying() const { return isWanted; }

protected:
    void OnDestroy() override;
    void OnRectChanged() override;

private:
    Task<> Show(CharacterCardId id, CardIllustType type, bool isMoving);
    Task<> Play(Task<> covered);
    Task<> Stop(Task<> covered);
    void RemoveMovie();
    Task<> Cover();
    Task<> RunTransition(int turn, engine::CompletionSource<> covered);
    void PlaceAll();
    engine::Vec2 ViewSize() const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<IMovieManager> movieManager;

    Ref<CardBackgroundImage> cardImage;
    Ref<engine::Node> movieTransform;
    engine::Optional<engine::Animator> transitionAnimation;
    engine::Optional<engine::Canvas> transitionCanvas;

    CharacterCardId characterCardId{};
    CardIllustType cardIllustType{};
    engine::Vec2 targetPos;
    float targetScale = 1;
    engine::Vec2 resolutions; ///< Zero: the screen's.
    bool isPlayable = false;
    bool shouldAdjust = true;

    int loads = 0; ///< Counts the pictures that were asked for.
    engine::CompletionSource<> onLoadIllust;
    bool isLoadingIllust = false;

    bool isWanted = false;   ///< The live clip, whatever is still under way.
    bool isSettling = false; ///< The movie is about to start or to stop.
    int changes = 0;         ///< Counts starts and stops.
    int transitions = 0;
    Ref<MoviePlayer> moviePlayer;
    CharacterCardId movieCard{};
};

} // namespace k7n
