/*
 * Turns an XML description into the bytes of a movie by painting a stack of layers frame by frame.
 * BuildMovie reads the settings from the root, makes a layer object for each picture, lights or
 * glow element, and lets them draw in document order on a cleared bitmap, which then goes to the
 * writer. Layers keep no state between frames: what they paint follows from their attributes and
 * the time t alone. Swaying, glowing and rising use whole turns or rounds, so t = 1 would look
 * like t = 0 there. Markup that does not fit is reported by throwing.
 */
#include "tools/movies/MovieText.h"

#include "engine/io/Files.h"
#include "engine/svg/Svg.h"
#include "tools/cast/Portraits.h"
#include "tools/media/MediaWriter.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>
#include <pugixml.hpp>
#include <random>
#include <sstream>
#include <stdexcept>

namespace k7n::movies {

namespace {

using engine::Bitmap;
using engine::Color;
using engine::Vec2;
using pugi::xml_node;

[[noreturn]] void Fail(const xml_node& node, const std::string& problem)
{
    throw std::runtime_error(std::string("<") + node.name() + "> " + problem);
}

// A missing attribute gives the fallback, but one that is there and does not start with two
// numbers throws. The numbers are separated by white space, as in "640 360"; a comma between them
// is refused, and text after the second is ignored.
Vec2 ParsePair(const xml_node& node, const char* attribute, Vec2 fallback)
{
    const auto value = node.attribute(attribute);
    if (!value)
        return fallback;
    std::istringstream text(value.value());
    Vec2 pair;
    if (!(text >> pair.x >> pair.y))
        Fail(node, std::string("needs two numbers as its ") + attribute);
    return pair;
}

// Takes an angle in whole turns, so 0.25 gives 1 and adding a whole number changes nothing. That
// is what lets callers write loops as a whole number times t.
float Sine(double turns)
{
    return static_cast<float>(std::sin(2 * std::numbers::pi * turns));
}

/// A layer may be there for a part of the movie only.
class Presence
{
public:
    explicit Presence(const xml_node& node)
        : shown(ParsePair(node, "shown", {-1, 2})), fade(node.attribute("fade").as_float(0.1F))
    {
    }
    // The default range starts at -1, before the movie does. Raising it to 0 gives the moment from
    // which a landing picture has to fall.
    float Start() const { return std::max(shown.x, 0.0F); }
    // Both fades lie inside the range. With "0.2 0.6" and a fade of 0.1, t = 0.25 gives min(0.05,
    // 0.35) / 0.1 = 0.5. The default range of -1 to 2 stays so far from both ends that a layer
    // with the default fade is fully there from 0 to 1.
    float At(float t) const { return std::clamp(std::min(t - shown.x, shown.y - t) / fade, 0.0F, 1.0F); }

private:
    Vec2 shown; ///< From and to when, as parts of the movie.
    float fade; ///< How long it takes to come and to go.
};

/// Something in the picture. `t` runs from 0 to 1 over the movie.
class Layer
{
public:
    virtual ~Layer() = default;
    virtual void Draw(Bitmap& to, float t) const = 0;
};

// Moves the three color bytes towards the color by the weight and leaves the fourth alone: 100
// towards 200 at 0.25 becomes 125. The result is not clamped, so it relies on weights from 0 to 1
// and colors from 0 to 255. The added half rounds instead of cutting off.
void Blend(std::uint8_t* pixel, const float (&color)[3], float weight)
{
    for (int i = 0; i < 3; ++i) {
        const float value = static_cast<float>(pixel[i]) + (color[i] - static_cast<float>(pixel[i])) * weight;
        pixel[i] = static_cast<std::uint8_t>(value + 0.5F);
    }
}

/// A part of a picture that moves by itself, softly joined to what is around it: a tail, a skirt, a boat.
class Sway
{
public:
    /// Its places are the picture's own units; `scale` makes pixels of them.
    Sway(const xml_node& node, float scale)
        : at(ParsePair(node, "at", {}) * scale), size(ParsePair(node, "size", {100, 100}) * scale),
          by(ParsePair(node, "by", {}) * scale), turns(node.attribute("turns").as_int(1)),
          phase(node.attribute("phase").as_float(0))
    {
    }

