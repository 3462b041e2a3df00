#include "engine/io/Files.h"
#include "sandbox/assets/Workshop.h"
#include "tools/movies/MovieText.h"

namespace k7n {

namespace {

/// Lies on the disk for as long as it is needed.
class DraftFile
{
public:
    DraftFile(const std::string& name, std::string_view text)
        : path(std::filesystem::temp_directory_path() / ("k7n-" + std::to_string(getpid()) + "-" + name))
    {
        engine::WriteFile(path, text);
    }
    DraftFile(const DraftFile&) = delete;
    DraftFile& operator=(const DraftFile&) = delete;
    ~DraftFile()
    {
        std::error_code ignored;
        std::filesystem::remove(path, ignored);
    }
    const std::filesystem::path path;
};

} // namespace

/// A card's picture comes alive; any other name gives a street at night.
MadeFiles MakeMovie(const Workshop& workshop, const std::string& name)
{
    const bool isOfCard = name.starts_with("liveclip_") || name.starts_with("card_gacha_cutin_");
    const std::string number = std::to_string(NumberIn(name));
    const auto picture = workshop.Drawn().Find(isOfCard ? "card_illust_" + number : "bg_street_n");
    if (!picture)
        return {};
    const std::string svg = engine::ReadTextFile(picture->drawing);
    const std::string start =
        "<movie size=\"840 480\" seconds=\"4\" fps=\"30\" quality=\"28\"><picture file=\"";
    const std::string rest =
        "\" zoom=\"1.1\" drift=\"10 -5\"/><lights count=\"24\" colors=\"#FFFFFF #FF8BF4 #33FFCC\" "
        "size=\"2 14\" strength=\"0.5\" seed=\"" +
        number + "\"/><cue at=\"1\" name=\"loopstart\"/><cue at=\"3\" name=\"loopend\"/></movie>";
    engine::Bytes movie = workshop.Make(Craft::Movies, start + svg + rest, [&] {
        const DraftFile file(name + ".svg", svg);
        return movies::BuildMovie(start + file.path.string() + rest);
    });
    return {{".usm", std::move(movie)}};
}

} // namespace k7n
