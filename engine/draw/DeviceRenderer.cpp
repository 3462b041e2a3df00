/*
 * Draws the frame and, on demand, single cameras, by turning what is seen into a list of steps
 * that Run then plays on the device. DrawFrame brings the graphics up to date, rebuilds the steps
 * if anything about them is new, finds the part of the screen that differs from the last frame and
 * draws that part. Two shortcuts save work: a kept picture of the lowest things that stand still,
 * the ground, and a kept blur of what lies behind a covering pass. While drawing, the members
 * target, program, view and changed carry the state from step to step; program 0 means that the
 * next draw must hand over its uniforms again.
 */
#include "engine/draw/DeviceRenderer.h"

#include "engine/core/Loop.h"
#include "engine/draw/Digest.h"

#include <algorithm>
#include <cassert>
#include <cmath>

namespace engine {

namespace {

// Set by the constructor and emptied by the destructor; Renderer::Get throws while it is null.
DeviceRenderer* current = nullptr;

/// Then nothing of its picture is seen but what it draws.
bool StartsClear(const Camera& camera)
{
    return camera.clears && camera.background.a == 0;
}

/// Of the pictures that a pass works on.
Vec2 SizeFor(const RenderPass& pass, Vec2 picture)
{
    // The divisor grows with the picture's height, so a blur looks equally wide at any resolution.
    // With a pass's shrink of 4 and a picture 1.5 times Lines high it is 6, and a width of 1921
    // becomes 321. It doesn't fall below 1.
    const float shrink =
        std::max(1.0F, std::round(static_cast<float>(pass.shrink) * picture.y / RenderPass::Lines));
    return {std::ceil(picture.x / shrink), std::ceil(picture.y / shrink)};
}

Vec2 SizeOf(const Texture& texture)
{
    return {static_cast<float>(texture.Width()), static_cast<float>(texture.Height())};
}

// The camera must have a target; BuildFrame and DrawCamera check that before they come here.
DeviceTexture& TargetOf(const Camera& camera)
{
    return static_cast<DeviceTexture&>(*camera.target);
}

} // namespace

// Renderer

Own<Renderer> Renderer::Make(const Settings& settings)
{
    const WindowSettings window{settings.title, settings.width, settings.height, settings.isHeadless};
    return New<DeviceRenderer>(settings.isDrawing ? MakeGlDevice(window) : MakeNullDevice(window));
}

Renderer& Renderer::Get()
{
    if (!current)
        throw std::logic_error("there is no renderer");
    return *current;
}

bool Renderer::Exists()
{
    return current != nullptr;
}

Own<RenderPass> MakeBlurPass(std::string name, std::string beforeLayer, int beforeOrder)
{
    auto pass = New<RenderPass>();
    pass->name = std::move(name);
    pass->beforeLayer = std::move(beforeLayer);
    pass->beforeOrder = beforeOrder;
    pass->material = Material::Make("Blur");
    pass->steps = 3;
    pass->shrink = 4;
    return pass;
}

// DeviceRenderer

DeviceRenderer::DeviceRenderer(std::unique_ptr<Device> newDevice)
    : device(std::move(newDevice)), textures(std::make_unique<TextureStore>(*device)),
      shaders(std::make_unique<ShaderStore>(*device)), main{Frame(order), {}}, onDemand{Frame(order), {}}
{
    assert(!current);
    current = this;
    DrawOrder::MarkChanged();
    // The records outlive a renderer; this device has none of them yet.
    device->SetRecords(RecordStore::Get().All());
    const Vec2 size = device->WindowSize();
    AdoptSize(static_cast<int>(size.x), static_cast<int>(size.y));
}

DeviceRenderer::~DeviceRenderer()
{
    current = nullptr;
}

void DeviceRenderer::Resize(int width, int height)
{
    device->ResizeWindow(width, height);
    FollowWindow();
}

void DeviceRenderer::FollowWindow()
{
    const Vec2 size = device->WindowSize();
    // A window without area keeps the old screen, as a target of size 0 could hold nothing.
    if (size != screenSize && size.x > 0 && size.y > 0)
        AdoptSize(static_cast<int>(size.x), static_cast<int>(size.y));
}

void DeviceRenderer::AdoptSize(int width, int height)
{
    screenSize = {static_cast<float>(width), static_cast<float>(height)};
    screen = textures->MakeTarget(width, height, true);
    // With an empty list the next comparison finds no thing unchanged, so FollowGround gives up a
    // ground that was kept at the old size.
    shown.clear();
    DrawOrder::MarkChanged();
    Canvas::FitAll();
}

RenderPass* DeviceRenderer::AddPass(Own<RenderPass> pass)
{
    // The pass belongs to the renderer; the pointer holds until RemovePass.
    return passes.emplace_back(std::move(pass)).Get();
}

void DeviceRenderer::RemovePass(RenderPass* pass)
{
    std::erase_if(passes, [pass](const auto& own) { return own.Get() == pass; });
}

RenderPass* DeviceRenderer::FindPass(std::string_view name) const
{
    const auto found =
        std::ranges::find(passes, name, [](const auto& pass) -> std::string_view { return pass->name; });
    return found == passes.end() ? nullptr : found->Get();
}

// What is seen.

std::uint64_t DeviceRenderer::ViewsDigest() const
{
    // Covers what decides which steps there are and in which order. An inactive pass adds nothing,
    // so switching it on or off changes the number, as does removing an active one; DrawFrame then
    // rebuilds before a step can use a pass that is gone.
    Digest digest;
    for (const Camera* camera : Camera::All()) {
        const Rect view = camera->View();
        digest.Add(camera, view.x, view.y, view.width, view.height, camera->depth, camera->target.Get(),
                   static_cast<float>(camera->cullingMask), static_cast<float>(camera->rendererIndex),
                   static_cast<float>(camera->isOverlay), static_cast<float>(StartsClear(*camera)));
        for (const auto& overlay : camera->Stack())
            digest.Add(overlay.Get());
    }
    for (const auto& pass : passes) {
        if (pass->isActive)
            digest.Add(pass.Get(), PassKey(*pass), static_cast<float>(pass->rendererIndex),
                       static_cast<float>(pass->coversAll));
    }
    return digest.Value();
}

bool DeviceRenderer::UpdateGraphics()
{
    order.Refresh();
    bool isChanged = order.Version() != seenOrder;
    seenOrder = order.Version();
    statistics.graphics = static_cast<int>(order.Items().size());
    statistics.rebuilt = 0;
    int awakeLayers = 0;
    // The layers that at least one waking camera sees. If one such camera sees layers 0 and 1 and
    // a resting one sees layer 2, the mask is 3 and things in the world on layer 2 are skipped
    // below.
    for (const Camera* camera : Camera::All())
        awakeLayers |= Rests(camera) ? 0 : camera->cullingMask;
    for (const DrawItem& item : order.Items()) {
        const bool isInWorld = !item.camera && !item.isOverlay;
        // An overlay without a camera isn't skipped: Rests finds no null among the resting
        // cameras.
        if (isInWorld ? !(item.graphic->GetNode().LayerMask() & static_cast<std::uint32_t>(awakeLayers))
                      : Rests(item.camera))
            continue;
        const PlaceResult result = GraphicPlacer::Update(item, order);
        isChanged |= result.isChanged;
        statistics.rebuilt += result.isRebuilt;
    }
    return isChanged;
}

bool DeviceRenderer::Rests(const Camera* camera) const
{
    return std::ranges::find(resting, camera) != resting.end();
}

// Building a frame.

void DeviceRenderer::DrawFrame()
{
    // The order matters: canvases fit the size that the window has now, graphics are placed after
    // that, and ChooseGround comes before BuildFrame because it moves the point where the steps
    // are split.
    FollowWindow();
    Canvas::FitAll();
    bool isNew = UpdateGraphics();
    isNew |= ChooseGround();
    textures->ReadFiles();
    if (const std::uint64_t views = ViewsDigest(); views != seenViews) {
        seenViews = views;
        // Other views make the old list worthless for comparison, so the whole screen is drawn.
        shown.clear();
        isNew = true;
    }
    if (isNew)
        BuildFrame();
    // A film's first pictures may move to another place on the device.
    if (textures->ShowFilms([this](const DeviceTexture& film) { return !sights.HidesAll(film); }) &&
        UpdateGraphics()) {
        // ShowFilms asks the sights which films are hidden, so it has to wait for BuildFrame. If
        // placing the graphics again then changes something, the steps just built are out of date.
        BuildFrame();
        isNew = true;
    }
    FindChanges();
    statistics.drawCalls = 0;
    // The geometry is also sent again after DrawCamera, which has put its own in place of the main
    // picture's.
    Run(main, isNew || !isMainOnDevice);
    isMainOnDevice = true;
    device->Present(screen->Own(), screen->Width(), screen->Height());
}

void DeviceRenderer::BuildFrame()
{
    main.frame.Clear();
    main.steps.clear();
    main.cover = {};
    sights.Collect(order, passes, Camera::Main(), true, screenSize);
    std::vector<const Camera*> waiting;
    // Emptied before it is filled anew, so that Rests speaks of this frame and the old list tells
    // who has woken up.
    const std::vector<const Camera*> rested = std::exchange(resting, {});
    for (const Camera* camera : Camera::All()) {
        if (camera->target && !camera->isOverlay)
            (sights.HidesAll(TargetOf(*camera)) ? resting : waiting).push_back(camera);
    }
    if (std::ranges::any_of(rested, [this](const Camera* camera) { return !Rests(camera); }))
        UpdateGraphics(); // They missed what has changed meanwhile.
    // AddTarget takes at least its own camera off the list, so this ends. The screen comes last,
    // when the pictures it shows are drawn.
    while (!waiting.empty())
        AddTarget(*waiting.front(), waiting);
    AddPicture(main, sights, Camera::Main(), screen.Get());
}

/// Whatever a camera sees of others' pictures is drawn before its own.
void DeviceRenderer::AddTarget(const Camera& camera, std::vector<const Camera*>& waiting)
{
    // Taken off before looking further, so two cameras that see each other don't call each other
    // forever: the second one is drawn first and shows what the first one's target held before.
    std::erase(waiting, &camera);
    const Sights& seen = CameraSights(camera);
    std::vector<const Camera*> shown;
    std::ranges::copy_if(waiting, std::back_inserter(shown),
                         [&seen](const Camera* other) { return seen.Shows(TargetOf(*other)); });
    for (const Camera* other : shown) {
        // A camera may have been drawn meanwhile, through another one that sees it too.
        if (std::ranges::count(waiting, other) > 0)
            AddTarget(*other, waiting);
    }
    const std::size_t first = main.steps.size();
    // CameraSights fills one shared list, which the calls for other cameras have overwritten; so
    // it is collected again if there were any.
    AddPicture(main, shown.empty() ? seen : CameraSights(camera), &camera, &TargetOf(camera));
    if (sights.ShowsBehind(TargetOf(camera)))
        LieBehind(main.steps, first);
}

const Sights& DeviceRenderer::CameraSights(const Camera& camera)
{
    // The result is valid until the next call, which reuses it.
    targetSights.Collect(order, passes, &camera, false, camera.PictureSize());
    return targetSights;
}

void DeviceRenderer::AddPicture(Picture& picture, const Sights& seen, const Camera* base, DeviceTexture* into)
{
    const Sight* covering = into == screen.Get() ? seen.LastCover() : nullptr;
    const Vec2 half{std::ceil(screenSize.x / 2), std::ceil(screenSize.y / 2)};
    // What will be blurred to half the screen's width or less can be drawn at half size
    // beforehand. On a screen 1600 wide, a blur of 800 allows it; one of 1600 does not, and the
    // screen itself is drawn on.
    if (covering && SizeFor(*covering->pass, screenSize).x > half.x)
        covering = nullptr;
    DeviceTexture* first = covering ? &Keep(backdrop, half, true) : into;
    const std::size_t firstStep = picture.steps.size();
    picture.steps.push_back({Step::Kind::Begin, first, {base}});
    // A picture that starts clear is empty outside of what is drawn; with a background all of it
    // counts.
    into->SetDrawnPart(base && StartsClear(*base) ? seen.DrawnPart() : Rect{0, 0, 1, 1});
    std::size_t count = 0;
    for (const Sight& sight : seen.All()) {
        if (sight.isHidden)
            continue;
        // The counter comes first in the condition so that it counts every visible sight. Once the
        // ground's things are through, their calls are closed, so that no call holds things from
        // both sides of the border, and all steps so far become ground.
        if (count++ == ground.count && ground.count > 0 && into == screen.Get()) {
            AddCalls(picture);
            for (std::size_t i = firstStep; i < picture.steps.size(); ++i)
                picture.steps[i].isGround = true;
            picture.steps.push_back({Step::Kind::KeepGround, nullptr, {}});
        }
        if (sight.kind == Sight::Kind::Item) {
            picture.frame.Add(*sight.item, sight.place);
            continue;
        }
        // What was added before the pass or the change of view has to be drawn before it.
        AddCalls(picture);
        if (sight.kind == Sight::Kind::Pass) {
            Step step;
            step.kind = Step::Kind::Pass;
            // Only a covering pass gets a target: it reads the backdrop and fills the screen.
            // Others work on the picture being drawn.
            step.target = &sight == covering ? into : nullptr;
            step.pass = sight.pass;
            if (&sight == covering) {
                picture.cover = {sight.pass, sight.view.camera};
                // Marked before the pass itself is added, since that step must still run when the
                // blur is kept.
                LieBehind(picture.steps, firstStep);
            }
            picture.steps.push_back(step);
        } else {
            picture.steps.push_back({Step::Kind::Look, nullptr, sight.view});
            picture.frame.Look(seen.Of(sight.view));
        }
    }
    AddCalls(picture);
}

/// Turns the calls that came since the last time into steps.
void DeviceRenderer::AddCalls(Picture& picture)
{
    // Finish closes the open call. Then the search goes back to the last Draw step: if it names
    // call 4 and there are 7 calls now, steps for 5 and 6 are added. A new Step is of the kind
    // Draw unless told otherwise.
    picture.frame.Finish();
    std::size_t first = 0;
    for (auto step = picture.steps.rbegin(); step != picture.steps.rend(); ++step) {
        if (step->kind == Step::Kind::Draw) {
            first = step->call + 1;
            break;
        }
    }
    for (; first < picture.frame.Calls().size(); ++first) {
        Step step;
        step.call = first;
        picture.steps.push_back(step);
    }
}

void DeviceRenderer::LieBehind(std::vector<Step>& steps, std::size_t first)
{
    // Changes of view are left out, because what lies in front may still draw with a view that was
    // set behind.
    for (; first < steps.size(); ++first)
        steps[first].isBehind = steps[first].kind != Step::Kind::Look;
}

void DeviceRenderer::DrawCamera(Camera& camera)
{
    if (!camera.target)
        throw std::logic_error("a camera without a target draws with the frame only");
    Canvas::FitAll();
    // Nobody rests here, so the update reaches what this camera sees even if the frame skipped it.
    resting.clear();
    UpdateGraphics();
    textures->ReadFiles();
    const Sights& seen = CameraSights(camera);
    if (textures->ShowFilms([&seen](const DeviceTexture& film) { return seen.Shows(film); }))
        UpdateGraphics();
    seenViews = 0; // What has changed is missing in the main picture.
    onDemand.frame.Clear();
    onDemand.steps.clear();
    // Collected again because the updates since the first time may have changed what is seen.
    AddPicture(onDemand, CameraSights(camera), &camera, &TargetOf(camera));
    TargetOf(camera).MarkChanged();
    Run(onDemand, true);
    isMainOnDevice = false;
}

void Camera::Render()
{
    static_cast<DeviceRenderer&>(Renderer::Get()).DrawCamera(*this);
}

// What has changed since the last frame.

void DeviceRenderer::FindChanges()
{
    for (const Step& step : main.steps) {
        if (step.kind == Step::Kind::Begin && step.target != screen.Get())
            step.target->MarkChanged();
    }
    const std::span<const Sight> all = sights.All();
    // Counts the sights up to and including the covering pass. Those in front are compared with
    // the last frame; those behind matter only through the blur.
    const std::size_t behind =
        main.cover.pass ? static_cast<std::size_t>(sights.LastCover() - all.data()) + 1 : 0;
    // Must come before the list for the front is made, as it uses nowShown for its own comparison.
    isBlurred = behind > 0 && IsBlurredAlready(all.first(behind));
    const std::span<const Sight> front = all.subspan(behind);
    ListShown(front, order, screenSize, nowShown);
    const Rect whole{0, 0, screenSize.x, screenSize.y};
    changed = whole.Intersection(DifferingPart(shown, nowShown));
    // Counts the equal things at the start, before the lists are swapped. If A B C D has become A
    // B X D, this is 2 although D is the same too.
    const auto still = static_cast<std::size_t>(std::ranges::mismatch(shown, nowShown).in1 - shown.begin());
    std::swap(shown, nowShown);
    FollowGround(behind > 0 ? 0 : still);
    const bool isSpread = std::ranges::any_of(
        front, [](const Sight& sight) { return sight.kind == Sight::Kind::Pass && !sight.isHidden; });
    const bool isGroundMissing = ground.count > 0 && !ground.isKept;
    // A pass in front can carry a change beyond its own place, a new blur fills the screen, and a
    // ground can be copied only from a screen drawn in full.
    if ((behind > 0 && !isBlurred) || (isSpread && changed.width > 0) || isGroundMissing)
        changed = whole;
}

/// So many of the lowest things look like in the last frame.
void DeviceRenderer::FollowGround(std::size_t still)
{
    ground.still = std::min(ground.still, still);
    // Where nothing lies above it, nothing is drawn anyway.
    if (ground.still < ground.count || ground.count == shown.size()) {
        // A single change below the border is enough. The steps keep their marks until the next
        // rebuild, but with isKept false they are drawn like any others.
        ground.count = 0;
        ground.isKept = false;
    }
}

bool DeviceRenderer::ChooseGround()
{
    constexpr int LongEnough = 6;
    if (++ground.frames < LongEnough)
        return false;
    // The least that stood still in any frame since the last choice; the exchange starts the next
    // count from the full length.
    const std::size_t still = std::min(std::exchange(ground.still, shown.size()), shown.size());
    ground.frames = 0;
    float pixels = 0;
    for (std::size_t i = 0; i < still; ++i)
        pixels += shown[i].place.width * shown[i].place.height;
    // The first one is the empty picture; a ground is worth it from one more picture on.
    if (still <= ground.count || still == shown.size() || pixels < 2 * screenSize.x * screenSize.y)
        return false;
    // The picture keeps no marks in the stencil, which what lies above may ask for.
    if (std::ranges::any_of(order.Items(),
                            [](const DrawItem& item) { return GraphicPlacer::MarksStencil(*item.graphic); }))
        return false;
    ground.count = still;
    ground.isKept = false;
    return true;
}

void DeviceRenderer::KeepGround()
{
    // The step may outlive its ground: the count is 0 once FollowGround has given it up.
    if (ground.count == 0 || ground.isKept)
        return;
    const Rect whole{0, 0, screenSize.x, screenSize.y};
    device->CopyTarget(screen->Own(), Keep(ground.picture, screenSize, false).Own(), whole);
    ground.isKept = true;
    GoOnWith(*screen);
}

/// Through a blur, nobody sees that what lies behind it moves in every second frame only.
bool DeviceRenderer::IsBlurredAlready(std::span<const Sight> behind)
{
    const std::uint64_t now = Loop::Get().FrameCount();
    const bool isSame = blurredBy == main.cover && SizeOf(*blurred) == SizeFor(*main.cover.pass, screenSize);
    // A blur made in frame 10 serves in frame 11 whatever has moved. In frame 12 the lists are
    // compared, and it is made again only if they differ.
    if (isSame && blurredAt + 1 == now)
        return true;
    ListShown(behind, order, screenSize, nowShown);
    if (isSame && nowShown == shownBlurred)
        return true;
    std::swap(shownBlurred, nowShown);
    blurredBy = main.cover;
    blurredAt = now;
    return false;
}

// Drawing.

void DeviceRenderer::Run(const Picture& picture, bool isNew)
{
    if (isNew)
        device->SetGeometry(picture.frame.Vertices(), picture.frame.Indices());
    if (RecordStore::Get().TakeChanged())
        device->SetRecords(RecordStore::Get().All());
    device->UseTexture(AtlasUnit, textures->atlas.Texture(), true);
    device->UseTexture(DistanceUnit, textures->distances.Texture(), true);
    program = 0;
    for (const Step& step : picture.steps) {
        // Begin is skipped as well, so the backdrop isn't even cleared.
        if (isBlurred && step.isBehind)
            continue;
        // KeepGround can set isKept in the middle of this loop, but the ground's own steps lie
        // before it and are drawn by then.
        const bool isDone = step.isGround && ground.isKept;
        switch (step.kind) {
        case Step::Kind::Begin: {
            // Only the changed part is fetched. The clearing below then spares the colours, which
            // would wipe out the copy, and resets just the stencil.
            if (isDone)
                device->CopyTarget(ground.picture->Own(), step.target->Own(), changed);
            GoOnWith(*step.target);
            const Camera* camera = step.view.camera;
            const Color background = camera ? camera->background : Color{0, 0, 0, 1};
            device->Clear(!isDone && (!camera || camera->clears) ? &background : nullptr);
            break;
        }
        case Step::Kind::Look:
            Look(step.view);
            break;
        case Step::Kind::Draw:
            if (const DrawCall& call = picture.frame.Calls()[step.call]; !isDone && IsDue(call))
                Draw(call);
            break;
        case Step::Kind::KeepGround:
            KeepGround();
            break;
        case Step::Kind::Pass:
            if (!isDone)
                RunPassStep(step);
            break;
        }
    }
}

void DeviceRenderer::RunPassStep(const Step& step)
{
    DeviceTexture& into = step.target ? *step.target : *target;
    if (&into == screen.Get() && changed.width <= 0) {
        GoOnWith(into); // It would give what is there.
        return;
    }
    // The steps that would have begun the backdrop were skipped, so the kept blur is drawn without
    // looking at the current target.
    if (step.target && isBlurred) {
        DrawSquare(nullptr, 0, *blurred, into, false);
        GoOnWith(into);
    } else {
        RunPass(*step.pass, into);
    }
    if (step.target)
        device->Clear(nullptr); // Masks begin anew.
}

bool DeviceRenderer::IsDue(const DrawCall& call) const
{
    // The changed part is in the screen's pixels and says nothing about other targets, where all
    // calls are due.
    const Rect part = changed.Intersection(call.place);
    return target != screen.Get() || (part.width > 0 && part.height > 0);
}

void DeviceRenderer::Look(const View& seen)
{
    const Rect area = seen.Area(screenSize);
    // Scale and shift from the world to -1 to 1. For an area from x = 100 with width 400 the scale
    // is 0.005 and the shift -1.5, so 100 gives -1 and 500 gives 1.
    view[0] = 2 / area.width;
    view[1] = 2 / area.height;
    view[2] = -1 - area.x * view[0];
    view[3] = -1 - area.y * view[1];
    program = 0; // Programs must hear of it.
}

const Shader::Program& DeviceRenderer::Use(const DeviceMaterial* material, Shader::Variant variant)
{
    Shader& shader = material ? material->GetShader() : shaders->Common();
    variant.keywords = material ? material->Keywords() : 0;
    const Shader::Program& wanted = shader.GetProgram(variant);
    // Without a material, a program still in use has these values already. Whoever changes the
    // view or the target sets program to 0 to have them sent again.
    if (wanted.handle != program || material) {
        program = wanted.handle;
        device->UseProgram(program);
        const Loop& loop = Loop::Get();
        const float time = static_cast<float>(loop.Time());
        const float unscaledTime = static_cast<float>(loop.UnscaledTime());
        const float size[2] = {static_cast<float>(target->Width()), static_cast<float>(target->Height())};
        device->SetUniform(wanted.view, 4, view);
        device->SetUniform(wanted.time, 1, &time);
        device->SetUniform(wanted.unscaledTime, 1, &unscaledTime);
        device->SetUniform(wanted.screenSize, 2, size);
    }
    if (material) {
        material->Apply(*device, wanted, publishedTextures);
        // The atlas may have grown for a late picture.
        device->UseTexture(AtlasUnit, textures->atlas.Texture(), true);
    }
    return wanted;
}

void DeviceRenderer::Draw(const DrawCall& call)
{
    const Shader::Program& used = Use(call.material, call.variant);
    if (call.variant.cuts)
        device->SetUniform(used.cutoff, 1, &call.cutoff);
    if (call.texture)
        device->UseTexture(MainUnit, call.texture, false);
    // A copy, because the material's own stencil properties may replace what the call asks for.
    Stencil stencil = call.stencil;
    if (call.material)
        call.material->OwnStencil(stencil);
    device->SetStencil(stencil);
    device->SetBlend(true, call.writesColor);
    device->Draw(call.firstIndex, call.endIndex - call.firstIndex);
    ++statistics.drawCalls;
}

// Passes.

/// A picture of this size that is kept in a place of its own; anew if that held another size.
DeviceTexture& DeviceRenderer::Keep(Own<DeviceTexture>& texture, Vec2 size, bool hasStencil)
{
    const int width = static_cast<int>(size.x);
    const int height = static_cast<int>(size.y);
    if (!texture || texture->Width() != width || texture->Height() != height)
        texture = textures->MakeTarget(width, height, hasStencil);
    return *texture;
}

/// Works on the picture that was drawn last. The result goes over it, or in place of another one.
void DeviceRenderer::RunPass(const RenderPass& pass, DeviceTexture& into)
{
    const auto* material = static_cast<const DeviceMaterial*>(pass.material.Get());
    const Vec2 size = SizeFor(pass, SizeOf(into));
    const bool isPublished = !pass.publishAs.empty();
    const bool isOver = target == &into;
    DeviceTexture* from = target;
    // With three steps over a smaller size, the picture goes to temporaries 0, 1 and 0 again, and
    // is then drawn over the target at full size. Taking turns keeps a step from reading the
    // picture it writes to.
    for (int step = 0; step < pass.steps; ++step) {
        const bool isLast = step == pass.steps - 1;
        // Saves the last copy if the sizes agree. Not for the first step, which may read from the
        // very picture it would write to.
        if (isLast && !isPublished && step > 0 && size == SizeOf(into)) {
            DrawSquare(material, step, *from, into, isOver);
            from = &into;
            continue;
        }
        DeviceTexture* to = nullptr;
        if (isLast && isPublished) {
            // The map and the local pointer share the texture. Keep may put a new one in the
            // pointer, so it is written back for the materials that look it up.
            Own<Texture>& published = publishedTextures[pass.publishAs];
            Own<DeviceTexture> picture(static_cast<DeviceTexture*>(published.Get()));
            to = &Keep(picture, size, false);
            published = picture;
        } else {
            // The result of a covering pass gets a place of its own, where other passes don't
            // overwrite it and the next frame can find it.
            to = &Keep(isLast && !isOver ? blurred : temporaries[step % 2], size, false);
        }
        DrawSquare(material, step, *from, *to, false);
        from = to;
    }
    if (!isPublished && from != &into)
        DrawSquare(nullptr, 0, *from, into, isOver);
    GoOnWith(into);
}

void DeviceRenderer::GoOnWith(DeviceTexture& into)
{
    target = &into;
    device->BeginTarget(into.Own(), into.Width(), into.Height());
    // The limit ends when another target begins, so it is set again on each return to the screen.
    // The program is forgotten because the target's size is among its uniforms.
    if (&into == screen.Get())
        device->DrawOnly(changed);
    program = 0;
}

void DeviceRenderer::DrawSquare(const DeviceMaterial* material, int step, DeviceTexture& from,
                                DeviceTexture& to, bool blends)
{
    // The square is given in device coordinates, so the view becomes scale 1 and shift 0 and is
    // put back at the end. The target isn't: callers go on with the one they need.
    const float before[4] = {view[0], view[1], view[2], view[3]};
    const float whole[4] = {1, 1, 0, 0};
    std::ranges::copy(whole, view);
    GoOnWith(to);
    Shader::Variant variant;
    variant.paints = 1U << static_cast<unsigned>(Paint::Own);
    variant.pass = static_cast<std::uint8_t>(step);
    Use(material, variant);
    device->UseTexture(MainUnit, from.Own(), false);
    device->SetStencil({});
    device->SetBlend(blends, true);
    // Relies on the geometry in use beginning with the full square's indices.
    device->Draw(0, Frame::FullSquareIndices);
    ++statistics.drawCalls;
    std::ranges::copy(before, view);
    program = 0;
}

// Touches.

std::vector<Graphic*> DeviceRenderer::Raycast(Vec2 point) const
{
    order.Refresh();
    std::vector<Graphic*> hits;
    const auto views = ViewsOf(Camera::Main(), true);
    // Both loops run backwards, so the topmost graphic comes first; one seen through several views
    // is listed once, at its highest place.
    for (auto seen = views.rbegin(); seen != views.rend(); ++seen) {
        const Vec2 world = seen->camera ? seen->camera->ScreenToWorld(point) : point;
        const auto& items = order.Items();
        for (auto item = items.rbegin(); item != items.rend(); ++item) {
            if (item->catchesTouches && seen->Shows(*item) && IsHit(*item, world) &&
                std::ranges::find(hits, item->graphic) == hits.end())
                hits.push_back(item->graphic);
        }
    }
    return hits;
}

bool DeviceRenderer::IsHit(const DrawItem& item, Vec2 world) const
{
    const auto hits = [world](const Graphic& graphic) {
        // In something flat, every touch would seem to be at its origin.
        const Affine& at = graphic.GetNode().LocalToWorld();
        return at.xx * at.yy != at.xy * at.yx && graphic.IsHit(graphic.GetNode().ToLocal(world));
    };
    if (!hits(*item.graphic))
        return false;
    for (int clip = item.clip; clip >= 0;) {
        const ClipArea& area = order.Clips()[static_cast<std::size_t>(clip)];
        // Touches go by the plain rectangle: rounded corners and soft edges still count as inside.
        // All clips up to the outermost must agree, even those that drawing gave up.
        if (!area.node->LocalRect().Contains(area.node->ToLocal(world)))
            return false;
        clip = area.parent;
    }
    for (int mask = item.mask; mask >= 0;) {
        const MaskArea& area = order.Masks()[static_cast<std::size_t>(mask)];
        // A mask is asked through its graphic's own IsHit, so its form counts and not just its
        // rectangle.
        if (!hits(*area.graphic))
            return false;
        mask = area.parent;
    }
    return true;
}

} // namespace engine
