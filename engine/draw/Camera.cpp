/*
 * Keeps a list of the enabled cameras, picks the main one from it and converts between a camera's
 * pixels and world units. The conversions go through View and PictureSize, so they follow the
 * camera's node, its target and the screen's size at the time of the call.
 */
#include "engine/draw/Camera.h"

#include "engine/draw/DrawOrder.h"
#include "engine/draw/Renderer.h"

#include <algorithm>

namespace engine {

REGISTER_COMPONENT(Camera)

namespace {

std::vector<Camera*> active;

bool IsInStack(const Camera* camera)
{
    // Only the stacks of enabled cameras count: a camera held by a disabled base can become the
    // main one.
    return std::ranges::any_of(active, [camera](const Camera* base) {
        return std::ranges::any_of(base->Stack(), [camera](const auto& ref) { return ref.Get() == camera; });
    });
}

} // namespace

Camera::Camera() = default;
Camera::~Camera() = default;

const std::vector<Camera*>& Camera::All()
{
    return active;
}

Camera* Camera::Main()
{
    Camera* main = nullptr;
    for (Camera* camera : active) {
        // Of equal depths, the camera that was enabled first wins. The stacks are searched last,
        // as that is the longest test.
        if (camera->isOverlay || camera->target || (main && camera->depth <= main->depth) ||
            IsInStack(camera))
            continue;
        main = camera;
    }
    return main;
}

void Camera::OnEnable()
{
    active.push_back(this);
    DrawOrder::MarkChanged();
}

void Camera::OnDisable()
{
    std::erase(active, this);
    DrawOrder::MarkChanged();
}

void Camera::AddToStack(Camera* camera)
{
    // A camera that is already there moves to the end instead of standing twice.
    RemoveFromStack(camera);
    stack.emplace_back(camera);
}

void Camera::RemoveFromStack(Camera* camera)
{
    std::erase_if(stack, [camera](const auto& ref) { return !ref || ref.Get() == camera; });
}

void Camera::SortStack()
{
    // Empty references have to go first, as the sorting reads each one's depth.
    std::erase_if(stack, [](const auto& ref) { return !ref; });
    // Cameras of one depth keep their order.
    for (auto at = stack.begin(); at != stack.end(); ++at) {
        const auto isBefore = [](float depth, const Ref<Camera>& other) { return depth < other->depth; };
        std::rotate(std::upper_bound(stack.begin(), at, (*at)->depth, isBefore), at, at + 1);
    }
}

Vec2 Camera::PictureSize() const
{
    if (target)
        return {static_cast<float>(target->Width()), static_cast<float>(target->Height())};
    return Renderer::Exists() ? Renderer::Get().ScreenSize() : Vec2{1600, 900};
}

Rect Camera::View() const
{
    const Vec2 pixels = PictureSize();
    // An orthographicSize of 5 on 1600 x 900 pixels gives a height of 10 and a width of 10 * 1600
    // / 900 = 17.8 units.
    const Vec2 size{2 * orthographicSize * pixels.x / pixels.y, 2 * orthographicSize};
    const Vec2 corner = GetNode().WorldPosition() - size / 2;
    return {corner.x, corner.y, size.x, size.y};
}

Vec2 Camera::ScreenToWorld(Vec2 screen) const
{
    const Rect view = View();
    const Vec2 pixels = PictureSize();
    return view.Min() + view.Size() * Vec2{screen.x / pixels.x, screen.y / pixels.y};
}

Vec2 Camera::WorldToScreen(Vec2 world) const
{
    const Rect view = View();
    const Vec2 part = world - view.Min();
    return PictureSize() * Vec2{part.x / view.width, part.y / view.height};
}

} // namespace engine
