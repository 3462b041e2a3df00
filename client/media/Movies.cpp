/*
 * Turns the names that screens give into movie file names and finds those files, first in the
 * cache and then in the app's content. Getting the bare name back from the path lookup means that
 * the cache lacks the file, and HasMovie relies on that.
 */
#include "client/media/Movies.h"

#include "client/frame/UtilDevice.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"

namespace k7n {

std::string MovieToPlay::ConvertToValidFileName(std::string_view name)
{
    const auto dot = name.rfind('.');
    // Without a dot, substr takes the whole name: "a" becomes "a.usm", "a.mp4" stays, ".usm"
    // counts as empty.
    if (name.substr(0, dot).empty()) {
        engine::LogError("ファイル名称が空のため確認してください。");
        return {};
    }
    return std::string(name) + (dot == name.npos ? ".usm" : "");
}

std::vector<std::string> MoviePlayerToCreate::ValidFileNames() const
{
    std::vector<std::string> names;
    for (const MovieToPlay& movie : MoviesToPlay) {
        if (!movie.FileName.empty())
            names.push_back(movie.FileName);
    }
    return names;
}

std::filesystem::path MovieSearcher::CachePath()
{
    return Util::CachePath() / "Movie";
}

std::string MovieSearcher::GetMoviePath(std::string_view fileName)
{
    const std::filesystem::path cached = CachePath() / fileName;
    std::error_code ignored;
    return std::filesystem::is_regular_file(cached, ignored) ? cached.string() : std::string(fileName);
}

bool MovieSearcher::HasMovie(std::string_view name)
{
    const std::string file = MovieToPlay::ConvertToValidFileName(name);
    return GetMoviePath(file) != file || engine::HasContent("movies/" + file);
}

} // namespace k7n
