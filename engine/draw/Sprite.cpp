/*
 * Finds pictures by name and hands out the same sprite as long as the table's reference still
 * leads to one. TryLoad asks the table first, then the files, and returns null if both fail; Load
 * puts a striped placeholder in the gap. While static objects are set up, Load is also registered
 * as the loader for scene files.
 */
#include "engine/core/Log.h"
#include "engine/draw/PreparedTexture.h"
#include "engine/io/Files.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Templates.h"

#include <algorithm>
#include <array>
#include <map>
#include <string>

namespace engine {

namespace {

// Made at its first use, so it is ready even if another file's static objects ask for a sprite.
std::map<std::string, Ref<Sprite>, std::less<>>& Loaded()
{
    static std::map<std::string, Ref<Sprite>, std::less<>> sprites;
    return sprites;
}

/// How the files of a picture may be named, and how many pixels they have for one unit.
struct Form
{
    std::string_view ending;
    float pixelsPerUnit;
};
// The order is the preference: the first file that exists is taken, so the finest PNG wins over
// the others and over any JPG.
constexpr std::array<Form, 5> Forms{
    {{"@2x.png", 2}, {"@1.5x.png", 1.5F}, {".png", 1}, {"@2x.jpg", 2}, {".jpg", 1}}};

/// Gives a picture the borders that `pictures/Borders.xml` names for it.
void SetBorders(Sprite& sprite)
{
    constexpr const char* path = "pictures/Borders.xml";
    if (!HasContent(path))
        return;
    const auto picture = SceneFile::Load(path)->Root().find_child_by_attribute("name", sprite.name.c_str());
    // `border` stands in for each side that isn't given. With border="8" and top="4" at 2 pixels
    // per unit, the top gets 8 pixels and the others 16. A picture that isn't listed gets 0.
    const float all = picture.attribute("border").as_float();
    sprite.left = picture.attribute("left").as_float(all) * sprite.pixelsPerUnit;
    sprite.bottom = picture.attribute("bottom").as_float(all) * sprite.pixelsPerUnit;
    sprite.right = picture.attribute("right").as_float(all) * sprite.pixelsPerUnit;
    sprite.top = picture.attribute("top").as_float(all) * sprite.pixelsPerUnit;
}

Own<Sprite> Read(std::string_view name)
{
    for (const Form& form : Forms) {
        const std::string file = "pictures/" + std::string(name) + std::string(form.ending);
        if (!HasContent(file))
            continue;
        try {
            auto sprite = Sprite::Make(LoadTexture(ContentPath(file)), std::string(name));
            // Must be set before SetBorders, which multiplies by it.
            sprite->pixelsPerUnit = form.pixelsPerUnit;
            SetBorders(*sprite);
            return sprite;
        } catch (const std::exception& e) {
            // A broken file ends the search; no other form is tried. What SetBorders throws lands
            // here too.
            LogError("the picture " + file + ": " + e.what());
            return nullptr;
        }
    }
    return nullptr;
}

// Lets Load tell a missing picture from a broken one, for which Read has already logged an error.
bool HasFile(std::string_view name)
{
    return std::ranges::any_of(Forms, [name](const Form& form) {
        return HasContent("pictures/" + std::string(name) + std::string(form.ending));
    });
}

/// Stripes that nobody takes for a picture.
Own<Sprite> MakePlaceholder(std::string_view name)
{
    constexpr int side = 64;
    Bitmap bitmap{side, side, {}};
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            // Sums from 0 to 7 are bright, 8 to 15 dark, and so on: slanting stripes. As 64 is a
            // multiple of 16, they go on without a break when tiled.
            const bool isStripe = (x + y) / 8 % 2 == 0;
            const std::array<std::uint8_t, 4> pixel = isStripe
                                                          ? std::array<std::uint8_t, 4>{255, 88, 253, 255}
                                                          : std::array<std::uint8_t, 4>{20, 20, 43, 255};
            bitmap.pixels.insert(bitmap.pixels.end(), pixel.begin(), pixel.end());
        }
    }
    return Sprite::Make(Texture::Make(bitmap), std::string(name));
}

} // namespace

Rect Sprite::Uv() const
{
    const auto width = static_cast<float>(texture->Width());
    const auto height = static_cast<float>(texture->Height());
    // Pixels count from the top, v from the bottom. In a texture 100 high, y = 10 and height 20
    // end at 30, so v starts at 0.7 and spans 0.2.
    return {pixels.x / width, 1 - pixels.Top() / height, pixels.width / width, pixels.height / height};
}

Own<Sprite> Sprite::Make(Own<Texture> texture, std::string name)
{
    auto sprite = New<Sprite>();
    sprite->name = std::move(name);
    // Reads the size before the next line moves the texture away.
    sprite->pixels = {0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    sprite->texture = std::move(texture);
    return sprite;
}

Own<Sprite> Sprite::TryLoad(std::string_view name)
{
    const auto found = Loaded().find(name);
    // An entry can be left whose sprite is gone; it is read again then.
    if (found != Loaded().end() && found->second)
        return Own<Sprite>(found->second.Get());
    auto sprite = Read(name);
    // Failures aren't remembered, so the next call looks for the files again.
    if (sprite)
        Loaded()[std::string(name)] = sprite;
    return sprite;
}

Own<Sprite> Sprite::Load(std::string_view name)
{
    if (auto sprite = TryLoad(name))
        return sprite;
    if (!HasFile(name)) // What is broken has been told.
        LogError("there is no picture \"" + std::string(name) + "\"");
    auto placeholder = MakePlaceholder(name);
    // While the placeholder lives, TryLoad finds it too, and the error isn't logged again.
    Loaded()[std::string(name)] = placeholder;
    return placeholder;
}

/// Scene files name pictures, but know nothing of drawing.
static const bool scenesLoadSprites = (SetSpriteLoader([](std::string_view name, Own<Sprite>& sprite) {
                                           // An empty name means no picture, so it gives null
                                           // without an error or a placeholder.
                                           sprite = name.empty() ? nullptr : Sprite::Load(name);
                                       }),
                                       true);

} // namespace engine
