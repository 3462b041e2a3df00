#pragma once

#include "engine/io/Files.h"
#include "engine/scene/Templates.h"
#include "tests/harness/TemporaryFolder.h"

#include <filesystem>
#include <string_view>

namespace k7n {

/// Makes a tree out of the text form of a template.
inline engine::Node* Build(std::string_view text, engine::Node* parent)
{
    const TemporaryFolder folder;
    engine::WriteFile(folder / "templates" / "built.xml", text);
    const auto content = std::exchange(engine::Folders::Get().content, folder);
    engine::ClearTemplateCache();
    engine::Node* node = engine::Instantiate("built", parent);
    engine::Folders::Get().content = content;
    engine::ClearTemplateCache();
    return node;
}

} // namespace k7n