    /// Adds the way of each pixel of a field of this width.
    void AddTo(std::vector<Vec2>& ways, int width, float t) const
    {
        const Vec2 way = by * Sine(static_cast<double>(turns) * t + phase);
        const int height = static_cast<int>(ways.size()) / width;
        // The loops visit the box around an ellipse with the half axes size.x and size.y, cut to
        // the field. The right and bottom limits are exclusive, hence the + 1.
        const int right = std::min(static_cast<int>(at.x + size.x) + 1, width);
        const int bottom = std::min(static_cast<int>(at.y + size.y) + 1, height);
        for (int y = std::max(static_cast<int>(at.y - size.y), 0); y < bottom; ++y) {
            for (int x = std::max(static_cast<int>(at.x - size.x), 0); x < right; ++x) {
                const float far = std::hypot((static_cast<float>(x) - at.x) / size.x,
                                             (static_cast<float>(y) - at.y) / size.y);
                if (far >= 1)
                    continue;
                // The pull is whole at the centre and runs out flat at the rim, so no edge shows:
                // halfway out it is 0.75 * 0.75, about 0.56 of the way.
                const float near = 1 - far * far;
                ways[static_cast<std::size_t>(y) * static_cast<std::size_t>(width) +
                     static_cast<std::size_t>(x)] += way * (near * near);
            }
        }
    }

private:
    Vec2 at;
    Vec2 size;
    Vec2 by;
    int turns;
    float phase;
};

/// A picture that fills the frame, comes a little closer and sways. Parts of it may move by themselves. One
/// that `lands` falls into the frame from that size, and goes on to come closer.
class PictureLayer final : public Layer
{
public:
    PictureLayer(const xml_node& node, const std::filesystem::path& folder, Vec2 size)
        : zoom(node.attribute("zoom").as_float(1)), lands(node.attribute("lands").as_float(0)),
          drift(ParsePair(node, "drift", {})), presence(node)
    {
        const std::filesystem::path file = folder / node.attribute("file").value();
        if (file.extension() == ".svg") {
            const std::string svg = cast::WithPortraits(engine::ReadTextFile(file));
            const Vec2 own = engine::SvgSize(svg);
            // An SVG is drawn once, large enough to cover the frame at its closest, so zooming in
            // does not blur it. Units of 320 by 180 in a 640 by 360 frame with a zoom of 1.2 give
            // 2.4 pixels a unit.
            picture = engine::DrawSvg(svg, std::max(size.x / own.x, size.y / own.y) * std::max(zoom, 1.0F));
            for (const xml_node& sway : node.children("sway"))
                sways.emplace_back(sway, size.x / own.x);
        } else {
            // Other formats keep the size they were stored in, and sways are read for SVG pictures
            // only.
            picture = Bitmap::Decode(engine::ReadFile(file));
        }
    }

    void Draw(Bitmap& to, float t) const override
    {
        const int strength = static_cast<int>(presence.At(t) * 255);
        if (strength == 0)
            return;
        // The smaller ratio makes the picture cover the whole frame; what is too much on the other
        // side is cut off evenly.
        const float fit = std::min(static_cast<float>(picture.width) / static_cast<float>(to.width),
                                   static_cast<float>(picture.height) / static_cast<float>(to.height));
        // Picture pixels per frame pixel. A picture twice as wide and high as the frame has a fit
        // of 2; at a size of 1.25 the step shrinks to 1.6, which shows less of it and so looks
        // closer.
        const float scale = fit / SizeAt(t);
        const auto columns = MakeSteps(to.width, picture.width, scale, drift.x * Sine(t));
        const auto rows = MakeSteps(to.height, picture.height, scale, drift.y * Sine(t));
        std::uint8_t* pixel = to.pixels.data();
        const std::size_t stride = static_cast<std::size_t>(picture.width) * 4;
        // Stays empty without sways, which spares the field and the work on it below.
        std::vector<Vec2> ways(sways.empty() ? 0 : columns.size() * rows.size());
        for (const Sway& sway : sways)
            sway.AddTo(ways, to.width, t);
        std::size_t number = 0;
        for (const Step& rowAtRest : rows) {
            for (const Step& columnAtRest : columns) {
                // Copies, because the steps at rest are shared by a whole row or column of pixels.
                Step row = rowAtRest;
                Step column = columnAtRest;
                if (!ways.empty() && ways[number] != Vec2()) {
                    // Each frame pixel asks where its content comes from, so moving the picture
                    // right means reading further left, hence the minus. The ways are in frame
                    // pixels, and the scale turns them into picture pixels.
                    column.Move(-ways[number].x * scale, picture.width);
                    row.Move(-ways[number].y * scale, picture.height);
                }
                // Has to advance for pixels that do not move as well, since it is the index into
                // the field of ways.
                ++number;
                const std::uint8_t* at = picture.pixels.data() + row.first * stride + column.first * 4;
                // The picture's own alpha times the presence, again from 0 to 255. The colors are
                // then mixed by it, so they are taken as not yet multiplied by alpha.
                const int alpha = Mix(at + 3, stride, column, row) * strength / 255;
                for (int i = 0; i < 3; ++i)
                    pixel[i] = static_cast<std::uint8_t>(
                        pixel[i] + (Mix(at + i, stride, column, row) - pixel[i]) * alpha / 255);
                pixel += 4;
            }
        }
    }

private:
    float SizeAt(float t) const
    {
        // Sine(t + 0.25) is a cosine, so the size goes from 1 at the start to the zoom at t = 0.5
        // and back to 1.
        if (lands == 0)
            return 1 + (zoom - 1) * (0.5F - 0.5F * Sine(t + 0.25));
        constexpr float fall = 0.07F; // Of the movie.
        const float since = t - presence.Start();
        // Runs from 1 down to 0 during the fall, and its square makes the fall quick at first and
        // gentle at the end. With lands = 3 and zoom = 1, halfway through gives 1 + 2 * 0.25 =
        // 1.5. From there the size follows the zoom steadily and does not return.
        const float left = 1 - std::clamp(since / fall, 0.0F, 1.0F);
        return 1 + (lands - 1) * left * left + (zoom - 1) * std::max(since, 0.0F);
    }

