/*
 * Turns drawings and texts about motions into skeleton data, with a SkeletonSketch doing the
 * building. MakeFigure takes bones and motions from the SVG's metadata and pictures from its
 * groups. AddMotions rebuilds the joints of a finished figure in a second sketch, lets that one
 * read the new motions, and moves only the resulting animations over. Both split their text with
 * ForEachMotion, and errors in it are thrown as std::invalid_argument.
 */
#include "sandbox/assets/Figures.h"

#include "tools/cast/SkeletonSketch.h"

#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace k7n {

namespace {

/// What finds room in a figure's atlas.
constexpr float WidestPart = 682;

/// A line's words and numbers, one after another.
template <class... T>
void Take(std::istringstream& line, T&... values)
{
    // After one failed read the stream stays failed, so a single test covers all values. Words
    // beyond the last value are ignored.
    if (!(line >> ... >> values))
        throw std::invalid_argument("a line lacks a value: " + line.str());
}

/// Calls for each motion of a text; other lines go to `other`.
template <class F, class G>
void ForEachMotion(std::string_view text, F visit, G other)
{
    std::istringstream lines{std::string(text)};
    std::string name;
    std::string tracks;
    float length = 0;
    // Hands over the motion gathered so far, if there is one. It runs before each new motion and
    // once after the last line, as nothing else closes the last motion.
    const auto end = [&] {
        if (!name.empty())
            visit(name, length, tracks);
        name.clear();
        tracks.clear();
    };
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string first;
        if (!(words >> first) || first.front() == '#')
            continue;
        if (first == "motion") {
            end();
            Take(words, name, length);
        } else if (name.empty()) {
            // Only lines above the first motion get here. Below it everything counts as tracks, so
            // bones must be listed before motions.
            other(first, words);
        } else {
            // The whole line is kept, including the first word that was already read from `words`.
            tracks += line + '\n';
        }
    }
    end();
}

std::string Inside(const pugi::xml_node& element)
{
    // Leaves out the element's own tag, so that callers can wrap the content anew.
    std::ostringstream text;
    for (const pugi::xml_node& child : element.children())
        child.print(text, "", pugi::format_raw);
    return text.str();
}

} // namespace

engine::Bytes MakeFigure(std::string_view name, const std::string& svg)
{
    pugi::xml_document document;
    if (const auto result = document.load_string(svg.c_str()); !result)
        throw std::invalid_argument(std::string(name) + ": " + result.description());
    const pugi::xml_node drawing = document.child("svg");
    cast::SkeletonSketch sketch{std::string(name), 0};

    struct Motion
    {
        std::string name;
        float length;
        std::string tracks;
    };
    // Motions wait here until the bones, slots and pictures are in the sketch; bones are added
    // while the text is being read.
    std::vector<Motion> motions;
    ForEachMotion(
        drawing.child("metadata").child_value(),
        [&](const std::string& motion, float length, const std::string& tracks) {
            motions.push_back({motion, length, tracks});
        },
        [&](const std::string&, std::istringstream& words) {
            std::string bone;
            std::string parent;
            engine::Vec2 pivot;
            // A line such as "arm body 120 80" hangs arm on body with its pivot at (120, 80); "-"
            // as parent marks a bone without one.
            Take(words, bone, parent, pivot.x, pivot.y);
            sketch.Bone(bone, parent == "-" ? "" : parent, pivot);
        });

    // Goes into every part's picture, since each is a text of its own and could not otherwise
    // refer to shared definitions.
    const std::string shared = "<defs>" + Inside(drawing.child("defs")) + "</defs>";
    std::string slot;
    for (const pugi::xml_node& part : drawing.children("g")) {
        const std::string picture = part.attribute("id").value();
        // Groups in a row with the same data-slot share one slot, which starts with the first
        // group's picture. They must stay adjacent: eye, mouth, eye would add the slot eye twice.
        if (std::exchange(slot, part.attribute("data-slot").value()) != slot)
            sketch.Slot(slot, part.attribute("data-bone").value(), picture);
        std::istringstream place{part.attribute("data-area").value()};
        engine::Rect area;
        Take(place, area.x, area.y, area.width, area.height);
        if (area.width > WidestPart)
            throw std::invalid_argument(std::string(name) + ": the part " + picture + " is too wide");
        sketch.Picture(slot, picture, area, shared + Inside(part));
    }
    for (const Motion& motion : motions)
        sketch.Animation(motion.name, motion.length, motion.tracks);
    return sketch.Finish(false);
}

engine::Bytes AddMotions(const engine::Bytes& skeleton, std::string_view motions)
{
    engine::SkeletonData figure = engine::SkeletonData::Parse(skeleton);
    // A sketch with the same joints understands what is said of them.
    cast::SkeletonSketch sketch(figure.name, 0);
    // Pivots are left at zero, because nothing but the animations is taken from this sketch.
    for (const auto& bone : figure.bones)
        sketch.Bone(bone.name,
                    bone.parent < 0 ? "" : figure.bones[static_cast<std::size_t>(bone.parent)].name, {});
    for (const auto& slot : figure.slots)
        sketch.Slot(slot.name, figure.bones[static_cast<std::size_t>(slot.bone)].name, slot.picture);
    sketch.Picture(figure.slots.front().name, "none", {0, 0, 4, 4}, "");
    ForEachMotion(
        motions,
        [&](const std::string& name, float length, const std::string& tracks) {
            sketch.Animation(name, length, tracks);
        },
        [](const std::string& word, std::istringstream&) {
            throw std::invalid_argument("not a motion: " + word);
        });
    // Appended behind the figure's own animations; one with a name already there is not replaced.
    for (auto& animation : engine::SkeletonData::Parse(sketch.Finish(false)).animations)
        figure.animations.push_back(std::move(animation));
    return figure.Write();
}

} // namespace k7n
