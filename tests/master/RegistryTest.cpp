/*
 * Loads master data several times into one container and checks what its single `ITable` shows
 * after each load. `Initialize` leaves the parsed file in `MasterData::Memory`; `Convert` passes
 * its tables on and leaves `Memory` null, so each successful `Initialize` is followed by one
 * `Convert`. Calling `Convert` with nothing loaded throws, and so does reading a table that was
 * never filled.
 */
#include "client/master/MasterData.h"
#include "engine/core/Loop.h"
#include "schema/master/Database.h"
#include "schema/master/System.h"

#include <gtest/gtest.h>

using namespace k7n;

namespace {

engine::Bytes FileWith(std::vector<MstText> texts)
{
    return DatabaseBuilder().Append(std::move(texts)).Build();
}

} // namespace

TEST(Registry, TakesTheTablesOfEachLoad)
{
    const engine::Loop loop;
    engine::Container container;
    container.Register<ITable>(engine::Lifetime::Single);
    container.Register<ServerToClientConverter>(engine::Lifetime::Single);
    ITable& table = container.Resolve<ITable>();
    auto& converter = container.Resolve<ServerToClientConverter>();

    EXPECT_EQ(table.MstTextTable.Data(), nullptr);
    EXPECT_THROW(table.MstTextTable->Count(), std::logic_error);
    EXPECT_THROW(converter.Convert(), std::logic_error);

    MasterData::Initialize(FileWith({{.Id = 1, .Text = "old"}}));
    // The address has to be taken now, since `Convert` clears `Memory`. Finding the same address
    // in `table` afterwards shows that the table is handed over and not copied.
    const auto* loaded = &MasterData::Memory->MstTextTable();
    converter.Convert();
    EXPECT_EQ(MasterData::Memory, nullptr);
    EXPECT_EQ(table.MstTextTable.Data(), loaded);
    EXPECT_EQ(table.MstFontTable->Count(), 0);

    // What a screen took from the first load still answers after any other.
    const MstText& old = table.MstTextTable->FindById(1);
    EXPECT_THROW(MasterData::Initialize(engine::Bytes{0x81}), std::runtime_error);
    MasterData::Initialize(FileWith({{.Id = 1, .Text = "new"}}));
    converter.Convert();
    EXPECT_EQ(table.MstTextTable->FindById(1).Text, "new");
    MasterData::Initialize(FileWith({{.Id = 1, .Text = "newer"}}));
    converter.Convert();
    EXPECT_EQ(old.Text, "old");

    // Nothing has changed: the records stay what they are.
    const MstText& newer = table.MstTextTable->FindById(1);
    // Comparing addresses, not texts, is the point: equal content must leave the record itself in
    // place.
    MasterData::Initialize(FileWith({{.Id = 1, .Text = "newer"}}));
    converter.Convert();
    EXPECT_EQ(&table.MstTextTable->FindById(1), &newer);
}