    /// Between which two pixels of the picture one of the frame lies, along one side.
    struct Step
    {
        std::size_t first;
        int weight; ///< Of the second one, of 256.

        void Move(float way, int pixels)
        {
            // Puts the exact place together again before adding the way, then goes through At so
            // that the result is held inside the picture once more.
            const float place = static_cast<float>(first) + static_cast<float>(weight) / 256 + way;
            *this = At(place, pixels);
        }
        static Step At(float place, int pixels)
        {
            // Mix reads the pixel after the first one too, so the place has to stay short of the
            // last pixel: with 100 pixels the limit is 98.99, which gives pixel 98 and a weight of
            // 253. This needs a picture of at least two pixels on each side. Places beyond the
            // edge repeat the edge.
            const float inside = std::clamp(place, 0.0F, static_cast<float>(pixels) - 1.01F);
            return {static_cast<std::size_t>(inside), static_cast<int>((inside - std::floor(inside)) * 256)};
        }
    };

    // Works out one side of the frame at a time, so the float arithmetic is done per row and per
    // column and not per pixel. The middle of the frame falls on the middle of the picture; a
    // positive shift, in frame pixels, moves the picture right or down.
    static std::vector<Step> MakeSteps(int count, int pixels, float scale, float shift)
    {
        std::vector<Step> steps;
        for (int i = 0; i < count; ++i) {
            const float place =
                static_cast<float>(pixels) / 2 + (static_cast<float>(i - count / 2) - shift) * scale;
            steps.push_back(Step::At(place, pixels));
        }
        return steps;
    }

    // Mixes four neighbors in whole numbers, first along the rows and then between them. Each mix
    // multiplies by 256, which the shift by 16 takes back: 0 and 200 at a weight of 128 in both
    // rows give 25600, then 6553600, then 100.
    static int Mix(const std::uint8_t* at, std::size_t stride, const Step& column, const Step& row)
    {
        const int above = at[0] * 256 + (at[4] - at[0]) * column.weight;
        const int below = at[stride] * 256 + (at[stride + 4] - at[stride]) * column.weight;
        return (above * 256 + (below - above) * row.weight) >> 16;
    }

