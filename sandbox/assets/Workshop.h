#pragma once

#include "engine/core/Values.h"
#include "schema/master/Database.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace k7n {

/// What the makers of files work with.
class Workshop
{
public:
    /// `folder` keeps what took long; empty: nothing is kept.
    Workshop(std::shared_ptr<const MemoryDatabase> master, std::filesystem::path folder)
        : master(std::move(master)), folder(std::move(folder))
    {
    }

    const MemoryDatabase& Master() const { return *master; }

    /// Does slow work once: what was made of the same source before is taken from the folder. Any thread.
    engine::Bytes Make(std::string_view source, const std::function<engine::Bytes()>& work) const;

private:
    std::shared_ptr<const MemoryDatabase> master;
    std::filesystem::path folder;
};

/// Files by their endings: some are made together, such as a sound bank's two. Empty: there is no such file.
using MadeFiles = std::map<std::string, engine::Bytes, std::less<>>;

// The makers. They get a name without its ending and always make the same of it.
MadeFiles MakeObject(const Workshop& workshop, const std::string& name);
MadeFiles MakePicture(const Workshop& workshop, const std::string& name);
std::string PictureSvg(const Workshop& workshop, const std::string& name);
MadeFiles MakeSounds(const Workshop& workshop, const std::string& name);
/// From the text form of a sound bank.
MadeFiles MakeBank(const Workshop& workshop, const std::string& text);
MadeFiles MakeSong(const Workshop& workshop, const std::string& name);
MadeFiles MakeMovie(const Workshop& workshop, const std::string& name);
MadeFiles MakeStage(const Workshop& workshop, const std::string& name);
MadeFiles MakeLighting(const Workshop& workshop, const std::string& name);

/// The first number in a name that has some: 12 for "card_illust_12" and "bg_12_n"; else 0.
std::uint32_t NumberIn(std::string_view name);

} // namespace k7n
