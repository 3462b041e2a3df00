/*
 * Reads each .xml file below the two content folders and expects every tag name with a capital
 * letter to be a registered component or one of the listed exceptions.
 */
#include "engine/io/Files.h"
#include "engine/scene/Fields.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <regex>
#include <set>

/// A window that is seldom opened would tell too late.
TEST(ContentTest, NamesOnlyComponentsThatExist)
{
    // Values of fields that are objects themselves.
    const std::set<std::string> others{"Default", "EffectDatas", "NewsList", "Small"};
    // Takes "<Button", but neither "</Button" nor a tag in small letters.
    const std::regex component("<([A-Z]\\w+)");
    const std::regex comment("<!--[^]*?-->");
    for (const char* folder : {"content/scenes", "content/templates"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.path().extension() != ".xml")
                continue;
            // Tags inside comments don't count. The iterator below points into this text, so it
            // needs a name.
            const std::string text = std::regex_replace(engine::ReadTextFile(file.path()), comment, "");
            for (std::sregex_iterator i(text.begin(), text.end(), component), end; i != end; ++i) {
                const std::string name = (*i)[1];
                EXPECT_TRUE(others.contains(name) || engine::ComponentRegistry::Has(name))
                    << file.path() << ": " << name;
            }
        }
    }
}
