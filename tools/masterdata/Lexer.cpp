/*
 * Splits a text file into tokens that carry their line number and whether they begin a record. The
 * file is first cut into lines, then each line is walked from left to right with one shared
 * position, the line index, which a long text moves forward as it takes in the lines below. A line
 * that can't be read leaves a mistake with its number, and reading goes on with the next one.
 */
#include "tools/masterdata/Lexer.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <string_view>

namespace k7n {

namespace {

std::vector<std::string> Lines(const std::string& file)
{
    std::vector<std::string> lines;
    std::istringstream in(file);
    for (std::string line; std::getline(in, line);) {
        // std::getline cuts at the line feed only, so a file with Windows line ends would keep a
        // carriage return in its last words.
        if (line.ends_with('\r'))
            line.pop_back();
        lines.push_back(std::move(line));
    }
    return lines;
}

class Lexer
{
public:
    Lexer(const std::string& file, std::vector<TextMistake>& mistakes)
        : lines(Lines(file)), mistakes(mistakes)
    {
    }

    std::vector<Token> Run()
    {
        // TakeLongText also advances `number`, to the last line it took, so the increment here
        // goes on just below the long text.
        for (; number < lines.size(); ++number) {
            try {
                TakeLine(lines[number]);
            } catch (const std::runtime_error& error) {
                mistakes.push_back({static_cast<int>(number) + 1, error.what()});
            }
        }
        return std::move(tokens);
    }

private:
    void TakeLine(std::string_view line)
    {
        // Only an unindented line begins a record; the tokens of an indented line continue the one
        // above.
        bool isFirst = !line.starts_with(' ') && !line.starts_with('\t');
        for (std::size_t at = 0; at < line.size();) {
            const char c = line[at];
            if (c == '#')
                return;
            if (c == ' ' || c == '\t') {
                ++at;
                continue;
            }
            // The token gets its line before TakeLongText moves `number`, so a long text is
            // reported at its `|`.
            Token token{Token::Kind::Word, {}, static_cast<int>(number) + 1, isFirst};
            if (c == '"') {
                token.kind = Token::Kind::Text;
                token.text = TakeQuoted(line, ++at);
            } else if (c == '|') {
                token.kind = Token::Kind::Text;
                if (line.find_first_not_of(" \t", at + 1) != std::string_view::npos)
                    throw std::runtime_error("a long text starts on the line below its |");
                token.text = TakeLongText(line.find_first_not_of(" \t"));
                at = line.size();
            } else if (std::string_view("=[],").find(c) != std::string_view::npos) {
                token.kind = Token::Kind::Sign;
                token.text = c;
                ++at;
            } else {
                // Without a stop character the word reaches to the end of the line. `level=1..5`
                // gives the word `level`, the sign `=` and the word `1..5`.
                const std::size_t end = std::min(line.find_first_of(" \t=[],\"#|", at), line.size());
                token.text = line.substr(at, end - at);
                at = end;
            }
            tokens.push_back(std::move(token));
            isFirst = false;
        }
    }

    // Expects `at` just behind the opening quote and leaves it behind the closing one. It sees a
    // single line, so a quoted text can't run on into the next.
    static std::string TakeQuoted(std::string_view line, std::size_t& at)
    {
        std::string text;
        for (; at < line.size(); ++at) {
            if (line[at] == '"') {
                ++at;
                return text;
            }
            if (line[at] != '\\') {
                text += line[at];
                continue;
            }
            // A backslash at the very end of the line counts as an escaped space, which is refused
            // below.
            const char escaped = ++at < line.size() ? line[at] : ' ';
            if (escaped != 'n' && escaped != '"' && escaped != '\\')
                throw std::runtime_error(std::string("a text knows \\n, \\\" and \\\\, not \\") + escaped);
            text += escaped == 'n' ? '\n' : escaped;
        }
        throw std::runtime_error("the text has no end: \"" + text);
    }

    /// The lines below that are indented further, without their common indentation.
    std::string TakeLongText(std::size_t outer)
    {
        std::vector<std::string_view> taken;
        std::size_t inner = std::string::npos;
        while (number + 1 < lines.size()) {
            const std::string_view line = lines[number + 1];
            const std::size_t indent = line.find_first_not_of(' ');
            // Blank lines have no indentation (npos): they neither end the text nor lower the
            // common indentation. Only spaces count, so a line that starts with a tab ends the
            // text.
            if (indent != std::string_view::npos && indent <= outer)
                break;
            inner = std::min(inner, indent);
            taken.push_back(line);
            ++number;
        }
        while (!taken.empty() && taken.back().find_first_not_of(' ') == std::string_view::npos)
            taken.pop_back();
        std::string text;
        for (const std::string_view line : taken) {
            if (line.data() != taken[0].data())
                text += '\n';
            // With lines indented by 4 and 6 spaces, 4 are cut from both and the second keeps 2.
            // The std::min guards blank lines shorter than that.
            text += line.substr(std::min(inner, line.size()));
        }
        return text;
    }

    std::vector<std::string> lines;
    std::size_t number = 0;
    std::vector<Token> tokens;
    std::vector<TextMistake>& mistakes;
};

} // namespace

std::vector<Token> Tokenize(const std::string& file, std::vector<TextMistake>& mistakes)
{
    return Lexer(file, mistakes).Run();
}

} // namespace k7n
