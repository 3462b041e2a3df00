#pragma once

#include "client/frame/Mvp.h"
#include "engine/math/Math.h"
#include "engine/text/Label.h"

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

/// A placeholder of a master text, and what comes in its place.
struct StringReplaceParam
{
    std::string separator;
    std::string replaceText;
};

/// What a font id of the master data stands for: names of the engine's fonts and font styles.
struct TextFontData
{
    int Id = 0;
    std::string FontAsset;
    std::string FontMaterial;
};

/// Which text of the player's is being checked.
enum class TextType : std::int32_t
{
    None = -1,
    UserNameAndHeroineName = 0,
    HeroineName = 1,
    UserName = 2,
    Comment = 3,
    TeamName = 4,
    AlbumName = 5,
    FreeWord = 6
};

/// The texts that players read: from the master data, by number, with their font, size and colour.
class ITextUtil : public engine::Object
{
public:
    using Label = engine::Label;
    using Replacements = std::span<const StringReplaceParam>;

    virtual const std::map<int, TextFontData>& TextFontDataDict() const = 0;
    /// None for an unknown font id.
    virtual const TextFontData* GetFontMaterial(int fontId) const = 0;

    /// Fills and styles a label. An unknown id is logged and leaves the label as it is.
    virtual void SetLabelText(Label* text, int textId) = 0;
    /// The same; then the placeholders are replaced, one after another. Names that players typed are shown
    /// as they stand, whatever tags they hold.
    virtual void SetLabelText(Label* text, int textId, Replacements replace) = 0;
    void SetLabelText(std::span<Label* const> texts, int textId)
    {
        for (Label* text : texts)
            SetLabelText(text, textId);
    }
    /// The first label below a button or toggle, inactive ones too.
    void SetMainButtonText(const engine::Component* button, int textId)
    {
        SetLabelText(button->GetInChildren<Label>(true), textId);
    }
    void SetSimpleToggleText(const engine::Component* toggle, int textId)
    {
        SetMainButtonText(toggle, textId);
    }

    /// With its line breaks; empty, and logged, for an unknown id.
    virtual std::string GetText(int textId) = 0;
    /// What the visible letters of a label take up.
    virtual engine::Vec2 GetTotalTextSize(const Label* textInfo) = 0;

    /// Checks what a player typed. True when it won't do: then a pop-up says why, and `callback` runs once
    /// that is closed.
    virtual bool CheckAlertWords(std::span<const std::string> checkWords, TextType textType,
                                 std::function<void()> callback = {}) = 0;

    /// Fills a label step by step, so that a very long text doesn't hold up the screen. A master text that
    /// was shown before goes on where it was.
    virtual Task<> SetLabelLongText(Label* text, int textId, int maxTextByStep) = 0;
    virtual Task<> SetLabelLongText(Label* text, std::string fullText, int maxTextByStep) = 0;
};

} // namespace k7n
