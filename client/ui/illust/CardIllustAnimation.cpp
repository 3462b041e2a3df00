/*
 * Shows a card's still picture and, when wanted, its looping movie in the same place. A request
 * loads the picture first, places it, and then starts or stops the movie. Loads, movie changes and
 * transitions each have a counter: a coroutine notes its number, and when the counter has moved on
 * after a wait, a newer one has taken over and the older gives way. PlaceAll puts the picture and
 * the movie in place from the same scale and offset, so it must run after a change to either.
 */
#include "client/ui/illust/CardIllustAnimation.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/CardData.h"
#include "client/frame/services/Cards.h"
#include "client/media/MovieManager.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

namespace k7n {

REGISTER_COMPONENT(CardBackgroundImage, engine::Component, bg, defaultImage)
REGISTER_COMPONENT(CardIllustAnimation, engine::Component, cardImage, movieTransform, transitionAnimation,
                   transitionCanvas)

namespace {

/// Movies are made for the largest view that a picture covers.
constexpr engine::Vec2 LargestView{2100, 1200};
constexpr engine::Vec2 MovieCenter = LargestView * 0.5F;
constexpr float CoveredAt = 0.4F; ///< Part of the transition after which nothing is seen behind it.

} // namespace

// The still picture.

void CardBackgroundImage::Init(bool value)
{
    shouldAdjust = value;
    // A picture that is already there stays; only an empty frame gets the default image.
    if (!hasPicture)
        SetBackground({});
}

void CardBackgroundImage::SetResolution(engine::Vec2 value)
{
    resolutions = value;
    Adjust();
}

void CardBackgroundImage::SetPlace(engine::Vec2 newPos, float newScale)
{
    pos = newPos;
    scale = newScale;
    Adjust();
}

void CardBackgroundImage::SetBackground(Own<engine::Sprite> picture)
{
    hasPicture = picture != nullptr;
    bg->SetSprite(picture ? std::move(picture) : defaultImage);
    bg->SetNativeSize();
    // Half the size is right only after SetNativeSize. The default image leaves the last centre
    // alone.
    if (hasPicture)
        centerPos = bg->GetNode().Size() * 0.5F;
}

void CardBackgroundImage::Adjust()
{
    engine::Node& node = bg->GetNode();
    node.SetLocalPosition(
        cardUtil->CalcCardIllustAnimationPos(centerPos, scale, resolutions, pos, shouldAdjust && hasPicture));
    node.SetScale(scale);
}

// Both pictures.

void CardIllustAnimation::Init(bool playable, bool adjust)
{
    isPlayable = playable;
    shouldAdjust = adjust;
    if (transitionAnimation)
        transitionAnimation->GetNode().SetActive(false);
    cardImage->Init(adjust);
    cardImage->SetResolution(ViewSize());
}

void CardIllustAnimation::SetResolution(engine::Vec2 value)
{
    resolutions = value;
    PlaceAll();
}

engine::Vec2 CardIllustAnimation::ViewSize() const
{
    // A size that was set goes first. Otherwise the walk up to the root overwrites `root` at each
    // canvas, so the outermost one counts, and this node's own size serves when there is none.
    if (resolutions != engine::Vec2())
        return resolutions;
    const engine::Canvas* root = nullptr;
    for (const engine::Node* at = &GetNode(); at; at = at->Parent()) {
        if (const auto* canvas = at->Get<engine::Canvas>())
            root = canvas;
    }
    const engine::Vec2 size = root ? root->GetNode().Size() : GetNode().Size();
    // Limited on each axis apart: 2400 x 1080 becomes 2100 x 1080.
    return {std::floor(std::min(size.x, LargestView.x)), std::floor(std::min(size.y, LargestView.y))};
}

void CardIllustAnimation::SetCharacterCard(CharacterCardId id, CardIllustType type, bool isAutoPlay)
{
    const auto own = userData->UserCharacterCardTable->FindById(id);
    // A card that the player doesn't own stays still.
    Show(id, type, isAutoPlay && own && own->RevisionRank >= RevisionRank::Three).Forget();
}

void CardIllustAnimation::SetCharacterCard(const CardData& card, CardIllustType type, bool isAutoPlay)
{
    // Support cards bring their own rank, and gacha cards move without a check of rank. Others are
    // looked up by id among the player's cards.
    if (const auto* support = dynamic_cast<const SupportCardData*>(&card)) {
        const bool canMove = support->supportCardRevisionRank >= RevisionRank::Three;
        Show(card.CharacterCardId, type, isAutoPlay && canMove).Forget();
    } else if (dynamic_cast<const GachaCardData*>(&card)) {
        Show(card.CharacterCardId, type, isAutoPlay).Forget();
    } else {
        SetCharacterCard(card.CharacterCardId, type, isAutoPlay);
    }
}

Task<> CardIllustAnimation::Show(CharacterCardId id, CardIllustType type, bool isMoving)
{
    // A movie of another card must not run on over the new picture. For the same card it keeps
    // running, as asking again for what is wanted changes nothing.
    if (isWanted && movieCard != id)
        SetPlayAnimation(false, false);
    // SetInfo counts up to this same number, so a difference afterwards means that a newer request
    // came in, which decides about the movie itself.
    const int load = loads + 1;
    co_await SetInfo(id, type);
    if (load == loads)
        SetPlayAnimation(isMoving, false);
}

Task<> CardIllustAnimation::SetInfo(CharacterCardId id, CardIllustType type)
{
    const int load = ++loads;
    characterCardId = id;
    cardIllustType = type;
    // A fresh source is made only when no load is under way. If a second card is asked for during
    // the first load, those who wait for the first stay on the same source and wake with the
    // second.
    if (std::exchange(isLoadingIllust, true) == false)
        onLoadIllust = {};
    // Other players may have chosen no card yet, or one that is newer than this game's data.
    const bool isKnown = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    Own<engine::Sprite> picture;
    if (isKnown)
        picture = co_await ResourceManager::LoadAsync<engine::Sprite>(Util::GetCardIllustFileName(id),
                                                                      DestroyToken());
    if (load != loads)
        co_return; // Who waits goes on waiting for the newer picture.
    cardImage->SetBackground(std::move(picture));
    if (isKnown)
        std::tie(targetPos, targetScale) =
            cardUtil->GetIllustPositionAndScale(static_cast<std::uint32_t>(id), type);
    // The place depends on the picture's centre and the new target, so this comes after both, and
    // before the waiting callers wake.
    PlaceAll();
    isLoadingIllust = false;
    onLoadIllust.TrySetResult();
}

Task<> CardIllustAnimation::WaitLoadIllust()
{
    return isLoadingIllust ? onLoadIllust.GetTask() : Task<>();
}

void CardIllustAnimation::SetAdjustPos(engine::Vec2 pos, float scale)
{
    targetPos = pos;
    targetScale = scale;
    PlaceAll();
}

void CardIllustAnimation::PlaceAll()
{
    const engine::Vec2 view = ViewSize();
    cardImage->SetResolution(view);
    const engine::Vec2 center = cardImage->Center();
    // The offset brings the target point to the middle: centre (1050, 600) and target (1050, 800)
    // give (0, -200). A zero target means no shift, and neither does the full screen have one.
    engine::Vec2 offset = targetPos == engine::Vec2() ? engine::Vec2() : center - targetPos;
    if (cardIllustType == CardIllustType::FullScreen)
        offset = {};
    const engine::Vec2 notSet = cardUtil->GetCardIllustAnimationNotSetPos(cardIllustType);
    if (cardImage->HasPicture())
        cardImage->SetPlace(offset, targetScale);
    else
        cardImage->SetPlace(notSet, 1);

    // A movie in error counts as none, so its node goes to the place for an empty frame.
    const bool hasMovie = moviePlayer && moviePlayer->GetStatus() != engine::MovieStatus::Error;
    movieTransform->SetScale(hasMovie ? targetScale : 1);
    movieTransform->SetLocalPosition(
        hasMovie ? cardUtil->CalcCardIllustAnimationPos(MovieCenter, targetScale, view, offset, shouldAdjust)
                 : notSet);
}

void CardIllustAnimation::OnRectChanged()
{
    // Before the first card there is nothing to place.
    if (characterCardId != CharacterCardId{})
        PlaceAll();
}

void CardIllustAnimation::OnDestroy()
{
    // Releases those who still wait for a picture.
    onLoadIllust.TrySetCanceled();
}

// The live clip.

void CardIllustAnimation::SetPlayAnimation(bool value, bool isTransition)
{
    // Asking twice for the same does nothing. To change the movie's card, the wish must therefore
    // go through false first, as Show does.
    if (!isPlayable || isWanted == value)
        return;
    isWanted = value;
    // Set before the strip starts, because RunTransition holds the strip still until this is false
    // again.
    isSettling = true;
    Task<> covered = isTransition ? Cover() : Task<>();
    (value ? Play(std::move(covered)) : Stop(std::move(covered))).Forget();
}

Task<> CardIllustAnimation::Play(Task<> covered)
{
    const int change = ++changes;
    const CharacterCardId card = characterCardId;
    MoviePlayerToCreate movie{.MoviesToPlay = {MovieToPlay(Util::GetCardLiveclipFileName(card))},
                              .IsLoop = true};
    // The strip is already running, so the movie is prepared behind it and no time is lost. Only
    // then does the change wait until the view is covered.
    const Ref<MoviePlayer> made =
        co_await movieManager->PrepareMovie(std::move(movie), movieTransform, DestroyToken(), {});
    co_await std::move(covered);
    if (change != changes) {
        // Somebody has stopped it meanwhile, or wants another one.
        if (made)
            made->DestroyPlayer();
        // `isSettling` stays as it is here: the newer Play or Stop clears it when it is done.
        co_return;
    }
    if (!made) {
        // The still picture remains. Without this the strip would stay over the view.
        isSettling = false;
        co_return;
    }
    // The earlier movie goes only now, when its successor is ready and the view is covered.
    RemoveMovie();
    moviePlayer = made;
    movieCard = card;
    // PlaceAll looks at `moviePlayer`, so the movie gets its scale and place before it starts.
    PlaceAll();
    co_await movieManager->PlayMovie(made);
    if (change != changes)
        co_return;
    // Without its movie, the card has its picture still.
    if (made && made->GetStatus() == engine::MovieStatus::Error)
        RemoveMovie();
    // After an error the movie is gone, and its node must go back.
    PlaceAll();
    isSettling = false;
}

Task<> CardIllustAnimation::Stop(Task<> covered)
{
    const int change = ++changes;
    // The movie stays until the strip hides its end.
    co_await std::move(covered);
    if (change != changes)
        co_return;
    RemoveMovie();
    isSettling = false;
}

void CardIllustAnimation::RemoveMovie()
{
    if (moviePlayer && moviePlayer->IsAlive())
        moviePlayer->DestroyPlayer();
    moviePlayer = nullptr;
    movieCard = {};
}

Task<> CardIllustAnimation::Cover()
{
    // Without a strip there is nothing to wait for, and the change goes ahead at once.
    if (!transitionAnimation)
        return {};
    const engine::CompletionSource<> covered;
    // Raising the counter ends an earlier pass, which uses the same strip.
    RunTransition(++transitions, covered).Forget();
    return covered.GetTask();
}

Task<> CardIllustAnimation::RunTransition(int turn, engine::CompletionSource<> covered)
{
    const TouchBlock::Hold hold;
    const auto isOver = [this, turn] { return turn != transitions; };
    const auto hasPassed = [this, isOver](float part) {
        // Being overtaken counts as passed. Otherwise an older pass would go on waiting on an
        // animation that the newer one has started again.
        return isOver() || transitionAnimation->Current().normalisedTime >= part;
    };
    if (transitionCanvas)
        transitionCanvas->SetSorting("UI", transitionCanvas->SortingOrder());
    engine::Node& strip = transitionAnimation->GetNode();
    strip.SetActive(true);
    transitionAnimation->SetSpeed(1);
    transitionAnimation->Play();
    co_await engine::WaitUntil([hasPassed] { return hasPassed(CoveredAt); }, DestroyToken());
    // Reported even when this pass is overtaken, so that the Play or Stop behind it wakes and
    // finds itself outdated.
    covered.TrySetResult();
    if (isOver())
        co_return;
    // The film covers the view until the other picture is really there.
    transitionAnimation->SetSpeed(0);
    co_await engine::WaitUntil([this, isOver] { return isOver() || !isSettling; }, DestroyToken());
    if (isOver())
        co_return;
    transitionAnimation->SetSpeed(1);
    co_await engine::WaitUntil([hasPassed] { return hasPassed(1); }, DestroyToken());
    // An older pass must not hide the strip that a newer one is using.
    if (!isOver())
        strip.SetActive(false);
}

} // namespace k7n
