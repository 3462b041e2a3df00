/*
 * Turns what the rules report about pieces into moving pictures, particles and sounds. Most calls
 * just change the tracks and flags of a piece's look, found by its place in the pool, or start a
 * flight. Update then reads the clock and the beat once a frame, fires bursts that are due,
 * samples the looks into the layers, moves the flights and shows the result. The painting methods
 * use the time and beat stored there, while calls from the rules ask the play for the time
 * themselves.
 */
#include "game/puzzle/screen/BoardView.h"

#include "client/assets/ResourceManager.h"
#include "client/media/AudioManager.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/screen/BoardLayer.h"
#include "game/puzzle/screen/CounterTexts.h"
#include "game/puzzle/screen/PuzzleParticles.h"

#include <cmath>

namespace k7n::Puzzle {

using engine::Affine;
using engine::Color;
using engine::Sprite;

namespace {

constexpr float LeaveSeconds = 0.15F;
constexpr float FlightSeconds = 0.5F;
/// Eye and ear agree when the eye is this much of a beat early.
constexpr double BeatLead = 0.14;

/// The parts of a piece lie on each other, within the order of the whole.
enum class Sheet
{
    Glow,
    Base,
    Edge,
    Picture,
    Burden,
    Count
};
// Each order has room for five sheets: order 2 covers 10 to 14, and its Picture is 13. Pieces of
// the same order share these sheets, so every glow lies behind every base, even that of a
// neighbour.
int Order(int order, Sheet sheet)
{
    return order * static_cast<int>(Sheet::Count) + static_cast<int>(sheet);
}

/// Cells to units, then moved, turned and scaled.
Affine Placed(Vec2 position, float angle, Vec2 scale)
{
    return Affine::Make(position, 0, 0, angle, scale);
}

std::size_t ColorIndex(const Piece& piece)
{
    return static_cast<std::size_t>(piece.color()) - 1;
}

/// Large pieces reach to the right and down from their cell.
struct Footprint
{
    Vec2 size{1, 1};
    Vec2 center;
};
// The centre is given from the middle of the piece's own cell, with y growing upwards. A 2 by 2
// piece at cell (3, 5) therefore covers columns 3 and 4 and rows 4 and 5.
Footprint FootprintOf(PieceId id)
{
    if ((id >= PieceId::Counter_Red && id <= PieceId::Counter_Green) || id == PieceId::Boss1)
        return {{2, 2}, {0.5F, -0.5F}};
    if (id == PieceId::FittingRoom)
        return {{1, 2}, {0, -0.5F}};
    return {};
}

} // namespace

BoardView::BoardView(Play* play, PuzzleSprites sprites, Layers layers, PuzzleParticles* particles)
    : play(play), sprites(std::move(sprites)), layers(std::move(layers)), particles(particles)
{
}

// What a piece shows.

PieceLook& BoardView::Of(const Piece& piece)
{
    const auto place = static_cast<std::size_t>(piece.pid);
    // Grows when a place is asked for the first time. Growing may move all looks, so a reference
    // from here must not be kept while another piece's look is asked for.
    if (place >= looks.size())
        looks.resize(place + 1);
    return looks[place];
}

Own<Sprite> BoardView::Picture(const std::string& name)
{
    // Each name is loaded once; the map then keeps the picture as long as the view lives.
    if (const auto known = pictures.find(name); known != pictures.end())
        return known->second;
    return pictures[name] = ResourceManager::LoadDirect<Sprite>(name);
}

void BoardView::ShowKind(const Piece& piece)
{
    PieceLook& look = Of(piece);
    const PieceId id = piece.id();
    look.picture = Picture(piece.info->mainSprite);
    look.burden = nullptr;
    // ShowContent changes the burden's place and size, and a look is used again when its piece
    // changes, so all of it is set back before the new kind is read.
    look.burdenPlace = {};
    look.burdenSize = {1, 1};
    if (PuzzleUtil::IsCoinPiece(id)) {
        look.burden = sprites.coin;
        look.burdenPlace = {0.25F, -0.25F};
    } else if (PuzzleUtil::IsWithin(id, PuzzleUtil::pieceId_addition_shock)) {
        look.burden = sprites.shock;
    } else if (PuzzleUtil::IsWithin(id, PuzzleUtil::pieceId_addition_sleep)) {
        look.burden = sprites.sleep;
    } else if (PuzzleUtil::IsWithin(id, PuzzleUtil::pieceId_addition_moyamoya)) {
        look.burden = sprites.moyamoya;
    }
    const Footprint footprint = FootprintOf(id);
    look.size = footprint.size;
    look.center = footprint.center;
    look.order = piece.info->race == PieceRace::fixGimmick ? PuzzleUtil::fixGimmickPieceOrder
                                                           : PuzzleUtil::normalPieceOrder;
}

void BoardView::OnInit(Piece& piece, bool playCreateAnimation)
{
    ShowKind(piece);
    PieceLook& look = Of(piece);
    look.isVisible = true;
    if (playCreateAnimation && PuzzleUtil::IsClapPiece(piece.id()))
        look.ShowNewClap(play->Now());
    for (const std::string& particle : piece.info->Particles)
        CreatePieceParticle(piece, particle);
    // Pieces that are there from the start appear without their creation effect.
    if (play->board->puzzleStatus != PuzzleStatus::init)
        ShowEffect(piece, piece.info->OnCreate);
}

void BoardView::OnChange(Piece& piece)
{
    ShowKind(piece);
    PieceLook& look = Of(piece);
    look.isVisible = true;
    // Starts at 0.6 at once, overshoots to 1.15 after 0.12 seconds and is back at 1 after 0.2, as
    // stops count from the start of the animation and not from each other.
    look.pictureScale.Set({0.6F, 0.6F});
    look.pictureScale.Play({{0.12F, {1.15F, 1.15F}}, {0.2F, {1, 1}}}, play->Now());
}

void BoardView::OnReset(Piece& piece)
{
    PieceLook& look = Of(piece);
    // A finite time means that a burst is still due. It is played now, while position and colour
    // are still those of the piece that goes; afterwards the look serves the next one in this
    // place.
    if (look.burstAt < std::numeric_limits<double>::infinity())
        Burst(piece);
    look.Rest();
    look.isVisible = false;
    look.isInBlock = false;
    RemoveParticles(piece);
    if (counterTexts)
        counterTexts->Hide(piece.pid);
}

void BoardView::PlaceAt(Piece& piece, Vec2 position)
{
    Of(piece).position.Set(position);
}

void BoardView::ChangePieceSprite(Piece& piece, std::string_view sprite)
{
    Of(piece).picture = Picture(std::string(sprite));
}

void BoardView::ResetPieceSprite(Piece& piece)
{
    ShowKind(piece);
    // ShowKind has also set the order of a loose piece, so one in a block needs the block's order
    // back.
    if (piece.blockId >= 0)
        Of(piece).order = PuzzleUtil::blockPieceOrder;
}

void BoardView::ShowContent(Piece& piece, std::string_view sprite)
{
    PieceLook& look = Of(piece);
    look.burden = sprite.empty() ? nullptr : Picture(std::string(sprite));
    look.burdenPlace = {0, 0.02F};
    // The burden is drawn within the picture, which is already stretched by the size. Dividing
    // keeps it 0.8 cells wide: on a 2 by 2 piece it is 0.4, times 2.
    look.burdenSize = {0.8F / look.size.x, 0.8F / look.size.y};
}

void BoardView::CreatePieceParticle(Piece& piece, std::string_view name)
{
    PieceLook& look = Of(piece);
    // Takes the first free slot; if all are in use, the particle is not shown.
    for (auto& place : look.particles) {
        if (place)
            continue;
        place = particles->Show(name, ToLocal(look.position.At(play->Now()) + look.center));
        return;
    }
}

void BoardView::RemoveParticles(Piece& piece)
{
    PieceLook& look = Of(piece);
    for (auto& system : look.particles) {
        if (system)
            system->Stop();
        system = nullptr;
    }
    // This burden goes together with its particles; coins and the others stay.
    if (PuzzleUtil::IsWithin(piece.id(), PuzzleUtil::pieceId_addition_moyamoya))
        look.burden = nullptr;
}

void BoardView::ShowCount(Piece& piece, int count)
{
    if (counterTexts)
        counterTexts->Show(piece.pid, count, play->Now());
}

/// The board opens before each clap and shuts with it.
void BoardView::PlayClapAnimation(Piece& piece, std::span<const float> times)
{
    // Three stops for each clap, so at most three times fit.
    std::array<Track::Stop, 9> stops;
    std::size_t count = 0;
    float before = 0;
    // Read from the back, because a track needs rising times and the list is expected to begin
    // with the longest.
    for (auto time = times.rbegin(); time != times.rend(); ++time) {
        // A time of 1 second claps at 0.9, opens at 0.84 and springs back at 0.96. Times too close
        // together are pushed apart, so that the next clap comes at least 0.04 seconds after that.
        const float clap = std::max(*time * 0.9F, before + 0.04F);
        stops[count++] = {clap - std::min(0.06F, (clap - before) / 2), {0.96F, 1.22F}, engine::Ease::OutQuad};
        stops[count++] = {clap, {1.3F, 0.78F}, engine::Ease::InQuad};
        before = clap + 0.06F;
        stops[count++] = {before, {1.1F, 1.1F}};
    }
    Of(piece).pictureScale.Play(std::span(stops).first(count), play->Now());
}

void BoardView::ChangeRenderOrder(Piece& piece, int order)
{
    Of(piece).order = order;
}

// How it moves.

void BoardView::PlayAnimation(Piece& piece, PieceAnimationType type, Vec2 to, float seconds,
                              bool isThereAndBack, bool alter)
{
    Of(piece).Play(type, to, seconds, isThereAndBack, alter, play->Now());
}

void BoardView::StopGuideAnimation(Piece& piece)
{
    PieceLook& look = Of(piece);
    look.halo.Set({});
    look.pictureAngle.Set({});
    look.pictureScale.Set({1, 1});
}

void BoardView::Lean(const Piece& piece, Vec2 offset)
{
    constexpr float Farthest = 0.42F;
    constexpr double AFewFrames = 0.1;
    PieceLook& look = Of(piece);
    // Offsets up to 0.42 cells are taken as they are, longer ones are cut to that length: 0.84 is
    // halved. The maximum also keeps an offset of zero from dividing by zero.
    look.lean.Set(offset * (Farthest / std::max(offset.Length(), Farthest)));
    // Each call extends this a little, so a held piece stays on top as long as calls keep coming
    // and sinks back by itself soon after the last.
    look.raisedUntil = play->Now() + AFewFrames;
}

void BoardView::StraightenUp(const Piece& piece)
{
    Of(piece).lean.Play({{0.12F, {}}}, play->Now());
}

void BoardView::FadeFromZero(Piece& piece)
{
    Track& alpha = Of(piece).alpha;
    alpha.Set({});
    alpha.Play({{0.2F, {1, 1}}}, play->Now());
}

void BoardView::ScaleRender(Piece& piece, float scale, float seconds)
{
    Of(piece).pictureScale.Play({{seconds, {scale, scale}}}, play->Now());
}

void BoardView::OnJoinBlock(Piece& piece)
{
    PieceLook& look = Of(piece);
    look.Rest();
    look.halo.Set({1, 0}); // The sweet melts into the block.
    look.halo.Play({{0.2F, {}}}, play->Now());
    look.isInBlock = true;
    look.order = PuzzleUtil::blockPieceOrder;
}

void BoardView::PlayPreDeleteAnimation(Piece& piece, float seconds)
{
    PieceLook& look = Of(piece);
    // All but the last 0.2 seconds go to growing: of 0.5 seconds the piece grows for 0.3 and then
    // shrinks to nothing. With 0.2 seconds or less nothing is left for growing.
    const float grown = seconds - std::min(seconds, 0.2F);
    // Paint shows the piece's own picture again from here on, instead of the block's shape and
    // sign.
    look.isInBlock = false;
    look.pictureScale.Play({{grown, {1.4F, 1.4F}, engine::Ease::OutCubic}, {seconds, {}}}, play->Now());
    // The burst comes when the piece is largest, or in the delay mode when it has shrunk away.
    // Update fires it, and until then Leave keeps its hands off the animation.
    look.burstAt =
        play->Now() + static_cast<double>(play->board->options.isParticleDelayMode ? seconds : grown);
}

void BoardView::Leave(Piece& piece, const Piece::Leaving& leaving, bool isCounted)
{
    PieceLook& look = Of(piece);
    const float seconds = leaving.isImmediate ? 0 : LeaveSeconds;
    // One that swells under a bar goes with the beat.
    if (look.burstAt == std::numeric_limits<double>::infinity()) {
        look.alpha.Play({{seconds, {}}}, play->Now());
        look.pictureScale.Play({{seconds, {}}}, play->Now());
    }
    if (!isCounted || !leaving.playTargetAnimation)
        return;
    const Vec2 from = leaving.from.value_or(look.position.At(play->Now()));
    switch (piece.info->TargetEffectType) {
    case TargetEffectType::RedisplayAndMoveToTarget:
        // Waits until the piece has faded: without a delay the half-sized picture sets off after
        // 0.15 seconds, or at once if the piece leaves immediately.
        FlyToTarget(piece, from, 0.5F, static_cast<double>(leaving.delay + seconds));
        return;
    case TargetEffectType::MoveDirectlyToTarget:
        return FlyFound(piece, from);
    case TargetEffectType::PlayBothCollectionAndDestruction:
        return FlyOpened(piece, from);
    default:
        return;
    }
}

// Effects.

void BoardView::ShowParticle(std::string_view name, Vec2 position, PieceColor color)
{
    particles->Show(name, ToLocal(position),
                    color == PieceColor::None ? nullptr : &PuzzleSprites::BlockColor(color));
}

void BoardView::ShowClapComboParticle(int count, Vec2 position)
{
    constexpr std::array<std::string_view, 3> Names{"clap_par_1", "clap_par_2", "clap_par_3"};
    // Counts above three share the third effect, and those below one use the first.
    ShowParticle(Names[static_cast<std::size_t>(std::clamp(count, 1, 3)) - 1], position, PieceColor::None);
}

void BoardView::PlaySE(std::string_view sheet, std::string_view cue)
{
    if (cue.empty() || play->board->puzzleStatus == PuzzleStatus::story)
        return;
    // The gimmicks' sounds are downloaded.
    if (audio->FindCueSheetInCache(sheet))
        audio->PlaySEInCache(sheet, cue);
    else
        audio->PlaySE(sheet, cue);
}

void BoardView::ShowEffect(const Piece& piece, const std::vector<PieceEffect>& effects)
{
    if (effects.empty())
        return;
    // One effect is drawn by lot from the view's own random numbers. The list can't be empty here,
    // so there is an index to draw.
    const PieceEffect& effect =
        effects[static_cast<std::size_t>(decoration.Range(0, static_cast<int>(effects.size())))];
    for (const std::string& particle : effect.particles)
        ShowParticle(particle, piece.Position(), PieceColor::None);
    PlaySE(effect.sound.SheetName, effect.sound.CueName);
}

void BoardView::PlayOnHitParticle(Piece& piece)
{
    ShowEffect(piece, piece.info->OnHit);
}

void BoardView::PlayDeleteParticle(Piece& piece)
{
    // A gimmick outside a block shows its own effect. Normal pieces, coins and whatever belongs to
    // a block burst into sparks of their colour.
    if (piece.blockId < 0 && !PuzzleUtil::IsNormalOrCoinPiece(piece.id()))
        ShowEffect(piece, piece.info->OnDestroy);
    else
        Burst(piece);
}

void BoardView::Burst(const Piece& piece)
{
    PieceLook& look = Of(piece);
    // Cleared before the colour is checked, or Update would call this again each frame for a piece
    // without one.
    look.burstAt = std::numeric_limits<double>::infinity();
    if (piece.color() == PieceColor::None)
        return;
    engine::ParticleSystem* sparks = particles->Show("PieceDelete", ToLocal(look.position.At(play->Now())),
                                                     &PuzzleSprites::BlockColor(piece.color()));
    // They fly from the edge of the whole block.
    constexpr float EveryWay = 360;
    // The direction is in degrees, so 180 becomes side 2. Emitters that spray all round stay on;
    // the others work just on sides where the block ends, so no sparks fly between its own pieces.
    for (engine::Emitter& emitter : sparks->Emitters())
        emitter.isOn = emitter.spread == EveryWay ||
                       piece.BlockShape.EndsAt(static_cast<BlockShape::Side>(emitter.direction / 90));
}

void BoardView::FlyFound(const Piece& piece, Vec2 from)
{
    // The sparkle comes only if the piece counts for a target, since otherwise nothing flies.
    if (FlyToTarget(piece, from, 1, 0))
        ShowParticle("gimmick_create_par_1", from, PieceColor::None);
}

/// What was in it comes up and shows itself before it goes.
void BoardView::FlyOpened(const Piece& piece, Vec2 from)
{
    // Stays at no size until the old piece has faded at 0.15 seconds, then jumps to full size,
    // swells to double, dips to 0.7 and rests at 1 from 0.65 on, shortly before it sets off at
    // 0.8.
    constexpr std::array Show{Track::Stop{LeaveSeconds, {}}, Track::Stop{LeaveSeconds + 0.01F, {1, 1}},
                              Track::Stop{0.3F, {2, 2}}, Track::Stop{0.5F, {0.7F, 0.7F}},
                              Track::Stop{0.65F, {1, 1}}};
    Flight* flight = FlyToTarget(piece, from, 0, 0.8);
    if (!flight)
        return;
    // FlyToTarget lets a flight be drawn only after its delay. This one has to be seen while it
    // waits, so its start is moved up; its end stays at 1.3 seconds.
    flight->start = play->Now();
    flight->scale.Play(Show, play->Now());
    ShowParticle("gimmick_create_par_1", from, PieceColor::None);
}

BoardView::Flight* BoardView::FlyToTarget(const Piece& piece, Vec2 from, float scale, double delay)
{
    const auto target = findTarget(piece.id());
    if (!target)
        return nullptr;
    Flight flight{.picture = Of(piece).picture,
                  .position = Track(ToLocal(from)),
                  .scale = Track({scale, scale}),
                  .start = play->Now() + delay,
                  .end = play->Now() + delay + static_cast<double>(FlightSeconds),
                  .target = piece.id()};
    // The first stop holds the picture where it is until the delay is over. With a delay of 0.8 it
    // then travels until 1.3, which matches the flight's end.
    flight.position.Play({{static_cast<float>(delay), ToLocal(from)},
                          {static_cast<float>(delay) + FlightSeconds, *target, engine::Ease::OutCubic}},
                         play->Now());
    // Points into the vector, so it holds only until flights are next added or removed.
    return &flights.emplace_back(std::move(flight));
}

void BoardView::PayOut(Piece& piece, int /*coins*/, bool playDeleteAnimation, Vec2 destination)
{
    Of(piece).burden = nullptr;
    // The same quarter cell right and down at which ShowKind puts the coin on its piece, so that
    // the flight begins where the coin was seen.
    const Vec2 from = ToLocal(piece.Position() + Vec2{0.25F, -0.25F});
    // A coin that bursts stays in place for its 0.1 seconds; the others spend them on the way to
    // the destination.
    const Vec2 to = playDeleteAnimation ? from : ToLocal(destination);
    Flight flight{.picture = sprites.coin,
                  .position = Track(from),
                  .start = play->Now(),
                  .end = play->Now() + 0.1,
                  .isBursting = playDeleteAnimation};
    flight.position.Play({{0.1F, to}}, play->Now());
    flights.push_back(std::move(flight));
}

void BoardView::UpdateFlights()
{
    for (const Flight& flight : flights) {
        const Vec2 at = flight.position.At(now);
        if (now >= flight.start)
            layers.flights->Add(
                {0, flight.picture.Get(), Placed(at, 0, flight.scale.At(now) * CellSize), Color{}});
        if (now >= flight.end && flight.target) {
            // Listeners run while the flights are being walked through, so they must not start a
            // new one from here.
            targetReached(*flight.target);
            play->screen->PlayPuzzleSE("target_reach");
        } else if (now >= flight.end && flight.isBursting)
            particles->Show("coin_par_S", at);
    }
    // Uses the same time and condition as the loop above, so a flight goes in the very frame in
    // which its arrival was told, and is told once.
    std::erase_if(flights, [this](const Flight& flight) { return now >= flight.end; });
}

// Painting.

void BoardView::Update()
{
    now = play->Now();
    // Only the fraction of the beat counts: a sum of 2.25 gives 0.75. A negative sum is held at 0,
    // as fmod keeps the sign and the result would exceed 1. While nothing plays, the glow rests
    // halfway.
    beat = play->session->isPlaying
               ? 1 - static_cast<float>(std::fmod(std::max(play->session->Ticks() / 4 + BeatLead, 0.0), 1.0))
               : 0.5F;
    Blink();
    for (BoardLayer* layer :
         {layers.gimmicks.Get(), layers.pieces.Get(), layers.lights.Get(), layers.flights.Get()})
        layer->Clear();
    const auto& pieces = play->board->pieceList;
    // Looks grow only as pieces are asked for, so the two lists may differ in length; the same
    // index means the same piece.
    for (std::size_t i = 0; i < looks.size() && i < pieces.size(); ++i) {
        if (now >= looks[i].burstAt)
            Burst(*pieces[i]);
        if (!looks[i].isVisible || !pieces[i]->info)
            continue;
        Paint(*pieces[i], looks[i]);
        for (const auto& system : looks[i].particles) {
            if (system)
                system->GetNode().SetLocalPosition(ToLocal(looks[i].position.At(now) + looks[i].center));
        }
        if (counterTexts)
            counterTexts->Place(pieces[i]->pid, ToLocal(looks[i].position.At(now) + looks[i].center), now);
    }
    UpdateFlights();
    for (BoardLayer* layer :
         {layers.gimmicks.Get(), layers.pieces.Get(), layers.lights.Get(), layers.flights.Get()})
        layer->Show();
}

/// Now and then a piece twinkles.
void BoardView::Blink()
{
    if (now < nextBlink)
        return;
    nextBlink = now + static_cast<double>(decoration.Range(0.4F, 1.0F));
    // Tries a single random cell. If it is empty, or its piece is moving, in a block or not a
    // normal one, nothing twinkles until the next try, 0.4 to 1 second later.
    Piece* piece = play->board->GetPieceFromIndex(decoration.Range(0, PuzzleUtil::mapSize));
    if (piece && piece->blockId < 0 && !piece->isMoving() && PuzzleUtil::IsNormalPiece(piece->id()))
        Of(*piece).Play(PieceAnimationType::Blink, {}, 0, false, false, now);
}

void BoardView::Paint(const Piece& piece, const PieceLook& look)
{
    // Half a cell leads from the corner to the middle: a resting piece of one cell at (2, 3) is
    // centred at (190, 266) units.
    const Affine place =
        Placed((look.position.At(now) + look.lean.At(now) + look.center + Vec2{0.5F, 0.5F}) * CellSize, 0,
               look.scale.At(now) * CellSize);
    Vec2 scale = look.pictureScale.At(now);
    // Pieces in a block swell by up to 5 percent with the beat.
    if (look.isInBlock)
        scale = scale * (1 + 0.05F * beat);
    // Built on top of the place, so that wobbling, turning or stretching the picture leaves a
    // block's shape, which is drawn from the place alone, at rest.
    const Affine picture =
        place * Placed(look.pictureOffset.At(now), look.pictureAngle.At(now).x, scale * look.size);
    const Color color{1, 1, 1, look.alpha.At(now).x};
    const int order = now < look.raisedUntil ? PuzzleUtil::normalPieceOrder + 1 : look.order;
    // Chosen by the look's own order and not the raised one, so lifting a piece changes its depth
    // but not its layer.
    BoardLayer& layer = look.order == PuzzleUtil::fixGimmickPieceOrder ? *layers.gimmicks : *layers.pieces;

    if (look.isInBlock)
        PaintBlock(piece, place, picture);
    else
        layer.Add({Order(order, Sheet::Picture),
                   now < look.blinkUntil ? sprites.blinks[ColorIndex(piece)].Get() : look.picture.Get(),
                   picture, color});
    // Coins show until they are paid out, so that one sees which blocks hold some.
    if (look.burden && (!look.isInBlock || piece.hasMoneyIcon))
        layer.Add({Order(order, Sheet::Burden), look.burden.Get(),
                   picture * Placed(look.burdenPlace, 0, look.burdenSize), color});
    if (const float halo = look.halo.At(now).x; halo > 0)
        layers.lights->Add({0, look.picture.Get(), picture, {1, 1, 1, 0.6F * halo}});
    // x is the strength and y the size: {0.5, 1.5} paints a copy half as large again with an alpha
    // of 0.4.
    if (const Vec2 ripple = look.ripple.At(now); ripple.x > 0)
        layers.lights->Add({0,
                            look.picture.Get(),
                            picture * Placed({}, 0, {ripple.y, ripple.y}),
                            {1, 1, 1, 0.8F * ripple.x}});
}

/// Its colour, the white edge where the block ends, and a sign instead of the picture.
void BoardView::PaintBlock(const Piece& piece, const Affine& place, const Affine& picture)
{
    constexpr float shapeScale = 1.15F;
    constexpr float glowScale = 1.45F;
    constexpr int order = PuzzleUtil::blockPieceOrder;
    const BlockShape& shape = piece.BlockShape;
    // The rotation counts quarter turns, so 3 is 270 degrees. A mirrored shape gets a negative
    // height, which flips it without a picture of its own.
    const Affine turned = place * Placed({}, static_cast<float>(shape.rotation) * 90,
                                         {shapeScale, shape.isMirrored ? -shapeScale : shapeScale});
    // An index below 0 takes the first form; cast as it is, it would reach far outside the array.
    const auto form = static_cast<std::size_t>(std::max(shape.index, 0));
    const std::size_t color = ColorIndex(piece);
    // Runs from 0.25 between beats to 1 on the beat. It isn't turned with the shape, and its sheet
    // puts it behind the bases of all pieces in blocks, so it shines out only around them.
    layers.pieces->Add({Order(order, Sheet::Glow),
                        sprites.blockGlows[color].Get(),
                        place * Placed({}, 0, {glowScale, glowScale}),
                        {1, 1, 1, 0.25F + 0.75F * beat}});
    layers.pieces->Add({Order(order, Sheet::Base), sprites.blockBases[form].Get(), turned,
                        PuzzleSprites::BlockColor(piece.color())});
    layers.pieces->Add({Order(order, Sheet::Edge), sprites.blockEdges[form].Get(), turned, Color{}});
    layers.pieces->Add({Order(order, Sheet::Picture), sprites.blockSigns[color].Get(), picture, Color{}});
}

} // namespace k7n::Puzzle
