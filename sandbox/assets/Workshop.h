#pragma once

#include "engine/core/Values.h"
#include "sandbox/assets/Drawings.h"
#include "schema/master/Database.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

/// Whose code makes a file: when it changes, the file is made anew.
enum class Craft
{
    Pictures,
    Cast, ///< Models, and pictures in which they are seen.
    Sounds,
    Movies
};

/// What the makers of files work with.
class Workshop
{
public:
    /// `folder` keeps what took long; empty: nothing is kept.
    Workshop(std::shared_ptr<const MemoryDatabase> master, const std::filesystem::path& drawings,
             std::filesystem::path songs, std::filesystem::path folder)
        : master(std::move(master)), drawings(drawings), acting(drawings / "figures/small_actors.txt"),
          songs(std::move(songs)), folder(std::move(folder))
    {
    }

    const MemoryDatabase& Master() const { return *master; }
    const Drawings& Drawn() const { return drawings; }
    /// What small characters can do on the stages of the film reel; empty without a text that tells it.
    std::string Acting() const;
    /// The text of a written song; empty when there is none of that name.
    std::string Score(const std::string& name) const;
    const std::filesystem::path& Songs() const { return songs; }

    /// Does slow work once: what was made of the same source before is taken from the folder. Any thread.
    engine::Bytes Make(Craft craft, std::string_view source,
                       const std::function<engine::Bytes()>& work) const;
    /// Removes from the folder what nobody has used for a month.
    void TidyUp() const;

private:
    std::shared_ptr<const MemoryDatabase> master;
    Drawings drawings;
    std::filesystem::path acting;
    std::filesystem::path songs;
    std::filesystem::path folder;
};

/// Files by their endings: some are made together, such as a sound bank's two. Empty: there is no such file.
using MadeFiles = std::map<std::string, engine::Bytes, std::less<>>;

/// A bundle with this file, as clients download it.
engine::Bytes PackAsset(const std::string& name, std::span<const std::uint8_t> data);

// The makers. They get a name without its ending and always make the same of it.
MadeFiles MakeObject(const Workshop& workshop, const std::string& name);
MadeFiles MakePicture(const Workshop& workshop, const std::string& name);
MadeFiles MakeSounds(const Workshop& workshop, const std::string& name);
/// Of all banks that no column of master data names.
std::vector<std::string> SoundNames(const Workshop& workshop);
/// From the text form of a sound bank.
MadeFiles MakeBank(const Workshop& workshop, const std::string& text);
MadeFiles MakeSong(const Workshop& workshop, const std::string& name);
MadeFiles MakeMovie(const Workshop& workshop, const std::string& name);
/// Of all films that no column of master data names.
std::vector<std::string> MovieNames(const Workshop& workshop);
MadeFiles MakeStage(const Workshop& workshop, const std::string& name);
MadeFiles MakeLighting(const Workshop& workshop, const std::string& name);

/// The first number in a name that has some: 12 for "card_illust_12" and "bg_12_n"; else 0.
std::uint32_t NumberIn(std::string_view name);

} // namespace k7n
