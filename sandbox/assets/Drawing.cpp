/*
 * Writes single SVG elements as text, which callers can join into a picture. Numbers lose their
 * fractions on the way, and only captions are escaped: fills, paths and further attributes must
 * come ready for use in SVG.
 */
#include "sandbox/assets/Drawing.h"

#include <algorithm>

namespace k7n {

namespace {

std::string Number(double value)
{
    // Cuts towards zero instead of rounding: 19.9 becomes 19.
    return std::to_string(static_cast<int>(value));
}

std::string Escape(std::string_view text)
{
    std::string escaped;
    for (const char c : text) {
        // Written by character number, so '<' becomes &#60;. Other bytes pass unchanged, which
        // keeps UTF-8 letters whole.
        if (c == '<' || c == '>' || c == '&' || c == '"')
            escaped += "&#" + std::to_string(static_cast<int>(c)) + ";";
        else
            escaped += c;
    }
    return escaped;
}

} // namespace

std::string Box(double x, double y, double width, double height, double radius, std::string_view fill,
                const std::string& more)
{
    return "<rect x=\"" + Number(x) + "\" y=\"" + Number(y) + "\" width=\"" + Number(width) + "\" height=\"" +
           Number(height) + "\" rx=\"" + Number(radius) + "\" fill=\"" + std::string(fill) + "\" " + more +
           "/>";
}

std::string Shape(std::string_view path, std::string_view fill, const std::string& more)
{
    return "<path d=\"" + std::string(path) + "\" fill=\"" + std::string(fill) + "\" " + more + "/>";
}

std::string Caption(std::string_view text, double x, double y, double size, std::string_view fill)
{
    return "<text x=\"" + Number(x) + "\" y=\"" + Number(y) + "\" font-size=\"" + Number(size) +
           "\" fill=\"" + std::string(fill) +
           "\" text-anchor=\"middle\" font-family=\"Inter, Noto Sans CJK JP\" font-weight=\"800\">" +
           Escape(text) + "</text>";
}

// Nine Japanese letters are 27 bytes and count as 10.4 squares, so a width of 200 lowers size 24
// to about 19.3. The lower bound of 1 keeps an empty text from dividing by zero.
double FittingSize(std::string_view text, double width, double size)
{
    // In UTF-8 a Japanese letter takes three bytes and about one square.
    return std::min(size, width / std::max(1.0, static_cast<double>(text.size()) / 2.6));
}

} // namespace k7n
