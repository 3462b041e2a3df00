/*
 * Writes a small bundle, reads it back, and checks that bad names and bad lengths are refused. The
 * writer reports a bad name as invalid_argument, the reader anything wrong in the bytes as
 * runtime_error.
 */
#include "engine/io/Bundle.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

Bytes Text(std::string_view text)
{
    return {text.begin(), text.end()};
}

Bytes SampleBundle()
{
    const Bytes picture = Text("a picture");
    // The second file covers a name without an extension and a file without content.
    const BundleFile files[] = {{"cards/card_0001.png", picture}, {"empty", {}}};
    return WriteBundle(files);
}

TEST(BundleTest, GivesItsFilesBackInTheirOrder)
{
    const Bundle bundle(SampleBundle());
    ASSERT_EQ(bundle.Files().size(), 2U);
    const BundleFile* picture = bundle.Find("cards/card_0001.png");
    // Pointers are compared: Find must give the entry in the list, not a copy.
    ASSERT_EQ(picture, &bundle.Files()[0]);
    EXPECT_EQ(Bytes(picture->data.begin(), picture->data.end()), Text("a picture"));
    EXPECT_EQ(picture->Stem(), "card_0001");
    EXPECT_EQ(picture->Extension(), "png");
    EXPECT_EQ(bundle.Files()[1].Extension(), "");
    EXPECT_TRUE(bundle.Files()[1].data.empty());
}

TEST(BundleTest, RefusesNamesThatLeadOut)
{
    for (const char* name : {"", "/etc/x", "../x", "a/../../x", "a//x", "a/", ".", "a\\x", "c:x", "a\nx"}) {
        const BundleFile files[] = {{name, {}}};
        EXPECT_THROW(WriteBundle(files), std::invalid_argument) << name;
    }
    // The same name, smuggled into a finished bundle.
    Bytes bytes = SampleBundle();
    // Both strings have six characters, so all lengths in the bundle still hold and only the name
    // is wrong.
    const Bytes from = Text("cards/");
    const auto name = std::search(bytes.begin(), bytes.end(), from.begin(), from.end());
    std::copy_n("../../", 6, name);
    EXPECT_THROW(Bundle{bytes}, std::runtime_error);
}

TEST(BundleTest, RefusesWhatIsNotWhole)
{
    const Bytes whole = SampleBundle();
    // Every cut is tried, from no bytes to one short of the whole; below, one byte too many.
    for (std::size_t length = 0; length < whole.size(); ++length)
        EXPECT_THROW(Bundle(Bytes(whole.begin(), whole.begin() + static_cast<std::ptrdiff_t>(length))),
                     std::runtime_error)
            << length;
    Bytes longer = whole;
    longer.push_back(0);
    EXPECT_THROW(Bundle{longer}, std::runtime_error);
}

} // namespace
