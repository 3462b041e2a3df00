#pragma once

#include <string_view>
#include <vector>

namespace engine {

/// Where lines may end.
enum class LineBreaks
{
    /// Between words, and between Japanese letters unless that would start a line with a small letter or a
    /// closing mark, or end one with an opening mark.
    Letters,
    /// Only where a reader of Japanese would pause.
    Phrases
};
/// Tells before which characters a line may end. The list already tells it for the paragraphs before its end;
/// the rest is added, up to one place after the text.
void FindLineBreaks(std::u32string_view text, LineBreaks where, std::vector<bool>& canBreakBefore);

/// The start of the next letter as a reader counts them: marks and joined signs belong to the one before.
int NextLetter(std::u32string_view text, int from);
int PreviousLetter(std::u32string_view text, int from);

} // namespace engine
