/*
 * Builds a temporary copy of the content folder, points the engine at it, and points it back at
 * the end. The template cache is cleared at each change, or templates read earlier would still be
 * used.
 */
#pragma once

#include "engine/io/Files.h"
#include "engine/scene/Templates.h"
#include "tests/harness/TemporaryFolder.h"

#include <filesystem>
#include <string>
#include <string_view>

namespace k7n {

/// The app's content together with scenes and templates of a test's own, for as long as it lives.
class OwnContent
{
public:
    OwnContent()
    {
        namespace fs = std::filesystem;
        for (const auto& entry : fs::directory_iterator("content")) {
            const fs::path name = entry.path().filename();
            // These two are copied so that Write can't reach the real files through a link.
            if (name == "scenes" || name == "templates")
                fs::copy(entry.path(), folder / name, fs::copy_options::recursive);
            else
                fs::create_symlink(fs::absolute(entry.path()), folder / name);
        }
        // Only now, when the folder is complete.
        engine::Folders::Get().content = folder;
        engine::ClearTemplateCache();
    }
    OwnContent(const OwnContent&) = delete;
    OwnContent& operator=(const OwnContent&) = delete;
    ~OwnContent()
    {
        engine::Folders::Get().content = before;
        engine::ClearTemplateCache();
    }

    const std::filesystem::path& Folder() const { return folder; }
    /// "scenes/Sample.xml"
    void Write(const std::string& file, std::string_view text)
    {
        engine::WriteFile(folder / file, text);
        engine::ClearTemplateCache();
    }

private:
    // Read before the constructor's body replaces it.
    const std::filesystem::path before = engine::Folders::Get().content;
    const TemporaryFolder folder;
};

} // namespace k7n