    Bitmap picture;
    std::vector<Sway> sways;
    float zoom;
    float lands;
    Vec2 drift;
    Presence presence;
};

/// Soft round lights that rise and breathe; or rain, snow and petals, which fall.
class LightsLayer final : public Layer
{
public:
    LightsLayer(const xml_node& node, Vec2 frame) : presence(node)
    {
        std::vector<Color> colors;
        std::istringstream names(node.attribute("colors").as_string("#FFFFFF"));
        for (std::string name; names >> name;) {
            if (!Color::TryParse(name, colors.emplace_back()))
                Fail(node, "has no color \"" + name + "\"");
        }
        const Vec2 size = ParsePair(node, "size", {4, 30});
        std::mt19937 random(static_cast<unsigned>(node.attribute("seed").as_int(1)));
        // Gives 0 to 0.9999. Taking the remainder by hand instead of using a standard distribution
        // keeps the numbers for a seed the same with any library. The calls below share one
        // sequence, so adding or moving one changes the lights of existing movies.
        const auto pick = [&random] { return static_cast<float>(random() % 10'000) / 10'000; };
        const int rounds = node.attribute("rounds").as_int(1);
        falls = node.attribute("falls").as_bool();
        stretch = node.attribute("stretch").as_float(1);
        tumbles = node.attribute("tumbles").as_bool();
        for (int i = node.attribute("count").as_int(24); i > 0; --i) {
            Light light;
            light.color = colors[static_cast<std::size_t>(i) % colors.size()];
            // The product of two picks leans towards 0, so small lights are more common than large
            // ones: for sizes from 4 to 30 the mean is about 10.5.
            light.radius = std::lerp(size.x, size.y, pick() * pick());
            light.place = {pick() * frame.x, pick()};
            light.sway = pick() * 30;
            light.phase = pick();
            // Lights above the middle size make twice the rounds and so pass faster. The number
            // has to stay whole for the loop to close.
            light.rounds = rounds * (light.radius > (size.x + size.y) / 2 ? 2 : 1);
            light.strength = node.attribute("strength").as_float(0.5F) * (0.4F + 0.6F * pick());
            lights.push_back(light);
        }
    }

    void Draw(Bitmap& to, float t) const override
    {
        for (const Light& light : lights) {
            const float way = light.place.y + t * static_cast<float>(light.rounds);
            // The way is longer than the frame by a whole light, so the jump from its end to its
            // start happens out of sight. In a frame 360 high, a light with a radius of 20 goes
            // from -20 to 380.
            const float height = static_cast<float>(to.height) + light.radius * 2;
            const float part = way - std::floor(way);
            const Vec2 centre{light.place.x + light.sway * Sine(t + light.phase),
                              height * (falls ? part : 1 - part) - light.radius};
            // Breathes twice in the movie, between 0.4 and 1 of its strength, shifted by the
            // light's phase so that they do not pulse together.
            DrawLight(to, light, centre,
                      presence.At(t) * light.strength * (0.7F + 0.3F * Sine(2 * t + light.phase)));
        }
    }

private:
    struct Light
    {
        Color color;
        float radius = 0;
        Vec2 place; ///< x in pixels, y as a part of the way.
        float sway = 0;
        float phase = 0;
        int rounds = 1;
        float strength = 0;
    };

    void DrawLight(Bitmap& to, const Light& light, Vec2 centre, float strength) const
    {
        // What tumbles turns as it sways from side to side.
        const double turn = tumbles ? 2 * std::numbers::pi * (light.phase + centre.x / 60) : 0;
        // The direction of the long side. Without tumbling the turn is 0 and this is (0, 1), so
        // the light stands upright.
        const Vec2 along{static_cast<float>(std::sin(turn)), static_cast<float>(std::cos(turn))};
        const float color[3] = {light.color.r * 255, light.color.g * 255, light.color.b * 255};
        const auto first = [](float from) { return std::max(static_cast<int>(from), 0); };
        const int right = std::min(static_cast<int>(centre.x + light.radius) + 1, to.width);
        const int bottom = std::min(static_cast<int>(centre.y + light.radius) + 1, to.height);
        for (int y = first(centre.y - light.radius); y < bottom; ++y) {
            for (int x = first(centre.x - light.radius); x < right; ++x) {
                const Vec2 far = Vec2{static_cast<float>(x), static_cast<float>(y)} - centre;
                // The part along the long side counts as it is, and the part across counts stretch
                // times, which makes the light narrower rather than longer: a radius of 12 with a
                // stretch of 4 gives a half width of 3. From a distance of 1 outwards the weight
                // is 0.
                const float distance = std::hypot(far.x * along.x + far.y * along.y,
                                                  (far.x * along.y - far.y * along.x) * stretch) /
                                       light.radius;
                // Nearly even inside, with a soft edge, like lights out of focus.
                const float weight = std::clamp((1 - distance) * 5, 0.0F, 1.0F) * (0.7F + 0.3F * distance);
                Blend(&to.pixels[(static_cast<std::size_t>(y) * static_cast<std::size_t>(to.width) +
                                  static_cast<std::size_t>(x)) *
                                 4],
                      color, weight * strength);
            }
        }
    }

    Presence presence;
    std::vector<Light> lights;
    bool falls = false;
    bool tumbles = false;
    float stretch = 1; ///< How many times longer than wide each is.
};

/// A lamp, a star, a window: a place that shines more and less.
class GlowLayer final : public Layer
{
public:
    /// Its places are parts of the frame.
    GlowLayer(const xml_node& node, Vec2 frame)
        : at(ParsePair(node, "at", {0.5F, 0.5F}) * frame),
          radius(node.attribute("radius").as_float(0.1F) * frame.x),
          strength(node.attribute("strength").as_float(0.5F)), turns(node.attribute("turns").as_int(1)),
          phase(node.attribute("phase").as_float(0)), presence(node)
    {
        if (!Color::TryParse(node.attribute("color").as_string("#FFFFFF"), color))
            Fail(node, "has an unknown color");
    }

