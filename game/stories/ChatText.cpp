#include "game/stories/ChatText.h"

#include "engine/scene/Palette.h"
#include "engine/text/Utf.h"
#include "schema/story/Script.h"

#include <algorithm>
#include <array>

namespace k7n::Story {

using engine::Color;

namespace {

struct Highlight
{
    std::string_view tag;
    Color message;
    Color ruby; ///< Small letters are darker.
    bool isInPoems;
};
constexpr Highlight Highlights[] = {
    {"b", Color::FromRgb(0x229FFF), Color::FromRgb(0x0073CB), true},
    {"r", Color::FromRgb(0xFF58FD), Color::FromRgb(0xB036C1), false},
    {"y", Color::FromRgb(0x33FFCC), Color::FromRgb(0x269C94), false},
};
constexpr Color PoemHighlight = Color::FromRgb(0xBB62FF);
constexpr std::string_view LabelTags[] = {"color", "size", "i", "u", "s", "noparse"};

constexpr int PlainShake = 5;
constexpr float PlainWait = 1;

std::string ColorTag(const Color& color)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string tag = "<color=#";
    for (const float part : {color.r, color.g, color.b}) {
        const auto value = static_cast<std::size_t>(part * 255 + 0.5F);
        tag += digits[value / 16];
        tag += digits[value % 16];
    }
    return tag + ">";
}

float Number(std::string_view text, float without)
{
    return text.empty() ? without : std::max(StoryEngine::ReadNumber(text).value_or(0), 0.0F);
}

class Scanner
{
public:
    Scanner(std::string_view line, bool isPoem) : rest(line), isPoem(isPoem) {}

    ChatText Run()
    {
        while (!rest.empty()) {
            if (rest.front() != '<' || !TakeTag())
                TakeLetter();
        }
        for (auto* cues : {&result.sounds, &result.expressions})
            std::ranges::stable_sort(*cues, {}, &std::pair<float, std::string>::first);
        return std::move(result);
    }

private:
    void TakeLetter()
    {
        engine::AppendUtf8(result.text, engine::TakeCharacter(rest));
        ++index;
    }

    /// False for what is no tag: it is shown as it stands.
    bool TakeTag()
    {
        const std::size_t end = rest.find('>');
        if (end == std::string_view::npos)
            return false;
        std::string_view inner = rest.substr(1, end - 1);
        const bool isClosing = inner.starts_with('/');
        inner.remove_prefix(isClosing ? 1 : 0);
        const std::size_t sign = std::min(inner.find('='), inner.size());
        const std::string_view name = inner.substr(0, sign);
        const std::string_view value = inner.substr(std::min(sign + 1, inner.size()));
        if (name == "noparse" && !isClosing)
            return KeepUnread();
        if (!Obey(name, value, isClosing))
            return false;
        rest.remove_prefix(end + 1);
        return true;
    }

    bool Obey(std::string_view name, std::string_view value, bool isClosing)
    {
        if (std::ranges::find(LabelTags, name) != std::end(LabelTags)) {
            if (name == "color")
                color = isClosing ? std::nullopt : ReadColor(value);
            result.text += rest.substr(0, rest.find('>') + 1);
            return true;
        }
        const auto highlight = std::ranges::find(Highlights, name, &Highlight::tag);
        if (highlight != std::end(Highlights)) {
            SetHighlight(isClosing ? nullptr : &*highlight);
            return true;
        }
        if (name == "ruby")
            isClosing ? EndRuby() : (void)(ruby = RubyInfo{std::string(value), index, index, RubyColor()});
        else if (name == "speed")
            isClosing ? EndSpeed() : (void)(speed = SpeedInfo{index, index, Number(value, 0)});
        else if (isClosing)
            return false;
        else if (name == "se")
            AddCue(result.sounds, value);
        else if (name == "ex")
            AddCue(result.expressions, value);
        else if (name == "shake")
            result.shakes.emplace(index, static_cast<int>(Number(value, PlainShake)));
        else if (name == "wait")
            result.waits.emplace(index, Number(value, PlainWait));
        else
            return false;
        return true;
    }

    /// What players have typed may look like a mark.
    bool KeepUnread()
    {
        constexpr std::string_view open = "<noparse>";
        constexpr std::string_view close = "</noparse>";
        const std::size_t end = rest.find(close);
        if (end == std::string_view::npos)
            return false;
        std::string_view letters = rest.substr(open.size(), end - open.size());
        result.text += rest.substr(0, end + close.size());
        rest.remove_prefix(end + close.size());
        for (; !letters.empty(); ++index)
            engine::TakeCharacter(letters);
        return true;
    }

    void SetHighlight(const Highlight* value)
    {
        const Highlight* before = std::exchange(highlight, value);
        const auto isShown = [this](const Highlight* h) { return h && (!isPoem || h->isInPoems); };
        color.reset();
        if (isShown(before))
            result.text += "</color>";
        if (isShown(value)) {
            color = isPoem ? PoemHighlight : value->message;
            result.text += ColorTag(*color);
        }
    }
    static std::optional<Color> ReadColor(std::string_view value)
    {
        Color read;
        return engine::TryReadColor(value, read) ? std::optional(read) : std::nullopt;
    }
    /// That of the letters below, or the darker one that belongs to it.
    std::optional<Color> RubyColor() const
    {
        const auto known =
            std::ranges::find_if(Highlights, [this](const Highlight& mark) { return color == mark.message; });
        return known == std::end(Highlights) || isPoem ? color : known->ruby;
    }

    void EndRuby()
    {
        if (ruby && index > ruby->startIndex) {
            ruby->endIndex = index - 1;
            result.rubies.push_back(*ruby);
        }
        ruby.reset();
    }
    void EndSpeed()
    {
        if (speed && index > speed->startIndex) {
            speed->endIndex = index - 1;
            result.speeds.push_back(*speed);
        }
        speed.reset();
    }

    static void AddCue(std::vector<std::pair<float, std::string>>& cues, std::string_view value)
    {
        const std::size_t at = std::min(value.find('@'), value.size());
        cues.emplace_back(Number(value.substr(std::min(at + 1, value.size())), 0), value.substr(0, at));
    }

    std::string_view rest;
    bool isPoem;
    ChatText result;
    int index = 0;
    const Highlight* highlight = nullptr;
    std::optional<Color> color; ///< Of the letters that come now; none for the usual one.
    std::optional<RubyInfo> ruby;
    std::optional<SpeedInfo> speed;
};

} // namespace

ChatText ChatText::Read(std::string_view line, bool isPoem)
{
    return Scanner(line, isPoem).Run();
}

} // namespace k7n::Story