    void Draw(Bitmap& to, float t) const override
    {
        const float rgb[3] = {color.r * 255, color.g * 255, color.b * 255};
        // Swings between dark and the full strength, turns times in the movie. With turns at 0 the
        // phase alone sets a steady light: 0.25 is full, 0 is half.
        const float now =
            presence.At(t) * strength * (0.5F + 0.5F * Sine(static_cast<double>(turns) * t + phase));
        const int right = std::min(static_cast<int>(at.x + radius) + 1, to.width);
        const int bottom = std::min(static_cast<int>(at.y + radius) + 1, to.height);
        for (int y = std::max(static_cast<int>(at.y - radius), 0); y < bottom; ++y) {
            for (int x = std::max(static_cast<int>(at.x - radius), 0); x < right; ++x) {
                const float far =
                    std::hypot(static_cast<float>(x) - at.x, static_cast<float>(y) - at.y) / radius;
                // The falloff is squared, so halfway out a quarter is left. The test is needed
                // because the square would grow again beyond the radius.
                if (far < 1)
                    Blend(&to.pixels[(static_cast<std::size_t>(y) * static_cast<std::size_t>(to.width) +
                                      static_cast<std::size_t>(x)) *
                                     4],
                          rgb, now * (1 - far) * (1 - far));
            }
        }
    }

private:
    Vec2 at;
    float radius;
    float strength;
    int turns;
    float phase;
    Presence presence;
    Color color;
};

} // namespace

std::vector<std::uint8_t> BuildMovie(std::string_view xml, const std::filesystem::path& folder)
{
    pugi::xml_document document;
    if (const auto result = document.load_buffer(xml.data(), xml.size()); !result)
        throw std::runtime_error(result.description());
    const xml_node root = document.child("movie");
    if (!root)
        throw std::runtime_error("there is no <movie> in it");
    const Vec2 size = ParsePair(root, "size", {640, 360});
    const float seconds = root.attribute("seconds").as_float(6);
    MediaWriter::Settings settings;
    // Dividing and multiplying by 2 makes both sides even, so 641 becomes 640. The layers still
    // get the size as it was written.
    settings.width = static_cast<int>(size.x) / 2 * 2;
    settings.height = static_cast<int>(size.y) / 2 * 2;
    settings.framesPerSecond = root.attribute("fps").as_int(30);
    settings.quality = root.attribute("quality").as_int(26);
    // Comes before any layer is read and before the frame is allocated. The length is tested as a
    // negated range so that a NaN is refused too.
    if (settings.width < 16 || settings.height < 16 || settings.width > 4096 || settings.height > 4096 ||
        settings.framesPerSecond < 1 || settings.framesPerSecond > 120 || !(seconds > 0 && seconds < 600))
        Fail(root, "has an impossible size, length or speed");
    std::vector<std::unique_ptr<Layer>> layers;
    // The order of the elements is the order of painting, so later ones cover earlier ones. Stray
    // text between them is passed over, while an unknown element stops the build.
    for (const xml_node& node : root.children()) {
        const std::string_view name = node.name();
        if (name == "picture")
            layers.push_back(std::make_unique<PictureLayer>(node, folder, size));
        else if (name == "lights")
            layers.push_back(std::make_unique<LightsLayer>(node, size));
        else if (name == "glow")
            layers.push_back(std::make_unique<GlowLayer>(node, size));
        else if (name == "cue")
            settings.cues.push_back({node.attribute("name").value(), node.attribute("at").as_double()});
        else if (node.type() == pugi::node_element)
            Fail(node, "has no place in a movie");
    }
    // Made after the loop because the cues are collected into the settings there.
    MediaWriter writer(settings);
    Bitmap frame{settings.width, settings.height, {}};
    const int count = static_cast<int>(std::lround(seconds * static_cast<float>(settings.framesPerSecond)));
    for (int i = 0; i < count; ++i) {
        // The frame starts black each time, since the layers blend into what they find and would
        // otherwise paint over the frame before.
        frame.pixels.assign(
            static_cast<std::size_t>(frame.width) * static_cast<std::size_t>(frame.height) * 4, 0);
        // The time stops one frame short of 1: of 180 frames the last is at 179/180. A frame at 1
        // would repeat the first one when the movie loops.
        for (const auto& layer : layers)
            layer->Draw(frame, static_cast<float>(i) / static_cast<float>(count));
        writer.AddPicture(frame.pixels);
    }
    return writer.Finish();
}

} // namespace k7n::movies
